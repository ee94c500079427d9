// What a list of a thousand entries and a long text with many colours cost. Run from the project's folder.

#include "kq/component/frame/RichLabel.h"
#include "kq/component/list/ScrollViewEx.h"

#include "engine/Controls.h"
#include "engine/Director.h"
#include "engine/Engine.h"
#include "engine/Palette.h"
#include "engine/Window.h"

#include <benchmark/benchmark.h>

using namespace engine;

namespace {

// The length of a frame in seconds.
constexpr double sixtieth = 1.0 / 60;
constexpr int entries = 1000;

// A screen with a grid of servers.
struct Servers {
	// Members are made in this order and destroyed in reverse, so the engine exists before the
	// window and the view and outlives both.
	Engine running{{.application = "app/res"}};
	Studio studio{{1280, 720}};
	std::shared_ptr<ScrollView> view = make<ScrollView>();

	Servers()
	{
		const auto scene = make<Scene>();
		view->setContentSize({920, 600});
		view->setPosition({20, 20});
		scene->addChild(view);
		director().runScene(scene);
		// The first frame of the new scene runs here, outside the measured loops.
		running.frame(sixtieth);
	}

	static ListCells cells()
	{
		// The function fills the cell for one key. It sets each property whatever the key is, so
		// nothing remains from an earlier key if a cell is filled again.
		return {entries, "LoginUI_server_Unit", "Panel_Server", [](Widget& cell, int key) {
			        control(cell, "T_Server_name").setText(std::to_string(key) + "区 桃园结义");
			        control(cell, "T_Image_New").setVisible(key % 7 == 0);
			        control(cell, "T_ServerCondition").setText(key % 3 == 0 ? "爆满" : "流畅");
			        control(cell, "T_ServerCondition").setTextColor(key % 3 == 0 ? palette::lacquer : palette::jade);
		        }};
	}
};

// Fills the same list anew in each round, and the frame after it is part of the measured time.
void openList(benchmark::State& state)
{
	Servers screen;
	ScrollViewAsync list;
	for (auto _ : state) {
		list.fill(*screen.view, Servers::cells(), 3);
		screen.running.frame(sixtieth);
	}
}
BENCHMARK(openList)->Name("list of 1000 entries, opening")->Unit(benchmark::kMicrosecond);

// Fills the list once before timing, then applies one change before each frame. The change gets
// both the list and its view, and each of the functions below uses just one of them.
void frameOfList(benchmark::State& state, void (*change)(ScrollViewEx& list, ScrollView& view))
{
	Servers screen;
	// Declared after the screen, so it is destroyed while the view still exists.
	ScrollViewEx list;
	list.fill(*screen.view, Servers::cells(), 3);
	for (auto _ : state) {
		change(list, *screen.view);
		screen.running.frame(sixtieth);
	}
}

void scroll(ScrollViewEx&, ScrollView& view)
{
	const double percent = view.scrolledPercent();
	// A step of 0.05 percent takes about 1980 rounds to pass 99 percent; then it starts again from
	// the top, so that the list keeps moving however many rounds are run.
	view.scrollToPercent(percent > 99 ? 0 : percent + 0.05);
}
BENCHMARK_CAPTURE(frameOfList, scrolling, scroll)
    ->Name("list of 1000 entries, scrolling")
    ->Unit(benchmark::kMicrosecond);

void update(ScrollViewEx& list, ScrollView&)
{
	// The number of entries stays the same, so this measures refreshing the list and not growing
	// or shrinking it.
	list.updateUnits(entries);
}
BENCHMARK_CAPTURE(frameOfList, updating, update)->Name("list of 1000 entries, updating")->Unit(benchmark::kMicrosecond);

// 10,000 letters in runs of ten, each run in another colour than the one before.
std::string longText()
{
	std::string markup;
	for (int i = 0; i < 1000; ++i) {
		// Even runs get the first colour and odd ones the second, so that neighbouring runs cannot
		// be joined into one.
		markup += i % 2 == 0 ? "[fontColor=ffe92a]" : "[fontColor=ffffff]";
		markup += "滚滚长江东逝水，浪花[/fontColor]";
	}
	return markup;
}

void layOutText(benchmark::State& state)
{
	// The label is never added to a scene, so an engine without a window is enough.
	Engine running;
	const std::string text = longText();
	for (auto _ : state) {
		// The label lives only until the end of this statement, so each round creates, measures
		// and destroys a new one.
		benchmark::DoNotOptimize(RichLabel::create({.text = text, .fontSize = 20, .dimensions = {600, 0}})->textSize());
		running.frame(sixtieth);
	}
}
BENCHMARK(layOutText)->Name("rich text of 10000 letters, creating and measuring")->Unit(benchmark::kMicrosecond);

void showLetters(benchmark::State& state)
{
	Servers screen;
	const auto label = RichLabel::create({.text = longText(), .fontSize = 20, .dimensions = {900, 0}});
	label->setPosition({0, 600});
	screen.view->addChild(label);
	// Started once, after the label has joined the view. Creating the label stays outside the
	// loop, which times only the frames that follow.
	label->playFadeInAnim();
	for (auto _ : state) {
		screen.running.frame(sixtieth);
	}
}
BENCHMARK(showLetters)->Name("rich text of 10000 letters, one frame of appearing")->Unit(benchmark::kMicrosecond);

} // namespace
