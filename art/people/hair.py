"""Hair, beards and what is worn on the head: shells over the skull, and locks laid on them."""
from math import atan2, cos, degrees, pi, radians, sin
from random import Random

from mathutils import Vector

from face import CHIN, face_weights
from figure import FRONT, UP, blend, curve, lerp, smooth
from skeleton import EYE

CROWN = 1.702
HAT = (0, .05, .36, .68)                         # rings of a cap: shares of the way to the crown
AROUND = (0, 17, 34, 51, 68, 88, 110, 134, 158, 180, 202, 226, 250, 272, 292, 309, 326, 343)


class Style:
    """Hair as a shell.  `line` is the height where it ends and `thick` how far it stands out, both listed by degrees
    from the front; lists that begin below 0 have a right side of their own.  What hangs falls straight from the widest
    point; rough hair is curly; `strands` is the depth of its furrows.  `locks` and `more` lie on it."""

    def __init__(self, line=None, thick=((0, .018),), hang=False, ears=True, rough=0.0, strands=.0035, locks=(), more=()):
        self.line, self.thick = line and sided(line), sided(thick)
        self.hang, self.ears, self.rough, self.strands, self.locks, self.more = hang, ears, rough, strands, locks, more


def sided(points):
    f, mirrored = curve(points), points[0][0] == 0
    return lambda d: f(abs(d) if mirrored else d)


def turned(d):
    return (d + 180) % 360 - 180


def direction(p):
    """Degrees from the front, to the left positive."""
    return degrees(atan2(p.x, -p.y))


def grow(fig, skull, style, hat=False):
    """The hair itself; the skin below it goes.  Under a hat it lies flat."""
    if style.line:
        cover(fig, style.line, "skin")
        shell(fig, skull, style, hat=hat)
    if not fig.far and not hat:
        for path, wide, thick in style.locks:
            lock(fig, skull, path, wide, thick)
    for more in style.more:
        more(fig, skull)


def cover(fig, line, only=None):
    """Take away what is hidden under hair or a hat."""
    def hidden(ids):
        return all(fig.points[i].z > line(direction(fig.points[i])) + .006 for i in ids)
    fig.faces = [face for face in fig.faces if (only and face[1] != only) or not hidden(face[0])]


def shell(fig, skull, style, colour="hair", steps=(0, .07, .26, .48, .73), hat=False):
    rings, chance = [], Random(1)
    high = sum(style.thick(d) for d in range(-180, 180, 30)) / 12
    for row, share in enumerate(steps):
        ring = []
        for k, d in enumerate(AROUND):
            d, a = turned(d), radians(d)
            furrow = style.strands * (k % 2) * (1 - share)
            out = style.thick(d) - furrow + (chance.uniform(-1, 1) * style.rough if row else 0)
            out = min(out, .016) if hat else out
            if row == 1 and not style.hang:          # thick hair is round below
                out -= .45 * max(0, out - .018)
            z = lerp(style.line(d) + furrow * 1.2, CROWN + .004, sin(share * pi / 2))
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
            if k % 2 and style.strands:
                fig.open[ring[-1]] = .74 + .26 * share
        rings.append(ring)
    top = Vector((0, .008, CROWN + .007 + high))
    dome = [(fig.points[i] + top) / 2 for i in rings[-1]]
    rings.append([fig.point(p + UP * .4 * (top.z - p.z), "Head") for p in dome])
    fig.loft(rings, colour, far=(0, 2, len(rings) - 1))
    fig.fan(rings[-1][::2] if fig.far else rings[-1], fig.point(top, "Head"), colour, UP)


def hair_weights(p):
    down = smooth(1.46, 1.34, p.z)
    return blend(("Head", 1 - down), ("UpperChest", down * .6), ("Neck", down * .4))


def lock(fig, skull, path, wide, thick, colour="hair", weights=hair_weights):
    """A leaf of hair along (degrees, height, distance from the skull), from root to tip, with a ridge."""
    spots = [skull.at(radians(d), z, out) for d, z, out in path]
    rows = []
    for k, (d, z, out) in enumerate(path):
        way = spots[min(k + 1, len(path) - 1)] - spots[max(k - 1, 0)]
        outward = (spots[k] - Vector((0, .008, min(z, 1.62)))).normalized()
        side = outward.cross(way).normalized() * wide / 2 * (.75, 1, .90, .42)[round(3 * k / (len(path) - 1))]
        rise = outward * thick * (.5, 1, .9, .1)[round(3 * k / (len(path) - 1))]
        rows.append([fig.point(p, weights(p)) for p in (spots[k] - side - outward * .003, spots[k] + rise,
                                                        spots[k] + side - outward * .003)])
        fig.open.update((i, .72) for i in rows[-1][::2])
    for a, b in zip(rows, rows[1:]):
        for k in (0, 1):
            quad = a[k], a[k + 1], b[k + 1], b[k]
            fig.face(quad, colour, fig.middle(quad) - Vector((0, .008, min(fig.middle(quad).z, 1.62) - .01)))


def lump(centre, size, colour="hair", count=10):
    """A ball: a bun, a bobble."""
    def build(fig, skull):
        c, (x, y, z) = Vector(centre), size
        rings = [fig.ring(c + UP * z * h, Vector((x * w, 0, 0)), FRONT * y * w, count, "Head")
                 for h, w in ((-.66, .75), (.0, 1), (.66, .75))]
        fig.loft(rings, colour, far=(0, 2))
        fig.fan(rings[2][::2] if fig.far else rings[2], fig.point(c + UP * z, "Head"), colour, UP)
        fig.fan(rings[0][::2] if fig.far else rings[0], fig.point(c - UP * z, "Head"), colour, -UP)
    return build


def tail(path, colour="hair", x=0.0):
    """Tied hair that hangs: (y, z, thickness) from the knot to the tip."""
    def build(fig, skull):
        rings = [fig.ring(Vector((x, y, z)), Vector((r, 0, 0)), Vector((0, -.8, .6)) * r, 8,
                          hair_weights(Vector((0, y, z))))
                 for y, z, r in path]
        fig.loft(rings, colour, far=(0, 1, len(path) - 1))
    return build


def wreath(fig, skull):
    """What is left round a bald head."""
    rings = []
    for z, out in ((1.492, -.002), (1.512, .014), (1.575, .018), (1.622, -.003)):
        ring = []
        for k, d in enumerate((82, 96, 112, 132, 156, 180, 204, 228, 248, 264, 278)):
            back = smooth(78, 126, min(d, 360 - d))
            h = z + (.078 * (1 - back) if z < 1.53 else 0)
            ring.append(fig.point(skull.at(radians(d), h, out * lerp(.45, 1, back) - .003 * (k % 2)), "Head"))
        rings.append(ring)
    for low, high in zip(rings, rings[1:]):
        for k in range(10):
            quad = (low[k], low[k + 1], high[k + 1], high[k])
            fig.face(quad, "hair", fig.middle(quad) - Vector((0, .01, 1.56)))


# --- hats and glasses -------------------------------------------------------------------------

def cap(fig, skull, colour, peak=.074):
    style = Style([(0, 1.632), (60, 1.628), (110, 1.612), (180, 1.592)], [(0, .030), (180, .028)], strands=0)
    cover(fig, style.line)
    shell(fig, skull, style, colour, HAT)
    inner, outer = [], []
    for d in (-62, -38, -13, 13, 38, 62):
        edge = skull.at(radians(d), 1.636, .024)
        reach = peak * max(0, cos(radians(d * 1.35))) ** .7
        inner.append(edge)
        outer.append(edge + FRONT * reach - UP * (.028 * cos(radians(d)) - .014 * abs(d) / 62))
    for up, lift in ((UP, .005), (-UP, -.002)):
        a, b = ([fig.point(p + UP * lift, "Head") for p in row] for row in (inner, outer))
        for k in range(5):
            fig.face((a[k], a[k + 1], b[k + 1], b[k]), colour, up)


def flatcap(fig, skull, colour):
    """Soft and wide, drawn forward over a short peak."""
    style = Style([(0, 1.634), (60, 1.632), (110, 1.618), (180, 1.604)],
                  [(0, .046), (50, .040), (110, .026), (180, .020)], strands=0)
    cover(fig, style.line)
    shell(fig, skull, style, colour, HAT)
    cap_peak = [(d, skull.at(radians(d), 1.634, .030)) for d in (-52, -26, 0, 26, 52)]
    rows = [[fig.point(p + FRONT * .040 * max(0, cos(radians(d * 1.6))) * far - UP * (.016 * far + drop), "Head") for d,
             p in cap_peak]
            for far, drop in ((0, -.004), (1, -.002), (1, .005), (0, .004))]
    for a, b, way in zip(rows, rows[1:], (UP, FRONT, -UP)):
        for k in range(4):
            fig.face((a[k], a[k + 1], b[k + 1], b[k]), colour, way)


def beanie(fig, skull, colour):
    """Knitted, drawn over the ears' tops."""
    style = Style([(0, 1.626), (60, 1.612), (106, 1.572), (180, 1.540)], [(0, .026)], strands=.004)
    cover(fig, style.line)
    shell(fig, skull, style, colour, (0, .08, .36, .68))


def helmet(fig, skull, colour):
    """Hard and round, with a narrow brim that grows to a peak in front."""
    style = Style([(0, 1.640), (180, 1.622)], [(0, .030), (180, .026)], strands=0)
    cover(fig, style.line)
    shell(fig, skull, style, colour, HAT)
    rows = []
    for up, out, peak in ((.002, .006, 0), (-.004, .038, .030), (.001, .039, .030), (.006, .027, 0)):
        row = []
        for d in AROUND:
            a = radians(d)
            p = skull.at(a, style.line(turned(d)), out)
            ahead = max(0, cos(a)) ** 3
            row.append(fig.point(p + FRONT * peak * ahead + UP * (up - .3 * peak * ahead), "Head"))
        rows.append(row)
    fig.loft(rows, colour, far=(0, 2, 3))


def brim_hat(fig, skull, colour, band="leather", wide=.078, high=.070):
    """Straw or felt: a crown, a band and a brim."""
    style = Style([(0, 1.640), (180, 1.632)], [(0, .020)], strands=0)
    cover(fig, style.line)
    rings = []
    for z, out, grow in ((1.640, wide, 1), (1.646, .016, 1), (1.664, .014, 1), (1.700, .010, .97),
                         (1.640 + high, .004, .90)):
        ring = []
        for d in range(0, 360, 24):
            a = radians(d)
            p = skull.at(a, 1.640, out)
            sag = -.010 * max(0, -cos(a)) if out == wide else 0
            ring.append(fig.point((p.x * grow, p.y * grow, z + sag + (.010 * abs(sin(a)) ** 2 if out == wide else 0)),
                                  "Head"))
        rings.append(ring)
    for k, (a, b) in enumerate(zip(rings, rings[1:])):
        if k == 0:
            fig.band([fig.copy(i) for i in a], [fig.copy(i) for i in b], colour, inside=True)
            for q in range(len(a)):
                fig.face((a[q], a[(q + 1) % len(a)], b[(q + 1) % len(a)], b[q]), colour, UP)
        else:
            fig.band([fig.copy(i) for i in a], b, band if k == 1 else colour)
    fig.fan([fig.copy(i) for i in rings[-1]], fig.point((0, .008, 1.632 + high), "Head"), colour, UP)


def headscarf(fig, skull, colour):
    """Wound round the head and tied above the forehead, the hair showing in front and behind."""
    style = Style([(0, 1.652), (40, 1.640), (80, 1.590), (110, 1.572), (180, 1.560)], [(0, .026), (180, .030)],
                  strands=.003)
    cover(fig, style.line)
    shell(fig, skull, style, colour, HAT)
    lump((0, .060, 1.738), (.046, .044, .036), count=8)(fig, skull)
    lump((0, -.118, 1.682), (.017, .014, .016), colour, 6)(fig, skull)
    for s in (1, -1):
        lock(fig, skull, [(2 * s, 1.668, .036), (20 * s, 1.676, .050), (34 * s, 1.690, .062), (42 * s, 1.698, .070)],
             .046, .010, colour,
             lambda p: {"Head": 1})


def kerchief(fig, skull, colour):
    """Tight over the head, knotted behind."""
    style = Style([(0, 1.636), (50, 1.626), (90, 1.586), (140, 1.550), (180, 1.535)], [(0, .012), (180, .014)], strands=0)
    cover(fig, style.line)
    shell(fig, skull, style, colour, HAT)
    lump((0, .124, 1.552), (.018, .014, .016), colour, 6)(fig, skull)
    for s in (1, -1):
        lock(fig, skull, [(180 - 4 * s, 1.550, .014), (180 - 12 * s, 1.52, .026), (180 - 18 * s, 1.49, .034),
                          (180 - 22 * s, 1.465, .042)],
             .036, .006, colour, lambda p: {"Head": 1})


HATS = ("cap", "flatcap", "beanie", "helmet", "brim_hat", "kerchief")


def glasses(fig, skull, colour, round_=1.0, wide=.0305, high=.0262):
    """Rims, a bridge and arms; `round_` 1 is round, less is square."""
    for s in (1, -1):
        centre, rings = Vector((EYE.x * s, -.1140, EYE.z - .002)), []
        for grow, ahead in ((1.08, 0), (1.0, -.003), (.86, 0)):
            ring = []
            for k in range(10):
                c, z = cos(2 * pi * (k + .5) / 10), sin(2 * pi * (k + .5) / 10)
                x = wide * grow * abs(c) ** round_ * (1 if c > 0 else -1)
                ring.append(fig.point(centre + Vector((x, .010 * max(0, c * s) + ahead,
                                                       high * grow * abs(z) ** round_ * (1 if z > 0 else -1))), "Head"))
            rings.append(ring)
        for a, b in zip(rings, rings[1:]):
            for k in range(10):
                fig.face((a[k], a[(k + 1) % 10], b[(k + 1) % 10], b[k]), colour, FRONT)
        side = [[fig.point((x * s, y, EYE.z + z), "Head") for z in (-.002, .004)] for x, y in
                ((.0735, -.1045), (.0925, -.078), (.1100, -.030), (.1130, .008))]
        for (a, b), (c, d) in zip(side, side[1:]):
            fig.face((a, b, d, c), colour, Vector((s, -.5, 0)))
    fig.face([fig.point((x, -.1165, EYE.z + z), "Head") for x, z in ((-.0135, .007), (-.0135, .002), (.0135, .002),
                                                                     (.0135, .007))],
             colour, FRONT)


# --- beards -----------------------------------------------------------------------------------

def moustache(fig, skull, colour="hair", wide=.037, drop=.010):
    """Two thick leaves under the nose."""
    for s in (1, -1):
        rows = []
        for share, half, out in ((0, .0058, .0090), (.35, .0082, .0125), (.70, .0066, .0100), (1, .0010, .0030)):
            x, z, row = wide * share * s, 1.5045 - drop * share ** 2, []
            for up, far in ((-1, .0030), (.1, out), (1, .0005)):
                a = skull.angle(x, z + half * up)
                p = skull.face(a, z + half * up) + skull.normal(a, z + half * up) * far
                row.append(fig.point(p, blend((face_weights(p), .6), ("Head", .4))))
            rows.append(row)
        for a, b in zip(rows, rows[1:]):
            for k in (0, 1):
                fig.face((a[k], a[k + 1], b[k + 1], b[k]), colour, FRONT)


def beard(fig, skull, colour="hair", long=0.0, thick=.012):
    """From ear to ear; `long` metres below the chin."""
    rows = []
    for k, (low, out) in enumerate(((0, .0005), (.22, .8), (.62, 1), (.92, .85), (1.12, -.3))):
        row = []
        for j, (d, high) in enumerate(((-86, 1.572), (-66, 1.536), (-44, 1.508), (-27, 1.4905), (-13, 1.4790),
                                       (0, 1.4775), (13, 1.4790),
                                       (27, 1.4905), (44, 1.508), (66, 1.536), (86, 1.572))):
            a, z = radians(d), lerp(high, CHIN + .050 * (abs(d) / 86) ** 2, low)
            if k == 0:                               # grows out of the skin
                p = skull.face(a, max(z, CHIN))
            else:
                full = out * thick * (1 - .45 * abs(d) / 86) - .002 * (j % 2)
                p = skull.at(a, max(z, CHIN), full + (.004 if k < 4 and abs(d) < 30 else 0))
            p.z = min(z, p.z) - long * smooth(.5, 1.1, low) * cos(a) ** 2
            row.append(fig.point(p, face_weights(p)))
            if j % 2:
                fig.open[row[-1]] = .75
        rows.append(row)
    for a, b in zip(rows, rows[1:]):
        for k in range(10):
            quad = (a[k], a[k + 1], b[k + 1], b[k])
            fig.face(quad, colour, fig.middle(quad) - Vector((0, 0, 1.50)))


def goatee(fig, skull, colour="hair"):
    lock(fig, skull, [(0, 1.474, .004), (0, 1.460, .009), (0, 1.445, .008), (0, 1.424, .000)], .040, .006, colour,
         face_weights)


# --- the hairdresser's book ---------------------------------------------------------------------

CROP = [(0, 1.640), (25, 1.643), (50, 1.628), (70, 1.585), (82, 1.555), (106, 1.575), (142, 1.505), (180, 1.490)]
BACK = [(0, 1.646), (25, 1.648), (50, 1.634), (76, 1.580), (106, 1.560), (142, 1.500), (180, 1.480)]


def fringe(spots, root=1.672, out=.016, wide=.040, thick=.009):
    """Locks that fall from the parting: (degrees and height of the tip, degrees of the root)."""
    return [([(r, root, out + .004), (lerp(r, d, .4), lerp(root, z, .4), out + .008),
              (lerp(r, d, .8), lerp(root, z, .75), out + .004), (d, z, .003)],
             wide, thick) for d, z, r in spots]


STYLES = {
    "short": Style(CROP, [(0, .022), (40, .017), (180, .015)],
                   locks=fringe([(-40, 1.626, -4), (-20, 1.618, 14), (4, 1.622, 34), (28, 1.630, 52)], 1.676, .018,
                                .060)),
    "parted": Style([(-180, 1.49), (-142, 1.505), (-106, 1.575), (-82, 1.555), (-50, 1.632), (-25, 1.646), (0, 1.640),
                     (25, 1.630), (50, 1.618), (82, 1.555), (106, 1.575), (142, 1.505), (180, 1.49)],
                    [(-180, .016), (-60, .014), (-25, .020), (10, .034), (45, .026), (90, .016), (180, .016)],
                    locks=fringe([(34, 1.622, -16), (52, 1.616, 4), (14, 1.640, -26)], 1.682, .024, .046)),
    "quiff": Style(CROP, [(0, .054), (25, .048), (50, .024), (76, .009), (180, .012)], strands=.006),
    "buzz": Style(CROP, [(0, .006)], strands=0),
    "curly": Style(CROP, [(0, .036), (76, .028), (180, .030)], rough=.012, strands=.009),
    "cloud": Style([(0, 1.638), (50, 1.626), (76, 1.54), (106, 1.500), (142, 1.480), (180, 1.470)],
                   [(0, .046), (90, .056), (180, .056)], ears=False, rough=.007, strands=.010),
    "long": Style([(0, 1.648), (25, 1.648), (50, 1.62), (68, 1.46), (88, 1.40), (142, 1.36), (180, 1.35)],
                  [(0, .016), (50, .022), (76, .025), (180, .018)], hang=True, ears=False, strands=.005,
                  locks=fringe([(-44, 1.586, -6), (40, 1.600, 0), (58, 1.560, 6), (-60, 1.545, -12)], 1.684, .018, .050)),
    "bob": Style([(0, 1.604), (30, 1.602), (46, 1.592), (60, 1.500), (70, 1.476), (106, 1.430), (142, 1.420),
                  (180, 1.420)],
                 [(0, .013), (40, .015), (90, .026), (180, .022)], hang=True, ears=False, strands=.0055),
    "bun": Style(BACK, [(0, .014), (180, .012)], more=(lump((0, .100, 1.716), (.052, .048, .044)),)),
    "ponytail": Style(BACK, [(0, .016), (180, .012)], locks=fringe([(-46, 1.600, -14), (44, 1.606, 4)], 1.676, .014,
                                                                   .040),
                      more=(tail([(.100, 1.655, .012), (.130, 1.660, .020), (.155, 1.635, .034), (.165, 1.560, .035),
                                  (.150, 1.440, .022),
                                  (.145, 1.385, .004)]),)),
    "pixie": Style(CROP, [(0, .026), (50, .022), (180, .018)], strands=.004,
                   locks=fringe([(-40, 1.606, 0), (-22, 1.614, 10), (0, 1.622, 22), (24, 1.628, 34), (-62, 1.580, -10),
                                 (64, 1.590, 44)], 1.682, .020, .044)),
    "waves": Style([(0, 1.646), (25, 1.646), (50, 1.62), (68, 1.50), (88, 1.45), (142, 1.43), (180, 1.43)],
                   [(0, .024), (50, .030), (90, .036), (180, .028)], hang=True, ears=False, rough=.006, strands=.008,
                   locks=fringe([(46, 1.590, -14), (30, 1.612, -20), (-52, 1.585, -24)], 1.686, .026, .052)),
    "bald": Style(more=(wreath,)),
    "shaved": Style(),
}
