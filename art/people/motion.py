"""Standing, sitting and walking.  Each clip is a function of the time that sets a pose, and goes round.

Blinking, and looks at other people, are the game's.
"""
from math import cos, pi, radians, sin

from mathutils import Vector

from skeleton import BONES, SIDES


def wave(t, period, shift=0.0):
    return sin(2 * pi * (t / period + shift))


def ease(u):
    u = min(max(u, 0), 1)
    return u * u * u * (u * (6 * u - 15) + 10)


def keys(points, t):
    """Eases through (time, value) points; values are numbers or tuples of them."""
    for (t0, a), (t1, b) in zip(points, points[1:]):
        if t <= t1:
            u = ease((t - t0) / (t1 - t0))
            if isinstance(a, tuple):
                return tuple(x + (y - x) * u for x, y in zip(a, b))
            return a + (b - a) * u
    return points[-1][1]


# --- standing ---------------------------------------------------------------------------------

def stand(pose, lean=0.0, sink=.003, breath=0.0, bow=0.0, turned=0.0):
    """Weight on one leg (lean -1..1 to the left), feet planted; breath 0..1 lifts the chest."""
    pose.hips = BONES["Hips"].position + Vector((.028 * lean, .004 + .0012 * bow, -sink - .004 * abs(lean)))
    pose.bend("Hips", 1 + .25 * bow, .25 * turned, -2.8 * lean)
    for side, ahead, yaw in (("Left", .014, 7), ("Right", .004, 10)):
        ankle, s = BONES[side + "Foot"].position, SIDES[side]
        pose.leg(side, Vector((ankle.x + .012 * s, ankle.y - ahead, ankle.z)), 0, yaw * s)
    pose.back(-1.5 - 1.6 * breath + .75 * bow, .75 * turned, 3.6 * lean)


def hang(pose, side, breath=0.0, swing=0.0):
    pose.bend(side + "Shoulder", 0, 0, (.6 - 1.6 * breath) * SIDES[side])
    pose.arm(side, 3 + swing + breath, 8 + .8 * breath, 18 + 1.5 * breath, 10, 12, 5)
    pose.hand(side, .27 + .02 * SIDES[side])


class Mark:
    """Where a gesture brings a hand: wrist, fingers and palm as on the resting body, and how far it is closed."""

    def __init__(self, wrist, fingers, palm, curl=.22, elbow=None, thumb=None, spread=2.0):
        self.wrist, self.fingers, self.palm, self.curl = wrist, fingers, palm, curl
        self.elbow, self.thumb, self.spread = elbow, thumb, spread

    def apply(self, pose, side):
        """Marks are written for the left hand."""
        s = SIDES[side]
        mirrored = [v and (v[0] * s, v[1], v[2]) for v in (self.wrist, self.fingers, self.palm, self.elbow)]
        lift = keys([(1.15, 0), (1.75, 1)], self.wrist[2])
        pose.bend(side + "Shoulder", 0, 5 * s * lift, -16 * lift * s)
        pose.reach(side, *mirrored)
        pose.hand(side, self.curl, self.thumb, self.spread)


def gesture(pose, side, marks, t, rest):
    """From mark to mark; None hangs as `rest` sets it.  The hand follows a little after the arm."""
    index = max(k for k, (at, _) in enumerate(marks) if at <= t or k == 0)
    (t0, a), (t1, b) = marks[index], marks[min(index + 1, len(marks) - 1)]
    both = []
    for mark in (a, b):
        rest(pose, side) if mark is None else mark.apply(pose, side)
        both.append({name: turn for name, turn in pose.turns.items() if name.startswith(side)})
    span = max(t1 - t0, 1e-6)
    for name in both[0]:
        late = 0 if name.endswith(("Shoulder", "UpperArm")) else .05 if name.endswith("Forearm") else .10
        late *= 1 - abs(2 * (t - t0) / span - 1)     # all set out and arrive together
        pose.turns[name] = both[0][name].slerp(both[1][name], ease((t - t0 - late) / span))


def speech(t, start, end):
    """How far the mouth is open: syllables with pauses."""
    if not start < t < end:
        return 0
    beat = abs(sin(2 * pi * 2.3 * (t - start))) * (.65 + .35 * sin(2 * pi * .9 * t + 1))
    return beat * min(1, (t - start) * 6, (end - t) * 6)


# Written for the left hand.
ON_HIP = Mark((.205, .035, .985), (-.55, -.75, -.35), (-.75, .45, -.2), .12, (1, .35, -.15), thumb=.1)
FOLDED = {"Left": Mark((.012, -.205, .985), (-.85, -.30, -.45), (-.10, 1, -.05), .30, (.85, .30, -1)),
          "Right": Mark((.030, -.190, .965), (-.85, -.25, -.45), (-.10, 1, -.05), .34, (.85, .30, -1))}


def idle(t, pose):
    """So long, and begun by everybody at another moment, that neighbours hardly ever stand alike."""
    breath = .5 - .5 * cos(2 * pi * t / 3)
    lean = keys([(0, .75), (5.2, .75), (6.4, -.85), (12.6, -.80), (14.0, .10), (19.4, .25), (20.8, .75), (24, .75)], t)
    look = keys([(0, (0, 2)), (1.8, (-10, 0)), (3.4, (-8, 1)), (4.2, (4, 3)), (7.0, (0, 1)), (7.8, (34, -3)), (9.2, (30, -4)),
                 (10.2, (-32, 1)), (11.8, (-30, 2)), (12.8, (3, 7)), (14.4, (0, 2)), (17.0, (9, 0)), (18.6, (7, 1)),
                 (20.4, (-4, 4)), (24, (0, 2))], t)
    stand(pose, lean + .07 * wave(t, 6), breath=breath, turned=look[0] * .20)
    rest = lambda pose, side: hang(pose, side, breath, 1.6 * SIDES[side] * wave(t, 6, .1))
    gesture(pose, "Left", [(0, None), (6.2, None), (7.2, ON_HIP), (12.0, ON_HIP), (13.2, None), (13.8, None),
                           (14.9, FOLDED["Left"]), (19.2, FOLDED["Left"]), (20.4, None)], t, rest)
    gesture(pose, "Right", [(0, None), (13.7, None), (14.8, FOLDED["Right"]), (19.3, FOLDED["Right"]), (20.5, None)], t,
            rest)
    pose.level_head(look[1] - .8 * breath, look[0], 1.6 * wave(t, 6, .3) - .05 * look[0])
    pose.face()


# --- seated -----------------------------------------------------------------------------------

def sit(t, pose):
    """On a bench .45 high; the origin lies below the seat."""
    breath = .5 - .5 * cos(2 * pi * t / 3)
    pose.hips = Vector((0, .020, .585))
    pose.bend("Hips", -6)
    for side, s in SIDES.items():
        pose.leg(side, Vector((.115 * s, -.400 + .03 * s, BONES["LeftFoot"].position.z)), 0, 7 * s)
    pose.back(8 - 2 * breath, 3 * wave(t, 6), 0)
    for side, s in SIDES.items():
        pose.bend(side + "Shoulder", 0, 0, -1.4 * breath * s)
        pose.reach(side, (.125 * s, -.215, .690 + .003 * breath), (-.12 * s, -1, -.14), (-.10 * s, .15, -1),
                   (.6 * s, .5, -.6), None)
        pose.hand(side, .20)
    pose.level_head(2 - breath, 16 * wave(t, 6, .1), 2 * wave(t, 6, .3))
    pose.face(0, (6 * wave(t, 6, .16), 0))


WHEEL, RIM, TILT = Vector((0, -.38, .75)), .175, 22


def drive(t, pose):
    """In a car: the origin lies .51 below the driver's socket, and the wheel's middle .38 ahead and .75 up."""
    steer = 7 * wave(t, 4) + 3 * wave(t, 2, .2)
    pose.hips = Vector((0, .045, .325))
    pose.bend("Hips", -17)
    for side, s, ahead in (("Left", 1, -.640), ("Right", -1, -.670)):
        pose.leg(side, Vector((.120 * s, ahead, .125)), -32, 6 * s, knee=Vector((.25 * s, -.5, 1)))
    pose.back(9, 0, .2 * steer)
    up = Vector((0, -sin(radians(TILT)), cos(radians(TILT))))
    for side, s in SIDES.items():
        a = radians(-14 - steer * s)                 # a little below the middle of the rim
        grip = WHEEL + Vector((s * cos(a), 0, 0)) * RIM + up * sin(a) * RIM
        fingers = Vector((-.15 * s, -1, .40)).normalized()
        palm = Vector((-s, -.15, .05)).normalized()
        pose.bend(side + "Shoulder", 0, 6 * s)
        pose.reach(side, grip - fingers * .075 - palm * .022, fingers, palm, (.9 * s, .1, -1), None)
        pose.hand(side, .78, .55)
    pose.level_head(2, 7 * wave(t, 4, -.05), 0)
    pose.face(0, (8 * wave(t, 4, .05), 0))


# --- on the way -------------------------------------------------------------------------------

def sole(pitch, toes):
    """How high the ankle stands when the lowest point of the shoe touches the ground."""
    ankle, ball = BONES["LeftFoot"].position, BONES["LeftToes"].position
    heel, tip, a, b = (.066 - ankle.y, -ankle.z), (-.19 - ball.y, -ball.z), radians(pitch), radians(pitch - toes)

    def down(y, z, angle):
        return -(y * sin(angle) + z * cos(angle))
    joint = down(ball.y - ankle.y, ball.z - ankle.z, a)
    return max(down(*heel, a), joint + ball.z, joint + down(*tip, b))


class Gait:
    """A foot's way through one cycle, as seen from the hips: on the ground it moves back at the walker's speed."""

    def __init__(self, speed, period, duty, ahead, strike, push, lift):
        self.speed, self.period, self.duty, self.ahead = speed, period, duty, ahead
        self.strike, self.push, self.lift = strike, push, lift

    def ground(self, u):
        """u runs 0..1 while the foot is down: ankle's way ahead and height, pitch, toes."""
        pitch = keys([(0, -self.strike), (.16, 0), (.46, 0), (1.08, self.push)], u)
        ankle, ball = BONES["LeftFoot"].position, BONES["LeftToes"].position
        pivot = Vector((0, ball.y, ball.z)) if pitch > 0 else Vector((0, .062, 0))
        arm = Vector((0, ankle.y, ankle.z)) - pivot
        a = radians(pitch)
        arm = Vector((0, arm.y * cos(a) - arm.z * sin(a), arm.y * sin(a) + arm.z * cos(a)))
        back = self.speed * self.period * self.duty * u - self.ahead
        p = pivot + arm
        return p.y + back, p.z, pitch, max(pitch, 0)

    def at(self, phase):
        phase %= 1
        if phase < self.duty:
            return self.ground(phase / self.duty)
        u = (phase - self.duty) / (1 - self.duty)
        y0, z0, pitch0, toes0 = self.ground(1)
        y1, z1, pitch1, _ = self.ground(0)
        swing = self.speed * self.period * (1 - self.duty)
        h = u * u * (3 - 2 * u)
        y = y0 + (y1 - y0) * h + swing * (u * (1 - u) ** 2 * .9 - u * u * (1 - u) * .35)
        pitch = keys([(0, pitch0), (.18, pitch0 * 1.08), (.80, pitch1 * .9), (1, pitch1)], u)
        toes = toes0 * (1 - min(u * 2, 1)) ** 2
        free = sole(pitch, toes) + self.lift * sin(pi * u ** .8) ** 2
        z = z0 + (z1 - z0) * h
        return y, (z + free + ((z - free) ** 2 + .0004 * sin(pi * u)) ** .5) / 2, pitch, toes


WALK = Gait(1.4, .92, .60, .395, 20, 50, .030)
HURRY = Gait(2.0, .78, .55, .440, 24, 56, .040)
RUN = Gait(3.5, .68, .34, .330, 4, 58, .150)


def step_out(t, pose, gait, swing):
    phase = t / gait.period
    step = lambda shift=0.0: sin(2 * pi * (phase + shift))
    bob = cos(4 * pi * (phase - .05))
    pose.hips = BONES["Hips"].position + Vector((.022 * step(-.05), 0, -.046 - .014 * bob))
    pose.bend("Hips", 2.5, -7 * cos(2 * pi * phase), -3.2 * step())
    for side, s in SIDES.items():
        y, z, pitch, toes = gait.at(phase + (0 if s > 0 else .5))
        pose.leg(side, Vector((.070 * s, y, z)), pitch, 4 * s, toes)
    pose.back(1.5 + .8 * bob, 13 * cos(2 * pi * phase), 3.4 * step())
    for side, s in SIDES.items():
        forward, late = (-s * cos(2 * pi * (phase - lag)) for lag in (.02, .07))
        pose.bend(side + "Shoulder", 0, 3 * forward * s, .5 * s)
        pose.arm(side, 2 + 21 * swing * forward, 8, 20 * swing + 11 * late, 14, 10, 4 * late)
        pose.hand(side, .34)
    pose.level_head(1 - .6 * bob, 0, -.6 * step())
    pose.face()


def walk(t, pose):
    step_out(t, pose, WALK, 1)


def hurry(t, pose):
    step_out(t, pose, HURRY, 1.45)


def run(t, pose):
    phase = t / RUN.period
    step = lambda shift=0.0: sin(2 * pi * (phase + shift))
    bob = cos(4 * pi * (phase - .17))                # lowest while a foot carries
    pose.hips = BONES["Hips"].position + Vector((.012 * step(), -.02, -.050 - .030 * bob))
    pose.bend("Hips", 9, -10 * cos(2 * pi * phase), -2.5 * step(.08))
    for side, s in SIDES.items():
        y, z, pitch, toes = RUN.at(phase + (0 if s > 0 else .5))
        pose.leg(side, Vector((.062 * s, y, z)), pitch, 2 * s, toes)
    pose.back(3 + 1.5 * bob, 20 * cos(2 * pi * phase), 2.5 * step(.08))
    for side, s in SIDES.items():
        forward = -s * cos(2 * pi * (phase - .02))
        pose.bend(side + "Shoulder", 0, 6 * forward * s, -2 * s)
        pose.arm(side, -6 + 40 * forward, 13, 88 + 14 * forward, 22, 0, 0)
        pose.hand(side, .72)
    pose.level_head(3 - bob, 0, 0)
    pose.face(.25)


# name: function, seconds
CLIPS = {"Idle": (idle, 24), "Walk": (walk, WALK.period), "Hurry": (hurry, HURRY.period), "Run": (run, RUN.period),
         "Sit": (sit, 6), "Drive": (drive, 4)}
