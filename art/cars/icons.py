"""Pictures of all cars for lists, drawn by the game itself: assets/textures/CarIconsV3 and CarIconsSmall.

    /usr/bin/python3 art/cars/icons.py             needs the Debian package python3-pil, and a built game
    /usr/bin/python3 art/cars/icons.py 12 30       only these
"""
import os
import subprocess
import sys
import tempfile
from concurrent.futures import ThreadPoolExecutor

from PIL import Image

ROOT = os.path.normpath(os.path.join(os.path.dirname(os.path.realpath(__file__)), "..", ".."))
TEXTURES = os.path.join(ROOT, "assets", "textures")
SIZES = {"CarIconsV3": (384, 240), "CarIconsSmall": (128, 80)}


def cars():
    names = [name[:-4] for name in os.listdir(os.path.join(ROOT, "assets", "templates"))]
    return sorted((name for name in names if name[:3] == "car" and name[3:].isdigit()), key=lambda name: int(name[3:]))


def fill(picture):
    """The part of it that the car fills, with a narrow margin."""
    left, top, right, bottom = picture.getchannel("A").point(lambda a: 255 * (a > 140)).getbbox()
    wide = 1.06 * max(right - left, (bottom - top) * 1.6)
    x, y = (left + right - wide) / 2, (top + bottom - wide / 1.6) / 2
    return picture.transform((1152, 720), Image.Transform.EXTENT, (x, y, x + wide, y + wide / 1.6), Image.Resampling.BICUBIC)


def draw(name):
    with tempfile.TemporaryDirectory() as folder:
        path = os.path.join(folder, name + ".png")
        subprocess.run([os.path.join(ROOT, "play"), "--shot", name, path, "--size", "1152x720", "--cutout", "true",
                        "--seconds", "0.1"],
                       cwd=ROOT, check=True, stdout=subprocess.DEVNULL)
        picture = fill(Image.open(path).convert("RGBA"))
    for kind, size in SIZES.items():
        os.makedirs(os.path.join(TEXTURES, kind), exist_ok=True)
        small = picture.resize(size, Image.LANCZOS).quantize(256, Image.Quantize.FASTOCTREE)
        small.save(os.path.join(TEXTURES, kind, name + ".png"), optimize=True)


def main():
    names = ["car" + number for number in sys.argv[1:]] or cars()
    with ThreadPoolExecutor(3) as pool:
        list(pool.map(draw, names))


if __name__ == "__main__":
    main()
