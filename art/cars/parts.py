"""What is fitted to the metal: lamps, grille, plates, mirrors, wells, cabin.

Everything that lies on the body is drawn as a flat outline in the front, rear or side view and
laid on the surface, so it follows every curve."""
import math

import numpy as np
from kit import Matrix, Shape, Vector
from mathutils.geometry import delaunay_2d_cdt

import layout
from skin import rounded


def oval(centre, half, square=2.0, slant=0.0, swell=0.0, count=14):
    """An outline between ellipse (square 2) and box (square 8); slant lifts its outer end, swell makes that taller."""
    out = []
    for k in range(count):
        a = 2 * math.pi * (k + .5) / count
        u, v = (math.copysign(abs(f(a)) ** (2 / square), f(a)) for f in (math.cos, math.sin))
        out.append((centre[0] + u * half[0], centre[1] + v * half[1] * (1 + swell * u) + slant * u * half[0]))
    return out


def shrink(outline, by):
    """Move every edge of an outline inward."""
    pts = np.array(outline, float)
    ahead, behind = np.roll(pts, -1, 0) - pts, pts - np.roll(pts, 1, 0)
    n1, n2 = (np.stack([-d[:, 1], d[:, 0]], 1) / np.linalg.norm(d, axis=1, keepdims=True) for d in (behind, ahead))
    mitre = n1 + n2
    return pts + mitre * (by / np.maximum((mitre * n2).sum(1), .4))[:, None]


class Fitter:
    def __init__(self, shell):
        self.shell, self.car, self.surface = shell, shell.car, shell.surface

    def lay(self, view, flat):
        flat = np.asarray(flat, float)
        if view in ("left", "right"):
            places = self.surface.from_side(flat[:, 0], flat[:, 1])
            return places * (1, 1 if view == "left" else -1, 1)
        if view == "top":
            return self.surface.from_above(flat[:, 0], flat[:, 1])
        return self.surface.from_end(flat[:, 0], flat[:, 1], 1 if view == "front" else -1)

    def inlay(self, shape, view, outline, rings, cap):
        """Rings of (inset, lift, paint) climb from the outline to the cap; each ring has its own sharp edge."""
        area = sum(a[0] * b[1] - a[1] * b[0] for a, b in zip(outline, outline[1:] + outline[:1]))
        outline = outline if area > 0 else outline[::-1]
        flats = [shrink(outline, inset) for inset, _, _ in rings]
        where = [self.lay(view, flat) for flat in flats]
        normals = [self.surface.normal(p) for p in where]
        where = [p + n * ring[1] for p, n, ring in zip(where, normals, rings)]
        count = len(outline)
        for low, high, n, (_, _, paint) in zip(where, where[1:], normals, rings[1:]):
            across, along = high - low, np.roll(low, -1, 0) - np.roll(low, 1, 0)
            turned = np.cross(along, across)
            turned *= np.sign((turned * n).sum(1, keepdims=True) + 1e-12)
            a = [shape.vertex(p, m) for p, m in zip(low, turned)]
            b = [shape.vertex(p, m) for p, m in zip(high, turned)]
            for k in range(count):
                j = (k + 1) % count
                shape.facing([a[k], a[j], b[j], b[k]], paint)
        lean = where[-1] - where[-1].mean(0)
        top = [shape.vertex(p, n + 1.2 * d) for p, n, d in zip(where[-1], normals[-1], lean)]
        flat, wide = flats[-1], np.ptp(flats[-1][:, 0])
        if wide > .35:                                # wide caps follow the bend of the car
            spine = np.linspace(-.5, .5, int(wide / .12) + 2)[1:-1] * wide
            spine = np.stack([spine + flat[:, 0].mean(), np.full(len(spine), flat[:, 1].mean())], 1)
            flat, middle = np.concatenate([flat, spine]), self.lay(view, spine)
            n = self.surface.normal(middle)
            top += [shape.vertex(p, m) for p, m in zip(middle + n * rings[-1][1], n)]
        flat = [Vector(map(float, p)) for p in flat]
        for tri in delaunay_2d_cdt(flat, [(i, (i + 1) % count) for i in range(count)], [], 1, 1e-6)[2]:
            shape.facing([top[i] for i in tri], cap)

    def both(self, shape, view, outline, rings, cap):
        """The same on the left and on the right."""
        self.inlay(shape, view, outline, rings, cap)
        if view == "left":
            self.inlay(shape, "right", outline, rings, cap)
        else:
            self.inlay(shape, view, [(-u, v) for u, v in outline], rings, cap)

    # --- the face and the tail ---

    def face(self, trim):
        car = self.car
        y, z, w, h, square, slant, swell = car.lamp
        eye = oval((y, z), (w, h), square, slant, swell, 16)
        self.both(trim, "front", eye, [(-.004, -.006, ""), (0, .006, "trim"), (.012, .010, "chrome"), (.014, .006, "trim")],
                  "lens lit")
        self.both(trim, "front", oval((y + w * car.bulb[0], z), (h * car.bulb[1],) * 2, 2, 0, 0, 10),
                  [(0, .004, ""), (.006, .013, "headlamp lit")], "headlamp lit")
        for z, w, h, square, frame, bars in car.grilles:
            hole = oval((0, z), (w, h), square, count=20)
            self.inlay(trim, "front", hole, [(-.002, -.004, ""), (.002, .018, frame), (.014, .018, frame), (.018, .011, "grille")],
                       "grille")
            for k in range(bars):
                high = z + h * (2 * (k + 1) / (bars + 1) - 1)
                bar = oval((0, high), (w * .93, .007), 8, count=12)
                self.inlay(trim, "front", bar, [(0, .010, ""), (.001, .018, frame)], frame)
        y, z, w, h, square, slant, swell = car.tail_lamp
        self.both(trim, "rear", oval((y, z), (w, h), square, slant, swell, 14),
                  [(-.003, -.006, ""), (0, .008, "trim"), (.010, .014, "taillamp lit")], "taillamp lit")
        self.both(trim, "rear", oval((y, z - h * .45), (w * .6, h * .24), 4, count=8),
                  [(0, .010, ""), (.004, .018, "indicator")], "indicator")
        for view, high in (("front", car.badge[0]), ("rear", car.badge[1])):
            self.inlay(trim, view, oval((0, high), (.038, .030), 2, count=10), [(0, -.002, ""), (.006, .010, "chrome")], "chrome")

    def plates(self, trim):
        """Front and rear plate as one mesh: plain pictures, upright, 0.48 x 0.11."""
        plate = Shape()
        for way, high in ((1, self.car.plate[0]), (-1, self.car.plate[1])):
            edge = self.surface.from_end(np.array([0, .12, 0, .12]), high + np.array([-.05, -.05, .05, .05]), way)
            x = max(edge[:, 0] * way) * way + way * .006
            corners = [(x + way * .009, v * way, high + u) for v, u in ((-.24, -.055), (.24, -.055), (.24, .055), (-.24, .055))]
            ids = [plate.vertex(p, (way, 0, 0), uv) for p, uv in zip(corners, ((0, 0), (1, 0), (1, 1), (0, 1)))]
            plate.face(ids, "Plate")
            trim.box((x - way * .022, 0, high), (.058, .50, .128), "trim")
        return plate

    def far_face(self, shape):
        """Lamps, grille and plate as flat patches."""
        car = self.car
        y, z, w, h, square, slant, swell = car.lamp
        self.both(shape, "front", oval((y, z), (w, h), square, slant, swell, 8), [(0, .012, "")], "lens lit")
        y, z, w, h, square, slant, swell = car.tail_lamp
        self.both(shape, "rear", oval((y, z), (w, h), square, slant, swell, 6), [(0, .012, "")], "taillamp lit")
        for z, w, h, square, frame, _ in car.grilles:
            self.inlay(shape, "front", oval((0, z), (w, h), square, count=8), [(0, .010, "")], "grille")
        for view, z in zip(("front", "rear"), car.plate):
            self.inlay(shape, view, [(-.24, z - .05), (.24, z - .05), (.24, z + .05), (-.24, z + .05)], [(0, .014, "")], "plate")

    # --- the sides ---

    def flanks(self, trim, paint):
        car, shell = self.car, self.shell
        for x in shell.handles:
            z = float(self.surface.shoulder(x)) - car.handle
            self.both(trim, "left", oval((x, z), (.080, .015), 6, count=8), [(0, -.002, ""), (.004, .022, "chrome")], "chrome")
        x, z = shell.mirror
        foot = self.surface.from_side(np.array([x]), np.array([z]))[0]
        for way in (1, -1):
            house = Shape().box((0, 0, 0), (.11, .19, .125), "CarPaint", .035, taper=(.85, .9))
            view = "left" if way > 0 else "right"
            at = Vector((x - .02, way * (foot[1] + .135), z + .055))
            house.points = [p + at for p in house.points]
            house.uvs = [layout.uv(view, p) for p in house.points]
            paint.add(house)
            trim.box((x - .076, way * (foot[1] + .135), z + .055), (.008, .150, .088), "chrome")
            trim.box((x - .01, way * (foot[1] + .03), z + .005), (.06, .09, .035), "trim")

    def wipers(self, trim):
        p = self.shell.profile
        run = self.shell.cowl + .045
        for side in (.30, -.30):
            line = p.lay(np.array([run, run + .04, run + .06]), np.abs(np.array([side - .30, side + .12, side + .36])) / .75)
            line[:, 1] = (side - .30, side + .12, side + .36)
            points = [Vector(q) + Vector((0, 0, .016)) for q in line]
            trim.tube(points, .008, "trim", 3)

    # --- below ---

    def wells(self, trim):
        car, s = self.car, self.surface
        reach = math.sqrt(s.arch ** 2 - (car.wheel - car.sill) ** 2)
        a = math.atan2(car.sill - car.wheel, reach)
        deep = s.half - .36
        for axle in s.axles:
            arc = [(axle + (s.arch + .004) * math.cos(t), car.wheel + (s.arch + .004) * math.sin(t)) for t in np.linspace(a, math.pi - a, 9)]
            edge = s.from_side(*np.array(arc).T)
            for way in (1, -1):
                ids = []
                for p in edge:
                    n = Vector((axle - p[0], 0, car.wheel - p[2]))
                    ids.append((trim.vertex((p[0], way * (p[1] - .03), p[2]), n), trim.vertex((p[0], way * deep, p[2]), n)))
                for (p, q), (r, t) in zip(ids, ids[1:]):
                    trim.facing([p, q, t, r], "under")
                wall = [trim.vertex((x, way * deep, z), (0, way, 0)) for x, z in arc]
                trim.facing(wall, "under")
        low = car.sill + .02
        plan = []                                     # the floor, drawn in along the wheels
        for x in (s.axles[0] + reach, s.axles[0] - reach, s.axles[1] + reach, s.axles[1] - reach):
            y = float(s.from_side(np.array([x]), np.array([low]))[0, 1]) - .015
            plan += [(x, y), (x, deep)] if len(plan) % 4 == 0 else [(x, deep), (x, y)]
        for way in (1, -1):
            across = np.array((0, .35, .6)) if way > 0 else np.array((.6, .35, 0))
            end = s.from_end(across, np.full(3, low), way)
            plan = [(p[0] - .015 * way, p[1]) for p in end] + plan if way > 0 else plan + [(p[0] + .015, p[1]) for p in end]
        for way in (1, -1):
            ids = [trim.vertex((x, y * way, low), (0, 0, -1)) for x, y in plan]
            flat = [Vector((x, y)) for x, y in plan]
            for tri in delaunay_2d_cdt(flat, [(i, (i + 1) % len(flat)) for i in range(len(flat))], [], 1, 1e-6)[2]:
                trim.facing([ids[i] for i in tri], "under")
        trim.limb((s.rear + .22, -.44, car.sill + .02), (s.rear + .05, -.44, car.sill + .02), .028, .028, "chrome", 6, ends=False)

    # --- inside ---

    def cabin(self, trim):
        car, s, shell = self.car, self.surface, self.shell
        floor, belt = car.sill + .12, car.shoulder[1]
        wide = s.half - .12
        front, rear = car.screen[0] - .02, max(car.back[1] + .12, s.rear + .15)
        trim.box(((front + rear) / 2, 0, floor), (front - rear, wide * 2, .02), "cabin", skip="d")
        trim.box((front - .14, 0, belt - .12), (.46, wide * 2, .22), "cabin", .05, skip="d")
        seat = floor + .30
        row = car.seats[0]
        rows = [(row, (.36, -.36), .48)] + [(x, (0,), 1.20) for x in car.seats[1:]]
        top = min(car.roof) - .15
        for x, sides, across in rows:
            for y in sides:
                trim.box((x, y, seat), (.52, across, .17), "seat", .05, skip="d")
                back = Shape().box((0, 0, (top - seat - .14) / 2), (.14, across, top - seat - .14), "seat", .05, taper=(.8, .85), skip="d")
                trim.add(back, Matrix.Translation((x - .24, y, seat)) @ Matrix.Rotation(math.radians(-12), 4, "Y"))
                for v in ((y,) if across < 1 else (-.36, .36)):
                    trim.box((x - .24 - .21 * (top - seat), v, top - .05), (.08, .24, .14), "seat", .03, skip="d")
        wheel = Matrix.Translation((front - .46, .36, belt + .01)) @ Matrix.Rotation(math.radians(-68), 4, "Y")
        trim.lathe([(.185, .012), (.185, -.012), (.160, 0), (.185, .012)], "trim", 12, wheel)
        for turn in (0, 120, 240):
            trim.add(Shape().box((.08, 0, 0), (.16, .03, .012), "trim"), wheel @ Matrix.Rotation(math.radians(turn - 90), 4, "Z"))

    def sockets(self):
        """Where parts are fitted later: name, place, and which way its front (-y of the part) looks."""
        car, s = self.car, self.surface
        ahead, aside = (1, 0, 0), (0, 1, 0)

        def top(x):
            return tuple(s.from_above(np.array([x]), np.array([0.0]))[0])

        def side(x, z):
            return tuple(s.from_side(np.array([x]), np.array([z]))[0])
        mid, hood = (s.front + s.rear) / 2, (s.front + car.screen[0]) / 2
        hatch = car.back[1] < s.rear + .35
        door = self.shell.handles[0]
        low = car.sill
        seat = car.seats[0]
        out = [
            ("SocketSpoiler", top(car.back[0] + .02 if hatch else s.rear + .22), ahead), ("SocketHood", top(hood), ahead),
            ("SocketFrontLip", (s.front - .04, 0, low), ahead), ("SocketRoofTop", top((car.screen[1] + car.back[0]) / 2), ahead),
            ("SocketSideSkirtL", (0, side(0, low + .01)[1], low), ahead), ("SocketSideSkirtR", (0, -side(0, low + .01)[1], low), ahead),
            ("SocketTowingHook", (s.front - .06, -.45, low + .12), ahead), ("SocketDriver", (seat, .36, low + .51), ahead),
            ("SocketExit", (seat + .1, s.half + .75, 0), ahead), ("SocketExhaust", (s.rear + .04, -.44, low + .02), ahead),
        ]
        x, y, z = side(s.axles[1] - .12, float(s.shoulder(s.axles[1])) - .13)
        out.append(("SocketRefuel", (x, -y, z), (0, -1, 0)))
        x, y, z = side(door - .3, low + .42)
        out += [("SocketStickerL", (x, y + .004, z), aside), ("SocketStickerR", (x, -y - .004, z), (0, -1, 0))]
        x, y, z = top(hood)
        out.append(("SocketStickerHood", (x, y, z + .004), (0, 0, 1)))
        out += [("SocketNeonL", (0, s.half - .10, low - .02), aside), ("SocketNeonR", (0, .10 - s.half, low - .02), (0, -1, 0)),
                ("SocketNeonFront", (s.front - .25, 0, low - .02), ahead), ("SocketNeonRear", (s.rear + .25, 0, low - .02), (-1, 0, 0))]
        return out
