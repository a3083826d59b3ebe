"""The player's right hand with each of his tools, how it works with them, and both hands with a box.

    blender -b -P art/player/tools.py                     writes assets/models/player/*.glb
    blender -b -P art/player/tools.py -- preview DIR      also draws them

The grip is the origin and its handle stands upright; the forearm comes from behind (+y), below and the right (-x).
"""
import math
import os
import sys

HERE = os.path.dirname(os.path.realpath(__file__))
sys.path[:0] = [HERE, os.path.dirname(HERE), os.path.join(os.path.dirname(HERE), "people"),
                os.path.join(os.path.dirname(HERE), "town")]
from mathutils import Euler, Matrix  # noqa: E402

import clips  # noqa: E402
from arm import holding, pressing  # noqa: E402
from kit import Shape, Vector, place  # noqa: E402
from models import write_models  # noqa: E402


def wrench_alone():
    shape = Shape()
    shape.box((0, 0, .055), (.011, .024, .27), "steel", .004)
    jaw = [(math.cos(math.radians(a)) * .034, .214 + math.sin(math.radians(a)) * .034) for a in range(-238, 59, 18)]
    jaw += [(.0125, .226), (.0125, .207), (0, .199), (-.0125, .207), (-.0125, .226)]
    shape.prism(jaw, .013, "steel", .003, place((.0065, 0, 0), 90))
    ring = [(0, math.cos(math.radians(a)) * .019, -.098 + math.sin(math.radians(a)) * .019) for a in range(0, 361, 30)]
    shape.tube(ring, .0065, "steel", 8)
    return shape


def wrench():
    return holding((.92, .94, .96, 1), .85).add(wrench_alone())


def hammer():
    shape = holding()
    shape.limb((0, 0, -.085), (0, 0, .07), .0165, .0135, "wood", 10)
    shape.limb((0, 0, .07), (0, 0, .235), .0125, .012, "wood pale", 10)
    shape.box((0, .004, .25), (.036, .070, .038), "steel", .005)
    head = place((0, -.028, .25), 0, 90)
    shape.lathe([(.016, 0), (.015, .012), (.022, .020), (.022, .040), (.019, .043), (0, .043)], "steel", 12, head,
                sharp=(2, 3))
    for side in (-1, 1):                              # the claw
        shape.tube([(side * .010, .036, .252), (side * .012, .062, .249), (side * .015, .084, .236)], [.009, .008, .003],
                   "steel", 6)
    return shape


def broom():
    """Short, or nobody would see its brush."""
    shape = holding((.88, .90, .92, .95))
    shape.limb((0, 0, -.60), (0, 0, .30), .0120, .0110, "wood pale", 10)
    shape.box((0, 0, -.62), (.34, .055, .045), "door red", .012)
    for row in (-1, 1):
        for k in range(13):
            x = -.156 + .026 * k
            shape.tube([(x, row * .012, -.64), (x * 1.10, row * .022, -.74)], [.0130, .0160], "brass cloth", 6)
    return shape


def washer():
    """The gun of the pressure washer: a lance, and the hose that leaves the grip."""
    shape = holding((.45, .86, .90, .94), .75)
    shape.box((0, .006, -.005), (.030, .036, .13), "trim", .009)
    shape.box((0, -.035, .085), (.042, .165, .056), "door brass", .014)
    shape.box((0, -.125, .083), (.034, .050, .042), "trim", .010)
    shape.tube([(0, -.024, .055), (0, -.036, .022), (0, -.030, -.018)], .005, "trim", 6)
    lance = [(0, -.14, .083), (0, -.42, .083), (0, -.56, .070)]
    shape.tube(lance, [.0095, .0095, .0095], "steel", 10)
    shape.lathe([(.012, 0), (.017, .008), (.017, .045), (.010, .055), (0, .052)], "tomato", 10,
                place((0, -.548, .071), 0, 95), sharp=(1, 2, 3))
    shape.lathe([(.013, 0), (.015, .004), (.015, .05), (.013, .054)], "trim", 10, place((0, -.17, .083), 0, 90))
    shape.tube([(0, .006, -.065), (.004, .010, -.12), (.03, .05, -.22), (.08, .14, -.36), (.12, .30, -.55)], .0105,
               "rubber", 8)
    return shape


def washer_body():
    """What the hose comes from: a motor on two wheels, with a handle to pull it by."""
    shape, side = Shape(), place(turn=90, lean=90)
    shape.box((0, 0, .10), (.34, .42, .05), "trim", .02)
    shape.box((0, -.02, .27), (.30, .32, .30), "door brass", .06, (.86, .84))
    shape.box((0, -.02, .435), (.21, .21, .07), "trim", .025)
    shape.lathe([(.045, 0), (.045, .02), (.036, .026), (0, .026)], "white cloth", 14, place((0, -.175, .30), 0, 90), sharp=(1, 2))
    shape.box((.012, -.2025, .31), (.006, .002, .030), "tomato", 0)
    for k in range(4):
        shape.box((0, -.178 + .003 * k, .195 - .022 * k), (.16, .012, .008), "trim", .002)
    for x in (-1, 1):
        wheel = [(.035, -.028), (.085, -.028), (.105, -.016), (.105, .016), (.085, .028), (.035, .028)]
        shape.lathe(wheel, "tyre", 18, place((x * .20, .14, .105)) @ side, sharp=(1, 4))
        shape.lathe([(.06, x * .028), (.05, x * .036), (0, x * .036)], "rim", 14, place((x * .20, .14, .105)) @ side)
        shape.box((x * .12, -.17, .045), (.05, .05, .09), "rubber", .012)
        shape.tube([(x * .15, .19, .10), (x * .15, .21, .62), (x * .13, .25, .86)], .012, "steel", 8)
    shape.tube([(-.13, .25, .86), (.13, .25, .86)], .017, "rubber", 10)
    for ring in range(3):                             # the hose, wound round its hook
        points = [(math.cos(math.radians(a)) * .115, .235 + .020 * ring, .52 + math.sin(math.radians(a)) * .135) for a in range(0, 361, 24)]
        shape.tube(points, .0115, "rubber", 6)
    shape.box((0, .235, .645), (.30, .05, .03), "steel", .008)
    shape.tube([(.10, -.17, .16), (.15, -.28, .10), (.22, -.38, .018), (.36, -.44, .013), (.46, -.36, .013)], .0115, "rubber", 8)
    return shape


def polisher():
    """It is held far out, so its sleeve is long."""
    shape, back = holding((.78, .80, .82, .86), .70), Vector((-.11, .36, -.13)).normalized()
    shape.tube([back * .70, back * .84, back * 2.4], [.044, .0600, .062], "green cloth", 14)
    shape.limb((0, 0, -.055), (0, 0, .062), .019, .019, "trim", 10)
    shape.tube([(0, 0, .060), (0, -.016, .088), (0, -.05, .100), (0, -.10, .100)], [.019, .022, .028, .036], "door brass", 12)
    shape.tube([(0, 0, -.055), (0, -.02, -.078), (0, -.06, -.083)], [.017, .015, .014], "trim", 10)
    head = place((0, -.15, .045))
    shape.lathe([(0, .105), (.030, .102), (.047, .085), (.050, .03), (.040, .012), (.022, .004)], "door brass", 16, head)
    shape.lathe([(.030, .004), (.030, -.018)], "steel", 12, head)
    shape.lathe([(.030, -.016), (.082, -.020), (.085, -.030)], "trim", 20, head, sharp=(1,))
    shape.lathe([(.086, -.028), (.094, -.036), (.094, -.052), (.084, -.062), (0, -.062)], "petal white", 20, head)
    return shape


def carrying():
    """Both hands at the sides of a box 0.2 wide, which stands on the origin."""
    right = Shape().add(pressing(), place((-.106, .02, .118), 0, 32))
    return Shape().add(right).add(right, Matrix.Scale(-1, 4, (1, 0, 0)))


# What each stroke turns about, and its angles.  It ends where it began, so that the next one follows without a jump.
ELBOW, BOLT = (-.11, .36, -.13), (0, 0, .214)
STROKES = {
    "Repair": (BOLT, [(0, (0, 0, 0)), (.32, (0, 34, 0)), (.44, (0, 35, 0)), (.78, (0, 0, 0)), (.86, (0, 0, 0))]),
    "Build": (ELBOW, [(0, (0, 0, 0)), (.22, (-24, 0, 0)), (.32, (19, 0, 0)), (.39, (14, 0, 0)), (.75, (0, 0, 0))]),
    # Two blows, at 0.57 and 1.13 seconds.
    "Knock": (ELBOW, [(0, (0, 0, 0)), (.40, (-30, 0, 0)), (.57, (6, 0, 0)), (.64, (2, 0, 0)), (.96, (-30, 0, 0)),
                      (1.13, (6, 0, 0)), (1.20, (2, 0, 0)), (1.55, (0, 0, 0))]),
    "Clean": (ELBOW, [(0, (0, 0, 0)), (.28, (4, 0, 15)), (.70, (-3, 0, -17)), (1.0, (0, 0, 0))]),
}
BOB = [(0, (0, 0, 0)), (.12, (.006, 0, -.012)), (.25, (0, 0, 0)), (.37, (-.006, 0, -.012)), (.5, (0, 0, 0))]


def stroke(pivot, points):
    times, turns = clips.smooth(points)
    pivot = Vector(pivot)
    return times, [pivot - Euler([math.radians(a) for a in turn]).to_matrix() @ pivot for turn in turns], turns


if __name__ == "__main__":
    write_models("player", [("wrench", [wrench()]), ("hammer", [hammer()]), ("broom", [broom()]),
                            ("washer", [washer()]), ("polisher", [polisher()]),
                            ("carrying", [carrying()])], reach=.12, ground=False, turn=200, above=15)
    write_models("player", [("washer_body", [washer_body()])], reach=.5, turn=200, above=15)
    swings = {name: {"Swing": stroke(*keys)} for name, keys in STROKES.items()}
    clips.write("player/strokes.glb", {"Bob": {"Swing": (*clips.smooth(BOB), None)}, **swings})
