// What the chat costs: the longest frame while its window opens with a full list, and while 20 new messages arrive in
// each second. Run from the project's folder.

#include "kq/Start.h"
#include "kq/interact/InteractUser.h"
#include "practice/Server.h"
#include "tour/GameVisitor.h"
#include "vtk/em/EMChatType.h"

#include "engine/Engine.h"
#include "engine/Window.h"

#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>

using engine::Value;

namespace {

class Visitor : public GameVisitor {
public:
	void start() override { startGame({.loginHost = server.address, .loginPort = server.port()}); }

	// A new message, which fills two lines.
	void hear()
	{
		const std::string text =
		    std::to_string(++heard) + "：虎牢关前集合，先取洛阳，再下长安，缺一位七十级以上的主公压阵，有意者私聊！";
		InteractUser::getInstance().pushChatMessage(Value::record({{"send_user_id", 10001},
		                                                           {"send_user_name", "诸葛月英"},
		                                                           {"em_chatType", EMChatType::WORLD},
		                                                           {"vip", 12},
		                                                           {"msg", text}}));
	}

	// In milliseconds. The function is called before each frame.
	template <class Before>
	double longestFrame(int count, Before before)
	{
		double longest = 0;
		for (int i = 0; i < count; ++i) {
			const auto start = std::chrono::steady_clock::now();
			before(i);
			frames();
			const std::chrono::duration<double, std::milli> passed = std::chrono::steady_clock::now() - start;
			longest = std::max(longest, passed.count());
		}
		return longest;
	}

private:
	practice::Server server;
	int heard = 0;
};

void busyChat(benchmark::State& state)
{
	engine::Engine running({.application = "app"});
	const engine::Studio studio({1280, 720});
	Visitor visitor;
	visitor.play("lv60");
	visitor.wait(5);
	for (auto _ : state) {
		for (int i = 0; i < 50; ++i) {
			visitor.hear();
		}
		engine::NodePtr screen;
		state.counters["opening"] = visitor.longestFrame(20, [&screen](int frame) {
			if (frame == 0) {
				screen = createScreen("ChatLayer");
				GameVisitor::open(screen);
			}
		});
		state.counters["listening"] = visitor.longestFrame(300, [&visitor](int frame) {
			if (frame % 3 == 0) {
				visitor.hear();
			}
		});
		screen->removeFromParent();
	}
}
BENCHMARK(busyChat)->Name("chat with 20 messages a second")->Unit(benchmark::kMillisecond)->Iterations(3);

} // namespace
