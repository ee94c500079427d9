#include "engine/Amf3.h"
#include "engine/Json.h"

#include <benchmark/benchmark.h>

using namespace engine;

namespace {

// Rows as the design tables and the longer replies have them.
Value rows()
{
	Value rows;
	for (int id = 1; id <= 5000; ++id) {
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

void copy(benchmark::State& state)
{
	const std::string from = writeJson(rows());
	for (auto _ : state) {
		std::string to = from;
		benchmark::DoNotOptimize(to.data());
	}
	state.SetBytesProcessed(state.iterations() * std::ssize(from));
}
BENCHMARK(copy);

template <auto read, auto write>
void reading(benchmark::State& state)
{
	const std::string bytes = write(rows());
	for (auto _ : state) {
		benchmark::DoNotOptimize(read(bytes));
	}
	state.SetBytesProcessed(state.iterations() * std::ssize(bytes));
}

template <auto write>
void writing(benchmark::State& state)
{
	const Value value = rows();
	std::size_t size = 0;
	for (auto _ : state) {
		size = write(value).size();
	}
	state.SetBytesProcessed(state.iterations() * static_cast<std::int64_t>(size));
}

std::optional<Value> readJsonText(std::string_view text)
{
	return readJson(text);
}

BENCHMARK(reading<readJsonText, writeJson>)->Name("readJson");
BENCHMARK(writing<writeJson>)->Name("writeJson");
BENCHMARK(reading<readAmf3, writeAmf3>)->Name("readAmf3");
BENCHMARK(writing<writeAmf3>)->Name("writeAmf3");

} // namespace
