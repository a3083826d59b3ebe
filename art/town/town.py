"""What the plan in town.json means: road lines, houses, trees, lamps, ground heights.

Plain Python, no packages. The check and the map are drawn from these functions,
and a generator should come to the same results.
"""
import json
import math
from bisect import bisect
from heapq import heappop, heappush
from pathlib import Path


def load():
    return json.loads((Path(__file__).parent / "town.json").read_text(encoding="utf-8"))


# Directions: x east, z north, yaw clockwise from above.

def forward(yaw):
    a = math.radians(yaw)
    return math.sin(a), math.cos(a)


def right(yaw):
    return forward(yaw + 90)


def yaw_of(dx, dz):
    return math.degrees(math.atan2(dx, dz)) % 360


def into_yard(road):
    """Lanes that end in a market's yard run out level with it."""
    return road.data["to"].endswith("-yard")


def shifted(pose, ahead, aside):
    f, r = forward(pose["yaw"]), right(pose["yaw"])
    return pose["x"] + f[0] * ahead + r[0] * aside, pose["z"] + f[1] * ahead + r[1] * aside


class Box:
    """A rectangle on the ground: width across the facing, depth along it."""

    def __init__(self, x, z, width, depth, yaw=0, name="", height=0.0):
        self.x, self.z, self.width, self.depth = x, z, width, depth
        self.yaw, self.name, self.height = yaw, name, height
        f, r = forward(yaw), right(yaw)
        self.corners = [(x + r[0] * a * width / 2 + f[0] * b * depth / 2,
                         z + r[1] * a * width / 2 + f[1] * b * depth / 2)
                        for a, b in ((-1, -1), (1, -1), (1, 1), (-1, 1))]

    @staticmethod
    def of_plot(plot, name=""):
        x0, z0, x1, z1 = plot
        return Box((x0 + x1) / 2, (z0 + z1) / 2, x1 - x0, z1 - z0, 0, name)

    def local(self, x, z):
        f, r = forward(self.yaw), right(self.yaw)
        dx, dz = x - self.x, z - self.z
        return dx * r[0] + dz * r[1], dx * f[0] + dz * f[1]

    def distance(self, x, z):
        a, b = self.local(x, z)
        return math.hypot(max(abs(a) - self.width / 2, 0), max(abs(b) - self.depth / 2, 0))

    def overlaps(self, other, slack=0.05):
        for box in (self, other):
            for axis in (forward(box.yaw), right(box.yaw)):
                a = [c[0] * axis[0] + c[1] * axis[1] for c in self.corners]
                b = [c[0] * axis[0] + c[1] * axis[1] for c in other.corners]
                if max(a) <= min(b) + slack or max(b) <= min(a) + slack:
                    return False
        return True

    def inside(self, other):
        return all(other.distance(*c) < 0.05 for c in self.corners)


# Roads

class Road:
    """The middle line of one road: straights joined by arcs of the given radius."""

    def __init__(self, plan, data):
        self.data, self.name, self.kind = data, data["name"], plan["road_kinds"][data["kind"]]
        self.is_path = data["kind"] == "path"
        self.lane = self.kind["lane"]
        self.half = self.lane + self.kind["strip"] + self.kind["pavement"]
        self.faults = []
        nodes = plan["nodes"]
        corners = [(*nodes[data["from"]], 0), *map(tuple, data["bends"]), (*nodes[data["to"]], 0)]
        self.points = self._round(corners)
        self.along = [0.0]
        for a, b in zip(self.points, self.points[1:]):
            self.along.append(self.along[-1] + math.dist(a, b))
        self.length = self.along[-1]
        xs, zs = zip(*self.points)
        self.frame = min(xs), min(zs), max(xs), max(zs)

    def _round(self, corners):
        line, used = [corners[0][:2]], 0.0
        for (ax, az, _), (x, z, radius), (bx, bz, _) in zip(corners, corners[1:], corners[2:]):
            before, after = math.dist((ax, az), (x, z)), math.dist((x, z), (bx, bz))
            u = (x - ax) / before, (z - az) / before
            v = (bx - x) / after, (bz - z) / after
            turn = math.atan2(u[0] * v[1] - u[1] * v[0], u[0] * v[0] + u[1] * v[1])
            reach = radius * math.tan(abs(turn) / 2)
            if used + reach > before + 0.01 or reach > after + 0.01:
                self.faults.append(f"the bend at ({x}, {z}) needs {used + reach:.0f} m of straight, has {before:.0f}")
            used = reach
            side = math.copysign(1, turn)
            start = x - u[0] * reach, z - u[1] * reach
            centre = start[0] - u[1] * side * radius, start[1] + u[0] * side * radius
            steps = max(2, round(radius * abs(turn) / 3))
            for i in range(steps + 1):
                a = turn * i / steps
                dx, dz = start[0] - centre[0], start[1] - centre[1]
                line.append((centre[0] + dx * math.cos(a) - dz * math.sin(a),
                             centre[1] + dx * math.sin(a) + dz * math.cos(a)))
        line.append(corners[-1][:2])
        dense = [line[0]]
        for a, b in zip(line, line[1:]):
            steps = max(1, math.ceil(math.dist(a, b) / 4))
            dense += [(a[0] + (b[0] - a[0]) * i / steps, a[1] + (b[1] - a[1]) * i / steps) for i in range(1, steps + 1)]
        return [p for i, p in enumerate(dense) if i == 0 or math.dist(p, dense[i - 1]) > 0.01]

    def at(self, s):
        """The point s metres along the road."""
        i = min(bisect(self.along, s), len(self.points) - 1)
        a, b = self.points[i - 1], self.points[i]
        t = (s - self.along[i - 1]) / (self.along[i] - self.along[i - 1])
        return a[0] + (b[0] - a[0]) * t, a[1] + (b[1] - a[1]) * t

    def nearest(self, x, z):
        """Distance from the middle line, metres along it, and the heading there."""
        best = (math.inf, 0.0, 0.0)
        for i, (a, b) in enumerate(zip(self.points, self.points[1:])):
            dx, dz = b[0] - a[0], b[1] - a[1]
            t = min(1, max(0, ((x - a[0]) * dx + (z - a[1]) * dz) / (dx * dx + dz * dz)))
            d = math.hypot(x - a[0] - dx * t, z - a[1] - dz * t)
            if d < best[0]:
                best = d, self.along[i] + t * math.hypot(dx, dz), yaw_of(dx, dz)
        return best

    def reaches(self, x, z, away):
        """Whether a point may lie that near: quick, by the road's frame."""
        x0, z0, x1, z1 = self.frame
        return x0 - away < x < x1 + away and z0 - away < z < z1 + away

    def touches(self, box, half):
        return any(box.distance(*p) < half - 0.05 for p in self.points)


def roads(plan):
    return [Road(plan, r) for r in plan["roads"]]


def way(plan, lines, start, end, on_foot):
    """Length of the shortest way between two points, and its line. Cars keep off paths."""
    links = {}
    for road in lines:
        if on_foot or not road.is_path:
            for i, (a, b) in enumerate(zip(road.points, road.points[1:])):
                a, b = (round(a[0], 1), round(a[1], 1)), (round(b[0], 1), round(b[1], 1))
                links.setdefault(a, []).append(b)
                links.setdefault(b, []).append(a)
    if on_foot:   # a path may end at the kerb: people cross the pavement
        ends = [tuple(map(float, plan["nodes"][r.data[e]])) for r in lines if r.is_path for e in ("from", "to")]
        for e in ends:
            e = round(e[0], 1), round(e[1], 1)
            near = min((p for p in links if p != e and p not in links.get(e, ())), key=lambda p: math.dist(p, e))
            if math.dist(near, e) < 14:
                links[e].append(near)
                links[near].append(e)
    first = min(links, key=lambda p: math.dist(p, start))
    last = min(links, key=lambda p: math.dist(p, end))
    best, queue, came = {first: 0.0}, [(0.0, first)], {}
    while queue:
        d, p = heappop(queue)
        if p == last:
            break
        for q in links[p]:
            n = d + math.dist(p, q)
            if n < best.get(q, math.inf):
                best[q], came[q] = n, p
                heappush(queue, (n, q))
    line = [last]
    while line[-1] in came:
        line.append(came[line[-1]])
    return best[last] + math.dist(first, start) + math.dist(last, end), [start, *reversed(line), end]


# Houses

def row_houses(plan, row):
    """Houses on the right hand of someone who walks from 'from' to 'to', evenly spread."""
    (ax, az), (bx, bz) = row["from"], row["to"]
    length = math.hypot(bx - ax, bz - az)
    heading = yaw_of(bx - ax, bz - az)
    count = max(1, int((length + row["gap"] + 0.01) // (row["width"] + row["gap"])))
    width = (length - row["gap"] * (count - 1)) / count if row["gap"] < 2 else row["width"]
    step = (length - width) / (count - 1) if count > 1 else 0
    f, r = forward(heading), right(heading)
    houses = []
    for i in range(count):
        a, b = width / 2 + i * step, row["depth"] / 2
        floors = row["floors"][i % len(row["floors"])]
        houses.append(Box(ax + f[0] * a + r[0] * b, az + f[1] * a + r[1] * b, width, row["depth"],
                          (heading - 90) % 360, row["name"], floors * plan["floor_height"][row["kind"]] + 2.5))
    return houses


def buildings(plan):
    """Every box that stands in the town, landmarks included."""
    boxes = [h for row in plan["rows"] for h in row_houses(plan, row)]
    for place in plan["places"]:
        boxes += [Box(*b["at"], *b["size"], b["yaw"], place["name"], b["height"]) for b in place["buildings"]]
    for mark in plan["landmarks"]:
        for at in [mark["at"], *mark.get("also", [])]:
            boxes.append(Box(*at, *mark["size"], 0, mark["name"], mark["top"]))
    return boxes


# Views and trees

def sight_lines(plan):
    """The views that stay open: from a person's eyes to the upper part of a landmark."""
    marks = {m["name"]: m for m in plan["landmarks"]}
    for view in plan["views"]:
        for name in view["see"]:
            a, b = view["at"], marks[name]["at"]
            yield view["from"], name, (*a, height(plan, *a) + 1.7), (*b, height(plan, *b) + marks[name]["top"] * 0.85)


def arrival_lines(plan):
    """Whoever arrives at a stop sees its place: from the eyes to the middle of the place."""
    pins = {p["key"]: p["pin"] for p in plan["places"]}
    for stop in plan["stops"]:
        a, b = stop["arrival"], pins[stop["look"] or stop["key"]]
        yield stop["name"], stop["key"], (a["x"], a["z"], height(plan, a["x"], a["z"]) + 1.7), (*b, height(plan, *b) + 2)


def mouths(plan, lines):
    """From each gate to the street where cars turn in."""
    for x, z in (gate for place in plan["places"] for gate in place["gates"]):
        road = min((road for road in lines if not road.is_path), key=lambda each: each.nearest(x, z)[0])
        yield (x, z), road.at(road.nearest(x, z)[1])


def beside(lines, x, z, clear):
    """That place, moved aside until no line on the ground passes it nearer than that."""
    for a, b in lines:
        yaw = yaw_of(b[0] - a[0], b[1] - a[1])
        f, r = forward(yaw), right(yaw)
        ahead, aside = ((x - a[0]) * d[0] + (z - a[1]) * d[1] for d in (f, r))
        if 0 < ahead < math.dist(a, b) and abs(aside) < clear:
            push = math.copysign(clear, aside) - aside
            x, z = x + r[0] * push, z + r[1] * push
    return x, z


def hides(plan, views, x, z, top):
    """Whether something of that height stands in one of the views."""
    for _, _, (ax, az, ya), (bx, bz, yb) in views:
        dx, dz = bx - ax, bz - az
        t = ((x - ax) * dx + (z - az) * dz) / (dx * dx + dz * dz)
        if 0 < t < 1 and math.hypot(x - ax - dx * t, z - az - dz * t) < plan["trees"]["clear"]["view"] and top > ya + (yb - ya) * t:
            return True
    return False


def trees(plan, lines):
    """Every tree that the rules give, as (x, z, kind, height)."""
    rules = plan["trees"]
    clear, tall = rules["clear"], rules["height"]
    built, views = buildings(plan), [*sight_lines(plan), *arrival_lines(plan)]
    plots = [Box.of_plot(p["plot"]) for p in plan["places"] if p["plot"]]
    slots = [(x, z) for group in plan["sellers"] for _, x, _, z in group["slots"]]
    arrivals = [(s["arrival"]["x"], s["arrival"]["z"]) for s in plan["stops"]]
    gates = [gate for place in plan["places"] for gate in place["gates"]]
    pond, brook = plan["water"]["pond"], plan["water"]["brook"]

    def free(x, z, kind, in_strip=False):
        return (on_land(plan, x, z) and not hides(plan, views, x, z, height(plan, x, z) + tall[kind])
                and (in_strip or all(r.nearest(x, z)[0] > r.half + clear["road"] for r in lines))
                and all(b.distance(x, z) > clear["building"] for b in built)
                and (in_strip or all(p.distance(x, z) > 1 for p in plots))
                and all(math.dist((x, z), s) > clear["seller"] for s in slots)
                and all(math.dist((x, z), a) > clear["stop"] for a in arrivals)
                and all(math.dist((x, z), gate) > clear["gate"] for gate in gates)
                and math.dist((x, z), pond["at"]) > pond["radius"] + 2
                and all(math.dist((x, z), p) > 6 for p in brook["line"]))

    for wood in rules["woods"]:
        xs, zs = zip(*wood["area"])
        step, count = wood["every"], 0
        loose = 0 if wood["kinds"] == ["apple"] else step * 0.32
        for i in range(int((max(xs) - min(xs)) / step) + 1):
            for j in range(int((max(zs) - min(zs)) / step) + 1):
                x = min(xs) + i * step + loose * math.sin(i * 12.9 + j * 78.2)
                z = min(zs) + j * step + loose * math.cos(i * 39.3 + j * 11.1)
                kind = wood["kinds"][count % len(wood["kinds"])]
                if in_area(wood["area"], x, z) and free(x, z, kind):
                    count += 1
                    yield x, z, kind, tall[kind]
    for avenue in rules["avenues"]:
        road = next(r for r in lines if r.name == avenue["road"])
        for n in range(1, int((road.length - 12) / avenue["every"]) + 1):
            (x, z), ahead = road.at(n * avenue["every"]), road.at(n * avenue["every"] + 1)
            r = right(yaw_of(ahead[0] - x, ahead[1] - z))
            for side in (-avenue["offset"], avenue["offset"]):
                tx, tz = x + r[0] * side, z + r[1] * side
                if {"both": True, "north": tz > z, "west": tx < x, "east": tx > x}[avenue["sides"]] and free(tx, tz, avenue["kind"], True):
                    yield tx, tz, avenue["kind"], tall[avenue["kind"]]
    gardens = rules["gardens"]
    for row in plan["rows"]:
        if row["kind"] in gardens["rows"]:
            for i, house in enumerate(row_houses(plan, row)):
                pose = {"x": house.x, "z": house.z, "yaw": house.yaw}
                x, z = shifted(pose, -house.depth / 2 - gardens["behind"], (i % 3 - 1) * 3)
                kind = gardens["kinds"][i % len(gardens["kinds"])]
                if free(x, z, kind):
                    yield x, z, kind, tall[kind]


def lamps(plan, lines):
    """Every street lamp that the rule gives, as (x, z, height)."""
    rule = plan["lamps"]
    slots = [(x, z) for group in plan["sellers"] for _, x, _, z in group["slots"]]
    for road in lines:
        step = road.kind["lamps"]
        for n in range(int(road.length / step)):
            s = (n + 0.5) * step
            (x, z), ahead = road.at(s), road.at(min(s + 1, road.length))
            r = right(yaw_of(ahead[0] - x, ahead[1] - z))
            aside = (road.lane + rule["behind_kerb"]) * (-1) ** n
            x, z = x + r[0] * aside, z + r[1] * aside
            if (all(math.dist((x, z), p) > rule["clear_of_sellers"] for p in slots)
                    and all(other is road or other.nearest(x, z)[0] > other.lane + 0.3 for other in lines)):
                yield x, z, rule["height_on_paths" if road.is_path else "height"]
    for stop in plan["stops"]:
        if not stop.get("built"):
            yield *shifted(stop["trigger"], 2, 0), rule["height"]


def walks(plan, lines):
    """Where people walk: in the middle of each pavement, clear of gates, stops, sellers and their cars."""
    every = plan["people"]["every"]
    kept = [gate for place in plan["places"] for gate in place["gates"]]
    kept += [(stop[k]["x"], stop[k]["z"]) for stop in plan["stops"] for k in ("trigger", "arrival")]
    kept += [(x, z) for group in plan["sellers"] for _, x, _, z in group["slots"]]
    for road in lines:
        aside = 0 if road.is_path else road.half - road.kind["pavement"] / 2
        for n in range(int(road.length / every)):
            (x, z), ahead = road.at((n + .5) * every), road.at((n + .5) * every + 1)
            r = right(yaw_of(ahead[0] - x, ahead[1] - z))
            for side in (-aside, aside) if aside else (0,):
                at = x + r[0] * side, z + r[1] * side
                if (on_land(plan, *at) and all(math.dist(at, p) > 6 for p in kept)
                        and all(other is road or other.nearest(*at)[0] > other.half for other in lines)):
                    yield at


def bays(plan, lines):
    """Parking between the trees of the main streets: (x, z, yaw) of each bay's middle, cars look along yaw."""
    rule = plan["parking"]
    gates = [gate for place in plan["places"] for gate in place["gates"]]
    stops = [(stop[k]["x"], stop[k]["z"]) for stop in plan["stops"] for k in ("trigger", "arrival")]
    posts = list(lamps(plan, lines))
    for road in lines:
        if road.name not in rule["roads"]:
            continue
        step = next(a["every"] for a in plan["trees"]["avenues"] if a["road"] == road.name)
        for n in range(1, int(road.length / step)):
            (x, z), ahead = road.at((n + .5) * step), road.at((n + .5) * step + 1)
            yaw = yaw_of(ahead[0] - x, ahead[1] - z)
            r = right(yaw)
            for side in (-1, 1):
                at = x + r[0] * side * (road.lane + rule["deep"] / 2), z + r[1] * side * (road.lane + rule["deep"] / 2)
                if (rule["corner"] < (n + .5) * step < road.length - rule["corner"]
                        and all(math.dist(at, p) > 13 for p in [*gates, *stops, *plan["zebras"]])
                        and all(math.dist(at, p[:2]) > rule["long"] / 2 + .6 for p in posts)):
                    yield *at, yaw if side > 0 else yaw + 180


# Ground

def in_area(area, x, z):
    inside = False
    for (ax, az), (bx, bz) in zip(area, area[1:] + area[:1]):
        if (az > z) != (bz > z) and x < (bx - ax) * (z - az) / (bz - az) + ax:
            inside = not inside
    return inside


def on_land(plan, x, z):
    return in_area([p[1:] for p in plan["land"]], x, z)


def height(plan, x, z):
    """The ground before roads and plots are levelled; beaches are left out."""
    y = plan["ground"]["base"]
    for hill in plan["ground"]["hills"]:
        d = math.dist(hill["at"], (x, z))
        t = min(1, max(0, (d - hill["flat"]) / (hill["radius"] - hill["flat"])))
        y += hill["rise"] * (0.5 + 0.5 * math.cos(math.pi * t))
    return y


def road_heights(plan, road):
    """A road follows the ground, levelled along its middle over 60 m. One height for each of its points."""
    out = []
    for s in road.along:
        reach = min(30, s, road.length - s)
        out.append(sum(height(plan, *road.at(s + reach * i / 10)) for i in range(-10, 11)) / 21)
    return out
