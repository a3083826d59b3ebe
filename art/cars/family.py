"""The car family: every car is a few numbers.

    blender -b -P art/cars/family.py                    writes assets/models/cars/*.glb
    blender -b -P art/cars/family.py -- hatchback       only these

To add a car, add a Car(...) to FAMILY.  Numbers that cannot make a car are refused.
"""
import math
import os
import sys
from dataclasses import dataclass

HERE = os.path.dirname(os.path.realpath(__file__))
sys.path[:0] = [HERE, os.path.dirname(HERE)]
import bpy  # noqa: E402
import numpy as np  # noqa: E402
import kit  # noqa: E402
from body import BodyShell  # noqa: E402
from kit import Matrix, Shape, Vector  # noqa: E402
from pack import finish  # noqa: E402
from parts import Fitter, oval  # noqa: E402
from wheels import far_wheel, wheel  # noqa: E402


@dataclass
class Car:
    """x is measured forward from the middle of the wheelbase, y to the side, z up from the road; metres."""
    name: str
    paint: str = "tomato"                             # only for previews
    wheelbase: float = 2.45
    nose: float = .68                                 # overhang ahead of the front axle
    tail: float = .62                                 # overhang behind the rear axle
    width: float = 1.72
    sill: float = .20                                 # lower edge of the metal
    wheel: float = .325                               # radius of the tyre
    tyre: float = .20                                 # its width
    rim: tuple = ("five", .70)                        # design, and its share of the tyre's radius
    arch: float = .050                                # air between tyre and arch
    flare: float = .022                               # how far the arches stand out
    haunch: float = .012                              # how far the shoulder rises over the wheels

    shoulder: tuple = (.76, .95, .98, .95)            # its height at the nose, screen, rear window, tail
    screen: tuple = (.84, .20)                        # x of the windscreen's foot and of its top
    back: tuple = (-1.20, -1.66)                      # x of the rear window's top and of its foot
    roof: tuple = (1.42, 1.40)                        # height, front and rear
    dome: float = .035                                # how far the roof rises between them
    ledge: float = .09                                # how far the glass stands inside the widest point
    tumble: float = .24                               # how much the cabin leans in
    section: tuple = ((0, .050), (.10, .018), (.28, .012), (.50, .012), (.72, 0), (.86, .010), (1, .030))
    face: tuple = ((0, .050), (.15, .020), (.40, 0), (.55, .012), (.75, .035), (.90, .070), (1, .10))
    stern: tuple = ((0, .050), (.15, .020), (.40, 0), (.52, .020), (.80, .034), (1, .070))
    taper: tuple = (.05, .05)                         # how far the sides draw in towards nose and tail
    bow: tuple = (.14, .10)                           # how far nose and tail curve back at the sides
    corner: tuple = (.42, .36)                        # softness of their corners
    edge: float = .16                                 # softness of the shoulder
    crown: float = .03                                # how far the bonnet rises in the middle
    back_bow: float = .06

    belt: float = .030                                # from the shoulder up to the glass
    pillars: tuple = ((-.30, -.34), (-1.12, -1.00))   # x of each pillar between side windows, below and above
    panes: str = "ww-"                                # between pillars: w window, - metal
    post: float = .05                                 # width of those pillars
    door: float = .62                                 # x of the first door's front edge
    doors: int = 1
    handle: float = .115                              # from the shoulder down to the door handle
    seats: tuple = (-.02, -.82)                       # x of each row
    rows: tuple = (.10, .30, .55, .75, .92)

    lamp: tuple = (.56, .62, .135, .105, 2.1, 0, 0)   # y, z, half width, half height, squareness, slant, swell
    bulb: tuple = (-.1, .50)                          # place and size of the light in it
    tail_lamp: tuple = (.66, .80, .085, .115, 3.2, 0, 0)
    grilles: tuple = ((.50, .32, .050, 7, "chrome", 1),)      # z, half width, half height, squareness, frame, bars
    badge: tuple = (.66, .86)                         # height in front and behind
    plate: tuple = (.36, .60)


FAMILY = [
    Car("hatchback"),
]


def build(car):
    """The car as Blender objects under one root, standing at the origin with its front towards -y."""
    shell = BodyShell(car)
    far = BodyShell(car, 1, shell)
    fit = Fitter(shell)
    paint = "CarPaint." + car.paint
    body, glass, trim = Shape(), Shape(), Shape()
    shell.metal.build(shell.surface, {"paint": body, "glass": glass, "trim": trim, "gap": trim, "seal": trim},
                      {"paint": paint, "glass": "CarGlass", "trim": "trim", "gap": "under", "seal": "trim"})
    fit.face(trim)
    plate = fit.plates(trim)
    fit.flanks(trim, body)
    fit.wipers(trim)
    fit.wells(trim)
    fit.cabin(trim)
    low = car.shoulder[1] - .25
    far.metal.plain(trim, far.surface, {"paint": "cabin"}, lambda p: p[2] > low and car.back[1] - .1 < p[0] < car.screen[0],
                    inset=.050, flip=True)
    body.faces = [(ids, paint if p == "CarPaint" else p) for ids, p in body.faces]

    turn = Matrix.Rotation(-math.pi / 2, 4, "Z")      # x forward becomes -y forward
    top = np.array([[x, car.wheel + shell.surface.arch] for x in shell.surface.axles])
    track = shell.surface.from_side(*top.T)[:, 1] - .012 - car.tyre / 2       # tyres flush with the arches

    def distant(skin, segments):
        shape = Shape()
        skin.metal.plain(shape, skin.surface, {"paint": paint, "glass": "window", "trim": "trim"})
        if segments > 6:
            fit.far_face(shape)
        for axle, y in zip(shell.surface.axles, track):
            for way in (1, -1):
                shape.add(far_wheel(car, segments), Matrix.Translation((axle, way * y, car.wheel)) @ Matrix.Rotation(way * math.pi / 2, 4, "Z"))
        return shape
    root = kit.empty(car.name)
    parts = {"Body": body, "Glass": glass, "Trim": trim, "Plate": plate, "Body_LOD1": distant(far, 12),
             "Body_LOD2": distant(BodyShell(car, 0, shell), 6)}
    objects = {name: Shape().add(shape, turn).object(name, root) for name, shape in parts.items()}

    mesh = wheel(car).object("wheel").data
    bpy.data.objects.remove(bpy.data.objects["wheel"])
    for name, x, y in (("WheelFL", 0, 1), ("WheelFR", 0, -1), ("WheelRL", 1, 1), ("WheelRR", 1, -1)):
        hub = kit.empty(name, root, turn @ Vector((shell.surface.axles[x], y * track[x], car.wheel)))
        obj = bpy.data.objects.new("wheel", mesh)
        obj.parent, obj.rotation_euler = hub, (0, 0, 0 if y > 0 else math.pi)
        bpy.context.scene.collection.objects.link(obj)
        objects[name] = obj
    for name, place, way in fit.sockets():
        socket = kit.empty(name, root, turn @ Vector(place))
        way = turn @ Vector(way)
        if way.z > .9:
            socket.rotation_euler = (-math.pi / 2, 0, 0)
        else:
            socket.rotation_euler = (0, 0, math.atan2(way.x, -way.y))
    bpy.context.view_layer.update()
    near = [o for name, o in objects.items() if not name.startswith("Far")]
    kit.bake_occlusion([o for o in near if not o.name.startswith("wheel")], reach=1.0, blockers=[o for o in near if o.name.startswith("wheel")])
    for name in ("Body_LOD1", "Body_LOD2"):
        kit.bake_occlusion([objects[name]])
    return root


def main():
    wanted = sys.argv[sys.argv.index("--") + 1:] if "--" in sys.argv else []
    for car in FAMILY:
        if wanted and car.name not in wanted:
            continue
        kit.clear()
        root = build(car)
        path = "cars/%s.glb" % car.name
        kit.export(path, [root])
        finish(os.path.join(kit.MODELS, path))


if __name__ == "__main__":
    main()
