"""Town houses: one description each, three levels of detail.

    blender -b -P art/town/houses.py                    writes assets/models/town/house_*.glb
    blender -b -P art/town/houses.py -- preview DIR     also draws them

The front stands on y = 0 and looks towards -y, its middle on x = 0. Rows stand shoulder to shoulder.
"""
import math
import os
import sys
from dataclasses import dataclass

sys.path.insert(0, os.path.dirname(os.path.realpath(__file__)))
import fronts  # noqa: E402
from facade import STREET, chance, door, frame, quad, wall, window  # noqa: E402
from kit import Shape, Vector, place  # noqa: E402
from models import write_models  # noqa: E402

STOREY, EDGE = 2.9, .06


@dataclass
class House:
    name: str
    wall: str = "plaster"
    wide: float = 6.0
    deep: float = 7.0
    floors: int = 2
    roof: str = "RoofTile"
    door: str = "door navy"
    trim: str = "white"
    shutter: str = None
    boxes: float = .4            # share of upper windows with flowers
    gable: str = "side"          # "side": the ridge runs along the street; "front": the gable looks at it
    rise: float = .34            # of the roof, by its run
    dormers: int = 0
    verge: float = 0             # of the roof beyond the gables: nothing for those that stand in a row
    base: str = "stone"
    columns: int = 0             # windows side by side; 0 finds out
    ground: float = STOREY       # height of the ground floor
    words: str = None            # over the entrance of a public building
    front: str = None            # what one remembers of it, see fronts.py

    @property
    def height(self):
        return self.ground + STOREY * (self.floors - 1)

    @property
    def climb(self):
        """From the eaves to the ridge."""
        return self.rise * (self.deep if self.gable == "side" else self.wide)


HOUSES = [
    House("house_rose", "rose", 7.0, door="door navy", boxes=.7),
    House("house_white", "white", 5.6, door="door sea", shutter="door sea", boxes=0),
    House("house_brick", "Brick", 6.6, floors=3, roof="Slate", door="green", boxes=.2, base="brick"),
    House("house_mint", "mint", 6.2, door="door red", boxes=.5),
    House("house_ochre", "ochre", 6.0, floors=3, door="door moss", shutter="door moss", boxes=0),
    House("house_plaster", "plaster", 6.4, roof="Slate", door="door plum", shutter="door plum", dormers=2),
    House("house_powder", "powder", 5.8, door="door brass", boxes=.5),
    House("house_brick_low", "Brick", 6.0, door="door sky", boxes=.6, base="brick"),
    House("cottage_white", "white", 6.0, 8.0, gable="front", rise=.46, door="door navy", shutter="door navy", boxes=0, verge=.2),
    House("cottage_rose", "rose", 5.6, 7.6, gable="front", rise=.5, door="green", boxes=1, verge=.2),
    House("cottage_ochre", "ochre", 7.2, 6.4, floors=1, dormers=2, rise=.44, door="door red", boxes=.6, verge=.2),
    House("school", "Brick", 24.0, 10.0, roof="Slate", rise=.30, door="door navy", boxes=0, base="brick", columns=9, verge=.2),
    House("school_hall", "Brick", 9.4, 12.0, roof="Slate", gable="front", rise=.46, door="door brass", boxes=0, base="brick",
          columns=3, verge=.3, words="SCHOOL"),
    House("pavilion", "white", 13.0, 9.0, floors=1, gable="front", rise=.30, door="door navy", shutter="door navy", boxes=0,
          columns=4, verge=.5, words="BRASSMEADOW F.C."),
    # Between shops.
    House("house_doctor", "rose", 7.0, door="door navy", boxes=.7, front="doctor"),
    House("house_herald", "Brick", 6.6, floors=3, roof="Slate", door="green", boxes=.5, base="brick", front="herald"),
    House("house_music", "ochre", 6.6, floors=3, door="door moss", shutter="door moss", boxes=0, front="music"),
    House("house_roses", "plaster", 6.8, roof="Slate", door="door plum", shutter="door plum", dormers=2, front="roses"),
    House("cottage_stone", "stone", 7.6, 6.6, floors=1, roof="Slate", rise=.42, door="door moss", shutter="door moss", verge=.2),
]


def roof_cell(paint):
    return "slate" if paint == "Slate" else "roof"


def body(shape, house, front, back=(), right=(), left=()):
    """Four walls with chamfered corners, and the gables; each side lists its openings."""
    w, d, h, paint = house.wide, house.deep, house.height, house.wall
    rise, inner, rows = house.climb, 1.0, []
    sides = (((-w / 2, 0, 0), 0, w, front), ((w / 2, 0, 0), 90, d, right), ((w / 2, d, 0), 180, w, back),
             ((-w / 2, d, 0), -90, d, left))
    for at, turn, long, openings in sides:
        side, top = Shape(), (house.gable == "side") == (turn in (90, -90))
        rows.append(wall(side, EDGE, long - EDGE, 0, h, paint, [(x + long / 2, *rest) for x, *rest in openings],
                         (inner, long - inner) if top else ()))
        if top:                                       # an inner triangle keeps the shade of the eaves near them
            peak, below = (long / 2, h + rise - .04), (long / 2, h + rise * (1 - 2 * inner / long) - .04)
            a, b, c, e = (EDGE, h), (inner, h), (long - inner, h), (long - EDGE, h)
            for points in ((a, b, below, peak), (b, c, below), (c, e, peak, below)):
                side.polygon([(x, 0, z) for x, z in points], paint, STREET)
        shape.add(side, place(at, turn))
    for k, (at, turn, long, _) in enumerate(sides):
        corner = Shape()
        ids = [corner.vertex((-EDGE, 0, z), STREET) for z in reversed(rows[k])]
        ids += [corner.vertex((0, EDGE, z), (1, 0, 0)) for z in rows[(k + 1) % 4]]
        corner.facing(ids, paint)
        shape.add(corner, place(at, turn) @ place((long, 0, 0)))


def gable_roof(shape, run, long, z, rise, paint, matrix, over=.32, verge=.08, detail=0):
    """Ridge along x, from 0 to long; two slabs, ridge caps, gutters. Over and verge stand out at eaves and gables."""
    half, cell = run / 2, roof_cell(paint)
    slope = Vector((0, half, rise)).normalized()
    out = Vector((0, -slope.z, slope.y))
    foot, top = Vector((0, 0, z)) - slope * over, Vector((0, half, z + rise))
    roof = Shape()
    for way in (1, -1):
        side = Shape()
        a, b, thick = -verge, long + verge, .13
        lift = out * thick
        corners = [foot + lift, top + Vector((0, 0, thick / slope.y))]  # the slabs meet over the ridge: no sun gets in
        side.polygon([(a, *corners[0].yz), (b, *corners[0].yz), (b, *corners[1].yz), (a, *corners[1].yz)],
                     paint if detail < 2 else cell, out)
        if detail < 2:
            side.polygon([(a, *foot.yz), (b, *foot.yz), (b, *corners[0].yz), (a, *corners[0].yz)], cell, -slope)
            for x, n in ((a, -1), (b, 1)):
                side.polygon([(x, *foot.yz), (x, *corners[0].yz), (x, *corners[1].yz), (x, *top.yz)], "white", (n, 0, 0))
        side.polygon([(a, *foot.yz), (b, *foot.yz), (b, *top.yz), (a, *top.yz)], "white", -out)
        if not detail:
            side.tube([(a, foot.y - .05, foot.z + .05), (b, foot.y - .05, foot.z + .05)], .055, "iron", 6)
        roof.add(side, place((0, 0, 0)) if way > 0 else place((long, run, 0), 180))
    if not detail:
        ridge = top + Vector((0, 0, .10))
        roof.tube([(-verge, *ridge.yz), (long + verge, *ridge.yz)], .10, cell, 6)
    shape.add(roof, matrix)


def chimney(shape, x, y, z, tall=1.5):
    shape.box((x, y, z), (.66, .52, tall), "Brick", .03, skip="d")
    shape.box((x, y, z + tall / 2), (.78, .64, .12), "stone", .03)
    for side in (-.15, .15):
        shape.lathe([(.09, 0), (.075, .30), (.05, .30)], "roof", 7, place((x + side, y, z + tall / 2 + .06)), sharp=(1,))


def dormer(shape, x, y, z, house, pick, detail):
    """A small gabled window in the roof; its foot stands on the slope at (y, z)."""
    wide, high, deep = 1.25, 1.25, 2.0
    little = Shape()
    opening = (0, .10, .80, .95, .12)
    if detail:
        quad(little, -wide / 2, wide / 2, -.3, high, 0, house.wall if house.wall != "Brick" else "brick")
        quad(little, -.4, .4, .1, 1.05, -.03, "window")
    else:
        wall(little, -wide / 2, wide / 2, -.3, high, "white", [opening])
        window(little, 0, .10, .80, .95, pick, pick.random() < .6, house.trim)
    for n in (-1, 1):
        little.polygon([(n * wide / 2, 0, -.3), (n * wide / 2, deep, -.3), (n * wide / 2, deep, high), (n * wide / 2, 0, high)],
                       "white", (n, 0, 0))
    little.polygon([(-wide / 2, 0, high), (wide / 2, 0, high), (0, 0, high + .42)], "white", STREET)
    gable_roof(little, wide, deep, high, .42, house.roof, place((wide / 2, 0, 0), 90), .14, detail=max(detail, 1))
    shape.add(little, place((x, y, z)))


def layout(house):
    """Where the front has its door and windows: (x, foot, width, height, depth)."""
    count = house.columns or max(2, round(house.wide / (2.8 if house.shutter else 2.3)))
    columns = [house.wide * ((k + .5) / count - .5) for k in range(count)]
    doors = [(columns[-1], .14, 1.0, 2.36, .20)]
    windows = [(x, .95, 1.0, 1.35, .14) for x in columns[fronts.ROOM.get(house.front, 0):-1]]
    for floor in range(1, house.floors):
        high = 1.35 if floor == 1 else 1.15
        windows += [(x, house.ground + STOREY * (floor - 1) + .80, 1.0, high, .14) for x in columns]
    return doors, windows


def crown(shape, house, pick, detail):
    """Roof, chimney and dormers."""
    w, d, h, rise = house.wide, house.deep, house.height, house.climb
    if house.gable == "side":
        gable_roof(shape, d, w, h, rise, house.roof, place((-w / 2, 0, 0)), verge=house.verge, detail=detail)
        chimney_at = (w / 2 - .8, d * .62, h + rise * .95)
    else:
        gable_roof(shape, w, d, h, rise, house.roof, place((w / 2, 0, 0), 90), verge=house.verge, detail=detail)
        chimney_at = (w * .2, d * .7, h + rise * .85)
    if detail < 2:
        if detail:
            shape.box(chimney_at, (.7, .55, 1.7), "brick", skip="d")
        else:
            chimney(shape, *chimney_at)
        for k in range(house.dormers):
            at = w * ((k + .5) / house.dormers - .5)
            y = 1.0
            dormer(shape, at, y, h + rise * y / (d / 2) + .25, house, pick, detail)


def flat_window(shape, x, z, wide, high, pane, shutter, detail):
    """For gables, which have no holes: the frame stands out a little, and the panes far enough to be told from it from afar."""
    shape.box((x, -.02, z + high / 2), (wide + .2, .07, high + .2), "white", 0 if detail else .015, skip="b")
    for k in (-1, 1):
        quad(shape, x + k * wide / 4 - wide / 4 + .04, x + k * wide / 4 + wide / 4 - .04, z + .05, z + high - .05, -.12 if detail else -.06, pane)
        if shutter:
            shape.box((x + k * (wide / 2 + .34), -.03, z + high / 2), (.42, .06, high), shutter, skip="b")


def sides(shape, house, pick, detail):
    """Windows in the walls beside the front, and one under the roof: free-standing houses show them all."""
    for turn in (90, -90):
        wall = Shape()
        for floor in range(house.floors):
            z = .95 if not floor else house.ground + STOREY * (floor - 1) + .80
            for x in (-house.deep * .23, house.deep * .23):
                flat_window(wall, x, z, .9, 1.25, "window lit" if pick.random() < .5 else "window", None, detail)
        if house.gable == "side" and house.climb > 1.9:
            flat_window(wall, 0, house.height + house.climb * .22, .7, .85, "curtain lit", None, detail)
        shape.add(wall, place((math.copysign(house.wide / 2, turn), house.deep / 2, 0), turn))


def build(house, detail=0):
    shape, pick = Shape(), chance(house.name)
    doors, windows = layout(house)
    if detail:
        simple_walls(shape, house, windows + doors if detail < 2 else ())
        if detail < 2:
            sides(shape, house, pick, detail)
            lettering(shape, house)
            if house.front:
                fronts.add(shape, house, doors[0][0], detail)
        crown(shape, house, pick, detail)
        return shape
    w, d = house.wide, house.deep
    back = [(-x, *rest) for x, *rest in windows]
    body(shape, house, doors + windows, back)
    street, yard = Shape(), Shape()
    for x, z, wide, high, _ in windows:
        upper = z > STOREY * .9
        window(street, x, z, wide, high, pick, pick.random() < .6, house.trim, house.shutter,
               upper and pick.random() < house.boxes, house.wall != "Brick")
        window(yard, -x, z, wide, high, pick, pick.random() < .5, house.trim, border=False)
    for x, z, wide, high, _ in doors:
        door(street, x, z, wide, high, house.door, house.trim)
    shape.add(street)
    shape.add(yard, place((0, d, 0), 180))
    plinth(shape, house, doors)
    sides(shape, house, pick, 0)
    if house.wall == "Brick":                         # pale lintels, as on any brick street
        for x, z, wide, high, _ in windows:
            shape.box((x, -.01, z + high + .10), (wide + .24, .05, .20), "stone", .015, skip="b")
    for k in range(1, house.floors) if house.gable == "side" else ():
        if k == 1:
            shape.box((0, -.015, house.ground + .02), (w, .07, .13), house.trim, .02, skip="b")
    crown(shape, house, pick, 0)
    lettering(shape, house)
    if house.front:
        fronts.add(shape, house, doors[0][0], 0)
    shape.box((w / 2 - .16, -.06, house.height / 2 - .05), (.075, .075, house.height - .1), "iron", .02, skip="bud")
    return shape


def lettering(shape, house):
    """In the gable, so that one reads it from the street."""
    if house.words:
        shape.text(house.words, min(1.1, house.wide * .85 / len(house.words)), "sign lit" if house.wall == "Brick" else house.door,
                   place((0, -.04, house.height + .45)), 1)


def plinth(shape, house, doors):
    """A band of stone at the foot, open where the door is."""
    w, d = house.wide, house.deep
    edges = [-w / 2 - .03] + [e for x, _, wide, _, _ in sorted(doors) for e in (x - wide / 2 - .02, x + wide / 2 + .02)]
    edges.append(w / 2 + .03)
    for a, b in zip(edges[::2], edges[1::2]):
        if b > a + .05:
            shape.box(((a + b) / 2, -.01, .20), (b - a, .06, .40), house.base, .02, skip="bd")
    shape.box((0, d + .01, .20), (w + .06, .06, .40), house.base, .02, skip="fd")


def simple_walls(shape, house, openings):
    """For further away: a box, with flat windows on its front and back."""
    w, d, h = house.wide, house.deep, house.height
    paint = "brick" if house.wall == "Brick" else house.wall
    shape.box((0, d / 2, h / 2), (w, d, h), paint, skip="ud")
    rise = house.climb
    if house.gable == "side":
        for x in (-w / 2, w / 2):
            shape.polygon([(x, 0, h), (x, d, h), (x, d / 2, h + rise)], paint, (x, 0, 0))
    else:
        for y, n in ((0, -1), (d, 1)):
            shape.polygon([(-w / 2, y, h), (w / 2, y, h), (0, y, h + rise)], paint, (0, n, 0))
    pick = chance(house.name)
    for x, z, wide, high, _ in openings:
        is_door = high > 2
        for turn, y in ((0, 0),) if is_door else ((0, 0), (180, d)):
            flat = Shape()
            quad(flat, x - wide / 2 - .05, x + wide / 2 + .05, z - .08, z + high + .05, -.03, house.trim)
            quad(flat, x - wide / 2 + .05, x + wide / 2 - .05, z, z + high - .05, -.06,
                 house.door if is_door else "window lit" if pick.random() < .6 else "window")
            shape.add(flat, place((0, y, 0), turn))


def main():
    write_models("town", [(house.name, [build(house, detail) for detail in range(3)]) for house in HOUSES],
                 reach=1.6, lift=.05)


if __name__ == "__main__":
    main()
