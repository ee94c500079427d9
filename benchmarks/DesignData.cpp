// The design tables at the size of a live game, against reading their JSON alone. Run from the project's folder.

#include "kq/model/PubModel.h"

#include "engine/Engine.h"
#include "engine/Files.h"
#include "engine/Json.h"

#include <benchmark/benchmark.h>

using engine::Value;

namespace {

// The sample rows again and again, each with an id of its own.
Value repeated(const Value& rows, int count, const char* id)
{
	Value longer = Value::list();
	for (int number = 1; number <= count; ++number) {
		Value row = deepCopy(rows[(number - 1) % static_cast<int>(rows.size()) + 1]);
		row.set(id, number);
		longer.append(row);
	}
	return longer;
}

// A client beside the sample's, with long tables in place of short ones.
class LiveGame {
public:
	LiveGame()
	{
		const engine::Engine sample{{.application = "app"}};
		lengthen("creature", "creatures", 1000);
		lengthen("equip", "equips", 255);
		lengthen("level", "levels", 51); // of five stages
	}
	~LiveGame() { std::filesystem::remove_all(folder); }

	const std::filesystem::path folder = std::filesystem::temp_directory_path() / "design-data-benchmark";

private:
	void lengthen(const std::string& table, const char* root, int count)
	{
		const std::string name = "res/datas/" + table + ".json";
		const Value rows = (*engine::readJson(*engine::files().read(name)))[root];
		engine::files().write(folder / name, writeJson(Value::record({{root, repeated(rows, count, "id")}})));
	}
};

void load(benchmark::State& state, const std::string& table)
{
	const LiveGame game;
	const engine::Engine running{{.application = "app"}};
	engine::files().addSearchPath(game.folder);
	for (auto _ : state) {
		benchmark::DoNotOptimize(PubModel::getInstance().load(table));
		state.PauseTiming();
		PubModel::getInstance() = PubModel();
		state.ResumeTiming();
	}
}

void readJson(benchmark::State& state, const std::string& table)
{
	const LiveGame game;
	const engine::Engine running{{.application = "app"}};
	engine::files().addSearchPath(game.folder);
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
