"""texts*.list -> vtk/locale/<class>.h and .cpp; texts.list begins with a description of the format"""

import re

import common
import enumerations

CLASSES = {"LocaleGlobal": "texts.list", "LocaleEMError": "texts-errors.list", "LocaleUpdate": "texts-update.list"}

HEADER = """\
#pragma once

#include "engine/Value.h"

struct {name} {{
{members}}};
"""

SOURCE = """\
#include "vtk/locale/{name}.h"

#include "vtk/locale/Joined.h"
{includes}
{members}"""


class Entry:
    """A text, or a function that builds one."""

    def __init__(self, line):
        match = re.fullmatch(r"(\w+)(?:\((\w+(?:, \w+)*)\))?(?: (.+))?", line.text)
        if not match or not (match[2] or match[3]):
            raise line.mistake("not a key and its text")
        self.key = match[1]
        self.arguments = match[2].split(", ") if match[2] else []
        self.enumeration = None
        self.labelled = set()
        self.returns = []
        if match[3]:
            self.returns.append("return " + self.expression(line, match[3]))
        else:
            self.enumeration, self.arguments[0] = self.arguments[0], "member"

    def label(self, line, members):
        member, _, text = line.text.partition(" ")
        if member not in members or not text:
            raise line.mistake(f"not a member of {self.enumeration} and its text")
        if member in self.labelled:
            raise line.mistake("this member has a text already")
        self.labelled.add(member)
        self.returns.append(f"if (member == {self.enumeration}::{member}) return {self.expression(line, text)}")

    def expression(self, line, text):
        pieces = re.split(r"\{(\w+)\}", text.replace("\\n", "\n"))
        if not set(pieces[1::2]) <= set(self.arguments):
            raise line.mistake("a value that is not an argument")
        written = [piece if place % 2 else common.literal(piece) for place, piece in enumerate(pieces) if piece]
        return written[0] if len(pieces) == 1 else f"joined({{{', '.join(written)}}})"

    def signature(self, owner=""):
        arguments = ", ".join(f"const engine::Value& {argument}" for argument in self.arguments)
        return f"std::string {owner}{self.key}({arguments})"

    def declaration(self):
        return f"\tstatic {self.signature()};\n" if self.arguments else f"\tstatic const char* const {self.key};\n"

    def definition(self, owner):
        if not self.arguments:
            return f"const char* const {owner}{self.key} = {self.returns[0].removeprefix('return ')};\n"
        returns = self.returns + (['return ""'] if self.enumeration else [])
        return self.signature(owner) + "\n{\n" + "".join(f"\t{line};\n" for line in returns) + "}\n"


def read(name):
    entries = {}
    members = enumerations.read()
    for line in common.lines(name):
        if line.indented:
            entry = next(reversed(entries.values()), None)
            if not entry or not entry.enumeration:
                raise line.mistake("not below a function of an enumeration")
            entry.label(line, members.get(entry.enumeration, ()))
        else:
            entry = Entry(line)
            if entry.key in entries:
                raise line.mistake("a repeated key")
            entries[entry.key] = entry
    return entries.values()


def generate(output):
    for name, source in CLASSES.items():
        entries = read(source)
        head = common.generated_from(source)
        used = sorted({entry.enumeration for entry in entries if entry.enumeration})
        output.write(
            f"vtk/locale/{name}.h",
            head + HEADER.format(name=name, members="".join(entry.declaration() for entry in entries)),
        )
        output.write(
            f"vtk/locale/{name}.cpp",
            head
            + SOURCE.format(
                name=name,
                includes="".join(f'#include "vtk/em/{enumeration}.h"\n' for enumeration in used),
                members="".join(entry.definition(name + "::") for entry in entries),
            ),
        )
