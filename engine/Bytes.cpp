/*
 * Reads and writes big-endian numbers and raw bytes at one shared position, which each successful
 * access moves on. A read that asks for more than is left returns nothing and leaves the position
 * alone.
 */
#include "engine/Bytes.h"

#include <algorithm>
#include <cstdint>

namespace engine {

// Two's complement, except for single bytes, which are never negative.
std::optional<int> ByteBuffer::readNumber(std::size_t width)
{
	if (bytesLeft() < width) {
		return std::nullopt;
	}
	std::uint32_t number = 0;
	for (const char byte : std::string_view(data).substr(done, width)) {
		number = number << 8 | static_cast<unsigned char>(byte);
	}
	done += width;
	// The bytes FF FE become -2, while a single FF stays 255.
	return width == 2 ? static_cast<std::int16_t>(number) : static_cast<std::int32_t>(number);
}

std::optional<int> ByteBuffer::readByte()
{
	return readNumber(1);
}

std::optional<int> ByteBuffer::readInt16()
{
	return readNumber(2);
}

std::optional<int> ByteBuffer::readInt32()
{
	return readNumber(4);
}

std::optional<std::string> ByteBuffer::read(std::size_t count)
{
	if (count > bytesLeft()) {
		return std::nullopt;
	}
	done += count;
	return data.substr(done - count, count);
}

void ByteBuffer::write(std::string_view bytes)
{
	// Overwrites what lies ahead and appends the rest: four bytes written with one left replace
	// that one and add three.
	data.replace(done, std::min(bytes.size(), bytesLeft()), bytes);
	done += bytes.size();
}

void ByteBuffer::writeNumber(int number, std::size_t width)
{
	std::string bytes(width, '\0');
	for (std::size_t i = 0; i < width; ++i) {
		bytes[width - 1 - i] = static_cast<char>(static_cast<std::uint32_t>(number) >> 8 * i);
	}
	write(bytes);
}

bool ByteBuffer::moveTo(std::size_t position)
{
	// Positions count from 1, and the one just behind the last byte is allowed for appending.
	if (position < 1 || position > data.size() + 1) {
		return false;
	}
	done = position - 1;
	return true;
}

void ByteBuffer::dropRead()
{
	data.erase(0, done);
	done = 0;
}

} // namespace engine
