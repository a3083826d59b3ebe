"""Stickers and number plates of the tuning garage, drawn as vectors.

    python3 art/cars/decals.py            needs the Debian packages librsvg2-bin and fonts-open-sans
"""
import math
import os
import subprocess

ROOT = os.path.normpath(os.path.join(os.path.dirname(os.path.realpath(__file__)), "..", ".."))
TEXTURES = os.path.join(ROOT, "assets", "textures")
C = dict(cream="#F7F2E6", ink="#2B2F36", red="#D0432A", brass="#F0B848", sea="#5FA79B", navy="#2F4C74", green="#2F5D50", orange="#E67F3C",
         rose="#E3A296", sky="#7FB4D6", plum="#7A3B54", wood="#A87849", yolk="#F6B02E", grey="#8C9294", leaf="#5E8C45")


def paint(text):
    for name, value in C.items():
        text = text.replace("$" + name, value)
    return text


def draw(path, wide, high, body):
    path = os.path.join(TEXTURES, path)
    os.makedirs(os.path.dirname(path), exist_ok=True)
    svg = '<svg xmlns="http://www.w3.org/2000/svg" width="%d" height="%d" viewBox="0 0 %d %d">%s</svg>' % (
        wide, high, wide, high, paint(body))
    subprocess.run(["rsvg-convert", "-o", path], input=svg.encode(), check=True)


def cut(body, width=14):
    """A sticker with a white edge, as if cut from a sheet."""
    return ('<g fill="$cream" stroke="$cream" stroke-width="%d" stroke-linejoin="round" stroke-linecap="round" class="edge">%s</g>%s'
            % (2 * width, body.replace('fill="', 'data-f="').replace('stroke="', 'data-s="').replace('stroke-width="', 'data-w="'), body))


def star(x, y, big, small, points, turn=-90):
    return " ".join("%.1f,%.1f" % (x + r * math.cos(a), y + r * math.sin(a)) for k in range(2 * points)
                    for r, a in (((big, small)[k % 2], math.radians(turn + 180 * k / points)),))


def petals(x, y, size, colour):
    out = "".join('<circle cx="%.1f" cy="%.1f" r="%.1f" fill="%s"/>' % (x + size * math.cos(a), y + size * math.sin(a), size * .52, colour)
                  for a in (k * math.pi / 4 for k in range(8)))
    return out


ROUND = '<clipPath id="c"><circle cx="128" cy="128" r="120"/></clipPath><g clip-path="url(#c)">%s</g>'
DISC = '<circle cx="128" cy="128" r="120" fill="%s"/><circle cx="128" cy="128" r="106" fill="none" stroke="%s" stroke-width="6"/>'
TEXT = '<text x="%d" y="%d" font-family="Open Sans" font-weight="bold" font-size="%d" text-anchor="middle" fill="%s">%s</text>'

STICKERS = [
    ("Lucky Seven", 400, DISC % ("$cream", "$ink") + TEXT % (128, 190, 170, "$ink", "7")),
    ("Fried Egg", 200, cut('<path d="M60 60 Q100 8 150 40 Q220 30 226 100 Q250 160 196 196 Q150 250 100 214 Q20 220 30 140 Q12 90 60 60 Z" fill="#FFFFFF"/>',
                           8).replace("$cream", "$ink") + '<circle cx="132" cy="124" r="48" fill="$yolk"/><path d="M104 112 Q112 92 134 90" stroke="#FFF3CF" '
     'stroke-width="9" fill="none" stroke-linecap="round"/>'),
    ("Brass Flower", 600, '<circle cx="128" cy="128" r="120" fill="$green"/>' + petals(128, 128, 62, "$brass")
     + '<circle cx="128" cy="128" r="46" fill="$brass"/><circle cx="128" cy="128" r="27" fill="$green"/>'),
    ("First Aid", 250, cut("".join(                   # for dents that are too small to mend
        '<g transform="rotate(%d 128 128)"><rect x="18" y="96" width="220" height="64" rx="32" fill="$rose"/><rect x="92" y="96" width="72" height="64" '
        'fill="#F1C9BE"/>%s</g>' % (turn, "".join('<circle cx="%d" cy="%d" r="4" fill="$rose"/>' % (106 + 22 * i, 112 + 16 * j) for i in range(3)
                                                 for j in range(3))) for turn in (45, -45)))),
    ("Racing Snail", 450, cut(
        '<path d="M28 196 Q20 150 44 138 Q40 100 34 84 M44 138 Q58 100 66 86" fill="none" stroke="$wood" stroke-width="9" stroke-linecap="round"/>'
        '<path d="M24 200 Q18 140 46 136 Q66 136 68 170 L200 180 Q236 184 240 204 Z" fill="$wood"/>'
        '<circle cx="142" cy="122" r="74" fill="$red"/><circle cx="142" cy="122" r="46" fill="$cream"/>'
        '<path d="M142 48 A74 74 0 0 1 216 122" fill="none" stroke="$brass" stroke-width="10"/>'
        '<circle cx="34" cy="82" r="8" fill="$ink"/><circle cx="68" cy="84" r="8" fill="$ink"/>') + TEXT % (142, 146, 66, "$ink", "1")),
    ("Goose on Duty", 500, ROUND % ('<circle cx="128" cy="128" r="120" fill="$sky"/><path d="M64 238 Q66 150 104 132 Q92 62 140 46 Q188 40 192 84 L236 98 L192 112 '
     'Q176 130 164 132 Q196 170 188 232 A120 120 0 0 1 64 238 Z" fill="$cream"/><path d="M188 82 L240 98 L188 114 Z" fill="$orange"/>'
     '<circle cx="158" cy="80" r="9" fill="$ink"/><path d="M142 62 L172 72" stroke="$ink" stroke-width="8" stroke-linecap="round"/>'
     '<circle cx="128" cy="128" r="114" fill="none" stroke="$navy" stroke-width="14"/>')),
    ("Winged Wheel", 700, '<g transform="translate(14 12) scale(.89)">' + cut(
        "".join('<path d="M%d %d Q%d %d %d %d L%d %d Z" fill="%s"/>' % (128 + s * 40, 96 + 22 * k, 128 + s * (90 - 4 * k), 60 + 24 * k, 128 + s * (124 - 20 * k),
                                                                       66 + 24 * k, 128 + s * 40, 120 + 22 * k, "$brass") for s in (1, -1) for k in range(4))
        + '<circle cx="128" cy="134" r="58" fill="$ink"/><circle cx="128" cy="134" r="36" fill="$cream"/>', 9)
     + "".join('<rect x="124" y="102" width="8" height="64" fill="$ink" transform="rotate(%d 128 134)"/>' % (k * 45)
               for k in range(4))
     + '<circle cx="128" cy="134" r="12" fill="$brass"/></g>'),
    ("Harbour Crew", 500, ROUND % ('<circle cx="128" cy="128" r="120" fill="$navy"/><path d="M8 160 Q38 140 68 160 T128 160 T188 160 T248 160 L236 184 A120 120 0 0 1 20 184 Z" '
     'fill="$sea"/><g fill="none" stroke="$cream" stroke-width="15" stroke-linecap="round"><path d="M128 84 V196 M94 104 H162"/><path d="M66 146 Q76 200 128 202 Q180 200 190 146"/>'
     '<circle cx="128" cy="62" r="19"/></g><circle cx="128" cy="128" r="112" fill="none" stroke="$cream" stroke-width="6"/>')),
    ("This Way Up", 200, '<rect x="10" y="10" width="236" height="236" rx="18" fill="$cream"/>'
     + "".join('<path d="M%d 40 L%d 104 H%d V176 H%d V104 H%d Z" fill="$red"/>' %
               (x, x + 42, x + 18, x - 18, x - 42) for x in (76, 180))
     + '<rect x="34" y="198" width="188" height="16" fill="$red"/>'),
    ("Warm Heart", 350, cut('<path d="M128 226 C40 160 14 110 40 66 C66 26 114 40 128 82 C142 40 190 26 216 66 C242 110 216 160 128 226 Z" fill="$red"/>')
     + '<path d="M56 92 Q62 62 88 62" stroke="#F3B3A5" stroke-width="12" fill="none" stroke-linecap="round"/>'
     '<path d="M92 132 h20 l12 -26 l14 50 l12 -24 h20" stroke="$cream" stroke-width="10" fill="none" stroke-linejoin="round" stroke-linecap="round"/>'),
    ("Borrowed Lightning", 650, cut('<path d="M150 14 L52 142 H114 L92 242 L204 104 H138 Z" fill="$yolk"/>', 12).replace("$cream", "$ink")),
    ("Piglet on Board", 300, '<rect x="40" y="40" width="176" height="176" rx="18" fill="$yolk" transform="rotate(45 128 128)"/><rect x="52" y="52" width="152" height="152" '
     'rx="12" fill="none" stroke="$ink" stroke-width="7" transform="rotate(45 128 128)"/><path d="M74 82 L104 92 L80 118 Z M182 82 L152 92 L176 118 Z" fill="$rose"/>'
     '<circle cx="128" cy="136" r="56" fill="#EDB2A6"/><ellipse cx="128" cy="150" rx="26" ry="19" fill="$rose"/><ellipse cx="119" cy="150" rx="5" ry="8" fill="$plum"/>'
     '<ellipse cx="137" cy="150" rx="5" ry="8" fill="$plum"/><circle cx="104" cy="120" r="7" fill="$ink"/><circle cx="152" cy="120" r="7" fill="$ink"/>'),
]


def frame(ground, edge, inner="", width=12):
    return ('<rect width="512" height="128" rx="16" fill="%s"/>%s<rect x="%g" y="%g" width="%g" height="%g" rx="12" fill="none" stroke="%s" stroke-width="%g"/>'
            % (ground, inner, width / 2, width / 2, 512 - width, 128 - width, edge, width))


FLOWER = '<g opacity=".26">' + petals(256, 64, 27, "$brass") + '</g>'
CHECK = "".join(
    '<rect x="%d" y="%d" width="16" height="16" fill="$ink"/>' %
    (16 *
    i,
    16 *
    j) for i in range(32) for j in (
        0,
        7) if (
            i +
            j) %
             2)
# The name is written in dark letters over the middle: that must stay light and calm.
PLATES = [
    ("Home Grown", frame("#F1EBD8", "$green", FLOWER)), ("Sunflower", frame("#FFD765", "$ink", FLOWER)),
    ("Blue Mondays", frame("#D7E8F2", "$navy",
     '<path d="M0 128 V96 Q32 82 64 96 T128 96 T192 96 T256 96 T320 96 T384 96 T448 96 T512 96 V128 Z" fill="#A9CFE2"/>')),
    ("Last Lap", frame("$cream", "$ink", CHECK, 6)),
    ("Garden Shed", frame("#D9B684", "#7C5638", "".join('<path d="M0 %d Q128 %d 256 %d T512 %d" stroke="#BF9561" stroke-width="4" fill="none"/>' % (
        y, y - 9, y, y + 3) for y in (26, 46, 68, 88, 108)) + "".join('<circle cx="%d" cy="%d" r="6" fill="#7C5638"/>' % c for c in
                                                                       ((24, 24), (488, 24), (24, 104), (488, 104))))),
    ("Temporary Since Spring", '<path d="M6 10 L120 4 L300 9 L506 5 L509 70 L504 122 L380 118 L210 125 L8 121 L3 60 Z" fill="#D4AC77"/>'
     '<path d="M6 42 H506 M6 84 H506" stroke="#C29A66" stroke-width="3"/><g fill="#F3EBD0" opacity=".9"><rect x="-14" y="-12" width="96" height="34" transform="rotate(-24 30 10)"/>'
     '<rect x="430" y="-6" width="96" height="34" transform="rotate(24 480 10)"/><rect x="436" y="104" width="92" height="32" transform="rotate(-22 480 118)"/></g>'),
    ("Polished Brass", frame("#F0CB76", "#A87422", '<path d="M0 0 H512 L400 128 H240 Z" fill="#F7DD9C"/><rect x="18" y="18" width="476" height="92" rx="8" fill="none" '
                             'stroke="#C99338" stroke-width="3"/>')),
    ("Picnic Blanket", frame("$cream", "$red", "".join('<rect x="%d" width="22" height="128" fill="$red" opacity=".16"/>' % x for x in range(12, 512, 44))
                             + "".join('<rect y="%d" width="512" height="22" fill="$red" opacity=".16"/>' % y for y in (10, 54, 98)), 10)),
]


if __name__ == "__main__":
    for number, (_, _, body) in enumerate(STICKERS):
        draw("CarStickers/sticker%d.png" % number, 256, 256, body)
    for number, (_, body) in enumerate(PLATES):
        draw("TuningParts/Plates/plate%d.png" % number, 512, 128, body)
