"""The class User of records.list -> vtk/PlayerFields.cpp, practice/PlayerData.h and practice/PlayerData.cpp"""

import common
import messages
import packed
import records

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


class Member:
    """A field of the record that the practice server keeps: the member's type, and what the table says about it."""

    def __init__(self, field, layouts, pushes):
        self.name = field.name
        self.row = [f'.name = "{field.name}"']
        self.packed = field.list or field.packed
        self.is_list = bool(field.list)
        if field.time:
            self.type = "Refill"
            self.row.append(f'.time = "{field.time}"')
        elif field.list:
            self.type = f"Numbered<packed::{field.list}>"
            self.row.append(f".length = packed::{field.list}::length")
            self.row += [f".most = {records.constant(field.most)}"] if field.most else []
        else:
            self.type = f"packed::{field.packed}" if field.packed else field.type
        for push in field.pushes:
            name, _, first = push.rstrip(")").partition("(")
            if name not in pushes:
                raise field.line.mistake(f"no push {name}")
            brings_record = field.list and len(pushes[name].values) == 2
            self.row.append(f'.{"recordPush" if brings_record else "push"} = "{name}"')
            self.row += [f".offset = {layouts[field.list].offsets[first]}"] if first else []


def generate(output):
    layouts = packed.read()
    pushes = {message.name: message for message in messages.read()["User"] if message.is_push}
    fields = records.read()["User"].fields
    # The member of an amount that grows holds the time until it does so, too.
    times = {field.time for field in fields}
    members = [Member(field, layouts, pushes) for field in fields if field.is_typed() and field.name not in times]
    head = common.generated_from("records.list")
    lists = {member.packed for member in members if member.is_list}
    single = {member.packed for member in members if member.packed} - lists
    includes = packed.include(map(packed.header, sorted(lists | single)))
    output.write("vtk/PlayerFields.cpp", head + TABLE.format(
        includes=includes,
        rows="".join(f"\t\t{{{', '.join(member.row)}}},\n" for member in members),
    ))
    output.write("practice/PlayerData.cpp", head + SOURCE.format(includes=includes))
    output.write("practice/PlayerData.h", head + DATA.format(
        includes=packed.include(map(packed.header, sorted(single))),
        declarations="".join(f"struct {record};\n" for record in sorted(lists)),
        members="".join(
            f"\t{member.type} {member.name}{'' if member.packed in lists else ' = {}'};\n" for member in members
        ),
        visits="".join(
            f"\t\tfield(fields[{place}], &PlayerData::{member.name});\n" for place, member in enumerate(members)
        ),
    ))
