"""Builds the cars of models.py: their models, and the templates that the game makes them from.

    blender -b -P art/cars/build.py               all of them, several at a time
    blender -b -P art/cars/build.py -- 12 30      these; "towtruck" is one too
"""
import os
import subprocess
import sys

HERE = os.path.dirname(os.path.realpath(__file__))
sys.path[:0] = [HERE, os.path.dirname(HERE)]
import bpy  # noqa: E402
import cabin  # noqa: E402
import face  # noqa: E402
import kit  # noqa: E402
import layout  # noqa: E402
import mouldings  # noqa: E402
import outside  # noqa: E402
import wheels  # noqa: E402
from body import BodyShell  # noqa: E402
from extras import extras  # noqa: E402
from kit import Matrix, Shape, Vector  # noqa: E402
from models import MODELS, TOW_TRUCK  # noqa: E402
from pack import File  # noqa: E402
from templates import hubs, write_catalogue, write_template, write_tiers  # noqa: E402

AT_ONCE = 4


def near_parts(shell):
    """What wears the paint, what is fitted to it, the cabin, and the glass."""
    car, body, trim, inside, glass = shell.car, Shape(), Shape(), Shape(), Shape()
    shell.metal.build(shell.surface, {"paint": body, "second": body, "glass": glass, "panel": trim, "trim": trim, "gap": trim,
                                      "seal": trim},
                      {"paint": "CarPaint", "second": car.second, "glass": "CarGlass", "panel": (car.panel or ("",))[0],
                       "trim": "trim", "gap": "under", "seal": "chrome" if car.year < 1975 else "trim"})
    face.head_lamps(shell, trim)
    face.tail_lamps(shell, trim)
    for grille in car.grilles:
        face.grille(shell, trim, grille)
    face.badges(shell, trim)
    face.plate_backs(shell, trim)
    if car.blades:
        mouldings.bumpers(shell, trim)
    mouldings.strips(shell, trim)
    mouldings.patches(shell, trim)
    outside.flanks(shell, trim, body)
    outside.wipers(shell, trim)
    outside.wells(shell, trim)
    if car.bed:
        outside.bed(shell, trim)
    extras(shell, trim, body)
    cabin.cabin(shell, inside)
    cabin.lining(shell, inside)
    return body, trim, inside, glass


def far_part(shell):
    """The whole car as one mesh; it also throws the shadow, so it keeps a little inside the near one."""
    car, shape, segments = shell.car, Shape(), (5, 12)[shell.detail]
    glass = "cabin" if car.open else "car pane"       # one looks through an open car's, onto its seats
    shell.metal.plain(shape, shell.surface, {"paint": "CarPaint", "glass": glass, "trim": "trim", "second": car.second,
                                             "panel": (car.panel or ("",))[0]}, inset=.02)
    outside.underside(shell, shape)
    face.far_face(shell, shape)
    if car.blades:
        mouldings.bumpers(shell, shape)
    if shell.detail:
        mouldings.patches(shell, shape)
        outside.far_mirrors(shell, shape)
    extras(shell, shape, shape)
    if car.open:
        cabin.far_hollow(shell, shape)
    for _, (x, y, z) in hubs(car, shell.surface):
        way = 1 if y > 0 else -1
        shape.add(wheels.far_wheel(car, segments), Matrix.Translation((x, y, z)) @ Matrix.Rotation(way * 1.5707963, 4, "Z"))
    shape.uvs = [uv or layout.uv("top", p) for uv, p in zip(shape.uvs, shape.points)]
    return shape


def blockers(car, surface):
    """Wheels that darken what is near them."""
    shape = Shape()
    for _, (x, y, z) in hubs(car, surface):
        shape.add(wheels.far_wheel(car, 10, well=False),
                  Matrix.Translation((x, y, z)) @ Matrix.Rotation((1 if y > 0 else -1) * 1.5707963, 4, "Z"))
    return shape.object("wheels")


def made(shape):
    """A Blender object without slivers that the gaps beside them have turned over: they would spoil the normals there."""
    def is_solid(ids):
        corners = [shape.points[i] for i in ids]
        area = sum(((a - corners[0]).cross(b - corners[0]) for a, b in zip(corners[1:], corners[2:])), Vector())
        return area.dot(sum((shape.normals[i] for i in ids), Vector())) > 1e-7
    shape.faces = [face for face in shape.faces if is_solid(face[0])]
    return shape.object("part")


def build(name):
    """Write the model and the template of one car."""
    kit.clear()
    model = TOW_TRUCK if name == "towtruck" else MODELS[int(name)]
    name = name if name == "towtruck" else "car" + name
    shell = BodyShell(model.car)
    body, trim, inside, glass = map(made, near_parts(shell))
    around = [blockers(model.car, shell.surface)]
    # small parts would stain the wide faces
    kit.bake_occlusion([body, glass], reach=1.0, rays=64, blockers=around, lift=.03)
    kit.bake_occlusion([trim], reach=1.0, blockers=around + [body, glass, inside])
    kit.bake_occlusion([inside], reach=.8, blockers=[body], bounce=.6)
    file = File()
    file.add("Body", [body, trim, inside])
    file.add("Glass", [glass])
    counts = [file.triangles]
    for detail in (1, 0):
        far = made(far_part(BodyShell(model.car, detail, shell)))
        kit.bake_occlusion([far], lift=.05)
        file.add("Body_LOD%d" % (2 - detail), [far])
        counts.append(file.triangles - sum(counts))
    file.write("cars/%s.glb" % name)
    write_template(name, model, shell)
    print("%-8s %-28s %5d %5d %4d triangles, %5d vertices %5d KB" % (
        name, model.car.name, *counts, file.vertices, len(file.binary) // 1024), flush=True)


def build_wheels():
    """One model with every design that some car wears."""
    kit.clear()
    file = File()
    for name in sorted({wheels.design(model.car) for model in MODELS}):
        kind, size, *white = name.split()
        obj = wheels.wheel(kind, wheels.SHARES[int(size)], bool(white)).object(name)
        kit.bake_occlusion([obj], reach=.12, ground=False)
        before = file.triangles
        file.add(name, [obj])
        print("wheel %-14s %4d triangles" % (name, file.triangles - before), flush=True)
    file.write("cars/wheels.glb")


def main():
    wanted = sys.argv[sys.argv.index("--") + 1:] if "--" in sys.argv else []
    if wanted:
        faults = 0
        for name in wanted:
            try:
                build(name)
            except ValueError as fault:
                faults += 1
                print("%s: %s" % (name, fault), flush=True)
        if faults:
            raise SystemExit(1)
        return
    write_catalogue(MODELS)
    write_tiers()
    build_wheels()
    names = ["towtruck"] + [str(n) for n in range(len(MODELS))]
    command = [bpy.app.binary_path, "-b", "-P", __file__, "--"]
    if any([run.wait() for run in [subprocess.Popen(command + names[k::AT_ONCE]) for k in range(AT_ONCE)]]):
        raise SystemExit("some cars can't be built")


if __name__ == "__main__":
    main()
