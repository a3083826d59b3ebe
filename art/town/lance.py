"""The lance of the hand wash.

    blender -b -P art/town/lance.py        writes assets/models/places/wash_lance.glb
"""
import os
import sys

HERE = os.path.dirname(os.path.realpath(__file__))
sys.path[:0] = [HERE, os.path.dirname(HERE)]
from kit import Shape, place  # noqa: E402
from rooms import write_place  # noqa: E402

ASIDE = place((.17, .12, -.30), scale=.75)                   # the hand wash holds the lance before his chin; so it lies lower right


def lance():
    """Hangs with its nozzle down (-z) and its grip to the front (-y); so the turn in which the game holds it points it ahead."""
    shape = Shape()
    shape.box((0, -.020, .07), (.044, .058, .22), "door brass", .016)
    shape.tube([(0, -.03, .15), (0, -.10, .185), (0, -.20, .235)], [.022, .021, .019], "trim", 10)
    shape.lathe([(.024, 0), (.024, .03), (.015, .045)], "steel", 10, place((-.01, -.200, .240), 0, 60), sharp=(1,))
    shape.tube([(0, -.048, .02), (0, -.105, .05), (0, -.135, .13), (0, -.155, .19)], .006, "steel", 6)
    shape.tube([(0, -.050, .055), (0, -.092, .075), (0, -.112, .125)], .008, "tomato", 8)
    shape.limb((0, 0, -.05), (0, 0, -.16), .019, .016, "trim", 10)
    shape.tube([(0, 0, -.14), (0, 0, -.38), (0, -.012, -.46)], .0090, "steel", 10)
    shape.lathe([(.012, 0), (.019, .010), (.019, .055), (.011, .066), (0, .060)], "door sea", 12, place((0, -.011, -.450), 0, 174), sharp=(1, 2, 3))
    return Shape().add(shape, ASIDE)


if __name__ == "__main__":
    write_place("wash_lance", lance(), (), {"Nozzle": (.17, .111, -.69, 0), "Hose": (.155, -.056, -.09, 0)}, reach=.15, levels=())
