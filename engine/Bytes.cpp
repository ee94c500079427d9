#include "engine/Bytes.h"

#include "engine/Log.h"

#include <algorithm>

namespace engine {

namespace {

// Two's complement, but for single bytes, which are never negative.
std::optional<int> numberAt(std::string_view bytes, std::size_t offset, std::size_t width)
{
	if (offset > bytes.size() || bytes.size() - offset < width) {
		return std::nullopt;
	}
	std::uint32_t number = 0;
	for (const char byte : bytes.substr(offset, width)) {
		number = number << 8 | static_cast<unsigned char>(byte);
	}
	return width == 2 ? static_cast<std::int16_t>(number) : static_cast<std::int32_t>(number);
}

} // namespace

std::optional<int> ByteBuffer::readNumber(std::size_t width)
{
	const auto number = numberAt(data, done, width);
	done += number ? width : 0;
	return number;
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

int PackedRecord::byte(std::size_t offset) const
{
	return numberAt(data, offset, 1).value_or(0);
}

int PackedRecord::int16(std::size_t offset) const
{
	return numberAt(data, offset, 2).value_or(0);
}

int PackedRecord::int32(std::size_t offset) const
{
	return numberAt(data, offset, 4).value_or(0);
}

PackedRecords::PackedRecords(const Value& bytes, int length, int most)
    : data(bytes.text()), length(static_cast<std::size_t>(std::max(length, 1))), most(most)
{
}

int PackedRecords::size() const
{
	return static_cast<int>(std::min(data.size() / length, static_cast<std::size_t>(std::max(most, 0))));
}

PackedRecord PackedRecords::operator[](std::int64_t number) const
{
	const bool there = number >= 1 && number <= size();
	return {static_cast<int>(number),
	        there ? data.substr(static_cast<std::size_t>(number - 1) * length, length) : std::string()};
}

bool PackedRecords::overwrite(std::int64_t number, std::string_view bytes, std::size_t offset)
{
	if (number < 1 || number > most || offset > length || bytes.size() > length - offset) {
		log("refused " + std::to_string(bytes.size()) + " bytes for record " + std::to_string(number) + " of at most " +
		    std::to_string(most) + ", each of " + std::to_string(length));
		return false;
	}
	const std::size_t start = static_cast<std::size_t>(number - 1) * length + offset;
	data.resize(std::max(data.size(), start));
	data.replace(start, std::min(bytes.size(), data.size() - start), bytes);
	return true;
}

} // namespace engine
