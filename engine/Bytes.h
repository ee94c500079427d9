#pragma once

#include <cstddef>
#include <optional>
#include <string>
#include <string_view>
#include <utility>

namespace engine {

// A byte string with a read and write position, which counts from 1. Numbers are big-endian.
//
// Reading or moving past the end fails without changing the position.
class ByteBuffer {
public:
	ByteBuffer() = default;
	explicit ByteBuffer(std::string content) : data(std::move(content)) {}

	std::optional<int> readByte();
	std::optional<int> readInt16();
	std::optional<int> readInt32();
	std::optional<std::string> read(std::size_t count);

	// Overwrites the bytes at the position and appends the rest.
	void write(std::string_view bytes);
	void writeByte(int number) { writeNumber(number, 1); }
	void writeInt16(int number) { writeNumber(number, 2); }
	void writeInt32(int number) { writeNumber(number, 4); }

	std::size_t position() const { return done + 1; }
	// The last valid position is the one behind the last byte.
	bool moveTo(std::size_t position);
	void moveToEnd() { done = data.size(); }
	std::size_t bytesLeft() const { return data.size() - done; }
	const std::string& content() const { return data; }
	// Removes everything before the position, which becomes 1.
	void dropRead();

private:
	std::optional<int> readNumber(std::size_t width);
	void writeNumber(int number, std::size_t width);

	std::string data;
	std::size_t done = 0;
};

} // namespace engine
