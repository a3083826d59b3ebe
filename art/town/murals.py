"""Painted walls: what the town shows where a building has nothing to say.

    blender -b -P art/town/murals.py                     writes assets/models/town/mural_*.glb
    blender -b -P art/town/murals.py -- preview DIR      also draws them

A picture is bands of colour, 12 m wide and 4 m high. Their edges meet, so that nothing lies on anything and flickers.
"""
import math
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.realpath(__file__)))
from facade import STREET  # noqa: E402
from kit import Shape  # noqa: E402
from models import write_models  # noqa: E402

WIDE, HIGH = 12.0, 4.0


def sun(x, at, size):
    """Half the height of a round sun, at a place of the picture from -1 to 1."""
    return size * math.sqrt(max(0, 1 - ((x - at) * WIDE / 2 / (size * HIGH)) ** 2))


# Where each colour ends, from below to above, both from 0 to 1.
def orchard(x):
    hills, round_sun = .44 + .07 * math.sin(3 * x + .4), sun(x, .35, .2)
    return [(.12 + .03 * math.sin(6 * x), "leaf"), (.24 + .05 * math.sin(4 * x + 2), "leaf light"),
            (.32 + .05 * math.sin(4 * x + 2.6), "petal yellow"), (hills, "leaf light"), (max(hills, .62 - round_sun), "petal rose"),
            (max(hills, .62 + round_sun), "petal white"), (.88 + .03 * math.sin(5 * x), "petal rose"), (1, "door sky")]


def harbour(x):
    swell, round_sun = .40 + .03 * math.sin(11 * x), sun(x, -.3, .24)
    return [(.12 + .03 * math.sin(9 * x), "door navy"), (.22 + .03 * math.sin(10 * x + 1), "door sea"),
            (.28 + .03 * math.sin(10 * x + 1.5), "white"), (swell, "door sky"), (max(swell, .44 + round_sun), "petal yellow"),
            (.80 + .04 * math.sin(3 * x + 1), "ochre"), (1, "door red")]


def road(x):
    """The colours that cars have, as a road that swings from edge to edge."""
    paints = ("door red", "leaf rust", "petal yellow", "petal white", "door sea", "door sky", "door navy")
    middle = .5 + .17 * math.sin(2.6 * x)
    edges = [min(1, max(0, middle + (k - 3) * .085)) for k in range(8)]
    return [(edges[0], "sign"), *((edge, paint) for edge, paint in zip(edges[1:], paints)), (1, "sign")]


def painted(picture):
    def at(detail):
        shape, count = Shape(), (32, 10)[detail]
        for k in range(count):
            a, b = (2 * i / count - 1 for i in (k, k + 1))
            low = [0.0, 0.0]
            for (left, paint), (right, _) in zip(picture(a), picture(b)):
                if max(left - low[0], right - low[1]) > .001:
                    corners = [(a, low[0]), (b, low[1]), (b, right), (a, left)]
                    shape.polygon([(x * WIDE / 2, -.06, z * HIGH) for x, z in corners], paint, STREET)
                low = [max(left, low[0]), max(right, low[1])]
        for x, z, wide, high in ((0, -.05, WIDE + .2, .1), (0, HIGH + .05, WIDE + .2, .1), (-WIDE / 2 - .05, HIGH / 2, .1, HIGH),
                                 (WIDE / 2 + .05, HIGH / 2, .1, HIGH)):
            shape.box((x, -.04, z), (wide, .1, high), "white", skip="b")
        return shape
    return [at(0), at(1)]


def main():
    write_models("town", [("mural_orchard", painted(orchard)), ("mural_harbour", painted(harbour)), ("mural_road", painted(road))],
                 reach=.3)


if __name__ == "__main__":
    main()
