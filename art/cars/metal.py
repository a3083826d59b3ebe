"""Collects faces from both charts, mirrors them, and gives panels their gaps, edges and normals."""
import numpy as np

import layout

GAP, BEVEL = .003, .006        # half the width of a panel gap, and how soft its edges are


class Metal:
    """Faces of several kinds (paint, glass, trim).  Edges may be marked as a gap between panels."""

    def __init__(self):
        self.points, self.index = [], {}
        self.faces, self.kinds, self.areas = [], [], []
        self.marks = {}

    def vertex(self, p):
        """Points closer than one or two millimetres are one, so that no face is a sliver."""
        key = tuple(int(round(c * 800)) for c in p)
        near = [(key[0] + a, key[1] + b, key[2] + c) for a in (0, -1, 1) for b in (0, -1, 1) for c in (0, -1, 1)]
        for k in near:
            if k in self.index:
                return self.index[k]
        self.index[key] = len(self.points)
        self.points.append(tuple(p))
        return self.index[key]

    def add(self, places, triangles, kinds, areas, marks, outward):
        """One chart of the left side, and its mirror image."""
        places = np.array(places)
        out = outward(places[triangles].mean(1))
        for way in (1, -1):
            ids = [self.vertex(p) for p in places * (1, way, 1)]
            for tri, kind, area, n in zip(triangles, kinds, areas, out * (1, way, 1)):
                a, b, c = (ids[i] for i in tri)
                if kind is None or len({a, b, c}) < 3:
                    continue
                pa, pb, pc = (np.array(self.points[i]) for i in (a, b, c))
                if np.dot(np.cross(pb - pa, pc - pa), n) < 0:
                    b, c = c, b
                self.faces.append((a, b, c))
                self.kinds.append(kind)
                self.areas.append("right" if way < 0 and area == "left" else area)
            for (i, j), names in marks.items():
                a, b = ids[i], ids[j]
                self.marks.setdefault((min(a, b), max(a, b)), set()).update(names)

    def ends(self):
        """Edges with metal on one side only."""
        sides = {}
        for ids in self.faces:
            for a, b in zip(ids, ids[1:] + ids[:1]):
                sides[min(a, b), max(a, b)] = sides.get((min(a, b), max(a, b)), 0) + 1
        return [(np.array(self.points[a]), np.array(self.points[b])) for (a, b), count in sides.items() if count != 2]

    def plain(self, shape, surface, paints, keep=lambda corners: True, inset=0.0, flip=False):
        """The bare skin, without gaps or turned edges: for far views and for the lining."""
        points = np.array(self.points)
        normals, made = surface.normal(points), {}
        way = -1 if flip else 1
        for ids, kind, area in zip(self.faces, self.kinds, self.areas):
            if kind not in paints or not keep(points[list(ids)]):
                continue
            new = []
            for i in ids:
                key = (i, area, paints[kind])
                if key not in made:
                    made[key] = shape.vertex(points[i] - normals[i] * inset, normals[i] * way, layout.uv(area, points[i]))
                new.append(made[key])
            shape.face(new[::way], paints[kind])

    def calm(self, normals):
        """Glass mirrors best when it bends less than the metal round it: lean its normals to each pane's own middle."""
        pane = list(range(len(self.points)))

        def root(i):
            while pane[i] != i:
                i = pane[i]
            return i
        for ids, kind in zip(self.faces, self.kinds):
            if kind == "glass":
                for i in ids[1:]:
                    pane[root(i)] = root(ids[0])
        roots = np.array([root(i) for i in pane])
        out = normals.copy()
        for r in np.unique(roots):
            part = roots == r
            if part.sum() > 1:
                middle = normals[part].mean(0)
                out[part] = normals[part] + 1.5 * middle / np.linalg.norm(middle)
        return out

    def build(self, surface, shape_of, paints, hem=.03):
        """Cuts the gaps and turns the edges in.

        shape_of maps a kind to the Shape that takes it, paints to its paint; besides the kinds of the
        faces there are "gap" (the dark floor between panels) and "seal" (round the windows)."""
        points = np.array(self.points)
        normals = surface.normal(points)
        flat = self.calm(normals)
        owner = {(a, b): f for f, ids in enumerate(self.faces) for a, b in zip(ids, ids[1:] + ids[:1])}

        def border(a, b):
            """How the face left of a-b ends there, or None where the metal runs on."""
            here, there = owner[a, b], owner.get((b, a))
            if there is None:
                return "hem"
            if self.kinds[here] != self.kinds[there]:
                return "seal" if "glass" in (self.kinds[here], self.kinds[there]) else None
            return "gap" if "gap" in self.marks.get((min(a, b), max(a, b)), ()) else None

        # A corner is one face at one vertex.  Corners joined by an unbroken edge move together.
        parent = {(f, i): (f, i) for f, ids in enumerate(self.faces) for i in ids}

        def root(c):
            while parent[c] != c:
                parent[c] = parent[parent[c]]
                c = parent[c]
            return c
        borders = {}
        for (a, b), f in owner.items():
            kind = border(a, b)
            if kind:
                borders[a, b] = kind
            else:
                g = owner[b, a]
                for i in (a, b):
                    parent[root((f, i))] = root((g, i))
        pulls = {}
        for (a, b), kind in borders.items():
            width = GAP + BEVEL if kind == "gap" else BEVEL
            for i in (a, b):
                inward = np.cross(normals[i], points[b] - points[a])
                inward /= max(np.linalg.norm(inward), 1e-9)
                pulls.setdefault(root((owner[a, b], i)), []).append((inward, width))

        def shift(corner, less=0.0):
            """The move that takes each border edge of a corner inward by its own width."""
            pull = [(m, max(w - less, 0)) for m, w in pulls.get(corner, ())]
            if not pull:
                return np.zeros(3)
            (m1, w1), (m2, w2) = pull[0], pull[-1]
            c = float(np.dot(m1, m2))
            if len(pull) == 1 or c > .95:
                m = m1 + m2
                return m / np.linalg.norm(m) * (w1 + w2) / 2
            if c < -.95:                              # a gap that ends in the middle of a panel closes
                return np.zeros(3)
            out = (m1 * (w1 - w2 * c) + m2 * (w2 - w1 * c)) / (1 - c * c)
            return out * min(1, 2.5 * max(w1, w2) / max(np.linalg.norm(out), 1e-9))

        made = {}

        def corner_vertex(f, i):
            kind, area, corner = self.kinds[f], self.areas[f], root((f, i))
            key = corner, kind, area
            if key not in made:
                glass = kind == "glass"
                p = points[i] - normals[i] * .006 if glass else points[i] + shift(corner)
                made[key] = shape_of[kind].vertex(p, (flat if glass else normals)[i], layout.uv(area, points[i]))
            return made[key]
        for f, ids in enumerate(self.faces):
            shape_of[self.kinds[f]].face([corner_vertex(f, i) for i in ids], paints[self.kinds[f]])

        def lip(a, b):
            """The points of edge a-b one bevel below the skin, and normals that face out of the panel."""
            out = []
            for i in (a, b):
                corner = root((owner[a, b], i))
                m = sum((m for m, _ in pulls[corner]), np.zeros(3))
                m = m / max(np.linalg.norm(m), 1e-9)
                out.append((points[i] + shift(corner, BEVEL) - normals[i] * BEVEL, normals[i] - .35 * m))
            return out

        def quad(shape, paint, a, b, c, d):
            shape.face((a, b, c), paint)
            shape.face((a, c, d), paint)

        for (a, b), kind in borders.items():
            f = owner[a, b]
            mine = self.kinds[f]
            if mine == "glass":
                continue
            shape, paint = shape_of[mine], paints[mine]
            edge = lip(a, b)
            spots = [layout.uv(self.areas[f], points[i]) for i in (a, b)]
            low = [shape.vertex(p, n, spot) for (p, n), spot in zip(edge, spots)]
            quad(shape, paint, corner_vertex(f, b), corner_vertex(f, a), low[0], low[1])
            if kind == "hem":
                deep = [shape.vertex(p - normals[i] * hem, n, spot) for (p, n), i, spot in zip(edge, (a, b), spots)]
                quad(shape, paint, low[1], low[0], deep[0], deep[1])
            elif kind == "seal":
                dark = shape_of["seal"]
                ring = [dark.vertex(p, n) for p, n in edge]
                deep = [dark.vertex(p - normals[i] * .012, n) for (p, n), i in zip(edge, (a, b))]
                quad(dark, paints["seal"], ring[1], ring[0], deep[0], deep[1])
            elif a < b:
                other, floor = lip(b, a), shape_of["gap"]
                corners = ((edge[0][0], a), (other[1][0], a), (other[0][0], b), (edge[1][0], b))
                quad(floor, paints["gap"], *(floor.vertex(p, normals[i]) for p, i in corners))
