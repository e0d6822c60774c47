"""Instruments out of nothing but the standard library. A sound is a list of samples between -1 and 1."""
import array
import math
import random
import subprocess
import wave
import pathlib

RATE = 44100
SOUNDS = pathlib.Path(__file__).resolve().parent.parent


def frequency(midi):
    return 440 * 2 ** ((midi - 69) / 12)


def samples(seconds):
    return int(seconds * RATE)


# Shaping -------------------------------------------------------------------------------------------------------------

def envelope(sound, attack=0.002, release=0.02):
    """Fades the very beginning and end, so that nothing clicks."""
    up, down = min(samples(attack), len(sound)), min(samples(release), len(sound))
    for i in range(up):
        sound[i] *= i / up
    for i in range(down):
        sound[-1 - i] *= i / down
    return sound


def low_pass(sound, cutoff):
    """Softens what lies above the cutoff (hertz)."""
    a = 1 - math.exp(-2 * math.pi * cutoff / RATE)
    y, out = 0.0, []
    for x in sound:
        y += a * (x - y)
        out.append(y)
    return out


def high_pass(sound, cutoff):
    return [x - y for x, y in zip(sound, low_pass(sound, cutoff))]


def mixed(*layers):
    """Layers (sound, start in seconds, gain) laid over each other."""
    out = [0.0] * max(samples(start) + len(sound) for sound, start, _ in layers)
    for sound, start, gain in layers:
        first = samples(start)
        for i, x in enumerate(sound, first):
            out[i] += x * gain
    return out


def swept(sound, start, end):
    """The sound played at a speed that glides from start to end."""
    out, at = [], 0.0
    count = len(sound)
    while at < count - 1:
        i = int(at)
        out.append(sound[i] + (sound[i + 1] - sound[i]) * (at - i))
        at += start + (end - start) * at / count
    return out


def echoed(sound, delay=0.11, gain=0.35, times=3):
    layers = [(sound, 0, 1.0)]
    for i in range(1, times + 1):
        sound = low_pass(sound, 3600)
        layers.append((sound, delay * i, gain ** i))
    return mixed(*layers)


# Instruments ---------------------------------------------------------------------------------------------------------

def pluck(midi, seconds=1.6, damping=0.996, bright=0.55, seed=1):
    """A silk string over a wooden body: the koto."""
    rng = random.Random(seed * 1000 + midi)
    period = RATE / frequency(midi)
    length = max(2, round(period - 0.5))
    noise = low_pass([rng.uniform(-1, 1) for _ in range(length)], 1200 + 7000 * bright)
    pick = max(1, length // 7)
    string = [noise[i] - 0.7 * noise[i - pick] for i in range(length)]
    mean = sum(string) / length
    string = [x - mean for x in string]
    for i in range(length, samples(seconds) + length):
        string.append(damping * (0.5 * string[i - length] + 0.5 * string[i - length - 1] if i > length else string[0]))
    speed = (length + 0.5) / period
    top = max(map(abs, string))
    out = swept([x / top for x in string], speed, speed)
    return envelope(out, 0.0015, min(0.25, seconds * 0.3))


def flute(midi, seconds, breath=0.10, scoop=0.35, seed=2):
    """A bamboo flute, blown from slightly below the note."""
    rng = random.Random(seed * 1000 + midi)
    base, phase, air, out = frequency(midi), 0.0, 0.0, []
    count = samples(seconds)
    for i in range(count):
        t = i / RATE
        bend = -scoop * math.exp(-t * 22) + 0.16 * min(1, max(0, t - 0.22) * 3) * math.sin(2 * math.pi * 5.1 * t)
        phase += 2 * math.pi * base * 2 ** (bend / 12) / RATE
        air += 0.28 * (rng.uniform(-1, 1) - air)
        swell = min(1, t / 0.07) * (0.82 + 0.18 * math.exp(-t * 3))
        out.append(swell * (0.62 * math.sin(phase) + 0.2 * math.sin(2 * phase + 0.4) + 0.09 * math.sin(3 * phase) + air * breath * (1 + math.exp(-t * 30) * 2)))
    return envelope(out, 0.01, min(0.12, seconds * 0.35))


def bell(midi, seconds=1.2, soft=1.0):
    """A small bronze bell."""
    base = frequency(midi)
    parts = ((1, 1.0, 3.2), (2.76, 0.5, 5.0), (5.4, 0.24, 9.0), (8.93, 0.1, 16.0))
    parts = [(2 * math.pi * base * ratio / RATE, gain, fall * soft / RATE) for ratio, gain, fall in parts
             if base * ratio < RATE * 0.42]
    return envelope([sum(gain * math.exp(-fall * i) * math.sin(step * i) for step, gain, fall in parts) * 0.6
                     for i in range(samples(seconds))], 0.002, 0.1)


def wood(midi, seconds=0.16):
    """Two blocks of wood."""
    step = 2 * math.pi * frequency(midi) / RATE
    return envelope([math.exp(-i * 34 / RATE) * (math.sin(step * i) + 0.4 * math.exp(-i * 90 / RATE) * math.sin(step * 2.71 * i)) * 0.7 for i in range(samples(seconds))],
                    0.0008, 0.02)


def drum(pitch=68, seconds=0.7, skin=0.35, seed=3):
    """A big drum: the skin falls in pitch, the stick clicks."""
    rng = random.Random(seed)
    phase, hiss, out = 0.0, 0.0, []
    for i in range(samples(seconds)):
        t = i / RATE
        phase += 2 * math.pi * pitch * (1 + 0.9 * math.exp(-t * 32)) / RATE
        hiss += 0.2 * (rng.uniform(-1, 1) - hiss)
        out.append(math.exp(-t * 6.5) * math.sin(phase) + skin * math.exp(-t * 55) * hiss * 2)
    return envelope(out, 0.001, 0.08)


def noise(seconds, low=400, high=6000, seed=4):
    rng = random.Random(seed)
    return high_pass(low_pass([rng.uniform(-1, 1) for _ in range(samples(seconds))], high), low)


def paper(seconds=0.25, crisp=1.0, seed=5):
    """A sheet that is folded: a rustle with many small cracks."""
    rng = random.Random(seed)
    grains = [0.0] * samples(seconds)
    for _ in range(int(seconds * 420 * crisp)):
        at, power = rng.randrange(len(grains)), rng.random() ** 3
        for k in range(min(60, len(grains) - at)):
            grains[at + k] += power * rng.uniform(-1, 1) * math.exp(-k / 14)
    body = noise(seconds, 900, 5200, seed + 1)
    count = len(grains)
    return envelope([(g * 0.8 + b * 0.3) * math.sin(math.pi * min(1, (i / count) ** 0.6)) for i,
                     (g, b) in enumerate(zip(high_pass(low_pass(grains, 7500), 700), body))], 0.003, 0.03)


def whoosh(seconds=0.4, low=500, high=3200, seed=6):
    """Air that is cut."""
    rng = random.Random(seed)
    count, y, z, out = samples(seconds), 0.0, 0.0, []
    for i in range(count):
        arc = math.sin(math.pi * i / count)
        a = 1 - math.exp(-2 * math.pi * (low + (high - low) * arc) / RATE)
        y += a * (rng.uniform(-1, 1) - y)
        z += 0.35 * a * (y - z)
        out.append((y - z) * arc ** 1.6 * 1.6)
    return out


# Writing -------------------------------------------------------------------------------------------------------------

def loudest(channels, seconds):
    """The strongest stretch of that length, as its root mean square."""
    window, best = samples(seconds), 1e-9
    for start in range(0, max(1, len(channels[0]) - window // 2), window // 2):
        power = sum(x * x for channel in channels for x in channel[start:start + window])
        best = max(best, math.sqrt(power / (window * len(channels))))
    return best


def save(name, channels, level=0.11, quality=3, rate=RATE):
    """Writes name.ogg with one or two channels, all equally loud to the ear (which hardly minds low notes) and never clipped."""
    channels = [high_pass(channel, 28) for channel in channels]
    top = max(abs(x) for channel in channels for x in channel)
    gain = min(level / loudest([high_pass(channel, 250) for channel in channels], 0.4),
               level * 2.3 / loudest(channels, 0.1), 1.3 / top)
    data = array.array("h")
    for frame in zip(*channels):
        for x in frame:
            x *= gain
            x = x if abs(x) < 0.6 else math.copysign(0.6 + 0.36 * math.tanh((abs(x) - 0.6) / 0.36), x)
            data.append(int(x * 32000))
    file = SOUNDS / (name + ".wav")
    file.parent.mkdir(exist_ok=True)
    with wave.open(str(file), "wb") as out:
        out.setnchannels(len(channels))
        out.setsampwidth(2)
        out.setframerate(RATE)
        out.writeframes(data.tobytes())
    subprocess.run(["oggenc", "--quiet", "-q", str(quality), "--resample", str(rate), "--serial", "1", str(file)],
                   check=True)
    file.unlink()
