"""Writes what the game knows of each car, from the entries in models.py: assets/templates/car<id>.xml, what the tuning
garage sells to each tier, cars/tier_<tier>.xml, and the catalogue, CarsInfo.xml.

A car's origin lies in its middle, ORIGIN above the road; in the game x runs to the right, y up, z forward.
"""
import os
from xml.sax.saxutils import quoteattr

import numpy as np
from cabin import style
from decals import STICKERS
from models import MODELS, TOW_TRUCK, colour
from mounts import mounts
from parts import ENGINES, RANGE, SHARES, WHEELS, price
from prints import PRINTS
from wheels import SIZE, WIDE, design

ORIGIN = .5
DIAL_ENDS = {                                         # km/h and revs at the last marks of interiors.py
    "fifties": (140, None), "seventies": (200, 8000), "eighties": (220, 7000), "nineties": (240, 8000),
    "modern": (240, 8000), "racing": (400, 10000),
}
ENGINES_HEARD = {                                     # where a car's papers would choose another voice: art/sounds/engines.py
    "twin": (1, 15, 18), "small": (7, 13, 19), "old": (0, 2, 3, 6, 10, 12, 22, 27, 30, 42, 77),
    "family": (5, 11, 17, 26, 45, 78, 95, 101), "diesel": (4, 8, 21, 23, 33, 38, 46, 68, 89),
    "boxer": (32, 47, 49, 63, 69, 72, 79), "six": (14, 16, 24, 34, 35, 50, 56, 58, 65, 70, 73, 76, 82, 85, 94),
    "eight": (9, 20, 25, 28, 29, 31, 37, 39, 48, 51, 54, 61, 62, 66, 67, 71, 74, 75, 81, 83, 84, 88, 91, 93, 96, 97, 99, 102),
    "super": (36, 43, 44, 52, 53, 55, 60, 86, 87, 90, 98, 100)}
HORNS_HEARD = {                                       # all others have an ordinary one
    "horn-small": (1, 2, 10, 15, 18, 32, 40, 49, 59, 80), "horn-big": (4, 21, 38, 46, 67, 69, 79, 89)}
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


def element(kind, **attributes):
    return "<" + kind + "".join(" %s=%s" % (key, quoteattr(text(value))) for key, value in attributes.items()) + "/>"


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


def holding(head, *inner):
    """An element with others in it."""
    return head[:-2] + ">" + "".join(inner) + "</" + head[1:].split()[0] + ">"


def change(path, at, turn=(0, 0), scale=1, *inner):
    """What differs from base.xml at one of its objects."""
    attributes = {"path": path, "position": place(at)}
    if any(turn):
        attributes["rotation"] = (*turn, 0)
    if scale != 1:
        attributes["scale"] = scale if isinstance(scale, tuple) else (scale,) * 3
    head = element("change", **attributes)
    return holding(head, *inner) if inner else head


def shelf(model):
    """The wheels that a car can roll on, its own first."""
    own = design(model.car)
    picture = 100 + sorted({design(other.car) for other in [*MODELS, TOW_TRUCK]}).index(own)
    for number, (name, coins, mesh, rim) in enumerate([("Its Own", 0, "cars/wheels:" + own, "CarRim"), *WHEELS]):
        yield element("wheelsCollection", WheelMesh=mesh, MaterialReplace1=rim, MaterialReplace2="CarTyre",
                      WheelId=number or picture, Name=name, Price=price(coins, model.tier))


def components(name, model, surface):
    """What stands on the car itself."""
    car, drive = model.car, model.drive
    yield element("CarFigures", mass=drive.mass, power=drive.power, torque=drive.torque, gears=drive.gears,
                  drivenWheels=drive.driven.title(), topSpeed=drive.top_speed, secondsToHundred=drive.to_100,
                  brakingDistance=drive.braking)
    yield holding(
        element("CarCustomization", CarId=int(name[3:]) if name.startswith("car") else 0, CarBodyColor="Model/Body",
                CarWindowsColor="Model/Glass"), *shelf(model))
    yield element("Tint", color=colour(model.paint))
    for middle, long, wide, high in colliders(car, surface):                    # the lower body first
        yield element("BoxCollider", center=place(middle), size=(wide, high, long))
    high = max(car.roof) - car.sill                   # whoever stands beside it can use it
    yield element("BoxCollider", isTrigger="true", center=place((0, 0, car.sill + high / 2)),
                  size=(car.width + .3, high + .2, surface.front - surface.rear + .3))


def objects(name, model, shell):
    car, s = model.car, shell.surface
    yield element("object", name="Model", template="cars/" + name, position=(0, -ORIGIN, 0))
    yield holding(element("change", path="Shade"), element("GroundPatch", size=(car.width + .5, s.front - s.rear + .8)))
    wheel = holding(element("change", path="wheel", scale=(car.wheel / SIZE, car.wheel / SIZE, car.tyre / WIDE)),
                    element("MeshRenderer", mesh="cars/wheels:" + design(car), detailOf="../../Model/Body"))
    for hub, middle in hubs(car, s):
        yield change(hub, middle, (0, 0), 1, wheel)
    for mount in mounts(shell, name):
        yield change(*mount)
    for small in ("FrontPlate/Board", "RearPlate/Board", "Steering/FromOutside/wheel"):
        body = "../" * (small.count("/") + 1) + "Model/Body"
        yield holding(element("change", path=small), element("MeshRenderer", detailOf=body))
    speed, revs = DIAL_ENDS[style(car)]
    needles = dict(speed="SpeedNeedle", mostSpeed=speed) | (dict(revs="RevNeedle", mostRevs=revs) if revs else {})
    dashboard = holding(element("object", name="Dashboard", template="cars/cabin_" + style(car)),
                        element("CabinDials", wheel="SteeringWheel", **needles),
                        element("change", path="Beam", scale=(s.half - .13, 1, 1)))
    yield holding(element("change", path="Steering/Cabin"), dashboard)


def sound(name):
    """What its engine and its horn sound like."""
    heard = {attribute: voice for attribute, voices in (("engine", ENGINES_HEARD), ("horn", HORNS_HEARD))
             for voice, cars in voices.items() if name in ["car%d" % car for car in cars]}
    if heard:
        yield holding(element("change", path="EngineSound"), element("CarSound", **heard))


def write_template(name, model, shell):
    lines = [element("object", name=name, template="cars/tier_" + model.tier.lower())[:-2] + ">"]
    lines += [*components(name, model, shell.surface), *objects(name, model, shell), *sound(name)]
    with open(os.path.join(ASSETS, "templates", name + ".xml"), "w") as file:
        file.write("<!-- Made by art/cars. -->\n" + "\n  ".join(lines) + "\n</object>\n")


KINDS = {                                             # of the range: the car's price list, and what its parts hang on
    "Hoods/Hood": ("hoodsCollection", "HoodsTarget"), "FrontLips/Lip": ("frontLipsCollection", "FrontLipsTarget"),
    "SideSkirts/sideskirt": ("sideSkirtsCollection", "SideSkirtsTarget"),
    "RoofTop/rooftop": ("roofTopsCollection", "RoofTopsTarget"),
    "TowingHooks/TowingHook": ("towingHooksCollection", "TowingHooksTarget"),
    "Spoilers/spoiler": ("spoilerCollection", "Spoilers")}


def write_tiers():
    """Cars of a tier share their price lists; those of their wheels begin with the car's own."""
    for tier in SHARES:
        lines = []
        for kind, row in RANGE.items():
            prices, mounts = KINDS[kind]
            hung = ["Spoilers/%d" % k for k in range(len(row))] if mounts == "Spoilers" else [piece.mount for piece in row]
            lines += ["".join("<%s>%s</%s>" % (mounts, path, mounts) for path in hung), "".join(
                element(prices, Name=piece.name, Price=price(piece.price, tier), **(
                    dict(SpoilerImage="TuningParts/SpoilersImgs/spoiler%d" % k) if mounts == "Spoilers" else {}))
                for k, piece in enumerate(row))]
        for prices, row in (("printsCollection", PRINTS), ("stickersCollection", STICKERS), ("engineCollection", ENGINES)):
            lines.append("".join(element(prices, Name=entry[0], Price=price(entry[1], tier)) for entry in row))
        spoilers = [element("object", name=str(k), template="TuningParts/Spoilers/spoiler%d" % k, active="false")
                    for k in range(len(RANGE["Spoilers/spoiler"]))]
        with open(os.path.join(ASSETS, "templates", "cars", "tier_%s.xml" % tier.lower()), "w") as file:
            file.write("<!-- Made by art/cars: what the tuning garage sells to cars of tier %s. -->\n"
                       '<object name="Car" template="cars/base">\n  <CarCustomization>\n    %s\n  </CarCustomization>\n'
                       '  <change path="Spoilers">%s</change>\n</object>\n' % (tier, "\n    ".join(lines), "".join(spoilers)))


def write_catalogue(models):
    rows = [element("carinfo", CarName=model.car.name, CarPrice=model.price, TorqueNm=model.drive.torque,
                    HorsePower=round(model.drive.power * 1.36), Propulsion={"front": "FWD", "rear": "RWD",
                                                                            "all": "AWD"}[model.drive.driven],
                    carImage=number, isNew="true" if model.year >= 2025 else "false", carTier=model.tier, Year=model.year,
                    GemBonus="FEDCBA".index(model.tier) + 1) for number, model in enumerate(models)]
    with open(os.path.join(ASSETS, "templates", "CarsInfo.xml"), "w") as file:
        file.write("<!-- Made by art/cars. -->\n<object name=\"CarsInfo\">\n  <CarsInfo>\n    "
                   + "\n    ".join(rows) + "\n  </CarsInfo>\n</object>\n")
