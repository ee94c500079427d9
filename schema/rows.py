"""rows.list -> kq/dm/<class>.h and .cpp"""

import re

import common

HEADER = """\
#pragma once

#include "kq/dm/Rows.h"
{forward}
class {name} : public engine::Object {{
public:
	{name}() = default;
	explicit {name}({arguments});
{copy}{members}}};
"""

MEMBER = """
	{virtual}{type} get{accessor}() const {{ return {member}; }}
	{virtual}void set{accessor}({value} to) {{ {member} = std::move(to); }}
	{value} {member}{default};
"""

SOURCE = """\
#include "kq/dm/{name}.h"

#include "kq/dm/ReadRows.h"
{includes}
{name}::{name}({arguments})
	: {built}
{{
}}
"""

COPY = """
{name}::{name}(const {name}& other)
	: engine::Object(other),
	  {copied}
{{
}}
"""

COLUMN = re.compile(
    r"(?P<filled>\+ )?(?P<name>\w+)"
    r"(?: (?:(?P<plain_list>\[\])|\[(?P<list>\w+)\]|{(?P<map>\w+) (?P<key>\w+)}|(?P<row>[A-Z]\w*))(?P<optional>\?)?)?"
    r"(?: = (?P<default>\d+|\[\]))?"
    r"(?: as (?P<accessor>\w+)(?: (?P<member>\w+))?)?"
    r"(?P<virtual> virtual)?"
)
KEYWORDS = {"requires", "default", "operator", "class"}


class Column:
    def __init__(self, line, text):
        match = COLUMN.fullmatch(text)
        if not match:
            raise line.mistake(f"not a column, {text!r}")
        self.line = line
        self.__dict__.update(match.groupdict())
        self.nested = self.list or self.map or self.row
        self.accessor = self.accessor or common.accessor("", self.name)
        self.member = self.member or self.name + "_" * (self.name in KEYWORDS)
        self.value = "engine::Value"
        if self.nested:
            self.value = f"std::shared_ptr<{self.row}>" if self.row else f"Rows<{self.nested}>"

    def declaration(self):
        return MEMBER.format(
            virtual="virtual " if self.virtual else "",
            # One that computes what it returns has nothing to refer to.
            type=self.value if self.virtual else f"const {self.value}&",
            accessor=self.accessor,
            member=self.member,
            value=self.value,
            default=f" = {self.default}" if self.default and not self.nested else "",
        )

    def reading(self):
        there = f'row["{self.name}"]'
        if self.plain_list:
            there = f'readList(row, "{self.name}")'
        elif self.row:
            there = f'readRow<{self.row}>(row, "{self.name}")'
        elif self.nested:
            key = f', "{self.key}"' if self.map else ""
            there = f'readRows<{self.nested}>(row, "{self.name}"{key})'
        if self.optional or self.default:
            otherwise = f"{self.value}({'' if self.nested else self.default})"
            if self.default == "[]":
                otherwise = f"{self.value}::none()"
            there = f'row["{self.name}"].isNone() ? {otherwise} : {there}'
        return f"{self.member}({there})"

    def copying(self):
        other = f"other.{self.member}"
        if self.nested:
            other = f"copyOf({other})" if self.row else f"{other}.copy()"
        return f"{self.member}({other})"


def read():
    """{class: its columns}"""
    classes = {}
    for line in common.lines("rows.list"):
        if not line.indented:
            if not re.fullmatch(r"[A-Z]\w+", line.text) or line.text in classes:
                raise line.mistake("not a new class name")
            columns = classes[line.text] = []
            continue
        if not classes:
            raise line.mistake("a column without a class")
        columns += [Column(line, text.strip()) for text in line.text.split(",")]
    check(classes)
    return classes


def check(classes):
    for columns in classes.values():
        members = set()
        for column in columns:
            if column.member in members:
                raise column.line.mistake(f"{column.member} twice in one class")
            members.add(column.member)
            if column.nested:
                nested = classes.get(column.nested) or classes.get(column.nested.removesuffix("DM") + "Columns")
                if not nested:
                    raise column.line.mistake(f"no class {column.nested}")
                if column.map and not any(column.key == other.name for other in nested):
                    raise column.line.mistake(f"no column {column.key} in {column.nested}")


def generate(output):
    separator = ",\n\t  "
    for name, columns in read().items():
        nested = sorted({column.nested for column in columns if column.nested})
        arguments = "const engine::Value& row"
        built = [column.reading() for column in columns if not column.filled]
        if not built:
            arguments = ", ".join(f"{column.value} {column.member}" for column in columns)
            built = [f"{column.member}(std::move({column.member}))" for column in columns]
        output.write(f"kq/dm/{name}.h", HEADER.format(
            name=name,
            arguments=arguments,
            forward="".join(f"\nclass {row};" for row in nested) + "\n" * bool(nested),
            copy=f"\t{name}(const {name}& other);\n" if nested else "",
            members="".join(column.declaration() for column in columns),
        ))
        source = SOURCE.format(
            name=name,
            arguments=arguments,
            includes="".join(f'#include "kq/dm/{row}.h"\n' for row in nested),
            built=separator.join(built),
        )
        if nested:
            source += COPY.format(name=name, copied=separator.join(column.copying() for column in columns))
        output.write(f"kq/dm/{name}.cpp", source)
