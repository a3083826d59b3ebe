"""The last touch on an exported car: tangents for the paint, and exact names for the wheels."""
import json
import struct

import numpy as np


def read(path):
    with open(path, "rb") as file:
        data = file.read()
    size = struct.unpack_from("<I", data, 12)[0]
    return json.loads(data[20:20 + size]), bytearray(data[28 + size:])


def write(path, gltf, binary):
    binary += bytes(-len(binary) % 4)
    gltf["buffers"] = [{"byteLength": len(binary)}]
    text = json.dumps(gltf, separators=(",", ":")).encode()
    text += b" " * (-len(text) % 4)
    with open(path, "wb") as file:
        file.write(struct.pack("<III", 0x46546C67, 2, 28 + len(text) + len(binary)))
        file.write(struct.pack("<II", len(text), 0x4E4F534A) + text)
        file.write(struct.pack("<II", len(binary), 0x004E4942) + binary)


def tangents(points, normals, uvs, triangles):
    """Which way u runs on the surface at each vertex, and on which side v lies."""
    a, b, c = (points[triangles[:, k]] for k in range(3))
    ua, ub, uc = (uvs[triangles[:, k]] for k in range(3))
    d1, d2 = ub - ua, uc - ua
    area = d1[:, 0] * d2[:, 1] - d2[:, 0] * d1[:, 1]
    along_u = ((b - a) * d2[:, 1:] - (c - a) * d1[:, 1:]) * np.sign(area)[:, None]
    along_v = ((c - a) * d1[:, :1] - (b - a) * d2[:, :1]) * np.sign(area)[:, None]
    u, v = np.zeros_like(points), np.zeros_like(points)
    for k in range(3):
        np.add.at(u, triangles[:, k], along_u)
        np.add.at(v, triangles[:, k], along_v)
    u -= normals * (u * normals).sum(1, keepdims=True)
    long = np.linalg.norm(u, axis=1, keepdims=True)
    aside = np.cross(normals, np.where(np.abs(normals[:, 1:2]) < .9, (0, 1, 0), (1, 0, 0)))
    u = np.where(long > 1e-9, u / np.maximum(long, 1e-9), aside / np.linalg.norm(aside, axis=1, keepdims=True))
    # glTF counts v downwards, and the bitangent is cross(normal, tangent) * w along growing v upwards
    side = np.where((np.cross(normals, u) * -v).sum(1) < 0, -1, 1)
    return np.concatenate([u, side[:, None]], 1).astype(np.float32)


def finish(path):
    gltf, binary = read(path)
    kinds = {5121: np.uint8, 5123: np.uint16, 5125: np.uint32, 5126: np.float32}

    def values(i):
        accessor = gltf["accessors"][i]
        view = gltf["bufferViews"][accessor["bufferView"]]
        width = {"SCALAR": 1, "VEC2": 2, "VEC3": 3, "VEC4": 4}[accessor["type"]]
        found = np.frombuffer(binary, kinds[accessor["componentType"]], accessor["count"] * width, view.get("byteOffset", 0))
        return found.reshape(-1, width)

    for node in gltf["nodes"]:
        if node["name"].startswith("wheel"):
            node["name"] = "wheel"
    painted = {i for i, m in enumerate(gltf["materials"]) if m["name"] == "CarPaint"}
    for mesh in gltf["meshes"]:
        for part in mesh["primitives"]:
            if part["material"] not in painted:
                continue
            a = part["attributes"]
            new = tangents(values(a["POSITION"]).astype(float), values(a["NORMAL"]).astype(float),
                           values(a["TEXCOORD_0"]).astype(float), values(part["indices"]).reshape(-1, 3).astype(int))
            a["TANGENT"] = len(gltf["accessors"])
            gltf["accessors"].append({"bufferView": len(gltf["bufferViews"]), "componentType": 5126, "count": len(new),
                                      "type": "VEC4"})
            gltf["bufferViews"].append({"buffer": 0, "byteOffset": len(binary), "byteLength": new.nbytes})
            binary += new.tobytes()
    write(path, gltf, binary)
