"""A finished car as one can touch it: its near model, measured with rays, so parts stand on racks and wings too."""
import json
import os
import struct

import kit
import numpy as np
from mathutils import Vector
from mathutils.bvhtree import BVHTree


class Finished:
    """In the car's own frame: x forward from the middle of the wheelbase, y to the left, z up from the road."""

    def __init__(self, name, meshes=("Body", "Glass")):
        with open(os.path.join(kit.MODELS, "cars", name + ".glb"), "rb") as file:
            data = file.read()
        size = struct.unpack("<I", data[12:16])[0]
        gltf, binary, points, faces = json.loads(data[20:20 + size]), data[28 + size:], [], []

        def read(index, kind, width):
            accessor = gltf["accessors"][index]
            view = gltf["bufferViews"][accessor["bufferView"]]
            return np.frombuffer(binary, kind, accessor["count"] * width, view["byteOffset"]).reshape(-1, width)
        for mesh in gltf["meshes"]:
            for part in mesh["primitives"] if mesh["name"] in meshes else ():
                start = len(points)
                points += read(part["attributes"]["POSITION"], np.float32, 3)[:, (2, 0, 1)].tolist()
                faces += (read(part["indices"], np.uint16, 1).reshape(-1, 3).astype(int) + start).tolist()
        self.points = np.array(points)
        self.tree = BVHTree.FromPolygons(points, faces)

    def hit(self, start, way, reach=6.0):
        return self.tree.ray_cast(Vector(start), Vector(way), reach)[0]

    def top(self, x, y, start=4.0):
        """The height of what lies there, or nothing."""
        found = self.hit((x, y, start), (0, 0, -1))
        return found.z if found else None

    def front(self, y, z):
        found = self.hit((4, y, z), (-1, 0, 0))
        return found.x if found else None

    def rear(self, y, z):
        found = self.hit((-4, y, z), (1, 0, 0))
        return found.x if found else None

    def side(self, x, z, way=1):
        found = self.hit((x, 2 * way, z), (0, -way, 0))
        return abs(found.y) if found else None
