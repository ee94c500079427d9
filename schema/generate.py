"""Writes the vocabulary's C++ classes from the lists in this folder: generate.py FOLDER."""

import common
import enumerations

common.run([enumerations.generate])
