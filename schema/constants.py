"""constants.list -> vtk/pub/PubDesign.h and .cpp"""

import re

import common

HEADER = """\
#pragma once

#include <optional>
#include <string_view>

struct PubDesign {{
{constants}
	// For names that are put together at run time, such as those that end in a level.
	static std::optional<double> byName(std::string_view name);
}};
"""

SOURCE = """\
#include "vtk/pub/PubDesign.h"

std::optional<double> PubDesign::byName(std::string_view name)
{{
	static constexpr struct {{
		std::string_view name;
		double value;
	}} constants[] = {{{rows}}};
	for (const auto& constant : constants) {{
		if (constant.name == name) {{
			return constant.value;
		}}
	}}
	return std::nullopt;
}}
"""


def read():
    """{name: value as written}"""
    constants = {}
    for line in common.lines("constants.list"):
        match = re.fullmatch(r"(\w+) (\d+(\.\d+)?)", line.text)
        if not match or match[1] in constants:
            raise line.mistake("not a new constant and its value")
        constants[match[1]] = match[2]
    return constants


def generate(output):
    constants = read()
    members = "".join(
        f"\tstatic constexpr {'double' if '.' in value else 'int'} {name} = {value};\n"
        for name, value in constants.items()
    )
    rows = ", ".join(f'{{"{name}", {value}}}' for name, value in constants.items())
    head = common.generated_from("constants.list")
    output.write("vtk/pub/PubDesign.h", head + HEADER.format(constants=members))
    output.write("vtk/pub/PubDesign.cpp", head + SOURCE.format(rows=rows))
