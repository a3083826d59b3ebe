"""A mesh under construction that knows which bones move its points."""
from math import cos, pi, sin

from mathutils import Vector
from mathutils.bvhtree import BVHTree
from mathutils.interpolate import poly_3d_calc

from skeleton import BONES

FRONT, UP = Vector((0, -1, 0)), Vector((0, 0, 1))


def lerp(a, b, t):
    return a + (b - a) * t


def smooth(a, b, x):
    """0 up to a, 1 from b on, soft between."""
    t = min(max((x - a) / (b - a), 0), 1)
    return t * t * (3 - 2 * t)


def curve(points):
    """A smooth function through (x, y) points, level beyond them."""
    def f(x):
        if len(points) == 1 or x <= points[0][0]:
            return points[0][1]
        for i, ((x0, y0), (x1, y1)) in enumerate(zip(points, points[1:])):
            if x <= x1:
                before, after = points[max(i - 1, 0)], points[min(i + 2, len(points) - 1)]
                t = (x - x0) / (x1 - x0)
                m0 = (y1 - before[1]) / (x1 - before[0]) * (x1 - x0)
                m1 = (after[1] - y0) / (after[0] - x0) * (x1 - x0)
                return (y0 * (1 + 2 * t) * (1 - t) ** 2 + m0 * t * (1 - t) ** 2
                        + y1 * t * t * (3 - 2 * t) - m1 * t * t * (1 - t))
        return points[-1][1]
    return f


def blend(*parts):
    """Weights from (bone, share) pairs or whole sets of weights with a share."""
    total = {}
    for what, share in parts:
        for bone, weight in (what.items() if isinstance(what, dict) else ((what, 1),)):
            if share * weight > .001:
                total[bone] = total.get(bone, 0) + share * weight
    return total


class Figure:
    """Points with weights, and faces with a colour.

    What is built while `side` is "Right" comes out mirrored, and bones named without a side are those of it.
    A `far` figure is the same one for a distance: rings have half their points, and some are left out.
    """

    def __init__(self, far=False, bones=BONES):
        self.bones = bones
        self.points, self.weights, self.faces, self.side, self.far = [], [], [], "Left", far
        self.given = {}                              # normals of points that shall not show their own shape
        self.open = {}                               # light on hidden points whose faces reach into the open

    def point(self, p, weights):
        if isinstance(weights, str):
            weights = {weights: 1}
        named = {name if name in self.bones else self.side + name: w for name, w in weights.items()}
        best = sorted(named.items(), key=lambda item: -item[1])[:4]
        total = sum(w for _, w in best)
        self.points.append(Vector((-p[0] if self.side == "Right" else p[0], p[1], p[2])))
        self.weights.append({name: w / total for name, w in best})
        return len(self.points) - 1

    def copy(self, i):
        """The same point for a face that shall have an edge against its neighbours."""
        self.points.append(self.points[i].copy())
        self.weights.append(self.weights[i])
        return len(self.points) - 1

    def normal(self, ids):
        p = [self.points[i] for i in ids]
        return sum((a.cross(b) for a, b in zip(p, p[1:] + p[:1])), Vector())

    def middle(self, ids):
        return sum((self.points[i] for i in ids), Vector()) / len(ids)

    def face(self, ids, colour, outward=None):
        """Without `outward` the points must run anticlockwise, seen from outside."""
        if outward is not None and self.normal(ids).dot(outward) < 0:
            ids = ids[::-1]
        self.faces.append((tuple(ids), colour))

    def band(self, a, b, colour, inside=False):
        """Quads between two closed rings.  `colour` is a name, or gives one by column."""
        centre, n = self.middle(a + b), len(a)
        quads = [(a[k], a[(k + 1) % n], b[(k + 1) % n], b[k]) for k in range(n)]
        way = sum(self.normal(q).dot(self.middle(q) - centre) for q in quads)
        for k, quad in enumerate(quads):
            name = colour(k) if callable(colour) else colour
            if name:
                self.face(quad[::-1] if (way < 0) != inside else quad, name)

    def loft(self, rings, colour, far=None, start=0):
        """Bands from ring to ring.  A far figure keeps the rings listed in `far`, and every second point."""
        if self.far:
            rings = [ring[start::2] for ring in ([rings[k] for k in far] if far else rings)]
        for a, b in zip(rings, rings[1:]):
            self.band(a, b, colour)

    def cap(self, ring, colour, outward):
        """Close a ring with a strip of quads."""
        n = len(ring)
        for k in range((n - 1) // 2):
            ids = list(dict.fromkeys((ring[k], ring[k + 1], ring[n - 2 - k], ring[n - 1 - k])))
            self.face(ids, colour, outward)

    def fan(self, ring, middle, colour, outward):
        for k, i in enumerate(ring):
            self.face((i, ring[(k + 1) % len(ring)], middle), colour, outward)

    def ring(self, centre, u, v, n, weights, start=0.0):
        """An ellipse: u and v are its half axes."""
        return [self.point(centre + u * cos(start + 2 * pi * k / n) + v * sin(start + 2 * pi * k / n), weights)
                for k in range(n)]

    def triangles(self):
        return sum(len(ids) - 2 for ids, _ in self.faces)

    def normals(self):
        """Soft everywhere: shapes that shall have an edge between them don't share points."""
        total = [Vector() for _ in self.points]
        for ids, _ in self.faces:
            for k, i in enumerate(ids):
                before, after = self.points[ids[k - 1]] - self.points[i], self.points[ids[(k + 1) % len(ids)]] - self.points[i]
                turn = after.cross(before)
                if turn.length > 1e-12:
                    total[i] += turn.normalized() * after.angle(before)
        total = [n.normalized() if n.length > 1e-9 else UP for n in total]
        for i, n in self.given.items():
            total[i] = n
        return total


class Surface:
    """What has been built since face number `start`, to lay things on: they bend with it and take its shade."""

    def __init__(self, fig, start=0):
        self.fig, self.faces, self.normals = fig, [ids for ids, _ in fig.faces[start:]], fig.normals()
        self.tree = BVHTree.FromPolygons(fig.points, self.faces)

    def put(self, hit, out, weights):
        place, _, index, _ = hit
        ids = self.faces[index]
        shares = poly_3d_calc([self.fig.points[i] for i in ids], place)
        normal = sum((self.normals[i] * s for i, s in zip(ids, shares)), Vector()).normalized()
        side, self.fig.side = self.fig.side, "Left"
        new = self.fig.point(place + normal * out, weights or blend(*((self.fig.weights[i], s) for i, s in zip(ids, shares))))
        self.fig.side = side
        self.fig.given[new] = normal
        return new

    def front(self, x, z, out, weights=None, back=False):
        """Seen from the front (or the back) at x, z."""
        y = 1 if back else -1
        hit = self.tree.ray_cast(Vector((x, y, z)), Vector((0, -y, 0)))
        return self.put(hit if hit[0] else self.tree.find_nearest(Vector((x, y * .1, z))), out, weights)

    def round(self, x, y, z, out, weights=None):
        """Seen from outside at height z, in the direction x, y from the middle."""
        way, middle = Vector((x, y, 0)).normalized(), Vector((0, .008, z))
        return self.put(self.tree.ray_cast(middle + way * .24, -way), out, weights)

    def near(self, p, out, weights=None):
        return self.put(self.tree.find_nearest(Vector(p)), out, weights)
