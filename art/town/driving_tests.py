"""Where the road tests a driver: gates that measure his speed, zebras, stop signs, a deer, fallen rocks.

    /usr/bin/python3 art/town/driving_tests.py        writes assets/templates/places/driving_tests.xml
"""
import math
import os
import sys

HERE = os.path.dirname(os.path.realpath(__file__))
sys.path.insert(0, HERE)
import town  # noqa: E402
from heights import PLAN, ROADS, Heights  # noqa: E402

HIGH = Heights().at
BY_NAME = {road.name: road for road in ROADS}
STOPS = 3                                             # crossings at which one has to stop
LIMIT = 45                                            # km/h, where signs say 40


def pose(x, z, yaw, y=0.0):
    return 'position="%.2f %.2f %.2f" rotation="0 %.1f 0"' % (x, HIGH(x, z) + y, z, yaw % 360)


def on(road, along):
    x, z = road.at(along)
    return x, z, road.nearest(x, z)[2]


def test(task, x, z, yaw, size, limit=30):
    return ('  <object name="%s" %s><BoxCollider isTrigger="true" center="0 1.5 0" size="%g 3 %g"/><DrivingTest task="%s" limit="%g"/></object>'
            % ("Test " + task, pose(x, z, yaw), *size, task, limit))


def gate(k, event):
    x, z, yaw = on(BY_NAME[event["road"]], event["along"])
    yield '  <object name="Speed gate %d" %s>' % (k, pose(x, z, yaw))
    yield '    <SpeedCameraCity SpeedToBeat="%d"><SpeedTxt>Front/Speed</SpeedTxt><SpeedTxt>Back/Speed</SpeedTxt></SpeedCameraCity>' % event["beat"]
    yield '    <BoxCollider isTrigger="true" center="0 1.5 0" size="9 3 5"/>'
    yield '    <object name="Arch" template="wayside/speed_arch"/>'
    for side in (-1, 1):
        yield '    <object name="Gate post" position="%g 1.2 0"><BoxCollider size="0.4 2.4 0.4"/></object>' % (side * 5.3)
    for name, turn, z in (("Front", 0, -.24), ("Back", 180, .24)):
        yield ('    <object name="%s" position="0 5.45 %g" rotation="0 %d 0" scale="0.01 0.01 0.01"><Canvas place="World" takesTouches="false"/><Rectangle sizeDelta="420 150"/>'
               '<object name="Speed"><Rectangle anchorMin="0 0" anchorMax="1 1"/><Label text="" font="OpenSans-Bold" fontSize="92" alignment="Center" wraps="false" color="#FFCC45"/></object></object>' % (name, z, turn))
    yield "  </object>"


def zebras():
    for x, z in PLAN["zebras"]:
        road = min((r for r in ROADS if not r.is_path), key=lambda r: r.nearest(x, z)[0])
        yield test("Crosswalk", x, z, road.nearest(x, z)[2], (2 * road.lane, 16), 35)


def sign(kind, road, along, away):
    """Beside the right lane, for whoever drives along the road, or the other way."""
    x, z, yaw = on(road, along)
    yaw += 180 * away
    right = town.right(yaw)
    off = road.lane + .7
    return ('  <object name="%s sign" template="wayside/%s_sign" %s><CapsuleCollider center="0 1.2 0" radius="0.05" height="2.4"/></object>'
            % (kind.capitalize(), kind, pose(x + right[0] * off, z + right[1] * off, yaw + 180)))


def stops():
    """Where a small road meets one that has the right of way."""
    found = 0
    for crossing in PLAN["crossings"]:
        arms = [r for r in ROADS if not r.is_path and crossing["node"] in (r.data["from"], r.data["to"])]
        if crossing["control"] != "give-way" or len(arms) < 3 or found == STOPS:
            continue
        road = min(arms, key=lambda r: (r.lane, r.length))
        far = road.length if road.data["to"] == crossing["node"] else 0
        line = max(a.lane for a in arms if a is not road) + 4.5
        along = far - line if far else line
        x, z, yaw = on(road, along)
        found += 1
        yield test("Stop", x, z, yaw if far else yaw + 180, (2 * road.lane, 11))
        yield sign("stop", road, along, not far)


def deer(event):
    road = BY_NAME[event["road"]]
    x, z, yaw = on(road, event["along"])
    right = town.right(yaw)
    off = road.lane + 2.6
    yield ('  <object name="Deer" tag="Deer" template="wayside/deer" %s><Body isKinematic="true"/><BoxCollider center="0 0.9 0" size="0.6 1.8 1.6"/><CrossingDeer way="%g"/></object>'
           % (pose(x + right[0] * off, z + right[1] * off, yaw - 90), 2 * off + 1.5))


def rocks(event):
    road = BY_NAME[event["road"]]
    for k, aside in enumerate((1.06, -1.06, 1.06)):       # where a wheel may meet them, but no careful driver
        x, z, yaw = on(road, event["along"] + 9 * k)
        right = town.right(yaw)
        x, z = x + right[0] * aside * road.lane, z + right[1] * aside * road.lane
        yield ('  <object name="Rock" tag="Rocks" template="wayside/fallen_rock" %s><Body isKinematic="true"/><BoxCollider center="0 0.35 0" size="0.9 0.7 0.8"/></object>'
               % pose(x, z, 70 * k))
    x, z, yaw = on(road, event["along"] + 9)
    yield test("Rocks", x, z, yaw, (2 * road.lane, 44))


def belt(event):
    road = BY_NAME[event["road"]]
    yield test("SeatBelt", *on(road, event["along"]), (2 * road.lane, 6))


def limits(road, along, before):
    for away in (False, True):
        yield sign("limit", road, along + (before if away else -before), away)


def roadworks(road, along):
    """A lane that is nearly ready, and has been for years."""
    for k in range(2):
        x, z, yaw = on(road, along + 10.4 * k)
        right = town.right(yaw)
        off = road.lane + .3
        yield ('  <object name="Roadworks" template="games/barrier_red" %s><BoxCollider center="0 0.5 0" size="0.5 1 10"/></object>'
               % pose(x + right[0] * off, z + right[1] * off, yaw))
    x, z, yaw = on(road, along + 5)
    yield test("Construction", x, z, yaw, (2 * road.lane, 26), LIMIT)
    yield from limits(road, along + 5, 18)


def railway(road, along):
    x, z, yaw = on(road, along)
    yield ('  <object name="Level crossing" template="wayside/level_crossing" %s>' % pose(x, z, yaw)
           + "".join('<object name="Buffer" position="%g 0.5 0"><BoxCollider size="0.4 1 2.2"/></object>' % (7.5 * side) for side in (-1, 1)) + "</object>")
    yield test("Railroad", x, z, yaw, (2 * road.lane, 22))
    for away in (False, True):
        yield sign("stop", road, along + (5 if away else -5), away)


def police(road, along):
    x, z, yaw = on(road, along)
    right = town.right(yaw)
    off = road.lane + 1.3
    px, pz = x + right[0] * off, z + right[1] * off
    yield '  <object name="Police post" template="wayside/police_post" %s><BoxCollider center="0 0.6 0" size="1 1.2 0.6"/></object>' % pose(px, pz, yaw - 140)
    ahead = town.forward(yaw)
    yield '  <object name="Officer" template="townspeople/frank" %s/>' % pose(px + ahead[0] * 1.1, pz + ahead[1] * 1.1, yaw - 110)
    yield test("Police", x, z, yaw, (2 * road.lane, 16))
    for away in (False, True):
        yield sign("stop", road, along + (1.5 if away else -1.5), away)


def lines():
    yield "<!-- Made by art/town/driving_tests.py -->"
    yield '<object name="Driving tests">'
    yield '  <object name="Bumper"><Body isKinematic="true"/><BoxCollider isTrigger="true" size="2 1.4 4.6"/><DangersDetector/></object>'
    for k, event in enumerate(PLAN["road_events"]):
        if event["kind"] == "speed gate":
            yield from gate(k, event)
        else:
            yield from {"belt check": belt, "deer": deer, "rocks": rocks}[event["kind"]](event)
    yield from zebras()
    yield from stops()
    bend = BY_NAME["Mill Bends"]
    yield test("SlowDown", *on(bend, bend.length * .72), (2 * bend.lane, 18), LIMIT)
    yield from limits(bend, bend.length * .72, 16)
    yield from roadworks(BY_NAME["Ring Road"], 320)
    dock = BY_NAME["Dock Road"]
    yield from railway(dock, dock.length / 2)
    north = BY_NAME["Meadow Road"]
    yield from police(north, north.length * .6)
    clock = PLAN["nodes"]["clock"]
    yield test("Traffic", clock[0], clock[1], 0, (34, 34))
    for node in ("west", "lime"):
        x, z = PLAN["nodes"][node]
        yield test("Turning", x, z, 0, (30, 30))
    high = BY_NAME["High Street"]
    yield test("Lights", *on(high, high.length / 2), (2 * high.lane, 8))
    yield "</object>"


def main():
    path = os.path.join(HERE, "..", "..", "assets", "templates", "places", "driving_tests.xml")
    with open(path, "w", encoding="utf-8") as file:
        file.write("\n".join(lines()) + "\n")


if __name__ == "__main__":
    main()
