"""Sounds to look at: python3 art/sounds/look.py OUT.png NAME... draws waveforms and spectrograms, and prints
length, peak, loudness, where the middle of the spectrum lies and how long the attack takes."""
import glob
import os
import subprocess
import sys

import matplotlib

matplotlib.use("Agg")
import matplotlib.pyplot as plt
import numpy as np
from scipy import signal

from synth import FOLDER, RATE, loudness


def read(name):
    path = os.path.join(FOLDER, name + ".ogg")
    raw = subprocess.run(["oggdec", "-Q", "-R", "-b", "16", "-o", "-", path], check=True, capture_output=True).stdout
    return np.frombuffer(raw, "<i2") / 32768


def measure(name, sound):
    spectrum = np.abs(np.fft.rfft(sound)) ** 2
    centre = (spectrum * np.fft.rfftfreq(len(sound), 1 / RATE)).sum() / spectrum.sum()
    envelope = signal.fftconvolve(np.abs(sound), np.ones(88) / 88, "same")
    top = envelope.argmax()
    attack = top - np.nonzero(envelope[:top + 1] < envelope[top] * 0.1)[0].max(initial=0)
    ends = max(np.abs(sound[:4]).max(), np.abs(sound[-4:]).max())
    print(f"{name:24} {len(sound) / RATE:6.2f} s  peak {20 * np.log10(np.abs(sound).max()):6.1f} dB  "
          f"loudness {loudness(sound):6.1f} dB  centre {centre:6.0f} Hz  attack {attack / RATE * 1000:5.0f} ms  "
          f"ends {ends:.4f}")


def draw(out, names):
    columns = min(len(names), 4)
    rows = -(-len(names) // columns)
    figure, axes = plt.subplots(rows * 2, columns, figsize=(5 * columns, 3.6 * rows), squeeze=False,
                                gridspec_kw={"height_ratios": [1, 2.2] * rows})
    for axis in axes.flat:
        axis.axis("off")
    for i, name in enumerate(names):
        sound = read(name)
        measure(name, sound)
        wave, picture = axes[i // columns * 2][i % columns], axes[i // columns * 2 + 1][i % columns]
        for axis in (wave, picture):
            axis.axis("on")
        t = np.arange(len(sound)) / RATE
        wave.plot(t, sound, linewidth=0.5)
        wave.set(title=name, xlim=(0, t[-1]), ylim=(-1, 1), xticks=[])
        padded = np.concatenate((np.zeros(512), sound, np.zeros(512)))
        f, at, power = signal.spectrogram(padded, RATE, nperseg=1024, noverlap=896)
        picture.pcolormesh(at, f, 10 * np.log10(power + 1e-12), vmin=-110, vmax=-35, cmap="magma", rasterized=True)
        picture.set(yscale="symlog", ylim=(60, 18000), yticks=[100, 300, 1000, 3000, 10000],
                    yticklabels=["100", "300", "1k", "3k", "10k"])
    figure.tight_layout()
    figure.savefig(out, dpi=60)


if __name__ == "__main__":
    every = sorted(os.path.basename(path)[:-4] for path in glob.glob(FOLDER + "/*.ogg"))
    draw(sys.argv[1], [name for name in every if not sys.argv[2:] or any(name.startswith(w) for w in sys.argv[2:])])
