#!/usr/bin/env python3
"""Writes the places where fights happen to app/res/drawings/stages.json.

Each place is put together from a ground, a sky with hills and what stands at the horizon, from back to front. The
things are lists of shapes (see engine/Drawing.h), as in city.py; those of the city can be used, too. Run this script
after changing it, and commit its output.
"""

import pathlib
import random

from city import SKY, STONE, TIMBER, backdrop, blend, lantern, roof, shading, storey
from shapes import box, n, path, text

FILE = pathlib.Path(__file__).parent.parent / "app/res/drawings/stages.json"

# Wide enough for the widest windows. The fighters stand below the horizon.
WIDTH, HORIZON = 1500, 330


def ground(dice, far, near, marks, tufts=None):
    """Earth that gets darker towards the viewer, with flat marks and tufts of grass."""
    shapes = shading(far, near, -HORIZON, HORIZON, WIDTH, 33)
    for _ in range(90):
        depth = dice.random()
        size = 0.4 + depth
        x, y = dice.uniform(0, WIDTH), -HORIZON * (1 - depth) * 0.97
        shapes.append(f"flat {marks} oval {n(x)} {n(y)} {n(dice.uniform(20, 60) * size)} {n(dice.uniform(2, 5) * size)}")
    for _ in range(70 if tufts else 0):
        depth = dice.random() ** 0.7
        size = 0.5 + depth
        x, y = dice.uniform(0, WIDTH), -HORIZON * (1 - depth) * 0.95
        shapes.append(f"line {n(2.2 * size)} {tufts} " + "".join(
            path("M", x + dx * size, y, "q", dx * size, -6 * size, dx * 1.6 * size, -high * size)
            for dx, high in ((-4, 9), (0, 13), (4, 10))))
    return shapes


def water(dice):
    shapes = [box("flat " + blend("#f3c98f", "#4d7f8c", min(1, i / 8)), 0, -70 + 5 * i, WIDTH, min(10, 71 - 5 * i))
              for i in range(14)]
    for _ in range(60):
        depth = dice.random()
        shapes.append("flat #ffffff50 " + path("oval", dice.uniform(0, WIDTH), -66 * (1 - depth), 16 + 40 * depth,
                                               1 + depth))
    return shapes


def tent(colour):
    return [f"{colour} M-84 0L-52 -74Q0 -100 52 -74L84 0Z", f"{colour}+ M-52 -74Q0 -100 52 -74L0 -118Z",
            f"line 2 {colour}- M-52 -74L-40 0M52 -74L40 0", "#4a3a36 M-20 0Q-14 -46 0 -60Q14 -46 20 0Z",
            "rod 3 wood M0 -116V-140", "red M2 -140L30 -132L2 -122Z", "line 2 wood M-84 0L-104 6M84 0L104 6"]


def palisade():
    """A fence of pointed logs, 300 wide."""
    logs = [f"wood M{x} 0V-62L{x + 9} -74L{x + 18} -62V0Z" for x in range(-150, 150, 20)]
    return [*logs, box("brown", -152, -46, 304, 9, 2), box("brown", -152, -20, 304, 9, 2)]


def watchtower():
    return ["rod 7 wood M-34 0L-24 -130M34 0L24 -130M-31 -40L28 -84M31 -40L-28 -84", box("wood", -40, -138, 80, 10, 2),
            box("brown", -36, -164, 72, 26, 2), "rod 5 wood M-32 -164V-196M32 -164V-196", *roof(58, 194, 40, "#8a6a4c",
                                                                                              "#c9a063")]


def fire():
    return ["rod 6 wood M-20 -3L20 -11M20 -3L-20 -11", "flat #ffb34050 circle 0 -26 44",
            "orange M-17 -10Q-22 -32 -6 -46Q-4 -34 4 -58Q22 -36 17 -10Z", "flat yellow M-8 -10Q-10 -26 0 -36Q10 -24 8 -10Z"]


def ship(sail):
    ribs = "".join(f"M-46 -{y}H46" for y in (62, 84, 106))
    return ["rod 5 wood M0 -20V-150", f"{sail} M-50 -44Q-40 -90 -46 -134H46Q40 -90 50 -44Z", f"line 2 {sail}- {ribs}",
            "red M2 -150L28 -143L2 -136Z", "#6b4636 M-96 -30Q-84 2 -60 4H64Q90 0 104 -34Q70 -20 -96 -30Z",
            "line 2 #452c25 M-84 -16Q0 -6 90 -18"]


def reeds(dice):
    stalks = "".join(path("M", x, 0, "Q", x, -30, x + dice.uniform(-14, 14), -high)
                     for x, high in ((dice.uniform(-40, 40), dice.uniform(36, 84)) for _ in range(16)))
    return [f"line 4 #7c8f4f {stalks}", "flat brown oval -22 -66 4 11", "flat brown oval 14 -76 4 11"]


def hall():
    """A hall of the emperor: red columns under a wide roof."""
    shapes = [box(STONE, -380 + 14 * i, -16 * (i + 1), 760 - 28 * i, 16, 1) for i in range(4)]
    shapes += [*storey(330, 150, 64, windows=4, door=48)]
    for x in range(-330, 331, 110):
        shapes += [box(TIMBER, x - 11, -214, 22, 150, 2), box("gold", x - 14, -76, 28, 12, 2)]
    shapes += [*roof(420, 232, 74, "#c08a3a", "gold", top=0.8)]
    for x in (-275, -165, 165, 275):
        shapes += lantern(x, -176, 1.5)
    return shapes


def torch():
    return [box(STONE, -12, -8, 24, 8, 2), "rod 5 bronze M0 -8V-92", "bronze M-15 -104H15L9 -88H-9Z",
            "flat #ffb34050 circle 0 -122 30", "orange M-12 -104Q-15 -120 -3 -132Q-1 -124 3 -140Q16 -122 12 -104Z",
            "flat yellow M-5 -104Q-6 -114 0 -121Q7 -112 5 -104Z"]


def drum():
    return ["rod 6 wood M-26 0L-12 -40M26 0L12 -40", "red oval 0 -58 44 34", "paper oval 0 -58 32 26",
            "line 3 gold M-6 -58H6M0 -64V-52", *(f"gold circle {x} {y} 3" for x, y in ((-38, -58), (38, -58)))]


def things(dice):
    """The area of each thing as half its width and its height, and its shapes."""
    standing = {
        "tent": (110, 146, tent("paper")), "red tent": (110, 146, tent("ruddy")), "palisade": (156, 78, palisade()),
        "watchtower": (64, 244, watchtower()), "fire": (46, 72, fire()), "ship": (110, 156, ship("paper")),
        "red ship": (110, 156, ship("ruddy")), "reeds": (60, 92, reeds(dice)), "hall": (430, 320, hall()),
        "torch": (32, 154, torch()), "drum": (48, 96, drum()),
    }
    below = 8
    areas = {name: {"area": [-half, -below, 2 * half, height + below], "shapes": shapes}
             for name, (half, height, shapes) in standing.items()}
    areas["arrow"] = {"area": [-20, -6, 40, 12], "shapes": [
        "rod 2 wood M-14 0H12", "silver M11 -4L19 0L11 4Z", "white M-18 -4H-10L-7 0L-10 4H-18L-14 0Z"]}
    areas["orb"] = {"area": [-16, -16, 32, 32], "shapes": [
        "flat #ffb34060 circle 0 0 15", "flat orange circle 0 0 10", "flat #fff0c0 circle 0 0 5"]}
    grounds = {
        "meadow": ground(dice, "#a9b872", "#7f9a55", "#c9c08a60", "#5f7f45"),
        "earth": ground(dice, "#c9a877", "#a98258", "#8a674560", "#8d8a4f"),
        "sand": ground(dice, "#dcc697", "#c3a671", "#a88a5a50", "#8f9a5c"),
        "water": water(dice),
    }
    skies = {
        "evening": backdrop(dice, "#e08e5c", "#fbe0a6", ("#c98f6e", "#a8705c", "#84574f"), "#fff0c0"),
        "dawn": backdrop(dice, "#8fb3c9", "#f9d3a4", ("#c2b7b6", "#97a3a6", "#6f8a8c"), "#ffe7c4"),
        "dusk": backdrop(dice, "#5b5d8f", "#f0b890", ("#a58aa0", "#7d6f90", "#5f5a7d"), "#ffd9a8"),
    }
    return areas | {name: {"area": [0, 0, WIDTH, HORIZON], "shapes": shapes} for name, shapes in grounds.items()} | {
        name: {"area": [0, 0, 2000, SKY], "shapes": shapes} for name, shapes in skies.items()}


def row(thing, y, *places, size=1):
    return [[thing, x, y, size] for x in places]


def pavement():
    return row("street", 0, 0, 400, 800, 1200)


FAR = HORIZON - 4

PLACES = {
    "land": [*row("hills", HORIZON, -300), *row("meadow", 0, 0), *row("tree", FAR, 60, 330, 1190, size=0.7),
             *row("bamboo", FAR, 210, 1320, size=0.7), *row("willow", FAR, 560, 1050, size=0.75),
             *row("house", FAR, 760, size=0.55), *row("peach", FAR, 900, 450, 1440, size=0.7)],
    "town": [*row("hills", HORIZON, -200), *pavement(), *row("wall", HORIZON, 60, 320, 1180, 1440, size=0.65),
             *row("wall", HORIZON, 540, 960, size=0.65), *row("nameless gate", HORIZON, 750, size=0.65),
             *row("tree", 324, 170, 430, 1090, 1360, size=0.7), *row("red flag", 316, 560, 940, size=0.8),
             *row("lion", 314, 640, 860, size=0.8)],
    "palace": [*row("dusk", HORIZON, -300), *pavement(), *row("wall", HORIZON, 80, 340, 1160, 1420, size=0.65),
               *row("hall", HORIZON, 750, size=0.62), *row("torch", 310, 300, 470, 1030, 1200, size=0.8),
               *row("lion", 310, 550, 950, size=0.9)],
    "camp": [*row("evening", HORIZON, -250), *row("earth", 0, 0), *row("palisade", FAR, *range(0, 1501, 300)),
             *row("watchtower", FAR, 330, 1180, size=0.75), *row("tent", 314, 180, 980, 1330),
             *row("red tent", 312, 640), *row("red flag", 310, 500, 900, size=0.8), *row("fire", 306, 420, 1090),
             *row("drum", 306, 800)],
    "river": [*row("dawn", HORIZON, -400), *row("sand", 0, 0), *row("water", HORIZON - 40, 0),
              *row("ship", HORIZON - 4, 260, 1180, size=0.7), *row("red ship", HORIZON - 14, 700, size=0.95),
              *row("ship", HORIZON - 20, 980, size=0.85), *row("reeds", 284, 90, 520, 860, 1400),
              *row("red flag", 286, 430, 1090)],
}


def main():
    """Writes one thing on each line, so that diffs are readable."""
    def lines(rows):
        return ",\n\t\t".join(f"{text(name)}: {text(row)}" for name, row in rows.items())

    FILE.write_text(f'{{\n\t"places": {{\n\t\t{lines(PLACES)}}},\n\t"things": {{\n\t\t'
                    f'{lines(things(random.Random(7)))}}}\n}}\n', "utf-8")


if __name__ == "__main__":
    main()
