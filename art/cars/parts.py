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
        """Rings of (inset, lift, paint) climb from the outline to the cap, if there is one; their edges are sharp."""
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
        if cap is None:
            return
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

    def dome(self, shape, view, outline, lift, bulge, zones):
        """A round-backed lens: zones of (share of the outline, paint of the zone inside it), from outside in."""
        outline = np.array(outline)
        middle = (outline.max(0) + outline.min(0)) / 2
        size, count, before = np.ptp(outline, 0).min() / 2, len(outline), None
        for share, paint in zones + [(0, None)]:
            flat = middle + (outline - middle) * share if share else middle[None]
            where = self.lay(view, flat)
            n = self.surface.normal(where)
            where = where + n * (lift + bulge * (1 - share ** 2))
            lean = where - self.lay(view, middle[None])
            lean -= n * (lean * n).sum(1, keepdims=True)
            lean /= np.maximum(np.linalg.norm(lean, axis=1, keepdims=True), 1e-6)
            ring = [shape.vertex(p, m) for p, m in zip(where, n + lean * (2 * bulge * share / size))]
            if before:
                ids, old = before
                for k in range(count):
                    j = (k + 1) % count
                    shape.facing([ids[k], ids[j]] + ([ring[j], ring[k]] if share else [ring[0]]), old)
            before = ring, paint

    def eye(self, shape, view, outline, collar, zones, bulge):
        """A lamp on both sides: a dark seam, a collar, and a round-backed lens."""
        for side in (outline, [(-u, v) for u, v in outline[::-1]]):
            self.inlay(shape, view, side, [(-.004, -.006, ""), (0, .007, "trim"), (.004, .012, collar), (.012, .011, collar)], None)
            self.dome(shape, view, shrink(side, .012), .008, bulge, zones)

    # --- the face and the tail ---

    def face(self, trim):
        car = self.car
        y, z, w, h, square, slant, swell = car.lamp
        round_eye = square < 2.6 and w < 1.5 * h
        outline = oval((y, z), (w, h), square, slant, swell, 16)
        zones = [(1, "lens lit"), (.60, "headlamp lit")] if round_eye else [(1, "lens lit"), (.55, "lens lit")]
        self.eye(trim, "front", outline, car.collar, zones, .022 if round_eye else .010)
        if not round_eye:                             # round lights behind a shaped glass
            for place, size in car.bulbs:
                at = (y + w * place, z + slant * w * place)
                self.both(trim, "front", oval(at, (h * size,) * 2, 2, count=10), [(0, .010, ""), (.003, .024, "chrome")], None)
                for way in (1, -1):
                    self.dome(trim, "front", oval((at[0] * way, at[1]), (h * size - .003,) * 2, 2, count=10), .022, .006,
                              [(1, "headlamp lit")])
        for y, z, w, h in car.markers:                # indicators and fog lamps low in the face
            self.both(trim, "front", oval((y, z), (w, h), 4, count=8), [(0, -.004, ""), (.004, .012, "trim")],
                      "indicator" if w > h else "lens lit")
        for z, w, h, square, frame, bars in car.grilles:
            hole = oval((0, z), (w, h), square, count=20)
            self.inlay(trim, "front", hole, [(-.002, -.004, ""), (.002, .018, frame), (.012, .018, frame), (.016, .011, "grille")],
                       "grille")
            for k in range(abs(bars)):
                share = 2 * (k + 1) / (abs(bars) + 1) - 1
                bar = (oval((0, z + h * share), (w * .93, .007), 8, count=12) if bars > 0 else
                       oval((w * share * .98, z), (.010, h * .84), 8, count=8))
                self.inlay(trim, "front", bar, [(0, .010, ""), (.001, .018, frame)], frame)
        y, z, w, h, square, slant, swell = car.tail_lamp
        for k in range(car.tail_lamps):
            place = (y - k * 2.15 * w, z)
            self.eye(trim, "rear", oval(place, (w, h), square, slant, swell, 14), "trim", [(1, "taillamp lit")], .014)
            if k == 0:                                # the indicator in its lower or inner part
                at, half = ((y, z - h * .45), (w * .52, h * .22)) if h >= w else ((y + w * .52, z), (w * .26, h * .5))
                self.both(trim, "rear", oval(at, half, 4, count=8), [(0, .014, ""), (.004, .027, "indicator")], "indicator")
        for view, high in (("front", car.badge[0]), ("rear", car.badge[1])):
            self.inlay(trim, view, oval((0, high), (.040, .030), 2, count=10), [(0, -.002, ""), (.006, .010, "chrome")], "chrome")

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

    # --- on top ---

    def extras(self, trim, paint):
        car, s, p = self.car, self.surface, self.shell.profile
        front, rear = car.screen[1] - .12, car.back[0] + .10

        def roof(x, y):
            return Vector(s.from_above(np.array([x]), np.array([y]))[0])
        if "rails" in car.extras:
            side = s.half - car.ledge - car.tumble * (car.roof[0] - car.shoulder[1]) - .11
            for y in (side, -side):
                line = [roof(x, y) for x in np.linspace(front, rear, 5)]
                lift = (-.01, .045, .055, .045, -.01)
                trim.tube([q + Vector((0, 0, up)) for q, up in zip(line, lift)], .016, "chrome", 5)
        if "rack" in car.extras:
            z, long, wide = roof((front + rear) / 2, 0).z + .05, front - rear, .58
            for x in np.linspace(front, rear, 4):
                trim.box((x, 0, z), (.045, 2 * wide, .03), "trim")
            for y in (wide, -wide):
                trim.box(((front + rear) / 2, y, z + .03), (long + .06, .04, .05), "trim")
                for x in (front - .10, rear + .10):
                    trim.box((x, y, z - .05), (.05, .04, .12), "trim")
            for x in (front + .01, rear - .01):
                trim.box((x, 0, z + .03), (.04, 2 * wide, .05), "trim")
        if "spare" in car.extras:
            from wheels import far_wheel
            z = car.plate[1] + .34 if car.plate[1] < .7 else car.plate[1] - .02
            x = float(s.from_end(np.array([0.0]), np.array([z]), -1)[0, 0])
            trim.add(far_wheel(car, 18), Matrix.Translation((x - car.tyre / 2 - .005, 0, z)) @ Matrix.Rotation(math.pi, 4, "Z"))
        if "visor" in car.extras:                     # a lip over the rear window, with the third brake lamp
            run = self.shell.footer + .01
            across = np.linspace(0, .86, 4)
            root = p.lay(np.full(4, run), across)
            ahead = p.lay(np.full(4, run - .10), across)
            way = root - ahead
            way /= np.linalg.norm(way, axis=1, keepdims=True)
            reach = np.array((.13, .13, .12, .05))[:, None]
            tip = root + way * reach + (0, 0, .012)
            line = [Vector(q * (1, -1, 1)) for q in root[:0:-1]] + [Vector(q) for q in root]
            edge = [Vector(q * (1, -1, 1)) for q in tip[:0:-1]] + [Vector(q) for q in tip]
            lip = Shape()
            for above, n in ((.004, Vector((0, 0, 1))), (-.022, Vector((0, 0, -1)))):
                a = [lip.vertex(q + Vector((.03, 0, above)), n) for q in line]
                b = [lip.vertex(q + Vector((0, 0, above * .5)), n) for q in edge]
                for k in range(len(a) - 1):
                    lip.facing([a[k], a[k + 1], b[k + 1], b[k]], "CarPaint")
            n = Vector((-1, 0, 0))
            a, b = ([lip.vertex(q + Vector((0, 0, up)), n) for q in edge] for up in (.002, -.011))
            for k in range(len(a) - 1):
                lip.facing([a[k], a[k + 1], b[k + 1], b[k]], "CarPaint")
            lip.uvs = [layout.uv("top", q) for q in lip.points]
            paint.add(lip)
            trim.box((tip[0, 0] + .006, 0, tip[0, 2] - .005), (.016, .26, .011), "taillamp lit")
        if car.bed:
            self.load_bed(trim)

    def load_bed(self, trim):
        """The open box of a pick-up, from its rim down to its floor."""
        car, shell = self.car, self.shell
        ring = np.array(shell.bed)
        runs = np.linspace(ring[1][0], ring[2][0], 5)
        rim = [(runs[0], 0), *((r, ring[1][1]) for r in runs), (runs[-1], 0)]
        rim = shell.profile.lay(np.array([r for r, _ in rim]), np.array([a for _, a in rim]) / .75)
        for way in (1, -1):
            top = [Vector(q * (1, way, 1)) - Vector((0, 0, .010)) for q in rim]
            low = [Vector((q.x, q.y, car.bed)) for q in top]
            for a, b, c, d in zip(top, top[1:], low[1:], low):
                n = Vector((0, 0, 1)).cross(b - a) * way
                trim.facing([trim.vertex(q, n) for q in (a, b, c, d)], "trim")
            trim.facing([trim.vertex(q, (0, 0, 1)) for q in low], "grille")
        middle = (rim[0][0] + rim[-1][0]) / 2
        for y in np.linspace(-.5, .5, 5):
            trim.box((middle, y, car.bed + .008), (abs(rim[0][0] - rim[-1][0]) - .06, .07, .016), "trim", skip="d")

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
