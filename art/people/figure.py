"""A mesh under construction that knows which bones move its points."""
from math import cos, pi, sin

from mathutils import Vector

from skeleton import BONES


def lerp(a, b, t):
    return a + (b - a) * t


def smooth(a, b, x):
    """0 up to a, 1 from b on, soft between."""
    t = min(max((x - a) / (b - a), 0), 1)
    return t * t * (3 - 2 * t)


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
    """

    def __init__(self):
        self.points, self.weights, self.faces, self.side = [], [], [], "Left"

    def point(self, p, weights):
        if isinstance(weights, str):
            weights = {weights: 1}
        named = {name if name in BONES else self.side + name: w for name, w in weights.items()}
        best = sorted(named.items(), key=lambda item: -item[1])[:4]
        total = sum(w for _, w in best)
        self.points.append(Vector((-p[0] if self.side == "Right" else p[0], p[1], p[2])))
        self.weights.append({name: w / total for name, w in best})
        return len(self.points) - 1

    def normal(self, ids):
        p = [self.points[i] for i in ids]
        return sum((a.cross(b) for a, b in zip(p, p[1:] + p[:1])), Vector())

    def face(self, ids, colour, outward=None):
        """Without `outward` the points must run anticlockwise, seen from outside."""
        if outward is not None and self.normal(ids).dot(outward) < 0:
            ids = ids[::-1]
        self.faces.append((tuple(ids), colour))

    def middle(self, ids):
        return sum((self.points[i] for i in ids), Vector()) / len(ids)

    def band(self, a, b, colour, inside=False):
        """Quads between two closed rings.  `colour` is a name or makes one from the column."""
        centre, n = self.middle(a + b), len(a)
        quads = [(a[k], a[(k + 1) % n], b[(k + 1) % n], b[k]) for k in range(n)]
        way = sum(self.normal(q).dot(self.middle(q) - centre) for q in quads)
        for k, quad in enumerate(quads):
            name = colour(k) if callable(colour) else colour
            if name:
                self.face(quad[::-1] if (way < 0) != inside else quad, name)

    def loft(self, rings, colour):
        for a, b in zip(rings, rings[1:]):
            self.band(a, b, colour)

    def cap(self, ring, colour, outward):
        """Close a ring with a strip of quads."""
        n = len(ring)
        for k in range((n - 1) // 2):
            ids = list(dict.fromkeys((ring[k], ring[k + 1], ring[n - 2 - k], ring[n - 1 - k])))
            self.face(ids, colour, outward)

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
        return [n.normalized() if n.length > 1e-9 else Vector((0, 0, 1)) for n in total]
