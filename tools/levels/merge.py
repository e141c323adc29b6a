#!/usr/bin/env python3
"""Writes into the floors of the game what follows from levels.py. May run as often as one likes.

    merge.py          tells what it would change, and which names nobody knows
    merge.py --write  changes it
"""
import json
import re
import sys

import levels

COMMENT = re.compile(r'("(?:[^"\\]|\\.)*")|//[^\n]*|/\*.*?\*/', re.S)


def read(path):
    return json.loads(COMMENT.sub(lambda m: m.group(1) or "", path.read_text()))


def families(assets):
    """Names of all assets by their kind, and the file of each."""
    found = {}
    for path in sorted(assets.rglob("*.json")):
        data = read(path)
        for name in data["entries"] if "family" in data else [path.stem]:
            found.setdefault(data.get("family", data.get("type")), {})[name] = path
    return found


def entry(text, name):
    """Where the record of this name begins and ends."""
    begin = re.search(r'"%s"\s*:\s*\{' % re.escape(name), text)
    if not begin:
        return None
    depth, place = 1, begin.end()
    while depth:
        depth += {"{": 1, "}": -1}.get(text[place], 0)
        place += 1
    return begin.end(), place - 1


def put(text, name, field, value):
    """Sets a field of the record `name`."""
    span = entry(text, name)
    if not span:
        return text
    body, value = text[span[0]:span[1]], json.dumps(value)
    old = re.search(r'"%s"\s*:\s*(\[[^\]]*\]|[^,}\n]+?)(?=\s*[,}\n]|\s*$)' % field, body)
    if old:
        body = body[:old.start()] + f'"{field}": {value}' + body[old.end():]
    else:
        rest = body.rstrip()
        lead = re.match(r"\s*", body).group() or " "
        body = f'{rest}{"," if rest else ""}{lead}"{field}": {value}{body[len(rest):]}'
    return text[:span[0]] + body + text[span[1]:]


class Files:
    def __init__(self, write):
        self.write, self.texts = write, {}

    def change(self, path, name, field, value):
        text = self.texts.setdefault(path, path.read_text())
        self.texts[path] = put(text, name, field, value)

    def has(self, path, name, field):
        text = self.texts.setdefault(path, path.read_text())
        span = entry(text, name)
        return bool(span) and f'"{field}"' in text[span[0]:span[1]]

    def finish(self):
        for path, text in self.texts.items():
            if text != path.read_text():
                print(("changed " if self.write else "would change ") + str(path))
                if self.write:
                    path.write_text(text)


def main():
    write = "--write" in sys.argv
    known, files = families(levels.ASSETS), Files(write)
    templates, floors = (known.get(kind, {}) for kind in ("Template", "FloorInfo"))

    sent = {name for chapter in range(len(levels.CHAPTERS)) for floor in range(1, levels.FLOORS + 1)
            for names in [levels.tier(chapter, floor)] for name in names["workerEnemyNames"] + names["delayedEnemyNames"]}
    print("nobody knows", *(name for name in sorted(sent) if name not in templates)) if sent - set(templates) else None

    last = f"Floor {levels.FLOORS}"
    if last in floors:  # who is listed on no floor is not found by his name
        files.change(floors[last], last, "enemyPrefabs", sorted(sent & set(templates)))
    for floor in range(1, levels.FLOORS + 1):
        name = f"Floor {floor}"
        for look, chapter in (("", 0), ("Escape", 1)):
            if name in floors and (levels.strength(chapter, floor) or files.has(floors[name], name, "damageBonusOverride" + look)):
                files.change(floors[name], name, "damageBonusOverride" + look, levels.strength(chapter, floor))
                files.change(floors[name], name, "overrideStats" + look, True)
    files.finish()


if __name__ == "__main__":
    main()
