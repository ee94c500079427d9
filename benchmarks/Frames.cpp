// What a frame costs while a player does the things that move or change much at once, drawn on one core without a
// window. The counter is the share of a sixtieth of a second. Run from the project's folder.

#include "host/ZKCreatureDisplayAPI.h"
#include "host/ZKUIDisplayAPI.h"

#include "engine/Actions.h"
#include "engine/Controls.h"
#include "engine/Director.h"
#include "engine/EditBox.h"
#include "engine/Engine.h"
#include "engine/Lists.h"
#include "engine/Palette.h"
#include "engine/Text.h"
#include "engine/Window.h"

#include <benchmark/benchmark.h>

#include <array>
#include <cmath>
#include <memory>
#include <string>

using namespace engine;

namespace {

constexpr double sixtieth = 1.0 / 60;

const std::string& logo(int number)
{
	static const std::array<std::string, 8> files{
	    "texture/Logo/bodri.png", "texture/Logo/derv.png", "texture/Logo/fenk.png", "texture/Logo/lisk.png",
	    "texture/Logo/morv.png",  "texture/Logo/pum.png",  "texture/Logo/quen.png", "texture/Logo/talp.png"};
	return files[static_cast<std::size_t>(number) % files.size()];
}

// Four characters, different ones for each number, so that they are not cached yet.
std::string title(int number)
{
	std::string text;
	for (int i = 0; i < 4; ++i) {
		text += utf8(U'一' + static_cast<char32_t>((number * 4 + i) * 37 % 20000));
	}
	return text;
}

template <class T>
std::shared_ptr<T> placed(std::shared_ptr<T> control, Node& parent, Point position)
{
	control->setPosition(position);
	parent.addChild(control);
	return control;
}

// Most screens have a picture as their background.
std::shared_ptr<Scene> sceneWithBackground()
{
	auto scene = make<Scene>();
	placed(make<Image>("default/portrait.jpg", director().windowSize()), *scene, director().centre());
	return scene;
}

// A cell as in most lists, with a picture as its board: an icon, two lines of text and, if there is room, three prizes
// and a button.
std::shared_ptr<Widget> cell(int number, Size size)
{
	constexpr double margin = 8;
	auto board = make<Panel>();
	board->setContentSize(size);
	const double middle = size.height / 2;
	const Size icon{2 * (size.height - 2 * margin), size.height - 2 * margin};
	placed(make<Image>(logo(number / 8), size), *board, {size.width / 2, middle});
	placed(make<Image>(logo(number), icon), *board, {margin + icon.width / 2, middle});
	const double textLeft = icon.width + 60;
	placed(make<Text>(title(number), 20), *board, {textLeft, middle + 14});
	placed(make<Text>("Lv." + std::to_string(number % 90), 16, palette::gold), *board, {textLeft, middle - 14});
	if (size.width > 300) {
		for (int i = 0; i < 3; ++i) {
			placed(make<Image>("texture/icon/wear/1_wear.png", Size{64, 64}), *board,
			       {size.width - 340 + i * 72, middle});
		}
		placed(make<Button>("领取", Size{110, 44}), *board, {size.width - 70, middle});
	}
	return board;
}

void countNumbers(Scene& scene)
{
	for (int i = 0; i < 100; ++i) {
		const auto number = placed(make<Text>("", 22, palette::gold), scene, {60.0 + i % 10 * 90, 40.0 + i / 10 * 60});
		if (i % 2 == 0) {
			number->setOutline();
		}
		number->onFrame([text = number.get(), value = i * 1000](double) mutable {
			value += 37;
			text->setText(std::to_string(value));
		});
	}
}

void scrollList(Scene& scene)
{
	constexpr Size size{700, 90};
	const auto list = placed(make<ListView>(), scene, {130, 30});
	list->setContentSize({size.width, 580});
	for (int i = 0; i < 300; ++i) {
		list->addChild(cell(i, size));
	}
	// Eight pixels in each frame, there and back.
	constexpr double distance = 8 * 1800;
	list->onFrame([list = list.get(), passed = 0.0](double) mutable {
		const double inside = list->innerSize().height - list->contentSize().height;
		passed = std::fmod(passed + 8, distance);
		list->scrollToPercent(100 * std::min(passed, distance - passed) / inside);
	});
}

void turnPictures(Scene& scene)
{
	for (int i = 0; i < 60; ++i) {
		placed(make<Image>(logo(i), Size{140, 70}), scene, {80.0 + i % 10 * 88, 80.0 + i / 10 * 95})
		    ->run(forever(rotateBy(3, 360)));
	}
}

void fadeIn(Scene& scene)
{
	const auto layer = placed(make<Layer>(), scene, {});
	for (int i = 0; i < 60; ++i) {
		placed(cell(i, {184, 50}), *layer, {5.0 + i % 5 * 190, 5.0 + i / 5 * 52});
	}
	layer->run(forever(sequence(fadeTo(0, 0), fadeTo(0.5, 255))));
}

// A window with the rules of an event, each time other ones, and two prizes.
void popUp(Scene& scene)
{
	constexpr Size size{760, 560};
	placed(make<ColorLayer>(palette::ink, 160), scene, {});
	const auto board = placed(make<Panel>(), scene, director().centre());
	board->setAnchor({0.5, 0.5});
	board->setBackground(palette::board);
	board->setRim(engine::palette::bronze);
	board->setContentSize(size);
	for (int i = 0; i < 2; ++i) {
		placed(cell(i, {720, 100}), *board, {20.0, 20.0 + i * 108});
	}
	const auto rules = placed(make<Text>("", 20), *board, {size.width / 2, 390});
	rules->setContentSize({720, 300});
	const auto renew = [text = rules.get(), event = 0]() mutable {
		std::string words;
		for (int i = 0; i < 100; ++i) {
			words += title(event++);
		}
		text->setText(words);
	};
	board->run(forever(sequence(call(renew), scaleTo(0, 0.2), easeBackOut(scaleTo(0.3, 1)))));
}

// Half of the figures walk; the others strike and are hit.
void fight(Scene& scene)
{
	const char* const names[] = {"guanyu", "zhaoyun", "lvbu",     "diaochan",
	                             "qibing", "dunbing", "gongbing", "zhugeliang"};
	for (int i = 0; i < 20; ++i) {
		const auto figure =
		    placed(make<CreatureFigure>(names[i % std::size(names)]), scene, {60.0 + i % 10 * 92, 60.0 + i / 10 * 220});
		const auto play = [figure = figure.get()](const char* movement) {
			return call([figure, movement] { figure->play(movement); });
		};
		if (i % 2 == 0) {
			figure->play("walk");
			figure->run(forever(sequence(moveBy(2, {60, 0}), moveBy(2, {-60, 0}))));
		} else {
			figure->run(forever(sequence(play("attack1"), wait(0.5), play("hit"), wait(0.4))));
		}
	}
}

// The light behind a new hero.
void celebrate(Scene& scene)
{
	placed(ZKUIDisplayAPI::createWithName("ui_zhaodaowujiang", "animation2", true), scene, director().centre());
}

void typeLongText(Scene& scene)
{
	const auto box = placed(make<EditBox>(), scene, director().centre());
	box->setText(std::string(64000, 'w'));
	box->onFrame([box = box.get(), on = false](double) mutable { box->typed((on = !on) ? "a" : "b"); });
}

void frames(benchmark::State& state, void (*build)(Scene&))
{
	Engine running({.application = "app/res"});
	Studio studio({static_cast<double>(state.range(0)), static_cast<double>(state.range(1))});
	const auto scene = sceneWithBackground();
	build(*scene);
	director().runScene(scene);
	running.frame(0);
	for (auto _ : state) {
		running.frame(sixtieth);
	}
	state.counters["share"] = benchmark::Counter(sixtieth * static_cast<double>(state.iterations()),
	                                             benchmark::Counter::kIsRate | benchmark::Counter::kInvert);
}

} // namespace

#define FRAMES(name, build) BENCHMARK_CAPTURE(frames, name, build)->Args({1280, 720})->Args({1920, 1080})

FRAMES(100 numbers counting, countNumbers);
FRAMES(list of 300 cells scrolling, scrollList);
FRAMES(60 pictures turning, turnPictures);
FRAMES(60 cells fading in, fadeIn);
FRAMES(window popping up, popUp);
FRAMES(20 figures fighting, fight);
FRAMES(new hero celebrated, celebrate);
FRAMES(typing at the end of 64000 letters, typeLongText);
