"""What is fitted to the metal: lamps, grille, plates, mirrors, wells, cabin."""
import math

import numpy as np
from fitting import Spot, both, dome, inlay, oval, shrink
from kit import Matrix, Shape, Vector
from mathutils.geometry import delaunay_2d_cdt

import layout
from wheels import far_wheel, turned


class Fitter:
    def __init__(self, shell):
        self.shell, self.car, self.surface = shell, shell.car, shell.surface

    def spot(self, view, at, high):
        return Spot(self.surface, view, at, high)

    def lamp(self, spot, shape, collar, zones, bulge):
        """A dark seam, a collar, and a round-backed lens."""
        lamp, outline = Shape(), oval((shape.wide, shape.high), shape.square, shape.slant, shape.swell, 16)
        inlay(lamp, spot, outline, [(-.004, -.005, ""), (.002, .011, "trim"), (.012, .011, collar)])
        dome(lamp, spot, shrink(outline, .012), .008, bulge, zones)
        return lamp

    # --- the face and the tail ---

    def face(self, trim):
        car, eye = self.car, self.car.lamp
        round_eye = eye.square < 2.6 and eye.wide < 1.7 * eye.high
        spot = self.spot("front", eye.y, eye.z)
        lamp = self.lamp(spot, eye, car.collar, [(1, "lens lit"), (.60, "headlamp lit" if round_eye else "lens lit")],
                         .022 if round_eye else .010)
        for place, size in () if round_eye else eye.bulbs:           # round lights behind a shaped glass
            at, r = (eye.wide * place, eye.slant * eye.wide * place), eye.high * size
            inlay(lamp, spot, oval((r, r), count=10, at=at), [(0, .010, ""), (.003, .024, "chrome")])
            dome(lamp, spot, oval((r - .003, r - .003), count=10, at=at), .022, .006, [(1, "headlamp lit")])
        for y, z, w, h in car.markers:                # indicators and fog lamps low in the face
            inlay(lamp, self.spot("front", y, z), oval((w, h), 4, count=8), [(0, -.004, ""), (.004, .012, "trim")],
                  "indicator" if w > h else "lens lit")
        both(trim, lamp)
        for grille in car.grilles:
            self.grille(trim, grille)
        for view, high in (("front", car.badge[0]), ("rear", car.badge[1])):
            inlay(trim, self.spot(view, 0, high), oval((.040, .030), count=10), [(0, -.002, ""), (.006, .010, "chrome")], "chrome")

    def grille(self, trim, grille):
        spot, wide, high = self.spot("front", 0, grille.z), grille.wide, grille.high

        def bent(outline):
            return [(u, v + grille.smile * (u / wide) ** 2) for u, v in outline]
        inlay(trim, spot, bent(oval((wide, high), grille.square, count=20)),
              [(-.002, -.004, ""), (.002, .018, grille.frame), (.012, .018, grille.frame), (.016, .011, "grille")], "grille")
        count = abs(grille.bars)
        for k in range(count):
            share = 2 * (k + 1) / (count + 1) - 1
            if grille.bars > 0:
                bar = oval((wide * .93, .007), 8, count=12, at=(0, high * share))
            else:
                bar = oval((.009, high * .84), 8, count=8, at=(wide * share * .98, 0))
            inlay(trim, spot, bent(bar), [(0, .018, "")], grille.frame)

    def tail(self, trim):
        light = self.car.tail_lamp
        w, h = light.wide, light.high
        for k in range(self.car.tail_lamps):
            spot = self.spot("rear", light.y - k * 2.15 * w, light.z)
            lamp = self.lamp(spot, light, "trim", [(1, "taillamp lit")], .014)
            if k == 0:                                # the indicator: its lower part, or its inner end
                at, half = ((0, -h * .45), (w * .52, h * .22)) if h >= w else ((-w * .52, 0), (w * .26, h * .5))
                inlay(lamp, spot, oval(half, 4, count=8, at=at), [(0, .014, ""), (.004, .027, "indicator")], "indicator")
            both(trim, lamp)

    def plate_face(self, way, high):
        """x of a plate that clears the bumper behind it."""
        edge = self.surface.from_end(np.array([0, .12, 0, .12]), high + np.array([-.05, -.05, .05, .05]), way)
        return way * (max(edge[:, 0] * way) + .015)

    def plates(self, trim):
        """Front and rear plate as one mesh: plain pictures, upright, 0.48 x 0.11."""
        plate = Shape()
        for way, high in ((1, self.car.plate[0]), (-1, self.car.plate[1])):
            x = self.plate_face(way, high)
            corners = [(x, v * way, high + u) for v, u in ((-.24, -.055), (.24, -.055), (.24, .055), (-.24, .055))]
            ids = [plate.vertex(p, (way, 0, 0), uv) for p, uv in zip(corners, ((0, 0), (1, 0), (1, 1), (0, 1)))]
            plate.face(ids, "Plate")
            trim.box((x - way * .031, 0, high), (.058, .50, .128), "trim")
        return plate

    def far_face(self, shape):
        """Lamps, grille and plate as flat patches."""
        car, lamps = self.car, Shape()
        for view, lamp, count, paint in (("front", car.lamp, 8, "lens lit"), ("rear", car.tail_lamp, 6, "taillamp lit")):
            inlay(lamps, self.spot(view, lamp.y, lamp.z), oval((lamp.wide, lamp.high), lamp.square, lamp.slant, lamp.swell, count),
                  [(0, .012, "")], paint)
        both(shape, lamps)
        for g in car.grilles:
            inlay(shape, self.spot("front", 0, g.z), oval((g.wide, g.high), g.square, count=8), [(0, .010, "")], "grille")
        for view, z in zip(("front", "rear"), car.plate):
            inlay(shape, self.spot(view, 0, z), [(-.24, -.05), (.24, -.05), (.24, .05), (-.24, .05)], [(0, .014, "")], "plate")

    def far_extras(self, shape):
        """What changes the outline: mirrors, a roof rack, a spare wheel."""
        car = self.car
        x, z = self.shell.mirror
        y = float(self.surface.from_side(np.array([x]), np.array([z]))[0, 1]) + .135
        for way in (1, -1):
            shape.box((x - .02, way * y, z + .055), (.10, .18, .11), "CarPaint")
        if "rack" in car.extras:
            front, rear = car.screen[1] - .12, car.back[0] + .10
            z = max(car.roof) + .10
            for y in (.58, -.58):
                shape.box(((front + rear) / 2, y, z), (front - rear, .05, .06), "trim", skip="d")
            for x in (front, rear):
                shape.box((x, 0, z), (.05, 1.16, .05), "trim", skip="d")
        if "spare" in car.extras:
            shape.add(far_wheel(car, 10, False), self.spare_place(), {"steel": "CarPaint", "rim": "CarPaint"})

    # --- the sides ---

    def flanks(self, trim, paint):
        car, shell = self.car, self.shell
        for x in shell.handles:
            z = float(self.surface.shoulder(x)) - car.handle
            handle = Shape()
            inlay(handle, self.spot("side", x, z), oval((.080, .015), 6, count=8), [(0, -.002, ""), (.004, .022, "chrome")], "chrome")
            both(trim, handle)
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
        self.floor(trim, deep, reach)
        trim.limb((s.rear + .26, -.44, car.sill - .015), (s.rear + .07, -.44, car.sill - .015), .026, .026, "chrome", 6, ends=False)

    def floor(self, shape, deep=None, reach=.2):
        """The underside, drawn in to `deep` where a wheel stands; it also keeps the sun out of the car's shadow."""
        s, low = self.surface, self.car.sill + .02
        plan = []
        for axle in s.axles:
            for x in (axle + reach, axle - reach):
                y = float(s.from_side(np.array([x]), np.array([low]))[0, 1]) - .015
                pair = [(x, y), (x, deep)] if deep else [(x, y)]
                plan += pair if x > axle else pair[::-1]
        for way in (1, -1):
            across = np.array((0, .35, .6)) if way > 0 else np.array((.6, .35, 0))
            end = [(p[0] - .015 * way, p[1]) for p in s.from_end(across, np.full(3, low), way)]
            plan = end + plan if way > 0 else plan + end
        flat = [Vector(p) for p in plan]
        triangles = delaunay_2d_cdt(flat, [(i, (i + 1) % len(flat)) for i in range(len(flat))], [], 1, 1e-6)[2]
        for way in (1, -1):
            ids = [shape.vertex((x, y * way, low), (0, 0, -1)) for x, y in plan]
            for tri in triangles:
                shape.facing([ids[i] for i in tri], "under")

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
            place = self.spare_place()
            trim.add(far_wheel(car, 18, False), place, {"rim": "tyre"})
            cover = Shape()
            r, w = car.wheel * .80, car.tyre / 2 + .004
            turned(cover, [(0, w + .020), (r * .72, w + .016), (r * .95, w + .006), (r, w - .012)], "CarPaint")
            cover = Shape().add(cover, place)
            cover.uvs = [layout.uv("rear", p) for p in cover.points]
            paint.add(cover)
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

    def spare_place(self):
        z = self.car.plate[1] + .09 + self.car.wheel
        x = float(self.surface.from_end(np.array([0.0]), np.array([z]), -1)[0, 0])
        return Matrix.Translation((x - self.car.tyre / 2 - .005, 0, z)) @ Matrix.Rotation(math.pi, 4, "Z")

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

    def lined(self, corners):
        """Which metal is seen from inside the car: all round the windows."""
        x, z = corners[:, 0], corners[:, 2]
        return bool(((z > self.surface.shoulder(x) + .045) & (x > self.car.back[1] - .05) & (x < self.car.screen[0])).all())

    def cabin(self, trim):
        car, s, shell = self.car, self.surface, self.shell
        floor, belt = car.sill + .12, car.shoulder[1]
        wide = s.half - .12
        front, rear = car.screen[0] - .02, max(car.back[1] + .12, s.rear + .15)
        trim.box(((front + rear) / 2, 0, floor), (front - rear, wide * 2, .02), "cabin", skip="d")
        for way in (1, -1):                           # the doors' inner sides
            xs = np.linspace(front - .05, rear, 4)
            high = s.shoulder(xs) + .03
            edge = np.minimum(s.from_side(xs, high)[:, 1] - .03, wide)
            up = [trim.vertex((x, way * y, z), (0, -way, 0)) for x, y, z in zip(xs, edge, high)]
            low = [trim.vertex((x, way * y, floor), (0, -way, 0)) for x, y in zip(xs, edge)]
            for k in range(3):
                trim.facing([up[k], up[k + 1], low[k + 1], low[k]], "cabin")
        trim.box((front - .14, 0, belt - .12), (.46, wide * 2, .22), "cabin", .05, skip="d")
        if "w" not in car.panes[1:]:                  # a wall behind the front seats
            x, high = car.seats[0] - .62, min(car.roof) - .12
            y = float(s.from_side(np.array([x]), np.array([high]))[0, 1]) - .06
            ring = [(x, -wide, floor), (x, wide, floor), (x, y, high), (x, -y, high)]
            if car.track:
                for way in (1, -1):
                    trim.facing([trim.vertex(p, (way, 0, 0)) for p in ring], "cabin")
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
        for name, way, z in (("SocketPlateFront", 1, car.plate[0]), ("SocketPlateRear", -1, car.plate[1])):
            out.append((name, (self.plate_face(way, z), 0, z), (way, 0, 0)))       # where the name is written
        out += [("SocketNeonL", (0, s.half - .10, low - .02), aside), ("SocketNeonR", (0, .10 - s.half, low - .02), (0, -1, 0)),
                ("SocketNeonFront", (s.front - .25, 0, low - .02), ahead), ("SocketNeonRear", (s.rear + .25, 0, low - .02), (-1, 0, 0))]
        return out
