/*
 * Puts messages into frames and takes them out again: `of` writes the length before the body,
 * `add` appends behind the unread bytes, and `next` cuts out one message per call.
 */
#include "vtk/client/Frames.h"

#include "engine/Amf3.h"

namespace {

// The decoded message needs up to sixty times as much memory.
constexpr int longestMessage = 1 << 21;

} // namespace

std::string Frames::of(const engine::Value& message)
{
	const std::string body = engine::writeAmf3(message);
	engine::ByteBuffer frame;
	frame.writeInt32(static_cast<int>(body.size()));
	frame.write(body);
	return frame.content();
}

void Frames::add(std::string_view bytes)
{
	const std::size_t unread = arrived.position();
	arrived.moveToEnd();
	arrived.write(bytes);
	arrived.moveTo(unread);
}

std::optional<std::string> Frames::next()
{
	const std::size_t unread = arrived.position();
	const auto length = arrived.readInt32();
	isBroken = isBroken || (length && (*length < 0 || *length > longestMessage));
	auto message = length && !isBroken ? arrived.read(static_cast<std::size_t>(*length)) : std::nullopt;
	if (!message) {
		// Back to before the length, so that a later call reads it again with more bytes. Only
		// here are the bytes of earlier messages dropped.
		arrived.moveTo(unread);
		arrived.dropRead();
	}
	return message;
}
