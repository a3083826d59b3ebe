"""Paints the tickets that pay for services: python3 art/interface/passes.py

Needs rsvg-convert, from Debian's librsvg2-bin. Writes assets/textures/EconomyV2/freepass_*.png.
"""
import pathlib
import subprocess

from icons import CUT, ICONS, line, shape

OUT = pathlib.Path(__file__).resolve().parents[2] / "assets" / "textures" / "EconomyV2"
SIZE = 144
INK, BLUE, SHADE = "#0d2a44", "#59d1ff", "#2590cf"
SERVICES = {"inspection": "search", "wash": "wash", "negotiation": "talk", "repair": "wrench", "towing": "tow",
            "refuelling": "fuel", "detailing": "polish", "bus": "bus", "paint": "paint"}

TICKET = "M6 12H58V25a7 7 0 0 0 0 14V52H6V39a7 7 0 0 0 0-14z"


def ticket(icon):
    drawing = ICONS[icon].replace('"white"', f'"{INK}"').replace(f'"{CUT}"', f'"{BLUE}"')
    return (f'<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 64 64" width="{SIZE}" height="{SIZE}">'
            f'<g transform="translate(0 3)">{shape(TICKET, SHADE)}</g>{shape(TICKET, BLUE)}'
            f'{line("M17 17v30M47 17v30", 2, SHADE)}<g transform="translate(20 20) scale(.375)">{drawing}</g></svg>')


OUT.mkdir(exist_ok=True)
for service, icon in SERVICES.items():
    subprocess.run(["rsvg-convert", "-o", OUT / f"freepass_{service}.png"], input=ticket(icon).encode(), check=True)
