"""Town houses with a shop below: a real room behind the glass, goods in it and in front of it.

    blender -b -P art/town/shops.py                     writes assets/models/town/shop_*.glb
    blender -b -P art/town/shops.py -- preview DIR      also draws them
"""
import os
import sys
from dataclasses import dataclass

sys.path.insert(0, os.path.dirname(os.path.realpath(__file__)))
import displays  # noqa: E402
import rooflines  # noqa: E402
from displays import HEAD, HIGH, ROOM, SILL, shelf  # noqa: E402
from facade import FLOWERS, STREET, awning, blossom, chance, disc, door, hanging_sign, quad, window  # noqa: E402
from houses import body, crown, House, sides, simple_walls, STOREY  # noqa: E402
from kit import Matrix, Shape, lerp, place  # noqa: E402
from models import write_models  # noqa: E402


@dataclass
class Shop(House):
    words: str = ""
    accent: str = "green"        # paint of the shop front
    cloth: str = None            # colour of the awning
    goods: callable = None       # fills the window: goods(shape, x0, x1, pick)
    outside: callable = None     # stands on the pavement: outside(shape, x0, x1, pick)
    emblem: callable = None      # painted on the hanging sign
    ground: float = HIGH
    flip: bool = False           # the door at the left end
    top: callable = None         # where the front meets the sky: top(shape, shop, detail)
    above: callable = None       # on the first floor, likewise


# --- goods ------------------------------------------------------------------------------------

def bread(shape, x0, x1, pick):
    for z in (1.05, 1.55):
        shelf(shape, x0, x1, z)
    for z, y in ((SILL, .42), (1.07, .74), (1.57, .74)):
        x = x0 + .2
        while x < x1 - .2:
            if pick.random() < .5:                    # a round loaf, or one as long as an arm
                shape.lathe([(.13, 0), (.16, .05), (.11, .13), (0, .15)], pick.choice(("bread", "crust")), 6, place((x, y, z)))
                x += .38
            else:
                shape.tube([(x, y + .2, z + .05), (x, y + .14, z + .07), (x, y - .14, z + .07), (x, y - .2, z + .05)],
                           [.02, .06, .06, .02], "bread", 5)
                x += .17


def books(shape, x0, x1, pick):
    for z in (.57, 1.05, 1.55, 2.05):
        if z > .6:
            shelf(shape, x0, x1, z - .02)
        x = x0 + .05
        while x < x1 - .12:
            wide, high = pick.uniform(.05, .10), pick.uniform(.26, .38)
            if pick.random() < .85:
                shape.box((x + wide / 2, .70, z + high / 2), (wide - .008, .20, high),
                          pick.choice(("tomato cloth", "navy cloth", "green cloth", "brass cloth", "cream cloth",
                                       "plum cloth", "sea cloth")), skip="bd")
            x += wide


def jars(shape, x0, x1, pick):
    for z in (1.15, 1.65):                            # over the fruit that stands before the window
        shelf(shape, x0, x1, z)
        for k in range(round((x1 - x0) / .22)):
            shape.lathe([(.07, 0), (.07, .18), (.04, .24)], pick.choice(("apple red", "orange", "moss cloth", "brass")), 6,
                        place((x0 + .15 + .22 * k, .72, z + .02)))


def crates(shape, x0, x1, pick, y, z, rows=1):
    """Open boxes of fruit, tilted towards the street."""
    count = max(2, round((x1 - x0) / .62))
    wide = (x1 - x0) / count
    for row in range(rows):
        for k in range(count):
            crate, colour = Shape(), ("apple red", "orange", "apple green", "petal yellow", "aubergine", "leaf light")
            kind = colour[(k + 2 * row) % len(colour)]
            crate.box((0, 0, .09), (wide - .05, .46, .18), "wood pale", skip="d")
            for i in range(4):
                for j in range(3):
                    at = ((i - 1.5) * (wide - .14) / 4, (j - 1) * .135, .17)
                    crate.lathe([(.08, 0), (.055, .065), (0, .085)], kind, 4, place(at, 20 * (i + j)))
            shape.add(crate, place((x0 + wide * (k + .5), y - .42 * row, z - .26 * row), 0, 14))


def fruit_stand(shape, x0, x1, pick):
    crates(shape, x0, x1, pick, -.32, .68, 2)
    for x in (x0 + .08, x1 - .08):
        shape.box((x, -.32, .32), (.06, .08, .64), "wood dark", skip="ud")
        shape.box((x, -.78, .18), (.06, .08, .36), "wood dark", skip="ud")


def bouquet(shape, x, y, z, pick, tall=.32):
    shape.lathe([(.10, 0), (.14, tall), (.115, tall), (0, tall - .04)], pick.choice(("steel", "sea", "sky", "steel")), 8,
                place((x, y, z)), sharp=(1,))
    shape.ball((x, y, z + tall + .10), (.18, .18, .15), "leaf", 1, .2, int(x * 7))
    colour = pick.choice(FLOWERS)
    for k in range(6):
        at = (x + pick.uniform(-.15, .15), y + pick.uniform(-.17, .08), z + tall + pick.uniform(.14, .30))
        blossom(shape, at, .065, colour)


def flowers(shape, x0, x1, pick):
    for k in range(round((x1 - x0) / .5)):
        bouquet(shape, x0 + .28 + .5 * k, .5, SILL, pick, .26)


def flower_stand(shape, x0, x1, pick):
    for row, z in enumerate((.42, 0)):
        y = -.26 - .36 * row
        if z:
            shape.box(((x0 + x1) / 2, y, z - .03), (x1 - x0, .36, .06), "wood", .01)
            for x in (x0 + .1, x1 - .1):
                shape.box((x, y, (z - .06) / 2), (.06, .30, z - .06), "wood dark", skip="ud")
        for k in range(round((x1 - x0) / .52)):
            bouquet(shape, x0 + .26 + .52 * k, y, z, pick)


def cakes(shape, x0, x1, pick):
    shape.box(((x0 + x1) / 2, .55, SILL + .22), (x1 - x0 - .2, .4, .44), "wood dark", .02, skip="d")
    for k in range(round((x1 - x0) / .42)):
        x, paint = x0 + .35 + .42 * k, pick.choice(("petal rose", "crust", "petal white", "bread"))
        shape.lathe([(.03, 0), (.03, .10), (.16, .11), (.16, .13)], "white", 10, place((x, .52, SILL + .44)), sharp=(2,))
        shape.lathe([(.13, .13), (.13, .23), (0, .23)], paint, 10, place((x, .52, SILL + .44)), sharp=(1,))
        shape.ball((x, .52, SILL + .69), .025, "apple red", 1)


def tables(shape, x0, x1, pick):
    for k in range(2):
        x = lerp(x0, x1, .25 + .5 * k)
        cafe_table(shape, x, -1.05, pick)


def cafe_table(shape, x, y, pick):
    at = place((x, y, 0))
    shape.lathe([(.20, 0), (.20, .02), (.025, .05), (.025, .70), (.32, .71), (.32, .74), (0, .74)], "iron", 10, at,
                sharp=(1, 4, 5))
    shape.lathe([(.035, .74), (.045, .82), (0, .815)], "white", 7, at)
    for side in (1, -1):
        seat = Shape()
        seat.lathe([(0, .43), (.18, .44), (.18, .47), (0, .48)], "door red", 9)
        for a, b in ((.13, .13), (-.13, .13), (.13, -.13), (-.13, -.13)):
            seat.limb((a * 1.25, b * 1.25, 0), (a, b, .44), .012, .012, "iron", 4, ends=False)
        seat.tube([(-.16, -.12, .46), (-.17, -.17, .82), (0, -.20, .90), (.17, -.17, .82), (.16, -.12, .46)], .014, "iron", 5)
        shape.add(seat, place((x + side * .56, y + pick.uniform(-.1, .1), 0), 90 * side + pick.uniform(-15, 15)))


def tools(shape, x0, x1, pick):
    quad(shape, x0, x1, SILL + .7, HEAD - .2, ROOM - .06, "wood pale")
    for k in range(round((x1 - x0) / .3)):            # on the pegboard: hammers, saws, spanners
        x = x0 + .2 + .3 * k
        shape.box((x, ROOM - .10, 1.70), (.035, .04, .42), pick.choice(("wood dark", "door red", "door brass")), skip="b")
        shape.box((x, ROOM - .10, 1.93), (pick.choice((.16, .10)), .05, .07), "steel", skip="b")
    for k in range(round((x1 - x0) / .34)):           # paint tins, two high
        for z in (0, .24) if k % 3 else (0,):
            at = place((x0 + .2 + .34 * k, .45, SILL + z))
            shape.lathe([(.11, 0), (.11, .22), (0, .22)], "steel", 8, at, sharp=(1,))
            shape.lathe([(.113, .04), (.113, .17)], pick.choice(("tomato", "sea", "brass", "navy", "moss")), 8, at)


def ladders(shape, x0, x1, pick):
    for k in range(2):
        leaned = Shape()
        for x in (-.2, .2):
            leaned.box((x, 0, 1.05), (.05, .035, 2.1), "wood")
        for z in range(7):
            leaned.box((0, 0, .2 + .28 * z), (.36, .03, .035), "wood", skip="lr")
        shape.add(leaned, place((x0 + .3 + .16 * k, -.62 - .07 * k, 0), 0, -14))
    for k, colour in enumerate(("sky", "tomato", "sea")):
        shape.lathe([(.12, 0), (.16, .30), (.14, .30), (.11, .05)], colour, 9, place((x0 + 1.0 + .42 * k, -.42, 0)), sharp=(1, 2))


def chairs(shape, x0, x1, pick):
    """The barber's chairs, seen from behind, and his mirrors."""
    for k in range(round((x1 - x0) / 1.3)):
        x = x0 + .65 + 1.3 * k
        quad(shape, x - .38, x + .38, 1.25, 2.25, ROOM - .04, "brass")
        quad(shape, x - .34, x + .34, 1.29, 2.21, ROOM - .05, "lens")
        shape.lathe([(.22, SILL), (.05, SILL + .05), (.05, SILL + .3)], "chrome", 8, place((x, .5, 0)))
        shape.box((x, .5, SILL + .36), (.5, .46, .14), "tomato", .04)
        shape.box((x, .30, SILL + .74), (.46, .10, .60), "tomato", .04)


def barber_pole(shape, x0, x1, pick):
    x, y = x0 - .28, -.22
    shape.limb((x, 0, 2.0), (x, y, 2.0), .02, .02, "iron", 5)
    for k in range(8):                                # red, white and blue, wound round
        paint = ("petal red", "white", "navy cloth", "white")[k % 4]
        shape.lathe([(.075, 1.45 + .08 * k), (.075, 1.53 + .08 * k)], paint, 10, place((x, y, 0)))
    for z in (1.42, 2.12):
        shape.ball((x, y, z), (.095, .095, .075), "chrome", 1)


def parcels(shape, x0, x1, pick):
    for z in (1.15, 1.75):
        shelf(shape, x0, x1, z)
    for foot, y, most in ((SILL, .42, 2), (1.17, .76, 1), (1.77, .76, 1)):
        for k in range(round((x1 - x0) / .44)):
            z, x = foot, x0 + .24 + .44 * k
            for _ in range(pick.randint(0 if most == 1 else 1, most)):
                wide, high, turn = pick.uniform(.26, .38), pick.uniform(.14, .26), pick.uniform(-12, 12)
                wrap = pick.choice(("cardboard", "cardboard", "cream cloth", "sky cloth"))
                shape.box((x, y, z + high / 2), (wide, .26, high), wrap, turn=turn, skip="db")
                shape.box((x, y, z + high / 2), (.05, .264, high + .004), "petal red", turn=turn, skip="db")
                z += high


# --- emblems, painted on the hanging signs ----------------------------------------------------

def loaf(s):
    disc(s, 0, 0, .58, .34, "crust")
    for k in range(3):
        disc(s, -.15 + .15 * k, .02, .06, .24, "sign", -.012, 8)


def apple(s):
    for x in (-.08, .08):
        disc(s, x, -.04, .32, .38, "petal red")
    disc(s, .07, .20, .20, .09, "leaf light", -.012, 8)


def book(s):
    for way in (1, -1):
        s.polygon([(0, -.01, -.16), (way * .28, -.01, -.10), (way * .28, -.01, .20), (0, -.01, .14)], "sign", STREET)
        for z in (.08, 0, -.08):
            s.polygon([(way * .04, -.014, z - .02), (way * .23, -.014, z + .02), (way * .23, -.014, z + .04),
                       (way * .04, -.014, z)], "navy cloth", STREET)


def tulip(s):
    quad(s, -.015, .015, -.26, .05, -.008, "leaf light")
    disc(s, -.07, -.12, .08, .22, "leaf light", -.008, 8)
    disc(s, 0, .12, .26, .26, "petal rose", -.012, 12, 180, 360)
    for x in (-.09, 0, .09):
        s.polygon([(x - .045, -.012, .115), (x + .045, -.012, .115), (x, -.012, .24)], "petal rose", STREET)


def cup(s):
    disc(s, 0, -.22, .50, .07, "sign")
    disc(s, .17, -.02, .20, .20, "sign")
    disc(s, .17, -.02, .11, .11, "door sea", -.010)
    disc(s, 0, .08, .36, .52, "sign", -.012, 12, 180, 360)
    for x in (-.07, .07):
        disc(s, x, .18, .035, .13, "sign", -.008, 6)


def hammer(s):
    quad(s, -.035, .035, -.26, .14, -.008, "wood pale")
    quad(s, -.18, .13, .10, .22, -.012, "steel")
    s.polygon([(.13, -.012, .10), (.24, -.012, .12), (.13, -.012, .22)], "steel", STREET)


def scissors(s):
    for way in (1, -1):
        disc(s, way * .10, -.17, .16, .16, "sign")
        disc(s, way * .10, -.17, .08, .08, "navy cloth", -.010)
        s.polygon([(way * .09, -.012, -.11), (way * .05, -.012, -.13), (way * -.13, -.012, .26)], "sign", STREET)


def letter(s):
    quad(s, -.27, .27, -.17, .17, -.008, "sign")
    s.polygon([(-.27, -.012, .17), (0, -.012, -.04), (.27, -.012, .17), (.27, -.012, .14), (0, -.012, -.08), (-.27, -.012, .14)],
              "petal red", STREET)


SHOPS = [
    Shop("shop_bakery", "rose", 7.0, words="BAKERY", accent="green", cloth="brass cloth", goods=bread, emblem=loaf,
         boxes=.8),
    Shop("shop_grocer", "mint", 6.5, words="GROCER", accent="door red", cloth="tomato cloth", goods=jars,
         outside=fruit_stand, emblem=apple, boxes=.3),
    Shop("shop_books", "plaster", 6.0, floors=3, roof="Slate", words="BOOKS", accent="door navy", goods=books,
         emblem=book, boxes=.2),
    Shop("shop_flowers", "white", 6.0, words="FLOWERS", accent="door plum", cloth="rose cloth", goods=flowers,
         outside=flower_stand, emblem=tulip, shutter="door plum", boxes=1),
    Shop("shop_cafe", "ochre", 6.8, words="CAFE", accent="door sea", cloth="sea cloth", goods=cakes, outside=tables,
         emblem=cup, boxes=.5),
    Shop("shop_tools", "Brick", 7.2, roof="Slate", words="TOOLS & PAINT", accent="door brass", goods=tools,
         outside=ladders, emblem=hammer, boxes=0, base="brick"),
    Shop("shop_barber", "powder", 5.4, words="BARBER", accent="door navy", goods=chairs, outside=barber_pole,
         emblem=scissors, boxes=.5),
    Shop("shop_post", "Brick", 6.4, floors=3, words="POST OFFICE", accent="door red", goods=parcels, emblem=letter,
         boxes=0, base="brick"),
    Shop("shop_toys", "powder", 6.2, rise=.5, gable="front", words="TOYS", accent="door red", cloth="brass cloth",
         goods=displays.toys, emblem=displays.ball, boxes=0, flip=True, top=rooflines.bell),
    Shop("shop_clocks", "Brick", 5.6, floors=3, rise=.56, gable="front", words="CLOCKS", accent="green", goods=displays.clocks,
         emblem=displays.dial, boxes=0, base="brick", top=rooflines.steps),
    Shop("shop_records", "hill", 6.6, rise=.12, words="RECORDS", accent="door plum", goods=displays.records, emblem=displays.record,
         boxes=0, flip=True, top=rooflines.parapet, above=rooflines.blade),
    Shop("shop_tailor", "white", 6.4, floors=3, roof="Slate", words="TAILOR", accent="door navy", goods=displays.suits,
         emblem=displays.bow_tie, boxes=.3, above=rooflines.oriel),
    Shop("shop_sweets", "blossom", 6.0, words="SWEETS", accent="door sea", cloth="rose cloth", goods=displays.sweets,
         emblem=displays.sweet, boxes=0, flip=True, dormers=2, rise=.44, above=rooflines.shades),
    Shop("shop_pharmacy", "stone", 7.0, floors=3, rise=.12, words="PHARMACY", accent="green", goods=displays.bottles,
         emblem=displays.cross, boxes=.2, top=rooflines.parapet),
    Shop("shop_ices", "petal white", 6.2, rise=.5, gable="front", words="ICE CREAM", accent="door sky", cloth="tomato cloth",
         goods=displays.ices, emblem=displays.cone, boxes=.6, shutter="door sky", top=rooflines.steps),
    Shop("shop_shoes", "ochre", 6.8, roof="Slate", words="SHOES", accent="door moss", goods=displays.shoes, emblem=displays.boot,
         boxes=0, flip=True, above=rooflines.balcony),
    Shop("shop_gallery", "Brick", 7.2, roof="Slate", dormers=2, rise=.44, words="GALLERY", accent="trim cloth",
         goods=displays.paintings, emblem=displays.palette_board, boxes=0, base="brick", above=rooflines.oriel),
    Shop("shop_cheese", "mint", 5.8, floors=3, words="CHEESE", accent="door brass", cloth="green cloth", goods=displays.cheeses,
         emblem=displays.cheese, boxes=.4, flip=True),
    Shop("shop_hats", "rose", 5.8, floors=3, rise=.5, gable="front", words="HATS", accent="door navy", goods=displays.hats,
         emblem=displays.hat, boxes=0, top=rooflines.bell),
    Shop("shop_bicycles", "bark pale", 7.2, rise=.12, words="BICYCLES", accent="door red", goods=displays.wheels,
         emblem=displays.wheel, boxes=.5, flip=True, top=lambda *at: rooflines.parapet(*at, "1926")),
]


# --- the shop front ---------------------------------------------------------------------------

MIRRORED = Matrix.Scale(-1, 4, (1, 0, 0))


def front(shape, shop, pick):
    """Pillars, sign board, glass from the sill to the sign, and a door at the right end."""
    half, accent = shop.wide / 2 - .18, shop.accent
    way_in = half - .30 - .55                         # middle of the door
    x0, x1 = -half + .28, way_in - .62                # the window
    for x in (-half + .12, half - .12):
        shape.box((x, -.05, 1.32), (.26, .18, 2.64), accent, .02, skip="bud")
        shape.box((x, -.06, .16), (.32, .22, .32), "stone", .02, skip="bd")
        shape.box((x, -.07, 2.56), (.32, .22, .12), accent, .02, skip="b")
    shape.box((x1 + .08, -.02, 1.32), (.16, .14, 2.5), accent, .015, skip="bud")
    shape.box((0, -.07, 2.88), (2 * half + .12, .22, .50), accent, .03, skip="b")
    shape.box((0, -.10, 3.17), (2 * half + .24, .34, .10), "white", .025, skip="b")

    room = Shape()
    for points, normal, paint in (
            ([(x0, ROOM, SILL), (x1, ROOM, SILL), (x1, ROOM, HEAD), (x0, ROOM, HEAD)], STREET, "plaster"),
            ([(x0, .02, SILL), (x1, .02, SILL), (x1, ROOM, SILL), (x0, ROOM, SILL)], (0, 0, 1), "wood"),
            ([(x0, .02, HEAD), (x1, .02, HEAD), (x1, ROOM, HEAD), (x0, ROOM, HEAD)], (0, 0, -1), "plaster"),
            ([(x0, .02, SILL), (x0, ROOM, SILL), (x0, ROOM, HEAD), (x0, .02, HEAD)], (1, 0, 0), "plaster"),
            ([(x1, .05, SILL), (x1, ROOM, SILL), (x1, ROOM, HEAD), (x1, .05, HEAD)], (-1, 0, 0), "plaster")):
        room.polygon(points, paint, normal)
    quad(room, x0, x1, SILL, SILL + .62, ROOM - .01, accent)
    room.box(((x0 + x1) / 2, .5, HEAD - .03), ((x1 - x0) * .7, .10, .05), "ceiling lit", skip="u")
    shop.goods(room, x0 + .06, x1 - .06, pick)
    shape.add(room.indoors())
    quad(shape, x0, x1, SILL, HEAD, .03, "ShopGlass")

    shape.box(((x0 + x1) / 2, .01, HEAD + .05), (x1 - x0 + .1, .10, .16), accent, skip="b")
    shape.box(((x0 + x1) / 2, -.01, SILL / 2), (x1 - x0 + .1, .12, SILL), accent, skip="bud")
    shape.box(((x0 + x1) / 2, -.03, SILL + .02), (x1 - x0 + .06, .20, .07), "white", .02, skip="b")
    panes = max(2, round((x1 - x0) / 1.35))
    for k in range(panes):
        a, b = lerp(x0, x1, k / panes), lerp(x0, x1, (k + 1) / panes)
        shape.box(((a + b) / 2, -.075, .30), (b - a - .18, .03, .30), accent, .012, skip="b")
        if k:
            shape.box((a, .01, (SILL + HEAD) / 2), (.06, .08, HEAD - SILL), accent, skip="bud")
    shape.box(((x0 + x1) / 2, .01, 2.12), (x1 - x0, .07, .05), accent, skip="blr")

    door(shape, way_in, .14, 1.06, 2.42, "wood", accent, lamp=False)
    quad(shape, x1, half, 0, HEAD + .2, .205, accent)
    if shop.cloth:
        awning(shape, x0 - .1, x1 + .1, 2.60, shop.cloth)
    if shop.outside:
        shop.outside(shape, x0, x1, pick)
    hanging_sign(shape, accent, shop.emblem, (half - .1) * (1 if shop.flip else -1))    # at the same end as the neighbours', or one hides the other


def layout(shop):
    """The shop front is one big hole; windows lie above it."""
    count = max(2, round(shop.wide / (2.8 if shop.shutter else 2.3)))
    columns = [shop.wide * ((k + .5) / count - .5) for k in range(count)]
    hole = (0, 0, shop.wide - .36, HIGH - .15, .10)
    windows = [(x, HIGH + STOREY * floor + .80, 1.0, 1.35 if not floor else 1.15, .14)
               for floor in range(shop.floors - 1) for x in columns if floor or shop.above != rooflines.oriel]
    return hole, windows


def build(shop, detail=0):
    shape, face, pick = Shape(), Shape(), chance(shop.name)
    hole, windows = layout(shop)
    if detail:
        simple_walls(shape, shop, windows if detail < 2 else ())
        if detail < 2:
            sides(shape, shop, pick, detail)
            front_from_afar(face, shop)
    else:
        house(shape, shop, hole, windows, pick)
        front(face, shop, pick)
        sides(shape, shop, pick, 0)
    shape.add(face, MIRRORED if shop.flip else Matrix())
    if detail < 2:
        shape.text(shop.words, min(.44, 6.4 / len(shop.words)), "sign lit", place((0, -.20 if detail else -.186, 2.88)), 1 if detail else 2)
    if shop.above and detail < 2:
        shop.above(shape, shop, detail)
    if shop.top:
        shop.top(shape, shop, min(detail, 1))
    crown(shape, shop, pick, detail)
    return shape


def front_from_afar(shape, shop):
    half = shop.wide / 2 - .18
    shape.box((0, -.06, 2.9), (2 * half, .2, .55), shop.accent, skip="b")
    shape.box((0, 0, 1.3), (2 * half, .08, 2.6), shop.accent, skip="bud")
    quad(shape, -half + .3, half - 1.5, SILL, HEAD, -.08, "shop lit")
    quad(shape, half - 1.3, half - .4, .1, 2.3, -.08, "wood")
    if shop.cloth:
        a, b = -half + .2, half - 1.4
        cloth = [(a, -.06, 2.6), (b, -.06, 2.6), (b, -1.15, 2.1), (a, -1.15, 2.1)]
        stripes = max(5, round((b - a) / .34)) | 1
        for k in range(stripes):
            left, right = lerp(a, b, k / stripes), lerp(a, b, (k + 1) / stripes)
            shape.polygon([(left, -.06, 2.6), (right, -.06, 2.6), (right, -1.15, 2.1), (left, -1.15, 2.1)],
                          "white cloth" if k % 2 else shop.cloth, (0, -.4, 1))
        shape.polygon([(x, y, z - .02) for x, y, z in cloth], shop.cloth, (0, .4, -1))


def house(shape, shop, hole, windows, pick):
    """Walls and windows around the shop, and its back."""
    way_out, store = (shop.wide / 4, .14, 1.0, 2.2, .20), (-shop.wide / 4, 1.1, 1.0, 1.15, .14)
    body(shape, shop, [hole, *windows], [(-x, *rest) for x, *rest in windows] + [way_out, store])
    yard = Shape()
    door(yard, *way_out[:4], shop.accent, shop.trim)
    window(yard, *store[:4], pick, trim=shop.trim, border=False)
    for x, z, wide, high, _ in windows:
        window(shape, x, z, wide, high, pick, pick.random() < .6, shop.trim, shop.shutter, pick.random() < shop.boxes,
               shop.wall != "Brick")
        window(yard, -x, z, wide, high, pick, pick.random() < .5, shop.trim, border=False)
    shape.add(yard, place((0, shop.deep, 0), 180))
    if shop.wall == "Brick":
        for x, z, wide, high, _ in windows:
            shape.box((x, -.01, z + high + .10), (wide + .24, .05, .20), "stone", .015, skip="b")


def main():
    write_models("town", [(shop.name, [build(shop, detail) for detail in range(3)]) for shop in SHOPS],
                 reach=1.6, lift=.05)


if __name__ == "__main__":
    main()
