"""Bars and bands that lie on the metal: bumpers that stand off it, mouldings, air inlets, lines of light."""
import numpy as np
from fitting import Spot, both, inlay, oval
from kit import Shape, Vector

# Across a bar: how far out, how high (of its half height), and where its normal points (out, up).
BAR = ((-.4, -1, 0, -1), (.7, -1, .3, -1), (1, -.55, 1, -.2), (1, .55, 1, .2), (.7, 1, .3, 1), (-.4, 1, 0, 1))
FAR_BAR = ((-.4, -1, 0, -1), (1, -.8, 1, -.3), (1, .8, 1, .3), (-.4, 1, 0, 1))


def bar(shell, shape, path, outs, half, deep, paint):
    """A soft bar along a path on the metal; outs look away from it."""
    path, outs = [Vector(p) for p in path], [Vector(o) for o in outs]
    section = (FAR_BAR[1:3], FAR_BAR, BAR)[shell.detail]
    rings = [[(p + out * deep * d + Vector((0, 0, half * v)), out * n + Vector((0, 0, up))) for d, v, n, up in section]
             for p, out in zip(path, outs)]
    shape.rings(rings, paint, closed=False)
    for ring, way in ((rings[0], path[0] - path[1]), (rings[-1], path[-1] - path[-2])) if shell.detail else ():
        shape.facing([shape.vertex(p, way) for p, _ in ring], paint)


def bumpers(shell, trim):
    """Chrome with riders up to the seventies, thick black plastic in the eighties."""
    car, s = shell.car, shell.surface
    half, deep = (.045, .06) if car.blades == "chrome" else (.07, .05)
    for way, high, axle in zip((1, -1), car.bumper, s.axles):
        z = high - half * .6
        turn = np.radians(np.linspace(-89, 89, (5, 9, 21)[shell.detail]))
        ways = np.stack([np.cos(turn) * way, np.sin(turn), 0 * turn], 1)
        path = s.cast((axle + way * (s.arch + .05), 0, z) + ways * 2, -ways, 1.95)
        outs = s.normal(path) * (1, 1, 0)
        if not shell.detail:                          # between its few corners it would sink into the nose
            path += ways * (.10, 0, 0)
        bar(shell, trim, path, outs / np.linalg.norm(outs, axis=1, keepdims=True), half, deep, car.blades)
        if car.blades == "chrome" and shell.detail == 2:
            for y in (.36, -.36):
                x = float(s.from_end(np.array([abs(y)]), np.array([z]), way)[0, 0])
                trim.box((x + way * deep * .9, y, z + .01), (.05, .055, half * 2.6), "chrome", .015)


def strips(shell, trim):
    """Along the flanks, from wheel to wheel or further."""
    car, s = shell.car, shell.surface
    for paint, share, half, deep, *ends in car.strips:
        start, end = (ends + [0, 0])[:2]
        xs = np.linspace(s.axles[0] - s.arch - .02 + start, s.axles[1] + s.arch + .02 - end, 8)
        path, left = s.from_side(xs, car.sill + share * (s.shoulder(xs) - car.sill)), Shape()
        bar(shell, left, path, s.normal(path), half, deep, paint)
        both(trim, left)


def patches(shell, trim):
    """Air inlets in the flanks, and bands of light or dark plastic in front and behind."""
    sides = tuple(("side", *inlet, "grille") for inlet in shell.car.inlets)
    for view, at, z, wide, high, square, paint in sides + shell.car.bands:
        part = Shape()
        rings = [(-.003, -.003, ""), (.003, .007, "trim"), (min(.010, high * .3), .006, paint)]
        if shell.detail < 2:
            rings = [(0, .012, "")]
        inlay(part, Spot(shell.surface, view, at, z), oval((wide, high), square, count=(4, 8, 16)[shell.detail]), rings,
              paint)
        if view != "side" and at == 0:
            trim.add(part)
        else:
            both(trim, part)
