"""The pictures that every car can wear: dirt, rust, and what wheels are painted with.

    blender -b -P art/cars/wear.py        writes them to assets/textures

Dirt and rust follow layout.py: they lie on every car at the same scale, dirt below, rust where water stands."""
import os
import sys

import numpy as np

HERE = os.path.dirname(os.path.realpath(__file__))
sys.path[:0] = [HERE, os.path.dirname(HERE)]
import kit  # noqa: E402
import layout  # noqa: E402
import palette  # noqa: E402

SIZE = 512
AXLE, HALF, TALL = 1.30, .86, 1.0                     # of the car that the stains are drawn for


def colour(text):
    return np.array([int(text[i:i + 2], 16) for i in (1, 3, 5)]) / 255


def blend(a, b, t):
    return a + (b - a) * t


def step(low, high, x):
    t = np.clip((x - low) / (high - low), 0, 1)
    return t * t * (3 - 2 * t)


def noise(p, seed):
    """Smooth noise from 0 to 1 at points in space."""
    whole = np.floor(p).astype(np.int64)
    t = p - whole
    t = t * t * (3 - 2 * t)
    total = 0.0
    for corner in np.ndindex(2, 2, 2):
        x, y, z = (whole[..., k] + corner[k] for k in range(3))
        h = (x * 374761393 + y * 668265263 + z * 2147483647 + seed * 974634777) & 0xFFFFFFFF
        h = ((h ^ (h >> 13)) * 1274126177) & 0xFFFFFFFF
        weight = np.prod([t[..., k] if corner[k] else 1 - t[..., k] for k in range(3)], 0)
        total = total + weight * ((h ^ (h >> 16)) & 0xFFFF) / 0xFFFF
    return total


def cloudy(p, scale, seed, octaves=4):
    total = sum(noise(p / scale * 2 ** k, seed + k) / 2 ** k for k in range(octaves))
    return total / sum(1 / 2 ** k for k in range(octaves))


def places():
    """For each pixel, where on a car it lies, and its view (-1 between the views)."""
    v, u = np.mgrid[0:SIZE, 0:SIZE]
    u, v = (u + .5) / SIZE * layout.METRES, (v + .5) / SIZE * layout.METRES
    p, view = np.stack([u, v, np.zeros_like(u)], -1), np.full(u.shape, -1)
    for k, (name, ((x, y), (wide, high), _)) in enumerate(layout.VIEWS.items()):
        here = (u >= x) & (u < x + wide) & (v >= y) & (v < y + high)
        a, b = u - x, v - y
        where = {"left": (2.6 - a, HALF + 0 * a, b), "right": (a - 2.6, -HALF + 0 * a, b),
                 "top": (2.6 - a, 1 - b, TALL + 0 * a),
                 "front": (1.9 + 0 * a, a - 1, b), "rear": (-1.9 + 0 * a, 1 - a, b)}[name]
        p[here], view[here] = np.stack(where, -1)[here], k
    return p, view


def write(name, x):
    """Colours from 0 to 1, bottom row first; a fourth channel is how much the picture covers."""
    x = np.clip(x, 0, 1)
    rows = np.round(x[::-1] * 255).astype(np.uint8).reshape(x.shape[0], -1)
    palette.write_png(os.path.join(palette.TEXTURES, name), x.shape[1], x.shape[0], x.shape[2], rows.tolist())


def stains(p, view):
    """How much dust, splashes and rust each place catches, from 0 to 1."""
    flat = view == list(layout.VIEWS).index("top")
    low = np.where(flat, .20, 1 - step(.2, .95, p[..., 2]))
    dust = step(.32, .80, cloudy(p, .60, 1, 3) * .6 + low * .55)
    wheel = np.minimum(np.hypot(np.abs(p[..., 0]) - AXLE - .12, p[..., 2] - .36), 1)
    splash = (~flat) * step(.62, .34, wheel + .6 * (cloudy(p, .22, 11, 3) - .5))
    edge = np.where(flat, step(.60, .95, np.abs(p[..., 1])), step(.42, .22, p[..., 2]) + .8 * step(.52, .40, wheel))
    rust = cloudy(p, .34, 21, 3) + .20 * np.minimum(edge, 1) - .09
    return dust, splash, rust


def dirt_and_rust():
    p, view = places()
    dust, splash, rust = stains(p, view)
    soft = cloudy(p, .09, 31, 2)
    white = np.ones((SIZE, SIZE, 3))

    def layer(under, text, amount):
        return blend(under, colour(text), amount[..., None])
    light = layer(white, "#CDBFA2", .70 * dust * (.8 + .2 * soft))
    light = layer(light, "#A98F6C", .45 * splash)
    write("CarTierIco/RustCar.png", layer(light, "#A0714E", .75 * step(.62, .68, rust)))

    heavy = layer(white, "#B8A27E", .85 * dust * (.8 + .2 * soft))
    heavy = layer(heavy, "#7C6548", .75 * splash)
    heavy = layer(heavy, "#B77A4E", .70 * step(.50, .56, rust))
    heavy = layer(heavy, "#96552F", .95 * step(.56, .61, rust))
    write("CarTierIco/DirtCar.png", layer(heavy, "#74402A", .80 * step(.64, .70, rust + .12 * (soft - .5))))

    # Rust is rough and eats in; caked dirt stands out a little.
    height = .3 * splash * soft - step(.52, .62, rust) * (.5 + .5 * soft)
    slope = [np.roll(height, -1, a) - np.roll(height, 1, a) for a in (1, 0)]
    here = [(np.roll(view, 1, a) == view) & (np.roll(view, -1, a) == view) for a in (1, 0)]     # not across two views
    n = np.stack([-1.4 * slope[0] * here[0], -1.4 * slope[1] * here[1], np.ones_like(height)], -1)
    write("CarTierIco/DirtCar_normal.png", .5 + .5 * n / np.linalg.norm(n, axis=-1, keepdims=True))


def letters(image, words, size, at):
    """Stamp white words into a picture; size and place in pixels."""
    shape, cover = kit.Shape().text(words, size, "white"), np.zeros(image.shape[:2])
    for ids, _ in shape.faces:
        corners = [(shape.points[i].x + at[0], shape.points[i].z + at[1]) for i in ids]
        for k in range(1, len(corners) - 1):
            triangle(cover, (corners[0], corners[k], corners[k + 1]))
    image[:] = blend(image, np.ones(3), np.minimum(cover, 1)[..., None])


def triangle(cover, corners):
    """Add how much of each pixel a triangle covers, from sixteen samples."""
    (ax, ay), (bx, by), (cx, cy) = corners
    x0, x1 = max(int(min(ax, bx, cx)), 0), min(int(max(ax, bx, cx)) + 2, cover.shape[1])
    y0, y1 = max(int(min(ay, by, cy)), 0), min(int(max(ay, by, cy)) + 2, cover.shape[0])
    y, x = np.mgrid[y0:y1, x0:x1]
    area = (bx - ax) * (cy - ay) - (cx - ax) * (by - ay)
    for k in range(16 if area else 0):
        px, py = x + (k % 4 + .5) / 4, y + (k // 4 + .5) / 4
        a = ((bx - px) * (cy - py) - (cx - px) * (by - py)) / area
        b = ((cx - px) * (ay - py) - (ax - px) * (cy - py)) / area
        cover[y0:y1, x0:x1] += ((a >= 0) & (b >= 0) & (a + b < 1)) / 16


def guide():
    """A print that shows which way round each view lies, with a line every half metre."""
    size = 1024
    image, scale = np.ones((size, size, 3)) * .92, size / layout.METRES
    tints = {"left": "#5FA79B", "top": "#D9A13B", "right": "#7FB4D6", "front": "#D0432A", "rear": "#7A3B54"}
    for name, ((x, y), (wide, high), _) in layout.VIEWS.items():
        x0, y0, x1, y1 = (int(round(c * scale)) for c in (x, y, x + wide, y + high))
        part = image[y0:y1, x0:x1]
        part[:] = colour(tints[name])
        v, u = np.mgrid[0:part.shape[0], 0:part.shape[1]] / scale
        part[(u % .5 < .016) | (v % .5 < .016)] *= .72
        part[((u // .5 + v // .5) % 2).astype(bool)] *= .93
        ends = {"left": ("< front", "rear >"), "right": ("< rear", "front >"), "top": ("< front", "rear >")}.get(name)
        middle = ((x0 + x1) / 2, y0 + (.62 if name != "top" else 1.0) * scale)
        letters(image, name.upper(), .42 * scale, middle)
        for k, text in enumerate(ends or ()):
            letters(image, text, .2 * scale, (x0 + (1.1 + 3.0 * k) * scale, middle[1] - .30 * scale))
    write("cars/UvGuide.png", image)


def wheels():
    """The cells that wheels.py names: shades of a rim's colour, and rubber or white."""
    for name, cells in (("rim", ("#FFFFFF", "#B4B4B4", "#5A5A5A", "#1C1C1C")), ("tyre", ("#EFE9DA", "#5A5A5A", "#3A3A3A",
                                                                                         "#2B2C2E"))):
        write("cars/%s.png" % name, np.repeat(np.repeat([[colour(cell) for cell in cells]], 8, 0), 8, 1))


if __name__ == "__main__":
    kit.clear()
    dirt_and_rust()
    guide()
    wheels()
