"""The music. Every fight loop has a calm twin of the same length, tempo and chords, to be swapped in at any moment."""
from band import *


def office(calm):
    """Chapter 1: a caper in E minor for slap bass, muted trumpet and typewriter."""
    p = Piece('office calm' if calm else 'office', 122, 24, swing=0.56, grid=0.25)
    a = 'Em7 Em7 A7 A7 Em7 Em7 C7/B7 Em7'
    b = 'Am7 D7 Gmaj7 Cmaj7 F#m7b5 B7 Em7 B7'
    hook = (
        'e5 - . d5 . b4 - . a4 . b4 - - . . . | . . . . . . . . g4 . a4 . a#4 . b4 . |'
        'c#5 - . b4 . a4 - . g4 . a4 - - . . . | . . . . e4 . g4 . a4 . g4 . e4 - - . |'
        'e5 - . d5 . b4 - . a4 . b4 - - . . . | . . . . d5 . e5 . g5 - . e5 . d5 . b4 |'
        'c5 - . e5 . g5 - . f#5 . d#5 . b4 . a4 . | g4 . e4 - - - . . . . . . . . . . |'
    )
    song = (
        'c5 - - b4 a4 - e5 - | d5 - - c5 a4 - f#4 - | b4 - - a4 g4 - d5 - | c5 - - b4 g4 - e4 - |'
        'a4 - - g4 f#4 - c5 - | b4 - - a4 f#4 - d#4 - | e4 - g4 - b4 - e5 - | d#5 - - - f#5 - a5 - |'
    )
    if calm:
        for bar in (0, 16):
            p.line('lead', vibes, hook, bar, 0.25, 0.6, 1.5)
            p.comp('keys', electric_piano, a, ['x-------....x---', '..x-----....x---'], bar, 57, 0.45)
        p.line('lead', vibes, song, 8, 0.5, 0.6, 1.2)
        p.comp('keys', electric_piano, b, 'x-----------x---', 8, 57, 0.45)
        p.comp('pad', strings, f'{a} {b} {a}', 'x---------------', 0, 60, 0.4, 1.0)
        for bar, names in enumerate(f'{a} {b} {a}'.split()):
            first, second = names.split('/')[0], names.split('/')[-1]
            r, s = root(first), root(second)
            p.note('bass', upright_bass, r, bar * 4, 1.6, 0.7)
            p.note('bass', upright_bass, s + (0 if first != second else 7), bar * 4 + 2, 1.4, 0.6)
        p.drums('drums', brush, 'o.o.x.oo o.o.x.oo', 0, 24, 0.6)
        p.drums('drums', rim, '......x. ..x.....', 0, 24, 0.4)
        return mixdown(
            p,
            dict(
                lead=(-21, 0.1, 0.3, 0.35),
                keys=(-25, -0.25, 0.4, 0.2),
                pad=(-31, 0, 0.8, 0.4),
                bass=(-23, 0, 0, 0.05),
                drums=(-30, 0.1, 0.2, 0.15),
            ),
            -20.5,
            1.4,
        )
    riff = {
        'Em7': 'e2 . . e2 . g2 . a2 . . a#2 b2 . d3 e3 .',
        'A7': 'a2 . . a2 . c3 . d3 . . d#3 e3 . g2 g#2 .',
        'C7/B7': 'c3 . . c3 . e3 g2 . b2 . . b2 . d#3 f#2 .',
    }
    last = 'e2 . . e2 . g2 . a2 . a#2 b2 . d3 . d#3 .'
    for bar in (0, 16):
        for k, name in enumerate(a.split()):
            p.line('bass', slap_bass, last if k == 7 else riff[name], bar + k, 0.25, 0.8, 0.8, -12)
        p.comp('clav', clav, a, ['..x..x.x..x..xx.', '..x..x.x.xx..x..'], bar, 60, 0.6, 0.6)
        p.line('lead', muted_trumpet, hook, bar, 0.25, 0.85, 0.9)
        p.drums('typing drums', typewriter, '..xx.xx...xxxxx.', bar, 7, 0.6)
        p.drums('bell drums', desk_bell, '..........x.....', bar + 7, 1, 0.5)  # carriage return
    p.under('sax', sax, hook, a, 16, 0.25, 0.75, 0.9)
    p.comp('stabs', brass, a, ['............x..x', '................', '............x..x', 'x..x............'], 16, 62, 0.7, 0.9)
    for k, (name, walk) in enumerate(
        zip(
            b.split(),
            (
                '0 0 7 0 10 7 5 3',
                '0 0 7 0 10 7 4 2',
                '0 0 7 0 11 9 7 4',
                '0 0 7 0 11 7 4 2',
                '0 0 6 0 10 6 3 0',
                '0 0 7 0 10 7 4 3',
                '0 0 7 0 10 7 3 0',
                '0 0 7 0 4 7 9 10',
            ),
        )
    ):
        for i, step in enumerate(walk.split()):
            p.note('bass', slap_bass, root(name) + int(step), (8 + k) * 4 + i / 2, 0.4, 0.8 if i % 2 == 0 else 0.65)
    p.line('lead', muted_trumpet, song, 8, 0.5, 0.85)
    p.under('sax', sax, song, b, 8, 0.5, 0.7)
    p.comp('clav', clav, b, '..x...x...x..xx.', 8, 60, 0.55, 0.6)
    p.comp('organ', organ, b, 'x-------------..', 8, 60, 0.5, 1)
    for bar in (0, 8, 16):
        p.lead_in('crash drums', bar)
        p.drums('kick drums', kick, 'X..x..x...X..x..', bar, 8, 0.9)
        p.drums('snare drums', snare, '....X..o.o..X..o', bar, 7, 0.8)
        p.drums('snare drums', snare, '....X..o.oxxX.xX', bar + 7, 1, 0.8)
        p.drums('hat drums', hat, 'x.xox.xxx.xox.xo', bar, 8, 0.6)
        p.drums('hat drums', open_hat, '..............x.', bar, 8, 0.35)
        p.drums('crash drums', crash, 'x...............', bar, 1, 0.5)
    return mixdown(
        p,
        {
            'kick drums': (-19, 0, 0, 0),
            'snare drums': (-20, 0.05, 0, 0.12),
            'hat drums': (-32, 0.3, 0, 0.05),
            'crash drums': (-29, -0.3, 0.3, 0.2),
            'typing drums': (-31, -0.45, 0, 0.1),
            'bell drums': (-31, 0.5, 0, 0.3),
            'bass': (-19.5, 0, 0, 0),
            'clav': (-27, -0.35, 0.2, 0.08),
            'organ': (-29, 0.3, 0.5, 0.15),
            'lead': (-20.5, 0.08, 0.1, 0.18),
            'sax': (-25, -0.15, 0.2, 0.18),
            'stabs': (-25, 0.35, 0.4, 0.2),
        },
        -16.5,
    )


def prison(calm):
    """Chapter 2: a stomping minor blues for fuzz guitar, harmonica, chains and anvil; the calm twin is whistled."""
    p = Piece('prison calm' if calm else 'prison', 132, 24, swing=0.63)
    twelve = 'Am7 Am7 Am7 Am7 Dm7 Dm7 Am7 Am7 F7 E7 Am7 E7'
    first = (
        '. a4 c5 d5 d#5 d5 c5 a4 | g4 - a4 - - - . . | . a4 c5 d5 e5 - g5 e5 | d5 - c5 - a4 - . . |'
        '. d5 f5 g5 g#5 g5 f5 d5 | c5 - d5 - - - . . | . e5 g5 - e5 d5 c5 a4 | c5 - a4 - g4 - e4 - |'
        'f4 - a4 - c5 - d#5 - | e5 - d5 - b4 - g#4 - | a4 - c5 - d#5 d5 c5 a4 | g4 a4 . . e4 g#4 b4 d5 |'
    )
    second = (
        'e5 - - - . . . . | . a4 c5 e5 g5 e5 c5 - | a5 - - - g5 - e5 - | g5 e5 d5 c5 a4 - . . |'
        'f5 - - - d5 - a4 - | c5 - d5 - f5 - a5 - | e5 - - d5 c5 - a4 - | c5 d5 d#5 e5 g5 - e5 - |'
        'a5 - - g5 f5 - d#5 - | e5 - g#5 - b5 - g#5 e5 | a5 - - - e5 d5 c5 a4 | b4 - g#4 - e4 - . . |'
    )
    if calm:
        p.line('lead', whistle, first + second, 0, 0.5, 0.7, 0.95)
        for bar, name in enumerate((twelve + ' ' + twelve).split()):
            notes = chord(name, 57)
            for i, k in enumerate((0, 2, 3, 2, 1, 2, 3, 1)):
                p.note('guitar', nylon, notes[k % len(notes)], bar * 4 + i / 2, 0.9, 0.6 if i % 4 == 0 else 0.45)
            p.note('bass', upright_bass, root(name), bar * 4, 1.7, 0.7)
            p.note('bass', upright_bass, root(name) + 7, bar * 4 + 2, 1.5, 0.55)
        p.drums('drums', brush, '....x.......x...', 0, 24, 0.6)
        p.drums('chain drums', chains, '............o...', 0, 24, 0.5)
        return mixdown(
            p,
            {
                'lead': (-22, 0.1, 0.1, 0.45),
                'guitar': (-23, -0.2, 0.3, 0.2),
                'bass': (-23.5, 0, 0, 0.05),
                'drums': (-31, 0, 0.2, 0.2),
                'chain drums': (-35, 0.4, 0, 0.4),
            },
            -20.5,
            1.7,
        )
    riff = 'a2 a2 c3 a2 d3 - d#3 d3'
    for half in (0, 12):
        for k, name in enumerate(twelve.split()):
            bar = half + k
            shift = {'Am7': 0, 'Dm7': 5, 'F7': -4, 'E7': -5}[name]
            stop = half == 12 and k < 4
            blues = riff if name in ('Am7', 'Dm7') else 'a2 a2 c#3 a2 e3 - g3 e3'
            text = 'a2 . . . . . . .' if stop and k % 2 == 0 else 'a2 . . a2 . c3 . a2' if stop else blues
            p.line('bass', synth_bass, text, bar, 0.5, 0.8, 0.8, shift - 12)
            p.line('guitar left', fuzz, text, bar, 0.5, 0.7, 0.75, shift)
            p.line('guitar right', fuzz, text, bar, 0.5, 0.66, 0.75, shift)
    p.line('lead', harmonica, first, 0, 0.5, 0.9)
    p.line('lead', harmonica, second, 12, 0.5, 0.95)
    p.line('twang', twang, '. . . . . . . . | a3 c4 d4 d#4 d4 c4 a3 . | . . . . . . . . | a3 c4 d4 e4 g4 e4 c4 . ', 12, 0.5, 0.8)
    p.comp('organ', organ, twelve, ['..x...x...x...x.'], 0, 60, 0.5, 0.9)
    p.comp('organ', organ, 'Dm7 Dm7 Am7 Am7 F7 E7 Am7 E7', 'x-------x-----..', 16, 60, 0.55, 1)
    p.drums('kick drums', stomp, 'X.....x.X.......', 0, 24, 0.9)
    p.drums('snare drums', snare, '....X.......X...', 0, 12, 0.85, tone=180)
    p.drums('snare drums', snare, '............X...', 12, 4, 0.85, tone=180)
    p.drums('snare drums', snare, '....X.......X.x.', 16, 7, 0.85, tone=180)
    p.drums('snare drums', snare, 'X...X...X.x.X.X.', 23, 1, 0.85, tone=180)
    p.drums('clap drums', clap, '....x.......x...', 0, 24, 0.7)
    p.drums('anvil drums', anvil, '............x...', 0, 24, 0.7)
    p.drums('chain drums', chains, '..x...x...x...x.', 0, 24, 0.6)
    p.drums('hat drums', hat, 'x.x.x.x.x.x.x.x.', 0, 12, 0.55)
    p.drums('hat drums', ride, 'x...x.x.x...x.x.', 16, 8, 0.45)
    for bar in (0, 12, 16):
        p.lead_in('crash drums', bar)
        p.drums('crash drums', crash, 'x...............', bar, 1, 0.5)
    return mixdown(
        p,
        {
            'kick drums': (-19, 0, 0, 0.03),
            'snare drums': (-20, 0, 0, 0.15),
            'clap drums': (-27, 0.1, 0.5, 0.2),
            'anvil drums': (-29, 0.45, 0, 0.25),
            'chain drums': (-32, -0.45, 0, 0.15),
            'hat drums': (-32, 0.3, 0, 0.05),
            'crash drums': (-30, -0.3, 0.3, 0.2),
            'bass': (-20, 0, 0, 0),
            'guitar left': (-25.5, -0.75, 0, 0.08),
            'guitar right': (-25.5, 0.75, 0, 0.08),
            'twang': (-23, -0.3, 0.1, 0.25),
            'organ': (-29, 0.35, 0.4, 0.15),
            'lead': (-20, 0.05, 0.1, 0.22),
        },
        -16.5,
    )


def slum(calm):
    """Chapter 3: ska on pails and tins in D minor with a brass trio; the calm twin sits on the doorstep with a melodica."""
    p = Piece('slum calm' if calm else 'slum', 160, 32)
    a = 'Dm Dm Gm A7 Dm Gm A7 Dm'
    b = 'F C Gm Dm Bb F A7 A7'
    form = f'{a} {a} {b} {a}'
    one = (
        'a4 - d5 - f5 - e5 d5 | e5 - f5 e5 d5 - a4 - | bb4 - d5 - g5 - f5 e5 | f5 - e5 d5 c#5 - a4 - |'
        'a4 - d5 - f5 - e5 d5 | g5 - f5 e5 d5 - bb4 - | c#5 d5 e5 f5 e5 - c#5 - | d5 - - - . . . . |'
    )
    two = (
        '. . a5 - f5 - d5 - | . . a5 g5 f5 e5 d5 - | . . bb5 - g5 - d5 - | . . a5 g5 e5 - c#5 - |'
        '. . a5 - f5 - d5 - | g5 - bb5 - a5 g5 f5 e5 | a5 - g5 - e5 f5 e5 c#5 | d5 - a4 - d5 - . . |'
    )
    three = (
        'c5 - - a4 f4 - a4 - | g4 - - e4 c4 - e4 - | d5 - - bb4 g4 - bb4 - | a4 - - f4 d4 - . . |'
        'f5 - - d5 bb4 - d5 - | c5 - - a4 f4 - a4 - | e5 - f5 e5 c#5 - e5 - | a5 - g5 - e5 - c#5 - |'
    )
    if calm:
        p.line('lead', melodica, one, 0, 0.5, 0.7)
        p.line('lead', melodica, two, 8, 0.5, 0.6, shift=-12)
        p.line('lead', melodica, three, 16, 0.5, 0.7)
        p.line('lead', melodica, one, 24, 0.5, 0.7)
        p.comp('guitar', nylon, form, '....x-......x-..', 0, 57, 0.5, 0.9, 0.02)
        for bar, name in enumerate(form.split()):
            r = root(name)
            p.note('bass', upright_bass, r, bar * 4, 1.4, 0.75)
            p.note('bass', upright_bass, r + 7, bar * 4 + 1.5, 0.5, 0.5)
            p.note('bass', upright_bass, r + 12 if r < 34 else r, bar * 4 + 2, 1.5, 0.6)
        p.drums('drums', rim, '........x.......', 0, 32, 0.5)
        p.drums('drums', shaker, 'o.x.o.x.o.x.o.x.', 0, 32, 0.4)
        p.comp('pad', organ, form, 'x---------------', 0, 57, 0.35, 1.0)
        return mixdown(
            p,
            dict(
                lead=(-21.5, 0.1, 0.2, 0.35),
                guitar=(-24, -0.25, 0.3, 0.2),
                bass=(-22.5, 0, 0, 0.04),
                pad=(-33, 0, 0.6, 0.2),
                drums=(-32, 0.2, 0.2, 0.15),
            ),
            -20.5,
            1.3,
        )
    shapes = {'': (0, 4, 7, 4), 'm': (0, 3, 7, 3), '7': (0, 4, 7, 10)}
    names = form.split()
    for bar, name in enumerate(names):
        size = 2 if name[1:2] in ('b', '#') else 1
        steps = shapes[name[size:]]
        r = root(name, 33)
        into = root(names[(bar + 1) % len(names)], 33)
        walk = [r + s for s in steps]
        if into != r:
            walk[3] = into + (1 if walk[2] > into else -1)
        for i, q in enumerate(walk):
            p.note('bass', slap_bass, q - (12 if q > 45 else 0), bar * 4 + i, 0.9, 0.8)
    p.comp('skank', organ, form, '..x...x...x...x.', 0, 60, 0.7, 0.75)
    p.comp('guitar', twang, form, '..x...x...x...x.', 0, 62, 0.6, 0.45, 0.012)
    p.line('lead', brass, one, 0, 0.5, 0.85)
    p.line('lead', brass, two, 8, 0.5, 0.85)
    p.line('low brass', sax, one, 8, 0.5, 0.75, shift=-12)
    p.line('lead', sax, three, 16, 0.5, 0.9)
    p.comp('low brass', brass, b, ['......x.x-......', '............x.x.'], 16, 57, 0.7)
    p.line('lead', brass, one, 24, 0.5, 0.95)
    p.under('low brass', brass, one, a, 24, 0.5, 0.85)
    for bar in (0, 8, 16, 24):
        p.lead_in('crash drums', bar)
        p.drums('kick drums', kick, 'x.......X.......', bar, 8, 0.9)
        p.drums('snare drums', snare, '........X.......', bar, 7, 0.8, tone=215)
        p.drums('snare drums', snare, 'x.x.x.xxX.xxX.X.', bar + 7, 1, 0.75, tone=215)
        p.drums('pail drums', bucket, 'x..x..x.o.x..x.o', bar, 8, 0.7)
        p.drums('pail drums', bucket, '....x.......x.x.', bar, 8, 0.6, f=235)
        p.drums('tin drums', tin, '..x...x...x..xx.', bar, 8, 0.5)
        p.drums('hat drums', hat, 'x.X.x.X.x.X.x.X.', bar, 8, 0.6)
        p.drums('crash drums', crash, 'x...............', bar, 1, 0.5)
    return mixdown(
        p,
        {
            'kick drums': (-20, 0, 0, 0),
            'snare drums': (-21, 0, 0, 0.12),
            'pail drums': (-24, -0.3, 0, 0.1),
            'tin drums': (-31, 0.5, 0, 0.12),
            'hat drums': (-32, 0.25, 0, 0.05),
            'crash drums': (-31, -0.3, 0.3, 0.2),
            'bass': (-19.5, 0, 0, 0),
            'skank': (-26, 0.35, 0.2, 0.08),
            'guitar': (-27, -0.45, 0, 0.08),
            'lead': (-20, 0.08, 0.2, 0.2),
            'low brass': (-25, -0.2, 0.4, 0.2),
        },
        -16.5,
    )


def white_house(calm):
    """Chapter 4: a march that thinks too highly of itself, in B flat, with a dark trio for the fight; calm: state dinner."""
    p = Piece('white house calm' if calm else 'white house', 126, 24)
    chords = 'Bb Bb Eb Bb Gm C7 F7 F7 Bb Bb Eb G7 Cm Edim Bb/F7 Bb Gm Gm Eb D7 Gm Cm D7 F7'
    march = (
        'bb4 - - f4 bb4 - d5 - | f5 - - - d5 - - - | eb5 - - d5 c5 - eb5 - | d5 - - - bb4 - - - |'
        'd5 - - c5 bb4 - g4 - | e5 - - d5 c5 - bb4 - | a4 - c5 - f5 - eb5 - | c5 - a4 - f4 - . . |'
        'bb4 - - f4 bb4 - d5 - | f5 - - - d5 - - - | g5 - - f5 eb5 - g5 - | f5 - - eb5 d5 - b4 - |'
        'c5 - eb5 - g5 - f5 eb5 | bb4 - c#5 - e5 - g5 - | f5 - d5 - c5 - a4 - | bb4 - - - bb4 - . . |'
    )
    trio = (
        'g4 - g4 a4 bb4 - g4 - | d5 - - c5 bb4 a4 g4 - | eb5 - eb5 d5 c5 - bb4 - | a4 - - - f#4 - d4 - |'
        'g4 - g4 a4 bb4 - d5 - | eb5 - - d5 c5 - eb5 - | d5 - c5 bb4 a4 - f#4 - | f4 - g4 - a4 - c5 - |'
    )
    if calm:
        p.line('lead', flute, march, 0, 0.5, 0.6)
        p.line('lead', strings, trio, 16, 0.5, 0.6)
        p.comp('harpsichord', harpsichord, chords, 'x...x...x...x...', 0, 58, 0.5, 1.8, 0.03)
        p.comp('pad', strings, chords, 'x-------x-------', 0, 58, 0.45, 1.0)
        for bar, name in enumerate(chords.split()):
            first, second = name.split('/')[0], name.split('/')[-1]
            p.note('bass', pizzicato, root(first, 36), bar * 4, 1, 0.8)
            p.note('bass', pizzicato, root(second, 36) + (0 if first != second else 6 if 'dim' in first else 7), bar * 4 + 2, 1, 0.65)
        p.drums('drums', woodblock, '....o.......o...', 0, 24, 0.3)
        return mixdown(
            p,
            dict(
                lead=(-22, 0.15, 0.2, 0.4),
                harpsichord=(-25, -0.3, 0.3, 0.3),
                pad=(-27, 0, 0.7, 0.4),
                bass=(-23, 0, 0, 0.2),
                drums=(-38, 0, 0, 0.4),
            ),
            -20.5,
            2.0,
        )
    for bar, name in enumerate(chords.split()):
        first, second = name.split('/')[0], name.split('/')[-1]
        r, s = root(first, 31), root(second, 31)
        if bar < 16:
            p.note('bass', tuba, r, bar * 4, 0.8, 0.9)
            p.note('bass', tuba, s + (0 if first != second else 6 if 'dim' in first else -5 if s > 36 else 7), bar * 4 + 2, 0.8, 0.8)
            for i in range(8):
                p.note('synth bass', synth_bass, (r if i < 4 else s), bar * 4 + i / 2, 0.38, 0.7)
        else:
            for i in range(16):
                p.note(
                    'synth bass', synth_bass, r + (12 if i % 4 == 3 and r < 36 else 0), bar * 4 + i / 4, 0.2, 0.75 if i % 4 == 0 else 0.55
                )
            for side in ('guitar left', 'guitar right'):
                for t, hold in ((0, 0.7), (0.75, 0.2), (1.5, 0.45), (2, 0.7), (2.75, 0.2), (3.5, 0.4)):
                    p.note(side, fuzz, root(first, 40), bar * 4 + t, hold, 0.7)
    p.comp('horns', brass, chords, ['....x-......x-..'], 0, 58, 0.55, 0.8)
    p.line('lead', brass, march, 0, 0.5, 0.9)
    p.under('low brass', brass, march, ' '.join(chords.split()[:16]), 0, 0.5, 0.75)
    p.line('lead', brass, trio, 16, 0.5, 0.95, shift=-12)
    p.line('low brass', brass, trio, 16, 0.5, 0.8)
    p.line(
        'piccolo',
        flute,
        (
            'f6 . d6 . bb5 . d6 . f6 g6 f6 d6 bb5 . . . | bb6 - - - a6 bb6 a6 g6 f6 - - - d6 . . . |'
            'g6 . eb6 . bb5 . eb6 . g6 a6 g6 eb6 c6 . . . | b5 . d6 . f6 . g6 . f6 - - - d6 . . . |'
            'eb6 . c6 . g5 . c6 . eb6 f6 eb6 c6 g5 . . . | c#6 . e6 . g6 . e6 . bb6 - - - g6 . . . |'
            'f6 . d6 . f6 . bb6 . a6 . c6 . eb6 . a5 . | bb5 . d6 . f6 . d6 . bb6 - . . . . . .'
        ),
        8,
        0.25,
        0.7,
    )
    p.drums('field drums', field_drum, 'x.oox.oox.xxx.oo', 0, 15, 0.6)
    p.drums('field drums', field_drum, 'xxxxxxxxxxxxX.X.', 15, 1, 0.6)
    p.drums('field drums', field_drum, 'x.oox.oox.oxx.xx', 16, 7, 0.6)
    p.drums('field drums', field_drum, 'oxoxoxoxxxxxXXXX', 23, 1, 0.65)
    p.drums('kick drums', kick, 'X.......X.....x.', 0, 16, 0.9)
    p.drums('kick drums', kick, 'X..x..X.X..x..x.', 16, 8, 0.95)
    p.drums('snare drums', snare, '....X.......X...', 0, 24, 0.85)
    p.drums('hat drums', hat, '..x...x...x...x.', 0, 16, 0.6)
    p.drums('hat drums', open_hat, 'x...x...x...x...', 16, 8, 0.35)
    for bar, f in ((0, 58.3), (7, 87.3), (8, 58.3), (15, 58.3), (16, 98), (19, 73.4), (20, 98), (22, 73.4), (23, 87.3)):
        p.drums('kettle drums', timpani, 'X.......x.x.x...' if bar in (7, 15, 23) else 'X...............', bar, 1, 0.9, f=f)
    for bar in (0, 8, 16, 20):
        p.lead_in('crash drums', bar)
        p.drums('crash drums', crash, 'x...............', bar, 1, 0.6)
    return mixdown(
        p,
        {
            'kick drums': (-19.5, 0, 0, 0),
            'snare drums': (-21, 0, 0, 0.15),
            'field drums': (-26, -0.2, 0.2, 0.25),
            'kettle drums': (-24, 0.2, 0, 0.25),
            'hat drums': (-33, 0.3, 0, 0.05),
            'crash drums': (-28, 0.2, 0.4, 0.25),
            'bass': (-22, -0.1, 0, 0.1),
            'synth bass': (-21, 0, 0, 0),
            'guitar left': (-25.5, -0.75, 0, 0.08),
            'guitar right': (-25.5, 0.75, 0, 0.08),
            'horns': (-27, 0.35, 0.4, 0.25),
            'lead': (-19.5, 0.05, 0.2, 0.28),
            'low brass': (-24, -0.25, 0.3, 0.25),
            'piccolo': (-25.5, 0.3, 0.1, 0.35),
        },
        -16.5,
        1.5,
    )


def elevator(calm=False):
    """Waiting music with a straight face: bossa nova for vibraphone and flute."""
    p = Piece('elevator', 128, 16)
    chords = 'Cmaj7 Am7 Dm7 G7 Em7 A7 Dm7 G7 Fmaj7 Fm6 Em7 A7 Dm7 G7 C6 G7'
    text = (
        '. e5 - g5 - e5 d5 - | c5 - - a4 - - . . | . d5 - f5 - d5 c5 - | b4 - - g4 - - . . |'
        '. g4 b4 d5 - b4 - d5 | c#5 - - e5 - - . . | . f5 - e5 - d5 - a4 | b4 - - - - - . . |'
        'a4 - c5 - e5 - - d5 | c5 - ab4 - - - . . | g4 - b4 - d5 - - b4 | c#5 - a4 - - - . . |'
        '. d5 - e5 f5 - a5 - | g5 - f5 - d5 - b4 - | c5 - - - - - . . | . . . . g4 a4 b4 d5 |'
    )
    tokens = text.replace('|', ' ').split()
    p.line('lead', vibes, ' '.join(tokens[:64]), 0, 0.5, 0.7, 1.1)
    p.line('flute', flute, ' '.join(tokens[64:]), 8, 0.5, 0.65)
    p.comp('guitar', nylon, chords, ['x--x--x---x--x--', 'x--x--x---x-x---'], 0, 55, 0.5, 0.8, 0.01)
    p.comp('pad', strings, chords, 'x---------------', 0, 60, 0.35, 1)
    for bar, name in enumerate(chords.split()):
        r = root(name)
        for t, up, hold in ((0, 0, 1.3), (1.5, 7, 0.45), (2, 7, 1.3), (3.5, 0, 0.45)):
            p.note('bass', upright_bass, r + (up if r < 36 else up - 12 if up else 0), bar * 4 + t, hold, 0.7)
    p.drums('drums', rim, 'x..x..x...x..x..', 0, 16, 0.45)
    p.drums('drums', shaker, 'x.xox.xox.xox.xo', 0, 16, 0.5)
    p.drums('drums', kick, 'x.....xxx.....xx', 0, 16, 0.3)
    p.drums('bell drums', desk_bell, '........x.......', 15, 1, 0.4)
    return mixdown(
        p,
        {
            'lead': (-20, 0.1, 0.3, 0.3),
            'flute': (-20, 0.1, 0.1, 0.35),
            'guitar': (-24, -0.3, 0.2, 0.12),
            'pad': (-32, 0, 0.7, 0.3),
            'bass': (-22, 0, 0, 0),
            'drums': (-29, 0.2, 0.1, 0.1),
            'bell drums': (-33, 0.5, 0, 0.4),
        },
        -19,
        1.2,
        pump=0.05,
    )


def boss(calm):
    """Any chapter's boss: a performance review in D minor, heavy steps, low brass, and the typewriter takes notes.

    Calm: the wait outside the boss's door.
    """
    p = Piece('boss calm' if calm else 'boss', 128, 16)
    chords = 'Dm Dm Eb Dm Dm Bb A7 Dm Gm Gm Dm Dm Eb Edim A7 A7'
    theme = (
        'd4 - - - a4 - - - | ab4 - g4 - f4 - - - | eb4 - g4 - bb4 - g4 - | a4 - - - - - . . |'
        'd5 - - - a4 - - - | bb4 - a4 - f4 - d4 - | c#4 - e4 - g4 - bb4 - | a4 - - - d4 - . . |'
        'g4 bb4 d5 - - bb4 g4 - | d5 - - c5 bb4 - a4 - | f4 a4 d5 - - a4 f4 - | d5 - - c#5 d5 - e5 - |'
        'eb5 - - - g5 - eb5 - | e5 - - - g5 - bb5 - | a5 - - g5 e5 - c#5 - | a4 - bb4 - c#5 - e5 - |'
    )
    if calm:
        p.line('lead', vibes, theme, 0, 0.5, 0.6, 1.3)
        p.comp('pad', strings, chords, 'x---------------', 0, 57, 0.4, 1.0)
        for bar, name in enumerate(chords.split()):
            r = root(name, 36)
            for beat, up in ((0, 0), (1.5, 0), (2, 7 if name not in ('Edim',) else 6), (3.5, 1 if name == 'Dm' else 0)):
                p.note('bass', pizzicato, r + up, bar * 4 + beat, 0.8, 0.8 if beat == 0 else 0.6)
        p.drums('clock drums', woodblock, 'x...o...x...o...', 0, 16, 0.4)
        p.drums('typing drums', typewriter, '................ ..........xx.xx. ................ xx.xxx..........', 0, 16, 0.5)
        return mixdown(
            p,
            {
                'lead': (-22, 0.1, 0.3, 0.4),
                'pad': (-27, 0, 0.7, 0.4),
                'bass': (-22, 0, 0, 0.15),
                'clock drums': (-34, -0.3, 0, 0.3),
                'typing drums': (-33, 0.4, 0, 0.25),
            },
            -20.5,
            1.7,
        )
    for bar, name in enumerate(chords.split()):
        up = (root(name, 33) - 38) % 12
        up -= 12 if up > 6 else 0
        steps = 'd2 d2 . d2 . . eb2 . d2 . . d2 f2 - eb2 .' if name in ('Dm', 'Gm') else 'd2 d2 . d2 . . d2 . d2 . . d2 d3 - d2 .'
        p.line('bass', synth_bass, steps, bar, 0.25, 0.85, 0.8, up)
        for side in ('guitar left', 'guitar right'):
            p.line(side, fuzz, steps, bar, 0.25, 0.7, 0.75, up)
    p.line('lead', brass, theme, 0, 0.5, 0.95)
    p.under('low brass', brass, theme, chords, 0, 0.5, 0.8)
    p.line('tuba', tuba, ' '.join(theme.replace('|', ' ').split()[:64]), 0, 0.5, 0.9, shift=-24)
    p.comp('strings', strings, ' '.join(chords.split()[8:]), 'x.x.x.x.x.x.x.x.', 8, 67, 0.7, 1.0)
    p.comp('organ', organ, chords, 'x-------x-------', 0, 57, 0.6, 1)
    p.drums('kick drums', stomp, 'X..x..X.X..x..x.', 0, 16, 0.95)
    p.drums('snare drums', snare, '....X.......X...', 0, 15, 0.9, tone=175)
    p.drums('snare drums', snare, 'X.X.X.X.XxXxXXXX', 15, 1, 0.85, tone=175)
    p.drums('tom drums', tom, 'x.....x...x.x...', 0, 16, 0.7, f=92)
    p.drums('typing drums', typewriter, '................ ........xxxxxxxx ................ xx.xxx.xxxxxxxxx', 0, 16, 0.7)
    p.drums('bell drums', desk_bell, 'x...............', 4, 1, 0.6)
    p.drums('bell drums', desk_bell, 'x...............', 8, 1, 0.6)
    p.drums('hat drums', hat, 'x.x.x.x.x.x.x.x.', 0, 8, 0.5)
    p.drums('hat drums', ride, 'x.x.x.x.x.x.x.x.', 8, 8, 0.45)
    for bar, f in ((0, 73.4), (4, 73.4), (8, 98), (12, 77.8), (14, 110)):
        p.drums('kettle drums', timpani, 'X.....x.x.......', bar, 1, 0.9, f=f)
    for bar in (0, 8, 12):
        p.lead_in('crash drums', bar)
        p.drums('crash drums', crash, 'x...............', bar, 1, 0.6)
    desk = {
        'kick drums': (-19, 0, 0, 0.03),
        'snare drums': (-20.5, 0, 0, 0.15),
        'tom drums': (-25, -0.3, 0, 0.12),
        'typing drums': (-28, 0.4, 0, 0.12),
        'bell drums': (-30, 0.5, 0, 0.3),
        'hat drums': (-33, 0.3, 0, 0.05),
        'kettle drums': (-24, 0.2, 0, 0.25),
        'crash drums': (-29, -0.2, 0.4, 0.25),
        'bass': (-20, 0, 0, 0),
        'tuba': (-26, -0.1, 0, 0.15),
        'guitar left': (-22.5, -0.75, 0, 0.08),
        'guitar right': (-22.5, 0.75, 0, 0.08),
        'organ': (-28, 0.3, 0.6, 0.2),
        'strings': (-25, -0.35, 0.6, 0.25),
        'lead': (-19.5, 0.05, 0.2, 0.25),
        'low brass': (-24, -0.25, 0.3, 0.25),
    }
    return mixdown(p, desk, -16.5, 1.4)


# The parade's tune, which its calm twin in menu_tunes.py plays, too.
PARADE = 'C F G C F/G C F/G Am Dm7/G7 C F Ab/Bb C'
FANFARE = 'g4 . g4 g4 c5 - - - e5 - - - g5 - - - | a5 - - - f5 - a5 - c6 - - - - - . . | b5 - - a5 g5 - - - d5 - g5 - b5 - - - |'
HOOK = (
    'c5 - . b4 . g4 - . e4 . g4 - - . . . | . . . . a4 . c5 . d5 - . c5 . b4 . a4 | c5 - . b4 . g4 - . e4 . g4 - - . . . |'
    '. . . . f5 . e5 . d5 - . f5 . d5 . b4 | c5 - . e5 . a5 - . g5 . e5 . c5 . a4 . | f5 - . e5 . d5 - . b4 . d5 . g5 . f5 . |'
    'e5 - . d5 . c5 - . g5 - - - e5 - - - | a5 - - - f5 - - - c6 - - - a5 - - - | ab5 - - - c6 - - - bb5 - - - d6 - - - | c6 - - - - - - - - - - - - - . .'
)


def victory(calm=False):
    """The very top: the caper from the first floor comes back in C major with the whole company. Plays once."""
    p = Piece('victory', 132, 13, swing=0.55, grid=0.25, tail=2.2)
    p.line('lead', brass, FANFARE + HOOK, 0, 0.25, 0.95)
    p.under('low brass', brass, FANFARE + HOOK, PARADE, 0, 0.25, 0.85)
    p.line('sax', sax, HOOK, 3, 0.25, 0.8, shift=-12)
    p.comp('horns', brass, 'C F G', ['x-x-x---x-------'], 0, 57, 0.7)
    p.comp('clav', clav, ' '.join(PARADE.split()[3:12]), '..x..x.x..x..xx.', 3, 60, 0.6, 0.6)
    p.comp('organ', organ, PARADE, 'x-------x-------', 0, 60, 0.5, 1)
    for bar, name in enumerate(PARADE.split()):
        r, s = root(name.split('/')[0]), root(name.split('/')[-1])
        if bar < 3 or bar > 10:
            p.note('bass', slap_bass, r, bar * 4, 1.9, 0.9)
            p.note('bass', slap_bass, s, bar * 4 + 2, 1.9, 0.8)
        else:
            for i, up in enumerate((0, 12, 0, 12, 0, 12, 7, 12)):
                p.note('bass', slap_bass, (r if i < 4 else s) + up, bar * 4 + i / 2, 0.4, 0.8)
    p.drums('field drums', field_drum, 'x.xxx...x...x.xx', 0, 3, 0.7)
    p.drums('kick drums', kick, 'X...X...X...X...', 3, 8, 0.9)
    p.drums('snare drums', snare, '....X.......X..o', 3, 8, 0.85)
    p.drums('clap drums', clap, '....x.......x...', 3, 8, 0.7)
    p.drums('hat drums', open_hat, '..x...x...x...x.', 3, 8, 0.4)
    p.drums('hat drums', hat, 'xx.xxx.xxx.xxx.x', 3, 8, 0.5)
    p.drums('kick drums', kick, 'X.......X.......', 11, 1, 0.9)
    p.drums('snare drums', snare, '........xxxxXXXX', 11, 1, 0.8)
    p.drums('kick drums', kick, 'X...............', 12, 1, 1)
    p.drums('bell drums', desk_bell, '............x...', 12, 1, 0.6)
    for bar in (0, 3, 7, 12):
        p.drums('crash drums', crash, 'x...............', bar, 1, 0.6)
    return mixdown(
        p,
        {
            'kick drums': (-19.5, 0, 0, 0),
            'snare drums': (-21, 0, 0, 0.12),
            'clap drums': (-27, 0, 0.4, 0.2),
            'field drums': (-24, 0, 0.2, 0.25),
            'hat drums': (-31, 0.3, 0, 0.05),
            'crash drums': (-28, -0.2, 0.4, 0.25),
            'bell drums': (-28, 0.4, 0, 0.3),
            'bass': (-20, 0, 0, 0),
            'clav': (-28, -0.4, 0.2, 0.08),
            'organ': (-29, 0.3, 0.5, 0.15),
            'lead': (-19.5, 0.05, 0.2, 0.25),
            'low brass': (-24, -0.25, 0.3, 0.25),
            'sax': (-26, 0.25, 0.2, 0.2),
            'horns': (-25, 0.3, 0.4, 0.25),
        },
        -16.5,
        1.4,
        ring=False,
    )


def game_over(calm=False):
    """The brass section deflates, the typewriter has the last word."""
    p = Piece('game over', 96, 2, tail=1.8)
    p.line('lead', brass, 'e5 - d#5 - d5 - c#5 - | c5 - - - . . . .', 0, 0.5, 0.85, 0.95)
    p.line('low brass', brass, 'g4 - f#4 - f4 - e4 - | eb4 - - - . . . .', 0, 0.5, 0.75, 0.95)
    p.line('bass', tuba, 'c3 - b2 - bb2 - a2 - | ab2 - - - c2 - - -', 0, 0.5, 0.9)
    p.drums('kick drums', stomp, '........X.......', 1, 1, 0.9)
    p.drums('typing drums', typewriter, '..............xx', 1, 1, 0.8)
    p.put('bell drums', desk_bell(0.7, p.rng), 8.0)
    return mixdown(
        p,
        {
            'lead': (-19, 0.1, 0.2, 0.25),
            'low brass': (-22, -0.2, 0.3, 0.25),
            'bass': (-20, 0, 0, 0.05),
            'kick drums': (-19, 0, 0, 0.2),
            'typing drums': (-25, -0.2, 0, 0.2),
            'bell drums': (-27, 0.3, 0, 0.4),
        },
        -17,
        1.4,
        ring=False,
    )


MUSIC = {
    'music/office': (office, False),
    'music/office_menu': (office, True),
    'music/prison': (prison, False),
    'music/prison_menu': (prison, True),
    'music/slum': (slum, False),
    'music/slum_menu': (slum, True),
    'music/white_house': (white_house, False),
    'music/white_house_menu': (white_house, True),
    'music/elevator': (elevator, False),
    'music/victory': (victory, False),
    'music/boss': (boss, False),
    'music/boss_menu': (boss, True),
    'music/game_over': (game_over, False),
}
