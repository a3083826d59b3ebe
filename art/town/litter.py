"""What lies about in a yard that nobody has swept, the bins for it, and the corner of the man who lives there.

    blender -b -P art/town/litter.py                        writes assets/models/yard/*.glb
    blender -b -P art/town/litter.py -- preview DIR         also draws them
"""
import math
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.realpath(__file__)))
from facade import chance, quad  # noqa: E402
from kit import Shape, bake_occlusion, clear, empty, export, place  # noqa: E402
from models import write_models  # noqa: E402


def sheet(shape, x, y, z, wide, deep, turn, paint, wave=.02, seed=0):
    """Paper or cloth that lies crumpled on the ground, two by three pieces."""
    pick, part, ids = chance("sheet%d" % seed), Shape(), {}
    for i in range(4):
        for j in range(3):
            at = (wide * (i / 3 - .5), deep * (j / 2 - .5), pick.uniform(.004, wave))
            ids[i, j] = part.vertex(at, (pick.uniform(-.3, .3), pick.uniform(-.3, .3), 1))
    for i in range(3):
        for j in range(2):
            part.facing([ids[i, j], ids[i + 1, j], ids[i + 1, j + 1], ids[i, j + 1]], paint)
    shape.add(part, place((x, y, z), turn))


def cans():
    """Three cans, one trodden flat, and a cup."""
    shape = Shape()
    for x, y, turn, paint in ((-.22, .05, 20, "tomato"), (.12, -.16, 100, "sea")):
        shape.lathe([(0, -.06), (.028, -.06), (.033, -.05), (.033, .05), (.028, .06), (0, .06)], paint, 10,
                    place((x, y, .033), turn, 90), sharp=(1, 4))
    shape.lathe([(0, .012), (.035, .012), (.038, .02), (.035, .028), (0, .028)], "steel", 10, place((.26, .14, 0), 0, 6))
    shape.lathe([(0, 0), (.032, 0), (.045, .11), (.041, .11), (.03, .01)], "white", 10, place((.02, .2, .04), 150, 88), sharp=(1,))
    return shape


def papers():
    """Yesterday's news, and the box of somebody's supper."""
    shape = Shape()
    sheet(shape, -.2, .1, 0, .6, .42, 24, "white", .05, 1)
    sheet(shape, .05, .28, .004, .58, .4, -18, "sign", .06, 2)
    for k in range(4):
        shape.add(Shape().box((0, 0, 0), (.3 - .05 * (k % 2), .012, .002), "trim"), place((-.2, .02 + .055 * k, .052), 24))
    box = Shape().box((0, 0, .025), (.36, .36, .05), "cardboard", .004)
    lid = Shape().box((0, .18, .004), (.36, .36, .012), "cardboard", .003)
    quad(lid, -.12, .12, 0, 0, 0, "cardboard")
    box.add(lid, place((0, .18, .05), 0, 58))
    box.lathe([(.12, .052), (0, .054)], "tomato", 12)
    shape.add(box, place((.3, -.2, 0), -32))
    return shape


def bottles():
    """A crate on its side, and what was in it."""
    shape = Shape()
    crate = Shape()
    for x, wide in ((-.19, .02), (.19, .02)):
        crate.box((x, 0, .13), (wide, .3, .26), "door red", .004)
    for y in (-.14, .14):
        crate.box((0, y, .13), (.38, .02, .26), "door red", .004)
    crate.box((0, 0, .01), (.38, .3, .02), "door red")
    shape.add(crate, place((0, .12, .155), 12, 90))
    for x, y, turn, paint in ((-.32, -.2, 60, "moss"), (.08, -.3, 110, "moss"), (.34, -.12, 20, "sky")):
        shape.lathe([(0, 0), (.036, 0), (.038, .02), (.038, .15), (.015, .21), (.014, .27), (0, .27)], paint, 9,
                    place((x, y, .038), turn, 90), sharp=(1,))
    return shape


def carton():
    """A box that stood in the rain."""
    shape = Shape()
    body = Shape()
    for x, y, wide, deep in ((-.28, 0, .015, .4), (.28, 0, .015, .4), (0, -.2, .56, .015), (0, .2, .56, .015)):
        body.box((x, y, .17), (wide, deep, .34), "cardboard")
    body.box((0, 0, .01), (.56, .4, .015), "cardboard")
    for x, y, turn, lean in ((0, -.2, 0, 130), (0, .2, 180, 110), (-.28, 0, -90, 150), (.28, 0, 90, 95)):
        wide = .56 if x == 0 else .4
        body.add(Shape().box((0, 0, .09), (wide, .012, .18), "cardboard"), place((x, y, .34), turn, lean - 90))
    quad(body, -.12, .12, .1, .22, -.209, "wood")
    shape.add(body, place((0, 0, 0), 14))
    sheet(shape, .42, -.3, 0, .34, .28, 40, "cardboard", .05, 5)
    return shape


def old_sign():
    """A stake that nobody needs any more; its board hangs by two nails and comes off."""
    post = Shape().box((0, 0, .55), (.08, .08, 1.1), "wood dark", .008)
    post.box((0, .09, .05), (.24, .22, .1), "earth", .04)
    board = Shape().box((0, 0, 0), (.95, .03, .34), "wood pale", .006)
    board.text("CLOSED", .17, "door red", place((0, -.018, 0)), 1)
    for x in (-.04, .04):
        board.lathe([(0, .006), (.01, .004), (.012, 0)], "steel", 6, place((x, -.016, .12), 0, 90))
    return post, board


def bin_parts():
    """A container for bags, its lid hinged at the back."""
    body = Shape()
    rim, floor = [(-.62, -.42), (.62, -.42), (.62, .42), (-.62, .42)], [(-.5, -.34), (.5, -.34), (.5, .36), (-.5, .36)]
    for k in range(4):
        j = (k + 1) % 4
        body.polygon([(*floor[k], .16), (*floor[j], .16), (*rim[j], 1.08), (*rim[k], 1.08)], "green")
        inner = [(p[0] * .95, p[1] * .95) for p in (rim[k], rim[j], floor[j], floor[k])]
        body.polygon([(*inner[0], 1.08), (*inner[1], 1.08), (*inner[2], .2), (*inner[3], .2)], "trim")
    body.polygon([(*p, .2) for p in floor], "trim", (0, 0, 1))
    for x, y, wide, deep in ((0, -.43, 1.3, .07), (0, .43, 1.3, .07), (-.63, 0, .07, .8), (.63, 0, .07, .8)):
        body.box((x, y, 1.06), (wide, deep, .08), "green", .012)
    for x in (-.42, .42):
        for y in (-.26, .28):
            body.lathe([(0, -.03), (.07, -.03), (.08, 0), (.07, .03), (0, .03)], "tyre", 10, place((x, y, .08), 90, 90), sharp=(1, 3))
        body.box((x, .01, .15), (.06, .6, .05), "iron")
    body.box((0, -.385, .62), (.5, .02, .3), "sign", .006)
    body.text("TRASH", .12, "green", place((0, -.40, .62)), 1)
    lid = Shape().box((0, -.44, .03), (1.34, .92, .06), "moss", .02)
    lid.box((0, -.9, .03), (.4, .05, .05), "iron", .01)
    for x in (-.4, 0, .4):
        lid.box((x, -.44, .065), (.06, .8, .02), "moss", .008)
    return body, lid


def camp():
    """A bed of pallets under a sheet, a crate for a table, and a drum to warm one's hands at."""
    shape = Shape()
    for x in (-.75, 0, .75):
        shape.box((x, .1, .05), (.1, .95, .1), "wood dark")
    for k in range(6):
        shape.box((0, -.3 + .16 * k, .115), (1.9, .12, .03), "wood", .004)
    shape.box((0, .1, .21), (1.86, .82, .16), "powder", .05)
    shape.box((.28, .08, .30), (1.3, .86, .07), "plum cloth", .03)
    shape.box((-.36, .08, .335), (.12, .86, .03), "cream cloth", .012)
    shape.box((-.72, .1, .33), (.36, .6, .12), "cream cloth", .05)
    for x in (-1.15, 1.15):                           # the sheet over it, on two poles
        shape.tube([(x, .85, 0), (x, .85, 1.75)], .03, "wood dark", 6)
    wide = 1.2
    for (y0, z0), (y1, z1) in (((.85, 1.72), (.1, 1.62)), ((.1, 1.62), (-.35, 1.44))):
        shape.polygon([(-wide, y0, z0), (-wide, y1, z1), (wide, y1, z1), (wide, y0, z0)], "sea cloth", (0, 0, 1))
        shape.polygon([(-wide, y0, z0 - .01), (wide, y0, z0 - .01), (wide, y1, z1 - .01), (-wide, y1, z1 - .01)], "sea cloth", (0, 0, -1))
    shape.polygon([(-wide, .86, 1.72), (wide, .86, 1.72), (wide, 1.1, .1), (-wide, 1.1, .1)], "sea cloth", (0, 1, 0))
    shape.polygon([(-wide, .85, 1.72), (wide, .85, 1.72), (wide, 1.09, .1), (-wide, 1.09, .1)], "sea cloth", (0, -1, 0))
    for x in (-wide + .04, wide - .04):
        shape.tube([(x, -.33, 1.45), (x, -.95, 0)], .012, "hay", 4)
    shape.box((-1.5, -.2, .2), (.42, .36, .4), "wood pale", .01)
    shape.lathe([(0, 0), (.05, 0), (.055, .09), (.048, .09), (.04, .01)], "tomato", 10, place((-1.56, -.22, .4)), sharp=(1,))
    shape.box((-1.42, -.14, .425), (.16, .22, .05), "navy cloth", .01, turn=20)
    drum = Shape()
    drum.lathe([(0, .02), (.28, .02), (.29, .05), (.27, .3), (.29, .32), (.27, .34), (.29, .62), (.27, .62), (.25, .4), (0, .4)], "rust", 14,
               sharp=(1, 2, 6, 7))
    for k in range(5):
        a = 2.5 * k
        drum.limb((.13 * math.cos(a), .13 * math.sin(a), .4), (-.1 * math.cos(a), -.1 * math.sin(a), .66), .035, .03, "wood dark", 5)
    drum.lathe([(.2, .42), (0, .46)], "neon brass", 10)
    shape.add(drum, place((1.55, -1.0, 0)))
    for x, y, turn in ((1.5, .3, 20), (1.62, -.05, -12)):
        shape.add(suitcase(), place((x, y, 0), turn))
    return shape


def suitcase():
    shape = Shape().box((0, 0, .19), (.2, .5, .36), "leather", .03)
    for y in (-.15, .15):
        shape.box((0, y, .19), (.21, .04, .37), "door brass", .004)
    shape.tube([(0, -.07, .37), (0, -.06, .42), (0, .06, .42), (0, .07, .37)], .012, "trim", 5)
    return shape


def write_parted(name, body, part, title, at, places=()):
    """A thing with one part that moves by itself."""
    clear()
    root = body.object(name)
    moving = part.object(title, root, at)
    bake_occlusion([root, moving], .8, lift=.004, inset=.04, bounce=.5)
    for place_name, point in places:
        empty(place_name, root, point)
    export("yard/%s.glb" % name, [root])


if __name__ == "__main__":
    write_parted("trash_bin", *bin_parts(), "Lid", (0, .43, 1.09), [("DropPoint", (0, 0, 1.0))])
    write_parted("old_sign", *old_sign(), "Board", (0, -.056, .86))
    write_models("yard", [(part.__name__, [part()]) for part in (cans, papers, bottles, carton)] + [("camp", [camp()])], reach=.6)
