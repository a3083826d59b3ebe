"""Faces for a talk at arm's length: one skin with holes for eyes and mouth, and moods made by nine bones.

The skin is a height map over the skull.  Its corners are laid where features need them, Delaunay joins them, and
normals come from the map itself, so that few triangles look soft.
"""
from math import asin, cos, degrees, pi, radians, sin

from mathutils import Vector
from mathutils.geometry import delaunay_2d_cdt

from figure import FRONT, UP, blend, curve, lerp, smooth
from skeleton import BALL, EYE, SIDES

CHIN, TOP, MOUTH = 1.436, 1.690, 1.4915
REACH = .105                                     # metres that one radian round the head measures, for the joining
LID, SKIN = BALL + .0023, BALL + .0042           # lids slide between the eyeball and the skin


class Skull:
    """Places on the head: `at` an angle (from the front, to the left) and a height."""

    def __init__(self, m):
        jaw, cheek, chin, self.m = m.jaw, m.cheeks, m.chin, m
        self.wide = curve([(1.434, .045 * jaw), (1.446, .0630 * jaw), (1.464, .0780 * jaw), (1.492, .0935 * (jaw + 1) / 2),
                           (1.525, .1035 * cheek), (1.572, .1075), (1.618, .1065), (1.660, .089), (1.688, .054),
                           (1.700, .012)])
        self.ahead = curve([(1.434, .082 * chin), (1.446, .0930 * (chin + 1) / 2), (1.464, .0985), (1.492, .1030),
                            (1.525, .1050), (1.572, .1045), (1.618, .1035), (1.660, .083), (1.688, .048), (1.700, .01)])
        self.behind = curve([(1.436, .050), (1.478, .074), (1.525, .100), (1.572, .114), (1.618, .116),
                             (1.660, .097), (1.688, .060), (1.700, .012)])

    def at(self, a, z, out=0.0):
        """The skull alone; hair and hats lie on it."""
        s, c = sin(a), cos(a)
        reach = self.ahead(z) if c > 0 else self.behind(z)
        return Vector(((self.wide(z) + out) * abs(s) ** .92 * (1 if s > 0 else -1),
                       -(reach + out) * abs(c) ** .80 * (1 if c > 0 else -1), z))

    def angle(self, x, z):
        return asin(max(-1, min(1, abs(x) / self.wide(z))) ** (1 / .92)) * (1 if x >= 0 else -1)

    def jaw_line(self, a):
        return CHIN + .048 * smooth(-.95, .60, -cos(a))

    def relief(self, x, z):
        """How far cheeks, brows, lips and chin stand out of the skull."""
        m, x = self.m, abs(x)

        def hill(cx, cz, wide, high):
            return 2.718 ** -(((x - cx) / wide) ** 2 + ((z - cz) / high) ** 2)
        return (.0034 * hill(.040, 1.602, .032, .012) * m.ridge + .0040 * hill(.054, 1.518, .028, .022) * m.cheeks
                + .0050 * hill(0, 1.452, .022, .014) + .0036 * hill(0, MOUTH + .004, .023, .006)
                + .0040 * hill(0, MOUTH - .007, .020, .007))

    def face(self, a, z):
        """Skin: the skull with its features, drawn over the eyeballs."""
        p = self.at(a, z)
        if cos(a) > 0:
            p.y -= self.relief(p.x, z) * smooth(.15, .5, cos(a))
            x, up = abs(p.x) - EYE.x, z - EYE.z
            over = EYE.y - max(SKIN ** 2 - x * x - up * up, .00012) ** .5
            p.y = lerp(over, p.y, smooth(.95, 1.7, self.round_eye(p)))
        return p

    def round_eye(self, p):
        """1 on the rim of the eye's hole, 2 where the skin is the skull's again."""
        return (((abs(p.x) - EYE.x) / (.0250 * self.m.eyes)) ** 2 + ((p.z - EYE.z) / (.0205 * self.m.eyes)) ** 2) ** .5

    def normal(self, a, z):
        """Nearly the plain skull's: true slants of so few triangles would look like bags and scars."""
        def slant(place):
            du, dz = place(a + .03, z) - place(a - .03, z), place(a, z + .0020) - place(a, z - .0020)
            return du.cross(dz).normalized()
        p = self.at(a, z)
        share = .35 * smooth(1.2, 2.2, self.round_eye(p)) if p.y < 0 else 0
        return slant(self.at).lerp(slant(self.face), share).normalized()


def face_weights(p):
    """Chin and lower lip hang on the jaw; the corners of the mouth draw the cheeks along."""
    jaw = smooth(1.512, 1.462, p.z) * smooth(.010, -.060, p.y) * (1 if p.z < MOUTH else smooth(.020, .075, abs(p.x)) * .5)
    side, pull = "Left" if p.x > 0 else "Right", 0
    if p.y < 0:
        pull = .85 * 2.718 ** -(((abs(p.x) - .031) / .0185) ** 2 + ((p.z - MOUTH - .003) / .0165) ** 2)
    return blend(("Head", (1 - jaw) * (1 - pull)), ("Jaw", jaw * (1 - pull)), (side + "MouthCorner", pull))


# --- the skin ---------------------------------------------------------------------------------

def oval(x, z, wide, high, count, start=0.0):
    return [(x + wide * cos(start + 2 * pi * k / count), z + high * sin(start + 2 * pi * k / count))
            for k in range(count)]


def mirrored(half):
    """A closed outline from its left half, which runs from the middle above to the middle below."""
    return half + [(-x, z) for x, z in half[-2:0:-1]]


def inside(p, outline):
    hit = False
    for (x0, z0), (x1, z1) in zip(outline, outline[1:] + outline[:1]):
        if (z0 > p[1]) != (z1 > p[1]) and p[0] < x0 + (p[1] - z0) / (z1 - z0) * (x1 - x0):
            hit = not hit
    return hit


def skin(fig, skull, m):
    """The whole head, and the rim of the mouth for what lies behind it."""
    wide, e = m.mouth, m.eyes
    slit = mirrored([(0, MOUTH - .0002), (.0145 * wide, MOUTH + .0006 + m.smile * .25), (.0290 * wide, MOUTH + .0008 + m.smile),
                     (.0145 * wide, MOUTH - .0012 + m.smile * .15), (0, MOUTH - .0022)])
    lips = mirrored([(0, MOUTH + .0052 * m.lips), (.0080 * wide, MOUTH + .0068 * m.lips),
                     (.0200 * wide, MOUTH + .0046 * m.lips + m.smile * .4), (.0308 * wide, MOUTH + .0010 + m.smile),
                     (.0180 * wide, MOUTH - .0072 * m.lips + m.smile * .2), (0, MOUTH - .0105 * m.lips)])
    holes, loose = [slit], []
    for s in (1, -1):
        holes.append(oval(EYE.x * s, EYE.z, .0242 * e, .0192 * e, 12))
        loose += oval(EYE.x * s, EYE.z, .0345 * e, .0300 * e, 10, .3)
        loose += [(x * s, z) for x, z in ((.0180, 1.5150), (.0430, 1.5080), (.0460, 1.4880), (.0400, 1.4680),
                                          (.0200, 1.4560), (.0640, 1.5150), (.0640, 1.4900), (.0220, 1.6160),
                                          (.0560, 1.6160))]
    loose += [(0, z) for z in (1.596, 1.572, 1.548, 1.524, 1.508, 1.470, 1.453)]
    points, edges = [], []

    def put(a, z):
        points.append((a, z))
        return len(points) - 1
    for outline in holes + [lips]:
        ids = [put(skull.angle(x, z), z) for x, z in outline]
        edges += list(zip(ids, ids[1:] + ids[:1]))
    for x, z in loose:
        put(skull.angle(x, z), z)
    for d, rows in ((0, (1.640, 1.668)), (24, (1.636, 1.668)), (44, ()), (60, (1.468, 1.640, 1.668)),
                    (82, (1.476, 1.500, 1.530, 1.566, 1.604, 1.640, 1.668)), (104, (1.520, 1.566, 1.612, 1.655)),
                    (140, (1.540, 1.610)), (180, (1.540, 1.610))):
        for a in {radians(d), -radians(d)}:
            for z in (skull.jaw_line(a), *rows, TOP):
                put(a, z)
    flat = [Vector((a * REACH, z)) for a, z in points]
    places, _, faces, origin, _, _ = delaunay_2d_cdt(flat, edges, [], 0, 1e-6)
    ids, ring = {}, {}
    for k, p in enumerate(places):
        a, z = points[origin[k][0]] if origin[k] else (p.x / REACH, p.y)
        same = (round(degrees(a) % 360, 3) % 360, round(z, 5))
        if same not in ring:
            place = skull.face(a, z)
            ring[same] = fig.point(place, face_weights(place))
            fig.given[ring[same]] = skull.normal(a, z)
            fig.open[ring[same]] = lerp(.45, 1, smooth(-.9, -.1, fig.given[ring[same]].z))   # no soot round the eyes
        ids[k] = ring[same]
    for face in faces:
        middle = sum((skull.face(places[k].x / REACH, places[k].y) for k in face), Vector()) / 3
        spot = middle.x, sum(places[k].y for k in face) / 3
        if middle.y > 0 or not any(inside(spot, hole) for hole in holes):
            colour = "lips" if middle.y < 0 and inside(spot, lips) else "skin"
            way = middle - Vector((0, .01, min(middle.z, 1.6)))
            corners = list(dict.fromkeys(ids[k] for k in face))
            if len(corners) == 3:
                fig.face(corners, colour, way)
    rims = [[i for _, i in sorted((d, i) for (d, h), i in ring.items() if abs(h - height(radians(d))) < 1e-4)]
            for height in (lambda a: TOP, skull.jaw_line)]
    fig.fan(rims[0], fig.point((0, .006, 1.704), "Head"), "skin", UP)
    fig.cap(rims[1], "skin", -UP)
    nose(fig, skull, m)
    mouth(fig, skull, slit)


# height, how far it stands out, half its width
NOSE = ((1.580, -.0010, .0090), (1.560, .0066, .0100), (1.544, .0145, .0130), (1.533, .0228, .0176), (1.524, .0210, .0194),
        (1.5165, .0095, .0165), (1.5130, -.0010, .0120))


def nose(fig, skull, m):
    """A soft shape of its own on the smooth skin; its rim takes the skin's light, so that no edge shows."""
    rows = []
    for z, out, half in NOSE:
        row = []
        for across in (-1, -.62, 0, .62, 1):
            x, rise = half * across * m.nose, (1 - abs(across) ** 2.6) * out * m.nose
            a = skull.angle(x, z)
            row.append(fig.point(skull.at(a, z) + FRONT * (rise - (.0012 if abs(across) == 1 else 0)), "Head"))
        rows.append(row)
    for a, b in zip(rows, rows[1:]):
        for k in range(4):
            fig.face((a[k], b[k], b[k + 1], a[k + 1]), "skin", FRONT)
    own = fig.normals()
    for row, (z, _, _) in zip(rows, NOSE):
        for k, i in enumerate(row):
            plain = skull.normal(skull.angle(fig.points[i].x, z), z)
            rim = k in (0, 4) or row in (rows[0], rows[-1])
            fig.given[i] = plain if rim else plain.lerp(own[i], .85).normalized()
            fig.open[i] = lerp(.55, 1, smooth(1.515, 1.534, z))         # its underside in shade, or it is lost in the sun


def mouth(fig, skull, slit):
    """Behind the lips: a dark hollow, and teeth that come down a little with the jaw, or nobody would see them."""
    rim, back = [], []
    for x, z in slit:
        p = skull.face(skull.angle(x, z), z)
        w = face_weights(p)
        rim.append(fig.point(p + Vector((0, .0010, 0)), w))
        back.append(fig.point(p + Vector((-x * .1, .030, .004 if z > MOUTH else -.004)), w))
        fig.open[rim[-1]], fig.open[back[-1]] = .55, .25
    n = len(rim)
    for k in range(n):
        j = (k + 1) % n
        quad = rim[k], rim[j], back[j], back[k]
        fig.face(quad, "mouth", Vector((0, -.01, MOUTH)) - fig.middle(quad))
    fig.cap(back, "mouth", FRONT)
    y = skull.face(0, MOUTH).y + .0085
    rows = [[fig.point((x, y + 18 * x * x, MOUTH + up + bow * x * x), {"Head": .55, "Jaw": .45})
             for x in (-.0205, -.0070, .0070, .0205)] for up, bow in ((.0125, 0), (.0028, 15))]
    for k in range(3):
        fig.face((rows[0][k], rows[0][k + 1], rows[1][k + 1], rows[1][k]), "shine", FRONT)


# --- eyes, brows, ears --------------------------------------------------------------------------

def on_ball(side, across, up, radius=BALL):
    """Degrees from straight ahead, to the person's left and up, turned about the eye's level axis."""
    a, u = radians(across), radians(up)
    return Vector((EYE.x * SIDES[side], EYE.y, EYE.z)) + Vector((sin(a), -cos(a) * cos(u), cos(a) * sin(u))) * radius


def eye(fig, m, side):
    """A ball that turns, two lids that slide over it, and a glint that stays."""
    s, rings = SIDES[side], []
    centre = Vector((EYE.x * s, EYE.y, EYE.z))
    for angle in (15.5 * m.eyes, 31 * m.eyes, 70):
        a = radians(angle)
        rings.append([fig.point(centre + Vector((sin(a) * cos(t), -cos(a), sin(a) * sin(t))) * BALL, side + "Eye")
                      for t in (2 * pi * (k + .5) / 10 for k in range(10))])
    fig.cap(rings[0], "eye", FRONT)
    for (inner, outer), colour in zip(zip(rings, rings[1:]), ("iris", "shine")):
        fig.band([fig.copy(i) for i in inner], outer, colour)
    glint = [fig.point(on_ball(side, -9 + 5.6 * cos(t), 11 + 6.4 * sin(t), BALL + .0002), "Head")
             for t in (2 * pi * k / 6 for k in range(6))]
    fig.cap(glint, "glint", FRONT)
    across = (-66, -40, -14, 14, 40, 66)
    for lid, edge, slant, bend, far, shares in (("Lid", 23 + m.lid, m.slant, -5, 122, (0, .30, .62, 1)),
                                                ("LowerLid", -28, 0, 3, -96, (0, .4))):
        edges = [edge + slant * a / 38 + bend * (a / 38) ** 2 for a in across]
        rows = [[fig.point(on_ball(side, a * s, lerp(up, far, share), LID), side + lid) for a, up in zip(across, edges)]
                for share in shares]
        if lid == "LowerLid":                          # no bags
            fig.given.update((i, (FRONT + Vector((.25 * s, 0, .1))).normalized()) for row in rows for i in row)
        fig.open.update((i, 1) for row in rows for i in row)            # in the light once they are shut
        for low, high in zip(rows, rows[1:]):
            for k in range(5):
                quad = low[k], low[k + 1], high[k + 1], high[k]
                fig.face(quad, "lid" if lid == "Lid" else "skin", fig.middle(quad) - centre)
        if lid == "Lid":
            lash(fig, m, side, edge)


def lash(fig, m, side, edge):
    """A dark line along the upper lid, thicker outside; long lashes end in a flick."""
    s, low, high = SIDES[side], [], []
    for a, thick in ((-52, .5), (-38, 1.6), (-14, 3.0), (14, 3.8), (38, 4.2), (55, 1.5)):
        up = edge + m.slant * a / 38 - 5 * (a / 38) ** 2
        low.append(fig.point(on_ball(side, a * s, up - 1.4, LID + .0012), side + "Lid"))
        high.append(fig.point(on_ball(side, a * s, up + thick * m.lashes, LID + .0007), side + "Lid"))
    for k in range(5):
        quad = low[k], low[k + 1], high[k + 1], high[k]
        fig.face(quad, "eye", FRONT)


def brow(fig, m, skull, side):
    """A soft bar that stands off the skin: thick at the nose, thin outside."""
    s, rows = SIDES[side], []
    for share, thick in ((0, .70), (.16, 1), (.55, .92), (1, .30)):
        x = lerp(.0165, .0655, share) * s
        z = 1.5975 + m.brow_height + m.brow_arch * (1 - (2 * share - 1.15) ** 2) + m.brow_tilt * (share - .5)
        half, row = .0066 * m.brows * thick, []
        for up, out in ((-1, .0002), (.1, .0042), (1, .0002)):
            a = skull.angle(x, z + half * up)
            away = skull.normal(a, z) * out * (m.brows + .3) / 1.3 * (thick + .2)
            row.append(fig.point(skull.face(a, z + half * up) + away, side + "Brow"))
        rows.append(row)
    for a, b in zip(rows, rows[1:]):
        for k in (0, 1):
            fig.face((a[k], a[k + 1], b[k + 1], b[k]), "brow", FRONT)
    fig.face(rows[0], "brow", Vector((-s, -1, 0)))


def ear(fig, skull, m, side):
    """A shell with a rim and a hollow."""
    s, centre, rings = SIDES[side], Vector((skull.wide(1.552) - .003, .010, 1.550)), []
    for out, size, back in ((-.006, .76, -.002), (.0125, 1, .007), (.0135, .74, .006), (.0070, .50, .002)):
        ring = []
        for k in range(8):
            a = 2 * pi * k / 8 + .2
            lobe = .82 if sin(a) < -.5 else 1         # narrower below
            p = centre + Vector((out + .005 * sin(a), back + .0185 * size * lobe * cos(a), .0310 * size * sin(a))) * m.ears
            ring.append(fig.point((p.x * s, p.y, p.z), "Head"))
        rings.append(ring)
    fig.open.update((i, .62) for i in rings[3])
    for a, b in zip(rings, rings[1:]):
        for k in range(8):
            quad = a[k], a[(k + 1) % 8], b[(k + 1) % 8], b[k]
            inner = a is not rings[0]
            way = Vector((s, -.5, 0)) if inner else fig.middle(quad) - Vector((centre.x * s, centre.y, centre.z))
            fig.face(quad, "skin", way)
    fig.cap(rings[3], "skin", Vector((s, -.5, 0)))


def lines(fig, skull, m):
    """Years draw lines: beside the mouth, below the eyes, then on the forehead."""
    paths = [[(.0255, 1.519), (.0335, 1.508), (.0375, 1.496)]] if m.age > 45 else []
    paths += [[(.0270, 1.5375), (.0420, 1.5335), (.0560, 1.5385)]] if m.age > 55 else []
    strokes = [[(x * s, z) for x, z in path] for path in paths for s in (1, -1)]
    strokes += [[(-.034, z), (0, z + .003), (.034, z)] for z in (1.624, 1.636)] if m.age > 62 else []
    for path in strokes:
        rows = []
        for (x, z), half in zip(path, (.0004, .0013, .0004)):
            rows.append([])
            for up in (-half, half):
                a = skull.angle(x, z + up)
                p = skull.face(a, z + up)
                rows[-1].append(fig.point(p + skull.normal(a, z) * .0007, face_weights(p)))
                fig.given[rows[-1][-1]] = skull.normal(a, z)
        for a, b in zip(rows, rows[1:]):
            fig.face((a[0], a[1], b[1], b[0]), "crease", FRONT)


def head(fig, m):
    """Everything but the hair."""
    fig.side = "Left"
    skull = Skull(m)
    if fig.far:
        afar(fig, skull)
        return skull
    skin(fig, skull, m)
    lines(fig, skull, m)
    for side in SIDES:
        eye(fig, m, side)
        brow(fig, m, skull, side)
        if m.ears:
            ear(fig, skull, m, side)
    return skull


def afar(fig, skull):
    """Beyond a few metres: a plain head, two dark eyes and a nose."""
    rings = []
    for high in (0, .25, .52, .80, 1):
        ring = []
        for k in range(8):
            a = 2 * pi * k / 8
            p = skull.at(a, lerp(skull.jaw_line(a), TOP, high), .002)
            ring.append(fig.point(p, face_weights(p)))
        rings.append(ring)
    for a, b in zip(rings, rings[1:]):
        fig.band(a, b, "skin")
    fig.cap(rings[0], "skin", -UP)
    fig.cap(rings[-1], "skin", UP)
    for s in (1, -1):
        fig.face([fig.point((EYE.x * s + x, -.1055 + abs(x) * .1, EYE.z + z), "Head") for x, z in
                  ((-.014, -.002), (0, -.014), (.014, -.002), (0, .012))], "eye", FRONT)
    foot = [fig.point((x, -.100, z), "Head") for x, z in ((.016, 1.520), (-.016, 1.520), (0, 1.565))]
    fig.fan(foot, fig.point((0, -.128, 1.531), "Head"), "skin", FRONT)
