"""Writes what the game knows of each car: assets/templates/car<id>.xml, from the entries in models.py.

A car's origin lies in its middle, ORIGIN above the road; in the game x runs to the right, y up, z forward.
"""
import os
from xml.sax.saxutils import quoteattr

import numpy as np
from models import MODELS
from surface import Surface

ORIGIN = .5
ASSETS = os.path.join(os.path.dirname(os.path.realpath(__file__)), "..", "..", "assets")


def text(value):
    if isinstance(value, str):
        return value
    if isinstance(value, (tuple, list)):
        return " ".join(map(text, value))
    short = ("%.3f" % value).rstrip("0").rstrip(".")
    return "0" if short in ("-0", "") else short


def place(p):
    """A point of the car's own frame in the game's."""
    x, y, z = p
    return -y, z - ORIGIN, x


def element(kind, end="/>", **attributes):
    return "<" + kind + "".join(" %s=%s" % (key, quoteattr(text(value))) for key, value in attributes.items()) + end


def track(car, surface):
    """How far the middle of each axle's wheels stands from the car's: tyres are flush with the arches."""
    arches = surface.from_side(np.array(surface.axles), np.full(2, car.wheel + surface.arch))
    return arches[:, 1] - .012 - car.tyre / 2


def hubs(car, surface):
    for name, axle, way in (("WheelFL", 0, 1), ("WheelFR", 0, -1), ("WheelRL", 1, 1), ("WheelRR", 1, -1)):
        yield name, (surface.axles[axle], way * track(car, surface)[axle], car.wheel)


def colliders(car, surface):
    """The lower body and the cabin as boxes: (middle, length, width, height)."""
    top, low = max(car.shoulder[1:3]), car.sill + .02
    yield ((surface.front + surface.rear) / 2, 0, (low + top) / 2), surface.front - surface.rear, car.width, top - low
    front, rear = sum(car.screen) / 2, sum(car.back) / 2
    if not car.open:
        wide = car.width - 2 * (car.ledge + car.tumble * (max(car.roof) - top) / 2)
        yield ((front + rear) / 2, 0, (top + max(car.roof)) / 2), front - rear, wide, max(car.roof) - top


def template(number, model):
    car, drive = model.car, model.drive
    surface = Surface(car)
    inner = [element("CarFigures", mass=drive.mass, power=drive.power, torque=drive.torque, gears=drive.gears,
                     drivenWheels=drive.driven.title(), topSpeed=drive.top_speed, secondsToHundred=drive.to_100,
                     brakingDistance=drive.braking)]
    for middle, long, wide, high in colliders(car, surface):
        inner.append(element("BoxCollider", center=place(middle), size=(wide, high, long)))
    for name, middle in hubs(car, surface):
        inner.append(element("change", path=name, position=place(middle)))
    head = element("object", ">", name="car%d" % number, template="cars/base")
    return "\n  ".join([head] + inner) + "\n</object>\n"


def main():
    for number, model in enumerate(MODELS):
        with open(os.path.join(ASSETS, "templates", "car%d.xml" % number), "w") as file:
            file.write(template(number, model))


if __name__ == "__main__":
    main()
