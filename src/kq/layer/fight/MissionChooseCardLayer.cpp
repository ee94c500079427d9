/*
 * Shows a stage's star3Drops on up to five cards, shuffles them and lets the player turn as many
 * as there are rewards. Control runs from the constructor through shuffle() to deal(), moved on by
 * a timer and then by the end of an effect. Taps lead to openCardReward(), and after the last
 * reward openOtherCards() shows what was missed. The methods share openCount, the index of the
 * next reward, and faceDown, from which turn() takes a card.
 */
#include "kq/component/frame/Finger.h"
#include "kq/component/item/ItemDrop.h"
#include "kq/dm/LevelDM.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/Layer.h"
#include "kq/layer/Screens.h"
#include "kq/model/GameOverManager.h"
#include "kq/model/PubModel.h"
#include "kq/model/SoundManager.h"
#include "kq/util/Effects.h"
#include "kq/util/Quality.h"

#include "host/ZKUIDisplayAPI.h"

#include "engine/Input.h"
#include "engine/Random.h"

#include <algorithm>
#include <map>
#include <vector>

using engine::Widget;

namespace {

// After the first three-star victory in a stage, the player draws rewards from five cards. The server has chosen them
// before: whichever card he turns first shows the first reward.
class MissionChooseCardLayer : public Layer {
public:
	// The cards show the items that the stage has for this.
	MissionChooseCardLayer(const Found<LevelDM>& stage, const engine::Value& first_star3_rewards);

private:
	void showFace(int number, const ItemVO& item);
	void showCount();
	void shuffle();
	void deal();
	void openCardReward(int number);
	void autoOpenCard();
	void openOtherCards();
	void turn(int number, const ItemVO& item, bool isWon);

	Widget& card(int number) { return control("T_Panel_Card_" + std::to_string(number)); }
	Widget& part(const char* name, int number) { return engine::control(card(number), name + std::to_string(number)); }
	bool hasRewardsLeft() const { return openCount < std::ssize(rewards); }

	std::vector<ItemVO> rewards;
	// What the player doesn't win.
	std::vector<ItemVO> leftDrops;
	int openCount = 0;
	// The numbers of the cards that lie face down, with their backs.
	std::map<int, UIEffect*> faceDown;
	// In the first main mission, a hand points at the card that has to be turned first.
	std::shared_ptr<Finger> finger;
};

constexpr int cardCount = 5;
constexpr int firstCard = 3;

// Things without an id, such as coin, are the same if their amount is.
bool isSame(const ItemVO& a, const ItemVO& b)
{
	// For things with an id above 0, the amount is not compared: three pieces of an item match one
	// piece of it. Two coin drops of 100 and 500 stay distinct.
	return a.em_properties == b.em_properties && a.id == b.id && (a.id > 0 || a.count == b.count);
}

} // namespace

MissionChooseCardLayer::MissionChooseCardLayer(const Found<LevelDM>& stage, const engine::Value& first_star3_rewards)
    : rewards(Rewards::decode(first_star3_rewards)), leftDrops(Rewards::decode(stage->star3Drops))
{
	constexpr double seconds = 1.5;
	addLayout("fightUI_Card");
	for (int number = 1; number <= cardCount; ++number) {
		const bool isUsed = number <= std::ssize(leftDrops);
		card(number).setVisible(isUsed);
		if (isUsed) {
			showFace(number, leftDrops[number - 1]);
			// The pointer stays null until deal() puts the card's back there. turn() dereferences
			// it, so no card may be turned before deal() has run.
			faceDown[number] = nullptr;
		}
	}
	// Each reward needs a card.
	rewards.erase(rewards.begin() + std::min(std::ssize(rewards), std::ssize(faceDown)), rewards.end());
	// Each reward takes away one matching drop at most, so of two equal drops one stays if only
	// one was won. A reward without a match removes nothing.
	for (const ItemVO& reward : rewards) {
		const auto won = std::ranges::find_if(leftDrops, [&](const ItemVO& drop) { return isSame(drop, reward); });
		if (won != leftDrops.end()) {
			leftDrops.erase(won);
		}
	}
	showCount();
	once(seconds, [this] { shuffle(); });
}

void MissionChooseCardLayer::showFace(int number, const ItemVO& item)
{
	Widget& name = part("T_Text_Name_", number);
	name.setText(item.fullName());
	name.setTextColor(Utils::getColorByquality(item.quality));
	showItem(part("T_Panel_Props_", number), item, {.canclick = false});
}

void MissionChooseCardLayer::showCount()
{
	// With three rewards and one card turned, this reads 2/3.
	control("T_Text_VIP").setText(std::to_string(rewards.size() - openCount) + "/" + std::to_string(rewards.size()));
}

void MissionChooseCardLayer::shuffle()
{
	constexpr const char* ended = "ui_effect_shuffled";
	if (InteractUser::getInstance().getMissionId() == 1) {
		SoundManager::getInstance().playEffect("jq_27");
	}
	SoundManager::getInstance().playEffect("ebuster_cast_04");
	control("T_Panel_Shuffle").setVisible(false);
	UIEffect& cards = Utils::addEffect(control("T_Panel"), "ui_fangpai", "xipai", false, true, ended);
	listen(ended, [this, &cards] {
		cards.setExpired(true);
		deal();
	});
}

void MissionChooseCardLayer::deal()
{
	control("T_Panel_Shuffle").setVisible(true);
	for (auto& [number, back] : faceDown) {
		part("T_Panel_", number).setVisible(false);
		back = &Utils::addEffect(card(number), "ui_fangpai", "beimian2", true);
		const std::string key = "fightUI_Card+T_Panel_Card_" + std::to_string(number);
		// The number is captured as a copy because turn() takes the map node, to which the loop's
		// binding refers, out of faceDown.
		onRelease(card(number), {ClickSound::Button, key}, [this, number = number] {
			if (hasRewardsLeft()) {
				SoundManager::getInstance().playEffect("skill_sound");
				openCardReward(number);
			}
		});
	}
	if (InteractUser::getInstance().getMissionId() == 1) {
		finger = engine::make<Finger>();
		finger->pointAt(card(firstCard));
		addChild(finger);
	}
	control("T_Btn_Determine").setVisible(true);
	onRelease("T_Btn_Determine", [this] { autoOpenCard(); });
	// Without rewards, neither a tap nor autoOpenCard() would get to openOtherCards(), so it has
	// to be called here.
	if (rewards.empty()) {
		openOtherCards();
	}
}

void MissionChooseCardLayer::openCardReward(int number)
{
	// While the hand is shown, a tap on another card is ignored and uses up no reward.
	if (finger && number != firstCard) {
		return;
	}
	if (finger) {
		finger->removeFromParent();
		finger = nullptr;
	}
	// The index is the value before the increment, so the first card turned gets rewards[0],
	// whatever its number.
	turn(number, rewards[openCount++], true);
	showCount();
	if (!hasRewardsLeft()) {
		constexpr double pause = 0.9;
		once(pause, [this] { openOtherCards(); });
	}
}

// Chooses cards for a player who doesn't want to.
void MissionChooseCardLayer::autoOpenCard()
{
	SoundManager::getInstance().playEffect("skill_sound");
	control("T_Btn_Determine").setVisible(false);
	// turn() takes each opened card out of faceDown, so none is chosen twice. The constructor has
	// cut the rewards to the number of cards, so faceDown can't run empty here.
	while (hasRewardsLeft()) {
		const auto chosen = std::next(faceDown.begin(), engine::dice().whole(0, std::ssize(faceDown) - 1));
		// openCardReward() would ignore another card while finger is set, so the first pass takes
		// firstCard and thereby clears finger.
		openCardReward(finger ? firstCard : chosen->first);
	}
}

void MissionChooseCardLayer::openOtherCards()
{
	// Both conditions are needed: a reward that matched no drop leaves more drops than cards.
	while (!faceDown.empty() && !leftDrops.empty()) {
		turn(faceDown.begin()->first, leftDrops.front(), false);
		leftDrops.erase(leftDrops.begin());
	}
	control("Text_Receive").setVisible(false);
	control("Text_Determine").setVisible(true);
	control("T_Btn_Determine").setVisible(true);
	engine::input().showLate(control("T_Btn_Determine"));
	onRelease("T_Btn_Determine", GameOverManager::replaceScene);
}

void MissionChooseCardLayer::turn(int number, const ItemVO& item, bool isWon)
{
	// Several cards can flip at once, so each has its own event name, such as ui_effect_turned_3.
	const std::string ended = "ui_effect_turned_" + std::to_string(number);
	// The number must still be in faceDown: extracting an absent key gives an empty node, whose
	// mapped() must not be used.
	faceDown.extract(number).mapped()->setExpired(true);
	card(number).setTouchEnabled(false);
	UIEffect& flip = Utils::addEffect(card(number), "ui_fangpai", "fankai", false, true, ended);
	// The item is captured as a copy because openOtherCards() erases it from leftDrops while the
	// card is still flipping.
	listen(ended, [this, &flip, number, item, isWon] {
		flip.setExpired(true);
		showFace(number, item);
		part("T_Panel_", number).setVisible(true);
		part("T_Image_Selected_", number).setVisible(isWon);
		engine::control(card(number), "Image_BG").setVisible(!isWon);
		part("T_Text_VIP_", number).setVisible(!isWon);
		if (isWon) {
			Utils::addEffect(card(number), "ui_fangpai2", "animation", true);
		}
	});
}

static const ScreenEntry<MissionChooseCardLayer, Found<LevelDM>, engine::Value> entry(
    "MissionChooseCardLayer", [] { return PubModel::getInstance().getLevel(1); },
    [] { return pack(Rewards::decode(PubModel::getInstance().getLevel(1)->star3Drops)); });
