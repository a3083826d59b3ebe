"""Gardens, hedges and what stands along streets and paths, by rule: nothing here is placed by hand.

Called by build.py. Each thing keeps clear of roads, gates, stops, sellers' cars and everything that stands already.
"""
import math
import random

import town
from heights import PLAN, ROADS, SEA

STREETS = [road for road in ROADS if not road.is_path]
PLOTS = [town.Box.of_plot(p["plot"]) for p in PLAN["places"] if p["plot"]]
SLOTS = [(x, z) for group in PLAN["sellers"] for _, x, _, z in group["slots"]]
GATES = [tuple(gate) for place in PLAN["places"] for gate in place["gates"]]
STOPS = [(stop[k]["x"], stop[k]["z"]) for stop in PLAN["stops"] for k in ("trigger", "arrival")]
BROOK = PLAN["water"]["brook"]["line"]
WATER = [(PLAN["water"]["pond"]["at"], PLAN["water"]["pond"]["radius"] + 3),
         *(((ax + (bx - ax) * k / 12, az + (bz - az) * k / 12), 6) for (ax, az), (bx, bz) in zip(BROOK, BROOK[1:]) for k in range(13))]
# From each stop straight to the places it serves: who gets off looks there and walks on, and sees no fence at his knees.
WAYS_IN = [((stop["arrival"]["x"], stop["arrival"]["z"]), place["pin"])
           for stop in PLAN["stops"] for place in PLAN["places"] if place["stop"] == stop["key"]]
MEADOW = next(ground["area"] for ground in PLAN["grounds"] if ground["kind"] == "meadow")    # stays open
CORNERS = [PLAN["nodes"][crossing["node"]] for crossing in PLAN["crossings"]]
SHRUBS = ["nature/shrub_round", "nature/shrub_rose", "nature/shrub_gold"]
BEHIND = ["village/washing_line", "village/kitchen_garden", "orchard/hives", "market/bicycle", "town/bench"]
# What stands beside the sea, and how far behind the pavement.
PROMENADE = [("town/bench", .8), ("nature/planter_long", .6), ("market/parasol_sea", 2.6), ("nature/flower_bed", .8), ("town/bench", .8),
             ("market/stall_tea", 2.6), ("market/parasol_copper", 2.6), ("nature/flower_bed", .8), ("nature/shrub_rose", 1.2)]
# Behind the shops.
YARDS = ["village/washing_line", "town/crate", "market/bicycle", "nature/shrub_round", "village/kitchen_garden", "town/litter_bin",
         "orchard/hives", "town/bench"]
# Places whose plot gets a hedge round it; the others have fences of their own.
HEDGED = ("dealership", "paint", "tuning", "home", "gas", "autowash", "wash", "repair", "detailing", "drag", "drift", "speedway")
# What ends the land beside roads outside the centre; one piece in seven is left out, so that people get through.
ROADSIDES = {"Ring Road": "nature/hedge_6m", "Market Avenue": "orchard/rail_fence", "North Road": "orchard/rail_fence",
             "Orchard Lane": "nature/hedge_6m", "Orchard Lane North": "nature/hedge_6m", "Orchard Street": "nature/hedge_6m",
             "Pump Street": "nature/hedge_6m", "Lime Street": "nature/hedge_6m", "Hill Road": "village/white_wall_4m",
             "Mill Bends": "village/white_wall_4m", "Lookout Lane": "orchard/rail_fence",
             "High Street West": "nature/flower_bed", "Meadow Road": "nature/flower_bed", "Meadow Road South": "nature/flower_bed"}
LENGTHS = {"nature/flower_bed": 9, "nature/hedge_6m": 6, "orchard/rail_fence": 5.6, "village/white_wall_4m": 4}
STRETCHED = {"orchard/rail_fence": 1.4}               # to that length
# Land that belongs to nobody has groups of trees; here it doesn't.
TENDED = [ground["area"] for ground in PLAN["grounds"] if ground["kind"] not in ("meadow", "pasture", "school")]
TENDED.append([[-450, -390], [-340, -390], [-340, -295], [-450, -295]])      # the quay
VIEWS = [*town.sight_lines(PLAN), *town.arrival_lines(PLAN)]
GROUPS = ["lime", "oak", "birch", "maple", "birch", "lime", "poplar"]
# What stands in a field, and how many square metres each has.
FIELDS = {"hay": (260, ["orchard/round_bale"] * 3 + ["nature/flowers_a", "orchard/round_bale", "nature/flowers_b"]),
          "pasture": (170, ["orchard/sheep", "orchard/sheep", "nature/flowers_a", "orchard/sheep", "nature/shrub_round",
                            "nature/flowers_b"])}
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
                and all(math.dist((x, z), at) > away + clear for at, away in WATER)
                and (not plots or all(plot.distance(x, z) > clear for plot in PLOTS))
                and self.open(x, z))

    @staticmethod
    def open(x, z):
        """Away from where cars are sold and where people and cars come and go."""
        return (all(math.dist((x, z), slot) > 7 for slot in SLOTS) and all(math.dist((x, z), gate) > 7 for gate in GATES)
                and all(math.dist((x, z), stop) > 4 for stop in STOPS))

    @staticmethod
    def bars(x, z, long):
        """Whether a fence as long as that stands in the way of somebody who has just got off the bus."""
        return town.beside(WAYS_IN, x, z, long / 2 + .9) != (x, z)

    def room(self, x, z, clear):
        """Whether nothing solid stands there yet."""
        return all(abs(box.x - x) > 18 or abs(box.z - z) > 18 or box.distance(x, z) > clear for _, box in self.place.solids)

    def hedge_fits(self, x, z, yaw, clear):
        """Its ends, too, keep off paths and houses."""
        r = town.right(yaw)
        return all(self.free(x + r[0] * aside, z + r[1] * aside, clear) for aside in (-3, -1.5, 0, 1.5, 3))

    # Gardens.

    def garden(self, house, deep=13.0):
        """Beds before the front; behind the house a hedged garden with something to do in it."""
        pick = random.Random("%g %g" % (house.x, house.z))
        f, r = town.forward(house.yaw), town.right(house.yaw)

        def at(ahead, aside):
            return house.x + f[0] * ahead + r[0] * aside, house.z + f[1] * ahead + r[1] * aside

        def put(model, ahead, aside, turn=0, clear=.5):
            x, z = at(ahead, aside)
            if self.hedge_fits(x, z, house.yaw + turn, clear) if "hedge" in model else self.free(x, z, clear):
                self.place.put(model, x, z, house.yaw + turn)
        front, half = house.depth / 2, house.width / 2 + 2.2
        for side in (-1, 1):
            put(pick.choice(SHRUBS), front + .7, side * (house.width / 2 + .5), pick.randrange(360), .2)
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

    def backyards(self):
        """Behind the shops each neighbour has his yard, and something to do in it."""
        for row in PLAN["rows"]:
            if row["kind"] != "shops":
                continue
            (ax, az), (bx, bz) = row["from"], row["to"]
            yaw, pick = town.yaw_of(bx - ax, bz - az), random.Random(row["name"])
            pose, others = {"x": ax, "z": az, "yaw": yaw}, [house for house in self.houses if house.name != row["name"]]
            start = pick.randrange(len(YARDS))
            for n in range(int(math.dist((ax, az), (bx, bz)) / 8)):
                for model, along, deep in (("village/white_wall_4m", 8 * n, 9.5), (YARDS[(start + n) % len(YARDS)], 8 * n + 4, 10),
                                           (pick.choice(SHRUBS), 8 * n + 1.2, 8.2), ("nature/hedge_6m", 8 * n + 4, 13)):
                    x, z = town.shifted(pose, along, deep)
                    if (all(house.distance(x, z) > 2 for house in others) and all(plot.distance(x, z) > 1 for plot in PLOTS)
                            and self.open(x, z)):
                        self.place.put(model, x, z, yaw + (90 if "hedge" in model else 0))

    # Plots.

    def hedges(self):
        """Round a place's plot, open towards its gates."""
        for place in PLAN["places"]:
            if place["key"] in HEDGED:
                x0, z0, x1, z1 = place["plot"]
                for a, b in (((x0, z0), (x1, z0)), ((x1, z0), (x1, z1)), ((x1, z1), (x0, z1)), ((x0, z1), (x0, z0))):
                    self.hedge(a, b)

    def hedge(self, a, b):
        """A side that a street runs along stays open, but for a low fence where there is a strip of lawn."""
        long = math.dist(a, b)
        middle = (a[0] + b[0]) / 2, (a[1] + b[1]) / 2
        street = min(r.nearest(*middle)[0] - r.half for r in STREETS)
        if street < 4:
            return
        model, step = ("town/picket_fence", 2.4) if street < 9 else ("nature/hedge_6m", 6)
        count, yaw = round(long / step), town.yaw_of(b[0] - a[0], b[1] - a[1]) + 90
        for k in range(count):
            t = (k + .5) / count
            x, z = a[0] + (b[0] - a[0]) * t, a[1] + (b[1] - a[1]) * t
            if self.free(x, z, .4, plots=False) and not self.bars(x, z, step) and (street >= 9 or self.place.is_green(x, z)):
                self.place.put(model, x, z, yaw, scale="%.3f 1 1" % (long / count / step), long=step)

    # Streets and paths.

    def along(self):
        for road in ROADS:
            step, kind = (20 if road.data["kind"] == "main" else 34, ALONG) if not road.is_path else (38, ["town/bench", "town/litter_bin"])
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

    def promenade(self):
        """Beside the sea one sits, eats and looks; at night bulbs show the way."""
        for road in STREETS:
            if road.data["kind"] != "coast":
                continue
            last = None
            for n in range(2, int(road.length / 10) - 1):
                (x, z), ahead = road.at(10 * n), road.at(10 * n + 1)
                yaw = town.yaw_of(ahead[0] - x, ahead[1] - z)
                pose = {"x": x, "z": z, "yaw": yaw}
                sea = next((side for side in (-1, 1) if not town.on_land(PLAN, *town.shifted(pose, 0, side * 40))), 0)
                at = town.shifted(pose, 0, sea * (road.half + .5))
                if not sea or not self.free(*at, .2):
                    last = None
                    continue
                facing = yaw + 90 * sea
                thing, away = PROMENADE[n % len(PROMENADE)]
                spot = town.shifted(pose, 5, sea * (road.half + away))
                if self.free(*spot, .2):
                    self.place.put(thing, *spot, facing)
                if n // 7 % 2:                        # poles and bulbs for 70 m, then a dark stretch to see the stars
                    self.place.put("town/flag_pole", *at, y=-.9)
                    if last:
                        self.place.string("market/bulbs_10m", 10, last, at, 4.45)
                    last = at
                else:
                    last = None

    def pond(self):
        """Reeds and benches round it, and birds on it."""
        (x, z), far = PLAN["water"]["pond"]["at"], PLAN["water"]["pond"]["radius"]
        pick = random.Random("pond")
        for n in range(30):
            f = town.forward(12 * n)
            model, away = ("town/bench", 5.5) if n % 6 == 2 else (pick.choice(("nature/flowers_b", "nature/flowers_a", SHRUBS[0])), 3.6)
            at = x + f[0] * (far + away), z + f[1] * (far + away)
            if all(math.dist(at, p) > 7 for p in BROOK) and all(r.nearest(*at)[0] > r.half + 1 for r in ROADS):
                self.place.put(model, *at, 12 * n + 180)
            if n % 5 == 0:
                at = x + f[0] * far * pick.uniform(.2, .8), z + f[1] * far * pick.uniform(.2, .8)
                self.place.put("harbour/gull", *at, pick.randrange(360), SEA - .06 - self.place.heights.at(*at))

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
                if town.in_area(ground["area"], x, z) and self.free(x, z, 1.5) and self.room(x, z, 1):
                    plant, yaw = pick.choice(("nature/flowers_a", "nature/flowers_b", "nature/flowers_a", SHRUBS[0])), pick.randrange(360)
                    if self.place.is_green(x, z):
                        self.place.put(plant, x, z, yaw)

    # Signs.

    def signs(self):
        """At each crossing a post that points to places; at each end of a street its name."""
        for crossing in PLAN["crossings"]:
            self.post(crossing["node"])
        for road in STREETS:
            for begins, node in ((True, road.data["from"]), (False, road.data["to"])):
                arms = [other for other in STREETS if node in (other.data["from"], other.data["to"])]
                if len(arms) > 2:
                    self.plate(road, begins, max(other.half for other in arms))

    def post(self, node):
        """On the nearest corner of the pavement."""
        x, z = PLAN["nodes"][node]
        for away in range(4, 20):
            for turn in range(10, 370, 20):
                f = town.forward(turn)
                at = x + f[0] * away, z + f[1] * away
                if (all(r.nearest(*at)[0] > r.lane + 1.1 for r in STREETS) and self.open(*at)
                        and all(house.distance(*at) > 1.2 for house in self.houses)):
                    self.place.put("signs/post_" + node, *at)
                    return

    def plate(self, road, begins, corner):
        for s in range(round(corner) + 3, round(corner) + 24, 3):
            s = s if begins else road.length - s
            (x, z), ahead = road.at(s), road.at(s + 1)
            yaw = town.yaw_of(ahead[0] - x, ahead[1] - z)
            r = town.right(yaw)
            for side in ((1, -1) if begins else (-1, 1)):
                at = x + r[0] * side * (road.half - .25), z + r[1] * side * (road.half - .25)
                if (self.open(*at) and all(house.distance(*at) > .9 for house in self.houses)
                        and all(other is road or other.nearest(*at)[0] > other.half + .5 for other in ROADS)):
                    self.place.put("signs/street_" + road.name.lower().replace(" ", "_"), *at, yaw - 90 * side)
                    return

    # The land beyond.

    @staticmethod
    def beside(road, s, away):
        """A point that far to the right of the road, so that pieces also meet in its bends."""
        (x, z), (bx, bz), (ax, az) = road.at(s), road.at(s - 1), road.at(s + 1)
        return town.shifted({"x": x, "z": z, "yaw": town.yaw_of(ax - bx, az - bz)}, 0, away)

    def roadsides(self):
        pick = random.Random("roadsides")
        for road in STREETS:
            model = ROADSIDES.get(road.name)
            long = LENGTHS.get(model)
            for side in (-1, 1) if model else ():
                for n in range(int((road.length - 20) / long)):
                    ends = [self.beside(road, 10 + k * long, side * (road.half + .9)) for k in (n, n + 1)]
                    (ax, az), (bx, bz) = ends
                    x, z, yaw, stretch = (ax + bx) / 2, (az + bz) / 2, town.yaw_of(bx - ax, bz - az), math.dist(*ends) / long
                    r = town.right(yaw)
                    beyond = x + r[0] * side * 9, z + r[1] * side * 9          # who works there wants to be seen
                    if (n % 7 == 3 or self.bars(x, z, long) or not all(self.free(*at, .3) for at in ((x, z), *ends))
                            or any(plot.distance(*beyond) < .1 for plot in PLOTS) or min(math.dist((x, z), node) for node in CORNERS) < 25
                            or ("flower" not in model and town.in_area(MEADOW, *beyond))
                            or any(house.distance(*at) < 1.7 for house in self.houses for at in ((x, z), *ends))):
                        continue                      # doors stay free
                    self.place.put(model, x, z, yaw + 90, scale="%.3f 1 1" % (stretch * STRETCHED.get(model, 1.02)), long=long)
                    foot = 1.5 + pick.random()
                    x, z = x + r[0] * side * foot, z + r[1] * side * foot
                    if n % 2 and "flower" not in model and self.free(x, z, 1.2) and self.room(x, z, .9):
                        self.place.put(pick.choice(("nature/flowers_a", "nature/flowers_b", SHRUBS[0], SHRUBS[2])), x, z,
                                       pick.randrange(360))

    def reflectors(self, step=15):
        """Posts that show where the road runs on between two lamps, where no house does."""
        for road in STREETS:
            for n in range(1, int(road.length / step)) if road.name in ROADSIDES else ():
                (x, z), ahead = road.at(n * step), road.at(n * step + 1)
                pose = {"x": x, "z": z, "yaw": town.yaw_of(ahead[0] - x, ahead[1] - z)}
                for side in (-1, 1):
                    at = town.shifted(pose, 0, side * (road.lane + .55))
                    if (min(math.dist(at, node) for node in CORNERS) > 16 and self.open(*at) and all(house.distance(*at) > 14 for house in self.houses) and self.room(*at, .8)
                            and all(plot.distance(*town.shifted(pose, 0, side * (road.half + 4))) > .1 for plot in PLOTS)):
                        self.place.put("wayside/reflector", *at, pose["yaw"])

    def groves(self, apart=27):
        """Open land is never just a plain: a few trees with bushes at their feet, an old oak with a bench, rocks."""
        pick, (x0, z0, x1, z1) = random.Random("groves"), PLAN["bounds"]
        taken = {}
        for x, z in [(box.x, box.z) for _, box in self.place.solids] + [
                (at[0], at[2]) for kinds in self.place.cells.trees.values() for trees in kinds.values() for at, *_ in trees]:
            taken.setdefault((x // 8, z // 8), []).append((x, z))

        def room(x, z, clear):
            near = [at for i in (-1, 0, 1) for j in (-1, 0, 1) for at in taken.get((x // 8 + i, z // 8 + j), ())]
            return self.free(x, z, clear) and not any(town.in_area(area, x, z) for area in TENDED) and all(math.dist(at, (x, z)) > clear + 1.5 for at in near)

        def put(model, x, z, clear, high=0.0):
            if room(x, z, clear) and not (high and town.hides(PLAN, VIEWS, x, z, self.place.heights.at(x, z) + high)):
                self.place.put(model, x, z, pick.randrange(360), 0, round(pick.uniform(.85, 1.25), 2))
                taken.setdefault((x // 8, z // 8), []).append((x, z))
        for i in range(1, int((x1 - x0) / apart)):
            for j in range(1, int((z1 - z0) / apart)):
                x, z = x0 + (i + pick.random()) * apart, z0 + (j + pick.random()) * apart
                if not room(x, z, 3.5):
                    continue
                if not town.in_area(MEADOW, x, z):
                    kind = pick.choice(GROUPS)
                    for k in range(1 if kind == "oak" else pick.randint(2, 4)):
                        a, out = 2.4 * k + pick.random(), 3.2 * math.sqrt(k)
                        put("nature/tree_" + kind, x + out * math.cos(a), z + out * math.sin(a), 1.6, 11)
                    if kind == "oak":
                        put("town/bench", x + 2.6, z + 1.2, .4)
                elif pick.random() < .4:
                    put("leisure/boulders", x, z, .6)
                seen = any(r.reaches(x, z, 70) for r in ROADS)
                for k in range(pick.randint(1, 3) if seen else 0):
                    a, out = 2.4 * k + pick.random(), pick.uniform(3, 7)
                    put(pick.choice((*SHRUBS, "nature/flowers_a", "nature/flowers_b")), x + out * math.cos(a), z + out * math.sin(a), .3)

    def fields(self):
        """Sheep and bales: nobody sees an empty field."""
        pick = random.Random("fields")
        for ground in PLAN["grounds"]:
            if ground["kind"] not in FIELDS:
                continue
            each, things = FIELDS[ground["kind"]]
            xs, zs = zip(*ground["area"])
            for n in range(int((max(xs) - min(xs)) * (max(zs) - min(zs)) / each)):
                x, z = pick.uniform(min(xs), max(xs)), pick.uniform(min(zs), max(zs))
                if town.in_area(ground["area"], x, z) and self.free(x, z, 3) and self.room(x, z, 1.2):
                    self.place.put(things[n % len(things)], x, z, pick.randrange(360))
