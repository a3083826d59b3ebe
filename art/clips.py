"""Writes small clips as glTF: nodes without meshes that move and turn.

    write("player/strokes.glb", {"Bob": {"Swing": ([0, .2, .4], moves, turns)}})

For each clip its nodes, and for each node the seconds of its keys with a place and Euler degrees (x, y, z) for
each, both in Blender's frame; one of the two may be None.
"""
import math
import os
import sys

HERE = os.path.dirname(os.path.realpath(__file__))
sys.path[:0] = [HERE, os.path.join(HERE, "people")]
from mathutils import Euler  # noqa: E402

from gltf import File, turned, yup  # noqa: E402


def write(path, clips):
    file = File()
    names = sorted({name for nodes in clips.values() for name in nodes})
    file.gltf["nodes"] = [{"name": "Top", "children": list(range(1, len(names) + 1))}]
    file.gltf["nodes"] += [{"name": name} for name in names]
    file.gltf["animations"] = []
    for clip, nodes in clips.items():
        channels, samplers = [], []
        for name, (times, places, angles) in nodes.items():
            keys = file.accessor(times, "SCALAR", bounds=True)
            tracks = []
            if places:
                tracks.append(("translation", "VEC3", [yup(p) for p in places]))
            if angles:
                turns = [Euler([math.radians(a) for a in angle]).to_quaternion() for angle in angles]
                tracks.append(("rotation", "VEC4", [turned(q) for q in turns]))
            for kind, shape, values in tracks:
                channels.append({"sampler": len(samplers), "target": {"node": 1 + names.index(name), "path": kind}})
                samplers.append({"input": keys, "output": file.accessor(values, shape)})
        file.gltf["animations"].append({"name": clip, "channels": channels, "samplers": samplers})
    return file.save(path)


def smooth(points, rate=30):
    """Keys that ease through (second, value) points; values are tuples."""
    times, values = [], []
    for (t0, a), (t1, b) in zip(points, points[1:]):
        count = max(1, round((t1 - t0) * rate))
        for k in range(count):
            u = k / count
            u = u * u * (3 - 2 * u)
            times.append(t0 + (t1 - t0) * k / count)
            values.append(tuple(x + (y - x) * u for x, y in zip(a, b)))
    return times + [points[-1][0]], values + [tuple(points[-1][1])]
