#!/usr/bin/env python3
"""Writes the drawings of the streets on which players meet: houses, trees and stalls, and where they stand.

Each thing is a list of shapes (see engine/Drawing.h) around the place where it stands, so y is 0 on the ground and
negative above it. Run this script after changing it, and commit its output.
"""

import math
import pathlib
import random

from shapes import box, n, path, text

FILE = pathlib.Path(__file__).parent.parent / "app/res/drawings/city.json"

# The houses stand at the far edge of the street.
KERB = 330
# How high the sky goes above the horizon: enough for the highest windows, of 960 by 720.
SKY = 430
OVERLAP = 4

STONE, MORTAR = "#b9b0a4", "#948b80"
PLASTER, TIMBER = "#f0e2c4", "#a23f31"
# Roofs of common houses and of the governor.
TILES, GLAZED = "#5b5a6b", "#3f7f74"


def roof(half, eave, height, tiles=TILES, rim="gold", top=0.62):
    """A tiled roof whose corners swing up. Its eaves reach `half` to each side, so high above the ground."""
    low, high, ridge = -eave, -eave - height, half * top
    shapes = [tiles + " " + path("M", -half, low - 18, "Q", -half * 0.8, low - 12, -ridge, high, "H", ridge, "Q",
                                 half * 0.8, low - 12, half, low - 18, "Q", half * 0.94, low + 2, half * 0.8, low + 3,
                                 "H", -half * 0.8, "Q", -half * 0.94, low + 2, -half, low - 18, "Z")]
    rows = round(half / 9)
    lines = ""
    for row in range(-rows + 1, rows):
        share = row / rows
        bend = share * (ridge * 0.45 + half * 0.46)
        lines += path("M", share * ridge, high + 3, "Q", bend, (low + high) / 2 + height * 0.14, share * half * 0.88,
                      low - 2)
    shapes.append(f"line 1.6 {tiles}- {lines}")
    shapes.append(f"line 3 {rim} " + path("M", -half + 3, low - 16, "Q", -half * 0.93, low, -half * 0.8, low + 1, "H",
                                          half * 0.8, "Q", half * 0.93, low, half - 3, low - 16))
    shapes.append("rod 6 " + tiles + "+ " + path("M", -ridge - 4, high - 6, "Q", -ridge * 0.8, high, -ridge * 0.6, high,
                                                 "H", ridge * 0.6, "Q", ridge * 0.8, high, ridge + 4, high - 6))
    return shapes


def lattice(x, y, width, height, columns=3, rows=4):
    """A window or door with paper behind wooden bars."""
    bars = "".join(path("M", x + width * i / columns, y, "V", y + height) for i in range(1, columns))
    bars += "".join(path("M", x, y + height * i / rows, "H", x + width) for i in range(1, rows))
    return [box("#ffe9b0", x, y, width, height, 2), f"line 2 brown {bars}"]


def lantern(x, y, size=1.0):
    return [f"line 1.6 ink M{n(x)} {n(y - 14 * size)}V{n(y + 17 * size)}",
            f"red oval {n(x)} {n(y)} {n(9 * size)} {n(8 * size)}",
            f"line 1.4 red- M{n(x - 3.5 * size)} {n(y - 7 * size)}V{n(y + 7 * size)}"
            f"M{n(x + 3.5 * size)} {n(y - 7 * size)}V{n(y + 7 * size)}",
            box("flat gold", x - 5 * size, y - 9.5 * size, 10 * size, 3 * size, 1),
            box("flat gold", x - 5 * size, y + 6.5 * size, 10 * size, 3 * size, 1)]


def storey(half, height, base, windows, door=0):
    """Walls between wooden posts, in the shade of the eaves, with so many windows on each side of the middle."""
    top = -base - height
    shapes = [box(PLASTER, -half, top, 2 * half, height)]
    pitch = (half - door) / windows
    for place in range(windows):
        middle = door + pitch * (place + 0.5)
        for x in (-middle, middle):
            shapes += lattice(x - pitch * 0.32, top + height * 0.3, pitch * 0.64, height * 0.36)
    posts = [-half, half - 7]
    if door:
        shapes.append(box(TIMBER + "-", -door, top + height * 0.24, 2 * door, height * 0.76, 2))
        for x in (-door + 5, 3):
            shapes += lattice(x, top + height * 0.3, door - 8, height * 0.4, 2, 4)
        posts += [-door - 7, door]
    return shapes + [box("flat shade", -half, top, 2 * half, 14), *(box(TIMBER, x, top, 7, height) for x in posts)]


def steps(half, count=1):
    return [box(STONE, -half + 8 * i, -7 * (i + 1), 2 * (half - 8 * i), 7, 1) for i in range(count)]


def board(y, width):
    """A signboard, on which the city writes a word."""
    return [box("#4a2f2c", -width / 2, y - 15, width, 30, 3),
            box("line 2 gold", 3 - width / 2, y - 12, width - 6, 24, 2)]


def house(tiles):
    return steps(132) + storey(118, 126, 7, windows=1, door=30) + roof(166, 130, 84, tiles)


def shop(tiles):
    return house(tiles) + lantern(-82, -110, 1.1) + lantern(82, -110, 1.1) + board(-118, 74)


def inn():
    """Two storeys, with a railing around the upper one."""
    tiles = "#7a4a3e"
    rails = "".join(path("M", x, -172, "V", -156) for x in range(-90, 91, 18))
    return [*steps(128), *storey(112, 108, 7, windows=1, door=30), *storey(84, 78, 150, windows=2),
            *roof(152, 112, 44, tiles, top=0.7), f"rod 3 {TIMBER} M-96 -173H96", f"line 3 {TIMBER} {rails}",
            *roof(122, 224, 62, tiles), *lantern(-92, -94), *lantern(92, -94), *board(-93, 74)]


def palace():
    return [*steps(232, 3), *storey(196, 128, 21, windows=2, door=30), *roof(246, 146, 54, GLAZED, top=0.74),
            *storey(120, 34, 196, windows=3), *roof(176, 226, 66, GLAZED), *board(-212, 104),
            *lantern(-120, -124, 1.2), *lantern(120, -124, 1.2)]


def wall(width, height=150):
    """Large stones with battlements."""
    half, course = width // 2, 25
    joints = "".join(path("M", -half, -y, "H", half) for y in range(course, height, course))
    for row in range(height // course):
        shift = 45 - 25 * (row % 2)
        joints += "".join(path("M", x, -course * row, "v", -course) for x in range(shift - half, half, 50))
    return [box(STONE, -half, -height, width, height), f"line 1.4 {MORTAR} {joints}",
            *(box(STONE, x + 4, -height - 20, 26, 20, 1) for x in range(-half, half - 20, 40)),
            box("flat shade", -half, -height, width, 8)]


def gate():
    return [*wall(360), "#4a3a36 M-50 0V-66Q-50 -112 0 -112Q50 -112 50 -66V0Z",
            "flat #8d7f68 M-38 0V-64Q-38 -100 0 -100Q38 -100 38 -64V0Z", "flat #d9c59c M-38 0V-24Q0 -40 38 -24V0Z",
            *storey(120, 58, 170, windows=3), *roof(166, 222, 62),
            *lantern(-84, -112, 1.3), *lantern(84, -112, 1.3)]


def stall(cloth, goods):
    """A table with an awning in two colours."""
    shapes = ["rod 4 wood M-52 0V-104M52 0V-104", box("wood", -58, -46, 116, 12, 2), box("brown", -52, -34, 104, 34, 1),
              *goods]
    for i in range(6):
        left = -66 + 22 * i
        shapes.append((cloth if i % 2 else "white") + " " + path(
            "M", left * 0.8, -132, "H", (left + 22) * 0.8, "L", left + 22, -102, "Q", left + 11, -90, left, -102, "Z"))
    return shapes


def heap(colour, x):
    return [f"{colour} circle {left} {y} 6" for left, y in ((x - 6, -52), (x + 6, -52), (x, -61))]


FRUIT = heap("orange", -34) + heap("green", -2) + heap("red", 32)
POTS = ["teal M-42 -46Q-52 -62 -40 -70H-28Q-16 -62 -26 -46Z", "bronze M-8 -46Q-16 -58 -6 -68H8Q18 -58 10 -46Z",
        "blue M28 -46Q20 -60 30 -66V-74H38V-66Q48 -60 40 -46Z"]
CLOTH = [box("pink", -46, -58, 28, 12, 4), box("sky", -44, -69, 26, 11, 4), box("jade", -10, -58, 28, 12, 4),
         box("yellow", 22, -58, 26, 12, 4), box("violet", 22, -69, 26, 11, 4)]


def crown(dice, colour, centres, size, blossoms=None):
    """Leaves as round clouds, lighter above, with some blossoms."""
    shapes = [f"{colour} circle {x} {y} {n(size * r)}" for x, y, r in centres]
    shapes += [f"flat {colour} circle {x} {y} {n(size * r - 2)}" for x, y, r in centres]
    shapes += [f"flat {colour}+ circle {n(x - size * r * 0.2)} {n(y - size * r * 0.3)} {n(size * r * 0.55)}"
               for x, y, r in centres]
    for _ in range(len(centres) * 6 if blossoms else 0):
        x, y, r = dice.choice(centres)
        turn, far = dice.uniform(0, math.tau), size * r * math.sqrt(dice.uniform(0, 0.8))
        shapes.append(f"flat {blossoms} circle {n(x + far * math.cos(turn))} {n(y + far * math.sin(turn))} "
                      f"{n(dice.uniform(2, 4))}")
    return shapes


TRUNK = ["wood M-10 0Q-4 -40 -12 -84L-30 -112L-24 -116L-6 -96L-2 -130H5L6 -92L26 -114L31 -109L12 -78Q6 -40 14 0Z"]


def peach(dice):
    return TRUNK + crown(dice, "pink", [(-38, -128, 1), (36, -124, 1), (0, -160, 1.15), (-4, -122, 0.9)], 34, "white")


def tree(dice):
    clouds = [(-40, -124, 1), (40, -126, 1), (-20, -166, 1), (22, -168, 0.95), (0, -130, 1)]
    return TRUNK + crown(dice, "green", clouds, 36)


def willow(dice):
    shapes = ["wood M-9 0Q-2 -60 -12 -120H10Q4 -60 12 0Z"]
    for i in range(-7, 8):
        far = i * 11
        drop = -46 - abs(i) * 2 + dice.uniform(-14, 14)
        shapes.append("line 6 #7fae5a " + path("M", far * 0.3, -150, "Q", far, -178 + abs(i) * 3, far * 1.05, drop))
    return shapes + ["#7fae5a oval 0 -152 44 26", "flat #97c26c oval -6 -158 30 15"]


def bamboo(dice):
    shapes = []
    for x, high in ((-30, 150), (-14, 190), (4, 170), (20, 205), (34, 160)):
        shapes.append(f"rod 6 #8db25b M{x} 0V-{high}")
        joints = "".join(path("M", x - 3, -y, "h", 6) for y in range(28, high, 28))
        shapes.append(f"line 2 #5f8644 {joints}")
        for y in range(high // 2, high + 1, 24):
            side = dice.choice((-1, 1))
            shapes.append("#6f9e4c " + path("M", x, -y, "q", side * 12, -14, side * 30, -6, "q", -side * 12, 10,
                                            -side * 30, 6, "Z"))
    return shapes


def arch():
    """A gate of honour."""
    shapes = [box("teal", -114, -176, 228, 24, 1), box(TIMBER, -122, -152, 244, 13, 1)]
    for x in (-118, 118):
        shapes += [box(STONE, x - 15, -22, 30, 22, 3), box(TIMBER, x - 8, -178, 16, 158, 1)]
    return shapes + board(-164, 92) + roof(156, 176, 36, GLAZED, top=0.8)


def smithy():
    shapes = steps(112, 1) + [box("#6a5648", -98, -112, 196, 105), box("#453833", -84, -96, 168, 89)]
    shapes += ["grey M20 -7V-54Q20 -74 46 -74Q72 -74 72 -54V-7Z", "orange M32 -16V-46Q32 -58 46 -58Q60 -58 60 -46V-16Z",
               "flat yellow M38 -16Q34 -30 44 -44Q46 -36 50 -38Q58 -28 54 -16Z",
               "steel M-58 -34H-18L-26 -24H-32V-12H-24V-7H-54V-12H-46V-24H-52Z"]
    shapes += [f"rod 3 wood M{x} -72V-52" for x in (-66, -48, -30)]
    shapes += [f"silver M{x - 4} -72L{x} -92L{x + 4} -72Z" for x in (-66, -48, -30)]
    shapes += [box("wood", -98, -112, 9, 105), box("wood", 89, -112, 9, 105)]
    return shapes + roof(138, 112, 58, "#8a6a4c", "#c9a063", top=0.7)


def flag(colour):
    return ["rod 4 wood M0 0V-176", f"{colour} M2 -172Q24 -166 44 -174V-88Q24 -80 2 -88Z", "gold circle 0 -180 5"]


def lamp_post():
    return [box(STONE, -11, -10, 22, 10, 2), "rod 4 wood M0 -10V-92H18", *lantern(18, -72, 1.1)]


def lion():
    curls = [f"#b9ae9e circle {n(3 + 17 * math.cos(turn))} {n(-58 + 17 * math.sin(turn))} 7"
             for turn in (math.tau * i / 9 for i in range(9))]
    return [box(STONE, -24, -14, 48, 14, 2), "#cfc6b8 M-18 -14Q-24 -40 -10 -50H16Q24 -34 18 -14Z",
            f"line 1.6 {MORTAR} M-6 -14V-34M8 -14V-34", *curls, "#cfc6b8 circle 3 -57 15",
            "line 2.4 ink M-6 -64L0 -61M6 -61L12 -64", "flat ink circle -2 -58 2", "flat ink circle 8 -58 2",
            "flat ink oval 3 -53 3 2", "line 2 ink M-4 -48Q3 -44 10 -48"]


def barrels():
    shapes = []
    for x, y in ((-14, 0), (14, 0), (0, -25)):
        shapes += [f"wood M{x - 11} {y}Q{x - 15} {y - 13} {x - 11} {y - 26}H{x + 11}Q{x + 15} {y - 13} {x + 11} {y}Z",
                   f"line 2 steel M{x - 13} {y - 7}H{x + 13}M{x - 13} {y - 19}H{x + 13}"]
    return shapes


def well():
    return [f"{STONE} M-30 0V-26H30V0Z",
            f"line 1.4 {MORTAR} M-30 -13H30M-10 -26V-13M12 -26V-13M0 -13V0M-20 -13V0M20 -13V0",
            "rod 4 wood M-24 -26V-74M24 -26V-74M-28 -60H28", "wood M-38 -70L0 -94L38 -70Z", "rod 1.6 paper M0 -60V-34",
            box("brown", -7, -40, 14, 12, 2)]


def street(dice):
    """Paving stones, larger towards the viewer. The picture is repeated to the side, where it overlaps the one before it.

    Otherwise, seams would show at sizes at which it doesn't fill whole pixels.
    """
    width = 400
    whole = width + OVERLAP
    shapes = [box("flat #cdb38a", 0, -KERB, whole, KERB)]
    height, y = 24, -KERB + 16
    while y < 0:
        count = max(round(width / (height * 2.1)), 2)
        edges = [width * (i + dice.uniform(-0.2, 0.2)) / count + height for i in range(count)]
        for left, right in zip(edges, edges[1:] + [edges[0] + width]):
            colour = "flat " + dice.choice(("#d5bc94", "#c8ae84", "#d0b68d", "#c5aa80"))
            for x in (left - width, left, left + width):
                if x < whole and x + right - left > 0:
                    shapes.append(box(colour, x, y + 2, right - left - 4, height - 4, 5))
        y += height
        height *= 1.16
    return shapes + [box(f"flat {STONE}", 0, -KERB, whole, 13), box(f"flat {MORTAR}", 0, -KERB + 13, whole, 3)]


def hills(dice, width, height, rough):
    points = [(x, height + dice.uniform(-rough, rough)) for x in range(-100, width + 200, 100)]
    line = path("M", points[0][0], 0, "V", -points[0][1])
    for (x, y), (far, high) in zip(points, points[1:]):
        line += path("C", x + 50, -y, far - 50, -high, far, -high)
    return line + "V0Z"


def blend(a, b, share):
    """The colour between two others."""
    return "#" + "".join(f"{round(int(a[i:i + 2], 16) * (1 - share) + int(b[i:i + 2], 16) * share):02x}"
                         for i in (1, 3, 5))


def shading(above, below, top, height, width, bands):
    """A colour that changes slowly. Each band reaches below the next one, or small copies would show gaps between them."""
    step = height / bands
    return [box("flat " + blend(above, below, band / (bands - 1)), 0, top + band * step, width,
                min(2 * step, height - band * step)) for band in range(bands)]


def backdrop(dice, above="#9fc9d8", below="#fbe6bf", ridges=("#bcd0cb", "#a3bfb2", "#88ab94"), sun="#fff3d0"):
    """Sky, sun and hills, from the horizon upwards."""
    width, height = 2000, 340
    # Windows of tablets show more of the upper sky.
    shapes = [box("flat " + above, 0, -SKY, width, SKY - height + 10), *shading(above, below, -height, height, width, 32)]
    shapes += [f"flat {sun} circle 1240 -190 46", "flat #ffffff40 circle 1240 -190 62"]
    for x, y, size in ((220, 262, 1), (640, 228, 0.7), (900, 280, 0.9), (1480, 270, 1.1), (1800, 236, 0.8)):
        shapes += [f"flat #ffffffa0 oval {n(x + dx * size)} {n(-y + dy * size)} {n(rx * size)} {n(ry * size)}"
                   for dx, dy, rx, ry in ((0, 0, 70, 11), (-22, -9, 32, 12), (18, -12, 38, 15))]
    for colour, high, rough in zip(ridges, (170, 118, 74), (44, 30, 18)):
        shapes.append(f"flat {colour} " + hills(dice, width, high, rough))
    return shapes


# How high above the foot of a thing its board is, how far to the side, and the size of the word on it.
BOARDS = {"palace": (0, 213, 21), "gate": (0, 135, 21), "arch": (0, 165, 20), "inn": (0, 94, 20), "shop": (0, 119, 20),
          "school": (0, 119, 20), "red flag": (23, 130, 30), "blue flag": (23, 130, 30)}

# What stands where, with the word on its board: the houses from left to right, then what stands in the street. A street
# is as long as so many paving pictures. Players arrive at the entrance, and many people go to the gate. In the city,
# persons with missions have their stands, by their ids.
STREETS = {
    "city": {
        "length": 8, "entrance": [1480, 172], "gate": [2954, 290],
        "stands": [[1340, 214], [2110, 204], [560, 214], [840, 208], [1180, 204], [2740, 212], [1700, 206], [340, 212],
                   [1900, 208], [2440, 210]],
        "places": [
            ("bamboo", 30, 322), ("palace", 300, KERB, "太守府"), ("tree", 560, 326), ("school", 740, KERB, "书院"),
            ("house", 1040, KERB), ("peach", 1210, 324), ("arch", 1400, 326, "桃园"), ("peach", 1560, 322),
            ("peach", 1640, 328), ("inn", 1800, KERB, "酒楼"), ("willow", 1970, 322), ("smithy", 2120, KERB),
            ("shop", 2400, KERB, "药铺"), ("tree", 2560, 324), ("green house", 2680, KERB), ("gate", 2954, KERB, "南门"),
            ("wall", 3334, KERB),
            ("lion", 130, 296), ("lion", 470, 296), ("red flag", 60, 290, "汉"), ("lamp", 900, 306), ("well", 1120, 292),
            ("blue flag", 1634, 312, "酒"), ("barrels", 1940, 308), ("fruit stall", 2010, 262), ("cloth stall", 2230, 284),
            ("pot stall", 2540, 270), ("lamp", 2270, 312), ("red flag", 2790, 304, "汉"), ("red flag", 3130, 304, "汉"),
        ]},
    # Where the guilds gather before the walls of the capital.
    "muster": {
        "length": 6, "entrance": [1200, 172], "gate": [1200, 290], "stands": [],
        "places": [
            ("wall", 20, KERB), ("wall", 420, KERB), ("wall", 820, KERB),
            ("nameless gate", 1200, KERB),
            ("wall", 1580, KERB), ("wall", 1980, KERB), ("wall", 2380, KERB),
            ("tent", 150, 318), ("red tent", 420, 312), ("tent", 690, 318), ("tent", 1720, 318), ("red tent", 1990, 312),
            ("tent", 2260, 318), ("red flag", 20, 300, "汉"), ("blue flag", 290, 306, "魏"), ("fire", 560, 290),
            ("red flag", 830, 306, "蜀"), ("drum", 960, 304), ("lion", 1050, 300), ("lion", 1350, 300),
            ("drum", 1440, 304), ("blue flag", 1560, 306, "吴"), ("fire", 1860, 290), ("red flag", 2130, 306, "汉"),
            ("barrels", 2370, 304),
        ]},
}


def plan(thing, x, y, word=""):
    if not word:
        return {"thing": thing, "at": [x, y]}
    across, up, size = BOARDS[thing]
    return {"thing": thing, "at": [x, y], "sign": {"word": word, "at": [across, up], "size": size}}


def things(dice):
    """The area around the foot of each thing, and its shapes."""
    # With half the width and the height.
    standing = {
        "palace": (250, 304, palace()), "gate": (182, 296, gate() + board(-134, 92)),
        "nameless gate": (182, 296, gate()), "wall": (202, 172, wall(400)),
        "inn": (155, 300, inn()), "house": (169, 226, house(TILES)), "green house": (169, 226, house("#4d7a6a")),
        "shop": (169, 226, shop("#7a4a3e")), "school": (169, 226, shop("#7d5a46")), "smithy": (141, 182, smithy()),
        "arch": (159, 224, arch()), "peach": (76, 202, peach(dice)), "tree": (80, 206, tree(dice)),
        "willow": (90, 182, willow(dice)), "bamboo": (70, 214, bamboo(dice)),
        "fruit stall": (70, 136, stall("green", FRUIT)), "pot stall": (70, 136, stall("blue", POTS)),
        "cloth stall": (70, 136, stall("red", CLOTH)), "red flag": (48, 188, flag("red")),
        "blue flag": (48, 188, flag("navy")), "lamp": (32, 98, lamp_post()), "lion": (30, 86, lion()),
        "barrels": (32, 54, barrels()), "well": (42, 97, well()),
    }
    below = 5
    areas = {name: {"area": [-half, -below, 2 * half, height + below], "shapes": shapes}
             for name, (half, height, shapes) in standing.items()}
    return areas | {"street": {"area": [0, 0, 400 + OVERLAP, KERB], "shapes": street(dice)},
                    "hills": {"area": [0, 0, 2000, SKY], "shapes": backdrop(dice)}}


def main():
    """Writes one thing on each line, so that diffs are readable."""
    def written(street):
        places = ",\n\t\t\t".join(text(plan(*row)) for row in street["places"])
        rest = ", ".join(f"{text(key)}: {text(value)}" for key, value in street.items() if key != "places")
        return f'{{{rest}, "places": [\n\t\t\t{places}]}}'

    streets = ",\n\t\t".join(f"{text(name)}: {written(street)}" for name, street in STREETS.items())
    drawings = ",\n\t\t".join(f"{text(name)}: {text(thing)}" for name, thing in things(random.Random(3)).items())
    FILE.write_text(f'''{{
	"streets": {{
		{streets}}},
	"things": {{
		{drawings}}}
}}
''', "utf-8")


if __name__ == "__main__":
    main()
