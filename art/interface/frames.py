"""Frames, instruments and other parts of the interface that aren't icons.

Each is a function of nothing that gives (width, height, border, drawing): the border is the width of the frame
that keeps its size when the sprite is stretched, on the left, below, on the right and above.

What the interface tints is white and grey; what has colours of its own says so.
"""
import math

GRADIENTS = """
<linearGradient id="plate" x2="0" y2="1"><stop stop-color="#1c2b57"/><stop offset="1" stop-color="#0f1a3a"/></linearGradient>
<linearGradient id="tool" x2="0" y2="1"><stop stop-color="#22346a"/><stop offset="1" stop-color="#131f45"/></linearGradient>
<linearGradient id="tool_chosen" x2="0" y2="1"><stop stop-color="#33478a"/><stop offset="1" stop-color="#1a2a5c"/></linearGradient>
<linearGradient id="face" x2="0" y2="1"><stop stop-color="#fff"/><stop offset="1" stop-color="#d2d2d2"/></linearGradient>
<linearGradient id="brass" x2="0" y2="1"><stop stop-color="#ffe08a"/><stop offset="1" stop-color="#ffc436"/></linearGradient>
<linearGradient id="knob" x2="0" y2="1"><stop stop-color="#fff"/><stop offset="1" stop-color="#d5def0"/></linearGradient>
<linearGradient id="shine" x2="0" y2="1"><stop stop-color="#fff" stop-opacity=".42"/><stop offset=".9" stop-color="#fff" stop-opacity="0"/></linearGradient>
<linearGradient id="fade" x2="0" y2="1"><stop stop-color="#fff"/><stop offset="1" stop-color="#fff" stop-opacity="0"/></linearGradient>
<radialGradient id="halo"><stop offset=".45" stop-color="#fff"/><stop offset="1" stop-color="#fff" stop-opacity="0"/></radialGradient>
<radialGradient id="rivet"><stop offset=".35" stop-color="#ffe08a"/><stop offset=".7" stop-color="#e0a52c"/><stop offset="1" stop-color="#7a5410"/></radialGradient>
<filter id="soft" x="-50%" y="-50%" width="200%" height="200%"><feGaussianBlur stdDeviation="9"/></filter>
"""


def rect(x, y, width, height, radius, fill="#fff", extra=""):
    return f'<rect x="{x}" y="{y}" width="{width}" height="{height}" rx="{radius}" fill="{fill}" {extra}/>'


def edge(x, y, width, height, radius, thickness, colour="#fff", fill="none"):
    half = thickness / 2
    return rect(x + half, y + half, width - thickness, height - thickness, radius - half, fill,
                f'stroke="{colour}" stroke-width="{thickness}"')


def arc(centre, radius, start, end, width, colour="#fff", cap="butt"):
    def at(degrees):
        angle = math.radians(degrees)
        return f"{centre + radius * math.sin(angle):.2f} {centre - radius * math.cos(angle):.2f}"
    large = 1 if end - start > 180 else 0
    return (f'<path d="M{at(start)}A{radius} {radius} 0 {large} 1 {at(end)}" fill="none" stroke="{colour}" '
            f'stroke-width="{width}" stroke-linecap="{cap}"/>')


def rounded(size, radius):
    return size, size, (radius,) * 4, rect(0, 0, size, size, radius)


def plate():
    # A soft shadow, 10 down and 28 wide, lies around the enamel.
    drawing = rect(32, 40, 84, 84, 24, "#040818", 'opacity=".6" filter="url(#soft)"')
    drawing += edge(28, 24, 92, 92, 24, 3, "#33477c", "url(#plate)")
    return 148, 148, (62, 66, 62, 58), drawing


def ticks():
    drawing = ""
    for i in range(11):
        angle = math.radians(-135 + 27 * i)
        inner = 88 if i % 5 == 0 else 91
        points = [(100 + r * math.sin(angle), 100 - r * math.cos(angle)) for r in (inner, 97)]
        drawing += (f'<path d="M{points[0][0]:.2f} {points[0][1]:.2f}L{points[1][0]:.2f} {points[1][1]:.2f}" '
                    f'stroke="#fff" stroke-width="{4.4 if i % 5 == 0 else 2.8}"/>')
    return 200, 200, (0,) * 4, drawing


def price_tag():
    shape = "M26 {0}H62Q70 {0} 70 {1}V{2}Q70 {3} 62 {3}H26Q22 {3} 20 {4}L3 {5}Q0 {6} 3 {7}L20 {8}Q22 {0} 26 {0}Z"

    def body(y, colour):
        return f'<path fill="{colour}" d="{shape.format(y, y + 8, y + 56, y + 64, y + 60, y + 38, y + 32, y + 26, y + 4)}"/>'
    return 72, 70, (44, 16, 14, 16), body(5, "#9c6a12") + body(0, "url(#brass)") + '<circle cx="22" cy="32" r="6" fill="#5c3d0a"/>'


def bubble(is_own):
    corner = "M26 0H54Q80 0 80 26V54Q80 {0} {1} {0}H26Q0 {0} 0 54V26Q0 0 26 0Z"
    right = corner.format(80, 54)
    cut = '<path fill="#fff" d="M50 50H80V72Q80 80 72 80H50Z"/>' if is_own else '<path fill="#fff" d="M30 50H0V72Q0 80 8 80H30Z"/>'
    return 80, 80, (28,) * 4, f'<path fill="#fff" d="{right}"/>' + cut


def rays():
    drawing = ""
    for i in range(12):
        a, b = math.radians(i * 30 - 7), math.radians(i * 30 + 7)
        drawing += (f'<path fill="#fff" d="M128 128L{128 + 127 * math.sin(a):.1f} {128 - 127 * math.cos(a):.1f}'
                    f'L{128 + 127 * math.sin(b):.1f} {128 - 127 * math.cos(b):.1f}Z"/>')
    mask = '<mask id="raymask"><circle cx="128" cy="128" r="127" fill="url(#halo)"/></mask>'
    return 256, 256, (0,) * 4, mask + f'<g mask="url(#raymask)">{drawing}</g>'


def emblem():
    petals = "".join(f'<ellipse cx="64" cy="33" rx="17" ry="25" fill="#ffcc45" transform="rotate({turn} 64 64)"/>'
                     for turn in range(0, 360, 72))
    return 128, 128, (0,) * 4, petals + '<circle cx="64" cy="64" r="15" fill="#2a1c02"/><circle cx="64" cy="64" r="9" fill="#ffe9b0"/>'


def steering_wheel():
    drawing = '<circle cx="186" cy="186" r="164" fill="#0d1733" fill-opacity=".35" stroke="#0a1124" stroke-width="42"/>'
    drawing += '<circle cx="186" cy="186" r="164" fill="none" stroke="#2b3b69" stroke-width="30"/>'
    drawing += '<circle cx="186" cy="183" r="171" fill="none" stroke="#6c82b8" stroke-width="5" opacity=".7"/>'
    drawing += '<path d="M34 168H338L330 206H232L206 338H166L140 206H42Z" fill="#0a1124"/>'
    drawing += '<path d="M38 172H334L326 200H226L200 338H172L146 200H46Z" fill="#2b3b69"/>'
    drawing += '<circle cx="186" cy="188" r="58" fill="#16244a" stroke="#ffcc45" stroke-width="6"/>'
    drawing += f'<g transform="translate(142 144) scale(.69)">{emblem()[3]}</g>'
    drawing += '<rect x="174" y="6" width="24" height="28" fill="#ffcc45"/>'
    return 372, 372, (0,) * 4, drawing


def pedal(width, height, bars, lip, rim, face, bar):
    """With room for its name below the bars."""
    drawing = rect(0, 8, width, height - 8, 30, lip) + rect(0, 0, width, height - 10, 30, rim)
    drawing += rect(8, 8, width - 16, height - 26, 24, face)
    drawing += "".join(rect(33, 39 + i * 27, width - 66, 12, 6, bar) for i in range(bars))
    return width, height, (0,) * 4, drawing


def stick_base():
    marks = "".join(f'<path d="M156 20l18 20h-36z" fill="#9eb3d6" transform="rotate({turn} 156 156)"/>' for turn in (0, 90, 180, 270))
    return 312, 312, (0,) * 4, ('<circle cx="156" cy="156" r="153" fill="#0d1733" fill-opacity=".5" stroke="#9eb3d6" '
                               'stroke-opacity=".6" stroke-width="5"/>' + marks)


def stick_knob():
    return 152, 160, (0,) * 4, ('<circle cx="76" cy="84" r="74" fill="#050a1a" opacity=".55"/>'
                               '<circle cx="76" cy="76" r="74" fill="#d5def0"/><circle cx="76" cy="72" r="62" fill="#fff"/>')


def round_button(radius):
    size = 2 * radius
    return size, size, (0,) * 4, (f'<circle cx="{radius}" cy="{radius}" r="{radius - 2}" fill="#0d1733" fill-opacity=".85" '
                                 f'stroke="#9eb3d6" stroke-opacity=".55" stroke-width="4"/>')


def interact():
    return 196, 204, (0,) * 4, ('<circle cx="98" cy="106" r="96" fill="#a06d12"/><circle cx="98" cy="97" r="94" fill="url(#brass)" '
                               'stroke="#fff4cf" stroke-width="5"/>')


def needle():
    return 24, 96, (0,) * 4, '<path d="M12 2 18 80a6 6 0 0 1-12 0z" fill="#fff"/>'


def key_cap():
    return 60, 66, (16, 22, 16, 16), rect(0, 6, 60, 60, 12, "#8594b5") + rect(0, 0, 60, 60, 12, "url(#knob)")


def disc(size):
    return size, size, (0,) * 4, f'<circle cx="{size / 2}" cy="{size / 2}" r="{size / 2 - 0.5}" fill="#fff"/>'


def circle_line(size, width):
    return size, size, (0,) * 4, f'<circle cx="{size / 2}" cy="{size / 2}" r="{size / 2 - width / 2 - 0.5}" fill="none" stroke="#fff" stroke-width="{width}"/>'


def tool(edge_colour, edge_width, gradient):
    """A round tool of the wheel."""
    return 248, 248, (0,) * 4, (f'<circle cx="124" cy="124" r="{124 - edge_width / 2}" fill="url(#{gradient})" stroke="{edge_colour}" '
                                f'stroke-width="{edge_width}"/>')


def tool_track():
    """What the tools stand on, half as large as it is shown."""
    return 330, 330, (0,) * 4, ('<circle cx="165" cy="165" r="143" fill="none" stroke="#0d1733" stroke-width="43" opacity=".75"/>'
                                '<circle cx="165" cy="165" r="143" fill="none" stroke="#3b5089" stroke-width="2.2" stroke-dasharray="2.2 8"/>')


FRAMES = {
    "plate": plate,
    "hud_plate": lambda: (64, 64, (24,) * 4, edge(0, 0, 64, 64, 20, 3, "#33477c", "#0d1733") ),
    "round8": lambda: rounded(20, 8),
    "round12": lambda: rounded(28, 12),
    "round16": lambda: rounded(36, 16),
    "round20": lambda: rounded(44, 20),
    "round24": lambda: rounded(52, 24),
    "round32": lambda: rounded(68, 32),
    "edge12": lambda: (28, 28, (13,) * 4, edge(0, 0, 28, 28, 12, 3)),
    "edge18": lambda: (40, 40, (19,) * 4, edge(0, 0, 40, 40, 18, 3)),
    "edge24": lambda: (52, 52, (25,) * 4, edge(0, 0, 52, 52, 24, 3)),
    "edge_selected": lambda: (52, 52, (25,) * 4, edge(0, 0, 52, 52, 24, 5)),
    "edge_focus": lambda: (64, 64, (31,) * 4, edge(0, 0, 64, 64, 29, 5)),
    "shine": lambda: (44, 104, (21, 21, 21, 21), rect(0, 0, 44, 104, 20, "url(#shine)")),
    "price_tag": price_tag,
    "bubble_other": lambda: bubble(False),
    "bubble_own": lambda: bubble(True),
    "bar": lambda: (22, 18, (9, 8, 9, 8), rect(0, 0, 22, 18, 9)),
    "bar_big": lambda: (34, 30, (15, 14, 15, 14), rect(0, 0, 34, 30, 15)),
    "slider_knob": lambda: (80, 84, (0,) * 4, '<circle cx="40" cy="46" r="34" fill="#050a1a" opacity=".5"/>'
                            '<circle cx="40" cy="40" r="31" fill="url(#knob)" stroke="#ffcc45" stroke-width="6"/>'),
    "knob": lambda: disc(54),
    "disc": lambda: disc(96),
    "ring": lambda: circle_line(100, 10),
    "ring_thin": lambda: circle_line(128, 6),
    "dial": lambda: (200, 200, (0,) * 4, arc(100, 69, -135, 135, 26)),
    "dial_bare": lambda: (200, 200, (0,) * 4, arc(100, 85, -135, 135, 26)),
    "dial_ticks": ticks,
    "needle": needle,
    "hub": lambda: (32, 32, (0,) * 4, '<circle cx="16" cy="16" r="15" fill="#ffcc45"/><circle cx="16" cy="16" r="6" fill="#8a5c10"/>'),
    "rivet": lambda: (16, 16, (0,) * 4, '<circle cx="8" cy="8" r="7" fill="url(#rivet)"/>'),
    "key_cap": key_cap,
    "round_button": lambda: round_button(68),
    "tool": lambda: tool("#52659b", 5, "tool"),
    "tool_chosen": lambda: tool("#ffcc45", 9, "tool_chosen"),
    "tool_track": tool_track,
    "interact": interact,
    "stick_base": stick_base,
    "stick_knob": stick_knob,
    "steering_wheel": steering_wheel,
    "pedal_brake": lambda: pedal(180, 196, 3, "#070d20", "#3a4c82", "#1c2b57", "#9eb3d6"),
    "pedal_gas": lambda: pedal(172, 296, 5, "#7a5410", "#ffe08a", "#ffcc45", "#a06d12"),
    "halo": lambda: (128, 128, (0,) * 4, '<circle cx="64" cy="64" r="64" fill="url(#halo)"/>'),
    "fade_down": lambda: (8, 128, (0,) * 4, rect(0, 0, 8, 128, 0, "url(#fade)")),
    "rays": rays,
    "emblem": emblem,
    "confetti": lambda: (16, 24, (0,) * 4, rect(1, 1, 14, 22, 3)),
    "dotted": lambda: (24, 8, (0,) * 4, rect(0, 0, 12, 8, 4)),
}
