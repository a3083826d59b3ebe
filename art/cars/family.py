"""The car family: every car is a few numbers.

    blender -b -P art/cars/family.py                    writes assets/models/cars/*.glb
    blender -b -P art/cars/family.py -- hatchback       only these

To add a car, add a Car(...) to FAMILY (car.py tells what the numbers mean), or one that is like
another: HATCHBACK.like("city car", "sky", long=.90, high=1.04, lamp=Lamp(...)).  Numbers that
cannot make a car are refused.
"""
import math
import os
import sys

HERE = os.path.dirname(os.path.realpath(__file__))
sys.path[:0] = [HERE, os.path.dirname(HERE)]
import bpy  # noqa: E402
import numpy as np  # noqa: E402

import cabin  # noqa: E402
import face  # noqa: E402
import kit  # noqa: E402
import layout  # noqa: E402
import outside  # noqa: E402
from body import BodyShell  # noqa: E402
from car import Car, Grille, Lamp  # noqa: E402
from kit import Matrix, Shape, Vector  # noqa: E402
from pack import finish  # noqa: E402
from sockets import sockets  # noqa: E402
from wheels import far_wheel, wheel  # noqa: E402

HATCHBACK = Car("hatchback", "tomato", lamp=Lamp(.56, .62, .135, .118), markers=((.62, .40, .055, .022),),
                grilles=(Grille(.49, .33, .045, 6, "chrome", 1, smile=.025),), extras=("visor",))

FAMILY = [
    HATCHBACK,
    Car("saloon", "sea", wheelbase=2.66, nose=.76, tail=.98, width=1.76, rim=("seven", .72),
        shoulder=(.75, .93, .97, .95), screen=(.86, .14), back=(-1.00, -1.62), roof=(1.38, 1.35), tumble=.26, hatch=False,
        pillars=((-.24, -.28), (-1.14, -.94)), panes="ww-", doors=2, door=.66, seats=(-.02, -.86),
        lamp=Lamp(.58, .63, .165, .080, 4.5, .05, .1), tail_lamp=Lamp(.62, .78, .170, .070, 4.5),
        grilles=(Grille(.60, .28, .085, 5, "chrome", -9), Grille(.33, .42, .035)),
        badge=(.72, .90), bumper=(.48, .56), plate=(.42, .62)),
    Car("estate", "navy", wheelbase=2.68, nose=.74, tail=.90, width=1.76, rim=("six", .70),
        shoulder=(.75, .93, .97, .97), screen=(.88, .18), back=(-1.86, -2.16), roof=(1.42, 1.42), back_bow=.04,
        pillars=((-.22, -.26), (-1.10, -1.10)), panes="www", doors=2, door=.68, seats=(0, -.84),
        lamp=Lamp(.59, .63, .150, .088, 6), tail_lamp=Lamp(.72, .80, .060, .150, 5),
        grilles=(Grille(.62, .36, .062, 7, "chrome", 1), Grille(.34, .50, .035)), extras=("rails",), plate=(.42, .66)),
    Car("coupe", "plum", wheelbase=2.56, nose=.76, tail=.84, width=1.80, sill=.17, wheel=.335, rim=("ten", .74),
        shoulder=(.68, .87, .93, .90), haunch=.025, screen=(.74, -.02), back=(-.76, -1.58), roof=(1.26, 1.22), tumble=.30,
        frame=.085, hatch=False, pillars=((-.56, -.56),), panes="w-", door=.56, seats=(-.10, -.80),
        lamp=Lamp(.60, .575, .180, .050, 2.8, .22, .3), tail_lamp=Lamp(.60, .74, .210, .048, 4),
        grilles=(Grille(.36, .42, .070, 5),), badge=(.60, .82), bumper=(.46, .54), plate=(.30, .58), hood=.62),
    Car("sports", "apricot", wheelbase=2.44, nose=.76, tail=.74, width=1.84, sill=.14, tyre=.23, rim=("twin", .76),
        shoulder=(.62, .80, .87, .84), haunch=.045, screen=(.62, .00), back=(-.58, -1.36), roof=(1.13, 1.09), tumble=.34,
        frame=.10, hatch=False, pillars=((-.52, -.44),), panes="w-", door=.46, seats=(-.16,),
        lamp=Lamp(.62, .535, .125, .085, slant=.12), tail_lamp=Lamp(.66, .66, .060, .060), tail_lamps=2,
        grilles=(Grille(.30, .42, .060, 3.5, smile=.04),), badge=(.50, .76), bumper=(.40, .48), plate=(.26, .48), hood=.55),
    Car("off-roader", "moss", wheelbase=2.50, nose=.60, tail=.60, width=1.80, sill=.38, wheel=.40, tyre=.24, rim=("steel", .62),
        shoulder=(1.00, 1.13, 1.16, 1.15), screen=(.76, .48), back=(-1.62, -1.74), roof=(1.76, 1.76), dome=.02, tumble=.12,
        waist=.008, corner=(.22, .18), bow=(.06, .04), clad=.50,
        pillars=((-.14, -.14), (-.94, -.94)), panes="www", doors=2, door=.60, seats=(-.05, -.90),
        lamp=Lamp(.56, .86, .105, .105), tail_lamp=Lamp(.76, .96, .050, .120, 5),
        grilles=(Grille(.86, .36, .085, 7, "trim", -7),), badge=(.96, 1.22), bumper=(.68, .70), plate=(.58, .58), hood=.96,
        extras=("rack", "spare")),
    Car("pick-up", "brass", wheelbase=3.05, nose=.72, tail=1.00, width=1.82, sill=.35, wheel=.385, tyre=.23, rim=("steel", .62),
        shoulder=(.98, 1.08, 1.11, 1.09), screen=(.98, .56), back=(-.46, -.60), roof=(1.68, 1.68), dome=.02, tumble=.14,
        back_bow=.01, crown=.012, corner=(.24, .16), bow=(.08, .03), bed=.66, hatch=False,
        pillars=((-.34, -.32),), panes="w-", door=.78, seats=(.10,),
        lamp=Lamp(.66, .84, .110, .095, 6, bulbs=((0, .78),)), tail_lamp=Lamp(.80, .88, .045, .130, 5.5),
        grilles=(Grille(.84, .46, .095, 6, "chrome", 2),), badge=(.84, .90), bumper=(.64, .66), plate=(.54, .56), hood=.95),
    Car("van", "sky", wheelbase=2.80, nose=.68, tail=.78, width=1.84, sill=.22, wheel=.335, rim=("steel", .64),
        shoulder=(.88, 1.09, 1.12, 1.12), screen=(1.16, .62), back=(-2.02, -2.10), roof=(1.86, 1.90), dome=.02, tumble=.08,
        ledge=.035, waist=.004, back_bow=.01, corner=(.30, .14), bow=(.10, .02), clad=.34, track=True,
        pillars=((.06, .04), (-.86, -.86)), panes="w--", doors=2, door=.94, seats=(.36,),
        lamp=Lamp(.64, .76, .115, .115), tail_lamp=Lamp(.82, .92, .045, .170, 5),
        grilles=(Grille(.75, .34, .045, 6, "trim", 1, smile=.03),), badge=(.87, 1.04), bumper=(.56, .56), plate=(.44, .50), hood=.86),
]


TURN = Matrix.Rotation(-math.pi / 2, 4, "Z")          # x forward becomes -y forward


def near_parts(shell, paint):
    """Body, Glass, Trim and Plate."""
    body, glass, trim = Shape(), Shape(), Shape()
    shell.metal.build(shell.surface, {"paint": body, "glass": glass, "trim": trim, "gap": trim, "seal": trim},
                      {"paint": "CarPaint", "glass": "CarGlass", "trim": "trim", "gap": "under", "seal": "trim"})
    face.head_lamps(shell, trim)
    face.tail_lamps(shell, trim)
    for grille in shell.car.grilles:
        face.grille(shell, trim, grille)
    face.badges(shell, trim)
    plate = face.plates(shell, trim)
    outside.flanks(shell, trim, body)
    outside.wipers(shell, trim)
    outside.wells(shell, trim)
    outside.extras(shell, trim, body)
    cabin.cabin(shell, trim)
    cabin.lining(shell, trim)
    return {"Body": Shape().add(body, swap={"CarPaint": paint}), "Glass": glass, "Trim": trim, "Plate": plate}


def far_part(shell, track, paint):
    """The whole car as one mesh; it also throws the shadow, so it keeps a little inside the near one."""
    car, shape, segments = shell.car, Shape(), (6, 12)[shell.detail]
    shell.metal.plain(shape, shell.surface, {"paint": "CarPaint", "glass": "window", "trim": "trim"}, inset=.02)
    outside.underside(shell, shape)
    if shell.detail:
        face.far_face(shell, shape)
        outside.far_extras(shell, shape)
    for axle, y in zip(shell.surface.axles, track):
        for way in (1, -1):
            place = Matrix.Translation((axle, way * y, car.wheel)) @ Matrix.Rotation(way * math.pi / 2, 4, "Z")
            shape.add(far_wheel(car, segments), place)
    shape.uvs = [uv or layout.uv("top", p) for uv, p in zip(shape.uvs, shape.points)]
    return Shape().add(shape, swap={"CarPaint": paint})


def add_wheels(car, root, surface, track):
    """Four hubs, each with a child "wheel"; the right ones are the left ones turned round."""
    pattern = wheel(car).object("wheel")
    mesh, wheels = pattern.data, []
    bpy.data.objects.remove(pattern)
    for name, axle, way in (("WheelFL", 0, 1), ("WheelFR", 0, -1), ("WheelRL", 1, 1), ("WheelRR", 1, -1)):
        hub = kit.empty(name, root, TURN @ Vector((surface.axles[axle], way * track[axle], car.wheel)))
        obj = bpy.data.objects.new("wheel", mesh)
        obj.parent, obj.rotation_euler = hub, (0, 0, 0 if way > 0 else math.pi)
        bpy.context.scene.collection.objects.link(obj)
        wheels.append(obj)
    return wheels


def build(car):
    """The car as Blender objects under one root, standing at the origin with its front towards -y."""
    shell, paint = BodyShell(car), "CarPaint." + car.paint
    surface = shell.surface
    arches = surface.from_side(np.array(surface.axles), np.full(2, car.wheel + surface.arch))
    track = arches[:, 1] - .012 - car.tyre / 2        # tyres flush with the arches

    parts = near_parts(shell, paint)
    for name, detail in (("Body_LOD1", 1), ("Body_LOD2", 0)):
        parts[name] = far_part(BodyShell(car, detail, shell), track, paint)
    root = kit.empty(car.name)
    objects = {name: Shape().add(shape, TURN).object(name, root) for name, shape in parts.items()}
    wheels = add_wheels(car, root, surface, track)
    for name, place, way in sockets(shell):
        socket, way = kit.empty(name, root, TURN @ Vector(place)), TURN @ Vector(way)
        socket.rotation_euler = (-math.pi / 2, 0, 0) if way.z > .9 else (0, 0, math.atan2(way.x, -way.y))

    bpy.context.view_layer.update()
    metal = [objects["Body"], objects["Glass"]]       # small parts would stain the wide faces of the body
    kit.bake_occlusion(metal, reach=1.0, rays=96, blockers=wheels, lift=.03)
    kit.bake_occlusion([objects["Trim"], objects["Plate"]], reach=1.0, blockers=metal + wheels)
    for name in ("Body_LOD1", "Body_LOD2"):
        kit.bake_occlusion([objects[name]], lift=.05)
    return root


def main():
    wanted = sys.argv[sys.argv.index("--") + 1:] if "--" in sys.argv else []
    unknown = set(wanted) - {car.name for car in FAMILY}
    if unknown:
        raise SystemExit("no such car: " + ", ".join(sorted(unknown)))
    for car in FAMILY:
        if not wanted or car.name in wanted:
            kit.clear()
            path = "cars/%s.glb" % car.name
            kit.export(path, [build(car)])
            finish(os.path.join(kit.MODELS, path))


if __name__ == "__main__":
    main()
