"""Things to climb, push and ride: steps, ramps, a terrace, crates and a platform lift.

    blender -b -P art/town/works.py                       writes assets/models/town/*.glb
    blender -b -P art/town/works.py -- preview DIR        also draws them
"""
import os
import sys

HERE = os.path.dirname(os.path.realpath(__file__))
sys.path[:0] = [HERE, os.path.dirname(HERE)]
import clips  # noqa: E402
from facade import quad  # noqa: E402
from kit import Shape, place  # noqa: E402
from models import write_models  # noqa: E402

RISE, TREAD, STEPS = .17, .30, 6
HIGH = RISE * STEPS                                   # 1.02 m: of everything that fits together here


def terrace(detail):
    """6 by 6 m of paving on a stone wall."""
    shape = Shape()
    shape.box((0, 0, HIGH / 2 - .08), (5.84, 5.84, HIGH - .16), "stone", skip="ud")
    for k, (x, y, wide, deep) in enumerate(((0, -2.85, 6, .3), (0, 2.85, 6, .3), (-2.85, 0, .3, 5.4), (2.85, 0, .3, 5.4))):
        shape.box((x, y, HIGH - .08), (wide, deep, .16), "kerb", 0 if detail else .02)
    shape.polygon([(-2.7, -2.7, HIGH), (2.7, -2.7, HIGH), (2.7, 2.7, HIGH), (-2.7, 2.7, HIGH)], "Paving")
    if not detail:                                    # courses of the wall
        for side in range(4):
            wall = Shape()
            for row in range(3):
                z = .25 * (row + 1)
                quad(wall, -2.92, 2.92, z - .012, z, -2.924, "earth")
            shape.add(wall, place((0, 0, 0), 90 * side))
    return shape


def steps(detail):
    """Up from the front (-y) to a terrace that begins at y = 0; 3 m wide."""
    shape = Shape()
    for k in range(STEPS):
        y, top = -TREAD * (STEPS - k), RISE * (k + 1)
        shape.box((0, y / 2, top - .05), (2.6, -y, .10), "kerb", 0 if detail else .014, skip="b")
        quad(shape, -1.3, 1.3, top - RISE, top - .09, y + .02, "stone")
    for x in (-1.4, 1.4):
        side = [(-TREAD * STEPS - .12, 0), (0, 0), (0, HIGH + .10), (-TREAD * STEPS - .12, .27)]
        shape.prism(side, .2, "stone", 0 if detail else .012, place((x + .1, 0, 0), 90))
    return shape


def ramp(detail):
    """The same height over 5 m, for barrows and prams."""
    shape, long = Shape(), 5.0
    top = [(-1.3, -long, 0), (1.3, -long, 0), (1.3, 0, HIGH), (-1.3, 0, HIGH)]
    shape.polygon(top, "Paving")
    for x in (-1.4, 1.4):
        shape.prism([(-long, 0), (0, 0), (0, HIGH + .08), (-long, .08)], .2, "stone", 0 if detail else .012,
                    place((x + .1, 0, 0), 90))
    return shape


def crate(detail):
    """80 cm of fruit box, with the middle at the origin: it falls and turns."""
    shape, soft, half = Shape(), (0 if detail else .008), .4
    shape.box((0, 0, 0), (.75, .75, .75), "wood dark")
    for turn, lean in ((0, 0), (90, 0), (180, 0), (270, 0), (0, 90), (0, -90)):
        side = Shape()
        for k in range(4):
            side.box((0, -half + .014, -.285 + .19 * k), (.64, .028, .172), "wood pale" if k % 2 else "wood", soft, skip="b")
        for x in (-.36, .36):
            side.box((x, -half + .012, 0), (.08, .035, .80), "wood", soft, skip="b")
        shape.add(side, place((0, 0, 0), turn, lean))
    return shape


def lift_platform(detail):
    """2.6 by 2.6 m; people stand on z = 0."""
    shape, soft = Shape(), 0 if detail else .012
    shape.box((0, 0, -.06), (2.6, 2.6, .12), "door brass", soft)
    shape.box((0, 0, -.004), (2.3, 2.3, .016), "steel", 0)
    for x in (-1.22, 1.22):
        for y in (-1.2, 0, 1.2):
            shape.tube([(x, y, 0), (x, y, 1.0)], .022, "door brass", 6)
        for z in (.5, 1.0):
            shape.tube([(x, -1.2, z), (x, 1.2, z)], .022, "door brass", 6)
    if not detail:
        for k in range(13):                           # stripes that say: mind the gap
            for y in (-1.30, 1.30):
                stripe = Shape()
                quad(stripe, -1.25 + .2 * k, -1.15 + .2 * k, -.11, -.01, -1.302, "trim")
                shape.add(stripe, place((0, 0, 0), 0 if y < 0 else 180))
    return shape


def lift_frame(detail):
    """Two columns between which the platform goes up and down."""
    shape = Shape()
    for x in (-1.48, 1.48):
        shape.box((x, 0, 1.75), (.20, .30, 3.5), "door navy", 0 if detail else .02, skip="d")
        shape.box((x, 0, .03), (.44, .6, .06), "iron", 0 if detail else .012, skip="d")
        shape.box((x, 0, 3.53), (.24, .34, .07), "iron", 0 if detail else .012)
    shape.box((0, 0, 3.42), (3.1, .14, .16), "door navy", 0 if detail else .02)
    return shape


if __name__ == "__main__":
    parts = [terrace, steps, ramp, crate, lift_platform, lift_frame]
    write_models("town", [(part.__name__, [part(0), part(1)]) for part in parts], turn=25, above=18)
    low, high = (0, 0, 0), (0, 0, 2 * HIGH)
    ride = clips.smooth([(0, low), (4, low), (8, high), (12, high), (16, low)])
    clips.write("town/lift_ride.glb", {"Ride": {"Platform": (*ride, None)}})
