"""Makes the interface's pictures again: python3 tools/icons/make.py. Needs librsvg2-bin and zopfli.

Icons and panels lie side by side on a few sheets, so that a whole screen is drawn from a few pictures. The lists
beside them in assets/interface say which part is which. To change a picture, change its line in drawings.py.
"""
import json
import pathlib
import subprocess

import drawings

ASSETS = pathlib.Path(__file__).resolve().parents[2] / "assets" / "interface"
WIDTH, MOST_HEIGHT = 2048, 560  # a larger sheet would hold up the frame in which the graphics chip gets it
GAP = 4  # else neighbours would shine in where a picture is drawn smaller

# Pixels of an icon by its family. Cards show moves and passives large.
ICON_SIZES = {"interface": 128, "people": 128, "moves": 180, "passives": 180}
SHEETS = {"interface": "interface_sheet", "people": "interface_sheet", "moves": "skill_sheet", "passives": "skill_sheet"}
USUAL_ICON = 128  # units of a canvas that an icon takes when nobody says another size


def place(pictures):
    """[(key, width, height)] -> [({key: (x, y)}, height)], one for each sheet: rows of like heights, the highest first."""
    sheets, places, x, y, row = [], {}, 0, 0, 0
    for key, width, height in sorted(pictures, key=lambda p: (-p[2], -p[1])):
        if x + width > WIDTH:
            x, y, row = 0, y + row + GAP, 0
            if y + height > MOST_HEIGHT:
                sheets.append((places, y - GAP))
                places, y = {}, 0
        places[key] = (x, y)
        x, row = x + width + GAP, max(row, height)
    return sheets + [(places, y + row)]


def main():
    panels = drawings.panels()
    parts = {"interface_sheet": [], "skill_sheet": []}  # (name, width, height, field of the drawing, drawing)
    fields = {}  # of each picture, besides its place
    numbers = {}
    for name, (width, height, (left, top, right, bottom), _, inside) in panels.items():
        parts["interface_sheet"].append((name, width, height, f"0 0 {width} {height}", inside))
        fields[name] = {"border": [left, bottom, right, top]} if left or top or right or bottom else {}
    for number, family, key, _, text in drawings.icons():
        name = key + "_icon" if key in panels else key
        size = ICON_SIZES[family]
        parts[SHEETS[family]].append((name, size, size, "-7 -7 114 114", drawings.draw(text)))
        fields[name] = {"pixelsPerUnit": 100 * size / USUAL_ICON} if size != USUAL_ICON else {}
        if family in ("moves", "passives"):  # which a few moves borrow
            numbers[f"skill/{number}"] = name

    entries = []
    for family, pictures in parts.items():
        for page, (places, height) in enumerate(place([picture[:3] for picture in pictures]), start=1):
            sheet = f"{family}_{page}"
            here = [picture for picture in pictures if picture[0] in places]
            drawn = "".join(f'<svg x="{places[name][0]}" y="{places[name][1]}" width="{w}" height="{h}" viewBox="{field}">{inside}</svg>'
                            for name, w, h, field, inside in here)
            svg = f'<svg xmlns="http://www.w3.org/2000/svg" width="{WIDTH}" height="{height}">{drawn}</svg>'
            file = ASSETS / f"{sheet}.png"
            subprocess.run(["rsvg-convert", "--unlimited", "-o", file], input=svg.encode(), check=True)
            subprocess.run(["zopflipng", "-y", file, file], check=True)  # a third smaller
            print(sheet, len(here), "pictures,", WIDTH, "x", height)
            for name, w, h, *_ in here:
                entries.append((name, {"sheet": sheet, "region": [*places[name], w, h], **fields[name]}))
    # Data that was made before names were asks for a move's icon by its number.
    entries += [(alias, {"base": name}) for alias, name in numbers.items()]
    lines = ",\n".join(f"        {json.dumps(name)}: {json.dumps(entry)}" for name, entry in entries)
    (ASSETS / "pictures.json").write_text(
        "// Written by tools/icons/make.py: change the drawings there.\n"
        '{\n    "family": "Picture",\n    "entries": {\n' + lines + "\n    }\n}\n")


if __name__ == "__main__":
    main()
