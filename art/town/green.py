"""Gardens, hedges and what stands along streets and paths, by rule: nothing here is placed by hand.

Called by build.py. Each thing keeps clear of roads, gates, stops, sellers' cars and everything that stands already.
"""
import math
import random

import town
from heights import PLAN, ROADS

STREETS = [road for road in ROADS if not road.is_path]
PLOTS = [town.Box.of_plot(p["plot"]) for p in PLAN["places"] if p["plot"]]
SLOTS = [(x, z) for group in PLAN["sellers"] for _, x, _, z in group["slots"]]
GATES = [tuple(gate) for place in PLAN["places"] for gate in place["gates"]]
STOPS = [(stop[k]["x"], stop[k]["z"]) for stop in PLAN["stops"] for k in ("trigger", "arrival")]
SHRUBS = ["nature/shrub_round", "nature/shrub_rose", "nature/shrub_gold"]
BEHIND = ["village/washing_line", "village/kitchen_garden", "orchard/hives", "market/bicycle", "town/bench"]
# Places whose plot gets a hedge round it; the others have fences of their own.
HEDGED = ("dealership", "paint", "tuning", "home", "gas", "autowash", "wash", "repair", "detailing", "drag", "drift", "speedway")
# What stands along a pavement, one after the other.
ALONG = ["town/bench", "town/litter_bin", "nature/planter_wood", "market/bicycle", "town/bench", "town/post_box",
         "nature/planter_white"]


class Green:
    def __init__(self, place, houses):
        self.place, self.houses = place, houses

    def free(self, x, z, clear=.6, plots=True):
        return (town.on_land(PLAN, x, z)
                and all(not r.reaches(x, z, r.half + clear) or r.nearest(x, z)[0] > (r.lane + .8 if r.is_path else r.half) + clear
                        for r in ROADS)
                and all(house.distance(x, z) > clear for house in self.houses)
                and (not plots or all(plot.distance(x, z) > clear for plot in PLOTS))
                and self.open(x, z))

    @staticmethod
    def open(x, z):
        """Away from where cars are sold and where people and cars come and go."""
        return (all(math.dist((x, z), slot) > 7 for slot in SLOTS) and all(math.dist((x, z), gate) > 7 for gate in GATES)
                and all(math.dist((x, z), stop) > 4 for stop in STOPS))

    # Gardens.

    def garden(self, house, deep=13.0):
        """Beds before the front; behind the house a hedged garden with something to do in it."""
        pick = random.Random("%g %g" % (house.x, house.z))
        f, r = town.forward(house.yaw), town.right(house.yaw)

        def at(ahead, aside):
            return house.x + f[0] * ahead + r[0] * aside, house.z + f[1] * ahead + r[1] * aside

        def put(model, ahead, aside, turn=0, clear=.5):
            x, z = at(ahead, aside)
            if self.free(x, z, clear):
                self.place.put(model, x, z, house.yaw + turn)
        front, half = house.depth / 2, house.width / 2 + 1.6
        for side in (-1, 1):
            put(pick.choice(SHRUBS), front + .2, side * (house.width / 2 + .5), pick.randrange(360), .2)
        back = front - 7.6                            # where the walls of all our houses end
        for side in (-1, 1):
            for k in range(2):
                put("nature/hedge_6m", back - 3.2 - 6 * k, side * half, 90, 0)
        for k in range(max(1, round(half * 2 / 6))):
            put("nature/hedge_6m", back - deep, -half + (k + .5) * half * 2 / max(1, round(half * 2 / 6)), 0, .2)
        put(pick.choice(BEHIND), back - 5, pick.uniform(-2, 2), pick.choice((0, 90, 180)), 2)
        for _ in range(3):
            put(pick.choice(SHRUBS), back - pick.uniform(2, deep - 1), pick.choice((-1, 1)) * (half - 1.1), pick.randrange(360), .4)

    def gardens(self, rows):
        for row, houses in rows:
            if row["kind"] in ("houses", "cottages") and row["width"] < 20:
                for house in houses:
                    self.garden(house)

    # Plots.

    def hedges(self):
        """Round a place's plot, open towards its gates."""
        for place in PLAN["places"]:
            if place["key"] in HEDGED:
                x0, z0, x1, z1 = place["plot"]
                for a, b in (((x0, z0), (x1, z0)), ((x1, z0), (x1, z1)), ((x1, z1), (x0, z1)), ((x0, z1), (x0, z0))):
                    self.hedge(a, b)

    def hedge(self, a, b):
        """A side that a street runs along stays open."""
        long = math.dist(a, b)
        count, yaw = round(long / 6), town.yaw_of(b[0] - a[0], b[1] - a[1]) + 90
        middle = (a[0] + b[0]) / 2, (a[1] + b[1]) / 2
        if any(r.nearest(*middle)[0] < r.half + 4 for r in STREETS):
            return
        for k in range(count):
            t = (k + .5) / count
            x, z = a[0] + (b[0] - a[0]) * t, a[1] + (b[1] - a[1]) * t
            if self.free(x, z, .4, plots=False):
                self.place.put("nature/hedge_6m", x, z, yaw, scale="%.3f 1 1" % (long / count / 6))

    # Streets and paths.

    def along(self):
        for road in ROADS:
            step, kind = (34, ALONG) if not road.is_path else (38, ["town/bench", "town/litter_bin"])
            if road.data["kind"] in ("hill", "ring", "lane"):
                continue
            for n in range(int(road.length / step)):
                s, side = (n + .5) * step + 7, (-1) ** (n // 2)
                if s > road.length - 14:
                    continue
                (x, z), ahead = road.at(s), road.at(s + 1)
                yaw = town.yaw_of(ahead[0] - x, ahead[1] - z)
                off = side * (road.half - .55 if not road.is_path else road.half + .8)
                r = town.right(yaw)
                x, z = x + r[0] * off, z + r[1] * off
                others = all(other is road or not other.reaches(x, z, 12) or other.nearest(x, z)[0] > other.half + 2 for other in ROADS)
                if others and self.open(x, z):
                    self.place.put(kind[n % len(kind)], x, z, yaw - 90 * side)

    def meadows(self):
        """Flowering patches and shrubs that end the plain lawn, thickest beside the paths."""
        pick = random.Random("meadow")
        for road in ROADS:
            for s in range(4, int(road.length), 6) if road.is_path else ():
                (x, z), turn = road.at(s), pick.uniform(0, 2 * math.pi)
                x, z = x + 6.5 * math.cos(turn), z + 6.5 * math.sin(turn)
                if self.free(x, z, 1):
                    self.place.put(pick.choice(("nature/flowers_a", "nature/flowers_b")), x, z, pick.randrange(360))
        for ground in PLAN["grounds"]:
            if ground["kind"] not in ("meadow", "school"):
                continue
            xs, zs = zip(*ground["area"])
            for _ in range(int((max(xs) - min(xs)) * (max(zs) - min(zs)) / 150)):
                x, z = pick.uniform(min(xs), max(xs)), pick.uniform(min(zs), max(zs))
                if town.in_area(ground["area"], x, z) and self.free(x, z, 1.5) and math.dist((x, z), PLAN["water"]["pond"]["at"]) > 33:
                    self.place.put(pick.choice(("nature/flowers_a", "nature/flowers_b", "nature/flowers_a", SHRUBS[0])), x, z,
                                   pick.randrange(360))
