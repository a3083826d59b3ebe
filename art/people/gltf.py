"""Writes people as glTF: meshes on a shared skeleton, and clips.

Blender's own exporter would give every bone of every clip a place, and so one person's proportions to all;
here only the hips have one.
"""
import json
import os
import struct

import numpy as np
from mathutils import Matrix

import kit
from skeleton import inverse_binds, local_pose


def yup(v):
    return v[0], v[2], -v[1]


def turned(q):
    return q.x, q.z, -q.y, q.w


class File:
    def __init__(self):
        self.binary, self.views, self.accessors = bytearray(), [], []
        self.gltf = {"asset": {"version": "2.0", "generator": "art/people"}, "scene": 0}

    def accessor(self, values, kind, dtype=np.float32, normalized=False, bounds=False, target=None):
        values = np.ascontiguousarray(values, dtype)
        view = {"buffer": 0, "byteOffset": len(self.binary), "byteLength": values.nbytes}
        if target:
            view["target"] = target
        entry = {"bufferView": len(self.views), "count": len(values), "type": kind,
                 "componentType": {"float32": 5126, "uint8": 5121, "uint16": 5123}[values.dtype.name]}
        if normalized:
            entry["normalized"] = True
        if bounds:
            entry.update(min=np.atleast_1d(values.min(0)).tolist(), max=np.atleast_1d(values.max(0)).tolist())
        self.binary += values.tobytes() + bytes(-values.nbytes % 4)
        self.views.append(view)
        self.accessors.append(entry)
        return len(self.accessors) - 1

    def skeleton(self, bones, first):
        """Nodes of the bones, the first of them being number `first`."""
        nodes = []
        for name, bone in bones.items():
            place, rotation = local_pose(bones, name)
            node = {"name": name, "translation": [round(v, 6) for v in yup(place)]}
            if abs(rotation.w) < .999999:
                node["rotation"] = [round(v, 7) for v in turned(rotation)]
            children = [first + k for k, b in enumerate(bones.values()) if b.parent == name]
            if children:
                node["children"] = children
            nodes.append(node)
        return nodes

    def save(self, path):
        path = os.path.join(kit.MODELS, path)
        os.makedirs(os.path.dirname(path), exist_ok=True)
        self.gltf.update(scenes=[{"nodes": [0]}], accessors=self.accessors, bufferViews=self.views,
                         buffers=[{"byteLength": len(self.binary)}])
        text = json.dumps(self.gltf, separators=(",", ":")).encode()
        text += b" " * (-len(text) % 4)
        with open(path, "wb") as file:
            file.write(struct.pack("<III", 0x46546C67, 2, 28 + len(text) + len(self.binary)))
            file.write(struct.pack("<II", len(text), 0x4E4F534A) + text)
            file.write(struct.pack("<II", len(self.binary), 0x004E4942) + self.binary)
        return os.path.getsize(path)


def corners(obj, figure, order):
    """One vertex for each different corner of a Blender mesh, and the triangles between them."""
    mesh = obj.data
    mesh.calc_normals_split()
    mesh.calc_loop_triangles()
    light, uvs, known, rows, indices = mesh.color_attributes["Light"].data, mesh.uv_layers[0].data, {}, [], []
    for triangle in mesh.loop_triangles:
        for k in triangle.loops:
            loop = mesh.loops[k]
            uv = tuple(uvs[k].uv)
            if (loop.vertex_index, uv) not in known:
                known[loop.vertex_index, uv] = len(rows)
                weights = sorted(figure.weights[loop.vertex_index].items(), key=lambda item: -item[1])
                shares = [round(255 * w) for _, w in weights]
                shares[0] += 255 - sum(shares)
                rest = [0] * (4 - len(weights))
                rows.append((yup(mesh.vertices[loop.vertex_index].co), yup(loop.normal), (uv[0], 1 - uv[1]),
                             [round(255 * c) for c in light[k].color], [order[n] for n, _ in weights] + rest,
                             shares + rest))
            indices.append(known[loop.vertex_index, uv])
    return rows, indices


def yup_matrix(m):
    turn = Matrix(((1, 0, 0, 0), (0, 0, 1, 0), (0, -1, 0, 0), (0, 0, 0, 1)))
    return turn @ m @ turn.inverted()


def write(path, bones, objects=(), clips=None, scale=1.0):
    """`objects` are pairs of a Blender mesh and the figure that it was made from; `clips` hold for each name the
    seconds and a function of the time that gives a pose.  Returns the file's size."""
    file, first = File(), 1 + len(objects)
    top = {"name": os.path.splitext(os.path.basename(path))[0], "children": list(range(1, first + 1))}
    if scale != 1:
        top["scale"] = [scale] * 3
    meshes = [{"name": obj.name, "mesh": k, "skin": 0} for k, (obj, _) in enumerate(objects)]
    file.gltf["nodes"] = [top] + meshes + file.skeleton(bones, first)
    if objects:
        binds = [[c for column in yup_matrix(m).transposed() for c in column] for m in inverse_binds(bones)]
        file.gltf.update(
            meshes=[{"name": obj.name, "primitives": [mesh(file, obj, figure, bones)]} for obj, figure in objects],
            materials=[{"name": "Town"}],
            skins=[{"joints": list(range(first, first + len(bones))), "skeleton": first,
                    "inverseBindMatrices": file.accessor(binds, "MAT4")}])
    if clips:
        file.gltf["animations"] = [animation(file, name, seconds, pose_at, bones, first)
                                   for name, (seconds, pose_at) in clips.items()]
    return file.save(path)


def mesh(file, obj, figure, bones):
    rows, indices = corners(obj, figure, {name: k for k, name in enumerate(bones)})
    points, normals, uvs, light, joints, weights = zip(*rows)
    return {"material": 0, "indices": file.accessor(indices, "SCALAR", np.uint16, target=34963), "attributes": {
        "POSITION": file.accessor(points, "VEC3", bounds=True, target=34962),
        "NORMAL": file.accessor(normals, "VEC3", target=34962),
        "TEXCOORD_0": file.accessor(uvs, "VEC2", target=34962),
        "COLOR_0": file.accessor(light, "VEC4", np.uint8, True, target=34962),
        "JOINTS_0": file.accessor(joints, "VEC4", np.uint8, target=34962),
        "WEIGHTS_0": file.accessor(weights, "VEC4", np.uint8, True, target=34962)}}


def animation(file, name, seconds, pose_at, bones, first):
    """Bones that only rest are left out, and slow clips need fewer keys."""
    rate = 30 if seconds < 1.5 else 20 if seconds < 5 else 10
    count = max(2, round(seconds * rate) + 1)
    times = [seconds * k / (count - 1) for k in range(count)]
    poses = [pose_at(t) for t in times]
    inputs, channels, samplers = {}, [], []

    def channel(bone, kind, values, rest):
        values = np.array(values, np.float32)
        if np.abs(values - values[0]).max() < 1e-4:
            values = values[:1]
            if np.abs(values[0] - rest).max() < 1e-4:
                return
        if len(values) not in inputs:
            inputs[len(values)] = file.accessor(times[:len(values)], "SCALAR", bounds=True)
        samplers.append({"input": inputs[len(values)], "output": file.accessor(values, "VEC%d" % values.shape[1])})
        channels.append({"sampler": len(samplers) - 1, "target": {"node": first + bone, "path": kind}})
    for k, bone in enumerate(bones):
        rest, quaternions = local_pose(bones, bone)[1], []
        for pose in poses:
            q = pose.turns.get(bone, rest).copy()
            if q.dot(quaternions[-1] if quaternions else rest) < 0:     # the short way round
                q.negate()
            quaternions.append(q)
        channel(k, "rotation", [turned(q) for q in quaternions], turned(rest))
        if any(bone in pose.scales for pose in poses):
            channel(k, "scale", [[p.scales.get(bone, (1, 1, 1))[i] for i in (0, 2, 1)] for p in poses], (1, 1, 1))
    top = next(iter(bones.values())).position
    channel(0, "translation", [yup(pose.hips) for pose in poses], yup(top))
    return {"name": name, "channels": channels, "samplers": samplers}
