"""What a car carries on its roof, and the signs of its trade."""
import math

import numpy as np
from kit import Matrix, Shape


def on_roof(shell, share=.5):
    """A place in the middle of the roof, at a share of its length from the front."""
    x = shell.car.screen[1] * (1 - share) + shell.car.back[0] * share
    return x, float(shell.surface.height(x))


def rails(shell, trim, paint):
    car, s = shell.car, shell.surface
    side = s.half - car.ledge - car.tumble * (car.roof[0] - car.shoulder[1]) - .11
    for y in (side, -side):
        line = s.from_above(np.linspace(car.screen[1] - .12, car.back[0] + .10, 5), np.full(5, y))
        trim.tube([(x, y, z + up) for (x, y, z), up in zip(line, (-.01, .045, .055, .045, -.01))], .016, "chrome", 5)


def rack(shell, trim, paint):
    car, wide = shell.car, .58
    front, rear = car.screen[1] - .12, car.back[0] + .10
    middle, long = (front + rear) / 2, front - rear
    z = float(shell.surface.height(middle)) + .05
    for x in np.linspace(front, rear, 4) if shell.detail == 2 else ():
        trim.box((x, 0, z), (.045, 2 * wide, .03), "trim")
    for x in (front - .01, rear + .01):
        trim.box((x, 0, z + .03), (.04, 2 * wide, .05), "trim")
    for y in (wide, -wide):
        trim.box((middle, y, z + .03), (long + .06, .04, .05), "trim")
        for x in (front - .10, rear + .10) if shell.detail == 2 else ():
            trim.box((x, y, z - .05), (.05, .04, .12), "trim")


def cases(shell, trim, paint):
    """Luggage, for cars with a rack."""
    (x, z), soft = on_roof(shell), .04 * (shell.detail == 2)
    trim.box((x + .28, .20, z + .20), (.62, .56, .22), "leather", soft)
    trim.box((x - .35, -.12, z + .17), (.50, .78, .17), "door red", soft)
    if shell.detail:
        trim.box((x + .26, -.34, z + .16), (.5, .34, .15), "sign", soft)
    if shell.detail == 2:
        trim.box((x + .28, .20, z + .20), (.05, .58, .235), "door brass")


def surf(shell, trim, paint):
    """Two boards across bars."""
    x, z = on_roof(shell)
    count = (6, 8, 22)[shell.detail]
    for y, colour, shift in ((.24, "door sea", .06), (-.26, "petal yellow", -.08)):
        turn = np.linspace(0, 2 * math.pi, count + 1)[:-1]
        edge = [(1.05 * math.cos(a), .215 * math.copysign(abs(math.sin(a)) ** .85, math.sin(a))) for a in turn]
        board = Shape().prism(edge, .045, colour, .012 * (shell.detail == 2), back=shell.detail > 0)
        trim.add(board, Matrix.Translation((x + shift, y, z + .165)) @ Matrix.Rotation(-math.pi / 2, 4, "X"))
        if shell.detail == 2:
            trim.box((x + shift, y, z + .167), (1.9, .03, .006), "sign")
    for bar in (.55, -.55) if shell.detail == 2 else ():
        trim.box((x + bar, 0, z + .10), (.05, 1.10, .03), "trim")
        for y in (.52, -.52):
            trim.box((x + bar, y, z + .04), (.05, .04, .12), "trim")


def cone(shell, trim, paint):
    """An ice cream as tall as a child."""
    (x, z), round_ = on_roof(shell, .30), shell.fine(14, 6)
    trim.lathe([(.05, 0), (.235, .46)], "wood pale", round_, Matrix.Translation((x, 0, z - .01)))
    for k in range(3) if shell.detail == 2 else ():
        ring = [(.20 + .012 * k, .12 + .13 * k), (.225 + .004 * k, .135 + .13 * k)]
        trim.lathe(ring, "wood", round_, Matrix.Translation((x, 0, z - .02)))
    balls = shell.fine(2, 1)
    trim.ball((x, .10, z + .55), .175, "petal rose", balls).ball((x, -.11, z + .55), .175, "petal white", balls)
    trim.ball((x, 0, z + .74), .165, "wood dark", balls).ball((x + .03, .02, z + .92), .045, "petal red", balls - 1)


def taxi(shell, trim, paint):
    x, z = on_roof(shell, .25)
    trim.box((x, 0, z + .075), (.16, .52, .15), "sign lit", .03 * (shell.detail == 2), taper=(.6, .92))
    trim.box((x, 0, z + .01), (.20, .58, .03), "trim")


def beacons(shell, trim, paint):
    x, z = on_roof(shell, .3)
    if shell.detail:
        trim.box((x, 0, z + .02), (.20, 1.02, .04), "trim", .01 * (shell.detail == 2))
    for way in (1, -1):
        trim.box((x, way * .33, z + .075), (.17, .34, .085), "indicator lit", .025 * (shell.detail == 2), taper=(.8, .95))


def spots(shell, trim, paint):
    """Four lamps over the windscreen."""
    x, z = on_roof(shell, .06)
    for y in (-.45, -.15, .15, .45):
        place = Matrix.Translation((x, y, z + .085)) @ Matrix.Rotation(math.pi / 2, 4, "Y")
        trim.lathe([(.03, -.05), (.072, -.02), (.075, .02)], "trim", 10, place)
        trim.lathe([(.066, .021), (0, .032)], "headlamp lit", 10, place)
    trim.box((x - .02, 0, z + .015), (.05, 1.1, .03), "trim")


def flags(shell, trim, paint):
    """A guest of state."""
    s = shell.surface
    for way in (1, -1):
        x, y = s.front - .22, way * (s.half - .17)
        z = float(s.height(x, abs(y)))
        trim.limb((x, y, z - .02), (x, y, z + .34), .007, .007, "chrome", 5)
        trim.box((x - .11, y, z + .27), (.20, .006, .12), "door navy")
        trim.box((x - .11, y, z + .27), (.20, .008, .035), "door brass")


def post(shell, trim, paint):
    """The bar between the two panes of an old windscreen."""
    runs = np.linspace(shell.cowl + .04, shell.header - .02, 5)
    trim.tube(shell.profile.lay(runs, np.zeros(5)) + (.004, 0, .004), .016, "trim", 5)
