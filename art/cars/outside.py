"""What is fitted to the outside of a car, apart from its face."""
import math

import numpy as np
from band import WIDE, bed_rim
from fitting import Spot, both, inlay, oval
from kit import Matrix, Shape, Vector
from mathutils.geometry import delaunay_2d_cdt

import layout


def painted(paint, part, view):
    """Add a part in the car's colour; view names the picture of the layout that it wears."""
    part.uvs = [layout.uv(view, p) for p in part.points]
    paint.add(part)


def handles(shell):
    """x of each door's handle, from front to rear."""
    return [q[0] + .16 for q in shell.car.pillars[:shell.car.doors]]


def mirror_place(shell):
    """The middle of the left mirror, and where its foot stands on the door."""
    x = shell.car.door - .08
    z = float(shell.surface.shoulder(shell.car.door)) + shell.car.belt + .03
    foot = Vector(shell.surface.from_side(np.array([x]), np.array([z]))[0])
    return foot + Vector((-.02, .135, .055)), foot


def flanks(shell, trim, paint):
    """Door handles and mirrors."""
    for x in handles(shell):
        handle, z = Shape(), float(shell.surface.shoulder(x)) - shell.car.handle
        inlay(handle, Spot(shell.surface, "side", x, z), oval((.080, .015), 6, count=8), [(0, -.002, ""), (.004, .022, "chrome")],
              "chrome")
        both(trim, handle)
    place, foot = mirror_place(shell)
    for way, view in ((1, "left"), (-1, "right")):
        x, y, z = place.x, place.y * way, place.z
        painted(paint, Shape().box((x, y, z), (.11, .19, .125), "CarPaint", .035, taper=(.85, .9)), view)
        trim.box((x - .056, y, z), (.008, .150, .088), "chrome")
        trim.box((foot.x - .01, way * (foot.y + .03), foot.z + .005), (.06, .09, .035), "trim")


def wipers(shell, trim):
    run = shell.cowl + .045
    for side in (.30, -.30):
        across = np.array((side - .30, side + .12, side + .36))
        line = shell.profile.lay(np.array([run, run + .04, run + .06]), np.abs(across) / WIDE)
        trim.tube([(x, y, z + .016) for (x, _, z), y in zip(line, across)], .008, "trim", 3)


# --- below ---

def wells(shell, trim):
    """Dark wheel wells, the underside, and the exhaust."""
    car, s = shell.car, shell.surface
    reach = math.sqrt(s.arch ** 2 - (car.wheel - car.sill) ** 2)
    start, deep, r = math.atan2(car.sill - car.wheel, reach), s.half - .36, s.arch + .004
    for axle in s.axles:
        arc = [(axle + r * math.cos(t), car.wheel + r * math.sin(t)) for t in np.linspace(start, math.pi - start, 9)]
        edge = s.from_side(*np.array(arc).T)[:, 1] - .03
        for way in (1, -1):
            ids = []
            for (x, z), y in zip(arc, edge):
                n = (axle - x, 0, car.wheel - z)
                ids.append((trim.vertex((x, way * y, z), n), trim.vertex((x, way * deep, z), n)))
            for (a, b), (c, d) in zip(ids, ids[1:]):
                trim.facing([a, b, d, c], "under")
            trim.facing([trim.vertex((x, way * deep, z), (0, way, 0)) for x, z in arc], "under")
    underside(shell, trim, deep, reach)
    low = car.sill - .015
    trim.limb((s.rear + .26, -.44, low), (s.rear + .07, -.44, low), .026, .026, "chrome", 6, ends=False)


def underside(shell, shape, deep=None, reach=.2):
    """A floor, drawn in to `deep` where a wheel stands; it also keeps the sun out of the car's shadow."""
    s, low, plan = shell.surface, shell.car.sill + .02, []
    for axle in s.axles:
        for x in (axle + reach, axle - reach):
            y = float(s.from_side(np.array([x]), np.array([low]))[0, 1]) - .015
            pair = [(x, y), (x, deep)] if deep else [(x, y)]
            plan += pair if x > axle else pair[::-1]
    front, rear = ([(x - .015 * way, y) for x, y, _ in s.from_end(np.array((0, .35, .6)), np.full(3, low), way)]
                   for way in (1, -1))
    plan = front + plan + rear[::-1]
    edges = [(i, (i + 1) % len(plan)) for i in range(len(plan))]
    triangles = delaunay_2d_cdt([Vector(p) for p in plan], edges, [], 1, 1e-6)[2]
    for way in (1, -1):
        ids = [shape.vertex((x, y * way, low), (0, 0, -1)) for x, y in plan]
        for tri in triangles:
            shape.facing([ids[i] for i in tri], "under")


def visor(shell, trim, paint):
    """A lip over the rear window, with the third brake lamp."""
    p, run, across = shell.profile, shell.footer + .01, np.linspace(0, .86, 4)
    root, ahead = p.lay(np.full(4, run), across), p.lay(np.full(4, run - .10), across)
    way = (root - ahead) / np.linalg.norm(root - ahead, axis=1, keepdims=True)
    tip = root + way * np.array((.13, .13, .12, .05))[:, None] + (0, 0, .012)

    def whole(line):                                  # from the right end to the left
        return [Vector(q * (1, -1, 1)) for q in line[:0:-1]] + [Vector(q) for q in line]

    def strip(lip, upper, lower, normal):
        a, b = ([lip.vertex(q, normal) for q in line] for line in (upper, lower))
        for k in range(len(a) - 1):
            lip.facing([a[k], a[k + 1], b[k + 1], b[k]], "CarPaint")

    def shifted(line, x, z):
        return [q + Vector((x, 0, z)) for q in whole(line)]
    lip = Shape()
    strip(lip, shifted(root, .03, .004), shifted(tip, 0, .002), (0, 0, 1))
    strip(lip, shifted(root, .03, -.022), shifted(tip, 0, -.011), (0, 0, -1))
    strip(lip, shifted(tip, 0, .002), shifted(tip, 0, -.011), (-1, 0, 0))
    painted(paint, lip, "top")
    trim.box((tip[0, 0] + .006, 0, tip[0, 2] - .005), (.016, .26, .011), "taillamp lit")


def bed(shell, trim):
    """The open box of a pick-up, from its rim down to its floor."""
    floor, rim = shell.car.bed, bed_rim(shell)
    for way in (1, -1):
        top = [Vector(q * (1, way, 1)) - Vector((0, 0, .010)) for q in rim]
        low = [Vector((q.x, q.y, floor)) for q in top]
        for a, b, c, d in zip(top, top[1:], low[1:], low):
            trim.facing([trim.vertex(q, Vector((0, 0, way)).cross(b - a)) for q in (a, b, c, d)], "steel")
        trim.facing([trim.vertex(q, (0, 0, 1)) for q in low], "steel")
    middle, long = (rim[0][0] + rim[-1][0]) / 2, rim[0][0] - rim[-1][0]
    for y in np.linspace(-.5, .5, 5):
        trim.box((middle, y, floor + .008), (long - .06, .07, .016), "trim", skip="d")
    s = shell.surface
    high = shell.car.wheel + s.arch + .03 - floor     # above the wheels
    for way in (1, -1):
        trim.box((s.axles[1], way * (s.half - .23), floor + high / 2), (2.3 * s.arch, .30, high), "steel", taper=(.7, 1),
                 skip="d")


def far_mirrors(shell, shape):
    place, foot = mirror_place(shell)
    for way in (1, -1):
        shape.box((place.x, way * place.y, place.z), (.10, .18, .12), "CarPaint", taper=(.85, .9))
        shape.box((foot.x - .01, way * (foot.y + .03), foot.z + .01), (.06, .12, .04), "trim")
