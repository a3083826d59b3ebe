"""The heart of the town: the glass pavilion of Brassmeadow Motors and its sign by the road.

    blender -b -P art/town/dealership.py                     writes showroom.glb and pylon.glb
    blender -b -P art/town/dealership.py -- preview DIR      also draws them
"""
import math
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.realpath(__file__)))
from facade import blossom, quad, wall  # noqa: E402
from kit import Shape, lerp, place  # noqa: E402
from models import write_models  # noqa: E402

WIDE, DEEP, HIGH, FLOOR = 17.0, 8.0, 3.7, .12


def brass_flower(shape, x, y, z, size, detail=0, centre="white"):
    """The dealer's mark: eight round petals. Flat against a wall, facing -y."""
    n, flat = (8, 6)[detail], place((x, y, z), 0, 90)
    for k in range(8):
        a = math.pi * k / 4
        petal = flat @ place((size * .62 * math.cos(a), size * .62 * math.sin(a), 0))
        shape.lathe([(size * .34, 0), (size * .28, size * .11), (0, size * .15)], "brass", n, petal)
    shape.lathe([(size * .30, 0), (size * .26, size * .18), (0, size * .22)], centre, n, flat)


def room(detail):
    """Inside: a light wall with the dealer's green, lamps, a desk, a place of honour for one car."""
    shape, x0, x1 = Shape(), -WIDE / 2 + .3, WIDE / 2 - .3
    back, ground = DEEP - .3, FLOOR + .012
    steps = 6 if not detail else 1
    for k in range(steps):                            # columns hold the soft shade of corners and panels
        a, b = lerp(x0, x1, k / steps), lerp(x0, x1, (k + 1) / steps)
        quad(shape, a, b, FLOOR, HIGH, back, "plaster")
        for y0, y1 in ((.1, DEEP / 2), (DEEP / 2, back)):
            shape.polygon([(a, y0, ground), (b, y0, ground), (b, y1, ground), (a, y1, ground)], "stone", (0, 0, 1))
            shape.polygon([(a, y0, HIGH), (b, y0, HIGH), (b, y1, HIGH), (a, y1, HIGH)], "white", (0, 0, -1))
    for x, n in ((x0, 1), (x1, -1)):
        shape.polygon([(x, .1, FLOOR), (x, back, FLOOR), (x, back, HIGH), (x, .1, HIGH)], "plaster", (n, 0, 0))
    shape.box((WIDE * .18, back - .05, 1.95), (WIDE * .44, .10, 2.75), "green", .03, skip="b")
    brass_flower(shape, WIDE * .18, back - .10, 2.05, .85, detail)
    shape.box((-WIDE * .28, back - .04, 2.1), (WIDE * .26, .08, 1.9), "rose", .03, skip="b")
    if detail:
        return shape.indoors()
    for k, (word, paint) in enumerate((("a good car", "sign"), ("for a fair price", "sign"))):
        shape.text(word, .42, paint, place((-WIDE * .28, back - .09, 2.30 - .50 * k)), 1, "BoldItalic")

    # a round platform with the best car of the day; its top lies 0.30 above the floor of the street
    shape.lathe([(2.65, FLOOR), (2.65, .26), (2.60, .30), (0, .30)], "white", 28, place((WIDE * .18, 3.5, 0)), sharp=(1, 2))
    shape.lathe([(2.66, .16), (2.66, .20)], "brass", 28, place((WIDE * .18, 3.5, 0)))
    # the desk where hands are shaken
    desk = place((-WIDE * .28, 4.6, FLOOR))
    part = Shape()
    part.box((0, 0, .40), (1.9, .70, .74), "wood dark", .02, skip="d")
    part.box((0, 0, .78), (2.1, .86, .05), "wood pale", .015)
    part.box((.45, .05, .98), (.52, .05, .34), "trim", .015)
    part.box((.45, .08, .82), (.20, .16, .03), "trim")
    part.box((-.45, -.10, .81), (.30, .42, .012), "white", turn=10)
    part.lathe([(.07, .80), (.07, .94)], "tomato", 8, place((-.80, .10, 0)))
    for k in range(3):
        blossom(part, (-.80 + .05 * (k - 1), .10 + .03 * (k % 2), 1.02 + .04 * k), .05, "petal yellow")
    for x, y, turn, paint in ((-.5, -.95, 12, "tomato cloth"), (.5, -.95, -12, "tomato cloth"), (0, .95, 180, "navy cloth")):
        seat = Shape()
        seat.box((0, 0, .42), (.56, .54, .14), paint, .04)
        seat.box((0, -.25, .74), (.56, .12, .58), paint, .04)
        for lx in (-.22, .22):
            for ly in (-.2, .2):
                seat.tube([(lx, ly, 0), (lx, ly, .36)], .018, "wood dark", 4)
        part.add(seat, place((x, y, 0), turn))
    shape.add(part, desk)
    for x in (x0 + .55, WIDE * .455):                 # green in the corners
        shape.lathe([(.22, FLOOR), (.28, .55), (.24, .55), (0, .50)], "white", 12, place((x, back - .6, 0)), sharp=(1, 2))
        for k in range(7):
            a, h = 2.4 * k, 1.1 + .12 * (k % 3)
            shape.ball((x + .20 * math.cos(a), back - .6 + .20 * math.sin(a), h), (.20, .20, .34), "leaf", 1, .2, k)
    return shape.indoors()


def showroom(detail):
    """The front is glass from floor to ceiling; cars drive in through the wide leaves on the left."""
    shape, half = Shape(), WIDE / 2
    shape.box((0, DEEP / 2 - .8, FLOOR / 2), (WIDE + .8, DEEP + 2.4, FLOOR), "kerb", .03, skip="d")
    for at, turn, long in (((half, 0, 0), 90, DEEP), ((half, DEEP, 0), 180, WIDE), ((-half, DEEP, 0), -90, DEEP)):
        side = Shape()
        wall(side, 0, long, 0, HIGH + .2, "plaster", columns=[long * k / 4 for k in range(1, 4)])
        side.box((long / 2, -.01, .32), (long + .04, .06, .40), "stone", .02, skip="db")
        shape.add(side, place(at, turn))
    for x in (-half + .15, half - .15):               # the ends of the side walls
        quad(shape, x - .15, x + .15, 0, HIGH, 0, "plaster")
    # the roof: one broad slab that floats on slim posts, with a brass line below its edge
    shape.box((0, DEEP / 2 - .8, HIGH + .34), (WIDE + 1.8, DEEP + 2.8, .58), "white", .16, skip="d")
    shape.box((0, DEEP / 2 - .8, HIGH + .06), (WIDE + 1.86, DEEP + 2.86, .14), "brass", .03)
    shape.polygon([(x * (half + .84), DEEP / 2 - .8 + y * (DEEP / 2 + 1.34), HIGH - .015)
                   for x, y in ((-1, -1), (1, -1), (1, 1), (-1, 1))], "white", (0, 0, -1))
    for x in (-half + .5, half - .5):
        shape.limb((x, -1.75, FLOOR), (x, -1.75, HIGH), .07, .07, "white", 10 if not detail else 5, ends=False)
    # glass
    panes, glass = 8, HIGH - .28
    quad(shape, -half + .3, half - .3, FLOOR, HIGH, .02, "ShopGlass")
    for k in range(panes + 1):
        x = lerp(-half + .3, half - .3, k / panes)
        shape.box((x, 0, (FLOOR + HIGH) / 2), (.08, .14, HIGH - FLOOR), "green", skip="bud")
    shape.box((0, 0, FLOOR + .07), (WIDE - .5, .15, .14), "green", skip="bdlr")
    shape.box((0, 0, glass - .55), (WIDE - .5, .10, .07), "green", skip="blr")
    if not detail:
        for k in (1.94, 2.06):                        # handles of the double door
            x = lerp(-half + .3, half - .3, k / panes)
            shape.tube([(x, -.05, .95), (x, -.12, 1.0), (x, -.12, 1.5), (x, -.05, 1.55)], .018, "brass", 6)
        shape.box((lerp(-half + .3, half - .3, 2 / panes), -.9, FLOOR + .008), (2.2, 1.1, .016), "rubber", skip="d")
        for k in range(5):                            # pendant lamps along the glass
            x = WIDE * ((k + .5) / 5 - .5)
            shape.tube([(x, 1.3, 3.0), (x, 1.3, HIGH)], .010, "trim", 3)
            shape.lathe([(.24, 2.78), (.20, 2.92), (.05, 3.02), (0, 3.02)], "brass", 12, place((x, 1.3, 0)), sharp=(2,))
            shape.ball((x, 1.3, 2.80), (.13, .13, .11), "lamp lit", 1)
        for k in range(4):
            shape.box((WIDE * ((k + .5) / 4 - .5), DEEP * .55, HIGH - .03), (2.4, .18, .05), "ceiling lit", skip="u")
        for x in (-half + 2.2, 0, half - 2.2):        # small lights under the roof's edge
            shape.lathe([(.09, -.02), (.09, 0)], "ceiling lit", 8, place((x, -1.2, HIGH)))
            shape.polygon([(x + .09 * math.cos(k), -1.2 + .09 * math.sin(k), HIGH - .02) for k in range(6)], "ceiling lit",
                          (0, 0, -1))
    shape.add(room(detail))
    # the name, readable from the far end of the street
    board = place((0, -1.75, HIGH + 1.28))
    sign = Shape()
    sign.box((0, 0, 0), (12.6, .20, 1.30), "green", .08)
    for z in (-.56, .56):
        sign.box((0, -.10, z), (12.2, .03, .035), "brass", skip="b")
    sign.text("BRASSMEADOW MOTORS", .95, "sign lit", place((0, -.115, 0)), 2 - detail)
    for x in (-4.5, 0, 4.5):
        sign.box((x, .35, -.55), (.08, .7, .08), "iron")
    shape.add(sign, board)
    return shape


def pylon(detail):
    """USED CARS: read from both directions of the road."""
    shape = Shape()
    for x in (-.6, .6):
        shape.limb((x, 0, 0), (x, 0, 2.3), .06, .06, "iron", 8 if not detail else 4, ends=False)
    shape.box((0, 0, .06), (1.9, .7, .16), "stone", .03, skip="d")
    shape.box((0, 0, 3.72), (2.3, .28, 2.24), "green", .10)
    shape.box((0, 0, 2.32), (2.3, .26, .50), "brass", .08)
    for turn in (0, 180):
        side = Shape()
        brass_flower(side, 0, -.14, 4.30, .42, detail)
        side.text("USED", .56, "sign lit", place((0, -.147, 3.58)), 2 - detail)
        side.text("CARS", .56, "sign lit", place((0, -.147, 3.04)), 2 - detail)
        side.text("bought & sold", .26, "green", place((0, -.137, 2.33)), 2 - detail)
        shape.add(side, place((0, 0, 0), turn))
    return shape


def main():
    write_models("town", [
        ("showroom", [showroom(0), showroom(1)], {"Platform": (WIDE * .18, 3.5, .30), "Light": (0, 2.5, 3.2)}),
        ("pylon", [pylon(0), pylon(1)]),
    ], reach=1.8, turn=20)


if __name__ == "__main__":
    main()
