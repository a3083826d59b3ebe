"""Lays flat outlines on the body, so that lamps, grilles and handles follow every curve."""
import math

import numpy as np
from kit import Matrix, Shape, Vector
from mathutils.geometry import delaunay_2d_cdt

MIRROR = Matrix.Scale(-1, 4, Vector((0, 1, 0)))


def oval(half, square=2.0, slant=0.0, swell=0.0, count=14, at=(0, 0)):
    """An outline between ellipse (square 2) and box (square 8); slant lifts its outer end, swell makes that taller."""
    out = []
    for k in range(count):
        a = 2 * math.pi * (k + .5) / count
        u, v = (math.copysign(abs(f(a)) ** (2 / square), f(a)) for f in (math.cos, math.sin))
        out.append((at[0] + u * half[0], at[1] + v * half[1] * (1 + swell * u) + slant * u * half[0]))
    return out


def shrink(outline, by):
    """Move every edge of an outline inward."""
    pts = np.array(outline, float)
    ahead, behind = np.roll(pts, -1, 0) - pts, pts - np.roll(pts, 1, 0)
    n1, n2 = (np.stack([-d[:, 1], d[:, 0]], 1) / np.linalg.norm(d, axis=1, keepdims=True) for d in (behind, ahead))
    mitre = n1 + n2
    return pts + mitre * (by / np.maximum((mitre * n2).sum(1), .4))[:, None]


def middle_of(outline, x):
    """The point half way up an outline at x."""
    heights = []
    for (x0, y0), (x1, y1) in zip(outline, np.roll(outline, -1, 0)):
        if (x0 < x) != (x1 < x):
            heights.append(y0 + (y1 - y0) * (x - x0) / (x1 - x0))
    return x, (min(heights) + max(heights)) / 2


class Spot:
    """A place on the body's left half, seen straight on: flat points (outward, up) in metres land round it."""

    def __init__(self, surface, view, at, high):
        self.surface = surface
        if view == "side":
            self.centre = surface.from_side(np.array([at]), np.array([high]))[0]
        else:
            self.centre = surface.from_end(np.array([at]), np.array([high]), 1 if view == "front" else -1)[0]
        n = surface.normal(self.centre)
        if view != "side" and at < 1e-6:
            n[1] = 0
        n[2] = 0
        self.out = n / np.linalg.norm(n)
        self.right = np.array((-self.out[1], self.out[0], 0)) * (-1 if view == "rear" or view == "side" else 1)

    def lay(self, flat):
        """Points of the surface, and their normals."""
        flat = np.asarray(flat, float)
        start = self.centre + self.right * flat[:, :1] + np.array((0, 0, 1)) * flat[:, 1:] + self.out * .25
        where = self.surface.cast(start, -self.out, .6)
        return where, self.surface.normal(where)


def inlay(shape, spot, outline, rings, cap=None):
    """Rings of (inset, lift, paint) climb from the outline to the cap; each ring keeps sharp edges."""
    most = .17 * np.ptp(np.array(outline), 0).min()  # a thin inlay keeps some of itself
    flats = [shrink(outline, min(inset, most)) for inset, _, _ in rings]
    laid = [spot.lay(flat) for flat in flats]
    where = [p + n * ring[1] for (p, n), ring in zip(laid, rings)]
    count = len(outline)
    for low, high, (_, n), (_, _, paint) in zip(where, where[1:], laid, rings[1:]):
        turned = np.cross(np.roll(low, -1, 0) - np.roll(low, 1, 0), high - low)
        turned *= np.sign((turned * n).sum(1, keepdims=True) + 1e-12)
        a = [shape.vertex(p, m) for p, m in zip(low, turned)]
        b = [shape.vertex(p, m) for p, m in zip(high, turned)]
        for k in range(count):
            j = (k + 1) % count
            shape.facing([a[k], a[j], b[j], b[k]], paint)
    if cap is None:
        return
    flat, normals = flats[-1], laid[-1][1]
    lean = where[-1] - where[-1].mean(0)
    top = [shape.vertex(p, n + 1.2 * d) for p, n, d in zip(where[-1], normals, lean)]
    wide = np.ptp(flat[:, 0])
    if wide > .35:                                    # wide caps follow the bend of the car
        spine = np.array([middle_of(flat, x) for x in np.linspace(-.5, .5, int(wide / .10) + 2)[1:-1] * wide + flat[:, 0].mean()])
        middle, n = spot.lay(spine)
        flat = np.concatenate([flat, spine])
        top += [shape.vertex(p, m) for p, m in zip(middle + n * rings[-1][1], n)]
    flat = [Vector(map(float, p)) for p in flat]
    for tri in delaunay_2d_cdt(flat, [(i, (i + 1) % count) for i in range(count)], [], 1, 1e-6)[2]:
        shape.facing([top[i] for i in tri], cap)


def dome(shape, spot, outline, lift, bulge, zones):
    """A round-backed lens: zones of (share of the outline, paint inside it), from outside in."""
    outline = np.array(outline)
    middle = (outline.max(0) + outline.min(0)) / 2
    size, count, before = np.ptp(outline, 0).min() / 2, len(outline), None
    centre = spot.lay(middle[None])[0]
    for share, paint in zones + [(0, None)]:
        where, n = spot.lay(middle + (outline - middle) * share if share else middle[None])
        lean = where - centre
        lean -= n * (lean * n).sum(1, keepdims=True)
        lean /= np.maximum(np.linalg.norm(lean, axis=1, keepdims=True), 1e-6)
        where = where + n * (lift + bulge * (1 - share ** 2))
        ring = [shape.vertex(p, m) for p, m in zip(where, n + lean * (2 * bulge * share / size))]
        if before:
            ids, old = before
            for k in range(count):
                j = (k + 1) % count
                shape.facing([ids[k], ids[j]] + ([ring[j], ring[k]] if share else [ring[0]]), old)
        before = ring, paint


def both(shape, part):
    """Add a part of the left side, and its mirror image."""
    shape.add(part).add(part, MIRROR)
