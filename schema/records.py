"""records.list -> vtk/<folder>/<class>.h"""

import re

import common

HEADER = """\
#pragma once

#include "{base_header}"
{opening}
class {name} : public {base} {{
public:
	explicit {name}(const engine::Value& record = {{}})
	{{
		static constexpr Field fields[] = {{{fields}}};
		fill("com.velmic.vtk.{folder}.{name}", fields, record);
	}}
{members}}};
{closing}"""

MEMBER = """
	const engine::Value& get{accessor}() const {{ return {member}; }}
	void set{accessor}(engine::Value to) {{ {member} = std::move(to); }}
	engine::Value {member};
"""


class Class:
    def __init__(self, line, classes):
        match = re.fullmatch(r"(dp|vo|dm)/(?:(\w+)::)?(\w+)(?: : (\w+))?", line.text)
        if not match or match[3] in classes:
            raise line.mistake("not a folder and a new class")
        self.folder, self.space, self.name, base = match.groups()
        if base and base not in classes:
            raise line.mistake("the base class must be defined above")
        self.base = classes.get(base)
        self.fields = dict(self.base.fields) if base else {}  # {the server's name: the member}
        self.members = []

    def add(self, line):
        for text in line.text.removeprefix("+ ").split(", "):
            match = re.fullmatch(r"(\w+)(?: as (\w+))?", text)
            if not match or match[1] in self.fields or match[1] in self.members:
                raise line.mistake(f"not a new field, {text!r}")
            member = match[2] or match[1]
            self.members.append(member)
            if not line.text.startswith("+ "):
                self.fields[match[1]] = member

    def header(self):
        return f"vtk/{self.folder}/{self.name}.h"

    def declaration(self):
        return HEADER.format(
            name=self.name,
            folder=self.folder,
            base=self.base.name if self.base else "Record",
            base_header=self.base.header() if self.base else "vtk/Record.h",
            opening=f"\nnamespace {self.space} {{\n" if self.space else "",
            closing="\n}\n" if self.space else "",
            fields=", ".join(f'{{"{field}", &{self.name}::{member}}}' for field, member in self.fields.items()),
            members="".join(
                MEMBER.format(member=member, accessor=common.accessor("", member)) for member in self.members
            ),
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
    for record in read().values():
        output.write(record.header(), head + record.declaration())
