"""messages.list -> a class for each family of messages, the client's dispatcher and the table of all messages"""

import re

import common

FAMILY_HEADER = """\
#pragma once

#include "api/EventProtocol.h"
#include "vtk/interact/Request.h"

class AbsInteract{family} : public EventProtocol {{
public:
{events}
{senders}
{handlers}}};
"""

EVENT = """\
	static constexpr std::string_view {event} = "{event}";
"""

FAMILY_SOURCE = """\
#include "vtk/interact/AbsInteract{family}.h"

#include "vtk/constant/SocketType.h"
{functions}"""

SENDER = """
Request AbsInteract{family}::{name}({arguments})
{{
	return {{this, {reply}, SOCKETTYPE_{server}, {id}, {{{sent}}}, {{{kept}}}}};
}}
"""

HANDLER = """
void AbsInteract{family}::{handler}({values})
{{
	dispatchEvent({{{event}, {{{fields}}}}});
}}
"""

# A family that does more than send and tell has its class in src/, which is looked at first.
SINGLETON = """\
#pragma once

#include "engine/Single.h"
#include "vtk/interact/AbsInteract{family}.h"

class Interact{family} : public AbsInteract{family} {{
public:
	static Interact{family}& getInstance() {{ return engine::single<Interact{family}>(); }}
}};
"""

DISPATCHER = """\
#include "vtk/client/Client.h"

#include "kq/model/Cache.h"
{includes}
void Client::receivedData(const engine::Value& message)
{{
	const engine::Value& values = message[2];
	switch (message[1].integer()) {{
{cases}	}}
}}
"""

CASE = """\
	case {id}: {{
{found}		return Interact{family}::getInstance().{handler}({passed});
	}}
"""

FOUND = """\
		const engine::Value {value} = Cache::getInstance().pop({place});
"""

TABLE = """\
#include "vtk/client/Message.h"

const std::vector<Message>& Message::all()
{{
	static constexpr Row rows[] = {{{rows}}};
	static const std::vector<Message> messages(std::begin(rows), std::end(rows));
	return messages;
}}
"""

ROW = """
		{{{id}, "{family}", "{name}", "{arguments}", "{values}"}},"""


EVERY_FAMILY = """\
#include "vtk/client/EveryFamily.h"

{includes}
EventProtocol* familyNamed(std::string_view name)
{{
{families}	return nullptr;
}}

Request requestFor(const Message& message, const engine::Value& arguments)
{{
	switch (message.id) {{
{requests}	default: return {{}};
	}}
}}
"""

NAMED = """\
	if (name == "{family}") {{
		return &Interact{family}::getInstance();
	}}
"""

REQUEST = """\
	case {id}: return Interact{family}::getInstance().{name}({passed});
"""

# The id of what the server doesn't know.
UNKNOWN = "0"


class Message:
    """One line of the list. What stands there with an @ is kept by the client; a number travels in its place."""

    def __init__(self, line, family, server):
        match = re.fullmatch(r"(?:(\d+) )?(\w+)\(([@\w, ]*)\)(?: -> ([@\w, ]+))?", line.text)
        if not match:
            raise line.mistake("not a message")
        self.family, self.server = family, server.upper()
        self.id, self.name = match[1], match[2]
        self.arguments, self.values = (text.split(", ") if text else [] for text in match.group(3, 4))
        self.is_push = self.name.startswith("push")
        if self.is_push:
            self.arguments, self.values = [], self.arguments
        self.is_heard = self.is_push or self.values
        self.handler = self.name if self.is_push else self.name + "Response"
        self.event = f"{family}_{self.handler}".upper()
        self.sent = [argument for argument in self.arguments if not argument.startswith("@")]
        self.kept = [value for value in self.values if value.startswith("@")]
        if not set(plain(self.kept)) <= set(plain(self.arguments)):
            raise line.mistake("a value comes back that was never kept")

    def write(self, template, **parts):
        return template.format(**{**vars(self), **parts})

    def sender(self):
        return self.write(
            SENDER,
            arguments=parameters(self.arguments),
            reply=self.event if self.is_heard else '""',
            sent=", ".join(self.sent),
            kept=", ".join(plain(self.kept)),
        )

    def hearing(self):
        fields = ", ".join(f'{{"{value}", {value}}}' for value in plain(self.values))
        return self.write(HANDLER, values=parameters(self.values), fields=fields)

    def case(self):
        """Kept values are looked up one after the other: a server may name the same place twice."""
        passed = [f"values[{place}]" for place in range(1, len(self.values) + 1)]
        found = ""
        for value in self.kept:
            place = self.values.index(value)
            found += FOUND.format(value=value[1:], place=passed[place])
            passed[place] = value[1:]
        return self.write(CASE, found=found, passed=", ".join(passed))

    def request(self):
        return self.write(REQUEST, passed=", ".join(f'arguments["{name}"]' for name in plain(self.arguments)))

    def row(self):
        return self.write(ROW, arguments=" ".join(self.sent + self.kept), values=" ".join(self.values))


def plain(names):
    return [name.removeprefix("@") for name in names]


def parameters(names):
    return ", ".join(f"const engine::Value& {name}" for name in plain(names))


def read_ids():
    """{(family, name): (line, id)}"""
    ids = {}
    family = None
    for line in common.lines("messages-ids.list"):
        if not line.indented:
            family = line.text
            continue
        match = re.fullmatch(r"(\w+) (\d+)", line.text)
        if not match or (family, match[1]) in ids:
            raise line.mistake("not a new message and its id")
        ids[family, match[1]] = line, match[2]
    return ids


def read():
    """{family: its messages}"""
    families = {}
    ids = read_ids()
    used = set()
    for line in common.lines("messages.list"):
        if not line.indented:
            head = re.fullmatch(r"(\w+) (login|app)", line.text)
            if not head or head[1] in families:
                raise line.mistake("not a new family and its server")
            families[head[1]] = []
            continue
        if not families:
            raise line.mistake("not below a family")
        message = Message(line, *head.groups())
        if not message.id:
            line, message.id = ids.pop((message.family, message.name), (line, None))
        if not message.id or message.id in used:
            raise line.mistake("no id of its own")
        if message.id != UNKNOWN:
            used.add(message.id)
        families[message.family].append(message)
    for line, _ in ids.values():
        raise line.mistake("no message waits for this id")
    return families


def generate(output):
    families = read()
    for family, messages in families.items():
        asked = [message for message in messages if not message.is_push]
        heard = [message for message in messages if message.is_heard]
        output.write(f"vtk/interact/AbsInteract{family}.h", FAMILY_HEADER.format(
            family=family,
            events="".join(message.write(EVENT) for message in heard),
            senders="".join(f"\tRequest {message.name}({parameters(message.arguments)});\n" for message in asked),
            handlers="".join(f"\tvirtual void {message.handler}({parameters(message.values)});\n" for message in heard),
        ))
        output.write(f"vtk/interact/AbsInteract{family}.cpp", FAMILY_SOURCE.format(
            family=family,
            functions="".join([message.sender() for message in asked] + [message.hearing() for message in heard]),
        ))
        if not (common.SCHEMA.parent / f"src/kq/interact/Interact{family}.h").exists():
            output.write(f"kq/interact/Interact{family}.h", SINGLETON.format(family=family))
    known = [message for messages in families.values() for message in messages if message.id != UNKNOWN]
    includes = "".join(f'#include "kq/interact/Interact{family}.h"\n' for family in families)
    output.write("vtk/client/Client.cpp", DISPATCHER.format(
        includes=includes,
        cases="".join(message.case() for message in known if message.is_heard),
    ))
    output.write("vtk/client/EveryFamily.cpp", EVERY_FAMILY.format(
        includes=includes,
        families="".join(NAMED.format(family=family) for family in families),
        requests="".join(message.request() for message in known if not message.is_push),
    ))
    output.write("vtk/client/MessageTable.cpp", TABLE.format(rows="".join(message.row() for message in known)))
