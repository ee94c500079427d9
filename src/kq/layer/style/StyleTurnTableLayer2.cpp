#include "kq/layer/Screens.h"
#include "kq/layer/style/TurnTable.h"

#include "engine/Scheduler.h"
#include "engine/Widget.h"

#include <algorithm>
#include <iterator>
#include <optional>
#include <string>

namespace {

struct Pace {
	int framesPerHop;
	int hops;
};
constexpr Pace paces[] = {{2, 11}, {4, 10}, {12, 10}, {30, 6}, {60, 4}};
// The pointer keeps the last pace before these until they end on the prize.
constexpr int slowPaces = 3;
constexpr int slowHops = paces[3].hops + paces[4].hops;

// Another form of the wheel: in place of a pointer that turns, a frame hops from prize to prize, slower and slower.
class StyleTurnTableLayer2 : public TurnTable {
public:
	StyleTurnTableLayer2();

private:
	void startPointer() override;
	void stopPointer(int slot) override;
	void resetPointer() override { engine::scheduler().cancel(tickRotate); }
	bool canStart() const override { return !freeSlots().empty(); }

	void tickerRotate();
	void hop();
	bool canSlowDown() const;

	// The slots that were free when the turn began.
	std::vector<int> locations;
	int rotateIndex = 1; // the place in this list, from 1
	int lastWon = 1;
	std::optional<int> rand;

	engine::Handle tickRotate;
	int tickCount = 0; // frames since the last hop
	int pace = 0;
	int rotateCount = 0; // hops at this pace
};

StyleTurnTableLayer2::StyleTurnTableLayer2()
{
	engine::Widget& frame = control("Image_Pointer");
	frame.setPicture("signs/frame/gold");
	frame.setContentSize({100, 100});
	frame.setVisible(false);
}

void StyleTurnTableLayer2::startPointer()
{
	locations = freeSlots();
	rotateIndex = lastWon;
	rand.reset();
	tickCount = 0;
	pace = 0;
	rotateCount = 0;
	tickRotate = every(1.0 / 60, [this] { tickerRotate(); });
}

void StyleTurnTableLayer2::stopPointer(int slot)
{
	rand = slot;
	// The frame stops only on slots in this list, but the server may choose one that the client took for empty.
	if (std::ranges::count(locations, slot) == 0) {
		locations.push_back(slot);
	}
}

void StyleTurnTableLayer2::tickerRotate()
{
	if (++tickCount < paces[pace].framesPerHop) {
		return;
	}
	tickCount = 0;
	hop();
	if (++rotateCount < paces[pace].hops || (pace + 1 == slowPaces && !canSlowDown())) {
		return;
	}
	rotateCount = 0;
	if (++pace == std::ssize(paces)) {
		resetPointer();
		lastWon = *rand;
		finish();
	}
}

void StyleTurnTableLayer2::hop()
{
	rotateIndex = rotateIndex % static_cast<int>(locations.size()) + 1;
	engine::Widget& frame = control("Image_Pointer");
	frame.setVisible(true);
	frame.setPosition(control("Panel_Icon_" + std::to_string(locations[rotateIndex - 1])).position());
}

// Whether the remaining hops end on the prize.
bool StyleTurnTableLayer2::canSlowDown() const
{
	const int last = (rotateIndex - 1 + slowHops) % static_cast<int>(locations.size());
	return rand && locations[last] == *rand;
}

const ScreenEntry<StyleTurnTableLayer2> entry("StyleTurnTableLayer2");

} // namespace
