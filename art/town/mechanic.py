"""What a mechanic works with: the lamp that hangs below a raised car, his grinder, trolley and oil pan.

    blender -b -P art/town/mechanic.py        writes assets/models/places/hand_lamp.glb, grinder.glb ...
"""
import math
import os
import sys

HERE = os.path.dirname(os.path.realpath(__file__))
sys.path[:0] = [HERE, os.path.dirname(HERE)]
from kit import Shape, place  # noqa: E402
from rooms import write_place  # noqa: E402


def hand_lamp():
    """Hangs by its hook; `Light` is its bulb."""
    shape = Shape()
    shape.tube([(0, 0, .0), (0, -.03, .035), (0, 0, .06), (0, .03, .04)], .004, "steel", 6)
    shape.limb((0, 0, -.01), (0, 0, -.05), .016, .022, "door red", 10)
    shape.lathe([(.026, -.05), (.030, -.07), (.030, -.20), (.024, -.225), (0, -.23)], "bulb lit", 12)
    for k in range(6):
        a = math.pi * k / 3
        x, y = .040 * math.cos(a), .040 * math.sin(a)
        shape.tube([(x * .5, y * .5, -.045), (x, y, -.075), (x, y, -.205), (x * .5, y * .5, -.245)], .0032, "door brass", 5)
    shape.limb((0, 0, -.24), (0, 0, -.37), .020, .017, "door red", 10)
    return shape.tube([(0, 0, -.365), (.03, .02, -.48), (.16, .10, -.62), (.34, .12, -.55)], .006, "trim", 6)


def grinder():
    """A fist's grip, the disc ahead. Sparks leave at `Sparks`."""
    shape = Shape()
    shape.limb((0, 0, -.075), (0, 0, .10), .021, .024, "door navy", 12)
    shape.limb((0, 0, .10), (0, 0, .17), .029, .026, "door brass", 12)
    shape.box((0, -.03, .19), (.046, .085, .050), "steel", .012)
    shape.lathe([(.010, 0), (.062, .006), (.062, .010), (.010, .012)], "trim", 20, place((0, -.075, .19), 0, 90), sharp=(1, 2))
    shape.lathe([(.068, 0), (.068, .022), (.03, .026)], "steel", 16, place((0, -.055, .192), 0, 90), sharp=(1,))
    return shape.tube([(0, 0, -.07), (.01, .03, -.14), (.05, .12, -.26), (.07, .28, -.36)], .007, "rubber", 8)


def trolley():
    """Drawers on wheels; on top a fan of spanners, a jar and a red rag."""
    shape = Shape()
    shape.box((0, 0, .50), (.74, .46, .72), "door red", .035)
    for z, high in ((.80, .10), (.675, .10), (.53, .14), (.335, .20)):
        shape.box((0, -.236, z - high / 2 + .04), (.64, .02, high), "tomato", .008)
        shape.box((0, -.256, z - high / 2 + .04 + high * .28), (.40, .022, .016), "chrome", .005)
    shape.box((0, 0, .875), (.78, .50, .035), "trim", .012)
    for k in range(6):
        shape.limb((-.30 + .075 * k, -.14, .902), (-.26 + .070 * k, .05 + .018 * k, .902), .009, .009, "chrome", 6)
        shape.lathe([(.012, -.005), (.020, -.005), (.020, .006), (.012, .006)], "chrome", 8, place((-.30 + .075 * k, -.155, .902)))
    shape.lathe([(.04, 0), (.045, .12), (.04, .12), (0, .10)], "sky", 12, place((.28, .12, .89)), sharp=(1, 2))
    shape.ball((.24, -.12, .905), (.10, .07, .025), "tomato cloth", 2, .3, 3)
    shape.tube([(.37, -.16, .80), (.47, -.16, .84), (.47, .16, .84), (.37, .16, .80)], .014, "chrome", 8)
    for x in (-.28, .28):
        for y in (-.17, .17):
            shape.lathe([(.02, -.02), (.06, -.02), (.06, .02), (.02, .02)], "tyre", 12, place((x, y, .06), 90, 90), sharp=(1, 2))
            shape.box((x, y, .115), (.05, .05, .05), "steel", .01)
    return shape


def oil_pan():
    shape = Shape()
    shape.lathe([(0, .01), (.26, .01), (.30, .11), (.315, .11), (.275, 0), (0, 0)], "trim", 20, sharp=(1, 2, 3, 4))
    return shape.lathe([(.272, .055), (0, .055)], "tar", 18)


if __name__ == "__main__":
    write_place("hand_lamp", hand_lamp(), (), {"Light": (0, 0, -.14, 0)}, reach=.1, levels=())
    write_place("grinder", grinder(), (), {"Sparks": (0, -.09, .25, 0)}, reach=.15, levels=())
    write_place("tool_trolley", trolley(), (), None, reach=.5, levels=())
    write_place("oil_pan", oil_pan(), (), None, reach=.3, levels=())
