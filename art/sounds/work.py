"""Tools at work. The game plays them again and again while the player holds on, so each has a length that
keeps the rhythm, and is silent at its ends."""
from synth import *


def sweeping(variant):
    """A broom: a long stroke away and a shorter one back, or a short one and a long one that presses harder."""
    chance = seed(f"sweep{variant}")

    def stroke(length, bright):
        pitches = ((0, 1500 * bright), (length * 0.6, 3400 * bright), (length, 2300 * bright))
        bristles = swish(length, chance, pitches, 2)
        rough = 0.7 + 0.3 * level(smooth(chance.standard_normal(len(bristles)), 0.003))
        return bristles * rough * np.sin(np.pi * np.linspace(0, 1, len(bristles)) ** 0.75) ** 1.6

    dust = grains(0.4, chance, soft(0.4, (0, 0), (0.2, 900), (0.4, 0)), 2500, 8000)
    if variant:
        return mix((0, 0.7, stroke(0.33, 1.1)), (0.43, 1, stroke(0.52, 0.82)), (0.47, 0.3, dust))
    return mix((0, 1, stroke(0.46, 1)), (0.05, 0.2, dust), (0.56, 0.75, stroke(0.38, 1.15)))


def wrench(variant):
    """A ratchet: it pulls with a few firm clicks, and runs back with many light ones."""
    chance = seed(f"wrench{variant}")
    tooth = mix((0, 1, struck(body(1500, 8500, 8, 0.035, chance, 0.5, 0.15), 0.00025)),
                (0, 0.5, struck(body(420, 2200, 6, 0.04, chance), 0.0008)))
    firm = [(0.075 * i + chance.uniform(0, 0.008), 0.75 + 0.06 * i, tooth) for i in range(5)]
    light = [(0.50 + 0.034 * i + chance.uniform(0, 0.003), 0.32 + 0.02 * i, tooth) for i in range(9)]
    return room(mix(*firm, *light), chance, 0.1, 0.12)


def hammer(variant):
    """Nails into a board: two blows to a turn, the second one deeper in."""
    chance = seed(f"hammer{variant}")
    board = body(175 + 15 * variant, 2800, 12, 0.14, chance, 0.75, 0.35)

    def blow(pitch):
        nail = struck(tuned(pitch, (1, 1, 0.08), (1.48, 0.7, 0.06), (2.35, 0.5, 0.04)), 0.0002)
        return mix((0, 1, struck(board, 0.0006)), (0, 0.5, nail))

    return room(mix((0, 1, blow(2300)), (0.5, 0.9, blow(2480))), chance, 0.15, 0.2)


if __name__ == "__main__":
    for i in range(2):
        save(f"sweep{i + 1}", sweeping(i), TOOL, 1.1)
        save(f"wrench{i + 1}", wrench(i), TOOL, 0.9)
        save(f"hammer{i + 1}", hammer(i), TOOL, 1.0)
