"""The town as it looks on the map: assets/textures/TownChart.png, north up, from the plan.

    /usr/bin/python3 art/town/chart.py             needs the Debian package python3-pil

The map in assets/panels/hud.xml says in metres where the picture lies: change both together.
"""
import os

import town
from PIL import Image, ImageDraw

ROOT = os.path.normpath(os.path.join(os.path.dirname(os.path.realpath(__file__)), "..", ".."))
WEST, SOUTH, EAST, NORTH = -620, -510, 700, 530       # metres
SCALE, FINER = 1.25, 4                                # pixels of the picture a metre; drawn so much larger
LAND, SEA, SHALLOWS, BEACH = "#35625c", "#2f7396", "#3f86a3", "#c9c2a2"
GRASS, PAVED, HILL, PLOT, TREE = "#4b8063", "#5a7a72", "#55795f", "#6f9a7e", "#28504c"
ROOF, SHED, PLACE, ROAD, KERB = "#c39c78", "#8b93a6", "#f0d9a0", "#93a2c4", "#dbe2f0"


class Chart:
    def __init__(self):
        self.unit = SCALE * FINER
        self.image = Image.new("RGB", (round((EAST - WEST) * self.unit), round((NORTH - SOUTH) * self.unit)), SEA)
        self.pen = ImageDraw.Draw(self.image)

    def place(self, points):
        return [((x - WEST) * self.unit, (NORTH - z) * self.unit) for x, z in points]

    def area(self, points, color):
        self.pen.polygon(self.place(points), color)

    def line(self, points, width, color):
        self.pen.line(self.place(points), color, round(width * self.unit), joint="curve")
        for end in points[0], points[-1]:
            self.dot(end, width / 2, color)

    def dot(self, at, radius, color):
        (x, y), r = self.place([at])[0], radius * self.unit
        self.pen.ellipse((x - r, y - r, x + r, y + r), color)


def draw(plan, chart):
    lines = town.roads(plan)
    # Inland the plan ends where the picture still goes on.
    left, below, right, above = plan["bounds"]
    shore = [(x * 9 if x in (left, right) else x, z * 9 if z in (below, above) else z) for _, x, z in plan["land"]]
    chart.line([*shore, shore[0]], 34, SHALLOWS)
    chart.area(shore, LAND)
    chart.line([*shore, shore[0]], 2.5, BEACH)
    for hill in plan["ground"]["hills"]:
        chart.dot(hill["at"], hill["radius"], HILL)
    for ground in plan["grounds"]:
        chart.area(ground["area"], GRASS if ground["kind"] in ("meadow", "pitch", "orchard") else PAVED)
    water = plan["water"]
    chart.dot(water["pond"]["at"], water["pond"]["radius"], SEA)
    chart.line(water["brook"]["line"], water["brook"]["width"], SEA)
    for place in plan["places"]:
        if place["plot"]:
            chart.area(town.Box.of_plot(place["plot"]).corners, PLOT)
    for margin, color in (1.6, KERB), (0, ROAD):
        for road in lines:
            if not road.is_path:
                chart.line(road.points, 2 * (road.lane + 1 + margin), color)
    for x, z, _, tall in town.trees(plan, lines):
        chart.dot((x, z), 1 + tall * .12, TREE)
    for row in plan["rows"]:
        for house in town.row_houses(plan, row):
            chart.area(house.corners, SHED if row["kind"] == "sheds" else ROOF)
    for place in plan["places"]:
        for b in place["buildings"]:
            chart.area(town.Box(*b["at"], *b["size"], b["yaw"]).corners, PLACE)


def main():
    chart = Chart()
    draw(town.load(), chart)
    size = round((EAST - WEST) * SCALE), round((NORTH - SOUTH) * SCALE)
    picture = chart.image.resize(size, Image.Resampling.BOX)
    picture.quantize(64, dither=Image.Dither.NONE).save(os.path.join(ROOT, "assets", "textures", "TownChart.png"), optimize=True)


if __name__ == "__main__":
    main()
