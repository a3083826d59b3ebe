"""The chart of a car's side: wheel arches, windows, doors."""
import numpy as np

from skin import Drawing, cut, follow, inside, simplify, soft_corners


def inset(line, by):
    """The seam, which runs from front to rear, moved inward in the side view."""
    way = np.gradient(line, axis=0)
    way /= np.linalg.norm(way, axis=1, keepdims=True)
    return line + np.stack([-way[:, 1], way[:, 0]], 1) * by


def distance(line, q):
    """From a point to a closed line."""
    a, b = np.asarray(line), np.roll(line, -1, 0)
    t = np.clip(((q - a) * (b - a)).sum(1) / np.maximum(((b - a) ** 2).sum(1), 1e-9), 0, 1)
    return np.linalg.norm(a + (b - a) * t[:, None] - q, axis=1).min()


class Side:
    def __init__(self, shell):
        self.shell, self.car, self.surface, self.detail = shell, shell.car, shell.surface, shell.detail
        self.draw = Drawing()
        self.doors = [self.car.door] + [q[0] for q in self.car.pillars][:self.car.doors]
        self.outline = self.draw_outline()
        self.windows = self.place_windows()
        for ring in self.windows:
            self.draw.line(ring, closed=True)

    def row(self, t, x):
        """A line along the car at a share of the way from sill to shoulder."""
        return self.car.sill + t * (self.surface.shoulder(x) - self.car.sill)

    def draw_outline(self):
        """The seam, the sill and the arches."""
        car, s = self.car, self.surface
        seam = self.shell.profile.at(self.shell.stations)[1]
        reach = np.sqrt(s.arch ** 2 - (car.wheel - car.sill) ** 2)
        start = np.arctan2(car.sill - car.wheel, reach)
        turn = np.linspace(start, np.pi - start, (4, 9, 11)[self.detail])
        bottom = np.concatenate([np.stack([axle - s.arch * np.cos(turn), car.wheel + s.arch * np.sin(turn)], 1)
                                 for axle in reversed(s.axles)])
        outline = np.concatenate([seam[:, (0, 2)], bottom])
        self.draw.line(outline, closed=True, places=list(seam) + list(s.from_side(bottom[:, 0], bottom[:, 1])))
        return outline

    def place_windows(self):
        """Everything between shoulder and roof, cut apart by the pillars."""
        car, p, s, shell = self.car, self.shell.profile, self.surface, self.shell
        part = (p.run > shell.cowl - .05) & (p.run < shell.deck + .05)
        rail = inset(p.seam[part][:, (0, 2)], car.rail)
        belt = [np.array((x, float(shell.belt(x)))) for x in (rail[0][0] + .3, rail[-1][0] - .3)]
        line = belt[1] - belt[0]
        whole = cut(list(rail) + [belt[1] - (0, .5), belt[0] - (0, .5)], belt[0], (line[1], -line[0]))
        windows, stops, panes = [], [None] + list(car.pillars) + [None], car.panes
        if self.detail == 0:                          # from afar nobody sees the pillars between windows
            kept = [k for k in range(1, len(panes)) if panes[k] != panes[k - 1]]
            stops, panes = [None] + [stops[k] for k in kept] + [None], "".join(panes[k] for k in [0] + kept)
        for a, b, pane in zip(stops, stops[1:], panes):
            ring = whole
            for post, way in ((a, -1), (b, 1)):
                if post:
                    low, high = np.array((post[0], belt[0][1])), np.array((post[1], car.roof[0]))
                    n = np.array((high[1] - low[1], low[0] - high[0])) * way
                    n /= np.linalg.norm(n)
                    ring = cut(ring, low + n * car.post / 2, n)
            if pane == "w":
                ring = simplify(ring, closed=True)
                while self.detail < 2 and not inside(self.outline, ring).all():      # a coarse roof cuts its own corners
                    ring = [q + (np.mean(ring, 0) - q) * .1 for q in ring]
                windows.append(soft_corners(ring, .045) if self.detail == 2 else ring)
        return windows

    # Lines that only guide the mesh, so that light runs smoothly over it.

    def guide(self, line, longest=1.0):
        """A guide stops short of the edge."""
        if len(line) < 2:
            return
        line = [np.array(q, float) for q in line]
        good = inside(self.outline, line) & [distance(self.outline, q) > .03 for q in line]
        for a, b, ga, gb in zip(line, line[1:], good, good[1:]):
            if ga and gb and np.linalg.norm(a - b) < longest:
                self.draw.line((a, b))

    def places(self):
        """x of the points along a row: evenly between the arches, and at every door."""
        s, step = self.surface, (.75, .38, .21)[self.detail]
        ends = [s.front, s.axles[0] - s.arch, s.axles[1] + s.arch, s.rear]
        xs = [x for a, b in zip(ends, ends[1:]) for x in np.linspace(a, b, max(2, int((a - b) / step)) + 1)[:-1]]
        if self.detail < 2:
            return xs
        return sorted([x for x in xs if min(abs(x - d) for d in self.doors) > .09] + self.doors, reverse=True)

    def draw_rows(self):
        """Rows along the car, and round the wheels rings, below the shoulder."""
        car, s = self.car, self.surface
        wing = .28 if self.detail == 2 else 0

        def beyond(x, z):
            return min(np.hypot(x - axle, z - car.wheel) for axle in s.axles) > s.arch + wing
        for t in (car.rows[2:3], car.rows[1::2], car.rows)[self.detail]:
            row = [(x, self.row(t, x)) for x in self.places()]
            self.guide([q if t > .9 or beyond(*q) else (q[0], -1) for q in row])
        for axle in s.axles if wing else ():
            for out, count in ((.055, 13), (.125, 12), (.22, 11)):
                turn = np.linspace(-.35, np.pi + .35, count)
                ring = np.stack([axle + (s.arch + out) * np.cos(turn), car.wheel + (s.arch + out) * np.sin(turn)], 1)
                self.guide([q if q[1] < self.row(.85, q[0]) else (q[0], -1) for q in ring])

    def draw_pillars(self):
        """Guides in the metal beside the windows."""
        car, p, s = self.car, self.shell.profile, self.surface
        rail = p.seam[(p.run > self.shell.cowl) & (p.run < self.shell.deck)][:, (0, 2)]
        lines = [[q for q in inset(rail, deep)[::12] if q[1] > s.shoulder(q[0]) + .07] for deep in (.10, .24)]
        lines.append([(x, s.shoulder(x) + car.belt) for x in np.arange(car.screen[0], s.rear, -.11)])
        for line in lines:
            self.guide([q for q in line if not any(inside(ring, [q])[0] or distance(ring, q) < .05 for ring in self.windows)],
                       .3)

    # Gaps and cladding.

    def draw_levels(self):
        """Bumpers end at the arches; cladding runs through."""
        ends = {name: self.shell.profile.at(level[-1:])[1][0][[0, 2]] for name, level in self.shell.levels.items()}
        for name, axle in (("front", 0), ("rear", 1)):
            if name in ends:
                self.draw.line([ends[name], (self.surface.axles[axle], ends[name][1])], "gap")
        for name in ("clad", "split"):
            if name + " front" in ends:
                self.draw.line([ends[name + " front"], ends[name + " rear"]])

    def draw_roof(self):
        """The lower edge of a roof that has its own colour or is missing."""
        line = follow(self.roof_edge(), (.45, .12, .06)[self.detail])
        safe = inside(self.outline, line) & [distance(self.outline, q) > .006 for q in line]
        safe[[0, -1]] = True
        for a, b, here, there in zip(line, line[1:], safe, safe[1:]):
            # the band knows nothing of a cut through the seam
            between = [a + (b - a) * t for t in (.1, .3, .5, .7, .9)]
            if here and there and inside(self.outline, between).all() and min(distance(self.outline,
                                                                                       q) for q in between) > .0005:
                self.draw.line((a, b))
        if self.car.open:                             # behind the windscreen's frame
            x, z = self.shell.profile.at(self.shell.roof[:1])[1][0][[0, 2]]
            self.draw.line([(x, z), (x, float(self.shell.belt(x)))])

    def roof_edge(self):
        """Both ends of that edge; a convertible's runs on below the windscreen's frame."""
        shell = self.shell
        ends = shell.profile.at(shell.roof)[1][:, (0, 2)]
        if self.car.open:
            x = self.car.screen[0] - .1
            ends[0] = x, shell.belt(x)
        return ends

    def draw_panel(self):
        """Wood, or doors in another colour."""
        xs = np.linspace(self.car.door, self.panel_end(), 8)
        low, high = ([(x, self.row(t, x)) for x in xs] for t in self.car.panel[1:3])
        self.draw.line(low + high[::-1], closed=True)

    def panel_end(self):
        return self.car.panel[3] if len(self.car.panel) > 3 else self.surface.rear + .24

    def draw_doors(self):
        car, s, doors = self.car, self.surface, self.doors
        corners = [q for ring in self.windows for q in ring]
        rows = [t for t in car.rows if t < .95]
        for k, x in enumerate(doors):
            top = (x, s.shoulder(x) + car.belt + .05)
            if k == 0 or (k == car.doors and car.panes[k] != "w"):           # up to the corner of a window
                top = min(corners, key=lambda q: abs(q[0] - x) + 2 * abs(q[1] - s.shoulder(x)))
            self.draw.line([(x, self.row(t, x)) for t in rows] + [top], "gap")
        sill = [x for x in self.places() if doors[-1] - .001 < x < doors[0] + .001]
        self.draw.line([(x, self.row(rows[0], x)) for x in sill], "gap")
        if car.track:                                 # what a sliding door runs in
            z = s.shoulder(0) - .10
            self.draw.line(follow([(doors[-1] - .02, z), (s.rear + .18, z)]), "gap")

    def finish(self):
        car, s = self.car, self.surface
        points, triangles, tags, place = self.draw.mesh()
        middles = points[triangles].mean(1)
        kinds = np.full(len(triangles), "paint", object)
        if car.clad and self.detail:
            low = middles[:, 1] < car.clad
            for axle in s.axles if self.detail == 2 and car.clad > car.sill + .11 else ():
                low |= np.hypot(middles[:, 0] - axle, middles[:, 1] - car.wheel) < s.arch + .055
            kinds[low] = "trim"
        x, z = middles.T
        if car.panel and self.detail:
            share = (z - car.sill) / (s.shoulder(x) - car.sill)
            here = (share > car.panel[1]) & (share < car.panel[2]) & (x < car.door) & (x > self.panel_end())
            kinds[here & (kinds == "paint")] = "panel"
        above = np.zeros(len(x), bool)
        if self.shell.roof:
            (xa, za), (xb, zb) = self.roof_edge()
            above = (z > za + (zb - za) * (x - xa) / (xb - xa)) & (x < xa) & (x > xb)
        if car.second and not car.stripes:
            kinds[(z > car.split if car.split else above) & (kinds == "paint")] = "second"
        for ring in self.windows:
            kinds[inside(ring, middles)] = "glass"
        if car.open:
            kinds[above & ((x < self.shell.profile.at(self.shell.roof[:1])[1][0][0]) | (kinds == "glass"))] = None
        kinds[~inside(self.outline, middles)] = None
        where = s.from_side(points[:, 0], points[:, 1])
        for i, q in place.items():
            where[i] = q
        self.shell.metal.add(where, triangles, kinds, ["left"] * len(kinds), tags, s.normal)


def draw_side(shell):
    side = Side(shell)
    side.draw_rows()
    if shell.detail == 2:
        side.draw_pillars()
    side.draw_levels()
    if shell.roof:
        side.draw_roof()
    if shell.car.panel and shell.detail:
        side.draw_panel()
    if shell.detail == 2:
        side.draw_doors()
    side.finish()
