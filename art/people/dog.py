"""A small dog with a skeleton and clips of its own, kept in its file."""
from functools import partial
from math import cos, pi, radians, sin

from mathutils import Vector

from figure import FRONT, UP, Figure, lerp
from motion import keys, wave
from pose import Rig, turn
from skeleton import SIDES, Bone

BACK = (0, 1, 0)


SKULL, SIZE = Vector((0, -.245, .520)), 1.2       # the middle of the head


def at_head(x, y, z):
    """From measures round the middle of a head of size 1."""
    return SKULL + Vector((x, y, z)) * SIZE


def make_bones():
    bones = [Bone("Hips", None, (0, .150, .320)), Bone("Chest", "Hips", (0, -.020, .335)),
             Bone("Neck", "Chest", (0, -.150, .395)), Bone("Head", "Neck", (0, -.205, .475)),
             Bone("Jaw", "Head", at_head(0, -.020, -.040)), Bone("Tail1", "Hips", (0, .215, .375)),
             Bone("Tail2", "Tail1", (0, .268, .440))]
    for name, s in SIDES.items():
        bones += [Bone(name + "Ear", "Head", at_head(.050 * s, .026, .030)),
                  Bone(name + "Arm", "Chest", (.056 * s, -.125, .305), pole=BACK),
                  Bone(name + "Forearm", name + "Arm", (.060 * s, -.095, .185), pole=BACK),
                  Bone(name + "Hand", name + "Forearm", (.060 * s, -.115, .045)),
                  Bone(name + "Thigh", "Hips", (.056 * s, .150, .295)),
                  Bone(name + "Shin", name + "Thigh", (.062 * s, .108, .185)),
                  Bone(name + "Foot", name + "Shin", (.062 * s, .180, .095)),
                  Bone(name + "Toes", name + "Foot", (.062 * s, .160, .022))]
    return {bone.name: bone for bone in bones}


BONES = make_bones()


class Dog:
    name, role, scale = "dog", "Anna's", 1.0

    def paints(self):
        return {"coat": "wood", "pale": "cream cloth", "dark": "wood dark", "shine": "white", "collar": "tomato cloth"}

    def figure(self, far=False):
        fig = Figure(far, BONES)
        self.trunk(fig)
        self.head(fig)
        for fig.side in SIDES:
            self.legs(fig)
        return fig

    def trunk(self, fig):
        rings = []
        for y, z, wide, high, tip, weights in (
                (.246, .345, .004, .004, -.2, "Hips"), (.226, .336, .068, .066, -.2, "Hips"), (.150, .325, .092, .088, 0, "Hips"),
                (.040, .330, .090, .084, 0, {"Hips": .5, "Chest": .5}), (-.070, .335, .098, .096, 0, "Chest"),
                (-.138, .358, .086, .096, .5, "Chest"), (-.170, .405, .070, .078, .9, {"Chest": .35, "Neck": .65}),
                (-.188, .448, .060, .066, 1.0, "Neck"), (-.215, .500, .054, .060, 1.1, "Head")):
            up = Vector((0, sin(tip), cos(tip)))
            rings.append(fig.ring(Vector((0, y, z)), up * high, Vector((wide, 0, 0)), 8, weights))
        if fig.far:
            fig.loft(rings, "coat", far=(0, 1, 4, 6, 8))
        for row, (a, b) in enumerate(zip(rings, rings[1:]) if not fig.far else ()):
            fig.band(a, b, "collar" if row == 6 else lambda k: "pale" if row in (4, 5) and k in (3, 4) else "coat")
        tail = [fig.ring(Vector((0, y, z)), Vector((r, 0, 0)), Vector((0, -.7, .7)) * r, 6, weights) for y, z, r, weights in
                ((.200, .355, .028, "Hips"), (.236, .405, .025, "Tail1"), (.272, .450, .024, {"Tail1": .5, "Tail2": .5}),
                 (.280, .500, .020, "Tail2"), (.266, .540, .004, "Tail2"))]
        fig.loft(tail[:4], "coat", far=(0, 3))
        fig.loft(tail[3:], "pale")

    def head(self, fig):
        rings = [fig.ring(at_head(0, y, z), UP * high * SIZE, Vector((wide, 0, 0)) * SIZE, 8, "Head") for y, z, wide, high in
                 ((.062, -.004, .022, .026), (.045, -.002, .058, .056), (.000, .004, .069, .064), (-.036, -.004, .062, .054),
                  (-.062, -.020, .043, .035), (-.096, -.027, .036, .028), (-.122, -.027, .027, .022))]
        fig.loft(rings[:5], "coat", far=(0, 2, 4))
        fig.loft(rings[4:], "pale", far=(0, 2))
        fig.cap(rings[-1][::2] if fig.far else rings[-1], "pale", FRONT)
        nose = fig.ring(at_head(0, -.121, -.014), Vector((.020, 0, 0)), UP * .015, 6, "Head")
        fig.fan(nose, fig.point(at_head(0, -.138, -.012), "Head"), "eye", FRONT)
        for fig.side in SIDES:
            out = Vector((.35, -1, .30)).normalized()
            across, s = Vector((1, .35, 0)).normalized(), SIDES[fig.side]
            seen, eye = Vector((out.x * s, out.y, out.z)), at_head(.031, -.060, .012)
            rim = fig.ring(eye, across * .0125, out.cross(across) * .0150, 4 if fig.far else 8, "Head")
            fig.fan(rim, fig.point(eye + out * .007, "Head"), "eye", seen)
            ear = [fig.ring(at_head(x, y, z), Vector((.007, 0, .004)), Vector((0, wide, 0)) * SIZE, 4, weights)
                   for x, y, z, wide, weights in ((.040, .020, .050, .020, "Head"), (.068, .016, .036, .031, "Ear"),
                                                  (.084, .004, -.012, .031, "Ear"), (.080, -.006, -.046, .010, "Ear"))]
            if fig.far:
                fig.face([ear[0][1], ear[0][3], ear[2][3], ear[2][1]], "dark", Vector((s, 0, 0)))
                continue
            fig.loft(ear, "dark")
            light = fig.ring(eye + out * .0075 + UP * .005 - across * .0035 * s, across * .0036, out.cross(across) * .0036, 4, "Head")
            fig.cap(light, "shine", seen)
        fig.side = "Left"
        if not fig.far:
            tongue = [fig.point(at_head(x, y, z), weights) for x, y, z, weights in
                      ((-.013, -.088, -.046, "Head"), (.013, -.088, -.046, "Head"), (.015, -.112, -.056, "Jaw"),
                       (0, -.120, -.066, "Jaw"), (-.015, -.112, -.056, "Jaw"))]
            fig.face(tongue, "lips", Vector((0, -.5, 1)))

    def legs(self, fig):
        def ring(x, y, z, wide, deep, weights):
            return fig.ring(Vector((x, y, z)), Vector((wide, 0, 0)), FRONT * deep, 6, weights)

        def paw(y, bone):
            return [ring(.061, y - .008, .036, .030, .035, bone), ring(.061, y - .015, .013, .034, .045, bone),
                    ring(.061, y - .012, .0, .027, .038, bone)]
        front = [ring(.028, -.110, .360, .030, .040, "Chest"), ring(.054, -.112, .270, .042, .052, "Arm"),
                 ring(.060, -.098, .185, .031, .035, {"Arm": .5, "Forearm": .5}), ring(.060, -.111, .080, .025, .027, "Forearm")]
        hind = [ring(.026, .150, .350, .032, .050, "Hips"), ring(.056, .142, .250, .046, .066, "Thigh"),
                ring(.062, .118, .185, .034, .043, {"Thigh": .5, "Shin": .5}),
                ring(.062, .172, .100, .022, .027, {"Shin": .5, "Foot": .5}), ring(.062, .164, .050, .022, .024, "Foot")]
        for leg, feet in ((front, paw(-.115, "Hand")), (hind, paw(.160, "Toes"))):
            fig.loft(leg + feet[:1], "coat", far=(0, 2, len(leg)))
            fig.loft(feet, "pale", far=(0, 2))
            fig.cap(feet[-1][::2] if fig.far else feet[-1], "pale", -UP)

    @property
    def clips(self):
        return {name: (seconds, partial(sample, clip)) for name, (clip, seconds, _) in CLIPS.items()}


DOG = Dog()


# --- clips ------------------------------------------------------------------------------------

def sample(clip, t):
    pose = Rig(BONES)
    clip(t, pose)
    return pose


def paw_to(pose, side, front, y, z, pitch):
    """The sole's place; pitch lifts the heel."""
    s = SIDES[side]
    if front:
        pose.limb(side + "Arm", side + "Forearm", side + "Hand", Vector((.058 * s, y, z + .045)), Vector(BACK))
        pose.set_world(side + "Hand", turn(pitch))
        return
    a, lift = radians(pitch * .8), BONES["LeftFoot"].position - BONES["LeftToes"].position
    hock = Vector((.060 * s, y + lift.y * cos(a) - lift.z * sin(a), z + .022 + lift.z * cos(a) + lift.y * sin(a)))
    pose.limb(side + "Thigh", side + "Shin", side + "Foot", hock, FRONT)
    pose.set_world(side + "Foot", turn(pitch * .8))
    pose.set_world(side + "Toes", turn(pitch * .5))


def wag(pose, t, speed, wide):
    pose.bend("Tail1", 0, wide * wave(t, speed), 0)
    pose.bend("Tail2", 0, wide * 1.3 * wave(t, speed, -.12), 0)


def idle(t, pose):
    """Pants and wags, and tilts its head now and then."""
    pant = abs(wave(t, 1))
    pose.hips.z -= .004
    pose.bend("Chest", .6 * pant)
    for side in SIDES:
        paw_to(pose, side, True, -.115, 0, 0)
        paw_to(pose, side, False, .160, 0, 0)
    tilt = keys([(0, 0), (1.0, 0), (1.5, 1), (2.9, 1), (3.4, 0), (4, 0)], t)
    pose.bend("Neck", 1.5 * pant, -10 * tilt)
    pose.bend("Head", -3 - 2 * pant, -8 * tilt, 17 * tilt)
    pose.bend("Jaw", 5 * pant)
    for side, s in SIDES.items():
        pose.bend(side + "Ear", 0, 0, s * (-8 * tilt - 2 * pant))
    wag(pose, t, .5, 26)


SPEED, PERIOD, DUTY = 1.4, .46, .52


def walk(t, pose):
    """A trot beside its owner: paws that lie crosswise move together."""
    phase = t / PERIOD
    bob = cos(4 * pi * (phase - .02))
    pose.hips.z += -.016 - .009 * bob
    pose.bend("Hips", 1.2 * wave(phase, .5, .2), 2.5 * wave(phase, 1))
    pose.bend("Chest", -1.5 * wave(phase, .5, .2), -4 * wave(phase, 1))
    for side, s in SIDES.items():
        for front in (True, False):
            u = (phase + (0 if (s > 0) == front else .5)) % 1
            reach = SPEED * PERIOD * DUTY
            middle = -.120 if front else .155
            if u < DUTY:
                place, lift, pitch = lerp(-.5, .5, u / DUTY) * reach, 0, keys([(0, 0), (.6, 0), (1, 22)], u / DUTY)
            else:
                v = (u - DUTY) / (1 - DUTY)
                glide = v * v * (3 - 2 * v) + .45 * (v * v * (1 - v) - v * (1 - v) ** 2)
                place, lift = lerp(.5, -.5, glide) * reach, .055 * sin(pi * v ** .85)
                pitch = keys([(0, 22), (.35, 48), (.85, 0), (1, 0)], v)
            raised = .024 * sin(radians(pitch)) if u < DUTY else .024 * sin(radians(min(pitch, 22)))
            paw_to(pose, side, front, middle + place, lift + raised, pitch)
    pose.bend("Neck", 4 + 1.5 * bob, 2 * wave(phase, 1))
    pose.bend("Head", -5 - 1.5 * bob)
    pose.bend("Jaw", 3 + 3 * bob)
    for side, s in SIDES.items():
        pose.bend(side + "Ear", 0, 0, s * (-9 + 9 * cos(4 * pi * (phase - .12))))
    wag(pose, t, PERIOD, 16)


CLIPS = {"Idle": (idle, 4, 0), "Walk": (walk, PERIOD, SPEED)}
