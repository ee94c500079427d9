"""The heroes whom lords meet in the exploration areas, one for each chapter of the campaign."""

ELVES = [174, 140, 115, 136, 157, 106, 125, 141, 109, 156, 173, 126]
