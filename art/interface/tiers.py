"""The badges of the tiers of cars, from G to A: assets/textures/CarTierIco/carTierIco?.png.

Needs rsvg-convert, from Debian's librsvg2-bin.
"""
import pathlib
import subprocess

OUT = pathlib.Path(__file__).resolve().parents[2] / "assets/textures/CarTierIco"
COLOURS = {"G": "#C9A27E", "F": "#9EB3D6", "E": "#54CC73", "D": "#59D1FF", "C": "#8A74F5", "B": "#FFCC45", "A": "#E63D59"}


def main():
    for letter, colour in COLOURS.items():
        drawing = (f'<svg xmlns="http://www.w3.org/2000/svg" width="96" height="96" viewBox="0 0 96 96">'
                   f'<path d="M48 3 88 18V52C88 72 71 87 48 93 25 87 8 72 8 52V18Z" fill="#0D1733"/>'
                   f'<path d="M48 9 82 22V52C82 69 67 81 48 87 29 81 14 69 14 52V22Z" fill="{colour}"/>'
                   f'<text x="48" y="66" font-family="Open Sans" font-weight="bold" font-size="52" text-anchor="middle" '
                   f'fill="#0D1733">{letter}</text></svg>')
        subprocess.run(["rsvg-convert", "-o", OUT / f"carTierIco{letter}.png"], input=drawing.encode(), check=True)


if __name__ == "__main__":
    main()
