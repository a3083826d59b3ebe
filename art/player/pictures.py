"""Moments from the player's eyes: his arm as the game poses it, and what passes from hand to hand.

    blender -b -P art/player/pictures.py                  writes models and scenes named pictures/...
    ./play --shot pictures/key2 FILE.png --from "..." --to "..."        as the script says

They are for looking only and don't belong into a commit.
"""
import os
import sys
from math import cos, radians, sin
from types import SimpleNamespace

HERE = os.path.dirname(os.path.realpath(__file__))
sys.path[:0] = [HERE, os.path.dirname(HERE), os.path.join(os.path.dirname(HERE), "people")]

from mathutils import Matrix, Quaternion, Vector  # noqa: E402

import family  # noqa: E402
import gestures  # noqa: E402
import kit  # noqa: E402
import things  # noqa: E402
from arm import ARM, LOWER, PAINTS, UPPER, arm  # noqa: E402
from figure import FRONT  # noqa: E402
from pose import joint  # noqa: E402
from skeleton import FINGERS, local_pose  # noqa: E402

EYES, DOWN = Vector((0, 0, 1.62)), radians(16)        # how far the camera looks down
RIGHT, ABOVE, AHEAD = Vector((-1, 0, 0)), Vector((0, -sin(DOWN), cos(DOWN))), Vector((0, -cos(DOWN), -sin(DOWN)))
SHOULDER, POLE = (.2, -.3, 0), (1, -1, -.4)


def seen(v):
    """From the camera's right, up and ahead."""
    return RIGHT * v[0] + ABOVE * v[1] + AHEAD * v[2]


def basis(ahead, up):
    """Right, up and ahead, at right angles."""
    ahead = ahead.normalized()
    up = (up - ahead * up.dot(ahead)).normalized()
    return ahead.cross(up), up, ahead


def turned(axes, pitch=0, yaw=0):
    """The same three after a thing's own turn, as the game counts it."""
    (x, y, z), p, w = axes, radians(pitch), radians(yaw)
    x, z = x * cos(w) - z * sin(w), x * sin(w) + z * cos(w)
    return x, y * cos(p) + z * sin(p), z * cos(p) - y * sin(p)


def matrix(place, axes):
    x, y, z = axes
    return Matrix.Translation(place) @ Matrix((-x, -z, y)).transposed().to_4x4()


class Arm:
    """As the game poses it: the hand's place, directions of fingers and palm, all seen from the camera, and the curl."""

    def __init__(self, hand, fingers, palm, curl):
        start = EYES + seen(SHOULDER)
        elbow, self.wrist = joint(start, EYES + seen(hand), UPPER, LOWER, seen(POLE))
        self.axes = basis(seen(fingers), seen(palm))
        camera = matrix((0, 0, 0), (RIGHT, ABOVE, AHEAD)).to_quaternion()
        upper = (camera @ FRONT).rotation_difference(elbow - start) @ camera
        lower = (upper @ FRONT).rotation_difference(self.wrist - elbow) @ upper
        _, palm, fingers = self.axes                 # at rest the palm looks along x, the fingers along -y
        hand_turn = Matrix((palm, -fingers, palm.cross(-fingers))).transposed().to_quaternion()
        turns = {"UpperArm": upper, "Forearm": upper.inverted() @ lower, "Hand": lower.inverted() @ hand_turn}
        for name in FINGERS:
            for k in (1, 2, 3):
                bent = Quaternion((1, 0, 0), radians((35 if name == "Thumb" else 70) * curl))
                turns["%s%d" % (name, k)] = local_pose(ARM, "%s%d" % (name, k))[1] @ bent
        self.pose = SimpleNamespace(bones=ARM, turns=turns, hips=start, scales={})

    def carried(self, place, pitch=0, yaw=0):
        """A thing's place in the hand: right, out of the palm, along the fingers."""
        return matrix(self.wrist + sum((a * v for a, v in zip(self.axes, place)), Vector()), turned(self.axes, pitch, yaw))


class Other:
    """Who stands before the player, in a moment of a gesture."""

    def __init__(self, who, clip, seconds, away=1.05):
        self.who, self.clip, self.away = who, clip, away
        person = next(p for p in family.PEOPLE if p.name == who)
        self.moment, pose = seconds / gestures.CLIPS[clip][1], gestures.sample(clip, seconds)
        self.place = kit.place((0, -away, 0), 180, scale=person.scale)
        at = {b: self.place @ pose.at("Right" + b)[0] for b in ("Hand", "Middle1", "Index1", "Little1", "Thumb3", "Index2")}
        self.axes = basis(at["Middle1"] - at["Hand"], at["Index1"] - at["Little1"])
        self.pinch = (at["Thumb3"] + at["Index2"]) / 2

    def card(self, along):
        return matrix(self.pinch + self.axes[2] * along, turned(self.axes, 90, 270))

    def key(self, pitch=5, yaw=-50):
        """As seen from the other: across before him, so that neither hand hides it."""
        body = self.place.to_3x3().normalized()
        axes = turned([body @ Vector(v) for v in ((-1, 0, 0), (0, 0, 1), (0, -1, 0))], pitch, yaw)
        return matrix(self.pinch + self.axes[2] * .005, axes)


def below(point, fingers, palm, gap=.02, deep=.075):
    """Where the wrist is when the palm lies below a point."""
    local = Vector([(point - EYES).dot(a) for a in (RIGHT, ABOVE, AHEAD)])
    v = local - Vector(palm).normalized() * gap
    if v.length > .62:
        v = v * .62 / v.length
    return Vector((v.x, v.y, max(v.z, .3))) - Vector(fingers).normalized() * deep


PALM_UP, LOOK, TAKE = ((-.1, .1, 1), (.15, 1, 0)), ((-.25, .45, 1), (.1, 1, -.55)), ((-.15, -.3, 1), (0, -1, -.25))
IN_PALM = (0, .022, .045), -14, -10                      # the key: its blade to the wrist, its tag over the fingers


def key_moments():
    early, still = Other("jakub", "GiveKey", .45), Other("jakub", "GiveKey", .95)
    yield "key1", early, Arm(below(still.pinch, *PALM_UP, .09), *PALM_UP, 0), [(things.key, early.key())]
    yield "key2", still, Arm(below(still.pinch, *PALM_UP), *PALM_UP, 0), [(things.key, still.key())]
    lying = Arm(below(still.pinch, *PALM_UP), *PALM_UP, .25)
    yield "key3", Other("jakub", "GiveKey", 1.35), lying, [(things.key, lying.carried(*IN_PALM))]
    near = Arm((.02, -.15, .27), *LOOK, .25)
    yield "key4", Other("jakub", "Idle", 3), near, [(things.key, near.carried(*IN_PALM))]


def terminal(point=None, lean=15):
    """Held ready, or with its screen against a point."""
    axes = turned((RIGHT, ABOVE, AHEAD), lean, -8)
    place = EYES + seen((.07, -.13, .36))
    if point:
        place = point + axes[2] * .02 - axes[1] * .05 + axes[2] * .0147
    held = turned((RIGHT, ABOVE, AHEAD), 15, -8)

    def follow(v):                                   # the hand keeps its place on the terminal
        world = seen(v)
        local = [world.dot(a) for a in held]
        return sum((a * c for a, c in zip(axes, local)), Vector())

    def camera(v):
        return Vector([v.dot(a) for a in (RIGHT, ABOVE, AHEAD)])
    hand = Arm(camera(place - EYES + follow((.05, -.095, .025))), camera(follow((-.35, 1, .2))), camera(follow((-1, 0, .3))),
               .6)
    return hand, (things.terminal, matrix(place, axes))


def pay_moments():
    early, still = Other("ingrid", "PayCard", .40), Other("ingrid", "PayCard", 1.2)
    arm_, shown = terminal()
    yield "card1", early, arm_, [shown, (things.card, early.card(.035))]
    arm_, shown = terminal(still.card(.035).translation, 60)
    yield "card2", still, arm_, [shown, (things.card, still.card(.035))]
    still = Other("kai", "PayCash", 1.0)
    money = still.card(.06)
    wrist = below(money.translation + Vector((0, 0, .035)), *TAKE, 0)
    yield "cash1", still, Arm(wrist + Vector((0, .06, -.04)), *TAKE, -.1), [(things.notes, money)]
    taken = Arm(wrist + Vector((.02, -.03, -.06)), *TAKE, .45)
    yield "cash2", Other("kai", "PayCash", 1.85), taken, [(things.notes, taken.carried((0, .025, .08), 270))]


def carry_moments():
    carry = Arm((.24, -.05, .45), (-.2, -.35, 1), (-1, -.3, 0), 1)
    grip = carry.carried((0, .024, .098)).translation
    yield "bag", None, carry, [(things.trash_bag, Matrix.Translation(grip) @ Matrix.Scale(.75, 4))]
    yield "reach", None, Arm((.06, -.08, .5), (-.15, -.6, 1), (0, -1, -.3), -.15), []
    yield "release", None, Arm((.06, .02, .55), (-.1, .2, 1), (-.3, -1, 0), -.15), []


def engine(v):
    return "%.3f %.3f %.3f" % (-v.x, v.z, -v.y)


def main():
    kit.clear()
    figure = arm()
    obj = family.build(figure, "arm", PAINTS)
    place, yaw = Vector((-5.7, 1.3, .12)), 7.7         # where the street's player stands
    folder = os.path.join(kit.ROOT, "assets", "scenes", "pictures")
    os.makedirs(folder, exist_ok=True)
    for name, other, own, carried in [*key_moments(), *pay_moments(), *carry_moments()]:
        shown = [family.posed(obj, figure, own.pose)]
        for thing, at in carried:
            shown.append(thing().object("thing"))
            shown[-1].matrix_world = at
        top = kit.empty("picture")
        for child in shown:
            child.parent = top
        kit.export("pictures/%s.glb" % name, [top])
        person = "" if not other else (
            '<object name="Other" template="townspeople/%s" position="0 0 %s" rotation="0 180 0"><Animator firstState="%s" '
            'firstMoment="%.3f" speed="0"/></object>' % (
                other.who, other.away, "Idle Walk Run Blend" if other.clip == "Idle" else other.clip, other.moment))
        with open(os.path.join(folder, name + ".xml"), "w") as file:
            file.write('<scene template="Street">\n<object name="Moment" position="%s" rotation="0 %s 0">%s'
                       '<object name="Own" template="pictures/%s"/></object>\n</scene>\n' % (engine(place), yaw, person, name))
    way = Quaternion((0, 0, 1), -radians(yaw)) @ AHEAD
    print('--from "%s" --to "%s"' % (engine(place + EYES), engine(place + EYES + way)))


if __name__ == "__main__":
    main()
