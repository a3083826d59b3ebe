"""The lanes that cars follow, as one file that traffic, map, routes and tow trucks share.

    /usr/bin/python3 art/town/network.py      writes assets/records/RoadNetwork.xml

Right-hand traffic: each street has a lane for each way. At a crossing a lane leads from each street into every
other one, unless no car could turn so sharply; at a road's end it leads round the turning circle.
"""
import math
import os
import sys

HERE = os.path.dirname(os.path.realpath(__file__))
sys.path.insert(0, HERE)
import town  # noqa: E402
from heights import PLAN, ROADS, Heights  # noqa: E402

FILE = os.path.join(HERE, "..", "..", "assets", "records", "RoadNetwork.xml")
STREETS = [road for road in ROADS if not road.is_path and not town.into_yard(road)]
STEP, BEND, KERB = 8.0, 18, .12                       # m between points, km/h round a corner, how deep roads lie
TIGHTEST = 3.5                                        # m: the smallest circle that a car's middle can drive
CIRCLE, MOUTH = 4.8, 6.0                              # m: how it turns back at a road's end, and swings out before


class Lane:
    def __init__(self, road, points, speed, rule="None", crossing=-1, phase=0):
        self.road, self.points, self.speed, self.rule = road, points, speed, rule
        self.crossing, self.phase, self.next = crossing, phase, []


class Network:
    def __init__(self):
        self.heights, self.lanes = Heights(), []
        self.nodes = {name: k for k, name in enumerate(sorted(PLAN["nodes"]))}
        self.arms = {}
        for road in STREETS:
            self.arms.setdefault(road.data["from"], []).append(road)
            self.arms.setdefault(road.data["to"], []).append(road)

    def add(self, lane):
        self.lanes.append(lane)
        return len(self.lanes) - 1

    def end(self, node, road):
        """How far before a node a road's lanes end: where cars wait."""
        others = [other for other in self.arms[node] if other is not road]
        if not others:
            return math.sqrt((CIRCLE + MOUTH) ** 2 - (road.lane / 2 + MOUTH) ** 2)
        if len(others) < 2 and abs((self.leaves(node, road) - self.leaves(node, others[0])) % 360 - 180) < 20:
            return 1.0                                # a mere join
        zebra = any(c["node"] == node and c.get("zebras") for c in PLAN["crossings"])
        return max(other.lane for other in others) + (7.5 if zebra else 3.5)

    def leaves(self, node, road):
        """Where a road leads from a node, in degrees."""
        (x, z), (u, v) = (road.at(0), road.at(9)) if road.data["from"] == node else (road.at(road.length), road.at(road.length - 9))
        return town.yaw_of(u - x, v - z)

    def rule(self, node, road):
        """What whoever comes along a road has to do at a node, and in which phase of the lights."""
        crossing = next((c for c in PLAN["crossings"] if c["node"] == node), None)
        if not crossing:
            return "None", 0
        if crossing["control"] == "lights":
            (x, z), (u, v) = (road.at(0), road.at(9)) if road.data["from"] == node else (road.at(road.length), road.at(road.length - 9))
            return "Lights", int(abs(u - x) > abs(v - z))
        return ("GiveWay" if road.name in crossing["waits"] else "None"), 0

    def streets(self):
        """Both lanes of every street; remembers which come to and leave each node."""
        self.coming, self.leaving = {}, {}
        for road in STREETS:
            start, end = self.end(road.data["from"], road), road.length - self.end(road.data["to"], road)
            for way in (1, -1):
                first, last = (road.data["from"], road.data["to"])[::way]
                count = max(1, math.ceil((end - start) / STEP))
                stretch = [start + (end - start) * k / count for k in range(count + 1)][::way]
                rule, phase = self.rule(last, road)
                lane = self.add(Lane(road.name, [self.beside(road, s, way) for s in stretch], road.data["speed"], rule,
                                     self.nodes[last], phase))
                self.coming.setdefault(last, []).append((lane, road))
                self.leaving.setdefault(first, []).append((lane, road))

    def beside(self, road, s, way):
        """A point in the middle of a lane; the street's own points give its heading."""
        (x, z), (u, v) = road.at(max(0, s - .5)), road.at(min(road.length, s + .5))
        r = town.right(town.yaw_of(u - x, v - z))
        x, z = road.at(s)
        x, z = x + r[0] * way * road.lane / 2, z + r[1] * way * road.lane / 2
        return x, self.heights.at(x, z) - KERB, z

    def crossings(self):
        for node, coming in self.coming.items():
            alone = len(self.arms[node]) == 1
            for a, road in coming:
                for b, other in self.leaving.get(node, ()):
                    if other is road and not alone:
                        continue
                    points, turn = self.circle(node, road) if alone else self.curve(self.lanes[a].points, self.lanes[b].points)
                    if not alone and turn > 90 and math.dist(points[0], points[-1]) < 2 * TIGHTEST * math.sin(math.radians(turn / 2)):
                        continue                      # no car turns so sharply
                    speed = min(road.data["speed"], other.data["speed"]) if turn < 20 else BEND
                    link = self.add(Lane("", points, speed, "None", self.nodes[node]))
                    self.lanes[a].next.append(link)
                    self.lanes[link].next.append(b)

    def circle(self, node, road):
        """Swings out to the right, goes round the road's end and comes back the same way."""
        center, before = (road.at(0), road.at(9)) if road.data["from"] == node else (road.at(road.length), road.at(road.length - 9))
        ahead = town.yaw_of(center[0] - before[0], center[1] - before[1])
        back, aside = self.end(node, road), road.lane / 2 + MOUTH
        swing = math.degrees(math.atan2(back, aside))
        half = [(MOUTH * math.sin(a) - back, aside - MOUTH * math.cos(a)) for a in (math.radians(swing * k / 4) for k in range(4))]
        half += [(-CIRCLE * math.cos(a), CIRCLE * math.sin(a)) for a in (math.radians(90 - swing + (90 + swing) * k / 7) for k in range(8))]
        points = []
        for u, v in half + [(u, -v) for u, v in half[-2::-1]]:
            f, r = town.forward(ahead), town.right(ahead)
            x, z = center[0] + f[0] * u + r[0] * v, center[1] + f[1] * u + r[1] * v
            points.append((x, self.heights.at(x, z) - KERB, z))
        return points, 180

    def curve(self, before, after):
        """From the end of one lane to the start of another, leaving and meeting them in their own direction."""
        a, b = before[-1], after[0]
        u, v = [q - p for p, q in zip(before[-2], a)], [q - p for p, q in zip(b, after[1])]
        reach = math.dist(a, b) * .45
        c = [p + d / math.hypot(*u) * reach for p, d in zip(a, u)]
        d = [p - e / math.hypot(*v) * reach for p, e in zip(b, v)]
        turn = abs((math.degrees(math.atan2(v[0], v[2]) - math.atan2(u[0], u[2])) + 180) % 360 - 180)
        count = max(1, round(math.dist(a, b) / 2.5)) if turn > 5 else 1
        points = []
        for k in range(count + 1):
            t = k / count
            weights = (1 - t) ** 3, 3 * t * (1 - t) ** 2, 3 * t * t * (1 - t), t ** 3
            points.append(tuple(sum(w * p[n] for w, p in zip(weights, (a, c, d, b))) for n in range(3)))
        return points, turn

    def write(self):
        lines = ["<!-- Made by art/town/network.py. -->", "<RoadNetwork>"]
        for lane in self.lanes:
            own = ' road="%s"' % lane.road if lane.road else ""
            own += ' rule="%s"' % lane.rule if lane.rule != "None" else ""
            own += ' phase="%d"' % lane.phase if lane.phase else ""
            lines.append('  <lanes%s speed="%g" crossing="%d">%s%s</lanes>'
                         % (own, lane.speed, lane.crossing, "".join("<points>%.2f %.2f %.2f</points>" % p for p in lane.points),
                            "".join("<next>%d</next>" % n for n in lane.next)))
        for place in PLAN["places"]:
            if place["plot"] and not place.get("open"):                                  # else one drives in anywhere
                gates = "".join("<gates>%g %.2f %g</gates>" % (x, self.heights.at(x, z), z) for x, z in place["gates"])
                lines.append('  <yards from="%g %g" to="%g %g">%s</yards>' % (*place["plot"], gates))
        with open(FILE, "w", encoding="utf-8") as file:
            file.write("\n".join(lines) + "\n</RoadNetwork>\n")
        print("network: %d lanes" % len(self.lanes))


def main():
    network = Network()
    network.streets()
    network.crossings()
    network.write()


if __name__ == "__main__":
    main()
