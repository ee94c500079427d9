"""rows.list -> kq/dm/<class>.h and a single source file, which compiles much faster than one for each class"""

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

SOURCE = """
{name}::{name}({arguments})
	: {members}
{{
}}
"""

COPY = """
{name}::{name}(const {name}& other)
	: engine::Object(other),
	  {members}
{{
}}
"""

COLUMN = re.compile(
    r"(?P<filled>\+ )?(?P<name>\w+)(?: (?P<kind>text|number|flag|any))?"
    r"(?: (?:(?P<plain_list>\[\]|\[int\]\??)|"
    r"(?:\[(?P<list>\w+)\]|{(?P<map>\w+) (?P<key>\w+)}|(?P<row>[A-Z]\w*))(?P<optional>\?)?))?"
    r"(?P<needed>!)?"
    r"(?: = (?P<default>\d+|\[\]))?"
    r"(?: as (?P<accessor>\w+)(?: (?P<member>\w+))?)?"
)
# The kinds of plain values: their types in C++, and the functions that read them.
KINDS = {
    None: ("int", "readInt"),
    "number": ("double", "readNumber"),
    "text": ("std::string", "readText"),
    "flag": ("bool", "readFlag"),
    "any": ("engine::Value", None),
}
PLAIN_LISTS = {"[]": "readList", "[int]": "readInts", "[int]?": "readOptionalInts"}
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
        self.value, self.reader = KINDS[self.kind]
        if self.plain_list:
            self.value, self.reader = "engine::Value", PLAIN_LISTS[self.plain_list]
        if self.needed and not self.list:
            if self.nested or self.reader != "readInt":
                raise line.mistake("only whole numbers and lists of rows can be needed")
            self.reader = "readNeededInt"
        if self.nested:
            self.value = f"Found<{self.row}>" if self.row else f"Rows<{self.nested}>"

    def declaration(self):
        default = f" = {self.default}" if self.default and not self.nested else ""
        return common.member(self.value, self.accessor, self.member, default)

    def reading(self):
        row = f'(row, "{self.name}"'
        if not self.nested:
            if not self.reader:
                return f'row["{self.name}"]'
            return self.reader + row + (f", {self.default})" if self.default else ")")
        if self.row:
            return f"{'readOptionalRow' if self.optional else 'readRow'}<{self.row}>{row})"
        key = f', "{self.key}"' if self.key else ""
        missing = f"{self.value}::none()" if self.default else f"{self.value}()"
        if self.needed:
            there = f"readAllRows<{self.nested}>{row})"
            return f'row["{self.name}"].isNone() ? {missing} : {there}' if self.optional else there
        if self.optional or self.default:
            return f"readOptionalRows<{self.nested}>{row}, {missing}{key})"
        return f"readRows<{self.nested}>{row}{key})"

    def copying(self):
        if self.row:
            return f"copyOf(other.{self.member})"
        return f"other.{self.member}" + (".copy()" if self.nested else "")


class Class:
    def __init__(self, name):
        self.name = name
        self.columns = []

    def nested(self):
        return sorted({column.nested for column in self.columns if column.nested})

    def check(self, classes):
        members = set()
        for column in self.columns:
            if column.member in members:
                raise column.line.mistake(f"{column.member} twice in one class")
            members.add(column.member)
            if column.nested:
                nested = classes.get(column.nested) or classes.get(column.nested.removesuffix("DM") + "Columns")
                if not nested:
                    raise column.line.mistake(f"no class {column.nested}")
                if column.key and not any(column.key == other.name for other in nested.columns):
                    raise column.line.mistake(f"no column {column.key} in {column.nested}")

    def constructor(self):
        """The arguments, and each member with its initial value."""
        read = [(column.member, column.reading()) for column in self.columns if not column.filled]
        if read:
            return "const engine::Value& row", read
        arguments = ", ".join(f"{column.value} {column.member}" for column in self.columns)
        return arguments, [(column.member, f"std::move({column.member})") for column in self.columns]

    def header(self):
        nested = self.nested()
        return HEADER.format(
            name=self.name,
            forward="".join(f"\nclass {name};" for name in nested) + "\n" * bool(nested),
            arguments=self.constructor()[0],
            copy=f"\t{self.name}(const {self.name}& other);\n" if nested else "",
            members="".join(column.declaration() for column in self.columns),
        )

    def source(self):
        def initialize(members):
            return ",\n\t  ".join(f"{member}({value})" for member, value in members)

        arguments, members = self.constructor()
        source = SOURCE.format(name=self.name, arguments=arguments, members=initialize(members))
        if self.nested():
            copied = [(column.member, column.copying()) for column in self.columns]
            source += COPY.format(name=self.name, members=initialize(copied))
        return source


def read():
    """{name: class}"""
    classes = {}
    for line in common.lines("rows.list"):
        if not line.indented:
            if not re.fullmatch(r"[A-Z]\w+", line.text) or line.text in classes:
                raise line.mistake("not a new class name")
            latest = classes[line.text] = Class(line.text)
        elif classes:
            latest.columns += [Column(line, text.strip()) for text in line.text.split(",")]
        else:
            raise line.mistake("a column without a class")
    for latest in classes.values():
        latest.check(classes)
    return classes


def generate(output):
    head = common.generated_from("rows.list")
    classes = read()
    for name, row in classes.items():
        output.write(f"kq/dm/{name}.h", head + row.header())
    used = {"ReadRows"}.union(classes, *(row.nested() for row in classes.values()))
    includes = "".join(f'#include "kq/dm/{name}.h"\n' for name in sorted(used))
    output.write("kq/dm/rows.cpp", head + includes + "".join(row.source() for row in classes.values()))
