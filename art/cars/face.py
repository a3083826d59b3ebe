"""What people remember of a car: lamps, grille, badges and plates."""
import numpy as np
from fitting import Spot, both, dome, inlay, oval, shrink
from kit import Shape


def lamp(spot, shape, collar, zones, bulge):
    """A dark seam, a collar, and a round-backed lens."""
    out, outline = Shape(), oval((shape.wide, shape.high), shape.square, shape.slant, shape.swell, 16)
    inlay(out, spot, outline, [(-.004, -.005, ""), (.002, .011, "trim"), (.012, .011, collar)])
    dome(out, spot, shrink(outline, .012), .008, bulge, zones)
    return out


def lights(eye):
    """Place and size of the round lights behind a shaped glass: two where there is room, else a big one."""
    if eye.wide > 1.3 * eye.high:
        return [(eye.wide * at, min(eye.high * .62, eye.wide * .36)) for at in (-.38, .34)]
    return [(0, min(eye.wide, eye.high) * .8)]


def head_lamps(shell, trim):
    car, eye = shell.car, shell.car.lamp
    round_eye = eye.square < 2.6 and eye.wide < 1.7 * eye.high
    spot = Spot(shell.surface, "front", eye.y, eye.z)
    zones = [(1, "lens lit"), (.60, "headlamp lit" if round_eye else "lens lit")]
    left = lamp(spot, eye, car.collar, zones, .022 if round_eye else .010)
    found = () if round_eye else lights(eye)
    for place, r in found:
        at, corners = (place, eye.slant * place), 20 // len(found)
        inlay(left, spot, oval((r, r), count=corners, at=at), [(0, .010, ""), (.003, .024, "chrome")])
        dome(left, spot, oval((r - .003, r - .003), count=corners, at=at), .022, .006, [(1, "headlamp lit")])
    for k in range(1, car.head_lamps):                # further lamps, inward
        left.add(lamp(Spot(shell.surface, "front", eye.y - k * 2.2 * eye.wide, eye.z), eye, car.collar, zones,
                      .022 if round_eye else .010))
    for y, z, w, h in car.markers:                    # indicators and fog lamps low in the face
        inlay(left, Spot(shell.surface, "front", y, z), oval((w, h), 4, count=8), [(0, -.004, ""), (.004, .012, "trim")],
              "indicator" if w > h else "lens lit")
    both(trim, left)


def tail_lamps(shell, trim):
    light = shell.car.tail_lamp
    w, h = light.wide, light.high
    for k in range(shell.car.tail_lamps):
        spot = Spot(shell.surface, "rear", light.y - k * 2.15 * w, light.z)
        left = lamp(spot, light, "trim", [(1, "taillamp lit")], .014)
        if k == 0:                                    # the indicator: its lower part, or its inner end
            at, half = ((0, -h * .45), (w * .52, h * .22)) if h >= w else ((-w * .52, 0), (w * .26, h * .5))
            inlay(left, spot, oval(half, 4, count=8, at=at), [(0, .014, ""), (.004, .027, "indicator")], "indicator")
        both(trim, left)


def grille(shell, trim, shape):
    spot, wide, high = Spot(shell.surface, "front", 0, shape.z), shape.wide, shape.high

    def bent(outline):
        return [(u, v + shape.smile * (u / wide) ** 2) for u, v in outline]
    inlay(trim, spot, bent(oval((wide, high), shape.square, count=20)),
          [(-.002, -.004, ""), (.002, .018, shape.frame), (.012, .018, shape.frame), (.016, .011, shape.fill)], shape.fill)
    count = abs(shape.bars)
    for k in range(count):
        share = 2 * (k + 1) / (count + 1) - 1
        if shape.bars > 0:
            bar = oval((wide * .93, .007), 8, count=12, at=(0, high * share))
        else:
            bar = oval((.009, high * .84), 8, count=8, at=(wide * share * .98, 0))
        inlay(trim, spot, bent(bar), [(0, .018, "")], shape.frame)


def badges(shell, trim):
    for view, high in zip(("front", "rear"), shell.car.badge):
        inlay(trim, Spot(shell.surface, view, 0, high), oval((.040, .030), count=10), [(0, -.002, ""), (.006, .010, "chrome")],
              "chrome")


def plate_place(shell, way):
    """Middle of the front plate (way 1) or of the rear one (-1), clear of the bumper behind it."""
    high = shell.car.plate[0 if way > 0 else 1]
    edge = shell.surface.from_end(np.array([0, .12, 0, .12]), high + np.array([-.05, -.05, .05, .05]), way)
    bar = shell.car.bumper[0 if way > 0 else 1] - .04
    before = .065 if shell.car.blades and abs(bar - high) < .13 else 0           # on a bumper that stands off the body
    return way * (max(edge[:, 0] * way) + .015 + before), 0, high


def plate_backs(shell, trim):
    """What the number plates are screwed to."""
    for way in (1, -1):
        x, _, high = plate_place(shell, way)
        trim.box((x - way * .031, 0, high), (.058, .50, .128), "trim")


def far_face(shell, shape):
    """Lamps, grille and plates as flat patches."""
    car, surface, lamps = shell.car, shell.surface, Shape()
    for view, light, count, paint in (("front", car.lamp, car.head_lamps, "lens lit"),
                                      ("rear", car.tail_lamp, car.tail_lamps, "taillamp lit")):
        outline = oval((light.wide, light.high), light.square, light.slant, light.swell, 8 if shell.detail else 4)
        for k in range(count if shell.detail else 1):
            inlay(lamps, Spot(surface, view, light.y - k * 2.2 * light.wide, light.z), outline, [(0, .012, "")], paint)
    both(shape, lamps)
    for g in car.grilles:
        inlay(shape, Spot(surface, "front", 0, g.z), oval((g.wide, g.high), g.square, count=8 if shell.detail else 4),
              [(0, .010, "")], g.fill)
    for view, z in zip(("front", "rear"), car.plate):
        inlay(shape, Spot(surface, view, 0, z), [(-.24, -.05), (.24, -.05), (.24, .05), (-.24, .05)], [(0, .014, "")], "plate")
