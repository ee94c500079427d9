// What the chat costs: the longest frame while its window opens with a full list, and while 20 new messages arrive in
// each second. Run from the project's folder.

#include "benchmarks/Visitor.h"
#include "kq/interact/InteractUser.h"
#include "vtk/em/EMChatType.h"

#include "engine/Engine.h"
#include "engine/Window.h"

#include <benchmark/benchmark.h>

#include <string>

using engine::Value;

namespace {

// A new message, which fills two lines.
void hear(int number)
{
	const std::string text =
	    std::to_string(number) + "：虎牢关前集合，先取洛阳，再下长安，缺一位七十级以上的主公压阵，有意者私聊！";
	InteractUser::getInstance().pushChatMessage(Value::record({{"send_user_id", 10001},
	                                                           {"send_user_name", "诸葛月英"},
	                                                           {"em_chatType", EMChatType::WORLD},
	                                                           {"vip", 12},
	                                                           {"msg", text}}));
}

void busyChat(benchmark::State& state)
{
	engine::Engine running({.application = "app"});
	const engine::Studio studio({1280, 720});
	Visitor visitor;
	visitor.play("lv60");
	visitor.wait(5);
	int heard = 0;
	for (auto _ : state) {
		for (int i = 0; i < 50; ++i) {
			hear(++heard);
		}
		engine::NodePtr screen;
		state.counters["opening"] = visitor.longestFrame(20, [&screen] {
			if (!screen) {
				screen = createScreen("ChatLayer");
				GameVisitor::open(screen);
			}
		});
		state.counters["listening"] = visitor.longestFrame(300, [&heard, frame = 0]() mutable {
			if (++frame % 3 == 0) {
				hear(++heard);
			}
		});
		screen->removeFromParent();
	}
}
BENCHMARK(busyChat)->Name("chat with 20 messages a second")->Unit(benchmark::kMillisecond)->Iterations(3);

} // namespace
