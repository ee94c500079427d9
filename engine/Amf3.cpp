#include "engine/Amf3.h"

#include "engine/Log.h"
#include "engine/Text.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <cstdint>
#include <deque>
#include <unordered_map>
#include <utility>

namespace engine {

namespace {

enum Marker : unsigned char {
	Undefined,
	Null,
	False,
	True,
	Integer,
	Real,
	Text,
	XmlDocument,
	Date,
	List,
	Record,
	Xml,
	ByteArray,
	IntegerVector,
	UnsignedVector,
	RealVector,
	ObjectVector,
	Dictionary,
};

// Whole numbers and lengths have 29 bits; the lowest bit of a length tells it from a reference.
constexpr std::uint32_t inlineBit = 1;
constexpr std::size_t longest = (1 << 28) - 1;

class Writer {
public:
	void write(const Value& value, int depth = 0)
	{
		switch (value.kind()) {
		case Value::Kind::Flag: put(value.flag() ? True : False); break;
		case Value::Kind::Number: writeNumber(value.number()); break;
		case Value::Kind::Text:
			put(Text);
			writeText(value.text());
			break;
		case Value::Kind::Bytes:
			put(ByteArray);
			writeLength(value.text().size());
			bytes += value.text();
			break;
		case Value::Kind::Table: writeTable(value, depth + 1); break;
		default: put(Null);
		}
	}

	std::string bytes;

private:
	void put(std::uint32_t byte) { bytes += static_cast<char>(byte); }

	// Seven bits a byte, but eight in a fourth one.
	void writeWhole(std::uint32_t number)
	{
		if (number >= 1 << 21) {
			put(0x80 | number >> 22);
			put(0x80 | number >> 15);
			put(0x80 | number >> 8);
			put(number);
			return;
		}
		if (number >= 1 << 14) {
			put(0x80 | number >> 14);
		}
		if (number >= 1 << 7) {
			put(0x80 | number >> 7);
		}
		put(number & 0x7F);
	}

	void writeLength(std::size_t length) { writeWhole(static_cast<std::uint32_t>(length) << 1 | inlineBit); }

	void writeNumber(double number)
	{
		constexpr double beyond = 1 << 28;
		if (number >= -beyond && number < beyond && number == std::floor(number)) {
			put(Integer);
			writeWhole(static_cast<std::uint32_t>(static_cast<std::int32_t>(number)) & 0x1FFFFFFF);
			return;
		}
		put(Real);
		const auto bits = std::bit_cast<std::uint64_t>(number);
		for (int shift = 56; shift >= 0; shift -= 8) {
			put(static_cast<std::uint32_t>(bits >> shift & 0xFF));
		}
	}

	// A text that was written before is referred to; the empty one, which also ends a row of names, never is.
	void writeText(std::string_view text)
	{
		if (text.empty()) {
			writeLength(0);
			return;
		}
		const auto [known, isNew] = texts.try_emplace(text, static_cast<std::uint32_t>(texts.size()));
		if (!isNew) {
			writeWhole(known->second << 1);
			return;
		}
		writeLength(text.size());
		bytes += text;
	}

	void writeTable(const Value& table, int depth)
	{
		if (depth > Value::deepest) {
			log("a table inside too many others was left out of a message");
			put(Null);
			return;
		}
		const bool isRecord = table.size() == 0 && !table.fields().empty();
		if (isRecord) {
			constexpr std::uint32_t namesFollow = 0b1011;
			put(Record);
			put(namesFollow);
			writeText(""); // no class
		} else {
			put(List);
			writeLength(table.size());
		}
		for (const auto& [name, value] : table.fields()) {
			// The empty name would end the row.
			if (!name.empty()) {
				writeText(name);
				write(value, depth);
			}
		}
		writeText("");
		for (const Value& item : table.items()) {
			write(item, depth);
		}
	}

	std::unordered_map<std::string_view, std::uint32_t> texts;
};

struct Refused {};

class Reader {
public:
	explicit Reader(std::string_view bytes) : bytes(bytes), most(smallMessage + mostTimesAsLarge * bytes.size()) {}

	Value read(int depth = 0)
	{
		goDown(depth);
		spend(sizeof(Value));
		switch (readByte()) {
		case Undefined:
		case Null: return {};
		case False: return false;
		case True: return true;
		case Integer: return readInteger();
		case Real: return readReal();
		case Text: return readText();
		case XmlDocument:
		case Xml: return readObject(depth, [this](std::size_t length) { return Value(take(length)); });
		case ByteArray:
			return readObject(depth, [this](std::size_t length) { return Value(Bytes{std::string(take(length))}); });
		case Date: return readObject(depth, [this](std::size_t) { return Value(readReal()); });
		case List: return readObject(depth, [this, depth](std::size_t count) { return readList(count, depth); });
		case Record: return readObject(depth, [this, depth](std::size_t head) { return readRecord(head, depth); });
		case IntegerVector:
			return readVector(depth, [this] { return Value(static_cast<std::int32_t>(readBigEndian(4))); });
		case UnsignedVector: return readVector(depth, [this] { return Value(readBigEndian(4)); });
		case RealVector: return readVector(depth, [this] { return Value(readReal()); });
		case ObjectVector:
			return readObject(depth, [this, depth](std::size_t count) {
				readByte(); // whether its length is fixed
				readText(); // the class of its items
				return readItems(count, [this, depth] { return read(depth + 1); });
			});
		case Dictionary:
			return readObject(depth, [this, depth](std::size_t count) { return readDictionary(count, depth); });
		default: throw Refused();
		}
	}

private:
	// A few bytes can refer to a large table many times over. What a message stands for once all references are
	// followed has to stay in proportion, or whoever walks through it would never come to an end.
	static constexpr std::size_t smallMessage = 1 << 24;
	static constexpr std::size_t mostTimesAsLarge = 64;

	struct Earlier {
		Value value;
		std::size_t size;
		int height;
	};

	struct Class {
		std::vector<std::string_view> names;
		bool moreNames;
	};

	void spend(std::size_t size)
	{
		spent += size;
		if (spent > most) {
			throw Refused();
		}
	}

	void goDown(int depth)
	{
		if (depth > Value::deepest) {
			throw Refused();
		}
		reached = std::max(reached, depth);
	}

	std::string_view take(std::size_t length)
	{
		if (length > bytes.size()) {
			throw Refused();
		}
		spend(length);
		const std::string_view taken = bytes.substr(0, length);
		bytes.remove_prefix(length);
		return taken;
	}

	unsigned char readByte() { return static_cast<unsigned char>(take(1)[0]); }

	std::uint64_t readBigEndian(std::size_t width)
	{
		std::uint64_t number = 0;
		for (const char byte : take(width)) {
			number = number << 8 | static_cast<unsigned char>(byte);
		}
		return number;
	}

	double readReal() { return std::bit_cast<double>(readBigEndian(8)); }

	std::uint32_t readWhole()
	{
		std::uint32_t number = 0;
		for (int i = 0; i < 3; ++i) {
			const unsigned char byte = readByte();
			number = number << 7 | (byte & 0x7F);
			if (byte < 0x80) {
				return number;
			}
		}
		return number << 8 | readByte();
	}

	int readInteger()
	{
		const auto number = static_cast<int>(readWhole());
		return number < 1 << 28 ? number : number - (1 << 29);
	}

	std::string_view readText()
	{
		const std::uint32_t head = readWhole();
		if (head & inlineBit) {
			const std::string_view text = take(head >> 1);
			if (!text.empty()) {
				texts.push_back(text);
			}
			return text;
		}
		if (head >> 1 >= texts.size()) {
			throw Refused();
		}
		spend(texts[head >> 1].size());
		return texts[head >> 1];
	}

	// Everything but texts and plain values can be referred to later on. What is still being read can not: its
	// place is empty until then.
	Value readObject(int depth, auto readNew)
	{
		const std::uint32_t head = readWhole();
		if (head & inlineBit) {
			const std::size_t place = objects.size();
			const std::size_t before = spent;
			const int reachedBefore = std::exchange(reached, depth);
			objects.emplace_back();
			Value value = readNew(head >> 1);
			objects[place] = {value, spent - before, reached - depth};
			reached = std::max(reached, reachedBefore);
			return value;
		}
		if (head >> 1 >= objects.size() || !objects[head >> 1]) {
			throw Refused();
		}
		const Earlier& earlier = *objects[head >> 1];
		spend(earlier.size);
		goDown(depth + earlier.height);
		return earlier.value;
	}

	Value readItems(std::size_t count, auto readItem)
	{
		const auto start = tables.begin();
		while (count-- > 0) {
			tables.add(readItem());
		}
		return tables.end(start);
	}

	Value readVector(int depth, auto readItem)
	{
		return readObject(depth, [&](std::size_t count) {
			readByte(); // whether its length is fixed
			return readItems(count, readItem);
		});
	}

	void readNamed(int depth)
	{
		for (std::string_view name = readText(); !name.empty(); name = readText()) {
			tables.add(name, read(depth + 1));
		}
	}

	Value readList(std::size_t count, int depth)
	{
		const auto start = tables.begin();
		readNamed(depth);
		while (count-- > 0) {
			tables.add(read(depth + 1));
		}
		return tables.end(start);
	}

	const Class& readClass(std::size_t head)
	{
		const bool isNew = head & 1;
		const bool hasOwnFormat = head & 2;
		if (!isNew) {
			if (head >> 1 >= classes.size()) {
				throw Refused();
			}
			return classes[head >> 1];
		}
		if (hasOwnFormat) {
			throw Refused();
		}
		readText(); // its name
		Class known{{}, (head & 4) != 0};
		for (std::size_t count = head >> 3; count > 0; --count) {
			known.names.push_back(readText());
		}
		return classes.emplace_back(std::move(known));
	}

	Value readRecord(std::size_t head, int depth)
	{
		const Class& known = readClass(head);
		const auto start = tables.begin();
		for (const std::string_view name : known.names) {
			spend(name.size());
			tables.add(name, read(depth + 1));
		}
		if (known.moreNames) {
			readNamed(depth);
		}
		return tables.end(start);
	}

	// Only what a text or a number leads to has a place in a table.
	Value readDictionary(std::size_t count, int depth)
	{
		readByte(); // whether it holds its keys weakly
		const auto start = tables.begin();
		for (std::size_t i = 0; i < count; ++i) {
			const Value key = read(depth + 1);
			Value value = read(depth + 1);
			if (key.kind() == Value::Kind::Text) {
				tables.add(key.text(), std::move(value));
			} else if (key.kind() == Value::Kind::Number) {
				tables.add(numberText(key.number()), std::move(value));
			}
		}
		return tables.end(start);
	}

	std::string_view bytes;
	TableBuilder tables;
	const std::size_t most;
	std::size_t spent = 0;
	int reached = 0; // how deep the value that is being read goes
	std::vector<std::string_view> texts;
	std::vector<std::optional<Earlier>> objects;
	// Classes stay where they are while records inside a record bring more.
	std::deque<Class> classes;
};

} // namespace

std::string writeAmf3(const Value& value)
{
	Writer writer;
	writer.write(value);
	if (writer.bytes.size() > longest) {
		log("a message was too long to be written");
		return {};
	}
	return std::move(writer.bytes);
}

std::optional<Value> readAmf3(std::string_view bytes)
{
	try {
		return Reader(bytes).read();
	} catch (const Refused&) {
		return std::nullopt;
	}
}

} // namespace engine
