"""Paints the sheet over a sealed car: python3 art/interface/sealed.py

Needs rsvg-convert, from Debian's librsvg2-bin. Writes assets/textures/EconomyV2/sealed_cover.png.
"""
import pathlib
import subprocess

from loading import ellipse, path

OUT = pathlib.Path(__file__).resolve().parents[2] / "assets" / "textures" / "EconomyV2" / "sealed_cover.png"
WIDTH, HEIGHT = 670, 272
PLUM, CREAM, CORD = "#8c3158", "#fff4e4", "#ffcc45"
OUTLINE = ("M24 242C16 170 52 138 120 126 166 60 222 26 340 24 460 24 520 60 562 120 636 132 656 166 650 242 634 252 620 252 "
           "604 242 588 252 572 252 556 242H120C104 252 88 252 72 242 56 252 40 252 24 242Z")
SHADE = "M24 242C16 170 52 138 120 126 146 180 138 220 120 260H24ZM650 242C656 166 636 132 562 120 542 180 550 220 570 260h80Z"


def sheet():
    stripes = "".join(path(f"M{48 + k * 88} 296Q{70 + k * 78} 120 {192 + k * 42} 10h22Q{120 + k * 78} 120 {92 + k * 88} 296Z", CREAM)
                      for k in range(8))
    return (f'<clipPath id="sheet"><path d="{OUTLINE}"/></clipPath>' + ellipse(336, 252, 326, 15, "#040816", 'opacity=".7"')
            + f'<g clip-path="url(#sheet)"><rect width="{WIDTH}" height="{HEIGHT}" fill="{PLUM}"/>{stripes}'
            + path(SHADE, "#0d1733", 'opacity=".16"') + "</g>")


def cord():
    return (f'<g fill="none" stroke="{CORD}" stroke-width="8" stroke-linecap="round"><path d="M26 191C180 215 500 215 648 191"/>'
            '<path d="M320 204l-22 44M340 204l18 42"/></g>' + ellipse(330, 205, 11, 11, CORD))


def main():
    picture = f'<svg xmlns="http://www.w3.org/2000/svg" width="{WIDTH}" height="{HEIGHT}">{sheet()}{cord()}</svg>'
    subprocess.run(["rsvg-convert", "-o", OUT], input=picture.encode(), check=True)


if __name__ == "__main__":
    main()
