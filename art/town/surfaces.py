"""What the ground is made of at any point, as ground.py has written it."""
import json
import os
import struct

import numpy as np
from heights import PLAN

MODELS = os.path.join(os.path.dirname(os.path.realpath(__file__)), "..", "..", "assets", "models", "ground")
CELL, ORIGIN = PLAN["streaming"]["cell"], PLAN["streaming"]["origin"]
ITEMS = {5123: "<u2", 5125: "<u4", 5126: "<f4"}


def triangles(path):
    """Each material of a model with the corners of its triangles, seen from above."""
    with open(path, "rb") as file:
        data = file.read()
    size = struct.unpack("<I", data[12:16])[0]
    gltf, binary = json.loads(data[20:20 + size]), data[28 + size:]

    def read(number, wide=1):
        accessor = gltf["accessors"][number]
        start = gltf["bufferViews"][accessor["bufferView"]].get("byteOffset", 0)
        return np.frombuffer(binary, ITEMS[accessor["componentType"]], accessor["count"] * wide, start).reshape(-1, 3)
    for part in gltf["meshes"][0]["primitives"]:
        places = read(part["attributes"]["POSITION"], 3)[:, (0, 2)] * (-1, 1)
        yield gltf["materials"][part["material"]]["name"], places[read(part["indices"])]


class Surfaces:
    def __init__(self):
        self.cells = {}

    def at(self, x, z):
        """The name of the material, "" where there is no ground."""
        cell = tuple(int((at - start) // CELL) for at, start in zip((x, z), ORIGIN))
        if cell not in self.cells:
            files = [os.path.join(MODELS, "%d_%d%s.glb" % (*cell, part)) for part in ("", "_road")]
            self.cells[cell] = [found for file in files if os.path.exists(file) for found in triangles(file)]
        point = np.array([at - start - CELL * (k + .5) for at, start, k in zip((x, z), ORIGIN, cell)])
        for material, corners in self.cells[cell]:
            sides, ways = np.roll(corners, -1, 1) - corners, point - corners
            turns = sides[..., 0] * ways[..., 1] - sides[..., 1] * ways[..., 0]
            if ((turns >= 0).all(1) | (turns <= 0).all(1)).any():
                return material
        return ""
