"""Small things that every car carries. What the tuning garage sells is in parts.py.

    blender -b -P art/cars/tuning.py

They hang on the mounts of mounts.py and look forward (-y here).
"""
import math
import os
import sys

HERE = os.path.dirname(os.path.realpath(__file__))
sys.path[:0] = [HERE, os.path.dirname(HERE)]
import clips  # noqa: E402
import kit  # noqa: E402
import numpy as np  # noqa: E402
from kit import Matrix, Shape  # noqa: E402


def arrow():
    """Shows the way to a car from afar."""
    shape = Shape().lathe([(0, 0), (.26, .34), (.11, .34), (.11, .66), (0, .66)], "brass", 14, sharp=(1, 2, 3))
    return shape


def nozzle():
    """Stands in a filler until the real one is put there: its up looks into the car, its front down."""
    shape = Shape().limb((0, .02, .10), (0, 0, -.02), .014, .014, "steel", 8)
    return shape.box((0, .01, -.09), (.045, .06, .15), "door red", .015).box((0, -.085, -.15), (.035, .13, .045), "trim", .012)


def crane_frame():
    """Stands in the bed of the tow truck; the boom turns about its top."""
    shape = Shape().box((0, 0, .03), (1.02, 1.20, .06), "trim", .01)
    for side in (1, -1):
        shape.limb((side * .40, -.45, .05), (side * .09, -.25, 1.02), .040, .036, "door red", 8)
        shape.limb((side * .40, .35, .05), (side * .09, -.25, 1.02), .036, .034, "door red", 8)
    shape.limb((-.15, -.25, 1.02), (.15, -.25, 1.02), .045, .045, "steel", 10)
    drum = Matrix.Translation((-.16, -.05, .22)) @ Matrix.Rotation(math.pi / 2, 4, "Y")
    return shape.lathe([(0, 0), (.13, 0), (.13, .02), (.09, .025), (.09, .295), (.13, .30), (.13, .32), (0, .32)],
                       "steel", 14, drum)


def crane_boom():
    """Its foot is at the origin; it reaches back over the truck's rear end."""
    shape = Shape().box((0, .86, .07), (.13, 1.80, .12), "door red", .012).box((0, 1.30, .07), (.09, 1.10, .09),
                                                                               "door brass", .008)
    shape.lathe([(0, 0), (.075, 0), (.06, .02), (.075, .04), (0, .04)], "steel", 12,
                Matrix.Translation((-.02, 1.86, .05)) @ Matrix.Rotation(math.pi / 2, 4, "Y"))
    return shape.limb((0, .12, .20), (0, 1.84, .13), .008, .008, "trim", 5)


def crane_hook():
    """Hangs from the boom's end, and holds a bar for the wheels."""
    shape = Shape().limb((0, 0, 0), (0, 0, -.46), .009, .009, "trim", 5).box((0, 0, -.50), (.08, .06, .10), "door brass",
                                                                             .012)
    hook = [(0, .055 * math.sin(a), -.60 + .055 * math.cos(a)) for a in np.linspace(0, 4.4, 10)]
    return shape.tube(hook, .014, "steel", 6)


PARTS = {
    "cars/path_arrow": arrow, "cars/nozzle": nozzle,
    "cars/crane_frame": crane_frame, "cars/crane_boom": crane_boom, "cars/crane_hook": crane_hook,
}


def main():
    for path, make in PARTS.items():
        kit.clear()
        obj = make().object(os.path.basename(path))
        kit.bake_occlusion([obj], reach=.3, ground=False)
        kit.export(path + ".glb", [obj])
    low, high = (-24, 0, 0), (0, 0, 0)                # of the boom; the hook stays upright
    moves = {"Lower": (high, low), "Lift": (low, high)}
    clips.write("cars/crane_moves.glb", {name: {
        "Boom": (*turning(a, b)[:1], None, turning(a, b)[1]),
        "Hook": (*turning(a, b)[:1], None, [(-x, 0, 0) for x, _, _ in turning(a, b)[1]])} for name, (a, b) in moves.items()})
    way = clips.smooth([(0, (0, -20, 0)), (5, (0, -5.9, 0)), (6.5, (0, -5.9, 0)), (11, (0, -24, 0))])
    clips.write("cars/pickup.glb", {"Pickup": {"towtruck_Rebuilt": (*way, None)}})  # backs up to a car, and leaves with it


def turning(start, end):
    return clips.smooth([(0, start), (2.5, end)])


if __name__ == "__main__":
    main()
