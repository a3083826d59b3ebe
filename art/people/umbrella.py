"""Umbrellas, for whoever is out in the rain; the hand holds them at the origin.

    blender -b -P art/people/umbrella.py                    writes assets/models/player/umbrella_*.glb
"""
import math
import os
import sys

for folder in ("..", "../town"):
    sys.path.insert(0, os.path.join(os.path.dirname(os.path.realpath(__file__)), folder))
from kit import Shape  # noqa: E402,I001
from models import write_models  # noqa: E402

RIBS, WIDE, TOP = 8, .56, .82


def umbrella(paint, other):
    """Eight panels that hang a little between their ribs: 70 triangles."""
    shape = Shape()
    shape.tube([(0, 0, -.16), (0, 0, TOP + .06)], .009, "trim", 4)
    shape.tube([(0, 0, -.06), (0, 0, -.19), (0, .035, -.22)], .016, "wood", 4)
    for k in range(RIBS):
        a, b = (2 * math.pi * (k + i) / RIBS for i in (0, 1))
        rim = [(WIDE * math.cos(t), WIDE * math.sin(t), TOP - .23) for t in (a, b)]
        mid = [(WIDE * .55 * math.cos(t), WIDE * .55 * math.sin(t), TOP - .055) for t in (a, b)]
        tip, colour, out = (0, 0, TOP), (paint, other)[k % 2], (math.cos((a + b) / 2), math.sin((a + b) / 2))
        for face in ([tip, mid[0], mid[1]], [mid[0], rim[0], rim[1], mid[1]]):
            shape.polygon(face, colour, (out[0] * .5, out[1] * .5, 1))
            shape.polygon([(x, y, z - .006) for x, y, z in face], colour, (-out[0] * .2, -out[1] * .2, -1))
    return shape


if __name__ == "__main__":
    write_models("player", [("umbrella_" + name, [umbrella(*paints)]) for name, *paints in (
        ("red", "tomato cloth", "tomato cloth"), ("navy", "navy cloth", "navy cloth"), ("brass", "brass cloth", "cream cloth"),
        ("sea", "sea cloth", "white cloth"))], ground=False)
