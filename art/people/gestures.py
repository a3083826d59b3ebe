"""What people do with each other, with money and with cars.  Like motion.py: each clip is a function of the time.

One-shots begin and end standing; what ends held (a key, a card) keeps still until the game fades back to idle.
"""
from functools import partial
from math import cos, pi, sin

from mathutils import Vector

import motion
from motion import FOLDED, WALK, Mark, gesture, hang, keys, speech, stand, walk, wave
from pose import Pose
from skeleton import BONES, SIDES

SOLE = BONES["LeftFoot"].position.z


class Pinch(Mark):
    """A mark for what thumb and forefinger hold, in the person's own space: x to the left hand's side, y ahead of him
    negative.  The game puts a key or card exactly there."""

    def __init__(self, point, fingers, palm, elbow=(.7, .3, -1)):
        super().__init__(point, fingers, palm, elbow=elbow)

    def apply(self, pose, side):
        s = SIDES[side]
        point, fingers, palm, elbow = (Vector((v[0] * s, v[1], v[2])) for v in (self.wrist, self.fingers, self.palm,
                                                                                self.elbow))
        wrist = point - fingers.normalized() * .12
        pose.bend(side + "Shoulder", 0, 9 * s, -4 * s)
        for _ in range(4):
            pose.reach(side, wrist, fingers, palm, elbow, None)
            pose.hand(side, .5, .42, 2, (.36, .60, .72, .80))
            wrist += point - (pose.at(side + "Thumb3")[0] + pose.at(side + "Index2")[0]) / 2


def act(t, pose, marks, look=((0, (0, 0, 0)), (1, (0, 0, 0))), mood="friendly", bow=0.0, lean=0.0, breath=None, talk=0.0,
        gaze=(0, 0)):
    """Stand, move the hands from mark to mark, turn the head (bow, turn, tilt)."""
    breath = .5 - .5 * cos(2 * pi * t / 3) if breath is None else breath
    head = keys(look, t)
    stand(pose, lean, breath=breath * .6, bow=bow, turned=head[1] * .25)
    for side in SIDES:
        gesture(pose, side, marks.get(side, [(0, None)]), t, lambda pose, side: hang(pose, side, breath * .6))
    pose.level_head(1 + head[0], head[1], head[2])
    pose.face(talk, gaze, mood)


def mood(t, points):
    """From mood to mood: ((second, name), ...)."""
    for (t0, a), (t1, b) in zip(points, points[1:]):
        if t <= t1:
            return a, b, keys([(t0, 0), (t1, 1)], t)
    return points[-1][1]


# --- in a talk --------------------------------------------------------------------------------

def talk(t, pose, marks, nods, lean):
    breath = .5 - .5 * cos(4 * pi * t / nods[-1][0])
    nod = keys(nods, t)
    stand(pose, lean, breath=breath * .6, bow=3 * abs(nod[0]) / 8, turned=nod[1] * .35)
    for side in SIDES:
        gesture(pose, side, marks.get(side, [(0, None)]), t, lambda pose, side: hang(pose, side, breath * .6))
    pose.level_head(1 + nod[0], nod[1], nod[2])
    pose.face()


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
                          (2.6, (-1, 0, 0)), (3.2, (0, 0, 0))], -.35 * sin(pi * t / 3.2) ** 2)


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
                          (2.3, (0, 26, -3)), (2.7, (2, 22, -2)), (3.1, (2, 0, 0)), (3.6, (0, 0, 0))],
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
    pose.face(.5 * speech(t, .5, 1.5))


def bid(t, pose):
    """A paddle goes up, upright in the fist, and back."""
    up = keys([(0, 0), (.4, 1), (1.3, 1), (1.8, 0)], t)
    high = Mark((.270, -.240, 1.500 + .012 * sin(9 * t)), (-.10, -1, .55), (-1, .05, 0), .8, (1, .1, -.8))
    way = Mark((.230, -.300, 1.180), (-.10, -1, .20), (-1, 0, 0), .8)
    stand(pose, .3 * up, breath=.2)
    gesture(pose, "Right", [(0, None), (.22, way), (.45, high), (1.3, high), (1.55, way), (1.8, None)], t, hang)
    hang(pose, "Left", 0)
    pose.level_head(1 - 3 * up, 0, 0)
    pose.face(0, (0, 0), "glad")


def listen(t, pose):
    """Hands folded in front, a nod now and then."""
    act(t, pose, {side: [(0, mark)] for side, mark in FOLDED.items()},
        ((0, (0, 0, 5)), (.9, (0, 0, 6)), (1.1, (8, 0, 6)), (1.35, (0, 0, 5)), (1.55, (6, 0, 5)), (1.8, (0, 1, 5)),
         (3.2, (-1, -3, 3)), (4, (0, 0, 5))),
        lean=.5 * wave(t, 4), gaze=(0, 0), breath=.5 - .5 * cos(2 * pi * t / 4))


def think(t, pose):
    """Chin in one hand, the other holds its elbow; eyes wander up and come back."""
    chin = Mark((.060, -.178, 1.348), (-.42, .26, .87), (-.20, .95, -.25), .62, (.55, -.55, -1), thumb=.10)
    elbow = Mark((-.020, -.175, 1.085), (-1, .02, -.02), (.0, .9, .45), .40, (.9, .1, -1))
    gaze = keys([(0, (0, 0)), (.7, (0, 0)), (1.0, (14, 13)), (2.3, (10, 14)), (2.6, (0, 0)), (3.6, (0, 0))], t)
    act(t, pose, {"Right": [(0, None), (.65, chin), (2.9, chin), (3.6, None)],
                  "Left": [(0, None), (.60, elbow), (2.95, elbow), (3.6, None)]},
        ((0, (0, 0, 0)), (.8, (2, 0, -3)), (1.2, (-6, 9, -6)), (2.3, (-6, 7, -6)), (2.8, (2, 0, 0)), (3.6, (0, 0, 0))),
        mood(t, ((0, "friendly"), (.8, "thinking"), (2.5, "thinking"), (3.1, "friendly"))), lean=-.5 * sin(pi * t / 3.6),
        gaze=gaze)


def agree(t, pose):
    """Two nods and a thumb up."""
    thumb = Mark((.195, -.285, 1.185), (-.55, -.80, .10), (-.80, .50, .05), 1.0, (.9, .2, -1), thumb=-.25)
    act(t, pose, {"Right": [(0, None), (.45, thumb), (1.45, thumb), (2, None)]},
        ((0, (0, 0, 0)), (.22, (9, 0, 0)), (.44, (-2, 0, 2)), (.66, (8, 0, 2)), (.9, (0, 0, 4)), (1.5, (0, 0, 4)),
         (2, (0, 0, 0))),
        mood(t, ((0, "friendly"), (.4, "glad"), (1.6, "glad"), (2, "friendly"))), talk=.5 * speech(t, .5, .9))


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
    pose.face(0, (0, 0), mood(t, ((0, "friendly"), (.3, "doubtful"), (2.1, "doubtful"), (2.8, "friendly"))))


def sad(t, pose):
    """Shoulders drop, a hand waves it away; then he turns and goes (`WalkSad`)."""
    give_up = Mark((.285, -.230, 1.060), (.25, -.95, -.30), (-.20, .30, -1), .20, (.8, .3, -1), spread=4)
    away = Mark((.330, -.150, .930), (.50, -.60, -.65), (-.50, .50, -.70), .24, (.8, .3, -1))
    act(t, pose, {"Right": [(0, None), (.50, give_up), (.85, away), (1.6, None)]},
        ((0, (0, 0, 0)), (.45, (-5, 6, 4)), (.9, (16, -12, 0)), (1.6, (17, -4, 0))),
        mood(t, ((0, "friendly"), (.35, "sad"), (1.6, "sad"))),
        bow=7 * keys([(.3, 0), (1.1, 1)], t), talk=.4 * speech(t, .25, .6), gaze=(0, -6 * keys([(.4, 0), (.9, 1)], t)))


def walk_sad(t, pose):
    """Head down, arms heavy."""
    walk(t, pose)
    phase = 2 * pi * t / WALK.period
    pose.back(13, 6 * cos(phase), 2 * sin(phase))
    for side, s in SIDES.items():
        swing = -s * cos(phase - .4)
        pose.bend(side + "Shoulder", 0, 7 * s, 4 * s)
        pose.arm(side, 8 + 9 * swing, 5, 12, 16, 12, 0)
        pose.hand(side, .22)
    pose.level_head(24, 0, 0)
    pose.face(0, (0, -8), "sad")


# --- keys and money ---------------------------------------------------------------------------
# The player's palm waits for the key below KEY, the terminal meets the card at CARD: both in reach of a player 1.05 away.

KEY, CARD, NOTES = (.050, -.555, 1.320), (.055, -.620, 1.410), (.050, -.560, 1.335)
HANGING, LEVEL = ((-.16, -1, .10), (-.22, 0, -1)), ((-.10, -1, .04), (-.45, 0, -1))
POCKET = Mark((.185, -.060, .905), (-.15, -.35, -.95), (-1, .1, 0), .45, (.8, .6, -.6))


def offer(t, pose, point, way, reach, until, mood_="friendly"):
    """Out of the pocket, ahead, and held still from `reach` on."""
    lift = Mark((.150, -.245, 1.130), (-.20, -1, .25), (-1, -.1, -.1), .50, (.8, .3, -1))
    far = keys([(.15, 0), (reach, 1), (until, 1), (until + .5, 0)], t)
    act(t, pose, {"Right": [(0, POCKET), (reach * .45, lift), (reach, Pinch(point, *way)), (until, Pinch(point, *way)),
                            (until + .6, None)]},
        ((0, (8, -8, 0)), (reach * .6, (5, -3, 3)), (reach, (2, 0, 4)), (until, (1, 0, 4)), (until + .6, (0, 0, 0))),
        mood_,
        bow=17 * far, lean=-.3 * far, gaze=(0, -5 * (1 - far)))


def give_key(t, pose):
    offer(t, pose, KEY, HANGING, .70, 1.5)


def pay_card(t, pose):
    offer(t, pose, CARD, LEVEL, .80, 1.7)


def pay_cash(t, pose):
    offer(t, pose, NOTES, LEVEL, .65, 1.6)


def take_key(t, pose):
    """An open hand comes up, closes, and brings the key near for a look; then into the pocket."""
    open_ = Mark((.075, -.400, 1.080), (-.10, -1, .05), (-.10, .05, 1), .12, (.8, .3, -1), thumb=.1, spread=3)
    closed = Mark((.075, -.395, 1.085), (-.10, -1, .08), (-.15, .05, 1), .66, (.8, .3, -1), thumb=.7)
    near = Mark((.110, -.270, 1.215), (-.45, -.55, .70), (-.55, .75, .35), .66, (.8, .2, -1), thumb=.7)
    act(t, pose, {"Right": [(0, None), (.55, open_), (.95, open_), (1.15, closed), (1.6, near), (2.1, near),
                            (2.5, POCKET), (3, None)]},
        ((0, (0, 0, 0)), (.5, (12, -2, 0)), (1.1, (13, -2, 0)), (1.6, (9, -8, -4)), (2.1, (9, -8, -4)), (2.5, (0, 0, 2)),
         (3, (0, 0, 0))),
        mood(t, ((0, "friendly"), (1.1, "friendly"), (1.5, "glad"), (2.5, "glad"), (3, "friendly"))),
        bow=6 * keys([(.1, 0), (.55, 1), (1.2, 1), (1.6, 0)], t))


def count_cash(t, pose):
    """The left hand holds the bundle, the right thumbs note after note onto it."""
    hold = Mark((.085, -.265, 1.095), (-.62, -.80, .10), (-.25, .10, 1), .42, (.9, .2, -1), thumb=.55)
    beat = (t / .4) % 1
    far = keys([(0, 0), (.45, 1), (1, 0)], beat) * (t < 2.8)
    deal = Mark((.050 + .055 * far, -.285 + .015 * far, 1.135 + .030 * sin(pi * beat)), (-.70, -.72, -.12),
                (-.20, .25, -1), .40, (.9, .2, -1), thumb=.45 + .25 * far)
    act(t, pose, {"Left": [(0, hold)], "Right": [(0, deal)]}, ((0, (17, 0, 0)), (3.2, (17, 0, 0))), "thinking", bow=3,
        talk=.35 * abs(sin(pi * t / .4)),
        gaze=(0, -8), breath=0)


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
    pose.face(.9 * max(up, 0))


def celebrate2(t, pose):
    """One fist pulls down: yes!  A second time for luck."""
    high = Mark((.235, -.240, 1.420), (-.10, -.20, 1), (-.75, .65, 0), 1, (.9, -.2, -.5))
    low = Mark((.200, -.170, 1.130), (-.15, -.80, .60), (-.95, .1, 0), 1, (.7, .8, -.7))
    dip = keys([(0, 0), (.45, 0), (.65, 1), (.95, .2), (1.15, 0), (1.35, 1), (1.8, 0)], t)
    act(t, pose, {"Right": [(0, None), (.45, high), (.65, low), (1.1, high), (1.32, low), (1.9, low), (2.5, None)],
                  "Left": [(0, None), (.5, low), (1.9, low), (2.5, None)]},
        ((0, (0, 0, 0)), (.45, (-8, 0, 0)), (.7, (7, 0, -4)), (1.1, (-6, 0, 0)), (1.4, (6, 0, 4)), (2.5, (0, 0, 0))),
        mood(t, ((0, "friendly"), (.35, "glad"), (2.1, "glad"), (2.5, "friendly"))), bow=9 * dip, talk=.8 * dip)
    pose.hips.z -= .028 * dip
    for side, s in SIDES.items():
        ankle = BONES[side + "Foot"].position
        pose.leg(side, Vector((ankle.x + .030 * s, ankle.y, SOLE)), 0, 10 * s)


def celebrate3(t, pose):
    """Claps, high and quick."""
    beat = abs(sin(pi * (t - .4) / .30)) if .4 < t < 2.0 else 1
    apart = .030 + .075 * beat
    clap = Mark((apart, -.245, 1.255), (-.10, -.75, .65), (-1, 0, .05), .05, (1, .2, -.8), spread=2)
    act(t, pose, {side: [(0, None), (.4, clap), (2.0, clap), (2.6, None)] for side in SIDES},
        ((0, (0, 0, 0)), (.5, (-4, 6, 6)), (1.2, (-3, -6, -6)), (1.9, (-3, 4, 4)), (2.6, (0, 0, 0))),
        mood(t, ((0, "friendly"), (.4, "glad"), (2.1, "glad"), (2.6, "friendly"))),
        lean=.6 * wave(t, 1.2) * (1 - t / 2.6), talk=.4)


# --- beside a car -----------------------------------------------------------------------------

def wait(t, pose):
    """Arms crossed, then a look at the watch and along the street."""
    watch = Mark((.030, -.255, 1.235), (-1, -.12, .10), (-.05, .35, -.95), .30, (.9, -.1, -1))
    down = Mark((.060, -.190, 1.020), (-.90, -.35, -.10), (.0, 1, 0), .30, (.9, .2, -1))
    tap = max(0, sin(2 * pi * t / .5)) * (t < 2.4 or t > 5.0)
    stand(pose, .8, breath=.5 - .5 * cos(2 * pi * t / 3), turned=0)
    fold(pose)
    folded = {name: turn.copy() for name, turn in pose.turns.items()}

    def crossed(pose, side):
        pose.turns.update({name: turn for name, turn in folded.items() if name.startswith(side)
                           and not name.endswith(("Thigh", "Shin", "Foot", "Toes"))})
    gesture(pose, "Left", [(0, None), (2.3, None), (2.9, watch), (3.8, watch), (4.5, None)], t, crossed)
    gesture(pose, "Right", [(0, None), (2.3, None), (2.9, down), (3.8, down), (4.5, None)], t, crossed)
    ankle = BONES["RightFoot"].position
    pose.leg("Right", Vector((ankle.x - .030, ankle.y - .055, SOLE + .006 * tap)), -11 * tap, -14)
    look = keys([(0, (0, -20, 0)), (1.2, (0, -26, 0)), (2.0, (0, 22, 0)), (2.5, (2, 20, 0)), (3.0, (20, 8, 0)),
                 (3.8, (20, 8, 0)), (4.6, (-2, -4, 0)), (6, (0, -20, 0))], t)
    pose.level_head(*look)
    pose.face(0, (0, 0), mood(t, ((0, "friendly"), (2.4, "friendly"), (3.2, "doubtful"),
                                                           (4.4, "doubtful"), (5.2, "friendly"))))


def inspect(t, pose):
    """Bends down before a car, hands on the knees, and looks it over from lamp to lamp."""
    down = keys([(0, 0), (.8, 1), (4.2, 1), (5, 0)], t)
    stand(pose, 0, sink=.003 + .075 * down)
    pose.hips.y += .075 * down
    pose.bend("Hips", 1 + 26 * down)
    for side, s in SIDES.items():
        ankle = BONES[side + "Foot"].position
        pose.leg(side, Vector((ankle.x + .040 * s, ankle.y - .010 * s, SOLE)), 0, 9 * s)
    pose.back(18 * down - 1.5, 7 * wave(t, 5) * down, 0)
    for side, s in SIDES.items():
        hang(pose, side)
        free = {name: turn.copy() for name, turn in pose.turns.items() if name.startswith(side)}
        knee = pose.at(side + "Shin")[0]
        pose.reach(side, knee + Vector((.010 * s, -.035, .120)), (-.25 * s, -.55, -.80), (-.1 * s, .75, -.65),
                   (1 * s, .3, .1), None)
        pose.hand(side, .22)
        for name, turn in free.items():
            if name[len(side):].startswith(("Shoulder", "UpperArm", "Forearm", "Hand", "Thumb", "Index", "Middle", "Ring",
                                            "Little")):
                pose.turns[name] = turn.slerp(pose.turns[name], down)
    look = keys([(0, (0, 0, 0)), (.8, (8, 0, 0)), (1.5, (10, 30, 8)), (2.3, (12, 26, 8)), (3.1, (10, -30, -8)),
                 (3.9, (9, -26, -8)), (5, (0, 0, 0))], t)
    pose.level_head(*look)
    pose.face(0, (.25 * look[1], 0), mood(t, ((0, "friendly"), (.9, "thinking"),
                                                                      (3.4, "thinking"), (4.2, "friendly"))))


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
    pose.face(0, (5 * wave(t, 6, .05), 0))


# --- at work ----------------------------------------------------------------------------------

def repair(t, pose):
    """Under a lift: the left hand steadies a part overhead, the right turns a spanner. Its fingers are open, and so are those
    of the next two: the game closes them around the tool."""
    pull = keys([(0, 0), (.55, 1), (.80, 1), (1.2, 0)], t % 1.2)
    stand(pose, -.3 + .2 * pull, breath=0, bow=-4)
    steady = Mark((.150, -.165, 1.640), (-.35, -.15, .95), (-.35, -1, -.05), .48, (1, -.3, -.3), thumb=.5)
    spanner = Mark((.155 + .095 * pull, -.215 + .035 * pull, 1.630 - .035 * pull), (-.30 + .5 * pull, -.25, .95),
                   (-.55, -.85, -.05), 0, (1, -.1, -.5), thumb=.75)
    steady.apply(pose, "Left")
    spanner.apply(pose, "Right")
    pose.level_head(-27 + 2 * pull, -5, -3)
    pose.face(0, (0, 9), "thinking")


def grind(t, pose):
    """Under a lift: both hands lead a grinder along a seam, and the eyes are nearly shut."""
    along, shake = wave(t, 2.4), .0015 * wave(t, .08)
    stand(pose, .35 * along, breath=0, bow=-2)
    grinder = Mark((.075 + .045 * along, -.270, 1.585 + shake), (-.35, -1, .15), (-1, .25, .1), 0, (1, -.1, -.5), thumb=.6)
    guide = Mark((.020 - .045 * along, -.330, 1.640 + shake), (-.75, -.55, .45), (-.1, -.5, -1), .55, (1, -.3, -.3), thumb=.5)
    grinder.apply(pose, "Right")
    guide.apply(pose, "Left")
    pose.level_head(-18, -5 + 5 * along, 4)
    pose.face(0, (0, 7), "thinking")


def spray(t, pose):
    """Along the flank and down; in the game code turns the arm, and this is the stance below it."""
    along, high = wave(t, 2.6), .5 + .5 * cos(2 * pi * t / 5.2)
    stand(pose, .7 * along, sink=.020 + .030 * (1 - high), bow=7 + 8 * (1 - high), turned=-14 * along)
    gun = Mark((.100 - .085 * along, -.345, 1.055 + .180 * high), (-.10, -1, .05), (-1, 0, -.05), 0, (.8, .3, -1),
               thumb=.6)
    hose = Mark((.240, -.080, 1.000), (-.20, -.75, -.45), (-1, .1, .1), .70, (.8, .6, -1))
    gun.apply(pose, "Right")
    hose.apply(pose, "Left")
    pose.level_head(10 + 9 * (1 - high), 9 * along, 0)
    pose.face(0, (4 * along, -5), "thinking")


# --- down on the ground -----------------------------------------------------------------------
# A stance is hips (x, y, z, bow, turn, lean), back (bow, lean), ankles (out, ahead, up, heel up), knees (out, up) and
# head (bow, turn).

UPRIGHT = (0, 0, BONES["Hips"].position.z - .004, 1, 0, 0, -1.5, 0, .094, -.010, SOLE, 0, .10, .3, 0, 0)
CROUCH = (0, .060, .430, 30, 0, 0, 16, 0, .120, -.015, SOLE + .030, 24, .45, .3, -12, 0)
GROUND = (0, .060, .112, -9, 0, 0, 21, 0, .125, -.430, SOLE, -4, .18, 1, -4, 0)
LYING = (0, .060, .118, -88, 0, 0, 6, 0, .105, -.560, SOLE + .012, -22, .10, 1, 12, 10)


def low(t, pose, stances, hands, face_mood="friendly", shut=0.0, breath=0.0):
    x, y, z, bow, yaw, roll, back, side_lean, out, ahead, up, heel, knee_out, knee_up, head, look = keys(stances, t)
    pose.hips = Vector((x, y, z))
    pose.bend("Hips", bow, yaw, roll)
    for side, s in SIDES.items():
        pose.leg(side, Vector((out * s, ahead - .03 * s * (z < .3), up)), heel, 8 * s,
                 knee=Vector((knee_out * s, -1 if knee_up < 1 else -.4, knee_up)))
    pose.back(back - 1.5 * breath, 0, side_lean)
    for side in SIDES:
        gesture(pose, side, [(at, mark(side) if callable(mark) else mark) for at, mark in hands], t, lambda pose,
                side: hang(pose, side, breath))
    if bow > -40:
        pose.level_head(head + 6, look, 0)
    else:
        pose.bend("Neck", 10)
        pose.bend("Head", head, look)
    pose.face(0, (0, 0), face_mood)


BELLY = Mark((.040, -.175, 1.060), (-1, -.05, -.10), (.05, 1, .05), .22, (1, .3, -.5))


class Free(Mark):
    """A mark in the person's own space, not on his chest."""

    def apply(self, pose, side):
        s = SIDES[side]
        pose.bend(side + "Shoulder")
        pose.reach(side, *((v[0] * s, v[1], v[2]) for v in (self.wrist, self.fingers, self.palm, self.elbow)), None)
        pose.hand(side, self.curl, self.thumb, self.spread)


KNEES = Free((.120, -.330, .455), (-.30, -.85, -.45), (-.1, .45, -1), .28, (1, .2, .1))
PROP = Free((.240, .120, .085), (.35, -.55, -.20), (0, .2, -1), .08, (.6, 1, .3))


def sit_down(t, pose):
    low(t, pose, ((0, UPRIGHT), (.75, CROUCH), (1.15, CROUCH), (1.9, GROUND)),
        ((0, None), (.7, None), (1.25, PROP), (1.5, PROP), (1.9, KNEES)), "tired")


def stand_up(t, pose):
    sit_down(1.9 - t, pose)


def sit_idle(t, pose):
    breath = .5 - .5 * cos(2 * pi * t / 3)
    look = 18 * wave(t, 6)
    low(t, pose, ((0, (*GROUND[:-1], look)), (1, (*GROUND[:-1], look))), ((0, KNEES),), "tired", breath=breath)


def lie_down(t, pose):
    low(t, pose, ((0, GROUND), (1.0, LYING), (1.6, LYING)), ((0, KNEES), (.45, PROP), (.8, PROP), (1.6, BELLY)), "tired",
        keys([(1.0, 0), (1.5, 1)], t))


def wake_up(t, pose):
    lie_down(1.6 - t, pose)


def lie_idle(t, pose):
    breath = .5 - .5 * cos(2 * pi * t / 4)
    low(t, pose, ((0, LYING), (1, LYING)), ((0, BELLY),), "calm", 1, breath * 2)


def crouch(t, pose):
    """Down to a bag; the game moves the right hand."""
    reach = Free((.130, -.420, .300), (-.1, -.6, -.8), (-.6, .6, -.6), .30, (.9, .3, -.4))
    low(t, pose, ((0, UPRIGHT), (.3, CROUCH), (1, CROUCH)), ((0, None), (.35, reach), (1, reach)), "friendly")


# --- moods ------------------------------------------------------------------------------------

def lasting(name, t, pose):
    """The face alone, for the layer that keeps a mood over all gestures."""
    pose.face(mood=name)


# name: function, seconds
CLIPS = {
    **motion.CLIPS,
    "Greet": (greet, 2.6), "Bid": (bid, 1.8), "Talk0": (talk0, 3.2), "Talk1": (talk1, 3.6), "Listen": (listen, 4), "Think": (think, 3.6),
    "Refuse": (refuse, 3), "Agree": (agree, 2), "Sad": (sad, 1.6), "WalkSad": (walk_sad, WALK.period),
    "GiveKey": (give_key, 2.1), "TakeKey": (take_key, 3), "PayCard": (pay_card, 2.3), "PayCash": (pay_cash, 2.2),
    "CountCash": (count_cash, 3.2), "Celebrate": (cheer, 2.6), "Celebrate2": (celebrate2, 2.5),
    "Celebrate3": (celebrate3, 2.6), "Wait": (wait, 6), "Inspect": (inspect, 5), "Lean": (lean, 6), "Repair": (repair, 2.4),
    "Grind": (grind, 2.4), "Spray": (spray, 5.2), "SitDown": (sit_down, 1.9), "SitIdle": (sit_idle, 6), "StandUp": (stand_up, 1.9),
    "LieDown": (lie_down, 1.6), "LyingIdle": (lie_idle, 4), "WakeUp": (wake_up, 1.6), "Crouch": (crouch, 1),
    **{name: (partial(lasting, mood), 0) for name, mood in
       (("FaceGlad", "glad"), ("FaceDoubtful", "doubtful"), ("FaceCross", "cross"), ("FaceSad", "sad"))},
}


def sample(name, t):
    pose = Pose()
    CLIPS[name][0](t, pose)
    return pose


def clips():
    """For gltf.write."""
    return {name: (seconds, partial(sample, name)) for name, (_, seconds) in CLIPS.items()}
