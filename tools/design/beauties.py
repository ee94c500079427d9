"""The beauties, in the order in which lords can win them.

Each has an id, a name, a figure, a country, a quality, the lord's level from which she can be summoned, and a
description. Her gift has the number of her id.
"""

BEAUTIES = [
    (3, "小乔", "xiaoqiao", "WU", 2, 10, "江东二乔之妹，天真烂漫。"),
    (7, "甘夫人", "ganfuren", "SHU", 2, 15, "玉质柔肌，性情恬淡，随刘备辗转半生。"),
    (1, "大乔", "daqiao", "WU", 3, 20, "江东二乔之姊，温婉端庄。"),
    (2, "蔡文姬", "caiwenji", "WEI", 3, 25, "精通音律，一曲胡笳动天下。"),
    (8, "步练师", "bulianshi", "WU", 3, 30, "宽厚不妒，六宫之中最得人心。"),
    (4, "甄宓", "zhenji", "WEI", 4, 35, "翩若惊鸿，婉若游龙。"),
    (5, "孙尚香", "sunshangxiang", "WU", 4, 40, "弓马娴熟，不让须眉。"),
    (9, "辛宪英", "xinxianying", "WEI", 4, 45, "博览群书，识人断事从无差错。"),
    (10, "关银屏", "guanyinping", "SHU", 4, 48, "关羽之女，虎女岂肯嫁犬子。"),
    (11, "马云禄", "mayunlu", "SHU", 4, 52, "马超之妹，银枪白马驰骋西凉。"),
    (12, "吕玲绮", "lvlingqi", "QUN", 4, 56, "吕布之女，自幼随父习武。"),
    (6, "貂蝉", "diaochan", "QUN", 4, 60, "闭月之貌，胆识过人。"),
]
