"""The ground of one place, drawn in the plan's own numbers: x east, z north, as they stand in the town's plan.

    ground = Plot(232, 293)                           # the model's origin
    ground.area(204, 268, 264, 320, "Herringbone")
    ground.slot(211.7, 180, 310, "1")
    ground.add(bench(), ground.at(220, 285, 90))      # any shape, by place and heading

Layers lie 8 mm apart, so that nothing flickers: 0 ground, 1 bands, 2 areas, 3 what lies on them, 4 marks.
"""
import math
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.realpath(__file__)))
import grounds  # noqa: E402
import kit  # noqa: E402
from facade import chance, disc  # noqa: E402
from kit import Shape, Vector, place  # noqa: E402

kit.TILES.update(grounds.TILES)
LAYER = .008


class Plot(Shape):
    def __init__(self, x, z):
        super().__init__()
        self.x, self.z, self.flats = x, z, []

    def at(self, x, z, yaw=0, layer=4):
        """Seen from above the plan is a model turned by half: its front, -y, looks north."""
        return place((self.x - x, self.z - z, layer * LAYER), -yaw)

    def flat(self, points, paint, layer=2):
        """A surface for the town's sheet (ground.py): higher layers lie over lower ones."""
        self.flats.append((layer, paint, points))
        return self

    def area(self, x0, z0, x1, z1, paint, layer=2, kerb=None, edge=.22):
        """A rectangle; a kerb is a flush band of stone round it."""
        if kerb:
            self.area(x0 - edge, z0 - edge, x1 + edge, z1 + edge, kerb, layer - 1)
        return self.flat([(x0, z0), (x1, z0), (x1, z1), (x0, z1)], paint, layer)

    def blot(self, x, z, wide, long, paint, seed=0, layer=3, count=18):
        """A patch with a grown edge: worn ground, puddles, beds."""
        pick = chance("blot%d" % seed)
        ring = [(2 * math.pi * k / count, pick.uniform(.78, 1.05)) for k in range(count)]
        return self.flat([(x + wide / 2 * r * math.cos(a), z + long / 2 * r * math.sin(a)) for a, r in ring], paint, layer)

    def slot(self, x, yaw, z, words, stone="line", ink="green", wide=2.5, long=5.0):
        """Where a car is sold: four corners and an enamel number at its nose. All of it flat."""
        mark = Shape()
        for sx in (-1, 1):
            for sy in (-1, 1):
                for size, off in (((.9, .10), 0), ((.10, .9), 1)):
                    cx, cy = sx * (wide / 2 - size[0] / 2), sy * (long / 2 - size[1] / 2)
                    mark.polygon([(cx + a * size[0] / 2, cy + b * size[1] / 2, .001 * off) for a, b in
                                  ((-1, -1), (1, -1), (1, 1), (-1, 1))], stone, (0, 0, 1))
        plate = Shape()
        disc(plate, 0, 0, .74, .74, stone, 0, 16)
        disc(plate, 0, 0, .64, .64, ink, -.003, 16)
        plate.text(words, .42, stone, place((0, -.006, 0)), 1)
        mark.add(plate, place((0, -long / 2 - .55, .002), 0, -90))
        return self.add(mark, self.at(x, z, yaw))


def scatter(plot, areas, count, seed="tufts", flowers=True):
    """Tufts of grass and a few flowers where nobody walks: they end the flat green."""
    pick = chance(seed)
    for _ in range(count):
        x0, z0, x1, z1 = pick.choice(areas)
        at, high, tuft = plot.at(pick.uniform(x0, x1), pick.uniform(z0, z1), pick.uniform(0, 360),
                                 0), pick.uniform(.10, .24), Shape()
        for k in range(4):
            a = 1.6 * k + pick.uniform(-.4, .4)
            out, foot = Vector((math.cos(a), math.sin(a), 0)), Vector((-math.sin(a), math.cos(a), 0)) * .05
            tuft.polygon([foot, -foot, out * .12 + Vector((0, 0, high))], pick.choice(("leaf", "leaf light")), (0, 0, 1))
        if flowers and pick.random() < .35:
            tuft.lathe([(0, high * .9), (.045, high), (0, high * 1.08)],
                       pick.choice(("petal white", "petal yellow", "petal red")), 5)
        plot.add(tuft, at)
