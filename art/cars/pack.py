"""Writes models of cars: small files whose bodies need one material.

A corner with alpha 0 wears the car's paint, and its UV lies in the layout that all cars share; with alpha 1 the UV
points at a cell of the palette. So paint, trim and cabin are drawn together.
"""
import json
import math
import os
import struct

import kit
import numpy as np

FLOAT, SHORT, USHORT, BYTE, UBYTE = 5126, 5122, 5123, 5120, 5121
KINDS = {FLOAT: np.float32, SHORT: np.int16, USHORT: np.uint16, BYTE: np.int8, UBYTE: np.uint8}


def corners(mesh):
    """The triangles of a Blender mesh as arrays with one row a corner, in metres."""
    mesh.calc_normals_split()
    mesh.calc_loop_triangles()

    def read(of, name, width, kind=np.float32):
        values = np.empty(len(of) * width, kind)
        of.foreach_get(name, values)
        return values.reshape(-1, width)
    loops = read(mesh.loop_triangles, "loops", 3, np.int32).ravel()
    points = read(mesh.vertices, "co", 3)[read(mesh.loops, "vertex_index", 1, np.int32)[:, 0]]
    uv = read(mesh.uv_layers[0].data, "uv", 2) * (1, -1) + (0, 1)
    part = np.repeat(read(mesh.loop_triangles, "material_index", 1, np.int32)[:, 0], 3)
    normals = read(mesh.loops, "normal", 3)
    lost = np.flatnonzero(np.linalg.norm(normals, axis=1) < .5)
    if len(lost):
        place = "x %.2f, y %.2f, z %.2f" % tuple(points[lost[0]])
        raise ValueError("a face is folded over near %s: move what is there by a centimetre" % place)
    table = [points, normals, uv, read(mesh.color_attributes["Light"].data, "color", 4)]
    kinds = np.array([m.name.split(".")[0] for m in mesh.materials])
    return [values[loops].astype(float) for values in table] + [kinds[part]]


def tangents(points, normals, uvs):
    """Which way u runs on the surface at each corner, and on which side v lies; corners come in threes."""
    a, b, c = points[0::3], points[1::3], points[2::3]
    d1, d2 = uvs[1::3] - uvs[0::3], uvs[2::3] - uvs[0::3]
    area = np.sign(d1[:, 0] * d2[:, 1] - d2[:, 0] * d1[:, 1])[:, None]
    u = np.repeat(((b - a) * d2[:, 1:] - (c - a) * d1[:, 1:]) * area, 3, 0)
    v = np.repeat(((c - a) * d1[:, :1] - (b - a) * d2[:, :1]) * area, 3, 0)
    u -= normals * (u * normals).sum(1, keepdims=True)
    long = np.linalg.norm(u, axis=1, keepdims=True)
    aside = np.cross(normals, np.where(np.abs(normals[:, 1:2]) < .9, (0, 1, 0), (1, 0, 0)))
    u = np.where(long > 1e-9, u / np.maximum(long, 1e-9), aside / np.maximum(np.linalg.norm(aside, axis=1, keepdims=True),
                                                                             1e-9))
    # glTF counts v downwards, and the bitangent is cross(normal, tangent) * w along growing v upwards
    return np.concatenate([u, np.where((np.cross(normals, u) * -v).sum(1) < 0, -1, 1)[:, None]], 1)


def shared(columns):
    """Corners that are equal in all columns become one vertex: the columns without copies, and the indices."""
    rows = np.concatenate([np.ascontiguousarray(c).view(np.uint8).reshape(len(c), -1) for c in columns], 1)
    keys = np.ascontiguousarray(rows).view([("", np.uint8, rows.shape[1])]).ravel()
    _, first, inverse = np.unique(keys, return_index=True, return_inverse=True)
    order = np.argsort(first)                         # in the order of their first use, which compresses well
    place = np.empty(len(order), int)
    place[order] = np.arange(len(order))
    return [c[first[order]] for c in columns], place[inverse]


class File:
    def __init__(self):
        self.gltf = {"asset": {"version": "2.0", "generator": "art/cars/pack.py"}, "scene": 0, "scenes": [{"nodes": []}],
                     "nodes": [], "meshes": [], "materials": [], "accessors": [], "bufferViews": []}
        self.binary = bytearray()
        self.triangles = self.vertices = 0

    def values(self, data, kind, shape, **more):
        """Numbers as an accessor; whole numbers stand for shares of their largest."""
        if kind != FLOAT and shape != "SCALAR":
            data = np.round(data * np.iinfo(KINDS[kind]).max)
            more["normalized"] = True
        data = np.ascontiguousarray(data.astype(KINDS[kind]))
        self.gltf["bufferViews"].append({"buffer": 0, "byteOffset": len(self.binary), "byteLength": data.nbytes})
        self.binary += data.tobytes() + bytes(-data.nbytes % 4)
        self.gltf["accessors"].append({"bufferView": len(self.gltf["bufferViews"]) - 1, "componentType": kind,
                                       "count": len(data), "type": shape, **more})
        return len(self.gltf["accessors"]) - 1

    def material(self, name):
        names = [m["name"] for m in self.gltf["materials"]]
        if name not in names:
            self.gltf["materials"].append({"name": name})
        return (names + [name]).index(name)

    def primitive(self, material, points, normals, uv, light, tangent=None):
        # No finer than the game keeps them, so that corners which hardly differ are one.
        columns = [np.round(points, 4).astype(np.float32), np.round(np.pad(normals, ((0, 0), (0, 1))) * 511).astype(np.int16),
                   np.round(uv * 65535).astype(np.uint16),
                   np.round(np.clip(light, 0, 1) * 255).astype(np.uint8)]
        if tangent is not None:
            columns.append(np.round(tangent * 127).astype(np.int8))
        columns, indices = shared(columns)
        points, normals, uv, light = columns[0], columns[1][:, :3] / 511, columns[2] / 65535, columns[3] / 255
        attributes = {
            "POSITION": self.values(points, FLOAT, "VEC3", min=points.min(0).tolist(), max=points.max(0).tolist()),
            "NORMAL": self.values(normals, SHORT, "VEC3"), "TEXCOORD_0": self.values(uv, USHORT, "VEC2"),
            "COLOR_0": self.values(light, UBYTE, "VEC4")}
        if tangent is not None:
            attributes["TANGENT"] = self.values(columns[4] / 127, BYTE, "VEC4")
        self.triangles += len(indices) // 3
        self.vertices += len(points)
        return {"attributes": attributes, "material": self.material(material),
                "indices": self.values(indices, USHORT, "SCALAR")}

    def add(self, name, objects, at=(0, 0, 0), tilt=0.0):
        """One mesh from Blender objects in the car's frame (x forward, y left, z up); the game's front is +z.

        It stands at a place, its top leaning back by `tilt` degrees."""
        parts = [np.concatenate(column) for column in zip(*(corners(obj.data) for obj in objects))]
        points, normals, uv, light, kinds = parts
        points, normals = (v[:, (1, 2, 0)] for v in (points, normals))
        normals = normals / np.maximum(np.linalg.norm(normals, axis=1, keepdims=True), 1e-9)
        primitives = []
        if "CarPaint" in kinds:
            painted = kinds == "CarPaint"
            tangent = np.tile((1.0, 0, 0, 1), (len(points), 1))
            tangent[painted] = tangents(points[painted], normals[painted], uv[painted])
            light[:, 3] = ~painted
            primitives.append(self.primitive("CarPaint", points, normals, uv, light, tangent))
        else:
            for kind in sorted(set(kinds)):
                here = kinds == kind
                primitives.append(self.primitive(kind, points[here], normals[here], uv[here], light[here]))
        self.gltf["meshes"].append({"name": name, "primitives": primitives})
        x, y, z = at
        self.gltf["nodes"].append({"name": name, "mesh": len(self.gltf["meshes"]) - 1, "translation": [y, z, x],
                                   "rotation": [math.sin(math.radians(tilt / 2)), 0, 0, math.cos(math.radians(tilt / 2))]})

    def write(self, path):
        """To assets/models, all meshes under one root."""
        path = os.path.join(kit.MODELS, path)
        os.makedirs(os.path.dirname(path), exist_ok=True)
        nodes = self.gltf["nodes"]
        self.gltf["scenes"][0]["nodes"] = [len(nodes)]
        root = {"name": os.path.basename(path)[:-4], "children": list(range(len(nodes)))}
        gltf = self.gltf | {"nodes": nodes + [root], "buffers": [{"byteLength": len(self.binary)}]}
        text = json.dumps(gltf, separators=(",", ":")).encode()
        text += b" " * (-len(text) % 4)
        with open(path, "wb") as file:
            file.write(struct.pack("<III", 0x46546C67, 2, 28 + len(text) + len(self.binary)))
            file.write(struct.pack("<II", len(text), 0x4E4F534A) + text)
            file.write(struct.pack("<II", len(self.binary), 0x004E4942) + self.binary)
