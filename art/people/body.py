"""The parts that bodies are made of, dressed or bare, below the head.

Measures are those of a person of 1.72.  Every garment is a shell of its own that reaches a little under the next.
"""
from math import cos, pi, radians, sin

from mathutils import Vector

from figure import FRONT, UP, blend, lerp, smooth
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


def waist_ring(fig, m, z, inward=0.0):
    """Where trousers and skirts sit over a tucked shirt."""
    return trunk_ring(fig, z, m.waist * .35 + m.hips * .65 - inward, m.belly + .004 - inward, m.seat - .002 - inward,
                      hip_weights())


def trunk(fig, m, colour, sleeve="long", hem=.83, skirt=None):
    """From the hem to the neck, with sleeves.  `skirt` lists heights and widths of rings below the hips."""
    cloth, flare = hip_weights(.4), .012 if hem < .82 else 0
    if skirt:
        rings = skirt_rings(fig, m, colour, skirt)
    elif m.tucked:
        rings = [trunk_ring(fig, .955, m.hips - .022, m.belly - .014, m.seat - .016, cloth)]
    else:
        rings = [trunk_ring(fig, hem, m.hips + .010 + flare, m.seat + .010 + flare, m.seat + .020 + flare / 2, cloth),
                 trunk_ring(fig, .925, m.hips - .004, max(m.belly, m.seat + .002), m.seat + .006, cloth)]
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
    n, follow = m.neck, between("UpperChest", "Neck", .3)
    rings += [trunk_ring(fig, 1.408, n + .014, n + .012, n + .016, follow, rise, 1),
              trunk_ring(fig, 1.400, n * .86, n * .80, n * .92, follow, rise, 1)]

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

    `lean` slants the ring, `high` flattens its top, `flat` all of it.  Weights may depend on the height: 1 above, -1 below.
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
        rings.append(arm_ring(fig, .160, t * 1.10, "UpperArm"))
        fig.loft(rings, colour, far=(0, 1, 3), start=1)
        lip(fig, rings[-1], arm_ring(fig, .150, t * .80, "UpperArm"), colour)
        rings = [arm_ring(fig, .140, t * .82, "UpperArm")]
        fig.open.update((i, .6) for i in rings[0])
        colour, t = "skin", t * .84
    else:
        rings = rings if not fig.far else rings[:2]
    rings += [arm_ring(fig, ELBOW - .045, t * .92, between("UpperArm", "Forearm", .08)),
              arm_ring(fig, ELBOW, t * .90, between("UpperArm", "Forearm", .5)),
              arm_ring(fig, ELBOW + .045, t * .90, between("UpperArm", "Forearm", .92))]
    if sleeve == "short":
        rings.append(arm_ring(fig, WRIST - .014, .0228, "Forearm", flat=.66))
    else:
        rings.append(arm_ring(fig, WRIST - .022, t * .74, "Forearm"))
        lip(fig, rings[-1], arm_ring(fig, WRIST - .028, .021, "Forearm", flat=.62), colour)
    last = len(rings) - 1
    fig.loft(rings, colour, far=(0, last - 2, last) if sleeve == "short" else (0, 1, last - 2, last), start=1)


def lip(fig, edge, inner, colour):
    """Where cloth ends it turns in, so that nobody looks into it."""
    if not fig.far:
        fig.open.update((i, .8) for i in edge)
        fig.band([fig.copy(i) for i in edge], inner, colour, inside=True)


# --- hands ------------------------------------------------------------------------------------

def hand(fig, m):
    """A palm with four fingers grown out of it, and a thumb."""
    along, palm = arm_frame(1)
    wrist, half = joint("Hand"), .0102 * m.hand
    fingers = FINGERS[1:]
    if fig.far:
        fig.loft([[fig.point(wrist + along * a + FRONT * f * s + palm * .014 * p, weights)
                   for f, p in ((1, 1), (0, 1), (-1, 1), (0, 0), (-1, -1), (0, 0), (1, -1), (0, 0))]
                  for a, s, weights in ((-.02, .024, "Forearm"), (.085, .040, "Hand"), (.165, .022, "Middle1"))], "skin")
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
    start = row([wrist - along * .040 + FRONT * f for f in (.018, .010, 0, -.010, -.018)], .0115, ["Forearm"] * 5)
    fig.open.update((i, .6) for i in start)
    body = row([wrist + along * .030 + FRONT * f for f in (.034, .018, 0, -.017, -.032)], .0165, ["Hand"] * 5)
    end = row(edges, .0118, grip)
    fig.loft([start, body, end], "skin")
    for k, name in enumerate(fingers):
        finger(fig, name, [end[k], end[k + 1], end[8 - k], end[9 - k]], half * (.90 if name == "Little" else 1))
    thumb = BONES["LeftThumb1"]
    x, y, z = (thumb.rotation @ Vector(v) for v in ((1, 0, 0), (0, 1, 0), (0, 0, 1)))
    base = [fig.point(thumb.position - y * .012 + x * a * .017 + z * b * .015, "Hand")
            for a, b in ((-1, -1), (1, -1), (1, 1), (-1, 1))]
    finger(fig, "Thumb", base, half * 1.16)


def finger(fig, name, base, half):
    first, second, third = (BONES["Left%s%d" % (name, k)] for k in (1, 2, 3))
    x, y, z = (first.rotation @ Vector(v) for v in ((1, 0, 0), (0, 1, 0), (0, 0, 1)))
    tip = third.position + y * ((third.position - second.position).length * .84)
    rings = [base]
    for centre, scale, weights in ((second.position, 1, between(name + "1", name + "2", .5)),
                                   (third.position, .93, between(name + "2", name + "3", .5)), (tip, .66, name + "3")):
        rings.append([fig.point(centre + x * a * half * scale + z * b * half * scale, weights)
                      for a, b in ((-1, -1), (1, -1), (1, 1), (-1, 1))])
    fig.loft(rings, "skin")
    fig.face(rings[-1], "skin", Vector((-y.x if fig.side == "Right" else y.x, y.y, y.z)))


# --- legs -------------------------------------------------------------------------------------

def leg_ring(fig, z, wide, deep, weights, y=0.0):
    """Eight points that follow on half a trunk ring: from the front seam over the outside to the back seam."""
    low, high = joint("Foot"), joint("Thigh")
    x, ids = lerp(low.x, high.x, (z - low.z) / (high.z - low.z)), []
    for k in range(8):
        a = radians(135 - 45 * k)
        ids.append(fig.point((x + wide * cos(a), y - deep * sin(a), z), weights))
    return ids


def trousers(fig, m, colour):
    hips = trunk_ring(fig, .885, m.hips - .012, m.seat - .006, m.seat + .008, hip_weights())
    if m.tucked:
        low, top = waist_ring(fig, m, .962), waist_ring(fig, m, .996, .002)
        lip(fig, top, waist_ring(fig, m, .992, .016), "belt")
        fig.loft([top, low], "belt")
        fig.loft([low, hips], colour)
    crotch = fig.point((0, .010, .785), "Hips")
    t = m.leg
    for fig.side in SIDES:
        order = range(7) if fig.side == "Left" else (0, 11, 10, 9, 8, 7, 6)
        fig.loft([[hips[k] for k in order] + [crotch],
                  leg_ring(fig, .745, t, t * 1.06, between("Thigh", "Hips", .15), .004),
                  leg_ring(fig, .515, t * .76, t * .80, between("Thigh", "Shin", .08)),
                  leg_ring(fig, .455, t * .72, t * .78, between("Thigh", "Shin", .5)),
                  leg_ring(fig, .395, t * .69, t * .76, between("Thigh", "Shin", .92), .004),
                  leg_ring(fig, .085, t * .69, t * .78, "Shin", .012)], colour, far=(0, 1, 3, 5))
    fig.side = "Left"


def bare_legs(fig, m):
    t = m.leg * .86
    for fig.side in SIDES:
        hidden = leg_ring(fig, .66, t * .86, t * .9, "Thigh")
        fig.open.update((i, .5) for i in hidden)
        fig.loft([hidden,
                  leg_ring(fig, .505, t * .70, t * .74, between("Thigh", "Shin", .08)),
                  leg_ring(fig, .455, t * .65, t * .72, between("Thigh", "Shin", .5), -.002),
                  leg_ring(fig, .395, t * .60, t * .68, between("Thigh", "Shin", .92), .004),
                  leg_ring(fig, .300, t * .62, t * .72, "Shin", .014),
                  leg_ring(fig, .095, t * .40, t * .46, "Shin", .012)], "skin", far=(0, 2, 5))
    fig.side = "Left"


def skirt_rings(fig, m, colour, rows):
    """Heights, and how much wider than the hips they are; the hem first.  It is closed: people sit, too."""
    rings = [trunk_ring(fig, z, m.hips + out, m.seat + out * .8, m.seat + .008 + out * .8,
                        hip_weights(.4 if z > .75 else 1)) for z, out in rows]
    if not fig.far:
        middle = fig.point((0, .008, rows[0][0] + .10), {"LeftThigh": .5, "RightThigh": .5})
        fig.fan([fig.copy(i) for i in rings[0]], middle, colour, -UP)
    return rings


def skirt(fig, m, colour):
    rings = skirt_rings(fig, m, colour, [(.50, .030), (.64, .016), (.79, .006), (.930, -.018)])
    if m.tucked:
        rings.append(waist_ring(fig, m, .992))
        lip(fig, rings[-1], waist_ring(fig, m, .990, .016), colour)
    fig.loft(rings, colour, far=(0, 2, len(rings) - 1))
    bare_legs(fig, m)


def shoe(fig, colour):
    """An outline of eight points, taken up in steps."""
    x0 = joint("Foot").x + .003
    outline = [(-.026, -.192), (.026, -.188), (.047, -.110), (.036, -.005), (.028, .066), (-.028, .066),
               (-.034, -.005), (-.044, -.118)]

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
    fig.loft([bottom, edge], "rubber")
    fig.loft([edge, upper, ankle], colour)
    fig.cap(ankle, colour, UP)
    fig.face(bottom, "rubber", -UP)


def neck(fig, m):
    rings = [fig.ring(Vector((0, y, z)), Vector((m.neck * grow, 0, 0)), FRONT * m.neck * grow, 8, weights)
             for z, y, grow, weights in ((1.385, .014, 1.02, between("UpperChest", "Neck", .4)),
                                         (1.490, .012, .96, between("Neck", "Head", .7)))]
    fig.open.update((i, .9) for ring in rings for i in ring)
    fig.loft(rings, "skin")
