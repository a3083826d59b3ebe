"""Draws all sprites of the interface into one sheet: python3 art/interface/atlas.py

Needs rsvg-convert, from Debian's librsvg2-bin. Writes assets/textures/interface.png and interface.txt.
"""
import pathlib
import subprocess

import above
import notifications
import shop
from frames import FRAMES, GRADIENTS
from icons import COLOURED, ICONS

WIDTH = 1024
GAP = 2
TEXT_NAMES = {"0": "coin", "MoneyIcon": "coin", "Icon_Gem": "gem", "coin1": "coin"}  # what texts and code call their sprites
SKILL_NAMES = {"skill_cash": "coin", "skill_rate": "talk", "skill_flow": "people", "skill_driving": "speed", "skill_damage": "shield",
               "skill_fuel": "fuel", "skill_repair": "wrench", "skill_time": "clock", "skill_paint": "paint",
               "reward_wheel": "prize_wheel", "reward_coins": "coin"}
OUT = pathlib.Path(__file__).resolve().parents[2] / "assets" / "textures"


def all_sprites():
    """(name, width, height, border, drawing); icons are 64 units wide and drawn at twice that."""
    of_band = {notifications.FOLDER + name: make for name, make in notifications.FRAMES.items()}
    for name, make in (FRAMES | of_band | above.SPRITES | shop.SPRITES).items():
        yield (name, *make())
    of_band = {notifications.FOLDER + name: drawing for name, drawing in notifications.ICONS.items()}
    for name, drawing in (ICONS | of_band).items():
        mask = f'<mask id="{name}" maskUnits="userSpaceOnUse" x="0" y="0" width="64" height="64">{drawing}</mask>'
        yield name, 64, 64, (0,) * 4, f'{mask}<rect width="64" height="64" fill="#fff" mask="url(#{name})"/>'
    for name, drawing in COLOURED.items():
        yield name, 64, 64, (0,) * 4, drawing


def pack(sprites):
    """Line by line, the highest first."""
    x = y = line = 0
    for sprite in sorted(sprites, key=lambda each: (-each[2], -each[1], each[0])):
        width, height = sprite[1], sprite[2]
        if x + width > WIDTH:
            x, y, line = 0, y + line + GAP, 0
        yield (*sprite, x, y)
        x += width + GAP
        line = max(line, height)


def main():
    placed = list(pack(all_sprites()))
    height = max(y + sprite_height for _, _, sprite_height, _, _, _, y in placed)
    height = (height + 3) // 4 * 4
    body, lines = [], ["# name x y width height left bottom right top"]
    for name, width, sprite_height, border, drawing, x, y in placed:
        body.append(f'<svg x="{x}" y="{y}" width="{width}" height="{sprite_height}">{drawing}</svg>')
    places = {name: (x, y, width, sprite_height, *border) for name, width, sprite_height, border, _, x, y in sorted(placed)}
    places |= {notifications.FOLDER + name: places[same] for name, same in notifications.SAME.items()}
    places |= {name: places[same] for name, same in TEXT_NAMES.items()}
    places |= {"EconomyV2/Skills/" + name: places[same] for name, same in SKILL_NAMES.items()}
    for name, place in sorted(places.items()):
        lines.append(" ".join(str(value) for value in (name, *place)))
    sheet = (f'<svg xmlns="http://www.w3.org/2000/svg" width="{WIDTH}" height="{height}"><defs>{GRADIENTS}</defs>'
             + "".join(body) + "</svg>")
    subprocess.run(["rsvg-convert", "-o", OUT / "interface.png"], input=sheet.encode(), check=True)
    (OUT / "interface.txt").write_text("\n".join(lines) + "\n")
    print(f"{len(placed)} sprites in {WIDTH} x {height}")


if __name__ == "__main__":
    main()
