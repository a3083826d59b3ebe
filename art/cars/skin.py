"""Turns a Surface into sheet metal: two charts a side, drawn flat, cut, and laid on the surface.

The *side* chart is the car seen from the side; the *band* runs over the middle from the front
bumper across bonnet, screen, roof and tail to the rear bumper.  They meet in one seam on the
rounded edge between them.  Doors, windows and arches are lines in the side view; bonnet,
screens and bed are lines on the band.
"""
import numpy as np
from mathutils import Vector
from mathutils.geometry import delaunay_2d_cdt


def inside(polygon, points):
    """Which points lie within a polygon."""
    polygon, points = np.asarray(polygon, float), np.asarray(points, float)
    odd = np.zeros(len(points), bool)
    px, py = points[:, 0], points[:, 1]
    for (x0, y0), (x1, y1) in zip(polygon, np.roll(polygon, -1, 0)):
        crosses = (y0 > py) != (y1 > py)
        if y0 != y1:
            odd ^= crosses & (px < (x1 - x0) * (py - y0) / (y1 - y0) + x0)
    return odd


def rounded(polygon, radius, steps=3):
    """The polygon with an arc in place of each corner; radius is one number or one per corner."""
    polygon, out = [np.asarray(p, float) for p in polygon], []
    radii = radius if hasattr(radius, "__len__") else [radius] * len(polygon)
    for i, p in enumerate(polygon):
        a, b = polygon[i - 1] - p, polygon[(i + 1) % len(polygon)] - p
        la, lb = np.linalg.norm(a), np.linalg.norm(b)
        r = min(radii[i], .45 * la, .45 * lb)
        if r < 1e-4:
            out.append(p)
            continue
        a, b = p + a / la * r, p + b / lb * r
        for k in range(steps + 1):
            t = k / steps
            out.append(a * (1 - t) ** 2 + p * 2 * t * (1 - t) + b * t * t)
    return out


def cut(polygon, point, normal):
    """The part of the polygon on the side of the line that its normal points to."""
    out, point, normal = [], np.asarray(point, float), np.asarray(normal, float)
    for i, b in enumerate(polygon):
        a = polygon[i - 1]
        da, db = (np.dot(p - point, normal) for p in (a, b))
        if (da < 0) != (db < 0):
            out.append(a + (b - a) * (da / (da - db)))
        if db >= 0:
            out.append(b)
    return out


def simplify(line, tolerance=.004, closed=False):
    """Drop points that lie on the way between their neighbours."""
    line = np.asarray(line, float)
    if closed:
        k = int(np.argmax(line[:, 0] - line[:, 1]))
        line = np.roll(line, -k, 0)
        far = int(np.argmax(np.linalg.norm(line - line[0], axis=1)))
        there, back = line[:far + 1], np.concatenate([line[far:], line[:1]])
        return simplify(there, tolerance)[:-1] + simplify(back, tolerance)[:-1]
    if len(line) < 3:
        return list(line)
    way = line[-1] - line[0]
    off = np.abs(np.cross(way / max(np.linalg.norm(way), 1e-9), line - line[0]))
    k = int(off.argmax())
    if off[k] < tolerance:
        return [line[0], line[-1]]
    return simplify(line[:k + 1], tolerance)[:-1] + simplify(line[k:], tolerance)


def soft_corners(polygon, radius):
    """Round only the corners that turn by more than 30 degrees."""
    radii = []
    for i, p in enumerate(polygon):
        a, b = p - polygon[i - 1], polygon[(i + 1) % len(polygon)] - p
        c = np.dot(a, b) / max(np.linalg.norm(a) * np.linalg.norm(b), 1e-9)
        radii.append(radius if c < .86 else 0)
    return rounded(polygon, radii, 3)


def follow(line, step=.22):
    """More points on long lines, so that they keep to the surface."""
    out = [np.array(line[0], float)]
    for a, b in zip(line, line[1:]):
        a, b = np.array(a, float), np.array(b, float)
        n = max(1, int(np.ceil(np.linalg.norm(b - a) / step)))
        out += [a + (b - a) * (k + 1) / n for k in range(n)]
    return out


class Drawing:
    """Lines in a plane that become a triangle mesh, with every line kept as edges."""

    def __init__(self):
        self.points, self.edges, self.tags, self.place = [], [], [], {}

    def point(self, p, place=None):
        self.points.append(Vector((float(p[0]), float(p[1]))))
        if place is not None:
            self.place[len(self.points) - 1] = place
        return len(self.points) - 1

    def line(self, points, tag="", closed=False, places=None):
        ids = [self.point(p, None if places is None else places[i]) for i, p in enumerate(points)]
        for a, b in zip(ids, ids[1:] + (ids[:1] if closed else [])):
            self.edges.append((a, b))
            self.tags.append(tag)

    def mesh(self):
        """Points, triangles, tags by edge, and known places by point."""
        points, edges, faces, was_point, was_edge, _ = delaunay_2d_cdt(self.points, self.edges, [], 0, 2e-4)
        tags = {}
        for (a, b), origins in zip(edges, was_edge):
            names = {self.tags[i] for i in origins} - {""}
            if names:
                tags[min(a, b), max(a, b)] = names
        place = {}
        for i, origins in enumerate(was_point):
            for k in origins:
                if k in self.place:
                    place[i] = self.place[k]
        return np.array([tuple(p) for p in points]), np.array(faces), tags, place


class Profile:
    """The middle line of the car from front bumper over the roof to rear bumper, and the seam beside it.

    Both are tables over `run`, the metres walked along the middle line."""

    def __init__(self, surface):
        self.surface, car = surface, surface.car
        tall = max(car.roof) + .1
        z = np.linspace(car.sill, tall, 160)
        ends = [surface.from_end(0 * z, z, way) for way in (1, -1)]
        slope = [surface.normal(p)[:, 0] * way for p, way in zip(ends, (1, -1))]
        top_front, top_rear = (int(s.argmax() + np.argmax(s[s.argmax():] < .70)) - 1 for s in slope)
        x = np.linspace(ends[0][top_front][0] - .005, ends[1][top_rear][0] + .005, 420)
        over = surface.from_above(x, 0 * x)
        path = np.concatenate([ends[0][:top_front + 1], over, ends[1][top_rear::-1]])
        run = np.concatenate([[0], np.cumsum(np.linalg.norm(np.diff(path, axis=0), axis=1))])
        self.run = np.linspace(0, run[-1], 300)
        self.middle = surface.settle(self.sample(run, path, self.run) * (1, 0, 1))
        self.normals = surface.normal(self.middle)
        self.seam = self.find_seam()

    @staticmethod
    def sample(run, table, at):
        return np.stack([np.interp(at, run, table[:, k]) for k in range(table.shape[1])], -1)

    def find_seam(self):
        """Where the rounded edge beside each middle point faces half sideways."""
        depths = np.arange(.004, .42, .020)
        inward = -self.normals
        inward[:, 2] = np.minimum(inward[:, 2], 0)
        inward /= np.linalg.norm(inward, axis=1, keepdims=True)
        flat = self.middle[:, None, :] + inward[:, None, :] * depths[None, :, None]
        flat[..., 2] = np.maximum(flat[..., 2], self.surface.car.sill)
        hit = self.surface.from_side(flat[..., 0].ravel(), flat[..., 2].ravel())
        sideways = self.surface.normal(hit)[:, 1].reshape(flat.shape[:2])
        i = np.clip((sideways > .68).argmax(1), 1, len(depths) - 1)
        rows = np.arange(len(i))
        a, b = sideways[rows, i - 1], sideways[rows, i]
        t = np.clip((.68 - a) / np.where(np.abs(b - a) > 1e-6, b - a, 1), 0, 1)
        depth = depths[i - 1] + t * (depths[1] - depths[0])
        kernel = np.hanning(15)[1:-1]
        depth = np.convolve(np.pad(depth, 6, "edge"), kernel / kernel.sum(), "valid")
        flat = self.middle + inward * depth[:, None]
        along, good = np.gradient(self.middle, axis=0), [0]
        along /= np.linalg.norm(along, axis=1, keepdims=True)
        for i in range(1, len(flat)):                 # round a tight bend the seam would fold back: skip that part
            if np.dot(flat[i] - flat[good[-1]], along[i] + along[good[-1]]) > .001:
                good.append(i)
        flat = self.sample(self.run[good], flat[good], self.run)
        return self.surface.from_side(flat[:, 0], np.maximum(flat[:, 2], self.surface.car.sill))

    def at(self, run):
        run = np.asarray(run, float)
        return self.sample(self.run, self.middle, run), self.sample(self.run, self.seam, run)

    def run_at_x(self, x):
        """Metres along the middle line to x, on the upper side of the car."""
        upper = np.abs(self.normals[:, 0]) < .97
        i = np.flatnonzero(upper)
        return float(np.interp(-x, -self.middle[i, 0], self.run[i]))

    def run_at_z(self, z, way=1):
        part = self.run < self.run[-1] / 2 if way > 0 else self.run >= self.run[-1] / 2
        i = np.flatnonzero(part & (self.normals[:, 0] * way > .5))
        i = i if way > 0 else i[::-1]
        return float(np.interp(z, self.middle[i, 2], self.run[i]))

    def lay(self, run, across):
        """Points of the band: across is 0 in the middle and 1 on the seam."""
        a, b = self.at(run)
        across = np.asarray(across, float)[:, None]
        guess = a + (b - a) * np.concatenate([across ** 2, across, across ** 2], 1)
        return self.surface.settle(guess)
