"""packed.list -> vtk/packed/<record>.h, and vtk/Packed.cpp, which compiles the functions for each record once"""

import re

import common

HEADER = """\
#pragma once

{includes}{arrays}
namespace packed {{
{record}
}} // namespace packed

{templates}"""

SOURCE = """\
{includes}
{templates}"""

TEMPLATES = """\
template packed::{name} packed::read<packed::{name}>(std::string_view);
template std::vector<packed::Entry<packed::{name}>> unpack<packed::{name}>(const engine::Value&, int);
"""

# Readers and writers of a record visit its fields together with their lengths.
RECORD = """
struct {name} {{
	static constexpr int length = {length};

{members}
	static void visit(auto& record, auto&& field)
	{{
{visits}	}}
	bool operator==(const {name}&) const = default;
}};
"""

SHORTENED = """
struct {name} : {whole} {{
	static constexpr int length = {length};

	bool operator==(const {name}&) const = default;
}};
"""


def header(name):
    return f"vtk/packed/{name}.h"


def include(headers):
    return "".join(f'#include "{header}"\n' for header in headers)


# The kinds of numbers: their lengths and C++ types.
NUMBERS = {"1": (1, "int"), "2": (2, "int"), "4": (4, "int"), "time": (4, "std::int64_t")}


class Fields:
    """Fields that follow each other in a record."""

    def __init__(self, line, text, records):
        self.length = 0
        self.offsets = {}
        self.members = {}  # {name: type}
        self.visits = []  # lines of C++
        self.parts = set()  # the records of which fields consist
        for part in text.split(", "):
            match = re.fullmatch(r"(\w+) (\w+)(?: x (\d+))?", part)
            if not match or not (match[2] in NUMBERS or match[2] in records or match[1] == "unused"):
                raise line.mistake(f"not a field, {part!r}")
            self.add(*match.groups(), records)

    def add(self, name, kind, count, records):
        self.offsets[name] = self.length
        if name == "unused":
            self.length += int(kind)
            self.visits.append(f"field.skip({kind});")
            return
        value = "part" if count else f"record.{name}"
        if kind in NUMBERS:
            length, member = NUMBERS[kind]
            visit = f"field({value}, {length});"
        else:
            length, member = records[kind].length, kind
            visit = f"{kind}::visit({value}, field);"
            self.parts.add(kind)
        self.length += length * int(count or 1)
        self.members[name] = f"std::array<{member}, {count}>" if count else member
        self.visits += [f"for (auto& part : record.{name}) {{", f"\t{visit}", "}"] if count else [visit]


class Record(Fields):
    """One record of the list. Where its first field is a kind, the other fields depend on it."""

    def __init__(self, line, name, text, records):
        super().__init__(line, text, records)
        self.name = name
        self.kind = next(iter(self.members))
        self.common = self.length
        self.kinds = []  # [(names of some kinds, their Fields)]

    def add_kinds(self, line, records):
        match = re.fullmatch(r"([A-Z_ ]+): (.+)", line.text)
        if not match:
            raise line.mistake("not some kinds and their fields")
        fields = Fields(line, match[2], records)
        self.length = max(self.length, self.common + fields.length)
        self.members |= fields.members
        self.parts |= fields.parts
        self.kinds.append((match[1].split(), fields))

    def enumeration(self):
        return "EM" + self.kind[3].upper() + self.kind[4:]

    def includes(self):
        enumeration = [f"vtk/em/{self.enumeration()}.h"] if self.kinds else []
        return ["vtk/Packing.h", *enumeration, *(header(part) for part in sorted(self.parts))]

    def switch(self):
        """The fields of all kinds. Shorter kinds are filled up, so that a record can be part of another one."""
        if not self.kinds:
            return []
        whole = self.length - self.common
        switch = [f"switch (record.{self.kind}) {{"]
        for names, fields in self.kinds:
            switch += [f"case {self.enumeration()}::{name}:" for name in names]
            rest = [f"field.skip({whole - fields.length});"] * (fields.length < whole)
            switch += [f"\t{visit}" for visit in [*fields.visits, *rest, "break;"]]
        return [*switch, f"default: field.skip({whole});", "}"]

    def declaration(self):
        return RECORD.format(
            name=self.name,
            length=self.length,
            members="".join(f"\t{member} {name} = {{}};\n" for name, member in self.members.items()),
            visits="".join(f"\t\t{line}\n" for line in self.visits + self.switch()),
        )


class Shortened:
    """A record that leaves out the end of another one."""

    def __init__(self, name, length, whole):
        self.name, self.length, self.whole = name, int(length), whole
        self.offsets = whole.offsets

    def includes(self):
        return [header(self.whole.name)]

    def declaration(self):
        return SHORTENED.format(name=self.name, length=self.length, whole=self.whole.name)


def read():
    """{name: record}"""
    records = {}
    for line in common.lines("packed.list"):
        if line.indented:
            records[latest].add_kinds(line, records)
            continue
        match = re.fullmatch(r"(\w+) (?:= the first (\d+) bytes of (\w+)|(.+))", line.text)
        if not match or match[1] in records:
            raise line.mistake("not a new record")
        latest, length, whole, fields = match.groups()
        records[latest] = (
            Shortened(latest, length, records[whole]) if whole else Record(line, latest, fields, records)
        )
    return records


def generate(output):
    records = read()
    note = common.generated_from("packed.list")
    for name, record in records.items():
        templates = TEMPLATES.format(name=name).replace("template ", "extern template ")
        declaration = record.declaration()
        output.write(header(name), note + HEADER.format(
            includes=include(record.includes()),
            arrays="\n#include <array>\n" if "std::array" in declaration else "",
            record=declaration,
            templates=templates,
        ))
    output.write("vtk/Packed.cpp", note + SOURCE.format(
        includes=include(map(header, sorted(records))),
        templates="".join(TEMPLATES.format(name=name) for name in records),
    ))
