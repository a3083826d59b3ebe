"""Draws the panels of a car: doors, windows, bonnet, screens, arches."""
import numpy as np

from metal import Metal
from skin import Drawing, Profile, inside, rounded
from surface import Surface

WIDE = .75          # metres that one unit across the band stands for while it is drawn flat


def simplify(line, tolerance=.004):
    """Drop points that lie on the way between their neighbours."""
    line = np.asarray(line, float)
    if len(line) < 3:
        return list(line)
    way = line[-1] - line[0]
    long = max(np.linalg.norm(way), 1e-9)
    off = np.abs(np.cross(way / long, line - line[0]))
    k = int(off.argmax())
    if off[k] < tolerance:
        return [line[0], line[-1]]
    return simplify(line[:k + 1], tolerance)[:-1] + simplify(line[k:], tolerance)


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


def soft_corners(polygon, radius):
    """Round only the corners that turn by more than 30 degrees."""
    turns = []
    for i, p in enumerate(polygon):
        a, b = p - polygon[i - 1], polygon[(i + 1) % len(polygon)] - p
        c = np.dot(a, b) / max(np.linalg.norm(a) * np.linalg.norm(b), 1e-9)
        turns.append(radius if c < .86 else 0)
    return rounded(polygon, turns, 3)


class BodyShell:
    def __init__(self, car, detail=2, like=None):
        """Detail 2 is for close up, 1 and 0 are for far away; like is a finer shell of the same car."""
        self.car, self.detail = car, detail
        self.surface = like.surface if like else Surface(car)
        self.profile = like.profile if like else Profile(self.surface)
        s, p = self.surface, self.profile
        self.cowl, self.header = p.run_at_x(car.screen[0]), p.run_at_x(car.screen[1])
        self.footer, self.deck = p.run_at_x(car.back[0]), p.run_at_x(car.back[1])
        self.end = p.run[-1]
        steep = np.abs(p.normals[:, 0]) > .72                            # where the front and rear pictures end
        flat = np.flatnonzero(~steep & (p.middle[:, 2] > car.sill + .2))
        self.brow, self.rump = p.run[flat[0]], p.run[flat[-1]]
        self.stations = self.place_stations()
        self.metal = Metal()
        self.windows = self.side_windows()
        self.band()
        self.side()

    def place_stations(self):
        """Where the band gets a row of points: at every feature, and closer where it bends."""
        p = self.profile
        bend = np.zeros(len(p.run))
        for line in (p.middle, p.seam):
            way = np.gradient(line, axis=0)
            way /= np.maximum(np.linalg.norm(way, axis=1, keepdims=True), 1e-9)
            turn = np.arccos(np.clip((way[1:] * way[:-1]).sum(1), -1, 1))
            bend[1:] += np.minimum(turn, .5)
        need = np.cumsum(bend + np.gradient(p.run)) / (1.6, .9, .42)[self.detail]
        fixed = [0, self.brow, self.cowl - .02, self.cowl + .05, self.header - .03, self.footer + .03, self.deck - .05,
                 self.rump, self.end]
        fixed = [a for a, b in zip(fixed, fixed[1:]) if b - a > .03] + [self.end]
        out = []
        for a, b in zip(fixed, fixed[1:]):
            na, nb = np.interp([a, b], p.run, need)
            n = max(1, int(round(nb - na)))
            out += list(np.interp(np.linspace(na, nb, n + 1)[:-1], need, p.run))
        return np.array(out + [self.end])

    # --- the band over the middle ---

    def band(self):
        car, p, draw = self.car, self.profile, Drawing()
        runs = self.stations
        middle, seam = p.at(runs)
        columns = ((0, .6, 1), (0, .45, .86, 1), (0, .32, .62, .86, 1))[self.detail]
        for across in columns:
            draw.line([(r, across * WIDE) for r in runs], places=list(seam) if across == 1 else None)
        for r in (0, self.end):
            draw.line([(r, a * WIDE) for a in columns])

        def pane(low, high, frame):
            a, b = p.at([low, high])
            wide = np.linalg.norm(a - b, axis=1)
            edge = [(1 - frame / w) * WIDE for w in wide]
            ring = [np.array(v) for v in ((low, -edge[0]), (low, edge[0]), (high, edge[1]), (high, -edge[1]))]
            return rounded(ring, .07, 3) if self.detail == 2 else ring
        screen = pane(self.cowl + .05, self.header - .035, .050)
        back = pane(self.footer + .05, self.deck - .07, .065)
        for ring in (screen, back):
            half = [q for q in ring if q[1] > 0]
            draw.line([(half[0][0], 0)] + half + [(half[-1][0], 0)])
        scuttle = [(self.cowl - .10, 0), (self.cowl - .07, .90 * WIDE), (self.cowl + .05, .93 * WIDE), (self.cowl + .05, 0)]
        draw.line(scuttle[:-1])
        if self.detail == 2:
            self.lids(draw)

        points, triangles, tags, place = draw.mesh()
        middles = points[triangles].mean(1)
        kinds = np.full(len(triangles), "paint", object)
        kinds[inside(scuttle, middles)] = "trim"
        for ring in (screen, back):
            kinds[inside(ring, middles)] = "glass"
        where = p.lay(points[:, 0], points[:, 1] / WIDE)
        where[points[:, 1] < 1e-5, 1] = 0
        for i, q in place.items():
            where[i] = q
        at = middles[:, 0]
        areas = np.where(at < self.brow, "front", np.where(at > self.rump, "rear", "top"))
        self.metal.add(where, triangles, kinds, areas, tags, self.outward)

    def lids(self, draw):
        """The gaps round bonnet and boot."""
        car, p = self.car, self.profile
        nose = p.run_at_z(car.shoulder[0] - .03)
        hood = [np.array(v) for v in ((nose, 0), (nose + .02, .80 * WIDE), (nose + .30, .90 * WIDE),
                                      (self.cowl - .07, .90 * WIDE))]
        draw.line(hood, "gap")
        lid = p.run_at_z(car.sill + .42, -1)
        draw.line([(self.footer + .012, 0), (self.footer + .012, .88 * WIDE), (self.deck, .91 * WIDE), (lid, .86 * WIDE), (lid, 0)], "gap")

    def outward(self, p):
        return self.surface.normal(np.array(p))

    # --- the side ---

    def side_windows(self):
        car, p, s = self.car, self.profile, self.surface
        part = (p.run > self.cowl - .05) & (p.run < self.deck + .05)
        seam = p.seam[part][:, (0, 2)]
        way = np.gradient(seam, axis=0)
        way /= np.linalg.norm(way, axis=1, keepdims=True)
        rail = seam + np.stack([way[:, 1], -way[:, 0]], 1) * -.040      # run goes backwards: inside is below
        if (rail[len(rail) // 2] - seam[len(seam) // 2])[1] > 0:
            rail = 2 * seam - rail
        belt = [np.array((x, float(s.shoulder(x)) + car.belt)) for x in (rail[0][0] + .3, rail[-1][0] - .3)]
        whole = [q for q in rail] + [belt[1] - (0, .5), belt[0] - (0, .5)]
        line = belt[1] - belt[0]
        whole = cut(whole, belt[0], (line[1], -line[0]) if line[0] < 0 else (-line[1], line[0]))
        windows = []
        stops = [None] + list(car.pillars) + [None]
        for a, b, pane in zip(stops, stops[1:], car.panes):
            part = whole
            for post, way in ((a, -1), (b, 1)):
                if post:
                    low, high = (np.array((post[0], belt[0][1])), np.array((post[1], car.roof[0])))
                    n = np.array((high[1] - low[1], low[0] - high[0])) * way
                    n /= np.linalg.norm(n)
                    part = cut(part, low + n * car.post / 2, n)
            if pane == "w":
                k = max(range(len(part)), key=lambda i: part[i][0] - part[i][1])
                ring = part[k:] + part[:k]
                far = max(range(len(ring)), key=lambda i: np.linalg.norm(ring[i] - ring[0]))
                ring = simplify(ring[:far + 1])[:-1] + simplify(ring[far:] + ring[:1])[:-1]
                windows.append(soft_corners(ring, .045) if self.detail == 2 else ring)
        return windows

    def side(self):
        car, s, p, draw = self.car, self.surface, self.profile, Drawing()
        _, seam = p.at(self.stations)
        bottom = []
        for axle in reversed(s.axles):
            reach = np.sqrt(s.arch ** 2 - (car.wheel - car.sill) ** 2)
            a = np.arctan2(car.sill - car.wheel, reach)
            n = (5, 7, 11)[self.detail]
            bottom += [(axle - s.arch * np.cos(t), car.wheel + s.arch * np.sin(t)) for t in np.linspace(a, np.pi - a, n)]
            if axle < 0:
                bottom += [(x, car.sill) for x in np.linspace(bottom[-1][0], s.axles[0] - reach, 4)[1:-1]]
        bottom = np.array(bottom)
        flat = np.concatenate([seam[:, (0, 2)], bottom])
        places = list(seam) + list(s.from_side(bottom[:, 0], bottom[:, 1]))
        draw.line(flat, closed=True, places=places)

        def clear(q, margin):
            a, b = flat, np.roll(flat, -1, 0)
            t = np.clip(((q - a) * (b - a)).sum(1) / np.maximum(((b - a) ** 2).sum(1), 1e-9), 0, 1)
            return np.linalg.norm(a + (b - a) * t[:, None] - q, axis=1).min() > margin

        def row(line):
            line = [np.array(q) for q in line]
            good = inside(flat, line) & [clear(q, .035) for q in line]
            for a, b, ga, gb in zip(line, line[1:], good, good[1:]):
                if ga and gb:
                    draw.line((a, b))
        xs = np.linspace(s.front, s.rear, (6, 10, 19)[self.detail])
        for t in (car.rows[2:3], car.rows[1::2], car.rows)[self.detail]:
            row([(x, car.sill + t * (s.shoulder(x) - car.sill)) for x in xs])
        for axle in s.axles if self.detail == 2 else ():
            row([(axle + (s.arch + .06) * np.cos(t), car.wheel + (s.arch + .06) * np.sin(t))
                 for t in np.linspace(-.25, np.pi + .25, 11)])
        for ring in self.windows:
            draw.line(ring, closed=True)

        if self.detail == 2:
            self.side_doors(draw)

        points, triangles, tags, place = draw.mesh()
        middles = points[triangles].mean(1)
        kinds = np.full(len(triangles), "paint", object)
        for ring in self.windows:
            kinds[inside(ring, middles)] = "glass"
        kinds[~inside(flat, middles)] = None
        where = s.from_side(points[:, 0], points[:, 1])
        for i, q in place.items():
            where[i] = q
        self.metal.add(where, triangles, kinds, ["left"] * len(kinds), tags, self.outward)

    def side_doors(self, draw):
        car, s = self.car, self.surface
        low = car.sill + .07
        stops = [car.door] + [q[0] for q in car.pillars]
        self.handles = [x + .16 for x in stops[1:car.doors + 1]]
        self.mirror = car.door - .08, float(s.shoulder(car.door)) + car.belt + .03
        for k in range(car.doors + 1):
            x = stops[k]
            top = min((q for ring in self.windows for q in ring), key=lambda q: abs(q[0] - x) + 2 * abs(q[1] - s.shoulder(x)))
            draw.line([(x, low), (x, s.shoulder(x) - .1), top if k == 0 else (x, s.shoulder(x) + car.belt + .05)], "gap")
        draw.line([(x, low) for x in stops[:car.doors + 1]], "gap")
