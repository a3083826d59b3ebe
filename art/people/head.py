"""Heads: a face with eyes, brows, nose, mouth and cheeks, and hair grown over it."""
from math import cos, pi, radians, sin

from mathutils import Vector
from mathutils.bvhtree import BVHTree

from figure import blend, lerp, smooth
from skeleton import BONES, SIDES

CHIN, CROWN = 1.436, 1.700
AROUND = [radians(a) for a in (0, 25, 50, 76, 106, 142, 180, 218, 254, 284, 310, 335)]
FRONT = Vector((0, -1, 0))


def curve(points):
    """A smooth function through (x, y) points."""
    def f(x):
        if x <= points[0][0]:
            return points[0][1]
        for i, ((x0, y0), (x1, y1)) in enumerate(zip(points, points[1:])):
            if x <= x1:
                before, after = points[max(i - 1, 0)], points[min(i + 2, len(points) - 1)]
                t = (x - x0) / (x1 - x0)
                m0 = (y1 - before[1]) / (x1 - before[0]) * (x1 - x0)
                m1 = (after[1] - y0) / (after[0] - x0) * (x1 - x0)
                return (y0 * (1 + 2 * t) * (1 - t) ** 2 + m0 * t * (1 - t) ** 2
                        + y1 * t * t * (3 - 2 * t) - m1 * t * t * (1 - t))
        return points[-1][1]
    return f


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
    chin = smooth(1.500, 1.455, p.z) * smooth(.01, -.06, p.y)
    return blend(("Head", 1 - .7 * chin), ("Jaw", .7 * chin))


def head(fig, m, look):
    """`look` has eyes, hair, lips ... as colours and styles."""
    fig.side = "Left"
    skull = Skull(m)
    lift = lambda a: (1 - cos(a)) / 2                     # the jaw line rises towards the neck
    rows = [[(a, CHIN + .052 * lift(a)) for a in AROUND], [(a, 1.478 + .030 * lift(a)) for a in AROUND]]
    rows += [[(a, z) for a in AROUND] for z in (1.525, 1.572, 1.618, 1.660)]
    first = len(fig.faces)
    rings = []
    for row in rows:
        ring = []
        for a, z in row:
            p = skull.at(a, z)
            ring.append(fig.point(p, face_weights(p)))
        rings.append(ring)
    under = [fig.point(Vector((p.x * .62, p.y * .5, p.z + .004)), "Head") for p in (fig.points[i] for i in rings[0])]
    fig.band(under, rings[0], "skin")
    fig.loft(rings, "skin")
    top = fig.point((0, .005, CROWN), "Head")
    for k in range(12):
        fig.face((rings[-1][k], rings[-1][(k + 1) % 12], top), "skin", Vector((0, 0, 1)))
    surface = Surface(fig, first)
    for side in SIDES:
        fig.side = side
        eye(fig, m, surface)
        brow(fig, m, surface)
        cheek(fig, m, surface)
        ear(fig, m, skull)
    fig.side = "Left"
    nose(fig, m, surface)
    mouth(fig, m, surface)
    return skull


class Surface:
    """The face as built so far, to lay things on."""

    def __init__(self, fig, first):
        self.tree = BVHTree.FromPolygons(fig.points, [ids for ids, _ in fig.faces[first:]])

    def at(self, x, z, out):
        p, normal, _, _ = self.tree.ray_cast(Vector((x, -1, z)), Vector((0, 1, 0)))
        return p + (normal + FRONT).normalized() * out


def disc(fig, surface, centre, wide, high, colour, weights, n=8, rim=.0006, dome=.003, tilt=0.0):
    ids = []
    for k in range(n):
        a = 2 * pi * k / n
        x, z = wide * cos(a), high * sin(a)
        ids.append(fig.point(surface.at(centre[0] + x * cos(tilt) - z * sin(tilt),
                                        centre[1] + x * sin(tilt) + z * cos(tilt), rim), weights))
    if dome is None:
        fig.cap(ids, colour, FRONT)
        return
    middle = fig.point(surface.at(*centre, dome), weights)
    for k in range(n):
        fig.face((ids[k], ids[(k + 1) % n], middle), colour, FRONT)


def eye(fig, m, surface):
    x, z = .0415, 1.566
    disc(fig, surface, (x, z), .0125 * m.eyes, .0178 * m.eyes, "eye", "Eye", 8, .0008, .0045)
    shine = -.0035 if fig.side == "Left" else .0035      # both eyes catch the same light
    disc(fig, surface, (x + shine, z + .0065), .0033, .0042, "shine", "Eye", 4, .0052, None)


def brow(fig, m, surface):
    inner, outer, high = .022, .066, 1.598 + m.brow_height
    low, upper = [], []
    for k, (share, thick) in enumerate(((0, .8), (.5, 1), (1, .45))):
        x = lerp(inner, outer, share)
        z = high + m.brow_arch * (1 - (2 * share - 1.1) ** 2) + m.brow_tilt * (share - .5)
        half = .0046 * m.brows * thick
        low.append(fig.point(surface.at(x, z - half, .0025), "Head"))
        upper.append(fig.point(surface.at(x, z + half, .0032), "Head"))
    for k in range(2):
        fig.face((low[k], low[k + 1], upper[k + 1], upper[k]), "brow", FRONT)


def cheek(fig, m, surface):
    disc(fig, surface, (.060, 1.522), .0165, .0125, "blush", "Head", 7, .0008, .0014)


def ear(fig, m, skull):
    if m.ears <= 0:
        return
    centre = Vector((skull.wide(1.555) - .004, .012, 1.553))
    rings = []
    for out, size, back in ((-.006, .80, 0), (.013, 1, .006), (.010, .55, .002)):
        ring = []
        for k in range(6):
            a = 2 * pi * k / 6 + .3
            ring.append(fig.point(centre + Vector((out + .004 * sin(a), back + .019 * size * cos(a), .030 * size * sin(a))),
                                  "Head"))
        rings.append(ring)
    fig.loft(rings[:2], "skin")
    fig.cap(rings[1], "skin", Vector((1 if fig.side == "Left" else -1, -.5, 0)))


def nose(fig, m, surface):
    size, z = m.nose, 1.536
    bridge = fig.point(surface.at(0, z + .036, -.002), "Head")
    rings = []
    for out, spread, high, low in ((-.004, .0175, .018, -.013), (.0125, .0125, .011, -.0095)):
        ring = [surface.at(0, z, 0) + Vector((x * spread * size, -out * size, h * size))
                for x, h in ((0, high), (.85, high * .35), (.8, low * .8), (0, low), (-.8, low * .8), (-.85, high * .35))]
        rings.append([fig.point(p, "Head") for p in ring])
    tip = fig.point(surface.at(0, z, 0) + Vector((0, -.0185 * size, .000)), "Head")
    outer, inner = rings
    for k in range(6):
        fig.face((outer[k], outer[(k + 1) % 6], inner[(k + 1) % 6], inner[k]), "skin",
                 fig.middle([outer[k], outer[(k + 1) % 6]]) - surface.at(0, z, -.01))
        fig.face((inner[k], inner[(k + 1) % 6], tip), "skin", FRONT)
    fig.face((bridge, outer[1], inner[1], inner[0]), "skin", Vector((1, -1, 0)))
    fig.face((bridge, inner[0], inner[5], outer[5]), "skin", Vector((-1, -1, 0)))


def mouth(fig, m, surface):
    half, z = .027 * m.mouth, 1.4925
    upper, lower = [], []
    for k in range(5):
        t = k / 2 - 1
        lift = m.smile * t * t
        thick = .0034 * (1 - t * t * .75)
        upper.append(fig.point(surface.at(half * t, z + lift + thick * .6, .0015), "Head"))
        lower.append(fig.point(surface.at(half * t, z + lift - thick, .0015), blend(("Jaw", 1 - t * t), ("Head", t * t))))
    for k in range(4):
        fig.face((lower[k], lower[k + 1], upper[k + 1], upper[k]), "lips", FRONT)


# --- hair -------------------------------------------------------------------------------------

def hair(fig, skull, line, thick, colour="hair", steps=(0, .16, .55, .84), hang=0.0):
    """A shell over the skull.  `line` gives the height where it ends, `thick` how far it stands out, both by
    direction in degrees from the front; below the widest point hair hangs straight down."""
    fig.side = "Left"
    rings = []
    for row, share in enumerate(steps):
        ring = []
        for a in AROUND:
            degrees = (a * 180 / pi + 180) % 360 - 180
            end = line(degrees)
            z = lerp(end, CROWN + .004, share)
            if row == 0:
                p = skull.at(a, max(z, 1.44), .0005)
                p.z = z
            else:
                p = skull.at(a, max(z, 1.565) if hang else z, thick(degrees, share))
                p.z = z + thick(degrees, share) * smooth(1.60, 1.70, z)
            ring.append(fig.point(p, hair_weights(p)))
        rings.append(ring)
    fig.loft(rings, colour)
    top = fig.point((0, .008, CROWN + thick(0, 1) + .004), "Head")
    for k in range(12):
        fig.face((rings[-1][k], rings[-1][(k + 1) % 12], top), colour, Vector((0, 0, 1)))


def hair_weights(p):
    down = smooth(1.46, 1.34, p.z)
    return blend(("Head", 1 - down), ("UpperChest", down * .6), ("Neck", down * .4))
