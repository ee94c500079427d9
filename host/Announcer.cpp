/*
 * Words wait in a queue while others are shown, and each text calls next() at the end of its
 * animation, which keeps the chain going until the queue is empty.
 */
#include "host/Announcer.h"

#include "engine/Actions.h"
#include "engine/Controls.h"

#include <utility>

using namespace engine;

void Announcer::say(std::string words, Color color)
{
	// What comes too late is of no interest.
	constexpr std::size_t most = 2;
	// With one text on the screen and two waiting, a fourth is dropped.
	if (waiting.size() < most) {
		waiting.push_back({std::move(words), color});
	}
	if (!speaks) {
		next();
	}
}

void Announcer::next()
{
	constexpr double size = 54;
	constexpr double large = 1.5;
	speaks = !waiting.empty();
	if (!speaks) {
		return;
	}
	const auto [words, color] = waiting.front();
	waiting.pop_front();
	const auto text = make<Text>(words, size, color);
	text->setOutline({60, 26, 24}, 5);
	text->setScale(large);
	text->setOpacity(0);
	text->run(sequence(together(fadeIn(0.12), easeOut(scaleTo(0.18, 1), 2)), wait(0.55),
	                   together(fadeOut(0.2), moveBy(0.2, {0, 24})), call([this] { next(); }), removeSelf()));
	addChild(text);
}
