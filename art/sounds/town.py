"""The small town around the player: wind, a far road, and birds. One turn of it joins the next without a seam."""
from synth import *

LENGTH = 28


def endless(chance, low, high, slope):
    """Noise that repeats after LENGTH; slope is how fast it grows weaker with its pitch."""
    pitches = np.maximum(np.fft.rfftfreq(LENGTH * RATE, 1 / RATE), 1)
    strength = pitches ** -slope / (1 + (low / pitches) ** 6) / (1 + (pitches / high) ** 6)
    return level(np.fft.irfft(strength * np.exp(2j * np.pi * chance.random(len(pitches)))))


def swell(chance, waves, depth):
    """A slow change that repeats after LENGTH, around 1."""
    turn = 2 * np.pi * times(LENGTH) / LENGTH
    change = sum(np.sin(turn * k + chance.uniform(0, 7)) / k ** 0.5 for k in range(1, waves))
    return 1 + depth * level(change)


def whistle(length, start, end, bend=0.0):
    """One syllable of a bird."""
    k = np.linspace(0, 1, int(length * RATE))
    pitch = start * (end / start) ** k * (1 + bend * np.sin(np.pi * k))
    turns = 2 * np.pi * np.cumsum(pitch) / RATE
    return (np.sin(turns) + 0.07 * np.sin(2 * turns)) * np.sin(np.pi * k ** 0.7) ** 1.5


def sparrow(chance):
    return mix(*((0.17 * i + chance.uniform(0, 0.05), chance.uniform(0.5, 1),
                  whistle(0.07, chance.uniform(4200, 4800), 3100, 0.12)) for i in range(chance.integers(2, 6))))


def titmouse(chance):
    high, low = chance.uniform(5200, 5600), chance.uniform(4000, 4300)
    return mix(*((0.26 * i + 0.12 * j, 1 - 0.3 * j, whistle(0.10, pitch, pitch * 0.97))
                 for i in range(chance.integers(2, 5)) for j, pitch in enumerate((high, low))))


def blackbird(chance):
    parts, at = [], 0
    for _ in range(chance.integers(4, 7)):
        length = chance.uniform(0.09, 0.24)
        start = chance.choice((1750, 1960, 2200, 2350, 2620))
        end = start * chance.uniform(0.82, 1.2)
        parts.append((at, chance.uniform(0.6, 1), whistle(length, start, end, 0.05)))
        at += length + chance.uniform(0.01, 0.07)
    return mix(*parts)


def town():
    chance = seed("town")
    gusts = swell(chance, 7, 0.45)
    whole = endless(chance, 120, 700, 0.8) * gusts * 0.30
    whole += endless(chance, 1800, 5500, 0.6) * gusts ** 2 * 0.035          # leaves
    road = endless(chance, 70, 260, 0.5) * 0.13
    for at, length in ((4, 2.2), (15, 2.8), (23, 1.8)):                    # cars that pass, streets away
        away = (times(LENGTH) - at + LENGTH / 2) % LENGTH - LENGTH / 2
        road += endless(chance, 180, 800, 0.7) * 0.14 * np.exp(-(away / length) ** 2)
    whole += road
    for at in np.arange(0.6, LENGTH, 2.3):
        sing = (sparrow, titmouse, blackbird, sparrow)[chance.integers(4)]
        far = chance.uniform(0, 1)
        song = band(sing(chance), high=7000 - 3500 * far, order=1)
        song = room(song, chance, 0.35 + 0.5 * far, 0.9, 4000) * (0.20 - 0.14 * far)
        place = (int((at + chance.uniform(0, 1.5)) * RATE) + np.arange(len(song))) % len(whole)
        whole[place] += song
    return whole


if __name__ == "__main__":
    save_loop("town", town(), AMBIENCE)
