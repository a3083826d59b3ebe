"""Tyres and rims.  The axle runs along x, the outer face looks towards +x; material slots: Rim, Tyre."""
import math

from kit import Shape, Vector

SEGMENTS = 18


def turned(shape, profile, paint, segments=SEGMENTS):
    """Turn (radius, x) pairs round the axle; the profile runs from the outer face inward."""
    rings = []
    for i, (r, x) in enumerate(profile):
        (r0, x0), (r1, x1) = profile[max(i - 1, 0)], profile[min(i + 1, len(profile) - 1)]
        nr, nx = x0 - x1, r1 - r0
        rings.append([(Vector((x, r * math.cos(a), r * math.sin(a))), Vector((nx, nr * math.cos(a), nr * math.sin(a))))
                      for a in (2 * math.pi * k / segments for k in range(segments))])
    ids = [[shape.vertex(p, n) for p, n in ring] for ring in rings]
    for (ra, _), (rb, _), low, high in zip(profile, profile[1:], ids, ids[1:]):
        for k in range(segments):
            j = (k + 1) % segments
            face = [low[k], low[j], high[j], high[k]]
            if ra < 1e-4:
                face = [low[k], high[j], high[k]]
            elif rb < 1e-4:
                face = [low[k], low[j], high[k]]
            shape.facing(face, paint)


def spoke(shape, angle, line, paint="Rim"):
    """One spoke through (radius, x, half width) points, with bevelled sides."""
    def turn(r, side, x):
        return Vector((x, r * math.cos(angle) - side * math.sin(angle), r * math.sin(angle) + side * math.cos(angle)))
    rows = []
    for r, x, half in line:
        rows.append([(turn(r, -half - .007, x - .020), (0, -1)), (turn(r, -half, x), (1, -.3)), (turn(r, half, x), (1, .3)),
                     (turn(r, half + .007, x - .020), (0, 1))])
    ids = [[shape.vertex(p, Vector((n[0], -n[1] * math.sin(angle), n[1] * math.cos(angle)))) for p, n in row] for row in rows]
    for a, b in zip(ids, ids[1:]):
        for k in range(3):
            shape.facing([a[k], a[k + 1], b[k + 1], b[k]], paint)


def wheel(car):
    r, w, shape = car.wheel, car.tyre / 2, Shape()
    rim = r * car.rim[1]
    kind = car.rim[0]
    turned(shape, [(rim + .004, w * .84), (rim + .022, w * .98), (r - .028, w), (r, w * .76),
                   (r, -w * .60), (r - .03, -w), (rim * .8, -w * .9)], "Tyre")
    turned(shape, [(rim + .006, w * .80), (rim - .006, w * .90), (rim - .018, w * .78), (rim - .024, -w * .1)], "Rim")
    turned(shape, [(0, -w * .1), (rim - .022, -w * .1)], "Tyre", 10)
    turned(shape, [(rim * .82, -w * .88), (0, -w * .88)], "Tyre", 10)          # seen from under the other side
    hub, out, deep = r * .17, w * .70, w * .46
    if kind == "steel":
        turned(shape, [(0, out + .012), (.030, out + .008), (.040, out - .014), (rim * .50, out - .024), (rim * .62, out),
                       (rim * .78, out - .004), (rim - .020, deep)], "Rim")
        for k in range(8):
            a = 2 * math.pi * k / 8
            hole = [Vector((out + .001, rim * .71 * math.cos(a) + .018 * math.cos(b), rim * .71 * math.sin(a) + .018 * math.sin(b)))
                    for b in (i * math.pi / 3 for i in range(6))]
            shape.facing([shape.vertex(p, (1, 0, 0)) for p in hole], "Tyre")
        return shape
    spokes = {"five": (5, .030, .036, 0), "seven": (7, .018, .026, 0), "ten": (10, .009, .013, 0), "twin": (5, .010, .012, .17),
              "six": (6, .034, .030, 0)}[kind]
    count, near, far, split = spokes
    for k in range(count):
        a = 2 * math.pi * k / count + math.pi / 2
        for turn in ((-split, split) if split else (0,)):
            spoke(shape, a + turn, [(hub * .6, deep + .010, near), (rim * .6, out, (near + far) / 2), (rim - .014, out + .006, far)])
    turned(shape, [(0, out), (hub * .55, out - .004), (hub * .9, deep)], "Rim", 10)
    return shape


def far_wheel(car, segments, well=True):
    """The same from afar, in palette colours, with the dark of its well behind it."""
    r, w, shape = car.wheel, car.tyre / 2, Shape()
    turned(shape, [(0, w * .7), (r * car.rim[1], w * .85)], "rim" if car.rim[0] == "steel" else "steel", segments)
    turned(shape, [(r * car.rim[1], w * .85), (r * .93, w), (r, w * .7)], "tyre", segments)
    turned(shape, [(r, w * .7), (r, -w)], "tyre", segments)
    if well:
        turned(shape, [(0, -w * .9), (r + car.arch + .02, -w * .9)], "under", segments)
    return shape
