#!/usr/bin/env python3
"""Who waits on each floor of the tower: change the tables here, then run

    levels.py                  writes assets/levels/LevelDesignDefault.txt; merge.py then brings the rest in line
    levels.py --show 0 1 30    lists floors 1 to 30 of the first chapter
"""
import json
import pathlib
import sys

ASSETS = pathlib.Path(__file__).parents[2] / "assets"
FLOORS = 105

# ---- how many, and how fast -----------------------------------------------------------------------------------------
# From this floor on: people on a floor, and seconds between two who arrive. In between it goes evenly.
PACE = [(1, 2.7, 2.6), (6, 4.5, 2.8), (12, 4.0, 2.9), (24, 6.5, 2.1), (45, 8, 1.6), (75, 9.5, 1.2), (105, 10, 1.0)]

# A level has three floors: one to breathe, one to climb, and a full one with the elevator.
# Share of the people above, part of them who stand there already, seconds until the others arrive.
LEVEL = [(0.75, 0.5, 2.5), (1.0, 0.35, 2.5), (1.25, 0.2, 2.5)]

# ---- who ------------------------------------------------------------------------------------------------------------
# How crowded the chapter is, and each kind with the floor on which it makes its entrance and its weight from then on (a later line
# changes the weight). The first two fill up the floors.
CHAPTERS = [
    {"name": "", "crowd": 1, "cast": [  # office
        ("BasicEnemy", 1, 8), ("BasicEnemy 2", 1, 4), ("BasicEnemy 3", 4, 4), ("RangedEnemy", 5, 3), ("FatEnemy", 8, 3),
        ("AxeEnemy", 11, 1), ("AxeEnemy", 13, 4), ("BasicEnemy 4", 14, 12), ("NinjaEnemy", 17, 3), ("EgoEnemy", 19, 8),
        ("BasicEnemy", 17, 3), ("BasicEnemy 2", 17, 2), ("BasicEnemy 3", 17, 2), ("BigGuyEnemy", 23, 10), ("MachineGunEnemy", 47, 3)]},
    {"name": " Prison", "crowd": 1.1, "cast": [
        ("BasicEnemy", 1, 7), ("BasicEnemy 2", 1, 5), ("BigGuyEnemy", 3, 4), ("FatEnemy", 7, 4), ("AxeEnemy", 11, 3),
        ("RangedEnemy", 17, 3), ("EgoEnemy", 23, 3), ("NinjaEnemy", 34, 4), ("MachineGunEnemy", 47, 3)]},
    {"name": " Slum", "crowd": 1.1, "cast": [
        ("BasicEnemy", 1, 7), ("BasicEnemy 2", 1, 5), ("FatEnemy", 3, 4), ("AxeEnemy", 7, 4), ("EgoEnemy", 11, 4),
        ("NinjaEnemy", 17, 4), ("RangedEnemy", 23, 3), ("BigGuyEnemy", 34, 4), ("MachineGunEnemy", 47, 3)]},
    {"name": " White House", "crowd": 1.1, "cast": [
        ("BasicEnemy", 1, 6), ("BasicEnemy 2", 1, 5), ("EgoEnemy", 3, 4), ("FatEnemy", 7, 3), ("AxeEnemy", 11, 4),
        ("NinjaEnemy", 17, 4), ("RangedEnemy", 23, 3), ("BigGuyEnemy", 34, 4), ("MachineGunEnemy", 47, 4)]},
]

# ---- the boss of every fifteenth floor, and who comes after him -----------------------------------------------------
# He arrives first, then his people. Where there are two bosses, the other one comes last.
BOSSES = [
    {15: "ManagerBoss",                                                        # his room sends for help when he is hurt
     30: "JanitorBoss, AxeEnemy, BasicEnemy, BasicEnemy",
     45: "ManagerBoss, BigGuyEnemy, EgoEnemy, EgoEnemy",                       # he has brought the department heads
     60: "JanitorBoss, NinjaEnemy, FatEnemy, NinjaEnemy, AxeEnemy",
     75: "SecurityGuardBoss, RangedEnemy, BigGuyEnemy, RangedEnemy",           # somebody has called the police
     90: "ManagerBoss, MachineGunEnemy, EgoEnemy",                             # he has bought something for his safety
     105: "ManagerBoss, EgoEnemy, BigGuyEnemy, EgoEnemy, JanitorBoss"},        # a merger
    {15: "SecurityGuardBoss, BasicEnemy 2, BasicEnemy 2",
     30: "HugeSecurityGuardBoss, BasicEnemy 2, RangedEnemy",
     45: "ManagerBoss, BigGuyEnemy, BigGuyEnemy, EgoEnemy",                    # in for tax reasons
     60: "SecurityGuardBoss, MachineGunEnemy, RangedEnemy, BasicEnemy 2, BasicEnemy 2",
     75: "HugeSecurityGuardBoss, AxeEnemy, AxeEnemy, AxeEnemy",
     90: "SecurityGuardBoss, RangedEnemy, RangedEnemy, JanitorBoss",
     105: "HugeSecurityGuardBoss, NinjaEnemy, BigGuyEnemy, MachineGunEnemy, NinjaEnemy, SecurityGuardBoss"},
    {15: "SmallSwoleBoss, BasicEnemy",
     30: "FatBoss, FatEnemy, RangedEnemy",
     45: "SmallSwoleBoss, NinjaEnemy, NinjaEnemy, AxeEnemy",
     60: "HugeSecurityGuardBoss, BasicEnemy, BasicEnemy 2, BasicEnemy, BasicEnemy 2",  # off duty
     75: "FatBoss, AxeEnemy, RangedEnemy, RangedEnemy, AxeEnemy",
     90: "SmallSwoleBoss, BigGuyEnemy, BasicEnemy, JanitorBoss",
     105: "FatBoss, EgoEnemy, NinjaEnemy, BigGuyEnemy, SmallSwoleBoss"},
    {15: "SecurityGuardBoss, BasicEnemy 2",                                   # the doorman
     30: "HugeBoss, BasicEnemy 2, BigGuyEnemy",
     45: "NinjaBoss, NinjaEnemy, RangedEnemy",
     60: "FatBoss, FatEnemy, AxeEnemy, FatEnemy",                              # the state dinner
     75: "HugeBoss, MachineGunEnemy, BigGuyEnemy, MachineGunEnemy",
     90: "NinjaBoss, EgoEnemy, EgoEnemy, ManagerBoss",                         # a lobbyist
     105: "HugeBoss, NinjaEnemy, MachineGunEnemy, BigGuyEnemy, MachineGunEnemy, NinjaBoss"},
]
BOSS_DELAY, BOSS_GAP = 2.5, 9.0
HOME = {"ManagerBoss": 0, "JanitorBoss": 0, "SecurityGuardBoss": 1, "HugeSecurityGuardBoss": 1, "SmallSwoleBoss": 2, "FatBoss": 2,
        "NinjaBoss": 3, "HugeBoss": 3}

# ---- how much harder they strike further up -------------------------------------------------------------------------
# Added to the damage of everybody from this floor on, first in office and white house, then in prison and slum. On a boss's floor it
# is half of it: he strikes often. A chapter that has been finished adds 2 by itself.
STRENGTH = [(1, 0, 0), (31, 0, 1), (37, 1, 1), (46, 2, 2), (61, 2, 3), (76, 3, 4), (91, 4, 6)]

# ---- breathers and surprises ----------------------------------------------------------------------------------------
# The same floors in all chapters, each with its own people: standing; arriving; seconds until then; seconds between two.
# "B" is whoever fills up the floors there. The floor after a boss is a party: the guests come one by one, and experience comes easily.
PARTY = ("BasicEnemy Dancing*2", "B*6", 3, 2.4)
SURPRISES = {
    10: ("", "B*9", 3, 1.3),                      # the whole of accounting, at once
    20: ("FatEnemy*2", "FatEnemy*4", 3, 2.5),       # lunch break
    26: ("", "BigGuyEnemy*3", 5, 5),              # three doors. One opens after the other
    35: ("NinjaEnemy*3", "NinjaEnemy*5", 1, 0.8), # casual Friday
    41: ("RangedEnemy*3", "RangedEnemy*4", 2, 1), # post for you
    52: ("", "EgoEnemy*7", 3, 1.5),               # leadership training
    56: ("", "", 0, 1),                           # nobody. They must have heard of you
    57: ("B*5", "B*9", 1, 0.5),                   # they had: all were one floor up
    65: ("AxeEnemy*4", "AxeEnemy*4", 2, 1.5),     # fire drill
    70: ("B*2", "JanitorBoss", 6, 1),             # a boss out of hours
    80: ("", "B*16", 3, 0.4),                     # accounting has hired
    86: ("BigGuyEnemy*2", "NinjaEnemy*6", 2, 1),  # large and small
    95: ("MachineGunEnemy", "MachineGunEnemy*3", 3, 4),
    101: ("B*2", "ManagerBoss", 6, 1),            # he only wants to talk
    104: ("", "", 0, 1),                          # the last quiet minute
}

# On the first floor of a level, from the second level on, the colleague who stands there already does one of these, in
# turn, until a hero comes (fighters/idlers.json).
IDLES = ["Idling", "Dancing", "Dozing", "On Break"]


def between(floor, column):
    for (a, *low), (b, *high) in zip(PACE, PACE[1:]):
        if floor <= b:
            share = (floor - a) / (b - a)
            return low[column] + share * (high[column] - low[column])


def strength(chapter, floor):
    added = next(row[2 if chapter in (1, 2) else 1] for row in reversed(STRENGTH) if row[0] <= floor)
    return added // 2 if floor % 15 == 0 else added


def full_name(kind, chapter):
    """The template that wears this chapter's clothes. Bosses wear the same everywhere, but have another job away from home."""
    place = CHAPTERS[chapter]["name"]
    if kind in HOME:
        return kind if HOME[kind] == chapter else kind + (place or " Office")
    if not place:
        return kind
    base, _, look = kind.partition(" ")
    return base + place + (" " + look if look else "")


def row(text, chapter):
    kinds, fill = [], [kind for kind, _, _ in CHAPTERS[chapter]["cast"][:2]]
    for part in filter(None, (part.strip() for part in text.split(","))):
        kind, _, count = part.partition("*")
        for i in range(int(count or 1)):
            kinds.append(fill[i % 2] if kind == "B" else kind)
    return kinds


def mixed(cast, count, floor):
    """Everybody by his weight, spread evenly. Each floor has a favourite, who comes three times as often."""
    weights = {kind: weight for kind, _, weight in cast}
    if len(cast) > 3:
        weights[cast[2 + floor * 3 % (len(cast) - 2)][0]] *= 3
    owed = {kind: weight * (floor * 7 + place * 5) % 11 / 11 for place, (kind, weight) in enumerate(weights.items())}
    kinds = []
    for _ in range(count):
        for kind, weight in weights.items():
            owed[kind] += weight
        kinds.append(max(owed, key=owed.get))
        owed[kinds[-1]] -= sum(weights.values())
    return kinds


def at_ease(standing, floor):
    if floor > 1 and floor % 3 == 1 and "BasicEnemy" in standing:
        standing[standing.index("BasicEnemy")] += " " + IDLES[(floor // 3 - 1) % len(IDLES)]
    return standing


def people(chapter, floor):
    """Standing, arriving, seconds until they do, seconds between two."""
    if floor in BOSSES[chapter]:
        return [], row(BOSSES[chapter][floor], chapter), BOSS_DELAY, BOSS_GAP
    special = PARTY if floor > 1 and floor % 15 == 1 else SURPRISES.get(floor)
    if special:
        return row(special[0], chapter), row(special[1], chapter), special[2], special[3]
    share, standing, delay = LEVEL[(floor - 1) % 3]
    count = max(2, round(between(floor, 0) * share * CHAPTERS[chapter]["crowd"]))
    stand = round(count * standing)
    cast = [entry for entry in CHAPTERS[chapter]["cast"] if entry[1] <= floor]
    met = {kind for kind, first, _ in cast if first < floor}
    new = [kind for kind, first, _ in cast if first == floor > 1 and kind not in met]
    if new:  # he comes alone, so that one can look at him
        known = [entry for entry in cast if entry[0] not in new]
        return at_ease(mixed(known, stand, floor), floor), new + mixed(known, count - stand - 1, floor) + new, delay + 1, between(floor, 1)
    kinds = mixed(cast, count, floor)
    return at_ease(kinds[:stand], floor), kinds[stand:], delay, between(floor, 1)


def tier(chapter, floor):
    standing, arriving, delay, gap = people(chapter, floor)
    return {
        "workerCount": len(standing), "workerEnemyNames": [full_name(kind, chapter) for kind in standing],
        "delayedCount": len(arriving), "timeDelay": delay, "spawnRate": round(gap, 1),
        "delayedEnemyNames": [full_name(kind, chapter) for kind in arriving],
    }


def main():
    if sys.argv[1:2] == ["--show"]:
        chapter, first, last = map(int, sys.argv[2:5])
        for floor in range(first, last + 1):
            standing, arriving, delay, gap = people(chapter, floor)
            print(f"{floor:3}  {', '.join(standing) or '-'}  |  after {delay:g} s, every {gap:.1f} s: {', '.join(arriving) or '-'}")
        return
    chapters = []
    for chapter, description in enumerate(CHAPTERS):
        rows = ",\n".join("    " + json.dumps({"floor": floor, **tier(chapter, floor)}) for floor in range(1, FLOORS + 1))
        name = description["name"].strip() or "Office"
        chapters.append(f'  {{"name": "{name}", "tiers": [\n{rows}\n  ]}}')
    target = ASSETS / "levels/LevelDesignDefault.txt"
    target.parent.mkdir(parents=True, exist_ok=True)
    target.write_text('{"writtenBy": "tools/levels/levels.py", "chapters": [\n' + ",\n".join(chapters) + "\n]}\n")


if __name__ == "__main__":
    main()
