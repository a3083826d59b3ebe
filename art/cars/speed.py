"""What makes a car fast, or look it: wings, fins, scoops, louvres, pipes."""
import math

import numpy as np
from fitting import MIRROR
from kit import Matrix, Shape, Vector
from outside import painted


def tilted(at, degrees):
    return Matrix.Translation(at) @ Matrix.Rotation(math.radians(degrees), 4, "Y")


def wing(shell, trim, paint, high=.22):
    """A blade on two posts behind the rear window."""
    s = shell.surface
    x, wide, z = s.rear + .20, s.half * 1.72, float(s.height(s.rear + .28)) + high
    part = Shape().box((0, 0, 0), (.27, wide, .026), "CarPaint", .010 * (shell.detail == 2))
    part = Shape().add(part, tilted((x, 0, z), 9))
    for way in (1, -1):
        part.box((x, way * wide / 2, z + .01), (.31, .022, .13), "CarPaint", .006 * (shell.detail == 2))
        if shell.detail:
            trim.box((x + .02, way * .46, z - high / 2 - .02), (.13, .025, high + .04), "trim")
    painted(paint, part, "top")


def tall_wing(shell, trim, paint):
    wing(shell, trim, paint, .46)


def lip(shell, trim, paint):
    """A small spoiler that grows out of the boot lid."""
    s = shell.surface
    z = max(float(s.height(s.rear + .30)), float(s.height(s.rear + .09))) - .008
    part = Shape().box((0, 0, 0), (.24, s.half * 1.45, .075), "CarPaint", .020 * (shell.detail == 2), taper=(.7, .97))
    painted(paint, Shape().add(part, tilted((s.rear + .17, 0, z), 10)), "top")


def scoop(shell, trim, paint):
    """Air for a large engine, through the bonnet."""
    s = shell.surface
    x = (s.front + shell.car.screen[0]) / 2 - .08
    z, fall = float(s.height(x)), float(s.height(x + .2) - s.height(x - .2)) / .4
    place = tilted((x, 0, z + .018), -math.degrees(math.atan(fall)))
    part = Shape().box((0, 0, 0), (.52, .46, .09), "CarPaint", .03, taper=(.8, .86))
    painted(paint, Shape().add(part, place), "top")
    trim.add(Shape().box((.254, 0, .004), (.012, .33, .038), "grille"), place)


def fins(shell, trim, paint):
    """Blades that grow out of the rear wings, each with a lamp like a rocket's."""
    s, high, rings = shell.surface, shell.car.fins, []
    count = (4, 6, 12)[shell.detail]
    for t in np.linspace(0, 1, count):
        x = s.axles[1] + .62 + (s.rear + .07 - s.axles[1] - .62) * t
        at = max(x, s.rear + .34)
        z = float(s.shoulder(at) + s.haunch(at))
        y = float(s.from_side(np.array([at]), np.array([z - .10]))[0, 1]) - .012 - .030 * t ** 3
        top, low, wide = z + .004 + high * t ** 1.7, z - .10 - .12 * t ** 3, .035 + .02 * t
        rings.append([(Vector((x - lean * t, y - across * wide, h)), Vector((0, ny, nz))) for across, h, ny, nz, lean in (
            (0, low, 1, 0, 0), (.10, z - .02, 1, .1, 0), (.55, top - .012, 1, .5, .05), (1.0, top, 0, 1, .06),
            (1.5, top - .012, -1, .5, .05), (2.2, z + .02 * t, -1, .4, 0), (3.6, z - .04, -.6, 1,
                                                                            0))][::1 if shell.detail else 3])
    left = Shape().rings(rings, "CarPaint", closed=False)
    left.facing([left.vertex(p, (-1, 0, 0)) for p, _ in rings[-1]], "CarPaint")
    painted(paint, left, "left")
    painted(paint, Shape().add(left, MIRROR), "right")
    tip = rings[-1][0][0] + Vector((0, 0, .20))
    for way in (1, -1):
        place = tilted((tip.x - .005, way * (tip.y - .045), tip.z + high * .30), -90)
        if shell.detail == 2:
            trim.lathe([(.046, -.02), (.046, .012), (.036, .016)], "chrome", 12, place)
        trim.lathe([(.036, .016), (.022, .055), (0, .072)], "taillamp lit", (3, 5, 12)[shell.detail], place)


def louvres(shell, trim, paint):
    """Slats over an engine behind the seats."""
    across = np.array((0, .25, .45, .60, .70))
    for run in np.linspace(shell.footer + shell.car.brow + .05, shell.deck - shell.car.apron - .03, 6):
        line = shell.profile.lay(np.full(5, run), across)
        line = np.concatenate([line[:0:-1] * (1, -1, 1), line])
        edges = line + (-.075, 0, .012), line + (.035, 0, .034)
        for normal in ((-.3, 0, 1), (.3, 0, -1)):
            low, high = ([trim.vertex(p, normal) for p in edge] for edge in edges)
            for k in range(len(line) - 1):
                trim.facing([low[k], low[k + 1], high[k + 1], high[k]], "trim")


def spats(shell, trim, paint):
    """The rear wheels run behind metal."""
    car, s = shell.car, shell.surface
    r, axle = s.arch + .012, s.axles[1]
    start = math.asin(-.10 / r)
    turn = np.linspace(start, math.pi - start, (7, 9, 17)[shell.detail])
    xs, zs = axle + r * np.cos(turn), car.wheel + r * np.sin(turn)
    crest = float(s.from_side(np.array([axle]), np.array([car.wheel + s.arch]))[0, 1]) + .006
    ys = np.maximum(s.from_side(xs, zs)[:, 1] + .004, crest)
    left = Shape()
    rim = [left.vertex(p, (.12 * (p[0] - axle), 1, .1)) for p in zip(xs, ys, zs)]
    hub = left.vertex((axle, max(ys) + .012, car.wheel + .12), (0, 1, 0))
    for a, b in zip(rim, rim[1:] + rim[:1]):
        left.facing([a, b, hub], "CarPaint")
    painted(paint, left, "left")
    painted(paint, Shape().add(left, MIRROR), "right")
    for way in (1, -1) if shell.detail == 2 else ():
        trim.tube([(x, way * (y + .003), z) for x, y, z in zip(xs, ys, zs)], .005, "under", 4)


def pipes(shell, trim, paint):
    """Two pairs of exhausts."""
    for y in (.30, .20, -.20, -.30):
        place = tilted((shell.surface.rear + .035, y, shell.car.sill + .045), -90)
        trim.lathe([(.038, -.08), (.040, .035), (.030, .036), (.028, -.02), (0, -.021)], "chrome", 10, place)


def side_pipes(shell, trim, paint):
    car, s = shell.car, shell.surface
    for way in (1, -1):
        y = s.half + .005
        trim.tube([(s.axles[0] - s.arch + .02, way * (y - .06), car.sill + .02),
                   (s.axles[0] - s.arch - .10, way * y, car.sill + .005),
                   (s.axles[1] + s.arch + .10, way * y, car.sill - .005)], .036, "chrome", 8)


def hoops(shell, trim, paint):
    """Behind the seats of an open car."""
    x, z = shell.car.seats[0] - .42, shell.car.shoulder[2]
    for y in (.36, -.36):
        trim.tube([(x, y + across, z + up) for across, up in (
            (-.17, -.05), (-.15, .17), (-.08, .24), (.08, .24), (.15, .17), (.17, -.05))], .022, "chrome", 6)
