"""What the tuning garage fits to bonnet, chin and sills."""
import math

import numpy as np
from kit import Matrix, Shape, Vector, place
from pieces import body, hump, mirrored, skin, turned_to


# --- hoods: made for .60 across and .62 along --------------------------------------------------

def letterbox():
    """One wide mouth that fades into the bonnet."""
    shape = hump([(-.26, .235, .082), (-.20, .262, .090), (-.06, .262, .078), (.12, .235, .050), (.30, .19, .004)], "ink")
    shape.box((0, -.262, .030), (.40, .014, .058), "grille", .004)
    for k in (-1, 0, 1):
        shape.box((k * .10, -.270, .030), (.010, .012, .050), "steel")
    return shape.box((0, -.268, .070), (.43, .020, .012), "tomato", .004)


def gills():
    """Two rows of slats that let the heat out."""
    shape = Shape()
    for side in (1, -1):
        shape.add(Shape().box((0, 0, -.026), (.25, .50, .062), "ink", .014), place((side * .165, 0, 0), turn=side * 5))
        for k in range(5):
            slat = Shape().box((0, 0, 0), (.195, .064, .008), "trim").box((0, -.034, .002), (.195, .006, .010), "steel")
            shape.add(slat, place((side * (.165 - .008 * (k - 2)), -.17 + k * .086, .017), turn=side * 5, lean=-24))
    return shape


def big_idea():
    """A bulge as if there were more beneath it."""
    shape = hump([(-.32, .11, .004), (-.26, .20, .040), (-.10, .245, .066), (.10, .245, .066), (.26, .205, .044), (.33, .12, .006)],
                 "ink", 2.6, 11)
    for side in (1, -1):
        line = [(side * (.105 + .02 * math.sin(t * math.pi)), -.25 + .50 * t, .036 + .030 * math.sin(t * math.pi) ** .7)
                for t in np.linspace(0, 1, 7)]
        shape.tube(line, .0075, "chrome", 5)
    return shape


def braces():
    """Two leather belts with brass buckles, in case the bonnet has plans of its own."""
    shape = Shape()
    for side in (1, -1):
        x = side * .19
        shape.box((x, 0, -.024), (.078, .72, .070), "leather", .008)
        for edge in (-.031, .031):
            shape.box((x + edge, 0, .0115), (.004, .68, .003), "wood pale")
        for dx, dy, size in ((0, .052, (.118, .016, .020)), (0, -.052, (.118, .016, .020)), (.052, 0, (.014, .110, .020)),
                             (-.052, 0, (.014, .110, .020)), (0, .006, (.011, .104, .014))):
            shape.box((x + dx, dy - .09, .016), size, "brass", .004)
        shape.box((x, .025, .017), (.092, .024, .014), "leather", .005)
        for k in range(3):
            shape.lathe([(.006, 0), (0, .001)], "ink", 6, Matrix.Translation((x, .09 + k * .05, .0118)))
        shape.lathe([(.026, -.02), (.026, .016), (.016, .026), (0, .028)], "brass", 8, Matrix.Translation((x, -.325, 0)))
    return shape


def blower():
    """Eight trumpets: it drinks like a wedding band, and is as loud."""
    shape = Shape().box((0, 0, -.030), (.36, .47, .10), "ink", .014, taper=(.90, .94))
    shape.box((0, .01, .078), (.27, .42, .135), "chrome", .030)
    for k in range(6):
        shape.box((0, -.15 + k * .064, .090), (.282, .014, .100), "steel", .004)
    shape.lathe([(0, -.005), (.062, 0), (.070, .010), (.070, .034), (.050, .040), (0, .040)], "tomato", 14,
                turned_to((0, -.20, .088), (0, -1, 0)))
    shape.box((0, 0, .152), (.24, .38, .020), "tomato", .006)
    for side in (1, -1):
        for k in range(4):
            at = Matrix.Translation((side * .062, -.135 + k * .090, .158)
                                    ) @ Matrix.Rotation(math.radians(-side * -10), 4, "Y")
            shape.lathe([(.022, 0), (.023, .058), (.030, .082), (.042, .094)], "chrome", 10, at)
            shape.lathe([(.040, .093), (.020, .070), (0, .066)][::-1], "grille", 10, at)
    return shape


def brass_hen():
    """Sits on the tip of the bonnet and looks where one is going."""
    shape = Shape().lathe([(.058, -.05), (.058, .010), (.044, .018), (.030, .040), (0, .042)], "door brass", 12)
    body(shape, [(-.055, .012, .082, .112), (-.040, .034, .058, .128), (0, .044, .040, .112), (.045, .036, .052, .104),
                 (.085, .020, .084, .132), (.105, .008, .118, .150)], "brass", count=10)
    shape.ball((0, -.052, .150), (.022, .024, .026), "brass", 1)
    shape.lathe([(.010, 0), (0, .024)], "apricot", 5, turned_to((0, -.072, .148), (0, -1, -.15)))
    for k, (y, z) in enumerate(((-.062, .176), (-.050, .182), (-.038, .177))):
        shape.ball((0, y, z), (.005, .009, .012), "tomato", 0)
    shape.ball((0, -.070, .128), (.005, .006, .012), "tomato", 0)
    for side in (1, -1):
        shape.ball((side * .019, -.062, .154), .0045, "ink", 0)
        shape.ball((side * .040, .014, .082), (.012, .040, .024), "door brass", 1)
    return shape


def sunday_grill():
    """The engine is hot anyway."""
    shape = Shape().box((0, 0, -.030), (.42, .36, .12), "ink", .018, taper=(.94, .94))
    rows = [[(x, .17 * math.cos(a), .135 - .10 * math.sin(a))
              for a in np.linspace(0, math.pi, 9)] for x in (-.25, -.235, .235, .25)]
    rows[0] = [(-.25, y * .9, .135 - (.135 - z) * .9) for _, y, z in rows[0]]
    rows[3] = [(.25, y * .9, .135 - (.135 - z) * .9) for _, y, z in rows[3]]
    skin(shape, rows, "tomato", out=(0, 0, .2))
    for x, row in ((-.25, rows[0]), (.25, rows[3])):
        shape.facing([shape.vertex(p, (x, 0, 0)) for p in row], "tomato")
    shape.box((0, 0, .118), (.46, .31, .012), "trim")
    for k in range(9):
        shape.box((-.20 + k * .05, 0, .137), (.007, .33, .007), "steel")
    for y in (-.165, .165):
        shape.box((0, y, .137), (.49, .010, .012), "steel", .003)
    for k, x in enumerate((-.165, -.105, -.045)):
        line = [(x + .012 * math.sin(t * math.pi), -.085 + .17 * t, .156) for t in np.linspace(0, 1, 5)]
        shape.tube(line, [.008, .017, .018, .017, .008], "crust", 7)
    shape.box((.10, -.055, .152), (.13, .085, .020), "wood dark", .010).box((.10, -.055, .1625), (.10, .010, .003), "ink")
    shape.ball((.07, .07, .152), (.036, .036, .014), "petal yellow", 1).ball(
        (.15, .07, .152), (.034, .034, .014), "apple red", 1)
    for x in (-.13, 0, .13):
        shape.lathe([(.018, 0), (.016, .014), (0, .015)], "chrome", 8, turned_to((x, -.170, .008), (0, -1, .12)))
    return shape


# --- front lips: follow the nose; .84 to each side, and .14 back at their ends --------------------

XS = np.linspace(-.84, .84, 15)


def bend(x):
    return .14 * (np.abs(x) / .84) ** 2.4


def follow(shape, profile, paint, xs=XS, closed=False):
    """Lead a (out, z) profile along the nose."""
    rows = [[(x, float(bend(x)) - out, z) for out, z in profile] for x in xs]
    return skin(shape, rows, paint, closed)


def chin():
    """Every nose looks shaved with it."""
    profile = [(-.06, .088), (.016, .062), (.046, .022), (.062, -.006), (.052, -.024), (-.06, -.028)]
    return ends(follow(Shape(), profile, "ink"), profile, "ink")


def ends(shape, profile, paint):
    for x in (XS[0], XS[-1]):
        shape.facing([shape.vertex((x, float(bend(x)) - out, z), (x, 0, 0)) for out, z in profile], paint)
    return shape


def fangs():
    """The chin with fins in front of the wheels."""
    shape = chin()
    for side in (1, -1):
        for x, high in ((.80, .115), (.735, .085)):
            y = float(bend(x))
            fin = [(-.075, -.016), (.085, -.016), (.055, high), (.010, high + .012)]
            plate = [Vector((side * x, y + a, z)) for a, z in fin]
            for way in (1, -1):
                shape.facing([shape.vertex(p + Vector((way * .005, 0, 0)), (way, 0, 0)) for p in plate], "tomato")
            for a, b in zip(plate, plate[1:] + plate[:1]):
                n = Vector((0, (b - a).z, -(b - a).y)) * -1
                shape.facing([shape.vertex(p + Vector((w * .005, 0, 0)), n)
                             for p, w in ((a, 1), (b, 1), (b, -1), (a, -1))], "tomato")
    return follow(shape, [(.051, .018), (.066, .004), (.066, -.010)], "tomato")


def tea_tray():
    """Flat and wide, held by two stays."""
    profile = [(-.08, .006), (.085, .004), (.094, -.004), (.085, -.012), (-.08, -.014)]
    shape = ends(follow(Shape(), profile, "ink"), profile, "ink")
    follow(shape, [(.086, .008), (.097, -.004), (.086, -.016)], "tomato")
    for side in (1, -1):
        x = side * .40
        y = float(bend(x))
        shape.tube([(x, y - .072, 0), (x * .97, y - .012, .115)], .006, "chrome", 6)
        shape.ball((x, y - .072, .004), .011, "chrome", 1).ball((x * .97, y - .012, .115), .011, "chrome", 1)
    return shape


def owls():
    """Two yellow fog lamps on a chrome bar: for the valley in November."""
    line = [(x, float(bend(x)) - .045, .075) for x in np.linspace(-.60, .60, 9)]
    shape = Shape().tube(line, .014, "chrome", 7)
    for side in (1, -1):
        x = side * .50
        shape.tube([(side * .60, float(bend(.6)) - .045, .075), (side * .62, float(bend(.62)) + .05, .060)], .014, "chrome", 6)
        at = turned_to((x, float(bend(x)) - .040, .105), (0, -1, 0))
        shape.lathe([(.030, -.035), (.070, -.005), (.078, .026), (.074, .034)], "chrome", 16, at)
        shape.lathe([(.072, .032), (.050, .043)], "crane yellow", 16, at).lathe(
            [(.050, .043), (0, .050)], "headlamp lit", 16, at)
        for turn in (0, math.pi / 2):
            a = np.array((math.cos(turn), math.sin(turn))) * .070
            shape.tube([(x - a[0], float(bend(x)) - .082, .105 - a[1]), (x, float(bend(x)) - .096, .105),
                        (x + a[0], float(bend(x)) - .082, .105 + a[1])], .0035, "trim", 4)
    return shape


def trolley_catcher():
    """From the old village train. Works on shopping trolleys too."""
    shape, top = Shape(), []
    for x in np.linspace(-.62, .62, 9):
        y = float(bend(x))
        high, low = Vector((x, y - .052, .120)), Vector((x * 1.10, y - .200 + .10 * abs(x), -.050))
        shape.tube([high, low], .013, "tomato", 6)
        top.append((high, low))
    for k, thick, paint in ((0, .019, "tomato"), (1, .019, "brass")):
        shape.tube([pair[k] for pair in top], thick, paint, 7)
        for end in (top[0][k], top[-1][k]):
            shape.ball(end, thick * 1.25, paint, 1)
    for x in (-.40, .40):
        shape.box((x, float(bend(x)) + .01, .112), (.05, .14, .035), "trim", .006)
    return shape


def moustache():
    """Worn like the mayor's; hangs right below the badge."""
    shape = Shape()
    half, rows = Shape(), []
    for t in np.linspace(0, 1, 12):
        x = .012 + .33 * t
        z = -.052 * math.sin(min(t * 1.25, 1) * math.pi) + .085 * max(t - .62, 0) / .38 * t
        thick = (.046 * math.sin(math.pi * min(t + .22, 1) ** .80) + .005) * (1 if t < .98 else .3)
        y = -.016 + .10 * t * t * .5
        rows.append([(x, y - .55 * thick * math.cos(a), z + thick * math.sin(a))
                    for a in np.linspace(0, 2 * math.pi, 9, endpoint=False)])
    skin(half, rows, "hair red", closed=True)
    mirrored(shape, half)
    return shape


# --- side skirts: .83 to each side along the sill, the outer face looks towards -y ------------------

def led(profile, paint, half=.83, count=2):
    """A straight moulding: (out, z) led along the sill, closed at its ends."""
    shape = Shape()
    rows = [[(x, -out, z) for out, z in profile] for x in np.linspace(-half, half, count)]
    for (a, b) in zip(profile, profile[1:]):
        n = Vector((0, -(a[1] - b[1]), -(b[0] - a[0])))
        n = n if n.dot(Vector((0, -(a[0] + b[0]) / 2 - .1, (a[1] + b[1]) / 2 - .03))) > 0 else -n
        shape.facing([shape.vertex((x, -q[0], q[1]), n) for x, q in ((-half, a), (half, a), (half, b), (-half, b))], paint)
    for x, row in ((-half, rows[0]), (half, rows[-1])):
        shape.facing([shape.vertex(p, (x, 0, 0)) for p in row], paint)
    return shape


SILL = [(-.05, .122), (.008, .106), (.034, .040), (.046, -.010), (.032, -.032), (-.05, -.036)]


def clean_sill():
    """Nobody will know why the car looks lower."""
    return led(SILL, "ink")


def red_line():
    """Red means fast, even to the postman."""
    shape = led(SILL, "ink").box((0, -.044, .006), (1.64, .012, .016), "tomato")
    for side in (1, -1):
        fin = Shape().prism([(-.06, -.030), (.055, -.030), (.012, .125), (-.030, .118)], .012, "tomato", .003)
        shape.add(fin, Matrix.Translation((side * .775, -.046, 0)) @ Matrix.Scale(side, 4, Vector((1, 0, 0))))
    return shape


def doorstep():
    """For getting in with dignity."""
    shape = led([(-.06, .046), (.122, .040), (.122, .008), (-.06, -.004)], "wood dark")
    for k in range(4):
        shape.box((0, -.012 - k * .030, .046), (1.60, .024, .012), "wood pale", .003)
    for side in (1, -1):
        shape.box((side * .815, -.055, .030), (.016, .145, .044), "brass", .004)
    return shape.box((0, -.128, .026), (1.645, .014, .044), "brass", .004)


def organ_pipes():
    """In G major."""
    shape = led([(-.05, .070), (.008, .060), (.014, .030), (-.05, .020)], "ink", .80)
    for k, z in enumerate((.058, .000)):
        y = -.050
        shape.tube([(-.80, .02, z + .02), (-.74, y, z), (.66 - .10 * k, y, z),
                   (.74 - .10 * k, y - .012, z - .004)], .029, "chrome", 9)
        end = turned_to((.735 - .10 * k, y - .012, z - .004), (1, -.1, 0))
        shape.lathe([(.029, 0), (.037, .03), (.032, .032), (0, .010)], "steel", 10, end)
        for x in (-.45, 0, .42):
            shape.lathe([(.031, -.010), (.033, 0), (.031, .010)], "trim", 10, turned_to((x, y, z), (1, 0, 0)))
    return shape


def garden_fence():
    """Good neighbours need one, also at the lights."""
    shape = Shape()
    for z in (.035, .135):
        shape.box((0, -.012, z), (1.64, .034, .024), "white", .003)
    pale = Shape().prism([(-.027, -.040), (.027, -.040), (.027, .175), (0, .208), (-.027, .175)], .014, "white", .004)
    for x in np.linspace(-.80, .80, 19):
        shape.add(pale, Matrix.Translation((x, -.043, 0)))
    for x, paint in ((-.62, "petal red"), (-.18, "petal yellow"), (.27, "petal rose"), (.71, "petal red")):
        shape.tube([(x, -.050, -.03), (x + .01, -.062, .06), (x, -.060, .13)], .004, "leaf", 4)
        shape.ball((x, -.064, .135), (.020, .012, .020), paint, 1).ball((x, -.076, .135), .008, "petal yellow", 0)
        shape.ball((x + .018, -.058, .05), (.018, .006, .009), "leaf light", 0)
    return shape


def fairground():
    """Eleven bulbs on a red board. Candyfloss not included."""
    shape = led([(-.05, .095), (.010, .088), (.022, .075), (.022, -.012), (.010, -.026), (-.05, -.030)], "tomato")
    for z in (.080, -.014):
        shape.box((0, -.024, z), (1.645, .010, .012), "brass", .003)
    for x in np.linspace(-.76, .76, 11):
        at = turned_to((x, -.022, .033), (0, -1, 0))
        shape.lathe([(.026, 0), (.024, .008)], "brass", 8, at)
        shape.lathe([(.019, .006), (.022, .018), (.014, .032), (0, .037)], "bulb lit", 8, at)
    return shape
