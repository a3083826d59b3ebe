"""What the store's cards and the offers are made of. The interface tints all that is white."""
from frames import arc, edge, rect
from icons import COLOURED, ICONS

LIP = 7


def enamel(width, height, radius, shine):
    """Light from above, on a lip that is as dark as the tint allows."""
    drawing = (rect(0, LIP, width, height - LIP, radius, "#8c8c8c") + rect(0, 0, width, height - LIP, radius) +
               f'<linearGradient id="{shine}" x2="0" y2="1"><stop stop-color="#000" stop-opacity="0"/>'
               f'<stop offset="1" stop-color="#000" stop-opacity=".1"/></linearGradient>' +
               rect(0, 0, width, height - LIP, radius, f"url(#{shine})"))
    return width, height, (radius, radius + LIP, radius, radius), drawing


def inner():
    """Drawn whole, however large the card is: its corners are small enough for that."""
    drawing = ('<linearGradient id="shop_inner" x2="0" y2="1"><stop stop-color="#fff"/><stop offset=".45" stop-color="#e0e0e0"/>'
               '<stop offset="1" stop-color="#b4b4b4"/></linearGradient>' + rect(0, 0, 128, 128, 4, "url(#shop_inner)"))
    return 128, 128, (0,) * 4, drawing


def card():
    drawing = ('<linearGradient id="shop_card" x2="0" y2="1"><stop stop-color="#2a3f7c"/><stop offset="1" stop-color="#15224c"/>'
               "</linearGradient>" + edge(0, 0, 64, 128, 20, 4, "#4560a6", "url(#shop_card)"))
    return 64, 128, (24,) * 4, drawing


def double():
    return 150, 150, (0,) * 4, ('<circle cx="75" cy="78" r="70" opacity=".35"/><circle cx="75" cy="73" r="72" fill="#fff"/>'
                                '<circle cx="75" cy="73" r="65" fill="#e63d59"/>')


def pile(kind, rows):
    """Rows of pieces, from the hindmost."""
    size, step = 80, 40
    width, drawing = size + step * (max(rows) - 1), ""
    height = size + 30 * (len(rows) - 1)
    for row, count in enumerate(rows):
        for i in sorted(range(count), key=lambda place: -abs(place - (count - 1) / 2)):
            x = width / 2 + step * (i - (count - 1) / 2) - size / 2
            drawing += f'<g transform="translate({x} {30 * row}) scale({size / 64})">{COLOURED[kind]}</g>'
    return width, height, (0,) * 4, drawing


def no_adverts():
    drawing = (rect(50, 66, 130, 96, 14, "#59d1ff") + rect(58, 74, 114, 80, 8, "#0a1124") +
               '<path d="M102 94L136 114L102 134Z" fill="#59d1ff"/>' + arc(115, 96, 0, 359.9, 22, "#e63d59") +
               '<path d="M48 48L182 182" stroke="#e63d59" stroke-width="22"/>')
    return 230, 230, (0,) * 4, drawing


def bill_free():
    paper = "M44 12H150V176L132 160L115 176L97 160L79 176L62 160L44 176Z"
    lines = "".join(rect(62, y, width, 12, 6, "#9eb3d6") for y, width in ((42, 70), (70, 50), (98, 70)))
    drawing = (f'<path d="{paper}" fill="#fff4e4"/>{lines}<circle cx="146" cy="142" r="46" fill="#fff"/>'
               '<circle cx="146" cy="142" r="40" fill="#45bf66"/>'
               '<path d="M126 143L141 158L168 128" fill="none" stroke="#fff" stroke-width="13" stroke-linecap="round" stroke-linejoin="round"/>')
    return 204, 194, (0,) * 4, drawing


def glow():
    drawing = ('<radialGradient id="shop_glow"><stop stop-color="#fff" stop-opacity=".7"/><stop offset=".5" stop-color="#fff" stop-opacity=".34"/>'
               '<stop offset="1" stop-color="#fff" stop-opacity="0"/></radialGradient><circle cx="128" cy="128" r="128" fill="url(#shop_glow)"/>')
    return 256, 256, (0,) * 4, drawing


def wheel_token():
    drawing = ('<circle cx="64" cy="68" r="58" fill="#3f2468"/><circle cx="64" cy="62" r="58" fill="#9b6fd8"/><circle cx="64" cy="62" r="46" fill="#5b3a94"/>'
               f'<g transform="translate(32 29)">{ICONS["star_plain"].replace("white", "#d9c2ff")}</g>')
    return 128, 128, (0,) * 4, drawing


def crown():
    return 64, 64, (0,) * 4, ICONS["crown"].replace("white", "#ffcc45")


def test_stripes():
    """Yellow and black, as around building sites."""
    bars = "".join(f'<path d="M{x} 44L{x + 44} 0H{x + 64}L{x + 20} 44Z" fill="#2a1c02"/>' for x in range(-60, 200, 40))
    clip = '<clipPath id="shop_test"><rect width="200" height="44" rx="12"/></clipPath>'
    return 200, 44, (14, 0, 14, 0), f'{clip}<g clip-path="url(#shop_test)">{rect(0, 0, 200, 44, 0, "#ffcc45")}{bars}</g>'


PILES = {1: (3,), 2: (3, 4), 3: (3, 4, 6)}
SPRITES = {
    "shop_frame": lambda: enamel(64, 72, 24, "shop_frame_shine"),
    "shop_price": lambda: enamel(56, 64, 18, "shop_price_shine"),
    "shop_inner": inner,
    "shop_card": card,
    "shop_glow": glow,
    "shop_double": double,
    "wheel_token": wheel_token,
    "shop_test": test_stripes,
    "EconomyV2/perk_noads": no_adverts,
    "EconomyV2/perk_billfree": bill_free,
    "EconomyV2/perk_crown": crown,
} | {f"iap_{kind}{size}": lambda kind=kind, rows=rows: pile(kind, rows)
     for kind in ("coin", "gem") for size, rows in PILES.items()}
