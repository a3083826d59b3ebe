"""Places on a car where something stands, sits or is fitted: path, place, turn and scale.

Those for parts that are fitted later come from stands.py.
"""
import math

import numpy as np
from cabin import steering
from face import plate_place
from measure import Finished
from stands import stands

AHEAD, BEHIND, LEFT, RIGHT = 0, 180, -90, 90


def mounts(shell, name):
    """(path, (x, y, z), (pitch, yaw) in degrees, scale in the game's axes)."""
    car, s = shell.car, shell.surface
    def side(x, z, out=0.0):
        return s.from_side(np.array([x]), np.array([z]))[0] + (0, out, 0)

    def both(name, place, turn=AHEAD, other=None, scale=1):
        yield name + "L", place, (0, turn), scale
        yield name + "R", place * np.array((1, -1, 1)), (0, turn if other is None else other), scale

    yield from stands(car, s, Finished(name))

    seat = np.array((car.seats[0], .36, car.sill + .51))
    sinks, size = under_roof(car, seat[2])
    yield "Seats/Driver", seat - (0, 0, sinks), (0, AHEAD), size
    yield "Seats/Passenger", seat * (1, -1, 1), (0, AHEAD), 1
    yield "DriverEye", eye(shell), (0, AHEAD), 1
    yield "AvatarExitPos", (seat[0] + .1, s.half + .75, 0), (0, AHEAD), 1
    yield "Steering", steering(shell), (0, AHEAD), 1
    filler = max(s.axles[1] - car.wheel - .17, s.rear + .16)  # behind the wheel, or the nozzle would hang over it
    yield "RefuellingSpot", side(filler, float(s.shoulder(filler)) - .13), (90, RIGHT), 1

    lamp, tail = car.lamp, car.tail_lamp
    yield from both("Lights/Head", s.from_end(np.array([lamp.y]), np.array([lamp.z]), 1)[0])
    yield from both("Lights/Tail", s.from_end(np.array([tail.y]), np.array([tail.z]), -1)[0], BEHIND)
    yield "Exhaust", (s.rear + .07, -.44, car.sill - .015), (0, AHEAD), 1
    yield "Trailer", (s.rear - .08, 0, car.sill + .12), (0, BEHIND), 1

    yield "FrontPlate", np.array(plate_place(shell, 1)) + (.001, 0, 0), (0, BEHIND), 1
    yield "RearPlate", np.array(plate_place(shell, -1)) - (.001, 0, 0), (0, AHEAD), 1
    door = side((car.door + car.pillars[0][0]) / 2, car.sill + .42, .016)
    yield from both("Stickers/", door, RIGHT, LEFT)
    yield "PathArrow", (0, 0, max(car.roof) + .9), (0, AHEAD), 1
    board, lean = on_screen(shell)
    yield "PriceBoard", board, (lean, BEHIND), 1


def under_roof(car, seat):
    """How deep the driver sinks into his seat, and how big he is then, so that a low roof leaves room for his head."""
    high = .69
    room = high if car.open else min(car.roof) - .06 - seat
    sinks = min(max(high - room, 0), .12)
    return sinks, min((room + sinks) / high, 1)


def eye(shell):
    """Where the driver looks from: low enough for a flat roof, and clear of the windscreen."""
    car = shell.car
    return car.seats[0] - .06, .36, max(min(car.sill + 1.10, min(car.roof) - .16), car.shoulder[1] + .12)


def on_screen(shell):
    """A board that leans on the windscreen from outside, where the sun lights it, on the passenger's side."""
    car, half = shell.car, .12
    x0, x1 = car.screen
    z0, z1 = car.shoulder[1], car.roof[0]
    steep = math.atan2(z1 - z0, x0 - x1)
    up = np.array((-math.cos(steep), 0, math.sin(steep)))
    outward = np.array((math.sin(steep), 0, math.cos(steep)))
    middle = np.array((x0, -.24, z0)) + up * (half + .19) + outward * .01
    return middle, 90 - math.degrees(steep)
