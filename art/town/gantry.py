"""The automatic wash's gantry with its three brushes, which wash.py puts on its rails.

All looks towards -y. The gantry's origin lies between its two upright brushes, on the floor.
"""
import math

from facade import quad
from kit import Matrix, Shape, Vector, lerp, place

BRUSH, REST = .42, 1.55                               # radius, and where a brush's surface rests beside the middle
HOME = 9.6                                            # in the tunnel
POSTS, HIGH = 2.95, 3.28                              # middle of a post, and of the head


def strips(high, out, paints, fins=28, rows=7):
    """A brush that turns about z: felt strips in rows of two colours, swept back as if it were turning."""
    shape = Shape()
    shape.limb((0, 0, -.08), (0, 0, high + .08), .055, .055, "steel", 8, ends=False)
    shape.lathe([(.30 * out, .02), (.34 * out, high / 2), (.30 * out, high - .02)], paints[0], 10)
    for row in range(rows):
        top, bottom = high * (row + 1) / rows, high * row / rows
        for k in range(fins):
            a = 2 * math.pi * (k + .5 * (row % 2)) / fins
            reach = out * (.90 + .10 * ((k * 7 + row * 3) % 5) / 4)
            droop = .04 + .045 * ((k * 5 + row) % 3)
            ends = []                                 # of the strip: at the core, half way, outside
            for away, lag, upper, lower in ((.25 * out, 0, top, bottom + .02),
                                            (.68 * reach, .16, top - .5 * droop, bottom - .3 * droop),
                                            (reach, .46, top - droop, bottom - droop + .03)):
                ends.append([(away * math.cos(a + lag), away * math.sin(a + lag), z) for z in (upper, lower)])
            normal = Vector((math.cos(a + .9), math.sin(a + .9), .25)).normalized()
            for side in (1, -1):                      # seen from both
                strip = [[shape.vertex(p, normal) for p in end] for end in ends]
                for (a1, b1), (a2, b2) in zip(strip, strip[1:]):
                    shape.face([a1, a2, b2, b1][::side], paints[row % 2])
    return shape


def jet_bar(shape, x, y, low, high, count):
    shape.limb((x, y, low), (x, y, high), .022, .022, "chrome", 6)
    inward = -1 if x > 0 else 1
    for k in range(count):
        z = lerp(low + .12, high - .12, k / (count - 1))
        shape.limb((x, y, z), (x + .07 * inward, y, z), .020, .012, "door brass", 5, ends=False)


def post(shape, x):
    out = 1 if x > 0 else -1
    shape.box((x, 0, 1.62), (.40, 1.10, 2.96), "white", .09)
    for y in (-.562, .562):
        shape.box((x, y, 1.55), (.22, .02, 2.3), "door sea", .008)
    shape.box((x, 0, .16), (.46, 1.52, .18), "door navy", .04)
    for y in (-.56, .56):                             # wheels on the rail, and what pushes feet aside
        shape.lathe([(.05, -.05), (.13, -.05), (.13, .05), (.05, .05)], "steel", 14, place((x, y, .13), 90, 90), sharp=(1, 2))
        shape.lathe([(.05, 0), (0, .012)], "door brass", 10, place((x + .06 * out, y, .13), 90, 90 * out))
        shape.box((x, y * 1.42, .13), (.30, .05, .12), "door brass", .02)
    for k in range(7):                                # stripes warn who walks beside it
        shape.box((x, -.574, .48 + .11 * k), (.22, .012, .05), "door brass", .004)
    for y in (-.42, .42):
        jet_bar(shape, x - .30 * out, y, .35, 2.7, 8)


LAMPS = (1.98, 2.24, 2.50)                            # soap, rinse, dry


def lamp(number, paint):
    """Burns on both sides of the head."""
    shape = Shape()
    for turn in (0, 180):
        shape.lathe([(.088, 0), (.062, .048), (0, .048)], paint, 12, place(turn=turn) @ place((LAMPS[number], -.575, HIGH), 0, 90))
    return shape


def gantry():
    """Two posts on wheels, a round head with the sign, bars of jets, and an air knife behind."""
    shape = Shape()
    for x in (-POSTS, POSTS):
        post(shape, x)
    # the head: a long loaf with a soft edge, open below
    head = [(-3.15, 2.92), (3.15, 2.92), (3.15, 3.22)]
    head += [(3.15 - .42 * (1 - math.cos(a)), 3.22 + .42 * math.sin(a)) for a in (math.radians(15 * k) for k in range(1, 7))]
    head += [(-x, z) for x, z in reversed(head[2:])]
    shape.prism(head, 1.14, "white", .05, place((0, -.57, 0)))
    for turn in (0, 180):
        side = Shape()
        side.box((0, -.58, HIGH), (2.6, .03, .40), "door sea", .01)
        side.text("BUBBLES", .36, "sign lit", place((0, -.60, HIGH)), 1)
        for x in LAMPS:
            side.lathe([(.105, 0), (.085, .02), (0, .02)], "trim", 12, place((x, -.57, HIGH), 0, 90))
        for x, z, r, paint in ((-2.2, 3.34, .15, "white in"), (-1.94, 3.22, .09, "sky in"), (-2.46, 3.20, .10, "sky in"),
                               (-2.33, 3.50, .07, "white in")):
            side.ball((x, -.59, z), (r, r * .35, r), paint, 2 if r > .12 else 1)
        shape.add(side, place(turn=turn))
    for x in (-1.52, 1.52):                           # guides of the roof's brush
        shape.box((x, -.86, 3.16), (.15, .17, 1.02), "door navy", .03)
        shape.box((x, -.68, 3.40), (.10, .30, .12), "steel", .02)
    for x in (-REST - BRUSH, REST + BRUSH):           # rails of the upright ones
        shape.box((x * .82, 0, 2.90), (1.5, .16, .10), "steel", .02)
    shape.limb((-1.55, .50, 2.55), (1.55, .50, 2.55), .095, .095, "white", 12)       # the air knife
    shape.box((0, .50, 2.445), (2.9, .04, .05), "trim", .01)
    for x in (-1.25, 0, 1.25):
        shape.tube([(x, .50, 2.60), (x, .46, 2.78), (x, .34, 2.95)], .065, "rubber", 10)
    return shape


def roller():
    """For the roof: it turns about x."""
    lying = Matrix.Translation((-1.4, 0, 0)) @ Matrix.Rotation(math.pi / 2, 4, "Y")
    return Shape().add(strips(2.8, .34, ("white cloth", "tomato cloth"), 22, 8), lying)


def arms():
    """Carry the roof's brush; they slide down out of their guides."""
    shape = Shape()
    for x in (-1.52, 1.52):
        shape.box((x, 0, .55), (.06, .09, 1.16), "steel", .012)
        shape.lathe([(.10, -.04), (.10, .04), (0, .05)], "door brass", 12, place((x, 0, 0), 90, 90), sharp=(1,))
    return shape


def parts():
    """The gantry and all that moves or shines on it: the names are those for which the game looks."""
    x = REST + BRUSH
    hung = [("sm_carWashBrushes_brushM_L", strips(2.25, BRUSH, ("sea cloth", "white cloth")), (-x, 0, .42), 0),
            ("sm_carWashBrushes_brushM_R", strips(2.25, BRUSH, ("brass cloth", "white cloth")), (x, 0, .42), 0),
            ("RoofArms", arms(), (0, -.86, 2.55), 0), ("RoofArms/RoofBrush", roller(), (0, 0, 0), 0)]
    hung += [(name, lamp(number, paint), (0, 0, 0), 0) for name, number, paint in
             (("Soap", 0, "neon sea"), ("Scrub", 0, "neon sea"), ("Rinse", 1, "neon brass"), ("Dry", 2, "neon rose"))]
    return [("Gantry", gantry(), (0, HOME, 0), 0)] + [(name if "/" in name else "Gantry/" + name, *rest) for name, *rest in hung]
