"""What one sees through the windows, and from the seats."""
import math

import numpy as np
from kit import Matrix, Shape

# Dashboards by the year in which their time ends, and the paint of their padding.
STYLES = {"fifties": (1964, "cream"), "seventies": (1980, "leather"), "eighties": (1993, "cabin"),
          "nineties": (2010, "cabin"),
          "modern": (9999, "carpet"), "racing": (0, "seat dark")}
REACH = .45         # from the middle of the driver's seat forward to the steering wheel
FASCIA = .17        # and from there to the dashboard


def style(car):
    if car.year >= 1985 and car.wheel < .4 and len(car.seats) == 1 and max(car.roof) < 1.3:
        return "racing"
    return next(name for name, (end, _) in STYLES.items() if car.year < end)


def steering(shell):
    """Where the steering wheel's middle is: x, y, z. Short cabins bring it nearer."""
    car = shell.car
    return min(car.seats[0] + REACH, car.screen[0] - .12 - FASCIA), .36, car.shoulder[1] - .015


def lining(shell, trim):
    """The inner side of the metal round the windows."""
    car, s = shell.car, shell.surface

    def seen(corners):
        x, z = corners[:, 0], corners[:, 2]
        return bool(((z > s.shoulder(x) + .045) & (x > car.back[1] - .05) & (x < car.screen[0])).all())
    shell.metal.plain(trim, s, {"paint": "lining", "second": "lining"}, seen, inset=.025, flip=True)


def cabin(shell, trim):
    car, s = shell.car, shell.surface
    floor, belt, wide, pad = car.sill + .12, car.shoulder[1], s.half - .12, STYLES[style(car)][1]
    front, rear = car.screen[0] - .02, max(car.back[1] + .12, s.rear + .15)
    dash = steering(shell)[0] + FASCIA
    trim.polygon([(x, y, floor) for x, y in ((front + .3, wide), (front + .3, -wide), (rear, -wide), (rear, wide))],
                 "carpet", (0, 0, 1))
    wall(trim, front - .02, wide, floor, belt - .05, "carpet", -1)               # nobody sees the road past the pedals
    wall(trim, rear + .01, wide, floor, car.shoulder[2], "carpet", 1)
    trim.box(((front + dash) / 2, 0, belt - .13), (front - dash, wide * 2, .20), pad, skip="d")
    trim.box(((dash + rear) / 2 + .3, 0, floor + .04), (dash - rear - .6, .20, .08), "carpet", .03, skip="d")

    shelf(shell, trim, shell.cowl + .045, dash, belt - .005, pad)
    if not (car.bed or car.track):
        run = shell.roof[1] + .01 if car.open else shell.deck - car.apron + .005
        shelf(shell, trim, run, max(car.back[1] + .40, rear + .15), car.shoulder[2] - .02, "carpet")
    doors(shell, trim, floor, wide, (front - .02, rear))
    if car.track and "w" not in car.panes[1:]:        # a van's wall behind the seats
        x, z = car.seats[0] - .62, min(car.roof) - .12
        y = float(s.from_side(np.array([x]), np.array([z]))[0, 1]) - .06
        for way in (1, -1):
            corners = ((x, -wide, floor), (x, wide, floor), (x, y, z), (x, -y, z))
            trim.facing([trim.vertex(p, (way, 0, 0)) for p in corners], "lining")

    if not car.open:                                  # the mirror
        trim.box((car.screen[1] + .02, 0, car.roof[0] - .115), (.03, .21, .055), "trim", .012)
        trim.box((car.screen[1] + .004, 0, car.roof[0] - .115), (.004, .19, .042), "chrome")
    seat(trim, car, car.seats[0], (.36, -.36), .48)
    for x in car.seats[1:]:
        seat(trim, car, x, (0,), 1.20)


def wall(trim, x, wide, low, high, paint, way):
    trim.polygon([(x, -wide, low), (x, wide, low), (x, wide, high), (x, -wide, high)], paint, (way, 0, 0))


def doors(shell, trim, floor, wide, ends):
    """The doors' inner sides: cloth above, carpet below, and a rest for the arm."""
    s = shell.surface
    xs = np.linspace(*ends, 8)
    high = s.shoulder(xs) + .03
    edge = np.minimum(s.from_side(xs, high - .08)[:, 1] - .05, wide)
    glass, rest = np.maximum(s.from_side(xs, high + .02)[:, 1] - .010, edge), shell.car.shoulder[1] - .24
    left = [covered(s, np.stack([xs, y, z], 1)) for y, z in ((glass, high + .02), (edge, high))]
    left += [np.stack([xs, left[1][:, 1], 0 * xs + z], 1) for z in (rest, floor)]
    for way in (1, -1):
        rows = [row * (1, way, 1) for row in left]
        for upper, lower, paint, up in zip(rows, rows[1:], ("trim", shell.car.cloth, "carpet"), (1, 0, 0)):
            a, b = ([trim.vertex(p, (0, -way * (1 - up), up)) for p in row] for row in (upper, lower))
            for k in range(len(xs) - 1):
                trim.facing([a[k], a[k + 1], b[k + 1], b[k]], paint)
        y = float(np.interp(-shell.car.seats[0], -xs, edge))
        trim.box((shell.car.seats[0] + .12, way * (y - .025), rest + .015), (.46, .07, .05), "trim", .015)


def covered(surface, points):
    """Moved inward and down until all of them lie behind the metal or the glass."""
    points = np.array(points)
    for _ in range(16):
        points[surface.value(points) > -.014] -= (0, .010, .008)
    return points


def shelf(shell, trim, run, x, z, paint):
    """From the foot of a screen to a straight edge inside: the top of the dashboard, and the parcel shelf."""
    foot = shell.profile.lay(np.full(4, run), np.array((0, .4, .7, .93)))
    for way in (1, -1):
        ids = [(trim.vertex((a, way * b, c - .012), (0, 0, 1)), trim.vertex((x, way * b, z), (0, 0, 1))) for a, b, c in foot]
        for (a, b), (c, d) in zip(ids, ids[1:]):
            trim.facing([a, b, d, c], paint)


def seat(trim, car, x, sides, across):
    """A row of single seats, or one bench; headrests came in the seventies."""
    headrests = car.year >= 1974
    low = car.sill + .42
    top = car.shoulder[1] + (.20 if car.open else 0) if not headrests or car.open else min(car.roof) - .15
    top = max(top, car.shoulder[1] + .06)
    tall = top - low - (0 if headrests else -.07)
    for y in sides:
        trim.box((x, y, low), (.52, across, .17), car.cloth, .05, skip="d")
        back = Shape().box((0, 0, tall / 2 - .07), (.14, across, tall - .14), car.cloth, .05, taper=(.8, .85), skip="d")
        trim.add(back, Matrix.Translation((x - .24, y, low)) @ Matrix.Rotation(math.radians(-12), 4, "Y"))
        for head in ((y,) if across < 1 else (-.36, .36)) if headrests else ():
            small = .03 * (across > 1)
            trim.box((x - .24 - .21 * tall, head, top - .05 - small), (.08, .24 - small, .14 - small), car.cloth, .03,
                     skip="d")


def far_hollow(shell, shape):
    """A dark hollow in place of an open cabin."""
    s, p = shell.surface, shell.profile
    xs = np.linspace(*(line[0][0] for line in (p.at(shell.roof[:1])[1], p.at(shell.roof[1:])[1])), 4)
    zs = shell.belt(xs) - .05
    ys = s.from_side(xs, zs)[:, 1] - .03
    left, right = ([shape.vertex((x, way * y, z), (0, 0, 1)) for x, y, z in zip(xs, ys, zs)] for way in (1, -1))
    for k in range(3):
        shape.facing([left[k], left[k + 1], right[k + 1], right[k]], "cabin")
