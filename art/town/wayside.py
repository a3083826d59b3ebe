"""What a driver meets at the wayside: gates that measure his speed, signs, fallen rocks, and a deer.

    blender -b -P art/town/wayside.py                     writes assets/models/wayside/*.glb
    blender -b -P art/town/wayside.py -- preview DIR      also draws them
"""
import math
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.realpath(__file__)))
from facade import disc, quad  # noqa: E402
from kit import Shape, place  # noqa: E402
from models import write_models  # noqa: E402


def speed_arch(detail):
    """Over both lanes; the game writes the speed to beat on its plate."""
    shape, wide, high = Shape(), 10.6, 5.0
    for side in (-1, 1):
        shape.limb((side * wide / 2, 0, 0), (side * wide / 2, 0, high + .5), .15, .12, "crane yellow", 6 if detail else 12, False)
        shape.box((side * wide / 2, 0, .35), (.5, .5, .7), "door navy", 0 if detail else .05)
    shape.box((0, 0, high + .3), (wide, .3, .5), "crane yellow", 0 if detail else .05)
    shape.box((0, 0, high + .45), (4.4, .42, 1.6), "door navy", 0 if detail else .08)
    for turn in (0, 180):
        face = Shape()
        for k in range(12):                               # chequers on both sides of the plate
            x = (2.5 + .22 * k) * (1, -1)[k % 2]
            quad(face, x - .11, x + .11, high + .1 + .2 * (k // 2 % 2), high + .3 + .2 * (k // 2 % 2), -.16, "door navy")
        shape.add(face, place((0, 0, 0), turn))
    return shape


def stop_sign(detail):
    shape = Shape()
    shape.limb((0, .03, 0), (0, .03, 2.5), .035, .035, "iron", 5 if detail else 8, False)
    for radius, y, paint in ((.42, 0, "white"), (.38, -.012, "door red")):
        corners = [(radius * math.cos(math.radians(22.5 + 45 * k)), y, 2.35 + radius * math.sin(math.radians(22.5 + 45 * k))) for k in range(8)]
        shape.polygon(corners, paint, (0, -1, 0))
        shape.polygon([(x, .015, z) for x, _, z in reversed(corners)], "pewter cloth", (0, 1, 0))
    if not detail:
        shape.text("STOP", .26, "white", place((0, -.02, 2.26)), 1)
    return shape


def limit_sign(detail):
    """Where one had better not drive faster than 40."""
    shape, corners = Shape(), 12 if detail else 24
    shape.limb((0, .03, 0), (0, .03, 2.5), .035, .035, "iron", 5 if detail else 8, False)
    for radius, y, paint in ((.42, 0, "door red"), (.32, -.012, "white")):
        rim = [(radius * math.cos(math.tau * k / corners), y, 2.35 + radius * math.sin(math.tau * k / corners)) for k in range(corners)]
        shape.polygon(rim, paint, (0, -1, 0))
        shape.polygon([(x, .015, z) for x, _, z in reversed(rim)], "pewter cloth", (0, 1, 0))
    shape.text("40", .34, "ink", place((0, -.02, 2.23)), 1)
    return shape


def reflector():
    """A white post with an eye for each direction: at night they draw the road's edge."""
    shape = Shape()
    shape.box((0, 0, .45), (.12, .10, .9), "white", taper=(.9, .7), skip="d")
    for turn in (0, 180):
        side = Shape()
        side.polygon([(-.064, -.046, .58), (.064, -.046, .52), (.064, -.042, .80), (-.064, -.042, .86)], "trim", (0, -1, 0))
        side.polygon([(-.042, -.052, .61), (.042, -.052, .61), (.042, -.050, .77), (-.042, -.050, .77)], "lamp lit", (0, -1, 0))
        shape.add(side, place(turn=turn))
    return shape


def level_crossing(detail):
    """The old harbour line: it ends at both sides of the road, but nobody has told the sign. The road runs along y."""
    shape, long = Shape(), 15.0
    for y in (-.72, .72):
        shape.box((0, y, .035), (long, .09, .09), "steel", 0 if detail else .01)
    for k in range(9):                                # planks between the rails, where cars go
        shape.box((-3.6 + .9 * k, 0, .02), (.84, 1.22, .06), "wood dark" if k % 2 else "bark", 0 if detail else .01)
    for side in (-1, 1):
        for k in range(4):
            shape.box((side * (4.7 + .72 * k), 0, .01), (.24, 2.3, .08), "bark", 0)
        shape.box((side * 7.5, 0, .6), (.3, 2.1, .34), "door red", 0 if detail else .04)     # buffers
        for y in (-.75, .75):
            shape.box((side * 7.5, y, .3), (.2, .2, .6), "iron", 0)
        post = Shape()                                # a cross for those who come
        post.limb((0, 0, 0), (0, 0, 2.9), .045, .045, "white", 5 if detail else 8, False)
        for lean in (-32, 32):
            a = math.radians(lean)
            post.limb((-.62 * math.cos(a), -.06, 2.6 - .62 * math.sin(a)), (.62 * math.cos(a), -.06, 2.6 + .62 * math.sin(a)), .07, .07, "door red", 4)
        shape.add(post, place((side * -4.4, side * -2.3, 0), 0 if side > 0 else 180))
    return shape


def police_post(detail):
    """A little stand with a blue lamp; whoever is on duty stands beside it."""
    shape = Shape()
    shape.box((0, 0, .55), (.9, .5, 1.1), "navy", 0 if detail else .04)
    shape.box((0, -.26, .72), (.74, .03, .26), "white", 0)
    shape.box((0, 0, 1.13), (1.0, .6, .06), "trim", 0 if detail else .02)
    shape.limb((.32, .1, 1.1), (.32, .1, 1.9), .02, .02, "iron", 6, False)
    shape.ball((.32, .1, 1.96), (.09, .09, .08), "neon sea", 1)
    if not detail:
        shape.text("POLICE", .17, "navy", place((0, -.28, .66)), 1)
    return shape


def fallen_rock(detail):
    shape = Shape()
    shape.ball((0, 0, .28), (.52, .44, .40), "stone", 1, .3, 4)
    shape.ball((.42, -.18, .12), (.2, .18, .15), "pewter cloth", 1, .3, 7)
    return shape


def deer(detail):
    """A young buck, a little surprised."""
    shape, fine = Shape(), 6 if detail else 10
    coat, pale, dark = "umber cloth", "cream cloth", "bark"
    shape.ball((0, .1, .98), (.24, .52, .27), coat, 1 if detail else 2)
    shape.ball((0, -.28, 1.02), (.21, .26, .25), coat, 1 if detail else 2)
    shape.ball((0, .12, .84), (.18, .40, .15), pale, 1)
    for x in (-.13, .13):
        for y, lean in ((-.34, -.05), (.42, .06)):
            shape.limb((x, y, .95), (x * .95, y + lean, .48), .075, .042, coat, fine, False)
            shape.limb((x * .95, y + lean, .48), (x * .95, y, .06), .040, .028, coat, fine, False)
            shape.limb((x * .95, y, .07), (x * .95, y - .02, 0), .034, .040, dark, fine)
    shape.limb((0, -.42, 1.08), (0, -.62, 1.52), .13, .085, coat, fine, False)
    shape.ball((0, -.70, 1.60), (.098, .17, .11), coat, 1 if detail else 2)
    shape.limb((0, -.78, 1.58), (0, -.92, 1.53), .062, .045, pale, fine)
    shape.ball((0, -.94, 1.545), (.03, .022, .024), dark, 1)
    for side in (-1, 1):
        shape.ball((side * .085, -.76, 1.635), (.018, .022, .026), "ink", 1)
        shape.limb((side * .07, -.62, 1.66), (side * .21, -.58, 1.78), .045, .012, coat, fine)
        shape.limb((side * .045, -.64, 1.68), (side * .10, -.58, 1.92), .016, .011, dark, 5, False)
        shape.limb((side * .08, -.60, 1.80), (side * .17, -.66, 1.92), .012, .007, dark, 5)
    shape.ball((0, .62, 1.08), (.05, .06, .09), "white", 1)
    return shape


def main():
    write_models("wayside", [("speed_arch", [speed_arch(0), speed_arch(1)]), ("stop_sign", [stop_sign(0), stop_sign(1)]),
                             ("limit_sign", [limit_sign(0), limit_sign(1)]),
                             ("fallen_rock", [fallen_rock(0)]), ("level_crossing", [level_crossing(0), level_crossing(1)]),
                             ("police_post", [police_post(0), police_post(1)]), ("deer", [deer(0), deer(1)]),
                             ("reflector", [reflector()])], reach=1.0)


if __name__ == "__main__":
    main()
