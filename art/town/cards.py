"""Pictures of all places for the map's cards, taken in the game on one afternoon: assets/textures/CarTierIco*/...Img.png.

    /usr/bin/python3 art/town/cards.py             needs the Debian package python3-pil, and a built game
    /usr/bin/python3 art/town/cards.py Home Race   only these
"""
import os
import random
import subprocess
import sys
import tempfile
from concurrent.futures import ThreadPoolExecutor

from heights import PLAN, Heights
from PIL import Image, ImageEnhance

ROOT = os.path.normpath(os.path.join(os.path.dirname(os.path.realpath(__file__)), "..", ".."))
SCENE = os.path.join(ROOT, "assets", "scenes", "PostcardTown.xml")
TEXTURES = os.path.join(ROOT, "assets", "textures")
SIZE, PART = (480, 270), .66                          # of the picture, the part in the middle that is kept

# For each card: its names in the first and in the second economy, from where to where one looks.
CARDS = [("Dealership", "Dealership", (-66, 12.9, 160), (-85, 11.9, 180)), ("Home", "Home", (-205.5, 12.6, 87), (-229, 13.1, 92)),
         ("GasStation", "GasStation", (29, 12.2, 25), (46, 12.9, 38)), ("Neighbourhood", "Neighbourhood", (102, 12, -73.5), (117, 13, -90)),
         ("CarWash", "CarWash", (33, 12, 72), (42, 12.6, 84)), ("CarRepair", "CarRepair", (103, 12.4, 141), (97, 13.2, 118)),
         ("CarTuning", "CarTuning", (-150, 12.2, 167), (-163, 13.1, 186)), ("CarMarket", "MainMarket", (208, 12.6, 255), (214, 14, 276)),
         ("SpeedTest", "SpeedTest", (405, 12, -137), (390, 14, -112)), ("Auction", "Auction", (325, 12.4, 160.5), (342, 15.4, 183)),
         ("CarPaint", "CarPaint", (-13, 12, 166), (-24, 12.9, 182)), ("Junkyard", "Scrapyard", (-217, 13, 191), (-243, 14, 203)),
         ("DragRacing", "Race", (-119, 12, 304), (-112, 13.6, 329)), (None, "AutoWash", (19, 12.6, 13.5), (38, 12.9, 7.5)),
         ("Drift", "Drift", (-58, 12, 312), (-42, 13.2, 330)), (None, "TownMarket", (510, 12.6, -14), (498, 13.8, -3)),
         (None, "DockyardMarket", (-414, 12.4, -344), (-411, 13.6, -318))]
# What he has at first: the same cards, with a 0 behind their names.
FIRST = [("Dealership", "Dealership", (-77, 12.3, 169), (-87, 12.6, 186)), ("Home", "Home", (-217.5, 12.2, 88), (-228.5, 12.4, 91.2))]
# Cars that stand there just then: model, x, z, yaw.
CARS = [(12, -92, 175, 180), (30, -82, 175, 180), (45, -79, 175, 180), (60, -95, 175, 180), (33, -98, 175, 180), (21, -76, 175, 180),
        (8, 42, 35, 270), (14, 103, 127, 20), (25, 42, 86, 180), (40, 46, 8, 90), (55, -21, 175, 150), (77, -158, 177, 130),
        (90, -119, 318, 10), (91, -111, 319, 350), (70, -46, 320, 30), (95, 394, -122, 330), (50, 336, 170, 210), (66, -219, 79, 90)]


def scene():
    """The town with cars for sale, and with buildings that one can look forward to."""
    pick, high = random.Random("cards"), Heights()
    cars = CARS + [(pick.randrange(103), x, z, yaw) for group in PLAN["sellers"] for _, x, yaw, z in group["slots"]]
    yield '<scene template="Town">'
    for path in ("Dealership/Dealership_level0", "House/House_level0", "Yard litter", "Guests of the markets",
                 "Tuning/Car/GarageSpot", "Auction/AuctionSpot"):                          # they shut the door before newcomers
        yield '<remove path="%s"/>' % path
    yield '<object name="Office" template="dealerships/Dealership_level2" position="-87 10.25 197" rotation="0 180 0"/>'
    yield '<object name="Villa" template="houses/House_level2" position="-228 10.25 90" rotation="0 90 0"/>'
    for model, x, z, yaw in cars:
        yield '<object name="Car" template="car%d" position="%g %.2f %g" rotation="0 %g 0"/>' % (model, x, high.at(x, z) + .55, z, yaw)
    yield "</scene>"


def draw(card, town="PostcardTown", ending=""):
    first, second, eye, goal = card
    with tempfile.TemporaryDirectory() as folder:
        path = os.path.join(folder, "card.png")
        subprocess.run([os.path.join(ROOT, "play"), "--shot", town, path, "--size", "1920x1080", "--quality", "2", "--hour", "15",
                        "--seconds", "1.5", "--from", "%g %g %g" % eye, "--to", "%g %g %g" % goal],
                       cwd=ROOT, check=True, stdout=subprocess.DEVNULL, stderr=subprocess.DEVNULL)
        whole = Image.open(path).convert("RGB")
    x, y = (round(side * (1 - PART) / 2) for side in whole.size)
    picture = whole.crop((x, y, whole.width - x, whole.height - y)).resize(SIZE, Image.Resampling.LANCZOS)
    picture = ImageEnhance.Contrast(ImageEnhance.Color(picture).enhance(1.15)).enhance(1.08)
    for kind, name in (("CarTierIco", first), ("CarTierIcoV2", second)):
        if name:
            os.makedirs(os.path.join(TEXTURES, kind), exist_ok=True)
            picture.quantize(256).save(os.path.join(TEXTURES, kind, name + "Img%s.png" % ending), optimize=True)


def main():
    chosen = [card for card in CARDS if not sys.argv[1:] or card[1] in sys.argv[1:]]
    with open(SCENE, "w", encoding="utf-8") as file:
        file.write("\n".join(scene()))
    try:
        with ThreadPoolExecutor(3) as pool:
            list(pool.map(draw, chosen))
            list(pool.map(lambda card: draw(card, "Town", "0"), [card for card in FIRST if not sys.argv[1:] or card[1] in sys.argv[1:]]))
    finally:
        os.remove(SCENE)


if __name__ == "__main__":
    main()
