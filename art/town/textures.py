"""The few surfaces with a tiling picture: faint slabs, bricks and tiles, and asphalt.

    python3 art/town/textures.py        writes assets/textures/brick.png and its like

Contrast stays between 7 and 20 %: the pictures give scale, colour comes from the palette.
Sizes in metres are in kit.py (TILES).
"""
import os
import sys

import numpy as np

sys.path.insert(0, os.path.join(os.path.dirname(os.path.realpath(__file__)), ".."))
import palette  # noqa: E402


def cloudy(size, scale, seed):
    """Soft noise that tiles, -1 to 1; scale is the share of the picture that one blot covers."""
    rng = np.random.default_rng(seed)
    fy, fx = np.fft.fftfreq(size)[:, None] * size, np.fft.rfftfreq(size)[None, :] * size
    spectrum = np.fft.rfft2(rng.standard_normal((size, size))) * np.exp(-(fx * fx + fy * fy) * scale * scale * 2)
    spectrum[0, 0] = 0
    x = np.fft.irfft2(spectrum, s=(size, size))
    return x / np.abs(x).max()


def bond(size, across, rows, shift, seed):
    """Stones in rows, each row shifted: for every pixel a shade per stone and its place within the stone."""
    v, u = np.meshgrid((np.arange(size) + .5) / size * rows, (np.arange(size) + .5) / size * across, indexing="ij")
    row = v.astype(int)
    u = (u + row * shift) % across
    shades = np.random.default_rng(seed).uniform(-1, 1, (rows, across))
    return shades[row, u.astype(int)], u % 1, v % 1


def joint(place, width):
    """1 in the joint, 0 on the stone, with a soft edge."""
    edge = np.minimum(place, 1 - place)
    return np.clip(1.5 - edge / width, 0, 1)


def shrink(x, high, wide):
    return x.reshape(high, x.shape[0] // high, wide, x.shape[1] // wide).mean(axis=(1, 3))


def write(name, colour, shade, wide, high):
    """Shade is relative brightness in linear light, drawn larger and shrunk for soft edges."""
    linear = np.array(palette.linear(palette.COLOURS[colour][0]))
    x = np.clip(shrink(shade, high, wide)[..., None] * linear, 0, 1)
    x = np.where(x <= .0031308, x * 12.92, 1.055 * x ** (1 / 2.4) - .055)
    rows = np.round(x * 255).astype(np.uint8).reshape(high, -1)
    palette.write_png(os.path.join(palette.TEXTURES, name + ".png"), wide, high, 3, rows.tolist())


def ripples(size=128):
    """Small waves as a map of normals: where a surface of that height leans."""
    height = cloudy(size, .035, 41) + .6 * cloudy(size, .018, 42)
    lean = [(np.roll(height, 1, axis) - np.roll(height, -1, axis)) * 3 for axis in (1, 0)]
    normal = np.stack([*lean, np.ones_like(height)], axis=-1)
    normal /= np.linalg.norm(normal, axis=-1, keepdims=True)
    rows = np.round((normal * .5 + .5) * 255).astype(np.uint8).reshape(size, -1)
    palette.write_png(os.path.join(palette.TEXTURES, "ripples.png"), size, size, 3, rows.tolist())


def main():
    ripples()
    big = 2048
    stone, u, v = bond(big, 4, 8, .5, 1)
    gap = np.maximum(joint(u, .018), joint(v, .054))
    write("brick", "brick", 1 + .11 * stone + .03 * cloudy(big, .1, 2) - gap * (.20 + .11 * stone), 512, 256)

    stone, u, v = bond(big, 4, 6, .5, 3)
    gap = np.maximum(joint(u, .010), joint(v, .015))
    write("paving", "paving", 1 + .055 * stone + .025 * cloudy(big, .12, 4) - gap * (.17 + .05 * stone), 512, 512)

    stone, u, v = bond(big, 2, 2, 0, 5)
    gap = np.maximum(joint(u, .0035), joint(v, .0035))
    write("yard", "yard", 1 + .02 * stone + .04 * cloudy(big, .16, 6) - gap * .16, 512, 512)

    for name, colour, seed, round_foot in (("rooftile", "roof", 7, .16), ("slate", "slate", 9, 0)):
        stone, u, v = bond(big, 8, 8, .5, seed)       # v runs down the slope: the next row's shadow lies at its top
        foot = 1 - round_foot * (2 * u - 1) ** 2      # where this tile ends
        lap, side = np.clip(1 - (v - foot + 1) / .16, 0, 1), joint(u, .03)
        below = np.clip((v - foot) / .05, 0, 1)
        shade = 1 + .10 * stone + .07 * (v - .5) - .20 * side - .26 * np.where(v < .2, lap, 0) - .24 * below
        write(name, colour, shade, 512, 256)

    write("asphalt", "asphalt", 1 + .035 * cloudy(1024, .10, 11) + .05 * cloudy(1024, .006, 12), 256, 256)


if __name__ == "__main__":
    main()
