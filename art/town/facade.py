"""Walls with real openings, and what fills them: windows, doors, shutters, flower boxes, awnings.

Everything is drawn in the frame of its wall: x along it from left to right, z up, the wall on y = 0,
the street at -y. A house turns each wall into place.
"""
import math
import os
import random
import sys

sys.path.insert(0, os.path.join(os.path.dirname(os.path.realpath(__file__)), ".."))
from kit import Shape, lerp, place  # noqa: E402
from mathutils import Vector  # noqa: E402

STREET = Vector((0, -1, 0))
FLOWERS = ("petal red", "petal yellow", "petal white", "petal rose", "petal violet")


def quad(shape, x0, x1, z0, z1, y, paint):
    shape.polygon([(x0, y, z0), (x1, y, z0), (x1, y, z1), (x0, y, z1)], paint, STREET)


def wall(shape, x0, x1, z0, z1, paint, openings=(), columns=()):
    """A flat wall with holes (x, z, width, height, depth); extra rows near ground, eaves and sills hold the shade.

    Returns the heights of its rows: what joins it must have the same corners, or light shines through.
    """
    xs, zs = {x0, x1, *columns}, {z0, z1}
    for x, z, wide, high, _ in openings:
        xs |= {x - wide / 2, x + wide / 2}
        zs |= {z, z + high}
    for z in (z0 + .45, z1 - .45, *(z - .3 for _, z, *_ in openings)):
        if z0 < z < z1 and all(abs(z - other) > .2 for other in zs):
            zs.add(z)
    xs, zs = sorted(xs), sorted(zs)
    ids = {(x, z): shape.vertex((x, 0, z), STREET) for x in xs for z in zs}
    for a, b in zip(xs, xs[1:]):
        for low, top in zip(zs, zs[1:]):
            m, h = (a + b) / 2, (low + top) / 2
            if not any(abs(m - x) < wide / 2 and z < h < z + high for x, z, wide, high, _ in openings):
                shape.face([ids[a, low], ids[b, low], ids[b, top], ids[a, top]], paint)
    for x, z, wide, high, deep in openings:
        if not deep:                                  # faces without an area would still bar the way
            continue
        a, b, top = x - wide / 2, x + wide / 2, z + high
        shape.polygon([(a, 0, z), (a, 0, top), (a, deep, top), (a, deep, z)], paint, (1, 0, 0))
        shape.polygon([(b, 0, z), (b, 0, top), (b, deep, top), (b, deep, z)], paint, (-1, 0, 0))
        shape.polygon([(a, 0, top), (b, 0, top), (b, deep, top), (a, deep, top)], paint, (0, 0, -1))
    return zs


def frame(shape, x, z, wide, high, thick, y, deep, paint):
    """A flat frame round an opening: its face, its outer edge standing `deep` before the back, and its inner edge."""
    outer = [(x - wide / 2, z), (x + wide / 2, z), (x + wide / 2, z + high), (x - wide / 2, z + high)]
    inner = [(x - wide / 2 + thick, z + thick), (x + wide / 2 - thick, z + thick),
             (x + wide / 2 - thick, z + high - thick), (x - wide / 2 + thick, z + high - thick)]
    for i, n in enumerate(((0, 0, -1), (1, 0, 0), (0, 0, 1), (-1, 0, 0))):
        j = (i + 1) % 4
        (ox, oz), (px, pz), (ix, iz), (jx, jz) = outer[i], outer[j], inner[i], inner[j]
        shape.polygon([(ox, y, oz), (px, y, pz), (jx, y, jz), (ix, y, iz)], paint, STREET)
        shape.polygon([(ox, y, oz), (px, y, pz), (px, y + deep, pz), (ox, y + deep, oz)], paint, n)
        shape.polygon([(ix, y, iz), (jx, y, jz), (jx, y + deep, jz), (ix, y + deep, iz)], paint, [-c for c in n])


def glass(shape, x0, x1, z0, z1, y, lit, pick):
    """Panes with curtains: they are what makes a window somebody's."""
    pane, cloth = ("window lit", "curtain lit") if lit else ("window", "curtain")
    style = pick.choice(("open", "sides", "blind", "sides"))
    if style == "blind":
        at = lerp(z0, z1, pick.choice((.55, .7)))
        quad(shape, x0, x1, z0, at, y, pane)
        quad(shape, x0, x1, at, z1, y, cloth)
    elif style == "sides":
        a, b = lerp(x0, x1, .2), lerp(x0, x1, .8)
        quad(shape, x0, a, z0, z1, y, cloth)
        quad(shape, a, b, z0, z1, y, pane)
        quad(shape, b, x1, z0, z1, y, cloth)
    else:
        quad(shape, x0, x1, z0, z1, y, pane)


def window(shape, x, z, wide, high, pick, lit=False, trim="white", shutter=None, box=False, border=True):
    """A sash window in a hole 0.14 deep: z is its foot. The border stands out from the wall and catches the light."""
    if border:
        frame(shape, x, z - .09, wide + .18, high + .18, .09, -.03, .03, trim)
    frame(shape, x, z, wide, high, .07, .06, .07, trim)
    glass(shape, x - wide / 2 + .07, x + wide / 2 - .07, z + .07, z + high - .07, .13, lit, pick)
    shape.box((x, .10, z + high / 2), (.045, .05, high - .12), trim, skip="bud")
    shape.box((x, .095, z + high * .62), (wide - .12, .06, .05), trim, skip="blr")
    shape.box((x, -.03, z - .045), (wide + .30, .24, .09), trim, .02, skip="b")
    if shutter:
        for side in (1, -1):
            at = x + side * (wide * .75 + .10)
            shape.box((at, -.025, z + high / 2), (wide * .48, .05, high + .04), shutter, skip="b")
            for k in range(2):
                middle = z + high * (.27 + .46 * k)
                shape.box((at, -.058, middle), (wide * .34, .02, high * .36), shutter, .012, skip="b")
    if box:
        flower_box(shape, x, z - .02, wide, pick)


def flower_box(shape, x, z, wide, pick):
    shape.box((x, -.19, z + .07), (wide + .08, .19, .17), "wood", .015, skip="b")
    one, other = pick.sample(FLOWERS, 2)
    for k in range(4):
        at = x + wide * (k / 3 - .5) * .84
        shape.ball((at, -.19, z + .18), (.15, .12, .10), "leaf" if k % 2 else "leaf light", 1, .2, k)
        for j in range(2):
            blossom(shape, (at + pick.uniform(-.09, .09), -.22 - .05 * j, z + .24 + pick.uniform(-.03, .03)), .055,
                    (one, other)[(k + j) % 2])


def blossom(shape, at, size, paint):
    """A flower of ten triangles, round from the side and from above."""
    shape.lathe([(0, -.8 * size), (size, 0), (0, .8 * size)], paint, 5, place(at))


def door(shape, x, z, wide, high, paint, trim="white", lamp=True):
    """A panelled door with a light above it, in a hole 0.2 deep."""
    frame(shape, x, z, wide, high, .06, .08, .12, trim)
    leaf, top = wide - .12, high - .42
    quad(shape, x - leaf / 2, x + leaf / 2, z, z + top, .15, paint)
    for side in (1, -1):
        for at, tall in ((.26, .44), (.70, .50)):
            shape.box((x + side * leaf * .23, .145, z + top * at), (leaf * .32, .03, top * tall), paint, .012, skip="b")
    shape.box((x, .13, z + top + .03), (leaf, .08, .06), trim, skip="blr")
    quad(shape, x - leaf / 2, x + leaf / 2, z + top + .06, z + high - .06, .17, "window lit")
    shape.ball((x + leaf * .41, .11, z + 1.0), .035, "brass", 1)
    shape.box((x, .125, z + 1.02), (.26, .02, .06), "brass", skip="b")
    shape.box((x, -.16, z - .06), (wide + .5, .56, .12), "stone", .03, skip="bd")
    if lamp:
        at = x - wide / 2 - .30
        shape.box((at, -.06, z + 1.98), (.05, .12, .05), "iron", skip="b")
        shape.lathe([(.05, 0), (.075, .16)], "lamp lit", 6, place((at, -.16, z + 1.80)))
        shape.lathe([(.10, .16), (.03, .23), (0, .25)], "iron", 6, place((at, -.16, z + 1.80)))
        shape.lathe([(0, -.03), (.055, 0)], "iron", 6, place((at, -.16, z + 1.80)))


def awning(shape, x0, x1, z, colour, reach=1.15, drop=.42):
    """Striped cloth with scalloped edge; drawn from above and below."""
    stripes = max(5, round((x1 - x0) / .34)) | 1
    low = z - drop
    for k in range(stripes):
        a, b = lerp(x0, x1, k / stripes), lerp(x0, x1, (k + 1) / stripes)
        paint, m = colour if k % 2 == 0 else "white cloth", (a + b) / 2
        top = [(a, -.02, z), (b, -.02, z), (b, -reach, low), (a, -reach, low)]
        hem = [(a, -reach, low), (b, -reach, low), (b, -reach, low - .12), (m, -reach, low - .18), (a, -reach, low - .12)]
        for points, normal in ((top, Vector((0, -drop, reach))), (hem, STREET)):
            shape.polygon(points, paint, normal)
            shape.polygon([Vector(p) - normal.normalized() * .01 for p in points], paint, -normal)
    for x in (x0 + .03, x1 - .03):
        shape.limb((x, 0, low - .45), (x, -reach + .05, low - .02), .012, .012, "iron", 4, ends=False)


def hanging_sign(shape, paint, picture, x=0.0, z=3.75):
    """Hung out over the pavement and read from down the street: a picture says it faster than a word."""
    shape.limb((x, 0, z + .44), (x, -1.2, z + .44), .022, .022, "iron", 6)
    shape.tube([(x, 0, z + .06), (x, -.22, z + .14), (x, -.36, z + .42)], .016, "iron", 4)
    for y in (-.45, -1.03):
        shape.limb((x, y, z + .36), (x, y, z + .44), .010, .010, "iron", 4, ends=False)
    shape.box((x, -.74, z), (.09, .80, .74), paint, .035)
    for way in (1, -1):
        side = Shape()
        frame(side, 0, -.33, .74, .66, .025, -.006, .004, "brass")
        picture(side)
        shape.add(side, place((x + way * .047, -.74, z), 90 * way))


def disc(shape, x, z, wide, high, paint, y=-.008, count=12, start=0, end=360):
    """A flat ellipse, or a piece of one, for painted signs."""
    angles = [math.radians(lerp(start, end, k / count)) for k in range(count + (end - start < 360))]
    shape.polygon([(x + wide / 2 * math.cos(a), y, z + high / 2 * math.sin(a)) for a in angles], paint, STREET)


def chance(name):
    """The same dice for the same name, on every machine."""
    return random.Random(name)
