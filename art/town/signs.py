"""Signs that say where one is: a plate with the street's name, and at each crossing a post that points to places.

    blender -b -P art/town/signs.py                     writes assets/models/signs/*.glb
    blender -b -P art/town/signs.py -- preview DIR      also draws them

What they say follows from the plan; green.py puts them up.
"""
import math
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.realpath(__file__)))
import town  # noqa: E402
from facade import frame  # noqa: E402
from kit import Shape, place  # noqa: E402
from models import write_models  # noqa: E402

PLAN = town.load()
STREETS = [road for road in town.roads(PLAN) if not road.is_path]


def street_name(name):
    """A low plate on two legs, as wide as its words."""
    def at(detail):
        shape, wide = Shape(), .24 + .105 * len(name)
        for x in (-wide / 2 + .12, wide / 2 - .12):
            shape.box((x, 0, .26), (.07, .07, .52), "iron", skip="d")
        shape.box((0, 0, .68), (wide, .05, .34), "sign", 0 if detail else .012)
        for turn in (0, 180):                         # one comes from both sides
            side = Shape().text(name.upper(), .155, "door navy", place((0, -.030, .68)), 1)
            if not detail:
                frame(side, 0, .53, wide - .04, .30, .014, -.029, .003, "door navy")
            shape.add(side, place((0, 0, 0), turn))
        return shape
    return "street_" + name.lower().replace(" ", "_"), [at(0), at(1)]


def ways(node, barred):
    """How far every node lies from this one for who doesn't take the barred street."""
    far, found = {node: 0.0}, [node]
    while found:
        here = found.pop(0)
        for road in STREETS:
            ends = road.data["from"], road.data["to"]
            if road is not barred and here in ends:
                there = ends[1 - ends.index(here)]
                if far[here] + road.length < far.get(there, math.inf):
                    far[there] = far[here] + road.length
                    found.append(there)
    return far


def signposted(node):
    """For each street that begins here its heading, and the nearest places to which it is the shortest way."""
    arms = [road for road in STREETS if node in (road.data["from"], road.data["to"])]
    shown = {road.name: [] for road in arms}
    for words, at in PLAN["signposts"].items():
        last = min(STREETS, key=lambda road: road.nearest(*at)[0])
        along, best = last.nearest(*at)[1], []
        for road in arms:
            other = road.data["to"] if road.data["from"] == node else road.data["from"]
            if road is last:
                best.append((along if road.data["from"] == node else road.length - along, road.name))
            far = ways(other, road)
            for end, rest in ((last.data["from"], along), (last.data["to"], last.length - along)):
                if end in far and end != node:
                    best.append((road.length + far[end] + rest, road.name))
        away, name = min(best)
        if away > 25:
            shown[name].append((away, words))
    for road in arms:
        a, b = (road.at(0), road.at(12)) if road.data["from"] == node else (road.at(road.length), road.at(road.length - 12))
        yield town.yaw_of(b[0] - a[0], b[1] - a[1]), [words for _, words in sorted(shown[road.name])[:2]]


def finger(words, detail):
    """Points to +x and is read from both sides."""
    shape, wide = Shape(), .34 + .115 * len(words)
    outline = [(.06, -.115), (wide, -.115), (wide + .15, 0), (wide, .115), (.06, .115)]
    shape.prism(outline, .05, "green", 0 if detail else .008, place((0, -.025, 0)))
    for turn in (0, 180):
        at = place((0, 0, 0), turn) @ place(((wide / 2 + .04) * (1 if not turn else -1), -.031, 0))
        shape.text(words.upper(), .15, "sign", at, 1)
    return shape


def fingerpost(node):
    """Its fingers point the way; -y is north."""
    def at(detail):
        shape, z = Shape(), 2.98
        for yaw, places in signposted(node):
            for words in places:
                shape.add(finger(words, detail), place((0, 0, z), -yaw - 90))
                z -= .27
        shape.lathe([(.10, 0), (.10, .10), (.055, .16), (.045, 3.2)], "iron", 8 - 3 * detail, sharp=(1,))
        shape.ball((0, 0, 3.26), .085, "brass", 2 - detail)
        return shape
    return "post_" + node, [at(0), at(1)]


def main():
    write_models("signs", [street_name(road.name) for road in STREETS]
                 + [fingerpost(crossing["node"]) for crossing in PLAN["crossings"]], reach=.5)


if __name__ == "__main__":
    main()
