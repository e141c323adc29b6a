"""Makes every file again: python3 build.py [part of a name ...]. Needs python3-numpy, python3-scipy, vorbis-tools."""
import os
import subprocess
import sys
import time
import wave as wav
from multiprocessing import Pool

import numpy as np

import synth
from registry import NOISES, SOUNDS
from tunes import MUSIC

HERE = os.path.dirname(os.path.abspath(__file__))
ASSETS = os.path.join(HERE, '..', '..', 'assets')
FAMILIES = ['hits', 'voices', 'weapons', 'things', 'signals', 'places']


def path_of(name):
    """Without its ending: 'music/office' and 'combat/punch_1' lie side by side in assets/."""
    return os.path.join(ASSETS, name if name.startswith('music/') else 'sound/' + name)


def write_ogg(name, x, quality):
    """One OGG file; `x` holds one row a channel. The fixed serial number keeps the bytes the same at every run."""
    path = path_of(name)
    x = np.atleast_2d(x)
    os.makedirs(os.path.dirname(path), exist_ok=True)
    with wav.open(path + '.wav', 'wb') as f:
        f.setnchannels(len(x))
        f.setsampwidth(2)
        f.setframerate(synth.SR)
        f.writeframes((np.clip(x.T, -1, 1) * 32767).round().astype('<i2').tobytes())
    subprocess.run(['oggenc', '-Q', '-s', '1', *quality, '-o', path + '.ogg', path + '.wav'], check=True, stderr=subprocess.DEVNULL)
    os.remove(path + '.wav')


def make_sound(job):
    name, i, file = job
    s = SOUNDS[name]
    x = s.make(synth.rng_for(file), i)
    if s.count > 2 and name.split('/')[0] in NOISES:
        x = synth.another_take(x, i)
    x = synth.around(synth.soothe, x) if s.options.get('loop') else synth.soothe(x)
    x = synth.finish(x, s.level, **s.options)
    breathy = name.split('/')[0] in ('voice', 'crowd', 'ambience')
    quality = '5' if s.options.get('loop') and len(x) < 5 * synth.SR else '0.5' if breathy else '2'
    write_ogg(file, x, ['-q', quality, '--advanced-encode-option', 'impulse_noisetune=-12'])
    return file, len(x) / synth.SR


def make_music(name):
    tune, calm = MUSIC[name]
    x = tune(calm)
    sec = x.shape[1] / synth.SR
    for rate in range(98, 160, 3):  # calm pieces come out thriftier than asked
        write_ogg(name, x, ['-b', str(rate)])
        if (os.path.getsize(path_of(name) + '.ogg') - 5000) * 8 / sec > 96200:
            break
    return name, sec


def make(job):
    return make_music(job) if job in MUSIC else make_sound(job)


def load():
    for family in FAMILIES:
        if os.path.exists(os.path.join(HERE, family + '.py')):
            __import__(family)


load()

if __name__ == '__main__':
    begin = time.time()
    wanted = sys.argv[1:]
    jobs = [(s.name, i, file) for s in SOUNDS.values() for i, file in enumerate(s.files()) if not wanted or any(w in file for w in wanted)]
    jobs = [name for name in MUSIC if not wanted or any(w in name for w in wanted)] + jobs
    with Pool() as pool:
        done = pool.map(make, jobs, chunksize=1)
    print(f'{len(done)} files, {sum(d for _, d in done):.0f} s of sound, made in {time.time() - begin:.0f} s')
