"""Trees, shrubs, hedges and planters.

    blender -b -P art/town/trees.py                     writes assets/models/nature/*.glb
    blender -b -P art/town/trees.py -- preview DIR      also draws them

A crown is a cluster of soft clumps round a core. What lies inside another clump is left out, so a tree
costs little more than its outside. Light comes from above: upper clumps have the lighter leaf.
"""
import math
import os
import sys
from dataclasses import dataclass

sys.path.insert(0, os.path.dirname(os.path.realpath(__file__)))
from facade import FLOWERS, blossom, chance  # noqa: E402
from kit import Shape, Vector, lerp, noise, place  # noqa: E402
from models import write_models  # noqa: E402


@dataclass
class Tree:
    name: str
    height: float
    spread: float                # width of the crown
    foot: float                  # where the crown begins, by height: over people's heads
    leaves: tuple                # from the shade below to the light above
    clumps: int = 19
    size: float = .28            # of a clump, by the smaller measure of the crown
    trunk: float = .15
    bark: str = "bark"
    fruit: str = None


TREES = [
    Tree("tree_lime", 6.8, 4.4, .37, ("leaf dark", "leaf", "leaf light")),
    Tree("tree_maple", 6.6, 4.2, .38, ("leaf", "leaf gold", "leaf gold")),
    Tree("tree_oak", 8.8, 7.0, .27, ("leaf dark", "leaf", "leaf"), 26, .23, .26),
    Tree("tree_birch", 7.4, 3.2, .32, ("leaf", "leaf light", "leaf light"), 17, .30, .10, "bark pale"),
    Tree("tree_poplar", 10.5, 2.6, .20, ("leaf dark", "leaf", "leaf"), 21, .46, .15),
    Tree("tree_apple", 3.6, 3.3, .32, ("leaf", "leaf", "leaf light"), 14, .33, .11, fruit="apple red"),
]


def cluster(shape, clumps, centre, detail, rough=.26, blend=.45, hidden=None):
    """Balls (centre, size, paint) as one skin: faces inside another ball, or that much of it, are dropped.

    Blend turns the normals away from the common centre: the more, the less one sees the single balls.
    """
    for k, (at, size, paint) in enumerate(clumps):
        ball = Shape().ball(at, size, paint, detail, rough, k + 1)
        if detail > 2:                                # from near: bunches of leaves
            for i, point in enumerate(ball.points):
                ball.normals[i] = (ball.normals[i] + noise.noise_vector(point * 2.6) * .5).normalized()
                ball.points[i] = point + ball.normals[i] * noise.noise(point * 3.7) * min(size) * .13
        others = [(Vector(p), Vector(s) * (hidden or (.82 if detail < 3 else .72))) for i, (p, s, _) in enumerate(clumps) if i != k]
        inside = [{i for i, (p, s) in enumerate(others) if sum(((point[n] - p[n]) / s[n]) ** 2 for n in range(3)) < 1}
                  for point in ball.points]
        ball.faces = [f for f in ball.faces if not set.intersection(*(inside[i] for i in f[0]))]
        used = sorted({i for ids, _ in ball.faces for i in ids})
        new = {i: shape.vertex(ball.points[i], ball.normals[i] + (ball.points[i] - centre).normalized() * blend)
               for i in used}
        for ids, leaf in ball.faces:
            shape.face([new[i] for i in ids], leaf)


def crown(tree, count, size, full=1.0):
    """Clumps spread evenly over an egg, with a core inside."""
    pick = chance(tree.name)
    low, high, half = tree.height * tree.foot, tree.height, tree.spread / 2 * full
    centre, tall = Vector((0, 0, (low + high) / 2)), (high - low) / 2 * full
    r = size * min(half, tall) * 2
    clumps = [(centre, Vector((half - r * .3, half - r * .3, tall - r * .3)), tree.leaves[1])]
    for k in range(count):
        z = 1 - 2 * (k + .5) / count
        a, out = k * 2.399963 + pick.uniform(-.2, .2), math.sqrt(1 - z * z)
        own = r * pick.uniform(.84, 1.12) * (1.06 if z < 0 else .96)
        at = centre + Vector((math.cos(a) * out * (half - own * .72), math.sin(a) * out * (half - own * .72),
                              z * (tall - own * .62)))
        shade = min(2, max(0, round(1.15 + 1.35 * z + pick.uniform(-.45, .45))))
        clumps.append((at, Vector((own, own, own * .86)), tree.leaves[shade]))
    return clumps, centre


def far_crown(shape, clumps, centre, half, tall, sides=7):
    """42 triangles in the outline and the colours of the real crown."""
    rings = []
    for k, (out, z) in enumerate(((.70, -.66), (.97, .02), (.68, .72))):
        ring = []
        for i in range(sides):
            a, bump = 2 * math.pi * (i + .5 * k) / sides, 1.03 if (i + k) % 2 else .93
            n = Vector((math.cos(a) * out * half, math.sin(a) * out * half, z * tall)) * bump
            ring.append((centre + n, Vector((n.x / half, n.y / half, n.z / tall))))
        rings.append(ring)
    ends = [(centre + Vector((0, 0, z * tall)), Vector((0, 0, z))) for z in (-.98, .98)]
    faces = []
    for i in range(sides):
        j = (i + 1) % sides
        faces += [(rings[0][i], rings[0][j], ends[0]), (rings[2][i], rings[2][j], ends[1])]
        for low, high in zip(rings, rings[1:]):
            faces += [(low[i], low[j], high[i]), (low[j], high[j], high[i])]
    for face in faces:
        middle = sum((p for p, _ in face), Vector()) / 3
        leaf = min(clumps[1:], key=lambda clump: (clump[0] - middle).length)[2]
        shape.facing([shape.vertex(p, n) for p, n in face], leaf)


def speck(tree):
    """A tree from across the town: 18 triangles, of which there are a thousand in a picture."""
    shape, h = Shape(), tree.height
    half, tall, middle = tree.spread / 2 * 1.30, h * (1 - tree.foot) / 2 * 1.10, h * (1 + tree.foot) / 2
    rings = [[(Vector((math.cos(a) * half * out, math.sin(a) * half * out, middle + z * tall)), Vector((math.cos(a), math.sin(a), z)))
              for a in (math.pi * (i + .5 * k) / 2 for i in range(4))] for k, (out, z) in enumerate(((.78, -.78), (.90, .42)))]
    top = Vector((0, 0, middle + tall)), Vector((0, 0, 1))
    for i in range(4):
        j = (i + 1) % 4
        for face, leaf in (((rings[0][i], rings[0][j], rings[1][i]), 1), ((rings[0][j], rings[1][j], rings[1][i]), 1),
                           ((rings[1][i], rings[1][j], top), 2)):
            shape.facing([shape.vertex(p, n) for p, n in face], tree.leaves[leaf])
    shape.tube([(0, 0, -.1), (0, 0, h * (tree.foot + .16))], [tree.trunk * 1.3, tree.trunk], tree.bark, 3)
    return shape.sway(lambda p: min(1, max(0, (p.z / h - .22) * 1.1)))


def build_tree(tree, detail, leaves=3, full=None):
    shape, pick = Shape(), chance(tree.name)
    h, t = tree.height, tree.trunk
    middle = h * lerp(tree.foot, 1, .35)
    if detail == 0:
        clumps, centre = crown(tree, tree.clumps, tree.size)
        cluster(shape, clumps, centre, leaves)
        for at in pick.sample(shape.points, 34) if tree.fruit else ():
            shape.ball(at, .085, tree.fruit, 0)
        shape.tube([(0, 0, -.1), (.02, 0, h * .06), (.05, .03, h * tree.foot), (0, 0, middle)],
                   [t * 1.7, t, t * .85, t * .6], tree.bark, 8)
        for k in range(3):
            a = 2.1 * k + pick.uniform(0, 1)
            tip = Vector((math.cos(a) * tree.spread * .28, math.sin(a) * tree.spread * .28, middle))
            shape.tube([(.04, .02, h * tree.foot * .86), tip], [t * .55, t * .25], tree.bark, 6)
    elif detail == 1:                                 # it throws the shadow too: if it were larger, blots lay on the crown
        if full:                                      # the same clumps as from near, each with fewer corners: nothing jumps
            clumps, centre = crown(tree, tree.clumps, tree.size * 1.05, full)
            cluster(shape, clumps, centre, 1, .26, hidden=.94)
        else:
            clumps, centre = crown(tree, max(7, tree.clumps // 2), tree.size * 1.22, .83)
            cluster(shape, clumps, centre, 2 if len(clumps) < 6 else 1, .18)
        shape.tube([(0, 0, -.1), (.03, 0, h * tree.foot), (0, 0, middle)], [t * 1.4, t * .9, t * .6], tree.bark, 5)
    else:
        clumps, centre = crown(tree, tree.clumps, tree.size)
        far_crown(shape, clumps, centre, tree.spread / 2 * (full or 1), h * (1 - tree.foot) / 2 * (1.08 if full else 1))
        shape.tube([(0, 0, -.1), (0, 0, h * (tree.foot + .1))], [t * 1.3, t], tree.bark, 3)
    return shape.sway(lambda p: min(1, max(0, (p.z / h - .22) * 1.1)))


def fir(height, wide, detail):
    """Skirts of needles, each wavy at its hem."""
    shape, tiers = Shape(), (5, 4, 3)[detail]
    count = (12, 8, 5)[detail]
    for k in range(tiers):
        z0, z1 = height * lerp(.13, .72, k / (tiers - 1)), height * lerp(.52, 1.0, k / (tiers - 1))
        r = wide / 2 * lerp(1, .42, k / (tiers - 1)) * (1, 1, 1.04)[detail]
        tip = shape.vertex((0, 0, z1), (0, 0, 1))
        hem, under = [], []
        for i in range(count):
            a = 2 * math.pi * (i + .5 * (k % 2)) / count
            long = r * (1 if i % 2 or detail > 1 else .80)
            p = (math.cos(a) * long, math.sin(a) * long, z0 + (0 if i % 2 else height * .02))
            hem.append(shape.vertex(p, (math.cos(a), math.sin(a), .55)))
            under.append(shape.vertex(p, (0, 0, -1)))
        paint = "leaf dark" if k < tiers - 1 else "leaf"
        for i in range(count):
            shape.facing([hem[i], hem[(i + 1) % count], tip], paint)
        if detail < 2:
            shape.facing(under, "leaf dark")
    shape.tube([(0, 0, -.1), (0, 0, height * .3)], [.16, .12], "bark", (7, 5, 3)[detail])
    return shape.sway(lambda p: min(1, max(0, (p.z / height - .2) * .7)))


# --- low plants -------------------------------------------------------------------------------

def shrub(name, wide, high, leaves, flower=None):
    """Clumps that sit broadly on the ground: the lowest third of them is cut off."""
    sunk = .3

    def at(detail):
        shape, pick = Shape(), chance(name)
        clumps = [((0, 0, high * .5), (wide * .38, wide * .38, high * .42), leaves[0])]
        for k in range(6):
            a, r = 2.4 * k, wide * pick.uniform(.23, .29)
            clumps.append(((math.cos(a) * wide * .26, math.sin(a) * wide * .26, high * pick.uniform(.32, .62)),
                           (r, r, min(r, high * .42)), leaves[k % len(leaves)]))
        clumps = [(Vector(p), Vector(s), leaf) for p, s, leaf in clumps]
        cluster(shape, clumps, Vector((0, 0, high * .3)), (2, 1)[detail], .25)
        for point in shape.points:
            point.z = max(-.03, (point.z - high * sunk) / (1 - sunk))
        shape.faces = [face for face in shape.faces if any(shape.points[i].z > -.03 for i in face[0])]
        upper = [point for point in shape.points if point.z > high * .3]
        for point in pick.sample(upper, 16) if flower and not detail else ():
            blossom(shape, point, .06, flower)
        return shape.sway(lambda p: min(.4, max(0, p.z * .3)))
    return name, [at(0), at(1)]


def hedge(name, long, high=1.1, wide=.8):
    """A clipped hedge; pieces stand end to end along x."""
    def at(detail):
        shape, pick = Shape(), chance(name)
        if detail:                                    # inside the real one, so that its shadow is
            return shape.box((0, 0, high * .46), (long, wide * .86, high * .92), "leaf", .16 if detail < 2 else 0, skip="d")
        half, soft = wide / 2, .20
        section = [(-half, 0), (-half * 1.04, high * .4), (-half, high - soft), (-half + soft, high), (0, high * 1.02),
                   (half - soft, high), (half, high - soft), (half * 1.04, high * .4), (half, 0)]
        count, rows = round(long / .36), []
        for k in range(count + 1):
            end = k in (0, count)
            rows.append([shape.vertex((long * (k / count - .5), y + (0 if end else pick.uniform(-.045, .045)),
                                       z + (0 if end or not z else pick.uniform(-.04, .04))),
                                      (pick.uniform(-.35, .35), y / half, max(0, z / high * 2.4 - 1.4) + pick.uniform(-.2, .3)))
                         for y, z in section])
        for a, b in zip(rows, rows[1:]):
            for i in range(len(section) - 1):
                shape.facing([a[i], b[i], b[i + 1], a[i + 1]], "leaf")
        for x in (-1, 1):
            shape.polygon([(x * long / 2, y, z) for y, z in section], "leaf", (x, 0, 0))
        return shape
    return name, [at(0), at(1), at(2)]


def planter(name, long, box="wood", seed=0):
    """A box of flowers; long side along x."""
    def at(detail):
        shape, pick = Shape(), chance(name)
        shape.box((0, 0, .23), (long, .52, .46), box, .035, skip="d")
        if not detail:
            for z in (.12, .34):
                shape.box((0, 0, z), (long + .03, .55, .05), "wood dark" if box == "wood" else "white", .012)
        shape.polygon([(x * (long / 2 - .05), y * .21, .462) for x, y in ((-1, -1), (1, -1), (1, 1), (-1, 1))], "earth")
        count = max(2, round(long / .27))
        for k in range(count):
            x = long * ((k + .5) / count - .5) * .96
            shape.ball((x, .03 * (-1) ** k, .52), (.19, .22, .15), ("leaf", "leaf light")[k % 2], 1, .25, k + seed)
            colour = FLOWERS[(k + seed) % 4]
            for j in range(0 if detail else 5):
                a = 1.26 * j + k
                blossom(shape, (x + .11 * math.cos(a), .03 + .15 * math.sin(a), .64 + .05 * ((j * 2) % 3)), .058, colour)
        return shape
    return name, [at(0), at(1)]


def pot(name, paint, flower):
    """A round tub with a clipped ball on a stem."""
    def at(detail):
        shape = Shape()
        shape.lathe([(.20, 0), (.27, .40), (.29, .40), (.29, .46), (.24, .46), (0, .43)], paint, (12, 7)[detail], sharp=(1, 2, 3, 4))
        shape.tube([(0, 0, .4), (0, 0, 1.0)], .025, "bark", 5)
        shape.ball((0, 0, 1.22), .34, "leaf", 2 - detail, .08, 1)
        for k in range(0 if detail else 9):
            a = 2.4 * k
            blossom(shape, (.17 * math.cos(a), .17 * math.sin(a), .47 + .04 * (k % 2)), .055, flower)
        return shape.sway(lambda p: max(0, p.z - 1) * .2)
    return name, [at(0), at(1)]


def flower_bed(name, long, deep=.9):
    """Earth, an edge of stone and three rows of flowers; long side along x."""
    def at(detail):
        shape = Shape()
        shape.box((0, 0, .07), (long, deep, .14), "kerb", .03, skip="d")
        shape.box((0, 0, .10), (long - .16, deep - .16, .12), "earth", skip="d")
        for row in range(3):
            count = round(long / .30)
            for k in range(count):
                x, y = long * ((k + .5) / count - .5) * .92, (row - 1) * deep * .27
                shape.ball((x, y, .20), (.16, .15, .13), ("leaf", "leaf light")[(k + row) % 2], detail == 0, .2, k)
                for j in range(0 if detail else 2):
                    blossom(shape, (x + .07 * (-1) ** j, y + .05 * (-1) ** (j + k), .35 + .04 * j), .062,
                            ("petal white", "petal red", "petal yellow")[row])
        return shape
    return name, [at(0), at(1)]


def wild(name, petals, wide=2.6):
    """A patch of high grass with flowers, for meadows."""
    def at(detail):
        shape, pick = Shape(), chance(name)
        for k in range(12 if detail else 30):
            a, r = pick.uniform(0, 2 * math.pi), wide * math.sqrt(pick.random())
            foot, high = Vector((r * math.cos(a), r * math.sin(a), 0)), pick.uniform(.22, .48) * (1.15 - .4 * r / wide)
            for j in range(3):
                b = a + 2.1 * j + pick.uniform(-.4, .4)
                side = Vector((-math.sin(b), math.cos(b), 0)) * (.10 if detail else .05)
                tip = foot + Vector((math.cos(b), math.sin(b), 0)) * .14 + Vector((0, 0, high))
                shape.polygon([foot + side, foot - side, tip], ("leaf", "leaf light", "leaf dark")[(k + j) % 3], (0, 0, 1))
            if k % 2 == 0 and not detail:
                blossom(shape, foot + Vector((0, 0, high)), pick.uniform(.05, .08), petals[k // 2 % len(petals)])
        return shape.sway(lambda p: min(1, p.z * 1.6))
    return name, [at(0), at(1)]


def tuft(name, blades, high, wide, petal=None, paints=("leaf", "leaf light", "grass")):
    """A handful of grass. Thousands stand around the player, so that a blade is one triangle."""
    shape, pick = Shape(), chance(name)
    for k in range(blades):
        a, out = 2.4 * k + pick.uniform(-.5, .5), wide * math.sqrt((k + .5) / blades)
        lean, tall = Vector((math.cos(a), math.sin(a), 0)), high * pick.uniform(.6, 1.1)
        foot, side = lean * out * .6, Vector((-lean.y, lean.x, 0)) * high * .11
        shape.polygon([foot + side, foot - side, foot + lean * high * pick.uniform(.2, .6) + Vector((0, 0, tall))],
                      paints[k % 3], (0, 0, 1))
        if petal and k % 3 == 0:
            middle = foot + Vector((0, 0, tall * 1.05))
            shape.polygon([middle + Vector((math.cos(b), math.sin(b), .2 * math.cos(b + a))) * .045 for b in (0, 1.26, 2.51, 3.77, 5.03)],
                          petal, (0, 0, 1))
    return name, [shape.sway(lambda p: min(1, p.z))]


def main():
    write_models("nature", [(tree.name, [build_tree(tree, detail) for detail in range(3)]) for tree in TREES]
                 + [("tree_fir", [fir(8.5, 3.4, detail) for detail in range(3)])], reach=1.8, floor="Grass")
    # The same from some steps away, for the town's many trees: what a leaf's width changes can't be seen there.
    write_models("nature", [(tree.name + "_mid", [build_tree(tree, 0, 2)]) for tree in TREES], reach=1.8, floor="Grass")
    # What is seen of them from farther away covers as much of the picture, or they would shrink before one's eyes.
    write_models("nature", [(tree.name + "_low", [build_tree(tree, 1, full=1.03), build_tree(tree, 2, full=1.24)]) for tree in TREES],
                 reach=1.8, floor="Grass")
    write_models("nature", [(tree.name + "_far", [speck(tree)]) for tree in TREES], reach=1.8, floor="Grass")
    write_models("nature", [
        shrub("shrub_round", 1.3, 1.1, ("leaf", "leaf light")), shrub("shrub_rose", 1.4, 1.0, ("leaf dark", "leaf"), "petal rose"),
        shrub("shrub_gold", 1.2, .9, ("leaf light", "leaf gold")), hedge("hedge_6m", 6),
        planter("planter_wood", 1.7), planter("planter_long", 2.4, seed=2), planter("planter_white", 1.2, "white", 1),
        pot("pot_terracotta", "roof", "petal white"), pot("pot_green", "green", "petal red"), flower_bed("flower_bed", 3.0),
        wild("flowers_a", ("petal white", "petal yellow")), wild("flowers_b", ("petal red", "petal violet", "petal white")),
    ], reach=.7, floor="Grass")
    write_models("nature", [tuft("tuft_lawn", 11, .17, .34), tuft("tuft_daisies", 9, .15, .26, "petal white"),
                            tuft("tuft_meadow", 9, .34, .30), tuft("tuft_poppies", 7, .36, .26, "petal red"),
                            tuft("tuft_stubble", 7, .15, .24, None, ("straw cloth", "ochre", "leaf gold")),
                            tuft("tuft_corn", 9, .46, .22, None, ("leaf light", "straw cloth", "leaf"))], reach=.1)


if __name__ == "__main__":
    main()
