"""Measures the finished files: python3 check.py [part of a name ...]; with --sheet FILE also draws them.

Prints length, peak, loudness, time to the first full swing, spectral centre, share of energy at 2.5-5 kHz (what
tires the ear), what a phone's small speaker (from 450 Hz) leaves of the loudness, DC, and the size of the first and
last sample. Faults are marked with '!'.
"""
import glob
import os
import sys

import numpy as np
import scipy.io.wavfile
import subprocess
import tempfile

import synth

ASSETS = os.path.join(os.path.dirname(os.path.abspath(__file__)), '..', '..', 'assets')


def read(path):
    with tempfile.NamedTemporaryFile(suffix='.wav') as f:
        subprocess.run(['oggdec', '-Q', '-o', f.name, path], check=True)
        _, x = scipy.io.wavfile.read(f.name)
    return np.atleast_2d(x.T / 32768)


def measure(x, window):
    mono = x.mean(axis=0)
    top = np.abs(x).max()
    power = np.abs(np.fft.rfft(mono)) ** 2
    f = np.fft.rfftfreq(len(mono), 1 / synth.SR)
    swing = np.argmax(np.abs(mono) > 0.5 * np.abs(mono).max()) / synth.SR * 1000
    return dict(
        sec=len(mono) / synth.SR,
        peak=synth.db(top),
        loud=synth.loudness(x, window),
        attack=swing,
        centre=(power * f).sum() / power.sum(),
        sharp=100 * power[(f > 2500) & (f < 5000)].sum() / power.sum(),
        phone=synth.loudness(synth.high(x, 450, 4), window) - synth.loudness(x, window),
        dc=mono.mean(),
        ends=max(abs(mono[0]), abs(mono[-1])),
    )


def main():
    args = sys.argv[1:]
    sheet = args.pop(args.index('--sheet') + 1) if '--sheet' in args else None
    wanted = [a for a in args if a != '--sheet']
    paths = sorted(glob.glob(os.path.join(ASSETS, '**', '*.ogg'), recursive=True))
    rows = []
    for p in paths:
        name = os.path.relpath(p, ASSETS)[:-4].removeprefix('sound/')
        if not wanted or any(w in name for w in wanted):
            x = read(p)
            rows.append((name, x, measure(x, 0.4 if 'music/' in name or 'loop' in name else 0.1)))
    family = {}
    for name, x, m in rows:
        family.setdefault(name.rstrip('0123456789').rstrip('_'), []).append((x, m))
    for name, members in sorted(family.items()):
        ms = [m for _, m in members]
        lo, hi = min(m['loud'] for m in ms), max(m['loud'] for m in ms)
        bad = ''
        bad += ' !peak' if max(m['peak'] for m in ms) > -1 else ''
        bad += ' !spread' if hi - lo > 3 else ''
        bad += ' !dc' if max(abs(m['dc']) for m in ms) > 0.003 else ''
        loops = 'loop' in name or name.startswith('music/')
        bad += ' !click' if not loops and max(m['ends'] for m in ms) > 0.01 else ''
        print(
            f"{name:30s} n{len(ms):2d} {np.mean([m['sec'] for m in ms]):5.2f}s peak {max(m['peak'] for m in ms):5.1f} "
            f"loud {lo:6.1f}..{hi:6.1f} attack {max(m['attack'] for m in ms):5.0f}ms centre "
            f"{np.mean([m['centre'] for m in ms]):5.0f} sharp {np.mean([m['sharp'] for m in ms]):4.1f}% phone {min(m['phone'] for m in ms):5.1f}{bad}"
        )
    if sheet:
        draw(rows, sheet)


def draw(rows, path):
    import matplotlib

    matplotlib.use('Agg')
    import matplotlib.pyplot as plt

    columns = 8
    lines = -(-len(rows) // columns)
    fig, axes = plt.subplots(lines * 2, columns, figsize=(columns * 2.6, lines * 2.6), squeeze=False)
    for a in axes.flat:
        a.axis('off')
    for k, (name, x, _) in enumerate(rows):
        top, under = axes[k // columns * 2][k % columns], axes[k // columns * 2 + 1][k % columns]
        mono = x.mean(axis=0)
        top.plot(mono, linewidth=0.4)
        top.set_ylim(-1, 1)
        top.set_title(f'{name.split("/")[-1]} {len(mono) / synth.SR:.2f}s', fontsize=7)
        under.specgram(np.pad(mono, (0, 512)) + 1e-7, NFFT=512, noverlap=384, Fs=synth.SR, vmin=-130, vmax=-35, cmap='magma')
        under.set_ylim(0, 10000)
    fig.tight_layout(pad=0.2)
    fig.savefig(path, dpi=70)


if __name__ == '__main__':
    main()
