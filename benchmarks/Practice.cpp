// What the practice server costs: its start with a world of 300 players, a frame with nothing to do, requests of 100
// players at the same time, each of which changes something that is stored, and a second in which they chat. Run from
// the project's folder.

#include "engine/Engine.h"
#include "engine/Network.h"
#include "practice/Messages.h"
#include "practice/Server.h"
#include "tests/TemporaryFolder.h"
#include "vtk/client/Frames.h"
#include "vtk/em/EMAccount.h"

#include <benchmark/benchmark.h>

#include <filesystem>
#include <optional>

using engine::Value;

namespace {

void send(engine::Connection& client, std::string_view request, std::vector<Value> arguments)
{
	client.send(Frames::of(Value::list({practice::messageNamed(request).id, Value::list(std::move(arguments))})));
}

// A server whose first player has just entered.
class World {
public:
	explicit World(bool isLasting) : file(isLasting ? folder / "worlds.db" : std::filesystem::path())
	{
		server.emplace(std::string(engine::Network::memory), 0, file);
		server->neighbours = 300;
		server->design();
	}

	std::unique_ptr<engine::Connection> enter(int number)
	{
		auto client = engine::network().connect(server->address, server->port());
		constexpr int newest = 127;
		send(*client, "loginMethodTwo",
		     {EMAccount::VELMIC, "lv40-" + std::to_string(number), "secret", "1.0", "device", "1", "960x640", newest});
		running.frame(0.001);
		return client;
	}
	std::vector<std::unique_ptr<engine::Connection>> enterMany(int count)
	{
		std::vector<std::unique_ptr<engine::Connection>> clients;
		for (int number = 0; number < count; ++number) {
			clients.push_back(enter(number));
		}
		return clients;
	}
	void restart()
	{
		server.reset();
		server.emplace(std::string(engine::Network::memory), 0, file);
	}

	const TemporaryFolder folder;
	const std::filesystem::path file;
	engine::Engine running{{.application = "app"}};
	std::optional<practice::Server> server;
};

void firstPlayer(benchmark::State& state)
{
	for (auto _ : state) {
		state.PauseTiming();
		std::optional<World> world(state.range(0));
		state.ResumeTiming();
		world->enter(1);
		state.PauseTiming();
		world.reset();
		state.ResumeTiming();
	}
}
BENCHMARK(firstPlayer)->ArgName("lasting")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);

void restart(benchmark::State& state)
{
	World world(true);
	const auto client = world.enter(1);
	for (auto _ : state) {
		world.restart();
	}
}
BENCHMARK(restart)->Unit(benchmark::kMillisecond);

// Each second the server looks for changes of all players.
void nothingToDo(benchmark::State& state)
{
	World world(true);
	const auto client = world.enter(1);
	for (auto _ : state) {
		world.running.frame(1);
	}
}
BENCHMARK(nothingToDo)->Unit(benchmark::kMillisecond);

void requests(benchmark::State& state)
{
	World world(state.range(0));
	constexpr int count = 100;
	const auto clients = world.enterMany(count);
	for (auto _ : state) {
		for (const auto& client : clients) {
			client->receive();
			send(*client, "sayToUser", {0, "hello"});
			send(*client, "handleAffiliateHeros", {1, 1, 0});
		}
		for (const auto& player : world.server->players) {
			player->coin += player->online();
		}
		world.running.frame(0.001);
	}
	state.SetItemsProcessed(state.iterations() * count * 2);
}
BENCHMARK(requests)->ArgName("lasting")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);

// A second in which players write to everybody as often as their clients allow.
void chat(benchmark::State& state)
{
	World world(state.range(0));
	constexpr int count = 100;
	constexpr int pause = 11;
	const auto clients = world.enterMany(count);
	int second = 0;
	for (auto _ : state) {
		for (int number = second++ % pause; number < count; number += pause) {
			send(*clients[number], "sayToWorld", {"虎牢关前，谁来一战？"});
		}
		for (int frame = 0; frame < 60; ++frame) {
			world.running.frame(1.0 / 60);
		}
		for (const auto& client : clients) {
			client->receive();
		}
	}
}
BENCHMARK(chat)->ArgName("lasting")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);

} // namespace
