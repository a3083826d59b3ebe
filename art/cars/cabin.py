"""What one sees through the windows."""
import math

import numpy as np
from kit import Matrix, Shape


def lining(shell, trim):
    """The inner side of the metal round the windows."""
    car, s = shell.car, shell.surface

    def seen(corners):
        x, z = corners[:, 0], corners[:, 2]
        return bool(((z > s.shoulder(x) + .045) & (x > car.back[1] - .05) & (x < car.screen[0])).all())
    shell.metal.plain(trim, s, {"paint": "cabin"}, seen, inset=.025, flip=True)


def cabin(shell, trim):
    car, s = shell.car, shell.surface
    floor, belt, wide = car.sill + .12, car.shoulder[1], s.half - .12
    front, rear = car.screen[0] - .02, max(car.back[1] + .12, s.rear + .15)
    trim.box(((front + rear) / 2, 0, floor), (front - rear, wide * 2, .02), "cabin", skip="d")
    trim.box((front - .14, 0, belt - .12), (.46, wide * 2, .22), "cabin", .05, skip="d")

    shelf(shell, trim, shell.cowl + .045, front - .34, belt + .005, "trim")
    if not (car.bed or car.track):
        shelf(shell, trim, shell.deck - .065, max(car.back[1] + .40, rear + .15), car.shoulder[2] - .02, "cabin")

    xs = np.linspace(front - .05, rear, 4)            # the doors' inner sides
    high = s.shoulder(xs) + .03
    edge = np.minimum(s.from_side(xs, high)[:, 1] - .03, wide)
    for way in (1, -1):
        up = [trim.vertex((x, way * y, z), (0, -way, 0)) for x, y, z in zip(xs, edge, high)]
        low = [trim.vertex((x, way * y, floor), (0, -way, 0)) for x, y in zip(xs, edge)]
        for k in range(3):
            trim.facing([up[k], up[k + 1], low[k + 1], low[k]], "cabin")
    if car.track and "w" not in car.panes[1:]:        # a van's wall behind the seats
        x, z = car.seats[0] - .62, min(car.roof) - .12
        y = float(s.from_side(np.array([x]), np.array([z]))[0, 1]) - .06
        for way in (1, -1):
            wall = ((x, -wide, floor), (x, wide, floor), (x, y, z), (x, -y, z))
            trim.facing([trim.vertex(p, (way, 0, 0)) for p in wall], "cabin")

    seat(trim, car, car.seats[0], (.36, -.36), .48)
    for x in car.seats[1:]:
        seat(trim, car, x, (0,), 1.20)
    wheel = Matrix.Translation((front - .46, .36, belt + .01)) @ Matrix.Rotation(math.radians(-68), 4, "Y")
    trim.lathe([(.185, .012), (.185, -.012), (.160, 0), (.185, .012)], "trim", 12, wheel)
    for turn in (-90, 30, 150):
        spoke = Shape().box((.08, 0, 0), (.16, .03, .012), "trim")
        trim.add(spoke, wheel @ Matrix.Rotation(math.radians(turn), 4, "Z"))


def shelf(shell, trim, run, x, z, paint):
    """From the foot of a screen to a straight edge inside: the top of the dashboard, and the parcel shelf."""
    foot = shell.profile.lay(np.full(4, run), np.array((0, .4, .7, .93)))
    for way in (1, -1):
        ids = [(trim.vertex((a, way * b, c - .012), (0, 0, 1)), trim.vertex((x, way * b, z), (0, 0, 1))) for a, b, c in foot]
        for (a, b), (c, d) in zip(ids, ids[1:]):
            trim.facing([a, b, d, c], paint)


def seat(trim, car, x, sides, across):
    """A row of single seats, or one bench."""
    low, top = car.sill + .42, min(car.roof) - .15
    tall = top - low
    for y in sides:
        trim.box((x, y, low), (.52, across, .17), "seat", .05, skip="d")
        back = Shape().box((0, 0, tall / 2 - .07), (.14, across, tall - .14), "seat", .05, taper=(.8, .85), skip="d")
        trim.add(back, Matrix.Translation((x - .24, y, low)) @ Matrix.Rotation(math.radians(-12), 4, "Y"))
        for head in (y,) if across < 1 else (-.36, .36):
            trim.box((x - .24 - .21 * tall, head, top - .05), (.08, .24, .14), "seat", .03, skip="d")
