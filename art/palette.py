"""The colours of Brassmeadow: every named cell of the palette, and the two pictures made from them.

    python3 art/palette.py        writes assets/textures/palette.png and palette_surface.png

Both pictures are 32 x 32 cells of 8 x 8 pixels. Rows 0 to 15 hold what light falls on; the same cell
16 rows further down (v + 0.5) holds the colour in which it shines by itself. `palette.png` is sRGB,
`palette_surface.png` linear: R roughness, G metal, B clear coat, A strength of the shine / 16.

Every colour has a twin for rooms, 8 rows below it: "wood in" is "wood" under a lamp that always burns.

Cells keep their place for good: models point at them. New ones go to the end of the table.
"""
import os
import struct
import zlib

CELLS, PIXELS = 32, 8
TEXTURES = os.path.join(os.path.dirname(os.path.realpath(__file__)), "..", "assets", "textures")

MATT, CLOTH, PAINT, METAL = (.9, 0, 0), (.95, 0, 0), (.32, 0, 1), (.35, .6, 0)

# name: colour, (roughness, metal, clear coat)
COLOURS = {
    # car paints
    "tomato": ("#D0432A", PAINT), "brass": ("#D9A13B", PAINT), "sea": ("#5FA79B", PAINT),
    "navy": ("#2F4C74", PAINT), "moss": ("#6B7F45", PAINT), "cream": ("#EFE3C8", PAINT),
    "plum": ("#7A3B54", PAINT), "apricot": ("#E67F3C", PAINT), "sky": ("#7FB4D6", PAINT),
    "pewter": ("#8C9294", (.30, .3, 1)),
    # car parts
    "trim": ("#25282B", (.60, 0, 0)), "tyre": ("#2B2C2E", (.85, 0, 0)), "rim": ("#C9CCCB", METAL),
    "chrome": ("#D8DAD8", (.18, .9, 0)), "grille": ("#1B1D1F", (.50, 0, 0)), "under": ("#141516", (.95, 0, 0)),
    "cabin": ("#5A544C", (.85, 0, 0)), "seat": ("#B5946F", (.80, 0, 0)), "plate": ("#F1EBD8", (.50, 0, 0)),
    "lens": ("#B9C3C4", (.25, .2, 1)), "headlamp": ("#FFF6DF", (.15, 0, 1)), "taillamp": ("#B3261E", (.18, 0, 1)),
    "indicator": ("#F0962E", (.20, 0, 1)),
    # ground
    "asphalt": ("#6C6F73", MATT), "patch": ("#62656A", MATT), "paving": ("#C6B699", MATT),
    "kerb": ("#DDD3BF", (.85, 0, 0)), "line": ("#F3EBD6", (.80, 0, 0)), "yard": ("#B5A78D", MATT),
    "grass": ("#86A550", (.95, 0, 0)), "hill": ("#93AC77", (.95, 0, 0)), "earth": ("#8A6B4E", (.95, 0, 0)),
    # plants
    "leaf": ("#5E8C45", MATT), "leaf light": ("#8FB04E", MATT), "leaf gold": ("#D2A23F", MATT),
    "leaf dark": ("#4A7440", MATT), "leaf rust": ("#C4783A", MATT), "blossom": ("#E9B9AE", MATT),
    "bark": ("#7A5A43", (.95, 0, 0)), "bark pale": ("#C9BFA9", (.95, 0, 0)),
    "petal red": ("#D0432A", MATT), "petal yellow": ("#E2B04A", MATT), "petal white": ("#F7F2E6", MATT),
    "petal rose": ("#E09A93", MATT), "petal violet": ("#8E6AA0", MATT),
    # walls and what belongs to them
    "plaster": ("#F0E2C6", MATT), "rose": ("#D99B82", MATT), "mint": ("#A9C6B0", MATT), "white": ("#F7F2E6", (.70, 0, 0)),
    "brick": ("#B5654A", MATT), "ochre": ("#E0BC7C", MATT), "powder": ("#B4C7D1", MATT), "stone": ("#C9BEA8", MATT),
    "slate": ("#5B6670", (.80, 0, 0)), "roof": ("#A9523C", (.85, 0, 0)), "wood": ("#A87849", (.75, 0, 0)),
    "wood dark": ("#7C5638", (.75, 0, 0)), "wood pale": ("#CBA878", (.75, 0, 0)), "iron": ("#33413F", (.50, .2, 0)),
    "steel": ("#9AA1A2", (.40, .5, 0)), "window": ("#56707A", (.10, 0, 1)), "curtain": ("#8FA3A6", (.12, 0, 1)),
    "lamp": ("#FFF1CF", (.30, 0, 0)), "sign": ("#FBF1D8", (.50, 0, 0)), "green": ("#2F5D50", (.55, 0, 0)),
    "cloud": ("#FFFDF6", (1, 0, 0)), "cardboard": ("#C79B66", MATT), "rubber": ("#3A3C3D", MATT),
    # painted wood and metal of the town: the car colours without their coat
    "door red": ("#B9412E", (.55, 0, 0)), "door brass": ("#C99338", (.55, 0, 0)), "door sea": ("#5FA79B", (.55, 0, 0)),
    "door navy": ("#2F4C74", (.55, 0, 0)), "door moss": ("#6B7F45", (.55, 0, 0)), "door plum": ("#7A3B54", (.55, 0, 0)),
    "door sky": ("#7FB4D6", (.55, 0, 0)),
    # people
    "skin": ("#E2AC86", (.70, 0, 0)), "skin pale": ("#F0C5A4", (.70, 0, 0)), "skin tan": ("#C08A62", (.70, 0, 0)),
    "skin dark": ("#99684A", (.70, 0, 0)), "skin deep": ("#754A34", (.70, 0, 0)), "lips": ("#B9604E", (.60, 0, 0)),
    "hair": ("#4A3429", (.80, 0, 0)), "hair black": ("#26211F", (.75, 0, 0)), "hair blond": ("#D3AE68", (.80, 0, 0)),
    "hair red": ("#A6522F", (.80, 0, 0)), "hair grey": ("#B4B0A8", (.85, 0, 0)), "eye": ("#25282B", (.20, 0, 1)),
    "leather": ("#6B4630", (.60, 0, 0)), "shoe": ("#2E2B2A", (.60, 0, 0)),
    # the same colours, woven: no coat, no shine
    "tomato cloth": ("#D0432A", CLOTH), "brass cloth": ("#D9A13B", CLOTH), "sea cloth": ("#5FA79B", CLOTH),
    "navy cloth": ("#2F4C74", CLOTH), "moss cloth": ("#6B7F45", CLOTH), "cream cloth": ("#EFE3C8", CLOTH),
    "plum cloth": ("#7A3B54", CLOTH), "apricot cloth": ("#E67F3C", CLOTH), "sky cloth": ("#7FB4D6", CLOTH),
    "pewter cloth": ("#8C9294", CLOTH), "green cloth": ("#2F5D50", CLOTH), "slate cloth": ("#5B6670", CLOTH),
    "white cloth": ("#F7F2E6", CLOTH), "trim cloth": ("#25282B", CLOTH), "rose cloth": ("#D99B82", CLOTH),
    "denim cloth": ("#4B6A8C", CLOTH), "sand cloth": ("#C9B28A", CLOTH),
    # what shines, by day in its plain colour
    "headlamp lit": ("#FFF6DF", (.15, 0, 1)), "taillamp lit": ("#B3261E", (.18, 0, 1)),
    "indicator lit": ("#F0962E", (.20, 0, 1)), "lens lit": ("#B9C3C4", (.25, .2, 1)),
    "lamp lit": ("#FFF1CF", (.30, 0, 0)), "window lit": ("#56707A", (.10, 0, 1)),
    "shop lit": ("#8A8F84", (.12, 0, 1)), "sign lit": ("#FBF1D8", (.50, 0, 0)), "bulb lit": ("#FFF1CF", (.30, 0, 0)),
    "curtain lit": ("#93A5A6", (.12, 0, 1)), "ceiling lit": ("#F7F2E6", MATT),
    # more of people: rosy cheeks for every skin, hair
    "cheek": ("#E3A381", (.70, 0, 0)), "cheek pale": ("#F0B89C", (.70, 0, 0)), "cheek tan": ("#BE825D", (.70, 0, 0)),
    "cheek dark": ("#8D5940", (.70, 0, 0)), "cheek deep": ("#60392A", (.70, 0, 0)),
    "lips dark": ("#8A443A", (.60, 0, 0)), "hair brown": ("#7A4E32", (.80, 0, 0)), "hair white": ("#E4DFD3", (.85, 0, 0)),
    # fruit, bread and other goods
    "bread": ("#D2964E", MATT), "crust": ("#A9672F", MATT), "apple red": ("#C23B2C", (.45, 0, 0)),
    "apple green": ("#9DB84A", (.45, 0, 0)), "orange": ("#E8892F", (.50, 0, 0)), "aubergine": ("#5B3A5E", (.40, 0, 0)),
    # faces from near: eyes, the inside of a mouth, soft lips, and the tone of lids, lines and cheeks for every skin
    "iris brown": ("#7A4A2A", (.20, 0, 1)), "iris blue": ("#4E8FBE", (.20, 0, 1)), "iris green": ("#6C9455", (.20, 0, 1)),
    "iris grey": ("#7F949C", (.20, 0, 1)), "iris amber": ("#A5732E", (.20, 0, 1)), "eye white": ("#F6F1E7", (.25, 0, 1)),
    "mouth": ("#5C2A26", (.60, 0, 0)), "lips soft": ("#CC866C", (.60, 0, 0)), "lips tan": ("#A5674F", (.60, 0, 0)),
    "lips red": ("#B23A35", (.45, 0, 0)),
    "crease": ("#CE9470", (.70, 0, 0)), "crease pale": ("#DDAC8B", (.70, 0, 0)), "crease tan": ("#A87450", (.70, 0, 0)),
    "crease dark": ("#82553B", (.70, 0, 0)), "crease deep": ("#603B29", (.70, 0, 0)),
    "blush": ("#E2A581", (.70, 0, 0)), "blush pale": ("#F0BC9D", (.70, 0, 0)), "blush tan": ("#C0865F", (.70, 0, 0)),
    "blush dark": ("#8F5C42", (.70, 0, 0)), "blush deep": ("#613C2C", (.70, 0, 0)),
    # more cloth
    "lime cloth": ("#C6D93B", CLOTH), "wine cloth": ("#8E2F36", CLOTH), "teal cloth": ("#2E7F83", CLOTH),
    "straw cloth": ("#DDBB74", CLOTH), "lilac cloth": ("#A78FB8", CLOTH), "umber cloth": ("#6A5340", CLOTH),
    "silver cloth": ("#DADCD8", (.45, 0, 0)), "leather cloth": ("#6B4630", (.60, 0, 0)),
    # more of cars: black paint, linings, seats and instruments
    "ink": ("#2B2F36", PAINT), "lining": ("#CFC5B0", MATT), "carpet": ("#3A3632", MATT), "seat red": ("#9C3B2C", (.60, 0, 0)),
    "seat cream": ("#E2D3B4", (.65, 0, 0)), "seat grey": ("#7F8587", (.85, 0, 0)), "seat dark": ("#3C3B3C", (.70, 0, 0)),
    "dash wood": ("#7A4B2B", (.30, 0, 1)), "dial": ("#1C1E20", (.35, 0, 1)), "dial lit": ("#F4EAD2", (.60, 0, 0)),
    "screen lit": ("#3E7C93", (.20, 0, 1)),
    # markets, harbour and scrapyard
    "copper": ("#C27A50", (.34, .5, 0)), "patina": ("#79A896", (.70, 0, 0)), "rust": ("#A4623C", MATT),
    "tar": ("#454A4D", (.80, 0, 0)), "hay": ("#DDBF6C", MATT), "concrete": ("#ADA99E", MATT), "sand": ("#E3CFA0", MATT),
    "teal": ("#2F8580", (.55, 0, 0)), "crane yellow": ("#E9AE2C", (.50, 0, 0)), "cloth lit": ("#F4E3BE", CLOTH),
    # neon, burning by day as well
    "neon rose": ("#F2B5C0", (.30, 0, 0)), "neon sea": ("#BFE9E2", (.30, 0, 0)), "neon brass": ("#F6E2AE", (.30, 0, 0)),
    "tube light": ("#FFF8E8", (.30, 0, 0)),
    # a car's pane from afar, with the dark cabin behind it
    "car pane": ("#3A4A52", (.10, 0, 1)),
    # new cells stand here, at the end: every model remembers the places of the older ones
}

# name: colour and strength of the shine, and whether it shines only at night
GLOW = {
    "headlamp lit": ("#FFF0CC", 14, True), "taillamp lit": ("#E0301E", 3, True),
    "indicator lit": ("#FFA030", 4, False), "lens lit": ("#FFE9BE", 2.2, True),
    "lamp lit": ("#FFD08A", 9, True), "window lit": ("#FFC878", 2.2, True), "shop lit": ("#FFCB85", 1.6, True),
    "curtain lit": ("#FFB765", 1.5, True),
    "sign lit": ("#FFE2A8", 2.5, True), "bulb lit": ("#FFD79A", 6, True),
    "ceiling lit": ("#FFE6C0", 3, True), "dial lit": ("#FFD9A0", 1.2, True), "screen lit": ("#58B6D6", .5, False),
    "cloth lit": ("#FFC87A", 1.3, True),
    "neon rose": ("#FF4E72", 3.2, False), "neon sea": ("#3FE0CC", 2.6, False), "neon brass": ("#FFB43C", 3.2, False),
    "tube light": ("#FFF0D2", 2.2, False),
}

PLACE = {name: (i % CELLS, i // CELLS) for i, name in enumerate(COLOURS)}
INDOORS, LAMPLIGHT, LAMP_STRENGTH = 8, (1.0, .84, .62), 1.1


def indoors():
    """The twins: lit by the colour that the lamps give them."""
    for name, (text, finish) in list(COLOURS.items()):
        if name not in GLOW:
            lit = (round(c * tint ** (1 / 2.2)) for c, tint in zip(srgb(text), LAMPLIGHT))
            COLOURS[name + " in"], GLOW[name + " in"] = (text, finish), ("#%02X%02X%02X" % tuple(lit), LAMP_STRENGTH, False)
            PLACE[name + " in"] = (PLACE[name][0], PLACE[name][1] + INDOORS)


def uv(name):
    """The middle of a cell, v from below as Blender counts it."""
    column, row = PLACE[name]
    return (column + .5) / CELLS, 1 - (row + .5) / CELLS


def srgb(text):
    return tuple(int(text[i:i + 2], 16) for i in (1, 3, 5))


def linear(text):
    """sRGB hex to linear light."""
    return tuple(v / 12.92 if v <= .04045 else ((v + .055) / 1.055) ** 2.4 for v in (c / 255 for c in srgb(text)))


indoors()


def write_png(path, width, height, channels, rows):
    """Rows of bytes, top first."""
    def chunk(kind, data):
        return struct.pack(">I", len(data)) + kind + data + struct.pack(">I", zlib.crc32(kind + data))
    head = struct.pack(">IIBBBBB", width, height, 8, {1: 0, 3: 2, 4: 6}[channels], 0, 0, 0)
    data = zlib.compress(b"".join(b"\0" + bytes(row) for row in rows), 9)
    os.makedirs(os.path.dirname(path), exist_ok=True)
    with open(path, "wb") as file:
        file.write(b"\x89PNG\r\n\x1a\n" + chunk(b"IHDR", head) + chunk(b"IDAT", data) + chunk(b"IEND", b""))


def write():
    assert max(row for _, row in PLACE.values()) < CELLS // 2 and not len(PLACE) - len(set(PLACE.values()))
    blank = (255, 0, 255), (255, 0, 0, 0)             # a wrong cell shows
    colour, surface = ([[b[k]] * CELLS for _ in range(CELLS)] for k, b in enumerate((blank, blank)))
    for name, (text, finish) in COLOURS.items():
        column, row = PLACE[name]
        shine, strength, _ = GLOW.get(name, (text, 0, False))
        colour[row][column], colour[row + CELLS // 2][column] = srgb(text), srgb(shine)
        values = tuple(round(255 * v) for v in (*finish, strength / 16))
        surface[row][column] = surface[row + CELLS // 2][column] = values
        if name in GLOW and not name.endswith(" in"):  # what shines by itself is its own twin
            for table in (colour, surface):
                table[row + INDOORS][column] = table[row][column]
                table[row + INDOORS + CELLS // 2][column] = table[row + CELLS // 2][column]
    size = CELLS * PIXELS
    for file, table, channels in (("palette.png", colour, 3), ("palette_surface.png", surface, 4)):
        rows = [[v for cell in row for _ in range(PIXELS) for v in cell] for row in table for _ in range(PIXELS)]
        write_png(os.path.join(TEXTURES, file), size, size, channels, rows)


if __name__ == "__main__":
    write()
