#pragma once

#include "engine/Value.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

// Bytes with a position that counts from 1. Numbers are big-endian.
//
// What would reach past the end is not done: the position stays, and the answer is none or false.
class ByteBuffer {
public:
	ByteBuffer() = default;
	explicit ByteBuffer(std::string content) : data(std::move(content)) {}

	std::optional<int> readByte();
	std::optional<int> readInt16();
	std::optional<int> readInt32();
	std::optional<std::string> read(std::size_t count);

	// Over what lies at the position, and on behind the end.
	void write(std::string_view bytes);
	void writeByte(int number) { writeNumber(number, 1); }
	void writeInt16(int number) { writeNumber(number, 2); }
	void writeInt32(int number) { writeNumber(number, 4); }

	std::size_t position() const { return done + 1; }
	// At most just behind the last byte.
	bool moveTo(std::size_t position);
	void moveToEnd() { done = data.size(); }
	std::size_t bytesLeft() const { return data.size() - done; }
	const std::string& content() const { return data; }
	// Forgets everything before the position, which becomes 1.
	void dropRead();

private:
	std::optional<int> readNumber(std::size_t width);
	void writeNumber(int number, std::size_t width);

	std::string data;
	std::size_t done = 0;
};

// One record of a packed collection. Its fields are read by their offsets from 0; past its end lie zeros.
class PackedRecord {
public:
	PackedRecord(int number, std::string bytes) : place(number), data(std::move(bytes)) {}

	// From 1: what servers and screens know the record by.
	int number() const { return place; }
	int byte(std::size_t offset) const;
	int int16(std::size_t offset) const;
	int int32(std::size_t offset) const;
	const std::string& bytes() const { return data; }

private:
	int place;
	std::string data;
};

// A byte string of records that all have the same length, as the player's collections travel:
//
//	for (const PackedRecord& gem : PackedRecords(user.getGems(), GEM_BYTE_LENGTH, MAX_GEM_PACK_NUM)) {
//		stones[gem.number()] = makeGem(gem.byte(0), gem.int16(1));
//	}
//
// Only whole records count, and no more than the collection can hold.
class PackedRecords {
public:
	static constexpr int unstated = 10000;

	PackedRecords(const Value& bytes, int length, int most = unstated);

	int size() const;
	// Of a record that isn't there every field is 0.
	PackedRecord operator[](std::int64_t number) const;

	// Writes over a record, or over the part of it that begins at `offset`. Records missing before it become zeros;
	// one that the collection can't hold, or bytes that would reach into the next one, are refused with a log line.
	bool overwrite(std::int64_t number, std::string_view bytes, std::size_t offset = 0);
	// The whole collection, to be stored again.
	Value bytes() const { return Bytes{data}; }

	class Iterator {
	public:
		Iterator(const PackedRecords& records, int number) : records(&records), number(number) {}
		PackedRecord operator*() const { return (*records)[number]; }
		Iterator& operator++()
		{
			++number;
			return *this;
		}
		bool operator==(const Iterator&) const = default;

	private:
		const PackedRecords* records;
		int number;
	};
	Iterator begin() const { return {*this, 1}; }
	Iterator end() const { return {*this, size() + 1}; }

private:
	std::string data;
	std::size_t length;
	int most;
};

} // namespace engine
