"""What closes the view: hills, the edge of a wood, clouds. Low meshes, seen from 200 m and more.

    blender -b -P art/town/distance.py                     writes assets/models/nature/hill_*.glb and its like
    blender -b -P art/town/distance.py -- preview DIR      also draws them
"""
import math
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.realpath(__file__)))
from facade import chance  # noqa: E402
from heights import PLAN, Heights  # noqa: E402
from kit import Shape, Vector  # noqa: E402
from models import write_models  # noqa: E402
from trees import cluster  # noqa: E402


def hill(name, wide, high):
    """A soft ridge of three humps; their feet sink into the ground."""
    pick, shape = chance(name), Shape()
    clumps = [(Vector((wide * x, wide * .06 * pick.uniform(-1, 1), -high * .25)),
               Vector((wide * r, wide * r * .55, high * h * 1.25)), "hill")
              for x, r, h in ((-.24, .30, .72), (.04, .36, 1.0), (.29, .26, .58))]
    cluster(shape, clumps, Vector((0, 0, -high)), 3, .22)
    return name, [cut(shape)]


def wood(name, wide):
    """Round heads side by side: a wood's edge, as one piece."""
    pick, shape, count = chance(name), Shape(), round(wide / 4.5)
    clumps = []
    for k in range(count):
        r = pick.uniform(2.6, 4.4)
        at = Vector((wide * ((k + .5) / count - .5), pick.uniform(-3, 3), r * pick.uniform(.7, 1.1)))
        clumps.append((at, Vector((r, r, r * 1.2)), pick.choice(("leaf dark", "leaf", "leaf", "leaf light"))))
    cluster(shape, clumps, Vector((0, 0, -4)), 2, .28)
    return name, [cut(shape)]


def cloud(name, wide):
    """Flat feet, round heads: tall in the middle, a second row before and behind."""
    pick, shape, clumps = chance(name), Shape(), []
    for row, count in ((0, 6), (1, 4), (-1, 4)):
        for k in range(count):
            t = (2 * (k + .5) / count - 1) * (1 if not row else .72)
            r = wide * (.085 + .115 * (1 - t * t) * pick.uniform(.7, 1.15)) * (1 if not row else .78)
            clumps.append((Vector((t * wide * .42, row * wide * .10, r * .55)), Vector((r, r, r)), "cloud"))
    cluster(shape, clumps, Vector((0, 0, -wide * .05)), 2, .20, 1.6)
    for p in shape.points:
        if p.z < 0:
            p.z *= .18
    return name, [shape]


def land_beyond(name, rings=(-1.5, 25, 70, 150, 300, 520, 900), step=60):
    """Fields that run from the last fence up to the hills, so that the land has no end. Its place is the world's middle."""
    shape, pick, heights = Shape(), chance(name), Heights()
    corners = [p[1:] for p in PLAN["land"]]
    edge = [corners[-1], corners[0], corners[1], corners[2]]        # west, north, east
    points = []
    for a, b in zip(edge, edge[1:]):
        count = round(math.dist(a, b) / step)
        points += [(a[0] + (b[0] - a[0]) * k / count, a[1] + (b[1] - a[1]) * k / count) for k in range(count)]
    points.append(edge[-1])
    rows = []
    for x, z in points:
        out = Vector((x - 40, (z + 380) * .8)).normalized()         # the sea lies south
        row = []
        for away in rings:
            high = heights.at(x, z) - .06 + (0 if away < 30 else away * .018 * pick.uniform(.3, 1.2))
            row.append(shape.vertex((-x - out.x * away, -z - out.y * away, high), (0, 0, 1)))
        rows.append(row)
    for a, b in zip(rows, rows[1:]):
        for k in range(len(rings) - 1):
            shape.facing([a[k], a[k + 1], b[k + 1], b[k]], "grass" if k < 1 else pick.choice(("grass", "hill", "grass", "leaf light", "ochre")))
    return name, [shape]


def cut(shape, floor=-1.0):
    """Leave out what lies under the ground."""
    shape.faces = [f for f in shape.faces if any(shape.points[i].z > floor for i in f[0])]
    return shape


def main():
    write_models("nature", [hill("hill_wide", 230, 42), hill("hill_round", 150, 46)], reach=20, ground=False, floor="Grass")
    write_models("nature", [land_beyond("land_beyond")], reach=.1, ground=False, floor=None)
    write_models("nature", [wood("wood_edge", 40)], reach=4, floor="Grass")
    write_models("nature", [cloud("cloud_long", 110), cloud("cloud_round", 90), cloud("cloud_small", 48)],
                 reach=10, ground=False, floor=None)


if __name__ == "__main__":
    main()
