"""How high the ground lies at any point of the town, hills, roads, plots, water and beach told together."""
import math
from bisect import bisect_left

import town
from shapely.geometry import LineString, Point, Polygon

PLAN = town.load()
ROADS = town.roads(PLAN)
BASE, SEA = PLAN["ground"]["base"], PLAN["ground"]["sea"]
BEACH = 26.0


def lerp(a, b, t):
    return a + (b - a) * t


def smooth(t):
    t = min(1, max(0, t))
    return t * t * (3 - 2 * t)


class Heights:
    """The town's height at any point: hills, levelled by roads and plots, hollowed by water, falling at the beach."""

    def __init__(self):
        self.levels = [town.road_heights(PLAN, road) for road in ROADS]
        self.plots = [(town.Box.of_plot(p["plot"]), p.get("height") or BASE) for p in PLAN["places"] if p["plot"]]
        self.land = Polygon([p[1:] for p in PLAN["land"]])
        self.known = {}

    def at(self, x, z):
        key = round(x, 3), round(z, 3)
        if key not in self.known:
            self.known[key] = self.find(x, z)
        return self.known[key]

    def find(self, x, z):
        y = town.height(PLAN, x, z)
        for plot, level in self.plots:
            y = lerp(y, level, smooth(1 - plot.distance(x, z) / 6))
        total = high = near = 0.0
        for road, levels in zip(ROADS, self.levels):
            if not road.is_path and road.reaches(x, z, road.half + 8):
                away, along, _ = road.nearest(x, z)
                if away < road.half + 8:
                    k = min(max(1, bisect_left(road.along, along)), len(levels) - 1)
                    t = (along - road.along[k - 1]) / (road.along[k] - road.along[k - 1])
                    share = (1 - away / (road.half + 8)) ** 2
                    total, high = total + share, high + share * lerp(levels[k - 1], levels[k], min(1, max(0, t)))
                    near = max(near, smooth((road.half + 8 - away) / 8))
        if total:
            y = lerp(y, high / total, near)
        y -= (1 - near) * self.hollow(x, z)
        point = Point(x, z)
        if x > 10 and not self.land.covers(point):
            y = lerp(y, SEA - 1.5, smooth(self.land.exterior.distance(point) / BEACH))
        return y

    @staticmethod
    def hollow(x, z):
        """How far pond and brook lie below the meadow."""
        pond, brook = PLAN["water"]["pond"], PLAN["water"]["brook"]
        deep = pond["depth"] * 2 * smooth((pond["radius"] + 3 - math.dist(pond["at"], (x, z))) / 8)
        away = LineString(brook["line"]).distance(Point(x, z))
        return max(deep, brook["depth"] * 2 * smooth((brook["width"] / 2 + 2.5 - away) / 3))
