"""What each kind of enemy costs and pays. merge.py writes experience and coins into the templates."""
from collections import namedtuple

# Experience and coins when he falls; then as measured in fights, five of a kind or one boss against four moves: seconds for each,
# blows that land on a player who just brawls and on one who reads them, health that a blow costs.
Worth = namedtuple("Worth", "experience coins brawl_seconds read_seconds brawl_blows read_blows blow")

KINDS = {
    "BasicEnemy":            Worth(3, 1, 1.9, 1.4, 0.30, 0.14, 1.33),
    "RangedEnemy":           Worth(5, 1, 1.8, 1.2, 0.29, 0.03, 1.5),
    "NinjaEnemy":            Worth(6, 1, 1.6, 1.3, 0.67, 0.47, 1.8),
    "EgoEnemy":              Worth(6, 1, 2.4, 2.0, 0.31, 0.03, 1.5),
    "AxeEnemy":              Worth(7, 1, 2.7, 1.7, 0.39, 0.02, 3),
    "FatEnemy":              Worth(8, 2, 3.5, 2.5, 0.63, 0.16, 2),
    "BigGuyEnemy":           Worth(10, 2, 3.1, 2.2, 0.46, 0.03, 2.5),
    "MachineGunEnemy":       Worth(12, 3, 2.6, 2.1, 1.30, 0.12, 2),
    "ManagerBoss":           Worth(40, 25, 18, 13, 4.5, 2.2, 4),
    "JanitorBoss":           Worth(45, 25, 20, 13, 6.3, 3.3, 3),
    "SecurityGuardBoss":     Worth(50, 30, 24, 13, 5.0, 1.7, 4),
    "HugeSecurityGuardBoss": Worth(60, 35, 27, 26, 6.5, 5.5, 4),
    "SmallSwoleBoss":        Worth(60, 35, 30, 23, 11.0, 3.5, 2.5),
    "FatBoss":               Worth(65, 40, 30, 24, 7.2, 3.0, 4),
    "NinjaBoss":             Worth(70, 40, 30, 17, 9.5, 3.0, 4),
    "HugeBoss":              Worth(80, 50, 36, 34, 7.0, 6.0, 4),
}


def worth(template):
    """By the template's name: "FatEnemy Slum" is a FatEnemy."""
    return KINDS[template.split(" ")[0]]


# Added to the damage of everybody from this floor on, first in office and white house, then in prison and slum. On a boss's floor it
# is half of it: he strikes often. A chapter that has been finished adds 2 by itself.
STRENGTH = [(1, 0, 0), (21, 1, 1), (46, 2, 2), (61, 2, 3), (76, 3, 4), (91, 4, 6)]


def strength(chapter, floor):
    added = next(row[2 if chapter in (1, 2) else 1] for row in reversed(STRENGTH) if row[0] <= floor)
    return added // 2 if floor % 15 == 0 else added
