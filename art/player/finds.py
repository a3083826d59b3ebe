"""Things that lie about the player's buildings: to eat and drink, to read, to carry.

    blender -b -P art/player/finds.py                     writes assets/models/player/*.glb
"""
import os
import sys
from math import cos, pi, radians, sin

HERE = os.path.dirname(os.path.realpath(__file__))
sys.path[:0] = [HERE, os.path.dirname(HERE), os.path.join(os.path.dirname(HERE), "town")]

from mathutils import Vector  # noqa: E402

from kit import Shape, place  # noqa: E402
from models import write_models  # noqa: E402


def apple():
    shape = Shape()
    shape.lathe([(0, .006), (.014, 0), (.030, .012), (.040, .038), (.036, .062), (.020, .074), (.006, .068), (0, .062)],
                "apple red", 16)
    shape.tube([(0, 0, .062), (.002, 0, .078), (.006, 0, .090)], [.0022, .0018, .0024], "bark", 6)
    return shape.prism([(0, 0), (.012, .007), (.028, .004), (.016, -.005)], .0016, "leaf light", 0,
                       place((.003, 0, .080), 0, 70))


def sandwich():
    """Cut across, on a sheet of paper."""
    shape, half = Shape(), [(-.060, -.030), (.060, -.030), (0, .060)]
    shape.box((0, .008, .001), (.17, .15, .002), "white cloth", .0006)
    wide = [(x * 1.10, (y - .01) * 1.10 + .01) for x, y in half]
    for layer, z, high, paint in ((half, .002, .016, "bread"), (wide, .018, .004, "leaf light"), (half, .022, .006, "tomato"),
                                  (wide, .028, .004, "petal yellow"), (half, .032, .016, "bread")):
        shape.prism(layer, high, paint, .003 if high > .01 else 0, place((0, 0, z + high), 0, -90))
    return shape


def bottle():
    """Lemonade."""
    shape = Shape()
    shape.lathe([(0, .002), (.030, 0), (.034, .006), (.034, .120), (.028, .150), (.014, .178), (.013, .205), (.013, .212)],
                "petal yellow", 18)
    shape.lathe([(.0345, .045), (.0352, .047), (.0352, .103), (.0345, .105)], "cream cloth", 18)
    shape.lathe([(.0354, .060), (.0358, .061), (.0358, .089), (.0354, .090)], "door red", 18)
    return shape.lathe([(.0155, .204), (.0165, .208), (.0165, .220), (.014, .224), (0, .224)], "brass", 14)


def note():
    """A sheet, folded once, with lines on it."""
    shape = Shape()
    for side in (-1, 1):
        shape.box((0, side * .052, .004), (.148, .104, .0012), "cream cloth")
        for row in range(5):
            wide = .116 if row % 3 != 2 else .072
            shape.box((.058 - wide / 2, side * .052 + .036 - row * .018, .0049), (wide, .0042, .0006), "navy cloth")
    return shape


def parcel():
    """A cardboard box, taped shut."""
    shape = Shape()
    shape.box((0, 0, .15), (.40, .32, .30), "cardboard", .008)
    shape.box((0, 0, .3005), (.055, .325, .003), "sand cloth")
    for side in (-1, 1):
        shape.box((0, side * .1605, .255), (.055, .003, .09), "sand cloth")
        shape.box((.09, side * .1605, .10), (.10, .002, .07), "white cloth")
        for k in range(3):
            shape.box((.09, side * .162, .120 - k * .018), (.075 - .02 * k, .001, .005), "trim")
    arrow = [(0, .05), (.026, .018), (.010, .018), (.010, -.03), (-.010, -.03), (-.010, .018), (-.026, .018)]
    for side, yaw in ((-1, 0), (1, 180)):
        shape.prism(arrow, .0015, "leather", 0, place((-.11, side * .161, .15), yaw))
    return shape


def around(angle, out, high):
    return Vector((out * cos(radians(angle)), out * sin(radians(angle)), high))


def flowers():
    """Poppies and daisies, close together, as if somebody had sown them."""
    shape = Shape()
    for k in range(9):
        angle, daisy = 137.5 * k, k % 3 == 1
        foot, head = around(angle, .012 * k, 0), around(angle, .03 + .017 * k, .30 - .013 * k)
        shape.tube([foot, foot.lerp(head, .55) + Vector((0, 0, .03)), head], [.005, .004, .0035], "leaf", 5)
        at = place(head, angle - 90, -18 - 3 * k)
        if daisy:
            for petal in range(8):
                shape.ball((.023 * cos(pi * petal / 4), .023 * sin(pi * petal / 4), .002), (.013, .013, .004), "petal white", 0,
                           matrix=at)
            shape.ball((0, 0, .005), (.012, .012, .008), "petal yellow", 1, matrix=at)
        else:
            shape.lathe([(0, -.004), (.022, .004), (.036, .026), (.031, .025), (.016, .010), (0, .007)], "petal red", 9, at)
            shape.ball((0, 0, .012), (.009, .009, .010), "trim", 1, matrix=at)
    for k in range(8):
        angle = 45 * k + 20
        shape.tube([around(angle, .02, 0), around(angle, .06, .10), around(angle, .11, .13 + .02 * (k % 3))], [.011, .009, .001],
                   ("leaf", "leaf light")[k % 2], 4)
    return shape.sway(lambda p: min(1, p.z))


def weeds():
    """A dandelion with its broad leaves, and grass about it."""
    shape, leaf = Shape(), [(-.010, 0), (.010, 0), (.034, .085), (.018, .095), (.030, .150), (.012, .160), (0, .205), (-.012, .160),
                            (-.030, .150), (-.018, .095), (-.034, .085)]
    for k in range(9):
        shape.prism(leaf, .003, ("leaf", "leaf dark", "leaf light")[k % 3], 0,
                    place(around(40 * k, .012, .004), 40 * k + 90, (-62, -48, -28)[k % 3]))
    for k, high in enumerate((.23, .17, .27)):
        head = around(120 * k + 30, .05, high)
        shape.tube([(0, 0, 0), head * .6, head], .004, "leaf light", 5)
        if k == 2:
            shape.ball(head, .026, "petal white", 1)
        else:
            shape.ball(head, (.026, .026, .015), "petal yellow", 1)
    for k in range(10):
        angle, foot = 36 * k + 10, .07 + .03 * (k % 3)
        shape.tube([around(angle, foot, 0), around(angle, foot + .02, .12), around(angle, foot + .07, .20 + .04 * (k % 2))],
                   [.007, .006, .0005], ("leaf light", "leaf")[k % 2], 4)
    return shape.sway(lambda p: min(1, p.z))


def drawer_key():
    """Small and old, with a red ribbon so that one finds it."""
    shape, high = Shape(), .006
    shape.limb((0, -.030, high), (0, .040, high), .0036, .0036, "brass", 8)
    shape.tube([(.016 * sin(a), -.046 - .016 * cos(a), high) for a in (2 * pi * k / 14 for k in range(15))], .0036, "brass", 7)
    shape.ball((0, -.026, high), .0058, "brass", 1)
    for y, long in ((.020, .018), (.032, .015)):
        shape.box((long / 2, y, high), (long, .0065, .0046), "brass")
    for end in (-1, 1):
        shape.tube([(0, -.060, high + .003), (.008 * end, -.072, .004), (.017 * end, -.100, .0025)], [.0035, .0045, .005],
                   "tomato cloth", 4)
    return shape


if __name__ == "__main__":
    write_models("player", [(make.__name__, [make()]) for make in (apple, sandwich, bottle, note, parcel, flowers, weeds,
                                                                   drawer_key)], reach=.1, turn=200, above=30)
