/*
 * Reads and writes the fields of packed records and replaces records within a collection. The
 * length of a field chooses its form: 1 or 2 bytes, and 4 for any other length.
 */
#include "vtk/Packing.h"

#include "engine/Log.h"

#include <algorithm>

namespace packed {

void Reader::operator()(int& number, int length)
{
	const auto read = length == 1 ? bytes.readByte() : length == 2 ? bytes.readInt16() : bytes.readInt32();
	number = read.value_or(0);
	if (!read) {
		// Otherwise a shorter field behind this one could still be read from the bytes left over.
		bytes.moveToEnd();
	}
}

// The server's seconds since 1970 have no sign, so that 4 bytes last beyond 2038.
void Reader::operator()(std::int64_t& time, int length)
{
	int number = 0;
	(*this)(number, length);
	time = static_cast<std::uint32_t>(number);
}

void Reader::skip(int length)
{
	if (!bytes.read(static_cast<std::size_t>(length))) {
		bytes.moveToEnd();
	}
}

void Writer::operator()(std::int64_t number, int length)
{
	switch (length) {
	case 1: bytes.writeByte(static_cast<int>(number)); break;
	case 2: bytes.writeInt16(static_cast<int>(number)); break;
	// Keeps the lower 32 bits, so times beyond 2038 come back unchanged from Reader.
	default: bytes.writeInt32(static_cast<int>(number));
	}
}

bool overwrite(engine::Value& records, const Place& place, std::string_view bytes)
{
	const auto [number, length, most, offset] = place;
	// With single bytes and at most 10 records, 3 bytes still fit from number 8 on.
	if (number < 1 || number > most || std::ssize(bytes) > (length == 1 ? most - number + 1 : length - offset)) {
		engine::log("ignored a change of " + std::to_string(bytes.size()) + " bytes to record " +
		            std::to_string(number) + ": there are at most " + std::to_string(most) + " records of " +
		            std::to_string(length) + " bytes");
		return false;
	}
	std::string all = records.text();
	// Record 3 of 4 bytes with offset 2 begins at byte 10.
	const auto start = static_cast<std::size_t>((number - 1) * length + offset);
	all.resize(std::max(all.size(), start));
	// Replaces what is there and appends the rest.
	all.replace(start, std::min(bytes.size(), all.size() - start), bytes);
	records = engine::Bytes{std::move(all)};
	return true;
}

} // namespace packed
