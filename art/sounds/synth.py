"""What all sounds are made of: noise, ringing bodies and notes, put together and written to assets/sounds.

    chance = seed("plank")
    plank = struck(body(180, 2500, 9, 0.2, chance), contact=0.002)
    save("plank", room(plank, chance), SFX)

A sound is an array of samples, 44100 a second. Times are in seconds and pitches in Hz; "ring" is the time in
which a tone fades by 60 dB. The same name always gives the same sound: take chance only from seed(name).
"""
import os
import subprocess
import tempfile
import wave
import zlib

import numpy as np
from scipy import ndimage, signal

RATE = 44100
FOLDER = os.path.normpath(os.path.join(os.path.dirname(os.path.realpath(__file__)), "../../assets/sounds"))

# How loud the loudest fifth of a second is, in dB: alike for all sounds of a kind, so that the game's mix is
# written in one place.
UI, SFX, VOICE, TOOL, AMBIENCE = -23, -23, -20, -23, -30
HIGHEST_PEAK = 0.84


def seed(name):
    return np.random.default_rng(zlib.crc32(name.encode()))


def times(length):
    return np.arange(int(length * RATE)) / RATE


def curve(length, *points):
    """Straight lines between (time, value) points."""
    return np.interp(times(length), *zip(*points))


def soft(length, *points):
    """The same, but round at the points."""
    return smooth(curve(length, *points), 0.024)


def smooth(values, width):
    for _ in range(3):
        values = ndimage.uniform_filter1d(values, int(width * RATE), mode="nearest")
    return values


def mix(*parts):
    """Sounds on top of each other: (at, gain, sound)."""
    ends = [int(at * RATE) + len(sound) for at, _, sound in parts]
    whole = np.zeros(max(ends))
    for (_, gain, sound), end in zip(parts, ends):
        whole[end - len(sound):end] += gain * sound
    return whole


def level(sound, peak=1.0):
    return sound * (peak / np.abs(sound).max())


# --- noise ------------------------------------------------------------------------------------

def band(sound, low=None, high=None, order=2):
    if low and high:
        sos = signal.butter(order, (low, high), "bandpass", fs=RATE, output="sos")
    else:
        sos = signal.butter(order, low or high, "highpass" if low else "lowpass", fs=RATE, output="sos")
    return signal.sosfilt(sos, sound)


def hiss(length, chance, low, high, order=2):
    """Noise between two pitches, about as loud as a full tone."""
    return level(band(chance.standard_normal(int(length * RATE)), low, high, order), 1.0)


def swish(length, chance, pitches, width=1.6):
    """Noise whose pitch moves along (time, pitch) points, as of something that passes through air."""
    noise = chance.standard_normal(int(length * RATE))
    centres = soft(length, *pitches)
    steps = np.geomspace(centres.min(), centres.max() * 1.001, 8)
    layers = [level(band(noise, step / width, min(step * width, 20000))) for step in steps]
    place = np.interp(np.log(centres), np.log(steps), np.arange(8))
    return sum(layer * np.clip(1 - np.abs(place - i), 0, 1) for i, layer in enumerate(layers))


def grains(length, chance, density, low, high):
    """Crackle: clicks at random moments, many weak and few strong. Density is a curve of clicks a second."""
    clicks = chance.random(int(length * RATE)) < density / RATE
    strengths = chance.exponential(1, len(clicks)).clip(0.1, 3) * chance.choice((-1, 1), len(clicks))
    return level(band(clicks * strengths, low, high))


# --- ringing bodies ---------------------------------------------------------------------------

def ringing(modes, length=None):
    """The tones of something that was struck: (pitch, gain, ring)."""
    t = times(length or max(ring for _, _, ring in modes))
    return sum(gain * np.sin(2 * np.pi * pitch * t) * np.exp(-6.9 * t / ring) for pitch, gain, ring in modes)


def struck(modes, contact, length=None):
    """The longer the contact, the softer the hammer."""
    pulse = signal.windows.hann(max(int(contact * RATE), 3))
    return level(signal.fftconvolve(ringing(modes, length), pulse / pulse.sum()))


def body(low, high, count, ring, chance, damping=0.8, tilt=0.5):
    """Tones of a thing without a pitch of its own, such as a door: higher ones are weaker and die sooner."""
    pitches = np.geomspace(low, high, count) * chance.uniform(0.92, 1.09, count)
    return [(pitch, chance.uniform(0.6, 1) * (low / pitch) ** tilt, ring * (low / pitch) ** damping)
            for pitch in pitches]


def tuned(pitch, *partials):
    """Tones of an instrument: (ratio, gain, ring)."""
    return [(pitch * ratio, gain, ring) for ratio, gain, ring in partials if pitch * ratio < 18000]


NOTES = {name: i for i, name in enumerate("C C# D D# E F F# G G# A A# B".split())}


def pitch_of(note):
    """ "A4" is 440 Hz."""
    return 440 * 2 ** ((NOTES[note[:-1]] - 9) / 12 + int(note[-1]) - 4)


def mallet(note, ring=0.5):
    """A wooden bar over a tube: round and warm, the voice of the interface."""
    pitch = pitch_of(note)
    bar = tuned(pitch, (1, 1, ring), (3.99, 0.22, ring * 0.3), (9.2, 0.07, ring * 0.12), (2.0, 0.08, ring * 0.6))
    return struck(bar, 0.0007)


def bell(note, ring=1.2, brightness=1.0):
    """A small soft bell; the pairs of close tones make it shimmer."""
    pitch = pitch_of(note)
    bright = brightness
    bowl = tuned(pitch, (1, 1, ring), (1.003, 0.4, ring * 0.9), (2.01, 0.35 * bright, ring * 0.6),
                 (3.02, 0.16 * bright, ring * 0.4), (4.17, 0.10 * bright, ring * 0.25),
                 (5.43, 0.05 * bright, ring * 0.15))
    return struck(bowl, 0.0004)


# --- rooms and files --------------------------------------------------------------------------

def room(sound, chance, wet=0.12, ring=0.25, dark=5000):
    """A little of the place around it, so that sounds don't seem to come out of nothing."""
    t = times(ring)
    tail = chance.standard_normal(len(t)) * np.exp(-6.9 * t / ring) * np.minimum(t / 0.006, 1)
    for at, gain in ((0.0071, 9), (0.0113, -7), (0.0177, 6), (0.0236, -4)):
        if at < ring:
            tail[int(at * RATE)] += gain
    tail = band(band(tail, high=dark, order=1), low=200, order=1)
    echo = signal.fftconvolve(sound, tail / np.sqrt((tail ** 2).sum()))
    return mix((0, 1, sound), (0, wet, echo))


def loudness(sound):
    """The loudest fifth of a second, weighted as ears do it (ITU-R BS.1770)."""
    heard = signal.lfilter(*_shelf(1500, 4.0), sound)
    heard = band(heard, low=38)
    window = int(0.2 * RATE)
    energy = np.cumsum(np.concatenate((np.zeros(window), heard ** 2, np.zeros(window))))
    return 10 * np.log10((energy[window:] - energy[:-window]).max() / window + 1e-12) - 0.69


def _shelf(pitch, gain):
    a, w = 10 ** (gain / 40), 2 * np.pi * pitch / RATE
    slope, cos = np.sin(w) / np.sqrt(2), np.cos(w)
    root = 2 * np.sqrt(a) * slope
    return ((a * ((a + 1) + (a - 1) * cos + root), -2 * a * ((a - 1) + (a + 1) * cos),
             a * ((a + 1) + (a - 1) * cos - root)),
            ((a + 1) - (a - 1) * cos + root, 2 * ((a - 1) - (a + 1) * cos), (a + 1) - (a - 1) * cos - root))


def held_to_peak(sound):
    """Turns the gain down just around what is too high, too smoothly to be heard."""
    reach = int(0.004 * RATE) | 1
    wanted = np.minimum(1, HIGHEST_PEAK / np.maximum(np.abs(sound), 1e-9))
    return sound * ndimage.uniform_filter1d(ndimage.minimum_filter1d(wanted, reach), reach // 2 | 1, mode="nearest")


def save(name, sound, loud, length=None):
    """Ends in silence: where nothing is heard any more, or after a given length that keeps a rhythm."""
    sound = band(sound, low=45)
    audible = np.nonzero(np.abs(sound) > np.abs(sound).max() * 0.0015)[0][-1] + 1
    sound = np.pad(sound[:audible], (0, 1))
    if length:
        sound = np.pad(sound, (0, int(length * RATE)))[:int(length * RATE)]
    fade_in, fade_out = 24, min(int(0.03 * RATE), len(sound) // 4)
    sound[:fade_in] *= np.linspace(0, 1, fade_in)
    sound[-fade_out:] *= 0.5 + 0.5 * np.cos(np.linspace(0, np.pi, fade_out))
    save_loop(name, sound, loud)


def save_loop(name, sound, loud):
    """As it is: its end goes on in its beginning."""
    for _ in range(3):                                # holding the peaks takes some loudness away
        sound = held_to_peak(sound * 10 ** ((loud - loudness(sound)) / 20))
    write(name, sound)


def write(name, sound):
    os.makedirs(FOLDER, exist_ok=True)
    with tempfile.NamedTemporaryFile(suffix=".wav") as file:
        with wave.open(file.name, "wb") as out:
            out.setnchannels(1)
            out.setsampwidth(2)
            out.setframerate(RATE)
            out.writeframes((sound * 32767).round().astype("<i2").tobytes())
        subprocess.run(["oggenc", "-Q", "-q", "4", "--serial", "1", "-o", os.path.join(FOLDER, name + ".ogg"),
                        file.name], check=True)
    print(f"{name}: {len(sound) / RATE:.2f} s, {loudness(sound):.1f} dB")
