"""What is painted and driven into the ground before the halls: lanes, numbers, rubber, colour. It says from afar what one does there.

    blender -b -P art/town/aprons.py                     writes assets/models/aprons/*/ground.glb
    blender -b -P art/town/aprons.py -- preview DIR      also draws them

Each is drawn in the frame of the hall before which it lies: the front looks towards -y, so the ground runs to below 0.
"""
import math
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.realpath(__file__)))
from bodyshops import FAN  # noqa: E402
from facade import chance  # noqa: E402
from kit import Shape, Vector, lerp, place  # noqa: E402
from models import write_models  # noqa: E402
from road import flat  # noqa: E402

GROUND, MARK, RUBBER = .004, .008, .012               # layers; nothing flickers


def rubber(shape, points, wide=.24, z=RUBBER):
    """What one tyre leaves."""
    points, ids = [Vector(p) for p in points], []
    for k, p in enumerate(points):
        along = (points[min(k + 1, len(points) - 1)] - points[max(k - 1, 0)]).normalized()
        out = Vector((-along.y, along.x)) * wide / 2
        ids.append([shape.vertex((p.x + s * out.x, p.y + s * out.y, z), (0, 0, 1), (k, s / 2 + .5)) for s in (-1, 1)])
    for (a, b), (c, d) in zip(ids, ids[1:]):
        shape.facing([a, b, d, c], "TyreMark")


def axle(shape, points, track=.74, **more):
    """What a car's two wheels leave along its way."""
    points = [Vector(p) for p in points]
    for side in (-track, track):
        line = []
        for k, p in enumerate(points):
            along = (points[min(k + 1, len(points) - 1)] - points[max(k - 1, 0)]).normalized()
            line.append(p + Vector((-along.y, along.x)) * side)
        rubber(shape, line, **more)


def circle(x, y, radius, start, turn, count=22):
    """Part of a circle, in degrees."""
    return [(x + radius * math.cos(math.radians(start + turn * k / count)), y + radius * math.sin(math.radians(start + turn * k / count)))
            for k in range(count + 1)]


def written(shape, words, size, x, y, paint="line"):
    """Upright for whoever walks or drives towards the hall."""
    return shape.add(Shape().text(words, size, paint, fine=1), place((x, y, MARK + .002), 0, -90))


def chequers(shape, x0, x1, y, rows=3, size=.45, paints=("line", "tar")):
    for k in range(round((x1 - x0) / size)):
        for row in range(rows):
            flat(shape, x0 + size * k, x0 + size * (k + 1), y + size * row, y + size * (row + 1), MARK, paints[(k + row) % 2])


def drag():
    """Two lanes that lead into the hall; where cars start, the ground is black."""
    shape, pick, long = Shape(), chance("drag apron"), 26
    for side, number in ((-1, "1"), (1, "2")):
        x = 4.3 * side
        for k in range(6):                            # poured in pieces
            a, b = -long + long * k / 6, -long + long * (k + 1) / 6
            flat(shape, x - 2.6, x + 2.6, a + .02, b - .02, GROUND, ("concrete", "pewter cloth")[(k + (side > 0)) % 2])
        for edge in (-2.6, 2.6):
            flat(shape, x + edge - .07, x + edge + .07, -long, 0, MARK, "line")
        written(shape, number, 3.0, x, -long + 3.6)
        chequers(shape, x - 2.475, x + 2.475, -15.5)
        for start, end in ((-21, -1), (-15.2, -.5), (-14.9, -4), (-14.7, -6), (-14.5, -9), (-14.4, -11)):
            bend = pick.uniform(-.12, .12)
            axle(shape, [(x + bend * math.sin(t * 3), lerp(start, end, t)) for t in (k / 6 for k in range(7))], wide=.30)
    for k in range(9):                                # nobody stands between them
        y = -long + 1.6 + 2.8 * k
        shape.polygon([(-1.3, y, MARK), (-.8, y, MARK), (1.3, y + 1.5, MARK), (.8, y + 1.5, MARK)], "crane yellow", (0, 0, 1))
    return shape


def drift():
    """Rings of rubber around a painted eye."""
    shape = Shape()
    for radius, paint in ((2.0, "line"), (1.62, "door sea"), (.8, "line")):
        ring = [(8.6 + radius * math.cos(a), -12 + radius * math.sin(a), MARK + .001 * (3 - radius)) for a in (2 * math.pi * k / 20 for k in range(20))]
        shape.polygon(ring, paint, (0, 0, 1))
    for x, y, radius, start, turn in ((8.6, -12, 4.6, 10, 350), (8.3, -11.7, 5.2, 120, 300), (9.0, -12.3, 4.2, 200, 220), (-8.4, -13, 4.8, 60, -330),
                                      (-8.0, -12.6, 5.4, 200, -250), (-1.5, -25.5, 5.6, 10, 350), (-1.0, -25, 6.4, 190, 290), (5.5, -21, 7.6, 150, 110)):
        axle(shape, circle(x, y, radius, start, turn), .72, wide=.28)
    axle(shape, [(-3.4, -12), (-1.5, -8), (1.6, -6), (3.6, -9.4)], wide=.28)
    for side in (-1, 1):                              # the way in
        for k in range(3):
            y = -8.2 + 2.1 * k
            shape.polygon([(side * 3.3, y, MARK), (side * 2.3, y + 1.2, MARK), (side * 2.3, y + 1.9, MARK), (side * 3.3, y + .7, MARK)], "door sea", (0, 0, 1))
    return shape


def speed():
    """A pit lane before the stands: boxes with numbers, and the line at which the clock starts."""
    shape, wide = Shape(), 27.0
    for y in (-5.4, -11.2):
        flat(shape, -wide, wide, y - .07, y + .07, MARK, "line")
    for k in range(9):
        x = lerp(-wide, wide, k / 8)
        flat(shape, x - .06, x + .06, -11.2, -5.4, MARK, "line")
        if k < 8 and k not in (3, 4):
            written(shape, str(k + 1 if k < 3 else k - 1), 2.0, x + wide / 8, -8.4, "crane yellow")
    chequers(shape, -6.3, 6.3, -16.4, 4)
    for side in (-1, 1):
        for x, bend in ((9.4, .5), (9.9, -.3), (10.5, .3)):
            axle(shape, [(side * (x + bend * t * t * 3), -27 + 15 * t) for t in (k / 6 for k in range(7))], wide=.32)
        for k in range(5):                            # faster and faster
            y = -26 + 2.0 * k
            shape.polygon([(side * 5.2 - .9, y, MARK), (side * 5.2, y + .8, MARK), (side * 5.2 + .9, y, MARK), (side * 5.2 + .9, y + .35 + .06 * k, MARK),
                           (side * 5.2, y + 1.15 + .06 * k, MARK), (side * 5.2 - .9, y + .35 + .06 * k, MARK)], "crane yellow", (0, 0, 1))
    written(shape, "0-100", 3.0, 0, -20.6)
    return shape


def paint():
    """The colours that run down the wall run on over the yard, and what drove through them left its tracks."""
    shape = Shape()
    for k, (colour, long) in enumerate(zip(FAN, (9.2, 6.0, 11.6, 7.4, 13.6, 12.0, 8.4, 10.6, 5.4, 7.8))):
        x0, x1 = lerp(-9.6, 9.6, k / 10) + .03, lerp(-9.6, 9.6, (k + 1) / 10) - .03
        r, m = (x1 - x0) / 2, (x0 + x1) / 2
        ring = [(m + r * math.cos(a), -long + r * math.sin(a), MARK) for a in (math.pi + math.pi * j / 10 for j in range(11))]
        shape.polygon([*ring, (x1, -.3, MARK), (x0, -.3, MARK)], colour, (0, 0, 1))
        for j, (aside, on, size) in enumerate(((.1, 1.9, .26), (-.3, 2.7, .15))):
            drop = [(m + aside + size * math.cos(a), -long - on + size * math.sin(a) * 1.2, MARK) for a in (math.pi * i / 5 for i in range(10))]
            shape.polygon(drop, colour, (0, 0, 1))
    return shape


def repair():
    """Behind the garage: a box before each door, and the way past them."""
    shape = Shape()
    for k, x in enumerate((-13, 0, 13)):
        for edge in (-2.4, 2.4):
            flat(shape, x + edge - .06, x + edge + .06, -9.0, -1.2, MARK, "crane yellow")
        flat(shape, x - 2.4, x + 2.4, -9.06, -8.94, MARK, "crane yellow")
        for j in range(5):
            a = x - 2.2 + .95 * j
            shape.polygon([(a, -8.8, MARK), (a + .35, -8.8, MARK), (a + .95, -7.9, MARK), (a + .6, -7.9, MARK)], "crane yellow", (0, 0, 1))
        written(shape, str(k + 1), 1.9, x, -6.0)
        axle(shape, [(x + .1, -1.4), (x - .1, -6), (x + 1.2, -11), (x + 6, -14.4)], wide=.22)
    return shape


def tuning():
    """The spark from over the door, as big as two cars; at night it glows as they do from below."""
    shape = Shape()
    spark = [(0, .8), (-.5, -.1), (-.05, -.05), (-.25, -.9), (.5, .15), (.05, .1), (.35, .8)]
    for size, paint, z in ((6.9, "neon rose", MARK), (6.4, "door plum", MARK + .002)):
        shape.polygon([(7.6 + x * size * 1.25, -12.6 + y * size, z) for x, y in spark], paint, (0, 0, 1))
    for k, (word, size) in enumerate((("LOUD", 1.2), ("LOUDER", 1.7))):
        written(shape, word, size, -8.6 + 5.6 * k, -18.6, "line")
    for start, bend in ((-24, .5), (-21, -.4)):
        axle(shape, [(-3.2 + bend * math.sin(t * 4), lerp(start, -1.2, t)) for t in (k / 8 for k in range(9))], wide=.28)
    return shape


def detailing():
    """The nearer to the door, the more it sparkles."""
    shape = Shape()
    for x, y, size in ((-7.2, -17.2, .5), (1.2, -16.8, .5), (-9.6, -14.4, .7), (4.6, -13.8, .7), (-5.6, -12.2, .9), (-.2, -10.2, 1.0), (-9.4, -8.4, 1.3),
                       (5.0, -6.8, 1.4), (-3.0, -4.6, 1.8)):
        for reach, paint, z in ((size * 1.3, "door sea", MARK), (size, "white", MARK + .002)):     # long, since one sees them flat
            shape.polygon([(x + r * reach * math.cos(a), y + r * reach * math.sin(a) * 1.5, z)
                           for r, a in ((1 if k % 2 == 0 else .36, math.pi * k / 4) for k in range(8))], paint, (0, 0, 1))
    return shape


if __name__ == "__main__":
    for name, build in (("drag", drag), ("drift", drift), ("speed", speed), ("paint", paint), ("repair", repair), ("tuning", tuning),
                        ("detailing", detailing)):
        write_models("aprons/" + name, [("ground", [build()])], reach=.1, ground=False, floor=None, above=40)
