"""What tells one house of High Street from the next above its shop: parapets and gables, bays, balconies and signs.

All take (shape, shop, detail): 0 is the finest level, and what they leave out at 1 is smaller than a pixel or two.
"""
import math
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.realpath(__file__)))
from facade import awning, disc, quad  # noqa: E402
from kit import Shape, lerp, place  # noqa: E402

FIRST = 4.1                                           # sills of the first floor


# --- where the front meets the sky -------------------------------------------------------------

def parapet(shape, shop, detail, year="1908"):
    """The wall rises past a low roof, with a round pediment in its middle."""
    w, h, paint = shop.wide, shop.height, shop.wall
    shape.box((0, -.20, h + .06), (w, .54, .24), "white", 0 if detail else .03, skip="lr")
    shape.box((0, -.10, h + .58), (w, .26, .84), paint, skip="dlr")
    shape.box((0, -.12, h + 1.04), (w, .38, .11), "white", 0 if detail else .025, skip="lr")
    arch = [(1.15 * math.cos(a), h + 1.06 + .62 * math.sin(a)) for a in (math.pi * k / (4 if detail else 10) for k in range(5 if detail else 11))]
    shape.prism(arch, .22, "white", matrix=place((0, -.24, 0)))
    if not detail:
        shape.text(year, .36, shop.accent, place((0, -.25, h + 1.30)), 1)
        for x in (-w / 2 + .22, w / 2 - .22):
            shape.lathe([(.07, 0), (.05, .08), (.15, .24), (.12, .34), (0, .46)], "stone", 8, place((x, -.12, h + 1.09)))


def gable(shape, shop, outline, detail):
    """A front that stands before a roof whose gable looks at the street; a small window lights the attic."""
    h = shop.height
    shape.prism([(shop.wide * x, h - .03 + (shop.climb + .5) * z) for x, z in outline], .34, shop.wall, matrix=place((0, -.12, 0)))
    shape.box((0, -.13, h - .02), (shop.wide, .16, .14), "white", 0 if detail else .02, skip="blr")
    z = h + shop.climb * .22
    disc(shape, 0, z + .45, .96, .96, shop.trim, -.13, 6 if detail else 16)
    disc(shape, 0, z + .45, .76, .76, "window lit", -.14, 6 if detail else 16)
    if not detail:
        shape.box((0, -.14, z + .45), (.05, .03, .76), shop.trim, skip="bud")
        shape.box((0, -.14, z + .45), (.76, .03, .05), shop.trim, skip="blr")


def steps(shape, shop, detail, count=4):
    """Like stairs up to the ridge, each with a slab on it."""
    half = [(lerp(.5, .10, k / count), (k + 1 + up) / (count + 1)) for k in range(count + 1) for up in (-1, 0)]
    half = [(.5, 0)] + [(x, z) for x, z in half if z > 0 or x < .5]
    gable(shape, shop, half + [(-x, z) for x, z in reversed(half)], detail)
    for k in range(count + 1):
        outer, inner, z = lerp(.5, .10, k / count), lerp(.5, .10, (k + 1) / count) if k < count else 0, (k + 1) / (count + 1)
        for side in (-1, 1):
            shape.box((side * shop.wide * (outer + inner) / 2, .05, shop.height - .03 + (shop.climb + .5) * z + .03),
                      (shop.wide * (outer - inner) + .08, .44, .08), "white", skip="d")


def bell(shape, shop, detail):
    """Curves that swing in, out and together, under a small pediment."""
    half = [(.5, 0), (.5, .16), (.47, .20), (.42, .21), (.385, .26), (.37, .36), (.35, .47), (.30, .55), (.235, .60), (.20, .66),
            (.185, .76), (.18, .86)]
    half = half[::2] + [half[-1]] if detail else half
    gable(shape, shop, half + [(0, 1.02)] + [(-x, z) for x, z in reversed(half)], detail)
    high = shop.height + (shop.climb + .5) * .87
    shape.box((0, .05, high), (shop.wide * .42, .46, .09), "white")


# --- on the first floor ------------------------------------------------------------------------

def oriel(shape, shop, detail, wide=2.9, deep=.72):
    """A bay that looks up and down the street."""
    a, b, z0, z1 = wide / 2, wide / 2 - .62, FIRST - .22, FIRST + 1.62
    corners = [(-a, 0), (-b, -deep), (b, -deep), (a, 0)]
    for k, ((x0, y0), (x1, y1)) in enumerate(zip(corners, corners[1:])):
        long, turn = math.hypot(x1 - x0, y1 - y0), math.degrees(math.atan2(y1 - y0, x1 - x0))
        side = Shape()
        for low, high, y, paint in ((z0 - .36, z0 + .42, 0, shop.accent), (z0 + .42, z1, .03, "window lit"), (z1, z1 + .26, 0, shop.accent)):
            quad(side, 0, long, low, high, y, paint)
        if not detail:
            quad(side, .10, long - .10, z0 - .22, z0 + .26, -.012, shop.trim)
            quad(side, .14, long - .14, z0 - .18, z0 + .22, -.016, shop.accent)
            for x in (.035, long - .035, *(long * i / 3 for i in (1, 2) if k == 1)):
                side.box((x, 0, (z0 + .42 + z1) / 2), (.07, .08, z1 - z0 - .42), shop.trim, skip="bud")
            side.box((long / 2, 0, z0 + 1.42), (long, .07, .06), shop.trim, skip="blr")
        side.box((long / 2, -.03, z0 + .42), (long + .05, .14, .07), shop.trim, skip="blr")
        shape.add(side, place((x0, y0, 0), turn))
    shape.polygon([(x * .8, y * .5, z0 - .62) for x, y in corners], shop.accent, (0, 0, -1))
    for (x0, y0), (x1, y1) in zip(corners, corners[1:]):
        shape.polygon([(x0 * .8, y0 * .5, z0 - .62), (x1 * .8, y1 * .5, z0 - .62), (x1, y1, z0 - .36), (x0, y0, z0 - .36)], shop.trim,
                      (y1 - y0, x0 - x1, -.6))
        shape.polygon([(x0 * 1.06, y0 * 1.1, z1 + .24), (x1 * 1.06, y1 * 1.1, z1 + .24), (x1 * .6, 0, z1 + .72), (x0 * .6, 0, z1 + .72)], "slate",
                      (y1 - y0, x0 - x1, 1))


def balcony(shape, shop, detail):
    """An iron rail with pots behind it."""
    wide, z = shop.wide - 1.1, FIRST - .36
    shape.box((0, -.42, z), (wide, .84, .12), "stone", 0 if detail else .02, skip="b")
    for x in (-wide / 2 + .25, wide / 2 - .25):
        shape.box((x, -.25, z - .20), (.14, .48, .28), "stone", skip="bu")
    shape.box((0, -.80, z + .92), (wide, .05, .05), "iron", skip="b")
    for x, y, long in ((-wide / 2, -.40, .80), (wide / 2, -.40, .80)):
        shape.box((x, y, z + .92), (.05, long, .05), "iron", skip="b")
    bars = round(wide / (.5 if detail else .17))
    for k in range(bars + 1):
        shape.box((lerp(-wide / 2, wide / 2, k / bars), -.80, z + .48), (.022, .022, .86), "iron", skip="udb")
    for k, x in enumerate((-wide * .36, wide * .02, wide * .38) if not detail else ()):
        shape.lathe([(.11, 0), (.15, .24)], "roof", 7, place((x, -.58, z + .06)))
        shape.ball((x, -.58, z + .46), (.24, .20, .24), ("leaf", "leaf light", "leaf dark")[k], 1, .2, k)


def shades(shape, shop, detail):
    """Small striped awnings over the upper windows."""
    count = max(2, round(shop.wide / 2.3))
    for k in range(count if not detail else 0):
        x = shop.wide * ((k + .5) / count - .5)
        awning(shape, x - .62, x + .62, FIRST + 1.52, shop.cloth or "sea cloth", .55, .34)


def blade(shape, shop, detail):
    """The name once more, upright and in neon: one reads it from the far end of the street."""
    x, z, high = .45 - shop.wide / 2, FIRST - .1, .42 * len(shop.words) + .2
    shape.box((x, -.62, z + high / 2), (.16, .62, high), shop.accent, 0 if detail else .04)
    for at in (z + .25, z + high - .25):
        shape.box((x, -.16, at), (.05, .36, .05), "iron", skip="bf")
    for way in (-1, 1) if not detail else ():
        for k, letter in enumerate(shop.words):
            shape.text(letter, .42, "neon rose", place((x + way * .083, -.62, z + high - .31 - .42 * k), 90 * way), 1)
