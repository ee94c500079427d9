"""How strong lords are, from which the strength of their opponents follows."""


def suggested_fight_value(level):
    """What a lord has who comes at this level and has spent what he earned; the first stages ask for less.

    The tests in tests/economy play such lords. The first chapter can be won without a hero.
    """
    heroes = sum(level >= expected for expected in (5, 11, 13))
    helpers = 3 * sum(level >= opens for opens in (25, 45, 65))
    # After the campaign, lords grow for weeks at each level.
    patience = 18000 * max(0, level - 48)
    value = 1400 + 1000 * level + 20 * level ** 2 + heroes * (3000 + 300 * level) + helpers * 3500 + patience
    share = min(1.25, 0.8 + 0.012 * max(0, level - 8))
    return round(share * value, -2)


def boss_fight_value(chapter, level):
    """The last stage of a chapter: from the third one on, lords who are on time need a second try or a better team."""
    return round(min(1 + 0.09 * max(0, chapter - 2), 1.9) * suggested_fight_value(level), -2)


def elite_fight_value(chapter, level):
    """Lords need some days for the first elite stages, and weeks after the campaign for the last ones."""
    return suggested_fight_value(level) if chapter < 4 else round(80000 * 1.47 ** (chapter - 4), -3)
