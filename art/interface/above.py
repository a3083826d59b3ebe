"""A car from above, its front to the right, and each part of it that can be dented.

The car is one sprite with colours of its own; over it lie white shapes of its parts, which the interface tints.
"""

WIDTH, HEIGHT = 416, 200

# By the names of the markers: left, top, width and height in the car's picture, and the outline within them.
PARTS = {
    "rear_bumper": (6, 54, 24, 92, "M8 0H24V92H8Q-6 46 8 0Z"),
    "boot": (30, 46, 50, 108, "M4 0H50V108H4Q-4 54 4 0Z"),
    "rear_window": (86, 48, 38, 104, "M0 0L38 12V92L0 104Z"),
    "roof": (130, 58, 104, 84, "M0 0H104V84H0Z"),
    "windscreen": (240, 46, 44, 108, "M0 14L44 0V108L0 94Z"),
    "hood": (290, 44, 86, 112, "M0 0H76Q94 56 76 112H0Z"),
    "front_bumper": (374, 46, 32, 108, "M0 0Q30 6 30 54T0 108Q10 54 0 0Z"),
    "pillar": (84, 24, 40, 16, "M0 0H40V16H0Z"),
    "rear_door": (130, 20, 50, 22, "M0 0H50V22H0Z"),
    "front_door": (186, 20, 56, 22, "M0 0H56V22H0Z"),
}
ALSO = {"pillar": ((248, 24), (84, 160), (248, 160)), "rear_door": ((130, 158),), "front_door": ((186, 158),)}


def car():
    drawing = "".join(f'<rect x="{x}" y="{y}" width="58" height="18" rx="7" fill="#0a1124"/>'
                      for x in (66, 292) for y in (2, 180))
    drawing += '<path d="M36 10H330q76 10 80 90t-80 90H36Q2 186 2 100T36 10Z" fill="#31447a"/>'
    for name, (left, top, _, _, outline) in PARTS.items():
        colour = "#16224a" if name in ("rear_window", "windscreen") else "#4d649f"
        for x, y in ((left, top), *ALSO.get(name, ())):
            drawing += f'<path d="{outline}" transform="translate({x} {y})" fill="{colour}"/>'
    return WIDTH, HEIGHT, (0,) * 4, drawing


def part(name):
    _, _, width, height, outline = PARTS[name]
    return width, height, (0,) * 4, f'<path d="{outline}" fill="#fff"/>'


SPRITES = {"above/car": car} | {"above/" + name: lambda name=name: part(name) for name in PARTS}
