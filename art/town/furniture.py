"""What stands about in the street: lamps, benches, signs, fences, and whatever somebody left there.

    blender -b -P art/town/furniture.py                     writes assets/models/town/*.glb
    blender -b -P art/town/furniture.py -- preview DIR      also draws them
"""
import math
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.realpath(__file__)))
from facade import STREET, disc, frame, quad  # noqa: E402
from kit import Shape, Vector, lerp, place  # noqa: E402
from models import write_models  # noqa: E402


def street_lamp(detail):
    """4.85 m; its arm reaches over the road, towards -y."""
    if detail == 2:
        shape = Shape().tube([(0, 0, 0), (0, 0, 4.6), (0, -.75, 4.9)], .05, "iron", 3)
        return shape.ball((0, -.75, 4.66), (.26, .26, .16), "lamp lit", 0)
    shape, n = Shape(), (10, 5)[detail]
    shape.lathe([(.13, 0), (.13, .10), (.085, .16), (.075, .42), (.05, .50)], "iron", n, sharp=(1,))
    shape.tube([(0, 0, .45), (0, 0, 4.5)], [.05, .04], "iron", n - 2 if detail == 0 else 4)
    arm = [(0, 0, 4.5), (0, -.04, 4.72), (0, -.16, 4.86), (0, -.34, 4.91), (0, -.75, 4.91)]
    shape.tube(arm[::1 if not detail else 2], .032, "iron", 6 if not detail else 3)
    head = place((0, -.75, 4.62))
    shape.lathe([(.31, .02), (.30, .06), (.10, .22), (.035, .30), (0, .32)], "iron", n + 2, head, sharp=(1,))
    shape.lathe([(0, -.17), (.12, -.14), (.19, -.06), (.21, .03)], "lamp lit", n + 2, head)
    if not detail:
        shape.lathe([(.22, .04), (.31, .02)], "iron", 12, head)
        shape.tube([(0, 0, 4.15), (0, -.20, 4.52), (0, -.42, 4.89)], .014, "iron", 4)
        for z in (.62, 3.9):
            shape.lathe([(.052, z), (.07, z + .03), (.052, z + .06)], "iron", 8)
    return shape


def bench(detail):
    shape = Shape()
    soft = 0 if detail else .014
    for k in range(3):
        shape.box((0, -.17 + .15 * k, .45), (1.7, .125, .045), "wood", soft)
    for k in range(2):
        board = Shape().box((0, 0, 0), (1.7, .035, .13), "wood", soft)
        shape.add(board, place((0, .255 + .045 * k, .64 + .17 * k), 0, -14))
    for x in (-.68, .68):
        for y, z in ((-.17, .44), (.20, .44)):
            shape.box((x, y, z / 2), (.05, .05, z), "iron", skip="ud")
        shape.box((x, .01, .41), (.05, .44, .04), "iron")
        shape.tube([(x, .20, .42), (x, .30, .92)], .024, "iron", 4)
        if not detail:                                # arm rests
            shape.tube([(x, -.18, .44), (x, -.19, .64), (x, -.10, .68), (x, .24, .67)], .020, "iron", 5)
    return shape


def litter_bin(detail):
    shape, n = Shape(), (14, 7)[detail]
    shape.lathe([(.20, .05), (.23, .10), (.25, .78), (.265, .78), (.265, .84), (.20, .84), (.19, .60), (0, .60)],
                "green", n, sharp=(1, 2, 3, 4, 5, 6))
    shape.lathe([(.17, 0), (.17, .06)], "iron", n)
    if not detail:
        for z in (.20, .68):
            shape.lathe([(.236 + .028 * z, z), (.245 + .028 * z, z + .015), (.238 + .028 * z, z + .03)], "brass", n)
    return shape


def post_box(detail):
    shape, n = Shape(), (16, 8)[detail]
    shape.lathe([(.25, 0), (.25, .16), (.225, .18), (.225, 1.22), (.275, 1.26), (.275, 1.33), (.20, 1.42), (0, 1.46)],
                "tomato", n, sharp=(1, 2, 3, 4, 5))
    shape.lathe([(.252, 0), (.252, .10)], "trim", n)
    shape.box((0, -.225, 1.10), (.26, .05, .05), "trim")
    shape.box((0, -.228, 1.14), (.30, .06, .03), "tomato")
    if not detail:
        quad(shape, -.09, .09, .78, .98, -.232, "sign")
        shape.text("POST", .075, "tomato", place((0, -.236, .93)), 1)
        for k in range(3):
            quad(shape, -.06, .06, .80 + .028 * k, .806 + .028 * k, -.236, "trim")
    return shape


def bus_stop(detail):
    """A shelter for three, and the pole with the sign; the road lies at -y."""
    shape = Shape()
    wide, deep, high = 3.2, 1.35, 2.35
    for x in (-wide / 2 + .08, wide / 2 - .08):
        for y in (.06, deep - .08):
            shape.box((x, y, high / 2), (.08, .08, high), "green", skip="ud")
        shape.box((x, deep / 2, .30), (.05, deep - .1, .06), "green")
    shape.box((0, deep / 2 - .12, high + .07), (wide + .3, deep + .45, .14), "green", .04)
    shape.box((0, deep / 2 - .12, high - .02), (wide + .1, deep + .25, .05), "white", skip="u")
    if not detail:
        shape.box((0, .5, high - .06), (1.6, .10, .04), "ceiling lit", skip="u")
    for k in range(3):
        x0, x1 = lerp(-wide / 2 + .12, wide / 2 - .12, k / 3), lerp(-wide / 2 + .12, wide / 2 - .12, (k + 1) / 3)
        quad(shape, x0 + .02, x1 - .02, .32, high - .1, deep - .08, "ShopGlass")
        if k:
            shape.box((x0, deep - .08, high / 2), (.05, .06, high), "green", skip="ud")
    shape.box((0, deep - .08, .29), (wide - .2, .06, .06), "green")
    shape.box((0, deep - .40, .46), (wide * .62, .36, .05), "wood", .012)
    for x in (-.7, .7):
        shape.box((x, deep - .38, .22), (.05, .28, .44), "iron", skip="ud")
    if not detail:                                    # timetable
        shape.box((-wide / 2 + .30, deep - .14, 1.45), (.34, .03, .52), "sign", .008)
        for k in range(6):
            quad(shape, -wide / 2 + .18, -wide / 2 + .42 - .05 * (k % 2), 1.27 + .06 * k, 1.285 + .06 * k, deep - .158, "navy cloth")
    shape.limb((wide / 2 + .45, .02, 0), (wide / 2 + .45, .02, 2.7), .035, .035, "iron", 7)
    sign = Shape()
    sign.box((0, 0, 0), (.05, .62, .62), "door navy", .02)
    for way in (1, -1):
        side = Shape()
        if not detail:
            bus(side)
        side.text("BUS", .15, "sign lit", place((0, -.006, -.21)), 1)
        sign.add(side, place((way * .026, 0, 0), 90 * way))
    shape.add(sign, place((wide / 2 + .45, -.30, 2.48)))
    return shape


def bus(shape):
    quad(shape, -.20, .20, -.06, .22, -.006, "sign")
    quad(shape, -.17, .17, .06, .17, -.010, "door navy")
    for x in (-.12, .12):
        disc(shape, x, -.07, .09, .09, "sign", -.008, 8)


def a_board(detail):
    """The pavement's own salesman."""
    shape = Shape()
    for turn in (0, 180):
        leaf = Shape()
        leaf.box((0, 0, .52), (.70, .045, 1.04), "green", .02)
        leaf.box((0, -.02, .55), (.58, .03, .86), "sign", .01, skip="b")
        for k, (word, paint) in enumerate((("WE BUY", "green"), ("YOUR", "petal red"), ("CAR", "green"))):
            leaf.text(word, (.145, .20, .20)[k], paint, place((0, -.039, .83 - .25 * k)), 2 - detail)
        shape.add(leaf, place((0, 0, 0), turn) @ place((0, -.24, 0), 0, -12))
    for x in (-.33, .33):
        shape.box((x, 0, .30), (.015, .34, .02), "iron")
    return shape


def billboard(detail):
    """Four metres wide, seen from a moving car. Below, the game writes who rents it."""
    shape, wide, high, foot = Shape(), 4.2, 2.1, 1.3
    for x in (-1.5, 1.5):
        shape.box((x, .10, (foot + high) / 2), (.14, .14, foot + high), "iron", skip="d")
    shape.box((0, 0, foot + high / 2), (wide, .12, high), "green", .04)
    frame(shape, 0, foot + .06, wide - .12, high - .12, .05, -.066, .006, "brass")
    shape.text("WE BUY YOUR CAR", .44, "sign lit", place((0, -.07, foot + 1.42)), 2 - detail)
    shape.text("today", .36, "petal yellow", place((-.45, -.07, foot + .92)), 2 - detail, "BoldItalic")
    for k in range(8):
        a = math.pi * k / 4
        disc(shape, .75 + .13 * math.cos(a), foot + .93 + .13 * math.sin(a), .14, .14, "petal yellow", -.068, 7)
    disc(shape, .75, foot + .93, .14, .14, "petal white", -.074, 8)
    if not detail:
        for x in (-1.2, 0, 1.2):                      # lamps over the top edge
            shape.tube([(x, 0, foot + high), (x, -.25, foot + high + .22), (x, -.5, foot + high + .16)], .018, "iron", 4)
            shape.box((x, -.55, foot + high + .13), (.30, .14, .07), "iron", .02)
            quad(shape, x - .12, x + .12, foot + high + .07, foot + high + .09, -.60, "lamp lit")
    return shape


def picket_fence(long):
    def at(detail):
        shape, count = Shape(), round(long / .16)
        for z in (.28, .70):
            shape.box((0, .02, z), (long, .03, .07), "white")
        for k in range(count):
            x = long * ((k + .5) / count - .5)
            if detail:                                # flat pales, seen from the street and from the garden
                pale = [(x - .045, -.02, .08), (x + .045, -.02, .08), (x + .045, -.02, .9), (x - .045, -.02, .9)]
                shape.polygon(pale, "white", (0, -1, 0))
                shape.polygon(pale, "white", (0, 1, 0))
                continue
            shape.prism([(-.045, .08), (.045, .08), (.045, .86), (0, .94), (-.045, .86)], .02, "white",
                        matrix=place((x, -.02, 0)))
        return shape
    return [at(0), at(1)]


def railing(long):
    def at(detail):
        shape, count = Shape(), round(long / .125)
        for z in (.14, .92):
            shape.box((0, 0, z), (long, .035, .035), "iron")
        for x in (-long / 2, long / 2):
            shape.box((x, 0, .52), (.05, .05, 1.04), "iron", skip="d")
            shape.ball((x, 0, 1.07), .045, "brass", 1 - detail)
        for k in range(1, count) if not detail else range(2, count, 2):
            shape.tube([(long * (k / count - .5), 0, .14), (long * (k / count - .5), 0, .92)], .010, "iron", 3)
        return shape
    return [at(0), at(1)]


def bunting(long, sag=.55):
    """Pennants by day, bulbs at night; it hangs between (-long/2, 0, 0) and (long/2, 0, 0)."""
    count = round(long / .42)

    def line(t):
        return Vector((long * (t - .5), 0, -sag * 4 * t * (1 - t)))

    def at(detail):
        shape = Shape()
        steps = count if not detail else 8
        shape.tube([line(k / steps) for k in range(steps + 1)], .009, "trim", 3)
        for k in range(count):
            p, q = line((k + .10) / count), line((k + .90) / count)
            tip = (p + q) / 2 - Vector((0, 0, .34))
            paint = ("tomato cloth", "white cloth", "brass cloth", "sea cloth")[k % 4]
            for n in (-1, 1):                         # pointed ends move most in the wind
                ids = [shape.vertex(v, (0, n, 0), sway=s) for v, s in ((p, 0), (q, 0), (tip, .5))]
                shape.facing(ids, paint)
            if k % 3 == 0:
                shape.ball(line(k / count) - Vector((0, 0, .06)), (.045, .045, .06), "bulb lit", 1 - detail)
        return shape
    return [at(0), at(1)]


def flag_pole(detail):
    """Holds bunting at 5.4 m."""
    shape = Shape()
    shape.lathe([(.12, 0), (.12, .05), (.06, .12)], "white", 8, sharp=(1,))
    shape.tube([(0, 0, .1), (0, 0, 5.45)], [.05, .038], "white", 8 if not detail else 4)
    shape.ball((0, 0, 5.50), .075, "brass", 2 - detail)
    return shape


def bucket(detail):
    """Suds and a sponge: somebody is about to wash a car."""
    shape, n = Shape(), (16, 8)[detail]
    shape.lathe([(.125, 0), (.165, .27), (.175, .27), (.178, .30), (.158, .30), (.150, .24)], "sky", n, sharp=(1, 2, 3, 4))
    for x, y, r, k in ((0, 0, .145, 0), (.06, .05, .07, 2), (-.07, .02, .06, 3), (.01, -.07, .06, 4)):
        shape.ball((x, y, .27 + (.03 if k else 0)), (r, r, .07), "white", 2 - detail, .22, k)
    shape.tube([(-.17, 0, .28), (-.185, -.06, .22), (-.12, -.165, .13), (0, -.20, .10), (.12, -.165, .13), (.185, -.06, .22),
                (.17, 0, .28)], .007, "steel", 4 - detail)
    shape.box((.34, -.14, .045), (.20, .13, .085), "petal yellow", .025, turn=28)
    shape.ball((.33, -.12, .09), (.05, .035, .02), "white", 1, .2)
    return shape


def foundation():
    """A square metre of cellar wall, for houses on a slope; the build stretches it."""
    return Shape().box((0, 0, -.92), (1, 1, 2.0), "stone", skip="d")


def main():
    def levels(build):
        return [build(0), build(1)]
    write_models("town", [
        ("street_lamp", [street_lamp(detail) for detail in range(3)], {"Light": (0, -.75, 4.42)}), ("bench", levels(bench)),
        ("litter_bin", levels(litter_bin)), ("post_box", levels(post_box)), ("bus_stop", levels(bus_stop)),
        ("a_board", levels(a_board)), ("billboard", levels(billboard)), ("picket_fence", picket_fence(2.4)),
        ("railing", railing(2.5)), ("flag_pole", levels(flag_pole)), ("bucket", levels(bucket)),
        ("foundation", [foundation()]),
    ], reach=.6)
    write_models("town", [("bunting_20m", bunting(20)), ("bunting_10m", bunting(10, .32))], ground=False, floor=None)


if __name__ == "__main__":
    main()
