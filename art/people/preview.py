"""Pictures to judge people by, in any moment of any clip.

    blender -b -P art/people/preview.py -- OUT.png lineup             all people
    blender -b -P art/people/preview.py -- OUT.png faces anna bruno   near, as in a talk
    blender -b -P art/people/preview.py -- OUT.png Walk anna 10       ten moments of a clip
"""
import os
import sys

HERE = os.path.dirname(os.path.realpath(__file__))
sys.path[:0] = [HERE, os.path.dirname(HERE)]

import family  # noqa: E402
import kit  # noqa: E402
import gestures  # noqa: E402
from skeleton import inverse_binds, world  # noqa: E402


def posed(obj, figure, pose, at=(0, 0, 0), turn=0.0, scale=1.0):
    """A copy of a mesh, moved by its bones as the game does it."""
    matrices = {name: matrix @ bind for (name, matrix), bind in
                zip(world(pose.bones, pose.turns, pose.hips, pose.scales).items(), inverse_binds(pose.bones))}
    copy = obj.copy()
    copy.data = obj.data.copy()
    normals = []
    for vertex, normal, weights in zip(copy.data.vertices, figure.normals(), figure.weights):
        total = sum((matrices[name] * weight for name, weight in weights.items()), kit.Matrix() * 0)
        vertex.co = total @ vertex.co
        normals.append((total.to_3x3() @ normal).normalized())
    copy.data.normals_split_custom_set_from_vertices(normals)
    copy.matrix_world = kit.place(at, turn, scale=scale)
    kit.bpy.context.scene.collection.objects.link(copy)
    return copy


def main():
    path, what, *rest = sys.argv[sys.argv.index("--") + 1:]
    kit.clear()
    count = int(rest.pop()) if rest and rest[-1].isdigit() else 8
    people = [p for p in family.PEOPLE if p.name in rest or not rest]
    if what in gestures.CLIPS and not rest:
        people = people[:1]
    made = []
    for person in people:
        figure = person.figure()
        made.append((person, family.build(figure, person.name, person.paints()), figure))
    shown = []
    if what == "lineup":
        for k, (person, obj, figure) in enumerate(made):
            pose = gestures.sample("Idle", k * 1.7)
            row = k % 2
            shown.append(posed(obj, figure, pose, (k * .48, row * 1.0, 0), (k * 37 % 40) - 20, person.scale))
        kit.preview(path, shown, size=(1500, 640), turn=0, above=5, fov=16)
    elif what == "faces":
        for k, (person, obj, figure) in enumerate(made):
            shown.append(posed(obj, figure, gestures.sample("Idle", .4), (k * .62, 0, 0), (-32, 8, 30)[k % 3], person.scale))
        middle = (len(made) - 1) * .31
        kit.preview(path, shown, eye=(middle, -1.5 * max(1, len(made) / 2.4), 1.62), target=(middle, 0, 1.44), fov=30,
                    size=(1500, 640), samples=32)
    else:
        seconds = gestures.CLIPS[what][1]
        for row, turn in enumerate((0, 90)):
            for k in range(count):
                for person, obj, figure in made:
                    shown.append(posed(obj, figure, gestures.sample(what, seconds * k / count),
                                       (k * 1.05, row * 1.5, row * 1.95), turn, person.scale))
        kit.preview(path, shown, size=(1600, 900), turn=0, above=0, fov=8, samples=12, floor=None)


if __name__ == "__main__":
    main()
