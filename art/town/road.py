"""The ground as strips: road, pavements, drives, yard, grass. They lie end to end along the road.

    blender -b -P art/town/road.py                     writes assets/models/town/road_*.glb and its like
    blender -b -P art/town/road.py -- preview DIR      also draws them

A strip runs along y, its middle on the origin. Road 6.6 m wide, pavement 2.8 m, kerb 0.12 m high.
A pavement's kerb looks towards -x: it lies to the right of a road that one drives along +y.
"""
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.realpath(__file__)))
from facade import chance, disc  # noqa: E402
from kit import Shape, Vector, lerp, place  # noqa: E402
from models import write_models  # noqa: E402

HALF, WALK, KERB, LOW = 3.3, 2.8, .12, .03
UNDER = .3                                            # a pavement reaches in under the fronts of houses


def flat(shape, x0, x1, y0, y1, z, paint):
    shape.polygon([(x0, y0, z), (x1, y0, z), (x1, y1, z), (x0, y1, z)], paint, (0, 0, 1))


def road(long, crossing=False):
    shape, pick = Shape(), chance("road%d" % long)
    flat(shape, -HALF, HALF, -long / 2, long / 2, 0, "Asphalt")
    if crossing:
        for k in range(7):
            x = lerp(-HALF + .48, HALF - .48, k / 6)
            flat(shape, x - .25, x + .25, -1.5, 1.5, .006, "line")
        for y in (-2.6, 2.6):
            flat(shape, *((-HALF + .2, -.12) if y > 0 else (.12, HALF - .2)), y - .15, y + .15, .006, "line")
        return shape
    for k in range(round(long / 5)):
        y = -long / 2 + 5 * k + 1.3
        flat(shape, -.06, .06, y, y + 2.4, .006, "line")
    for _ in range(round(long / 10)):                 # where the road was opened and closed again
        x, y = pick.uniform(-2.6, 1.4), pick.uniform(-long / 2 + 1, long / 2 - 4)
        flat(shape, x, x + pick.uniform(.9, 1.5), y, y + pick.uniform(1.2, 3), .004, "patch")
    lid = Shape()
    disc(lid, 0, 0, .62, .62, "iron", 0, 12)
    shape.add(lid, place((1.6, long / 2 - 3.1, .007), 0, -90))
    return shape


def road_bend(radius=20, angle=45, steps=8):
    """A bend to the right, from the origin on; slabs and kerbs of both pavements follow it."""
    shape = Shape()

    def ring(offset, z, t):
        return place((radius, 0, 0), -angle * t) @ Vector((offset - radius, 0, z))
    bands = [(-HALF, 0, HALF, 0, "Asphalt")]
    for side in (-1, 1):
        a, b, c = side * HALF, side * (HALF + .2), side * (HALF + WALK)
        bands += [(a, 0, a, KERB, "kerb"), (a, KERB, b, KERB, "kerb"), (b, KERB, c, KERB, "Paving"), (c, KERB, c, -.2, "kerb")]
    for x0, z0, x1, z1, paint in bands:
        up = (0, 0, 1) if z0 == z1 else None
        for k in range(steps):
            t0, t1 = k / steps, (k + 1) / steps
            corners = [ring(x0, z0, t0), ring(x1, z1, t0), ring(x1, z1, t1), ring(x0, z0, t1)]
            out = up or (place((0, 0, 0), -angle * (t0 + t1) / 2) @ Vector((-1 if (x0 > 0) == (z1 > z0) else 1, 0, 0)))
            shape.polygon(corners, paint, out)
    for k in range(round(radius * angle / 57.3 / 5)):
        t0, t1 = (5 * k + 1.3) / (radius * angle / 57.3), (5 * k + 3.7) / (radius * angle / 57.3)
        shape.polygon([ring(-.06, .006, t0), ring(.06, .006, t0), ring(.06, .006, t1), ring(-.06, .006, t1)], "line", (0, 0, 1))
    return shape


def pavement(long, stone=1.0):
    def at(detail):
        shape, top, x = Shape(), KERB - .004, WALK + UNDER
        count = round(long / stone) if not detail else 1
        for k in range(count):
            y, size = long * ((k + .5) / count - .5), long / count
            if detail:
                shape.box((.10, y, KERB / 2 - .05), (.20, size, KERB + .1), "kerb", skip="drfb")
            else:                                     # stones with a fine gap, softened towards the road
                shape.box((.10, y, KERB / 2 - .05), (.20, size - .012, KERB + .1), "kerb", .025, skip="drfb")
        flat(shape, .20, WALK + UNDER, -long / 2, long / 2, top, "Paving")
        shape.polygon([(x, -long / 2, top), (x, long / 2, top), (x, long / 2, -.3), (x, -long / 2, -.3)],
                      "kerb", (1, 0, 0))
        if not detail:                                # the joints are in shade
            flat(shape, .02, .20, -long / 2, long / 2, KERB - .02, "patch")
        return shape
    return [at(0), at(1)]


def drive(long, flare=1):
    """A pavement that cars cross: the kerb dips, and the stones slope down to it."""
    shape = Shape()
    ends = [(-long / 2, KERB - .004), (-long / 2 + flare, LOW), (long / 2 - flare, LOW), (long / 2, KERB - .004)]
    for (y0, low), (y1, high) in zip(ends, ends[1:]):
        for x0, x1, far, paint in ((0, .2, 0, "kerb"), (.2, WALK, KERB - .004, "Paving")):
            shape.polygon([(x0, y0, low), (x1, y0, far or low), (x1, y1, far or high), (x0, y1, high)], paint, (0, 0, 1))
        shape.polygon([(0, y0, low), (0, y1, high), (0, y1, -.1), (0, y0, -.1)], "kerb", (-1, 0, 0))
    return shape


def plain(wide, long, paint, edge=None):
    """A piece of open ground; an edge hides its step."""
    shape = Shape()
    flat(shape, -wide / 2, wide / 2, -long / 2, long / 2, 0, paint)
    if edge:
        for x, y, n in ((wide / 2, 0, (1, 0, 0)), (-wide / 2, 0, (-1, 0, 0)), (0, long / 2, (0, 1, 0)), (0, -long / 2, (0, -1, 0))):
            a, b = (0, long / 2) if x else (wide / 2, 0)
            shape.polygon([(x - a, y - b, 0), (x + a, y + b, 0), (x + a, y + b, -.3), (x - a, y - b, -.3)], edge, n)
    return shape


def bays(count, pitch=3.15, long=4.6):
    """Lines between slanting bays, one behind the other along y."""
    shape, thin = Shape(), .05
    across = Vector((1, 1, 0)).normalized()
    side = Vector((-across.y, across.x, 0)) * thin
    for k in range(count + 1):
        foot = Vector((-long * across.x / 2, (k - count / 2) * pitch - long * across.y / 2, .006))
        shape.polygon([foot - side, foot + across * long - side, foot + across * long + side, foot + side], "line", (0, 0, 1))
    return shape


def arrow():
    """Painted on yards that cars cross; it points ahead."""
    shape = Shape()
    flat(shape, -.09, .09, -.5, 1.3, .008, "line")
    shape.polygon([(-.34, -.5, .008), (0, -1.4, .008), (.34, -.5, .008)], "line", (0, 0, 1))
    return shape


def keep_free(wide=4.8, long=2.4, apart=.9, thin=.07):
    """A frame with slanting lines in it: nobody parks there."""
    shape, half, deep = Shape(), wide / 2, long / 2
    for y in (-deep, deep):
        flat(shape, -half, half, y - thin, y + thin, .008, "line")
    for x in (-half, half):
        flat(shape, x - thin, x + thin, -deep, deep, .008, "line")
    for k in range(int((wide - long) / apart) + 1):
        x = -half + apart * k
        shape.polygon([(x, -deep, .008), (x + 2 * thin, -deep, .008), (x + long + 2 * thin, deep, .008), (x + long, deep, .008)], "line", (0, 0, 1))
    return shape


def main():
    write_models("town", [
        ("road_20m", [road(20)]), ("road_crossing", [road(10, True)]), ("road_bend", [road_bend()]),
        ("pavement_20m", pavement(20)), ("pavement_drive", [drive(5)]),
        ("yard_12m", [plain(12, 12, "Yard", "kerb")]), ("plaza_12m", [plain(12, 12, "Paving", "kerb")]),
        ("parking_bays", [bays(6)]), ("painted_arrow", [arrow()]), ("painted_frame", [keep_free()]),
        ("grass_50m", [plain(50, 50, "Grass")]),
    ], reach=.3, ground=False, turn=25, above=35, floor=None)


if __name__ == "__main__":
    main()
