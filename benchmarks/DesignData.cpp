// Compares loading the design tables, at the size of a live game, with reading their JSON alone. Run it from the
// project's folder.

#include "kq/model/PubModel.h"

#include "engine/Engine.h"
#include "engine/Files.h"
#include "engine/Json.h"
#include "engine/Text.h"
#include "tests/TemporaryFolder.h"

#include <benchmark/benchmark.h>

#include <regex>

namespace {

// The sample tables, three of which are extended by repeating their rows with new ids.
class LiveGame {
public:
	LiveGame()
	{
		lengthen("creature", 1000);
		lengthen("equip", 255);
		lengthen("level", 51); // of five stages each
		engine::files().addSearchPath(folder);
	}

private:
	// Expects one row per line.
	void lengthen(const std::string& table, int count)
	{
		const std::string name = "res/datas/" + table + ".json";
		const auto lines = engine::split(*engine::files().read(name), '\n');
		const std::vector<std::string> rows(lines.begin() + 2, lines.end() - 4);
		const std::regex id("\"id\": [0-9]+");
		std::string longer = lines[0] + lines[1];
		for (int number = 1; number <= count; ++number) {
			const std::string& row = rows[number % rows.size()];
			longer += std::regex_replace(row, id, "\"id\": " + std::to_string(number),
			                             std::regex_constants::format_first_only);
		}
		longer.back() = ']';
		engine::files().write(folder / name, longer + "}");
	}

	const TemporaryFolder folder;
	const engine::Engine running{{.application = "app"}};
};

void load(benchmark::State& state, const std::string& table)
{
	const LiveGame game;
	for (auto _ : state) {
		state.PauseTiming();
		auto design = std::make_unique<PubModel>();
		state.ResumeTiming();
		const std::string mistake = design->load(table);
		if (!mistake.empty()) {
			state.SkipWithError(mistake.c_str());
		}
		state.PauseTiming();
		design.reset();
		state.ResumeTiming();
	}
}

void readJson(benchmark::State& state, const std::string& table)
{
	const LiveGame game;
	for (auto _ : state) {
		benchmark::DoNotOptimize(engine::readJson(*engine::files().read("res/datas/" + table + ".json")));
	}
}

const bool registered = [] {
	for (const std::string& table : PubModel::tables()) {
		benchmark::RegisterBenchmark(("load/" + table).c_str(), load, table)->Unit(benchmark::kMillisecond);
		benchmark::RegisterBenchmark(("json/" + table).c_str(), readJson, table)->Unit(benchmark::kMillisecond);
	}
	return true;
}();

} // namespace
