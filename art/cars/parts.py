"""The whole range of the tuning garage: what it is called, what it costs, how it is made, and where it hangs.

    blender -b -P art/cars/parts.py            writes all models below assets/models
    blender -b -P art/cars/parts.py -- Hood3   one of them

A new piece is a function and a line at the end of its list. Then come rows.py for its picture and fit.py, which
hangs it on all cars and says where it floats.
"""
import math
import os
import sys
from typing import NamedTuple

HERE = os.path.dirname(os.path.realpath(__file__))
sys.path[:0] = [HERE, os.path.dirname(HERE)]
import bonnets as b  # noqa: E402
import kit  # noqa: E402
import roofs as r  # noqa: E402


class Piece(NamedTuple):
    name: str
    price: int                                        # in coins, before SHARES
    make: object
    mount: str                                        # of stands.py


# Numbers are places in the lists, and saves keep them. A car's value counts spoilers, wheels and stickers as if they were
# the second of their list, so nothing may cost less than that one.
RANGE = {
    "Hoods/Hood": [
        Piece("Letterbox", 1500, b.letterbox, "Hood"), Piece("Gills", 1800, b.gills, "Hood"),
        Piece("Big Idea", 2400, b.big_idea, "Hood"), Piece("Braces", 900, b.braces, "Belts"),
        Piece("Breakfast Blower", 6800, b.blower, "Hood"), Piece("Brass Hen", 1200, b.brass_hen, "HoodTip"),
        Piece("Sunday Grill", 3200, b.sunday_grill, "Hood")],
    "FrontLips/Lip": [
        Piece("Chin", 900, b.chin, "FrontLip"), Piece("Fangs", 1600, b.fangs, "FrontLip"),
        Piece("Tea Tray", 2200, b.tea_tray, "FrontLip"), Piece("Two Owls", 700, b.owls, "FrontLip"),
        Piece("Trolley Catcher", 1900, b.trolley_catcher, "FrontLip"),
        Piece("Mayor's Moustache", 500, b.moustache, "Moustache")],
    "SideSkirts/sideskirt": [
        Piece("Clean Sill", 1100, b.clean_sill, "SideSkirts"), Piece("Red Line", 1900, b.red_line, "SideSkirts"),
        Piece("Doorstep", 1300, b.doorstep, "SideSkirts"), Piece("Organ Pipes", 2900, b.organ_pipes, "SideSkirts"),
        Piece("Garden Fence", 800, b.garden_fence, "SideSkirts"), Piece("Fairground", 2100, b.fairground, "SideSkirts")],
    "RoofTop/rooftop": [
        Piece("Light Bar", 1300, r.light_bar, "RoofFront"), Piece("Periscope", 1100, r.periscope, "RoofTop"),
        Piece("Holiday Box", 900, r.holiday_box, "RoofBars"), Piece("Shark", 400, r.shark, "RoofRear"),
        Piece("Lazy Canoe", 1800, r.canoe, "RoofBars"), Piece("Way Home", 1500, r.bicycle, "RoofBars"),
        Piece("Wind-Up Key", 2600, r.wind_up_key, "RoofTop"), Piece("Captain Duck", 2200, r.captain_duck, "RoofTop"),
        Piece("Stork's Nest", 3400, r.storks_nest, "RoofTop")],
    "TowingHooks/TowingHook": [
        Piece("Red Ring", 300, r.red_ring, "TowingHook"), Piece("Red Strap", 200, r.strap, "TowingHook"),
        Piece("Cow Bell", 450, r.cow_bell, "TowingHook"), Piece("Harbour Anchor", 600, r.anchor, "TowingHook"),
        Piece("Catch of the Day", 350, r.catch_of_the_day, "TowingHook")],
    "Spoilers/spoiler": [
        Piece("Harbour Wing", 2200, r.wing, "Spoilers"), Piece("Ducktail", 700, r.ducktail, "Spoilers"),
        Piece("Swan", 4800, r.swan, "Spoilers"), Piece("Biplane", 3600, r.biplane, "Spoilers"),
        Piece("Weekend Case", 1400, r.weekend_case, "Spoilers"), Piece("Ironing Board", 700, r.ironing_board, "Spoilers"),
        Piece("Park Bench", 1700, r.park_bench, "Spoilers")],
}


class Wheel(NamedTuple):
    name: str
    price: int
    mesh: str
    rim: str = "CarRim"


WHEELS = [                                            # after the car's own; their numbers are those of their pictures
    Wheel("Honest Steel", 600, "cars/wheels:steel 1"), Wheel("Starfish", 2400, "cars/wheels:star 2"),
    Wheel("Sunday Caps", 900, "cars/wheels:disc 1"), Wheel("High Five", 1800, "cars/wheels:five 2"),
    Wheel("Ten Past Ten", 2600, "cars/wheels:ten 2"), Wheel("Spider's Lunch", 3900, "cars/wheels:wire 1"),
    Wheel("Soup Plates", 1600, "cars/wheels:aero 2"), Wheel("Honeycomb", 4200, "TuningParts/wheels:honeycomb"),
    Wheel("Hairdryer", 5200, "TuningParts/wheels:turbine"),
    Wheel("Brass Flower", 6400, "TuningParts/wheels:flower", "CarRimBrass"),
    Wheel("Wagon Wheel", 1100, "TuningParts/wheels:wagon", "Town"),
    Wheel("Large, With Everything", 1300, "TuningParts/wheels:pizza", "Town")]

ENGINES = [("Fine Tuning", 2500), ("Turbo", 6000), ("Turbo and Nitrous", 14000)]

SHARES = {"F": .15, "E": .6, "D": 2, "C": 3, "B": 5, "A": 10}                  # of the prices, by the car's tier


def price(coins, tier):
    """On a car of this tier, rounded as on a price tag."""
    coins *= SHARES[tier]
    step = max(10 ** (math.floor(math.log10(coins)) - 1), 5) if coins else 1
    return round(coins / step) * step


def pieces():
    """(path of the model, piece) of all."""
    for kind, row in RANGE.items():
        for number, piece in enumerate(row):
            yield "TuningParts/%s%d" % (kind, number), piece


def main():
    wanted = sys.argv[sys.argv.index("--") + 1:] if "--" in sys.argv else []
    for path, piece in pieces():
        if wanted and os.path.basename(path) not in wanted:
            continue
        kit.clear()
        shape = piece.make()
        obj = shape.object(os.path.basename(path))
        kit.bake_occlusion([obj], reach=.25, ground=False)
        kit.export(path + ".glb", [obj])
        print("%-40s %-20s %5d triangles" % (path, piece.name, shape.triangles()), flush=True)


if __name__ == "__main__":
    main()
