"""Forms that the parts of the tuning garage share. A part looks towards -y, its own left is +x, z is up; z = 0 lies on the
car's metal, and a foot reaches DEEP below it, so that no bonnet or roof is too round."""
import math

import numpy as np
from kit import Matrix, Shape, Vector

DEEP = .07


def skin(shape, rows, paint, closed=False, out=None):
    """A smooth skin over rows of points; its normals look away from `out`, or from each row's middle."""
    p = np.array(rows, float)
    along = np.gradient(p, axis=0)
    if closed:
        across = np.roll(p, -1, 1) - np.roll(p, 1, 1)
    else:
        across = np.gradient(p, axis=1)
    n = np.cross(across, along)
    middle = p.mean(1, keepdims=True) if out is None else np.array(out, float)
    n *= np.sign((n * (p - middle)).sum(-1).sum() + 1e-9)
    long = np.linalg.norm(n, axis=-1, keepdims=True)
    n = np.where(long > 1e-9, n / np.maximum(long, 1e-9), p - middle)
    return shape.rings([[(Vector(a), Vector(b)) for a, b in zip(ra, rb)] for ra, rb in zip(p, n)], paint, closed)


def arch(half, high, low=-DEEP, square=3.2, count=9):
    """(x, z) from left foot over the top to the right foot."""
    a = np.linspace(0, math.pi, count)
    x, z = (np.sign(f(a)) * np.abs(f(a)) ** (2 / square) for f in (np.cos, np.sin))
    return [(half * 1.04, low)] + [(half * u, high * v) for u, v in zip(x, z)] + [(-half * 1.04, low)]


def hump(stations, paint, square=3.2, count=9, low=-DEEP):
    """A soft back over (y, half width, height) stations; its front is closed by a flat face."""
    shape, rows = Shape(), []
    for y, half, high in stations:
        rows.append([(x, y, z) for x, z in arch(half, high, low, square, count)])
    skin(shape, rows, paint, out=(0, 0, -1))
    for row, way in ((rows[0], -1), (rows[-1], 1)):
        shape.facing([shape.vertex(p, (0, way, 0)) for p in row], paint)
    return shape


def hollow(stations, wall, paint, inside, square=2.2, count=9):
    """An open hull over (y, half width, keel, edge) stations: boats, tubs, baskets."""
    shape = Shape()
    for shrink, colour, way in ((0, paint, 1), (wall, inside, -1)):
        rows = []
        for y, half, keel, edge in stations:
            a = np.linspace(0, math.pi, count)
            half, keel = max(half - shrink, .001), min(keel + shrink, edge - .002)
            x, z = (np.sign(f(a)) * np.abs(f(a)) ** (2 / square) for f in (np.cos, np.sin))
            rows.append([(half * u, y, edge - (edge - keel) * v) for u, v in zip(x, z)])
        p = np.array(rows)
        n = np.cross(np.gradient(p, axis=1), np.gradient(p, axis=0))
        n *= np.sign((n * (p - (0, 0, p[..., 2].max()))).sum()) * way
        shape.rings([[(Vector(q), Vector(m) + Vector((0, 0, 1e-6))) for q, m in zip(ra, rb)] for ra, rb in zip(p, n)],
                    colour, closed=False)
    return shape


def body(shape, stations, paint, x=0.0, count=12):
    """A round body over (y, half width, low, high) stations, closed at both ends: ducks, dogs, hens."""
    rows = []
    for y, half, low, high in stations:
        rows.append([(x + half * math.cos(a), y, (low + high) / 2 + (high - low) / 2 * math.sin(a))
                     for a in np.linspace(0, 2 * math.pi, count, endpoint=False)])
    skin(shape, rows, paint, closed=True)
    for row, way in ((rows[0], -1), (rows[-1], 1)):
        shape.facing([shape.vertex(p, (0, way, 0)) for p in row], paint)
    return shape


def mirrored(shape, part):
    return shape.add(part).add(part, Matrix.Scale(-1, 4, Vector((1, 0, 0))))


def turned_to(at, way):
    """A lathe's axle along a direction."""
    return Matrix.Translation(at) @ Vector((0, 0, 1)).rotation_difference(Vector(way)).to_matrix().to_4x4()


def ring(centre, radius, thick, paint, plane="xz", count=14, sides=6, share=1.0, start=0.0):
    a = np.linspace(start, start + 2 * math.pi * share, count + 1)
    u, v = radius * np.cos(a), radius * np.sin(a)
    axes = {"xz": (u, 0 * u, v), "yz": (0 * u, u, v), "xy": (u, v, 0 * u)}[plane]
    return Shape().tube([(centre[0] + x, centre[1] + y, centre[2] + z) for x, y, z in zip(*axes)], thick, paint, sides)
