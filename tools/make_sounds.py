#!/usr/bin/env python3
"""Makes the game's sounds and music anew, from nothing but the notes below.

Run it after a change here and commit what it writes to resources/. It needs oggenc
(Debian: vorbis-tools). Music is laid into a ring, so that its tails run over into its
beginning and it repeats without a seam.
"""
import math
import pathlib
import random
import struct
import subprocess
import sys
import wave

RATE = 22050
RESOURCES = pathlib.Path(__file__).resolve().parent.parent / "resources"
DEEP = (1, 0.7, 0.6, 0.5, 0.4, 0.3, 0.2)  # overtones of deep sounds: small loudspeakers play nothing else of them
NOTES = {"C": 0, "D": 2, "E": 4, "F": 5, "G": 7, "A": 9, "B": 11}


def frequency(note):
    """Of a note such as A3; A4 is 440 Hz."""
    return 440 * 2 ** ((NOTES[note[0]] + 12 * (int(note[1]) - 4) - 9) / 12)


# --- voices: each gives a list of samples between -1 and 1

def tone(pitch, seconds, attack=0.005, decay=6.0, overtones=(1, 0.3, 0.1), glide=1.0):
    """A struck tone that fades; `glide` is where its pitch ends, as a factor."""
    samples, phase, count = [], 0.0, int(seconds * RATE)
    for i in range(count):
        time = i / RATE
        phase += 2 * math.pi * pitch * glide ** (i / count) / RATE
        loudness = min(1, time / attack) * math.exp(-decay * time) * min(1, (count - i) / 200)
        samples.append(loudness * sum(part * math.sin((n + 1) * phase) for n, part in enumerate(overtones)))
    return samples


def string(pitch, seconds, dice, softness=0.5):
    """A plucked string: noise that runs round and is smoothed at each turn."""
    length = round(RATE / pitch + 0.5)
    step = (length - 0.5) * pitch / RATE  # smoothing shortens a turn by half a sample; this makes the pitch exact
    ring = [dice.uniform(-1, 1) for _ in range(length)]
    for _ in range(int(2 + 6 * softness)):
        ring = [(ring[i] + ring[i - 1]) / 2 for i in range(length)]
    turns, count = [], int(seconds * RATE)
    for i in range(int(count * step) + 2):
        place = i % length
        turns.append(ring[place])
        ring[place] = 0.998 * (ring[place] + ring[(place + 1) % length]) / 2
    samples = []
    for i in range(count):
        place, rest = divmod(i * step, 1)
        samples.append((turns[int(place)] * (1 - rest) + turns[int(place) + 1] * rest) * min(1, (count - i) / 2000))
    return samples


def noise(seconds, dice, decay=20.0, smooth=0.5):
    """A puff of air; the higher `smooth`, the duller."""
    samples, last = [], 0.0
    for i in range(int(seconds * RATE)):
        last = smooth * last + (1 - smooth) * dice.uniform(-1, 1)
        samples.append(last * math.exp(-decay * i / RATE))
    return samples


def pad(pitches, seconds):
    """A soft chord that swells and goes."""
    count = int(seconds * RATE)
    samples = [0.0] * count
    for pitch in pitches:
        for detune in (0.997, 1.003):
            step = 2 * math.pi * pitch * detune / RATE
            for i in range(count):
                samples[i] += math.sin(step * i) + 0.2 * math.sin(2 * step * i)
    return [sample * math.sin(math.pi * i / count) ** 2 / len(pitches) for i, sample in enumerate(samples)]


# --- putting together

def mix(*parts):
    """Each part is (start in seconds, loudness, samples)."""
    total = [0.0] * max(int(start * RATE) + len(samples) for start, _, samples in parts)
    for start, loudness, samples in parts:
        first = int(start * RATE)
        for i, sample in enumerate(samples):
            total[first + i] += loudness * sample
    return total


def ring(seconds, parts):
    """The same, but what reaches past the end goes on at the beginning."""
    total = [0.0] * int(seconds * RATE)
    for start, loudness, samples in parts:
        first = int(start * RATE)
        for i, sample in enumerate(samples):
            total[(first + i) % len(total)] += loudness * sample
    return total


def write(path, samples, peak):
    """Compressed, with its loudest moment at `peak`, less what a battle needs so that all its sounds at once fit."""
    factor = 32767 * 0.7 * peak / max(abs(sample) for sample in samples)
    target, raw = RESOURCES / f"{path}.ogg", RESOURCES / f"{path}.wav"
    target.parent.mkdir(parents=True, exist_ok=True)
    with wave.open(str(raw), "wb") as file:
        file.setparams((1, 2, RATE, 0, "NONE", ""))
        file.writeframes(b"".join(struct.pack("<h", round(sample * factor)) for sample in samples))
    subprocess.run(["oggenc", "-Q", "-q", "1", "--serial", "1", "-o", target, raw], check=True)
    raw.unlink()
    print(f"{target.relative_to(RESOURCES)}  {len(samples) / RATE:.1f} s  {target.stat().st_size} bytes")


def sounds():
    dice = random.Random(7)
    melody = lambda notes, step, decay=5.0: mix(
        *((i * step, 1, tone(frequency(note), 0.9, decay=decay)) for i, note in enumerate(notes)))
    return {
        "Tap": (0.5, mix((0, 1, tone(620, 0.09, decay=45)), (0, 0.4, noise(0.03, dice, 120)))),
        "Open": (0.45, mix((0, 1, tone(330, 0.25, decay=14, glide=1.5)), (0, 0.5, noise(0.2, dice, 18, 0.8)))),
        "Close": (0.45, mix((0, 1, tone(480, 0.22, decay=16, glide=0.65)), (0, 0.4, noise(0.15, dice, 25, 0.8)))),
        "Take": (0.4, tone(520, 0.2, attack=0.02, decay=14, glide=1.6)),
        "Refuse": (0.75, mix((0, 1, tone(150, 0.16, decay=14, overtones=DEEP)),
                             (0.13, 1, tone(125, 0.25, decay=12, overtones=DEEP)))),
        "Type": (0.25, mix((0, 1, noise(0.025, dice, 160, 0.3)), (0, 0.5, tone(900, 0.03, decay=120)))),
        "Notice": (0.5, melody(["E5", "A5"], 0.11, 7)),
        "Coin": (0.45, mix((0, 1, tone(1480, 0.35, decay=12, overtones=(1, 0, 0.5))),
                           (0.07, 1, tone(1975, 0.5, decay=9, overtones=(1, 0, 0.5))))),
        "LevelUp": (0.55, melody(["A4", "C5", "E5", "A5"], 0.1, 4)),
        "Unlock": (0.55, mix((0, 1, noise(0.05, dice, 70, 0.4)), (0.09, 0.8, noise(0.05, dice, 70, 0.6)),
                             (0.16, 0.8, melody(["D5", "G5"], 0.08)))),
        "Warning": (0.7, mix(*((start, 1, tone(98, 1.1, attack=0.15, decay=1.6, overtones=(1, 0.7, 0.6, 0.4, 0.3)))
                               for start in (0, 0.9)))),
        "Hit": (0.55, mix((0, 1, tone(170, 0.18, decay=22, glide=0.45)), (0, 0.9, noise(0.12, dice, 40)))),
        "Shot": (0.4, mix((0, 1, noise(0.16, dice, 26, 0.3)), (0, 0.5, tone(700, 0.1, decay=30, glide=0.5)))),
        "Fire": (0.55, mix((0, 1, noise(0.7, dice, 6, 0.93)), (0, 0.15, noise(0.5, dice, 9, 0.3)))),
        "Victory": (0.6, mix((0, 1, melody(["A4", "A4", "C5", "E5"], 0.16, 3)),
                             (0.64, 0.6, pad([frequency(note) for note in ("A3", "E4", "A4")], 1.8)))),
        "Defeat": (0.55, melody(["E4", "D4", "C4", "A3"], 0.3, 3)),
        # What a skill begins and ends with, and hits that are no blows
        "Cast": (0.4, mix((0, 1, tone(220, 0.45, attack=0.12, decay=5, glide=2.2)), (0, 0.25, noise(0.4, dice, 7, 0.85)))),
        "Blast": (0.6, mix((0, 1, tone(95, 0.5, decay=9, glide=0.4)), (0, 0.8, noise(0.4, dice, 12, 0.75)))),
        "Thud": (0.6, mix((0, 1, tone(105, 0.25, decay=17, overtones=DEEP, glide=0.5)), (0, 0.5, noise(0.15, dice, 30, 0.8)))),
        "Burn": (0.4, mix((0, 1, noise(0.25, dice, 15, 0.85)), (0, 0.3, tone(240, 0.1, decay=28, glide=0.6)))),
        "Frost": (0.35, mix(*((i * 0.025, 1 - i * 0.2, tone(pitch, 0.2, decay=22, overtones=(1, 0, 0.4)))
                              for i, pitch in enumerate((2100, 2650, 3300))))),
        "Spark": (0.35, mix((0, 1, noise(0.1, dice, 45, 0.1)), (0.02, 0.7, tone(1500, 0.12, decay=28, glide=0.3)))),
        "Ray": (0.35, mix((0, 1, tone(1320, 0.3, decay=14, overtones=(1, 0.5))), (0, 0.4, tone(1980, 0.2, decay=18)))),
        "Gloom": (0.45, mix((0, 1, tone(190, 0.3, attack=0.03, decay=11, overtones=(1, 0.6, 0.5), glide=0.7)),
                            (0, 0.3, noise(0.2, dice, 18, 0.9)))),
        "Heal": (0.3, mix(*((i * 0.06, 1, tone(frequency(note), 0.35, decay=10)) for i, note in enumerate(("E5", "B5"))))),
        # Somebody or something new: each rarity says more than the one before, and before the last the light gathers
        "Reveal_Normal": (0.4, mix((0, 1, tone(frequency("E5"), 0.35, decay=10)), (0, 0.4, noise(0.12, dice, 25, 0.8)))),
        "Reveal_Magic": (0.45, melody(["A4", "E5"], 0.09, 6)),
        "Reveal_Rare": (0.5, mix((0, 1, melody(["A4", "C5", "G5"], 0.08, 5)),
                                 (0.2, 0.25, tone(frequency("E6"), 0.8, decay=6, overtones=(1, 0, 0.4))))),
        "Reveal_Epic": (0.55, mix((0, 1, melody(["D4", "A4", "D5", "F5", "A5"], 0.07, 3.5)),
                                  (0, 0.5, noise(0.5, dice, 8, 0.9)),
                                  (0.2, 0.5, pad([frequency(note) for note in ("D4", "A4", "F5")], 1.6)))),
        "Reveal_Legendary": (0.65, mix((0, 0.7, tone(110, 1.1, attack=1.0, decay=0, overtones=(1, 0.5, 0.4), glide=2)),
                                       (1.1, 1.1, tone(82, 1.0, decay=5, glide=0.5)), (1.1, 0.7, noise(0.9, dice, 6, 0.85)),
                                       (1.1, 0.9, melody(["A4", "C5", "E5", "A5", "C6", "E6"], 0.085, 2.6)),
                                       (1.15, 0.9, pad([frequency(note) for note in ("A3", "E4", "A4", "C5")], 2.6)))),
    }


def embers():
    """The city at night: a slow harp over a warm chord, and a fire that crackles."""
    dice, beat = random.Random(11), 0.75
    parts = []
    chords = [("A2", "E3", "A3", "C4"), ("F2", "C3", "A3", "C4"), ("C3", "G3", "C4", "E4"), ("G2", "D3", "G3", "D4")]
    for bar in range(8):
        notes = chords[bar % 4]
        parts.append((bar * 4 * beat, 0.35, pad([frequency(note) for note in notes], 5.5 * beat)))
    harp = ("A3 . E4 . C4 . . D4 | . A3 . C4 . . . . | G3 . C4 . E4 . D4 . | . . G3 . . . . . |"
            "A3 . E4 . G4 . E4 . | A4 . . G4 . E4 . . | G4 . E4 . D4 . C4 . | D4 . . . . . . .").replace("|", "").split()
    for i, note in enumerate(harp):
        if note != ".":
            parts.append((i * beat / 2 + dice.uniform(0, 0.015), 1.1, string(frequency(note), 3, dice)))
    for _ in range(90):
        parts.append((dice.uniform(0, 32 * beat), dice.uniform(0.03, 0.12), noise(0.02, dice, 250, 0.4)))
    return 0.4, ring(32 * beat, parts)


def wall():
    """On the wall: low drums that walk, a drone, and a short figure that keeps asking."""
    dice, beat = random.Random(13), 0.6
    parts = []
    for bar in range(8):
        start = bar * 4 * beat
        low = ("A2", "E3") if bar % 4 < 2 else (("F2", "C3") if bar % 4 == 2 else ("G2", "D3"))
        parts.append((start, 0.5, pad([frequency(note) for note in low], 5 * beat)))
        for place, loudness in ((0, 1), (1.5, 0.6), (2, 0.85), (3, 0.5), (3.5, 0.7 if bar % 2 else 0)):
            parts.append((start + place * beat, 1.1 * loudness, tone(78, 0.4, decay=11, glide=0.6)))
            parts.append((start + place * beat, 0.25 * loudness, noise(0.08, dice, 50, 0.7)))
    figure = ("A3 . C4 A3 . E4 . D4 | A3 . C4 A3 . G3 . . | A3 . C4 F4 . E4 . C4 | B3 . D4 G3 . D4 . . |"
              "A3 . C4 A3 . E4 . G4 | A4 . G4 E4 . D4 . . | A3 . C4 F4 . E4 . C4 | B3 . D4 G4 . B3 . .").replace("|", "")
    for i, note in enumerate(figure.split()):
        if note != ".":
            parts.append((i * beat / 2, 0.8, string(frequency(note), 1.2, dice, 0.2)))
    return 0.45, ring(32 * beat, parts)


if __name__ == "__main__":
    wanted = sys.argv[1:]
    made = {f"Sounds/{name}": lambda sound=sound: sound for name, sound in sounds().items()}
    made |= {"Music/Lobby/Embers": embers, "Music/Battle/Wall": wall}
    for path, make in made.items():
        if not wanted or path in wanted:
            peak, samples = make()
            write(path, samples, peak)
