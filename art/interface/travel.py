"""Paints the travel card's road and bus, and the rev counter's face: python3 art/interface/travel.py

Needs rsvg-convert, from Debian's librsvg2-bin. Writes assets/textures/travel/. The road is drawn twice, asleep
and awake: the card uncovers the second one as far as the bus has come.
"""
import pathlib
import subprocess

from loading import ellipse, path, rect

OUT = pathlib.Path(__file__).resolve().parents[2] / "assets" / "textures" / "travel"
WIDTH, HEIGHT = 1200, 180
GROUND = 152


def house(x, width, height, number, is_awake):
    wall = ("#263768", "#2c3f74", "#223160")[number % 3] if is_awake else ("#131d3c", "#162144", "#111a36")[number % 3]
    roof = "#1b2850" if is_awake else "#0f1730"
    top = GROUND - height
    drawing = rect(x + width * 0.7, top - 30, 9, 26, roof) + rect(x, top, width, height, wall)
    drawing += path(f"M{x - 4} {top + 2}L{x + width / 2} {top - 26}L{x + width + 4} {top + 2}Z", roof)
    for floor in range((height - 14) // 26):
        for column in range(2):
            is_lit = is_awake and (number + floor + column * 2) % 3 != 1
            drawing += rect(x + (column + 0.5) * width / 2 - 6, top + 9 + floor * 26, 12, 15, "#ffcc45" if is_lit else roof, 1)
    return drawing


def tree(x, size, is_awake):
    colour = "#2f6a5c" if is_awake else "#14233c"
    return (rect(x - 2, GROUND - size * 0.5, 4, size * 0.5, "#1b2850" if is_awake else "#0f1730")
            + ellipse(x, GROUND - size * 0.72, size * 0.34, size * 0.38, colour))


def road(is_awake):
    drawing, x = "", 14
    for number in range(22):
        if number % 4 == 3:
            drawing += tree(x + 16, 62 + number % 3 * 10, is_awake)
            x += 36
        width = 44 + number * 17 % 20
        if x + width > WIDTH - 10:
            break
        drawing += house(x, width, 46 + number * 29 % 58, number, is_awake)
        x += width + 2
    drawing += rect(0, GROUND, WIDTH, 22, "#ffcc45" if is_awake else "#25345f", 11)
    return drawing + "".join(rect(left, GROUND + 9, 26, 4, "#a06d12" if is_awake else "#3d5085", 2)
                             for left in range(20, WIDTH - 30, 56))


def bus():
    drawing = ellipse(104, 104, 92, 5, "#040818", 'opacity=".6"')
    drawing += rect(8, 14, 192, 80, "#9c2a3c", 14) + rect(8, 10, 192, 78, "#e63d59", 14) + rect(8, 58, 192, 8, "#fff4cf")
    drawing += rect(20, 6, 150, 8, "#b8304a", 4)
    drawing += "".join(rect(x, 22, 27, 28, "#bfe6ff", 5) + path(f"M{x + 4} 50 {x + 16} 22H{x + 23}L{x + 11} 50Z", "#fff", 'opacity=".45"')
                       for x in (20, 52, 84, 116))
    drawing += rect(148, 22, 24, 64, "#12204a", 4) + rect(151, 25, 18, 38, "#bfe6ff", 3) + path("M178 22H188Q198 24 198 36V52H178Z", "#bfe6ff")
    drawing += rect(192, 66, 9, 12, "#fff4cf", 3) + rect(7, 66, 6, 12, "#ffb03a", 2)
    for x in (48, 128):
        drawing += ellipse(x, 90, 18, 18, "#141930") + ellipse(x, 90, 10, 10, "#c8cfdf") + ellipse(x, 90, 4, 4, "#5d6885")
    return drawing


def dial():
    rim = '<linearGradient id="rim" x2="0" y2="1"><stop stop-color="#ffe08a"/><stop offset="1" stop-color="#e8a92f"/></linearGradient>'
    return rim + ellipse(240, 244, 234, 234, "#040818", 'opacity=".5"') + ellipse(240, 238, 236, 236, "url(#rim)") + ellipse(240, 238, 224, 224, "#0d1733")


PICTURES = {"dial": (480, 480, dial), "asleep": (WIDTH, HEIGHT, lambda: road(False)),
            "awake": (WIDTH, HEIGHT, lambda: road(True)), "bus": (208, 112, bus)}


def main():
    OUT.mkdir(exist_ok=True)
    for file, (width, height, make) in PICTURES.items():
        drawing = f'<svg xmlns="http://www.w3.org/2000/svg" width="{width}" height="{height}">{make()}</svg>'
        subprocess.run(["rsvg-convert", "-o", OUT / f"{file}.png"], input=drawing.encode(), check=True)


if __name__ == "__main__":
    main()
