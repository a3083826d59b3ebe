"""Heads: a face with eyes, brows, nose, mouth and cheeks, and hair grown over it."""
from math import acos, atan2, cos, degrees, pi, radians, sin
from random import Random

from mathutils import Vector

from figure import FRONT, UP, Surface, blend, curve, lerp, smooth
from skeleton import EYES, SIDES

CHIN, CROWN = 1.436, 1.700
AROUND = [radians(a) for a in (0, 25, 50, 76, 106, 142, 180, 218, 254, 284, 310, 335)]


class Skull:
    """How far a head reaches at every height: to the side, the front and the back."""

    def __init__(self, m):
        jaw, cheek = m.jaw, m.cheeks
        self.wide = curve([(1.436, .054 * jaw), (1.478, .087 * jaw), (1.525, .1045 * cheek), (1.572, .109),
                           (1.618, .107), (1.660, .089), (1.688, .054), (1.700, .012)])
        self.front = curve([(1.436, .084), (1.478, .1000), (1.525, .1065), (1.572, .1065), (1.618, .1045),
                            (1.660, .083), (1.688, .048), (1.700, .01)])
        self.back = curve([(1.436, .050), (1.478, .074), (1.525, .100), (1.572, .114), (1.618, .116),
                           (1.660, .097), (1.688, .060), (1.700, .012)])

    def at(self, around, z, out=0.0):
        s, c = sin(around), cos(around)
        reach = self.front(z) if c > 0 else self.back(z)
        x = (self.wide(z) + out) * abs(s) ** .92 * (1 if s > 0 else -1)
        return Vector((x, -(reach + out) * abs(c) ** .80 * (1 if c > 0 else -1), z))


def face_weights(p):
    chin = .5 * smooth(1.505, 1.445, p.z) * smooth(.02, -.09, p.y)
    return blend(("Head", 1 - chin), ("Jaw", chin))


def direction(p):
    """Degrees from the front, to the left positive."""
    return degrees(atan2(p.x, -p.y))


def head(fig, m, style):
    """A face, and over it hair in one of the STYLES."""
    fig.side = "Left"
    skull, style = Skull(m), STYLES[style]
    lift = lambda a: smooth(-.95, .55, -cos(a))      # the jaw line rises towards the ears
    rows = [[(a, CHIN + .046 * lift(a)) for a in AROUND], [(a, 1.478 + .030 * lift(a)) for a in AROUND]]
    rows += [[(a, z) for a in AROUND] for z in (1.525, 1.572, 1.618, 1.660, 1.688)]
    rings = []
    for row in rows:
        points = [skull.at(a, z) for a, z in row]
        rings.append([fig.point(p, face_weights(p)) for p in points])
    start = len(fig.faces)
    fig.cap(rings[0][::2] if fig.far else rings[0], "skin", -UP)
    fig.loft(rings, "skin", far=(0, 2, 4, 6))
    crown = rings[-1][::2] if fig.far else rings[-1]
    fig.fan(crown, fig.point((0, .005, CROWN), "Head"), "skin", UP)
    surface = Surface(fig, start)
    for side in SIDES:
        eye(fig, m, skull, surface, side)
        if not fig.far:
            brow(fig, m, surface, SIDES[side])
            disc(fig, surface, (.062 * SIDES[side], 1.522), .0175, .0125, "cheek", n=7, rim=.0018, dome=.0024)
            if style.ears:
                fig.side = side
                ear(fig, skull)
    fig.side = "Left"
    if not fig.far:
        nose(fig, m, surface)
        mouth(fig, m, surface)
    if style.line:
        hidden = lambda ids: all(fig.points[i].z > style.line(direction(fig.points[i])) + .004 for i in ids)
        fig.faces[start:] = [face for face in fig.faces[start:] if face[1] != "skin" or not hidden(face[0])]
        hair(fig, skull, style)
    for more in style.more:
        more(fig, skull)
    return skull, surface


# --- the face ---------------------------------------------------------------------------------

def disc(fig, surface, centre, wide, high, colour, weights=None, n=8, rim=.0008, dome=None):
    ids = []
    for k in range(n):
        a = 2 * pi * k / n
        ids.append(surface.front(centre[0] + wide * cos(a), centre[1] + high * sin(a), rim, weights))
    if dome is None:
        fig.cap(ids, colour, FRONT)
    else:
        fig.fan(ids, surface.front(*centre, dome, weights), colour, FRONT)


def folded(fig, surface, ridge, centre, wide, high, colour, weights, out):
    """An oval that bends where the face does, so that it can lie close: `ridge` is the x of that edge."""
    fold = acos(max(-.9, min(.9, (ridge - centre[0]) / wide * (1 if ridge > 0 else -1))))
    angles = [fold * .35, fold, fold + (pi - fold) * .42, fold + (pi - fold) * .82]
    side = 1 if ridge > 0 else -1
    fig.cap([surface.front(centre[0] + wide * cos(a) * side, centre[1] + high * sin(a), out, weights)
             for a in angles + [-a for a in reversed(angles)]], colour, FRONT)


def eye(fig, m, skull, surface, side):
    """A white almond under a dark lash.  The pupil turns, the whole eye shuts."""
    s, lid, ball = SIDES[side], side + "Lid", side + "Eye"
    x, wide, high = .0415 * s, .0200 * m.eyes, .0158 * m.eyes
    if fig.far:
        disc(fig, surface, (x, EYES), wide * .8, high * 1.1, "eye", lid, 4, .003)
        return
    ridge = skull.at(AROUND[1], EYES).x * s
    folded(fig, surface, ridge, (x, EYES), wide, high, "shine", lid, .0010)
    folded(fig, surface, ridge, (x - .001 * s, EYES), .0118 * m.eyes, .0138 * m.eyes, "eye", ball, .0028)
    disc(fig, surface, (x - .001 * s - .004, EYES + .005), .0029, .0036, "shine", ball, 4, .0036)
    low, upper = [], []
    for t, thick in ((-1, .0010), (-.45, .0026), (.25, .0034), (.80, .0034), (1.22, .0010)):
        z = EYES + high * max(0, 1 - t * t) ** .5 + (.002 if t > 1 else -.001)
        low.append(surface.front(x + t * wide * s, z, .0026, lid))
        upper.append(surface.front(x + t * wide * s, z + thick, .0026, lid))
    for k in range(4):
        fig.face((low[k], low[k + 1], upper[k + 1], upper[k]), "eye", FRONT)


def brow(fig, m, surface, s):
    high, low, upper = 1.598 + m.brow_height, [], []
    for share, thick in ((0, .8), (.5, 1), (1, .45)):
        z = high + m.brow_arch * (1 - (2 * share - 1.1) ** 2) + m.brow_tilt * (share - .5)
        half = .0046 * m.brows * thick
        low.append(surface.front(lerp(.022, .066, share) * s, z - half, .0025))
        upper.append(surface.front(lerp(.022, .066, share) * s, z + half, .0032))
    for k in range(2):
        fig.face((low[k], low[k + 1], upper[k + 1], upper[k]), "brow", FRONT)


def ear(fig, skull):
    centre, rings = Vector((skull.wide(1.555) - .004, .012, 1.553)), []
    for out, size, back in ((-.006, .80, 0), (.013, 1, .006)):
        rings.append([fig.point(centre + Vector((out + .004 * sin(a), back + .019 * size * cos(a), .030 * size * sin(a))),
                                "Head") for a in (2 * pi * k / 6 + .3 for k in range(6))])
    fig.loft(rings, "skin")
    fig.cap(rings[1], "skin", Vector((SIDES[fig.side], -.5, 0)))


def nose(fig, m, surface):
    size, z = m.nose, 1.536
    root = fig.points[surface.front(0, z, 0)]
    bridge, rings = surface.front(0, z + .036, -.002), []
    for out, spread, high, low in ((-.004, .0175, .018, -.013), (.0125, .0125, .011, -.0095)):
        rings.append([fig.point(root + Vector((x * spread, -out, h)) * size, "Head") for x, h in
                      ((0, high), (.85, high * .35), (.8, low * .8), (0, low), (-.8, low * .8), (-.85, high * .35))])
    outer, inner = rings
    fig.band(outer, inner, "skin")
    fig.fan(inner, fig.point(root + Vector((0, -.0185, 0)) * size, "Head"), "skin", FRONT)
    fig.face((bridge, outer[1], inner[1], inner[0]), "skin", Vector((1, -1, 0)))
    fig.face((bridge, inner[0], inner[5], outer[5]), "skin", Vector((-1, -1, 0)))


def mouth(fig, m, surface):
    half, z, upper, lower = .027 * m.mouth, 1.4925, [], []
    for t in (-1, -.5, 0, .5, 1):
        middle, thick = z + m.smile * t * t, .0034 * (1 - t * t * .75)
        upper.append(surface.front(half * t, middle + thick * .6, .0015, "Head"))
        lower.append(surface.front(half * t, middle - thick, .0015, blend(("Jaw", 1 - t * t), ("Head", t * t))))
    for k in range(4):
        fig.face((lower[k], lower[k + 1], upper[k + 1], upper[k]), "lips", FRONT)


# --- hair -------------------------------------------------------------------------------------

class Style:
    """Hair as a shell over the skull.  `line` is the height where it ends and `thick` how far it stands out, both
    listed by degrees from the front; lists that begin below 0 have a right side of their own.
    What hangs falls straight from the widest point; rough hair is curly.  `more` adds shapes."""

    def __init__(self, line=None, thick=((0, .018),), hang=False, ears=True, rough=0.0, more=()):
        self.line, self.thick = line and sided(line), sided(thick)
        self.hang, self.ears, self.rough, self.more = hang, ears, rough, more


def sided(points):
    f, mirrored = curve(points), points[0][0] == 0
    return lambda d: f(abs(d) if mirrored else d)


def hair(fig, skull, style, colour="hair", steps=(0, .10, .33, .58, .80)):
    rings, chance = [], Random(1)
    high = sum(style.thick(d) for d in range(-180, 180, 30)) / 12
    for row, share in enumerate(steps):
        ring = []
        for a in AROUND:
            d = (degrees(a) + 180) % 360 - 180
            out = style.thick(d) + (chance.uniform(-1, 1) * style.rough if row else 0)
            z = lerp(style.line(d), CROWN + .004, sin(share * pi / 2))
            if row == 0 and z < 1.47:                # long hair closes round the neck
                p = Vector((.046 * sin(a), .014 - .046 * cos(a), z + .012))
            elif row == 0:                           # and all hair grows out of the skin
                p = skull.at(a, max(z, 1.47), -.004)
                p.z = z
            else:
                p = skull.at(a, max(z, 1.565) if style.hang else z, out)
                p.z = z + lerp(out, high, share) * smooth(1.60, 1.70, z)
                if style.hang:                       # the ends draw in
                    draw = .20 * smooth(1.56, 1.40, z)
                    p.x, p.y = p.x * (1 - draw), p.y * (1 - draw * .7)
            ring.append(fig.point(p, hair_weights(p)))
        rings.append(ring)
    last = len(rings) - 1
    fig.loft(rings, colour, far=(0, 1, last - 1))
    top = fig.point((0, .008, CROWN + .004 + high), "Head")
    fig.fan(rings[last - 1][::2] if fig.far else rings[last], top, colour, UP)


def hair_weights(p):
    down = smooth(1.46, 1.34, p.z)
    return blend(("Head", 1 - down), ("UpperChest", down * .6), ("Neck", down * .4))


def lump(centre, size, colour="hair"):
    """A ball: a bun, a bobble."""
    def build(fig, skull):
        c, (x, y, z) = Vector(centre), size
        rings = [fig.ring(c + UP * z * h, Vector((x * w, 0, 0)), FRONT * y * w, 8, "Head")
                 for h, w in ((-.62, .78), (.0, 1), (.62, .78))]
        fig.loft(rings, colour, far=(0, 2))
        fig.fan(rings[2][::2] if fig.far else rings[2], fig.point(c + UP * z, "Head"), colour, UP)
        fig.fan(rings[0][::2] if fig.far else rings[0], fig.point(c - UP * z, "Head"), colour, -UP)
    return build


def tail(path, colour="hair"):
    """Tied hair that hangs: (y, z, thickness) from the knot to the tip."""
    def build(fig, skull):
        rings = [fig.ring(Vector((0, y, z)), Vector((r, 0, 0)), Vector((0, -.8, .6)) * r, 6, hair_weights(Vector((0, y, z))))
                 for y, z, r in path]
        fig.loft(rings, colour, far=(0, 1, len(path) - 1))
    return build


def wreath(fig, skull):
    """What is left round a bald head."""
    rings = []
    for z, out in ((1.490, .001), (1.515, .014), (1.575, .018), (1.628, .001)):
        ring = []
        for d in (84, 104, 126, 152, 180, 208, 234, 256, 276):
            back = smooth(80, 126, min(d, 360 - d))
            h = z + (.085 * (1 - back) if z < 1.53 else 0)
            ring.append(fig.point(skull.at(radians(d), h, out * lerp(.35, 1, back)), "Head"))
        rings.append(ring)
    for low, high in zip(rings, rings[1:]):
        for k in range(8):
            quad = (low[k], low[k + 1], high[k + 1], high[k])
            fig.face(quad, "hair", fig.middle(quad) - Vector((0, .01, 1.56)))


# --- worn on the head -------------------------------------------------------------------------

def cover(fig, line):
    """Take away what is hidden under a hat."""
    fig.faces = [face for face in fig.faces
                 if not all(fig.points[i].z > line(direction(fig.points[i])) + .008 for i in face[0])]


def cap(fig, skull, surface, colour):
    style = Style([(0, 1.630), (60, 1.626), (110, 1.612), (180, 1.590)], [(0, .030), (180, .028)])
    cover(fig, style.line)
    hair(fig, skull, style, colour, (0, .06, .42, .74))
    inner, outer = [], []
    for d in (-62, -32, 0, 32, 62):
        edge = skull.at(radians(d), 1.634, .022)
        reach = .072 * cos(radians(d * 1.35)) ** .7
        inner.append(edge)
        outer.append(edge + FRONT * reach - UP * (.016 * cos(radians(d)) - .010 * abs(d) / 62))
    for up, lift in ((UP, .004), (-UP, -.002)):
        a, b = ([fig.point(p + UP * lift, "Head") for p in row] for row in (inner, outer))
        for k in range(4):
            fig.face((a[k], a[k + 1], b[k + 1], b[k]), colour, up)


def beanie(fig, skull, surface, colour):
    style = Style([(0, 1.624), (60, 1.610), (106, 1.570), (180, 1.540)], [(0, .026)])
    cover(fig, style.line)
    hair(fig, skull, style, colour, (0, .08, .14, .50, .78))


def glasses(fig, skull, surface, colour):
    if fig.far:
        return
    for s in (1, -1):
        centre, rings = Vector((.0430 * s, -.1225, EYES - .003)), []
        for grow in (1, .80):
            rings.append([fig.point(centre + Vector((.0300 * grow * cos(a), .010 * abs(cos(a)) * (cos(a) * s > 0),
                                                     .0245 * grow * sin(a))), "Head") for a in (2 * pi * k / 8 for k in range(8))])
        for k in range(8):
            j = (k + 1) % 8
            fig.face((rings[0][k], rings[0][j], rings[1][j], rings[1][k]), colour, FRONT)
        side = [[fig.point((x * s, y, EYES + z), "Head") for z in (-.001, .005)] for x, y in
                ((.0725, -.113), (.0900, -.078), (.1110, -.030), (.1140, .006))]
        for (a, b), (c, d) in zip(side, side[1:]):
            fig.face((a, b, d, c), colour, Vector((s, -.5, 0)))
    fig.face([fig.point((x, -.1235, EYES + z), "Head") for x, z in ((-.014, .006), (-.014, .001), (.014, .001), (.014, .006))],
             colour, FRONT)


def moustache(fig, skull, surface, colour):
    if fig.far:
        return
    for s in (1, -1):
        upper = [surface.front(x * s, z, out) for x, z, out in ((0, 1.5125, .007), (.018, 1.5120, .010), (.036, 1.5000, .002))]
        lower = [surface.front(x * s, z, out) for x, z, out in ((0, 1.5010, .007), (.018, 1.4975, .009), (.034, 1.4900, .002))]
        for k in range(2):
            fig.face((upper[k], upper[k + 1], lower[k + 1], lower[k]), "hair", FRONT)


def beard(fig, skull, surface, colour):
    rows = []
    for low, out in ((0, .001), (.45, .012), (.85, .013), (1.1, -.008)):
        row = []
        for d, high in ((-84, 1.566), (-55, 1.520), (-27, 1.497), (0, 1.481), (27, 1.497), (55, 1.520), (84, 1.566)):
            z = lerp(high, CHIN + .050 * (abs(d) / 84) ** 2, low)
            p = skull.at(radians(d), max(z, CHIN), out * (1 - .4 * abs(d) / 84))
            p.z = min(z, p.z)
            row.append(fig.point(p, face_weights(p)))
        rows.append(row)
    for a, b in zip(rows, rows[1:]):
        for k in range(6):
            quad = (a[k], a[k + 1], b[k + 1], b[k])
            fig.face(quad, "hair", fig.middle(quad) - Vector((0, 0, 1.50)))
    moustache(fig, skull, surface, colour)


CROP = [(0, 1.632), (25, 1.636), (50, 1.625), (76, 1.56), (106, 1.575), (142, 1.50), (180, 1.485)]
BACK = [(0, 1.642), (25, 1.645), (50, 1.632), (76, 1.575), (106, 1.560), (142, 1.500), (180, 1.480)]

STYLES = {
    "short": Style(CROP, [(0, .024), (40, .017), (180, .016)]),
    "parted": Style([(-180, 1.485), (-142, 1.50), (-106, 1.575), (-76, 1.56), (-50, 1.628), (-25, 1.644), (0, 1.636),
                     (25, 1.622), (50, 1.612), (76, 1.56), (106, 1.575), (142, 1.50), (180, 1.485)],
                    [(-180, .016), (-60, .014), (-25, .020), (10, .034), (45, .026), (90, .016), (180, .016)]),
    "quiff": Style(CROP, [(0, .056), (25, .050), (50, .024), (76, .009), (180, .012)]),
    "buzz": Style(CROP, [(0, .007)]),
    "curly": Style(CROP, [(0, .034), (76, .026), (180, .028)], rough=.013),
    "cloud": Style([(0, 1.636), (50, 1.622), (76, 1.54), (106, 1.500), (142, 1.480), (180, 1.470)],
                   [(0, .046), (90, .058), (180, .056)], ears=False, rough=.008),
    "long": Style([(0, 1.640), (25, 1.645), (50, 1.62), (76, 1.42), (106, 1.38), (142, 1.36), (180, 1.35)],
                  [(0, .018), (50, .023), (76, .026), (180, .018)], hang=True, ears=False),
    "bob": Style([(0, 1.620), (25, 1.620), (50, 1.60), (76, 1.465), (106, 1.420), (142, 1.410), (180, 1.410)],
                 [(0, .020)], hang=True, ears=False),
    "bun": Style(BACK, [(0, .014), (180, .012)], more=(lump((0, .105, 1.712), (.050, .046, .042)),)),
    "ponytail": Style(BACK, [(0, .016), (180, .012)],
                      more=(tail([(.112, 1.690, .003), (.135, 1.668, .022), (.155, 1.635, .033), (.165, 1.560, .034), (.150, 1.440, .022),
                                  (.145, 1.385, .004)]),)),
    "bald": Style(more=(wreath,)),
}
