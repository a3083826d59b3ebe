"""What says "here": light round the places that one drives or walks into, and cubes that float over them.

    blender -b -P art/town/markers.py                       writes assets/models/places/*.glb
    blender -b -P art/town/markers.py -- preview DIR        also draws them
"""
import math
import os
import sys

HERE = os.path.dirname(os.path.realpath(__file__))
sys.path[:0] = [HERE, os.path.dirname(HERE)]
import clips  # noqa: E402
from facade import disc, quad  # noqa: E402
from kit import Shape, place  # noqa: E402
from models import write_models  # noqa: E402
from road import flat  # noqa: E402

ROUND = 5                                             # pieces of a corner


def outline(wide, long, radius):
    """A rectangle with round corners, counter-clockwise."""
    for k, (x, y) in enumerate(((1, 1), (-1, 1), (-1, -1), (1, -1))):
        for step in range(ROUND + 1):
            a = math.radians(90 * (k + step / ROUND))
            yield x * (wide / 2 - radius) + radius * math.cos(a), y * (long / 2 - radius) + radius * math.sin(a)


def band(shape, wide, long, radius, thick, paint):
    """A line on the ground."""
    outer, inner = list(outline(wide, long, radius)), list(outline(wide - 2 * thick, long - 2 * thick, radius - thick))
    for k in range(len(outer)):
        j = (k + 1) % len(outer)
        shape.polygon([(*p, .015) for p in (outer[k], outer[j], inner[j], inner[k])], paint, (0, 0, 1))


def curtain(wide, long, radius, high):
    """Light that rises from the ground and fades: the material is brightest where v is a half."""
    shape, line = Shape(), list(outline(wide, long, radius))
    for a, b in zip(line, line[1:] + line[:1]):
        out = b[1] - a[1], a[0] - b[0], 0
        shape.face([shape.vertex((*p, z), out, (.5, v)) for p, z, v in ((a, .02, .5), (b, .02, .5), (b, high, 1), (a, high, 1))],
                   "Beacon")
    return shape


def spot_marker():
    """Lies on the ground where a car belongs: four bright corners, and arrows that lead in."""
    shape = Shape()
    for sx in (-1, 1):
        for sy in (-1, 1):
            for x, y, w, d in ((sx * .95, sy * 2.55, .7, .10), (sx * 1.25, sy * 2.2, .10, .8)):
                flat(shape, x - w / 2, x + w / 2, y - d / 2, y + d / 2, .015, "neon sea")
    for y in (-.9, 0, .9):
        for side in (-1, 1):
            shape.polygon([(0, y - .3, .015), (0, y - .16, .015), (side * .42, y + .16, .015), (side * .42, y + .02, .015)],
                          "neon sea", (0, 0, 1))
    return shape


def stop_glow():
    """The bus stop's: a ring to step into."""
    shape = curtain(2.3, 2.3, .55, .95)
    band(shape, 2.3, 2.3, .55, .09, "neon sea")
    return shape


def cube(picture):
    """Navy, with the same picture on each side."""
    shape = Shape().box((0, 0, 0), (.52, .52, .52), "navy", .07)
    for turn in range(0, 360, 90):
        side = Shape()
        picture(side)
        shape.add(side, place((0, 0, 0), turn))
    return shape


def arrow(side):
    side.polygon([(-.13, -.266, .02), (0, -.266, -.15), (.13, -.266, .02)], "neon sea", (0, -1, 0))
    quad(side, -.05, .05, .02, .16, -.266, "neon sea")


def bus(side):
    quad(side, -.16, .16, -.08, .12, -.266, "neon sea")
    for x in (-.1, 0, .1):
        quad(side, x - .038, x + .038, .01, .08, -.269, "navy")
    for x in (-.09, .09):
        disc(side, x, -.09, .085, .085, "neon sea", -.270, 10)
        disc(side, x, -.09, .035, .035, "navy", -.272, 8)


def question_badge():
    """Over somebody who waits for work: a coin with the same word on both sides."""
    shape = Shape()
    shape.lathe([(0, -.025), (.19, -.025), (.19, -.032), (.22, -.03), (.23, 0), (.22, .03), (.19, .032), (.19, .025), (0, .025)],
                "brass", 20, place((0, 0, 0), 0, 90), sharp=(1, 2, 6, 7))
    face = Shape().text("?", .32, "sign", place((0, -.03, 0)), 2)
    disc(face, 0, 0, .378, .378, "navy", -.027, 20)
    return shape.add(face).add(face, place((0, 0, 0), 180))


def lock_post():
    """Keeps a place for cars that isn't the player's yet: a hoop that folds down, with a padlock."""
    shape = Shape()
    shape.box((0, 0, .02), (.95, .22, .04), "iron", .01)
    shape.tube([(-.4, 0, .03), (-.4, 0, .5), (-.3, 0, .62), (.3, 0, .62), (.4, 0, .5), (.4, 0, .03)], .035, "crane yellow", 8)
    for x in (-.22, 0, .22):
        shape.tube([(x - .05, 0, .62), (x + .05, 0, .62)], .037, "trim", 8)
    shape.tube([(-.4, 0, .3), (.4, 0, .3)], .022, "crane yellow", 6)
    shape.box((0, -.05, .30), (.15, .07, .14), "door brass", .02)
    shape.tube([(-.045, -.05, .36), (-.045, -.05, .42), (0, -.05, .455), (.045, -.05, .42), (.045, -.05, .36)], .012, "steel", 6)
    disc(shape, 0, .31, .03, .03, "trim", -.087, 8)
    return shape


def billboard_neon():
    """What the better billboard has: a double frame of light, and a star at each corner."""
    shape = Shape()
    for grown, paint in ((0, "neon brass"), (.11, "neon rose")):
        w, low, high = 2.16 + grown, 1.24 - grown, 3.46 + grown
        corners = [(-w, -.02, low), (w, -.02, low), (w, -.02, high), (-w, -.02, high)]
        for a, b in zip(corners, corners[1:] + corners[:1]):
            shape.tube([a, b], .025, paint, 5)
    for x in (-2.4, 2.4):
        for z in (1.0, 3.7):
            ring = [((.26, .11)[k % 2] * math.sin(math.pi * k / 5) + x, -.06, (.26, .11)[k % 2] * math.cos(math.pi * k / 5) + z)
                    for k in range(10)]
            for a, b in zip(ring, ring[1:] + ring[:1]):
                shape.polygon([a, b, (x, -.09, z)], "neon brass", (0, -1, 0))
    return shape


def price_plate():
    """Hangs below a billboard; the game writes on it."""
    shape = Shape().box((0, 0, 0), (2.7, .05, .44), "navy", .03)
    for x in (-1.2, 1.2):
        shape.tube([(x, .01, .2), (x, .01, .42)], .014, "iron", 4)
    return shape


def barrier():
    """Three trestles with striped boards across a gate."""
    shape = Shape()
    for x in (-3.5, 0, 3.5):
        for side in (-1, 1):
            for lean in (-1, 1):
                shape.tube([(x + 1.3 * side, .3 * lean, 0), (x + 1.3 * side, .03 * lean, 1.15)], .035, "wood pale", 5)
        for z in (.55, .98):
            shape.box((x, -.07 if z > .9 else -.19, z), (3.3, .04, .22), "white", .006)
            for k in range(6):
                left = x - 1.5 + .55 * k
                y = -.092 if z > .9 else -.212
                shape.polygon([(left, y, z - .11), (left + .25, y, z - .11), (left + .4, y, z + .11), (left + .15, y, z + .11)],
                              "door red", (0, -1, 0))
        shape.ball((x + 1.3, 0, 1.26), (.09, .09, .1), "indicator lit", 1)
    shape.box((0, -.13, 1.02), (1.7, .03, .5), "navy", .01)
    shape.text("LOCKED", .3, "sign", place((0, -.15, 1.02)), 1)
    return shape


if __name__ == "__main__":
    write_models("places", [("spot_marker", [spot_marker()]), ("spot_glow", [curtain(2.62, 5.22, .2, .8)]), ("stop_glow", [stop_glow()]),
                            ("spot_cube", [cube(arrow)]), ("stop_cube", [cube(bus)]), ("lock_post", [lock_post()]),
                            ("question_badge", [question_badge()]), ("barrier", [barrier()]),
                            ("billboard_neon", [billboard_neon()]), ("price_plate", [price_plate()])],
                 reach=.3, ground=False)
    times = [0, 1.5, 3, 4.5, 6]
    clips.write("places/float.glb", {"Float": {"Sign": (
        times, [(0, 0, z) for z in (0, .07, 0, -.07, 0)], [(0, 0, a) for a in (0, 90, 180, 270, 360)])}})
