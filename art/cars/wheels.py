"""Wheels that all cars share: each design once, for a tyre of radius SIZE that is WIDE across.

The axle runs along x, the outer face looks towards +x.  Two material slots, CarRim and CarTyre in the game, whose
pictures have a few plain cells: Rim is bright, grey, dark or black, Tyre is rubber, white or black.
"""
import math

from kit import Shape, Vector

SIZE, WIDE = .33, .20
SHARES = (.60, .70, .79)                              # of the tyre's radius that a rim may take
SEGMENTS = 24
CELLS = 4
BRIGHT, GREY, DARK, BLACK = range(CELLS)
RUBBER, WHITE = BLACK, BRIGHT

# count, half width near the hub and near the rim, half angle of a pair, how far the middle stands back
SPOKES = {"five": (5, .030, .036, 0, 0), "six": (6, .034, .030, 0, .006), "seven": (7, .018, .026, 0, .004),
          "ten": (10, .009, .013, 0, .012), "twin": (5, .010, .013, .17, .010), "star": (5, .052, .019, 0, .020),
          "wire": (16, .004, .004, .07, .030)}


def cell(number):
    return (number + .5) / CELLS, .5


def turned(shape, profile, paint, segments=SEGMENTS, uv=None):
    """Turn (radius, x) pairs round the axle; seen with the outer face up, what shows lies left of the profile's way."""
    rings = []
    for i, (r, x) in enumerate(profile):
        (r0, x0), (r1, x1) = profile[max(i - 1, 0)], profile[min(i + 1, len(profile) - 1)]
        nr, nx = x0 - x1, r1 - r0
        rings.append([(Vector((x, r * math.cos(a), r * math.sin(a))), Vector((nx, nr * math.cos(a), nr * math.sin(a))))
                      for a in (2 * math.pi * k / segments for k in range(segments))])
    ids = [[shape.vertex(p, n, uv) for p, n in ring] for ring in rings]
    for (ra, _), (rb, _), low, high in zip(profile, profile[1:], ids, ids[1:]):
        for k in range(segments):
            j = (k + 1) % segments
            face = [low[k], low[j], high[j], high[k]]
            if ra < 1e-4:
                face = [low[k], high[j], high[k]]
            elif rb < 1e-4:
                face = [low[k], low[j], high[k]]
            shape.facing(face, paint)
    return shape


def spoke(shape, angle, line, edges=True):
    """One spoke through (radius, x, half width) points, with bevelled sides."""
    def turn(r, side, x):
        return Vector((x, r * math.cos(angle) - side * math.sin(angle), r * math.sin(angle) + side * math.cos(angle)))
    rows = []
    for r, x, half in line:
        rows.append([(turn(r, -half - .007, x - .024), (.2, -1), GREY), (turn(r, -half, x), (1, -.3), BRIGHT),
                     (turn(r, half, x), (1, .3), BRIGHT), (turn(r, half + .007, x - .024), (.2, 1), GREY)])
    ids = [[shape.vertex(p, Vector((n[0], -n[1] * math.sin(angle), n[1] * math.cos(angle))), cell(shade)) for p, n,
            shade in row]
           for row in rows]
    for a, b in zip(ids, ids[1:]):
        for k in range(3) if edges else (1,):
            shape.facing([a[k], a[k + 1], b[k + 1], b[k]], "Rim")


def holes(shape, radius, x, count, half, shade, paint="Rim", corners=6):
    """Flat marks in a ring: air holes, nuts."""
    for k in range(count):
        a = 2 * math.pi * k / count
        ring = [(x, radius * math.cos(a) + half * math.cos(b), radius * math.sin(a) + half * math.sin(b))
                for b in (a + i * 2 * math.pi / corners for i in range(corners))]
        shape.facing([shape.vertex(p, (1, 0, 0), cell(shade)) for p in ring], paint)


def wheel(kind, share, whitewall=False):
    r, w, shape = SIZE, WIDE / 2, Shape()
    rim = r * share
    rubber = cell(RUBBER)
    turned(shape, [(rim + .004, w * .84), (rim + .024, w * .98), (r - .030, w), (r - .006, w * .86)], "Tyre", uv=rubber)
    turned(shape, [(r - .006, w * .86), (r, w * .66), (r, -w * .80)], "Tyre", uv=rubber)
    turned(shape, [(r, -w * .80), (0, -w * .95)], "Tyre", uv=rubber)                          # closed towards the car
    if whitewall:
        turned(shape, [(rim + .014, w * 1.00), (rim + .046, w * 1.015)], "Tyre", uv=cell(WHITE))
    turned(shape, [(rim - .016, w * .80), (rim - .004, w * .90), (rim + .007, w * .82)], "Rim", uv=cell(BRIGHT))
    turned(shape, [(rim - .026, w * .05), (rim - .016, w * .80)], "Rim", uv=cell(GREY))       # seen from the axle
    out, deep = w * .72, w * .40
    if kind in ("disc", "steel", "aero"):
        covers(shape, kind, rim, out)
        return shape
    turned(shape, [(0, w * .02), (rim - .02, w * .02)], "Rim", 16, uv=cell(BLACK))
    if kind != "wire":
        turned(shape, [(0, w * .06), (rim * .80, w * .06)], "Rim", 16, uv=cell(GREY))         # the brake
    count, near, far, pair, dish = SPOKES[kind]
    hub = r * .17
    for k in range(count):
        a = 2 * math.pi * k / count + math.pi / 2
        for turn in ((-pair, pair) if pair else (0,)):
            spoke(shape, a + turn, [(hub * .6, out - dish - .004, near), (rim - .014, out + .006, far)], kind != "wire")
    turned(shape, [(0, out + .006 - dish), (hub * .50, out + .003 - dish), (hub * .85, deep)], "Rim", 12, uv=cell(BRIGHT))
    if kind == "wire":                                # a knock-off nut
        turned(shape, [(0, out + .022), (.030, out + .012), (.034, out - .03)], "Rim", 8, uv=cell(BRIGHT))
    else:
        holes(shape, hub * .62, out + .008 - dish, 5, .0065, DARK, corners=5)
    return shape


def covers(shape, kind, rim, out):
    """Wheels that are closed: chrome caps, bare steel, smooth covers of the electric age."""
    bright, grey, dark = map(cell, (BRIGHT, GREY, DARK))
    if kind == "disc":
        turned(shape, [(0, out + .030), (rim * .24, out + .024), (rim * .32, out + .004)], "Rim", 16, uv=bright)
        turned(shape, [(rim * .32, out + .004), (rim * .44, out + .001)], "Rim", 16, uv=grey)       # ends behind the next
        turned(shape, [(rim * .42, out + .002), (rim * .62, out + .013), (rim * .86, out), (rim - .014, out * .7)], "Rim",
               uv=bright)
    elif kind == "steel":
        turned(shape, [(0, out + .014), (.034, out + .010), (.044, out - .014)], "Rim", 12, uv=bright)
        turned(shape, [(.044, out - .014), (rim * .52, out - .025)], "Rim", 16, uv=grey)
        turned(shape, [(rim * .50, out - .024), (rim * .62, out), (rim * .80, out - .002), (rim - .014, out * .6)], "Rim",
               uv=bright)
        holes(shape, rim * .715, out + .002, 8, .017, BLACK)
        holes(shape, rim * .36, out - .017, 4, .009, DARK, corners=5)
    else:
        turned(shape, [(0, out + .014), (rim * .30, out + .012), (rim * .90, out), (rim - .014, out * .8)], "Rim", uv=bright)
        for k in range(6):
            a = 2 * math.pi * k / 6
            slot = [(out + .016 - .014 * q, rim * q * math.cos(a + b), rim * q * math.sin(a + b))
                    for q, b in ((.42, -.02), (.86, -.20), (.86, .05), (.42, .10))]
            shape.facing([shape.vertex(p, (1, 0, 0), dark) for p in slot], "Rim")


def design(car):
    """The name of the wheel that a car wears."""
    kind, share = car.rim
    size = min(range(len(SHARES)), key=lambda k: abs(SHARES[k] - share))
    return "%s %d%s" % (kind, size, " white" if car.whitewall else "")


def far_wheel(car, segments, well=True):
    """The same from afar, in palette colours, with the dark of its well behind it."""
    r, w, shape = car.wheel, car.tyre / 2, Shape()
    rim, metal = r * car.rim[1], "rim" if car.rim[0] in ("steel", "disc", "aero") else "steel"
    if segments <= 6:
        turned(shape, [(0, w * 1.06), (rim, w * 1.05)], metal, segments)
        return turned(shape, [(0, w), (r, w), (r, -w)], "tyre", segments)
    turned(shape, [(0, w * .7), (rim, w * .85)], metal, segments)
    if metal == "steel":                              # every other part is a gap between spokes
        shape.faces[-segments:] = [(ids, (metal, "trim")[k % 2]) for k, (ids, _) in enumerate(shape.faces[-segments:])]
    turned(shape, [(rim, w * .85), (r * .93, w)], "sign" if car.whitewall else "tyre", segments)
    turned(shape, [(r * .93, w), (r, w * .7), (r, -w)], "tyre", segments)
    if well:
        first = len(shape.points)
        turned(shape, [(0, -w * .9), (r + car.arch + .02, -w * .9)], "under", segments)
        for point in shape.points[first:]:            # it ends at the sill, or it hangs below the car like a flap
            point.z = max(point.z, car.sill + .01 - r)
    return shape
