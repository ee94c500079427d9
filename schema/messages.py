"""messages.list, messages-ids.list -> a class for each message family, the client's dispatcher and the message table"""

import re

import common

FAMILY_HEADER = """\
#pragma once

#include "vtk/interact/MessageFamily.h"
#include "vtk/interact/Request.h"

class AbsInteract{family} : public MessageFamily {{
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
	return {{this, {reply}, SOCKETTYPE_{server}, {id}, {{{sent}}}, {{{stored}}}}};
}}
"""

HANDLER = """
void AbsInteract{family}::{handler}({values})
{{
	dispatchEvent({{{event}, {{{fields}}}}});
}}
"""

PUSH_HANDLER = """
void AbsInteract{family}::{handler}({values})
{{
	receivePush("{name}", engine::Value::list({{{passed}}}), {{{event}, {{{fields}}}}});
}}
"""

# Generated for families without a class of their own in src/kq/interact.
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
{includes}#include "vtk/em/EMError.h"

namespace {{

// A reply that lacks its result code has failed.
engine::Value result(const engine::Value& code)
{{
	return code.isNone() ? engine::Value(EMError::FAILED) : code;
}}

}} // namespace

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

# The names of result codes in replies.
RESULT_CODES = {"em_error", "error"}

# The id of requests that the server doesn't support.
UNKNOWN = "0"


class Message:
    """One message of the list. Names with an @ are values that the client stores, see the list's description."""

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
        self.is_received = self.is_push or self.values
        self.handler = self.name if self.is_push else self.name + "Response"
        self.event = f"{family}_{self.handler}".upper()
        self.sent = [argument for argument in self.arguments if not argument.startswith("@")]
        self.stored = [value for value in self.values if value.startswith("@")]
        if not set(plain(self.stored)) <= set(plain(self.arguments)):
            raise line.mistake("a value with an @ is not among the arguments")

    def write(self, template, **parts):
        return template.format(**{**vars(self), **parts})

    def sender(self):
        return self.write(
            SENDER,
            arguments=parameters(self.arguments),
            reply=self.event if self.is_received else '""',
            sent=", ".join(self.sent),
            stored=", ".join(plain(self.stored)),
        )

    def handler_function(self):
        fields = ", ".join(f'{{"{value}", {value}}}' for value in plain(self.values))
        template = PUSH_HANDLER if self.is_push else HANDLER
        return self.write(
            template, values=parameters(self.values), passed=", ".join(plain(self.values)), fields=fields
        )

    def case(self):
        """Stored values are taken out one by one, in this order, because a server may send the same token twice."""
        passed = [f"values[{place}]" for place in range(1, len(self.values) + 1)]
        if not self.is_push:
            passed = [f"result({value})" if name in RESULT_CODES else value for name, value in zip(self.values, passed)]
        found = ""
        for value in self.stored:
            place = self.values.index(value)
            found += FOUND.format(value=value[1:], place=passed[place])
            passed[place] = value[1:]
        return self.write(CASE, found=found, passed=", ".join(passed))

    def request(self):
        return self.write(REQUEST, passed=", ".join(f'arguments["{name}"]' for name in plain(self.arguments)))

    def row(self):
        return self.write(ROW, arguments=" ".join(self.sent + self.stored), values=" ".join(self.values))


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
            raise line.mistake("a message without a family")
        message = Message(line, *head.groups())
        if not message.id:
            line, message.id = ids.pop((message.family, message.name), (line, None))
        if not message.id or message.id in used:
            raise line.mistake("a missing or repeated id")
        if message.id != UNKNOWN:
            used.add(message.id)
        families[message.family].append(message)
    for line, _ in ids.values():
        raise line.mistake("messages.list has no such message, or gives its id")
    return families


def generate(output):
    head = common.generated_from("messages.list", "messages-ids.list")
    families = read()
    for family, messages in families.items():
        requests = [message for message in messages if not message.is_push]
        received = [message for message in messages if message.is_received]
        output.write(f"vtk/interact/AbsInteract{family}.h", head + FAMILY_HEADER.format(
            family=family,
            events="".join(message.write(EVENT) for message in received),
            senders="".join(f"\tRequest {message.name}({parameters(message.arguments)});\n" for message in requests),
            handlers="".join(
                f"\tvirtual void {message.handler}({parameters(message.values)});\n" for message in received
            ),
        ))
        output.write(f"vtk/interact/AbsInteract{family}.cpp", head + FAMILY_SOURCE.format(
            family=family,
            functions="".join(
                [message.sender() for message in requests] + [message.handler_function() for message in received]
            ),
        ))
        if not (common.SCHEMA.parent / f"src/kq/interact/Interact{family}.h").exists():
            output.write(f"kq/interact/Interact{family}.h", head + SINGLETON.format(family=family))
    known = [message for messages in families.values() for message in messages if message.id != UNKNOWN]
    includes = "".join(f'#include "kq/interact/Interact{family}.h"\n' for family in families)
    output.write("vtk/client/Client.cpp", head + DISPATCHER.format(
        includes=includes,
        cases="".join(message.case() for message in known if message.is_received),
    ))
    output.write("vtk/client/EveryFamily.cpp", head + EVERY_FAMILY.format(
        includes=includes,
        families="".join(NAMED.format(family=family) for family in families),
        requests="".join(message.request() for message in known if not message.is_push),
    ))
    output.write("vtk/client/MessageTable.cpp", head + TABLE.format(rows="".join(message.row() for message in known)))
