"""What the notification band shows, under the names that it asks for: "Notifications/icon_fuel".

Its icons stand white in a small coloured disc, so those that have a disc or colours of their own are drawn anew.
"""
from frames import edge, rect
from icons import CUT, box, dot, line, shape, wheel

FOLDER = "Notifications/"

# The same drawing under a second name.
SAME = {
    "icon_bed": "sleep", "icon_bin": "trash", "icon_calendar": "calendar", "icon_car": "car_front", "icon_check": "check", "icon_clock": "clock",
    "icon_food": "food", "icon_fuel": "fuel", "icon_gift": "gift", "icon_key": "key", "icon_lock": "lock",
    "icon_moon": "moon", "icon_paint": "paint", "icon_person": "person", "icon_search": "search", "icon_spot": "pin",
    "icon_star": "star_plain", "icon_store": "shop", "icon_tag": "tag", "icon_tool": "hammer", "icon_unlock": "unlock",
    "icon_warn": "warning", "icon_wash": "wash", "icon_wrench": "wrench",
}

ICONS = {
    "icon_bag": shape("M25 19Q6 30 8 46q1 12 14 12h20q13 0 14-12Q58 30 39 19z") + shape("M20 6q12 5 24 0l-6 11H26z") +
                line("M22 33q-5 5-5 12", 5, CUT),
    "icon_box": shape("M32 5 57 17 32 29 7 17z") + shape("M6 22l23 11v26L6 47zM58 22 35 33v26l23-12z") +
                line("M45 11 20 23", 5, CUT),
    "icon_coin": dot(32, 32, 26) + "".join(
        f'<ellipse cx="32" cy="20.5" rx="5.6" ry="7.6" fill="{CUT}" transform="rotate({turn} 32 32)"/>'
        for turn in range(0, 360, 72)),
    "icon_gem": shape("M16 9h32l12 16-28 33L4 25z") + line("M6 25h52M23 25l9 30 9-30M23 25l9-14 9 14", 3.5, CUT),
    "icon_info": dot(32, 13, 7) + line("M32 31v20", 12),
    "icon_parking": box(7, 7, 50, 50, 11) + line("M25 46V19h9a8.5 8.5 0 0 1 0 17h-9", 8, CUT),
    "icon_sparkle": shape("M26 9q4 20 22 25-18 5-22 25Q22 39 4 34 22 29 26 9z") +
                    shape("M49 4q2 10 11 13-9 3-11 13-2-10-11-13 9-3 11-13z"),
    "icon_truck": shape("M34 45V20q0-4 4-4h9q3 0 5 3l7 11v15z") + shape("M43 22h4l5 8h-9z", CUT) +
                  box(4, 36, 34, 9, 2) + line("M28 36 10 13", 6) + line("M10 13v10", 5) + wheel(17, 47) + wheel(47, 47),
}


def plate():
    """Light at its edge, enamel within: tinted with the colour of the edge."""
    enamel = ('<linearGradient id="band" x2="0" y2="1"><stop stop-color="#8c9cb3"/>'
              '<stop offset="1" stop-color="#4b5d77"/></linearGradient>')
    return 64, 60, (30, 28, 30, 28), enamel + edge(0, 0, 64, 60, 24, 3, "#fff", "url(#band)")


def shadow():
    return 124, 120, (58,) * 4, rect(30, 30, 64, 60, 24, "#fff", 'filter="url(#soft)"')


FRAMES = {
    "pill_bg": plate,
    "pill_shadow": shadow,
    "pill_circle": lambda: (64, 64, (0,) * 4, '<circle cx="32" cy="32" r="31.5" fill="#fff"/>'),
    "band_pill": lambda: (28, 32, (12, 15, 12, 15), rect(0, 0, 28, 32, 11)),
    "band_white": lambda: (12, 3, (2, 1, 2, 1), rect(0, 0, 12, 3, 1.5)),
}
