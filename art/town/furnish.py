"""What Greta sells for the showroom: furniture that stands, and pictures that hang.

    blender -b -P art/town/furnish.py                       writes assets/models/furnish/*.glb
    blender -b -P art/town/furnish.py -- preview DIR        also draws them

Standing pieces have their middle at the origin; hanging ones have their back there.
"""
import math
import os
import random
import sys

sys.path.insert(0, os.path.dirname(os.path.realpath(__file__)))
from facade import disc, quad  # noqa: E402
from kit import Shape, place  # noqa: E402
from models import write_models  # noqa: E402
import rooms  # noqa: E402


def centred(shape, deep):
    """For a piece that was made to stand against a wall."""
    return Shape().add(shape, place((0, -deep / 2, 0)))


def armchair():
    shape = Shape()
    shape.box((0, 0, .24), (.92, .80, .22), "brass cloth", .04)
    shape.box((0, -.05, .42), (.60, .64, .16), "brass cloth", .05)
    shape.box((0, .27, .70), (.62, .20, .50), "brass cloth", .07)
    for x in (-1, 1):
        shape.box((x * .385, 0, .42), (.17, .80, .40), "brass cloth", .06)
        for y in (-.30, .30):
            shape.tube([(x * .36, y, .15), (x * .40, y * 1.1, 0)], .022, "wood dark", 5)
    return shape


def low_table():
    """Round, with a magazine and a cup on it."""
    shape = Shape()
    shape.lathe([(.42, .38), (.44, .39), (.44, .415), (.42, .425), (0, .425)], "wood pale", 22, sharp=(4,))
    shape.lathe([(0, .38), (.42, .38)], "wood", 22)
    for k in range(3):
        a = 2 * math.pi * k / 3 + .5
        shape.tube([(.20 * math.cos(a), .20 * math.sin(a), .38), (.36 * math.cos(a), .36 * math.sin(a), 0)], .02, "wood dark", 6)
    shape.box((-.10, .02, .432), (.24, .31, .012), "sky", turn=18)
    shape.box((-.08, .04, .443), (.22, .29, .010), "tomato", turn=-4)
    shape.lathe([(.036, .425), (.044, .50), (.036, .50), (0, .45)], "white", 10, place((.20, -.12, 0)), sharp=(1, 2))
    return shape


def sofa(long=1.95, paint="tomato cloth"):
    shape = Shape()
    shape.box((0, 0, .25), (long, .86, .20), paint, .05)
    shape.box((0, .33, .56), (long - .30, .20, .62), paint, .08)
    for x in (-1, 1):
        shape.box((x * .41, -.06, .42), (.80, .68, .17), paint, .06)
        shape.box((x * .41, .20, .68), (.76, .20, .40), paint, .08)
        shape.box((x * (long / 2 - .10), 0, .42), (.20, .86, .42), paint, .07)
        for y in (-.33, .33):
            shape.tube([(x * (long / 2 - .16), y, .16), (x * (long / 2 - .12), y * 1.08, 0)], .024, "wood dark", 5)
    shape.add(Shape().box((0, 0, 0), (.40, .14, .38), "cream cloth", .06), place((-.60, .04, .66), 18, -16))
    return shape


def wheel(paint):
    """Its middle at the origin, its rim towards -y."""
    shape, turned = Shape(), place(lean=90)
    shape.lathe([(.20, -.10), (.29, -.10), (.32, -.07), (.32, .07), (.29, .10), (.20, .10)], "tyre", 22, turned, sharp=(5,))
    shape.lathe([(.20, -.10), (.206, .10), (.19, .075), (.175, .025), (0, .025)], "rim", 22, turned, sharp=(1, 2, 3))
    for k in range(5):
        a = 2 * math.pi * k / 5 + math.pi / 2
        disc(shape, .115 * math.cos(a), .115 * math.sin(a), .072, .072, "trim", -.028, 12)
    shape.lathe([(.045, .02), (.040, .045), (0, .05)], paint, 12, turned, sharp=(1,))
    return shape


def tyre_rack():
    """Four wheels on a stand, rims to the front."""
    shape = Shape()
    for x in (-.69, .69):
        shape.tube([(x, .16, .02), (x, .16, 1.40)], .022, "door red", 6)
        shape.tube([(x, -.18, .02), (x, .20, .02)], .022, "door red", 6)
    for z, paint in ((.40, "tomato"), (1.08, "brass")):
        for y in (-.07, .07):
            shape.tube([(-.69, y, z - .325), (.69, y, z - .325)], .014, "door red", 5)
        for x in (-.69, .69):
            shape.tube([(x, -.08, z - .325), (x, .16, z - .325)], .014, "door red", 5)
        for x in (-.335, .335):
            shape.add(wheel(paint), place((x, 0, z)))
    return shape


def fridge(wide=1.1, high=1.9):
    """Cold drinks behind glass."""
    shape = Shape()
    shape.box((0, .29, high / 2), (wide, .05, high), "white", skip="d")
    for x in (-1, 1):
        shape.box((x * (wide / 2 - .025), 0, (high - .26) / 2), (.05, .56, high - .26), "white", skip="d")
    shape.box((0, .0, high - .13), (wide + .02, .62, .26), "door red", .03)
    shape.text("COLD DRINKS", .115, "sign", place((0, -.318, high - .13)), 1)
    shape.box((0, 0, .08), (wide - .08, .56, .16), "white", .01, skip="d")
    for row in range(5):
        z = .17 + (high - .48) * row / 5
        shape.box((0, .02, z), (wide - .1, .46, .015), "steel")
        for k in range(9):
            x = -wide / 2 + .135 + .104 * k
            paint = ("apple green", "orange", "tomato", "sky", "petal yellow")[(row + k // 3) % 5]
            shape.lathe([(.036, z + .01), (.036, z + .17), (.014, z + .22), (.014, z + .25), (0, z + .25)], paint, 7,
                        place((x, -.10, 0)), sharp=(1,))
    shape.box((0, -.18, high - .28), (wide - .14, .03, .03), "tube light")
    quad(shape, -wide / 2 + .05, wide / 2 - .05, .17, high - .27, -.25, "ShopGlass")
    shape.box((wide / 2 - .09, -.275, .95), (.03, .04, .5), "chrome", .01)
    return shape


def coffee_bar():
    shape = Shape()
    shape.box((0, 0, .46), (1.5, .50, .84), "door sea", .015, skip="d")
    shape.box((0, .01, .03), (1.44, .44, .06), "trim", skip="d")
    for k in range(3):
        shape.box(((k - 1) * .48, -.255, .47), (.42, .02, .66), "sign", .012, skip="b")
    shape.box((0, 0, .90), (1.58, .60, .05), "wood pale", .015)
    shape.box((-.42, .06, 1.10), (.40, .34, .34), "door red", .05)
    shape.box((-.42, -.10, .965), (.30, .16, .03), "chrome", .01)
    shape.box((-.42, -.13, 1.16), (.24, .06, .06), "chrome", .015)
    for k in range(5):
        shape.lathe([(.030, 0), (.040, .085), (.032, .085), (0, .02)], "white", 12,
                    place((.02 + .10 * k, .06 + .09 * (k % 2), .925)), sharp=(1, 2))
    shape.lathe([(.07, 0), (.085, .16), (.05, .19), (0, .20)], "petal yellow", 14, place((.60, .02, .925)), sharp=(1,))
    return shape


def rug():
    shape = Shape()
    for size, paint, z in ((1.20, "cream cloth", .012), (1.08, "tomato cloth", .016), (.80, "cream cloth", .018),
                           (.72, "sea cloth", .020)):
        shape.lathe([(size, 0), (size, z), (0, z)], paint, 32, sharp=(1,))
    for k in range(8):
        a = math.pi * k / 4
        shape.lathe([(.17, .023), (0, .024)], "cream cloth", 10, place((.30 * math.cos(a), .30 * math.sin(a), 0)))
    shape.lathe([(.18, .026), (0, .027)], "brass cloth", 12)
    return shape


def neon_flower():
    """Burns day and night."""
    shape = Shape()
    shape.box((0, -.012, 0), (.86, .024, .86), "trim", .03, skip="b")
    for k in range(8):
        a = math.pi * k / 4
        middle = .205 * math.cos(a), .205 * math.sin(a)
        ring = [(middle[0] + .088 * math.cos(a + 2 * math.pi * j / 10), -.055, middle[1] + .088 * math.sin(a + 2 * math.pi * j / 10))
                for j in range(11)]
        shape.tube(ring, .011, "neon rose", 5)
    shape.tube([(.09 * math.cos(2 * math.pi * j / 12), -.055, .09 * math.sin(2 * math.pi * j / 12)) for j in range(13)],
               .012, "neon brass", 5)
    shape.tube([(.36 * math.cos(2 * math.pi * j / 28), -.05, .36 * math.sin(2 * math.pi * j / 28)) for j in range(29)],
               .010, "neon sea", 5)
    return shape


def licence_plates():
    """Three plates from places that nobody here has seen."""
    shape = Shape()
    for z, turn, words, paint, ground in ((.20, -4, "BM 17 TOWN", "door navy", "sign"), (0, 3, "SUN 204", "tomato", "petal yellow"),
                                          (-.20, -2, "HILLS 88", "sign", "green")):
        plate = Shape()
        plate.box((0, -.008, 0), (.62, .016, .16), ground, .012, skip="b")
        plate.text(words, .105, paint, place((0, -.018, 0)), 1)
        shape.add(plate, place((0, 0, z)) @ tilt(turn))
    return shape


def tilt(degrees):
    """In the plane of the wall."""
    from mathutils import Matrix
    return Matrix.Rotation(math.radians(degrees), 4, "Y")


WIDE, HIGH = .84, 1.14                                # of posters


def framed(ground):
    shape = Shape()
    shape.box((0, -.012, 0), (WIDE, .024, HIGH), "wood dark", .006, skip="b")
    quad(shape, -WIDE / 2 + .035, WIDE / 2 - .035, -HIGH / 2 + .035, HIGH / 2 - .035, -.026, ground)
    return shape


def painted(shape, points, paint, layer):
    """One flat form of the picture: x and z are -1 to 1 within the frame."""
    x, z = WIDE / 2 - .035, HIGH / 2 - .035
    shape.polygon([(a * x, -.026 - .002 * layer, b * z) for a, b in points], paint, (0, -1, 0))


def curve(low, high, waves, start=0.0):
    """The ground below a line of hills."""
    line = [(k / 8 - 1, low + (high - low) * (.5 + .5 * math.sin(start + waves * math.pi * (k / 8 - 1)))) for k in range(17)]
    return [(-1, -1), (1, -1)] + line[::-1]


def road_poster():
    """A red car on its way to the sun."""
    shape = framed("door sea")
    disc(shape, .10, .20, .40, .40, "petal yellow", -.028, 28)
    painted(shape, curve(-.05, .12, 1.1, .6), "leaf dark", 2)
    painted(shape, curve(-.30, -.12, 1.3, 2.4), "leaf light", 3)
    painted(shape, [(-1, -.78), (1, -.78), (1, -.42), (-1, -.42)], "slate", 4)
    for k in range(4):
        painted(shape, [(-.95 + .52 * k, -.62), (-.65 + .52 * k, -.62), (-.65 + .52 * k, -.59), (-.95 + .52 * k, -.59)], "sign", 5)
    painted(shape, [(-.66, -.50), (.66, -.50), (.68, -.36), (.40, -.30), (.20, -.15), (-.28, -.15), (-.46, -.30), (-.68, -.34)], "tomato", 6)
    painted(shape, [(-.36, -.30), (-.02, -.30), (-.02, -.19), (-.25, -.19)], "petal white", 7)
    painted(shape, [(.04, -.30), (.30, -.30), (.17, -.19), (.04, -.19)], "petal white", 7)
    for x in (-.155, .155):
        disc(shape, x, -.268, .125, .125, "trim", -.042, 20)
        disc(shape, x, -.268, .06, .06, "sign", -.044, 14)
    shape.text("DRIVE HOME", .105, "sign", place((0, -.036, -.475)), 1)
    return shape


def hills_poster():
    shape = framed("sky")
    disc(shape, -.16, .26, .24, .24, "petal white", -.028, 26)
    painted(shape, curve(.0, .30, 1.0, .2), "door sky", 2)
    painted(shape, curve(-.28, .02, 1.2, 2.0), "leaf dark", 3)
    painted(shape, curve(-.58, -.30, .9, .4), "leaf", 4)
    painted(shape, curve(-.86, -.62, 1.4, 3.0), "leaf light", 5)
    for x, z, size in ((.16, -.10, .09), (.22, -.13, .07), (-.22, -.20, .10)):
        disc(shape, x, z, size, size * 1.5, "leaf gold", -.037, 12)
    shape.text("BRASSMEADOW", .095, "sign", place((0, -.040, -.475)), 1)
    return shape


def flower_poster():
    """The dealer's mark."""
    shape = framed("door navy")
    disc(shape, 0, .06, .62, .62, "door sea", -.028, 32)
    for k in range(5):
        a = 2 * math.pi * k / 5 + math.pi / 2
        disc(shape, .135 * math.cos(a), .06 + .135 * math.sin(a), .20, .20, "petal yellow", -.030 - .0005 * k, 20)
    disc(shape, 0, .06, .13, .13, "sign", -.035, 20)
    shape.text("SINCE TODAY", .095, "petal yellow", place((0, -.030, -.43)), 1)
    return shape


def clock():
    shape = rooms.clock(.46)
    for k in range(12):
        a = math.pi * k / 6
        disc(shape, .165 * math.sin(a), .165 * math.cos(a), .022, .022, "tomato" if k % 3 == 0 else "trim", -.049, 8)
    return shape


def sale_sign():
    shape = Shape()
    shape.box((0, -.014, 0), (1.5, .028, .52), "green", .02, skip="b")
    for z in (-.225, .225):
        quad(shape, -.70, .70, z - .006, z + .006, -.031, "brass")
    shape.text("a good car", .17, "sign", place((0, -.032, .095)), 2, "BoldItalic")
    shape.text("for a fair price", .15, "petal yellow", place((0, -.032, -.10)), 2, "BoldItalic")
    return shape


def main():
    pick = random.Random("what Greta sells")
    standing = {
        "sofa": sofa(), "armchair": armchair(), "floor_lamp": rooms.floor_lamp("brass"),
        "plant": rooms.pot_plant(1.35, "white"), "low_table": low_table(), "rug": rug(),
        "shelf": centred(rooms.shelf(1.2, 1.7, "wood pale", pick), .34), "coffee_bar": coffee_bar(),
        "fridge": fridge(), "tyre_rack": tyre_rack(),
    }
    write_models("furnish", [(name, [shape]) for name, shape in standing.items()], reach=.7)
    hanging = {
        "road_poster": road_poster(), "hills_poster": hills_poster(),
        "flower_poster": flower_poster(), "clock": clock(),
        "plates": licence_plates(), "slogan": sale_sign(), "neon_flower": neon_flower(),
    }
    write_models("furnish", [(name, [shape]) for name, shape in hanging.items()], ground=False, floor=None)


if __name__ == "__main__":
    main()
