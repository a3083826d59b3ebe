"""Parts that a car can be fitted with, two of each kind, and small things that every car carries.

    blender -b -P art/cars/tuning.py

They hang on the mounts of mounts.py, look forward (-y here) and are made for a car 1.8 wide with 2.5 between its
wheels; dark, because that suits any paint.
"""
import math
import os
import sys

HERE = os.path.dirname(os.path.realpath(__file__))
sys.path[:0] = [HERE, os.path.dirname(HERE)]
import clips  # noqa: E402
import kit  # noqa: E402
import numpy as np  # noqa: E402
from kit import Matrix, Shape, Vector  # noqa: E402


def hood_scoop():
    """One wide mouth."""
    shape = Shape().box((0, .02, .030), (.56, .62, .085), "ink", .028, taper=(.78, .84))
    return shape.box((0, -.262, .030), (.42, .02, .042), "grille").box((0, -.268, .030), (.02, .02, .042), "steel")


def hood_vents():
    """Two rows of slats that let the heat out."""
    shape = Shape()
    for side in (1, -1):
        shape.box((side * .30, .02, .004), (.26, .50, .018), "ink", .008)
        for k in range(5):
            slat = Shape().box((0, 0, 0), (.20, .060, .008), "trim")
            shape.add(slat, kit.place((side * .30, -.17 + k * .09, .020), lean=-22))
    return shape


def lip(fins):
    """Follows the nose's bend; with fins, it also guides the air round the wheels."""
    xs = np.linspace(-.84, .84, 13)
    bend = [.36 * (x / .9) ** 2 + .30 * max(abs(x) - .62, 0) for x in xs]
    rows = [[Vector((x, b - out, z)) for x, b in zip(xs, bend)] for out, z in ((-.10, .006), (.050, .006), (.058, -.004),
                                                                               (.050, -.014), (-.10, -.014))]
    shape = Shape()
    for low, high, normal in zip(rows, rows[1:], ((0, 0, 1), (0, -1, .6), (0, -1, -.6), (0, 0, -1))):
        a, b = ([shape.vertex(p, normal) for p in row] for row in (low, high))
        for k in range(len(xs) - 1):
            shape.facing([a[k], a[k + 1], b[k + 1], b[k]], "ink")
    for side in (1, -1) if fins else ():
        shape.box((side * .80, bend[0] - .02, .045), (.016, .16, .11), "door red", .004)
        shape.box((side * .42, .05, .022), (.010, .12, .05), "steel")
    return shape


def skirt(fins):
    """Runs along the sill; its outer side looks forward."""
    shape = Shape().box((0, -.012, .004), (1.66, .060, .075), "ink", .014, taper=(1, .6))
    for side in (1, -1) if fins else ():
        shape.box((side * .79, -.035, .020), (.018, .050, .11), "door red", .004)
    return shape.box((0, -.046, -.028), (1.60, .010, .010), "door red") if fins else shape


def light_bar():
    shape = Shape().box((0, 0, .050), (1.02, .07, .075), "trim", .012)
    for k in range(6):
        shape.box((-.40 + k * .16, -.034, .050), (.135, .012, .052), "headlamp lit", .003)
    for side in (1, -1):
        shape.box((side * .42, .01, .008), (.05, .09, .05), "trim")
    return shape


def roof_scoop():
    shape = Shape().box((0, .04, .045), (.30, .46, .10), "ink", .03, taper=(.75, .80))
    return shape.box((0, -.172, .048), (.20, .02, .050), "grille")


def hook_ring():
    """Painted red, as the rules of racing ask."""
    shape = Shape().limb((0, .06, 0), (0, -.045, 0), .012, .012, "steel", 8)
    ring = [(.045 * math.sin(a), -.090 + .045 * math.cos(a), 0) for a in np.linspace(0, 2 * math.pi, 15)]
    return shape.tube(ring, .011, "door red", 6)


def hook_strap():
    shape = Shape().box((0, .01, 0), (.050, .09, .012), "steel", .003)
    line = [(0, -.02, .004), (0, -.09, .006), (0, -.135, -.012), (0, -.10, -.028), (0, -.03, -.012)]
    for a, b in zip(line, line[1:]):
        middle, way = (Vector(a) + Vector(b)) / 2, Vector(b) - Vector(a)
        part = Shape().box((0, 0, 0), (.042, way.length + .006, .006), "door red")
        shape.add(part, Matrix.Translation(middle) @ Matrix.Rotation(math.atan2(way.z, way.y), 4, "X"))
    return shape


def spoiler_lip():
    return Shape().add(Shape().box((0, 0, .018), (1.36, .20, .055), "ink", .018, taper=(.96, .6)),
                       kit.place((0, 0, 0), lean=-8))


def spoiler_wing():
    shape = Shape().add(Shape().box((0, 0, 0), (1.52, .27, .026), "ink", .010), kit.place((0, .03, .30), lean=-9))
    for side in (1, -1):
        shape.box((side * .76, .03, .30), (.020, .32, .15), "door red", .006)
        shape.box((side * .42, .02, .13), (.026, .12, .32), "trim", .004)
    return shape


def arrow():
    """Shows the way to a car from afar."""
    shape = Shape().lathe([(0, 0), (.26, .34), (.11, .34), (.11, .66), (0, .66)], "brass", 14, sharp=(1, 2, 3))
    return shape


def nozzle():
    """Stands in a filler until the real one is put there: its up looks into the car, its front down."""
    shape = Shape().limb((0, .02, .10), (0, 0, -.02), .014, .014, "steel", 8)
    return shape.box((0, .01, -.09), (.045, .06, .15), "door red", .015).box((0, -.085, -.15), (.035, .13, .045), "trim", .012)


def crane_frame():
    """Stands in the bed of the tow truck; the boom turns about its top."""
    shape = Shape().box((0, 0, .03), (1.02, 1.20, .06), "trim", .01)
    for side in (1, -1):
        shape.limb((side * .40, -.45, .05), (side * .09, -.25, 1.02), .040, .036, "door red", 8)
        shape.limb((side * .40, .35, .05), (side * .09, -.25, 1.02), .036, .034, "door red", 8)
    shape.limb((-.15, -.25, 1.02), (.15, -.25, 1.02), .045, .045, "steel", 10)
    drum = Matrix.Translation((-.16, -.05, .22)) @ Matrix.Rotation(math.pi / 2, 4, "Y")
    return shape.lathe([(0, 0), (.13, 0), (.13, .02), (.09, .025), (.09, .295), (.13, .30), (.13, .32), (0, .32)],
                       "steel", 14, drum)


def crane_boom():
    """Its foot is at the origin; it reaches back over the truck's rear end."""
    shape = Shape().box((0, .86, .07), (.13, 1.80, .12), "door red", .012).box((0, 1.30, .07), (.09, 1.10, .09),
                                                                               "door brass", .008)
    shape.lathe([(0, 0), (.075, 0), (.06, .02), (.075, .04), (0, .04)], "steel", 12,
                Matrix.Translation((-.02, 1.86, .05)) @ Matrix.Rotation(math.pi / 2, 4, "Y"))
    return shape.limb((0, .12, .20), (0, 1.84, .13), .008, .008, "trim", 5)


def crane_hook():
    """Hangs from the boom's end, and holds a bar for the wheels."""
    shape = Shape().limb((0, 0, 0), (0, 0, -.46), .009, .009, "trim", 5).box((0, 0, -.50), (.08, .06, .10), "door brass",
                                                                             .012)
    hook = [(0, .055 * math.sin(a), -.60 + .055 * math.cos(a)) for a in np.linspace(0, 4.4, 10)]
    return shape.tube(hook, .014, "steel", 6)


PARTS = {
    "TuningParts/Hoods/Hood0": hood_scoop, "TuningParts/Hoods/Hood1": hood_vents,
    "TuningParts/FrontLips/Lip0": lambda: lip(False), "TuningParts/FrontLips/Lip1": lambda: lip(True),
    "TuningParts/SideSkirts/sideskirt0": lambda: skirt(False), "TuningParts/SideSkirts/sideskirt1": lambda: skirt(True),
    "TuningParts/RoofTop/rooftop0": light_bar, "TuningParts/RoofTop/rooftop1": roof_scoop,
    "TuningParts/TowingHooks/TowingHook0": hook_ring, "TuningParts/TowingHooks/TowingHook1": hook_strap,
    "cars/spoiler_lip": spoiler_lip, "cars/spoiler_wing": spoiler_wing, "cars/path_arrow": arrow, "cars/nozzle": nozzle,
    "cars/crane_frame": crane_frame, "cars/crane_boom": crane_boom, "cars/crane_hook": crane_hook,
}


def main():
    for path, make in PARTS.items():
        kit.clear()
        obj = make().object(os.path.basename(path))
        kit.bake_occlusion([obj], reach=.3, ground=False)
        kit.export(path + ".glb", [obj])
    low, high = (-24, 0, 0), (0, 0, 0)                # of the boom; the hook stays upright
    moves = {"Lower": (high, low), "Lift": (low, high)}
    clips.write("cars/crane_moves.glb", {name: {
        "Boom": (*turning(a, b)[:1], None, turning(a, b)[1]),
        "Hook": (*turning(a, b)[:1], None, [(-x, 0, 0) for x, _, _ in turning(a, b)[1]])} for name, (a, b) in moves.items()})
    way = clips.smooth([(0, (0, -20, 0)), (5, (0, -5.9, 0)), (6.5, (0, -5.9, 0)), (11, (0, -24, 0))])
    clips.write("cars/pickup.glb", {"Pickup": {"towtruck_Rebuilt": (*way, None)}})  # backs up to a car, and leaves with it


def turning(start, end):
    return clips.smooth([(0, start), (2.5, end)])


if __name__ == "__main__":
    main()
