"""What the town looks like, cut into cells and tiles that the game brings in as the player comes near.

A cell has a scene with everything for up close and one without the small things; a tile of cells has one for
the view across the town, and its trees as plain lists of places. All show the same models, whose own levels of
detail do the rest, so that nothing jumps when one scene takes another's place.
"""
import glob
import json
import math
import os
import struct

import town

HERE = os.path.dirname(os.path.realpath(__file__))
ASSETS = os.path.join(HERE, "..", "..", "assets")
TREE = "nature/tree_"
LEVELS = (11, 27)                                     # as the engine has them: in radii of the finest mesh
FARTHEST = 46                                         # from there on trees are specks
NEAREST = 4.5                                         # from there on trees show their second model, which has fewer leaves
# What shines through windows and doors, though no lamp is seen: metres ahead of the front, and how much of a street
# lamp it is.
GLOWS = {"town/shop_": (1.9, .62), "town/house_": (1.2, .4), "town/cottage_": (1.2, .4), "village/gable_": (1.2, .4), "village/long_": (1.4, .45),
         "market/stall_": (1.2, .45), "market/bulbs_": (0, .8), "harbour/kitchen": (2, .6), "town/bus_stop": (.8, .5)}
LAMP_HIGH = 4.4
BIAS = .8 / (2 * math.tan(math.radians(30)))          # of whoever draws the trees


def nodes(model):
    """A model's objects: name, place in the game's directions, box of the mesh or none, its materials."""
    with open(os.path.join(ASSETS, "models", model + ".glb"), "rb") as file:
        data = file.read()
    head = json.loads(data[20:20 + struct.unpack("<I", data[12:16])[0]])
    for node in head["nodes"]:
        x, y, z = node.get("translation", (0, 0, 0))
        parts = head["meshes"][node["mesh"]]["primitives"] if "mesh" in node else []
        boxes = [head["accessors"][part["attributes"]["POSITION"]] for part in parts]
        box = boxes and ([min(b["min"][k] for b in boxes) for k in range(3)], [max(b["max"][k] for b in boxes) for k in range(3)])
        yield node.get("name", ""), (-x, y, z), box, [head["materials"][part["material"]]["name"] for part in parts]


class Box:
    """Grows around all that is put into it."""

    def __init__(self):
        self.low, self.high = [math.inf] * 3, [-math.inf] * 3

    def add(self, low, high):
        self.low, self.high = [*map(min, self.low, low)], [*map(max, self.high, high)]

    def write(self):
        return '<bounds min="%.1f %.1f %.1f" max="%.1f %.1f %.1f"/>' % (*self.low, *self.high)


class Cells:
    def __init__(self, streaming, height):
        self.plan, self.height, self.things, self.trees, self.lamps, self.known = streaming, height, {}, {}, [], {}

    def cell(self, x, z):
        return tuple(int((v - o) // self.plan["cell"]) for v, o in zip((x, z), self.plan["origin"]))

    def nodes(self, model):
        if model not in self.known:
            self.known[model] = [*nodes(model)]
        return self.known[model]

    def put(self, model, place, yaw, scale, line, vanishes):
        """One thing that stands somewhere. The smaller it is, the sooner it vanishes; 0: it never does."""
        x, y, z = place
        size = [float(k) for k in str(scale or 1).split()] * 3
        f, r = town.forward(yaw), town.right(yaw)
        for name, (a, b, c), _, _ in self.nodes(model):
            if name == "Light":
                a, c = a * size[0], c * size[2]
                self.lamps.append((x + r[0] * a + f[0] * c, y + b * size[1], z + r[1] * a + f[1] * c, min(size[1], 1)))
        for start, (ahead, part) in GLOWS.items():
            if model.startswith(start):
                ground = y - 4.4 if start == "market/bulbs_" else y
                self.lamps.append((x + f[0] * ahead, ground + LAMP_HIGH * part, z + f[1] * ahead, part))
        if model.startswith(TREE):
            self.trees.setdefault(self.cell(x, z), {}).setdefault(model, []).append((place, yaw, size[0]))
            return
        boxes = [box for _, _, box, _ in self.nodes(model) if box] or [([0] * 3, [0] * 3)]
        wide = max(math.hypot(max(-b[0][0], b[1][0]), max(-b[0][2], b[1][2])) for b in boxes) * max(size[0], size[2])
        self.things.setdefault(self.cell(x, z), []).append((line, vanishes, (x - wide, y, z - wide),
                                                            (x + wide, y + max(b[1][1] for b in boxes) * size[1], z + wide)))

    # What the game reads.

    def write(self):
        for old in glob.glob(os.path.join(ASSETS, "scenes", "town", "*.xml")) + glob.glob(os.path.join(ASSETS, "records", "town", "trees_*.xml")):
            os.remove(old)
        plan, tiles = self.plan, {}
        for cell in sorted({*self.things, *self.trees}):
            tiles.setdefault(tuple(k // plan["tile_cells"] for k in cell), []).append(cell)
        out = ['<CellDatabase cellSize="%g" tileCells="%d" nearDistance="%g" midDistance="%g" hysteresis="%g">'
               % tuple(plan[key] for key in ("cell", "tile_cells", "near", "mid", "hysteresis"))]
        boxes = {cell: self.box(cell) for cell in {*self.things, *self.trees}}
        for cell in sorted(self.things):
            things, name = self.things[cell], "%d_%d" % cell
            near = self.scene(name + "_Near", [line for line, *_ in things])
            mid = self.scene(name + "_Mid", [line for line, vanishes, *_ in things if not 0 < vanishes <= plan["near"]])
            out.append('  <cells coord="%d %d" nearKey="%s" midKey="%s">%s</cells>' % (*cell, near, mid, boxes[cell].write()))
        for tile, cells in sorted(tiles.items()):
            around, name = Box(), "%d_%d" % tile
            for cell in cells:
                around.add(boxes[cell].low, boxes[cell].high)
            far = self.scene(name + "_Far", [line for cell in cells for line, vanishes, *_ in self.things.get(cell, ()) if not 0 < vanishes <= plan["mid"]])
            out.append('  <tiles coord="%d %d" farKey="%s"%s>%s%s</tiles>'
                       % (*tile, far, self.grove(name, cells), around.write(),
                          "".join("<cells>%d %d</cells>" % cell for cell in cells if cell in self.things)))
        with open(os.path.join(ASSETS, "records", "town", "cells.xml"), "w", encoding="utf-8") as file:
            file.write("\n".join(out) + "\n</CellDatabase>\n")

    def box(self, cell):
        box = Box()
        for _, _, low, high in self.things.get(cell, ()):
            box.add(low, high)
        for trees in self.trees.get(cell, {}).values():
            box.add(*self.around(trees, 5))
        return box

    @staticmethod
    def around(trees, size):
        """The box of trees of that size."""
        return ([min(at[k] - (size * s if k != 1 else 0) for at, _, s in trees) for k in range(3)],
                [max(at[k] + size * s for at, _, s in trees) for k in range(3)])

    @staticmethod
    def scene(name, lines):
        """The scene's key, which is empty where there is nothing to show."""
        if not lines:
            return ""
        os.makedirs(os.path.join(ASSETS, "scenes", "town"), exist_ok=True)
        with open(os.path.join(ASSETS, "scenes", "town", name + ".xml"), "w", encoding="utf-8") as file:
            file.write("<!-- Made by art/town/build.py. -->\n<scene>\n" + "".join("  %s\n" % line for line in lines) + "</scene>\n")
        return "town/" + name

    def slope(self, x, z, reach=2.0):
        """How the ground rises to the east and north, for the dark patch below a far tree."""
        return tuple((self.height(x + a, z + b) - self.height(x - a, z - b)) / (2 * reach) for a, b in ((reach, 0), (0, reach)))

    def grove(self, name, cells):
        """A tile's trees; the key of their record as an attribute."""
        kinds = sorted({kind for cell in cells for kind in self.trees.get(cell, ())})
        if not kinds:
            return ""
        out, sizes = ["<TreeTileData>"], {}
        for kind in kinds:
            base = os.path.basename(kind)
            parts = {node: (box, materials) for node, _, box, materials in self.nodes(kind) if box}
            low, high = parts[base][0]
            radius = math.dist(low, high) / 2
            sizes[kind] = size = 4 * radius           # the ball around a tree's foot holds its crown
            out.append('  <prototypes name="%s" size="%.2f" shadowMesh="%s:%s_LOD1" shadowMaterial="%s">'
                       % (base, size, kind, base, " ".join(parts[base + "_LOD1"][1])))
            levels = [(kind, base + level, away) for level, away in zip(("", "_LOD1", "_LOD2"), (*LEVELS, math.inf))]
            if os.path.exists(os.path.join(ASSETS, "models", kind + "_mid.glb")):
                levels = [(kind, base, NEAREST), (kind + "_mid", base + "_mid", LEVELS[0]), *levels[1:]]
            if os.path.exists(os.path.join(ASSETS, "models", kind + "_low.glb")):
                levels = [*levels[:-2], *((kind + "_low", base + "_low" + level, away)
                                          for level, (_, _, away) in zip(("", "_LOD1"), levels[-2:]))]
            if os.path.exists(os.path.join(ASSETS, "models", kind + "_far.glb")):
                levels = [*levels[:-1], (*levels[-1][:2], FARTHEST), (kind + "_far", base + "_far", math.inf)]
            for model, mesh, away in levels:
                out.append('    <lods mesh="%s:%s" materials="%s" screenRelativeHeight="%.4f"/>'
                           % (model, mesh, " ".join(parts[base][1]), BIAS * size / (away * radius)))
            out.append("  </prototypes>")
        for cell in cells:
            for kind, trees in sorted(self.trees.get(cell, {}).items()):
                box = Box()
                box.add(*self.around(trees, sizes[kind] / 2))
                out.append('  <chunks cell="%d %d" prototype="%d">%s' % (*cell, kinds.index(kind), box.write()))
                slopes = [self.slope(x, z) for (x, _, z), *_ in trees]
                for (x, y, z), yaw, s in trees:
                    a, b = s * math.cos(math.radians(yaw)), s * math.sin(math.radians(yaw))
                    out.append("    <matrices>%.3f 0 %.3f 0 0 %.2f 0 0 %.3f 0 %.3f 0 %.2f %.2f %.2f 1</matrices><scales>%.2f</scales>"
                               % (a, -b, s, b, a, x, y, z, s))
                if any(abs(rise) > .03 for slope in slopes for rise in slope):
                    out.append("    " + "".join("<slopes>%.2f %.2f</slopes>" % slope for slope in slopes))
                out.append("  </chunks>")
        os.makedirs(os.path.join(ASSETS, "records", "town"), exist_ok=True)
        with open(os.path.join(ASSETS, "records", "town", "trees_%s.xml" % name), "w", encoding="utf-8") as file:
            file.write("\n".join(out) + "\n</TreeTileData>\n")
        return ' treesKey="record town/trees_%s"' % name
