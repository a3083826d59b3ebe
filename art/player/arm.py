"""The player's right arm: a hand to be seen from half a metre, in the sleeve of his green jacket.

    blender -b -P art/player/arm.py                       writes assets/models/player/arm.glb

It rests straight ahead of the shoulder, which is the origin, thumb up and palm to the left.  The game poses it by
itself.  Bones that only mark a place: ForearmEnd (the wrist), FingerTip, and Grip, where a carried thing hangs.
"""
import os
import sys
from math import radians
from types import SimpleNamespace

HERE = os.path.dirname(os.path.realpath(__file__))
sys.path[:0] = [HERE, os.path.dirname(HERE), os.path.join(os.path.dirname(HERE), "people")]

from mathutils import Matrix, Quaternion, Vector  # noqa: E402

import body  # noqa: E402
import gltf  # noqa: E402
import kit  # noqa: E402
from figure import FRONT, UP, Figure, blend, smooth  # noqa: E402
from skeleton import BONES, FINGERS, Bone, arm_frame, inverse_binds, local_pose, world  # noqa: E402

UPPER, LOWER = .345, .330                            # long enough for all that he reaches for
ELBOW, WRIST = FRONT * UPPER, FRONT * (UPPER + LOWER)
PAINTS = {"nail": "cheek pale"}


def from_person():
    """The turn from a person's right hand at rest to this one, and his wrist."""
    along, palm = arm_frame(-1)
    person = Matrix((along, palm, FRONT)).transposed()
    mine = Matrix((FRONT, Vector((1, 0, 0)), UP)).transposed()
    return mine @ person.inverted(), BONES["RightHand"].position


def make_bones():
    turn, wrist = from_person()
    bones = [Bone("UpperArm", None, (0, 0, 0)), Bone("Forearm", "UpperArm", ELBOW), Bone("ForearmEnd", "Forearm", WRIST),
             Bone("Hand", "Forearm", WRIST)]
    for bone in BONES.values():
        if bone.name.startswith("Right") and bone.name[5:-1] in FINGERS:
            bones.append(Bone(bone.name[5:], bone.parent[5:], turn @ (bone.position - wrist) + WRIST,
                              turn.to_quaternion() @ bone.rotation))
    tip, grip = WRIST + FRONT * .170, WRIST + FRONT * .098 + Vector((.024, 0, 0))
    return {bone.name: bone for bone in bones + [Bone("FingerTip", "Hand", tip), Bone("Grip", "Hand", grip)]}


ARM = make_bones()


def hand():
    """A person's hand with every edge halved once; its wrist ends in the cuff, where nobody sees it wrung."""
    cage, (turn, wrist) = Figure(), from_person()
    cage.side, cage.cage = "Right", True
    body.hand(cage, SimpleNamespace(hand=1.02))
    soft = cage.rounded()
    soft.bones = ARM
    soft.points = [turn @ (p - wrist) + WRIST for p in soft.points]
    soft.weights = [blend(*((name[5:], w) for name, w in weights.items() if name != "RightForearm"),
                          *((name, weights.get("RightForearm", 0) * share) for name, share in
                            (("Hand", 1 - inside), ("Forearm", inside))))
                    for weights, inside in zip(soft.weights, (smooth(.014, .036, p.y - WRIST.y) for p in soft.points))]
    soft.open = dict.fromkeys(range(len(soft.points)), 1)       # the cuff's shade would show when the hand turns
    return soft


def sleeve(fig):
    """A jacket's, and a shirt's cuff that looks out of it.  The hand turns freely inside."""
    def ring(along, thick, count=14):
        bend = min(max((along - UPPER + .05) / .10, 0), 1)
        weights = {"UpperArm": 1 - bend, "Forearm": bend} if 0 < bend < 1 else {"Forearm" if bend else "UpperArm": 1}
        return fig.ring(FRONT * along, Vector((thick, 0, 0)), UP * thick * 1.04, count, weights)
    end = UPPER + LOWER
    fig.loft([ring(a, t) for a, t in ((-.06, .056), (.12, .053), (UPPER - .05, .047), (UPPER - .015, .047),
                                      (UPPER + .015, .047), (UPPER + .05, .045), (end - .13, .037), (end - .052, .0325),
                                      (end - .046, .0350), (end - .024, .0345), (end - .020, .0320), (end - .040, .0305))],
             "green cloth")
    cuff = [ring(a, t) for a, t in ((end - .040, .0300), (end - .010, .0292), (end - .007, .0276), (end - .030, .0262))]
    fig.loft(cuff, "white cloth")
    fig.open.update((i, .5) for i in cuff[-1])


def arm():
    fig = hand()
    sleeve(fig)
    return fig


def closed(curls, thumb):
    """Turns of the finger bones: 0 flat to 1 a fist, from the forefinger on."""
    turns = {}
    for name, amount, angles in [("Thumb", thumb, (28, 42, 50))] + [(f, c, (72, 85, 55)) for f, c in zip(FINGERS[1:], curls)]:
        for k, angle in enumerate(angles, 1):
            bone = "%s%d" % (name, k)
            turns[bone] = local_pose(ARM, bone)[1] @ Quaternion((1, 0, 0), radians(angle * amount))
    return turns


def posed(curls, thumb, from_behind, middle):
    """The arm as a shape: the forearm comes from there, and the place that middle names among the bones is the origin."""
    fig, places = arm(), world(ARM, closed(curls, thumb))
    bent = FRONT.rotation_difference(-Vector(from_behind))
    for name in ("UpperArm", "Forearm", "ForearmEnd"):
        places[name] = Matrix.Translation(WRIST) @ bent.to_matrix().to_4x4() @ Matrix.Translation(ARM[name].position - WRIST)
    back = Matrix.Translation(-middle(places))
    moves = {name: back @ places[name] @ bind for name, bind in zip(ARM, inverse_binds(ARM))}
    shape = kit.Shape()
    for point, normal, weights in zip(fig.points, fig.normals(), fig.weights):
        move = sum((moves[name] * w for name, w in weights.items()), Matrix() * 0)
        shape.vertex(move @ point, move.to_3x3() @ normal)
    for ids, paint in fig.faces:
        shape.face(ids, PAINTS.get(paint, paint))
    return shape


def holding(curls=(.86, .88, .90, .94), thumb=.80, from_behind=(-.11, .36, -.13)):
    """Its fist is closed round an upright handle at the origin."""
    return posed(curls, thumb, from_behind, lambda places: Vector((.007, .004, 0)) +
                 sum((places["Middle%d" % k].translation for k in (1, 2, 3)), Vector()) / 3)


def pressing(from_behind=(-.10, .30, -.20)):
    """Its flat palm lies against something at the origin, to its left."""
    return posed((.06, .08, .12, .16), .30, from_behind, lambda places: places["Grip"].translation - Vector((.004, 0, 0)))


def main():
    import family
    kit.clear()
    fig = arm()
    size = gltf.write("player/arm.glb", ARM, [(family.build(fig, "arm", PAINTS), fig)])
    print("arm %d triangles %d KB" % (fig.triangles(), size // 1024))


if __name__ == "__main__":
    main()
