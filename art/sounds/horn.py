"""The horn of a car: two reeds a third apart, held as long as the button is."""
from synth import *


def reed(pitch, t):
    """A buzzing plate behind a short trumpet, which carries the middle best."""
    tones = ((n, np.exp(-((n * pitch - 1500) / 1500) ** 2) + 0.35 / n) for n in range(1, 22))
    return sum(gain * np.sin(2 * np.pi * n * pitch * t + 0.4 * n * n) for n, gain in tones)


if __name__ == "__main__":
    t = times(0.5)                                     # whole periods of both, so that it goes on without a seam
    save_loop("horn", level(reed(400, t) + 0.9 * reed(500, t)), SFX)
