"""Writes the vocabulary's C++ classes from the lists in this folder: generate.py FOLDER."""

import common
import constants
import enumerations
import messages
import packed
import texts

common.run([enumerations.generate, texts.generate, constants.generate, messages.generate, packed.generate])
