"""Pictures of the furniture for the shop, drawn by the game itself: assets/textures/Furniture.

    /usr/bin/python3 art/town/goods.py             needs the Debian package python3-pil, and a built game
    /usr/bin/python3 art/town/goods.py sofa rug    only these
"""
import os
import subprocess
import sys
import tempfile

from PIL import Image

ROOT = os.path.normpath(os.path.join(os.path.dirname(os.path.realpath(__file__)), "..", ".."))
OUT = os.path.join(ROOT, "assets", "textures", "Furniture")
WIDE, HIGH = 384, 260


def fill(picture):
    """The part of it that the piece fills, with a narrow margin."""
    left, top, right, bottom = picture.getchannel("A").point(lambda a: 255 * (a > 140)).getbbox()
    wide = 1.08 * max(right - left, (bottom - top) * WIDE / HIGH)
    x, y = (left + right - wide) / 2, (top + bottom - wide * HIGH / WIDE) / 2
    part = (x, y, x + wide, y + wide * HIGH / WIDE)
    return picture.transform((3 * WIDE, 3 * HIGH), Image.Transform.EXTENT, part, Image.Resampling.BICUBIC)


def draw(name):
    with tempfile.TemporaryDirectory() as folder:
        path = os.path.join(folder, name + ".png")
        subprocess.run([os.path.join(ROOT, "play"), "--shot", "furnish/" + name, path, "--size", "1440x1080", "--cutout", "true",
                        "--seconds", "0.1"], cwd=ROOT, check=True, stdout=subprocess.DEVNULL)
        picture = fill(Image.open(path).convert("RGBA")).resize((WIDE, HIGH), Image.LANCZOS)
    picture.quantize(256, Image.Quantize.FASTOCTREE).save(os.path.join(OUT, name + ".png"), optimize=True)


def main():
    os.makedirs(OUT, exist_ok=True)
    models = sorted(name[:-4] for name in os.listdir(os.path.join(ROOT, "assets", "models", "furnish")))
    for name in sys.argv[1:] or models:
        draw(name)


if __name__ == "__main__":
    main()
