"""Engines that turn, tyres that slide, the wind and a crash: loops that the game plays faster and slower.

Each engine has two voices, of one that pulls and one that is pushed; the game mixes them by the load.
"""
from synth import *

CYCLES = 40                                           # turns of the crankshaft by two


def around(sound, answer):
    """What a pipe or a room makes of a loop, so that its end still goes on in its beginning."""
    whole = np.zeros(len(sound))
    answer = answer[:len(sound)]
    whole[:len(answer)] = answer
    return np.fft.irfft(np.fft.rfft(sound) * np.fft.rfft(whole), len(sound))


def ring_band(loop, low, high):
    """What of a loop lies between two pitches."""
    pitches = np.fft.rfftfreq(len(loop), 1 / RATE)
    shape = 1 / (1 + (low / np.maximum(pitches, 1)) ** 4) / (1 + (pitches / high) ** 4)
    return np.fft.irfft(np.fft.rfft(loop) * shape, len(loop))


def around_noise(length, chance, low, high):
    """Noise that goes on in itself."""
    pitches = np.fft.rfftfreq(length, 1 / RATE)
    shape = 1 / (1 + (low / np.maximum(pitches, 1)) ** 6) / (1 + (pitches / high) ** 6)
    phases = np.exp(2j * np.pi * chance.random(len(pitches)))
    return level(np.fft.irfft(shape * phases, length))


def engine(name, revs, firing, pipe, hiss_share, pulling, roughness=.06, whine=0):
    """`firing`: when each cylinder fires, in parts of two turns; `pipe`: the tones of the exhaust."""
    chance = seed(name)
    length = int(round(CYCLES * 120 / revs * RATE))
    pops = np.zeros(length)
    strengths = chance.uniform(.85, 1, len(firing))   # no two cylinders are alike
    for cycle in range(CYCLES):
        for at, strength in zip(firing, strengths):
            place = (cycle + at + chance.normal(0, .0025)) / CYCLES * length
            pops[int(place) % length] += strength * (1 + chance.normal(0, roughness))
    width = .0007 if pulling else .0013               # under load the gas comes out with a crack
    t = times(.05)
    pop = t / width * np.exp(1 - t / width) - .35 * t / (3 * width) * np.exp(1 - t / (3 * width))
    raw = around(pops, pop)
    body_sound = around(raw, ringing(pipe, .12))
    breath = around_noise(length, chance, 500, 5000) * np.clip(around(pops, np.exp(-t / .006)), 0, 2)
    turn = np.arange(length) / length * CYCLES * 2
    gears = sum(np.sin(2 * np.pi * turn * order) / order ** .5 for order in (11, 17, 23))
    bark = ring_band(raw, 280, 3600 if pulling else 1500) # what small speakers have of an engine
    return (.55 * level(body_sound) + (1.1 if pulling else .8) * level(bark)
            + hiss_share * (2.6 if pulling else 1.2) * level(breath) + whine * level(gears))


def even(count):
    return [i / count for i in range(count)]


ENGINES = {
    "small": (3000, even(4), ((92, 1, .05), (185, .8, .04), (410, .5, .03), (900, .25, .02)), .16, .05),
    "family": (3000, even(4), ((70, 1, .07), (140, .7, .05), (300, .35, .03), (720, .12, .02)), .10, .02),
    "diesel": (2400, even(4), ((62, 1, .06), (240, .5, .03), (1150, .5, .008), (2300, .35, .006)), .22, .04),
    "six": (3400, even(6), ((110, 1, .07), (230, .7, .05), (520, .4, .03), (1300, .15, .02)), .10, .02),
    "eight": (2800, [0, .125, .25, .39, .5, .64, .75, .875],   # the pairs that make it burble
              ((55, 1, .12), (98, .9, .09), (190, .6, .05), (430, .3, .03)), .10, .0),
    "super": (4800, even(10), ((190, .8, .05), (400, 1, .05), (830, .7, .04), (1700, .35, .02)), .12, .05),
}


def electric():
    """A whistle of the coils over the hum of the gears."""
    chance = seed("electric")
    length = 2 * RATE
    t = np.arange(length) / RATE
    tones = sum(gain * np.sin(2 * np.pi * pitch * t + chance.uniform(0, 6))
                for pitch, gain in ((180, .6), (360, .5), (723, .3), (1086, .25), (2172, .16), (2896, .1)))
    return level(tones * (1 + .05 * np.sin(2 * np.pi * 3 * t))) + .12 * around_noise(length, chance, 300, 3000)


def squeal():
    """Rubber that sticks and slips hundreds of times a second, a little out of tune with itself."""
    chance = seed("squeal")
    length = int(1.5 * RATE)
    t = np.arange(length) / RATE
    wander = around_noise(length, chance, 2, 9) * .012
    tones = 0
    for pitch, gain in ((612, 1), (640, .7), (1228, .5), (1890, .25), (2520, .15)):
        turns = round(pitch * 1.5)
        bend = np.cumsum(wander - wander.mean()) * pitch / RATE
        tones = tones + gain * np.sin(2 * np.pi * (turns * t / 1.5 + bend))
    flutter = 1 + .4 * around_noise(length, chance, 5, 40)
    return level(tones * flutter) + .5 * around_noise(length, chance, 500, 4200)


def rumble():
    """Tyres on the road and the wind round the cabin."""
    chance = seed("rumble")
    length = 3 * RATE
    return level(around_noise(length, chance, 50, 260) + .35 * around_noise(length, chance, 300, 1800))


def crash(variant):
    """Sheet metal folds, glass falls."""
    chance = seed(f"crash{variant}")
    blow = struck(body(70, 2400, 22, .35, chance, .7, .35), .003)
    folds = grains(.5, chance, curve(.5, (0, 900), (.12, 350), (.5, 10)), 250, 3500)
    glass = [(chance.uniform(.03, .5), chance.uniform(.05, .22), struck(body(2800, 9500, 6, .12, chance), .0003))
             for _ in range(12 + 6 * variant)]
    return room(mix((0, 1, blow), (.004, .7, folds), *glass), chance, .25, .5)


if __name__ == "__main__":
    for name, (revs, firing, pipe, breath, whine) in ENGINES.items():
        for voice, pulling in (("pulls", True), ("coasts", False)):
            sound = engine(name, revs, firing, [(p, g, r * (1 if pulling else .7)) for p, g, r in pipe], breath,
                           pulling, whine=whine)
            save_loop(f"engine-{name}-{voice}", sound, SFX if pulling else SFX - 5)
    save_loop("engine-electric-pulls", electric(), SFX - 6)
    save_loop("tyres-squeal", squeal(), SFX - 2)
    save_loop("car-rumble", rumble(), SFX - 3)
    for variant in (1, 2, 3):
        save(f"crash{variant}", crash(variant), SFX + 3)
