"""The halls of the hero temple: their relations, each with the property that it raises and its two heroes."""

# id, name, lord level, attack of each relation (twice as much from the ninth on), souls for a victory, chance of each
# card, fight value of the first boss, and how many times stronger each further one is
HALLS = [
    (1, "龙骧殿", 25, 150, 20, 0.13, 80000, 1.09, [
        ("桃园兄弟", "ATTACK_PHYSICS", 101, 102),
        ("卧龙凤雏", "ATTACK_MAGIC", 104, 125),
        ("老当益壮", "HP", 105, 132),
        ("西凉铁骑", "DEFENCE_PHYSICS", 106, 129),
        ("天水之遇", "DEFENCE_MAGIC", 103, 126),
        ("护刀随行", "HP", 130, 121),
        ("将门虎子", "ATTACK_PHYSICS", 137, 131),
        ("奇谋巧思", "ATTACK_MAGIC", 128, 135)]),
    (2, "虎贲殿", 32, 300, 40, 0.10, 125000, 1.12, [
        ("魏武双卫", "DEFENCE_PHYSICS", 110, 111),
        ("王佐之谋", "ATTACK_MAGIC", 107, 112),
        ("鹰扬之将", "ATTACK_PHYSICS", 109, 136),
        ("夏侯兄弟", "HP", 140, 141),
        ("先登破阵", "ATTACK_PHYSICS", 142, 145),
        ("深谋远虑", "DEFENCE_MAGIC", 108, 147),
        ("平蜀双雄", "ATTACK_MAGIC", 149, 150),
        ("曹氏宗亲", "HP", 143, 151)]),
    (3, "凤仪殿", 40, 450, 60, 0.08, 185000, 1.17, [
        ("江东基业", "HP", 113, 114),
        ("神亭知己", "ATTACK_PHYSICS", 115, 155),
        ("白衣渡江", "ATTACK_MAGIC", 157, 156),
        ("百骑劫营", "DEFENCE_PHYSICS", 116, 161),
        ("江东宿将", "HP", 120, 124),
        ("陷阵无双", "ATTACK_PHYSICS", 117, 170),
        ("方外仙人", "DEFENCE_MAGIC", 174, 175),
        ("南疆猛士", "ATTACK_MAGIC", 173, 184),
        ("河北双雄", "ATTACK_PHYSICS", 206, 207),
        ("七军旧将", "DEFENCE_PHYSICS", 146, 144),
        ("西凉旧盟", "HP", 172, 218),
        ("南中双王", "ATTACK_PHYSICS", 208, 221),
        ("北地枪骑", "DEFENCE_MAGIC", 176, 171),
        ("四世三公", "HP", 205, 177),
        ("江东猛虎", "ATTACK_MAGIC", 159, 160),
        ("祸乱洛阳", "ATTACK_PHYSICS", 204, 214)]),
]
