"""Clicks, money and jingles. All notes are from the C major scale without F and B, so that any two that meet
sound well together."""
from synth import *


def click(variant):
    chance = seed(f"click{variant}")
    pitch, ring, heavy, tick_at = ((1240, 0.055, 0.30, 0), (1395, 0.036, 0.12, 0.005), (1105, 0.068, 0.55, 0.002))[variant]
    pop = struck(tuned(pitch, (1, 1, ring), (2.7, 0.3, 0.55 * ring), (0.5, heavy, 0.9 * ring)), 0.0007)
    tick = hiss(0.006, chance, 2500, 9000) * curve(0.006, (0, 1), (0.006, 0))
    return mix((0, 1, pop), (tick_at, 0.12, tick))


def coin(chance, size=1.0):
    """A struck metal disc: no harmonics, and a long ring."""
    pitch = 3300 / size * chance.uniform(0.96, 1.04)
    disc = tuned(pitch, (1, 0.55, 0.30), (1.004, 0.3, 0.28), (1.52, 1, 0.42), (1.526, 0.5, 0.36), (2.31, 0.6, 0.26),
                 (3.02, 0.25, 0.16), (3.87, 0.12, 0.10))
    return struck(disc, 0.00015, 0.45)


def coins(chance, moments, size=1.0):
    return mix(*((at, chance.uniform(0.5, 1), coin(chance, size * chance.uniform(0.88, 1.15))) for at in moments))


def one_coin(variant):
    """It falls on others: a small one, a big one that bounces, or two at once."""
    chance = seed(f"coin{variant}")
    falls = (((0, 0.6, 1.0), (0.055, 0.9, 0.9)),
             ((0, 1, 1.2), (0.105, 0.5, 1.2), (0.165, 0.25, 1.2)),
             ((0, 0.8, 0.85), (0.022, 0.7, 1.08)))[variant]
    warm = bell(("E6", "G6", "D6")[variant], 0.35, 0.4)
    return room(mix(*((at, gain, coin(chance, size)) for at, gain, size in falls), (falls[1][0], 0.45, warm)), chance, 0.08)


def money_earned(variant):
    chance = seed(f"earned{variant}")
    moments = np.cumsum(chance.uniform(0.035, 0.075, 6))
    notes = (("G5", "C6"), ("E5", "A5"))[variant]
    tones = mix((0, 0.8, mallet(notes[0], 0.45)),
                (0.11, 1, bell(notes[1], 0.8, 0.6)), (0.11, 0.6, mallet(notes[1], 0.6)))
    return room(mix((0, 0.6, coins(chance, moments)), (0, 1, tones)), chance, 0.12)


def money_spent(variant):
    """Coins laid down on a counter, and the till falls shut."""
    chance = seed(f"spent{variant}")
    counter = struck(body(150, 900, 5, 0.10, chance), 0.003)
    tones = mix((0, 0.8, mallet("A5", 0.25)), (0.09, 1, mallet("E5", 0.40)))
    laid = coins(chance, (0, 0.05, 0.13), 1.15)
    return room(mix((0, 0.5, laid), (0.02, 0.75, tones), (0.13, 0.5, counter)), chance, 0.1)


def sale():
    """The best moment of the game: a run upwards, a full chord, and coins that rain on it."""
    chance = seed("sale")
    run = [(0.085 * i, 0.55 + 0.08 * i, mallet(note, 0.5)) for i, note in enumerate(("C5", "E5", "G5", "C6"))]
    chord = [(0.36, gain, bell(note, 1.8, 0.7))
             for note, gain in (("C5", 0.5), ("G5", 0.5), ("E6", 0.75), ("C6", 0.7))]
    low = [(0.36, 0.7, mallet("C4", 0.9)), (0.36, 0.4, mallet("G4", 0.8))]
    rain = (0.40, 0.22, coins(chance, np.sort(chance.uniform(0, 0.7, 12) ** 1.3)))
    return room(mix(*run, *chord, *low, rain), chance, 0.18, 0.6)


def experience(variant):
    chance = seed(f"experience{variant}")
    notes = (("C6", "E6", "G6"), ("D6", "E6", "A6"))[variant]
    return room(mix(*((0.06 * i, 0.6 + 0.2 * i, bell(note, 0.5 + 0.15 * i, 0.35)) for i, note in enumerate(notes))),
                chance, 0.15, 0.4)


def objective_completed():
    chance = seed("completed")
    parts = [(0, 0.8, mallet("G5", 0.4)), (0.12, 0.8, mallet("A5", 0.4)), (0.24, 1, mallet("C6", 0.8)),
             (0.24, 0.7, bell("E6", 1.1, 0.6)), (0.24, 0.55, bell("C6", 1.1, 0.6)), (0.24, 0.5, mallet("C5", 0.8))]
    return room(mix(*parts), chance, 0.16, 0.5)


def objective_assigned():
    """A friendly question: up a fourth, and it stays open."""
    chance = seed("assigned")
    return room(mix((0, 0.9, mallet("D5", 0.5)), (0.14, 1, mallet("G5", 0.7)), (0.14, 0.35, bell("G5", 0.8, 0.4))),
                chance, 0.14, 0.4)


def chore_done():
    chance = seed("chore")
    t = times(0.09)
    blip = np.sin(2 * np.pi * np.cumsum(np.geomspace(420, 900, len(t))) / RATE) * np.sin(np.pi * t / 0.09) ** 0.7
    return room(mix((0, 0.5, blip), (0.07, 1, mallet("E6", 0.35)), (0.07, 0.35, bell("E6", 0.5, 0.3))), chance, 0.1)


def mana():
    """Strength comes back: soft notes well up, with a glitter of air."""
    chance = seed("mana")
    notes = ("C5", "E5", "G5", "A5", "C6", "E6")
    swell = [(0.07 * i, 0.5 + 0.08 * i, bell(note, 0.9, 0.25)) for i, note in enumerate(notes)]
    air = swish(0.7, chance, ((0, 1500), (0.5, 6000), (0.7, 7000))) * np.sin(np.pi * times(0.7) / 0.7) ** 2
    return room(mix(*swell, (0, 0.10, air)), chance, 0.25, 0.6)


def refused():
    """Friendly, but no: two notes that go down and stay there."""
    chance = seed("refused")
    return room(mix((0, 0.9, mallet("E5", 0.25)), (0.11, 1, mallet("C5", 0.4))), chance, 0.12, 0.3)


def beep(pitch, length):
    """A terminal's little speaker: odd harmonics, rounded."""
    t = times(length)
    tone = sum(gain * np.sin(2 * np.pi * pitch * k * t) for k, gain in ((1, 1), (2, 0.12), (3, 0.18), (5, 0.04)))
    return tone * curve(length, (0, 0), (0.004, 1), (length - 0.012, 0.85), (length, 0))


def terminal_tap():
    """The card meets the plastic, and the terminal has read it."""
    chance = seed("tap")
    touch = struck(body(420, 3200, 6, 0.05, chance), 0.0012)
    return room(mix((0, 1.5, touch), (0.045, 0.6, beep(1975, 0.11))), chance, 0.08, 0.15)


def terminal_approved():
    chance = seed("approved")
    return room(mix((0, 0.8, beep(pitch_of("E6"), 0.09)), (0.12, 1, beep(pitch_of("A6"), 0.17))), chance, 0.10, 0.2)


if __name__ == "__main__":
    for i in range(3):
        save(f"click{i + 1}", click(i), UI)
        save(f"coin{i + 1}", one_coin(i), UI)
    for i in range(2):
        save(f"money-earned{i + 1}", money_earned(i), UI)
        save(f"money-spent{i + 1}", money_spent(i), UI)
        save(f"experience{i + 1}", experience(i), UI)
    save("sale", sale(), UI)
    save("objective-completed", objective_completed(), UI)
    save("objective-assigned", objective_assigned(), UI)
    save("chore-done", chore_done(), UI)
    save("mana", mana(), UI)
    save("refused", refused(), UI)
    save("points-tick", click(1), UI - 8, 0.125)      # as long as points grow: eight a second
    save("terminal-tap", terminal_tap(), SFX)
    save("terminal-approved", terminal_approved(), SFX)
