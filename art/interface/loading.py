"""Paints what the loading screen shows: python3 art/interface/loading.py

Needs rsvg-convert, from Debian's librsvg2-bin, and Open Sans. Writes assets/textures/loading/.

The evening is wider and higher than any screen: it stands on the lower edge and is cut at the sides and above.
"""
import math
import pathlib
import subprocess

OUT = pathlib.Path(__file__).resolve().parents[2] / "assets" / "textures" / "loading"
WIDTH, HEIGHT = 2880, 1440
GROUND = 1072  # where the houses stand


def ellipse(x, y, rx, ry, colour, extra=""):
    return f'<ellipse cx="{x:.1f}" cy="{y:.1f}" rx="{rx:.1f}" ry="{ry:.1f}" fill="{colour}" {extra}/>'


def rect(x, y, width, height, colour, radius=0, extra=""):
    return (f'<rect x="{x:.1f}" y="{y:.1f}" width="{width:.1f}" height="{height:.1f}" rx="{radius}" '
            f'fill="{colour}" {extra}/>')


def path(line, colour, extra=""):
    return f'<path d="{line}" fill="{colour}" {extra}/>'


def hills(base, height, length, shift, colour):
    points = [f"{x} {base - height * math.sin(x / length + shift) - height * 0.4 * math.sin(x / length * 2.3):.1f}"
              for x in range(0, WIDTH + 1, 40)]
    return path(f"M0 {HEIGHT}L" + "L".join(points) + f"L{WIDTH} {HEIGHT}Z", colour)


# --- the town ----------------------------------------------------------------------------------------------

GRADIENTS = """
<linearGradient id="sky" x2="0" y2="1"><stop stop-color="#0a1229"/><stop offset=".34" stop-color="#1b2756"/>
 <stop offset=".6" stop-color="#46508f"/><stop offset=".78" stop-color="#b8707c"/><stop offset=".92" stop-color="#f09a62"/>
 <stop offset="1" stop-color="#ffc65a"/></linearGradient>
<radialGradient id="sun"><stop offset=".5" stop-color="#ffe6a0"/><stop offset=".52" stop-color="#ffdf95" stop-opacity=".45"/>
 <stop offset="1" stop-color="#ffb070" stop-opacity="0"/></radialGradient>
<radialGradient id="lamp"><stop stop-color="#ffe6a0" stop-opacity=".85"/><stop offset=".25" stop-color="#ffd98a" stop-opacity=".3"/>
 <stop offset="1" stop-color="#ffcc70" stop-opacity="0"/></radialGradient>
<linearGradient id="pool" x2="0" y2="1"><stop stop-color="#ffdf95" stop-opacity=".4"/><stop offset="1" stop-color="#ffdf95" stop-opacity="0"/></linearGradient>
<linearGradient id="beam"><stop stop-color="#fff0b8" stop-opacity=".8"/><stop offset="1" stop-color="#fff0b8" stop-opacity="0"/></linearGradient>
<linearGradient id="near" x2="0" y2="1"><stop stop-color="#17304a"/><stop offset=".45" stop-color="#0d1733"/><stop offset="1" stop-color="#070d20"/></linearGradient>
<linearGradient id="paint" x2="0" y2="1"><stop stop-color="#dd8a7c"/><stop offset=".42" stop-color="#cf5f4e"/>
 <stop offset=".5" stop-color="#c9503f"/><stop offset="1" stop-color="#8b3d3d"/></linearGradient>
"""


def window(x, y, is_lit):
    glass = "#ffcc45" if is_lit else "#232449"
    frame = "#c98f2c" if is_lit else "#1d1d40"
    return rect(x, y, 22, 28, glass, 2) + rect(x + 10, y, 2, 28, frame) + rect(x, y + 12, 22, 2, frame)


def house(x, width, height, number):
    wall, roof = [("#2f2e5c", "#232148"), ("#38355f", "#282550"), ("#2b2b57", "#201f45")][number % 3]
    top = GROUND - height
    drawing = rect(x + width * 0.68, top - 62, 16, 50, roof)  # the chimney
    drawing += rect(x, top, width, height, wall)
    drawing += path(f"M{x - 7} {top + 4}L{x + width / 2} {top - 50}L{x + width + 7} {top + 4}Z", roof)
    columns = 2 if width < 112 else 3
    for floor in range((height - 34) // 46):
        for column in range(columns):
            left = x + (column + 0.5) * width / columns - 11
            drawing += window(left, top + 16 + floor * 46, (number * 5 + floor * 3 + column * 7) % 5 < 3)
    drawing += rect(x + width / 2 - 11, GROUND - 34, 22, 36, "#1a1a3c", 2)
    return drawing


def clock_tower(x):
    top = GROUND - 286
    drawing = rect(x, top, 78, 290, "#2b2b57") + path(f"M{x - 8} {top + 2}L{x + 39} {top - 78}L{x + 86} {top + 2}Z", "#1f1e44")
    drawing += rect(x - 4, top + 74, 86, 7, "#1f1e44") + ellipse(x + 39, top + 38, 23, 23, "#1f1e44")
    drawing += ellipse(x + 39, top + 38, 19, 19, "#ffe6a0")
    drawing += f'<path d="M{x + 39} {top + 25}V{top + 38}L{x + 48} {top + 43}" stroke="#2b2b57" stroke-width="4" fill="none" stroke-linecap="round"/>'
    return drawing + "".join(window(x + 28, top + 104 + i * 58, i != 1) for i in range(3))


def tree(x, size, colour):
    drawing = rect(x - 4, GROUND - size * 0.5, 8, size * 0.5 + 4, "#1d2347")
    for dx, dy, part in ((-0.24, 0.62, 0.3), (0.24, 0.64, 0.28), (0, 0.92, 0.34), (0, 0.62, 0.36)):
        drawing += ellipse(x + dx * size, GROUND - dy * size, part * size, part * size, colour)
    return drawing


def town():
    drawing, x = "", -60
    widths = (108, 92, 128, 98, 116, 88, 134, 104, 96, 122, 110, 90)
    heights = (104, 136, 118, 168, 108, 146, 126, 102, 156, 116)
    number = 0
    while x < WIDTH + 40:
        if number == 9:
            drawing += clock_tower(x)
            x += 84
        width, height = widths[number % 12], heights[number % 10]
        drawing += house(x, width, height, number)
        x += width + 3
        if number % 3 == 2:
            drawing += tree(x + 30, 92 + number % 4 * 12, "#27476a" if number % 2 else "#23405f")
            x += 62
        number += 1
    return drawing


def street_lamp(x):
    drawing = ellipse(x, 972, 96, 96, "url(#lamp)")
    drawing += path(f"M{x - 9} 984L{x - 92} 1118H{x + 92}L{x + 9} 984Z", "url(#pool)", 'opacity=".5"')
    drawing += rect(x - 3, 984, 6, 124, "#15183a") + rect(x - 8, 1098, 16, 12, "#15183a", 3)
    drawing += path(f"M{x - 12} 960H{x + 12}L{x + 8} 986H{x - 8}Z", "#ffe9b0") + path(f"M{x - 16} 961L{x} 946L{x + 16} 961Z", "#15183a")
    return drawing


def coupe():
    """592 units long, its front to the right."""
    body = ("M30 162 30 126C31 108 38 100 52 96L112 86C150 56 176 40 210 36 252 31 286 34 308 42 336 54 356 70 380 88 440 92 "
            "506 98 538 110 556 118 564 128 564 144L563 162C562 170 558 173 548 173H44C34 173 31 170 30 162Z")
    glass = ("M138 84C164 64 186 50 212 46L232 44V84Z", "M246 43C272 42 290 45 304 51 322 60 336 72 350 85L246 85Z")
    drawing = f'<clipPath id="body"><path d="{body}"/></clipPath><clipPath id="glass">{"".join(path(each, "#000") for each in glass)}</clipPath>'
    drawing += ellipse(296, 211, 290, 11, "#0a1024", 'opacity=".55"') + path(body, "url(#paint)")
    drawing += '<g clip-path="url(#body)">' + rect(0, 156, 600, 30, "#232a45") + rect(0, 152, 600, 4, "#fff", 0, 'opacity=".22"')
    drawing += rect(0, 108, 600, 4, "#fff", 0, 'opacity=".28"')
    drawing += '<path d="M176 88C184 116 186 140 200 166M352 90C358 114 354 142 340 166" fill="none" stroke="#6c2f3b" stroke-width="3" opacity=".8"/></g>'
    drawing += "".join(path(each, "#233a5c", 'stroke="#6c2f3b" stroke-width="3"') for each in glass)
    drawing += '<g clip-path="url(#glass)">' + path("M60 100 150 10H220L130 100ZM250 100 340 10H366L276 100Z", "#a9d3e6", 'opacity=".45"') + "</g>"
    drawing += rect(206, 100, 24, 6, "#6c2f3b", 3) + path("M31 108h30v16H31Z", "#ff4b63")
    drawing += path("M530 112C552 116 560 124 562 134L524 128Z", "#fff4cf") + path("M352 78h18v14h-14Z", "#8b3d3d")
    for x in (124, 458):
        drawing += ellipse(x, 170, 47, 47, "#141930") + ellipse(x, 172, 41, 41, "#20253f")
        drawing += ellipse(x, 172, 28, 28, "#c8cfdf") + ellipse(x, 172, 23, 23, "#7f8aa6")
        drawing += "".join(path(f"M{x - 5} 172L{x - 3.5} 148H{x + 3.5}L{x + 5} 172Z", "#dfe5f0", f'transform="rotate({turn} {x} 172)"')
                           for turn in range(0, 360, 72)) + ellipse(x, 172, 7, 7, "#eef2f8")
    return drawing


def flower(x, y, size, colour):
    petals = "".join(ellipse(0, -12, 8, 12, colour, f'transform="rotate({turn})"') for turn in range(0, 360, 72))
    return (f'<g transform="translate({x} {y}) scale({size:.2f})"><path d="M0 0C3 16 2 26 -3 42" stroke="#3c7a66" stroke-width="5" fill="none"/>'
            f'<path d="M1 26C12 14 20 16 22 18 18 26 10 30 1 30Z" fill="#3c7a66"/>{petals}{ellipse(0, 0, 6, 6, "#7a4a10")}</g>')


def evening():
    drawing = rect(0, 0, WIDTH, 1080, "url(#sky)")
    for i in range(150):
        x, y = i * 389 % WIDTH, i * 173 % 700
        drawing += ellipse(x, y, 1.3 + i % 3 * 0.8, 1.3 + i % 3 * 0.8, "#fff", f'opacity="{(0.25 + i % 4 * 0.17) * (1 - y / 800):.2f}"')
    drawing += ellipse(1120, 930, 390, 390, "url(#sun)")
    drawing += hills(905, 34, 420, 0.6, "#a35a72") + hills(960, 26, 330, 2.4, "#5d4370") + hills(1004, 14, 210, 1.1, "#46396b")
    drawing += town()
    drawing += path(f"M0 {GROUND - 2}H{WIDTH}V1110H0Z", "#4a4670") + rect(0, 1104, WIDTH, 6, "#8f83a8") + rect(0, 1110, WIDTH, 130, "#34335a")
    drawing += "".join(rect(x, 1164, 96, 9, "#ffe6a0", 4, 'opacity=".7"') for x in range(-30, WIDTH, 180))
    drawing += "".join(street_lamp(x) for x in (210, 640, 1070, 2650))
    drawing += path("M1972 1112 2480 1052V1226L1972 1137Z", "url(#beam)")
    drawing += f'<g transform="translate(1386 970) scale(1.047)">{coupe()}</g>'
    drawing += path(f"M0 1222C400 1196 900 1238 1300 1216S2200 1198 {WIDTH} 1226V{HEIGHT}H0Z", "url(#near)")
    for i in range(64):
        size = 0.5 + i * 7 % 5 * 0.14
        drawing += flower((i * 47 + i % 3 * 11) % WIDTH, 1206 + i * 29 % 44, size, ("#ffcc45", "#ffcc45", "#e63d59", "#fff4cf")[i % 4])
    return drawing


# --- the name ----------------------------------------------------------------------------------------------

def name():
    def letters(dy, colour):
        style = f'font-family="Open Sans" font-weight="700" font-size="176" fill="{colour}" letter-spacing="2"'
        return (f'<text x="1076" y="{160 + dy}" text-anchor="end" {style}>BRASSMEAD</text>'
                f'<text x="1219" y="{160 + dy}" {style}>W</text>')
    petals = "".join(ellipse(1148, 71, 11, 17, "#ffe9ae", f'transform="rotate({turn} 1148 97)"') for turn in range(0, 360, 72))
    drawing = letters(9, "#9c6a12") + '<circle cx="1148" cy="106" r="58" fill="none" stroke="#9c6a12" stroke-width="19"/>'
    drawing += letters(0, "#ffcc45") + '<circle cx="1148" cy="97" r="58" fill="#0d1733" stroke="#ffcc45" stroke-width="19"/>'
    return drawing + petals + ellipse(1148, 97, 8, 8, "#e63d59")


# --- what flies and flashes --------------------------------------------------------------------------------

def emblem(x, y, scale, colour):
    petals = "".join(ellipse(0, -12, 7, 11, colour, f'transform="rotate({turn})"') for turn in range(0, 360, 72))
    return f'<g transform="translate({x} {y}) scale({scale})">{petals}</g>'


def banknote(is_front):
    paper, ink = ("#bfe3b4", "#2f7d55") if is_front else ("#a9d6ae", "#2c6f58")
    drawing = rect(4, 4, 346, 142, paper, 10, f'stroke="{ink}" stroke-width="5"')
    drawing += rect(18, 18, 318, 114, "none", 5, f'stroke="{ink}" stroke-width="3"')
    if is_front:
        drawing += ellipse(177, 75, 46, 46, ink) + emblem(177, 75, 1.5, paper)
        for x in (66, 288):
            drawing += f'<text x="{x}" y="91" text-anchor="middle" font-family="Open Sans" font-weight="700" font-size="46" fill="{ink}">50</text>'
    else:
        for i in range(5):
            drawing += f'<path d="M34 {42 + i * 16}C110 {20 + i * 18} 240 {74 + i * 10} 320 {40 + i * 16}" stroke="{ink}" stroke-width="3" fill="none" opacity=".6"/>'
        drawing += rect(137, 45, 80, 60, paper, 8, f'stroke="{ink}" stroke-width="4"') + emblem(177, 75, 1, ink)
    return f'<g transform="translate(8 9)">{drawing}</g>'  # room around it keeps its edges smooth when it turns


def glint():
    rays = "M60 2C62 44 76 58 118 60 76 62 62 76 60 118 58 76 44 62 2 60 44 58 58 44 60 2Z"
    return ('<radialGradient id="shine"><stop stop-color="#fff4cf" stop-opacity=".8"/><stop offset="1" stop-color="#fff4cf" stop-opacity="0"/>'
            '</radialGradient>' + ellipse(60, 60, 34, 34, "url(#shine)") + path(rays, "#fffbe8"))


def tip():
    return ('<radialGradient id="tip"><stop stop-color="#fff4cf" stop-opacity=".7"/><stop offset=".2" stop-color="#ffe9b0" stop-opacity=".28"/>'
            '<stop offset="1" stop-color="#ffcc45" stop-opacity="0"/></radialGradient>' + ellipse(90, 40, 90, 40, "url(#tip)"))


def shimmer():
    return ('<linearGradient id="band"><stop stop-color="#fff" stop-opacity="0"/><stop offset=".5" stop-color="#fff" stop-opacity=".75"/>'
            '<stop offset="1" stop-color="#fff" stop-opacity="0"/></linearGradient>' + rect(0, 0, 128, 16, "url(#band)"))


PICTURES = {
    "evening": (WIDTH, HEIGHT, evening),
    "name": (1400, 190, name),
    "bill_front": (370, 168, lambda: banknote(True)),
    "bill_back": (370, 168, lambda: banknote(False)),
    "glint": (120, 120, glint),
    "tip": (180, 80, tip),
    "shimmer": (128, 16, shimmer),
}


def main():
    OUT.mkdir(exist_ok=True)
    for file, (width, height, make) in PICTURES.items():
        drawing = (f'<svg xmlns="http://www.w3.org/2000/svg" width="{width}" height="{height}"><defs>{GRADIENTS}</defs>'
                   f"{make()}</svg>")
        subprocess.run(["rsvg-convert", "-o", OUT / f"{file}.png"], input=drawing.encode(), check=True)


if __name__ == "__main__":
    main()
