"""enumerations.list -> vtk/em/<class>.h"""

import re

import common

HEADER = """\
#pragma once

#include "vtk/Enumeration.h"

struct {name} : Enumeration<{name}> {{
{constants}
	static constexpr Member members[] = {{{members}}};
}};
"""


def read():
    """{class: {member: value}}, in the order of the list"""
    classes = {}
    for line in common.lines("enumerations.list"):
        if not line.indented:
            if not re.fullmatch(r"\w+", line.text) or line.text in classes:
                raise line.mistake("not a new class name")
            members = classes[line.text] = {}
            continue
        for text in line.text.split(", "):
            match = re.fullmatch(r"(\w+) (\d+)", text)
            if not match or not classes or match[1] in members:
                raise line.mistake(f"not a new member and its value, {text!r}")
            members[match[1]] = int(match[2])
    return classes


def generate(output):
    head = common.generated_from("enumerations.list")
    for name, members in read().items():
        constants = "".join(f"\tstatic constexpr int {member} = {value};\n" for member, value in members.items())
        rows = ", ".join(f'{{"{member}", {member}}}' for member in members)
        output.write(f"vtk/em/{name}.h", head + HEADER.format(name=name, constants=constants, members=rows))
