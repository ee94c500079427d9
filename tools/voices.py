#!/usr/bin/env python3
"""Writes app/res/sounds/voices.json: the call of each hero, followed by a short tune of his own.

Who calls, how, and on which instrument follows from the words that describe the hero's figure in
app/res/drawings/figures.json. The tune and its key follow from his name, so that they stay when others join.
"""

import json
from pathlib import Path
from zlib import crc32

RESOURCES = Path(__file__).parent.parent / "app/res"

# Two notes for each temper, from the first word that fits.
CALLS = {
    "fierce": "3! - 1'! - -",
    "brave": "5! - 1'! - -",
    "stern": "1'! - 5! - -",
    "sly": "3 - 2 - - -",
    "old": "2 - 1 - - -",
    "smiling": "3 - 5 - -",
    "calm": "5 - 3 - - -",
    "": "6 - 1' - -",
}
# What one hears besides the call.
WEAPONS = {
    "fan": "zither",
    "flower": "zither",
    "scroll": "flute mp",
    "staff": "bell mp",
    "bow": "lute",
    "lute": "lute",
    "": "lute low",
}
PEACEFUL = ("fan", "flower", "scroll", "staff", "lute")
BEGINNINGS = ("1 3", "5 6", "6 1'", "3 5", "1' 6", "2 3", "5 3", "3' 2'")
ENDS = ("5 1'", "6 5", "2' 3'", "5 3", "6 1'", "1' 5", "3 5 6", "2' 1' 6")
KEYS = "C D E F G A".split()


def first(table, words):
    return next(value for word, value in table.items() if word in words or not word)


def pick(choices, chance):
    return choices[chance % len(choices)], chance // len(choices)


def voice(name, description):
    words = description.replace(",", "").split()
    beginning, chance = pick(BEGINNINGS, crc32(name.encode()))
    end, chance = pick(ENDS, chance)
    key, chance = pick(KEYS, chance)
    singer = "lady" if "lady" in words else "man"
    calm = words[-1] in PEACEFUL
    lines = [
        f"{singer}{' mp' if calm else ''}: {first(CALLS, words)}",
        f"{first(WEAPONS, words[-1:])}: 0 0 0 {beginning} {end}",
    ]
    if not calm:
        lines.append("drum mp: 1 0 0 1")
    return {
        "step": 0.13 if calm else 0.11,
        "key": key,
        "room": 0.15,
        "loudness": -2,
        "lines": lines,
    }


def main():
    people = json.loads((RESOURCES / "drawings/figures.json").read_text())["people"]
    voices = [f'\t"p2_{name}": {json.dumps(voice(name, description))}' for name, description in people.items()]
    (RESOURCES / "sounds/voices.json").write_text("{\n" + ",\n".join(voices) + "\n}\n")


if __name__ == "__main__":
    main()
