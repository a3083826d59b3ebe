"""Puts everything on its place in the town and writes the scenes that hold it.

    /usr/bin/python3 art/town/build.py

It writes the scene "Town", which is always there: the ground, what one bumps into, and what the game's rules
stand on. What only looks good goes into cells that come and go (cells.py).

Rows of houses, trees and lamps follow the plan's rules; sites.py says what else stands at each place.
Places are the plan's: x east, z north, yaw clockwise seen from above, 0 looks north.
"""
import json
import math
import os
import random
import re
import struct
import sys

HERE = os.path.dirname(os.path.realpath(__file__))
sys.path.insert(0, HERE)
import cells  # noqa: E402
import green  # noqa: E402
import logic  # noqa: E402
import sites  # noqa: E402
import surfaces  # noqa: E402
import town  # noqa: E402
import towing  # noqa: E402
from heights import PLAN, ROADS, Heights  # noqa: E402

ASSETS = os.path.join(HERE, "..", "..", "assets")
SCENES = os.path.join(ASSETS, "scenes")
CELL, ORIGIN = PLAN["streaming"]["cell"], PLAN["streaming"]["origin"]
# Rows of shops take them in turn. The next row begins half a round later, so that one doesn't see the same house across the street.
SHOPS = ["shop_bakery", "shop_clocks", "shop_sweets", "shop_books", "shop_toys", "house_doctor", "shop_post", "shop_records", "shop_tailor",
         "shop_flowers", "shop_bicycles", "house_roses", "shop_hats", "shop_tools", "shop_ices", "shop_pharmacy", "shop_grocer",
         "shop_shoes", "house_music", "shop_gallery", "shop_barber", "shop_cheese", "shop_cafe", "house_herald"]
HOUSES = ["house_white", "cottage_rose", "house_mint", "cottage_white", "house_powder", "house_rose", "house_plaster"]
LOW = ["cottage_ochre", "cottage_stone", "cottage_ochre"]
GABLES = ["village/gable_navy", "village/gable_red", "village/gable_sea", "village/long_brass"]
# Rows that are one building: its parts, how far to the right and ahead they stand.
PUBLIC = {"School": [("school", -16.6, 0), ("school_hall", 0, 1), ("school", 16.6, 0)], "Football pavilion": [("pavilion", 0, 0)]}
TREES = {"lime": "lime", "plane": "maple", "poplar": "poplar", "birch": "birch", "oak": "oak", "apple": "apple", "pine": "fir"}
# Which tufts grow on which ground, and how many metres apart.
GRASS = [("Lawn", "tuft_lawn", .65), ("Lawn", "tuft_daisies", 1.7), ("Grass", "tuft_meadow", .6), ("Grass", "tuft_poppies", 1.7),
         ("Stubble", "tuft_stubble", .55), ("Crop", "tuft_corn", .55),
         ("Furrow", "tuft_lawn", 1.1)]
# What lies flat on the ground: model, material, metres apart, and how much of the same ground it needs around it; below
# 0 it wants to lie that near to the edge, as leaves do in the gutter.
UNDERFOOT = [("Asphalt", "manhole", "Town", 21, .7), ("Asphalt", "patch", "Town", 15, 1.5), ("Asphalt", "crack", "Town", 11, 1.4),
             ("Asphalt", "leaves", "Town", 1.1, -.35), ("Paving", "leaves", "Town", 2.2, -.4), ("Paving", "crack", "Town", 17, 1.4),
             ("Asphalt", "stain", "Stain", 11, .8), ("Paving", "spot", "Stain", 4.4, .9),
             *[(on, "spot", "Stain", 4.4, .9) for on in ("Quay", "Cobbles", "Herringbone")], ("Quay", "crack", "Town", 10, 1.4),
             *[(on, "leaves", "Town", 1.8, -.4) for on in ("Cobbles", "Herringbone")],
             *[(on, *what) for on in ("Gravel", "Yard", "Dirt") for what in
               (("stain", "Stain", 9, 2.4), ("spot", "Stain", 4.4, .9), ("weeds", "Town", .8, -.6), ("pebbles", "Town", 2.4, .3))]]
# How one bumps into a model: its own faces, an upright pole (radius), its box, or not at all.
POLES = {"nature/tree_": .2, "signs/post_": .1, "town/street_lamp": .12, "town/flag_pole": .1, "market/flag_": .08, "market/hook_lamp": .06, "wayside/reflector": .06, "harbour/mast": .2}
FREE = ("parking_bays", "painted_", "flowers_", "mural_", "bunting", "bulbs", "signal_flags", "gull", "/hen", "kitchen_garden", "ground", "/sea", "chandelier", "paddle", "cloud", "hill_")
# What a car drives through: it would hide it from its driver.
SOFT = ("nature/shrub_", "nature/flower_bed", "wayside/reflector", "signs/street_", "town/a_board")
WHOLE = ("leisure/drag", "leisure/drift", "leisure/detailing", "leisure/grandstand", "leisure/fountain", "town/house", "town/shop",
         "town/cottage", "town/school", "town/pavilion", "town/foundation", "village/gable", "village/long", "village/church", "landmarks/", "places/",
         "harbour/shed", "harbour/kitchen", "gate", "auction/hall", "auction/room", "scrap/hut", "market/mystery_tent",
         "scrap/wall", "scrap/magnet", "harbour/beached", "town/bus_stop", "fuel/island")
LONG = ("hedge", "fence", "parked/", "reflector")                  # one sees from afar where they end


def bounds(model):
    """The box of a model's finest level."""
    with open(os.path.join(ASSETS, "models", model + ".glb"), "rb") as file:
        data = file.read()
    head = json.loads(data[20:20 + struct.unpack("<I", data[12:16])[0]])
    root = head["nodes"][head["scenes"][0]["nodes"][0]]
    if "mesh" not in root:
        return None
    boxes = [head["accessors"][p["attributes"]["POSITION"]] for p in head["meshes"][root["mesh"]]["primitives"]]
    return ([min(b["min"][k] for b in boxes) for k in range(3)], [max(b["max"][k] for b in boxes) for k in range(3)])


# From each stop straight to its place, and from each front to the street: nobody stands in the way, nor a pole in the view.
WAYS = [(a[:2], b[:2]) for *_, a, b in town.arrival_lines(PLAN)]
VIEWS = [((x, z), town.shifted({"x": x, "z": z, "yaw": yaw}, 45, 0)) for x, z, yaw in sites.FRONTS]
VIEWS += town.mouths(PLAN, ROADS)                     # nor does one drive into a pole

PARKED = sorted("parked/" + name[:-4] for name in os.listdir(os.path.join(ASSETS, "models", "parked")))

# Where one sits: so far to the right, ahead, and turned by so many degrees.
STOOLS = [(-.85 * math.cos(a), -.85 * math.sin(a), math.degrees(math.atan2(math.cos(a), math.sin(a)))) for a in (.5, 2.6, 4.7)]
SEATS = {"town/bench": [(-.4, -.02, 0), (.4, -.02, 0)], "town/bus_stop": [(-.6, -.93, 0), (.5, -.93, 0)],
         "market/parasol_copper": STOOLS, "market/parasol_sea": STOOLS,
         "town/shop_cafe": [(2.33, 1.05, -90), (1.21, 1.05, 90), (-.02, 1.05, -90), (-1.14, 1.05, 90)]}


class Town:
    def __init__(self):
        self.stands, self.lit, self.shop = set(), [], 0
        self.heights, self.boxes, self.colliders, self.grown = Heights(), {}, {}, []
        self.surfaces = surfaces.Surfaces()
        self.cells = cells.Cells(PLAN["streaming"], self.heights.at)
        self.stops = []                               # the same as objects: nothing that is seen
        self.solids = []                              # what one bumps into: models with their place on the ground
        self.seats = []                               # benches, shelters and tables of cafes

    def box(self, model):
        if model not in self.boxes:
            self.boxes[model] = bounds(model)
        return self.boxes[model]

    def collider(self, model):
        if model not in self.colliders:
            self.colliders[model] = self.shape(model)
        return self.colliders[model]

    def shape(self, model):
        pole = next((radius for start, radius in POLES.items() if model.startswith(start)), None)
        if any(word in model for word in FREE) or not self.box(model):
            return ""
        if pole:
            return '<CapsuleCollider center="0 1.5 0" radius="%g" height="3"/>' % pole
        if any(word in model for word in WHOLE):
            return '<MeshCollider mesh="%s"/>' % model
        low, high = self.box(model)
        middle, size = [(a + b) / 2 for a, b in zip(low, high)], [b - a for a, b in zip(low, high)]
        return '<BoxCollider center="%.3g %.3g %.3g" size="%.3g %.3g %.3g"/>' % (-middle[0], middle[1], middle[2], *size)

    def vanishes(self, model):
        """From how far off a thing isn't drawn any more, 0: always. Lamps are seen longer, since they shine."""
        if model.endswith("/ground"):                 # marks, tufts and flowers
            return int(math.dist(*self.box(model)) / 2 + 60)
        if not self.box(model) or any(word in model for word in (*WHOLE, "tree", "ground", "/sea", "container", "wall")):
            return 0
        low, high = self.box(model)
        size = math.dist(low, high) / 2
        if size > 3.6:
            return 0
        return 190 if "lamp" in model else 260 if any(word in model for word in LONG) else int(40 + 28 * size)

    def lean(self, x, z, yaw, long):
        """How a piece lies that follows the ground with its long side, in degrees."""
        r = town.right(yaw)
        ends = [self.heights.at(x + r[0] * long / 2 * side, z + r[1] * long / 2 * side) for side in (-1, 1)]
        return round(math.degrees(math.atan2(ends[1] - ends[0], long)), 1)

    @staticmethod
    def on_street(x, z):
        return any(not r.is_path and r.reaches(x, z, 9) and r.nearest(x, z)[0] < r.lane + .5 for r in ROADS)

    def is_green(self, x, z):
        """Whether something grows there by itself."""
        return any(on == self.surfaces.at(x, z) for on, *_ in GRASS)

    def is_bed(self, x, z, around):
        """Whether flowers that far around can stand there: on level earth."""
        spots = [(x + a * around, z + b * around) for a, b in ((0, 0), (1, 0), (-1, 0), (0, 1), (0, -1))]
        highs = [self.heights.at(*spot) for spot in spots]
        return max(highs) - min(highs) < .12 and all(self.is_green(*spot) for spot in spots)

    def put(self, model, x, z, yaw=0, y=0.0, scale=None, inside="", long=0.0):
        """Stand a model on the ground, y above it; one that is long lies as the ground slopes."""
        if model.startswith("nature/tree_") and (self.on_street(x, z) or z < sites.MOLE):
            return
        if model.startswith("nature/flowers_") and not self.is_bed(x, z, 2.6):
            return
        if model.startswith(("town/street_lamp", "signs/post_")):
            x, z = town.beside(VIEWS, x, z, 4)
        if model == "town/street_lamp":               # where a place has lamps of its own, the street needs none
            if any(math.dist((x, z), lamp) < 7 for lamp in self.lit):
                return
            self.lit.append((x, z))
        spot = model, round(x, 1), round(z, 1), round(y, 1)
        if spot in self.stands:                       # two rules may agree; what stands twice flickers
            return
        self.stands.add(spot)
        if model in SEATS:
            self.seats.append((model, x, z, yaw))
        size = ' scale="%s"' % (scale if isinstance(scale, str) else "%g %g %g" % ((scale,) * 3)) if scale else ""
        high = self.heights.at(x, z) + y
        pose = ('position="%.3f %.3f %.3f" rotation="0 %g %g"%s'
                % (x, high, z, yaw % 360, self.lean(x, z, yaw, long) if long else 0, size))
        name, vanishes, collider = os.path.basename(model), self.vanishes(model), self.collider(model)
        self.cells.put(model, (x, high, z), yaw, scale,
                       '<object name="%s" template="%s" %s>%s</object>' % (name, model, pose, self.drawn(model) + inside), vanishes)
        if collider:
            soft = 'layer="Soft" ' if model.startswith(SOFT) else ""
            self.stops.append('<object name="%s" %s%s>%s</object>' % (name, soft, pose, collider))
            self.solids.append((model, self.footprint(model, x, z, yaw, scale)))

    def drawn(self, model):
        """How a thing is drawn, where that differs from others."""
        vanishes = self.vanishes(model)
        if model.startswith("parked/"):               # sooner coarse than a car that drives; at night no sun's shadow holds it to the ground
            levels = "".join('<levels mesh="%s:%s_LOD%d" from="%d"/>' % (model, os.path.basename(model), k, away) for k, away in ((1, 18), (2, 38)))
            return ('<MeshRenderer vanishes="%d">%s</MeshRenderer><object name="Shade" position="0 0.03 0"><GroundPatch size="2.3 4.7"/></object>'
                    % (vanishes, levels))
        special = ' shadowMode="Off"' if model.endswith("/ground") else ' isBackdrop="true"' if model in sites.SEEN_FROM_AFAR else ""
        return '<MeshRenderer vanishes="%d"%s/>' % (vanishes, special) if vanishes or special else ""

    def guests(self):
        """Visitors' cars on the markets that only the second economy has: there, sellers take their places."""
        cars, built = [], {stop["key"] for stop in PLAN["stops"] if stop.get("built")}
        for group in (group for group in PLAN["sellers"] if group["place"] in built):
            for k, (_, x, yaw, z) in enumerate(group["slots"][:-1]):
                model = PARKED[3 * k % len(PARKED)]
                if k % 3 < 2:
                    cars.append('<object name="Car" template="%s" position="%.2f %.2f %.2f" rotation="0 %g 0">%s%s</object>'
                                % (model, x, self.heights.at(x, z) + .02, z, yaw + 4 * (-1) ** k, self.drawn(model), self.collider(model)))
        self.grown.append('<object name="Guests of the markets">%s</object>' % "".join(cars))

    def footprint(self, model, x, z, yaw, scale):
        """What a thing takes of the ground, where it stands."""
        size = [float(k) for k in str(scale or 1).split()] * 3
        if any(model.startswith(start) for start in POLES):
            return town.Box(x, z, .5, .5)
        low, high = self.box(model)
        f, r = town.forward(yaw), town.right(yaw)
        aside, ahead = -(low[0] + high[0]) / 2 * size[0], (low[2] + high[2]) / 2 * size[2]
        return town.Box(x + r[0] * aside + f[0] * ahead, z + r[1] * aside + f[1] * ahead, (high[0] - low[0]) * size[0],
                        (high[2] - low[2]) * size[2], yaw)

    def place(self, template, x, z, yaw, y=.01):
        """Stand a template, which brings all it needs. It is always there, with whoever works in it."""
        with open(os.path.join(ASSETS, "templates", template + ".xml"), encoding="utf-8") as file:
            model = re.search(r'<object [^>]*template="([^"]+)"', file.read())[1]
        self.solids.append((model, self.footprint(model, x, z, yaw, None)))
        self.grown.append('<object name="%s" template="%s" position="%.3f %.3f %.3f" rotation="0 %g 0"/>'
                          % (os.path.basename(template).capitalize(), template, x, self.heights.at(x, z) + y, z, yaw))

    def floodlight(self, x, z, yaw, up, strength):
        """Shines at a landmark while the player is near; up is its angle."""
        self.grown.append('<object name="Floodlight" position="%.3f %.3f %.3f" rotation="%g %g 0"><NightInteriorLight activeDistance="90"/>'
                          '<Light type="Spot" color="#FFD9A0" intensity="%g" range="45" angle="80" innerAngle="40"/></object>'
                          % (x, self.heights.at(x, z) + .4, z, -up, yaw, strength))

    @staticmethod
    def out_of_the_way(x, z):
        """Where people may stand who would stand there."""
        return town.beside(WAYS, x, z, 2.2)

    def people(self, group, inside="/>"):
        """Who is about by day. They are there while the player is near."""
        lines = ['<object name="%s" template="townspeople/%s" position="%.2f %.2f %.2f" rotation="0 %.0f 0"%s'
                 % (name.capitalize(), name, x, self.heights.at(x, z) + .03, z, yaw % 360, inside) for name, x, z, yaw in group]
        self.solids += [("people/" + name, town.Box(x, z, .8, .8)) for name, x, z, _ in group]     # tow trucks go round them
        _, x, z, _ = group[0]
        self.cells.put("people/" + group[0][0], (x, self.heights.at(x, z), z), 0, None,
                       '<object name="Visitors"><Visitors/>%s</object>' % "".join(lines), PLAN["streaming"]["near"])

    def sitters(self):
        """One or two people on every third seat, and at each cafe."""
        pick = random.Random("sitters")
        for model, x, z, yaw in (seat for k, seat in enumerate(self.seats) if k % 3 == 0 or seat[0] == "town/shop_cafe"):
            taken = pick.sample(SEATS[model], pick.choice((1, 1, 2)))
            names = pick.sample(sites.PEOPLE, len(taken))
            self.people([(name, *town.shifted({"x": x, "z": z, "yaw": yaw}, ahead, aside), yaw + turn)
                         for name, (aside, ahead, turn) in zip(names, taken)], '><Animator firstState="Sit"/></object>')

    def growing(self, name, template, x, z, yaw, levels=4):
        """Where the levels of a building take each other's place; the first one stands there."""
        inside = "<NavPlace>%s</NavPlace>" % "".join("<templates>%s%d</templates>" % (template, k) for k in range(levels))
        inside += "".join('<object name="%s%dPosition"/>' % (name, k) for k in range(levels))
        self.grown.append('<object name="%s" position="%.3f %.3f %.3f" rotation="0 %g 0">%s<object name="%s" template="%s0"/></object>'
                          % (name, x, self.heights.at(x, z) + .05, z, yaw, inside, os.path.basename(template) + "0", template))

    def string(self, model, long, a, b, high):
        """Bunting or bulbs between two points."""
        (ax, az), (bx, bz) = a, b
        self.put(model, (ax + bx) / 2, (az + bz) / 2, town.yaw_of(bx - ax, bz - az) + 90, high,
                 "%.3f 1 1" % (math.dist(a, b) / long))

    def row(self, model, a, b, step, turn=0, y=0.0, gaps=()):
        """Pieces end to end from a to b, their long side along the line; gaps are (x, z, radius)."""
        (ax, az), (bx, bz) = a, b
        long = math.dist(a, b)
        count, yaw = max(1, round(long / step)), town.yaw_of(bx - ax, bz - az) + 90
        for k in range(count):
            t = (k + .5) / count
            x, z = ax + (bx - ax) * t, az + (bz - az) * t
            if not any(math.dist((x, z), gap[:2]) < gap[2] for gap in gaps):
                self.put(model, x, z, yaw + turn, y, "%.3f 1 1" % (long / count / step), long=step)

    # Houses.

    def rows(self):
        for row in PLAN["rows"]:
            if row["name"] not in sites.BUILT:
                getattr(self, row["kind"])(row)

    def shops(self, row):
        """Houses wall to wall, as many as fit, stretched by what is left."""
        (ax, az), (bx, bz) = row["from"], row["to"]
        long, yaw, chosen, used = math.hypot(bx - ax, bz - az), town.yaw_of(bx - ax, bz - az), [], 0.0
        while True:
            model = "town/" + SHOPS[self.shop % len(SHOPS)]
            low, high = self.box(model)
            wide = min(high[0], -low[0]) * 2 - .1
            if used + wide > long + wide / 2:
                break
            chosen.append((model, wide))
            used += wide
            self.shop += 1
        stretch, s, (fx, fz) = long / used, 0.0, town.forward(yaw)
        for model, wide in chosen:
            middle = s + wide * stretch / 2
            self.put(model, ax + fx * middle, az + fz * middle, yaw - 90, scale="%.3f 1 1" % stretch)
            s += wide * stretch
        self.shop += len(SHOPS) // 2

    def houses(self, row):
        for k, house in enumerate(town.row_houses(PLAN, row)):
            low = row["floors"][k % len(row["floors"])] == 1
            models, pick = LOW if low else HOUSES, random.Random("%s%d" % (row["name"], k))
            f, r = town.forward(house.yaw), town.right(house.yaw)
            front = house.depth / 2
            if row["name"] in PUBLIC:
                for model, side, ahead in PUBLIC[row["name"]]:
                    self.put("town/" + model, house.x + f[0] * (front + ahead) + r[0] * side,
                             house.z + f[1] * (front + ahead) + r[1] * side, house.yaw)
            elif house.width > 11:                    # a pair under two colours
                for side in (-1, 1):
                    model = "town/" + pick.choice(models)
                    low, high = self.box(model)
                    half = min(high[0], -low[0]) - .03
                    self.house(model, house.x + f[0] * front + r[0] * side * half,
                               house.z + f[1] * front + r[1] * side * half, house.yaw)
            else:
                self.house("town/" + pick.choice(models), house.x + f[0] * front, house.z + f[1] * front, house.yaw)

    def house(self, model, x, z, yaw):
        """With flowers under the windows; the door is at the other end."""
        self.put(model, x, z, yaw)
        f, r = town.forward(yaw), town.right(yaw)
        low, high = self.box(model)
        corners = [(x + r[0] * u + f[0] * v, z + r[1] * u + f[1] * v) for u in (low[0], high[0]) for v in (low[2], high[2])]
        if min(self.heights.at(*corner) for corner in corners) < self.heights.at(x, z) - .2:
            deep = -low[2] - .35
            self.put("town/foundation", x - f[0] * deep / 2, z - f[1] * deep / 2, yaw, scale="%.2f 1 %.2f" % (high[0] - low[0] - .2, deep),
                     y=self.heights.at(x, z) - self.heights.at(x - f[0] * deep / 2, z - f[1] * deep / 2))
        self.put("nature/flower_bed", x + f[0] * .62 + r[0] * 1.3, z + f[1] * .62 + r[1] * 1.3, yaw)

    def cottages(self, row):
        for k, house in enumerate(town.row_houses(PLAN, row)):
            f = town.forward(house.yaw)
            models = GABLES if row["width"] + row["gap"] > 12 else GABLES[:3]
            self.put(models[(k + len(row["name"])) % len(models)], house.x + f[0] * house.depth / 2, house.z + f[1] * house.depth / 2,
                     house.yaw)

    def sheds(self, row):
        for house in town.row_houses(PLAN, row):
            f = town.forward(house.yaw)
            self.put("harbour/shed", house.x + f[0] * house.depth / 2, house.z + f[1] * house.depth / 2, house.yaw,
                     scale="%.3g 1 1" % (house.width / 27))

    def huts(self, row):
        for k, house in enumerate(town.row_houses(PLAN, row)):
            f = town.forward(house.yaw)
            self.put("leisure/beach_hut_" + ("red", "sea", "sky")[k % 3], house.x + f[0] * house.depth / 2,
                     house.z + f[1] * house.depth / 2, house.yaw)

    # What the rules give.

    def trees(self):
        yards = [ground["area"] for ground in PLAN["grounds"] if ground["kind"] == "yard"]
        for x, z, kind, _ in town.trees(PLAN, ROADS):
            if any(town.in_area(area, x, z) for area in yards):
                continue
            pick = random.Random("%g %g" % (x, z))
            self.put("nature/tree_" + TREES[kind], x, z, pick.randrange(360), 0, round(pick.uniform(.9, 1.2), 2))

    def parked(self):
        """Two cars to a bay, now and then one."""
        models, pick, k = PARKED, random.Random("parked"), 0
        for x, z, yaw in town.bays(PLAN, ROADS):
            for ahead in (-2.6, 2.6) if pick.random() < .7 else (pick.choice((-2.6, 2.6)),):
                at = town.shifted({"x": x, "z": z, "yaw": yaw}, ahead + pick.uniform(-.2, .2), pick.uniform(-.08, .08))
                self.put(models[k % len(models)], *at, yaw + pick.uniform(-1.5, 1.5), -.12)
                k += 3

    def lamps(self):
        for x, z, _ in town.lamps(PLAN, ROADS):
            road = min(ROADS, key=lambda r: r.nearest(x, z)[0])
            away, along, yaw = road.nearest(x, z)
            on = road.at(min(road.length, max(0, along)))
            self.put("town/street_lamp", x, z, town.yaw_of(on[0] - x, on[1] - z))

    def landmarks(self):
        for name, (model, yaw) in sites.LANDMARKS.items():
            mark = next(m for m in PLAN["landmarks"] if m["name"] == name)
            turning = ('<change path="%s"><object name="Rotor" template="%s"><MeshRenderer isBackdrop="true"/><Windturbine/></object></change>' % sites.WIND[name]
                       if name in sites.WIND else "")
            for at in (mark["at"], *mark.get("also", [])):
                self.put(model, *at, yaw, inside=turning)

    def bays(self):
        """Half of them taken."""
        pick = random.Random("customers")
        for x, z, yaw, free in sites.BAYS:
            self.put("town/parking_bays", x, z, yaw, .02)
            for k in pick.sample(range(6), 3):
                at = town.shifted({"x": x, "z": z, "yaw": yaw}, (k - 2.5) * 3.15, 0)
                car = pick.choice(PARKED), *at, yaw + pick.choice((45, 225)) + pick.uniform(-1.5, 1.5)
                if k >= free:
                    self.put(*car)

    def forecourts(self):
        for x, z, yaw, size in sites.FORECOURTS:
            self.put("town/plaza_12m", x, z, yaw, .04, size)

    def yard_light(self):
        for x, z, size in sites.YARD_LIGHT:
            self.cells.lamps.append((x, self.heights.at(x, z) + cells.LAMP_HIGH * size, z, size))

    def sellers_lamps(self):
        """Street sellers want to be seen after dark: a lamp beside each, where nothing else stands."""
        slots = [{"x": x, "z": z, "yaw": yaw} for group in PLAN["sellers"] for _, x, yaw, z in group["slots"]]
        cars = [town.Box(slot["x"], slot["z"], 2, 4.6, slot["yaw"]) for slot in slots]
        for slot in slots:
            spots = [town.shifted(slot, ahead, aside) for aside, ahead in ((-3, -.1), (-3, -1.4), (-1.7, -3), (1.7, -3))]
            free = [at for at in spots if all(box.distance(*at) > .5 for box in cars + [box for _, box in self.solids])]
            if free:
                self.put("market/hook_lamp", *free[0], slot["yaw"])

    def shore(self):
        """Nobody drives into the sea or out of the world: each kind of shore has its barrier, and so has the last field."""
        pieces = {"wall": ("village/white_wall_4m", 4, .6), "quay": ("harbour/quay_rail", 4, .5), "rocks": ("leisure/boulders", 4, .8),
                  "beach": ("orchard/rail_fence", 5.6, 1.5), "edge": ("orchard/rail_fence", 5.6, 1.5)}
        land = PLAN["land"]
        for (kind, *a), (_, *b) in [*zip(land, land[1:]), (("edge", *land[-1][1:]), land[0])]:
            if kind in pieces:
                model, step, inside = pieces[kind]
                out = town.right(town.yaw_of(b[0] - a[0], b[1] - a[1]))
                inside = inside if town.on_land(PLAN, (a[0] + b[0]) / 2 + out[0], (a[1] + b[1]) / 2 + out[1]) else -inside
                count = round(math.dist(a, b) / step)
                yaw = town.yaw_of(b[0] - a[0], b[1] - a[1]) + 90
                for k in range(count):
                    t = (k + .5) / count
                    x, z = a[0] + (b[0] - a[0]) * t + out[0] * inside, a[1] + (b[1] - a[1]) * t + out[1] * inside
                    if all(r.is_path or not r.reaches(x, z, 8) or r.nearest(x, z)[0] > r.lane for r in ROADS):
                        self.put(model, x, z, yaw, scale="%.3f 1 1" % (math.dist(a, b) / count / step * green.STRETCHED.get(model, 1)), long=step)

    def signals(self):
        """Lights at the crossings that have them: for each street, beside the line where its cars wait."""
        for crossing in PLAN["crossings"]:
            if crossing["control"] != "lights":
                continue
            node, arms = crossing["node"], [r for r in ROADS if crossing["node"] in (r.data["from"], r.data["to"]) and not r.is_path]
            for road in arms:
                begins, edge = road.data["from"] == node, max(o.lane for o in arms if o is not road) + 7
                s = edge if begins else road.length - edge
                (x, z), ahead = road.at(s), road.at(s + (-1 if begins else 1))
                yaw = town.yaw_of(ahead[0] - x, ahead[1] - z)
                r = town.right(yaw)
                x, z = x + r[0] * (road.lane + .5), z + r[1] * (road.lane + .5)
                self.put("leisure/traffic_light", x, z, yaw + 180)
                self.grown.append('<object name="Signal" position="%.3f %.3f %.3f" rotation="0 %g 0"><TrafficSignal/></object>'
                                  % (x, self.heights.at(x, z), z, (yaw + 180) % 360))

    def shelters(self):
        for stop in PLAN["stops"]:
            if not stop.get("built"):
                self.put("town/bus_stop", *town.shifted(stop["trigger"], 0, 2.6), stop["trigger"]["yaw"] - 90)

    # The result.

    def far_view(self):
        """Hills beyond the last houses, where there is land, and clouds."""
        yield "nature/land_beyond", 0, 0, 0, 0, 1
        pick, (mx, mz) = random.Random("far"), sites.MIDDLE
        for k in range(16):
            a = math.radians(-84 + 168 * k / 15 + pick.uniform(-3, 3))
            away = pick.uniform(960, 1150)
            yield ("nature/hill_%s" % ("wide", "round")[k % 2], mx + away * math.sin(a), 2, mz + away * math.cos(a),
                   math.degrees(a), pick.uniform(2.4, 3.2))
        for k in range(11):
            a, away = math.radians(360 * k / 11 + pick.uniform(-9, 9)), pick.uniform(900, 1300)
            yield ("nature/cloud_%s" % ("long", "round", "small")[k % 3], mx + away * math.sin(a), pick.uniform(260, 420),
                   mz + away * math.cos(a), math.degrees(a), pick.uniform(2.2, 3))

    def write(self):
        grounds = sorted(name[:-4] for name in os.listdir(os.path.join(ASSETS, "models", "ground")))
        out = ["<!-- Made by art/town/build.py. -->", "<scene>", *("  " + line for line in sites.BASE), "", "  <!-- The ground -->",
               '  <object name="Ground" position="%g 10 %g">' % sites.MIDDLE,
               '    <NavGround baked="Town" size="1240 70 980">'
               + "".join("<roads>%s</roads>" % name for name in grounds if name.endswith("_road")) + "</NavGround>",
               "    <Grass>" + "".join('<kinds ground="%s" mesh="nature/%s:%s" materials="Town" apart="%g"/>' % (on, tuft, tuft, apart)
                                       for on, tuft, apart in GRASS)
               + "</Grass>",
               '    <Grass reach="45">' + "".join('<kinds ground="%s" mesh="underfoot/%s:%s" materials="%s" apart="%g" wide="%g"%s/>'
                                                  % (on, what, what, paint, apart, abs(wide), ' atEdge="true"' if wide < 0 else "")
                                                  for on, what, paint, apart, wide in UNDERFOOT) + "</Grass>"]
        for name in grounds:
            x, z = (ORIGIN[k] + CELL * (int(name.split("_")[k]) + .5) - sites.MIDDLE[k] for k in (0, 1))
            out.append('    <object name="%s" template="ground/%s" position="%g -10 %g"><MeshRenderer shadowMode="Off"/>'
                       '<MeshCollider mesh="ground/%s"/></object>'
                       % (name, name, x, z, name))
        hills, clouds = [], []
        for model, x, y, z, yaw, size in self.far_view():
            (clouds if "cloud" in model else hills).append(
                '    <object name="%s" template="%s" position="%.0f %.0f %.0f" rotation="0 %.0f 0" scale="%.2f %.2f %.2f">'
                '<MeshRenderer isBackdrop="true" shadowMode="Off"/></object>' % (os.path.basename(model), model, x, y, z, yaw, *[size] * 3))
        out += ["  </object>", "", "  <!-- Beyond the town -->", '  <object name="Far view">', *hills,
                '    <object name="Clouds">', *("  " + line for line in clouds), "    </object>", "  </object>"]
        out += ["", "  <!-- What the rules need -->", *("  " + line for line in [*logic.lines(self.heights), *self.grown])]
        out += ["", "  <!-- What one bumps into -->", '  <object name="Solid things">', *("    " + line for line in self.stops), "  </object>"]
        out += ["", "  <!-- Where lamps shine -->", '  <object name="Lamps">',
                *('    <object name="Light" position="%.2f %.2f %.2f"%s/>' % (*at, ' scale="%g %g %g"' % ((part,) * 3) if part != 1 else "")
                  for *at, part in self.cells.lamps), "  </object>"]
        out += ["", "  <!-- What is seen of all that -->", '  <object name="Cells"><InstancedTreeRenderer/><CellStreamer database="town/cells" treeDistance="920"/></object>']
        with open(os.path.join(SCENES, "Town.xml"), "w", encoding="utf-8") as file:
            file.write("\n".join(out) + "\n</scene>\n")
        self.cells.write()
        print("town: %d things in %d cells" % (sum(map(len, self.cells.things.values())), len(self.cells.things)))


def main():
    place = Town()
    place.rows()
    place.landmarks()
    place.trees()
    place.parked()
    place.lamps()
    place.shore()
    place.signals()
    place.shelters()
    for site in sites.ALL:
        site(place)
    place.sellers_lamps()
    place.yard_light()
    place.bays()
    place.forecourts()
    rows = [(row, town.row_houses(PLAN, row)) for row in PLAN["rows"] if row["name"] not in sites.BUILT]
    grown = green.Green(place, [*town.buildings(PLAN)])
    grown.gardens(rows)
    grown.backyards()
    grown.hedges()
    grown.along()
    grown.promenade()
    grown.pond()
    grown.meadows()
    grown.signs()
    grown.roadsides()
    grown.reflectors()
    grown.fields()
    grown.groves()
    place.sitters()
    place.guests()
    place.write()
    towing.Towing(place.heights.at, place.solids, lambda model: (place.box(model) or [[0, 0, 0]] * 2)[1][1]).write()


if __name__ == "__main__":
    main()
