/*
 * Runs the rooms from choosing the beauties to collecting what they earned. A stay begins with
 * openPicker; the answer comes back as an event to answerPicker, goes through askForTime to the
 * time dialog and from there out as a request. The state of a room isn't stored but worked out by
 * stateOf from the record and the clock. Changes of the record redraw the whole room through
 * follow, while tick moves the countdowns and notices when a stay runs out.
 */
#include "kq/component/frame/Unit.h"
#include "kq/component/hero/BeautySelect.h"
#include "kq/component/hero/HeroShowUnit.h"
#include "kq/component/item/ItemsFloat.h"
#include "kq/dm/BeautyDM.h"
#include "kq/dm/BeautySlimDM.h"
#include "kq/interact/InteractBeauty.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/Layer.h"
#include "kq/layer/Screens.h"
#include "kq/layer/beauty/BeautyTimeLayer.h"
#include "kq/model/GuideHandler.h"
#include "kq/model/reddots/Marks.h"
#include "kq/util/Effects.h"
#include "kq/util/Text.h"
#include "kq/util/Time.h"
#include "vtk/em/EMActivity.h"
#include "vtk/em/EMProperties.h"
#include "vtk/locale/LocaleGlobal.h"

#include "engine/Timeline.h"

#include <algorithm>
#include <memory>
#include <string>
#include <vector>

using engine::Widget;
using Utils::numbered;

namespace {

constexpr int roomCount = 4;
constexpr int seatCount = 3;
constexpr int hour = 3600;
constexpr const char* layout = "EnchantressUI_Lingering";

// The four rooms. Up to three beauties stay in a room for some hours, also while the player is away, and then he
// collects what they have earned.
class BeautyLingeringLayer : public Layer {
public:
	BeautyLingeringLayer();

private:
	void dtor() override;
	void tick();
	void showTab(int id);
	void showRoom();
	void showSeats();
	void showOutput();

	void openPicker();
	void closePicker(std::function<void()> then);
	void answerPicker(const Event& answer);
	void askForTime(const std::vector<int>& chosen);
	void collect();

	int currentRoom = 1;
	// Whether the room was last drawn as ready, for tick to compare with.
	bool wasReady = false;
	// The product that the dialog suggests.
	int em_properties = EMProperties::HERO_SOUL;
	// Exists from openPicker until the answer arrives.
	std::unique_ptr<BeautySelect> picker;
};

enum class State { Locked, Idle, Running, Ready };

State stateOf(const LevelBeautySlimDM& room)
{
	// The order counts: a locked room is locked whatever else it holds, and endTime matters only
	// once a product is set. A stay whose time is up remains Ready until the record changes.
	return !room.isCalled                         ? State::Locked
	       : room.EmProperties == 0               ? State::Idle
	       : Utils::getLeftTime(room.endTime) > 0 ? State::Running
	                                              : State::Ready;
}

// A room that the player's record lacks is locked.
LevelBeautySlimDM roomAt(int id)
{
	const auto& rooms = InteractUser::getInstance().getAllLevelBeautySlimDMs();
	const auto room = rooms.find(id);
	return room == rooms.end() ? LevelBeautySlimDM{} : room->second;
}

// Empty seats are null.
std::vector<BeautyPtr> beautiesIn(const LevelBeautySlimDM& room)
{
	std::vector<BeautyPtr> beauties;
	for (const int index : room.SlimBeautyIds) {
		// A null is kept too, so that position and seat go on matching.
		beauties.push_back(InteractUser::getInstance().getLevelBeautyDM(index));
	}
	return beauties;
}

std::string conditionOf(const LevelBeautySlimDM& room)
{
	if (!room.beautySlimDM) {
		return "";
	}
	const BeautySlimDM& row = *room.beautySlimDM;
	const std::string level = LocaleGlobal::RoleLevelNotEnough(row.level);
	// The VIP part is added only while the player falls short of it; the level is named in either
	// case.
	const bool needsVip = InteractUser::getInstance().record().vip < row.vip;
	return needsVip ? LocaleGlobal::VipLevelNotEnough(row.vip) + " " + level : level;
}

BeautyLingeringLayer::BeautyLingeringLayer()
{
	addLayout(layout);
	control("T_Panel_Shade").setVisible(false);
	showDuring("Text_Double", EMActivity::SLIM_BEAUTY_DOUBLE_REWARD);
	for (int id = 1; id <= roomCount; ++id) {
		onRelease(numbered("T_Btn_", id), [this, id] {
			currentRoom = id;
			showRoom();
		});
	}
	for (int seat = 1; seat <= seatCount; ++seat) {
		const std::string button = numbered("T_Btn_Add_Enchantress_", seat);
		// The seats share one picker, which chooses for the whole room; the seat number only makes
		// the button's name.
		onRelease(button, {ClickSound::Button, "EnchantressUI_Lingering+" + button}, [this] { openPicker(); });
	}
	onRelease("Btn_Receive", ClickSound::None, [this] { collect(); });
	listen(InteractBeauty::getInstance(), InteractBeauty::CHOOSEBUEATYLING,
	       [this](const Event& answer) { answerPicker(answer); });
	follow({&User::beauty, &User::beauty_slimHouse, &User::level, &User::vip}, [this] { showRoom(); });
	every(1, [this] { tick(); });
}

void BeautyLingeringLayer::dtor()
{
	engine::timelines().release(layout);
}

void BeautyLingeringLayer::tick()
{
	// Running turns into Ready by the clock alone, without a change of the record, so it has to be
	// noticed here. Otherwise the tabs and the output are enough, which spares rebuilding the
	// figures at every tick.
	if ((stateOf(roomAt(currentRoom)) == State::Ready) != wasReady) {
		return showRoom();
	}
	for (int id = 1; id <= roomCount; ++id) {
		showTab(id);
	}
	showOutput();
}

void BeautyLingeringLayer::showTab(int id)
{
	const LevelBeautySlimDM room = roomAt(id);
	const State state = stateOf(room);
	Widget& button = control(numbered("T_Btn_", id));
	button.setTouchEnabled(id != currentRoom);
	control(numbered("T_HoverLight_", id)).setVisible(id == currentRoom);
	control(numbered("T_Text_Name_", id)).setText(room.beautySlimDM ? room.beautySlimDM->name : "");
	Widget& text = control(numbered("T_Text_State_", id));
	text.setVisible(state == State::Locked || state == State::Running);
	// A running room shows its countdown, a locked one its condition. In the other states the text
	// is hidden, so its content doesn't matter.
	text.setText(state == State::Running ? Utils::countdown(Utils::getLeftTime(room.endTime)) : conditionOf(room));
	control(numbered("T_Text_Idle_", id)).setVisible(state == State::Idle);
	control(numbered("T_Text_Ready_", id)).setVisible(state == State::Ready);
	Widget& tab = control(numbered("Panel_Btn_", id));
	Utils::setDimmed(tab, state == State::Locked);
	Utils::setReddot(tab, state == State::Ready);
}

void BeautyLingeringLayer::showRoom()
{
	const LevelBeautySlimDM room = roomAt(currentRoom);
	const State state = stateOf(room);
	// Without this, tick would redraw the whole room again and again after a stay has ended.
	wasReady = state == State::Ready;
	for (int id = 1; id <= roomCount; ++id) {
		showTab(id);
	}
	control("Panel_Lock").setVisible(state == State::Locked);
	control("Condition").setText(conditionOf(room));
	control("Panel_EnchanceChoose").setVisible(state == State::Idle || state == State::Running);
	control("Text_Invite").setVisible(state == State::Idle);
	control("Panel_Ready").setVisible(state == State::Ready);
	control("T_Panel_Time_Box").setVisible(state == State::Running || state == State::Ready);
	control("T_Value_Time").setVisible(state == State::Running);
	control("Btn_Receive").setVisible(state == State::Ready);
	showSeats();
	showOutput();
}

void BeautyLingeringLayer::showSeats()
{
	const LevelBeautySlimDM room = roomAt(currentRoom);
	const bool isIdle = stateOf(room) == State::Idle;
	const std::vector<BeautyPtr> beauties = beautiesIn(room);
	for (int seat = 1; seat <= seatCount; ++seat) {
		// Relies on SlimBeautyIds holding an entry for each seat, free ones included.
		const BeautyPtr& beauty = beauties[seat - 1];
		control(numbered("Panel_Empty_", seat)).setVisible(isIdle);
		Widget& holder = control(numbered("T_Panel_Mod_", seat));
		// Figures are made anew at each call, so the old ones have to go first, also from a seat
		// that is now free.
		holder.removeAllChildren();
		if (beauty) {
			Unit::showIn(holder, engine::make<HeroShowUnit>(beauty->emQuality, beauty->beautyDM->skeleton));
		}
	}
}

// What they have earned so far, and the gold that comes with it.
void BeautyLingeringLayer::showOutput()
{
	const LevelBeautySlimDM room = roomAt(currentRoom);
	if (room.EmProperties == 0) {
		return;
	}
	const std::vector<BeautyPtr> beauties = beautiesIn(room);
	const std::int64_t left = Utils::getLeftTime(room.endTime);
	// Hours so far: of a stay of 8 with 9000 seconds left, 2.5 remain, so 5.5 have passed. The
	// cast keeps the fraction, and max keeps the result from going negative if more time is left
	// than was booked.
	const double passed = std::max<double>(0, room.emBeautySlimTime - static_cast<double>(left) / hour);
	control("T_Value_Time").setText(Utils::countdown(left));
	control("Icon_Output").setPicture(ItemVO({.em_properties = room.EmProperties}).icon);
	control("T_Value_Money").setText(room.outputText(room.EmProperties, beauties, passed));
	control("Icon_RMB").setPicture(ItemVO({.em_properties = EMProperties::MONEY}).icon);
	control("Icon_RMB").setVisible(room.EmProperties != EMProperties::MONEY);
	control("T_Value_RMB").setVisible(room.EmProperties != EMProperties::MONEY);
	control("T_Value_RMB").setText(LevelBeautySlimDM::getOutputMoney(beauties).during(room.emBeautySlimTime));
}

void reportToGuide(const char* animation)
{
	GuideHandler::getInstance().dispatchEvent({GuideHandler::EVENT_ANIMATION_OVER, {{"animation", animation}}});
}

void BeautyLingeringLayer::openPicker()
{
	picker = std::make_unique<BeautySelect>(control("Panel_Animation"));
	control("T_Panel_Shade").setVisible(true);
	engine::timelines().play(layout, "AnimationFightBeauty",
	                         whileHere([] { reportToGuide("EnchantressUI_Lingering+AnimationListAppear"); }));
}

void BeautyLingeringLayer::closePicker(std::function<void()> then)
{
	// Both the shade and then wait for the animation, so the time dialog doesn't open while the
	// picker's panel is still moving.
	engine::timelines().play(layout, "AnimationFightBeauty_Copy", whileHere([this, then = std::move(then)] {
		                         control("T_Panel_Shade").setVisible(false);
		                         then();
	                         }));
}

void BeautyLingeringLayer::answerPicker(const Event& answer)
{
	// A second tap while the picker closes must not answer again.
	picker = nullptr;
	std::vector<int> chosen;
	for (const engine::Value& index : answer["beautyselect"].items()) {
		chosen.push_back(index.toInt());
	}
	if (chosen.empty()) {
		// Backing out restores the first suggestion, whereas a closed time dialog leaves COIN for
		// the next one.
		em_properties = EMProperties::HERO_SOUL;
		closePicker([] { reportToGuide("EnchantressUI_Lingering+AnimationListDisappear"); });
	} else {
		closePicker([this, chosen] { askForTime(chosen); });
	}
}

void BeautyLingeringLayer::askForTime(const std::vector<int>& chosen)
{
	std::vector<BeautyPtr> beauties;
	for (const int index : chosen) {
		beauties.push_back(InteractUser::getInstance().getLevelBeautyDM(index));
	}
	// The room is copied here, so the stay starts where the dialog was opened even if another tab
	// is current by then.
	const auto start = [this, room = currentRoom, chosen](int hours, int product) {
		std::vector<int> seats = chosen;
		// Free seats are sent as 0: resize turns a choice of 7 and 4 into 7, 4, 0. It works on a
		// copy because a lambda that isn't mutable can't change what it has captured.
		seats.resize(seatCount);
		ask(InteractBeauty::getInstance().startSlim(room, seats[0], seats[1], seats[2], hours, product),
		    {.refusal = Refusal::Silence, .changes = &User::beauty_slimHouse});
	};
	addChild(engine::make<BeautyTimeLayer>(
	    roomAt(currentRoom), beauties, em_properties,
	    BeautyTimeLayer::Answers{.start = start, .closed = [this] { em_properties = EMProperties::COIN; }}));
}

void BeautyLingeringLayer::collect()
{
	// The reply serves for the rewards only; the room itself is redrawn through the changed
	// beauty_slimHouse, which follow passes on to showRoom.
	ask(InteractBeauty::getInstance().updateSlimTime(currentRoom),
	    {.onSuccess = [](const Event& reply) { floatRewards(reply["rewards"], {}); },
	     .refusal = Refusal::Silence,
	     .changes = &User::beauty_slimHouse,
	     .showsSpinner = false});
}

const ScreenEntry<BeautyLingeringLayer> entry("BeautyLingeringLayer");

} // namespace
