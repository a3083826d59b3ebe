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
from parts import Fitter  # noqa: E402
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
    flare: float = .012                               # how far the arches stand out
    wing: float = .07                                 # how wide the raised rim of metal round a wheel is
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
    bow: tuple = (.13, .09)                           # how far nose and tail curve back at the sides
    corner: tuple = (.32, .30)                        # softness of their corners
    edge: float = .16                                 # softness of the shoulder
    crown: float = .03                                # how far the bonnet rises in the middle
    back_bow: float = .06

    hood: float = .72                                 # height of the bonnet's front edge
    bumper: tuple = (.52, .58)                        # height of the upper edge of each bumper
    clad: float = 0                                   # below this height, and round the wheels, dark plastic
    hatch: bool = True                                # the rear window opens with the boot
    bed: float = 0                                    # height of a pick-up's floor
    track: bool = False                               # a sliding door's rail
    brow: float = .05                                 # metal above the rear window
    frame: float = .065                               # and beside it
    rail: float = .040                                # metal above the side windows
    belt: float = .030                                # from the shoulder up to the glass
    pillars: tuple = ((-.30, -.34), (-1.12, -1.00))   # x of each pillar between side windows, below and above
    panes: str = "ww-"                                # between pillars: w window, - metal
    post: float = .05                                 # width of those pillars
    door: float = .62                                 # x of the first door's front edge
    doors: int = 1
    handle: float = .115                              # from the shoulder down to the door handle
    seats: tuple = (-.02, -.82)                       # x of each row
    rows: tuple = (.10, .30, .55, .75, .92)

    lamp: tuple = (.56, .62, .130, .110, 2.1, 0, 0)   # y, z, half width, half height, squareness, slant, swell
    bulbs: tuple = ((-.35, .62), (.30, .62))          # place and size of the lights in a lamp that is not round
    collar: str = "chrome"                            # round the head lamps
    markers: tuple = ()                               # y, z, half width, half height of small lamps
    tail_lamp: tuple = (.66, .80, .075, .115, 3.2, 0, 0)
    tail_lamps: int = 1                               # on each side
    grilles: tuple = ((.50, .32, .050, 7, "chrome", 1),)      # z, half width, half height, squareness, frame, bars
    badge: tuple = (.66, .86)                         # height in front and behind
    plate: tuple = (.36, .66)
    extras: tuple = ()                                # rails, rack, spare, visor


FAMILY = [
    Car("hatchback", extras=("visor",), markers=((.62, .40, .055, .022),)),
    Car("saloon", "sea", wheelbase=2.66, nose=.76, tail=.98, width=1.76, hatch=False,
        shoulder=(.75, .93, .97, .95), screen=(.86, .14), back=(-1.00, -1.62), roof=(1.38, 1.35), tumble=.26,
        pillars=((-.24, -.28), (-1.14, -.94)), panes="wwm", doors=2, door=.66, seats=(-.02, -.86),
        rim=("seven", .72), lamp=(.58, .63, .165, .080, 4.5, .05, .1), tail_lamp=(.62, .78, .170, .070, 4.5, 0, 0),
        grilles=((.60, .30, .075, 5, "chrome", 3), (.33, .42, .035, 7, "trim", 0)), badge=(.715, .90), bumper=(.50, .56), plate=(.42, .62)),
    Car("estate", "navy", wheelbase=2.68, nose=.74, tail=.90, width=1.76,
        shoulder=(.75, .93, .97, .97), screen=(.88, .18), back=(-1.86, -2.16), roof=(1.42, 1.42), back_bow=.04,
        pillars=((-.22, -.26), (-1.10, -1.10)), panes="www", doors=2, door=.68, seats=(0, -.84),
        rim=("six", .70), lamp=(.59, .63, .150, .088, 6, 0, 0), tail_lamp=(.72, .80, .060, .150, 5, 0, 0),
        grilles=((.62, .36, .062, 7, "chrome", 1), (.34, .50, .035, 7, "trim", 0)), extras=("rails",), plate=(.42, .66)),
    Car("coupe", "plum", wheelbase=2.56, nose=.76, tail=.84, width=1.80, wheel=.335, sill=.17, hatch=False,
        shoulder=(.68, .87, .93, .90), screen=(.74, -.02), back=(-.76, -1.58), roof=(1.26, 1.22), tumble=.30, frame=.085,
        pillars=((-.56, -.56),), panes="wm", doors=1, door=.56, seats=(-.10, -.80), haunch=.025,
        rim=("ten", .74), lamp=(.60, .60, .170, .058, 3.2, .10, .2), tail_lamp=(.60, .74, .210, .048, 4, 0, 0),
        grilles=((.36, .42, .070, 6, "trim", 0),), badge=(.62, .82), bumper=(.46, .54), plate=(.30, .58), hood=.62),
    Car("sports", "apricot", wheelbase=2.44, nose=.76, tail=.74, width=1.84, wheel=.325, tyre=.23, sill=.14, hatch=False,
        shoulder=(.60, .80, .87, .84), screen=(.62, .00), back=(-.58, -1.36), roof=(1.13, 1.09), tumble=.34, frame=.10,
        pillars=((-.52, -.44),), panes="wm", doors=1, door=.46, seats=(-.16,), haunch=.045,
        rim=("twin", .76), lamp=(.62, .53, .120, .085, 2.1, 0, 0), tail_lamp=(.66, .66, .060, .060, 2, 0, 0), tail_lamps=2,
        grilles=((.31, .40, .060, 5, "trim", 0),), badge=(.52, .76), bumper=(.40, .48), plate=(.26, .48), hood=.54),
    Car("off-roader", "moss", wheelbase=2.50, nose=.60, tail=.60, width=1.80, wheel=.40, tyre=.24, sill=.38,
        shoulder=(1.00, 1.13, 1.16, 1.15), screen=(.76, .48), back=(-1.62, -1.74), roof=(1.76, 1.76), tumble=.12, dome=.02,
        pillars=((-.14, -.14), (-.94, -.94)), panes="www", doors=2, door=.60, seats=(-.05, -.90), clad=.50,
        rim=("steel", .62), lamp=(.56, .86, .110, .110, 2, 0, 0), tail_lamp=(.76, .96, .050, .120, 5, 0, 0),
        grilles=((.86, .36, .080, 7, "trim", -7),), badge=(.96, 1.20), bumper=(.68, .70), plate=(.58, .66), hood=.96,
        corner=(.22, .18), bow=(.06, .04), extras=("rack", "spare")),
    Car("pick-up", "brass", wheelbase=3.05, nose=.72, tail=1.00, width=1.82, wheel=.385, tyre=.23, sill=.35,
        shoulder=(.98, 1.08, 1.11, 1.09), screen=(.98, .56), back=(-.46, -.60), roof=(1.68, 1.68), tumble=.14, dome=.02,
        pillars=((-.34, -.32),), panes="wm", doors=1, door=.78, seats=(.10,), bed=.66, hatch=False, back_bow=.01, crown=.012,
        rim=("steel", .62), lamp=(.64, .84, .120, .090, 5.5, 0, 0), tail_lamp=(.80, .88, .045, .130, 5.5, 0, 0),
        grilles=((.83, .44, .095, 6, "chrome", 2),), badge=(.83, .90), bumper=(.64, .66), plate=(.54, .56), hood=.95,
        corner=(.24, .16), bow=(.08, .03)),
    Car("van", "sky", wheelbase=2.80, nose=.68, tail=.78, width=1.84, wheel=.335, sill=.22,
        shoulder=(.88, 1.09, 1.12, 1.12), screen=(1.16, .62), back=(-2.02, -2.10), roof=(1.86, 1.90), tumble=.09, ledge=.05, dome=.02,
        pillars=((.06, .04), (-.86, -.86)), panes="wmm", doors=2, door=.94, seats=(.36,), track=True, clad=.34,
        rim=("steel", .64), lamp=(.64, .76, .115, .115, 2, 0, 0), tail_lamp=(.82, .92, .045, .170, 5, 0, 0),
        grilles=((.76, .34, .045, 7, "trim", 1),), badge=(.86, 1.04), bumper=(.56, .56), plate=(.44, .50), hood=.86,
        corner=(.30, .14), bow=(.10, .02), back_bow=.01),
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
    fit.tail(trim)
    plate = fit.plates(trim)
    fit.flanks(trim, body)
    fit.wipers(trim)
    fit.extras(trim, body)
    fit.wells(trim)
    fit.cabin(trim)
    shell.metal.plain(trim, shell.surface, {"paint": "cabin"}, fit.lined, inset=.025, flip=True)
    body.faces = [(ids, paint if p == "CarPaint" else p) for ids, p in body.faces]

    turn = Matrix.Rotation(-math.pi / 2, 4, "Z")      # x forward becomes -y forward
    top = np.array([[x, car.wheel + shell.surface.arch] for x in shell.surface.axles])
    track = shell.surface.from_side(*top.T)[:, 1] - .012 - car.tyre / 2       # tyres flush with the arches

    def distant(skin, segments):
        shape = Shape()
        skin.metal.plain(shape, skin.surface, {"paint": paint, "glass": "window", "trim": "trim"})
        fit.floor(shape)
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

    pattern = wheel(car).object("wheel")
    mesh = pattern.data
    bpy.data.objects.remove(pattern)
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
    wheels = [o for o in objects.values() if o.name.startswith("wheel")]
    metal = [objects["Body"], objects["Glass"]]       # small parts would stain the wide faces of the body
    kit.bake_occlusion(metal, reach=1.0, rays=96, blockers=wheels, lift=.03)
    kit.bake_occlusion([objects["Trim"], objects["Plate"]], reach=1.0, blockers=metal + wheels)
    for name in ("Body_LOD1", "Body_LOD2"):
        kit.bake_occlusion([objects[name]], lift=.05)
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
