"""Dashboards, as the driver sees them: one for each decade, which all its cars share.

    blender -b -P art/cars/interiors.py

Everything hangs on the middle of the steering wheel; x looks forward, y to the left, z up.  "Beam" is two metres
wide, so that its scale is half the cabin's width.  The needles stand at zero and turn about the way ahead.
"""
import math
import os
import sys

HERE = os.path.dirname(os.path.realpath(__file__))
sys.path[:0] = [HERE, os.path.dirname(HERE)]
import kit  # noqa: E402
from cabin import FASCIA, STYLES  # noqa: E402
from kit import Matrix, Shape, Vector  # noqa: E402
from pack import File  # noqa: E402

UPRIGHT = Matrix.Rotation(-math.pi / 2, 4, "Z")       # from facing -y to facing the driver
SWEEP = (225, -45)                                    # from the first mark of a dial to the last, in degrees
TILT = 22                                             # of the steering wheel
MIDDLE = -.36                                         # of the car

LOOKS = {
    "fifties": dict(strip="chrome", lower="cream", ring="chrome", wheel="seat cream", spokes=3, rim=.012),
    "seventies": dict(strip="dash wood", lower="leather", ring="chrome", wheel="dash wood", spokes=3, rim=.014),
    "eighties": dict(strip="trim", lower="cabin", ring="trim", wheel="trim", spokes=2, rim=.016),
    "nineties": dict(strip="steel", lower="seat grey", ring="trim", wheel="trim", spokes=4, rim=.017),
    "modern": dict(strip="dash wood", lower="seat cream", ring="steel", wheel="trim", spokes=3, rim=.017),
    "racing": dict(strip="door red", lower="seat dark", ring="door red", wheel="ink", spokes=3, rim=.018),
}


def beam(look):
    """The dashboard's own body: (forward, up, paint of what follows) from the windscreen down."""
    shape = Shape()
    line = [(.10, .022, look["pad"]), (-.02, .026, look["pad"]), (-.045, .010, look["pad"]), (-.050, -.045, look["strip"]),
            (-.048, -.085, look["lower"]), (-.030, -.150, look["lower"]), (-.045, -.200, look["lower"]), (.06, -.230, "")]
    for (x0, z0, paint), (x1, z1, _) in zip(line, line[1:]):
        normal = (z1 - z0, 0, x0 - x1)
        ids = [shape.vertex((FASCIA + x, y, z), normal) for x, z, y in ((x0, z0, 1), (x1, z1, 1), (x1, z1, -1), (x0, z0, -1))]
        shape.facing(ids, paint)
    return shape


def dial(shape, at, radius, last, step, look, small=False):
    """A round instrument with marks and numbers."""
    x, y, z = at
    place = Matrix.Translation(at) @ Matrix.Rotation(-math.pi / 2, 4, "Y")
    shape.lathe([(radius * 1.10, -.006), (radius * 1.08, .010), (radius, .008), (radius * .98, .001)], look["ring"], 24,
                place)
    shape.lathe([(radius * .98, .001), (0, .001)], "dial", 24, place)
    count = int(last / step)
    for k in range(count * (1 if small else 2) + 1):
        a = math.radians(SWEEP[0] + (SWEEP[1] - SWEEP[0]) * k / (count * (1 if small else 2)))
        long = .16 if small or k % 2 == 0 else .08
        way, side = Vector((0, -math.cos(a), math.sin(a))), Vector((0, math.sin(a), math.cos(a)))
        ids = [Vector((x - .002, y, z)) + way * radius * r + side * radius * .018 * s
               for r, s in ((.94, 1), (.94, -1), (.94 - long, -1), (.94 - long, 1))]
        shape.facing([shape.vertex(p, (-1, 0, 0)) for p in ids], "dial lit")
        if not small and k % 2 == 0:
            p = Vector((x - .002, y, z)) + way * radius * .64
            shape.text("%g" % (k // 2 * step), radius * .20, "dial lit", Matrix.Translation(p) @ UPRIGHT, fine=0)


def needle(radius):
    """Points at the first mark."""
    a = math.radians(SWEEP[0])
    way, side = Vector((0, -math.cos(a), math.sin(a))), Vector((0, math.sin(a), math.cos(a)))
    shape = Shape()
    ids = [way * radius * r + side * radius * s for r, s in ((.82, .012), (.82, -.012), (-.18, -.035), (-.18, .035))]
    shape.facing([shape.vertex(p, (-1, 0, 0)) for p in ids], "taillamp lit")
    return shape.lathe([(radius * .10, 0), (radius * .09, .006), (0, .007)], "trim", 10,
                       Matrix.Rotation(-math.pi / 2, 4, "Y"))


def vent(shape, y, z, wide, high):
    x = FASCIA - .052
    shape.box((x, y, z), (.012, wide, high), "trim", .004)
    for k in range(3):
        shape.box((x - .007, y, z + high * (k - 1) * .27), (.004, wide * .86, high * .10), "grille")


def round_vent(shape, y, z, radius, ring):
    place = Matrix.Translation((FASCIA - .050, y, z)) @ Matrix.Rotation(-math.pi / 2, 4, "Y")
    shape.lathe([(radius, -.004), (radius * .98, .012), (radius * .82, .012), (radius * .78, .002)], ring, 16, place)
    shape.lathe([(radius * .78, .002), (0, .002)], "grille", 16, place)
    shape.box((FASCIA - .058, y, z), (.004, radius * 1.5, .006), ring)


def buttons(shape, y, z, count, gap, size, paint):
    for k in range(count):
        shape.box((FASCIA - .056, y + (k - (count - 1) / 2) * gap, z), (.010, *size), paint, .002)


def lever(shape, y, knob, boot="trim"):
    """The gear lever, on the tunnel."""
    foot = Vector((FASCIA - .24, y, -.46))
    shape.lathe([(.055, 0), (.040, .03), (.016, .07)], boot, 10, Matrix.Translation(foot))
    shape.limb(foot + Vector((0, 0, .05)), foot + Vector((-.02, 0, .18)), .007, .006, "chrome", 6, ends=False)
    shape.ball(foot + Vector((-.022, 0, .195)), .024, knob, 2)


def console(shape, paint, low=-.46):
    shape.box((FASCIA - .06, MIDDLE, (low - .17) / 2), (.20, .24, -.17 - low), paint, .015, taper=(.8, 1))
    shape.box((FASCIA - .24, MIDDLE, low - .02), (.36, .18, .06), paint, .015)


def cluster(shape, look, x, high=.075, wide=.22, deep=.10):
    """The hood over the instruments."""
    shape.box((x + deep / 2, 0, .012), (deep, wide * 2, high * 2 + .02), look["pad"], .012)
    shape.box((x - .012, 0, .012 + high + .004), (.05, wide * 2 - .02, .012), look["pad"], .005)


def fifties(shape, look):
    """Painted metal, two bright dials, a radio with a grille, column shift."""
    for y in (.085, -.085):
        dial(shape, (FASCIA - .054, y, -.035), .068, (140 if y > 0 else 60), 20, look)
    x = FASCIA - .054
    shape.box((x, MIDDLE, -.045), (.012, .22, .075), "chrome", .006)
    shape.box((x - .008, MIDDLE, -.030), (.004, .18, .022), "dial lit")
    for k in range(9):
        shape.box((x - .004, MIDDLE + (k - 4) * .022, -.115), (.008, .008, .050), "chrome")
    buttons(shape, MIDDLE, -.066, 5, .034, (.024, .014), "seat cream")
    shape.box((x, MIDDLE - .36, -.045), (.006, .26, .085), "cream", .003)
    shape.box((x - .006, MIDDLE - .36, -.015), (.010, .05, .012), "chrome")
    shape.limb((.06, 0, -.01), (.02, -.20, .05), .005, .005, "chrome", 6).ball((.02, -.20, .05), .013, "seat cream", 1)


def seventies(shape, look):
    """Wood, three deep dials, a clock, and a cassette deck."""
    dial(shape, (FASCIA - .056, .085, -.030), .064, 200, 20, look)
    dial(shape, (FASCIA - .056, -.085, -.030), .064, 8, 1, look)
    for k in range(3):
        dial(shape, (FASCIA - .056, MIDDLE + .12 - k * .085, -.045), .034, 4, 1, look, small=True)
    console(shape, "trim")
    x = FASCIA - .165
    shape.box((x, MIDDLE, -.235), (.012, .19, .055), "chrome", .004)
    shape.box((x - .007, MIDDLE, -.228), (.004, .13, .018), "dial lit")
    shape.box((x, MIDDLE, -.305), (.012, .19, .05), "grille", .004)
    for y in (.08, -.08):
        shape.lathe([(.012, 0), (.011, .016), (0, .017)], "chrome", 10,
                    Matrix.Translation((x - .006, MIDDLE + y, -.240)) @ Matrix.Rotation(-math.pi / 2, 4, "Y"))
    lever(shape, MIDDLE, "dash wood")
    vent(shape, MIDDLE - .40, -.045, .13, .050)
    vent(shape, .26, -.045, .10, .050)


def eighties(shape, look):
    """A box of a binnacle, warning lamps in a row, switches everywhere."""
    x = FASCIA - .085
    cluster(shape, look, x)
    shape.box((x + .004, 0, .006), (.012, .40, .115), "grille")
    dial(shape, (x - .004, .095, .008), .054, 220, 20, look)
    dial(shape, (x - .004, -.095, .008), .054, 7, 1, look)
    for k, paint in enumerate(("indicator lit", "apple green", "taillamp lit", "indicator lit")):
        shape.box((x - .004, 0, .040 - k * .020), (.004, .016, .010), paint)
    console(shape, "carpet")
    buttons(shape, MIDDLE, -.045, 6, .036, (.028, .024), "trim")
    vent(shape, MIDDLE + .06, -.100, .11, .045)
    vent(shape, MIDDLE - .06, -.100, .11, .045)
    vent(shape, MIDDLE - .42, -.045, .12, .045)
    y = FASCIA - .165
    shape.box((y, MIDDLE, -.235), (.012, .19, .055), "grille", .003)
    shape.box((y - .007, MIDDLE + .03, -.226), (.004, .10, .018), "indicator lit")
    for k in range(5):
        shape.box((y, MIDDLE + .07 - k * .035, -.300), (.012, .026, .018), "trim", .002)
    lever(shape, MIDDLE, "trim")


def nineties(shape, look):
    """Round vents, soft shapes, a disc player."""
    x = FASCIA - .075
    cluster(shape, look, x, .070, .21)
    dial(shape, (x - .004, .080, .006), .058, 240, 20, look)
    dial(shape, (x - .004, -.080, .006), .058, 8, 1, look)
    for y in (.155, -.155):
        dial(shape, (x - .004, y, -.020), .026, 2, 1, look, small=True)
    for y in (MIDDLE + .065, MIDDLE - .065, MIDDLE - .46):
        round_vent(shape, y, -.045, .040, "steel")
    console(shape, "cabin")
    y = FASCIA - .165
    shape.box((y, MIDDLE, -.225), (.012, .19, .060), "trim", .004)
    shape.box((y - .007, MIDDLE, -.212), (.004, .12, .020), "screen lit")
    for k in range(3):
        shape.lathe([(.022, 0), (.020, .014), (0, .015)], "steel", 14,
                    Matrix.Translation((y - .004, MIDDLE + (k - 1) * .062, -.300)) @ Matrix.Rotation(-math.pi / 2, 4, "Y"))
    lever(shape, MIDDLE, "steel")


def modern(shape, look):
    """Two screens, few buttons, light along the wood."""
    x = FASCIA - .085
    shape.box((x + .016, -.01, .030), (.014, .30, .115), "ink", .006).box((x + .006, -.01, .030), (.004, .28, .100), "dial")
    dial(shape, (x + .002, .075, .030), .044, 240, 40, look)
    dial(shape, (x + .002, -.095, .030), .044, 8, 2, look)
    shape.text("72", .040, "dial lit", Matrix.Translation((x + .002, -.01, .040)) @ UPRIGHT, fine=0)
    shape.text("km/h", .014, "dial lit", Matrix.Translation((x + .002, -.01, .012)) @ UPRIGHT, fine=0)
    shape.box((x + .010, MIDDLE, .035), (.014, .27, .165), "ink", .006)
    shape.box((x + .001, MIDDLE, .035), (.004, .250, .145), "screen lit")
    for k, paint in enumerate(("dial lit", "door brass", "door sea", "dial lit")):               # its map and its buttons
        shape.box((x - .002, MIDDLE + .095 - k * .063, -.020), (.002, .045, .018), paint)
    shape.polygon([(x - .002, MIDDLE + a, b) for a, b in ((.10, .045), (.02, .075), (-.09, .065), (-.09, .072),
                                                          (.02, .083), (.10, .054))],
                  "dial lit", (-1, 0, 0))
    shape.box((FASCIA - .054, MIDDLE - .1, -.066), (.004, 1.0, .005), "screen lit")
    for y in (MIDDLE + .075, MIDDLE - .075, MIDDLE - .44, .26):
        vent(shape, y, -.100, .12, .028)
    console(shape, "ink")
    shape.box((FASCIA - .24, MIDDLE, -.435), (.05, .05, .035), "steel", .012)
    for y in (.045, -.045):
        shape.lathe([(.034, 0), (.032, .004), (.028, -.01)], "steel", 12, Matrix.Translation((FASCIA - .34, MIDDLE + y,
                                                                                              -.447)))


def racing(shape, look):
    """One big rev counter, red stitching, a start button."""
    x = FASCIA - .085
    cluster(shape, look, x, .078, .19)
    dial(shape, (x - .004, 0, .014), .070, 10, 1, look)
    dial(shape, (x - .004, .125, .000), .044, 400, 100, look)
    dial(shape, (x - .004, -.125, .000), .040, 4, 1, look, small=True)
    for y in (MIDDLE + .09, MIDDLE, MIDDLE - .09, MIDDLE - .46):
        round_vent(shape, y, -.045, .036, "steel")
    console(shape, "ink")
    y = FASCIA - .165
    shape.lathe([(.024, 0), (.023, .010), (.018, .012)], "steel", 16,
                Matrix.Translation((y - .004, MIDDLE, -.225)) @ Matrix.Rotation(-math.pi / 2, 4, "Y"))
    shape.lathe([(.018, .012), (0, .013)], "taillamp lit", 16,
                Matrix.Translation((y - .004, MIDDLE, -.225)) @ Matrix.Rotation(-math.pi / 2, 4, "Y"))
    for k in range(4):
        shape.limb((y, MIDDLE + .06 - k * .04, -.300), (y - .03, MIDDLE + .06 - k * .04, -.292), .004, .005, "steel", 6)
    lever(shape, MIDDLE, "steel", "ink")


DIALS = {                                             # where each needle turns, and how long it is: speed, revs
    "fifties": ((-.054, .085, -.035, .068), None), "seventies": ((-.056, .085, -.030, .064), (-.056, -.085, -.030, .064)),
    "eighties": ((-.089, .095, .008, .054), (-.089, -.095, .008, .054)), "nineties": ((-.079, .080, .006, .058),
                                                                                      (-.079, -.080, .006, .058)),
    "modern": ((-.083, .075, .030, .044), (-.083, -.095, .030, .044)), "racing": ((-.089, .125, .000, .044),
                                                                                  (-.089, 0, .014, .070)),
}


def steering_wheel(look, fine=True):
    """Its plane stands across the way ahead."""
    shape, turn = Shape(), Matrix.Rotation(-math.pi / 2, 4, "Y")
    around, r = (28, 8) if fine else (14, 4), look["rim"]
    rings = []
    for k in range(around[0] + 1):
        a = 2 * math.pi * k / around[0]
        out = Vector((0, math.sin(a), math.cos(a)))
        rings.append([(out * (.168 + r * math.cos(b)) + Vector((r * math.sin(b), 0, 0)),
                       out * math.cos(b) + Vector((math.sin(b), 0, 0)))
                      for b in (2 * math.pi * j / around[1] for j in range(around[1]))])
    shape.rings(rings, look["wheel"])
    spokes = {2: (80, -80), 3: (90, -90, 180), 4: (75, -75, 150, -150)}[look["spokes"]]
    metal = "steel" if look["ring"] in ("chrome", "steel", "door red") else look["wheel"]
    for a in spokes:
        part = Shape().box((.012, 0, .10), (.010, .030, .15), metal, .004 * fine)
        shape.add(part, Matrix.Rotation(math.radians(a), 4, "X"))
    shape.lathe([(.055, -.020), (.050, .004), (.034, .012), (0, .014)], look["wheel"], 16 if fine else 8, turn)
    if fine:
        shape.lathe([(.018, .012), (.014, .018), (0, .019)], look["ring"], 12, turn)
        for side in (1, -1):                          # stalks
            shape.limb((.05, side * .03, .01), (.04, side * .17, .035), .007, .006, "trim", 6)
    return shape


def build(name):
    kit.clear()
    look, file, shape = LOOKS[name] | {"pad": STYLES[name][1]}, File(), Shape()
    globals()[name](shape, look)
    parts = {"Beam": beam(look).object("Beam"), "Instruments": shape.object("Instruments")}
    kit.bake_occlusion([parts["Instruments"]], reach=.12, ground=False, rays=24)
    for part, obj in parts.items():
        file.add(part, [obj], at=(0, MIDDLE, 0) if part == "Beam" else (0, 0, 0))
    file.add("SteeringWheel", [steering_wheel(look).object("wheel")], tilt=TILT)
    for part, place in zip(("SpeedNeedle", "RevNeedle"), DIALS[name]):
        if place:
            x, y, z, radius = place
            file.add(part, [needle(radius).object(part)], at=(FASCIA + x - .006, y, z))
    file.write("cars/cabin_%s.glb" % name)
    print("%-10s %5d triangles" % (name, file.triangles), flush=True)


def main():
    for name in LOOKS:
        build(name)
    kit.clear()
    file = File()
    file.add("wheel", [steering_wheel(LOOKS["nineties"], fine=False).object("wheel")], tilt=TILT)
    file.write("cars/steering_wheel.glb")


if __name__ == "__main__":
    main()
