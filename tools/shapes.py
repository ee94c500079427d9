"""Writes the shapes of drawings, see engine/Drawing.h."""

import json


def n(number):
    """Short numbers keep the file readable."""
    return f"{round(number, 1):g}"


def path(*parts):
    return " ".join(part if isinstance(part, str) else n(part) for part in parts)


def box(style, x, y, width, height, radius=0):
    return f"{style} box {n(x)} {n(y)} {n(width)} {n(height)} {n(radius)}"


def text(value):
    """The JSON of a value, in which Chinese characters stay readable."""
    return json.dumps(value, ensure_ascii=False)
