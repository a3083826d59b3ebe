"""Where people spend a free day: halls for races, a grandstand, beach huts; and the lights at crossings.

    blender -b -P art/town/leisure.py                     writes assets/models/leisure/*.glb
    blender -b -P art/town/leisure.py -- preview DIR      also draws them
"""
import math
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.realpath(__file__)))
from facade import chance, disc, quad  # noqa: E402
from kit import Shape, place  # noqa: E402
from models import write_models  # noqa: E402
from rooms import drum, inner_wall, poster, sheet, tool_wall, trolley, tube_light, tyre_stack, workbench  # noqa: E402
from scrapyard import read  # noqa: E402


INSIDE = 8.5                                          # metres that one sees into a hall


def workshop(half, high, cars, paint, words, detail):
    """What waits behind the gate: cars under lamps, and all that keeps them quick."""
    room, pick, step = Shape(), chance(words), (1.6, 8)[detail]
    sheet(room, -half, half, .3, INSIDE, .02, "concrete", step=step)
    sheet(room, -half, half, .3, INSIDE, high, "slate", up=False, step=step)
    for at, turn, long in (((0, INSIDE, 0), 0, half * 2), ((half, INSIDE / 2, 0), -90, INSIDE), ((-half, INSIDE / 2, 0), 90, INSIDE)):
        side = Shape()
        inner_wall(side, -long / 2, long / 2, .02, 1.3, paint, (), step)
        inner_wall(side, -long / 2, long / 2, 1.3, high, "straw cloth", (), step)
        room.add(side, place(at, turn))
    for x, turn, kind, colour in cars:
        car = Shape()
        for corners, part in read(kind, 1 + detail):
            car.face([car.vertex(point, normal) for point, normal in corners], colour if part == "CarPaint" else part)
        room.add(car, place((x, 3.6, .02), turn))
        for edge in (-1.5, 1.5):
            quad(mark := Shape(), x + edge - .06, x + edge + .06, 0, INSIDE - 1.4, 0, "crane yellow")
            room.add(mark, place((0, .4, .03), 0, -90))
    back = place((0, INSIDE, 0))
    if detail:
        return room.indoors()
    for side, word in zip((-1, 1), words.split("|")):     # the sign at the gate hangs before the middle
        room.text(word, 1.25, "sign", back @ place((side * half * .40, -.05, 3.45)), 1)
    for side in (-1, 1):
        x = side * (half - 2.4)
        room.add(workbench(2.4, "door red"), place((x, INSIDE - .72, .02)))
        room.add(tool_wall(2.2, pick, 1.0, "door navy"), place((x, INSIDE - .02, 1.35)))
        room.add(poster(1.0, 1.4, "door sea", kind=("car", "flower")[side > 0]), back @ place((side * 1.2, -.02, 2.2)))
        for k in range(3):
            room.add(tyre_stack(5 - k, pick), place((side * (half - .6), 3.2 + .75 * k, .02)))
    room.add(trolley("tomato"), place((0, 6.6, .02), 12))
    for x, colour in ((-1.5, "door navy"), (-.9, "door red"), (1.4, "door sea")):
        room.add(drum(colour), place((x, INSIDE - .5, .02)))
    for x, *_ in cars:
        for y in (2.2, 5.4):
            room.add(tube_light(3.2), place((x, y, high - .02)))
    return room.indoors()


def long_side(long, high, stripes, detail):
    """Windows between ribs, and the stripes that a car would wear."""
    side, bays = Shape(), 4
    quad(side, -long / 2, long / 2, 0, .55, -.03, "concrete")
    for k, paint in enumerate(stripes):
        quad(side, -long / 2, long / 2, 1.15 + .34 * k, 1.40 + .34 * k, -.03, paint)
    for k in range(bays + 1):
        side.box((long * (k / bays - .5) * .985, -.10, high / 2), (.30, .20, high), "pewter cloth", skip="bd")
    for k in range(bays):
        x = long * ((k + .5) / bays - .5)
        quad(side, x - .98, x + .98, 2.12, 3.98, -.03, "white")
        for a, b in ((-.86, -.04), (.04, .86)):
            for low, top in ((2.24, 3.01), (3.09, 3.86)):
                quad(side, x + a, x + b, low, top, -.05, "window lit" if k % 2 else "window")
        if not detail:
            side.box((x, -.12, 2.10), (2.16, .24, .10), "white", skip="b")
    return side


def hangar(words, paint, wide=30.0, deep=16.0, high=5.2, stripes=("white", "door red"), cars=(), slogan=""):
    """A round roof over a wide gate that stands open; its word tells from afar what it is for."""
    def at(detail):
        shape, ribs, gate = Shape(), 6 if detail else 14, wide * .30
        rise = wide * .13
        arc = [(-wide / 2 * math.cos(math.pi * k / ribs), high + rise * math.sin(math.pi * k / ribs)) for k in range(ribs + 1)]
        outline = [(-wide / 2, 0), (wide / 2, 0), *reversed(arc)]
        shape.prism([(-wide / 2, 0), (-gate, 0), (-gate, high - .5), (gate, high - .5), (gate, 0), (wide / 2, 0), *reversed(arc)], .3, paint)
        shape.prism([(-x, z) for x, z in reversed(outline)], .3, paint, 0, place((0, deep, 0), 180))
        shape.add(workshop(gate + 1.2, high - .3, cars, paint, slogan, detail))
        for (x0, z0), (x1, z1) in zip(arc, arc[1:]):      # the roof stands out over both gables
            n = (z0 - z1, 0, x1 - x0)
            shape.polygon([(x0, -.5, z0 + .12), (x1, -.5, z1 + .12), (x1, deep + .5, z1 + .12), (x0, deep + .5, z0 + .12)],
                          "pewter cloth", n)
            shape.polygon([(x0, -.5, z0 - .06), (x0, -.5, z0 + .12), (x1, -.5, z1 + .12), (x1, -.5, z1 - .06)], "white", (0, -1, 0))
        for x in (-wide / 2, wide / 2):
            shape.polygon([(x, 0, 0), (x, deep, 0), (x, deep, high + .12), (x, 0, high + .12)], paint, (x, 0, 0))
            shape.add(long_side(deep, high, stripes, detail), place((x, deep / 2, 0), math.copysign(90, x)))
        for k in range(8):                                # a chequered band over the gate
            for row in range(2):
                x = -gate + gate * k / 4
                quad(shape, x, x + gate / 4, high - .5 + .3 * row, high - .2 + .3 * row, -.05, stripes[(k + row) % 2])
        for x in (-gate - .25, gate + .25):
            shape.box((x, -.1, high / 2), (.4, .3, high), stripes[1], 0 if detail else .04, skip="b")
        return shape.text(words, 1.7, "sign lit", place((0, -.12, high + rise * .46)), 1 - detail)
    return [at(0), at(1)]


def goal(detail, wide=5.0, high=2.1, deep=1.5):
    """White posts and a net."""
    shape = Shape()
    for x in (-wide / 2, wide / 2):
        shape.box((x, 0, high / 2), (.11, .11, high), "white", skip="d")
        shape.limb((x, 0, high), (x, deep, 0), .03, .03, "white", 4, ends=False)
    shape.box((0, 0, high), (wide + .11, .11, .11), "white")
    for k in range(1, 0 if detail else 16):
        x = wide * (k / 16 - .5)
        shape.tube([(x, .02, high), (x, deep, 0)], .008, "white", 3)
    for k in range(1, 0 if detail else 8):
        z = high * k / 8
        shape.tube([(-wide / 2, deep * (1 - k / 8), z), (wide / 2, deep * (1 - k / 8), z)], .008, "white", 3)
    return shape


def fountain(detail):
    """The first car that was ever sold here, in brass; people meet at the edge of its basin."""
    shape, count = Shape(), 12 if detail else 24
    shape.lathe([(3.15, 0), (3.15, .12), (3.0, .16), (2.9, .52), (3.0, .56), (3.0, .66), (2.6, .66), (2.6, .30)], "stone", count,
                sharp=(1, 2, 4, 5, 6))
    angles = [2 * math.pi * k / count for k in range(count)]
    shape.polygon([(2.62 * math.cos(a), 2.62 * math.sin(a), .48) for a in angles], "Water")
    shape.box((0, 0, .85), (1.9, 3.6, 1.7), "stone", 0 if detail else .06, taper=(.86, .92), skip="d")
    shape.box((0, 0, 1.74), (1.9, 3.7, .14), "kerb", 0 if detail else .03)
    car = Shape()
    for corners, paint in read("saloon", 2):
        car.face([car.vertex(point, normal) for point, normal in corners], "door brass" if paint == "CarPaint" else "copper")
    shape.add(car, place((0, 0, 1.81), 0, 0, .78))
    for turn, at in ((90, (.93, 0, 0)), (-90, (-.93, 0, 0)), (0, (0, -1.8, 0)), (180, (0, 1.8, 0))):
        side = Shape()
        side.tube([(0, 0, 1.15), (0, -.3, 1.2), (0, -.7, 1.0), (0, -1.0, .48)], [.03, .035, .045, .06], "white", 5)
        if turn in (90, -90):
            side.text("SOLD 1924", .30, "iron", place((0, .08, 1.42)), 1)
        shape.add(side, place(at, turn))
    return shape


def grandstand(detail, long=28.0, rows=7):
    """Seats in the colours of the town's flags under a thin roof."""
    shape, pick = Shape(), chance("stand")
    for row in range(rows):
        y, z = 1.1 * row, .5 + .42 * row
        shape.box((0, y, z / 2), (long, 1.1, z), "concrete", skip="d" if not detail else "db")
        for block, colour in enumerate(("door red", "door sea", "white", "door sky")):
            if detail:                                # a row of seats from afar
                x0, x1 = (long * ((7 * block + end) / 28 - .5) for end in (.2, 6.8))
                quad(shape, x0, x1, z + .24, z + .60, y + .29, colour)
            for k in range(0 if detail else 7):
                x = long * ((7 * block + k + .5) / 28 - .5)
                shape.box((x, y + .1, z + .22), (.62, .45, .06), colour)
                shape.box((x, y + .32, z + .42), (.62, .05, .36), colour)
    deep, top = 1.1 * rows, .5 + .42 * rows + 3.2
    shape.polygon([(-long / 2, -2.2, top + 1.0), (long / 2, -2.2, top + 1.0), (long / 2, deep, top), (-long / 2, deep, top)], "white", (0, 0, 1))
    shape.polygon([(-long / 2, -2.2, top + .9), (long / 2, -2.2, top + .9), (long / 2, deep, top - .1), (-long / 2, deep, top - .1)],
                  "cream cloth", (0, 0, -1))
    quad(shape, -long / 2, long / 2, top + .6, top + 1.75, -2.22, "door red")
    shape.polygon([(-long / 2, deep, 0), (long / 2, deep, 0), (long / 2, deep, top), (-long / 2, deep, top)], "concrete", (0, 1, 0))
    for k in range(5):
        x = long * (k / 4 - .5) * .98
        shape.limb((x, deep - .3, 0), (x, deep - .3, top), .14, .14, "steel", 6, False)
    shape.text("SPEED TEST", 1.15, "white", place((0, -2.24, top + 1.17)), 1 - detail)
    for k in range(7):
        x = long * (k / 6 - .5) * .96
        shape.limb((x, -2.0, top + 1.0), (x, -2.0, top + 2.8), .04, .03, "white", 3 if detail else 5, False)
        flag = Shape()
        quad(flag, 0, 1.1, top + 2.0, top + 2.7, 0, pick.choice(("door red", "petal yellow", "door sea")))
        shape.add(flag, place((x, -2.0, 0), 20))
    return shape


def beach_hut(paint):
    def at(detail):
        shape = Shape()
        wide, deep, high = 2.4, 2.6, 2.2
        shape.box((0, deep / 2, -.05), (wide + .5, deep + 1.0, .6), "wood", skip="d")
        count = 8
        for k in range(count):                            # upright boards, every other one white
            x = wide * ((k + .5) / count - .5)
            for turn, y, run in ((0, 0, 0), (180, deep, 0)):
                side = Shape()
                side.polygon([(x - wide / count / 2, 0, .25), (x + wide / count / 2, 0, .25),
                              (x + wide / count / 2, 0, high + 1.1 - abs(x + wide / count / 2) * .92),
                              (x - wide / count / 2, 0, high + 1.1 - abs(x - wide / count / 2) * .92)],
                             paint if k % 2 == 0 else "white", (0, -1, 0))
                shape.add(side, place((0, y, 0), turn))
        for x in (-wide / 2, wide / 2):
            shape.polygon([(x, 0, .25), (x, deep, .25), (x, deep, high), (x, 0, high)], paint, (x, 0, 0))
            out = math.copysign(.25, x)
            shape.polygon([(0, -.4, high + 1.2), (0, deep + .2, high + 1.2), (x + out, deep + .2, high - .14), (x + out, -.4, high - .14)],
                          "cream cloth", (x, 0, 2))
        quad(shape, -.45, .45, .25, 2.1, -.03, "white")
        if not detail:
            quad(shape, -.38, .38, .32, 2.02, -.05, paint)
            disc(shape, 0, 1.6, .34, .34, "window lit", -.07, 10)
        return shape
    return [at(0), at(1)]


def boulders(detail):
    """Four metres of shore that no car gets over."""
    shape, pick = Shape(), chance("boulders")
    for k in range(5):
        size = pick.uniform(.55, .95)
        shape.ball((k * .85 - 1.7, pick.uniform(-.4, .4), size * .35), (size, size * .9, size * .8),
                   ("stone", "concrete", "pewter cloth")[k % 3], 1, .3, k)
    return shape


def traffic_light(detail):
    """Looks at those who come; TrafficSignal adds the lamp that shines."""
    shape = Shape()
    shape.limb((0, 0, 0), (0, 0, 3.5), .07, .055, "iron", 5 if detail else 8, False)
    shape.box((0, -.10, 3.1), (.34, .26, 1.0), "trim", 0 if detail else .03)
    if not detail:
        shape.box((0, 0, .15), (.26, .26, .3), "iron", .03)
        for k in range(3):
            disc(shape, 0, 3.42 - .32 * k, .22, .22, "window", -.24, 12)
    return shape


def main():
    for name, gate, hall in (
            ("drag_hangar", 12, hangar("DRAG RACE", "brick", 40, 18, cars=((-4.3, 4, "sports", "tomato"), (4.3, -5, "coupe", "brass")),
                                       slogan="WAIT FOR|GREEN")),
            ("drift_hangar", 9, hangar("DRIFT", "door sea", 30, 14, cars=((-4.2, 38, "coupe", "apricot"), (3.8, -24, "sports", "sky")),
                                       slogan="SIDEWAYS|FORWARDS"))):
        write_models("leisure", [(name, hall)], reach=1.2,
                     lamps=[(x, y, 3.9, .80) for x in (-gate * .36, gate * .36) for y in (2.4, 5.6)] + [(x, 7.4, 2.6, .5) for x in (-gate * .8, gate * .8)])
    write_models("leisure", [
        ("grandstand", [grandstand(0), grandstand(1)]), ("beach_hut_red", beach_hut("door red")),
        ("beach_hut_sea", beach_hut("door sea")), ("beach_hut_sky", beach_hut("door sky")),
        ("fountain", [fountain(0), fountain(1)]), ("goal", [goal(0), goal(1)]), ("boulders", [boulders(0)]),
        ("traffic_light", [traffic_light(0), traffic_light(1)]),
    ], reach=1.2)


if __name__ == "__main__":
    main()
