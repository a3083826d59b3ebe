"""What the game's rules need of the town: bus stops, map pins, street sellers, billboards, anchors.

Called by build.py. These things are always there, however far away the player is; names matter, since the game's
code finds places by them. Places are the plan's: x east, z north, yaw clockwise seen from above, 0 looks north.
"""
import math
import random

import sites
import town
from heights import PLAN, ROADS

OFFICE = -87, 197                                     # where the dealership's buildings stand, looking south
BESIDE, AHEAD = 2.1, .9                               # where a seller stands, from the middle of his car
# Who sells at which place, in the order of the plan's slots.
SELLERS = {
    "village": "otto gina frank edith hugo kofi nora bruno ines dan pia jonas".split(),
    "market": "bruno gina otto edith frank nora yuna kofi pia hugo dan ines".split(),
    "scrapyard": "otto frank kofi gina bruno ines hugo stan".split(),
}
# In the first economy each offers cars of one class only, those at the scrapyard of all: by their order above.
CLASSES = {"village": "FFFDEFFFFEEE", "market": "FEDFECDEBDCA"}
WOMEN = {"anna", "celeste", "cleo", "edith", "gina", "greta", "hanna", "ines", "ingrid", "margot", "mila", "nina", "nora",
         "pia", "rosa", "yuna"}
# Groups of sellers: the object that holds them, and which of the plan's places they belong to. The game tells the
# main market by "CarMarket" in a name. The other two markets are built when the game starts.
GROUPS = {"village": "VillageSellers", "market": "CarMarketSellers", "scrapyard": "ScrapyardSellers"}


FIRST_CAR = 111.9, -87.1                              # which way a newcomer is led, to cars that he can pay
# What a place's pin shows, in which colour, and where it leans so that its neighbours have room.
GOLD, CYAN, GREY = "#FFCC45", "#59D1FF", "#A5ADD0"
PINS = {"dealership": ("key", GOLD, 0), "home": ("home", GOLD, 0), "paint": ("paint", "", 20), "tuning": ("steering", "", -10),
        "gas": ("fuel", "", -90), "autowash": ("washer", "", 90), "wash": ("water", "", -90), "repair": ("wrench", "", 20),
        "auction": ("auction", CYAN, 0), "market": ("tag", CYAN, 0), "village": ("tag", CYAN, 0), "scrapyard": ("tow", CYAN, 0),
        "drag": ("flag", GREY, -40), "drift": ("tyre", GREY, 40), "speedway": ("speed", GREY, 0)}
PIN_LENGTHS = {"gas": 66, "autowash": 60, "wash": 66}  # where names are crowded


def pose(high, x, z, yaw=0, y=0.0):
    return 'position="%.3f %.3f %.3f" rotation="0 %g 0"' % (x, high(x, z) + y, z, yaw % 360)


def stops(high):
    """A bus stop is a volume at the kerb; travellers arrive beside it, outside the volume, and look at their goal."""
    for stop in PLAN["stops"]:
        if stop.get("built"):
            continue
        at, exit_, goal = stop["trigger"], stop["arrival"], stop.get("gate") or place_name(stop["look"])
        base = at["x"], high(at["x"], at["z"]), at["z"]
        yield '<object name="%s" %s>' % (stop["name"], pose(high, at["x"], at["z"]))
        yield ('  <object name="Stop" template="places/stop_spot" rotation="0 %g 0"><BoxCollider isTrigger="true" center="0 1.2 0" size="%g 2.4 %g"/>'
               '<BusStop LookAtTarget="//%s"/></object>' % (at["yaw"] % 360, *PLAN["stop_trigger_size"], goal))
        yield ('  <object name="%sExit" %s><BusStop LookAtTarget="//%s"/></object>'
               % (stop["name"], inner(base, high, exit_["x"], exit_["z"], exit_["yaw"]), goal))
        yield "</object>"


def place_name(key):
    place = next(p for p in PLAN["places"] if p["key"] == key)
    return place.get("pin_name") or place["name"].replace(" ", "") + "Minimap"


def pins(high):
    for place in PLAN["places"]:
        if place["key"] in PINS:
            icon, color, angle = PINS[place["key"]]
            yield ('<object name="%s" %s><WorldMapIcon%s label="%s"%s icon="%s"%s viewPrefab="@parts/map_pin"%s/></object>'
                   % (place_name(place["key"]), pose(high, *place["pin"]),
                      ' pinLength="%d"' % PIN_LENGTHS[place["key"]] if place["key"] in PIN_LENGTHS else "", place.get("pin_label", place["name"]),
                      ' labelV2="%s"' % place["pin_label_v2"] if "pin_label_v2" in place else "", icon,
                      ' iconColor="%s"' % color if color else "", ' pinAngle="%d"' % angle if angle else ""))


def sellers(high):
    """Each group knows its spots; each spot is a person with a place for his car beside him."""
    for group in PLAN["sellers"]:
        if group["place"] not in GROUPS:
            continue
        key, root = group["place"], GROUPS[group["place"]]
        place = next(p for p in PLAN["places"] if p["key"] == key)
        at, arrival = place["points"]["group"], place["points"]["teleport"]
        spots = "".join("<characters>Seller %s</characters>" % slot[0] for slot in group["slots"])
        yield ('<object name="%s" %s><TriggerCarSpawn TeleportCharacterPos="Arrival">%s</TriggerCarSpawn>'
               % (root, pose(high, at["x"], at["z"]), spots))
        base = at["x"], high(at["x"], at["z"]), at["z"]
        yield '  <object name="Arrival" %s/>' % inner(base, high, arrival["x"], arrival["z"], arrival["yaw"])
        if key == "market":
            yield '  <object name="Sounds" template="market/sounds"/>'
        if key == "village":
            x, z = FIRST_CAR
            yield '  <object name="First car" position="%.3f %.3f %.3f"/>' % (x - base[0], high(x, z) - base[1], z - base[2])
        for k, ((name, x, yaw, z), person) in enumerate(zip(group["slots"], SELLERS[key])):
            offers = ' ShowAllCars="false" selectedTier="%s"' % CLASSES[key][k] if key in CLASSES else ' isJunkYard="true"'
            sx, sz = town.shifted({"x": x, "z": z, "yaw": yaw}, AHEAD, -BESIDE)
            yield ('  <object name="Seller %s" template="townspeople/%s" tag="Character" %s>'
                   '<SellerCarSpawn CarSpawnLocation="Car" PickupSpawnPosition="Car" CarPickupSpot="Car"%s/>'
                   '<Hearthforge.CarSellerScript Name="%s"%s/><ItemScript itemType="CarSeller" itemName="%s"'
                   ' interactionType="CarBuying"/>'
                   '<BoxCollider isTrigger="true" center="0 0.9 0" size="0.8 1.8 0.8"/>'
                   '<object name="Car" position="%g %g %g"/></object>'
                   % (name, person, inner(base, high, sx, sz, yaw), offers,
                      person.capitalize(), ' isFemale="true"' if person in WOMEN else "", person.capitalize(),
                      BESIDE, high(x, z) - high(sx, sz), -AHEAD))
        yield "</object>"


def inner(base, high, x, z, yaw):
    """A pose in an object that stands at base and looks north."""
    return 'position="%.3f %.3f %.3f" rotation="0 %g 0"' % (x - base[0], high(x, z) - base[1], z - base[2], yaw % 360)


def billboards(high):
    yield ('<object name="Billboards"><AdvertisingBannerSpots>%s</AdvertisingBannerSpots></object>'
           % "".join("<advertisingBannerParents>//%s</advertisingBannerParents>" % b["key"] for b in PLAN["billboards"]))
    for board in PLAN["billboards"]:
        yield ('<object name="%s" template="places/billboard" %s><AdvertisingBannerParent AdvertBannerName="%s"/></object>'
               % (board["key"], pose(high, *board["at"], board["yaw"]), board["key"]))


def activities(high):
    """Where one drives for fun or for scrap: a volume to come into, and where one stands afterwards, beside one's car,
    which looks out of the gate."""
    for key, name, fields in (("drag", "DragRacingSpot", 'UnlockLevel="6" DragRacingSpawnSpot="Return"'),
                              ("drift", "DriftingSpot", 'UnlockLevel="2" DriftingSpawnSpot="Return"'),
                              ("speedway", "SpeedTestSpot", 'SpeedTestSpawnSpot="Return"')):
        points = next(p for p in PLAN["places"] if p["key"] == key)["points"]
        at, back = points["trigger"], points["return"]
        yield ('<object name="%s" template="places/service_spot" %s><%s %s/><BoxCollider isTrigger="true" center="0 1.2 0" size="3 2.4 5.4"/>'
               '<object name="Return" %s/></object>'
               % (name, pose(high, at["x"], at["z"], at["yaw"]), name, fields,
                  inner((at["x"], high(at["x"], at["z"]), at["z"]), high, back["x"], back["z"], back["yaw"])))
    truck = next(p for p in PLAN["places"] if p["key"] == "scrapyard")["points"]["truck"]
    yield '<object name="Junkyard truck" template="TowingTruck" %s/>' % pose(high, truck["x"], truck["z"], truck["yaw"], .52)
    yield ('<object name="JunkyardSpot" %s><JunkyardSpot UnlockLevel="3" EntryObject="Entry" Sellers="//ScrapyardSellers" '
           'JunkYardOwner="//JunkyardOwner" TowingTruck="//Junkyard truck"/>'
           '<BoxCollider isTrigger="true" center="0 1.5 0" size="6 3 12"/>'
           '<object name="Entry" template="places/entry_barrier" position="1.4 0 0" rotation="0 90 0" active="false"/></object>'
           % pose(high, -214.5, 191))


def driving(_high):
    yield '<object name="Driving tests" template="places/driving_tests"/>'
    yield '<object name="Warnings" template="warnings"/>'


def zone(high, name, area, inside):
    x0, z0, x1, z1 = area
    return ('<object name="%s" %s>%s<BoxCollider isTrigger="true" center="0 3 0" size="%g 8 %g"/></object>'
            % (name, pose(high, (x0 + x1) / 2, (z0 + z1) / 2), inside, x1 - x0, z1 - z0))


def homes(high):
    """Where buyers appear, where cars go that find no free spot, and the plots that are the player's own."""
    office, home = (next(p for p in PLAN["places"] if p["key"] == key) for key in ("dealership", "home"))
    for name, key in (("SpawnPosition", "buyers"), ("DealershipOverflow", "overflow")):
        at = office["points"][key]
        inside = '<SpawnBuyers SpawnPosition="."/>' if key == "buyers" else ""
        yield '<object name="%s" %s>%s</object>' % (name, pose(high, at["x"], at["z"], at["yaw"]), inside)
    yield zone(high, "HomeZone", home["plot"], '<InsidehomeCollider HomeHudElement="Way mark"/><object name="Way mark" template="places/way_mark" position="0 9 0"/>')
    x, z = OFFICE[0] - 5, OFFICE[1] - 22              # the first place for a car
    yield ('<object name="Showroom" %s><ShowroomParkingSpots>%s</ShowroomParkingSpots>'
           % (pose(high, x, z, 180), "".join("<ParkingSpots>Spot %d</ParkingSpots>" % k for k in range(24))))
    for k in range(24):                               # the building brings them to their places
        yield ('  <object name="Spot %d" template="places/parking_spot"><ParkingSpot ParkingId="%d" levelToUnlock="%d"/></object>'
               % (k, k, max(0, k - 3)))
    yield "</object>"
    yield zone(high, "DealershipZone", office["points"]["area"], "<InsideDealershipCollider/>")


def people(high):
    """Where the town's people walk to, the doors they live behind, and where they may come into the player's sight."""
    houses = [house for row in PLAN["rows"] if row["kind"] in ("shops", "houses", "cottages") and row["name"] not in sites.BUILT
              for house in town.row_houses(PLAN, row)][1::3]
    doors = [(*town.shifted({"x": h.x, "z": h.z, "yaw": h.yaw}, h.depth / 2 + .5, 0), h.yaw) for h in houses]
    starts = [(x, z, 0) for x, z in town.walks(PLAN, ROADS)]
    points = {"SpawnPoints": starts, "TargetPoints": [(x, z, 0) for x, z in PLAN["people"]["meeting_points"]], "Doors": doors}
    lists = "".join("<%s>%s %d</%s>" % (kind, kind, k, kind) for kind, spots in points.items() for k in range(len(spots)))
    yield '<object name="Town people"><CityPointsManager>%s</CityPointsManager>' % lists
    for kind, spots in points.items():
        for k, (x, z, yaw) in enumerate(spots):
            yield '  <object name="%s %d" %s/>' % (kind, k, pose(high, x, z, yaw))
    yield "</object>"


def litter(high):
    """What a newcomer finds in his yard, and what lies there again each morning: a place for each level's building."""
    kinds = [("litter", thing) for thing in ("cans", "papers", "bottles", "carton", "papers", "cans", "carton")]
    kinds += [("bag", None)] * 5 + [("sign", None)] * 2
    levels = [litter_places(high, k, kinds) for k in range(4)]
    yield ('<object name="Yard litter"><DirtManager>%s%s</DirtManager>'
           % ("".join("<DirtObjects>Litter %d</DirtObjects>" % k for k in range(len(kinds))),
              "".join("<levelSpots>%s</levelSpots>" % "".join("<positions>%s</positions>" % at for at in level) for level in levels)))
    for k, (kind, thing) in enumerate(kinds):
        inside = '<object name="Thing" template="yard/%s"><MeshRenderer vanishes="60"/></object>' % thing if thing else ""
        yield ('  <object name="Litter %d" template="yard/%s" position="%s" rotation="0 %d 0">'
               '<ItemToMaintainScript PlayerPrefKey="YardLitter%d"/>%s</object>'
               % (k, kind, levels[0][k], 180 + (k * 137 % 60 - 30 if kind == "sign" else k * 137), k, inside))
    yield "</object>"
    for name, x in (("east", -21.6), ("west", 21.6)):
        yield ('<object name="Trash bin %s" template="yard/bin" %s/>'
               % (name, pose(high, OFFICE[0] - x, OFFICE[1] - 20.6, 270 if x < 0 else 90)))


def litter_places(high, level, kinds):
    """Before the building and beside the places for cars, nothing near anything else."""
    pick, found = random.Random("litter %d" % level), []
    wide, front = ((4.8, 17.2), (8, 17.2), (24, 15.6), (30, 13.2))[level]
    while len(found) < len(kinds):
        x, z = pick.uniform(-23, 23), pick.uniform(11, 31)
        if ((abs(x) > wide or z > front) and not (abs(x) < 19 and 18.4 < z < 25.6) and not (z < 15 and x < -14)
                and abs(abs(x) - 21.6) > 1.6 and all(math.dist((x, z), other) > 2.6 for other in found)):
            found.append((x, z))
    points = [(OFFICE[0] - x, OFFICE[1] - z) for x, z in found]
    return ["%.2f %.2f %.2f" % (x, high(x, z) + (.5 if kind == "bag" else .01), z) for (x, z), (kind, _) in zip(points, kinds)]


def lines(heights):
    for part in (stops, pins, sellers, billboards, activities, driving, homes, people, litter):
        yield from part(heights.at)
