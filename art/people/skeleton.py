"""The one skeleton that all people share, so that one clip fits everybody.

People stand 1.72 tall with their arms half lowered; taller ones are scaled as a whole.
Bones rest unturned, except those of the fingers: along y they point to the tip, z looks out of the palm,
and a positive turn about x closes the hand.
"""
from math import radians

from mathutils import Matrix, Quaternion, Vector

TALL = 1.72
EYE, BALL = Vector((.0425, -.0695, 1.561)), .0310   # middle of the left eyeball, and its radius
ARM_ANGLE = radians(48)                          # below the horizon
SIDES = {"Left": 1, "Right": -1}
FINGERS = ("Thumb", "Index", "Middle", "Ring", "Little")


class Bone:
    """`pole` is where the joint below it bends to."""

    def __init__(self, name, parent, position, rotation=None, pole=(0, -1, 0)):
        self.name, self.parent, self.position, self.pole = name, parent, Vector(position), Vector(pole)
        self.rotation = rotation or Quaternion()


def arm_frame(side):
    """Directions of a resting arm: down its length, out of the palm."""
    turn = Matrix.Rotation(ARM_ANGLE, 3, "Y")
    along, palm = turn @ Vector((1, 0, 0)), turn @ Vector((0, 0, -1))
    return Vector((along.x * side, 0, along.z)), Vector((palm.x * side, 0, palm.z))


def finger_bones(name, side, wrist):
    along, palm = arm_frame(side)
    front = Vector((0, -1, 0))

    def place(down, forward, out):
        return wrist + along * down + front * forward + palm * out
    # first knuckle, lengths of the bones, direction, where it bends to
    layout = {
        "Thumb": (place(.022, .024, .010), (.036, .032, .026), along * .74 + front * .62 + palm * .26,
                  palm * .55 - front * .75),
        "Index": (place(.087, .0290, .002), (.036, .024, .020), along + front * .05, palm),
        "Middle": (place(.091, .0098, .000), (.039, .027, .021), along, palm),
        "Ring": (place(.088, -.0096, .001), (.036, .025, .020), along - front * .03, palm),
        "Little": (place(.081, -.0282, .004), (.029, .020, .018), along - front * .09, palm),
    }
    for finger, (start, lengths, toward, bend) in layout.items():
        y = toward.normalized()
        z = (bend - y * bend.dot(y)).normalized()
        rotation = Matrix((y.cross(z), y, z)).transposed().to_quaternion()
        for joint, long in enumerate(lengths, 1):
            parent = name + "Hand" if joint == 1 else "%s%s%d" % (name, finger, joint - 1)
            yield Bone("%s%s%d" % (name, finger, joint), parent, start, rotation)
            start = start + y * long


def make_bones():
    bones = [Bone("Hips", None, (0, 0, .88)), Bone("Spine", "Hips", (0, .004, .97)),
             Bone("Chest", "Spine", (0, .010, 1.08)), Bone("UpperChest", "Chest", (0, .014, 1.20)),
             Bone("Neck", "UpperChest", (0, .020, 1.385)), Bone("Head", "Neck", (0, .010, 1.452))]
    for name, side in SIDES.items():
        along, _ = arm_frame(side)
        shoulder = Vector((.158 * side, .010, 1.325))
        elbow = shoulder + along * .252
        wrist = elbow + along * .222
        bones += [Bone(name + "Shoulder", "UpperChest", (.034 * side, .004, 1.340)),
                  Bone(name + "UpperArm", name + "Shoulder", shoulder),
                  Bone(name + "Forearm", name + "UpperArm", elbow), Bone(name + "Hand", name + "Forearm", wrist)]
        bones += finger_bones(name, side, wrist)
    for name, side in SIDES.items():
        bones += [Bone(name + "Thigh", "Hips", (.086 * side, .002, .835)),
                  Bone(name + "Shin", name + "Thigh", (.090 * side, -.004, .455)),
                  Bone(name + "Foot", name + "Shin", (.094 * side, .012, .085)),
                  Bone(name + "Toes", name + "Foot", (.098 * side, -.105, .022))]
    bones += [Bone("Jaw", "Head", (0, .000, 1.510))]
    for name, side in SIDES.items():             # a face moves by turning alone: lids about the eyeball, the rest
        eye = (EYE.x * side, EYE.y, EYE.z)       # about points deep in the head, so that it slides over the skull
        bones += [Bone(name + part, "Head", eye) for part in ("Eye", "Lid", "LowerLid")]
        bones += [Bone(name + "Brow", "Head", (.042 * side, -.010, 1.597)),
                  Bone(name + "MouthCorner", "Head", (.027 * side, -.020, 1.4915))]
    return {bone.name: bone for bone in bones}


BONES = make_bones()


def local_pose(bones, name):
    """Place and turn of a resting bone within its parent."""
    bone = bones[name]
    if not bone.parent:
        return bone.position, bone.rotation
    parent = bones[bone.parent]
    back = parent.rotation.inverted()
    return back @ (bone.position - parent.position), back @ bone.rotation


def rest_matrix(bone):
    return Matrix.Translation(bone.position) @ bone.rotation.to_matrix().to_4x4()


def inverse_binds(bones):
    return [rest_matrix(bone).inverted() for bone in bones.values()]


def world(bones, turns, hips=None, scales=None):
    """Matrices of all bones; `turns` are their rotations within their parents, resting where they are missing."""
    scales, matrices = scales or {}, {}
    for name, bone in bones.items():
        place, rest = local_pose(bones, name)
        if hips is not None and not bone.parent:
            place = hips
        matrix = Matrix.Translation(place) @ turns.get(name, rest).to_matrix().to_4x4()
        if name in scales:
            matrix = matrix @ Matrix.Diagonal((*scales[name], 1))
        matrices[name] = matrices[bone.parent] @ matrix if bone.parent else matrix
    return matrices
