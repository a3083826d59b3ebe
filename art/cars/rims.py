"""Wheels that only the tuning garage sells; those of wheels.py are on its shelf too.

    blender -b -P art/cars/rims.py            writes assets/models/TuningParts/wheels.glb
"""
import math
import os
import sys

HERE = os.path.dirname(os.path.realpath(__file__))
sys.path[:0] = [HERE, os.path.dirname(HERE)]
import kit  # noqa: E402
import numpy as np  # noqa: E402
from kit import Shape, Vector  # noqa: E402
from pack import File  # noqa: E402
from wheels import BLACK, BRIGHT, DARK, GREY, RUBBER, SIZE, WIDE, cell, turned  # noqa: E402

W = WIDE / 2


def tyre(share, metal="Rim", white=False):
    """Everything around the design: rubber, the rim's lip and its inside."""
    shape, r, rim = Shape(), SIZE, SIZE * share
    rubber = cell(RUBBER)
    turned(shape, [(rim + .004, W * .84), (rim + .024, W * .98), (r - .030, W), (r - .006, W * .86)], "Tyre", uv=rubber)
    turned(shape, [(r - .006, W * .86), (r, W * .66), (r, -W * .80)], "Tyre", uv=rubber)
    turned(shape, [(r, -W * .80), (0, -W * .95)], "Tyre", uv=rubber)
    if white:
        turned(shape, [(rim + .014, W), (rim + .046, W * 1.015)], "Tyre", uv=cell(BRIGHT))
    if metal == "Rim":
        turned(shape, [(rim - .016, W * .80), (rim - .004, W * .90), (rim + .007, W * .82)], "Rim", uv=cell(BRIGHT))
        turned(shape, [(rim - .026, W * .05), (rim - .016, W * .80)], "Rim", uv=cell(GREY))
        turned(shape, [(0, W * .02), (rim - .02, W * .02)], "Rim", 16, uv=cell(BLACK))
    return shape


def plate(shape, outline, x, thick, shade=BRIGHT, side=GREY, dome=0.0):
    """A flat piece of metal: (y, z) points, its face at x, with walls; dome lifts its middle."""
    points = [Vector((x, y, z)) for y, z in outline]
    middle = sum(points, Vector()) / len(points)
    top = shape.vertex(middle + Vector((dome, 0, 0)), (1, 0, 0), cell(shade))
    count = len(points)
    face = [shape.vertex(p, Vector((1, 0, 0)) + (p - middle).normalized() * \
                         (.45 if dome else 0), cell(shade)) for p in points]
    for k in range(count):
        j = (k + 1) % count
        shape.facing([face[k], face[j], top], "Rim")
        out = Vector((0, (points[k] + points[j]).y / 2 - middle.y, (points[k] + points[j]).z / 2 - middle.z))
        shape.facing([shape.vertex(p, out, cell(side)) for p in (points[k], points[j], points[j] - Vector((thick, 0, 0)),
                                                                 points[k] - Vector((thick, 0, 0)))], "Rim")


def flower():
    """Eight petals, like the sign above the dealership."""
    share = .77
    shape, rim = tyre(share), SIZE * share
    for k in range(8):
        a = math.pi * 2 * (k + .5) / 8
        petal = []
        for t in np.linspace(0, 2 * math.pi, 9, endpoint=False):
            r, side = .152 + .088 * math.cos(t), .050 * math.sin(t) * (1 + .25 * math.cos(t))
            petal.append((r * math.cos(a) - side * math.sin(a), r * math.sin(a) + side * math.cos(a)))
        plate(shape, petal, W * .70, .03, dome=.010)
    turned(shape, [(0, W * .92), (.032, W * .88), (.054, W * .66)], "Rim", 12, uv=cell(BRIGHT))
    return shape


def honeycomb():
    """Goes with the lamps above the stage."""
    share, step = .79, .064
    shape, rim = tyre(share), SIZE * share
    reach, edges = rim - .012, set()
    for i in range(-6, 7):
        for j in range(-6, 7):
            cy, cz = step * 1.5 * i, step * math.sqrt(3) * (j + (i % 2) / 2)
            ring = [(round(cy + step * math.cos(a), 4), round(cz + step * math.sin(a), 4))
                     for a in np.arange(6) * math.pi / 3]
            for a, b in zip(ring, ring[1:] + ring[:1]):
                if min(math.hypot(*a), math.hypot(*b)) < reach and (a, b) not in edges and (b, a) not in edges:
                    edges.add((a, b))
    done = set()
    for a, b in sorted(edges):
        key = (round((a[0] + b[0]) / 2, 3), round((a[1] + b[1]) / 2, 3))
        if key in done:
            continue
        done.add(key)
        a, b = (np.array(p) * min(1, reach / max(math.hypot(*p), 1e-6)) for p in (a, b))
        way = (b - a) / max(np.linalg.norm(b - a), 1e-6)
        n = np.array((-way[1], way[0])) * .0062

        def at(p, lift, side):
            bowl = W * (.66 - .16 * (1 - (np.linalg.norm(p) / rim) ** 2))
            return Vector((bowl + lift, *(p + n * side)))
        down = 1 if n[1] < 0 else -1                  # of its two walls, the one that looks down is seen in the shade
        for ((s0, l0), (s1, l1)), normal, shade in ((((down, -.022), (down, 0)),
             (0, *(n * down)), GREY), (((-1, 0), (1, 0)), (1, 0, 0), BRIGHT)):
            shape.facing([shape.vertex(q, normal, cell(shade))
                         for q in (at(a, l0, s0), at(b, l0, s0), at(b, l1, s1), at(a, l1, s1))], "Rim")
    turned(shape, [(0, W * .66), (.044, W * .54)], "Rim", 6, uv=cell(BRIGHT))
    return shape


def turbine():
    """Fourteen blades that seem to turn while parked."""
    share = .78
    shape, rim = tyre(share), SIZE * share
    for k in range(14):
        a0, rows = 2 * math.pi * k / 14, []
        for t in np.linspace(0, 1, 4):
            r, a = .050 + (rim - .062) * t, a0 + .62 * t ** 1.3
            wide = .20 * (.45 + .45 * t) * .5
            rows.append([(Vector((W * (.62 + .14 * t) - lift, r * math.cos(a + b), r * math.sin(a + b))), shade) for b, lift, shade in
                         ((-wide / 2, .0, BRIGHT), (wide / 2, .016, GREY))])
        for low, high in zip(rows, rows[1:]):
            n = Vector((1, 0, 0)) + .35 * Vector((0, -math.sin(a0 + .3), math.cos(a0 + .3)))
            shape.facing([shape.vertex(p, n, cell(BRIGHT)) for p in (low[0][0], low[1][0], high[1][0], high[0][0])], "Rim")
            back = Vector((.03, 0, 0))
            shape.facing([shape.vertex(p, -n + Vector((1.2, 0, 0)), cell(DARK)) for p in (low[0][0], high[0][0], high[0][0] - back, low[0][0] - back)],
                         "Rim")
    turned(shape, [(0, W * .84), (.036, W * .80), (.056, W * .60)], "Rim", 12, uv=cell(BRIGHT))
    turned(shape, [(rim * .90, W * .70), (rim - .014, W * .79)], "Rim", uv=cell(BRIGHT))
    return shape


def wagon():
    """Oak, iron, and no complaints in two hundred years."""
    share = .86
    shape, rim = tyre(share, "wood"), SIZE * share
    turned(shape, [(rim - .044, W * .74), (rim - .036, W * .88), (rim - .004, W * .90), (rim + .006, W * .80)], "wood")
    turned(shape, [(rim - .044, W * .1), (rim - .044, W * .74)], "wood dark")
    turned(shape, [(0, W * .06), (rim - .04, W * .06)], "under", 16)
    for k in range(10):
        a = 2 * math.pi * k / 10
        way = Vector((0, math.cos(a), math.sin(a)))
        shape.tube([way * .05 + Vector((W * .62, 0, 0)), way * (rim - .04) + \
                   Vector((W * .56, 0, 0))], [.021, .014], "wood pale", 6)
    turned(shape, [(0, W * 1.14), (.026, W * 1.12), (.032, W * .98)], "door brass", 12)
    turned(shape, [(.030, W * .98), (.056, W * .92), (.064, W * .5)], "wood dark", 14)
    return shape


def pizza():
    """Large, with everything. Balanced, though not nutritionally."""
    share = .84
    shape, rim, x = tyre(share, "pizza"), SIZE * share, W * .70
    turned(shape, [(rim - .040, x + .002), (rim - .030, x + .020),
           (rim - .012, x + .022), (rim + .006, x + .004)], "crust", 24)
    turned(shape, [(rim - .062, x + .004), (rim - .036, x + .006)], "petal red", 24)
    turned(shape, [(0, x + .006), (rim - .050, x + .0055)], "petal yellow", 24)

    def slice_(r, a, size, paint, lift=.010, corners=8):
        y, z = r * math.cos(a), r * math.sin(a)
        ring = [Vector((x + lift, y + size * math.cos(b), z + size * math.sin(b)))
                       for b in np.linspace(0, 2 * math.pi, corners, endpoint=False)]
        shape.facing([shape.vertex(p, (1, 0, 0)) for p in ring], paint)
    for k in range(8):
        a = 2 * math.pi * k / 8 + .35
        slice_(.165 + .012 * (k % 2), a, .031, "apple red")
        slice_(.165 + .012 * (k % 2), a, .022, "door red", .0105)
        slice_(.095 + .02 * (k % 3), a + .42, .0125, "ink", .0108, 7)
        slice_(.095 + .02 * (k % 3), a + .42, .0055, "petal yellow", .0112, 5)
        if k % 2:
            slice_(.205, a + .40, .018, "leaf", .0108, 5)
            slice_(.060, a, .024, "apple red", .0104)
    for k in range(4):
        a = math.pi * k / 4
        n, way = Vector((0, -math.sin(a), math.cos(a))) * .0022, Vector((0, math.cos(a), math.sin(a))) * (rim - .02)
        up = Vector((x + .0125, 0, 0))
        shape.facing([shape.vertex(p + up, (1, 0, 0)) for p in (way + n, way - n, -way - n, -way + n)], "crust")
    return shape


DESIGNS = {"flower": flower, "honeycomb": honeycomb, "turbine": turbine, "wagon": wagon, "pizza": pizza}


def main():
    kit.clear()
    file = File()
    for name, make in DESIGNS.items():
        obj = make().object(name)
        kit.bake_occlusion([obj], reach=.12, ground=False)
        before = file.triangles
        file.add(name, [obj])
        print("wheel %-14s %4d triangles" % (name, file.triangles - before), flush=True)
    file.write("TuningParts/wheels.glb")


if __name__ == "__main__":
    main()
