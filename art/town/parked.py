"""Cars of the town's people, parked along the streets: the game's own cars, each with its wheels and plates in one mesh.

    blender -b -P art/town/parked.py                    writes assets/models/parked/*.glb; art/cars/build.py comes first

Nobody opens or drives them, so they leave out what can't be seen by somebody who walks by. Their templates say where
wheels and plates belong. How open each corner is comes from the cars too: their panes let light in.
"""
import os
import re
import sys

HERE = os.path.dirname(os.path.realpath(__file__))
sys.path[:0] = [HERE, os.path.dirname(HERE)]
import bpy  # noqa: E402
from kit import MODELS, UP, BVHTree, Matrix, Shape, Vector, clear, directions, export, palette, place  # noqa: E402
from scrapyard import CARS, CELLS  # noqa: E402

PARKED = [("estate", "sea"), ("hatchback", "tomato"), ("saloon", "cream"), ("van", "sky"), ("off-roader", "moss"), ("coupe", "brass"),
          ("hatchback", "navy"), ("saloon", "plum")]
NUMBERS = ("BM 23 ROSE", "BM 41 OTTO", "BM 08 JAZZ", "BM 77 LUNA", "BM 15 FERN", "BM 92 KITE", "BM 36 PLUM", "BM 64 EDIE")
WHEEL = {"Rim": ("rim", "steel", "trim", "grille"), "Tyre": ("white cloth", "steel", "trim", "tyre")}     # what its pictures' cells show
QUIET = {"seat red": "seat dark"}                     # street lamps reach them: red ones look like lights behind the pane
FLOOR = .5                                            # a template's origin above the road
BELT = .8                                             # above it nothing but mirrors stands out
EYES = 4                                              # metres from which somebody looks in


def faces_of(file):
    """The faces of all meshes in a file, by their names: corners (point, normal, openness) and paint."""
    clear()
    bpy.ops.import_scene.gltf(filepath=os.path.join(MODELS, "cars", file + ".glb"))
    found = {}
    for body in [obj for obj in bpy.data.objects if obj.type == "MESH"]:
        mesh, world, faces = body.data, body.matrix_world, []
        uv, light = mesh.uv_layers[0].data, mesh.color_attributes[0].data
        names = [material.name.split(".")[0] for material in mesh.materials]
        mesh.calc_normals_split()
        for p in mesh.polygons:
            u, v, kind = *uv[p.loop_start].uv, names[p.material_index]
            if kind in WHEEL:
                paint = WHEEL[kind][int(u * 4)]
            elif kind == "CarPaint" and light[p.loop_start].color[3] > .5:
                paint = CELLS.get((int(u * palette.CELLS), int((1 - v) * palette.CELLS) % 16), "trim")
            else:
                paint = kind
            faces.append(([(world @ mesh.vertices[mesh.loops[i].vertex_index].co, world.to_3x3() @ mesh.loops[i].normal, light[i].color[0])
                           for i in p.loop_indices], paint.replace(" lit", "")))
        found[body.name] = faces
    return found


def moved(faces, matrix):
    turn = matrix.to_3x3().inverted().transposed()
    return [([(matrix @ p, (turn @ n).normalized(), light) for p, n, light in corners], paint) for corners, paint in faces]


def fitted(kind, wheels, number):
    """Wheels and plates, where the car's template has them."""
    with open(os.path.join(MODELS, "..", "templates", "car%d.xml" % CARS[kind]), encoding="utf-8") as file:
        template, faces = file.read(), []
    at = {name: Vector((-float(x), -float(z), float(y) + FLOOR))
          for name, x, y, z in re.findall(r'path="(\w+)" position="(\S+) (\S+) (\S+)"', template)}
    design = re.search(r'path="wheel" scale="(\S+) \S+ (\S+)"><MeshRenderer mesh="cars/wheels:([^"]+)"', template)
    for name in ("WheelFL", "WheelFR", "WheelRL", "WheelRR"):
        size, wide = float(design[1]), float(design[2])
        turn = place(at[name], 90 if at[name].x > 0 else -90)
        faces += moved(wheels[design[3]], turn @ Matrix.Diagonal((size, wide, size, 1)))
    for name, turn in (("FrontPlate", 0), ("RearPlate", 180)):
        board = Shape()
        board.polygon([(-.24, 0, -.055), (.24, 0, -.055), (.24, 0, .055), (-.24, 0, .055)], "plate")
        board.text(number, .074, "trim", place((0, -.002, 0)), 1)
        faces += moved([([(board.points[i], board.normals[i], 1) for i in ids], paint) for ids, paint in board.faces], place(at[name], turn))
    return faces


def seen(faces):
    """Those that somebody who walks round the car can see, also through its panes."""
    points, polygons = [], []
    for corners, paint in faces:
        if paint != "CarGlass":
            polygons.append([len(points) + k for k in range(len(corners))])
            points += [corner[0] for corner in corners]
    tree, ways = BVHTree.FromPolygons(points, polygons), directions(60)

    def is_seen(corners):
        normal = sum((n for _, n, _ in corners), Vector()).normalized()
        frame = UP.rotation_difference(normal).to_matrix()
        middle = sum((p for p, _, _ in corners), Vector()) / len(corners)
        starts = [middle + normal * .004, *(p.lerp(middle, .1) + normal * .004 for p, _, _ in corners)]
        return any(way.z > -.25 and tree.ray_cast(start, way, EYES)[3] is None for way in (frame @ ray for ray in ways) for start in starts)
    return [face for face in faces if face[1] == "CarGlass" or is_seen(face[0])]


def mirrors(faces, body):
    """Of the finer faces those that stand out beside the coarser panes: without them it would change its outline."""
    side = max(abs(p.x) for corners, paint in body for p, _, _ in corners if paint == "car pane")
    return [face for face in faces if all(abs(p.x) > side and p.z > BELT for p, _, _ in face[0])]


def build(name, paint, levels):
    clear()
    root = None
    for level, faces in enumerate(levels):
        shape, lights, known = Shape(), [], {}

        def vertex(p, n):                             # faces that meet share it
            key = tuple(round(v, 3) for v in (*p, *n))
            if key not in known:
                known[key] = shape.vertex(p, n)
            return known[key]
        for corners, colour in faces:
            shape.face([vertex(p, n) for p, n, _ in corners], paint if colour == "CarPaint" else QUIET.get(colour, colour))
            lights += [light for _, _, light in corners]
        obj = shape.object(name + ("_LOD%d" % level if level else ""), root)
        for loop, light in zip(obj.data.color_attributes["Light"].data, lights):
            loop.color = (light, *loop.color[1:])
        root = root or obj
    export("parked/%s.glb" % name, [root])


def main():
    wheels, made = faces_of("wheels"), {}
    for (kind, paint), number in zip(PARKED, NUMBERS):
        if kind not in made:
            made[kind] = faces_of("car%d" % CARS[kind])
        car = made[kind]
        near = seen(car["Body"] + car["Glass"] + fitted(kind, wheels, number))
        far = car["Body_LOD2"] + mirrors(car["Body_LOD1"], car["Body_LOD2"])
        build("%s_%s" % (kind.replace("-", ""), paint), paint, [near, car["Body_LOD1"], far])


if __name__ == "__main__":
    main()
