"""Hangs the range of the tuning garage on all cars, and checks that nothing floats or drowns.

    blender -b -P art/cars/fit.py               writes the cars' templates anew, and lists what is wrong
    blender -b -P art/cars/fit.py -- check      only lists it
    blender -b -P art/cars/fit.py -- 12 30      these cars
"""
import math
import os
import sys

HERE = os.path.dirname(os.path.realpath(__file__))
sys.path[:0] = [HERE, os.path.dirname(HERE)]
import numpy as np  # noqa: E402
from body import BodyShell  # noqa: E402
from bonnets import bend  # noqa: E402
from mathutils.bvhtree import BVHTree  # noqa: E402
from measure import Finished  # noqa: E402
from models import MODELS, TOW_TRUCK  # noqa: E402
from parts import pieces  # noqa: E402
from stands import stands  # noqa: E402
from templates import write_template, write_tiers  # noqa: E402

NEAR = .015                                           # that a foot may miss the metal by

OPENWORK = {"rack", "cases", "cage", "surf"}          # one may stand between their bars


def put(points, place, turn, scale):
    """A part's points in the car's frame."""
    sx, sy, sz = scale if isinstance(scale, tuple) else (scale,) * 3
    f, l, u = -points[:, 1] * sz, points[:, 0] * sx, points[:, 2] * sy
    a, b = (math.radians(t) for t in turn)
    f, u = f * math.cos(a) + u * math.sin(a), u * math.cos(a) - f * math.sin(a)
    x, y = f * math.cos(b) + l * math.sin(b), -f * math.sin(b) + l * math.cos(b)
    return np.stack([x, y, u], 1) + place


def feet(mount, p):
    """Which points of a part must lie in the metal."""
    if mount == "FrontLip":
        return p[:, 1] > bend(p[:, 0]) + .025
    if mount.startswith("SideSkirts"):
        return p[:, 1] > -.002
    if mount == "TowingHook":
        return p[:, 1] > -.03
    if mount == "Moustache":
        return (p[:, 1] > -.005) & (np.abs(p[:, 0]) < .12)
    return p[:, 2] < .001


def faults(car, surface, finished, mount, where, points):
    """What one sees at once, in words."""
    foot = feet(mount, points)
    p = put(points, *where)
    inside = surface.value(p) < .002
    if car.open:                                      # there is no roof to be inside of
        inside &= [(finished.top(x, y) or 0) > z for x, y, z in p]
    # between the bars of a rack a foot may hang in the air
    is_openwork = OPENWORK & set(car.extras) and mount in ("RoofTop", "RoofBars", "RoofFront", "RoofRear", "Spoilers")
    around = [(a * r, b * r) for r in ((0, .08, .16, .24, .32) if is_openwork else (0,))
               for a, b in ((1, 0), (-1, 0), (0, 1), (0, -1))]

    def stands(q):
        return any((finished.top(q[0] + a, q[1] + b) or -9) > q[2] - NEAR for a, b in around)
    held = [bool(i) or finished.tree.find_nearest(q.tolist(), NEAR)[0] is not None or stands(q)
                 for i, q in zip(inside[foot], p[foot])]
    if foot.any() and np.mean(held) < .36:
        yield "floats: %d %% of its feet touch" % round(100 * np.mean(held))
    if inside[~foot].mean() > .38:
        yield "drowns: %d %% of it is inside the metal" % round(100 * inside[~foot].mean())
    if p[:, 2].min() < .035:
        yield "scrapes: %.0f cm above the road" % (100 * p[:, 2].min())


def meetings(placed, faces):
    """Roof tops and spoilers that stand in each other: both may be on the roof."""
    trees = {path: BVHTree.FromPolygons(points.tolist(), faces[path]) for path, points in placed.items()
             if "RoofTop/" in path or "Spoilers/" in path}
    for roof in trees:
        for spoiler in trees:
            if "RoofTop/" in roof and "Spoilers/" in spoiler and trees[roof].overlap(trees[spoiler]):
                yield roof, spoiler


def main():
    wanted = [word for word in sys.argv[sys.argv.index("--") + 1:] if word != "check"] if "--" in sys.argv else []
    only_check, shapes, faces, met = "check" in sys.argv, {}, {}, {}
    bad = tried = cars = 0
    if not only_check:
        write_tiers()
    for path, piece in pieces():
        shape = piece.make()
        shapes[path] = piece, np.array([tuple(p) for p in shape.points])
        faces[path] = [ids for ids, _ in shape.faces]
    for name, model in [("car%d" % number, model) for number, model in enumerate(MODELS)] + [("towtruck", TOW_TRUCK)]:
        if wanted and name.removeprefix("car") not in wanted:
            continue
        car = model.car
        shell = BodyShell(car)
        if not only_check:
            write_template(name, model, shell)
        if model is TOW_TRUCK:                            # nobody tunes it
            continue
        surface, finished = shell.surface, Finished(name)
        found = list(stands(car, surface, finished))
        cars, placed = cars + 1, {}
        for path, (piece, points) in shapes.items():
            for mount, *where in found:
                if mount.split("/")[0] == piece.mount and not mount.endswith("/R"):
                    tried += 1
                    placed[path] = put(points, *where)
                    for fault in faults(car, surface, finished, mount, where, points):
                        bad += 1
                        print("%-8s %-24s %-18s %s" % (name, car.name, piece.name, fault), flush=True)
        for pair in meetings(placed, faces):
            met[pair] = met.get(pair, 0) + 1
    print("%d of %d combinations fail" % (bad, tried))
    print("%d of %d pairs of roof top and spoiler meet:" % (sum(met.values()), 63 * cars))
    for pair, count in sorted(met.items(), key=lambda entry: -entry[1]):
        print("    %-18s %-18s on %d cars" % (*(shapes[path][0].name for path in pair), count))
    sys.exit(bad > 0)


if __name__ == "__main__":
    main()
