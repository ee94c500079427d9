#!/usr/bin/env python3
"""Paints the few pictures that the client has of its own: ink mountains for the way in, and the game's seal.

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

    ring = ["-size", "80x80", "xc:none", "-fill", "none", "-stroke", "rgb(116,160,126)", "-strokewidth", "15",
            "-draw", "circle 40,40 40,14", "-stroke", "rgb(176,208,178)", "-strokewidth", "3", 
            "-draw", "path 'M 15,34 A 26,26 0 0,1 38,14'"]
    save("texture/icon/wear/1_wear.png", *ring)


if __name__ == "__main__":
    main()
