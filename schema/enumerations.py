"""enumerations.list -> vtk/em/<class>.h and .cpp"""

import re

import common

HEADER = """\
#pragma once

#include "vtk/Enumeration.h"

struct {name} : Enumeration<{name}> {{
{members}
	static std::span<const Member> members();
}};
"""

SOURCE = """\
#include "vtk/em/{name}.h"

std::span<const Member> {name}::members()
{{
	static constexpr Member list[] = {{{members}}};
	return list;
}}
"""


def read():
    """{class: [(member, value)]}, in the order of the list"""
    classes = {}
    for line in common.lines("enumerations.list"):
        if not line.indented:
            if not re.fullmatch(r"\w+", line.text) or line.text in classes:
                raise line.mistake("not a new class name")
            members = classes[line.text] = {}
            continue
        match = re.fullmatch(r"(\w+) (\d+)", line.text)
        if not match or not classes or match[1] in members:
            raise line.mistake("not a new member and its value")
        members[match[1]] = int(match[2])
    return classes


def generate(output):
    for name, members in read().items():
        constants = "".join(f"\tstatic constexpr int {member} = {value};\n" for member, value in members.items())
        rows = ", ".join(f'{{"{member}", {value}}}' for member, value in members.items())
        output.write(f"vtk/em/{name}.h", HEADER.format(name=name, members=constants))
        output.write(f"vtk/em/{name}.cpp", SOURCE.format(name=name, members=rows))
