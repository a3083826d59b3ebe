"""What a car wears for rough ground: bars, a cage, steps, a snorkel, a spare wheel."""
import math

import numpy as np
from kit import Matrix, Shape
from outside import painted
from wheels import far_wheel, turned


def bull_bar(shell, trim, paint):
    car, x = shell.car, shell.surface.front + .06
    low, high, y = car.sill + .08, car.lamp.z - .02, car.lamp.y - car.lamp.wide - .05
    loop = [(x - .10, y, low), (x, y, low + .10), (x, y, high), (x, y - .08, high + .08)]
    thick = shell.fine(7, 3)
    trim.tube(loop + [(a, -b, c) for a, b, c in reversed(loop)], .026, "trim", thick)
    trim.tube([(x, y, (low + high) / 2), (x, -y, (low + high) / 2)], .020, "trim", thick)


def cage(shell, trim, paint):
    """Tubes in place of a roof."""
    car, s, thick = shell.car, shell.surface, shell.fine(7, 3)
    low, high, front, rear = car.shoulder[1] - .03, car.roof[0] - .02, car.screen[1] - .04, car.back[0]
    foot = s.half - car.ledge - .05
    top = foot - car.tumble * (high - low)
    for x, x0 in ((front, car.screen[0] - .05), (rear, rear - .10)):
        half = [(x0, foot, low), (x, top, high), (x, top - .07, high + .05)]
        trim.tube(half + [(a, -b, c) for a, b, c in reversed(half)], .027, "trim", thick)
    for way in (1, -1):
        trim.tube([(front, way * (top - .06), high + .045), (rear, way * (top - .06), high + .045),
                   (s.rear + .25, way * (foot - .12), low + .02)], .024, "trim", thick)


def boards(shell, trim, paint):
    """Steps between the wheels."""
    s = shell.surface
    front, rear = s.axles[0] - s.arch + .05, s.axles[1] + s.arch - .05
    for way in (1, -1):
        trim.box(((front + rear) / 2, way * (s.half - .045), shell.car.sill + .035), (front - rear, .17, .045), "trim", .015)


def snorkel(shell, trim, paint):
    car, s = shell.car, shell.surface
    foot = s.from_side(np.array([car.screen[0] + .18]), np.array([float(s.shoulder(car.screen[0])) - .08]))[0]
    y, x, z = foot[1] + .03, car.screen[1] + .06, car.roof[0] + .06
    top = y - .10 - car.tumble * .3
    trim.tube([(foot[0], y - .04, foot[2]), (foot[0], y, foot[2] + .08),
               (car.screen[0] + .02, y - .02, car.shoulder[1] + .10),
               (x, top, z - .1), (x, top, z + .05)], .035, "trim", 7)
    trim.box((x + .02, top, z + .08), (.12, .085, .10), "trim", .02)


def exhaust_stack(shell, trim, paint):
    x, z = shell.car.back[1] - .06, max(shell.car.roof)
    trim.tube([(x, .62, shell.car.sill), (x, .62, z + .12), (x - .08, .62, z + .20)], .04, "chrome", 8)


def spare_place(shell):
    """Where the spare wheel hangs: above the plate, its face to the rear."""
    car = shell.car
    z = car.plate[1] + .09 + car.wheel
    x = float(shell.surface.from_end(np.array([0.0]), np.array([z]), -1)[0, 0])
    return Matrix.Translation((x - car.tyre / 2 - .005, 0, z)) @ Matrix.Rotation(math.pi, 4, "Z")


def spare(shell, trim, paint):
    """A spare wheel under a cover in the car's colour."""
    car, place = shell.car, spare_place(shell)
    if shell.detail < 2:
        trim.add(far_wheel(car, 8, well=False), place, {"steel": "CarPaint", "rim": "CarPaint"})
        return
    trim.add(far_wheel(car, 18, well=False), place, {"rim": "tyre", "steel": "tyre"})
    r, w, cover = car.wheel * .80, car.tyre / 2 + .004, Shape()
    turned(cover, [(0, w + .020), (r * .72, w + .016), (r * .95, w + .006), (r, w - .012)], "CarPaint")
    painted(paint, Shape().add(cover, place), "rear")
