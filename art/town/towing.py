"""How a tow truck fetches each seller's car, for traffic that never stops: where it waits, backs up and leaves.

Called by build.py; writes assets/records/TowRoutes.xml, and TowRoutesV2.xml for markets that are built while playing.
Beside a street the truck comes along a lane. In a yard it follows the plan's `tow_lane`, a round through the yard.
The free way with the widest bend wins. Places are the plan's: x east, z north, yaw clockwise from above.
"""
import math
import os

import town
from heights import PLAN, ROADS
from shapely.geometry import LineString, MultiLineString, Point, Polygon
from shapely.strtree import STRtree

RECORDS = os.path.join(os.path.dirname(os.path.realpath(__file__)), "..", "..", "assets", "records")
STREETS = [road for road in ROADS if not road.is_path]
HOOK = 3.3                                            # m from the truck's origin back to its hook
NOSE = 2.6                                            # m from a car's origin to the hook
FRONT, BACK, HALF = 2.8, 3.1, 1.2                     # of the truck, with some air beside it
PAST, RUN = 9, 22                                     # how far past the driveway it stops; how much road one sees
SEEN = 34                                             # m of the way through a yard
LOW, CROWN = 1.2, 1.8                                 # what one looks over; how far a tree's crown reaches
ARCHES = ("gate", "bunting", "bulbs", "flags_", "crane")  # one drives under them


def along(line, s):
    """The point s metres along a line, and its heading there."""
    s = min(max(s, 0), line.length)
    a, b = line.interpolate(max(0, s - .4)), line.interpolate(min(line.length, s + .4))
    at = line.interpolate(s)
    return (at.x, at.y), town.yaw_of(b.x - a.x, b.y - a.y)


def bend(a, heading_a, b, heading_b):
    """The truck's way from one pose to another, as the game drives it."""
    reach, u, v = 1.1 * math.dist(a, b), town.forward(heading_a), town.forward(heading_b)
    for k in range(17):
        t = k / 16
        yield [(2 * t ** 3 - 3 * t * t + 1) * a[i] + (t ** 3 - 2 * t * t + t) * reach * u[i]
               + (3 * t * t - 2 * t ** 3) * b[i] + (t ** 3 - t * t) * reach * v[i] for i in (0, 1)]


def bearing(a, b):
    return town.yaw_of(b[0] - a[0], b[1] - a[1])


def turn(a, b):
    return abs((b - a + 180) % 360 - 180)


class Towing:
    def __init__(self, high, solids, top):
        """Solids are (model, box on the ground) of all that stands in the town; top tells how high a model is."""
        self.high = high
        cars = [town.Box(x, z, 2, 4.6, yaw) for group in PLAN["sellers"] for _, x, yaw, z in group["slots"]]
        boxes = [box for model, box in solids if not any(word in model for word in ARCHES)] + cars
        self.solids = STRtree([Polygon(box.corners) for box in boxes])
        self.screens = STRtree([Polygon(box.corners).buffer(CROWN if "tree_" in model else 0)
                                for model, box in solids if top(model) > LOW])

    def touched(self, shape):
        return (solid for solid in self.solids.query(shape) if solid.intersects(shape))

    def free(self, way, backwards, own):
        """Whether the truck's body touches nothing on its way."""
        for (ax, az), (bx, bz) in zip(way, way[1:]):
            yaw = town.yaw_of(bx - ax, bz - az) + (180 if backwards else 0)
            f = town.forward(yaw)
            x, z = bx + f[0] * (FRONT - BACK) / 2, bz + f[1] * (FRONT - BACK) / 2
            body = Polygon(town.Box(x, z, 2 * HALF, FRONT + BACK, yaw).corners)
            if any(solid.distance(own) > .5 for solid in self.touched(body)):
                return False
        return True

    def sharpness(self, way):
        """Degrees that it turns in its narrowest metre."""
        headings = [town.yaw_of(b[0] - a[0], b[1] - a[1]) for a, b in zip(way, way[1:])]
        return max(turn(a, b) / max(.1, math.dist(p, q)) for a, b, p, q in zip(headings, headings[1:], way[1:], way[2:]))

    def pick(self, car, yaw, heading):
        """Where the truck stands when its hook reaches the car's nose."""
        f, p = town.forward(yaw), town.forward(heading)
        return [car[i] + f[i] * NOSE + p[i] * HOOK for i in (0, 1)]

    def by_road(self, car, yaw):
        own, ways = Point(car), []
        road = min(STREETS, key=lambda r: r.nearest(*car)[0])
        _, foot, _ = road.nearest(*car)
        stand = self.pick(car, yaw, yaw)
        for way in (1, -1):
            for step in range(-12, 13):
                s = foot + step
                (x, z), (u, v) = road.at(s), road.at(s + way)
                heading = town.yaw_of(u - x, v - z)
                r, d = town.right(heading), town.forward(heading)
                point = x + r[0] * road.lane / 2, z + r[1] * road.lane / 2
                stop, end = ([point[i] + d[i] * m for i in (0, 1)] for m in (PAST, PAST + 3))
                run = LineString([[stop[i] - d[i] * RUN for i in (0, 1)], [end[i] + d[i] * RUN for i in (0, 1)]])
                back, out = list(bend(stop, heading + 180, stand, yaw + 180)), list(bend(stand, yaw, end, heading))
                straight = [(run.interpolate(m).x, run.interpolate(m).y) for m in range(0, int(run.length), 2)]
                if (all(road.nearest(*p)[0] < road.lane for p in straight) and self.free(straight, False, own)
                        and self.free(back, True, own) and self.free(out, False, own)):
                    ways.append((self.sharpness(back) + self.sharpness(out) + abs(step), point, heading, back))
        _, point, heading, back = min(ways)
        d = town.forward(heading)
        return {"roadPoint": point, "roadDirection": heading, "back": back,
                **{key: [[point[i] + d[i] * m for i in (0, 1)] for m in ends]
                   for key, ends in (("come", (PAST - RUN, PAST)), ("leave", (PAST + 3, PAST + 3 + RUN)))}}

    def by_yard(self, car, yaw, lane):
        own, ways = Point(car), []
        for s in range(round(RUN / 2), int(lane.length) - 8):
            stop, heading = along(lane, s)
            for lean in range(-70, 71, 10):
                stand = self.pick(car, yaw, yaw + lean)
                if 5 < math.dist(stop, stand) < 16 and turn(heading, yaw + lean) < 100:
                    back = list(bend(stop, heading + 180, stand, yaw + lean + 180))
                    if self.free(back, True, own):
                        ways.append((self.sharpness(back) + abs(lean) / 3 + 2 * math.dist(stop, stand), s, lean, back))
        _, s, lean, back = min(ways)
        stop, heading = along(lane, s)
        come, leave = ([along(lane, s + (end - s) * k / 8)[0] for k in range(9)]
                       for end in (max(0, s - SEEN), min(lane.length, s + SEEN)))
        return {"roadPoint": stop, "roadDirection": heading, "pickForward": yaw + lean, "back": back,
                "approachPath": come[::-1], "leavePath": leave, "come": come[::-1], "leave": leave}

    def hidden(self, eye, place):
        """How much stands before a place, in metres."""
        sight = LineString([eye, place])
        return sum(screen.intersection(sight).length + .5 for screen in self.screens.query(sight) if screen.intersects(sight))

    def camera(self, car, yaw, route):
        """From where one sees truck and car the best while it comes, backs up, takes the car and leaves."""
        back, come, leave = route["back"], LineString(route["come"]), LineString(route["leave"])
        moments = ([along(come, come.length - m)[0] for m in (12, 6, 0)] + [back[5], back[10], back[16], back[16]]
                   + [along(leave, m)[0] for m in (0, 8, 16)])
        way, views = MultiLineString([come, back, leave]), []
        for aside in range(-180, 180, 10):
            f = town.forward(yaw + aside)
            for away in (9, 11.5, 14, 17, 20):
                eye = car[0] + f[0] * away, car[1] + f[1] * away
                place = Point(eye).buffer(2)
                if way.distance(place) < 3 or any(screen.intersects(place) for screen in self.screens.query(place)):
                    continue
                worst = 3 * self.hidden(eye, car)
                for truck in moments:
                    look = [t + .35 * (c - t) for t, c in zip(truck, car)]
                    wide = turn(bearing(eye, look), bearing(eye, truck))
                    worst += self.hidden(eye, truck) + max(0, wide - 22) / 4 + max(0, 7 - math.dist(eye, truck))
                views.append((worst + away / 2.5 + abs(abs(aside) - 50) / 60, eye))
        return min(views)[1]

    def route(self, place, name, x, yaw, z, lane):
        route = self.by_yard((x, z), yaw, lane) if lane else self.by_road((x, z), yaw)

        def spot(p, up=0.0):
            return "%.2f %.2f %.2f" % (p[0], self.high(*p) + up, p[1])

        def way(heading):
            return "%.3f 0 %.3f" % town.forward(heading)
        fields = {"seller": "%s %s" % (place, name), "carPosition": spot((x, z)), "carForward": way(yaw),
                  "roadPoint": spot(route["roadPoint"]), "roadDirection": way(route["roadDirection"]),
                  "cameraPosition": spot(self.camera((x, z), yaw, route), 2.6)}
        if lane:
            fields["pickForward"] = way(route["pickForward"])
        paths = "".join("<%s>%s</%s>" % (key, spot(p), key) for key in ("approachPath", "leavePath") for p in route.get(key, ()))
        return "  <routes %s>%s</routes>" % (" ".join('%s="%s"' % item for item in fields.items()), paths)

    def write(self):
        files = {"TowRoutes": [], "TowRoutesV2": []}
        built = {stop["key"] for stop in PLAN["stops"] if stop.get("built")}
        for group in PLAN["sellers"]:
            lane = LineString(smooth(group["tow_lane"])) if "tow_lane" in group else None
            if lane and not self.free([along(lane, s)[0] for s in range(int(lane.length))], False, Point(0, 0)):
                raise SystemExit("%s: something stands in the tow truck's lane" % group["place"])
            for slot in group["slots"]:
                files["TowRoutesV2" if group["place"] in built else "TowRoutes"].append(self.route(group["place"], *slot, lane))
        for name, routes in files.items():
            with open(os.path.join(RECORDS, name + ".xml"), "w", encoding="utf-8") as file:
                file.write("<TowRoutes>\n%s\n</TowRoutes>\n" % "\n".join(routes))


def smooth(points):
    """Round the corners of a line."""
    for _ in range(3):
        cut = [points[0]]
        for a, b in zip(points, points[1:]):
            cut += [[a[i] * .75 + b[i] * .25 for i in (0, 1)], [a[i] * .25 + b[i] * .75 for i in (0, 1)]]
        points = cut + [points[-1]]
    return points
