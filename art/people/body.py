"""Bodies and clothes: what a person is made of below the head.

Measures are those of a person of 1.72.  Every garment is a shell of its own that reaches a little under the next.
"""
from math import cos, pi, radians, sin

from mathutils import Vector

from figure import FRONT, UP, Surface, blend, lerp, smooth
from skeleton import BONES, FINGERS, SIDES, arm_frame

COLUMNS = 12                                     # round the trunk, from the front over the left


def joint(name):
    return BONES["Left" + name].position


# --- weights ----------------------------------------------------------------------------------

SPINE = [(.90, "Hips"), (.99, "Spine"), (1.11, "Chest"), (1.23, "UpperChest")]


def spine_weights(z):
    for (low, a), (high, b) in zip(SPINE, SPINE[1:]):
        if z < high:
            share = smooth(low, high, z)
            return blend((a, 1 - share), (b, share))
    return {"UpperChest": 1}


def hip_weights(behind=1.0):
    """Cloth over hips and thighs: the lower, the more the leg on its side pulls it, `behind` less than in front."""
    def f(p):
        pull, left = lerp(1, behind, smooth(-.03, .06, p.y)) * smooth(.92, .74, p.z), smooth(-.06, .06, p.x)
        return blend((spine_weights(p.z), 1 - pull), ("LeftThigh", pull * left), ("RightThigh", pull * (1 - left)))
    return f


def shoulder_weights(shoulder, arm):
    """The farther out, the more the chest gives way to the shoulder and the arm."""
    def f(p):
        side, out = "Left" if p.x > 0 else "Right", smooth(.04, .13, abs(p.x))
        return blend(("UpperChest", 1 - out * (shoulder + arm)), (side + "Shoulder", out * shoulder),
                     (side + "UpperArm", out * arm))
    return f


def between(upper, lower, share):
    return blend((upper, 1 - share), (lower, share))


# --- trunk ------------------------------------------------------------------------------------

def trunk_ring(fig, z, wide, front, back, weights, drop=None, square=.86):
    """Twelve points round the trunk at height z; `drop` moves single columns up or down."""
    fig.side = "Left"
    ids = []
    for k in range(COLUMNS):
        a = 2 * pi * k / COLUMNS
        s, c = sin(a), cos(a)
        x = wide * abs(s) ** square * (1 if s >= 0 else -1)
        y = -(front if c >= 0 else back) * abs(c) ** square * (1 if c >= 0 else -1)
        p = Vector((x, y + .008, z + (drop[min(k, COLUMNS - k)] if drop else 0)))
        ids.append(fig.point(p, weights(p) if callable(weights) else weights))
    return ids


def trunk(fig, m, colour, sleeve="long", hem=.83, skirt=None):
    """From the hem to the neck, with sleeves.  `skirt` lists heights and widths of rings below the hips."""
    cloth, flare = hip_weights(.4), .012 if hem < .82 else 0
    if skirt:
        rings = skirt_rings(fig, m, skirt)
    elif m.tucked:
        rings = [trunk_ring(fig, .955, m.hips - .022, m.belly - .014, m.seat - .016, cloth)]
    else:
        rings = [trunk_ring(fig, hem, m.hips + .006 + flare, m.seat + .006 + flare, m.seat + .018 + flare / 2, cloth),
                 trunk_ring(fig, .925, m.hips - .004, m.belly, m.seat + .006, cloth)]
    low = len(rings)
    rings += [trunk_ring(fig, 1.04, m.waist, m.belly, m.waist * .62, cloth),
              trunk_ring(fig, 1.165, lerp(m.waist, m.chest, .8), m.bust, m.chest * .68, cloth),
              trunk_ring(fig, 1.255, m.chest, m.bust * .97, m.chest * .72, shoulder_weights(0, .10),
                         (0, 0, -.016, -.028, -.016, 0, 0))]
    armpit = len(rings) - 1
    rings += [trunk_ring(fig, 1.325, m.chest * .92, m.bust * .82, m.chest * .70, shoulder_weights(.55, .20)),
              trunk_ring(fig, 1.378, m.chest * .80, .062, .070, shoulder_weights(.80, .05),
                         (-.012, -.004, .000, .002, .004, .006, .006))]
    rise = (-.022, -.014, .002, .010, .012, .012, .012)
    rings += [trunk_ring(fig, 1.408, m.neck + .014, m.neck + .012, m.neck + .016, between("UpperChest", "Neck", .3), rise, 1),
              trunk_ring(fig, 1.400, m.neck - .004, m.neck - .004, m.neck - .002, between("UpperChest", "Neck", .4), rise, 1)]

    holes = (2, 3, 8, 9)
    open_side = lambda k: None if k in holes else colour
    if fig.far:
        fig.loft(rings[:armpit + 1], colour, far=(0, low, armpit))
        fig.band(rings[armpit][::2], rings[armpit + 2][::2], lambda k: None if k in (1, 4) else colour)
        fig.loft(rings[armpit + 2:], colour, far=(0, 1))
    else:
        fig.loft(rings[:armpit + 1], colour)
        fig.band(rings[armpit], rings[armpit + 1], open_side)
        fig.band(rings[armpit + 1], rings[armpit + 2], open_side)
        fig.loft(rings[armpit + 2:-1], colour)
        fig.band(rings[-2], rings[-1], colour, inside=True)
    low, middle, high = rings[armpit:armpit + 3]
    for fig.side in SIDES:
        out, front, back = (3, 2, 4) if fig.side == "Left" else (9, 10, 8)
        arm(fig, m, [high[out], high[front], middle[front], low[front], low[out], low[back], middle[back], high[back]],
            colour, sleeve)
    fig.side = "Left"


ELBOW, WRIST = .252, .474


def arm_ring(fig, down, thick, weights, lean=0.0, high=1.0, flat=1.0):
    """Round the resting arm, `down` metres from its joint, from the top over the front.

    `lean` slants the ring, `high` flattens its top, `flat` all of it; weights may depend on the height, 1 above to -1 below.
    """
    along, palm = arm_frame(1)
    centre, points = joint("UpperArm") + along * down, []
    for k in range(8):
        c, s = cos(2 * pi * k / 8), sin(2 * pi * k / 8)
        p = centre - palm * thick * flat * c * (high if c > 0 else 1) + FRONT * thick * s + along * lean * c
        points.append(fig.point(p, weights(c) if callable(weights) else weights))
    return points


def armpit_weights(c):
    """Below, the cloth stays with the chest; above, it goes with the arm."""
    pull = (c + 1) / 2
    return blend(("UpperArm", .65 * pull), ("Shoulder", .35 * pull), ("UpperChest", 1 - pull))


def arm(fig, m, hole, colour, sleeve):
    t = m.arm
    rings = [hole, arm_ring(fig, .006, t * 1.04, armpit_weights, -.042, .76),
             arm_ring(fig, .048, t * 1.08, "UpperArm", -.040)]
    if sleeve == "short":
        rings += [arm_ring(fig, .160, t * 1.10, "UpperArm"), arm_ring(fig, .150, t * .80, "UpperArm")]
        fig.loft(rings, colour, far=(0, 1, 3), start=1)
        rings = [arm_ring(fig, .140, t * .82, "UpperArm")]
        fig.open.update((i, .6) for i in rings[0])
        colour, t = "skin", t * .84
    else:
        rings = rings if not fig.far else rings[:2]
    rings += [arm_ring(fig, ELBOW - .045, t * .92, between("UpperArm", "Forearm", .08)),
              arm_ring(fig, ELBOW, t * .90, between("UpperArm", "Forearm", .5)),
              arm_ring(fig, ELBOW + .045, t * .90, between("UpperArm", "Forearm", .92))]
    if sleeve == "short":
        rings += [arm_ring(fig, WRIST - .014, .0228, "Forearm", flat=.66)]
    else:
        rings += [arm_ring(fig, WRIST - .022, t * .74, "Forearm"), arm_ring(fig, WRIST - .030, t * .50, "Forearm")]
    last = len(rings) - 1
    far = (0, last - 2, last) if sleeve == "short" else (0, 1, last - 3, last - 1)
    fig.loft(rings, colour, far=far, start=1)


# --- hands ------------------------------------------------------------------------------------

def hand(fig, m, colour="skin"):
    """A palm with four fingers grown out of it, and a thumb."""
    along, palm = arm_frame(1)
    wrist, half = joint("Hand"), .0102 * m.hand
    fingers = FINGERS[1:]
    if fig.far:
        fig.loft([[fig.point(wrist + along * a + FRONT * f * s + palm * .014 * p, weights)
                   for f, p in ((1, 1), (0, 1), (-1, 1), (0, 0), (-1, -1), (0, 0), (1, -1), (0, 0))]
                  for a, s, weights in ((-.02, .024, "Forearm"), (.085, .040, "Hand"), (.165, .022, "Middle1"))], colour)
        return

    def row(starts, thick, weights):
        """Five points over the back of the hand, five back under the palm."""
        ids = [fig.point(p - palm * thick, w) for p, w in zip(starts, weights)]
        return ids + [fig.point(p + palm * thick, w) for p, w in zip(reversed(starts), reversed(weights))]

    knuckles = [joint(f + "1") for f in fingers]
    edges = [knuckles[0] + FRONT * half * 1.05] + [(a + b) / 2 for a, b in zip(knuckles, knuckles[1:])] \
        + [knuckles[-1] - FRONT * half]
    grip = [blend(("Hand", .55), (a + "1", .225), (b + "1", .225))
            for a, b in zip((fingers[0],) + fingers, fingers + (fingers[-1],))]
    start = row([wrist - along * .020 + FRONT * f for f in (.024, .014, 0, -.014, -.024)], .016, ["Forearm"] * 5)
    fig.open.update((i, .6) for i in start)
    body = row([wrist + along * .030 + FRONT * f for f in (.034, .018, 0, -.017, -.032)], .0165, ["Hand"] * 5)
    end = row(edges, .0118, grip)
    fig.loft([start, body, end], colour)
    for k, name in enumerate(fingers):
        finger(fig, name, [end[k], end[k + 1], end[8 - k], end[9 - k]], half * (.90 if name == "Little" else 1), colour)
    thumb = BONES["LeftThumb1"]
    x, y, z = (thumb.rotation @ Vector(v) for v in ((1, 0, 0), (0, 1, 0), (0, 0, 1)))
    base = [fig.point(thumb.position - y * .012 + x * a * .017 + z * b * .015, "Hand")
            for a, b in ((-1, -1), (1, -1), (1, 1), (-1, 1))]
    finger(fig, "Thumb", base, half * 1.16, colour)


def finger(fig, name, base, half, colour):
    first, second, third = (BONES["Left%s%d" % (name, k)] for k in (1, 2, 3))
    x, y, z = (first.rotation @ Vector(v) for v in ((1, 0, 0), (0, 1, 0), (0, 0, 1)))
    tip = third.position + y * ((third.position - second.position).length * .84)
    rings = [base]
    for centre, scale, weights in ((second.position, 1, between(name + "1", name + "2", .5)),
                                   (third.position, .93, between(name + "2", name + "3", .5)), (tip, .66, name + "3")):
        rings.append([fig.point(centre + x * a * half * scale + z * b * half * scale, weights)
                      for a, b in ((-1, -1), (1, -1), (1, 1), (-1, 1))])
    fig.loft(rings, colour)
    fig.face(rings[-1], colour, Vector((-y.x if fig.side == "Right" else y.x, y.y, y.z)))


# --- legs -------------------------------------------------------------------------------------

def leg_ring(fig, z, wide, deep, weights, y=0.0):
    """Eight points that follow on half a trunk ring: from the front seam over the outside to the back seam."""
    low, high = joint("Foot"), joint("Thigh")
    x, ids = lerp(low.x, high.x, (z - low.z) / (high.z - low.z)), []
    for k in range(8):
        a = radians(135 - 45 * k)
        ids.append(fig.point((x + wide * cos(a), y - deep * sin(a), z), weights))
    return ids


def trousers(fig, m, colour, hem=.085):
    cloth = hip_weights()
    hips = trunk_ring(fig, .885, m.hips - .012, m.seat - .006, m.seat + .008, cloth)
    if m.tucked:
        rings = [trunk_ring(fig, z, m.waist * .35 + m.hips * .65 - w, m.belly + .004 - w, m.seat - .002 - w, cloth)
                 for z, w in ((.992, .016), (.996, .002), (.962, 0))]
        fig.loft(rings[:2], "belt", far=(0,))
        fig.loft(rings[1:], "belt")
        fig.loft([rings[2], hips], colour)
    crotch = fig.point((0, .010, .785), "Hips")
    t = m.leg
    for fig.side in SIDES:
        order = range(7) if fig.side == "Left" else (0, 11, 10, 9, 8, 7, 6)
        fig.loft([[hips[k] for k in order] + [crotch],
                  leg_ring(fig, .745, t, t * 1.06, between("Thigh", "Hips", .15), .004),
                  leg_ring(fig, .515, t * .76, t * .80, between("Thigh", "Shin", .08)),
                  leg_ring(fig, .455, t * .72, t * .78, between("Thigh", "Shin", .5)),
                  leg_ring(fig, .395, t * .69, t * .76, between("Thigh", "Shin", .92), .004),
                  leg_ring(fig, hem, t * .69, t * .78, "Shin", .012)], colour, far=(0, 1, 3, 5))
    fig.side = "Left"


def bare_legs(fig, m, colour, start=.66):
    t = m.leg * .86
    for fig.side in SIDES:
        hidden = leg_ring(fig, start, t * .86, t * .9, "Thigh")
        fig.open.update((i, .5) for i in hidden)
        fig.loft([hidden,
                  leg_ring(fig, .505, t * .70, t * .74, between("Thigh", "Shin", .08)),
                  leg_ring(fig, .455, t * .65, t * .72, between("Thigh", "Shin", .5), -.002),
                  leg_ring(fig, .395, t * .60, t * .68, between("Thigh", "Shin", .92), .004),
                  leg_ring(fig, .300, t * .62, t * .72, "Shin", .014),
                  leg_ring(fig, .095, t * .40, t * .46, "Shin", .012)], colour, far=(0, 2, 5))
    fig.side = "Left"


def skirt_rings(fig, m, rows):
    """Heights, and how much wider than the hips they are; the hem first."""
    return [trunk_ring(fig, z, m.hips + out, m.seat + out * .8, m.seat + .008 + out * .8, hip_weights()) for z, out in rows]


def skirt(fig, m, colour, tights="skin"):
    rings = skirt_rings(fig, m, [(.50, .030), (.64, .016), (.78, .006), (.885, -.008)])
    if m.tucked:
        rings += [trunk_ring(fig, z, m.waist * .35 + m.hips * .65 - w, m.belly + .004 - w, m.seat - .002 - w, hip_weights())
                  for z, w in ((.975, 0), (.992, .004), (.990, .018))]
    fig.loft(rings, colour, far=(0, 2, len(rings) - 1))
    bare_legs(fig, m, tights)


def shoe(fig, colour, sole="rubber"):
    """An outline of eight points, taken up in steps."""
    x0 = joint("Foot").x + .003
    outline = [(-.026, -.192), (.026, -.188), (.047, -.110), (.036, -.005), (.028, .066), (-.028, .066), (-.034, -.005),
               (-.044, -.118)]

    def ring(z, wide, long, back, top=None):
        ids = []
        for x, y in outline:
            h = z if top is None else lerp(top, z, smooth(.0, -.16, y))
            y = y * long + back
            ids.append(fig.point((x0 + x * wide, y, h), between("Foot", "Toes", smooth(-.075, -.125, y))))
        return ids
    bottom, edge = ring(0, .94, .97, 0), ring(.024, 1.03, 1.015, 0)
    upper, ankle = ring(.058, .90, .90, .002, .075), ring(.085, .86, .40, .016, .125)
    if fig.far:
        fig.loft([bottom, upper, ankle], colour)
        return
    fig.loft([bottom, edge], sole)
    fig.loft([edge, upper, ankle], colour)
    fig.face(bottom, sole, -UP)


def neck(fig, m):
    rings = [fig.ring(Vector((0, y, z)), Vector((m.neck * grow, 0, 0)), FRONT * m.neck * grow, 8, weights)
             for z, y, grow, weights in ((1.385, .014, 1.02, between("UpperChest", "Neck", .4)),
                                         (1.490, .012, .96, between("Neck", "Head", .7)))]
    fig.open.update((i, .9) for ring in rings for i in ring)
    fig.loft(rings, "skin")


# --- laid on ----------------------------------------------------------------------------------

def strip(fig, surface, path, half, out, colour):
    """A band along guiding points near the surface; `half` is half its width, or one for each point."""
    edges = []
    for k, p in enumerate(path):
        way = Vector(path[min(k + 1, len(path) - 1)]) - Vector(path[max(k - 1, 0)])
        place, normal, _, _ = surface.tree.find_nearest(Vector(p))
        side = normal.cross(way).normalized() * (half[k] if isinstance(half, (list, tuple)) else half)
        edges.append((surface.near(place - side, out), surface.near(place + side, out), normal))
    for (a, b, n), (c, d, _) in zip(edges, edges[1:]):
        fig.face((a, b, d, c), colour, n)


def collar(fig, m, surface, colour):
    """Turned down round the neck, open in front, with two tips."""
    for s in (1, -1):
        edge = []
        for a, z, x, y, low in ((14, 1.390, .046, -.10, 1.338), (46, 1.408, .080, -.07, 1.378), (90, 1.424, .086, .005, 1.404),
                                (136, 1.430, .062, .065, 1.404), (180, 1.432, 0, .085, 1.400)):
            a = radians(a)
            stand = Vector((s * (m.neck + .005) * sin(a), .014 - (m.neck + .005) * cos(a), z))
            edge.append((fig.point(stand, between("UpperChest", "Neck", .5)), surface.near((s * x, y, low), .009)))
        for (a, b), (c, d) in zip(edge, edge[1:]):
            fig.face((a, b, d, c), colour, fig.middle((b, d)) - Vector((0, .01, 1.35)))


def buttons(fig, surface, heights, colour="button", x=0.0):
    for z in heights:
        fig.face([surface.front(x + a, z + b, .0035) for a, b in ((-.006, 0), (0, -.006), (.006, 0), (0, .006))], colour, FRONT)


# --- wardrobe ---------------------------------------------------------------------------------
# Tops.  Each gets its colour; a second colour may follow.

def pullover(fig, m, colour):
    trunk(fig, m, colour)


def tee(fig, m, colour):
    trunk(fig, m, colour, "short")


def shirt(fig, m, colour, sleeve="long"):
    trunk(fig, m, colour, sleeve)
    if not fig.far:
        surface = Surface(fig)
        collar(fig, m, surface, colour)
        buttons(fig, surface, (1.32, 1.24, 1.16, 1.08))


def summer_shirt(fig, m, colour):
    shirt(fig, m, colour, "short")


def jacket(fig, m, colour, under="white cloth", tie=None):
    trunk(fig, m, colour, hem=.79)
    surface = Surface(fig)
    rows = [[surface.front(x * wide, z, .004) for x in (-1, 0, 1)]
            for z, wide in ((1.386, .048), (1.325, .040), (1.245, .030), (1.160, .018), (1.075, .003))]
    for a, b in zip(rows, rows[1:]):
        for k in range(2):
            fig.face((a[k], a[k + 1], b[k + 1], b[k]), under, FRONT)
    if fig.far:
        return
    if tie:
        strip(fig, surface, [(0, -.15, z) for z in (1.380, 1.352, 1.245, 1.150, 1.110)], (.013, .009, .013, .016, .004), .008, tie)
    for s in (1, -1):                                # lapels
        outer = [surface.front(s * x, z, .010) for x, z in ((.078, 1.386), (.092, 1.305), (.066, 1.235), (.030, 1.140))]
        inner = [surface.front(s * x, z, .008) for x, z in ((.046, 1.384), (.038, 1.305), (.028, 1.235), (.004, 1.070))]
        for k in range(3):
            fig.face((outer[k], outer[k + 1], inner[k + 1], inner[k]), colour, FRONT)
    collar(fig, m, surface, colour)
    buttons(fig, surface, (1.04, .95))


def dress(fig, m, colour):
    trunk(fig, m, colour, "short", skirt=[(.47, .052), (.62, .034), (.78, .014), (.915, -.010)])
    bare_legs(fig, m, "skin")


def overall(fig, m, colour):
    """One piece for dirty work: zip, collar, breast pocket and a belt."""
    m.tucked = True
    trunk(fig, m, colour)
    if not fig.far:
        surface = Surface(fig)
        collar(fig, m, surface, colour)
        strip(fig, surface, [(0, -.15, z) for z in (1.37, 1.325, 1.255, 1.165, 1.04, 1.00)], .005, .004, "zip")
        strip(fig, surface, [(x, -.15, 1.245) for x in (.045, .063, .081, .099)], .019, .004, "badge")


def apron(fig, m, colour, surface):
    """Over whatever is worn: a bib, a lap and strings.  Its points lie over those of the trunk."""
    def over(k, z, out):
        a = 2 * pi * k / COLUMNS
        return surface.round(m.waist * sin(a), -m.belly * cos(a), z, out)
    bib, lap = [[over(k, z, .007) for k in (-1, 0, 1)] for z in (1.255, 1.165)], []
    for z, out in ((1.040, .008), (.965, .010), (.885, .010)):
        lap.append([over(k, z, out) for k in (-2, -1, 0, 1, 2)])
    edge = []
    for i in lap[-1]:                                # below the hips it hangs free
        p = fig.points[i] * 1
        p.x, p.y, p.z = p.x * 1.06, p.y - .022, .600
        edge.append(fig.point(p, hip_weights()(p)))
    rows = [bib[0], bib[1], lap[0][1:4]]
    for table in (rows, lap + [edge]):
        for a, b in zip(table, table[1:]):
            for k in range(len(a) - 1):
                fig.face((a[k], a[k + 1], b[k + 1], b[k]), colour, FRONT)
    for low, side in ((0, 0), (4, 2)):
        fig.face((bib[1][side], lap[0][low], lap[0][side + 1]), colour, FRONT)
    if fig.far:
        return
    x = abs(fig.points[bib[0][0]].x) - .010
    for s in (1, -1):
        strip(fig, surface, [(s * x, -.12, 1.250), (s * x * .95, -.10, 1.33), (s * x * .9, -.04, 1.39), (s * .055, .03, 1.43)],
              .009, .009, colour)
    string = [[over(k, z, .005) for k in range(2, 11)] for z in (1.050, 1.030)]
    for k in range(8):
        quad = (string[0][k], string[0][k + 1], string[1][k + 1], string[1][k])
        fig.face(quad, colour, fig.middle(quad) - Vector((0, 0, 1.04)))


def bag(fig, m, colour, surface):
    """On the left hip, its strap over the right shoulder."""
    strip(fig, surface, [(.150, -.06, .94), (.105, -.14, 1.03), (.058, -.14, 1.11), (.000, -.14, 1.20), (-.045, -.12, 1.28),
                         (-.075, -.09, 1.35), (-.088, .00, 1.42), (-.075, .10, 1.35), (-.010, .14, 1.20), (.060, .14, 1.10),
                         (.150, .07, .94)], .012, .011, "leather")
    centre, rings = Vector((m.hips + .052, .012, .845)), []
    for z, grow in ((-.090, .86), (-.075, 1), (.060, 1), (.078, .80)):
        rings.append([fig.point(centre + Vector((x * grow, y * grow, z)), {"Hips": .9, "LeftThigh": .1}) for x, y in
                      ((.036, -.085), (.036, .085), (.022, .100), (-.030, .100), (-.036, .085), (-.036, -.085),
                       (-.030, -.100), (.022, -.100))])
    fig.loft(rings, colour, far=(1, 2))
    fig.cap(rings[-1][::2] if fig.far else rings[-1], colour, UP)
    if not fig.far:
        fig.cap(rings[0], colour, -UP)
