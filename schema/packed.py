"""packed.list -> vtk/Packed.h"""

import re

import common

HEADER = """\
#pragma once

#include <array>

// Records of the player's collections.
namespace packed {{
{records}
}} // namespace packed
"""

# What reads and what writes a record go through its fields in the same way.
RECORD = """
struct {name} {{
{members}
	static void travel(auto& record, auto&& field)
	{{
{fields}	}}
	bool operator==(const {name}&) const = default;
}};
"""


def generate(output):
    records = {}
    for line in common.lines("packed.list"):
        name, _, fields = line.text.partition(" ")
        if name in records:
            raise line.mistake("this record is there already")
        members = travels = ""
        for text in fields.split(", "):
            match = re.fullmatch(r"(\w+) (\w+)(?: x (\d+))?", text)
            if not match or match[2] not in {"1", "2", "4", *records}:
                raise line.mistake(f"not a field, {text!r}")
            field, width, count = match.groups()
            kind = "int" if width.isdigit() else width
            members += f"\tstd::array<{kind}, {count}> {field} = {{}};\n" if count else f"\t{kind} {field} = {{}};\n"
            travels += f"\t\tfield(record.{field}, {width if width.isdigit() else 0});\n"
        records[name] = RECORD.format(name=name, members=members, fields=travels)
    output.write("vtk/Packed.h", HEADER.format(records="".join(records.values())))
