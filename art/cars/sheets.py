"""Contact sheets of tuned cars, drawn by the game itself: what floats, sinks in or looks cheap shows here.

    /usr/bin/python3 art/cars/sheets.py FOLDER              all cars from front and rear, each with another set of parts
    /usr/bin/python3 art/cars/sheets.py FOLDER 3            the same with the sets moved on by three
    /usr/bin/python3 art/cars/sheets.py FOLDER hoods        the pieces of a kind from near, one on each car
    /usr/bin/python3 art/cars/sheets.py FOLDER hoods 12 30  all of them on these cars
"""
import os
import re
import sys
from concurrent.futures import ThreadPoolExecutor

from PIL import Image, ImageDraw
from shots import ASSETS, take

TEMPLATES = os.path.join(ASSETS, "templates")
KEYS = {"hoods": "CarHoods_", "frontLips": "CarFrontLips_", "sideSkirts": "CarSideSkirts_", "roofTops": "CarRoofTops_",
        "towingHooks": "CarTowingHooks_", "spoiler": "CarSpoiler_", "wheels": "CarWheelsCurrent_",
        "stickers": "CarStickersCurrent_", "prints": "CarPrintsCurrent_"}
CARS = sorted(int(name[3:-4]) for name in os.listdir(TEMPLATES) if re.fullmatch(r"car\d+\.xml", name))
PACES = dict(zip(KEYS, (1, 5, 1, 2, 3, 3, 4, 5, 3)))   # so that neighbours wear other pieces


def counts():
    """How many pieces of each kind there are."""
    text = "".join(open(os.path.join(TEMPLATES, name)).read() for name in ("car0.xml", "cars/tier_f.xml"))
    return {kind: len(re.findall("<%sCollection " % kind, text)) for kind in KEYS}


def size_of(car):
    """How wide it is, where it ends in front and behind, and how high."""
    with open(os.path.join(TEMPLATES, "car%d.xml" % car)) as file:
        boxes = [[[float(v) for v in part.split()] for part in box]
                 for box in re.findall(r'<BoxCollider center="([^"]+)" size="([^"]+)"', file.read())]
    (_, _, z), (wide, _, long) = boxes[0]
    return wide, z + long / 2, z - long / 2, max(at[1] + size[1] / 2 for at, size in boxes) + .5


def near(kind, car):
    """Where one looks from, and to, at a car that stands at the origin and looks along z."""
    wide, front, rear, high = size_of(car)
    return {
        "hoods": ((1.95, high + .62, front + 1.75), (.10, high * .50, front - .85)),
        "frontLips": ((1.75, .85, front + 2.3), (.14, .27, front - .2)),
        "sideSkirts": ((wide / 2 + 3.7, 1.15, 1.7), (wide / 2 - .2, .38, -.05)),
        "roofTops": ((2.85, high + .80, front + 1.5), (0, high * .87, .05)),
        "towingHooks": ((1.05, .55, front + 1.05), (.34, .24, front - .1)),
        "spoiler": ((2.15, high + .45, rear - 2.45), (.05, high * .66, rear + .55)),
        "wheels": ((wide / 2 + 2.6, .75, front - .15), (wide / 2 - .2, .27, front - .95)),
        "stickers": ((wide / 2 + 2.5, 1.05, .95), (wide / 2 - .2, .55, .22)),
        "prints": ((3.5, 1.7, front + 2.5), (0, high * .36, .05))}[kind]


def draw(name, cars, size, eye, to, angle):
    """One picture of (car, x, degrees, parts)."""
    keys, lines = {}, []
    for number, (car, x, turn, parts) in enumerate(cars):
        owned = "car%d_%d" % (car, number + 1)
        keys |= {KEYS[kind] + owned: part for kind, part in parts.items()}
        lines.append('<object name="%s" template="car%d" position="%g 0.52 0" rotation="0 %g 0"><CarCustomization CarPrefId="%s"/></object>'
                     % (owned, car, x, turn, owned))
    text = ('<scene><object name="Studio" template="studio"><change path="Camera"><Camera fieldOfView="%g"/></change></object>'
            '<object name="Floor" position="0 -0.5 0"><BoxCollider size="200 1 200"/></object>%s</scene>' % (angle, "".join(lines)))
    picture = take("scenes", "sheet_" + name, text, size, keys, "--seconds", "0.4",
                   "--from", "%g %g %g" % eye, "--to", "%g %g %g" % to).convert("RGB")
    ImageDraw.Draw(picture).text((6, 4), name, "black")
    return picture


def whole(car, parts):
    high = size_of(car)[3]
    return draw(str(car), [(car, -2.25, 148, parts), (car, 2.25, 328, parts)], (780, 250),
                (0, 2 + high, -14), (0, high * .62, 0), 5 + 5.2 * high)


def close(kind, car, part):
    """The sun stands behind the one who looks."""
    (x, y, z), (a, b, c) = near(kind, car)
    return draw("%d_%s_%d" % (car, kind, part), [(car, 0, 180, {kind: part})], (390, 250), (-x, y, -z), (-a, b, -c), 30)


def main(folder, *words):
    os.makedirs(folder, exist_ok=True)
    many, numbers = counts(), [int(word) for word in words if word.isdigit()]
    kinds = [word for word in words if word in KEYS]

    def worn(kind, car, step=0):
        return (car * PACES[kind] + car // many[kind] + step) % many[kind]
    if kinds:
        jobs = [(close, kind, car, part) for kind in kinds for car in numbers or CARS
                for part in (range(many[kind]) if numbers else [worn(kind, car)])]
    else:
        jobs = [(whole, car, {kind: worn(kind, car, sum(numbers)) for kind in KEYS if kind != "prints"}) for car in CARS]
    with ThreadPoolExecutor(3) as pool:
        pictures = list(pool.map(lambda job: job[0](*job[1:]), jobs))
    wide, high = pictures[0].size
    columns = 2340 // wide
    for first in range(0, len(pictures), 8 * columns):
        shown = pictures[first:first + 8 * columns]
        sheet = Image.new("RGB", (columns * wide, high * -(-len(shown) // columns)))
        for k, picture in enumerate(shown):
            sheet.paste(picture, (k % columns * wide, k // columns * high))
        sheet.save(os.path.join(folder, "%s%d.png" % ("".join(kinds), first)))


if __name__ == "__main__":
    main(*sys.argv[1:])
