"""Where parts are fitted later: name, place, and which way the part's front looks."""
import numpy as np
from face import plate_place
from outside import handles

AHEAD, BEHIND, LEFT, RIGHT, UP = (1, 0, 0), (-1, 0, 0), (0, 1, 0), (0, -1, 0), (0, 0, 1)


def sockets(shell):
    car, s = shell.car, shell.surface

    def top(x, lift=0.0):
        return s.from_above(np.array([x]), np.array([0.0]))[0] + (0, 0, lift)

    def side(x, z, lift=0.0):
        return s.from_side(np.array([x]), np.array([z]))[0] + (0, lift, 0)

    def right(place):
        return place * (1, -1, 1)
    low, seat, bonnet = car.sill, car.seats[0], (s.front + car.screen[0]) / 2
    skirt, door = side(0, low + .01) * (1, 1, 0) + (0, 0, low), side(handles(shell)[0] - .3, low + .42, .004)
    filler = side(s.axles[1] - .12, float(s.shoulder(s.axles[1])) - .13)
    return [
        ("SocketSpoiler", top(car.back[0] + .02 if car.hatch else s.rear + .22), AHEAD),
        ("SocketHood", top(bonnet), AHEAD),
        ("SocketRoofTop", top((car.screen[1] + car.back[0]) / 2), AHEAD),
        ("SocketFrontLip", (s.front - .04, 0, low), AHEAD),
        ("SocketSideSkirtL", skirt, AHEAD), ("SocketSideSkirtR", right(skirt), AHEAD),
        ("SocketTowingHook", (s.front - .06, -.45, low + .12), AHEAD),
        ("SocketExhaust", (s.rear + .07, -.44, low - .015), AHEAD),
        ("SocketRefuel", right(filler), RIGHT),
        ("SocketDriver", (seat, .36, low + .51), AHEAD), ("SocketExit", (seat + .1, s.half + .75, 0), AHEAD),
        ("SocketPlateFront", plate_place(shell, 1), AHEAD), ("SocketPlateRear", plate_place(shell, -1), BEHIND),
        ("SocketStickerL", door, LEFT), ("SocketStickerR", right(door), RIGHT), ("SocketStickerHood", top(bonnet, .004), UP),
        ("SocketNeonL", (0, s.half - .10, low - .02), LEFT), ("SocketNeonR", (0, .10 - s.half, low - .02), RIGHT),
        ("SocketNeonFront", (s.front - .25, 0, low - .02), AHEAD), ("SocketNeonRear", (s.rear + .25, 0, low - .02), BEHIND),
    ]
