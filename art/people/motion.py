"""The clips.  Each is a function of the time that sets a pose; all loop."""
from math import cos, pi, radians, sin

from mathutils import Vector

from pose import Pose
from skeleton import BONES, SIDES


def wave(t, period, shift=0.0):
    return sin(2 * pi * (t / period + shift))


def keys(points, t, period=None):
    """Eases through (time, value) points; values are numbers or tuples of them.  With a period it loops."""
    if period:
        t %= period
        points = [(points[-1][0] - period, points[-1][1])] + list(points) + [(points[0][0] + period, points[0][1])]
    for (t0, a), (t1, b) in zip(points, points[1:]):
        if t <= t1:
            u = min(max((t - t0) / (t1 - t0), 0), 1)
            u = u * u * u * (u * (6 * u - 15) + 10)
            if isinstance(a, tuple):
                return tuple(x + (y - x) * u for x, y in zip(a, b))
            return a + (b - a) * u
    return points[-1][1]


def blink(t, *moments):
    return max([0] + [max(0, 1 - abs(t - m) / .07) for m in moments])


# --- standing ---------------------------------------------------------------------------------

def stand(pose, lean=0.0, sink=.012, feet=((.012, 7), (.004, 9)), breath=0.0):
    """Weight on one leg (lean -1..1 to the left), feet planted; breath 0..1 lifts the chest."""
    pose.hips = BONES["Hips"].position + Vector((.026 * lean, .004, -sink - .008 * abs(lean)))
    pose.bend("Hips", 1, 0, -2.6 * lean)
    for side, (ahead, yaw) in zip(SIDES, feet):
        ankle = BONES[side + "Foot"].position
        s = SIDES[side]
        pose.leg(side, Vector((ankle.x + .012 * s, ankle.y - ahead, ankle.z)), 0, yaw * s)
    pose.back(-1.5 - 1.6 * breath, 0, 3.4 * lean)
    for side, s in SIDES.items():
        pose.bend(side + "Shoulder", 0, 0, (-1.6 * breath + .6) * s)


def hang(pose, breath=0.0, shift=0.0):
    for side, s in SIDES.items():
        pose.arm(side, 3 + shift * s + breath, 9 + .8 * breath, 17 + 1.5 * breath, 8, 14, 4)
        pose.hand(side, .26 + .02 * s)


def idle(t, pose):
    breath = .5 - .5 * cos(2 * pi * t / 3)
    lean = .55 * wave(t, 6)
    stand(pose, lean, breath=breath)
    hang(pose, breath, 1.2 * wave(t, 6, .1))
    pose.level_head(1.5 - breath, 3 * wave(t, 6, .2), 1.4 * wave(t, 6, .3))
    pose.face(blink(t, 1.3, 4.1))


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

    def __init__(self, speed, period, duty, ahead, strike, push, lift, toe_pull=0.0):
        self.speed, self.period, self.duty, self.ahead = speed, period, duty, ahead
        self.strike, self.push, self.lift, self.toe_pull = strike, push, lift, toe_pull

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
        free = sole(pitch, toes) + self.lift * sin(pi * u) ** 2
        z = z0 + (z1 - z0) * h
        return y, (z + free + ((z - free) ** 2 + .0004 * sin(pi * u)) ** .5) / 2, pitch, toes


WALK = Gait(1.4, .92, .60, .395, 20, 50, .030)


def walk(t, pose):
    phase = t / WALK.period
    step = lambda shift=0.0: sin(2 * pi * (phase + shift))
    bob = cos(4 * pi * (phase - .05))
    pose.hips = BONES["Hips"].position + Vector((.022 * step(-.05), 0, -.046 - .014 * bob))
    pose.bend("Hips", 2.5, -7 * cos(2 * pi * phase), -3.2 * step(.0))
    for side, s in SIDES.items():
        y, z, pitch, toes = WALK.at(phase + (0 if s > 0 else .5))
        pose.leg(side, Vector((.070 * s, y, z)), pitch, 4 * s, toes)
    pose.back(1.5 + .8 * bob, 13 * cos(2 * pi * phase), 3.4 * step())
    for side, s in SIDES.items():
        forward = -s * cos(2 * pi * (phase - .02))
        late = -s * cos(2 * pi * (phase - .07))
        pose.bend(side + "Shoulder", 0, 3 * forward * s, .5 * s)
        pose.arm(side, 2 + 21 * forward, 9, 20 + 11 * late, 12, 10, 4 * late)
        pose.hand(side, .34)
    pose.level_head(1 - .6 * bob, 0, -.6 * step())
    pose.face(blink(t, .5))


CLIPS = {"Idle": (idle, 6.0), "Walk": (walk, WALK.period)}
SPEEDS = {"Walk": WALK.speed}


def sample(name, t):
    pose = Pose()
    CLIPS[name][0](t, pose)
    return pose
