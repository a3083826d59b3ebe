"""Paints the signs of the town's adverts: python3 art/interface/adverts.py

Needs rsvg-convert, from Debian's librsvg2-bin. Writes assets/textures/adverts/*.png, large enough for a whole screen.
"""
import math
import pathlib
import subprocess

from icons import CUT, ICONS

OUT = pathlib.Path(__file__).resolve().parents[2] / "assets" / "textures" / "adverts"
CREAM = "#fff3d6"
SIGNS = {"kettle": ("food", "#17407a"), "wash": ("wash", "#0f6e77"), "lantern": ("ticket", "#4a2a63"), "parts": ("tyre", "#8a3b1e")}


def sign(icon, ink):
    drawing = ICONS[icon].replace('"white"', f'"{ink}"').replace(f'"{CUT}"', f'"{CREAM}"')
    return (f'<circle cx="64" cy="64" r="63" fill="{CREAM}"/><circle cx="64" cy="64" r="57.5" fill="none" stroke="{ink}" stroke-width="1.5"/>'
            f'<g transform="translate(29.5 29.5) scale(1.08)">{drawing}</g>')


def rays(count=16):
    """Every second one of them, fading outwards."""
    def point(step):
        angle = 2 * math.pi * step / (2 * count)
        return f"{64 + 96 * math.sin(angle):.2f} {64 - 96 * math.cos(angle):.2f}"
    wedges = "".join(f"M64 64L{point(step)} {point(step + 1)}z" for step in range(0, 2 * count, 2))
    return ('<radialGradient id="fade"><stop offset=".2" stop-color="#fff"/><stop offset="1" stop-color="#fff" stop-opacity="0"/></radialGradient>'
            f'<path d="{wedges}" fill="url(#fade)"/>')


def paint(name, size, drawing):
    svg = f'<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 128 128" width="{size}" height="{size}">{drawing}</svg>'
    subprocess.run(["rsvg-convert", "-o", OUT / f"{name}.png"], input=svg.encode(), check=True)


OUT.mkdir(exist_ok=True)
for name, (icon, ink) in SIGNS.items():
    paint(name, 448, sign(icon, ink))
paint("rays", 640, rays())
