"""The clips.  Each is a function of the time that sets a pose; all loop."""
from functools import partial
from math import cos, pi, radians, sin

from mathutils import Vector

from pose import Pose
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


def blink(t, *moments):
    return max([0] + [max(0, 1 - abs(t - m) / .07) for m in moments])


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


def idle(t, pose):
    breath, lean = .5 - .5 * cos(2 * pi * t / 3), .6 * wave(t, 6)
    stand(pose, lean, breath=breath)
    for side, s in SIDES.items():
        hang(pose, side, breath, 1.6 * s * wave(t, 6, .1))
    pose.level_head(1.5 - breath, 4 * wave(t, 6, .2), 1.6 * wave(t, 6, .3))
    pose.face(blink(t, 1.3, 4.1), 0, (3 * wave(t, 6, .25), 0))


def idle_about(t, pose):
    """Looks about, a hand on the hip."""
    breath = .5 - .5 * cos(2 * pi * t / 4)
    lean = keys([(0, 0), (1.2, -.9), (5.6, -.8), (7.4, 0)], t)
    look = keys([(0, (0, 1)), (.9, (0, 1)), (1.7, (42, -4)), (3.0, (38, -5)), (4.0, (-40, 2)), (5.3, (-44, 3)),
                 (6.4, (8, 9)), (7.2, (4, 8)), (8, (0, 1))], t)
    eyes = keys([(0, 0), (.9, 0), (1.15, 8), (1.9, 0), (3.0, 0), (3.3, -8), (4.1, 0), (5.4, 0), (5.7, 7), (6.5, 0)], t)
    stand(pose, lean, breath=breath, turned=look[0] * .22)
    hip = Mark((.205, .035, .985), (-.55, -.75, -.35), (-.75, .45, -.2), .12, (1, .35, -.15), thumb=.1)
    rest = lambda pose, side: hang(pose, side, breath)
    gesture(pose, "Left", [(0, None), (.5, None), (1.4, hip), (5.9, hip), (6.9, None)], t, rest)
    rest(pose, "Right")
    pose.level_head(look[1] - .6 * breath, look[0], -.06 * look[0])
    pose.face(blink(t, 1.2, 3.4, 5.6), 0, (eyes, 0))


def talk(t, pose, marks, nods, until, lean):
    breath = .5 - .5 * cos(4 * pi * t / nods[-1][0])
    nod = keys(nods, t)
    stand(pose, lean, breath=breath * .6, bow=3 * abs(nod[0]) / 8, turned=nod[1] * .35)
    for side in SIDES:
        gesture(pose, side, marks.get(side, [(0, None)]), t, lambda pose, side: hang(pose, side, breath * .6))
    pose.level_head(1 + nod[0], nod[1], nod[2])
    pose.face(blink(t, .25, until - .3), speech(t, .15, until), (0, 0))


def talk0(t, pose):
    """Lays something out with an open hand."""
    start = Mark((.150, -.235, 1.085), (-.30, -1, .15), (-.70, -.10, .75), .18)
    offer = Mark((.225, -.330, 1.105), (.28, -1, .12), (-.25, -.10, 1), .10, spread=4)
    beat = Mark((.210, -.315, 1.060), (.20, -1, .00), (-.35, -.10, 1), .14, spread=4)
    small = Mark((.130, -.215, 1.050), (-.45, -1, .12), (-.60, -.05, .75), .24)
    marks = {"Right": [(0, None), (.50, start), (.85, offer), (1.15, beat), (1.45, offer), (1.75, beat), (2.15, offer),
                       (2.60, start), (3.2, None)],
             "Left": [(.30, None), (1.00, small), (1.90, small), (2.70, None)]}
    talk(t, pose, marks, [(0, (0, 0, 0)), (.6, (-2, -4, 3)), (1.1, (5, -3, 4)), (1.5, (-1, 2, 1)), (2.1, (6, 3, -2)),
                          (2.6, (-1, 0, 0)), (3.2, (0, 0, 0))], 2.7, -.35 * sin(pi * t / 3.2) ** 2)


def talk1(t, pose):
    """Both hands measure something, then one points aside."""
    wide = Mark((.215, -.290, 1.135), (.10, -1, .25), (-1, -.10, .10), .12, spread=4)
    close = Mark((.120, -.300, 1.110), (.05, -1, .22), (-1, -.05, .05), .16, spread=3)
    show = Mark((.330, -.260, 1.190), (.85, -.75, .15), (-.20, .10, 1), .08, spread=4)
    marks = {"Right": [(0, None), (.55, close), (.95, wide), (1.30, close), (1.65, wide), (2.20, close), (2.65, close),
                       (3.4, None)],
             "Left": [(0, None), (.55, close), (.95, wide), (1.30, close), (1.75, wide), (2.15, show), (2.75, show),
                      (3.6, None)]}
    talk(t, pose, marks, [(0, (0, 0, 0)), (.5, (3, 0, -3)), (1.0, (-2, 2, 2)), (1.4, (5, -2, 0)), (1.8, (0, 4, 0)),
                          (2.3, (0, 26, -3)), (2.7, (2, 22, -2)), (3.1, (2, 0, 0)), (3.6, (0, 0, 0))], 3.1,
         .4 * sin(pi * t / 3.6) ** 2)


def greet(t, pose):
    breath = .5 - .5 * cos(2 * pi * t / 2.6)
    up = keys([(0, 0), (.45, 1), (2.0, 1), (2.6, 0)], t)
    stand(pose, .45 * up, breath=breath * .5)
    swing = sin(2 * pi * (t - .45) / .46) * keys([(.35, 0), (.6, 1), (1.8, 1), (2.1, 0)], t)
    high = Mark((.300 + .055 * swing, -.150, 1.560), (.10 + .42 * swing, -.12, 1), (-.10, -1, -.05), .06, (1, .25, -.7),
                thumb=.1, spread=5)
    way = Mark((.215, -.250, 1.180), (.05, -.75, .70), (-.70, -.55, 0), .18)
    gesture(pose, "Right", [(0, None), (.28, way), (.56, high), (1.95, high), (2.25, way), (2.6, None)], t,
            lambda p, side: hang(p, side, breath * .5))
    hang(pose, "Left", breath * .5)
    pose.level_head(1 - 4 * up, 0, -5 * up)
    pose.face(blink(t, .2, 2.3), .5 * speech(t, .5, 1.5))


def cheer(t, pose):
    """Both fists go up, with a bounce in the knees."""
    up = keys([(0, 0), (.30, -.35), (.62, 1), (1.9, 1), (2.4, 0)], t)
    bounce = abs(sin(2 * pi * (t - .62) / 1.0)) * keys([(.62, 0), (.85, 1), (1.75, 1), (2.1, 0)], t)
    crouch = keys([(0, 0), (.30, 1), (.60, 0), (2.6, 0)], t)
    stand(pose, 0, .003 + .060 * crouch + .030 * bounce, bow=10 * crouch - 6 * max(up, 0))
    pump = .045 * bounce
    ready = Mark((.190, -.200, 1.120), (-.10, -.60, .90), (-1, -.10, .20), .85)
    fist = Mark((.265, -.060, 1.715 - pump), (-.05, -.12, 1), (-.45, -1, 0), 1, (1, -.15, -.35))
    for side in SIDES:
        gesture(pose, side, [(0, None), (.30, ready), (.66, fist), (1.9, fist), (2.25, ready), (2.6, None)], t, hang)
    pose.level_head(1 - 9 * max(up, 0) + 5 * crouch, 0, 3 * sin(2 * pi * t / 1.3) * max(up, 0))
    pose.face(blink(t, .15, 2.3), .9 * max(up, 0))


def fold(pose):
    """Arms crossed before the chest."""
    under = Mark((-.050, -.172, 1.120), (-1, .20, .16), (.20, 1, .10), .12, (.80, .25, -1))
    over = Mark((-.040, -.222, 1.160), (-1, .48, .10), (.45, 1, -.05), .22, (.80, .10, -1))
    under.apply(pose, "Right")
    over.apply(pose, "Left")


def refuse(t, pose):
    """Arms folded, the head says no.  Begins and ends folded."""
    breath = .5 - .5 * cos(2 * pi * t / 3)
    stand(pose, -.5, breath=breath, bow=-2)
    fold(pose)
    shake = sin(2 * pi * t / .75) * keys([(0, 0), (.35, 1), (1.7, 1), (2.25, 0)], t)
    pose.level_head(2 + 2 * abs(shake), 19 * shake, -3)
    pose.face(keys([(0, 0), (.3, .35), (1.9, .35), (2.4, 0)], t) + .6 * blink(t, 2.7))


def lean(t, pose):
    """Against a wall or a car that stands .16 behind, arms folded, one foot before the other."""
    breath = .5 - .5 * cos(2 * pi * t / 3)
    pose.hips = BONES["Hips"].position + Vector((0, .050, -.045))
    pose.bend("Hips", -9)
    for side, x, y, yaw in (("Left", -.020, -.300, 4), ("Right", -.095, -.205, 14)):
        pose.leg(side, Vector((x, y, BONES["LeftFoot"].position.z)), 0, yaw * SIDES[side])
    pose.back(3 - 1.5 * breath, 2 * wave(t, 6), 1)
    fold(pose)
    pose.level_head(3 - breath, 14 * wave(t, 6), 2 * wave(t, 6, .2))
    pose.face(blink(t, .9, 3.7), 0, (5 * wave(t, 6, .05), 0))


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
    pose.face(blink(t, 1.1, 3.2, 5.0), 0, (6 * wave(t, 6, .16), 0))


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
    pose.face(blink(t, .8, 2.9), 0, (8 * wave(t, 4, .05), 0))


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
RUN = Gait(3.5, .68, .34, .330, 4, 58, .150)


def walk(t, pose):
    phase = t / WALK.period
    step = lambda shift=0.0: sin(2 * pi * (phase + shift))
    bob = cos(4 * pi * (phase - .05))
    pose.hips = BONES["Hips"].position + Vector((.022 * step(-.05), 0, -.046 - .014 * bob))
    pose.bend("Hips", 2.5, -7 * cos(2 * pi * phase), -3.2 * step())
    for side, s in SIDES.items():
        y, z, pitch, toes = WALK.at(phase + (0 if s > 0 else .5))
        pose.leg(side, Vector((.070 * s, y, z)), pitch, 4 * s, toes)
    pose.back(1.5 + .8 * bob, 13 * cos(2 * pi * phase), 3.4 * step())
    for side, s in SIDES.items():
        forward, late = (-s * cos(2 * pi * (phase - lag)) for lag in (.02, .07))
        pose.bend(side + "Shoulder", 0, 3 * forward * s, .5 * s)
        pose.arm(side, 2 + 21 * forward, 8, 20 + 11 * late, 14, 10, 4 * late)
        pose.hand(side, .34)
    pose.level_head(1 - .6 * bob, 0, -.6 * step())
    pose.face(blink(t, .5))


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
    pose.face(blink(t, .3), .25)


# name: function, seconds, metres a second
CLIPS = {
    "Idle": (idle, 6, 0), "Idle2": (idle_about, 8, 0), "Walk": (walk, WALK.period, WALK.speed),
    "Run": (run, RUN.period, RUN.speed), "Talk0": (talk0, 3.2, 0), "Talk1": (talk1, 3.6, 0), "Wave": (greet, 2.6, 0),
    "Cheer": (cheer, 2.6, 0), "Refuse": (refuse, 3, 0), "Sit": (sit, 6, 0), "Drive": (drive, 4, 0),
    "Lean": (lean, 6, 0),
}


def sample(name, t):
    pose = Pose()
    CLIPS[name][0](t, pose)
    return pose


def clips():
    return {name: (seconds, partial(sample, name)) for name, (_, seconds, _) in CLIPS.items()}
