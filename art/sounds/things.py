"""Doors, furniture, paper, keys, the bin and whatever else is touched."""
from synth import *


def wood(chance, low=140, ring=0.16):
    return body(low, 2600, 12, ring, chance, 0.75, 0.45)


def latch(chance, size=1.0):
    """A little metal tongue that snaps: two contacts, close together."""
    tongue = body(1300 / size, 7500 / size, 7, 0.06, chance, 0.5, 0.2)
    return mix((0, 0.5, struck(tongue, 0.0003)), (0.016 * size, 1, struck(tongue, 0.0003)))


def creak(length, chance, slow=95, fast=210, low=420):
    """A dry hinge: it sticks and slips so fast that it sings, heard through the wood."""
    rate = soft(length, (0, slow), (length * 0.45, fast), (length, slow * 0.8))
    turn = np.cumsum(rate * (1 + 0.05 * level(smooth(chance.standard_normal(len(rate)), 0.01)))) / RATE
    slips = np.diff(np.floor(turn), prepend=0) * chance.uniform(0.4, 1, len(turn))
    panel = struck(body(low, 3800, 9, 0.03, chance, 0.3, 0.35), 0.0007)
    swell = np.sin(np.pi * np.linspace(0, 1, len(turn)) ** 0.8) ** 1.5
    return level(signal.fftconvolve(slips * swell, panel))


def door_open(variant):
    chance = seed(f"door open{variant}")
    air = swish(0.5, chance, ((0, 300), (0.5, 700))) * np.sin(np.pi * times(0.5) / 0.5) ** 2
    return room(mix((0, 0.8, latch(chance, 1.2)), (0.012, 0.5, struck(wood(chance, 170, 0.1), 0.001)),
                    (0.10, 0.28, creak(0.42, chance, 90 + 20 * variant, 200 + 30 * variant)), (0.08, 0.10, air)),
                chance, 0.2, 0.35)


def door_close(variant):
    chance = seed(f"door close{variant}")
    air = swish(0.16, chance, ((0, 500), (0.16, 250))) * np.linspace(0, 1, int(0.16 * RATE)) ** 2
    thud = struck(body(105, 2600, 14, 0.24, chance, 0.7, 0.4), 0.0014)
    return room(mix((0, 0.12, air), (0.155, 1, thud), (0.175, 0.45, latch(chance, 1.3))), chance, 0.25, 0.4)


def door_locked(variant):
    """The handle goes down and the door rattles in its frame, but stays shut."""
    chance = seed(f"door locked{variant}")
    rattles = []
    for at in (0.0, 0.11, 0.25, 0.34):
        at += chance.uniform(0, 0.015)
        rattles += [(at, chance.uniform(0.6, 1), struck(wood(chance, 190, 0.09), 0.0009)),
                    (at + 0.004, 0.5, latch(chance))]
    return room(mix(*rattles), chance, 0.18, 0.3)


def door_unlock():
    """The key finds its way past the pins, turns, and the bolt goes back."""
    chance = seed("door unlock")
    pin = body(2600, 8500, 5, 0.03, chance, 0.4, 0.2)
    pins = [(0.028 * i + chance.uniform(0, 0.006), 0.2 + 0.05 * i, struck(pin, 0.0002)) for i in range(5)]
    bolt = mix((0, 1, struck(body(260, 4200, 10, 0.09, chance, 0.6, 0.3), 0.0008)), (0.02, 0.6, latch(chance, 1.5)))
    return room(mix(*pins, (0.24, 0.35, latch(chance, 0.9)), (0.36, 1, bolt)), chance, 0.15, 0.25)


def car_door(variant):
    """One gets in or out: the catch lets go, the seal sucks, and sheet metal falls shut on rubber."""
    chance = seed(f"car door{variant}")
    shut = 0.46 + 0.05 * variant
    seal = swish(0.2, chance, ((0, 250), (0.2, 900))) * np.sin(np.pi * times(0.2) / 0.2) ** 2
    air = swish(0.14, chance, ((0, 600), (0.14, 220))) * np.linspace(0, 1, int(0.14 * RATE)) ** 2
    panel = struck(body(72 + 6 * variant, 1500, 14, 0.17, chance, 0.8, 0.6), 0.003)
    return room(mix((0.01, 0.28, latch(chance, 1.7)), (0.03, 0.10, seal), (shut - 0.13, 0.12, air), (shut, 1, panel),
                    (shut + 0.008, 0.22, latch(chance, 2.0))), chance, 0.14, 0.22, 3200)


def grab(variant):
    """Cloth and a quick hand, and a soft tap where it is lifted off."""
    chance = seed(f"grab{variant}")
    length, top, tap_at, heavy = ((0.13, 2900, 0.015, 330), (0.18, 1900, 0.075, 250),
                                  (0.11, 3600, 0.045, 430), (0.20, 2300, 0.03, 290))[variant]
    cloth = swish(length, chance, ((0, 900), (length * 0.6, top), (length, 1500)))
    cloth *= np.sin(np.pi * times(length) / length) ** 1.5
    tap = struck(body(heavy, 1900, 6, 0.06, chance), 0.0018)
    return room(mix((tap_at, 0.8, tap), (0, 0.4 + 0.1 * variant, cloth)), chance, 0.08, 0.15)


def put_away(variant):
    chance = seed(f"put away{variant}")
    cloth = swish(0.12, chance, ((0, 1800), (0.12, 700))) * np.sin(np.pi * times(0.12) / 0.12) ** 1.5
    return room(mix((0, 0.4, cloth), (0.08, 1, struck(body(190, 1900, 8, 0.09, chance), 0.0013)),
                    (0.125, 0.35, struck(body(240, 1700, 6, 0.06, chance), 0.002))), chance, 0.1, 0.18)


def paper(length, chance, density, brightness=1.0):
    """Paper cracks at thousands of small folds, and whispers."""
    strength = density / density.max()
    crackle = grains(length, chance, density * 1.6, 1200 * brightness, 7000 * brightness) * np.sqrt(strength)
    whisper = hiss(length, chance, 2500 * brightness, 9000) * strength
    return mix((0, 1, crackle), (0, 0.22, whisper))


def note_reading(variant):
    """A folded letter is opened, in two moves, or pulled out slowly and shaken flat."""
    chance = seed(f"note{variant}")
    moves = (soft(0.62, (0, 0), (0.05, 900), (0.16, 250), (0.27, 60), (0.34, 1300), (0.44, 350), (0.62, 0)),
             soft(0.74, (0, 0), (0.14, 420), (0.33, 560), (0.42, 50), (0.47, 1700), (0.53, 120), (0.58, 1100), (0.74, 0)))
    return room(paper(len(moves[variant]) / RATE, chance, moves[variant], (0.9, 0.78)[variant]), chance, 0.1, 0.2)


def paper_crease(variant):
    """A hand closes round it twice, or once and for good."""
    chance = seed(f"crease{variant}")
    squeeze = (soft(0.5, (0, 100), (0.05, 2600), (0.13, 900), (0.2, 2900), (0.3, 1100), (0.5, 0)),
               soft(0.44, (0, 300), (0.13, 3400), (0.24, 2100), (0.33, 500), (0.44, 0)))[variant]
    return room(paper(len(squeeze) / RATE, chance, squeeze, (0.75, 0.62)[variant]), chance, 0.1, 0.2)


def cabinet_open():
    """The magnet lets go, and a light door swings on a dry hinge."""
    chance = seed("cabinet")
    return room(mix((0, 1, struck(wood(chance, 260, 0.08), 0.0014)), (0.008, 0.3, latch(chance)),
                    (0.09, 0.3, creak(0.3, chance, 140, 290, 650)),
                    (0.40, 0.25, struck(wood(chance, 320, 0.06), 0.002))), chance, 0.18, 0.25)


def drawer_open():
    """Wood slides on wood to its stop, and what lies in it slides on."""
    chance = seed("drawer")
    slide = hiss(0.36, chance, 260, 2200) * soft(0.36, (0, 0), (0.05, 0.6), (0.28, 1), (0.34, 0.2), (0.36, 0))
    slide *= 0.75 + 0.25 * np.sin(2 * np.pi * 27 * times(0.36))
    things = [(at, gain, struck(body(900, 5200, 6, 0.05, chance), 0.0006)) for at, gain in ((0.35, 0.2), (0.4, 0.12))]
    stop = struck(wood(chance, 170, 0.12), 0.0012)
    return room(mix((0, 0.35, slide), (0.325, 0.9, stop), *things), chance, 0.15, 0.25)


def keys(variant):
    """Flat keys on a ring, shaken once and caught."""
    chance = seed(f"keys{variant}")
    shapes = [body(2300 * chance.uniform(0.85, 1.25), 11500, 6, 0.22, chance, 0.5, 0.05) for _ in range(4)]
    shakes = ((0.07, 0.03, 7), (0.24, 0.045, 9), (0.42, 0.03, 5))
    moments = np.concatenate([chance.normal(*shake) for shake in shakes])
    moments = np.sort(moments - moments.min())
    return room(mix(*((at, chance.uniform(0.25, 1) * (1 - 0.6 * at), struck(shapes[i % 4], 0.00012))
                      for i, at in enumerate(moments))), chance, 0.1, 0.2, 9000)


def knock():
    """Two blows of the hammer that free a board; the game's hammer lands with them: 0.05 and 0.61 s."""
    chance = seed("knock")
    plank, head = wood(chance, 150, 0.17), body(1500, 6500, 6, 0.05, chance, 0.5)
    blow = mix((0, 1, struck(plank, 0.0005)), (0, 0.3, struck(head, 0.0003)))
    loose = creak(0.16, chance, 130, 240, 600)
    crack = grains(0.1, chance, curve(0.1, (0, 2500), (0.1, 0)), 500, 5000)
    return room(mix((0.05, 0.85, blow), (0.07, 0.15, loose),
                    (0.61, 1, blow), (0.615, 0.3, crack), (0.63, 0.18, loose)), chance, 0.15, 0.25)


def bin_shell(chance, low=190):
    """A big plastic box: hollow, and quickly silent."""
    return body(low, 2400, 13, 0.24, chance, 0.85, 0.3)


def bin_open():
    chance = seed("bin open")
    hinge = creak(0.2, chance, 110, 190, 500)
    air = swish(0.28, chance, ((0, 250), (0.28, 900))) * np.sin(np.pi * times(0.28) / 0.28) ** 2
    return room(mix((0, 0.5, struck(body(330, 2400, 8, 0.06, chance), 0.0018)), (0.02, 0.2, hinge), (0, 0.22, air),
                    (0.25, 0.7, struck(bin_shell(chance, 210), 0.0015))), chance, 0.15, 0.3)


def bin_close():
    chance = seed("bin close")
    clap = mix((0, 1, struck(bin_shell(chance), 0.0009)), (0, 0.3, struck(body(700, 4000, 8, 0.04, chance), 0.0007)))
    return room(mix((0, 1, clap), (0.085, 0.28, clap), (0.14, 0.1, clap)), chance, 0.2, 0.35)


def bin_drop():
    """A full bag lands on others, crackles, and the bin booms a little."""
    chance = seed("bin drop")
    bag = grains(0.35, chance, curve(0.35, (0, 3500), (0.08, 1500), (0.35, 0)), 700, 6500)
    thud = hiss(0.12, chance, 70, 420) * np.exp(-times(0.12) / 0.03)
    boom = struck(bin_shell(chance, 150), 0.003)
    return room(mix((0, 0.9, thud), (0.004, 0.8, boom), (0, 0.4, bag)), chance, 0.2, 0.35)


def sign_spin():
    """Wooden cubes whirl on their axles: each edge clicks past its catch. One second, for ever."""
    chance = seed("sign spin")
    sound = 0.05 * hiss(1.0, chance, 500, 1800)
    for i in range(25):
        click = struck(body(900 * chance.uniform(0.9, 1.1), 5200, 6, 0.025, chance, 0.5, 0.2), 0.0005)
        at = int((i / 25) * len(sound))
        ends = np.arange(at, at + len(click)) % len(sound)
        np.add.at(sound, ends, click * (1 if i % 4 == 0 else 0.6))
    return level(sound)


def sign_land():
    """A cube falls into its catch and rocks once."""
    chance = seed("sign land")
    block = struck(body(420, 3600, 9, 0.07, chance, 0.6, 0.35), 0.0008)
    return room(mix((0, 1, block), (0, 0.25, latch(chance)), (0.07, 0.3, block)), chance, 0.12, 0.2)


def sign_slap():
    """A flat hand on painted wood."""
    chance = seed("sign slap")
    skin = hiss(0.05, chance, 900, 5200) * np.exp(-times(0.05) / 0.008)
    return room(mix((0, 0.8, skin), (0.001, 1, struck(wood(chance, 260, 0.09), 0.002))), chance, 0.12, 0.2)


def bite(chance):
    """Teeth through a crisp crust."""
    crust = grains(0.11, chance, curve(0.11, (0, 3500), (0.03, 1800), (0.11, 0)), 800, 4200)
    return mix((0, 1, crust), (0, 0.35, struck(body(260, 1300, 5, 0.04, chance), 0.003)))


def eat(variant):
    """A good bite and quick chews, or two small ones and slow chews."""
    chance = seed(f"eat{variant}")
    bites = (((0, 1),), ((0, 0.7), (0.16, 1)))[variant]
    first, apart, count = ((0.30, 0.19, 3), (0.47, 0.27, 2))[variant]
    chews = [(first + apart * i, 0.42 - 0.08 * i, band(bite(chance), high=2400 - 500 * variant, order=1)) for i in range(count)]
    return room(mix(*((at, gain, bite(chance)) for at, gain in bites), *chews), chance, 0.05, 0.12)


def gulp(chance, pitch):
    """A bubble that rises as it closes."""
    t = times(0.11)
    rise = pitch * np.exp(t / 0.11 * 0.75)
    bubble = np.sin(2 * np.pi * np.cumsum(rise) / RATE) * np.sin(np.pi * (t / 0.11) ** 0.6) ** 1.5
    return mix((0, 1, bubble), (0, 0.08, hiss(0.11, chance, 500, 2500) * np.exp(-t / 0.03)))


def drink(variant):
    chance = seed(f"drink{variant}")
    gulps = [(0.19 * i, 1 - 0.12 * i, gulp(chance, (250 + 20 * i) * chance.uniform(0.94, 1.06))) for i in range(3)]
    breath = swish(0.26, chance, ((0, 1500), (0.26, 900))) * np.sin(np.pi * (times(0.26) / 0.26) ** 0.5) ** 2
    return room(mix(*gulps, (0.62, 0.10, breath)), chance, 0.08, 0.12)


def footstep(variant):
    """A soft sole on paving: the heel, the sole that rolls after it, and a trace of grit. The game plays it up
    to half as high again."""
    chance = seed(f"footstep{variant}")
    heavy, rolls, gritty, dull = ((125, 0.020, 0.10, 900), (104, 0.034, 0.05, 700), (142, 0.014, 0.22, 1200),
                                  (116, 0.028, 0.14, 1050), (133, 0.040, 0.08, 800))[variant]
    heel = struck(body(heavy, 1100, 9, 0.07, chance, 0.7, 0.5), 0.0045)
    sole = hiss(0.14, chance, 180, dull) * soft(0.14, (0, 0), (0.025, 0.3), (0.065, 1), (0.14, 0))
    grit = grains(0.12, chance, soft(0.12, (0, 300), (0.05, 1400), (0.12, 0)), 1000, 2800)
    return room(mix((0, 1, heel), (rolls, 0.4, sole), (rolls, gritty, grit)), chance, 0.06, 0.12)


if __name__ == "__main__":
    for i in range(2):
        save(f"door-open{i + 1}", door_open(i), SFX)
        save(f"door-close{i + 1}", door_close(i), SFX)
        save(f"door-locked{i + 1}", door_locked(i), SFX)
        save(f"car-door{i + 1}", car_door(i), SFX)
        save(f"put-away{i + 1}", put_away(i), SFX)
        save(f"note{i + 1}", note_reading(i), SFX)
        save(f"paper{i + 1}", paper_crease(i), SFX)
        save(f"keys{i + 1}", keys(i), SFX)
        save(f"eat{i + 1}", eat(i), SFX)
        save(f"drink{i + 1}", drink(i), SFX)
    for i in range(4):
        save(f"grab{i + 1}", grab(i), SFX)
    for i in range(5):
        save(f"footstep{i + 1}", footstep(i), SFX)
    save("door-unlock", door_unlock(), SFX)
    save("cabinet", cabinet_open(), SFX)
    save("drawer", drawer_open(), SFX)
    save("knock", knock(), SFX)
    save("bin-open", bin_open(), SFX)
    save("bin-close", bin_close(), SFX)
    save("bin-drop", bin_drop(), SFX)
    save("sign-land", sign_land(), SFX)
    save("sign-slap", sign_slap(), SFX)
    save_loop("sign-spin", sign_spin(), SFX - 4)
