"""What the shops of High Street show in their windows and on their hanging signs; shops.py builds the houses around it.

A display fills the window from x0 to x1: its floor lies at SILL, its back wall at ROOM.
"""
import math
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.realpath(__file__)))
from facade import STREET, disc, quad  # noqa: E402
from kit import Matrix, lerp, place  # noqa: E402

HIGH, SILL, HEAD, ROOM = 3.3, .55, 2.55, 1.1          # shop floor, foot and top of the glass, depth of the room
CLOTHS = ("tomato cloth", "navy cloth", "sea cloth", "brass cloth", "plum cloth", "moss cloth", "sky cloth")


def shelf(shape, x0, x1, z, y=.75):
    shape.box(((x0 + x1) / 2, y, z), (x1 - x0, .34, .04), "wood", skip="b")


def spread(x0, x1, step):
    """The middles of as many things as fit side by side."""
    count = max(1, round((x1 - x0) / step))
    return [lerp(x0, x1, (k + .5) / count) for k in range(count)]


# --- what is for sale --------------------------------------------------------------------------

def toys(shape, x0, x1, pick):
    """Bears on the shelf, towers of blocks and balls below it."""
    shelf(shape, x0, x1, 1.35)
    for x in spread(x0, x1, .5):
        fur = pick.choice(("bread", "crust", "cream cloth"))
        for at, size in (((x, .72, 1.50), (.12, .10, .14)), ((x, .70, 1.70), (.09, .08, .08)), ((x - .07, .71, 1.78), .035),
                         ((x + .07, .71, 1.78), .035), ((x - .09, .60, 1.41), (.045, .08, .045)), ((x + .09, .60, 1.41), (.045, .08, .045))):
            shape.ball(at, size, fur, 1 if size != .035 else 0)
    for k, x in enumerate(spread(x0, x1, .62)):
        if k % 2:
            shape.ball((x, .45, SILL + .17), .17, pick.choice(CLOTHS), 2)
        for row in range(0 if k % 2 else 3):
            shape.box((x, .45, SILL + .08 + .16 * row), (.17, .17, .155), CLOTHS[(k + 3 * row) % 7], .015, turn=pick.uniform(-20, 20), skip="d")


def clocks(shape, x0, x1, pick):
    """No two show the same time."""
    for row, z in enumerate((1.15, 1.62, 2.08)):
        for x in spread(x0 + .1 * (row % 2), x1, .52):
            wide, turn = pick.choice((.30, .36, .40)), pick.uniform(0, 360)
            disc(shape, x, z, wide + .07, wide + .07, pick.choice(("wood dark", "door brass", "door red", "trim")), ROOM - .05)
            disc(shape, x, z, wide, wide, "sign", ROOM - .06)
            for long, angle in ((.36, turn), (.25, 12 * turn)):
                a = math.radians(angle)
                side, tip = (.012 * math.cos(a), -.012 * math.sin(a)), (wide * long * math.sin(a), wide * long * math.cos(a))
                shape.polygon([(x - side[0], ROOM - .07, z - side[1]), (x + side[0], ROOM - .07, z + side[1]),
                               (x + tip[0], ROOM - .07, z + tip[1])], "trim", STREET)
    for x in spread(x0, x1, 1.3):                     # grandfather's stands before them
        shape.box((x, .45, SILL + .42), (.26, .20, .84), "wood dark", .02, skip="d")
        disc(shape, x, SILL + .68, .20, .20, "sign", .345)


def records(shape, x0, x1, pick):
    """Sleeves on the wall, a player before them."""
    for z in (1.02, 1.46, 1.90):
        for x in spread(x0, x1, .46):
            quad(shape, x - .19, x + .19, z, z + .38, ROOM - .04, pick.choice(CLOTHS))
            disc(shape, x, z + .19, *(2 * [pick.choice((.16, .24, .30))]), pick.choice(("sign", "trim", "petal yellow", "petal rose")), ROOM - .05, 10)
    for x in spread(x0, x1, 1.5):
        shape.box((x, .45, SILL + .10), (.56, .42, .20), "wood", .02, skip="d")
        shape.lathe([(.17, .205), (.17, .215), (0, .216)], "trim", 14, place((x - .05, .45, SILL)))
        shape.lathe([(.05, .220), (0, .221)], "tomato", 8, place((x - .05, .45, SILL)))


def suits(shape, x0, x1, pick):
    """Busts in what one wears to buy a better car."""
    for k, x in enumerate(spread(x0, x1, .78)):
        cloth, at = CLOTHS[(k * 3 + 1) % 7], place((x, .55, SILL))
        shape.lathe([(.16, 0), (.16, .03), (.02, .05), (.02, .55)], "wood dark", 8, at, sharp=(1,))
        shape.lathe([(.13, .50), (.17, .60), (.15, .85), (.21, 1.12), (.17, 1.22), (.06, 1.27), (.05, 1.36), (0, 1.38)], cloth, 10,
                    at @ Matrix.Scale(.68, 4, (0, 1, 0)))
        shape.polygon([(x - .06, .40, SILL + 1.22), (x, .40, SILL + .86), (x + .06, .40, SILL + 1.22)], "white cloth", STREET)
        shape.polygon([(x - .018, .393, SILL + 1.19), (x, .393, SILL + .90), (x + .018, .393, SILL + 1.19)], pick.choice(CLOTHS), STREET)


def sweets(shape, x0, x1, pick):
    """Tall jars, every colour once."""
    colours = ("apple red", "orange", "petal yellow", "apple green", "sky cloth", "petal violet", "petal rose")
    for row, (z, y) in enumerate(((SILL, .42), (1.17, .74), (1.72, .74))):
        if row:
            shelf(shape, x0, x1, z - .02)
        for k, x in enumerate(spread(x0, x1, .34)):
            shape.lathe([(.095, 0), (.10, .24), (.06, .28)], colours[(k + 2 * row) % 7], 7, place((x, y, z)))
            shape.lathe([(.07, .28), (.07, .33), (0, .34)], "door red", 7, place((x, y, z)), sharp=(1,))


def bottles(shape, x0, x1, pick):
    """White boxes and brown bottles, as in every pharmacy."""
    for z in (SILL, 1.10, 1.65):
        if z > SILL:
            shelf(shape, x0, x1, z - .02)
        for k, x in enumerate(spread(x0, x1, .27)):
            if k % 4 < 2:
                shape.lathe([(.05, 0), (.05, .14), (.022, .18), (.022, .23)], "crust" if k % 4 else "moss cloth", 6, place((x, .74, z)))
            else:
                shape.box((x, .74, z + .12), (.16, .10, .24), "white", skip="bd")
                shape.box((x, .74, z + .10), (.162, .102, .06), pick.choice(("sea cloth", "sky cloth", "moss cloth")), skip="bdu")


def ices(shape, x0, x1, pick):
    """A long glass counter of tubs, and cones as tall as a child."""
    shape.box(((x0 + x1) / 2, .62, SILL + .30), (x1 - x0 - .1, .60, .60), "white", .03, skip="d")
    for x in spread(x0 + .1, x1 - .1, .32):
        shape.ball((x, .55, SILL + .60), (.14, .20, .10), pick.choice(("petal rose", "petal white", "crust", "apple green", "petal yellow", "sky cloth")), 1)
    for x in spread(x0, x1, 1.5):
        at = place((x, .85, 1.35))
        shape.lathe([(0, 0), (.17, .48)], "bread", 10, at)
        for z, r, paint in ((.54, .19, "petal rose"), (.74, .15, "petal white")):
            shape.ball((x, .85, 1.35 + z), r, paint, 1)


def shoes(shape, x0, x1, pick):
    for z in (SILL + .02, 1.10, 1.62):
        if z > 1:
            shelf(shape, x0, x1, z - .02, .7)
        for x in spread(x0, x1, .46):
            paint = pick.choice(("leather", "tomato", "trim", "crust", "navy cloth", "brass"))
            for side in (-.065, .065):
                shape.box((x + side, .66, z + .035), (.085, .27, .07), paint, .03, skip="d")
                shape.box((x + side, .74, z + .10), (.08, .11, .12), paint, skip="df")


def paintings(shape, x0, x1, pick):
    """Hills, seas and sunsets in golden frames."""
    for k, x in enumerate(spread(x0, x1, .98)):
        wide, high, z = (.78, .58, 1.35) if k % 2 else (.60, .84, 1.20)
        sky, land, sun = (("sky cloth", "moss cloth", "petal yellow"), ("rose cloth", "navy cloth", "sign"),
                          ("brass cloth", "plum cloth", "tomato cloth"))[k % 3]
        quad(shape, x - wide / 2 - .05, x + wide / 2 + .05, z - .05, z + high + .05, ROOM - .05, "door brass")
        quad(shape, x - wide / 2, x + wide / 2, z, z + high, ROOM - .06, sky)
        disc(shape, x + wide * .18, z + high * .66, wide * .24, wide * .24, sun, ROOM - .065, 10)
        shape.polygon([(x - wide / 2, ROOM - .07, z), (x + wide / 2, ROOM - .07, z), (x + wide / 2, ROOM - .07, z + high * .30),
                       (x + wide * .1, ROOM - .07, z + high * .44), (x - wide / 2, ROOM - .07, z + high * .22)], land, STREET)
    for x in spread(x0, x1, 1.9):                     # one more stands on its easel
        for side in (-.22, .22):
            shape.limb((x + side, .40, SILL), (x, .52, SILL + .95), .014, .014, "wood", 4, ends=False)
        quad(shape, x - .26, x + .26, SILL + .26, SILL + .66, .40, "sign")
        disc(shape, x, SILL + .46, .26, .22, "tomato cloth", .395, 9)


def cheeses(shape, x0, x1, pick):
    for z, y in ((SILL, .42), (1.12, .74), (1.60, .74)):
        if z > SILL:
            shelf(shape, x0, x1, z - .02)
        for x in spread(x0, x1, .52):
            rind, r = pick.choice(("petal yellow", "apple red", "bread", "cream cloth")), pick.uniform(.13, .19)
            for row in range(pick.choice((1, 1, 2))):
                shape.lathe([(r, .005), (r + .012, .06), (r, .115), (0, .12)], rind, 9, place((x, y, z + .12 * row)), sharp=(2,))


def hats(shape, x0, x1, pick):
    for row, z in enumerate((SILL, 1.28)):
        if row:
            shelf(shape, x0, x1, z - .02)
        for k, x in enumerate(spread(x0, x1, .52)):
            cloth, foot = CLOTHS[(2 * k + 3 * row) % 7], .30 if (k + row) % 2 else .46
            at = place((x, .62, z))
            shape.lathe([(.09, 0), (.015, .03), (.015, foot)], "wood", 6, at)
            shape.lathe([(.21, foot), (.13, foot + .03), (.12, foot + .17), (.07, foot + .20), (0, foot + .18)], cloth, 8, at, sharp=(1,))
            shape.lathe([(.135, foot + .03), (.128, foot + .07)], "trim", 8, at)


def wheels(shape, x0, x1, pick):
    """Bicycles, one behind the other."""
    for k, x in enumerate(spread(x0, x1, 1.7)):
        paint, y, z = ("door red", "door sea", "door brass")[k % 3], .55, SILL + .34
        for side in (-.50, .50):
            ring = [(x + side + .32 * math.cos(a), y, z + .32 * math.sin(a)) for a in (math.pi * i / 7 for i in range(15))]
            shape.tube(ring, .022, "trim", 4)
            for i in range(3):
                a = math.pi * i / 3 + .3
                shape.limb((x + side - .31 * math.cos(a), y, z - .31 * math.sin(a)), (x + side + .31 * math.cos(a), y, z + .31 * math.sin(a)),
                           .006, .006, "steel", 3, ends=False)
        for a, b in (((-.5, 0), (-.18, .52)), ((-.5, 0), (-.04, -.03)), ((-.04, -.03), (-.18, .56)), ((-.04, -.03), (.34, .48)),
                     ((-.18, .48), (.34, .48)), ((.5, 0), (.30, .68))):
            shape.limb((x + a[0], y, z + a[1]), (x + b[0], y, z + b[1]), .020, .020, paint, 5, ends=False)
        shape.box((x - .20, y, z + .60), (.26, .12, .06), "leather", .02)
        shape.limb((x + .30, y - .22, z + .70), (x + .30, y + .22, z + .70), .016, .016, "trim", 5)
    for x in spread(x0, x1, .8):                      # rims on the wall
        disc(shape, x, 1.96, .50, .50, "trim", ROOM - .04, 14)
        disc(shape, x, 1.96, .43, .43, "plaster", ROOM - .05, 14)
        disc(shape, x, 1.96, .08, .08, "steel", ROOM - .06, 8)


# --- painted on the hanging signs: each reads the same from both sides --------------------------

def ball(s):
    disc(s, 0, 0, .50, .50, "sign")
    disc(s, 0, 0, .50, .18, "petal red", -.012)
    disc(s, 0, 0, .14, .14, "petal yellow", -.014, 8)


def dial(s):
    disc(s, 0, 0, .54, .54, "sign")
    quad(s, -.02, .02, -.02, .20, -.012, "trim")
    quad(s, -.02, .14, -.02, .02, -.012, "trim")


def record(s):
    disc(s, 0, 0, .56, .56, "trim", -.008, 16)
    disc(s, 0, 0, .22, .22, "petal yellow", -.012)
    disc(s, 0, 0, .05, .05, "trim", -.014, 6)


def bow_tie(s):
    for way in (1, -1):
        s.polygon([(0, -.008, -.03), (way * .27, -.008, -.16), (way * .27, -.008, .16), (0, -.008, .03)], "petal red", STREET)
    quad(s, -.05, .05, -.06, .06, -.012, "sign")


def sweet(s):
    disc(s, 0, 0, .32, .28, "petal rose")
    for way in (1, -1):
        s.polygon([(way * .14, -.008, 0), (way * .29, -.008, -.13), (way * .29, -.008, .13)], "sign", STREET)
    quad(s, -.03, .03, -.13, .13, -.012, "sign")


def cross(s):
    quad(s, -.08, .08, -.25, .25, -.008, "apple green")
    quad(s, -.25, .25, -.08, .08, -.010, "apple green")


def cone(s):
    s.polygon([(0, -.008, -.28), (.14, -.008, .04), (-.14, -.008, .04)], "bread", STREET)
    disc(s, 0, .08, .30, .26, "petal rose", -.012)
    disc(s, 0, .20, .20, .18, "sign", -.014)


def boot(s):
    quad(s, -.14, .04, -.10, .24, -.008, "crust")
    disc(s, .04, -.10, .38, .20, "crust", -.008)
    quad(s, -.15, .23, -.22, -.17, -.012, "sign")


def palette_board(s):
    disc(s, 0, 0, .56, .42, "wood pale")
    for x, z, paint in ((-.16, .06, "petal red"), (-.02, .12, "petal yellow"), (.13, .07, "sky"), (.16, -.07, "moss")):
        disc(s, x, z, .10, .10, paint, -.012, 8)


def cheese(s):
    s.polygon([(-.26, -.008, -.14), (.26, -.008, -.14), (.26, -.008, .12), (-.26, -.008, -.02)], "petal yellow", STREET)
    for x, z in ((-.05, -.08), (.10, -.02), (.18, -.09)):
        disc(s, x, z, .07, .07, "crust", -.012, 8)


def hat(s):
    disc(s, 0, -.10, .58, .12, "sign")
    quad(s, -.16, .16, -.10, .18, -.012, "sign")
    quad(s, -.16, .16, -.07, .00, -.014, "petal red")


def wheel(s):
    disc(s, 0, 0, .54, .54, "trim", -.008, 16)
    disc(s, 0, 0, .44, .44, "sign", -.012, 16)
    for k in range(4):
        a = math.pi * k / 4
        c, t = (.22 * math.cos(a), .22 * math.sin(a)), (-.012 * math.sin(a), .012 * math.cos(a))
        s.polygon([(-c[0] - t[0], -.014, -c[1] - t[1]), (c[0] - t[0], -.014, c[1] - t[1]), (c[0] + t[0], -.014, c[1] + t[1]),
                   (-c[0] + t[0], -.014, -c[1] + t[1])], "trim", STREET)
