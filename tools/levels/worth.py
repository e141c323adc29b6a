"""What each kind of enemy costs and pays. merge.py writes experience and coins into the templates."""
from collections import namedtuple

Worth = namedtuple("Worth", "experience coins")

KINDS = {
    "BasicEnemy":            Worth(3, 1),
    "RangedEnemy":           Worth(5, 1),
    "NinjaEnemy":            Worth(6, 1),
    "EgoEnemy":              Worth(6, 1),
    "AxeEnemy":              Worth(7, 1),
    "FatEnemy":              Worth(8, 2),
    "BigGuyEnemy":           Worth(10, 2),
    "MachineGunEnemy":       Worth(12, 3),
    "ManagerBoss":           Worth(40, 25),
    "JanitorBoss":           Worth(45, 25),
    "SecurityGuardBoss":     Worth(50, 30),
    "HugeSecurityGuardBoss": Worth(60, 35),
    "SmallSwoleBoss":        Worth(60, 35),
    "FatBoss":               Worth(65, 40),
    "NinjaBoss":             Worth(70, 40),
    "HugeBoss":              Worth(80, 50),
}


def worth(template):
    """By the template's name: "FatEnemy Slum" is a FatEnemy."""
    return KINDS[template.split(" ")[0]]


# Added to the damage of everybody from this floor on, first in office and white house, then in prison and slum. On a boss's floor it
# is half of it: he strikes often. A chapter that has been finished adds 2 by itself.
STRENGTH = [(1, 0, 0), (31, 1, 1), (46, 2, 2), (61, 2, 3), (76, 3, 4), (91, 4, 6)]


def strength(chapter, floor):
    added = next(row[2 if chapter in (1, 2) else 1] for row in reversed(STRENGTH) if row[0] <= floor)
    return added // 2 if floor % 15 == 0 else added
