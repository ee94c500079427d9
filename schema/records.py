"""records.list -> vtk/<folder>/<class>.h and vtk/Records.cpp, which compiles all constructors once"""

import re

import common

HEADER = """\
#pragma once

#include "{base_header}"
{opening}
class {name} : public {base} {{
public:
	explicit {name}(const engine::Value& record = {{}});
{members}}};
{closing}"""

CONSTRUCTOR = """
{scope}{name}::{name}(const engine::Value& record)
{{
	static constexpr Field fields[] = {{
{fields}	}};
	fill("com.velmic.vtk.{folder}.{name}", fields, record);
}}
"""

TYPES = {"int": "int", "time": "std::int64_t", "text": "std::string", "flag": "bool"}


def constant(text):
    return text if text.isdigit() else "PubDesign::" + text


class Field:
    """A field of a record: its name on the server, its member, and what is known of its content."""

    SYNTAX = re.compile(
        r"(?P<name>\w+)(?: as (?P<member>\w+))?"
        r"(?: refill (?P<time>\w+)| \[(?P<list>\w+)\](?: x (?P<most>\w+))?"
        r"| (?P<kind>int|time|text|flag)(?: (?P<lowest>\d+)\.\.(?P<highest>\w+))?| (?P<packed>[A-Z]\w+))?"
        r"(?:: (?P<pushes>.+))?"
    )

    def __init__(self, line, text):
        match = self.SYNTAX.fullmatch(text)
        if not match:
            raise line.mistake(f"not a field, {text!r}")
        self.line = line
        self.__dict__.update(match.groupdict())
        self.member = self.member or self.name
        self.pushes = self.pushes.split(", ") if self.pushes else []
        self.type = TYPES.get("int" if self.time else self.kind, "engine::Value")

    def is_typed(self):
        return bool(self.time or self.list or self.kind or self.packed)

    def declaration(self):
        return common.member(self.type, common.accessor("", self.member), self.member)

    def entry(self, owner):
        limits = f", {self.lowest}, {constant(self.highest)}" if self.highest else ""
        return f'\t\t{{"{self.name}", &{owner}::{self.member}{limits}}},\n'


class Class:
    def __init__(self, line, classes):
        match = re.fullmatch(r"(dp|vo|dm)/(?:(\w+)::)?(\w+)(?: : (\w+))?", line.text)
        if not match or match[3] in classes:
            raise line.mistake("not a folder and a new class")
        self.folder, self.space, self.name, base = match.groups()
        if base and base not in classes:
            raise line.mistake("the base class must be defined above")
        self.base = classes.get(base)
        self.fields = []  # that the servers know
        self.members = []

    def add(self, line):
        text = line.text.removeprefix("+ ")
        for part in [text] if ": " in text else text.split(", "):
            field = Field(line, part)
            if any(field.name == other.name for other in self.all_fields() + self.members):
                raise line.mistake(f"a field of this name exists, {part!r}")
            added = [field, Field(line, f"{field.time} int")] if field.time else [field]
            self.members += added
            self.fields += [] if line.text.startswith("+ ") else added

    def all_fields(self):
        return (self.base.all_fields() if self.base else []) + self.fields

    def header(self):
        return f"vtk/{self.folder}/{self.name}.h"

    def declaration(self):
        return HEADER.format(
            name=self.name,
            base=self.base.name if self.base else "Record",
            base_header=self.base.header() if self.base else "vtk/Record.h",
            opening=f"\nnamespace {self.space} {{\n" if self.space else "",
            closing="\n}\n" if self.space else "",
            members="".join(field.declaration() for field in self.members),
        )

    def constructor(self):
        return CONSTRUCTOR.format(
            scope=f"{self.space}::" if self.space else "",
            name=self.name,
            folder=self.folder,
            fields="".join(field.entry(self.name) for field in self.all_fields()),
        )


def read():
    """{name: class}"""
    classes = {}
    for line in common.lines("records.list"):
        if not line.indented:
            latest = Class(line, classes)
            classes[latest.name] = latest
        elif classes:
            latest.add(line)
        else:
            raise line.mistake("a field without a class")
    return classes


def generate(output):
    head = common.generated_from("records.list")
    classes = read().values()
    for record in classes:
        output.write(record.header(), head + record.declaration())
    includes = sorted([record.header() for record in classes] + ["vtk/pub/PubDesign.h"])
    output.write(
        "vtk/Records.cpp",
        head + "".join(f'#include "{header}"\n' for header in includes) + "".join(r.constructor() for r in classes),
    )
