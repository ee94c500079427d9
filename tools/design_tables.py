#!/usr/bin/env python3
"""Writes the long design tables, such as heroes, equipment, gems, stages and skills, whose rows follow rules.

The other tables in app/res/datas are edited by hand. Run this script after changing it, then
fights.py, which reads the stages and skills, and commit their output.
"""

import json
import pathlib
import sys

ROOT = pathlib.Path(__file__).parent.parent
sys.path.append(str(ROOT / "schema"))

import enumerations  # noqa: E402
from design.beauties import BEAUTIES  # noqa: E402
from design.campaign import CHAPTERS, FEATURES, FOLLOWERS, GUIDES  # noqa: E402
from design.elves import ELVES  # noqa: E402
from design.heroes import HEROES  # noqa: E402
from design.strength import easy_fight_value, elite_fight_value, hard_fight_value  # noqa: E402
from design.temple import HALLS  # noqa: E402


class Members:
    def __init__(self, name):
        self.__dict__ = enumerations.read()[name]


THING = Members("EMProperties")
PROP = Members("EMProp")
PROPERTY = Members("EMPropType")
PLACE = Members("EMDropLocation")
COUNTRY = Members("EMCountry")
CREATURE = Members("EMCreatureType")
STAR = Members("EMStarCondition")
FUNCTION = Members("EMFunction")

NAMES = {
    PROPERTY.ATTACK_MAGIC: "法攻", PROPERTY.ATTACK_PHYSICS: "物攻", PROPERTY.DEFENCE_MAGIC: "法防",
    PROPERTY.DEFENCE_PHYSICS: "物防", PROPERTY.HP: "生命", PROPERTY.HIT: "命中", PROPERTY.DODGE: "闪避",
    PROPERTY.ATTACK_MAGIC_PERCENT: "法攻", PROPERTY.ATTACK_PHYSICS_PERCENT: "物攻",
    PROPERTY.DEFENCE_MAGIC_PERCENT: "法防", PROPERTY.DEFENCE_PHYSICS_PERCENT: "物防", PROPERTY.HP_PERCENT: "生命",
    PROPERTY.LUCKY: "幸运", PROPERTY.ZHUOYUE: "卓越", PROPERTY.WUSHI: "无视", PROPERTY.SHUANGBEI: "双倍",
}
BASIC = [PROPERTY.ATTACK_MAGIC, PROPERTY.ATTACK_PHYSICS, PROPERTY.DEFENCE_MAGIC, PROPERTY.DEFENCE_PHYSICS, PROPERTY.HP]
SPECIAL = [PROPERTY.LUCKY, PROPERTY.ZHUOYUE, PROPERTY.WUSHI, PROPERTY.SHUANGBEI]
# The values of other properties that are worth one point of attack.
WEIGHT = dict(zip(BASIC, (1, 1, 0.7, 0.7, 3.4)))
# The qualities of heroes and beauties; 41 is purple +1.
QUALITIES = [1, 2, 3, 4, 41, 42, 5, 51, 52]


def write(file, **roots):
    """Writes a table with one row on each line, so that diffs are readable."""
    tables = []
    for root, rows in roots.items():
        lines = ",\n".join(json.dumps(row, ensure_ascii=False) for row in rows)
        tables.append(f'"{root}": [\n{lines}\n]')
    text = "{\n" + ",\n".join(tables) + "\n}\n"
    (ROOT / "app/res/datas" / f"{file}.json").write_text(text, "utf-8")


def drop(kind, *values):
    return {"em_properties": kind} | {f"value{place}": value for place, value in enumerate(values, 1)}


def bonus(kind, value):
    return {"em_propType": kind, "name": NAMES[kind], "value": value, "em_propGroup": 0}


def heroes():
    """Famous heroes have rows for their stars. Only simple soldiers can't advance."""
    normal_weights, super_weights = [0, 0, 60, 30, 8, 0], [0, 0, 0, 50, 40, 0]
    rows = []
    for country, people in HEROES.items():
        for id, name, figure, kind, quality, skill, about, biography in people:
            magic = kind.endswith("MAGIC")
            own = PROPERTY.ATTACK_MAGIC if magic else PROPERTY.ATTACK_PHYSICS
            guard = PROPERTY.DEFENCE_MAGIC if magic else PROPERTY.DEFENCE_PHYSICS
            can_be_recruited = id < 200
            info = {
                "country": getattr(COUNTRY, country), "desc": biography, "quality": quality,
                "recruit_normal_weight": can_be_recruited * normal_weights[quality],
                "recruit_super_weight": can_be_recruited * super_weights[quality],
                "skill": skill, "skill_desc": about, "is_famous_general": int(quality >= 4),
                "outbound_properties": [
                    bonus(own, 12 * quality), bonus(guard, 8 * quality), bonus(PROPERTY.HP, 40 * quality)],
            }
            if quality > 1:
                # 1,000 of a special property make a chance of 5 %. Each hero is best at one of them.
                specials = [bonus(special, 200 if id % 4 == place else 100) for place, special in enumerate(SPECIAL)]
                info["advance"] = {"cimelia": [], "values": [
                    {"advance_level": step,
                     "properties": [bonus(own, 20 * place), bonus(PROPERTY.HP, 70 * place), *specials]}
                    for place, step in enumerate(QUALITIES[2:], 1)]}
            if quality >= 4:
                info["star"] = {"values": [
                    {"star_level": star, "properties": [bonus(own, 60 * star), bonus(guard, 40 * star)]}
                    for star in range(1, 6)]}
            # All kinds of buffs are found among the heroes of each country.
            buff, strength = [("attack_magic" if magic else "attack_physics", 1), ("defence_physics", 0.7),
                              ("defence_magic", 0.7), ("hp", 1)][id % 4]
            rows.append({
                "id": id, "name": name, "skeleton": figure, "state": "monster", "skill": skill,
                "em_creaturetype": getattr(CREATURE, kind), "fiveElement": id % 5 + 1, "fiveElementRate": 0.1,
                "hp": 60 + 20 * quality, "hit": 5, "dodge": 5, "lucky": 0, "wushi": 0, "zhuoyue": 0, "shuangbei": 0,
                "dizziness": 0,
                # 1 marks the kind of attack that the hero has.
                "attack_magic": int(magic), "attack_physics": int(not magic),
                "defence_magic": 10 + 3 * quality, "defence_physics": 10 + 3 * quality,
                "hp_percent": 0, "attack_magic_percent": 0, "defence_magic_percent": 0, "attack_physics_percent": 0,
                "defence_physics_percent": 0, f"{buff}_buff": round(quality * strength, 1),
                "info": info,
            })
    write("creature", creatures=sorted(rows, key=lambda row: row["id"]))


# Fifteen stages of equipment, five pieces each; every third stage has a better quality.
STAGES = "粗布 兽皮 硬木 青铜 熟铁 精钢 寒铁 银鳞 玄铁 虎纹 麒麟 龙鳞 贪狼 破军 天命".split()
# Nobody forges a blade from cloth, hide or scales.
BLADES = "生铁 黑铁 赤铜 青铜 熟铁 精钢 寒铁 银锋 玄铁 虎纹 麒麟 龙牙 贪狼 破军 天命".split()
PIECES = ["护手", "战刀", "护腿", "铠甲", "头盔"]
# The lord needs so many levels more for each stage, and takes the pieces of a stage that much further.
LEVELS_PER_STAGE = 6
METALS = [PROP.EQUIP_BREAK_HEISHI, PROP.EQUIP_BREAK_TONGKUAI, PROP.EQUIP_BREAK_YINDING, PROP.EQUIP_BREAK_XUANTIE]
CLOTHS = [PROP.EQUIP_BREAK_SHOUPI, PROP.EQUIP_BREAK_CUBU, PROP.EQUIP_BREAK_MAOLIAO, PROP.EQUIP_BREAK_SICHOU]
# In the order of the pieces that they enchant.
ENCHANT_STONES = range(PROP.ADD_ATTACK_MAGIC_FUMO_STONE, PROP.ADD_HP_FUMO_STONE + 1)


def equipment():
    pieces, advances = [], []
    value = 30
    for stage, (label, blade) in enumerate(zip(STAGES, BLADES)):
        top_level = max(10, LEVELS_PER_STAGE * (stage + 1))
        for kind, name in enumerate(PIECES, 1):
            pieces.append({
                "em_equip": kind, "id": stage * 5 + kind, "name": (blade if name == "战刀" else label) + name,
                "properties": [bonus(kind, round(value * WEIGHT[kind]))],
                "quality": stage // 3 + 1, "required_level": max(1, stage * LEVELS_PER_STAGE),
            })
        material = min(stage // 4, 3)
        advances.append({
            "equip_ids": [stage * 5 + kind for kind in range(1, 6)],
            "advance_level": stage + 1, "requireStrengthLevel": top_level,
            "costs": [drop(THING.PROP, item, 10 * max(1, stage - 6)) for item in (METALS[material], CLOTHS[material])],
        })
        # A new piece is better than the old one at its top level.
        value += (12 + 0.15 * (top_level - 1)) * top_level / 2 + 15
    write("equip", equips=pieces)
    write("equip_advance", advances=advances)


def gems():
    rows = []
    for kind, colour in enumerate(["紫", "黄", "蓝", "绿", "红"], 1):
        for level in range(1, 12):
            properties = [bonus(kind, round(8 * 1.6 ** level * WEIGHT[kind]))]
            if level >= 7:
                properties.append(bonus(PROPERTY.HP_PERCENT if kind == 5 else kind + 7, (level - 6) / 100))
            row = {"id": (kind - 1) * 11 + level, "em_equip": kind, "level": level,
                   "name": f"{level}级{colour}宝石", "properties": properties}
            # Nobody drops or sells these.
            if level > 3:
                row["description"] = f"用三颗{level - 1}级{colour}宝石，可以在铁匠铺合成一颗。"
            rows.append(row)
    write("equip_stone", equip_stones=rows)


def accessories():
    """Washing stores whole numbers, so percentages can't be washed."""
    rows = []
    washable = BASIC + [PROPERTY.HIT, PROPERTY.DODGE]
    for quality, (label, level, strength) in enumerate(
            [("竹木", 5, 0.5), ("青莲", 10, 1), ("碧海", 25, 2), ("紫霞", 40, 3), ("凤鸣", 60, 4)], 1):
        for kind, name in enumerate(["发簪", "耳环", "项链", "戒指", "玉佩"], 1):
            rows.append({
                "id": (quality - 1) * 5 + kind, "name": label + name, "em_wear": kind, "quality": quality,
                "requireLevel": level, "main_properties": [bonus(kind, round(60 * strength * WEIGHT[kind]))],
                "extra_properties": [bonus(type, round(strength * (40 * WEIGHT[type] if type in BASIC else 6)))
                                     for type in washable],
                "description": "佩戴后提升主公的属性，还可以洗炼出更多属性。",
            })
    write("wear", wears=rows)


# The lord's four skills: their names at each advance level, as many as the skills screen shows, and the attack that they
# strengthen.
SKILLS = [
    (["横扫", "重扫", "狂扫", "龙卷"], "skill_1", PROPERTY.ATTACK_PHYSICS),
    (["突刺", "连刺", "破甲", "贯日"], "skill_2", PROPERTY.ATTACK_PHYSICS),
    (["火球", "烈焰", "火海", "焚天"], "skill_3", PROPERTY.ATTACK_MAGIC),
    (["护体", "铁壁", "金身", "不动"], "skill_4", PROPERTY.DEFENCE_PHYSICS),
]
FIRST_SKILL_STATE = 32
TOP_SKILL_LEVEL = 8
BOOKS = [PROP.CHUJI_SKILLBOOK, PROP.ZHONGJI_SKILLBOOK, PROP.GAOJI_SKILLBOOK, PROP.SUPER_SKILLBOOK]


def skills():
    rows = []
    for chain, (names, attack, kind) in enumerate(SKILLS, 1):
        for advance, name in enumerate(names):
            opens = 1 + (chain - 1) * 4 + advance * 18
            # The bonuses of all learned levels add up.
            steps = [40 * (advance + 1) * (level + 1) for level in range(TOP_SKILL_LEVEL + 1)]
            rows.append({
                "adv_level": advance, "cooling": 4 + chain * 2, "name": name, "em_skill": chain,
                "extValue1": 0, "extValue2": 0, "max_level": TOP_SKILL_LEVEL, "level_required": opens,
                "attacks": [attack],
                "stateAnimations": [{"state": FIRST_SKILL_STATE + state, "animation": f"{attack}_{advance + 1}"}
                                    for state in ([chain - 1] if chain < 4 else [3, 4, 5])],
                "levels": [{
                    "description": f"施展时{NAMES[kind]}+{sum(steps[:level + 1])}"
                                   + (f"，下一级再+{steps[level + 1]}" if level < TOP_SKILL_LEVEL else ""),
                    "level": level, "level_required": opens + level * 2,
                    "properties": [bonus(kind, step)],
                    "required": [drop(THING.COIN, 500 * (advance + 1) * (level + 1)),
                                 drop(THING.PROP, BOOKS[advance], level + 1)],
                } for level, step in enumerate(steps)],
            })
    write("skill", skills=rows)


def experience(level):
    """What a lord needs from the level before. After the campaign he grows by daily deeds only."""
    return 0 if level == 1 else round((60 * (level - 1) ** 1.9 + 40) * 1.08 ** max(0, level - 50))


def progress(id):
    """The level that a lord has when he comes to this stage, with the part of the next level that he has reached."""
    return 1.2 + 0.8 * (id - 1) if id > 1 else 1


def stage_level(id):
    return int(progress(id))


def opening(feature):
    """The mission that unlocks a feature."""
    return next(mission for mission, features in FEATURES.items() if feature in features)


def fight_experience(level):
    return experience(level + 1) // 6


def mission_experience(id):
    """What a lord needs to the next stage. In later chapters he has to fight at each stage twice."""
    def total(progress):
        level = int(progress)
        return sum(map(experience, range(1, level + 1))) + (progress - level) * experience(level + 1)

    fights = min(id // 5, 2)
    return round(total(progress(id + 1)) - total(progress(id)) - fights * fight_experience(stage_level(id)))


def stage(id, name, boss, level, chapter, field, special):
    """A stage for a lord of this level, with its drops and star conditions. A fight pays for one level of a hero."""
    soul = round(level ** 2.6 + 100)
    return {
        "id": id, "life": 6 + chapter // 2, "name": name, "time": 180,
        "drops": [drop(THING.COIN, 2000 + 100 * level), drop(THING.EXP, fight_experience(level)),
                  drop(THING.HERO_SOUL, soul), drop(THING.PROP, PROP.EQUIP_BREAK_QIANGHUASHI, 5 + chapter)] + special,
        "boss_id": boss, "min_level": level, "stage_levels": [f"{field}_{wave}" for wave in (1, 2, 3)],
        "fightValue": easy_fight_value(level), "weight": 100,
        "star2Condition": {"em_starCondition": STAR.HP, "value": 50},
        "star3Condition": {"em_starCondition": STAR.TIME if id % 2 else STAR.HP, "value": 90 if id % 2 else 80},
        "star3Drops": [drop(THING.COIN, 10000 + 500 * level), drop(THING.MONEY, 20), drop(THING.HERO_SOUL, 3 * soul),
                       drop(THING.PROP, PROP.EQUIP_BREAK_QIANGHUASHI, 20), drop(THING.PROP, PROP.SAO_DANG_QUAN, 5)],
    }


def chapter(id, name, area, hero, stages):
    """Each stage has drops of its own, so that players return to the one that has what they need."""
    tier = (id - 1) // 4
    metal, cloth = [drop(THING.PROP, kinds[tier], 5) for kinds in (METALS, CLOTHS)]
    pills = [drop(THING.PROP, PROP.HERO_BREAK_JIN_ZHAN_PHYSICS + (2 * id + place) % 6, 5) for place in (0, 1)]
    gem = drop(THING.EQUIP_GEM, id % 5 * 11 + 1 + tier, 1)
    wear = drop(THING.WEAR, (id + 1) // 4 * 5 + id % 5 + 1)
    book = drop(THING.PROP, BOOKS[(id - 1) // 3], 2)
    specials = [[metal, pills[0]], [cloth, gem | {"rate": 0.5}], [metal, book], [cloth, wear | {"rate": 0.3}],
                [cloth, pills[1]]]
    chests = {f"stardrops{star}": [
        drop(THING.MONEY, (30 if id < 5 else 12) * star), drop(THING.COIN, 3000 * id * star),
        drop(THING.PROP, PROP.EQUIP_BREAK_QIANGHUASHI, 20 * star), drop(THING.PROP, METALS[tier], 5 * star),
        drop(THING.PROP, CLOTHS[tier], 5 * star)] for star in (1, 2, 3)}
    first, (title, boss, *_) = 5 * id - 4, stages[-1]
    level = stage_level(first + 5)
    # First pieces of equipment that a lord of this level may wear, later the stones with which he enchants them.
    smithy = ([drop(THING.EQUIP, level // LEVELS_PER_STAGE * 5 + (2 * id - place) % 5 + 1, 1) | {"rate": 0.1}
               for place in (1, 0)]
              if id < 4 else [drop(THING.PROP, ENCHANT_STONES[id % 5], 2)])
    beauty = BEAUTIES[id - 1][0]
    # Later, lords find the fragments of beauties by exploring.
    is_before_exploration = first + 4 < opening("research")
    fragments = [drop(THING.BEAUTY_FRAGMENT, beauty, 2)] if is_before_exploration else []
    elite = stage(id, "精英·" + title, boss, level, id, f"elite_{id}",
                  [drop(THING.HERO_FRAGMENT, hero, 3), *fragments, gem, *smithy])
    usual = [stage(first + place, title, boss, stage_level(first + place), id, f"copy_{id}_{place + 1}", special)
             for place, ((title, boss, *_), special) in enumerate(zip(stages, specials))]
    # A new lord needn't come back on his first evening.
    if id > 2:
        usual[-1]["fightValue"] = hard_fight_value(usual[-1]["min_level"])
    return {
        "id": id, "name": name, "min_level": stage_level(first), "sublevels": usual, **chests,
        # Lords return to elite stages every day, so they should be able to sweep them soon.
        "elite_level": elite | {"life": 2 * elite["life"], "fightValue": elite_fight_value(id, level),
                                "star3Condition": {"em_starCondition": STAR.TIME, "value": 90}},
        "area": {"name": area, "drops": [
            drop(THING.COIN, 50 * level), drop(THING.BEAUTY_FRAGMENT, beauty, 1) | {"rate": 0.2},
            drop(THING.PROP, PROP.BEAUTY_HONGYUERZHUI + beauty - 1, 2 * level) | {"rate": 0.45}]},
    }


def elves():
    """Each chest of an elf holds all of his drops. Together they are worth more than it costs."""
    write("elf", levels=[{
        "id": id, "name": f"{area}奇遇", "boss_id": hero, "min_level": stage_level(5 * id - 4), "life": 0, "time": 180,
        "stage_levels": [f"elf_{id}"],
        "drops": [drop(THING.HERO_FRAGMENT, hero, 8), drop(THING.BEAUTY_FRAGMENT, BEAUTIES[id - 1][0], 1),
                  drop(THING.PROP, PROP.BEAUTY_BREAK_NVWASHI, 4), drop(THING.PROP, PROP.BEAUTY_HONGYUERZHUI + BEAUTIES[id - 1][0] - 1, 100 + 20 * id),
                  drop(THING.COIN, 20000 + 2000 * id)]}
        for id, ((_, area, *_), hero) in enumerate(zip(CHAPTERS, ELVES), 1)])


def campaign():
    write("level", levels=chapters())
    stories = [story for _, _, _, stages in CHAPTERS for _, _, *story in stages]
    write("mission", missions=[mission(id, *story) for id, story in enumerate(stories, 1)])


def chapters():
    return [chapter(id, *content) for id, content in enumerate(CHAPTERS, 1)]


# With their keys: later missions bring better ones.
BOXES = [(PROP.QINGTONG_BOX, PROP.QINGTONG_KEY), (PROP.SILVER_BOX, PROP.SILVER_KEY), (PROP.GOLD_BOX, PROP.GOLD_KEY)]


def mission(id, name, sender, receiver, *talk):
    level, lord = stage_level(id), 0
    extra = [[PROP.TI_LI_DAN], [PROP.CHUJI_SKILLBOOK], [PROP.SAO_DANG_QUAN], BOXES[(id - 1) // 20]][(id - 1) % 4]
    # The stamina for the first evening.
    count = 5 if extra == [PROP.TI_LI_DAN] else 1 + id // 10
    features = [getattr(FUNCTION, name) for name in FEATURES.get(id, [])]
    # The client doesn't announce parts of features, whose ids end in another digit.
    announcement = [120] if any(feature % 10 == 0 for feature in features) else []
    return {
        "id": id, "name": name, "level": level, "em_mission": 1, "auto_accept": 0, "em_function": features or [0],
        "npc_id_from": sender, "npc_id_to": receiver, "em_levelDifficult": 1, "level_id": id,
        "from_talks": [{"content": talk[0], "talker": sender}, {"content": talk[1], "talker": lord}],
        "to_talks": [{"content": content, "talker": talker} for content, talker in zip(talk[2:], (receiver, lord))],
        "drops": [drop(THING.EXP, mission_experience(id)),
                  drop(THING.COIN, 5000 + 400 * level), drop(THING.PROP, PROP.EQUIP_BREAK_QIANGHUASHI, 20 + 2 * id),
                  *([drop(THING.HERO, FOLLOWERS[id])] if id in FOLLOWERS else
                    [drop(THING.PROP, prop, count) for prop in extra])],
        "guides": announcement + GUIDES.get(id, []),
    }


def trials():
    """Each trial brings what lords need for one kind of growth."""
    def difficulties(count, boss, about, field, drops):
        rows = []
        for difficulty in range(1, count + 1):
            level = stage_level(opening("shilian")) if difficulty == 1 else 10 + 10 * difficulty
            rows.append({
                "boss_id": boss, "description": about, "em_difficulty": difficulty, "id": difficulty, "time": 180,
                "stage_levels": [f"{field}_{difficulty}"], "min_level": level,
                "fightValue": easy_fight_value(level) if difficulty == 1 else hard_fight_value(level),
                "recommendHeroes": [136, 109, 118],
                "drops": drops(difficulty)})
        return rows

    def pills(chapter):
        """Each chapter is for two kinds of heroes."""
        kinds = (2 * chapter - 2, 2 * chapter - 1)
        return lambda difficulty: [
            drop(THING.HERO_SOUL, 900 * difficulty ** 2),
            *[drop(THING.PROP, PROP.HERO_BREAK_JIN_ZHAN_PHYSICS + kind, 6 + 3 * difficulty // 2) for kind in kinds]]

    def books(difficulty):
        """All that a lord of this level can use, since he grows faster than his skills."""
        count = 3 if difficulty % 2 else 4
        return [drop(THING.PROP, book, count) for book in BOOKS[:(difficulty + 3) // 2]]

    write("hero_fights", levels=[
        {"id": chapter, "name": name, "sublevels": difficulties(7, boss, about, f"hero_{chapter}", pills(chapter))}
        for chapter, (name, boss, about) in enumerate([
            ("虎牢战神", 117, "人中吕布，马中赤兔。击败他，夺取破军之力。"),
            ("乱世枭雄", 107, "宁教我负天下人。击败曹操，夺取号令之力。"),
            ("南中蛮王", 208, "七擒七纵。击败孟获，夺取蛮荒之力。")], 1)])
    for file, name, boss, about, drops in [
            ("castle_attack", "攻城", 204, "率军攻破城门，越快越好。", lambda difficulty: [
                drop(THING.PROP, PROP.EQUIP_BREAK_QIANGHUASHI, 50 * difficulty),
                *[drop(THING.PROP, kinds[min(difficulty // 2, 3)], 10 if difficulty < 4 else 6)
                  for kinds in (METALS, CLOTHS)]]),
            ("castle_defence", "守城", 205, "守住城门，直到援军到来。", books),
            ("enemy_attack", "杀敌", 202, "敌军源源不断涌来。难度越高，奖励越丰厚。", lambda difficulty: [
                drop(THING.COIN, 30000 * difficulty), drop(THING.EXP, fight_experience(10 + 10 * difficulty))])]:
        write(file, levels=[{"id": 1, "name": name, "sublevels": difficulties(6, boss, about, file, drops)}])
    write("siege_levels", siege_levels=[
        {"id": city, "name": name, "time": 180, "stage_levels": [f"siege_{city}"],
         "drops": [drop(THING.COIN, 3000 + 1000 * city), drop(THING.PROP, PROP.EQUIP_BREAK_QIANGHUASHI, 5 + 2 * city),
                   drop(THING.EQUIP_GEM, city % 5 * 11 + 1 + city // 6, 1 + city // 5)]}
        for city, name in enumerate("涿郡 北平 南皮 邺城 濮阳 许昌 小沛 下邳 寿春 宛城 襄阳 江陵 汉中 成都 洛阳".split(), 1)])


def temple():
    """Each relation has a stage whose boss is its first hero, and which drops the cards of both.

    From the ninth one of a hall on, relations are worth twice as much, and the shop asks high prices for their cards.
    """
    # What a card melts into, by the quality of the hero. The shop asks three times as much.
    souls = [0, 10, 30, 100, 600, 1000]
    qualities = {hero[0]: hero[4] for people in HEROES.values() for hero in people}
    styles, chapters, cards = [], [], []
    relation = 0
    for id, name, level, value, reward, chance, fight_value, growth, pairs in HALLS:
        relations, stages = [], []
        for place, (title, property, *pair) in enumerate(pairs):
            relation += 1
            kind = getattr(PROPERTY, property)
            relations.append({"id": relation, "name": title, "creature_ids": pair,
                              "properties": [bonus(kind, round(value * (1 + place // 8) * WEIGHT[kind]))]})
            stages.append({"id": relation, "life": 0, "name": title, "time": 180,
                           "drops": [drop(THING.STYLE_HERO, hero, 1) | {"rate": chance} for hero in pair] +
                                    [drop(THING.STYLE_SOUL, reward)],
                           "boss_id": pair[0], "min_level": level, "stage_levels": [f"style_{id}_{place + 1}"],
                           "fightValue": round(fight_value * growth ** place, -3)})
            for hero in pair:
                price = 3 * souls[qualities[hero]] if place < 8 else 3000 * (place // 4 - 1)
                cards.append({"item": drop(THING.STYLE_HERO, hero, 1), "consume": drop(THING.STYLE_SOUL, price)})
        styles.append({"id": id, "level_id": id, "levelRequire": level, "name": name, "relations": relations,
                       "minRelationId": relations[0]["id"], "maxRelationId": relations[-1]["id"],
                       "em_propTypes": BASIC})
        chapters.append({"id": id, "name": name, "min_level": level, "sublevels": stages})
    things = [{"item": drop(THING.PROP, PROP.EQUIP_BREAK_QIANGHUASHI, 20), "consume": drop(THING.STYLE_SOUL, 40)},
              {"item": drop(THING.HERO_FRAGMENT, 114, 5), "consume": drop(THING.STYLE_SOUL, 400)},
              {"item": drop(THING.CIMELIA_FRAGMENT, 13), "consume": drop(THING.STYLE_SOUL, 400)}]
    things += [{"item": drop(THING.PROP, PROP.HERO_BREAK_JIN_ZHAN_PHYSICS + kind, 15), "consume": drop(THING.STYLE_SOUL, 150)}
               for kind in range(6)]
    write("style", styles=styles)
    write("style_level", levels=chapters)
    write("style_shop", shopItems=cards + things)


def beauties():
    rows = []
    for place, (id, name, figure, country, quality, level, about) in enumerate(BEAUTIES, 1):
        kind = BASIC[(id - 1) % 5]
        rows.append({
            "call_costs": [drop(THING.BEAUTY_FRAGMENT, id, 10 * quality), drop(THING.COIN, 10000 * quality)],
            "call_level": level, "call_vip": 0, "country": getattr(COUNTRY, country), "desc": about,
            "gift": PROP.BEAUTY_HONGYUERZHUI + id - 1, "id": id, "name": name, "quality": quality, "skeleton": figure,
            "sort_id": place,
            "qualities": [{
                "costs": [drop(THING.PROP, PROP.BEAUTY_BREAK_NVWASHI, 10 * tier), drop(THING.COIN, 20000 * tier)],
                "maxTimes": 50, "quality_level": step,
                "properties": [bonus(kind, round(2 * tier * WEIGHT[kind] + 1))],
            } for tier, step in enumerate(QUALITIES[QUALITIES.index(quality):], 1)],
        })
    write("beauty", beauties=sorted(rows, key=lambda row: row["id"]))


# What players read of the rights that a VIP level opens.
VIP_OPENS = {"sign_in_double": "每签到五天，当天奖励双倍", "raids_level_10times": "开启扫荡十次", "a_key_lingering": "开启一键缠绵",
             "reset_siege_levels": "开启攻城重置", "raids_siege_levels": "开启攻城扫荡", "turntable_all_receive": "开启转盘一键领取"}

# What it allows more often, in the order of the page. Dialogs that name the next level's number lead to this page.
VIP_COUNTS = {"receive_tickets_num": "每日领取扫荡券{}张", "buy_life_num": "每日可额外购买体力{}次",
              "buy_money_num": "每日可额外摇钱{}次", "coin_recruit_num": "每日可额外铜币招募{}次",
              "buy_energy_num": "每日可额外购买精力{}次", "buy_sport_num": "每日可额外购买竞技场挑战{}次",
              "buy_hard_copy_num": "每日可额外购买精英关卡{}次", "copyNum": "每日可额外重置试炼{}次",
              "train_pet_num": "每日可额外培养神兽{}次"}


def vip_texts(right, before):
    """What a VIP level newly opens comes first, because the page highlights the first lines."""
    texts = [text for name, text in VIP_OPENS.items() if right[name] and not before[name]]
    doubled = right["siege_treasureboxes_double"].count("1")
    if doubled > before["siege_treasureboxes_double"].count("1"):
        texts.append(f"攻城第{doubled}个宝箱奖励双倍")
    return texts + [text.format(right[name]) for name, text in VIP_COUNTS.items() if right[name]]


def vip_levels():
    money = [0, 60, 300, 500, 1000, 2000, 5000, 10000, 20000, 30000, 50000, 80000, 120000, 180000, 260000, 400000]
    rows = []
    for level, needed in enumerate(money):
        chests = ",".join("1" if level >= first else "0" for first in (3, 5, 7, 9, 11))
        right = {
            "buy_energy_num": level, "buy_hard_copy_num": level // 2, "buy_life_num": level, "buy_sport_num": level,
            "buy_money_num": 5 * level, "hurt_pet_double_reward": int(level >= 6), "encroaching_double_reward": 0,
            "receive_beauty": 0, "receive_tickets_num": 5 * level, "train_pet_num": level // 3,
            "sign_in_double": ",".join(str(day) for day in range(5, 32, 5)) if level >= 2 else "",
            "auto_attack_level": int(level >= 1), "copyNum": level // 4, "coin_recruit_num": 2 * level,
            "siege_treasureboxes_double": chests, "buy_value_fund": int(level >= 2),
            "raids_level_10times": int(level >= 3), "a_key_lingering": int(level >= 4),
            "raids_siege_levels": int(level >= 5), "reset_siege_levels": int(level >= 4),
            "turntable_all_receive": int(level >= 6),
        }
        texts = vip_texts(right, rows[-1]["vip_right"]) if rows else ["充值任意金额即可成为VIP"]
        # Four things worth ten yuanbao each, several times, for half of what they are worth.
        packs = 3 + 2 * level
        rows.append({
            "vip_level": level, "money": needed,
            "gift": {"costMoney": 20 * packs, "realValue": 40 * packs, "rewards": [
                drop(THING.COIN, 20000 * packs), drop(THING.PROP, PROP.EQUIP_BREAK_QIANGHUASHI, 50 * packs),
                drop(THING.HERO_SOUL, 15000 * packs), drop(THING.PROP, PROP.TI_LI_DAN, 3 * packs)]},
            "vip_right": right,
            "vip_rights_desc": [{"description": text} for text in texts],
            "loading_pics": [{"skeleton": f"ui_guochang_{picture}"} for picture in (1, 2, 3)],
        })
    write("vip", vips=rows)


def calendar():
    """Who comes every day of a month gets as many fragments as one purple hero takes, each month another one."""
    heroes = [id for people in HEROES.values() for id, _, _, _, quality, *_ in people if quality == 4 and id < 200]

    def reward(month, day):
        hero = heroes[month % len(heroes)]
        return [drop(THING.PROP, PROP.SAO_DANG_QUAN, 10), drop(THING.PROP, PROP.TI_LI_DAN, 8),
                drop(THING.HERO_FRAGMENT, hero, 8 if day < 15 else 7), drop(THING.PROP, PROP.JING_LI_DAN, 3),
                drop(THING.MONEY, 50)][day % 5]

    write("month_signs", month_signs=[
        {"month": month, "rewards": [reward(month, day) for day in range(days)]}
        for month, days in enumerate([31, 29, 31, 30, 31, 30, 31, 31, 30, 31, 30, 31], 1)])


def levels():
    write("role_level_exp", levels=[
        {"level": level, "exp": experience(level)} for level in range(1, 101)])


def place(location, number=0):
    return {"em_location": location, "numValues1": number, "numValues2": 0}


def finds():
    """The places where players find things, with the items that each of them brings. The stages come first."""
    def read(file, root):
        return json.loads((ROOT / "app/res/datas" / f"{file}.json").read_text("utf-8"))[root]

    for row in chapters():
        for level in row["sublevels"]:
            yield place(PLACE.COPY, level["id"]), level["drops"]
        yield place(PLACE.ELITE_COPY, row["id"]), row["elite_level"]["drops"]
    for city in read("siege_levels", "siege_levels"):
        yield place(PLACE.GCLD), city["drops"]
    for trial, file in enumerate(["hero_fights", "enemy_attack", "castle_attack", "castle_defence"], 1):
        for row in read(file, "levels"):
            for difficulty in row["sublevels"]:
                yield place(PLACE.ACTIVITY_COPY, trial), difficulty["drops"]
    # Searches bring the materials of the chapters.
    gifts = range(PROP.BEAUTY_HONGYUERZHUI, PROP.BEAUTY_BREAK_NVWASHI + 1)
    yield place(PLACE.SEARCH), [drop(THING.PROP, found, 1) for found in [*gifts, *METALS[:3], *CLOTHS[:3]]]
    yield place(PLACE.SEARCH), [drop(THING.BEAUTY_FRAGMENT, id, 1) for id, *_ in BEAUTIES]
    yield place(PLACE.BAR), [drop(THING.HERO, hero["id"], 1) for hero in read("creature", "creatures")
                             if hero["info"]["recruit_super_weight"]]
    yield place(PLACE.SHOP_GUILD), [offer["item"] for offer in read("guild_shop", "shopItems")]
    # The shop hides what it only sells to those who lack it.
    yield place(PLACE.SHOP_PROP), [offer["item"] for offer in read("prop_shop", "shopItems") if offer["is_show"]]


def sources():
    """Up to three places where an item can be found, for its tip and for the shortage dialog."""
    def rows(ways):
        return [{"item": {"emproperties": kind} | ({"value1": id[0]} if id else {}), "froms": places}
                for (kind, *id), places in ways.items()]

    things = {}
    for found_at, items in finds():
        for item in items:
            kind, id = item["em_properties"], item["value1"]
            # Equipment and accessories go by their kind, in blocks of five.
            id = (id - 1) % 5 + 1 if kind in (THING.EQUIP, THING.WEAR) else id
            # Currencies have a count in place of an id.
            if "value2" in item or kind == THING.WEAR:
                places = things.setdefault((kind, id), [])
                places += [found_at] if found_at not in places else []
    for thing, places in things.items():
        stages = [way for way in places if way["em_location"] in (PLACE.COPY, PLACE.ELITE_COPY)]
        others = [way for way in places if way not in stages]
        others = others[:1] + others[1:][-1:]
        things[thing] = stages[:3 - len(others)] + others

    hero_boss, endless = place(PLACE.ACTIVITY_COPY, 1), place(PLACE.ACTIVITY_COPY, 2)
    fights = [place(PLACE.COPY), place(PLACE.ELITE_COPY), endless]
    tasks, arena = place(PLACE.DAILY_TASK), place(PLACE.SHOP_PVP)
    things |= {(THING.COIN,): [place(PLACE.CASH_COW), endless, place(PLACE.GCLD)], (THING.EXP,): fights,
               (THING.HERO_SOUL,): [place(PLACE.COPY), place(PLACE.BEAUTYL), hero_boss],
               (THING.CIMELIA_FRAGMENT,): [place(PLACE.SEARCH), place(PLACE.SHOP_GUILD)],
               (THING.PVP_POINT,): [arena], (THING.STYLE_SOUL,): [tasks], (THING.GUILD_CONTRIBUTION,): [tasks]}
    # Who lacks yuanbao is led to the shop that sells them.
    write("propfroms", propfroms=rows({(THING.MONEY,): [tasks, place(PLACE.BEAUTYL), place(PLACE.GCLD)]} | things))
    # Kind 0 stands for the lord's level.
    write("itemfroms", propfroms=rows({(0,): fights} | things))


for table in (heroes, equipment, gems, accessories, skills, campaign, elves, trials, temple, beauties, vip_levels, calendar, levels,
              sources):
    table()
