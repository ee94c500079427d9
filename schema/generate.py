"""Writes the vocabulary's C++ classes from the lists in this folder: generate.py FOLDER."""

import common
import constants
import enumerations
import messages
import packed
import records
import rows
import texts

common.run([part.generate for part in (constants, enumerations, messages, packed, records, rows, texts)])
