"""What the tuning garage sells and nobody sees on the car: engines, brakes, and comfort for the cabin; and signs for its
menu. The game only shows their pictures, which rows.py takes.
"""
import math
import os
import sys

HERE = os.path.dirname(os.path.realpath(__file__))
sys.path[:0] = [HERE, os.path.dirname(HERE)]
import kit  # noqa: E402
import numpy as np  # noqa: E402
from kit import Matrix, Shape, place  # noqa: E402
from pieces import body, ring, turned_to  # noqa: E402


def engine(level):
    """Tuned by ear; with a turbo; with a turbo and two bottles of courage."""
    shape = Shape().box((0, 0, .17), (.50, .26, .30), "steel", .03, taper=(.92, .86)).box((0, 0, .025), (.38, .20, .07), "trim", .02)
    shape.box((0, 0, .355), (.46, .19, .075), "tomato", .028)
    for k in range(5):
        shape.box((-.16 + k * .08, 0, .395), (.014, .15, .010), "cream", .003)
    shape.box((0, -.14, .21), (.44, .012, .13), "trim", .004)
    for k in range(4):
        x = -.165 + k * .11
        shape.tube([(x, -.12, .30), (x, -.20, .29), (x, -.225, .20),
                   (x * .55, -.21, .08)], .021, "chrome" if level else "brass", 7)
        shape.limb((x, 0, .39), (x, .02, .44), .011, .009, "ink", 6)
        shape.tube([(x, .02, .445), (x + .05, .10, .44), (.19, .13, .36)], .006, "apricot", 4)
    shape.lathe([(0, -.02), (.085, -.02), (.092, 0), (.092, .022), (.05, .03),
                (0, .03)], "ink", 16, turned_to((-.27, 0, .12), (-1, 0, 0)))
    shape.lathe([(0, -.02), (.042, -.02), (.046, 0), (.046, .022), (0, .026)],
                "steel", 12, turned_to((-.27, 0, .29), (-1, 0, 0)))
    if level:                                         # a snail with a wide mouth
        shape.add(ring((.30, -.16, .24), .072, .048, "chrome", "xz", 18, 9, .92, .4))
        shape.lathe([(.05, -.03), (.062, .02), (.072, .075), (.060, .076), (.045, .03), (0, .03)], "pewter", 14,
                    turned_to((.30, -.19, .24), (0, -1, 0)))
        shape.tube([(.36, -.15, .31), (.36, -.08, .42), (.20, -.05, .45), (.10, -.03, .42)], .030, "navy", 8)
    for k in range(2 if level > 1 else 0):
        bottle = Matrix.Translation((-.355, -.15 + .15 * k, 0))
        shape.lathe([(0, 0), (.045, .006), (.064, .03), (.064, .30), (.040, .35),
                    (.018, .37), (.018, .40), (0, .40)], "sky", 14, bottle)
        shape.lathe([(.066, .11), (.066, .17)], "cream", 14, bottle).lathe(
            [(.024, .385), (.024, .41), (0, .41)], "brass", 8, bottle)
    return shape


def brakes(level):
    """Discs that grow, and so do their jaws."""
    size, jaws = (.20, .225, .25)[level], ("pewter", "tomato", "brass")[level]
    at = turned_to((0, 0, .27), (.35, -1, .12))
    shape = Shape().lathe([(0, -.014), (size, -.014), (size, .014), (.095, .014)], "chrome", 28, at, sharp=(1, 2))
    shape.lathe([(.098, .010), (.092, .050), (.080, .058), (0, .058)], "ink", 20, at)
    for k in range(5):
        a = 2 * math.pi * k / 5
        shape.lathe([(.011, .050), (.010, .074), (0, .076)], "steel", 6, at @
                    Matrix.Translation((.055 * math.cos(a), .055 * math.sin(a), 0)))
    for k in range((0, 18, 24)[level]):
        a, r = 2 * math.pi * k / (0, 18, 24)[level], size - (.028, .055, .082)[k % 3]
        shape.lathe([(.008, .0145), (0, .0150)], "under", 6, at @ Matrix.Translation((r * math.cos(a), r * math.sin(a), 0)))
    wide = (.70, .85, 1.05)[level]
    for z in (-.045, .030):
        arc = [(size - .022, a) for a in np.linspace(.5 - wide / 2, .5 + wide / 2, 7)]
        for (r, a), (_, b) in zip(arc, arc[1:]):
            middle = at @ Matrix.Rotation((a + b) / 2, 4, "Z") @ Matrix.Translation((r, 0, z + .008))
            shape.add(Shape().box((0, 0, 0), (.088, r * (b - a) * 1.25, .052), jaws, .010), middle)
    return shape


def dice():
    """Rolled a double six at every red light so far."""
    shape = Shape()
    for at, turn, lean, paint in (((-.10, 0, .13), 24, 14, "petal rose"), ((.12, .02, .24), -30, -10, "white")):
        cube, dot = Shape().box((0, 0, 0), (.16, .16, .16), paint, .038), "white" if paint != "white" else "petal rose"
        for spots, turned in (((-1, -1), (1, 1), (-1, 1), (1, -1), (0, 0)), 0), (((-1, -1),
                              (1, 1), (0, 0)), 90), (((-1, -1), (1, 1), (-1, 1), (1, -1)), -90):
            for u, v in spots:
                cube.add(Shape().lathe([(.0165, 0), (.012, .006), (0, .007)], dot, 8, turned_to((u * .040, -.079, v * .040), (0, -1, 0))),
                         place((0, 0, 0), turn=turned))
        for u, v in ((-1, -1), (1, 1)):
            cube.lathe([(.0165, 0), (.012, .006), (0, .007)], dot, 8, Matrix.Translation((u * .04, v * .04, .079)))
        shape.add(cube, place(at, turn=turn, lean=lean))
        shape.tube([(at[0], at[1], at[2] + .085), (.01, 0, .50)], .005, "brass", 5)
    return shape.add(ring((.01, 0, .515), .018, .005, "brass"))


def dog():
    """Agrees with every driver."""
    shape = Shape()
    body(shape, [(-.112, .002, .07, .12), (-.10, .05, .03, .16), (-.07, .075, .008, .17), (.02, .095, .004, .165),
                 (.12, .085, .004, .14), (.17, .03, .03, .10), (.178, .002, .06, .07)], "wood")
    for side in (1, -1):
        shape.ball((side * .060, -.12, .022), (.030, .055, .022), "wood pale", 1)
        shape.ball((side * .075, .12, .04), (.035, .05, .04), "wood", 1)
    shape.tube([(0, .17, .08), (0, .225, .11), (0, .245, .16)], [.018, .013, .006], "wood", 6)
    shape.lathe([(.058, 0), (.064, .012), (.058, .024)], "tomato", 14, turned_to((0, -.065, .155), (0, -.35, 1)))
    shape.lathe([(.014, 0), (.014, .004), (0, .005)], "brass", 8, turned_to((0, -.132, .150), (0, -1, 0)))
    shape.ball((0, -.095, .255), (.078, .080, .072), "wood", 2).ball((0, -.165, .235), (.046, .050, .036), "wood pale", 2)
    shape.ball((0, -.212, .248), (.018, .013, .013), "ink", 1)
    for side in (1, -1):
        shape.ball((side * .034, -.160, .284), (.011, .009, .013), "ink", 1)
        shape.ball((side * .082, -.080, .235), (.017, .038, .062), "wood dark", 1)
    return shape


def beads():
    """One previous owner, also very relaxed."""
    shape = Shape()
    for part, lean, at in (((.46, .15, .62), -14, (0, .20, .42)), ((.48, .50, .15), 0, (0, -.04, .12))):
        shape.add(Shape().box((0, 0, 0), part, "leather", .05), place(at, lean=lean))
    for k in range(72):
        u, v = (k % 6 - 2.5) * .066, k // 6
        at = (u, .070 + .0175 * v, .235 + v * .070) if v < 7 else (u, -.235 + (v - 7) * .070, .205)
        shape.ball(at, (.034, .030, .034), ("wood pale", "wood", "wood pale")[(k % 6 + k // 6) % 3], 1)
    shape.add(Shape().box((0, 0, 0), (.26, .11, .15), "leather", .04), place((0, .305, .785), lean=-14))
    return shape


def knob():
    """Turned from the last leg of the mayor's chair."""
    shape = Shape().lathe([(.13, 0), (.12, .02), (.075, .060), (.045, .105), (.022, .125)], "leather", 14)
    shape.lathe([(.135, 0), (.135, .016), (.12, .020)], "chrome", 18)
    shape.tube([(0, 0, .10), (0, .005, .24), (0, -.010, .34)], .012, "chrome", 8)
    shape.lathe([(.020, .325), (.026, .345), (.020, .352)], "brass", 12, Matrix.Translation((0, -.008, 0)))
    shape.ball((0, -.012, .405), (.064, .064, .062), "dash wood", 3)
    disc = turned_to((0, -.036, .4585), (0, -.42, 1))
    shape.lathe([(.034, 0), (.033, .004), (0, .005)], "cream", 16, disc)
    for x in (-.015, 0, .015):
        shape.add(Shape().box((x, 0, .006), (.0035, .036, .002), "ink"), disc)
    return shape.add(Shape().box((0, 0, .006), (.033, .0035, .002), "ink"), disc)


def radio():
    """Plays the harbour choir, and on Sundays the other harbour choir."""
    shape = Shape().box((0, 0, .10), (.46, .14, .19), "trim", .018).box((0, -.070, .10), (.43, .010, .165), "chrome", .008)
    shape.box((0, -.076, .140), (.27, .008, .055), "dial lit", .003).box((.035, -.081, .140), (.004, .004, .050), "tomato")
    for k in range(9):
        shape.box((-.112 + k * .028, -.0805, .152), (.002, .003, .014 if k % 2 else .020), "ink")
    for side in (1, -1):
        shape.lathe([(.034, 0), (.032, .030), (.022, .034), (0, .034)], "ink",
                    14, turned_to((side * .178, -.074, .105), (0, -1, 0)))
        shape.lathe([(.038, 0), (.036, .008)], "chrome", 14, turned_to((side * .178, -.074, .105), (0, -1, 0)))
    shape.box((0, -.076, .062), (.22, .010, .056), "grille", .004).box((0, -.115, .064), (.19, .100, .030), "apricot", .006)
    shape.box((0, -.120, .0805), (.16, .070, .003), "cream")
    for x in (-.04, .04):
        shape.lathe([(.014, 0), (0, .001)], "ink", 10, Matrix.Translation((x, -.125, .0825)))
    return shape


def mug():
    """The dealer's own. Holds coffee up to third gear."""
    shape = Shape().lathe([(.060, 0), (.085, .006), (.092, .05), (.092, .20),
                  (.086, .205), (.080, .195), (.078, .17), (0, .168)], "door red", 20)
    shape.lathe([(.078, .171), (0, .172)], "wood dark", 18)
    shape.add(ring((.115, 0, .11), .048, .013, "door red", "xz", 12, 6, .62, -math.pi * .62))
    for k in range(8):
        a = k * math.pi / 4
        x, z = .026 * math.cos(a), .026 * math.sin(a)
        shape.ball((x - .012, -.0905 + abs(x - .012) * .12, .115 + z), (.0145, .004, .0145), "petal yellow", 1)
    shape.ball((-.012, -.093, .115), (.013, .004, .013), "door red", 1)
    for z in (.035, .075):
        shape.lathe([(.096, z), (.101, z + .005), (.096, z + .010)], "chrome", 20)
    return shape.box((0, .115, .055), (.05, .05, .07), "chrome", .010)


def spring():
    """A damper with its coil."""
    shape = Shape().limb((0, 0, 0), (0, 0, .30), .040, .040, "ink", 12)
    shape.limb((0, 0, .28), (0, 0, .58), .018, .018, "chrome", 10)
    for z in (-.06, .62):
        shape.add(ring((0, 0, z), .036, .018, "steel", "xz", 14, 7))
    shape.lathe([(0, .085), (.105, .085), (.105, .105), (0, .105)], "steel", 18)
    shape.lathe([(0, .545), (.105, .545), (.105, .565), (0, .565)], "steel", 18)
    turns = np.linspace(0, 6 * 2 * math.pi, 73)
    return shape.tube([(.088 * math.cos(a), .088 * math.sin(a), .115 + .42 * a / turns[-1]) for a in turns], .017, "tomato", 7)


def tube():
    """Neon, before it lies below a car."""
    way = [(-.30, 0, 0), (-.30, 0, .26), (-.22, 0, .34), (.22, 0, .34), (.30, 0, .26), (.30, 0, 0)]
    shape = Shape().tube(way, .050, "petal rose", 10).tube([(x, -.018, z) for x, _, z in way], .038, "white", 8)
    for x in (-.30, .30):
        shape.limb((x, 0, -.09), (x, 0, 0), .060, .056, "ink", 12)
        shape.tube([(x, 0, -.12), (x * .8, .03, -.17), (0, .05, -.18)], .009, "trim", 5)
    return shape


def pane():
    """A windscreen that is half behind dark glass."""
    edge = [(-.36, -.20), (.36, -.20), (.28, .20), (-.28, .20)]
    shape = Shape().prism([(x * 1.07, z * 1.10) for x, z in edge], .030, "trim", .008)
    shape.add(Shape().prism([(0, -.20), (.36, -.20), (.28, .20), (0, .20)], .012,
              "navy", .003), Matrix.Translation((0, -.018, 0)))
    shape.add(Shape().prism([(-.36, -.20), (0, -.20), (0, .20), (-.28, .20)], .012,
              "sky", .003), Matrix.Translation((0, -.018, 0)))
    for x in (-.20, -.12):
        shape.add(Shape().prism([(-.02, -.15), (.01, -.15), (.07, .15), (.04, .15)], .004,
                  "white"), Matrix.Translation((x, -.027, 0)))
    return shape


MODELS = {"Menu/spring": spring, "Menu/tube": tube, "Menu/pane": pane}
MODELS |= {"Engine/engine%d" % k: lambda k=k: engine(k) for k in range(3)}
MODELS |= {"Brakes/brakes%d" % k: lambda k=k: brakes(k) for k in range(3)}
MODELS |= {"Interior/" + make.__name__: make for make in (dice, dog, beads, knob, radio, mug)}


if __name__ == "__main__":
    for name, make in MODELS.items():
        kit.clear()
        obj = make().object(os.path.basename(name))
        kit.bake_occlusion([obj], reach=.25, ground=False)
        kit.export("TuningParts/%s.glb" % name, [obj])
