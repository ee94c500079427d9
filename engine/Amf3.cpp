#include "engine/Amf3.h"

#include "engine/Log.h"
#include "engine/Table.h"
#include "engine/Text.h"

#include <algorithm>
#include <bit>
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

// Integers and lengths have 29 bits. The lowest bit of a length is set; without it the number is a reference.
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

	// Seven bits per byte, except for a fourth byte, which holds eight.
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
		const int whole = number >= -beyond && number < beyond ? static_cast<int>(number) : 0;
		if (whole == number) {
			put(Integer);
			writeWhole(static_cast<std::uint32_t>(whole) & 0x1FFFFFFF);
			return;
		}
		put(Real);
		const auto bits = std::bit_cast<std::uint64_t>(number);
		for (int shift = 56; shift >= 0; shift -= 8) {
			put(static_cast<std::uint32_t>(bits >> shift & 0xFF));
		}
	}

	// Repeated texts are written as references, except for the empty one, which also marks the end of the names.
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
			log("left a table out of a message because it is nested too deeply");
			put(Null);
			return;
		}
		const Fields fields = table.fields();
		const bool isRecord = table.size() == 0 && !fields.empty();
		if (isRecord) {
			constexpr std::uint32_t namesFollow = 0b1011;
			put(Record);
			put(namesFollow);
			writeText(""); // no class
		} else {
			put(List);
			writeLength(table.size());
		}
		for (const auto& [name, value] : fields) {
			// An empty name would mark the end of the names.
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
		case Text: return readTextValue();
		case XmlDocument:
		case Xml: return readObject(depth, [this](std::size_t length) { return Value(takeText(length)); });
		case ByteArray:
			return readObject(depth,
			                  [this](std::size_t length) { return Value(Bytes{std::string(takeText(length))}); });
		case Date: return readObject(depth, [this](std::size_t) { return Value(readReal()); });
		case List: return readObject(depth, [this, depth](std::size_t count) { return readList(count, depth); });
		case Record: return readObject(depth, [this, depth](std::size_t head) { return readRecord(head, depth); });
		case IntegerVector:
			return readVector(depth, [this] { return Value(static_cast<std::int32_t>(readBigEndian(4))); });
		case UnsignedVector: return readVector(depth, [this] { return Value(readBigEndian(4)); });
		case RealVector: return readVector(depth, [this] { return Value(readReal()); });
		case ObjectVector:
			return readObject(depth, [this, depth](std::size_t count) {
				readByte(); // whether the length is fixed
				readText(); // the class of the items
				return readItems(count, [this, depth] { return read(depth + 1); });
			});
		case Dictionary:
			return readObject(depth, [this, depth](std::size_t count) { return readDictionary(count, depth); });
		default: throw Refused();
		}
	}

private:
	// A few bytes can refer to a large table many times. The size of the value with all references resolved is
	// limited, because code that walks through it would otherwise take forever.
	static constexpr std::size_t smallMessage = 1 << 24;
	static constexpr std::size_t mostTimesAsLarge = 64;

	struct EarlierText {
		std::string_view text;
		Value value; // none until the text is repeated as a value
	};

	struct EarlierObject {
		Value value; // none while it is still being read
		std::size_t size = 0;
		int height = 0;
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
		const std::string_view taken = bytes.substr(0, length);
		bytes.remove_prefix(length);
		return taken;
	}

	std::string_view takeText(std::size_t length)
	{
		spend(length);
		return take(length);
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

	// A text or the earlier one that a reference stands for.
	std::string_view readText()
	{
		const std::uint32_t head = readWhole();
		return head & inlineBit ? readNewText(head >> 1) : earlierText(head >> 1).text;
	}

	// Repeated texts share their memory.
	Value readTextValue()
	{
		const std::uint32_t head = readWhole();
		if (head & inlineBit) {
			return readNewText(head >> 1);
		}
		EarlierText& earlier = earlierText(head >> 1);
		if (earlier.value.isNone()) {
			earlier.value = earlier.text;
		}
		return earlier.value;
	}

	std::string_view readNewText(std::size_t length)
	{
		const std::string_view text = takeText(length);
		if (!text.empty()) {
			texts.push_back({text, {}});
		}
		return text;
	}

	EarlierText& earlierText(std::size_t place)
	{
		if (place >= texts.size()) {
			throw Refused();
		}
		spend(texts[place].text.size());
		return texts[place];
	}

	// Reads anything that later references can stand for, except texts. References to an unfinished object are
	// refused, so no table contains itself.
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
		if (head >> 1 >= objects.size() || objects[head >> 1].value.isNone()) {
			throw Refused();
		}
		const EarlierObject& earlier = objects[head >> 1];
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
			readByte(); // whether the length is fixed
			spend(count * sizeof(Value));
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
		readText(); // the name of the class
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

	// Entries with other keys than texts and numbers are dropped.
	Value readDictionary(std::size_t count, int depth)
	{
		readByte(); // whether the keys are weak references
		std::vector<Value::Field> fields;
		for (std::size_t i = 0; i < count; ++i) {
			const Value key = read(depth + 1);
			Value value = read(depth + 1);
			if (key.kind() == Value::Kind::Text) {
				fields.emplace_back(key.text(), std::move(value));
			} else if (key.kind() == Value::Kind::Number) {
				fields.emplace_back(numberText(key.number()), std::move(value));
			}
		}
		return Value::record(std::move(fields));
	}

	std::string_view bytes;
	TableBuilder tables;
	const std::size_t most;
	std::size_t spent = 0;
	int reached = 0; // the deepest nesting level of the current value
	std::vector<EarlierText> texts;
	std::vector<EarlierObject> objects;
	// A deque, because nested records add classes while a reference to an earlier one is in use.
	std::deque<Class> classes;
};

} // namespace

std::string writeAmf3(const Value& value)
{
	Writer writer;
	writer.write(value);
	if (writer.bytes.size() > longest) {
		log("could not write a message because it is too long");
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
