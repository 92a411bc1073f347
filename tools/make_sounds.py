#!/usr/bin/python3
"""Makes the game's sounds and music from the notes below, and writes them to resources/Sounds and resources/Music.

Run it after a change. With names, as in `make_sounds.py Music/Title/LastLight`, it makes only those. It needs oggenc and
numpy (Debian: vorbis-tools python3-numpy, for Debian's own python).
"""
import functools
import pathlib
import subprocess
import wave

import numpy as np

from arguments import chosen

RATE = 32000
RESOURCES = pathlib.Path(__file__).resolve().parent.parent / "resources"
DEEP = (1, 0.7, 0.6, 0.5, 0.4, 0.3, 0.2)  # loud overtones for deep sounds, because small loudspeakers can't play their fundamental
NOTES = {"C": 0, "D": 2, "E": 4, "F": 5, "G": 7, "A": 9, "B": 11}


def frequency(note):
    """Returns the frequency of a note such as A3 or G#4. A4 is 440 Hz."""
    return 440 * 2 ** ((NOTES[note[0]] + ("#" in note) + 12 * (int(note[-1]) - 4) - 9) / 12)


def times(seconds):
    """Returns the time of each sample, in seconds."""
    return np.arange(int(seconds * RATE)) / RATE


# --- instruments. They return samples between -1 and 1, and ensemble() returns them for the left and the right side.

def tone(pitch, seconds, attack=0.005, decay=6.0, overtones=(1, 0.3, 0.1), glide=1.0):
    """A struck tone that fades out. At its end, its pitch has changed by the factor `glide`."""
    time = times(seconds)
    phase = 2 * np.pi * pitch * np.cumsum(glide ** (time / seconds)) / RATE
    loudness = np.minimum(1, time / attack) * np.exp(-decay * time) * np.minimum(1, (seconds - time) / 0.01)
    return loudness * sum(part * np.sin((n + 1) * phase) for n, part in enumerate(overtones))


def noise(seconds, dice, decay=20.0, smooth=0.5):
    """A puff of air. The higher `smooth`, the duller it sounds."""
    kernel = (1 - smooth) * smooth ** np.arange(int(1 - 9 / np.log(smooth)))
    time = times(seconds)
    return np.convolve(dice.uniform(-1, 1, len(time)), kernel)[:len(time)] * np.exp(-decay * time)


def string(pitch, seconds, dice, softness=0.5):
    """A plucked string: a short piece of noise that repeats and becomes smoother each time."""
    length = round(RATE / pitch + 0.5)
    step = (length - 0.5) * pitch / RATE  # corrects the pitch: smoothing shortens each repetition by half a sample
    turn = dice.uniform(-1, 1, length)
    for _ in range(int(2 + 6 * softness)):
        turn = (turn + np.roll(turn, 1)) / 2
    turn = (turn - turn.mean()) / np.abs(turn).max()
    time = times(seconds)
    turns = []
    for _ in range(int(len(time) * step / length) + 2):
        turns.append(turn)
        turn = 0.998 * (turn + np.roll(turn, -1)) / 2
    turns = np.concatenate(turns)
    fading = np.minimum(1, (seconds - time) / 0.1) * np.minimum(1, time / 0.002)
    return np.interp(np.arange(len(time)) * step, np.arange(len(turns)), turns) * fading


def bell(pitch, seconds):
    """Metal or glass. Its overtones aren't in tune, and the high ones fade first."""
    return sum(part * tone(pitch * ratio, seconds, attack=0.002, decay=decay, overtones=(1,))
               for ratio, part, decay in ((1, 1, 1.6), (2.76, 0.45, 3.2), (5.4, 0.2, 7), (8.9, 0.08, 14)))


def drum(pitch, dice, depth=1.0):
    """A drum. The greater `depth`, the longer it sounds."""
    return mix((0, 1, tone(pitch, 0.5 + 0.5 * depth, decay=9 / depth, overtones=DEEP, glide=0.55)),
               (0, 0.4, noise(0.1, dice, 45, 0.75)))


@functools.cache
def waveform(colour, pitch):
    """One period of a held tone, with the overtones of this tone colour."""
    count = max(1, min(40, int(9000 / pitch)))
    turn = np.arange(4096) / 4096 * 2 * np.pi
    samples = sum(COLOURS[colour](n, n * pitch) * np.sin(n * turn + n * n) for n in range(1, count + 1))
    return samples / np.sqrt(np.mean(samples ** 2)) / 2


def vowel(*formants):
    """The overtones of a singing voice. Each formant is (hertz, width, loudness)."""
    return lambda n, hertz: sum(part / (1 + ((hertz - at) / width) ** 2) for at, width, part in formants) / n ** 0.5


# The loudness of the n-th overtone for each tone colour
COLOURS = {
    "flute": lambda n, hertz: (1, 0.32, 0.14, 0.05, 0.02)[n - 1] if n <= 5 else 0,
    "bowed": lambda n, hertz: 1 / n / (1 + (hertz / 3600) ** 2),
    "warm": lambda n, hertz: 1 / n ** 1.6 / (1 + (hertz / 1800) ** 2),
    "ah": vowel((700, 130, 1), (1150, 150, 0.6), (2600, 250, 0.15)),
    "oh": vowel((420, 90, 1), (800, 110, 0.5), (2500, 250, 0.06)),
}


def held_note(colour, pitch, seconds, attack, release, vibrato, late):
    """A held note with vibrato. `late` shifts its phase and its vibrato, so that several notes don't sound like one."""
    time = times(seconds + release)
    swaying = vibrato * np.minimum(1, time / 0.8) * np.sin(2 * np.pi * (5.1 * time + late))
    phase = np.cumsum(pitch * (1 + swaying)) / RATE + late
    loudness = np.minimum(1, time / attack) * np.clip((seconds + release - time) / release, 0, 1)
    return waveform(colour, round(pitch, 3))[(phase * 4096).astype(int) & 4095] * np.sin(loudness * np.pi / 2) ** 2


@functools.cache
def ensemble(colour, pitch, seconds, attack=0.5, release=0.7):
    """Several instruments that hold the same note, each slightly out of tune."""
    sides = [sum(held_note(colour, pitch * detune, seconds, attack, release, 0.003, late) for detune, late in side) / 2
             for side in (((0.9975, 0.1), (1.0018, 0.45)), ((1.0025, 0.7), (0.9985, 0.3)))]
    return np.array(sides)


@functools.cache
def soloist(colour, pitch, seconds, attack=0.09, release=0.25):
    return held_note(colour, pitch, seconds, attack, release, 0.006, 0.2)


def pad(pitches, seconds):
    """A soft chord that swells and fades."""
    time = times(seconds)
    chord = sum(np.sin(2 * np.pi * pitch * detune * time) + 0.2 * np.sin(4 * np.pi * pitch * detune * time)
                for pitch in pitches for detune in (0.997, 1.003))
    return chord * np.sin(np.pi * time / seconds) ** 2 / len(pitches)


# --- mixing

def mix(*parts):
    """Adds up sounds. Each part is (start in seconds, loudness, samples)."""
    total = np.zeros(max(int(start * RATE) + len(samples) for start, _, samples in parts))
    for start, loudness, samples in parts:
        first = int(start * RATE)
        total[first:first + len(samples)] += loudness * samples
    return total


class Piece:
    """A piece of music in bars of four beats. `place` is where a sound comes from, between left (-1) and right (1)."""

    def __init__(self, beats_in_minute, bars, seed):
        self.beat = 60 / beats_in_minute
        self.dice = np.random.default_rng(seed)
        self.sides = np.zeros((2, int((bars * 4 * self.beat + 3.5) * RATE)))

    def add(self, beat, loudness, samples, place=0.0):
        """Adds a sound that begins at this beat of the piece."""
        first = int(beat * self.beat * RATE)
        samples = samples[..., :self.sides.shape[1] - first]
        angle = (place + 1) * np.pi / 4
        turned = np.array([[np.cos(angle)], [np.sin(angle)]]) * 2 ** 0.5
        self.sides[:, first:first + samples.shape[-1]] += loudness * turned * samples

    def sing(self, bar, phrase, loudness, voice, place=0.0):
        """Plays a melody in eighths, from this bar on. "-" holds the note, and "." is a rest. `voice` is a function that takes
        a pitch and a length in seconds."""
        steps = phrase.replace("|", " ").split()
        for i, note in enumerate(steps):
            if note in "-.":
                continue
            held = 1
            while i + held < len(steps) and steps[i + held] == "-":
                held += 1
            late = self.dice.uniform(0, 0.02)
            self.add(bar * 4 + i / 2 + late, loudness * self.dice.uniform(0.85, 1),
                     voice(frequency(note), held * self.beat / 2), place)

    def pluck(self, bar, phrase, loudness, place=0.0, softness=0.6, ring=2.6):
        self.sing(bar, phrase, loudness, lambda pitch, _: string(pitch, ring, self.dice, softness), place)

    def hold(self, bar, chords, loudness, colour="bowed", bars=1, attack=0.5):
        """Plays chords such as "A2 E3 C4" one after the other. Each lasts for `bars` bars."""
        for i, chord in enumerate(chords):
            for note in chord.split():
                self.add((bar + i * bars) * 4, loudness / 2,
                         ensemble(colour, frequency(note), bars * 4 * self.beat, attack))

    def beat_drums(self, bar, bars, pattern, loudness, make, place=0.0):
        """Repeats a pattern of drum beats in each bar. It has a sign for each sixteenth: a digit for the loudness, or "."."""
        struck = [make() for _ in range(3)]
        for i in range(bars):
            for step, hardness in enumerate(pattern.replace(" ", "")):
                if hardness != ".":
                    self.add((bar + i) * 4 + step / 4 + self.dice.uniform(0, 0.012), loudness * int(hardness) / 9,
                             struck[self.dice.integers(3)], place)

    def finish(self, room=0.3):
        """Returns the samples of the piece with reverb, which lasts for three seconds."""
        time = times(3)
        echo = np.array([noise(3, self.dice, 2.4, 0.8) + 0.3 * noise(3, self.dice, 7, 0.4) for _ in range(2)])
        echo[:, :int(0.018 * RATE)] = 0
        echo /= np.sqrt((echo ** 2).sum(axis=1, keepdims=True))
        size = self.sides.shape[1] + len(time)
        wet = np.fft.irfft(np.fft.rfft(self.sides, size) * np.fft.rfft(echo, size), size)[:, :self.sides.shape[1]]
        audible_end = np.flatnonzero(np.abs(wet).max(axis=0) > 0.003 * np.abs(wet).max())[-1]
        fade = np.minimum(1, np.arange(audible_end)[::-1] / RATE)
        return (self.sides + room * wet)[:, :audible_end] * fade


def perceived_loudness(samples):
    """Returns how loud a piece sounds, in decibels relative to full volume. Deep tones count less, and high ones more."""
    hertz = np.fft.rfftfreq(samples.shape[-1], 1 / RATE)
    weight = (1 + 0.58 * hertz ** 2 / (hertz ** 2 + 1500 ** 2)) * hertz ** 2 / (hertz ** 2 + 60 ** 2)
    parts = np.abs(np.fft.rfft(samples) * weight) ** 2
    return 10 * np.log10(2 * parts.sum() / samples.shape[-1] ** 2)


def write(path, samples, loudness):
    """Writes a compressed file. For a sound, `loudness` is its highest volume, from 0 to 1. For music, it is the perceived
    loudness in decibels, and peaks above full volume are rounded off."""
    if samples.ndim == 1:
        samples = samples / np.abs(samples).max() * 0.7 * loudness  # 0.7, because a battle plays many sounds at once
    else:
        samples = samples * 10 ** ((loudness - perceived_loudness(samples)) / 20)
        samples = np.where(np.abs(samples) < 0.5, samples, np.sign(samples) * (1 - 0.25 / np.maximum(0.5, np.abs(samples))))
    target, raw = RESOURCES / f"{path}.ogg", RESOURCES / f"{path}.wav"
    target.parent.mkdir(parents=True, exist_ok=True)
    with wave.open(str(raw), "wb") as file:
        file.setparams((samples.ndim, 2, RATE, 0, "NONE", ""))
        file.writeframes(np.round(samples * 32767).astype("<i2").T.tobytes())
    subprocess.run(["oggenc", "-Q", "-q", "1", "--serial", "1", "-o", target, raw], check=True)
    raw.unlink()
    print(f"{target.relative_to(RESOURCES)}  {samples.shape[-1] / RATE:.1f} s  {target.stat().st_size} bytes")


def sounds():
    dice = np.random.default_rng(7)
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
        # Casting a skill, its impact, and hits by elements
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
        # This sound plays all the time in a battle, so it is soft and has no melody.
        "Heal": (0.22, mix((0, 1, tone(frequency("E5"), 0.5, attack=0.15, decay=7, overtones=(1, 0.2))),
                           (0, 0.5, noise(0.4, dice, 8, 0.8)))),
        # Presenting a new hero or item (UIReveal). Each rarity sounds richer than the one before.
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


# --- music. Most pieces use the city's song, which has two parts: SONG and ANSWER.

SONG = ("A4 - - - C5 - B4 - | A4 - - - E4 - - - | G4 - - - E5 - D5 - | B4 - - - - - . . |"
        "A4 - - - C5 - E5 - | F5 - - - E5 - C5 - | D5 - C5 - A4 - F4 - | E4 - - - - - . .")
ANSWER = ("E5 - - - D5 - C5 - | D5 - - - - - B4 - | C5 - - - B4 - A4 - | A4 - - - - - . . |"
          "G4 - - - C5 - E5 - | D5 - - - - - . . | C5 - B4 - A4 - G#4 - | A4 - - - - - - -")
SONG_CHORDS = ["A2 E3 A3 C4", "F2 C3 A3 C4", "C3 G3 C4 E4", "G2 D3 G3 B3",
               "A2 E3 A3 C4", "F2 C3 F3 A3", "D3 A3 D4 F4", "E2 B2 E3 G3"]
ANSWER_CHORDS = ["C3 G3 C4 E4", "G2 D3 G3 B3", "A2 E3 A3 C4", "F2 C3 F3 A3",
                 "C3 G3 C4 E4", "G2 D3 B3 D4", "E2 B2 E3 G#3", "A2 E3 A3 C4"]


def lower(phrase, octaves=1):
    """Returns a melody one or more octaves lower."""
    return "".join(str(int(sign) - octaves) if sign.isdigit() else sign for sign in phrase)


def arpeggio(chords, order):
    """Returns the notes of chords one after the other, in eighths. `order` numbers them from the lowest, which is 0."""
    return " | ".join(" ".join("." if place == "." else chord.split()[int(place)] for place in order.split())
                      for chord in chords)


def breath(pitch, seconds):
    return soloist("flute", pitch, seconds)


def voices(pitch, seconds):
    return ensemble("ah", pitch, seconds, 0.25, 0.6)


def bow(pitch, seconds):
    return ensemble("bowed", pitch, seconds, 0.12, 0.3)


def glass(pitch, seconds):
    return bell(pitch, 3)


def crackle(piece, first_bar, bars, loudness):
    """Adds the crackling of a fire."""
    for _ in range(bars * 9):
        piece.add((first_bar + piece.dice.uniform(0, bars)) * 4, loudness * piece.dice.uniform(0.2, 1),
                  noise(0.02, piece.dice, 250, 0.4), piece.dice.uniform(-0.6, 0.6))


def last_light():
    """The title: a few voices sing the song, then a flute plays its second part."""
    piece = Piece(66, 18, 3)
    piece.hold(0, ["A2 E3", "A2 E3"], 0.35, "warm")
    piece.hold(2, SONG_CHORDS, 0.3, "warm")
    piece.hold(10, ANSWER_CHORDS, 0.4, "warm")
    piece.pluck(0, arpeggio(["A2 E3 A3 C4"] * 2, "0 . 1 . 2 . 3 ."), 0.35)
    piece.pluck(2, arpeggio(SONG_CHORDS, "0 . 2 . 3 . 2 ."), 0.35, -0.3)
    piece.pluck(10, arpeggio(ANSWER_CHORDS, "0 1 2 3 2 3 2 1"), 0.38, -0.3)
    piece.sing(2, SONG, 0.3, voices, 0.1)
    piece.sing(10, ANSWER, 0.28, breath, 0.25)
    piece.sing(10, lower(ANSWER), 0.2, voices)
    crackle(piece, 0, 18, 0.12)
    return -21, piece.finish(0.45)


def embers():
    """The lobby: a quiet harp by the fire, with melodies that come and go."""
    piece = Piece(76, 42, 11)
    still = ["A2 E3 A3 C4", "F2 C3 F3 A3", "C3 G3 C4 E4", "G2 D3 G3 B3"]
    figures = ["0 . 2 . 3 . 2 .", "0 . 1 2 3 . 2 .", "0 1 2 3 2 3 2 1"]
    for bar, chords, figure, loudness in ((0, still, 0, 0.5), (4, still, 1, 0.5), (8, SONG_CHORDS, 1, 0.45),
                                          (16, ANSWER_CHORDS, 2, 0.42), (24, still, 0, 0.5), (28, SONG_CHORDS, 2, 0.4),
                                          (36, still, 0, 0.45), (40, ["A2 E3 A3 C4"], 0, 0.4)):
        piece.pluck(bar, arpeggio(chords, figures[figure]), loudness, -0.25)
        if bar not in (0, 24):
            piece.hold(bar, chords, 0.22, "warm")
    piece.sing(8, SONG, 0.2, breath, 0.35)
    piece.sing(16, ANSWER, 0.22, bow, 0.2)
    piece.sing(24, "E5 - - . . . G5 - | C5 - - . . . . . | E5 - - . D5 - . . | B4 - - . . . . .", 0.09, glass, 0.5)
    piece.sing(28, lower(SONG), 0.2, bow, -0.1)
    piece.sing(32, "A4 - - - C5 - E5 - | F5 - - - E5 - C5 - | D5 - C5 - A4 - F4 - | E4 - - - - - . .", 0.16, breath, 0.4)
    crackle(piece, 0, 41, 0.16)
    return -21, piece.finish(0.35)


def lanterns():
    """The lobby, livelier: a flute and a string instrument take turns, with bells in between."""
    piece = Piece(92, 44, 17)
    walk = ["D3 A3 D4 F4", "C3 G3 C4 E4", "F2 C3 F3 A3", "G2 D3 G3 B3"]
    home = ["A2 E3 A3 C4", "C3 G3 C4 E4", "G2 D3 G3 B3", "D3 A3 D4 F4"]
    ask = "A4 - D5 - E5 - F5 E5 | E5 - - C5 G4 - . . | A4 - C5 - F5 - E5 C5 | D5 - - B4 G4 - . ."
    reply = ". . F4 - A4 - D5 - | C5 - B4 - G4 - . . | . . A4 - C5 - A4 - | B4 - - - D5 - . ."
    close = "E5 - C5 - A4 - . . | G4 - C5 - E5 - . . | D5 - B4 - G4 - B4 - | A4 - - - - - . ."
    for bar in range(0, 40, 4):
        chords = home if bar in (16, 28, 36) else walk
        piece.pluck(bar, arpeggio(chords, "0 . 2 3 1 . 2 3" if bar % 8 else "0 . 2 . 1 . 3 ."), 0.42, -0.3, 0.45, 1.6)
        if bar >= 8:
            piece.hold(bar, chords, 0.2, "warm", attack=0.3)
    piece.pluck(40, arpeggio(["D3 A3 D4 F4", "D3 A3 D4 F4"], "0 . 1 . 2 . 3 ."), 0.4, -0.3)
    for bar, phrase, loudness, voice, place in (
            (4, ask, 0.2, breath, 0.35), (8, reply, 0.2, bow, -0.2), (12, ask, 0.2, breath, 0.35),
            (16, close, 0.2, breath, 0.35), (16, lower(close), 0.18, bow, -0.2), (20, reply, 0.1, glass, 0.5),
            (24, lower(ask), 0.24, bow, -0.2), (28, close, 0.1, glass, 0.5), (32, ask, 0.18, voices, 0.1),
            (32, reply, 0.18, breath, 0.4), (36, close, 0.2, bow, 0)):
        piece.sing(bar, phrase, loudness, voice, place)
    piece.beat_drums(12, 8, "5... ..3. 4... 2.3.", 0.2, lambda: drum(150, piece.dice, 0.4), 0.2)
    piece.beat_drums(32, 8, "5... ..3. 4... 2.3.", 0.2, lambda: drum(150, piece.dice, 0.4), 0.2)
    crackle(piece, 0, 42, 0.1)
    return -21, piece.finish(0.3)


def march(piece, bar, bars, deep, light):
    """Adds the drums of a battle: a slow, deep one and fast, light ones."""
    piece.beat_drums(bar, bars, deep, 0.75, lambda: drum(74, piece.dice))
    piece.beat_drums(bar, bars, light, 0.3, lambda: drum(190, piece.dice, 0.3), 0.35)


def wall():
    """A battle: marching drums and a restless motif, and twice the song."""
    piece = Piece(100, 46, 13)
    hold = ["A2 E3 A3 C4", "A2 E3 A3 C4", "F2 C3 F3 A3", "G2 D3 G3 B3"]
    asking = "A3 . C4 A3 . E4 . D4 | A3 . C4 A3 . G3 . . | A3 . C4 F4 . E4 . C4 | B3 . D4 G3 . D4 . ."
    march(piece, 0, 8, "9... ..5. 7... 4.6.", "................")
    march(piece, 8, 16, "9... ..5. 7... 4.6.", "..4. 2.4. ..4. 2.46")
    march(piece, 24, 4, "9... .... .... ....", "................")
    march(piece, 28, 16, "9... ..5. 7.6. 4.6.", "..42 2.4. ..42 2.46")
    for bar in range(0, 44, 4):
        if 8 <= bar < 16 or 28 <= bar < 36:
            continue
        piece.hold(bar, hold, 0.28, "bowed" if bar >= 16 else "warm", attack=0.2)
    for bar in (8, 28):
        piece.hold(bar, SONG_CHORDS, 0.3, "bowed", attack=0.2)
    for bar in (4, 16, 20, 36, 40):
        piece.pluck(bar, asking, 0.42, -0.3, 0.2, 1.1)
    for bar in (8, 12, 28, 32):
        piece.pluck(bar, arpeggio(SONG_CHORDS[(bar // 4) % 2 * 4:][:4], "0 2 1 2 0 3 1 2"), 0.34, -0.3, 0.2, 0.9)
    piece.sing(8, lower(SONG), 0.32, bow, 0.1)
    piece.sing(20, "E4 - - - - - D4 - | C4 - - - - - . . | F4 - - - - - E4 - | D4 - - - - - . .", 0.26, bow, 0.2)
    piece.sing(24, "A4 - - - - - - - | E4 - - - - - - - | F4 - - - - - - - | G4 - - - B4 - - -", 0.26, voices)
    piece.sing(28, SONG, 0.24, bow, 0.1)
    piece.sing(28, lower(SONG), 0.22, voices)
    return -22, piece.finish(0.22)


def second_watch():
    """Another battle: its rhythm is in threes, with the second part of the song."""
    piece = Piece(112, 50, 19)
    hold = ["D3 A3 D4 F4", "D3 A3 D4 F4", "C3 G3 C4 E4", "A2 E3 A3 C4"]
    turning = "D3 . D3 A3 . D3 F4 . | D3 . D3 A3 . D3 E4 . | C3 . C3 G3 . C3 E4 . | A2 . A2 E3 . A2 C4 ."
    march(piece, 0, 16, "9..5 ..7. 9..5 ..6.", "................")
    march(piece, 16, 8, "9..5 ..7. 9..5 ..6.", "3.52 3.52 3.52 3.56")
    march(piece, 24, 4, ".... .... .... ....", "3... 3... 3... 3.46")
    march(piece, 28, 20, "9..5 ..7. 9..5 ..6.", "3.52 3.52 3.52 3.56")
    for bar in range(0, 48, 4):
        if not (16 <= bar < 24 or 36 <= bar < 44):
            piece.hold(bar, hold, 0.26, "warm" if bar < 8 else "bowed", attack=0.2)
            piece.pluck(bar, turning, 0.4, -0.25, 0.25, 1.0)
    for bar in (16, 36):
        piece.hold(bar, ANSWER_CHORDS, 0.3, "bowed", attack=0.2)
        piece.pluck(bar, arpeggio(ANSWER_CHORDS, "0 2 1 3 0 2 1 3"), 0.34, -0.25, 0.25, 0.9)
    piece.sing(8, "F4 - - E4 - - D4 - | D4 - - - - - . . | E4 - - D4 - - C4 - | A3 - - - - - . .", 0.28, bow, 0.2)
    piece.sing(12, "F4 - - E4 - - D4 - | A4 - - - - - . . | G4 - - E4 - - D4 - | E4 - - - - - . .", 0.28, bow, 0.2)
    piece.sing(16, lower(ANSWER), 0.3, bow, 0.1)
    piece.sing(24, "D4 - - - - - - - | F4 - - - - - - - | E4 - - - - - - - | C4 - - - E4 - - -", 0.26, voices)
    piece.sing(36, ANSWER, 0.2, voices)
    piece.sing(36, lower(ANSWER), 0.28, bow, 0.1)
    return -22, piece.finish(0.22)


def nest():
    """A siege: a heartbeat, humming voices, and the song's melody upside down."""
    piece = Piece(88, 40, 23)
    dark = ["E2 B2 E3 G3", "F2 C3 F3 A3", "E2 B2 E3 G3", "D2 A2 D3 F3"]
    inverted = "E4 - - - C4 - D4 - | F4 - - - - - E4 - | E4 - - - B3 - C4 - | D4 - - - - - . ."
    heart = lambda: drum(52, piece.dice, 1.3)
    for bar in range(0, 36, 4):
        piece.hold(bar, dark, 0.34, "oh" if bar % 8 else "warm", attack=0.6)
    piece.hold(36, ["E2 B2 E3"], 0.34, "oh", 2)
    piece.beat_drums(0, 36, "9.6. .... .... ....", 0.8, heart)
    piece.beat_drums(8, 12, "..3. 5..3 ..3. 5.4.", 0.34, lambda: drum(120, piece.dice, 0.5), 0.35)
    piece.beat_drums(24, 12, "6.3. 5..3 6.3. 5.46", 0.4, lambda: drum(120, piece.dice, 0.5), 0.35)
    for bar in (4, 12, 24, 32):
        piece.pluck(bar, arpeggio(dark, "0 . 1 0 . 2 3 ."), 0.4, -0.3, 0.3, 1.2)
    for bar, voice, loudness in ((8, bow, 0.26), (16, glass, 0.09), (28, bow, 0.28)):
        piece.sing(bar, lower(inverted) if voice is bow else inverted, loudness, voice, 0.2)
    piece.sing(20, "B4 - - - - - - - | C5 - - - - - - - | B4 - - - - - - - | A4 - - - - - . .", 0.2, voices, 0.1)
    for _ in range(18):  # the nest breathes
        piece.add(piece.dice.uniform(0, 144), 0.5, noise(2, piece.dice, 0.5, 0.97) * np.sin(np.pi * times(2) / 2) ** 2,
                  piece.dice.uniform(-0.8, 0.8))
    return -22, piece.finish(0.45)


def dawn():
    """After a victory: the second part of the song, in a major key."""
    piece = Piece(70, 14, 29)
    chords = ["C3 G3 C4 E4", "G2 D3 G3 B3", "A2 E3 A3 C4", "F2 C3 F3 A3"]
    piece.hold(0, chords * 3, 0.3, "warm")
    piece.pluck(0, arpeggio(chords * 3, "0 . 1 2 3 . 2 ."), 0.4, -0.2)
    piece.sing(4, "E5 - - - D5 - C5 - | D5 - - - - - B4 - | C5 - - - B4 - A4 - | C5 - - - - - . .", 0.17, breath, 0.3)
    piece.sing(8, "G4 - - - C5 - E5 - | D5 - - - - - . . | C5 - - - E4 - G4 - | F4 - - - E4 - - -", 0.17, bow, 0.1)
    piece.hold(12, ["C3 G3 C4 E4"], 0.3, "warm")
    return -22, piece.finish(0.45)


def ash():
    """After a defeat: the first line of the song, alone and slow."""
    piece = Piece(60, 11, 31)
    chords = ["A2 E3", "F2 C3", "C3 G3", "E2 B2"]
    piece.hold(0, chords * 2 + ["A2 E3"], 0.3, "warm")
    piece.sing(1, lower("A4 - - - C5 - B4 - | A4 - - - E4 - - -"), 0.26, bow, 0.1)
    piece.sing(5, lower("A4 - - - C5 - B4 - | G4 - - - E4 - - - | E4 - - - - - - -"), 0.24, bow, 0.1)
    piece.pluck(0, arpeggio(["A2 E3 A3 C4", "F2 C3 F3 A3", "C3 G3 C4 E4", "E2 B2 E3 G3"] * 2, "0 . . . 2 . 3 ."), 0.3, -0.3)
    return -22, piece.finish(0.5)


if __name__ == "__main__":
    made = {f"Sounds/{name}": lambda sound=sound: sound for name, sound in sounds().items()}
    made |= {"Music/Title/LastLight": last_light, "Music/Lobby/Embers": embers, "Music/Lobby/Lanterns": lanterns,
             "Music/Battle/SecondWatch": second_watch, "Music/Battle/Wall": wall, "Music/Nest/Nest": nest,
             "Music/Victory/Dawn": dawn, "Music/Defeat/Ash": ash}
    for path in chosen(made):
        loudness, samples = made[path]()
        write(path, samples, loudness)
