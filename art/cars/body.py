"""Draws the panels of a car on its surface: doors, windows, bonnet, boot, bumpers, arches."""
import numpy as np

from metal import Metal
from skin import Drawing, Profile, cut, inside, rounded, simplify, soft_corners
from surface import Surface

WIDE = .75          # metres that one unit across the band stands for while it is drawn flat


class BodyShell:
    def __init__(self, car, detail=2, like=None):
        """Detail 2 is for close up, 1 and 0 are for far away; like is a finer shell of the same car."""
        self.car, self.detail = car, detail
        self.surface = like.surface if like else Surface(car)
        self.profile = p = like.profile if like else Profile(self.surface)
        self.metal = Metal()
        self.cowl, self.header = p.run_at_x(car.screen[0]), p.run_at_x(car.screen[1])
        self.footer, self.deck = p.run_at_x(car.back[0]), p.run_at_x(car.back[1])
        self.end = p.run[-1]
        steep = np.abs(p.normals[:, 0]) > .72         # where the front and rear pictures of the layout end
        flat = np.flatnonzero(~steep & (p.middle[:, 2] > car.sill + .2))
        self.brow, self.rump = p.run[flat[0]], p.run[flat[-1]]
        self.columns = ((0, .6, 1), (0, .45, .86, 1), (0, .32, .62, .88, 1))[detail]

        # Lines at one height right round the car: the bumpers' upper edges and the top of the cladding.
        self.levels = {}
        if detail == 2:
            self.levels["front"] = self.level(car.bumper[0], 1)
            self.levels["rear"] = self.level(car.bumper[1], -1)
        if car.clad and detail:
            self.levels["clad front"], self.levels["clad rear"] = (self.level(car.clad, way) for way in (1, -1))
        self.stations = self.place_stations()
        self.windows = self.side_windows()
        self.bed = None
        self.draw_band()
        self.draw_side()
        self.check()

    def check(self):
        """Metal may end only at the sill, at the arches and round a pick-up's bed."""
        car, s = self.car, self.surface
        for edge in self.metal.ends():
            for x, y, z in edge:
                arch = min(np.hypot(x - axle, z - car.wheel) for axle in s.axles) - s.arch
                if z > car.sill + .03 and arch > .015 and not (car.bed and z > car.bed):
                    raise ValueError("%s: the panels don't meet near x %.2f, y %.2f, z %.2f" % (car.name, x, y, z))

    def level(self, z, way):
        """Where the band reaches a height, for each of its columns."""
        p, runs = self.profile, []
        part = p.run < self.brow + .12 if way > 0 else p.run > self.rump - .12
        at = p.run[part]
        for across in self.columns:
            high = p.lay(at, np.full(len(at), across))[:, 2] if across < 1 else p.seam[part][:, 2]
            order = np.argsort(high)
            runs.append(float(np.interp(z, high[order], at[order])))
        return runs

    def place_stations(self):
        """Where the band gets a row of points: at every feature, and closer where it bends."""
        p = self.profile
        bend = np.zeros(len(p.run))
        for line in (p.middle, p.seam):
            way = np.gradient(line, axis=0)
            way /= np.maximum(np.linalg.norm(way, axis=1, keepdims=True), 1e-9)
            turn = np.arccos(np.clip((way[1:] * way[:-1]).sum(1), -1, 1))
            bend[1:] += np.minimum(turn, .5)
        need = np.cumsum(bend + np.gradient(p.run)) / (1.6, .7, .42)[self.detail]
        fixed = [self.brow, self.cowl - .02, self.cowl + .05, self.header - .03, self.footer + .03, self.deck - .05, self.rump]
        exact = [runs[-1] for runs in self.levels.values()]
        fixed = sorted([0, self.end] + exact + [r for r in fixed if min([1] + [abs(r - e) for e in exact]) > .03])
        fixed = [a for a, b in zip(fixed, fixed[1:]) if b - a > .03 or a in exact] + [self.end]
        out = []
        for a, b in zip(fixed, fixed[1:]):
            na, nb = np.interp([a, b], p.run, need)
            n = max(1, int(round(nb - na)))
            out += [a] + list(np.interp(np.linspace(na, nb, n + 1)[1:-1], need, p.run))
        return np.array(out + [self.end])

    @staticmethod
    def follow(line, step=.22):
        """More points on long lines, so that they keep to the surface."""
        out = [np.array(line[0], float)]
        for a, b in zip(line, line[1:]):
            a, b = np.array(a, float), np.array(b, float)
            n = max(1, int(np.ceil(np.linalg.norm(b - a) / step)))
            out += [a + (b - a) * (k + 1) / n for k in range(n)]
        return out

    # --- the band over the middle ---

    def pane(self, low, high, frame, radius):
        """A screen between two runs, with its frame at the sides."""
        wide = [np.linalg.norm(a - b) for a, b in zip(*self.profile.at([low, high]))]
        edge = [(1 - frame / w) * WIDE for w in wide]
        ring = [np.array(v) for v in ((low, -edge[0]), (low, edge[0]), (high, edge[1]), (high, -edge[1]))]
        ring = rounded(ring, radius, 3) if self.detail == 2 else ring
        return self.follow(ring + ring[:1], (.6, .4, .22)[self.detail])[:-1]

    def draw_band(self):
        car, p, draw = self.car, self.profile, Drawing()
        runs = self.stations
        for across in self.columns:
            draw.line([(r, across * WIDE) for r in runs], places=list(p.at(runs)[1]) if across == 1 else None)
        for r in (0, self.end):
            draw.line([(r, a * WIDE) for a in self.columns])

        screen = self.pane(self.cowl + .05, self.header - .035, .050, .07)
        back = self.pane(self.footer + car.brow, self.deck - .07, car.frame, .07)
        for ring in (screen, back):
            half = [q for q in ring if q[1] > 0]
            draw.line([(half[0][0], 0)] + half + [(half[-1][0], 0)])
        scuttle = [(self.cowl - .10, 0), (self.cowl - .07, .88 * WIDE), (self.cowl + .05, .93 * WIDE), (self.cowl + .05, 0)]
        draw.line(scuttle[:-1])
        for name, level in self.levels.items():
            line = [(r, a * WIDE) for r, a in zip(level, self.columns)]
            draw.line(line, "" if "clad" in name else "gap")
        if car.bed:
            rim = self.rump - .10
            self.bed = [np.array(v) for v in ((self.deck + .06, 0), (self.deck + .06, .88 * WIDE), (rim, .88 * WIDE), (rim, 0))]
            draw.line(self.bed)
        if self.detail == 2:
            self.lids(draw)

        points, triangles, tags, place = draw.mesh()
        middles = points[triangles].mean(1)
        kinds = np.full(len(triangles), "paint", object)
        kinds[inside(scuttle, middles)] = "trim"
        for ring in (screen, back):
            kinds[inside(ring, middles)] = "glass"
        if car.bed:
            kinds[inside(self.bed, middles)] = None if self.detail == 2 else "trim"      # from afar a dark lid will do
        where = p.lay(points[:, 0], points[:, 1] / WIDE)
        where[points[:, 1] < 1e-5, 1] = 0
        for i, q in place.items():
            where[i] = q
        if car.clad and self.detail:
            low = where[triangles].mean(1)[:, 2] < car.clad
            kinds[low & (kinds == "paint")] = "trim"
        at = middles[:, 0]
        areas = np.where(at < self.brow, "front", np.where(at > self.rump, "rear", "top"))
        self.metal.add(where, triangles, kinds, areas, tags, self.surface.normal)

    def lids(self, draw):
        """The gaps round bonnet and boot."""
        car, p = self.car, self.profile
        nose, low = p.run_at_z(car.hood), self.levels["rear"][0]
        hood = [(nose, 0), (nose + .02, .78), (nose + .26, .88), (self.cowl - .07, .88)]
        if car.bed:
            lid = [(self.rump - .10, .88), (low, .88)]
        elif car.hatch:
            lid = [(self.footer + .012, 0), (self.footer + .012, .88), (low, .88)]
        else:
            lid = [(self.deck + .03, 0), (self.deck + .05, .88), (self.rump, .88), (low, .62)]
        for line in (hood, lid):                      # their sides run on a column, which keeps the mesh clean
            line = [(r, a * WIDE) for r, a in line]
            for a, b in zip(line, line[1:]):
                draw.line((a, b) if a[1] == b[1] else self.follow((a, b)), "gap")

    # --- the side ---

    def side_windows(self):
        car, p, s = self.car, self.profile, self.surface
        part = (p.run > self.cowl - .05) & (p.run < self.deck + .05)
        rail = self.inset(p.seam[part][:, (0, 2)], car.rail)
        belt = [np.array((x, float(s.shoulder(x)) + car.belt)) for x in (rail[0][0] + .3, rail[-1][0] - .3)]
        whole = list(rail) + [belt[1] - (0, .5), belt[0] - (0, .5)]
        line = belt[1] - belt[0]
        whole = cut(whole, belt[0], (line[1], -line[0]))
        windows = []
        stops = [None] + list(car.pillars) + [None]
        for a, b, pane in zip(stops, stops[1:], car.panes):
            part = whole
            for post, way in ((a, -1), (b, 1)):
                if post:
                    low, high = np.array((post[0], belt[0][1])), np.array((post[1], car.roof[0]))
                    n = np.array((high[1] - low[1], low[0] - high[0])) * way
                    n /= np.linalg.norm(n)
                    part = cut(part, low + n * car.post / 2, n)
            if pane == "w":
                ring = simplify(part, closed=True)
                windows.append(soft_corners(ring, .045) if self.detail == 2 else ring)
        return windows

    @staticmethod
    def inset(line, by):
        """The seam, which runs from front to rear, moved inward in the side view."""
        way = np.gradient(line, axis=0)
        way /= np.linalg.norm(way, axis=1, keepdims=True)
        return line + np.stack([-way[:, 1], way[:, 0]], 1) * by

    def row(self, t, x):
        """A line along the car at a share of the way from sill to shoulder."""
        return self.car.sill + t * (self.surface.shoulder(x) - self.car.sill)

    def draw_side(self):
        car, s, p, draw = self.car, self.surface, self.profile, Drawing()
        seam = p.at(self.stations)[1]
        reach = np.sqrt(s.arch ** 2 - (car.wheel - car.sill) ** 2)
        start = np.arctan2(car.sill - car.wheel, reach)
        bottom = []
        for axle in reversed(s.axles):
            turn = np.linspace(start, np.pi - start, (5, 9, 11)[self.detail])
            bottom += [(axle - s.arch * np.cos(t), car.wheel + s.arch * np.sin(t)) for t in turn]
        bottom = np.array(bottom)
        flat = np.concatenate([seam[:, (0, 2)], bottom])
        draw.line(flat, closed=True, places=list(seam) + list(s.from_side(bottom[:, 0], bottom[:, 1])))

        def clear(q):
            a, b = flat, np.roll(flat, -1, 0)
            t = np.clip(((q - a) * (b - a)).sum(1) / np.maximum(((b - a) ** 2).sum(1), 1e-9), 0, 1)
            return np.linalg.norm(a + (b - a) * t[:, None] - q, axis=1).min() > .03

        def flow(line, longest=1):
            """Lines that only guide the mesh stop short of the edge."""
            if len(line) < 2:
                return
            line = [np.array(q, float) for q in line]
            good = inside(flat, line) & [clear(q) for q in line]
            for a, b, ga, gb in zip(line, line[1:], good, good[1:]):
                if ga and gb and np.linalg.norm(a - b) < longest:
                    draw.line((a, b))

        def near(ring, q):
            return inside(ring, [q])[0] or min(np.linalg.norm(p - q) for p in self.follow(list(ring) + [ring[0]], .05)) < .05
        doors = [car.door] + [q[0] for q in car.pillars][:car.doors]
        step = (.75, .38, .21)[self.detail]
        ends = [s.front, s.axles[0] - s.arch, s.axles[1] + s.arch, s.rear]
        xs = [x for a, b in zip(ends, ends[1:]) for x in np.linspace(a, b, max(2, int((a - b) / step)) + 1)[:-1]]
        if self.detail == 2:
            xs = sorted([x for x in xs if min(abs(x - d) for d in doors) > .09] + doors, reverse=True)
        wing = .28 if self.detail == 2 else 0         # round the wheels the mesh runs in rings, below the shoulder

        def beyond(x, z):
            return min(np.hypot(x - axle, z - car.wheel) for axle in s.axles) > s.arch + wing
        for t in (car.rows[2:3], car.rows[1::2], car.rows)[self.detail]:
            line = [(x, self.row(t, x)) for x in xs]
            flow([q if t > .9 or beyond(*q) else (q[0], -1) for q in line])
        for axle in s.axles if wing else ():
            for out, count in ((.055, 13), (.125, 12), (.22, 11)):
                turn = np.linspace(-.35, np.pi + .35, count)
                ring = np.stack([axle + (s.arch + out) * np.cos(turn), car.wheel + (s.arch + out) * np.sin(turn)], 1)
                flow([q if q[1] < self.row(.85, q[0]) else (q[0], -1) for q in ring])
        for k, ring in enumerate(self.windows):
            while self.detail < 2 and not inside(flat, ring).all():          # a coarse roof cuts its own corners
                ring = [q + (np.mean(ring, 0) - q) * .1 for q in ring]
            self.windows[k] = ring
            draw.line(ring, closed=True)
        if self.detail == 2:                          # guides in the metal beside the windows
            part = (p.run > self.cowl) & (p.run < self.deck)
            rail = p.seam[part][:, (0, 2)]
            guides = [[q for q in self.inset(rail, deep)[::12] if q[1] > s.shoulder(q[0]) + .07] for deep in (.10, .24)]
            guides.append([(x, s.shoulder(x) + car.belt) for x in np.arange(car.screen[0], s.rear, -.11)])
            for line in guides:
                flow([q for q in line if not any(near(ring, q) for ring in self.windows)], .3)
        for name, level in self.levels.items():
            x, _, z = p.at(level[-1:])[1][0]
            way = 1 if "front" in name else -1
            if "clad" in name:
                if way > 0:
                    other = p.at(self.levels["clad rear"][-1:])[1][0]
                    draw.line([(x, z), (other[0], other[2])])
            else:
                draw.line([(x, z), (s.axles[0 if way > 0 else 1], z)], "gap")
        if self.detail == 2:
            self.draw_doors(draw, doors, [x for x in xs if doors[-1] - .001 < x < doors[0] + .001])

        points, triangles, tags, place = draw.mesh()
        middles = points[triangles].mean(1)
        kinds = np.full(len(triangles), "paint", object)
        if car.clad and self.detail:
            low = middles[:, 1] < car.clad
            for axle in s.axles if self.detail == 2 else ():
                low |= np.hypot(middles[:, 0] - axle, middles[:, 1] - car.wheel) < s.arch + .055
            kinds[low] = "trim"
        for ring in self.windows:
            kinds[inside(ring, middles)] = "glass"
        kinds[~inside(flat, middles)] = None
        where = s.from_side(points[:, 0], points[:, 1])
        for i, q in place.items():
            where[i] = q
        self.metal.add(where, triangles, kinds, ["left"] * len(kinds), tags, self.surface.normal)

    def draw_doors(self, draw, doors, xs):
        car, s = self.car, self.surface
        self.handles = [x + .16 for x in doors[1:]]
        self.mirror = car.door - .08, float(s.shoulder(car.door)) + car.belt + .03
        corners = [q for ring in self.windows for q in ring]
        rows = [t for t in car.rows if t < .95]
        for k, x in enumerate(doors):
            top = (x, s.shoulder(x) + car.belt + .05)
            if k == 0 or (k == car.doors and car.panes[k:k + 1] != "w"):
                top = min(corners, key=lambda q: abs(q[0] - x) + 2 * abs(q[1] - s.shoulder(x)))
            draw.line([(x, self.row(t, x)) for t in rows] + [top], "gap")
        draw.line([(x, self.row(rows[0], x)) for x in xs], "gap")
        if car.track:                                 # what a sliding door runs in
            z = s.shoulder(0) - .10
            draw.line([(doors[-1] - .02, z), (s.rear + .18, z)], "gap")
