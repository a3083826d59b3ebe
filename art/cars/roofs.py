"""What the tuning garage fits to roof, tail and towing eye."""
import math

import numpy as np
from kit import Matrix, Shape, place
from pieces import body, hollow, hump, ring, skin, turned_to


# --- roof tops: stand on a place of about .7 by .7 ----------------------------------------------

def light_bar():
    """Finds the last parking space behind the mill."""
    shape = Shape().box((0, 0, .075), (1.04, .070, .082), "ink", .014)
    for k in range(6):
        x = -.415 + k * .166
        shape.box((x, -.033, .075), (.142, .016, .060), "chrome", .005).box((x, -.040, .075),
                  (.124, .012, .046), "headlamp lit", .004)
    for side in (1, -1):
        shape.box((side * .43, .015, -.010), (.045, .075, .11), "trim", .006)
    return shape


def periscope():
    """A mouth for air, as rally cars had it."""
    shape = hump([(-.17, .135, .090), (-.10, .155, .100), (.06, .145, .078), (.20, .11, .036), (.27, .07, .004)], "ink", 3)
    shape.box((0, -.172, .040), (.22, .012, .068), "grille", .006)
    for k in (-1, 0, 1):
        shape.box((0, -.180, .040 + k * .022), (.22, .008, .005), "steel")
    return shape.box((0, -.176, .088), (.23, .020, .010), "tomato", .003)


def bars(shape, ys=(-.33, .33), wide=1.0, high=.062):
    """Two bars on four feet."""
    for y in ys:
        shape.box((0, y, high), (wide, .045, .024), "trim", .006)
        for side in (1, -1):
            shape.box((side * (wide / 2 - .07), y, high / 2 - .035), (.05, .055, high + .06), "trim", .006)
    return shape


def holiday_box():
    """Two weeks of seaside for four, or one accordion."""
    shape = bars(Shape())
    rows = []
    for y, half, low, high in ((-.66, .10, .105, .150), (-.62, .22, .088, .205), (-.42, .285, .082, .285), (.10, .30, .082, .310), (.52, .29, .082, .300),
                               (.62, .24, .088, .26), (.655, .12, .12, .20)):
        rows.append([(x, y, (low + high) / 2 + (high - low) / 2 * z) for x, z in
                     ((half * math.copysign(abs(math.cos(a)) ** .55, math.cos(a)), math.copysign(abs(math.sin(a)) ** .55, math.sin(a)))
                      for a in np.linspace(0, 2 * math.pi, 14, endpoint=False))])
    skin(shape, rows, "cream", closed=True)
    for row in (rows[0], rows[-1]):
        shape.facing([shape.vertex(p, (0, row[0][1], 0)) for p in row], "cream")
    for side in (1, -1):
        shape.box((side * .296, .06, .165), (.016, 1.02, .018), "sea", .004)
        for y in (-.20, .34):
            shape.box((side * .300, y, .165), (.020, .05, .042), "chrome", .004)
    return shape


def shark():
    """Radio reception, and respect at the beach."""
    shape = Shape()
    rows = []
    for z, y0, y1, half in ((-.05, -.125, .135, .036), (.004, -.120, .128, .034), (.030, -.075, .112, .024), (.085, .005, .098, .014), (.128, .066, .108, .007),
                            (.146, .096, .118, .003)):
        rows.append([(half * math.sin(a), (y0 + y1) / 2 - (y1 - y0) / 2 * math.cos(a), z)
                    for a in np.linspace(0, 2 * math.pi, 12, endpoint=False)])
    return skin(shape, rows, "ink", closed=True)


def canoe():
    """The lake is forty minutes away. One never knows."""
    shape = bars(Shape(), (-.34, .34), .96)
    ys = np.linspace(-1.02, 1.02, 13)
    hull = [(y, .235 * (1 - (abs(y) / 1.04) ** 2.6) + .004, .080 + .12 * \
             (abs(y) / 1.02) ** 4, .285 + .085 * (abs(y) / 1.02) ** 3) for y in ys]
    shape.add(hollow(hull, .018, "tomato", "wood pale"))
    for side in (1, -1):
        shape.tube([(side * half, y, edge + .002) for y, half, _, edge in hull], .012, "wood", 5)
    for y in (-.42, .42):
        shape.box((0, y, .262), (.39, .10, .016), "wood", .004)
    shape.limb((-.10, -.62, .268), (.07, .62, .272), .011, .011, "wood pale", 6)
    shape.add(Shape().box((0, 0, 0), (.105, .24, .012), "cream", .005), place((.085, .72, .276), turn=-8))
    for y in (-.34, .34):
        shape.tube([(-.24, y, .08), (-.235, y, .27), (0, y, .302), (.235, y, .27), (.24, y, .08)], .006, "brass", 4)
    return shape


def bicycle():
    """For the way home from the tuning garage."""
    shape = bars(Shape(), (-.34, .34), .96)
    frame, z = "sea", .30
    for y in (-.40, .42):
        shape.add(ring((0, y, z), .225, .015, "tyre", "yz", 20, 6)).add(ring((0, y, z), .207, .008, "chrome", "yz", 16, 4))
        for k in range(5):
            a = math.pi * k / 5
            shape.tube([(0, y + .2 * math.cos(a), z + .2 * math.sin(a)),
                       (0, y - .2 * math.cos(a), z - .2 * math.sin(a))], .0025, "steel", 3)
        shape.limb((-.03, y, z), (.03, y, z), .018, .018, "steel", 6)
    head, seat, crank, rear = (0, -.29, .62), (0, .16, .58), (0, .05, .285), (0, .42, z)
    for a, b, r in ((head, crank, .015), (head, seat, .014), (seat, crank, .014),
                    (crank, rear, .010), (seat, rear, .009), (head, (0, -.40, z), .012)):
        shape.tube([a, b], r, frame, 6)
    shape.tube([head, (0, -.275, .68)], .011, "chrome", 6)
    shape.tube([(-.19, -.17, .69), (-.17, -.26, .70), (0, -.275, .69),
               (.17, -.26, .70), (.19, -.17, .69)], .010, "chrome", 6)
    shape.tube([seat, (0, .175, .655)], .011, "chrome", 6)
    shape.ball((0, .19, .668), (.055, .10, .022), "leather", 1)
    shape.box((0, -.43, .60), (.26, .18, .15), "wood pale", .02, taper=(1.15, 1.15))
    shape.box((0, -.43, .668), (.26, .17, .02), "crust", .004)
    shape.tube([(.04, -.44, .62), (.02, -.43, .82)], .022, "bread", 6)
    shape.tube([(-.04, -.44, .62), (-.06, -.41, .79)], .022, "crust", 6)
    shape.lathe([(.05, -.006), (.05, .006)], "chrome", 10, turned_to((.02, .05, .285), (1, 0, 0)))
    return shape


def wind_up_key():
    """Three turns to the harbour, five with passengers."""
    shape = Shape().lathe([(.105, -.06), (.105, .008), (.085, .022),
                  (.040, .026), (.030, .034), (.030, .30), (0, .31)], "brass", 14)
    shape.lathe([(.042, .10), (.048, .115), (.042, .13)], "door brass", 12)
    for side in (1, -1):
        shape.add(ring((side * .128, 0, .40), .098, .031, "brass", "xz", 16, 8))
    return shape.box((0, 0, .39), (.10, .055, .16), "brass", .018)


def captain_duck():
    """Of the harbour bath, retired."""
    shape = Shape().box((0, .02, -.02), (.26, .30, .09), "trim", .02)
    body(shape, [(-.235, .03, .10, .15), (-.20, .12, .045, .20), (-.06, .195, .012, .245), (.10, .185, .012, .235),
                 (.21, .115, .06, .245), (.275, .05, .15, .275), (.295, .008, .24, .29)], "petal yellow", count=14)
    shape.ball((0, -.11, .335), (.125, .125, .120), "petal yellow", 2)
    shape.ball((0, -.245, .318), (.062, .060, .018), "apricot", 1).ball((0, -.235, .300), (.050, .045, .012), "apricot", 1)
    for side in (1, -1):
        shape.ball((side * .056, -.212, .365), (.017, .012, .022), "ink", 1)
        shape.ball((side * .062, -.222, .373), .006, "white", 0)
        shape.ball((side * .185, .05, .155), (.025, .115, .062), "brass", 1)
    shape.lathe([(.092, .432), (.096, .452), (.125, .475), (.118, .492), (0, .500)],
                "white", 14, Matrix.Translation((0, -.105, -.004)))
    shape.lathe([(.094, .428), (.099, .452)], "navy", 14, Matrix.Translation((0, -.105, 0)))
    return shape.box((0, -.212, .438), (.12, .075, .010), "ink", .004).lathe([(.018, 0), (.014, .006), (0, .007)], "brass", 8,
                                                                            turned_to((0, -.212, .462), (0, -1, .3)))


def storks_nest():
    """Brings luck, and a little noise in the morning."""
    shape = Shape().box((0, 0, -.02), (.34, .34, .09), "wood", .01)
    for k in range(26):
        a, r = k * 2.4, .235 + .035 * math.sin(k * 5.1)
        z, b = .045 + .10 * ((k * 7) % 13) / 13, a + 1.15
        shape.tube([(r * math.cos(a), r * math.sin(a), z), (r * math.cos(b), r * math.sin(b), z + .03 * math.sin(k))], .0125,
                   ("wood dark", "wood", "wood pale")[k % 3], 4)
    shape.lathe([(.18, .02), (.235, .03), (.245, .13), (.20, .15), (.14, .09), (0, .07)], "hay", 14)
    for x, y in ((.075, -.05), (.10, .04)):
        shape.ball((x, y, .115), (.036, .036, .046), "cream", 1)
    for side in (.035, -.035):
        shape.limb((side - .03, .03, .08), (side - .03, .04, .335), .008, .008, "tomato", 5)
    body(shape, [(-.12, .03, .375, .43), (-.07, .075, .325, .44), (.04, .085, .32, .435), (.16, .05, .325, .385),
                 (.25, .01, .315, .335)], "white", -.03, 10)
    for side in (1, -1):
        shape.ball((-.03 + side * .076, .10, .372), (.016, .135, .040), "ink", 1)
    shape.tube([(-.03, -.09, .40), (-.03, -.145, .47), (-.03, -.125, .56),
               (-.03, -.14, .61)], [.036, .024, .019, .022], "white", 8)
    shape.ball((-.03, -.150, .628), (.030, .038, .030), "white", 1)
    shape.lathe([(.013, 0), (.010, .08), (0, .17)], "tomato", 6, turned_to((-.03, -.175, .622), (0, -1, -.22)))
    for side in (1, -1):
        shape.ball((-.03 + side * .026, -.162, .634), .0055, "ink", 0)
    return shape


# --- towing hooks: stick out of the bumper, forward ----------------------------------------------

def red_ring():
    """Painted red, as the rules of racing ask."""
    shape = Shape().limb((0, .08, 0), (0, -.045, 0), .013, .013, "steel", 8).lathe([(.030, 0), (.030, .010), (.014, .014)], "steel", 10,
                                                                                  turned_to((0, .012, 0), (0, -1, 0)))
    return shape.add(ring((0, -.092, 0), .046, .012, "tomato", "yz", 16, 7))


def strap():
    """Woven, and stronger than it looks."""
    shape = Shape().box((0, .05, 0), (.060, .14, .016), "steel", .004)
    line = [(-.005, .006), (-.085, .010), (-.150, -.010), (-.160, -.036), (-.125, -.052), (-.060, -.036), (-.005, -.014)]
    for (ya, za), (yb, zb) in zip(line, line[1:]):
        part = Shape().box((0, 0, 0), (.050, math.hypot(yb - ya, zb - za) + .008, .009), "tomato", .003)
        shape.add(part, Matrix.Translation((0, (ya + yb) / 2, (za + zb) / 2))
                  @ Matrix.Rotation(math.atan2(zb - za, yb - ya), 4, "X"))
    return shape.box((0, -.045, .012), (.052, .020, .010), "white", .003)


def cow_bell():
    """From the top pasture. Rings on cobbles."""
    shape = Shape().tube([(0, .07, .012), (0, -.075, .012), (0, -.085, 0)], .010, "steel", 7)
    shape.box((0, -.070, -.012), (.060, .024, .050), "leather", .006)
    shape.lathe([(0, -.034), (.026, -.038), (.036, -.060), (.044, -.110), (.060, -.142), (.058, -.146), (.040, -.120)], "brass", 14,
                Matrix.Translation((0, -.070, 0)))
    return shape.lathe([(.038, -.082), (.0415, -.092)], "tomato", 14,
                       Matrix.Translation((0, -.0705, 0))).ball((0, -.070, -.142), .016, "steel", 1)


def anchor():
    """Does not replace the handbrake."""
    shape = Shape().limb((0, .08, .02), (0, -.055, .02), .012, .012, "steel", 7)
    shape.add(ring((0, -.060, .010), .020, .006, "steel", "xz", 12, 5))
    shape.tube([(0, -.060, -.008), (0, -.060, -.150)], .011, "navy", 7)
    shape.tube([(-.052, -.060, -.034), (.052, -.060, -.034)], .009, "navy", 6)
    curve = [(.078 * math.sin(a), -.060, -.082 - .072 * math.cos(a)) for a in np.linspace(-1.35, 1.35, 11)]
    shape.tube(curve, .010, "navy", 7)
    for side in (1, -1):
        tip = Shape().prism([(-.022, -.004), (.022, -.004), (0, .034)], .010, "navy", .002)
        shape.add(tip, Matrix.Translation((side * .077, -.065, -.100)) @ Matrix.Rotation(math.radians(side * 14), 4, "Y"))
    return shape


def catch_of_the_day():
    """Fresh since last summer."""
    shape = Shape().tube([(0, .07, .01), (0, -.060, .01), (0, -.084, -.004),
                  (0, -.076, -.028), (0, -.058, -.026)], .007, "steel", 6)
    rows = []
    for z, long, half in ((-.026, .012, .010), (-.048, .030, .018), (-.090, .042, .023), (-.140, .034, .017), (-.176, .014, .008), (-.190, .012, .006),
                          (-.222, .042, .003)):
        rows.append([(half * math.cos(a), -.070 + long * math.sin(a), z)
                    for a in np.linspace(0, 2 * math.pi, 10, endpoint=False)])
    skin(shape, rows, "sea", closed=True)
    shape.ball((0, -.102, -.100), (.015, .018, .044), "cream", 1).ball((0, -.026, -.100), (.004, .020, .030), "navy", 0)
    for side in (1, -1):
        shape.ball((side * .017, -.084, -.050), (.005, .008, .008), "white", 1)
        shape.ball((side * .021, -.086, -.050), .004, "ink", 0)
    return shape


# --- spoilers: 1.40 across; they look back on the car from its tail ---------------------------------

def ducktail():
    """The quiet sort of fast."""
    rows = []
    for x in np.linspace(-.69, .69, 13):
        e = 1 - (abs(x) / .70) ** 6 * .75
        b = -.050 * (abs(x) / .7) ** 2
        rows.append([(x, -.13 + b * 0, -.05), (x, -.125 - b, .004), (x, -.03 - b, .018 * e), (x, .065 + b, .052 * e), (x, .105 + b, .078 * e),
                     (x, .116 + b, .074 * e), (x, .104 + b, .040 * e), (x, .090 + b, -.05)])
    shape = skin(Shape(), rows, "ink")
    for row in (rows[0], rows[-1]):
        shape.facing([shape.vertex(p, (row[0][0], 0, 0)) for p in row], "ink")
    return shape


def blade(wide, deep, thick, paint="ink"):
    """A wing's section, curved upwards at its rear edge."""
    top = [(-.50, .10), (-.42, .55), (-.20, .80), (.10, .75), (.38, 1.15), (.50, 1.90),
            (.51, 1.60), (.40, .55), (.10, -.25), (-.20, -.35), (-.44, -.20)]
    rows = [[(x, y * deep, z * thick) for y, z in top] for x in (-wide / 2, wide / 2)]
    shape = Shape()
    n = len(top)
    for k in range(n):
        (ya, za), (yb, zb) = top[k], top[(k + 1) % n]
        normal = (0, (za - zb) * thick * -1, (yb - ya) * deep * -1)
        normal = tuple(-v for v in normal)
        if normal[1] * (ya + yb) * deep + normal[2] * ((za + zb) * thick / 2 - .35 * thick) * 2 < 0:
            normal = tuple(-v for v in normal)
        a, b = rows[0][k], rows[0][(k + 1) % n]
        shape.facing([shape.vertex(p, normal) for p in (a, b, (wide / 2, *b[1:]), (wide / 2, *a[1:]))], paint)
    for row in rows:
        shape.facing([shape.vertex(p, (row[0][0], 0, 0)) for p in row], paint)
    return shape


def wing():
    """The classic of the harbour car park."""
    shape = Shape().add(blade(1.46, .26, .022), place((0, .04, .235), lean=7))
    for side in (1, -1):
        shape.add(Shape().prism([(-.15, -.075), (.15, -.055), (.15, .075), (-.11, .060)], .016, "tomato", .004),
                  Matrix.Translation((side * .738, .04, .245)) @ Matrix.Rotation(math.pi / 2, 4, "Z"))
        shape.box((side * .42, .015, .085), (.022, .115, .33), "trim", .005, taper=(1, .75))
        shape.box((side * .42, .015, -.004), (.070, .16, .022), "trim", .006)
    return shape


def swan():
    """Hangs from two necks, high in the clean air."""
    shape = Shape().add(
    blade(
        1.56, .30, .024), place(
            (0, .07, .345), lean=9)).add(
                blade(
                    1.50, .10, .014, "tomato"), place(
                        (0, .235, .425), lean=26))
    for side in (1, -1):
        neck = [(side * .36, -.10, -.09), (side * .36, -.10, .16), (side * .36, -.085, .36),
                 (side * .36, -.02, .435), (side * .36, .05, .415), (side * .36, .07, .36)]
        rows = [[(x + a, y + b, z) for a, b in ((.010, -.045), (.010, .045), (-.010, .045), (-.010, -.045))]
                  for x, y, z in neck]
        for k in range(4):
            j, n = (k + 1) % 4, ((1, 0, 0), (0, 1, 0), (-1, 0, 0), (0, -1, 0))[k]
            for a, b in zip(rows, rows[1:]):
                shape.facing([shape.vertex(p, n) for p in (a[k], a[j], b[j], b[k])], "trim")
        shape.box((side * .36, -.10, -.002), (.075, .17, .024), "trim", .006)
        shape.add(Shape().prism([(-.20, -.10), (.20, -.06), (.20, .13), (-.14, .08)], .014, "ink", .004),
                  Matrix.Translation((side * .785, .09, .36)) @ Matrix.Rotation(math.pi / 2, 4, "Z"))
    return shape


def biplane():
    """From the airfield's attic. Please do not exceed take-off speed."""
    shape = Shape()
    for z, wide, paint in ((.115, 1.34, "cream"), (.385, 1.52, "tomato")):
        shape.add(blade(wide, .27, .020, paint), place((0, .03 + .05 * (z > .2), z), lean=5))
    for side in (1, -1):
        for x in (.28, .60):
            for y in (-.05, .09):
                shape.limb((side * x, y, .115), (side * x, y + .05, .385), .009, .009, "wood", 6)
        for a, b in (((.28, .115), (.60, .385)), ((.60, .115), (.28, .385))):
            shape.tube([(side * a[0], .02, a[1]), (side * b[0], .07, b[1])], .003, "steel", 4)
        shape.box((side * .28, .02, .030), (.030, .12, .17), "wood", .006)
    shape.lathe([(.075, 0), (.070, .006), (0, .007)], "navy", 16,
                Matrix.Translation((.55, .08, .402)) @ Matrix.Rotation(.08, 4, "X"))
    shape.lathe([(.075, 0), (.070, .006), (0, .007)], "navy", 16,
                Matrix.Translation((-.55, .08, .402)) @ Matrix.Rotation(.08, 4, "X"))
    return shape


def weekend_case():
    """A chrome rack and one good case: for classics, and for people who look like it."""
    shape = Shape()
    for x in np.linspace(-.30, .30, 5):
        shape.tube([(x, -.13, .030), (x, .13, .030)], .007, "chrome", 6)
    shape.tube([(-.33, -.13, .03), (.33, -.13, .03), (.35, -.10, .03), (.35, .10, .03), (.33, .13, .03), (-.33, .13, .03), (-.35, .10, .03), (-.35, -.10, .03),
                (-.33, -.13, .03)], .009, "chrome", 6)
    for x in (-.30, .30):
        for y in (-.10, .10):
            shape.limb((x, y, -.06), (x, y, .028), .008, .008, "chrome", 6)
    shape.box((0, 0, .125), (.56, .22, .17), "leather", .022)
    for x in (-.16, .16):
        shape.box((x, 0, .125), (.030, .228, .178), "wood pale", .006).box(
            (x, .114, .150), (.042, .010, .034), "brass", .003)
    for sx in (-1, 1):
        for sy in (-1, 1):
            shape.box((sx * .262, sy * .094, .200), (.045, .042, .026), "brass", .008)
    shape.tube([(-.06, .10, .205), (-.05, .10, .235), (.05, .10, .235), (.06, .10, .205)], .007, "leather", 6)
    return shape.box((.05, .112, .100), (.09, .004, .055), "sky", .001).box(
        (-.07, .112, .095), (.06, .004, .06), "tomato", .001)


def ironing_board():
    """Presses the rear axle and the shirts."""
    edge = []
    for t in np.linspace(0, 2 * math.pi, 26, endpoint=False):
        x = .72 * math.cos(t)
        narrow = 1 if x < .20 else 1 - .55 * ((x - .20) / .52) ** 1.6
        edge.append((x, .155 * narrow * math.copysign(abs(math.sin(t)) ** (.45 if x < .2 else .9), math.sin(t))))
    board = Shape().prism(edge, .030, "sky", .010)
    shape = Shape().add(board, Matrix.Translation((0, .04, .275)) @ Matrix.Rotation(-math.pi / 2, 4, "X"))
    for x in np.linspace(-.58, .50, 7):
        wide = .155 * (1 if x < .2 else 1 - .55 * ((x - .2) / .52) ** 1.6) * 1.86
        shape.box((x, .04, .277), (.030, wide, .005), "white")
    for y in (-.04, .12):
        for side in (1, -1):
            shape.limb((side * .34, y, -.05), (-side * .26, y, .245), .011, .011, "chrome", 6)
        shape.limb((0, y - .012, .098), (0, y + .012, .098), .016, .016, "trim", 6)
    iron = [(-.11, -.052), (.05, -.052), (.125, 0), (.05, .052), (-.11, .052)]
    shape.add(Shape().prism(iron, .014, "chrome", .003), Matrix.Translation(
        (-.30, .04, .294)) @ Matrix.Rotation(-math.pi / 2, 4, "X"))
    shape.add(Shape().prism([(x * .86, y * .86) for x, y in iron], .050, "tomato", .014),
              Matrix.Translation((-.30, .04, .342)) @ Matrix.Rotation(-math.pi / 2, 4, "X"))
    return shape.tube([(-.39, .04, .335), (-.385, .04, .400), (-.27, .04, .405), (-.235, .04, .345)], .013, "trim", 7)


def park_bench():
    """Donated by the friends of the duck pond."""
    shape = Shape()
    for y, z in ((-.11, .205), (-.035, .208), (.040, .205)):
        shape.box((0, y, z), (1.30, .060, .022), "door moss", .005)
    for y, z in ((.105, .285), (.125, .365), (.145, .445)):
        shape.add(Shape().box((0, 0, 0), (1.30, .020, .062), "door moss", .005), place((0, y, z), lean=-14))
    for x in (-.52, 0, .52):
        shape.tube([(x, -.115, -.05), (x, -.115, .195), (x, .06, .195), (x, .112, .26), (x, .165, .475)], .013, "iron", 6)
        shape.tube([(x, .10, -.05), (x, .06, .195)], .013, "iron", 6)
    for x in (-.60, .60):
        shape.tube([(x, -.125, .20), (x, -.125, .305), (x, -.02, .322), (x, .13, .318)], .012, "iron", 6)
    shape.box((.20, .128, .405), (.14, .012, .036), "brass", .003)
    return shape.ball((-.40, -.02, .245), (.030, .048, .030), "pewter", 1).ball((-.40, -.070, .285), .019, "slate", 1).lathe(
        [(.006, 0), (0, .016)], "apricot", 4, turned_to((-.40, -.086, .283), (0, -1, -.2)))
