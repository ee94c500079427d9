"""player.list -> vtk/PlayerFields.cpp, practice/PlayerData.h and practice/PlayerData.cpp"""

import re

import common
import messages
import packed

TABLE = """\
#include "vtk/PlayerField.h"
{includes}#include "vtk/pub/PubDesign.h"

std::span<const PlayerField> PlayerField::all()
{{
	static constexpr PlayerField fields[] = {{
{rows}	}};
	return fields;
}}
"""

DATA = """\
#pragma once

#include "practice/Numbered.h"
#include "practice/Refill.h"
#include "vtk/PlayerField.h"
{includes}
#include <string>

namespace packed {{
{declarations}}} // namespace packed

namespace practice {{

// Everything that a client gets to know about its player. Who uses a list includes its records, such as
// "vtk/packed/Gem.h", so that a changed record compiles only what needs it.
struct PlayerData {{
	PlayerData();
	PlayerData(const PlayerData& other);
	PlayerData& operator=(const PlayerData& other);
	~PlayerData();

{members}
	static void visit(auto&& field)
	{{
		const auto fields = PlayerField::all();
{visits}	}}
	bool operator==(const PlayerData& other) const;
}};

}} // namespace practice
"""

SOURCE = """\
#include "practice/PlayerData.h"

{includes}
namespace practice {{

PlayerData::PlayerData() = default;
PlayerData::PlayerData(const PlayerData& other) = default;
PlayerData& PlayerData::operator=(const PlayerData& other) = default;
PlayerData::~PlayerData() = default;
bool PlayerData::operator==(const PlayerData& other) const = default;

}} // namespace practice
"""

TYPES = {"int": "int", "time": "std::int64_t", "text": "std::string", "flag": "bool"}


def constant(text):
    return text if text.isdigit() else "PubDesign::" + text


class Field:
    """One line of the list: the member's type, and what the table says about it."""

    def __init__(self, line, records, pushes):
        kind = r"refill (\w+)|\[(\w+)\](?: x (\w+))?|(\w+)(?: (\d+)\.\.(\w+))?"
        match = re.fullmatch(rf"(\w+) (?:{kind})(?:: (.+))?", line.text)
        if not match:
            raise line.mistake("not a field")
        self.name, time, record, most, kind, lowest, highest, told = match.groups()
        self.row = [f'.name = "{self.name}"']
        self.packed = None
        if time:
            self.type = "Refill"
            self.row.append(f'.time = "{time}"')
        elif record:
            self.type = f"Numbered<packed::{record}>"
            self.packed = record
            self.row.append(f".length = packed::{record}::length")
            self.row += [f".most = {constant(most)}"] if most else []
        else:
            self.type = TYPES.get(kind, f"packed::{kind}")
            self.row += [f".lowest = {lowest}, .highest = {constant(highest)}"] if highest else []
            self.packed = None if kind in TYPES else kind
        for push in told.split(", ") if told else []:
            name, _, first = push.rstrip(")").partition("(")
            if name not in pushes:
                raise line.mistake(f"no push {name}")
            brings_record = record and len(pushes[name].values) == 2
            self.row.append(f'.{"recordPush" if brings_record else "push"} = "{name}"')
            self.row += [f".offset = {records[record].offsets[first]}"] if first else []


def generate(output):
    records = packed.read()
    pushes = {message.name: message for message in messages.read()["User"] if message.is_push}
    fields = [Field(line, records, pushes) for line in common.lines("player.list")]
    head = common.generated_from("player.list")
    lists = {field.packed for field in fields if field.packed and field.type.startswith("Numbered")}
    single = {field.packed for field in fields if field.packed} - lists
    includes = packed.include(map(packed.header, sorted(lists | single)))
    output.write("vtk/PlayerFields.cpp", head + TABLE.format(
        includes=includes,
        rows="".join(f"\t\t{{{', '.join(field.row)}}},\n" for field in fields),
    ))
    output.write("practice/PlayerData.cpp", head + SOURCE.format(includes=includes))
    output.write("practice/PlayerData.h", head + DATA.format(
        includes=packed.include(map(packed.header, sorted(single))),
        declarations="".join(f"struct {record};\n" for record in sorted(lists)),
        members="".join(f"\t{field.type} {field.name}{'' if field.packed in lists else ' = {}'};\n" for field in fields),
        visits="".join(
            f"\t\tfield(fields[{place}], &PlayerData::{field.name});\n" for place, field in enumerate(fields)
        ),
    ))
