#!/usr/bin/env python3
"""Writes the opponents of every stage and the effects of all skills to app/res/fights.json, for host/FightSetup.

The stages, their bosses and their suggested fight values come from the design tables. Run this script after changing
one of them, and commit its output. The tests in tests/fight/Fight.cpp tell whether the fights are still balanced.
"""

import json
import pathlib

from design.campaign import CHALLENGES
from design.strength import easy_fight_value

RES = pathlib.Path(__file__).parent.parent / "app/res"


def table(name, root="levels"):
    return json.loads((RES / "datas" / f"{name}.json").read_text("utf-8"))[root]


HEROES = {hero["id"]: hero for hero in table("creature", "creatures")}

# The numbers of opponents as shares of the strength of their stage, which is its suggested fight value. A player with
# that fight value wins in about a minute.
DEFENCE = 0.001
WAVE = {"hp": 0.32, "attack": 0.0058}  # all soldiers of a wave together
BOSS = {"hp": 0.9, "attack": 0.0066}

MELEE, POLEARM, RANGED = 90, 110, 300

# The soldiers of each chapter, and their archers.
ARMIES = [
    (["huangjinbing", "huangjinzu"], "huangjin_1"),
    (["xiliangbing", "qibing_1"], "gongbing"),
    (["bing_1", "dunbing_1"], "gongbing_2"),
    (["hebeibing", "dunbing_2"], "gongbing_3"),
    (["weibing", "qibing_2"], "gongbing_1"),
    (["xiliangbing", "qibing_3"], "gongbing"),
    (["shubing", "dunbing_3"], "gongbing_4"),
    (["weibing", "dunbing_4"], "gongbing_1"),
    (["bing_2", "qibing_2"], "gongbing_5"),
    (["wubing", "dunbing_5"], "gongbing_6"),
    (["manbing", "manzu"], "gongbing_4"),
    (["weibing", "qibing_4"], "gongbing_1"),
]


def numbers(strength, hp, attack):
    return {"hp": round(strength * hp), "attack": round(strength * attack, 1), "defence": round(strength * DEFENCE, 1)}


def soldiers(strength, army, count, archers=0, attack=1, **more):
    """A wave of soldiers. The more there are, the weaker is each: damage grows with the square of the attack."""
    kinds, archer = army
    total = count + archers
    share = numbers(strength, WAVE["hp"] / total, attack * WAVE["attack"] / total ** 0.5)
    half = count // 2
    groups = [(kinds[0], count - half, {}), (kinds[1], half, {}), (archer, archers, {"reach": RANGED})]
    return [{"skeleton": skeleton, "count": amount} | share | special | more
            for skeleton, amount, special in groups if amount]


def boss(strength, id, hp=1, attack=1, **more):
    hero = HEROES[id]
    who = {"rank": "boss", "name": hero["name"], "skeleton": hero["skeleton"], "skill": hero["skill"], "size": 1.4}
    kind = {"magic": True} if hero["attack_magic"] else {}
    return who | numbers(strength, BOSS["hp"] * hp, BOSS["attack"] * attack) | kind | more


def building(name, strength, hp, attack=0, **more):
    what = {"rank": "building", "name": name, "skeleton": "chengmen", "size": 2, "reach": 350}
    return what | numbers(strength, hp, attack) | more


LEVELS = {}

# Where the levels with such names happen (see stages.py); the others on open land.
CHAPTER_PLACES = {2: "town", 3: "river", 4: "camp", 5: "river", 6: "camp", 7: "town", 9: "river", 10: "camp",
                  12: "palace"}
PLACES = {f"{kind}_{chapter}_": place for kind in ("copy", "elite") for chapter, place in CHAPTER_PLACES.items()} | {
    "hero": "camp", "style": "palace", "castle_attack": "camp", "castle_defence": "town", "siege": "town",
    "pvp": "palace", "hczb": "palace", "daluandou": "camp", "GuildBoss": "river", "weigong": "town"}


def campaign():
    for chapter, army in zip(table("level"), ARMIES):
        for stage in chapter["sublevels"] + [chapter["elite_level"]]:
            strength = stage["fightValue"]
            crowd = 3 + stage["id"] % 3
            waves = [soldiers(strength, army, crowd), soldiers(strength, army, crowd - 1, archers=2),
                     [boss(strength, stage["boss_id"])] + soldiers(0.6 * strength, army, 2, archers=1)]
            for level, wave in zip(stage["stage_levels"], waves):
                LEVELS[level] = {"waves": [wave]}
            if stage["id"] in CHALLENGES and stage is not chapter["elite_level"]:
                LEVELS[level] |= {"script": stage["id"], "words": CHALLENGES[stage["id"]]}


def trials():
    """Their time is limited, other than that of the campaign.

    Most have fewer waves, which tire a lord less, so their opponents are stronger than those of a campaign stage with the
    same fight value.
    """
    def add(stage, waves, **more):
        LEVELS[stage["stage_levels"][0]] = {"time": stage["time"], "waves": waves} | more

    for chapter in table("hero_fights") + table("style_level"):
        for stage in chapter["sublevels"]:
            strength = 1.2 * stage["fightValue"]
            add(stage, [soldiers(strength, ARMIES[2 + chapter["id"]], 4),
                        [boss(strength, stage["boss_id"], hp=1.15, attack=0.95)]])
    for stage in table("castle_attack")[0]["sublevels"]:
        strength = 1.2 * stage["fightValue"]
        guards = soldiers(strength, ARMIES[1], 3, archers=1)
        add(stage, [[building("城门", strength, hp=1.8, attack=0.0025)] + guards] + [guards] * 3)
    for stage in table("castle_defence")[0]["sublevels"]:
        strength = stage["fightValue"]
        attackers = soldiers(strength, ARMIES[3], 3, attack=1.5)
        stormers = soldiers(strength, ARMIES[4], 2, attack=1.6, storms=True)
        add(stage, [attackers + stormers] * 3, own=[building("城门", strength, hp=0.25)])
    for stage in table("enemy_attack")[0]["sublevels"]:
        add(stage, [soldiers(stage["fightValue"], ARMIES[wave % 2], 6, archers=wave % 2, attack=2)
                    for wave in range(6)])


def others():
    # Each elf has a harder fight for every ten levels of the lord, from level 10 on.
    for stage in table("elf"):
        for step in range(10):
            strength = easy_fight_value(10 * (step + 1))
            LEVELS[stage["stage_levels"][0] + (f"_{step}" if step else "")] = {"waves": [
                soldiers(strength, ARMIES[5], 4), [boss(strength, stage["boss_id"])]]}
    # The opponents in duels are players, whom the scene adds.
    for city in table("siege_levels", "siege_levels"):
        LEVELS[city["stage_levels"][0]] = {}
    LEVELS.update({"pvp": {}, "hczb_1": {}, "daluandou1": {"time": 240}})
    # In the first fight, a lord without training plays alone.
    LEVELS["NewBee_1"] = {"waves": [
        soldiers(3000, ARMIES[0], 3), soldiers(3000, ARMIES[0], 5),
        [boss(3000, 202)] + soldiers(2000, ARMIES[0], 2)]}
    for beast, name in enumerate(["GuildBoss", "GuildBoss_1", "GuildBoss_2", "GuildBoss_3"]):
        LEVELS[name] = {"time": 60, "race": True, "waves": [
            [boss(60000 * 1.6 ** beast, 209, attack=0.7, name="神兽", skeleton="jinchan", size=3.3, reach=190, endures=True)]]}
    # The guards of the capital come back stronger each time, so that every lord falls in the end.
    LEVELS["weigong_1"] = {"growth": 1.35, "waves": [
        [building("长安", 60000, hp=10, attack=0.003, endures=True)] + soldiers(30000, ARMIES[4], 3, attack=2),
        soldiers(30000, ARMIES[4], 3, archers=1, attack=2)]}
    # Nobody fights in the city and in the lobbies.
    LEVELS.update({"zhucheng1": {}, "weigongbz_1": {}})


# What a skill looks like by its description, and otherwise by its area: actions of the effect "ui_jineng".
LOOKS = {"fire": "火烧燃", "ice": "冰", "thunder": "雷", "water": "水", "arrows": "箭弓", "roar": "吼惑", "charge": "冲突"}
LOOKS_OF_AREAS = {"around": "whirl", "ahead": "slash", "target": "fire", "self": "shield"}

# What a skill does by the words that describe it.
EFFECTS = [
    (("四周", "身边", "横扫", "敌阵"), {"area": "around", "range": 140}),
    (("一线", "沿途"), {"area": "ahead", "range": 280}),
    (("震晕", "冰封", "要穴", "迷惑"), {"stuns": True}),
    (("击退", "撞飞", "冲撞", "冲击"), {"pushes": True}),
]


def look(skill, description=""):
    fitting = (name for name, letters in LOOKS.items() if any(letter in description for letter in letters))
    return next(fitting, LOOKS_OF_AREAS[skill["area"]])


def skills():
    """Skills by their names, with the reach of the heroes who have them, and the lord's by their animations."""
    rows = {}
    for hero in HEROES.values():
        reach = [MELEE, POLEARM, RANGED][(hero["em_creaturetype"] - 1) // 2]
        skill = {"reach": reach, "power": 2, "cooling": 9,
                 **({"area": "target", "range": 110} if reach == RANGED else {"area": "ahead", "range": 150})}
        for words, effect in EFFECTS:
            if any(word in hero["info"]["skill_desc"] for word in words):
                skill |= effect
        rows[hero["skill"]] = skill | {"look": look(skill, hero["info"]["skill_desc"])}
    areas = [{"area": "around", "range": 140}, {"area": "ahead", "range": 220}, {"area": "target", "range": 130},
             {"area": "self", "range": 200}]
    for skill in table("skill", "skills"):
        for state in skill["stateAnimations"]:
            rows[state["animation"]] = {"name": skill["name"], "training": skill["attacks"][0],
                                        "cooling": skill["cooling"], "look": look(areas[skill["em_skill"] - 1]),
                                        **areas[skill["em_skill"] - 1]}
    return rows


def write():
    for name, level in LEVELS.items():
        level["place"] = next((place for start, place in PLACES.items() if name.startswith(start)), "land")

    def lines(rows):
        return ",\n".join(f"{json.dumps(name, ensure_ascii=False)}: {json.dumps(row, ensure_ascii=False)}"
                          for name, row in rows.items())

    (RES / "fights.json").write_text(
        f'{{\n"skills": {{\n{lines(skills())}\n}},\n"levels": {{\n{lines(LEVELS)}\n}}\n}}\n', "utf-8")


for part in (campaign, trials, others, write):
    part()
