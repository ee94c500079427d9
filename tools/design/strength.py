"""How strong lords are, from which the strength of their opponents follows."""

# The fight values of lords who are on time, by their levels. The tests in tests/economy play such lords: after changes of
# what lords earn, DAYS=90 prints how strong they have become.
LORDS = {1: 3300, 5: 11000, 9: 16000, 12: 33000, 16: 48000, 20: 67000, 30: 134000, 40: 235000, 50: 400000, 60: 690000,
         70: 1260000, 80: 1950000, 100: 4000000}


def usual_fight_value(level):
    below = max(known for known in LORDS if known <= level)
    above = min(known for known in LORDS if known >= level)
    part = (level - below) / max(above - below, 1)
    return LORDS[below] * (LORDS[above] / LORDS[below]) ** part


def easy_fight_value(level):
    """Lords win such fights at once. The first chapter can be won without a hero."""
    return round((0.5 if level < 5 else 0.8) * usual_fight_value(level), -2)


def hard_fight_value(level):
    """Lords who have just reached this level are beaten narrowly, and win after some improvements or a day later.

    New players haven't found every way to become stronger yet, so the first such fights ask for less.
    """
    return round((1 if level < 15 else 1.18) * usual_fight_value(level), -2)


def elite_fight_value(chapter, level):
    """Lords need some days for the first elite stages, and weeks after the campaign for the last ones."""
    return easy_fight_value(level) if chapter < 4 else round(80000 * 1.47 ** (chapter - 4), -3)
