#pragma once

#include "engine/Bytes.h"
#include "engine/Value.h"

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <set>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// Byte strings of records that all have the same length, as the servers send the collections of a player. The records
// are defined in schema/packed.list, and each has a header in vtk/packed/:
//
//	for (const auto& gem : unpack<packed::Gem>(user->gems)) {
//		stones[gem.number] = makeGem(gem.id, gem.count);
//	}
namespace packed {

// A record and its place in the collection, by which servers and screens refer to it. Numbers begin at 1, and empty
// records count, too.
template <class Record>
struct Entry : Record {
	int number = 0;
};

// The size of collections for which the protocol sets no limit. It keeps a wrong number from filling the memory.
constexpr int largest = 10000;

// Reads the fields of a record. A field that isn't there whole is 0, and so are all others behind it.
class Reader {
public:
	explicit Reader(std::string_view bytes) : bytes(std::string(bytes)) {}

	void operator()(int& number, int length);
	void operator()(std::int64_t& time, int length);
	void skip(int length);

private:
	engine::ByteBuffer bytes;
};

class Writer {
public:
	void operator()(std::int64_t number, int length);
	void skip(int length) { bytes.write(std::string(static_cast<std::size_t>(length), '\0')); }

	engine::ByteBuffer bytes;
};

template <class Record>
Record read(std::string_view bytes)
{
	Record record;
	Record::visit(record, Reader(bytes.substr(0, Record::length)));
	return record;
}

template <class Record>
std::string write(const Record& record)
{
	Writer writer;
	Record::visit(record, writer);
	std::string bytes = writer.bytes.content();
	bytes.resize(Record::length);
	return bytes;
}

struct Place {
	std::int64_t number;
	int length;
	int most = largest;
	int offset = 0;
};

// Replaces a record of a collection, or the part of it that begins at an offset. Missing records before it become
// zeros. A number outside the collection and bytes that reach into the next record are ignored with a log line; only
// where records have a single byte, several can be replaced at once.
bool overwrite(engine::Value& records, const Place& place, std::string_view bytes);

} // namespace packed

// Only whole records count.
template <class Record>
std::vector<packed::Entry<Record>> unpack(const engine::Value& bytes, int most = packed::largest)
{
	std::vector<packed::Entry<Record>> records;
	for (std::string_view left = bytes.text(); left.size() >= Record::length && std::ssize(records) < most;
	     left.remove_prefix(Record::length)) {
		records.push_back({packed::read<Record>(left), static_cast<int>(records.size()) + 1});
	}
	return records;
}

// Returns the record with this number. If there is none, all members of the result are 0, its number too.
template <class Record>
packed::Entry<Record> unpackAt(const engine::Value& bytes, int number)
{
	const auto records = unpack<Record>(bytes);
	return number >= 1 && number <= std::ssize(records) ? records[number - 1] : packed::Entry<Record>();
}

// The same for the first record with this id.
template <class Record>
packed::Entry<Record> unpackById(const engine::Value& bytes, int id)
{
	for (const packed::Entry<Record>& record : unpack<Record>(bytes)) {
		if (record.id == id) {
			return record;
		}
	}
	return {};
}

// Returns the ids of all records. Empty places, whose id is 0, are left out.
template <class Record>
std::set<int> unpackIds(const engine::Value& bytes)
{
	std::set<int> ids;
	for (const Record& record : unpack<Record>(bytes)) {
		ids.insert(record.id);
	}
	ids.erase(0);
	return ids;
}

engine::Value pack(const auto& records)
{
	std::string bytes;
	for (const auto& record : records) {
		bytes += packed::write(record);
	}
	return engine::Bytes{std::move(bytes)};
}
