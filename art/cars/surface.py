"""The outer surface of a car as one smooth function.

A body is a side view, a plan view and a cross section cut out of one block, with soft edges
between them; the cabin is a second block blended onto it.  `value` is the signed distance to
that solid (about: it is exact near the surface), so every line drawn in a view can be laid on
the metal, and every normal is exact: highlights run on across doors, gaps and lamps.

x runs forward from the middle of the wheelbase, y to the left, z up from the road; metres.
"""
import numpy as np


def curve(points):
    """Smooth function through (x, y) points that never overshoots them."""
    xs, ys = np.array(sorted(points), float).T
    h = np.diff(xs)
    d = np.diff(ys) / h
    m = np.zeros(len(xs))
    m[0], m[-1] = d[0], d[-1]
    for i in range(1, len(d)):
        m[i] = 0 if d[i - 1] * d[i] <= 0 else 2 * d[i - 1] * d[i] / (d[i - 1] + d[i])

    def f(x):
        x = np.minimum(np.maximum(x, xs[0]), xs[-1])
        i = np.searchsorted(xs[1:-1], x, "right")
        t = (x - xs[i]) / h[i]
        return (ys[i] * (1 + 2 * t) * (1 - t) ** 2 + ys[i + 1] * t * t * (3 - 2 * t)
                + h[i] * t * (1 - t) * (m[i] * (1 - t) - m[i + 1] * t))
    return f


def soft_max(a, b, soft):
    """The larger of two distances; where they are closer than soft, an edge with even curvature."""
    h = np.maximum(soft - np.abs(a - b), 0) / soft
    return np.maximum(a, b) + h * h * h * (soft / 6)


def soft_min(a, b, soft):
    return -soft_max(-a, -b, soft)


class Surface:
    def __init__(self, car):
        self.car = car
        half = car.wheelbase / 2
        self.front, self.rear = half + car.nose, -half - car.tail
        self.axles = (half, -half)
        self.half = car.width / 2
        self.arch = car.wheel + car.arch
        self.shoulder = curve([(self.front, car.shoulder[0]), (car.screen[0], car.shoulder[1]),
                               (car.back[1] if car.back[1] > self.rear + .35 else (car.screen[0] + self.rear) / 2,
                                car.shoulder[2]), (self.rear, car.shoulder[3])])
        middle = (car.screen[1] + car.back[0]) / 2
        self.roof = curve([(car.screen[1] + .3, car.roof[0] - .05), (car.screen[1], car.roof[0]),
                           (middle, max(car.roof) + car.dome), (car.back[0], car.roof[1]),
                           (car.back[0] - .3, car.roof[1] - .05)])
        self.side = curve(car.section)
        self.nose = curve(car.face)
        self.stern = curve(car.stern)

    def haunch(self, x):
        return self.car.haunch * sum(np.exp(-((x - axle) / .40) ** 2) for axle in self.axles)

    def value(self, p):
        car = self.car
        x, y, z = p[..., 0], np.abs(p[..., 1]), p[..., 2]
        top = self.shoulder(x) + self.haunch(x)
        t = (z - car.sill) / (top - car.sill)
        across = y / self.half

        ahead = np.clip((x - self.axles[0] + .25) / (car.nose + .25), 0, 1.3)
        behind = np.clip((self.axles[1] + .25 - x) / (car.tail + .25), 0, 1.3)
        wide = self.half - self.side(t) - car.taper[0] * ahead ** 2 - car.taper[1] * behind ** 2
        side = y - wide
        deck = z - top - car.crown * (1 - across ** 2)
        nose = x - self.front + self.nose(t) + car.bow[0] * across ** 2
        tail = self.rear - x + self.stern(t) + car.bow[1] * across ** 2
        ends = soft_max(soft_max(side, nose, car.corner[0]), tail, car.corner[1])
        lower = soft_max(ends, deck, car.edge)
        for axle in self.axles:                       # a wing round each wheel, that always covers the tyre
            gap = np.hypot(x - axle, z - car.wheel) - self.arch
            below = np.clip(1 - (z - car.sill) / (car.wheel + .05 - car.sill), 0, 1)
            reach = self.half + car.flare - .012 * np.clip(gap / .1, 0, 9) ** 2 - .05 * below ** 2
            wing = soft_max(y - reach, gap - car.wing, .20)
            lower = soft_min(lower, wing, .14)

        return soft_min(lower, self.cabin(x, y, z), .10)

    def cabin(self, x, y, z):
        car = self.car
        belt = car.shoulder[1]
        foot = self.half - car.ledge
        rise = np.maximum(z - belt, 0)
        buried = np.maximum(belt - z, 0)              # inside the lower body it draws in, and so ends without a step
        wide = foot - car.tumble * rise - .05 * rise ** 2 - .7 * buried - car.waist * (x - .1) ** 2
        side = (y - wide) / np.hypot(1, car.tumble)
        bow = (y / foot) ** 2

        def pane(x0, z0, x1, z1, way, curved, bulge):
            long = np.hypot(x1 - x0, z1 - z0)
            nx, nz = abs(z1 - z0) / long * way, abs(x1 - x0) / long
            up = np.maximum(z, z0)                    # upright below its foot, inside the lower body
            along = np.clip(((x - x0) * (x1 - x0) + (up - z0) * (z1 - z0)) / long ** 2, 0, 1)
            return (x + way * curved * bow - x0) * nx + (up - z0) * nz - bulge * long * along * (1 - along)
        screen = pane(car.screen[0], belt, car.screen[1], car.roof[0], 1, .12, car.bulge[0])
        back = pane(car.back[1], car.shoulder[2], car.back[0], car.roof[1], -1, car.back_bow, car.bulge[1])
        roof = z - self.roof(x) + .045 * bow
        shell = soft_max(soft_max(side, screen, .13), back, .15)
        return np.maximum(soft_max(shell, roof, .16), belt - .25 - z)

    def gradient(self, p):
        e, g = 1e-4, np.empty_like(p)
        for k in range(3):
            d = np.zeros(3)
            d[k] = e
            g[..., k] = (self.value(p + d) - self.value(p - d)) / (2 * e)
        return g

    def normal(self, p):
        g = self.gradient(p)
        return g / np.linalg.norm(g, axis=-1, keepdims=True)

    def settle(self, p, steps=12):
        """Move points along the gradient onto the surface."""
        p = np.array(p, float)
        for _ in range(steps):
            g = self.gradient(p)
            p -= g * (self.value(p) / np.maximum((g * g).sum(-1), .2))[..., None]
        return p

    def cast(self, start, way, reach):
        """First point of the surface on each ray; rays that miss stop where they come nearest."""
        start, way = np.broadcast_arrays(np.asarray(start, float), np.asarray(way, float))
        if len(start) > 256 and start.ndim == 2:      # no more at once than the processor's cache holds
            return np.concatenate([self.cast(start[k:k + 256], way[k:k + 256], reach) for k in range(0, len(start), 256)])
        steps = np.linspace(0, reach, 40)
        values = self.value(start + way * steps.reshape(-1, *[1] * start.ndim))
        hit = values < 0
        first = np.where(hit.any(0), hit.argmax(0), values.argmin(0))
        high = steps[first]
        low = np.where(hit.any(0), np.maximum(high - steps[1], 0), high)
        for _ in range(15):
            middle = (low + high) / 2
            inside = self.value(start + way * middle[..., None]) < 0
            low, high = np.where(inside, low, middle), np.where(inside, middle, high)
        return start + way * high[..., None]

    def from_side(self, x, z):
        """The metal at (x, z) of the side view, on the left."""
        x, z = np.broadcast_arrays(np.asarray(x, float), np.asarray(z, float))
        start = np.stack([x, np.full_like(x, self.half + .15), z], -1)
        return self.cast(start, (0, -1, 0), self.half + .15)

    def from_end(self, y, z, way=1):
        """The metal at (y, z) of the front view (way 1) or rear view (way -1)."""
        y, z = np.broadcast_arrays(np.asarray(y, float), np.asarray(z, float))
        start = np.stack([np.full_like(y, (self.front if way > 0 else self.rear) + .15 * way), y, z], -1)
        return self.cast(start, (-way, 0, 0), 1.2)

    def from_above(self, x, y):
        x, y = np.broadcast_arrays(np.asarray(x, float), np.asarray(y, float))
        start = np.stack([x, y, np.full_like(x, max(self.car.roof) + .4)], -1)
        return self.cast(start, (0, 0, -1), max(self.car.roof) + .3)

    def height(self, x, y=0.0):
        x, y = np.broadcast_arrays(np.atleast_1d(np.asarray(x, float)), np.asarray(y, float))
        return np.squeeze(self.from_above(x, y)[:, 2])
