"""The ground of the whole town: roads, pavements, lawns, yards, shore as one sheet without gaps or overlaps.

What cars drive on is a model of its own, <column>_<row>_road.

    blender -b -P art/town/ground.py                   writes assets/models/ground/<column>_<row>.glb, a cell each
    blender -b -P art/town/ground.py -- COLUMN_ROW...  writes only these

Needs the Debian package python3-shapely. Surfaces are listed from the top one down; each takes what the ones
above it left. All lie on one height, the town's, but roads, which lie a kerb lower. A cell's model has its
origin at the cell's middle on height 0.
"""
import math
import os
import random
import sys

sys.path.insert(0, os.path.dirname(os.path.realpath(__file__)))
import auction  # noqa: E402
import city  # noqa: E402
import grounds  # noqa: E402
import harbour  # noqa: E402
import kit  # noqa: E402
import orchard  # noqa: E402
import scrapyard  # noqa: E402
import town  # noqa: E402
import village  # noqa: E402
import yards  # noqa: E402
from heights import PLAN, ROADS, Heights, smooth  # noqa: E402
from kit import Shape, clear, export, lerp  # noqa: E402
from mathutils import Vector  # noqa: E402
from mathutils.geometry import delaunay_2d_cdt  # noqa: E402
from shapely.geometry import LineString, MultiPolygon, Point, Polygon, box  # noqa: E402
from shapely.ops import unary_union  # noqa: E402
from shapely.prepared import prep  # noqa: E402

kit.TILES.update(grounds.TILES)
STREETS = [road for road in ROADS if not road.is_path]
CELL, ORIGIN = PLAN["streaming"]["cell"], PLAN["streaming"]["origin"]
KERB, STONE, BEACH = .12, .2, 26.0
SURFACE = {"asphalt": "Asphalt", "cobbles": "Cobbles", "gravel": "Gravel"}


# --- surfaces ---------------------------------------------------------------------------------

def areas(shape):
    """Only what has an area: cutting also leaves lines and points."""
    return MultiPolygon([part for part in getattr(shape, "geoms", [shape]) if part.geom_type == "Polygon" and part.area > 1e-4])


def closed(shape, radius):
    """The same with every inner corner rounded: that is how kerbs turn at crossings."""
    return shape.buffer(radius).buffer(-radius)


def ribbon(road, half, start=0.0, end=None):
    points = [road.at(s) for s in along(start, road.length if end is None else end, 4)]
    return LineString(points).buffer(half, cap_style=2, join_style=1)


def along(start, end, step):
    count = max(1, math.ceil((end - start) / step))
    return [min(lerp(start, end, k / count), end) for k in range(count + 1)]


def turning(radius):
    """Roads that end have a circle to turn in."""
    return [Point(PLAN["nodes"][road.data["to"]]).buffer(radius) for road in STREETS
            if road.data.get("turning") and not town.into_yard(road)]


def roadway(kinds=None):
    """What cars drive on."""
    parts = [ribbon(road, road.lane) for road in STREETS if not kinds or road.data["kind"] in kinds]
    return unary_union(parts + ([] if kinds else turning(7)))


def crossings():
    """Every node where streets meet, with its arms: (road, whether the road begins there)."""
    arms = {}
    for road in STREETS:
        arms.setdefault(road.data["from"], []).append((road, True))
        arms.setdefault(road.data["to"], []).append((road, False))
    return {node: found for node, found in arms.items() if len(found) > 2}


def thresholds():
    """Where the cobbles of a street end straight across, before it meets asphalt."""
    ends = []
    for arms in crossings().values():
        wide = max((road.lane for road, _ in arms if road.data["kind"] != "village"), default=-.3) + .3
        ends += [ribbon(road, road.lane + 1, *((0, wide) if begins else (road.length - wide, road.length)))
                 for road, begins in arms if wide and road.data["kind"] == "village"]
    return unary_union(ends)


def marks():
    """Painted lines: zebras, stop and give-way lines, the dashes in the middle."""
    shapes, zebras = [], []

    def bar(road, s, aside, wide, long):
        (x, z), (u, v) = road.at(s), road.at(min(s + .5, road.length))
        if s + .5 > road.length:
            (u, v), (x, z) = (x, z), road.at(road.length - .5)
            x, z = road.at(s)
            u, v = 2 * x - road.at(s - .5)[0], 2 * z - road.at(s - .5)[1]
        yaw = town.yaw_of(u - x, v - z)
        shapes.append(Polygon(town.Box(*town.shifted({"x": x, "z": z, "yaw": yaw}, 0, aside), wide, long, yaw).corners))

    def zebra(road, s):
        count = int(road.lane * 2 / 1.0)
        for k in range(count):
            bar(road, s, (k - (count - 1) / 2) * 1.0, .5, 3.0)
        zebras.append((road, s))
    busy = {road.name: [] for road in STREETS}
    for node, arms in crossings().items():
        rule = next((c for c in PLAN["crossings"] if c["node"] == node), {})
        for road, begins in arms:
            edge = max(other.lane for other, _ in arms if other is not road) + 2.5
            waits = rule.get("control") == "lights" or road.name in rule.get("waits", ())
            if rule.get("zebras"):
                s = edge + 1.8
                zebra(road, s if begins else road.length - s)
                edge = s + 2.4
            if waits:
                s, side = edge + .3, -1 if begins else 1      # the lane that comes to the node, right-hand traffic
                s = s if begins else road.length - s
                if rule.get("control") == "lights":
                    bar(road, s, side * road.lane / 2, road.lane - .4, .35)
                else:
                    for k in range(int(road.lane / .8)):
                        bar(road, s, side * (.6 + k * .8), .45, .35)
            busy[road.name].append((0, edge + 1.5) if begins else (road.length - edge - 1.5, road.length))
    for at in PLAN["zebras"]:
        away, s, road = min(((*road.nearest(*at)[:2], road) for road in STREETS), key=lambda found: found[0])
        if away < 6:
            zebra(road, s)
    for road, s in zebras:
        busy[road.name].append((s - 3.5, s + 3.5))
    for road in STREETS:
        if road.kind["surface"] == "asphalt" and road.lane > 3:
            for k in range(int(road.length / 6)):
                s = 6 * k + 2
                if not any(a < s + 2 and b > s - 1 for a, b in busy[road.name]):
                    bar(road, s + 1.2, 0, .12, 2.4)
    return unary_union(shapes)


def gutters():
    """Bands of pale stone along and across the cobbles."""
    bands = []
    for road in STREETS:
        if road.data["kind"] == "village":
            bands += [ribbon(road, road.lane - .35).difference(ribbon(road, road.lane - .70))]
            bands += [ribbon(road, road.lane - .70, s, s + .35) for s in range(16, int(road.length) - 12, 14)]
    return unary_union(bands)


def games():
    """White lines on the football ground and on the runway."""
    lines = []
    for ground in PLAN["grounds"]:
        (x0, z0), (x1, z1) = ground["area"][0], ground["area"][2]
        x, z = (x0 + x1) / 2, (z0 + z1) / 2
        if ground["kind"] == "pitch":
            frames = [(x - 34, z - 22, x, z + 22), (x, z - 22, x + 34, z + 22),
                      (x - 34, z - 11, x - 24, z + 11), (x + 24, z - 11, x + 34, z + 11)]
            lines += [box(*frame).exterior.buffer(.07, join_style=2) for frame in frames]
            lines.append(Point(x, z).buffer(6).exterior.buffer(.07))
        elif ground["kind"] == "runway":
            lines += [box(at, z - .4, at + 14, z + .4) for at in range(int(x0) + 36, int(x1) - 44, 28)]
            lines += [box(at, z + 1.6 * k, at + 18, z + 1.6 * k + .9) for k in (-4, -3, -2, 1, 2, 3) for at in (x0 + 6, x1 - 24)]
    return unary_union(lines)


def tall_grass():
    """What nobody mows: large patches everywhere but in gardens, on the football ground and beside streets."""
    pick, (x0, z0, x1, z1) = random.Random("grass"), PLAN["bounds"]
    patches = []
    for _ in range(640):
        x, z = pick.uniform(x0, x1), pick.uniform(z0, z1)
        size = pick.uniform(7, 15) * (1 + math.dist((x, z), (20, 60)) / 700)
        waves = [(n, pick.uniform(0, 2 * math.pi)) for n in (2, 3, 5)]
        ring = []
        for k in range(20):
            a = 2 * math.pi * k / 20
            r = size * (.92 + .09 * sum(math.sin(n * a + start) for n, start in waves))
            ring.append((x + 1.5 * r * math.cos(a), z + r * math.sin(a)))
        patches.append(Polygon(ring))
    mown = [Polygon(house.corners).buffer(9) for house in town.buildings(PLAN)] + [ribbon(road, road.half + 1.6) for road in STREETS]
    mown += [Polygon(g["area"]) for g in PLAN["grounds"] if g["kind"] == "pitch"]
    return unary_union(patches).difference(unary_union(mown)).buffer(-2).buffer(3).buffer(-1).simplify(.25)


def parking():
    """Bays level with the road, and the lines that end them."""
    rule, bays, lines = PLAN["parking"], [], []
    for x, z, yaw in town.bays(PLAN, ROADS):
        pose = {"x": x, "z": z, "yaw": yaw}
        bays.append(Polygon(town.Box(x, z, rule["deep"] + .1, rule["long"], yaw).corners))
        lines += [Polygon(town.Box(*town.shifted(pose, s * rule["long"] / 2, 0), rule["deep"] - .3, .1, yaw).corners)
                  for s in (-.97, 0, .97)]
    return unary_union(bays), unary_union(lines)


def surfaces():
    """(paint, sunken or not, shape), the top one first, none overlapping."""
    bays, bay_lines = parking()
    roads, cobbled = closed(roadway(), 5).union(bays), roadway({"village"}).difference(
        roadway({road.data["kind"] for road in STREETS} - {"village"}).buffer(.3)).difference(thresholds())
    walks = closed(unary_union([ribbon(road, road.half) for road in STREETS]
                               + turning(9)), 3)
    meeting = unary_union([Point(PLAN["nodes"][node]).buffer(19) for node in crossings()])
    green = unary_union([ribbon(road, road.lane + road.kind["strip"]) for road in STREETS
                         if road.data["kind"] in ("ring", "hill")]).difference(meeting).difference(roads.buffer(STONE))
    paths = closed(unary_union([ribbon(road, road.lane) for road in ROADS if road.is_path]), 2)
    kinds = {"square": "Paving", "yard": "Gravel", "runway": "Asphalt"}
    fields = {"hay": "Stubble", "crop": "Crop", "furrow": "Furrow"}
    listed = [("line", True, marks().union(bay_lines)), ("line", False, games()), ("kerb", True, gutters().intersection(cobbled)),
              ("Cobbles", True, cobbled), ("Asphalt", True, roads),
              ("kerb", False, roads.difference(cobbled.buffer(.5)).buffer(STONE)), ("Lawn", False, green),
              ("Paving", False, walks), ("Gravel", False, paths)]
    plots = unary_union([box(*p["plot"]) for p in PLAN["places"] if p["plot"]])
    listed.append(("Paving", False, closed(walks.union(plots), 1.6).difference(plots)))    # no strip of lawn between the two
    for row in PLAN["rows"]:                          # shops stand on the pavement
        if row["kind"] == "shops":
            line = LineString([row["from"], row["to"]])
            listed += [("Paving", False, line.buffer(2.2, cap_style=3)),
                       ("Yard", False, line.buffer(-11.5, cap_style=2, single_sided=True))]
    for site in (village, city, harbour, scrapyard, auction, orchard, yards):
        flats = sorted(site.ground().flats, key=lambda flat: -flat[0])
        listed += [(paint, False, Polygon(points).buffer(0)) for _, paint, points in flats]
    listed += [(kinds[g["kind"]], False, Polygon(g["area"])) for g in PLAN["grounds"] if g["kind"] in kinds]
    listed += [("Yard", False, box(*p["plot"])) for p in PLAN["places"] if p["plot"]]
    listed += [(fields[g["kind"]], False, Polygon(g["area"]).buffer(-5).buffer(5)) for g in PLAN["grounds"] if g["kind"] in fields]
    pond, brook = PLAN["water"]["pond"], PLAN["water"]["brook"]
    water = unary_union([Point(pond["at"]).buffer(pond["radius"] + 1.5), LineString(brook["line"]).buffer(brook["width"] / 2 + .8)])
    land = Polygon([p[1:] for p in PLAN["land"]])
    beach = LineString([p[1:] for p in PLAN["land"] if p[0] == "beach"]).buffer(BEACH + 6).difference(land)
    bed = LineString(brook["line"]).buffer(brook["width"] / 2 - 1)     # its edge gives the brook its depth
    listed += [("sand", False, bed), ("sand", False, water), ("Grass", False, tall_grass().intersection(land)),
               ("Lawn", False, land), ("sand", False, beach)]
    taken, found = Polygon(), []
    for paint, sunken, shape in listed:
        rest = shape.difference(taken)
        found.append((paint, sunken, rest))
        taken = taken.union(shape)
    return found, taken


# --- cells ------------------------------------------------------------------------------------

class Gate:
    """Where cars cross a pavement: the kerb dips, and the stones slope down to it."""

    def __init__(self, at):
        self.road = min(STREETS, key=lambda road: road.nearest(*at)[0])
        _, self.along, self.yaw = self.road.nearest(*at)
        self.x, self.z = self.road.at(self.along)
        r = town.right(self.yaw)
        self.side = 1 if (at[0] - self.x) * r[0] + (at[1] - self.z) * r[1] > 0 else -1

    def edges(self):
        pose = {"x": self.x, "z": self.z, "yaw": self.yaw}
        for s in (-3.8, -2.8, 2.8, 3.8):
            yield LineString([town.shifted(pose, s, self.side * (self.road.lane + k)) for k in (0, 2.4)])
        yield LineString([town.shifted(pose, s, self.side * (self.road.lane + 2.4)) for s in (-3.8, 3.8)])

    def dip(self, x, z):
        f, r = town.forward(self.yaw), town.right(self.yaw)
        dx, dz = x - self.x, z - self.z
        ahead, aside = abs(dx * f[0] + dz * f[1]), (dx * r[0] + dz * r[1]) * self.side - self.road.lane
        if ahead > 3.9 or aside < -.1 or aside > 2.5:
            return 0.0
        return .09 * min(1, max(0, 3.8 - ahead)) * min(1, max(0, 1 - (aside - STONE) / (2.4 - STONE)))


class Sheet:
    """Cuts the surfaces into cells and gives each its mesh."""

    def __init__(self):
        self.heights = Heights()
        self.surfaces, self.whole = surfaces()
        self.gates = [Gate(at) for place in PLAN["places"] for at in place["gates"] if place["plot"]]
        self.flush = [road for road in STREETS if road.data["kind"] == "village" or town.into_yard(road)]

    def sink(self, x, z):
        """How far the roadway lies below the kerb here: cobbled streets and lanes into a yard rise to it."""
        for road in self.flush:
            away, s, _ = road.nearest(x, z)
            if away < road.lane + .3:
                return KERB * (1 - smooth(((s if town.into_yard(road) else min(s, road.length - s)) - 5) / 5))
        return KERB

    def dip(self, x, z):
        return max(gate.dip(x, z) for gate in self.gates)

    def bends(self, a, b):
        """Whether the ground between two points is far from straight."""
        x, z = (a[0] + b[0]) / 2, (a[1] + b[1]) / 2
        return abs(self.heights.at(x, z) - (self.heights.at(*a) + self.heights.at(*b)) / 2) > .02

    def split(self, a, b):
        """Points between a and b, as many as the ground needs."""
        long = math.dist(a, b)
        if long < 2 or (long < 30 and not self.bends(a, b)):
            return []
        middle = (a[0] + b[0]) / 2, (a[1] + b[1]) / 2
        return [*self.split(a, middle), middle, *self.split(middle, b)]

    def cell(self, column, row):
        x0, z0 = ORIGIN[0] + column * CELL, ORIGIN[1] + row * CELL
        frame = box(x0, z0, x0 + CELL, z0 + CELL)
        if not self.whole.intersects(frame):
            return None
        inside = [(paint, sunken, areas(shape.intersection(frame))) for paint, sunken, shape in self.surfaces]
        inside = [(paint, sunken, shape) for paint, sunken, shape in inside if not shape.is_empty]
        gates = [line for gate in self.gates for line in gate.edges() if frame.contains(line)]
        lines = unary_union([frame.boundary] + gates + [shape.boundary for _, _, shape in inside])
        ids, points, edges = {}, [], []
        middle = x0 + CELL / 2, z0 + CELL / 2

        def put(p):
            key = round(p[0], 3), round(p[1], 3)
            if key not in ids:
                ids[key] = len(points)
                points.append(key)
            return ids[key]
        for line in getattr(lines, "geoms", [lines]):
            for a, b in zip(line.coords, list(line.coords)[1:]):
                a, b = sorted((a, b))                 # neighbours split the edge between them alike
                run = [put(p) for p in (a, *self.split(a, b), b)]
                edges += [(i, j) for i, j in zip(run, run[1:]) if i != j]
        self.relief(x0, z0, put, lines)
        flat = [Vector((x - middle[0], z - middle[1])) for x, z in points]
        spots, _, faces, *_ = delaunay_2d_cdt(flat, edges, [], 0, 1e-4)
        return self.mesh(middle, [(v.x + middle[0], v.y + middle[1]) for v in spots], faces, inside)

    def relief(self, x0, z0, put, lines, step=7.8125):
        """More points where the ground is not flat."""
        near = prep(lines.buffer(1.2))
        for i in range(1, int(CELL / step)):
            for j in range(1, int(CELL / step)):
                x, z = x0 + i * step, z0 + j * step
                ring = [self.heights.at(x + dx, z + dz) for dx, dz in ((-step, 0), (step, 0), (0, -step), (0, step))]
                if abs(sum(ring) / 4 - self.heights.at(x, z)) > .01 and not near.contains(Point(x, z)):
                    put((x, z))

    def mesh(self, middle, spots, faces, inside):
        land, road, zones = Shape(), Shape(), [(paint, sunken, prep(area)) for paint, sunken, area in inside]
        ids, sides = {}, {}

        def corner(k, sunken, paint):
            key = k, sunken, paint
            if key not in ids:
                x, z = spots[k]
                slope = [self.heights.at(x + dx, z + dz) for dx, dz in ((1, 0), (-1, 0), (0, 1), (0, -1))]
                y = self.heights.at(x, z) - (self.sink(x, z) if sunken else self.dip(x, z))
                uv = None
                if paint in kit.TILES:
                    wide, high = kit.TILES[paint]
                    uv = x / wide - math.floor(middle[0] / wide), z / high - math.floor(middle[1] / high)
                ids[key] = (road if sunken else land).vertex((middle[0] - x, middle[1] - z, y), (slope[0] - slope[1], slope[2] - slope[3], 2), uv)
            return ids[key]
        for face in faces:
            x, z = (sum(spots[k][n] for k in face) / 3 for n in (0, 1))
            point = Point(x, z)
            found = next(((paint, sunken) for paint, sunken, area in zones if area.contains(point)), None)
            if found:
                paint, sunken = found
                (road if sunken else land).facing([corner(k, sunken, paint) for k in face], paint)
                for a, b in zip(face, [*face[1:], face[0]]):
                    sides.setdefault((min(a, b), max(a, b)), []).append((sunken, x, z))
        for (a, b), found in sides.items():
            if len(found) == 2 and found[0][0] != found[1][0]:
                self.kerb(land, middle, spots[a], spots[b], next(f for f in found if f[0]))
        return land, road

    def kerb(self, shape, middle, a, b, road):
        """The upright face between a road and what lies beside it."""
        out = Vector((b[1] - a[1], a[0] - b[0], 0))
        if out.dot(Vector((road[1] - a[0], road[2] - a[1], 0))) < 0:
            out = -out
        corners = []
        for (x, z), low in ((a, 0), (b, 0), (b, 1), (a, 1)):
            corners.append((middle[0] - x, middle[1] - z, self.heights.at(x, z) - (self.sink(x, z) if low else self.dip(x, z))))
        shape.polygon(corners, "kerb", (-out.x, -out.y, 0))


def main():
    only = sys.argv[sys.argv.index("--") + 1:] if "--" in sys.argv else []
    sheet = Sheet()
    x0, z0, x1, z1 = PLAN["bounds"]
    for column in range(math.floor((x0 - ORIGIN[0]) / CELL), math.ceil((x1 - ORIGIN[0]) / CELL)):
        for row in range(math.floor((z0 - ORIGIN[1]) / CELL), math.ceil((z1 - ORIGIN[1]) / CELL)):
            name = "%d_%d" % (column, row)
            if only and name not in only:
                continue
            parts = sheet.cell(column, row)
            if parts:
                clear()
                for part, shape in zip((name, name + "_road"), parts):
                    if shape.faces:
                        export("ground/%s.glb" % part, [shape.object(part)])
                print("ground: %s %d triangles" % (name, sum(shape.triangles() for shape in parts)))


if __name__ == "__main__":
    main()
