"""What lies flat on roads, pavements and yards, so that no ground is bare: covers, mended spots, cracks, leaves.

    blender -b -P art/town/underfoot.py                     writes assets/models/underfoot/*.glb
    blender -b -P art/town/underfoot.py -- preview DIR      also draws them

The component Grass strews them; build.py says on which ground and how many metres apart. Everything lies a centimetre
above the ground and has no sides: a dozen of them costs less than one lamp post.
"""
import math
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.realpath(__file__)))
from facade import chance  # noqa: E402
from kit import Shape  # noqa: E402
from models import write_models  # noqa: E402

UP = (0, 0, 1)


def flat(shape, points, high, paint):
    shape.polygon([(x, y, high) for x, y in points], paint, UP)


def disc(radius, count=14, turn=0.0):
    return [(radius * math.cos(2 * math.pi * (k + turn) / count), radius * math.sin(2 * math.pi * (k + turn) / count)) for k in range(count)]


def manhole():
    """A cover in its frame, with the slots that a hook takes."""
    shape = Shape()
    flat(shape, disc(.40), .008, "tar")
    flat(shape, disc(.34), .011, "steel")
    flat(shape, disc(.30), .014, "iron")
    for k in range(-2, 3):
        half = .24 - .05 * abs(k)
        flat(shape, [(-half, .1 * k - .014), (half, .1 * k - .014), (half, .1 * k + .014), (-half, .1 * k + .014)], .017, "tar")
    return shape


def patch():
    """Where the road was opened and closed again, sealed along the cut."""
    shape = Shape()
    inner = [(-.9, -.5), (.1, -.55), (.95, -.46), (.9, .1), (.98, .48), (-.2, .52), (-.94, .46)]
    flat(shape, [(x * 1.05, y * 1.09) for x, y in inner], .006, "tar")
    flat(shape, inner, .009, "patch")
    return shape


def crack():
    """A line that frost has drawn and somebody filled with tar."""
    shape = Shape()
    for points in ([(-1.1, .1), (-.7, -.04), (-.3, .06), (.1, -.1), (.5, .02), (1, -.12)], [(-.3, .06), (-.1, .4), (.15, .62)]):
        for (ax, ay), (bx, by) in zip(points, points[1:]):
            long = math.dist((ax, ay), (bx, by))
            nx, ny = -(by - ay) / long * .012, (bx - ax) / long * .012
            flat(shape, [(ax - nx, ay - ny), (bx - nx, by - ny), (bx + nx, by + ny), (ax + nx, ay + ny)], .008, "tar")
    return shape


def leaves():
    """What the wind has swept against a kerb."""
    shape, pick = Shape(), chance("leaves")
    for k in range(13):
        x, y, turn, size = pick.gauss(0, .3), pick.gauss(0, .14), pick.uniform(0, 6.3), pick.uniform(.026, .046)
        along, across = (math.cos(turn) * size, math.sin(turn) * size), (-math.sin(turn) * size * .6, math.cos(turn) * size * .6)
        high = .012 + .004 * (k % 3)
        ends = [(x - along[0], y - along[1], high), (x + across[0], y + across[1], high + .02),
                (x + along[0], y + along[1], high + .012), (x - across[0], y - across[1], high)]
        shape.polygon(ends, ("leaf gold", "leaf rust", "leaf gold", "leaf light", "bark")[k % 5], UP)
    return shape


def weeds():
    """What grows where nobody drives."""
    shape, pick = Shape(), chance("weeds")
    for k in range(12):
        a, out = 2.4 * k + pick.uniform(-.5, .5), .26 * math.sqrt((k + .5) / 12)
        x, y, high, wide = math.cos(a) * out, math.sin(a) * out, pick.uniform(.07, .19), .018
        shape.polygon([(x - math.sin(a) * wide, y + math.cos(a) * wide, 0), (x + math.sin(a) * wide, y - math.cos(a) * wide, 0),
                       (x * 1.5, y * 1.5, high)], ("leaf", "leaf light", "grass", "hay")[k % 4], UP)
    return shape.sway(lambda p: min(1, p.z))


def pebbles():
    """Flat from above: a few grains that are lighter or darker than the rest."""
    shape, pick = Shape(), chance("pebbles")
    for k in range(12):
        x, y, size, turn = pick.gauss(0, .5), pick.gauss(0, .5), pick.uniform(.02, .045), pick.uniform(0, 6)
        base = [(x + size * math.cos(turn + t), y + size * .8 * math.sin(turn + t)) for t in (0, 1.6, 3.2, 4.7)]
        top = shape.vertex((x, y, size * .55), UP)
        ids = [shape.vertex((u, v, 0), (u - x, v - y, size * .6)) for u, v in base]
        for i in range(4):
            shape.facing([ids[i], ids[(i + 1) % 4], top], ("stone", "concrete", "kerb", "earth")[k % 4])
    return shape


def stain(half):
    """Only where it is: its material draws a soft spot."""
    shape = Shape()
    ids = [shape.vertex((x * half, y * half, .004), UP, (x / 2 + .5, y / 2 + .5)) for x, y in ((-1, -1), (1, -1), (1, 1), (-1, 1))]
    shape.face(ids, "Stain")
    return shape


if __name__ == "__main__":
    write_models("underfoot", [("manhole", [manhole()]), ("patch", [patch()]), ("crack", [crack()]),
                               ("leaves", [leaves()]), ("stain", [stain(2.6)]), ("spot", [stain(.9)]), ("weeds", [weeds()]), ("pebbles", [pebbles()])], ground=False)
