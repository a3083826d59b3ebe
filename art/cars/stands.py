"""Where the parts of the tuning garage stand on a car, measured on the finished model: on bare metal, but also on a rack, on
suitcases or on a wing that the car was born with.

Each stand is (path, place, (pitch, yaw), scale in the game's axes), as in mounts.py.
"""
import math

import numpy as np

AHEAD, LEFT, RIGHT = 0, -90, 90


def stands(car, surface, finished):
    s, f = surface, finished
    yield from bonnet(car, s, f)
    yield from nose(car, s, f)
    yield from sills(car, s)
    yield from above(car, s, f)
    yield tail(car, s, f)
    # light on the road: its rings lie on the ground, its tubes hang at .15
    yield "Neons", (0, 0, .018), (0, AHEAD), (car.width / 1.8, (car.sill - .05) / .15, (s.front - s.rear) / 4)


def spread(f, x, z, drop=.045, most=.95):
    """How far to both sides the metal falls by no more than `drop`."""
    for y in np.arange(.16, most, .02):
        top = f.top(x, y)
        if top is None or top < z - drop:
            return y - .02
    return most


def slope(s, x, half=.12):
    """How much the metal falls towards the front."""
    return float(s.height(x - half) - s.height(x + half)) / (2 * half)


def bonnet(car, s, f):
    start = car.screen[0] + .09                       # clear of the wipers
    xs = np.arange(start, s.front - .02, .02)
    steep = [k for k, x in enumerate(xs) if slope(s, x, .02) > .62]
    end = xs[max((steep or [len(xs) - 1])[0], 1)]
    room = end - start
    size = min(max(room / .68, .36), 1.25)
    x = min((start + end) / 2 + .02, end - .30 * size) if room > .3 else (start + end) / 2
    reach = min(.26 * size, room / 2)
    z, fall = float(s.height(x)), float(s.height(x - reach) - s.height(x + reach)) / (2 * reach)
    lift = f.top(x, 0) - z                            # a scoop that is there already
    lift = lift if .02 < lift < .15 else 0
    high = size * (1.5 if lift else 1)                # then everything is taller, and hides it
    wide = min(spread(f, x + reach * .8, float(s.height(x + reach * .8)), .055 * size + .01, 1) / .30,
               car.width / 1.8 * max(size, 1), 1.15 * max(size, 1))
    wide, pitch = max(wide, size * .7), math.degrees(math.atan(fall))
    yield "Hood", (x, 0, z - .003 + lift * .55), (pitch, AHEAD), (wide, high, size)
    yield "Belts", (x, 0, z - .003), (pitch, AHEAD), (wide, size, size)        # they pass a scoop on both sides
    tip = end - .045
    yield "HoodTip", (tip, 0, float(s.height(tip)) - .002), (.6 * math.degrees(math.atan(slope(s, tip, .04))), AHEAD), 1


def nose(car, s, f):
    z = car.sill + .035
    ends = .865 * s.half
    bent = f.front(0, z) - (f.front(.85 * s.half, z) or f.front(.8 * s.half, z))
    deep = min(max(bent / .134, .55), 1.9)
    ahead = max(.134 * deep - bent, 0) * .75
    yield "FrontLip", (f.front(0, z) + .004 + ahead, 0, car.sill + .012), (0, AHEAD), (ends / .84, 1, deep)

    face = s.from_end(np.array([0.0, .10, .2]), np.full(3, car.badge[0] - .085), 1)[:, 0]
    yield "Moustache", (max(face) + .012, 0, car.badge[0] - .085), (0, AHEAD), (min(car.width / 1.8, 1),) * 3
    side, high = .46 * s.half, max(car.sill + .12, .275)
    bar = max(s.from_end(np.array([side]), np.array([high]), 1)[0, 0], f.front(-side, high) or -9)
    yield "TowingHook", (min(bar, s.front + .08) - .035, -side, high), (0, AHEAD), 1


def sills(car, s):
    long = car.wheelbase - 2 * s.arch - .03
    at = np.linspace(-long / 2, long / 2, 7)
    out = s.from_side(at, np.full(7, car.sill + .05))[:, 1]
    out = float(max(np.median(out), out.max() - .018))                        # wings round the wheels stand out further
    for side, way, turn in (("L", 1, LEFT), ("R", -1, RIGHT)):
        yield "SideSkirts/" + side, (0, way * out, car.sill), (0, turn), (long / 1.66, 1, 1)


def ground(f, x, half_long, half_wide):
    """The heights below a footprint."""
    grid = [f.top(x + a * half_long, b * half_wide) for a in (-1, -.5, 0, .5, 1) for b in (-1, -.5, 0, .5, 1)]
    return np.array([g if g is not None else 0 for g in grid])


def bars(f, x, z, wide, size):
    """How high two bars on four feet stand, so that all feet reach a round roof and its crown stays below the bars."""
    corners = [f.top(x + a * .33 * size, b * .43 * wide) or z - .2 for a in (-1, 1) for b in (-1, 1)]
    return float(min(max(np.mean(corners) + .035 * size, z - .045 * size), z))


def above(car, s, f):
    if car.open and "cage" not in car.extras:         # what others carry on the roof, a roadster carries on its boot
        room = car.back[1] - s.rear - .34
        if room > .2:
            size = min(max(room / .66, .42), .82)
            x = car.back[1] - .10 - .30 * size
            z, pitch = float(s.height(x)), math.degrees(math.atan(slope(s, x)))
        else:                                         # or on the folded roof, where there is hardly a boot
            deck = [x for x in np.arange(s.rear + .12, car.back[0] + .1, .02) if (f.top(x, 0) or 0) > car.shoulder[2] - .15]
            size, x, pitch = min((deck[-1] - deck[0]) / .66, .82), (deck[0] + deck[-1]) / 2, 0
            z = float(ground(f, x, .26 * size, .26 * size).max()) - .004
        yield "RoofTop", (x, 0, z), (pitch, AHEAD), size
        yield "RoofBars", (x, 0, bars(f, x, z, size, size)), (pitch, AHEAD), size
        frame = max((f.top(a, 0) or 0, a) for a in np.arange(car.screen[1] - .06, car.screen[1] + .12, .01))
        foot = max((f.top(a, .36) or 0, a) for a in np.arange(car.screen[1] - .14, car.screen[1] + .12, .01))
        yield "RoofFront", ((frame[1] + foot[1]) / 2, 0, min(frame[0], foot[0] + .02)), (0, AHEAD), (.84, .9, .9)
        x = (car.back[1] + s.rear) / 2
        yield "RoofRear", (x, 0, float(s.height(x))), (math.degrees(math.atan(slope(s, x))), AHEAD), 1
        return
    front, rear = car.screen[1] - .06, car.back[0] + (.30 if tail_is_on_roof(car) else .06)      # leave room for a spoiler
    long = front - rear
    size = min(max((long + .30) / .95, .62), 1)
    best = None
    for share in (.5, .42, .58, .34, .66, .26, .74, .82):
        x = front - share * long
        high = ground(f, x, min(.30 * size, long / 2), .30 * size)
        cost = high.max() + .12 * abs(share - .5) + .4 * max(high.max() - np.median(high) - .03, 0)
        if best is None or cost < best[0] - .01:
            best = cost, x, high
    _, x, high = best
    if "cage" in car.extras:                          # stands on its front hoop
        x = car.screen[1] - .04
        high = ground(f, x, .05, .3)
    bare = float(s.height(x))
    ahead = car.screen[1] - .08 - .33 * size          # long loads make room for a spoiler behind them
    if high.max() - bare < .03 and "cage" not in car.extras:
        wide = min(spread(f, x, bare, .05) / .46, 1.08)
        wide, pitch = max(min(wide, 1), .6), .8 * math.degrees(math.atan(slope(s, x)))
        yield "RoofTop", (x, 0, bare - .002), (pitch, AHEAD), (wide, size, size)
        if tail_is_on_roof(car) and ahead > x:
            x, bare = ahead, float(s.height(ahead))
            pitch = .8 * math.degrees(math.atan(slope(s, x)))
        yield "RoofBars", (x, 0, bars(f, x, bare, wide, size)), (pitch, AHEAD), (wide, size, size)
    else:
        for name in ("RoofTop", "RoofBars"):
            yield name, (x, 0, float(high.max()) - .004), (0, AHEAD), size
    for x in np.arange(front - .03, rear, -.06):      # the first free line across the roof
        line = ground(f, x, .04, .46)
        if line.max() - float(s.height(x)) < .02 or "cage" in car.extras:
            break
    else:
        x = front - .03
    z = max(float(s.height(x)), f.top(x, 0) or 0)
    wide = min(spread(f, x, z, .045) / .47, 1.1)
    yield "RoofFront", (x, 0, z - .002), (0, AHEAD), (max(wide, .6), 1, 1)
    x = rear + (.17 if tail_is_on_roof(car) else .14) if "cage" not in car.extras else car.back[0]
    z = f.top(x, 0) or float(s.height(x))
    yield "RoofRear", (x, 0, z - .002), (math.degrees(math.atan(slope(s, x, .08))), AHEAD), 1


def tail_is_on_roof(car):
    return (car.hatch or car.bed) and not car.open


def tail(car, s, f):
    """On the boot; where there is none, on the roof's rear edge."""
    on_roof = tail_is_on_roof(car)
    if on_roof:
        x = car.back[0] + (.10 if "rack" in car.extras else .13)
        z, fall = float(s.height(x)), slope(s, x, .08)
        pitch = .8 * math.degrees(math.atan(fall))
    else:
        x = s.rear + .21
        while slope(s, x) < -.3 and x < car.back[1] - .15:                     # up to where a short boot is flat
            x += .03
        z, fall = float(s.height(x)), float(s.height(x - .09) - s.height(x + .12)) / .21
        pitch = max(.75 * math.degrees(math.atan(fall)), -14)                  # no wing looks down into the road
    high = np.median([f.top(x + a, b) or 0 for a in (-.04, 0, .04) for b in (-.25, 0, .25)])
    if high > z + .03:                                # a wing or a rack is there already: the new one stands on it
        z, pitch = float(ground(f, x, .06, .5).max() if on_roof else high), 0
    wide = spread(f, x, max(float(s.height(x)), 0), .06 if on_roof else .09) / .72
    return "Spoilers", (x, 0, z - .004), (pitch, AHEAD), (min(max(wide, .50), 1.2), 1, 1)
