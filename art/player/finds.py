"""Things that lie about the player's buildings: to eat and drink, to read, to carry.

    blender -b -P art/player/finds.py                     writes assets/models/player/*.glb
"""
import os
import sys

HERE = os.path.dirname(os.path.realpath(__file__))
sys.path[:0] = [HERE, os.path.dirname(HERE), os.path.join(os.path.dirname(HERE), "town")]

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


if __name__ == "__main__":
    write_models("player", [(make.__name__, [make()]) for make in (apple, sandwich, bottle, note, parcel)], reach=.1, turn=200,
                 above=30)
