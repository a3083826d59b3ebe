"""The sheet metal of a car: where its features lie, and its two charts put together."""
import numpy as np

from band import draw_band
from metal import Metal
from side import draw_side
from skin import Profile
from surface import Surface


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
        if car.split:
            self.levels["split front"], self.levels["split rear"] = (self.level(car.split, way, True) for way in (1, -1))
        self.roof = self.find_roof()
        self.stations = self.place_stations()
        draw_band(self)
        draw_side(self)
        self.check()

    def fine(self, near, far):
        """One number for close up, another for afar."""
        return near if self.detail == 2 else far

    def belt(self, x):
        """The straight line on which the side windows stand."""
        car, s, p = self.car, self.surface, self.profile
        part = p.seam[(p.run > self.cowl - .05) & (p.run < self.deck + .05)]
        xs = np.array((part[0, 0] + .3 - car.rail * .5, part[-1, 0] - .3))
        low, high = s.shoulder(xs) + car.belt
        return low + (high - low) * (np.asarray(x, float) - xs[0]) / (xs[1] - xs[0])

    def find_roof(self):
        """Where on the band the roof begins and ends, if it has a colour of its own or is missing."""
        car, p = self.car, self.profile
        if not car.open and (not car.second or car.split or car.stripes):
            return None
        low = p.run[p.seam[:, 2] <= self.belt(p.seam[:, 0])]         # it begins where the seam rises over the belt
        front, rear = low[low < self.header].max(initial=0), low[low > self.footer].min(initial=self.end)
        return self.header + .045 if car.open else max(front, self.cowl - .12), min(rear, self.deck + .05)

    def level(self, z, way, far=False):
        """Where the band reaches a height, for each of its columns; far looks on to the screens."""
        p, runs = self.profile, []
        part = p.run < self.brow + .12 if way > 0 else p.run > self.rump - .12
        if far:
            part = p.run < self.cowl + .04 if way > 0 else p.run > self.footer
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
        need = np.cumsum(bend + np.gradient(p.run)) / (2.2, .7, .42)[self.detail]
        fixed = [self.cowl + .05, self.header - .03, self.footer + .03, self.deck - .05]
        if self.detail:
            fixed = [self.brow, self.cowl - .02, *fixed, self.rump]
        exact = [runs[-1] for runs in self.levels.values()] + list(self.roof or ())
        fixed = sorted([0, self.end] + exact + [r for r in fixed if min([1] + [abs(r - e) for e in exact]) > .03])
        fixed = [a for a, b in zip(fixed, fixed[1:]) if b - a > .03 or a in exact] + [self.end]
        out = []
        for a, b in zip(fixed, fixed[1:]):
            na, nb = np.interp([a, b], p.run, need)
            n = max(1, int(round(nb - na)))
            out += [a] + list(np.interp(np.linspace(na, nb, n + 1)[1:-1], need, p.run))
        return np.array(out + [self.end])

    def check(self):
        """Metal may end only at the sill, at the arches, round a pick-up's bed and where a roof is missing."""
        car, s = self.car, self.surface
        for edge in self.metal.ends():
            for x, y, z in edge:
                arch = min(np.hypot(x - axle, z - car.wheel) for axle in s.axles) - s.arch
                hole = (car.bed and z > car.bed) or (car.open and z > self.belt(x) - .04)
                if z > car.sill + .03 and arch > .015 and not hole:
                    raise ValueError("%s: the panels don't meet near x %.2f, y %.2f, z %.2f" % (car.name, x, y, z))
