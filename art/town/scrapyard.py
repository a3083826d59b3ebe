"""The Scrapyard: a canyon of stacked cars, a red press, a yellow crane with somebody's hatchback on its magnet.

    blender -b -P art/town/scrapyard.py                     writes assets/models/scrap/*.glb
    blender -b -P art/town/scrapyard.py -- preview DIR      also draws them

Wrecks are the game's own cars: their coarse meshes, dented, faded and without glass.
"""
import math
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.realpath(__file__)))
import bpy  # noqa: E402
import numpy  # noqa: E402
from facade import chance, disc, quad  # noqa: E402
from kit import MODELS, Shape, Vector, clear, lerp, noise, palette, place  # noqa: E402
from models import write_models  # noqa: E402
from plots import Plot, scatter  # noqa: E402

SLOTS = [("1", -286, 90, 178), ("2", -286, 90, 186), ("3", -286, 90, 194), ("4", -286, 90, 202), ("5", -275, 180, 222),
         ("6", -266, 180, 222), ("7", -257, 180, 222), ("?", -244, 180, 221)]
FADED = ("rose", "mint", "powder", "ochre", "pewter cloth", "sea cloth", "apricot cloth", "plum cloth", "cream cloth")
CELLS = {place_: name for name, place_ in palette.PLACE.items()}
# Which of the game's cars end here, by kind.
CARS = {"estate": 0, "hatchback": 2, "saloon": 3, "van": 4, "off-roader": 8, "pick-up": 9, "coupe": 14, "sports": 42}
MESHES = {}
numpy.bool = bool                                     # Blender 3.4's importer asks for a name that numpy dropped


def read(kind, level):
    """The faces of a car's body: corners, normals and paint; car paint stays "CarPaint". The finest has real panes."""
    if (kind, level) not in MESHES:
        clear()
        bpy.ops.import_scene.gltf(filepath=os.path.join(MODELS, "cars", "car%d.glb" % CARS[kind]))
        faces = []
        for body in (bpy.data.objects[name] for name in (["Body_LOD%d" % level] if level else ["Body", "Glass"])):
            mesh = body.data
            uv, painted = mesh.uv_layers[0].data, mesh.color_attributes[0].data
            mesh.calc_normals_split()
            for p in mesh.polygons:
                column, row = (int(c * palette.CELLS) for c in (uv[p.loop_start].uv[0], 1 - uv[p.loop_start].uv[1]))
                paint = "CarPaint" if painted[p.loop_start].color[3] < .5 else CELLS.get((column, row % 16), "trim")
                faces.append(([(body.matrix_world @ mesh.vertices[mesh.loops[i].vertex_index].co,
                                body.matrix_world.to_3x3() @ mesh.loops[i].normal)
                               for i in p.loop_indices], "window" if body.name == "Glass" else paint.replace(" lit", "")))
        MESHES[kind, level] = faces
    return MESHES[kind, level]


def cut(corners, high):
    """What of a face lies below and above a line across the car; high says for a point how far above that line it is."""
    below, above = [], []
    for (p, n), (q, m) in zip(corners, corners[1:] + corners[:1]):
        a, b = high(p), high(q)
        (below if a < 0 else above).append((p, n))
        if (a < 0) != (b < 0):
            t = a / (a - b)
            for side in (below, above):
                side.append((p.lerp(q, t), n.lerp(m, t)))
    return below, above


def wreck(kind, paint, seed, press=1.0, level=2, wheels=False):
    """Press is how much of its height a car kept. Wheels are the first thing that is sold, and rust begins at the sills.
    One or the other panel comes from another car, and one or the other pane is still whole."""
    shape, shift, pick = Shape(), Vector((seed * 3.7, seed * 1.3, 0)), chance("wreck%d" % seed)
    bonnet, whole = pick.choice((paint, paint, "rust", "slate cloth")), pick.random() < .7

    def add(corners, colour):
        if len(corners) > 2:
            ids = []
            for p, n in corners:
                dent = noise.noise_vector(p * 1.1 + shift) * (.05 + .16 * (1 - press))
                ids.append(shape.vertex((p.x + dent.x, p.y + dent.y, p.z * press + dent.z * (p.z > .3)), n))
            shape.face(ids, colour)
    for corners, colour in read(kind, level):
        if colour == "plate" or (colour in ("tyre", "rim", "steel") and not wheels):
            continue
        if colour == "CarPaint":
            middle = sum((p for p, _ in corners), Vector()) / len(corners)
            eaten, sound = cut(corners, lambda p: p.z - .40 - .42 * noise.noise(p * 1.4 + shift))
            add(eaten, "rust")
            add(sound, bonnet if middle.y < -.7 and sum(n.z for _, n in corners) > .8 * len(corners) else paint)
        else:
            add(corners, "under" if colour in ("lens", "headlamp") or (colour in ("window", "car pane") and not whole) else colour)
    return shape


def block(car, paint):
    """The same wreck from afar: a body, and a cabin with panes that is narrower towards its roof."""
    low, high = (Vector([f(p[k] for p in car.points) for k in range(3)]) for f in (min, max))
    middle, size, shape = (low + high) / 2, high - low, Shape()
    at = Vector((middle.x, middle.y + size.y * .04, 0))
    shape.box((middle.x, middle.y, low.z + size.z * .34), (size.x * .96, size.y, size.z * .48), paint, size.z * .10, skip="d")
    shape.box((at.x, at.y, low.z + size.z * .79), (size.x * .88, size.y * .52, size.z * .42), paint, taper=(.82, .70), skip="d")
    for turn, wide, deep in ((0, size.x, size.y * .52), (90, size.y * .52, size.x * .88), (180, size.x, size.y * .52), (-90, size.y * .52, size.x * .88)):
        pane, foot, top = Shape(), low.z + size.z * .62, low.z + size.z * .92
        lean = .15 if turn % 180 == 0 else .09           # how much of its depth the cabin loses up there
        pane.polygon([(-wide * .36, -deep / 2 + deep * lean * .14 - .02, foot), (wide * .36, -deep / 2 + deep * lean * .14 - .02, foot),
                      (wide * .29, -deep / 2 + deep * lean * .86 - .02, top), (-wide * .29, -deep / 2 + deep * lean * .86 - .02, top)], "car pane", (0, -1, .2))
        shape.add(pane, place((at.x, at.y, 0), turn))
    return shape


def stack(*cars, seed=0):
    """Cars on top of each other, the lowest pressed the most; near, and from afar."""
    shape, far, pick, z = Shape(), Shape(), chance("stack%d" % seed), 0.0
    for k, (kind, paint) in enumerate(cars):
        car = wreck(kind, paint, seed + k, lerp(.50, .78, k / (len(cars) - 1)))
        low, high = (f(p.z for p in car.points) for f in (min, max))
        at = place((pick.uniform(-.12, .12), pick.uniform(-.2, .2), z - low), pick.uniform(-7, 7))
        shape.add(car, at)
        far.add(block(car, paint), at)
        z += (high - low) * .84
    return [shape, shape, far]                        # one sees for long that these are cars


def wall_of_faces():
    """Four wide, three high, all looking at the lane: nobody passes without feeling watched."""
    shape, far, pick = Shape(), Shape(), chance("faces")
    kinds = ("saloon", "hatchback", "estate", "coupe", "van", "sports", "pick-up", "off-roader")
    for column in range(4):
        z = 0.0
        for row in range(3 if column != 2 else 4):
            kind = kinds[(column * 3 + row * 5) % 8]
            paint = FADED[(column * 4 + row * 7) % 9]
            car = wreck(kind, paint, column * 5 + row, (.66, .72, .85, .9)[row])
            low, high = (f(p.z for p in car.points) for f in (min, max))
            at = place((2.02 * (column - 1.5) + pick.uniform(-.06, .06), pick.uniform(-.25, .25), z - low), pick.uniform(-4, 4))
            shape.add(car, at)
            far.add(block(car, paint), at)
            z += (high - low) * .86
    return [shape, shape, far]


def bale(paint, seed, detail=0):
    """What comes out of the press: a cube of car, 1.2 m, its sheets folded flat upon each other."""
    shape, pick, columns = Shape(), chance("cube%d" % seed), (4, 1)[detail]
    sheets = [0]
    while sheets[-1] < 1:
        sheets.append(sheets[-1] + pick.uniform(.07, .17))
    sheets = [k / sheets[-1] for k in sheets]
    paints = [pick.choice((paint, paint, paint, paint, "rust", "steel")) for _ in sheets]
    for turn in (0, 90, 180, 270):
        side = Shape()
        edge = {(i, j): Vector((1.2 * (i / columns - .5), -.6 + .05 * (j % 2) + (pick.uniform(0, .08) if 0 < i < columns else 0), 1.2 * high))
                for i in range(columns + 1) for j, high in enumerate(sheets)}
        for j in range(len(sheets) - 1):
            for i in range(columns):
                side.polygon([edge[i, j], edge[i + 1, j], edge[i + 1, j + 1], edge[i, j + 1]],
                             paints[j] if pick.random() < .85 else "trim")
        shape.add(side, place((0, 0, 0), turn))
    shape.polygon([(-.56, -.56, 1.2), (.56, -.56, 1.2), (.56, .56, 1.2), (-.56, .56, 1.2)], paint)
    return shape


def cubes(detail):
    shape, k = Shape(), 0
    for row, count in ((0, 4), (1, 3), (2, 1)):
        for i in range(count):
            shape.add(bale(FADED[(k * 2) % 9], k, detail), place((1.27 * (i - count / 2 + .5) + .1 * row, 0, 1.21 * row),
                                                         4 * (-1) ** k))
            k += 1
    return shape


def press(detail):
    """Everybody here calls it the Hugger."""
    shape, soft = Shape(), 0 if detail else .04
    shape.box((0, 0, .35), (7.4, 3.4, .7), "concrete", soft, skip="d")
    shape.box((0, 0, .95), (6.2, 2.9, .5), "trim", soft)
    for x in (-3.2, 3.2):
        for y in (-1.35, 1.35):
            shape.box((x, y, 3.0), (.55, .45, 5.0), "door red", soft, skip="d")
    shape.box((0, 0, 5.5), (7.2, 3.3, 1.1), "door red", soft * 2)
    shape.box((0, 0, 3.25), (5.6, 2.6, .45), "steel", soft)
    for x in (-1.7, 0, 1.7):
        shape.lathe([(.24, 3.45), (.24, 5.0)], "chrome", 10, place((x, 0, 0)))
        shape.lathe([(.36, 4.3), (.36, 5.0)], "trim", 10, place((x, 0, 0)))
    for turn in (0, 180):
        side = Shape()
        side.text("THE HUGGER", .80, "petal yellow", place((0, -1.67, 5.5)), 2 - detail)
        for k in range(12):                           # mind your fingers
            quad(side, -2.8 + .47 * k, -2.57 + .47 * k, 3.05, 3.45, -1.32, "crane yellow")
        shape.add(side, place((0, 0, 0), turn))
    shape.add(wreck("hatchback", "mint", 5, .74), place((0, 0, 1.15), 90))
    shape.box((4.2, -.9, .9), (.9, .9, 1.8), "door red", soft)
    shape.ball((4.2, -.9, 1.95), .14, "indicator lit", 1)
    return shape


def magnet_crane(detail):
    """Yellow, on tracks, 15 m high; its magnet holds a car over the cubes. Looks towards -y."""
    shape, soft = Shape(), 0 if detail else .05
    for x in (-1.45, 1.45):
        shape.box((x, 0, .48), (.75, 4.6, .96), "trim", .22)
        for k in range(5 if not detail else 0):
            shape.lathe([(.26, 0), (.26, .06), (0, .08)], "steel", 9,
                        place((x + (.38 if x > 0 else -.38), -1.6 + .8 * k, .46), 90 if x > 0 else -90, 90))
    shape.lathe([(1.1, .9), (1.1, 1.25)], "iron", 12)
    shape.box((0, .6, 2.15), (3.0, 4.4, 1.8), "crane yellow", soft * 2)
    shape.box((0, 2.95, 2.0), (3.0, .9, 1.5), "trim", soft)
    shape.box((-.85, -1.7, 2.5), (1.25, 1.5, 2.1), "crane yellow", soft * 2)
    for turn, at in ((0, (-.85, -1.7, 0)), (90, (-.85, -1.7, 0)), (-90, (-.85, -1.7, 0))):
        side = Shape()
        quad(side, -.45, .45, 2.3, 3.35, -.77 if not turn else -.65, "window lit")
        shape.add(side, place(at, turn))
    for way in (90, -90):
        side = Shape().text("OLGA", 1.0, "trim", place((.9 if way > 0 else -.9, -1.52, 2.2)), 1)
        shape.add(side, place((0, 0, 0), way))
    foot, tip = Vector((.45, -1.2, 2.6)), Vector((.45, -9.6, 14.2))
    for x in (-.42, .42):
        for z in (0, .75):
            shape.tube([foot + Vector((x, 0, z)), tip + Vector((x * .4, 0, z * .3))], .085, "crane yellow", 4)
    steps = 10 if not detail else 4
    for k in range(steps):
        p, q = foot.lerp(tip, k / steps), foot.lerp(tip, (k + 1) / steps)
        a, b = lerp(1, .4, k / steps), lerp(1, .4, (k + 1) / steps)
        for x in (-.42, .42):
            shape.tube([p + Vector((x * a, 0, 0)), q + Vector((x * b, 0, .75 * lerp(1, .3, (k + 1) / steps)))], .04,
                       "crane yellow", 3)
        shape.tube([p + Vector((-.42 * a, 0, .7 * a)), q + Vector((.42 * b, 0, .7 * b))], .04, "crane yellow", 3)
    rope = .09 if detail else .05                     # thinner ones break into dashes
    shape.tube([(.45, 2.6, 3.4), tip], rope, "trim", 4)
    drop = tip + Vector((0, 0, -6.4))
    shape.tube([tip, drop], rope, "trim", 4)
    shape.lathe([(.1, .45), (.3, .38), (.95, .30), (1.0, .05), (.9, 0), (0, 0)], "iron", 14, place(drop + Vector((0, 0, -.4))))
    shape.lathe([(1.01, .10), (1.01, .24)], "crane yellow", 14, place(drop + Vector((0, 0, -.4))))
    shape.add(wreck("hatchback", "powder", 9, 1.0, 1, True), place(drop + Vector((0, 0, -1.88)), 64, 7))
    return shape


def tyres(detail):
    """Piles that have been here longer than the owner, and one that rolled away."""
    shape, pick = Shape(), chance("tyres")
    ring = [(.19, .17), (.30, .19), (.33, .10), (.30, .01), (.19, .03)]
    for k, (x, y, count) in enumerate(((0, 0, 7), (.72, .1, 5), (-.70, -.05, 6), (.35, -.64, 4), (-.36, -.66, 3), (.30, .68, 6),
                                       (-.42, .62, 4))):
        for j in range(count):
            at = place((x + pick.uniform(-.05, .05), y + pick.uniform(-.05, .05), .19 * j))
            shape.lathe(ring, ("rubber", "tyre")[(k + j) % 2], 10 if not detail else 6, at)
    shape.lathe(ring, "rubber", 10, place((1.5, -.55, .33), 35, 82))
    return shape


def sheet_fence(detail):
    """4 m of corrugated iron, no two sheets alike; hubcaps where there were holes."""
    shape, pick, x = Shape(), chance("fence"), -2.0
    for k, paint in enumerate(("rust", "mint", "powder", "ochre", "rust")):
        wide, high = .8, pick.uniform(2.1, 2.5)
        count = 6 if not detail else 1
        for i in range(count):
            a, b = x + wide * i / count, x + wide * (i + 1) / count
            y0, y1 = ((0, .05), (.05, 0))[i % 2] if not detail else (0, 0)
            for n in (-1, 1):
                shape.polygon([(a, y0, 0), (b, y1, 0), (b, y1, high), (a, y0, high)], paint,
                              (y1 - y0, n * (b - a), 0) if n < 0 else (y0 - y1, b - a, 0))
        if k in (1, 3) and not detail:
            for n in (0, 180):
                disc(part := Shape(), (x + .4) * (1 if not n else -1), 1.45, .46, .46, "chrome", -.06 if not n else -.07, 10)
                disc(part, (x + .4) * (1 if not n else -1), 1.45, .16, .16, "door red", -.075 if not n else -.085, 8)
                shape.add(part, place((0, 0, 0), n))
        x += wide
    for px in (-1.95, 1.95):
        shape.box((px, .10, 1.3), (.12, .12, 2.6), "wood dark", skip="d")
    return shape


def gate(detail):
    """Two piles of cars carry the sign; 7.5 m between them."""
    shape = Shape()
    for x, cars in ((-5.0, (("saloon", "sea cloth"), ("estate", "ochre"), ("hatchback", "rose"), ("coupe", "powder"))),
                    (5.0, (("van", "cream cloth"), ("saloon", "apricot cloth"), ("estate", "mint"),
                           ("hatchback", "pewter cloth")))):
        shape.add(stack(*cars, seed=int(x) + 20)[2 * detail], place((x, 0, 0)))
    for x in (-3.9, 3.9):
        shape.box((x, -.2, 2.9), (.16, .16, 5.8), "iron", skip="d")
    shape.box((0, -.2, 5.5), (9.6, .14, .18), "iron")
    shape.box((0, -.2, 4.55), (8.0, .10, .12), "iron")
    paints = ("petal yellow", "door sky", "sign lit", "tomato cloth", "apricot cloth", "sign lit", "door sea", "petal yellow",
              "tomato cloth")
    for turn, y in ((0, -.30), (180, .10)):
        for k, letter in enumerate("SCRAPYARD"):      # letters from nine different shops
            side = Shape().text(letter, 1.22 + .12 * (k % 3 == 0), paints[k], place((0, 0, 0)), 2 - detail)
            x = .86 * (k - 4)
            shape.add(side, place((x if not turn else -x, y, 5.02 + .05 * (-1) ** k), turn))
    for k in range(10):
        shape.ball((-4.2 + 8.4 * k / 9, -.2, 5.70), .07, "bulb lit", 0)
    return shape


def under_roof(y):
    """How high the hut's walls are, so far back."""
    return 3.4 + .142 * (y + 1.8)


def hut_end(side, deep, detail):
    """A side wall of sheets, with all the hubcaps that nobody has asked for."""
    shape, pick = Shape(), chance("hubcaps%d" % side)
    for k in range(8):
        x0 = deep * (k / 8 - .5)
        x1 = x0 + deep / 8
        top0, top1 = (under_roof(deep / 2 + side * x) for x in (x0, x1))
        shape.polygon([(x0, 0, 0), (x1, 0, 0), (x1, 0, top1), (x0, 0, top0)],
                      ("rust", "ochre", "powder", "ochre", "mint", "rust", "ochre", "rose")[k], (0, -1, 0))
    for x in (-3.9, 3.9):
        quad(shape, x - .9, x + .9, 1.0, 2.5, -.03, "white")
        quad(shape, x - .8, x + .8, 1.1, 2.4, -.05, "shop lit")
    for row in range(4 if not detail else 0):
        for k in range(7 - row % 2):
            size = pick.uniform(.30, .44)
            disc(shape, .62 * (k - 3 + row % 2 / 2), .9 + .55 * row, size, size, pick.choice(("chrome", "chrome", "steel")), -.04, 10)
    return shape


def hut(detail):
    """The owner's house: 18 by 12 m of what was left over, with a sofa from a limousine in front."""
    shape, wide, deep, high = Shape(), 18.0, 12.0, 3.6
    for side in (-1, 1):
        shape.add(hut_end(side, deep, detail), place((side * wide / 2, deep / 2, 0), side * 90))
    shape.polygon([(-wide / 2, deep, 0), (wide / 2, deep, 0), (wide / 2, deep, under_roof(deep)), (-wide / 2, deep, under_roof(deep))],
                  "ochre", (0, 1, 0))
    for k in range(12):                               # sheets side by side
        x0 = -wide / 2 + 1.5 * k
        quad(shape, x0, x0 + 1.5, 0, high, 0, ("ochre", "rust", "mint", "ochre", "powder", "rose")[k % 6])
    out = Vector((0, -2.0, deep)).normalized()
    roof = [Vector(p) for p in ((-wide / 2 - .4, -1.8, high - .1), (wide / 2 + .4, -1.8, high - .1),
                                (wide / 2 + .4, deep + .3, high + 1.9), (-wide / 2 - .4, deep + .3, high + 1.9))]
    shape.polygon(roof, "rust", out)
    shape.polygon([p - Vector((0, 0, .1)) for p in roof], "wood", -out)
    shape.box((0, -1.8, high - .12), (wide + .8, .08, .22), "white")
    for x in (-8.6, -3, 3, 8.6):
        shape.tube([(x, -1.6, 0), (x, -1.6, high - .2)], .08, "wood dark", 5)
    shape.box((0, -.8, .06), (wide, 1.9, .12), "wood", skip="d")
    for x0, x1, z0, z1, paint in ((-7.4, -4.6, 1.0, 2.5, "shop lit"), (1.2, 4.0, 1.0, 2.5, "shop lit"),
                                  (-2.2, -1.1, .1, 2.3, "door red"), (5.4, 8.2, .1, 3.0, "steel")):
        quad(shape, x0 - .1, x1 + .1, z0 - .1, z1 + .1, -.03, "white")
        quad(shape, x0, x1, z0, z1, -.05, paint)
    shape.text("PARTS  TYRES  TEA", .62, "sign lit", place((0, -.06, 3.05)), 2 - detail)
    for x in (-.9, .9):                               # the sofa
        shape.box((x - 5.4, -1.0, .42), (.88, .8, .34), "tomato cloth", .08)
        shape.box((x - 5.4, -.62, .82), (.88, .26, .66), "tomato cloth", .10)
    shape.tube([(6.0, 8, 4), (6.0, 8, 7.0)], .22, "steel", 8)
    shape.lathe([(.4, 0), (.1, .35), (0, .4)], "steel", 8, place((6.0, 8, 7.1)))
    for k in range(5):                                # rims up the wall
        disc(shape, -8.5, .8 + .5 * k, .42, .42, "chrome", -.03, 10)
    return shape


def tow_truck(detail):
    """Stands in for the real one in pictures of this place."""
    shape = Shape()
    for corners, colour in read("pick-up", 1):
        shape.face([shape.vertex(p, n) for p, n in corners], "crane yellow" if colour == "CarPaint" else colour)
    shape.tube([(-.35, 1.0, .95), (0, 2.3, 2.1)], .07, "trim", 5)
    shape.tube([(.35, 1.0, .95), (0, 2.3, 2.1)], .07, "trim", 5)
    shape.tube([(0, 2.3, 2.1), (0, 2.3, 1.1)], .02, "steel", 3)
    shape.box((0, -.3, 1.82), (1.0, .2, .12), "indicator lit", .03)
    return shape


def ground():
    plot = Plot(-252, 204)
    plot.flat([(-296, 167), (-211, 167), (-211, 233), (-296, 233)], "Dirt", 1)
    plot.flat([(-200, 185.5), (-214, 186), (-232, 187), (-246, 185), (-262, 184), (-274, 180), (-281, 176), (-282, 205),
               (-275, 213), (-268, 217.6),
               (-238, 217.4), (-238, 213), (-262, 212.6), (-272, 205), (-274, 194), (-262, 191.5), (-246, 193), (-232, 196),
               (-214, 196), (-200, 196.5)], "Gravel", 2)
    for k, (x, z, wide, long) in enumerate(((-262, 190, 5, 2.4), (-246, 204, 3, 2), (-270, 200, 2.6, 3.4),
                                            (-228, 190, 2.2, 1.4))):
        plot.blot(x, z, wide, long, "tar" if k % 2 else "Puddle", k + 20)
    for name, x, yaw, z in SLOTS:
        plot.slot(x, yaw, z, name, "crane yellow", "door red")
    scatter(plot, [(-294, 169, -282, 172), (-294, 208, -282, 231), (-270, 227, -214, 232), (-232, 168, -214, 182),
                   (-262, 168, -236, 172)], 420, "weeds")
    return plot


def main():
    def levels(build):
        return [build(0), build(1)]
    piles = [("stack_a", stack(("van", "cream cloth"), ("saloon", "sea cloth"), ("hatchback", "rose"),
                               ("coupe", "ochre"), seed=1)),
             ("stack_b", stack(("estate", "apricot cloth"), ("saloon", "powder"), ("off-roader", "mint"), seed=4)),
             ("stack_c", stack(("pick-up", "plum cloth"), ("estate", "cream cloth"), ("saloon", "ochre"),
                               ("hatchback", "sea cloth"), ("sports", "rose"), seed=8)),
             ("wreck_estate", [wreck("estate", "sea cloth", 3, .96, 1, True)]),
             ("wreck_coupe", [wreck("coupe", "rose", 7, .94, 1, True)]),
             ("tow_truck", [tow_truck(0)])]
    gates = [("gate", levels(gate)), ("press", levels(press)), ("magnet_crane", levels(magnet_crane))]
    write_models("scrap", piles + gates + [("wall_of_faces", wall_of_faces()), ("cubes", [cubes(0), cubes(0), cubes(1)]),
                                           ("tyres", levels(tyres)), ("sheet_fence", levels(sheet_fence)),
                                           ("hut", levels(hut))], reach=1.0, lift=.03)
    write_models("scrap", [("ground", [ground()])], reach=.3, ground=False)


if __name__ == "__main__":
    main()
