"""Paints the truck that tows a car home: python3 art/interface/towing.py

Needs rsvg-convert, from Debian's librsvg2-bin. Writes assets/textures/towing/truck.png.
"""
import pathlib
import subprocess

from loading import ellipse, path, rect

OUT = pathlib.Path(__file__).resolve().parents[2] / "assets" / "textures" / "towing"
WIDTH, HEIGHT = 820, 270


def wheel(x, y, size):
    return ellipse(x, y, size, size, "#141930") + ellipse(x, y, size * 0.54, size * 0.54, "#c8cfdf") + ellipse(x, y, size * 0.2, size * 0.2, "#7f8aa6")


def truck():
    drawing = path("M410 190V122H566V78q0-14 14-14h82q16 0 26 14l34 50 54 12q16 4 16 20v40H410Z", "#e8a526")
    drawing += rect(410, 162, 382, 38, "#bf7f14") + path("M590 122V86h68l28 36Z", "#233a5c") + rect(564, 78, 5, 112, "#9c6a12")
    drawing += rect(596, 46, 44, 18, "#ff9d2e", 7) + rect(770, 158, 24, 20, "#fff4cf", 5)
    drawing += '<path d="M540 126 388 54" stroke="#4d5f92" stroke-width="17" stroke-linecap="round"/>'
    drawing += '<path d="M390 56v62" stroke="#c8cfdf" stroke-width="6"/>'
    drawing += '<path d="M390 114a13 13 0 1 1-12 18" fill="none" stroke="#c8cfdf" stroke-width="8" stroke-linecap="round"/>'
    return drawing + wheel(486, 200, 42) + wheel(712, 200, 42)


def car():
    """Its front is on the hook."""
    drawing = path("M8 128V92q0-16 16-18l26-4 44-50q8-10 22-10h96q14 0 24 10l38 42 66 10q26 4 30 30v26q0 10-10 10H18q-10 0-10-10Z", "#d0432a")
    drawing += rect(8, 118, 362, 20, "#9c2f1e", 8) + path("M66 70 102 30q4-4 12-4h38v44Z", "#233a5c")
    drawing += path("M162 26h46q8 0 14 6l36 38H162Z", "#233a5c") + path("M182 70 204 26h14l-22 44Z", "#ffffff", 'opacity=".3"')
    drawing += rect(154, 72, 3, 52, "#9c2f1e") + rect(262, 72, 3, 52, "#9c2f1e") + rect(168, 82, 22, 5, "#9c2f1e", 2)
    drawing += rect(346, 86, 24, 16, "#fff4cf", 6) + rect(6, 88, 10, 18, "#ffb03a", 3)
    return f'<g transform="translate(14 84) rotate(-9 60 130)">{drawing}{wheel(76, 132, 33)}{wheel(296, 132, 33)}</g>'


def main():
    rings = "".join(f'<ellipse cx="410" cy="150" rx="{width}" ry="{height}"/>' for width, height in ((396, 112), (310, 88)))
    drawing = f'<g fill="none" stroke="#59d1ff" stroke-width="4" opacity=".35">{rings}</g>'
    drawing += ellipse(420, 246, 380, 13, "#040816", 'opacity=".6"') + truck() + car()
    OUT.mkdir(exist_ok=True)
    picture = f'<svg xmlns="http://www.w3.org/2000/svg" width="{WIDTH}" height="{HEIGHT}">{drawing}</svg>'
    subprocess.run(["rsvg-convert", "-o", OUT / "truck.png"], input=picture.encode(), check=True)


if __name__ == "__main__":
    main()
