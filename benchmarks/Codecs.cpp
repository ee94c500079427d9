/*
 * Measures how many bytes per second the JSON and AMF3 codecs read and write. The templates take
 * the codec's functions and a content function as arguments, so both formats are timed with the
 * same rows. The content is made before the timed loop, and for reading it is also encoded there.
 * A large block of bytes goes through AMF3 alone, to compare with a plain copy.
 */
#include "engine/Amf3.h"
#include "engine/Json.h"

#include <benchmark/benchmark.h>

using namespace engine;

namespace {

// Rows like those of the design tables and of long replies.
Value rows()
{
	Value rows;
	for (int id = 1; id <= 5000; ++id) {
		// The factor of exp is a double, because the product outgrows a 32-bit int: id 5000 gives
		// 6,172,835,000.
		rows.append(Value::record({{"id", id},
		                           {"name", "关羽" + std::to_string(id)},
		                           {"info", "千里走单骑，过五关斩六将。"},
		                           {"level", id % 100},
		                           {"quality", id % 6},
		                           {"exp", id * 1234567.0},
		                           {"hpRate", id * 0.01},
		                           {"online", id % 2 == 0},
		                           {"skills", Value::list({id, id + 1, id + 2})}}));
	}
	return rows;
}

Value bytes()
{
	return Bytes{std::string(1 << 20, '\x07')};
}

// The lower bound for reading the same number of bytes.
void copy(benchmark::State& state)
{
	const std::string from = bytes().text();
	for (auto _ : state) {
		std::string to = from;
		// Without this the compiler could drop the unused copy and the loop would measure nothing.
		benchmark::DoNotOptimize(to.data());
	}
	state.SetBytesProcessed(state.iterations() * std::ssize(from));
}
BENCHMARK(copy);

template <auto read, auto write, auto content>
void reading(benchmark::State& state)
{
	const std::string bytes = write(content());
	for (auto _ : state) {
		benchmark::DoNotOptimize(read(bytes));
	}
	state.SetBytesProcessed(state.iterations() * std::ssize(bytes));
}

template <auto write, auto content>
void writing(benchmark::State& state)
{
	const Value value = content();
	std::size_t size = 0;
	for (auto _ : state) {
		size = write(value).size();
	}
	// Every round writes the same value, so the size from the last round holds for all.
	state.SetBytesProcessed(state.iterations() * static_cast<std::int64_t>(size));
}

// A template argument keeps no default arguments or overloads, so reading needs a function that
// takes just the text.
std::optional<Value> readJsonText(std::string_view text)
{
	return readJson(text);
}

BENCHMARK(reading<readJsonText, writeJson, rows>)->Name("readJson/rows");
BENCHMARK(writing<writeJson, rows>)->Name("writeJson/rows");
BENCHMARK(reading<readAmf3, writeAmf3, rows>)->Name("readAmf3/rows");
BENCHMARK(writing<writeAmf3, rows>)->Name("writeAmf3/rows");
BENCHMARK(reading<readAmf3, writeAmf3, bytes>)->Name("readAmf3/bytes");
BENCHMARK(writing<writeAmf3, bytes>)->Name("writeAmf3/bytes");

} // namespace
