"""Turns what a clip wants (feet here, hands there, back so bent) into the turns of all bones."""
from math import radians

from mathutils import Matrix, Quaternion, Vector

from skeleton import BONES, FINGERS, SIDES, arm_frame, local_pose

DOWN, FRONT, UP = Vector((0, 0, -1)), Vector((0, -1, 0)), Vector((0, 0, 1))


def turn(pitch=0, yaw=0, roll=0):
    """Degrees: bow forward, turn to the left, lean to the left."""
    return (Quaternion(UP, radians(yaw)) @ Quaternion(Vector((1, 0, 0)), radians(pitch))
            @ Quaternion(Vector((0, 1, 0)), radians(roll)))


def frame(along, across):
    """The turn whose y is `along`, and whose x is as near `across` as it can be."""
    y = along.normalized()
    x = (across - y * across.dot(y)).normalized()
    return Matrix((x, y, x.cross(y))).transposed().to_quaternion()


def part(rotation, share):
    return Quaternion().slerp(rotation, share)


def twist_between(axis, a, b):
    """The angle about `axis` that brings a to b."""
    a, b = (v - axis * v.dot(axis) for v in (a, b))
    if a.length < 1e-4 or b.length < 1e-4:
        return 0
    angle = a.angle(b)
    return angle if a.cross(b).dot(axis) > 0 else -angle


def joint(start, goal, long1, long2, pole):
    """Where the elbow or knee goes, and the point that is reached."""
    way = goal - start
    reach = min(max(way.length, abs(long1 - long2) + .001), (long1 + long2) * .9995)
    u = way.normalized()
    bend = (pole - u * pole.dot(u)).normalized()
    c = (long1 ** 2 + reach ** 2 - long2 ** 2) / (2 * long1 * reach)
    return start + u * (long1 * c) + bend * (long1 * (1 - c * c) ** .5), start + u * reach


class Rig:
    """The turns of bones, and where that brings them."""

    def __init__(self, bones):
        self.bones, self.turns, self.scales = bones, {}, {}
        self.hips = next(iter(bones.values())).position.copy()

    def bend(self, name, pitch=0, yaw=0, roll=0):
        self.turns[name] = turn(pitch, yaw, roll)

    def at(self, name):
        """Place and world turn of a bone as set so far."""
        place, rest = local_pose(self.bones, name)
        parent = self.bones[name].parent
        if not parent:
            return self.hips, self.turns.get(name, rest)
        origin, rotation = self.at(parent)
        return origin + rotation @ place, rotation @ self.turns.get(name, rest)

    def set_world(self, name, rotation):
        self.turns[name] = self.at(self.bones[name].parent)[1].inverted() @ rotation

    def limb(self, upper, lower, end, goal, pole):
        """Bend two bones so that the third, `end`, comes to `goal`."""
        a, b, c = (self.bones[name].position for name in (upper, lower, end))
        start = self.at(upper)[0]
        middle, reached = joint(start, goal, (b - a).length, (c - b).length, pole)
        hinge = (middle - start).cross(pole)
        for name, rest, now in ((upper, b - a, middle - start), (lower, c - b, reached - middle)):
            self.set_world(name, frame(now, hinge) @ frame(rest, rest.cross(self.bones[upper].pole)).inverted())


class Pose(Rig):
    """A person's.  Set the trunk first, then legs and arms: they hang on it."""

    def __init__(self):
        super().__init__(BONES)

    def back(self, pitch=0, yaw=0, roll=0):
        """Shared by the three bones of the back."""
        for name, share in (("Spine", .3), ("Chest", .35), ("UpperChest", .35)):
            self.bend(name, pitch * share, yaw * share, roll * share)

    def level_head(self, pitch=0, yaw=0, roll=0):
        """Eyes stay on the way while the trunk moves."""
        chest = self.at("UpperChest")[1]
        want = chest.inverted() @ turn(pitch, yaw, roll)
        self.turns["Neck"], self.turns["Head"] = part(want, .4), part(want, .6)

    def leg(self, side, ankle, pitch=0, yaw=0, toes=0, roll=0, knee=None):
        """Ankle in the model's space; pitch lifts the heel, toes bend up."""
        pole = knee or (turn(0, yaw) @ FRONT + self.at("Hips")[1] @ FRONT + UP * .3)
        self.limb(side + "Thigh", side + "Shin", side + "Foot", ankle, pole)
        self.set_world(side + "Foot", turn(pitch, yaw, roll))
        self.bend(side + "Toes", -toes)

    def arm(self, side, swing=0, out=8, elbow=15, inward=0, palm=0, wrist=0):
        """By angles from hanging: forward, sideways, bent, forearm across the body, palm turned back."""
        s = SIDES[side]
        chest = self.at("UpperChest")[1]
        upper = Quaternion(Vector((1, 0, 0)), radians(-swing)) @ Quaternion(Vector((0, 1, 0)), radians(-out * s))
        lower = upper @ Quaternion(UP, radians(-inward * s)) @ Quaternion(Vector((1, 0, 0)), radians(-elbow))
        along = lower @ DOWN
        inner = lower @ Quaternion(UP, radians(-palm * s)) @ Vector((-s, 0, 0))
        fingers = Quaternion(along.cross(inner), radians(wrist)) @ along
        self.arm_directions(side, chest @ (upper @ DOWN), chest @ along, chest @ fingers, chest @ inner)

    def reach(self, side, wrist, fingers, palm, elbow=None, within="UpperChest"):
        """Wrist, directions and elbow in the resting space of the bone `within`; None is the model's space."""
        rotation, origin, rest = Quaternion(), Vector(), Vector()
        if within:
            origin, rotation = self.at(within)
            rest = BONES[within].position
        s = SIDES[side]
        elbow = rotation @ Vector(elbow or (s * .5, .35, -1))
        start = self.at(side + "UpperArm")[0]
        bones = [BONES[side + n].position for n in ("UpperArm", "Forearm", "Hand")]
        goal = origin + rotation @ (Vector(wrist) - rest)
        middle, end = joint(start, goal, (bones[1] - bones[0]).length, (bones[2] - bones[1]).length, elbow)
        self.arm_directions(side, middle - start, end - middle, rotation @ Vector(fingers), rotation @ Vector(palm))

    def arm_directions(self, side, upper, lower, fingers, palm):
        """Twist is shared along the arm, so that no joint is wrung."""
        along, inner = arm_frame(SIDES[side])
        parent = self.at(side + "Shoulder")[1]
        rest = parent @ along
        rotation = rest.rotation_difference(upper) @ parent
        hinge = upper.cross(lower)
        if hinge.length > .02 * upper.length * lower.length:
            wrung = twist_between(upper.normalized(), rotation @ along.cross(FRONT), hinge)
            rotation = Quaternion(upper, max(-1.2, min(1.2, wrung)) * .45) @ rotation
        self.set_world(side + "UpperArm", rotation)
        rotation = (rotation @ along).rotation_difference(lower) @ rotation
        wrung = twist_between(lower.normalized(), rotation @ inner, palm)
        rotation = Quaternion(lower, wrung * .6) @ rotation
        self.set_world(side + "Forearm", rotation)
        hand = frame(fingers, fingers.cross(palm)) @ frame(along, along.cross(inner)).inverted()
        self.set_world(side + "Hand", hand)

    def hand(self, side, curl=.25, thumb=None, spread=0, fingers=None):
        """0 is flat, 1 a fist; `fingers` gives index to little one by one."""
        curls = fingers or [curl * (1 + .08 * k) for k in range(4)]
        for k, (name, amount) in enumerate(zip(FINGERS[1:], curls)):
            fan = spread * (1.5 - k) * SIDES[side]
            for joint_number, degrees in ((1, 72), (2, 85), (3, 55)):
                bone = "%s%s%d" % (side, name, joint_number)
                bent = Quaternion(Vector((1, 0, 0)), radians(degrees * amount))
                if joint_number == 1:
                    bent = Quaternion(Vector((0, 0, 1)), radians(fan)) @ bent
                self.turns[bone] = local_pose(BONES, bone)[1] @ bent
        thumb = curl * .8 if thumb is None else thumb
        for joint_number, degrees in ((1, 28), (2, 42), (3, 50)):
            bone = "%sThumb%d" % (side, joint_number)
            self.turns[bone] = local_pose(BONES, bone)[1] @ Quaternion(Vector((1, 0, 0)), radians(degrees * thumb))

    def face(self, talk=0, gaze=(0, 0), mood="friendly", shut=0):
        """Open mouth (0..1), eyes turned left and up in degrees, one of the MOODS or a blend of two: ("calm", "glad", .5);
        shut eyes (0..1)."""
        if isinstance(mood, tuple):
            a, b, share = mood
            values = [x + (y - x) * share for x, y in zip(MOODS[a], MOODS[b])]
        else:
            values = MOODS[mood]
        brow, frown, lid, low, smile, wide, jaw, odd = values
        for side, s in SIDES.items():
            self.bend(side + "Eye", -gaze[1], gaze[0] - 3.5 * s)      # both look at whoever stands near
            self.bend(side + "Lid", lid - .35 * gaze[1] + (56 - lid) * shut)   # lids follow the look
            self.bend(side + "LowerLid", -low - 5 * shut)
            self.bend(side + "Brow", -brow - odd * s, 0, -frown * s)
            self.bend(side + "MouthCorner", -smile, wide * s)
        self.bend("Jaw", jaw + talk * 15)


# Degrees: brows up, their inner ends down, upper lid down, lower lid up, corners of the mouth up, corners out,
# jaw down, and how much one brow stands above the other.
MOODS = {
    "calm": (0, 0, 0, 0, 0, 0, 0, 0),
    "friendly": (2, -3, 1, 5, 6.5, 4.5, 0, 0),
    "glad": (5, -5, 4, 11, 8, 7, 4, 0),
    "doubtful": (0, 7, 7, 4, -2.5, -1, 0, 4),
    "cross": (-5, 17, 7, 6, -4.5, -1, 0, 0),
    "sad": (2, -17, 9, 0, -4.5, -1, 0, 0),
    "surprised": (8, -3, -8, -3, -1, -4, 9, 0),
    "tired": (-1, -8, 17, 2, -2, 0, 0, 0),
    "thinking": (2, 4, 5, 4, -1.5, -3, 0, 3),
}
