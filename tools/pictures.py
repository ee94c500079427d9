#!/usr/bin/env python3
"""Paints the pictures that the client has of its own: ink mountains for the way in, the game's seal, and the frames and
marks that many screens share.

Run it after a change here, and commit what it writes. It needs ImageMagick and the font of the client.
"""

import math
import pathlib
import random
import subprocess

ROOT = pathlib.Path(__file__).parent.parent / "app/res"
FONT = "/usr/share/fonts/truetype/wqy/wqy-microhei.ttc"
# Wider than the design, so that a long phone has no black edges.
WIDTH, HEIGHT = 1400, 640

PAPER = (226, 214, 190)
DUSK = (196, 170, 140)
INK = (38, 42, 48)
LACQUER = (142, 38, 30)
# As in engine/Palette.h.
WOOD = (92, 52, 44)
BRONZE = (168, 132, 82)
GOLD = (236, 204, 130)
# White, green, blue, purple and orange things.
QUALITIES = [(186, 184, 178), (98, 170, 84), (74, 142, 200), (158, 98, 196), (222, 146, 58)]


def ridge(dice, height, rough):
    """The upper edge of a chain of mountains: a few waves, each half as high and twice as short.

    For each column, with and without the short ones.
    """
    line = [height] * WIDTH
    for octave in range(8):
        length, high = 520 / 2 ** octave, rough / 1.9 ** octave
        points = [dice.uniform(-high, high) for _ in range(int(WIDTH / length) + 3)]
        for x in range(WIDTH):
            place, part = divmod(x / length, 1)
            smooth = part * part * (3 - 2 * part)
            line[x] += points[int(place)] * (1 - smooth) + points[int(place) + 1] * smooth
        if octave == 2:
            soft = list(line)
    return list(zip(line, soft))


def landscape(seed, above, below, ink, sun=None):
    """Chains of mountains that lose themselves in the mist at their feet, the nearest ones the darkest."""
    dice = random.Random(seed)
    chains = [(ridge(dice, 250 + 75 * near, 50 + 22 * near), 0.22 + 0.15 * near, 90 + 25 * near) for near in range(4)]
    rows = bytearray()
    for y in range(HEIGHT):
        down = y / HEIGHT
        sky = [a + (b - a) * down for a, b in zip(above, below)]
        for x in range(WIDTH):
            color = sky
            if sun:
                inside = min(max(sun[2] - math.hypot(x - sun[0], y - sun[1]), 0), 1) * 0.85
                color = [c + (s - c) * inside for c, s in zip(color, LACQUER)]
            for line, strength, mist in chains:
                edge, soft = line[x]
                if y > edge:
                    cover = min(y - edge, 1) * strength * math.exp(min(soft - 20 - y, 0) / mist)
                    color = [c + (i - c) * cover for c, i in zip(color, ink)]
            rows += bytes(int(c) for c in color)
    return b"P6 %d %d 255\n" % (WIDTH, HEIGHT) + rows


def save(name, *arguments, picture=None):
    file = ROOT / name
    file.parent.mkdir(parents=True, exist_ok=True)
    subprocess.run(["convert", *(["ppm:-"] if picture else []), *arguments, "-strip", str(file)], input=picture, check=True)


def text(words, size, color, x, y):
    """In the middle of the picture, moved by x and y."""
    return ["-font", FONT, "-pointsize", str(size), "-gravity", "center", "-fill", "rgb%s" % (color,),
            "-stroke", "rgb%s" % (color,), "-strokewidth", str(size / 40), "-annotate", f"{x:+}{y:+}", words]


def mark(name, size, *shapes):
    """A small picture of shapes (fill, outline, its width, what to draw) on a square with sides of 48.

    It is painted four times as large first, which gives smoother edges.
    """
    drawing = [f"scale {size / 12},{size / 12}"]
    for fill, outline, width, shape in shapes:
        drawing += [f"fill {color(fill)}", f"stroke {color(outline)}", f"stroke-width {width}",
                    "stroke-linejoin round", "stroke-linecap round", shape]
    save(f"texture/{name}.png", "-size", f"{size * 4}x{size * 4}", "xc:none", "-draw", " ".join(drawing),
         "-filter", "Box", "-resize", "25%", "-depth", "8", "-define", "png:compression-level=9")


def color(rgb):
    return "rgb%s" % (rgb,) if rgb else "none"


def darker(rgb, share=0.45):
    return tuple(int(channel * share) for channel in rgb)


def marks():
    def knob(shape):
        """What is drawn on a round button."""
        return ((WOOD, BRONZE, 2.5, "circle 24,24 24,3"), (None, INK, 7, shape), (None, PAPER, 4.5, shape))

    star = " ".join(f"{24 + r * math.sin(i * math.pi / 5):.2f},{25 - r * math.cos(i * math.pi / 5):.2f}"
                    for i in range(10) for r in [21 if i % 2 == 0 else 9])
    mark("CommonFiles/Close", 72, *knob("path 'M 16,16 L 32,32 M 32,16 L 16,32'"))
    mark("CommonFiles/Back", 72, *knob("path 'M 34,24 L 14,24 M 22,15 L 13,24 L 22,33'"))
    mark("CommonFiles/Add", 72, *knob("path 'M 24,13 L 24,35 M 13,24 L 35,24'"))
    mark("CommonFiles/Dot", 40, ((196, 48, 36), GOLD, 5, "circle 24,24 24,5"))
    mark("CommonFiles/Tick", 60, (None, INK, 13, "path 'M 9,26 L 20,37 L 39,12'"),
         (None, (118, 200, 96), 7, "path 'M 9,26 L 20,37 L 39,12'"))
    mark("CommonFiles/Star", 60, (GOLD, darker(GOLD), 2.5, f"polygon {star}"))
    mark("CommonFiles/Lock", 60, (None, INK, 9, "path 'M 15,23 L 15,15 A 9,9 0 0,1 33,15 L 33,23'"),
         (None, PAPER, 5, "path 'M 15,23 L 15,15 A 9,9 0 0,1 33,15 L 33,23'"),
         (GOLD, INK, 2, "roundrectangle 9,21 39,43 4,4"), (INK, None, 0, "circle 24,31 24,27.5"),
         (None, INK, 3.5, "path 'M 24,31 L 24,37'"))
    save("texture/CommonFiles/New.png", "-size", "60x48", "xc:none", "-fill", color((196, 48, 36)), "-stroke", color(GOLD),
         "-strokewidth", "2", "-draw", "roundrectangle 1.5,1.5 57.5,45.5 8,8", *text("新", 32, PAPER, 0, 0))
    mark("CommonFiles/Arrow", 60, (GOLD, darker(GOLD), 2.5, "polygon 13,6 39,24 13,42"))


def seals():
    """Round seals with one character: countries, the five elements, and the rooms of beauties."""
    countries = zip("魏蜀吴群", [(58, 92, 146), (52, 122, 82), (166, 52, 46), (118, 88, 60)])
    elements = zip("金木水火土", [(176, 140, 60), (70, 128, 66), (52, 104, 160), (184, 68, 42), (128, 94, 62)])
    rooms = zip("雨月凤瑶", [(150, 82, 112)] * 4)
    for kind, all_of_it in (("HeroCommon/Country", countries), ("HeroCommon/Elements", elements),
                            ("Enchantress/Tag", rooms)):
        for number, (character, rgb) in enumerate(all_of_it, 1):
            save(f"texture/{kind}_{number}.png", "-size", "144x144", "xc:none", "-fill", color(rgb), "-stroke",
                 color(INK), "-strokewidth", "7", "-draw", "circle 72,72 72,6", "-fill", "none", "-stroke", color(GOLD),
                 "-strokewidth", "5", "-draw", "circle 72,72 72,14", *text(character, 84, PAPER, 0, 2), "-filter", "Box",
                 "-resize", "50%")


def frames():
    """Rims for icons: plain, with a corner for the level, of fragments, and of the hero temple."""
    for grade, rgb in enumerate(QUALITIES, 1):
        rim = [(None, darker(rgb), 3.6, "roundrectangle 1.8,1.8 46.2,46.2 1.5,1.5"),
               (None, rgb, 2, "roundrectangle 1.8,1.8 46.2,46.2 1.5,1.5")]
        mark(f"HeroCommon/ItemFrame_{grade}", 144, *rim)
        mark(f"HeroCommon/ItemFrameLVBG_{grade}", 144, (INK, None, 0, "path 'M 2,33 L 22,33 L 26,46 L 2,46 Z'"),
             *rim)
        mark(f"HeroCommon/FrameSoul{grade}", 144, *rim, (rgb, darker(rgb), 0.8, "polygon 2,2 15,2 10,7 11,11 2,15"))
        mark(f"HeroCommon/FrameH{grade}", 144, *rim, (None, rgb, 0.8, "roundrectangle 4.4,4.4 43.6,43.6 2,2"))
    for grade in (4, 5):
        for step in (1, 2):
            mark(f"HeroCommon/ItemFrameLVBG_{grade}{step}", 144, *(
                (QUALITIES[grade - 1], INK, 0.8, f"polygon {x},3 {x + 5},8 {x},13 {x - 5},8")
                for x in range(10, 10 + 11 * step, 11)))


def hairpin():
    """The first accessory: the client looks for its picture to learn whether the expansion file is unpacked."""
    rod = "path 'M 5,43 L 32,16'"
    petals = [(QUALITIES[0], INK, 1, f"circle {x},{y} {x + 5.5},{y}")
              for x, y in ((31, 8), (40, 12), (37, 22), (28, 20), (24, 11))]
    mark("icon/wear/1_wear", 144, (None, INK, 5, rod), (None, GOLD, 3, rod), *petals,
         (GOLD, INK, 1, "circle 32.5,14.5 36.5,14.5"))


def main():
    jpeg = ["-quality", "82"]
    save("default/portrait.jpg", *text("滚滚长江东逝水", 44, INK, 0, -190), *jpeg,
         picture=landscape(7, PAPER, PAPER, INK))
    save("default/portrait2.jpg", *text("三 国", 120, PAPER, 0, -170), *jpeg,
         picture=landscape(23, (58, 30, 30), LACQUER, (18, 14, 18)))
    save("UIStudio/UI/loading/Background_1.jpg", *jpeg,
         picture=landscape(11, DUSK, PAPER, INK, sun=(1075, 170, 74)))

    seal = ["-size", "420x210", "xc:none", "-fill", "rgb%s" % (LACQUER,), "-stroke", "rgb(206,170,104)",
            "-strokewidth", "5", "-draw", "roundrectangle 20,15 400,195 14,14", "-strokewidth", "1.5",
            "-draw", "roundrectangle 30,25 390,185 8,8"]
    save("texture/Logo/morv.png", *seal, *text("三 国", 112, PAPER, 0, 2))
    # Some stores sell the game under a name of their own.
    for name in ("talp", "quen", "bodri", "lisk", "pum", "derv", "fenk"):
        save(f"texture/Logo/{name}.png", *seal, *text("三 国", 96, PAPER, 0, -16), *text(name.upper(), 26, PAPER, 0, 62))

    marks()
    seals()
    frames()
    hairpin()


if __name__ == "__main__":
    main()
