"""The interface's icons: solid shapes on a grid of 64 with a margin of 6.

An icon is a list of strokes and shapes, painted one over the other; what is CUT takes away what lies below it.
All are white, since the interface tints them. Only coins, gems and stars have colours of their own.
"""

CUT = "black"


def shape(path, paint="white"):
    return f'<path d="{path}" fill="{paint}"/>'


def line(path, width=7, paint="white"):
    return (f'<path d="{path}" fill="none" stroke="{paint}" stroke-width="{width}" '
            f'stroke-linecap="round" stroke-linejoin="round"/>')


def dot(x, y, radius, paint="white"):
    return f'<circle cx="{x}" cy="{y}" r="{radius}" fill="{paint}"/>'


def ring(x, y, radius, width=7, paint="white"):
    return f'<circle cx="{x}" cy="{y}" r="{radius}" fill="none" stroke="{paint}" stroke-width="{width}"/>'


def box(x, y, width, height, radius=4, paint="white", turn=0):
    turned = f' transform="rotate({turn} {x + width / 2} {y + height / 2})"' if turn else ""
    return f'<rect x="{x}" y="{y}" width="{width}" height="{height}" rx="{radius}" fill="{paint}"{turned}/>'


def wheel(x, y, radius=7):
    return dot(x, y, radius + 2.5, CUT) + dot(x, y, radius) + dot(x, y, radius * 0.4, CUT)


CAR_SIDE = shape("M5 42V34q0-5 5-6l8-2 8-9q3-3 8-3h8q5 0 8 4l5 8q4 1 4 6v10z")

MOUSE = '<rect x="12" y="5" width="40" height="54" rx="20" fill="#fff"/>'

ICONS = {
    # needs and the player
    "heart": shape("M32 56Q8 39 8 23 8 10 20 10q8 0 12 8 4-8 12-8 12 0 12 13 0 16-24 33z"),
    "energy": shape("M38 6 14 36h14l-4 22 26-32H35z"),
    "food": shape("M8 29q0-19 24-19t24 19z") + box(7, 33, 50, 8) + shape("M9 45h46q0 11-10 11H19Q9 56 9 45z"),
    "water": shape("M32 6q19 21 19 33a19 19 0 0 1-38 0Q13 27 32 6z") + line("M23 40a9 9 0 0 0 8 9", 5, CUT),
    "sleep": box(6, 14, 8, 42, 3) + box(6, 40, 52, 9, 2) + box(50, 34, 8, 22, 3) + dot(23, 30, 7) +
             shape("M33 37q0-13 12-13h3q10 0 10 10v3z"),
    "person": dot(32, 18, 11) + shape("M11 56q0-22 21-22t21 22z"),
    "hand": line("M19 33V17M28 30V11M37 30V12M46 33V19", 8) + shape("M15 32h35v8q0 18-17 18-11 0-16-8L8 38q-3-5 2-7 3-1 5 2z"),
    "talk": box(6, 9, 52, 36, 10) + shape("M18 40h16L18 58z") + dot(20, 27, 4, CUT) + dot(32, 27, 4, CUT) + dot(44, 27, 4, CUT),
    "jump": shape("M32 6 52 28H41v13H23V28H12z") + box(13, 48, 38, 9),
    "run": dot(40, 12, 6) + line("M36 22 26 34l11 8-3 15M26 34l-9 13H8M20 24l9-4 8 4 6 8 9 1"),
    # tools and services
    "wrench": line("M14 50 36 28", 12) + dot(42, 22, 15) + shape("M40 24 46 3l16 14z", CUT) + dot(14, 50, 2.5, CUT),
    "hammer": line("M14 54 36 30", 9) + box(24, 13, 34, 17, 4, "white", 42),
    "broom": line("M46 8 32 34", 7) + shape("M20 30l22 12-8 16q-16 2-26-8z") + line("M21 50l5-9M31 55l5-9", 4, CUT),
    "hose": line("M12 54q0-16 16-16t14-16", 7) + box(33, 8, 20, 14, 3, "white", 20) + dot(12, 56, 3) + line("M56 8l4-3M58 16h5", 4),
    "washer": shape("M4 20h26v-8h10v8h8v12h-8l-8 8v18H18V40H4z") + line("M54 14l7-5M55 24h7M54 33l7 5", 5),
    "wash": shape("M9 35h46l-5 19q-1 4-5 4H19q-4 0-5-4z") + dot(21, 24, 8) + dot(37, 17, 10) + dot(49, 27, 6) + dot(24, 9, 4),
    "polish": dot(32, 34, 22) + dot(32, 34, 9, CUT) + line("M32 5v5M52 12l-3 4M12 12l3 4", 5),
    "paint": box(6, 8, 40, 18, 5) + line("M46 17h9v16H32v8", 6) + box(26, 39, 12, 19, 4),
    "spray": box(18, 24, 26, 34, 5) + box(24, 13, 14, 9, 2) + dot(50, 12, 3) + dot(57, 7, 2.5) + dot(57, 17, 2.5) + box(24, 33, 14, 12, 2, CUT),
    "fuel": box(9, 6, 28, 52, 5) + box(15, 13, 16, 13, 2, CUT) + line("M40 32h3q3 0 3 4v11a5 5 0 0 0 10 0V23L47 14", 6),
    "battery": box(7, 18, 50, 36, 5) + box(14, 10, 10, 8, 2) + box(40, 10, 10, 8, 2) + line("M15 36h9M40 36h10M45 31v10", 5, CUT),
    "tow": line("M32 18v6a12 12 0 1 1-12 12", 9) + dot(32, 11, 7),
    "lift": line("M12 52 52 30M52 52 12 30", 6) + box(7, 20, 50, 7, 3) + box(7, 53, 50, 6, 3),
    "bolt": shape("M32 6l22 13v26L32 58 10 45V19z") + dot(32, 32, 10, CUT),
    "scrap": box(8, 40, 48, 16, 3) + shape("M14 36l8-22 10 14 8-18 10 26z"),
    # cars
    "car": CAR_SIDE + shape("M22 27l5-6q2-3 6-3h1v9zM38 18h3q4 0 6 3l4 6H38z", CUT) + wheel(18, 43) + wheel(46, 43),
    "cars": f'<g transform="translate(-4 14) scale(.8)">{CAR_SIDE}{wheel(18, 43)}{wheel(46, 43)}</g>'
            f'<g transform="translate(20 2) scale(.62)">{CAR_SIDE}</g>',
    "car_front": shape("M15 15q2-7 9-7h16q7 0 9 7l3 11q6 3 6 9v21H48v-6H16v6H6V35q0-6 6-9z") +
                 shape("M20 15h24l3 10H17z", CUT) + dot(17, 37, 4.5, CUT) + dot(47, 37, 4.5, CUT),
    "engine": box(14, 20, 34, 30, 5) + box(22, 10, 18, 8, 2) + box(5, 27, 9, 16, 3) + box(50, 28, 9, 14, 3) + line("M24 30h14M24 40h14", 5, CUT),
    "tyre": dot(32, 32, 26) + dot(32, 32, 15, CUT) + dot(32, 32, 10) + dot(32, 32, 3.5, CUT),
    "brake": ring(32, 32, 21, 9) + dot(32, 32, 6) + shape("M45 12l13 8-6 20-13-7z") + dot(22, 22, 2.5, CUT) + dot(20, 40, 2.5, CUT),
    "seat": shape("M16 8h14q4 0 5 5l3 23h12q6 0 6 6v3H24q-5 0-6-5L12 14q-1-6 4-6z") + box(18, 50, 38, 8),
    "spoiler": shape("M6 18l52-6v9L6 29z") + box(16, 26, 7, 24, 2) + box(42, 22, 7, 28, 2) + box(8, 49, 48, 8),
    "plate": box(5, 18, 54, 28, 5) + line("M16 26v12M25 26v12M34 26h8v12h-8zM50 26v12", 5, CUT),
    "sticker": shape("M12 8h40q4 0 4 4v26L38 56H12q-4 0-4-4V12q0-4 4-4z") + shape("M52 40H44q-4 0-4 4v8z", CUT) + dot(26, 26, 7, CUT),
    "dent": shape("M32 4l6 12 12-7-2 14 13 2-10 9 9 10-14 1 2 13-11-6-5 10-6-11-12 6 3-13-14-2 10-9L4 23l14-1-3-13 12 7z"),
    "dirt": dot(24, 26, 12) + dot(40, 24, 11) + dot(44, 39, 12) + dot(27, 42, 13) + dot(13, 39, 6) + dot(53, 13, 4) + dot(10, 15, 4.5) + dot(54, 55, 3.5),
    "road": shape("M21 6h22l15 52H6z") + line("M32 10v5M32 24v8M32 42v10", 6, CUT),
    "steering": ring(32, 32, 22, 8) + dot(32, 32, 7) + line("M12 30h14M38 30h14M32 38v14", 7),
    "steer_left": ring(41, 32, 14, 6) + dot(41, 32, 4) + line("M28 31h26M41 32v13", 5) + line("M17 19 6 32l11 13", 8),
    "steer_right": ring(23, 32, 14, 6) + dot(23, 32, 4) + line("M10 31h26M23 32v13", 5) + line("M47 19l11 13-11 13", 8),
    "signal_left": shape("M6 32 31 8v14h24q3 0 3 3v14q0 3-3 3H31v14z"),
    "signal_right": shape("M58 32 33 8v14H9q-3 0-3 3v14q0 3 3 3h24v14z"),
    "speed": line("M11 47a25 25 0 1 1 42 0", 8) + line("M32 38 45 23", 6) + dot(32, 39, 6),
    # money, trade and things
    "tag": shape("M8 12q0-4 4-4h20q3 0 5 2l19 20q3 3 0 6L37 56q-3 3-6 0L10 36q-2-2-2-5z") + dot(20, 20, 5.5, CUT),
    "key": ring(20, 32, 11, 9) + box(30, 28, 29, 8, 3) + box(46, 34, 6, 10, 2) + box(54, 34, 5, 8, 2),
    "handshake": line("M6 22l14-4 12 6 12-6 14 4M14 40l12 11q5 3 9 0l16-13", 8) + line("M32 24 21 34q6 6 12 0l4-3 13 10", 7),
    "offer": box(4, 8, 38, 27, 8) + shape("M12 32h12L12 46z") + box(22, 24, 40, 31, 10, CUT) + box(25, 27, 35, 24, 7) + shape("M52 48H42l10 12z"),
    "cash": box(4, 16, 56, 32, 5) + dot(32, 32, 9, CUT) + dot(14, 25, 3, CUT) + dot(50, 39, 3, CUT),
    "bills": box(12, 5, 40, 54, 4) + line("M21 17h22M21 28h22M21 39h12", 5, CUT),
    "cart": line("M6 12h8l7 28h28l7-20H17", 7) + dot(24, 52, 5.5) + dot(45, 52, 5.5),
    "auction": box(12, 9, 31, 15, 4, "white", 45) + line("M32 32 52 52", 8) + box(8, 50, 28, 8),
    "ticket": box(5, 14, 54, 36, 5) + dot(5, 32, 7, CUT) + dot(59, 32, 7, CUT) + line("M40 20v2M40 31v2M40 42v2", 5, CUT),
    "gift": box(8, 26, 48, 32, 4) + box(5, 17, 54, 12, 3) + line("M32 17q-14 0-13-7 2-7 13 7 11-14 13-7 1 7-13 7z", 5) + line("M32 20v38", 6, CUT),
    "trophy": shape("M17 8h30v16q0 15-15 15T17 24z") + line("M17 13H8q0 14 11 15M47 13h9q0 14-11 15", 6) + box(28, 38, 8, 11, 1) + box(18, 49, 28, 9, 3),
    "medal": shape("M18 6h11l6 16-9 4zM46 6H35l-6 16 9 4z") + dot(32, 40, 17) + shape("M32 29l3 8h9l-7 5 3 9-8-5-8 5 3-9-7-5h9z", CUT),
    "star_plain": shape("M32 5l8 18 19 2-14 13 4 20-17-10-17 10 4-20L5 25l19-2z"),
    "skills": dot(32, 12, 7) + dot(14, 50, 7) + dot(50, 50, 7) + dot(32, 32, 6) + line("M32 12v20L14 50M32 32l18 18", 5),
    "people": dot(22, 18, 11) + shape("M2 54c0-13 8-20 20-20s20 7 20 20z") +
              shape("M38 30a11 11 0 0 0 0-21 11 11 0 1 1 8 21c10 1 16 8 16 20H47c0-9-3-15-9-20z"),
    "shield": shape("M32 4 56 12v18c0 15-10 24-24 30C18 54 8 45 8 30V12z"),
    "prize_wheel": ring(32, 32, 21, 12) + "".join(box(29, 17, 6, 30, 0, "white", turn) for turn in (0, 60, 120)),
    "album": box(8, 7, 48, 50, 5) + box(16, 7, 5, 50, 0, CUT) + shape("M39 18l4 9 9 1-7 6 2 9-8-5-8 5 2-9-7-6 9-1z", CUT),
    # places and ways
    "pin": shape("M32 58Q12 38 12 25a20 20 0 0 1 40 0q0 13-20 33z") + dot(32, 25, 8, CUT),
    "map": shape("M6 14l16-6 20 7 16-6v41l-16 6-20-7-16 6z") + line("M22 10v38M42 16v38", 4, CUT),
    "home": shape("M32 7 5 31l5 5 3-2v23h14V42h10v15h14V34l3 2 5-5z"),
    "garage": shape("M32 6 5 22v36h11V30h32v28h11V22z") + box(20, 35, 24, 6, 1) + box(20, 44, 24, 6, 1) + box(20, 53, 24, 5, 1),
    "shop": shape("M9 8h46l5 18H4z") + box(9, 29, 46, 29, 2) + box(15, 35, 16, 13, 1, CUT) + box(37, 35, 12, 23, 1, CUT),
    "bus": box(8, 7, 48, 44, 7) + box(14, 14, 36, 17, 2, CUT) + dot(19, 41, 4, CUT) + dot(45, 41, 4, CUT) + box(13, 48, 9, 10, 3) + box(42, 48, 9, 10, 3),
    "taxi": CAR_SIDE + box(27, 7, 14, 8, 2) + wheel(18, 43) + wheel(46, 43) + line("M24 34h4M33 34h4M42 34h4", 4, CUT),
    "compass": dot(32, 32, 26) + shape("M43 15l-7 22-15 12 7-22z", CUT) + dot(32, 32, 3),
    "flag": box(11, 6, 7, 53, 3) + shape("M20 8q10-4 18 0t18 0v26q-8 4-18 0t-18 0z"),
    "arrow": shape("M32 5l22 53-22-12-22 12z"),
    "exit": line("M29 10H12v44h17", 8) + line("M27 32h28M44 19l13 13-13 13", 8),
    # time and world
    "clock": dot(32, 32, 26) + line("M32 17v16l10 7", 6, CUT),
    "hourglass": box(12, 5, 40, 8, 2) + box(12, 51, 40, 8, 2) + shape("M17 13h30q0 12-10 19 10 7 10 19H17q0-12 10-19-10-7-10-19z"),
    "calendar": box(7, 11, 50, 46, 5) + box(17, 5, 7, 13, 3) + box(40, 5, 7, 13, 3) + box(13, 24, 38, 4, 0, CUT) +
                "".join(box(x, y, 7, 6, 1, CUT) for x in (16, 28, 41) for y in (33, 44)),
    "sun": dot(32, 32, 13) + line("M32 6v6M32 52v6M6 32h6M52 32h6M14 14l4 4M46 46l4 4M50 14l-4 4M18 46l-4 4", 6),
    "moon": dot(30, 32, 25) + dot(42, 24, 21, CUT),
    "news": box(6, 10, 44, 46, 4) + shape("M52 20h6v30q0 6-6 6z") + line("M14 20h28M14 46h28", 5, CUT) + box(13, 27, 14, 12, 1, CUT) + line("M34 30h8M34 38h8", 4, CUT),
    "mail": box(5, 12, 54, 40, 6) + line("M10 18 32 36l22-18", 6, CUT),
    "phone": box(17, 4, 30, 56, 6) + box(22, 12, 20, 34, 1, CUT) + dot(32, 53, 3, CUT),
    "laptop": box(10, 10, 44, 34, 5) + box(16, 16, 32, 22, 1, CUT) + shape("M3 47h58q0 8-7 8H10q-7 0-7-8z"),
    "radio": line("M46 5 20 15", 6) + box(5, 16, 54, 41, 6) + dot(22, 36, 11, CUT) + dot(22, 36, 4) + line("M41 29h10M41 42h10", 6, CUT),
    "music": line("M23 48V12l30-6v36", 7) + dot(16, 48, 9) + dot(46, 42, 9),
    "bag": line("M23 18v-5q0-7 9-7t9 7v5", 6) + box(10, 17, 44, 41, 9) + box(18, 34, 28, 15, 3, CUT) + box(22, 38, 20, 11, 2) + line("M18 27h28", 4, CUT),
    "trash": box(10, 12, 44, 8, 3) + box(24, 5, 16, 9, 3) + shape("M14 23h36l-3 32q0 4-5 4H22q-5 0-5-4z") + line("M26 31l1 19M38 31l-1 19", 4, CUT),
    "sofa": box(6, 24, 12, 28, 5) + box(46, 24, 12, 28, 5) + shape("M14 22q0-10 10-10h16q10 0 10 10v9H14z") + box(14, 34, 36, 17, 2) + box(12, 51, 6, 7, 2) + box(46, 51, 6, 7, 2),
    # controls
    "plus": line("M32 13v38M13 32h38", 11),
    "minus": line("M13 32h38", 11),
    "close": line("M15 15l34 34M49 15 15 49", 10),
    "check": line("M12 34l14 14 27-31", 10),
    "back": line("M39 11 18 32l21 21", 10),
    "next": line("M25 11l21 21-21 21", 10),
    "up": line("M11 42l21-21 21 21", 10),
    "down": line("M11 22l21 21 21-21", 10),
    "pause": box(14, 9, 13, 46, 4) + box(37, 9, 13, 46, 4),
    "play": shape("M17 11q0-6 5-3l32 20q5 4 0 8L22 56q-5 3-5-3z"),
    "advert": box(5, 10, 54, 44, 8) + shape("M25 21l20 11-20 11z", CUT),
    "reload": line("M52 32a20 20 0 1 1-6-14", 8) + shape("M54 6v19H35z"),
    "turn": line("M50 20A21 21 0 1 0 53 36", 9) + shape("M56 4v22H34z"),
    "mouse_left": MOUSE + shape("M30 10v20H17v-7q0-13 13-13z", CUT),
    "mouse_right": MOUSE + shape("M34 10v20h13v-7q0-13-13-13z", CUT),
    "mouse_wheel": MOUSE + box(27, 12, 10, 18, 5, CUT),
    "settings": dot(32, 32, 19) + "".join(box(27, 5, 10, 54, 3, "white", turn) for turn in (0, 45, 90, 135)) + dot(32, 32, 9, CUT),
    "search": ring(27, 27, 16, 8) + line("M41 41l14 14", 10),
    "sort": line("M20 10v42M8 41l12 12 12-12M44 54V12M32 23l12-12 12 12"),
    "sound": shape("M6 23h11l16-14v46L17 41H6z") + line("M42 22q7 10 0 20M51 13q13 19 0 38", 6),
    "mute": shape("M6 23h11l16-14v46L17 41H6z") + line("M43 24l15 16M58 24 43 40", 7),
    "lock": line("M20 28v-7a12 12 0 0 1 24 0v7", 8) + box(10, 27, 44, 31, 6) + dot(32, 40, 5, CUT) + box(29.5, 41, 5, 10, 2, CUT),
    "unlock": line("M20 28V18a12 12 0 0 1 23-4", 8) + box(10, 27, 44, 31, 6) + dot(32, 40, 5, CUT) + box(29.5, 41, 5, 10, 2, CUT),
    "info": dot(32, 32, 26) + dot(32, 20, 4.5, CUT) + line("M32 31v14", 8, CUT),
    "help": dot(32, 32, 26) + line("M24 25q1-8 9-8t8 7q0 5-5 8-4 2-4 6", 7, CUT) + dot(32, 47, 4, CUT),
    "warning": line("M32 13 53 50H11z", 14) + shape("M32 13 53 50H11z") + line("M32 25v11", 7, CUT) + dot(32, 46, 4, CUT),
    "eye": shape("M4 32q28-42 56 0-28 42-56 0z") + dot(32, 32, 11, CUT) + dot(32, 32, 5),
    "picture": box(5, 10, 54, 44, 6) + shape("M11 47l14-17 9 10 8-10 11 17z", CUT) + dot(21, 22, 5, CUT),
    "filter": shape("M7 9h50L38 33v22l-12-7V33z"),
    "edit": line("M17 47 44 20", 12) + shape("M8 57l3-15 12 12z") + line("M47 9l8 8", 10),
    "swap": line("M10 22h38M38 11l12 11-12 11M54 43H16M26 32 14 43l12 11"),
    "crown": shape("M7 50 4 18l15 13L32 9l13 22 15-13-3 32z") + box(8, 51, 48, 7, 2),
    "bolt_fast": line("M8 22h18M4 34h16M10 46h14", 6) + shape("M46 6 26 34h12l-4 24 25-32H45z"),
}


def petals(paint):
    return "".join(f'<ellipse cx="32" cy="21" rx="5.4" ry="7.4" fill="{paint}" transform="rotate({turn} 32 31)"/>'
                   for turn in range(0, 360, 72))


COLOURED = {
    "coin": dot(32, 35, 26, "#a36a12") + dot(32, 31, 26, "#ffcc45") + dot(32, 31, 20.5, "#e8a328") +
            dot(32, 32.5, 19, "#ffda70") + petals("#b27714") + dot(32, 31, 4.2, "#b27714"),
    "gem": shape("M16 9h32l12 16-28 34L4 25z", "#2590cf") + shape("M16 9h32l-7 16H23z", "#c8f1ff") +
           shape("M4 25h19l9 34z", "#59d1ff") + shape("M23 25h18l-9 34z", "#90e2ff") + shape("M16 9l7 16H4z", "#90e2ff"),
    "star": shape("M32 8l8 17 19 3-14 13 4 19-17-9-17 9 4-19L5 28l19-3z", "#2a9448") +
            shape("M32 4l8 17 19 3-14 13 4 19-17-9-17 9 4-19L5 24l19-3z", "#54cc73") +
            shape("M32 4l8 17 19 3-27 9z", "#9cecae"),
}
