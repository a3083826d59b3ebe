"""The people of Brassmeadow: a description each, and the shapes they share.

    blender -b -P art/people/family.py                  writes assets/models/people
"""
import os
import sys
from types import SimpleNamespace

HERE = os.path.dirname(os.path.realpath(__file__))
sys.path[:0] = [HERE, os.path.dirname(HERE)]

import body  # noqa: E402
import gltf  # noqa: E402
import head  # noqa: E402
import kit  # noqa: E402
import motion  # noqa: E402
from figure import Figure  # noqa: E402
from skeleton import BONES, SIDES  # noqa: E402


def build(figure, name, paints):
    """A Blender mesh with the colours of one person."""
    shape = kit.Shape()
    for point, normal in zip(figure.points, figure.normals()):
        shape.vertex(point, normal)
    for ids, paint in figure.faces:
        shape.face(ids, paints.get(paint, paint))
    obj = shape.object(name)
    kit.bake_occlusion([obj], reach=.5)
    return obj


def anna():
    m = SimpleNamespace(hips=.156, seat=.106, belly=.100, waist=.128, chest=.142, bust=.114, neck=.047, arm=.047, hand=.95,
                        leg=.080, jaw=.93, cheeks=1, eyes=1, brow_height=0, brow_arch=.003, brow_tilt=-.002, brows=.8,
                        nose=.9, mouth=1, smile=.006, ears=0)
    f = Figure()
    body.top(f, m, "brass cloth")
    body.trousers(f, m, "plum cloth")
    body.neck(f, m)
    for f.side in SIDES:
        body.hand(f, m)
        body.shoe(f, "shoe", "rubber")
    skull = head.head(f, m, None)
    line = head.curve([(0, 1.640), (25, 1.645), (50, 1.62), (76, 1.42), (106, 1.38), (142, 1.36), (180, 1.35)])
    head.hair(f, skull, lambda d: line(abs(d)), lambda d, s: .018, hang=1)
    return f


def main():
    kit.clear()
    figure = anna()
    paints = {"brow": "hair", "blush": "cheek", "shine": "white"}
    print(figure.triangles(), gltf.write_model("people/anna.glb", BONES, [(build(figure, "anna", paints), figure)]))
    clips = {name: (seconds, lambda t, name=name: motion.sample(name, t)) for name, (_, seconds) in motion.CLIPS.items()}
    print(gltf.write_clips("people/clips.glb", BONES, clips))


if __name__ == "__main__":
    main()
