"""Bodies and clothes: what a person is made of below the head.

Measures are those of a person of 1.72.  Every garment is a shell of its own that reaches a little under the next.
"""
from math import cos, pi, radians, sin

from mathutils import Vector

from figure import blend, lerp, smooth
from skeleton import ARM_ANGLE, BONES, FINGERS, SIDES, arm_frame

FRONT = Vector((0, -1, 0))
UP = Vector((0, 0, 1))
COLUMNS = 12                                     # round the trunk, from the front over the left


def bone(name, side="Left"):
    return BONES[name if name in BONES else side + name].position


# --- weights ----------------------------------------------------------------------------------

SPINE = [(.90, "Hips"), (.99, "Spine"), (1.11, "Chest"), (1.23, "UpperChest")]


def spine_weights(z):
    for (low, a), (high, b) in zip(SPINE, SPINE[1:]):
        if z < high:
            share = smooth(low, high, z)
            return blend((a, 1 - share), (b, share))
    return {"UpperChest": 1}


def hip_weights(x, z, follow=1.0):
    """Cloth over hips and thighs: the lower, the more the leg on its side pulls it."""
    pull = follow * smooth(.92, .74, z)
    left = smooth(-.06, .06, x)
    return blend((spine_weights(z), 1 - pull), ("LeftThigh", pull * left), ("RightThigh", pull * (1 - left)))


def limb_weights(upper, lower, share):
    return blend((upper, 1 - share), (lower, share))


# --- trunk ------------------------------------------------------------------------------------

def trunk_ring(fig, z, wide, front, back, weights, drop=None, square=.86):
    """Twelve points round the trunk at height z; `drop` lowers single columns."""
    fig.side = "Left"
    ids = []
    for k in range(COLUMNS):
        a = 2 * pi * k / COLUMNS
        s, c = sin(a), cos(a)
        x = wide * abs(s) ** square * (1 if s >= 0 else -1)
        y = -(front if c >= 0 else back) * abs(c) ** square * (1 if c >= 0 else -1)
        h = z + (drop(k) if drop else 0)
        ids.append(fig.point((x, y + .008, h), weights(x, h) if callable(weights) else weights))
    return ids


def top(fig, m, colour, sleeve="long", hem=.83, lower=()):
    """Trunk and sleeves of a pullover, shirt, jacket or dress.  `lower` holds rings below the hips."""
    paint = colour if callable(colour) else lambda row, column: colour
    w = lambda x, z: hip_weights(x, z, .55)
    rings = list(lower) or [
        trunk_ring(fig, hem + .012, m.hips - .014, m.seat - .012, m.seat + .002, w),
        trunk_ring(fig, hem, m.hips + .004, m.seat + .004, m.seat + .016, w)]
    rings += [trunk_ring(fig, .925, m.hips - .004, m.belly, m.seat + .006, w),
              trunk_ring(fig, 1.04, m.waist, m.belly, m.waist * .62, w),
              trunk_ring(fig, 1.165, lerp(m.waist, m.chest, .75), m.bust, m.chest * .68, w),
              trunk_ring(fig, 1.262, m.chest, m.bust * .97, m.chest * .72, w)]
    middle = trunk_ring(fig, 1.325, m.chest * .90, m.bust * .80, m.chest * .70,
                        lambda x, z: blend(("UpperChest", 1 - smooth(.05, .14, abs(x)) * .4),
                                           ("LeftShoulder" if x > 0 else "RightShoulder", smooth(.05, .14, abs(x)) * .4)))
    slope = (-.012, -.004, .000, .002, .004, .006, .006)
    shoulder = trunk_ring(fig, 1.378, m.chest * .80, .062, .070,
                          lambda x, z: blend(("UpperChest", 1 - smooth(.03, .12, abs(x)) * .75),
                                             ("LeftShoulder" if x > 0 else "RightShoulder", smooth(.03, .12, abs(x)) * .75)),
                          lambda k: slope[min(k, 12 - k)])
    rise = (-.022, -.014, .002, .010, .012, .012, .012)
    neck = trunk_ring(fig, 1.408, m.neck + .014, m.neck + .012, m.neck + .016,
                      blend(("UpperChest", .7), ("Neck", .3)), lambda k: rise[min(k, 12 - k)], 1)
    inner = trunk_ring(fig, 1.400, m.neck - .004, m.neck - .004, m.neck - .002,
                       blend(("UpperChest", .6), ("Neck", .4)), lambda k: rise[min(k, 12 - k)], 1)
    rings += [middle, shoulder, neck, inner]
    for row, (a, b) in enumerate(zip(rings, rings[1:])):
        holes = (2, 3, 8, 9) if a is middle or b is middle else ()
        fig.band(a, b, lambda k: None if k in holes else paint(row, k), inside=b is inner)
    armpit = rings[-5]
    for side in SIDES:
        fig.side = side
        k = [3, 2, 4] if side == "Left" else [9, 10, 8]
        hole = [shoulder[k[0]], shoulder[k[1]], middle[k[1]], armpit[k[1]],
                armpit[k[0]], armpit[k[2]], middle[k[2]], shoulder[k[2]]]
        sleeve_from(fig, m, hole, paint("sleeve", side), sleeve)
    fig.side = "Left"


def arm_ring(fig, down, thick, weights, n=8, deep=1.0, lean=0.0):
    """Round the resting arm, `down` metres from its joint.  `lean` pushes the ring's top outwards."""
    along, palm = arm_frame(1)
    centre = bone("UpperArm") + along * down
    points = []
    for k in range(n):
        a = 2 * pi * k / n
        p = centre - palm * thick * cos(a) + FRONT * thick * deep * sin(a) + along * lean * cos(a)
        points.append(fig.point(p, weights))
    return points


ELBOW, WRIST = .252, .474


def sleeve_from(fig, m, hole, colour, kind):
    t = m.arm
    rings = [hole, arm_ring(fig, .030, t * 1.13, blend(("UpperArm", .82), ("Shoulder", .18)), lean=.012)]
    if kind == "short":
        rings += [arm_ring(fig, .150, t * 1.08, "UpperArm"), arm_ring(fig, .142, t * .80, "UpperArm")]
        bare_arm(fig, m, .13)
    else:
        rings += [arm_ring(fig, ELBOW - .045, t * .92, limb_weights("UpperArm", "Forearm", .08)),
                  arm_ring(fig, ELBOW, t * .90, limb_weights("UpperArm", "Forearm", .5)),
                  arm_ring(fig, ELBOW + .045, t * .90, limb_weights("UpperArm", "Forearm", .92)),
                  arm_ring(fig, WRIST - .022, t * .74, "Forearm"),
                  arm_ring(fig, WRIST - .030, t * .50, "Forearm")]
    fig.loft(rings, colour)


def bare_arm(fig, m, start):
    t = m.arm
    rings = [arm_ring(fig, start, t * .82, "UpperArm"),
             arm_ring(fig, ELBOW - .04, t * .76, limb_weights("UpperArm", "Forearm", .08)),
             arm_ring(fig, ELBOW, t * .74, limb_weights("UpperArm", "Forearm", .5)),
             arm_ring(fig, ELBOW + .04, t * .76, limb_weights("UpperArm", "Forearm", .92)),
             arm_ring(fig, WRIST - .01, t * .50, "Forearm")]
    fig.loft(rings, "skin")


# --- hands ------------------------------------------------------------------------------------

def hand(fig, m, colour="skin"):
    """A palm with four fingers grown out of it, and a thumb."""
    along, palm = arm_frame(1)
    wrist, size = bone("Hand"), m.hand
    fingers = FINGERS[1:]
    half = .0102 * size

    def row(starts, thick, weights):
        """Five points over the back of the hand, five back under the palm."""
        ids = [fig.point(p - palm * thick, w) for p, w in zip(starts, weights)]
        return ids + [fig.point(p + palm * thick, w) for p, w in zip(reversed(starts), reversed(weights))]

    cuff = [wrist - along * .020 + FRONT * f for f in (.024, .014, 0, -.014, -.024)]
    knuckles = [bone(f + "1") for f in fingers]
    edges = [knuckles[0] + FRONT * half * 1.05] + [(a + b) / 2 for a, b in zip(knuckles, knuckles[1:])] \
        + [knuckles[-1] - FRONT * half * 1.0]
    grip = [blend(("Hand", .55), (a + "1", .225), (b + "1", .225))
            for a, b in zip((fingers[0],) + fingers, fingers + (fingers[-1],))]
    start = row(cuff, .016, ["Forearm"] * 5)
    centre = [wrist + along * .030 + FRONT * f for f in (.034, .018, 0, -.017, -.032)]
    body = row(centre, .0165, ["Hand"] * 5)
    end = row(edges, .0118, grip)
    fig.loft([start, body, end], colour)
    for k, name in enumerate(fingers):
        base = [end[k], end[k + 1], end[8 - k], end[9 - k]]
        finger(fig, name, base, half * (.90 if name == "Little" else 1), colour)
    side = BONES[fig.side + "Thumb1"]
    thumb = BONES["LeftThumb1"]
    x, y, z = (thumb.rotation @ Vector(v) for v in ((1, 0, 0), (0, 1, 0), (0, 0, 1)))
    base = [fig.point(thumb.position - y * .012 + x * a * .017 + z * b * .015, "Hand")
            for a, b in ((-1, -1), (1, -1), (1, 1), (-1, 1))]
    finger(fig, "Thumb", base, half * 1.16, colour)


def finger(fig, name, base, half, colour):
    bones = [BONES["Left%s%d" % (name, joint)] for joint in (1, 2, 3)]
    x, y, z = (bones[0].rotation @ Vector(v) for v in ((1, 0, 0), (0, 1, 0), (0, 0, 1)))
    across = x if (x.dot(FRONT) < 0) == (name != "Thumb") else -x
    tip = bones[2].position + y * ((bones[2].position - bones[1].position).length * .84)
    rings = [base]
    for centre, scale, weights in ((bones[1].position, 1, limb_weights(name + "1", name + "2", .5)),
                                   (bones[2].position, .93, limb_weights(name + "2", name + "3", .5)),
                                   (tip, .66, name + "3")):
        rings.append([fig.point(centre + x * a * half * scale + z * b * half * scale, weights)
                      for a, b in ((-1, -1), (1, -1), (1, 1), (-1, 1))])
    fig.loft(rings, colour)
    outward = Vector((-y.x if fig.side == "Right" else y.x, y.y, y.z))
    fig.face(rings[-1], colour, outward)


# --- legs -------------------------------------------------------------------------------------

def leg_ring(fig, z, wide, deep, weights, y=0.0):
    """Eight points that follow on half a trunk ring: from the front seam over the outside to the back seam."""
    low, high = bone("Foot"), bone("Thigh")
    x = lerp(low.x, high.x, (z - low.z) / (high.z - low.z))
    ids = []
    for k in range(8):
        a = radians(135 - 45 * k)
        p = (x + wide * cos(a), y - deep * sin(a), z)
        ids.append(fig.point(p, weights(p[0], z) if callable(weights) else weights))
    return ids


def trousers(fig, m, colour, hem=.085, cut=1.0):
    waist = trunk_ring(fig, 1.00, m.waist - .012, m.belly - .014, m.waist * .62 - .01, lambda x, z: hip_weights(x, z))
    hips = trunk_ring(fig, .885, m.hips - .012, m.seat - .006, m.seat + .008, lambda x, z: hip_weights(x, z))
    fig.band(waist, hips, colour)
    fig.side = "Left"
    crotch = fig.point((0, .010, .785), "Hips")
    for side in SIDES:
        fig.side = side
        order = range(7) if side == "Left" else (0, 11, 10, 9, 8, 7, 6)
        t = m.leg
        rings = [[hips[k] for k in order] + [crotch],
                 leg_ring(fig, .745, t, t * 1.06, lambda x, z: blend(("Thigh", .85), ("Hips", .15)), .004),
                 leg_ring(fig, .515, t * .76 * cut, t * .80 * cut, limb_weights("Thigh", "Shin", .08)),
                 leg_ring(fig, .455, t * .72 * cut, t * .78 * cut, limb_weights("Thigh", "Shin", .5)),
                 leg_ring(fig, .395, t * .69 * cut, t * .76 * cut, limb_weights("Thigh", "Shin", .92), .004),
                 leg_ring(fig, hem, t * .64 * cut, t * .74 * cut, "Shin", .012),
                 leg_ring(fig, hem + .012, t * .46, t * .5, "Shin", .012)]
        fig.loft(rings, colour)
    fig.side = "Left"


def shoe(fig, colour, sole="sole", size=1.0):
    """An outline of eight points, taken up in steps."""
    x0 = bone("Foot").x + .003
    outline = [(-.026, -.192), (.026, -.188), (.047, -.110), (.036, -.005), (.028, .066), (-.028, .066), (-.034, -.005),
               (-.044, -.118)]

    def ring(z, grow, top=None):
        ids = []
        for x, y in outline:
            share = smooth(-.075, -.125, y)
            h = z if top is None else lerp(top, z, smooth(.0, -.16, y))
            y = y * size * grow[1] + grow[2]
            ids.append(fig.point((x0 + x * size * grow[0], y, h), limb_weights("Foot", "Toes", share)))
        return ids
    bottom, edge = ring(0, (.94, .97, 0)), ring(.024, (1.03, 1.015, 0))
    upper = ring(.058, (.90, .90, .002), .075)
    ankle = ring(.085, (.86, .40, .016), .125)
    fig.loft([bottom, edge], sole)
    fig.loft([edge, upper, ankle], colour)
    fig.face(bottom, sole, -UP)


def neck(fig, m):
    rings = []
    for z, y, grow, weights in ((1.365, .014, 1.05, "UpperChest"), (1.405, .014, 1, blend(("UpperChest", .4), ("Neck", .6))),
                                (1.490, .012, .96, blend(("Neck", .3), ("Head", .7)))):
        rings.append(fig.ring(Vector((0, y, z)), Vector((m.neck * grow, 0, 0)), Vector((0, -m.neck * grow, 0)), 8, weights))
    fig.loft(rings, "skin")
