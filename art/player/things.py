"""Things that go from hand to hand, and what people work with.

    blender -b -P art/player/things.py                    writes assets/models/player/*.glb

Keys, cards and notes lie flat; a key is held by its blade, which is the origin, and points ahead (-y).  The terminal
stands upright, its screen towards whoever holds it (+y).
"""
import os
import sys
from math import cos, pi, radians, sin

HERE = os.path.dirname(os.path.realpath(__file__))
sys.path[:0] = [HERE, os.path.dirname(HERE), os.path.join(os.path.dirname(HERE), "town")]
from mathutils import Matrix, Vector  # noqa: E402

from kit import Shape, place  # noqa: E402
from models import write_models  # noqa: E402

SCREEN = (0, .0147, .050)                            # of the terminal


def flat(shape, scale):
    """What was drawn upright, laid on its side."""
    return Shape().add(shape, Matrix.Rotation(radians(90), 4, "Y") @ Matrix.Scale(scale, 4))


def key():
    """A car key on a ring, with a brass tag: what one has just bought."""
    shape = Shape()
    shape.box((0, .012, 0), (.0026, .052, .0085), "steel", .0008)
    for y in (.022, .030, .037):
        shape.box((0, y, -.0052), (.0024, .0042, .004), "steel")
    shape.box((0, -.030, 0), (.010, .038, .027), "trim", .0045)
    shape.box((-.0056, -.030, .002), (.0012, .014, .014), "door red", .0004)
    ring = [(0, -.055 + .0115 * cos(a), .0115 * sin(a)) for a in (2 * pi * k / 12 for k in range(13))]
    shape.tube(ring, .0012, "steel", 5)
    shape.prism([(-.013, -.024), (.013, -.024), (.013, .008), (.006, .018), (-.006, .018), (-.013, .008)], .0026, "brass",
                .0006, Matrix.Translation((.0013, -.083, 0)) @ Matrix.Rotation(radians(90), 4, "X"))
    return flat(shape, 1.2)                          # or nobody would see it


def terminal():
    shape, (_, out, high) = Shape(), SCREEN
    shape.box((0, 0, 0), (.078, .026, .168), "trim", .007)
    shape.box((0, -.0005, .084), (.066, .030, .012), "door sea", .003)
    shape.box((0, .0130, high), (.064, .002, .050), "grille", .0005)
    shape.box((0, out - .0010, high), (.058, .002, .044), "sign", .0008)
    for row in range(4):
        for column in range(3):
            colour = ("door red", "door brass", "door moss")[column] if row == 3 else "sign"
            shape.box(((1 - column) * .0185, .0142, .006 - row * .0185), (.0145, .005, .0120), colour, .0018)
    return shape


def card():
    """For paying: a chip ahead, a dark stripe behind."""
    shape = Shape()
    shape.box((0, 0, 0), (.086, .054, .0014), "door navy", .0005)
    for side in (1, -1):
        shape.box((.018, .004, side * .0006), (.012, .011, .0006), "brass")
        shape.box((0, -.017, side * .0006), (.085, .007, .0005), "sign")
    return shape


def notes(count=4):
    """A fan of banknotes with a flower in the middle."""
    shape = Shape()
    for k in range(count):
        colour, note = ("door sea", "door moss", "door sea", "door brass")[k % 4], Shape()
        note.box((0, 0, 0), (.135, .066, .0009), colour)
        for side in (1, -1):
            note.box((0, 0, side * .0006), (.122, .054, .0004), "cream cloth")
            note.lathe([(0, 0), (.017, 0)], colour, 8, place((0, 0, side * .0011), 0, 0 if side > 0 else 180))
            for x in (-.046, .046):
                note.box((x, 0, side * .0009), (.016, .016, .0004), colour)
        pivot = Vector((.060, 0, 0))
        shape.add(note, Matrix.Translation(pivot + Vector((0, 0, .0016 * k))) @ Matrix.Rotation(radians(9 * k - 13), 4, "Z")
                  @ Matrix.Translation(-pivot))
    return shape


def trash_bag():
    """Full, tied, hanging from its knot, which is the origin; folds run up to it."""
    shape, rings = Shape(), []
    profile = [(.004, -.500), (.100, -.488), (.165, -.42), (.182, -.32), (.160, -.21), (.110, -.125), (.050, -.060),
               (.019, -.020), (.016, .006), (.030, .036), (.004, .038)]
    for (r, z), (r0, z0), (r1, z1) in zip(profile, profile[:1] + profile, profile[1:] + profile[-1:]):
        ring, fold = [], .26 * max(0, min(1, (z + .36) / .30))
        for k in range(18):
            a = 2 * pi * k / 18
            grow = 1 + fold * (.5 if k % 2 else -.5)
            ring.append((Vector((r * grow * cos(a), r * grow * sin(a), z)),
                         Vector(((z1 - z0) * cos(a), (z1 - z0) * sin(a), r0 - r1 + .001))))
        rings.append(ring)
    shape.rings(rings, "slate")
    return shape.tube([(.020 * cos(a), .020 * sin(a), -.012) for a in (2 * pi * k / 10 for k in range(11))], .0055,
                      "door brass", 6)


def spray_gun():
    """For paint: a grip, a cup above, the end of a hose below.  It sprays from `Nozzle`."""
    shape = Shape()
    shape.box((0, .015, .010), (.026, .034, .115), "trim", .009)
    shape.box((0, -.019, .084), (.030, .130, .034), "steel", .010)
    shape.lathe([(.013, 0), (.019, .006), (.019, .024), (.009, .034), (0, .034)], "brass", 12,
                place((0, -.083, .084), 0, 90))
    shape.lathe([(.010, 0), (.012, .016), (.030, .036), (.032, .088), (.028, .092)], "sign", 14, place((0, -.024, .100)))
    shape.lathe([(.0335, .086), (.0335, .097), (.010, .102), (0, .102)], "door red", 14, place((0, -.024, .100)))
    shape.tube([(0, -.023, .068), (0, -.031, .032), (0, -.023, .002)], .0042, "steel", 6)
    return shape.tube([(0, .017, -.044), (0, .021, -.078), (0, .032, -.108)], .0085, "door red", 8)


def spanner():
    """The mechanic's: its origin is in the fist, its jaw above."""
    from tools import wrench_alone
    return wrench_alone()


if __name__ == "__main__":
    write_models("player", [("key", [key()]), ("terminal", [terminal()]), ("card", [card()]), ("notes", [notes()]),
                            ("trash_bag", [trash_bag()]), ("spray_gun", [spray_gun()], {"Nozzle": (0, -.119, .084)}),
                            ("spanner", [spanner()])], reach=.1, ground=False, turn=200, above=30)
