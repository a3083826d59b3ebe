"""People without words: a buzzing throat, and a mouth that moves from vowel to vowel.

A line is a list of moments: (time, vowel, pitch, loudness, breath). Pitches are those of a man; a woman's are
higher, and her mouth is smaller.
"""
from synth import *

# Where the mouth resonates.
VOWELS = {"a": (730, 1090, 2440, 3400, 4300), "e": (530, 1840, 2480, 3450, 4300), "i": (280, 2250, 2950, 3600, 4400),
          "o": (500, 850, 2410, 3300, 4300), "u": (350, 1050, 2240, 3200, 4200), "uh": (600, 1250, 2450, 3400, 4300),
          "m": (250, 1050, 2100, 3000, 4000)}
WIDTHS = {"m": (80, 160, 300, 400, 500)}


def throat(pitch, chance):
    """The buzz of the vocal folds: open for a part of each turn, then they shut with a snap."""
    fine = 4                                          # finer steps keep the snap free of false tones
    wobble = smooth(chance.standard_normal(len(pitch)), 0.03)
    pitch = np.repeat(pitch * (1 + 0.012 * level(wobble)), fine)
    turns = np.cumsum(pitch) / (RATE * fine)
    strength = 1 + 0.06 * chance.standard_normal(int(turns[-1]) + 2)[turns.astype(int)]
    opened = turns % 1 / 0.62
    return signal.resample_poly(np.where(opened < 1, 2 * opened - 3 * opened ** 2, 0) * strength, 1, fine)


def mouth(sound, formants, widths):
    """Resonances in a row, each with its own path through time."""
    step = 64
    for pitch, width in zip(formants, widths):
        damping = np.exp(-np.pi * width / RATE)
        back, further = 2 * damping * np.cos(2 * np.pi * pitch / RATE), -damping ** 2
        state, out = np.zeros(2), []
        for i in range(0, len(sound), step):
            heard, state = signal.lfilter([1 - back[i] - further[i]], [1, -back[i], -further[i]],
                                          sound[i:i + step], zi=state)
            out.append(heard)
        sound = np.concatenate(out)
    return sound


def say(name, line, female=False):
    chance = seed(f"{name} {female}")
    at, vowels, pitches, loud, breath = zip(*line)
    length = at[-1] + 0.05

    def path(values):
        return soft(length, *zip(at, values))

    size = 1.17 if female else 1
    formants = [path([VOWELS[v][i] * size for v in vowels]) for i in range(5)]
    widths = [path([WIDTHS.get(v, (70, 95, 130, 200, 280))[i] * size for v in vowels]) for i in range(5)]
    for high in (5300, 6300, 7400, 8500):             # the same for all vowels
        formants.append(np.full(len(formants[0]), high * size))
        widths.append(np.full(len(formants[0]), 500))
    pitch = np.exp(path(np.log(pitches))) * (1.62 if female else 1)
    buzz = throat(pitch, chance)
    hums = path([3.0 if vowel == "m" else 0 for vowel in vowels])
    buzz += 1.3 * band(buzz, low=1600, order=1)       # who speaks up sounds brighter
    buzz += hums * band(buzz, low=700, order=2)       # closed lips send it through the nose, or phones swallow it
    air = band(chance.standard_normal(len(pitch)), 600, 7000, 1) * 0.32
    begin = np.minimum(times(length) / 0.012, 1)
    spoken = mouth((buzz * path(loud) + air * (path(breath) + 0.05 * path(loud))) * begin, formants, widths)
    return room(level(band(spoken, low=110)), chance, 0.12, 0.25)


CHEERS = {
    "woo hoo": [(0, "u", 170, 0, 0), (0.05, "u", 185, 0.7, 0), (0.2, "u", 265, 1, 0), (0.26, "u", 275, 0.3, 0.3),
                (0.31, "u", 300, 0.3, 0.5), (0.37, "u", 335, 1, 0.1), (0.55, "u", 290, 0.8, 0), (0.74, "u", 215, 0, 0)],
    "yeah": [(0, "i", 165, 0, 0), (0.04, "i", 180, 0.6, 0), (0.13, "e", 255, 1, 0), (0.30, "e", 270, 1, 0),
             (0.46, "uh", 200, 0.6, 0.05), (0.60, "uh", 160, 0, 0)],
    "wow": [(0, "u", 150, 0, 0), (0.05, "u", 160, 0.7, 0), (0.18, "a", 250, 1, 0), (0.36, "a", 240, 0.9, 0),
            (0.52, "u", 165, 0.5, 0), (0.64, "u", 140, 0, 0)],
}
REFUSALS = {
    "mm mm": [(0, "m", 140, 0, 0), (0.04, "m", 145, 1, 0), (0.16, "m", 140, 0.9, 0), (0.20, "m", 132, 0, 0),
              (0.27, "m", 122, 0, 0), (0.31, "m", 120, 1, 0), (0.46, "m", 104, 0.8, 0), (0.56, "m", 96, 0, 0)],
    "nah": [(0, "m", 150, 0, 0), (0.04, "m", 150, 0.6, 0), (0.12, "a", 158, 1, 0), (0.28, "a", 132, 0.9, 0),
            (0.44, "uh", 108, 0.5, 0.1), (0.55, "uh", 98, 0, 0.05), (0.58, "uh", 98, 0, 0)],
}
AGREEMENTS = {
    "mm hm": [(0, "m", 118, 0, 0), (0.04, "m", 122, 1, 0), (0.15, "m", 118, 0.9, 0), (0.19, "m", 125, 0.1, 0.5),
              (0.25, "m", 140, 0.2, 0.5), (0.30, "m", 160, 1, 0), (0.42, "m", 178, 0.9, 0), (0.54, "m", 170, 0, 0)],
    "aha": [(0, "uh", 128, 0, 0), (0.03, "uh", 132, 0.9, 0), (0.12, "a", 134, 0.9, 0), (0.17, "a", 145, 0.1, 0.6),
            (0.23, "a", 165, 0.2, 0.6), (0.29, "a", 192, 1, 0.1), (0.42, "a", 186, 0.9, 0), (0.56, "a", 150, 0, 0)],
}
HANDING_OVER = {
    "hey ya": [(0, "e", 140, 0, 0.5), (0.06, "e", 150, 0.5, 0.4), (0.12, "e", 170, 1, 0), (0.24, "i", 175, 0.8, 0),
               (0.34, "a", 150, 1, 0), (0.48, "a", 128, 0.8, 0), (0.62, "uh", 112, 0, 0)],
    "oh ya": [(0, "o", 130, 0, 0), (0.05, "o", 140, 1, 0), (0.18, "o", 160, 0.9, 0), (0.27, "i", 165, 0.7, 0),
              (0.36, "a", 145, 1, 0), (0.50, "a", 120, 0.7, 0), (0.63, "uh", 108, 0, 0)],
}
FORGOTTEN = [(0, "uh", 205, 0, 0), (0.02, "uh", 208, 1, 0), (0.11, "uh", 200, 0.9, 0), (0.14, "uh", 190, 0, 0),
             (0.24, "o", 165, 0, 0), (0.26, "o", 162, 1, 0), (0.42, "o", 150, 0.8, 0), (0.58, "u", 138, 0, 0)]


def remark(number):
    """Something said in passing: phrases that sink, each syllable a vowel behind a closed or half closed mouth."""
    chance, line, t = seed("remark %d" % number), [], 0.03
    rises = number % 2 == 0                           # every other one ends as a question
    lengths = ((5, 4), (4, 6), (7,), (3, 6))[number % 4]
    for phrase, count in enumerate(lengths):
        last_phrase, top = phrase == len(lengths) - 1, 158 - 12 * phrase
        accents = {chance.integers(0, 2), chance.integers(2, count)}
        for k in range(count):
            ends = k == count - 1
            vowel = "aeiou"[chance.integers(5)] if k in accents or ends else ("uh", "e", "i")[chance.integers(3)]
            pitch = top * (1 - 0.20 * k / count) * (1.13 if k in accents else 1) * chance.uniform(0.97, 1.03)
            long = chance.uniform(0.085, 0.125) + 0.05 * (k in accents) + 0.10 * ends
            loud = 1 if k in accents else 0.7
            closed, breath = ((0.0, 0.25), (0.25, 0.0), (0.12, 0.1))[chance.integers(3)]
            after = pitch * (1.28 if rises and last_phrase and ends else 0.90 if ends else 0.97)
            line += [(t, "m" if closed > 0.2 else vowel, pitch * 0.97, closed, breath), (t + 0.035, vowel, pitch, loud, 0),
                     (t + 0.035 + long, vowel, after, loud * 0.8, 0)]
            t += 0.065 + long
        line.append((t + 0.02, "uh", after, 0, 0))
        t += 0.20
    return line


def jump():
    """Feet that push off, cloth, and a short breath."""
    chance = seed("jump")
    push = struck(body(150, 1300, 7, 0.06, chance), 0.003)
    cloth = swish(0.2, chance, ((0, 700), (0.12, 1900), (0.2, 1200))) * np.sin(np.pi * times(0.2) / 0.2) ** 1.5
    breath = say("jump", [(0, "uh", 150, 0, 0), (0.04, "uh", 170, 0.25, 0.9), (0.10, "uh", 160, 0.12, 0.6),
                          (0.17, "uh", 140, 0, 0)])
    return mix((0, 1, push), (0.01, 0.45, cloth), (0.01, 0.55, breath))


if __name__ == "__main__":
    for kind, lines in (("cheer", CHEERS), ("refuse", REFUSALS), ("accept", AGREEMENTS), ("keys-said", HANDING_OVER)):
        for i, (words, line) in enumerate(lines.items()):
            save(f"{kind}-man{i + 1}", say(words, line), VOICE)
            save(f"{kind}-woman{i + 1}", say(words, line, True), VOICE)
    for i in range(4):
        save(f"remark-man{i + 1}", say(f"remark {i}", remark(i)), VOICE)
        save(f"remark-woman{i + 1}", say(f"remark {i}", remark(i + 1), True), VOICE)
    save("uh-oh", say("uh oh", FORGOTTEN), VOICE)
    save("jump", jump(), SFX)
