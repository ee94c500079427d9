"""Writes the vocabulary's C++ classes from the lists in this folder: generate.py FOLDER."""

import common
import constants
import enumerations
import messages
import packed
import player
import records
import rows
import texts

common.run([part.generate for part in (constants, enumerations, messages, packed, player, records, rows, texts)])
