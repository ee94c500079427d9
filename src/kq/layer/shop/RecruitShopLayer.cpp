/*
 * Runs the recruiting page: it shows prices, free draws and blessing rewards, and sends the draws
 * to the server. A tap goes through tapped(), which checks for a free draw, the price and the
 * daily limit, and then through reqRecruit() to send(). The answer puts new heroes into free team
 * slots and opens a reveal, from which drawAgain() can start the next draw. Changes of the user
 * record and a timer of one second keep the page current. The discount, the open reveal and the
 * draw behind it are shared by these steps.
 */
#include "kq/component/dialog/NewTipsWnd.h"
#include "kq/component/dialog/TipCommon.h"
#include "kq/component/frame/Unit.h"
#include "kq/component/frame/Windows.h"
#include "kq/component/hero/HeroShowUnit.h"
#include "kq/component/item/Costs.h"
#include "kq/component/item/ItemDrop.h"
#include "kq/component/item/ItemTips.h"
#include "kq/component/item/ItemsFloat.h"
#include "kq/dm/ActivityDM.h"
#include "kq/dm/HeroDM.h"
#include "kq/dm/HeroInfoDM.h"
#include "kq/dm/LevelHeroDM.h"
#include "kq/dm/SlotsBlessDM.h"
#include "kq/interact/Activities.h"
#include "kq/interact/InteractHero.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/Rights.h"
#include "kq/layer/shop/ShowRecruitLayer.h"
#include "kq/model/FunctionManager.h"
#include "kq/model/PubModel.h"
#include "kq/model/hub/Colors.h"
#include "kq/model/reddots/Marks.h"
#include "kq/rules/Recruiting.h"
#include "kq/util/Effects.h"
#include "kq/util/Icons.h"
#include "kq/util/Text.h"
#include "kq/util/Time.h"
#include "kq/vo/LineUp.h"
#include "vtk/em/EMActivity.h"
#include "vtk/em/EMDropLocation.h"
#include "vtk/em/EMError.h"
#include "vtk/em/EMFunction.h"
#include "vtk/em/EMRecruit.h"
#include "vtk/em/EmVipRight.h"
#include "vtk/locale/LocaleEMError.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/packed/ActivityHero.h"
#include "vtk/pub/PubDesignGlobal.h"

#include "engine/Controls.h"
#include "engine/Director.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

using engine::Widget;
using Design = PubDesignGlobal;

namespace {

constexpr engine::Color discountColor{0, 255, 4};

// A way to recruit, with the names of its board and its button in the layout.
struct Draw : Recruiting {
	const char* box;
	const char* button;
	const char* guideKey;
};

// The handlers keep references to these entries and drawn points to one, so the array must outlive
// the page. Both coin draws share one board and both gold draws the other, where the button names
// repeat. A button must therefore be looked up within its board.
const Draw draws[] = {
    {Recruiting::of(EMRecruit::COIN_ONE), "Panel_Critical_1", "T_Btn_Recruit_3", "TavernUI_Recruit_New+T_Btn_Coin_One"},
    {Recruiting::of(EMRecruit::COIN_TEN), "Panel_Critical_1", "T_Btn_Recruit_3_0",
     "TavernUI_Recruit_New+T_Btn_Coin_Ten"},
    {Recruiting::of(EMRecruit::MONEY_ONE), "Panel_Critical", "T_Btn_Recruit_3", "TavernUI_Recruit_New+T_Btn_Money_One"},
    {Recruiting::of(EMRecruit::MONEY_TEN), "Panel_Critical", "T_Btn_Recruit_3_0",
     "TavernUI_Recruit_New+T_Btn_Money_Ten"},
};

// When a single draw is free.
struct FreeDraw {
	int left; // today
	std::int64_t seconds;

	// Both conditions count: with 2 draws left and 30 seconds to wait it isn't ready, nor with 0
	// left and no wait.
	bool isReady() const { return left > 0 && seconds == 0; }
};

const User& record()
{
	return InteractUser::getInstance().record();
}

FreeDraw freeDraw(const Draw& draw)
{
	// Coin and gold draws have separate waiting times, so the currency decides which one is read.
	return {draw.freeDrawsLeft(record().coinRaffleTodayTimes),
	        Utils::getLeftTime(draw.isForCoin() ? record().heroGet1Time : record().heroGet2Time)};
}

// How often the player can still pay coins for a draw today.
int getTodayLeftTimes()
{
	// The result is negative if more draws were made than the current limit allows. A limit of 10
	// after 12 draws gives -2, which update() shows as 0.
	return static_cast<int>(Utils::calAddRigtLevelAndnum(EmVipRight::coin_recruit_num).current.times -
	                        record().coinRecruitNum);
}

std::vector<ItemVO> heroesSince(const std::map<int, HeroPtr>& before)
{
	std::vector<ItemVO> heroes;
	for (const auto& [index, hero] : InteractUser::getInstance().getAllLevelHeroDMs().owned) {
		// Heroes are compared by their index in the player's collection, not by their id.
		if (!before.contains(index)) {
			heroes.push_back(ItemVO({.em_properties = EMProperties::HERO, .id = hero->id}));
		}
	}
	return heroes;
}

// New heroes join the team where it has free slots, first as main heroes, then as partners.
void placeHeroes(const std::vector<ItemVO>& items)
{
	const InteractUser& player = InteractUser::getInstance();
	std::vector<TeamSlot> slots;
	// The free slots are collected once, before any request goes out. The loop below hands them
	// out in order, so two heroes of the same draw never get the same slot.
	std::ranges::copy_if(teamSlots, std::back_inserter(slots), [&player](const TeamSlot& slot) {
		return !player.getLineUp().at(slot) && slot.requiredLevel() <= record().level;
	});
	// Partner 0 marks a main hero. Slots with place and partner 1/0, 1/1, 2/0 become 1/0, 2/0,
	// 1/1, and the order within each group stays.
	std::ranges::stable_partition(slots, [](const TeamSlot& slot) { return slot.partner == 0; });
	auto slot = slots.begin();
	for (const ItemVO& item : items) {
		// The player puts his first heroes into the team himself.
		const bool isFirst =
		    item.id == Design::FIRST_COIN_RECRUIT_HERO_ID || item.id == Design::FIRST_MONEY_RECRUIT_HERO_ID;
		// Items that aren't heroes, and heroes missing from the player's record, give null and
		// take up no slot.
		const HeroPtr hero = item.em_properties == EMProperties::HERO ? player.getLevelHeroDMById(item.id) : nullptr;
		if (hero && !isFirst && slot != slots.end()) {
			InteractHero& family = InteractHero::getInstance();
			(slot->partner == 0 ? family.updateUsedHero(slot->place, hero->heroIndex)
			                    : family.handleAffiliateHeros(slot->place, slot->partner, hero->id))
			    .send();
			++slot;
		}
	}
}

// The page of the tavern where heroes are recruited, for coins or gold. Whoever spends much gold also gets the heroes
// in the blessing row.
class RecruitShopLayer : public Layer {
public:
	RecruitShopLayer();

private:
	void showHero(const char* box, int heroId);
	void showPrices();
	void showLikelyHeroes();
	void update();
	void updateFreeDraw(const Draw& draw);

	std::string priceText(const Draw& draw) const { return Utils::textOf(draw.priceAt(discount)); }
	void tapped(const Draw& draw);
	void drawAgain(const Draw& draw);
	// Whether the player may draw so often today. Otherwise he learns which VIP level allows it.
	bool isAllowed(const Draw& draw);
	void reqRecruit(const Draw& draw);
	void send(const Draw& draw);
	void showRewards(const Draw& draw, const std::vector<ItemVO>& items);

	void refreshBlessReward();
	double getBlessPercent() const;
	void takeBlessing(const SlotsBlessDM& row);

	// What gold draws cost, in percent of the full price.
	int discount = 100;
	std::weak_ptr<ShowRecruitLayer> reveal;
	// What has brought the heroes in it.
	const Draw* drawn = nullptr;
};

RecruitShopLayer::RecruitShopLayer()
{
	addLayout("TavernUI_Recruit_New");
	Utils::addEffect(control("Panel_13"), "ui_jiuguan", "animation", true);
	showHero("Panel_Critical_1", Design::FIRST_COIN_RECRUIT_HERO_ID);
	showHero("Panel_Critical", Design::FIRST_MONEY_RECRUIT_HERO_ID);
	showLikelyHeroes();
	for (const Draw& draw : draws) {
		Widget& button = engine::control(control(draw.box), draw.button);
		onRelease(button, {ClickSound::Button, draw.guideKey}, [this, &draw] { tapped(draw); });
	}

	// On narrow windows, there is only the button beside the gold.
	constexpr double narrow = 1.34;
	const engine::Size window = engine::director().windowSize();
	control("Btn_RMB").setVisible(window.width / window.height >= narrow);
	onRelease("Btn_RMB", [] { openWindow("RechargeLayer"); });

	follow({&User::heroGet1Time, &User::heroGet2Time, &User::coinRaffleTodayTimes, &User::coinRecruitNum, &User::vip},
	       [this] { update(); });
	// The countdowns change every second without any change of the record, and a discount may
	// start or end meanwhile.
	every(1, [this] { update(); });
	follow({&User::recruitTotalMoney, &User::drawBlessHeroRecord}, [this] { refreshBlessReward(); });
}

void RecruitShopLayer::showHero(const char* box, int heroId)
{
	const auto hero = PubModel::getInstance().getHero(heroId);
	Unit::showIn(engine::control(control(box), "Panel_Figure"),
	             engine::make<HeroShowUnit>(hero->info->quality, hero->skeleton));
}

// The discount may begin and end while the screen is open, also behind the reveal.
void RecruitShopLayer::showPrices()
{
	const auto activity = Utils::findActivityDmByEm(EMActivity::MONEY_RECRUIT_DISCOUNT);
	// 100 means the full price, so without an activity priceAt() gets no reduction.
	discount = activity ? activity->discount : 100;
	control("Panel_Discount").setVisible(activity != nullptr);
	// The label counts in tenths: a discount of 80 percent is shown as 8.
	control("T_Text_Discount").setText(Utils::textOf(discount / 10.0));
	for (const Draw& draw : draws) {
		Widget& price = engine::control(control(draw.box), std::string(draw.button) + "/T_Value_RMB_3");
		price.setText(" " + priceText(draw));
		price.setTextColor(activity && !draw.isForCoin() ? discountColor : Colors::ColorWhite);
	}
	// The reveal shows the price of another draw, so it has to follow the discount too.
	// showRewards() sets drawn together with reveal, so drawn isn't null while a reveal is open.
	if (const auto open = reveal.lock()) {
		open->showPrice(priceText(*drawn));
	}
}

// Heroes who are easier to recruit during an activity.
void RecruitShopLayer::showLikelyHeroes()
{
	const auto activity = Utils::findActivityDmByEm(EMActivity::RECRUIT_HERO_PROB_CHANGE);
	if (!activity) {
		return;
	}
	std::string names;
	for (const packed::ActivityHero& hero : activity->heroDropChange) {
		// The server may name heroes that this version of the client doesn't know.
		const std::string name = Utils::getHeroNameById(hero.heroId);
		// An unknown hero has an empty name and adds neither a name nor a separator. The names A,
		// unknown and B become "A、B".
		names += (names.empty() || name.empty() ? "" : "、") + name;
	}
	if (names.empty()) {
		return;
	}
	control("T_Image_BG").setVisible(true);
	control("T_Text_Name").setText(names + LocaleGlobal::heroRateDouble);
	control("T_Text_Time")
	    .setText(Utils::formatMonthAndDay2(activity->startTime) + "—" + Utils::formatMonthAndDay2(activity->endTime));
}

void RecruitShopLayer::update()
{
	showPrices();
	control("T_Text_Number").setText(":" + std::to_string(std::max(getTodayLeftTimes(), 0)));
	for (const Draw& draw : draws) {
		// Only single draws can be free, so the tens have no countdown to update.
		if (draw.count == 1) {
			updateFreeDraw(draw);
		}
	}
}

void RecruitShopLayer::updateFreeDraw(const Draw& draw)
{
	Widget& box = control(draw.box);
	const auto show = [&box](const char* name, bool isShown) { engine::control(box, name).setVisible(isShown); };
	const FreeDraw free = freeDraw(draw);
	show("T_Text_Free_3", free.isReady());
	show("T_Text_FreeNew_3", free.isReady());
	show("T_Value_RMB_3", !free.isReady());
	// The countdown is shown only if waiting leads to a free draw. With 3 left and 90 seconds to
	// go, both price and countdown are visible; with 0 left, only the price.
	show("T_Panel_Time_3", free.left > 0 && free.seconds > 0);
	const Utils::ClockTexts time = Utils::formatTime(free.seconds);
	engine::control(box, "T_Hour").setText(time.hour);
	engine::control(box, "T_Minute").setText(time.min);
	engine::control(box, "T_Second").setText(time.sec);
	// Only the coin board tells how many free draws are left today.
	if (draw.isForCoin()) {
		show("T_Text_NoFree_3", free.left <= 0);
		show("T_Text_Remaining_1", free.left > 0);
		engine::control(box, "T_Text_Remaining_1")
		    .setText("(" + std::to_string(free.left) + "/" + std::to_string(Design::COIN_RAFFLE_FREE_TIMES) + ")");
	}
	const int feature = draw.isForCoin() ? EMFunction::bar_eMRecruit2 : EMFunction::bar_eMRecruit3;
	// No dot appears for a free draw while the feature is still locked.
	Utils::setReddot(engine::control(box, draw.button),
	                 free.isReady() && FunctionManager::getInstance().isFunctionOpened(feature));
}

void RecruitShopLayer::tapped(const Draw& draw)
{
	const bool isFree = freeDraw(draw).isReady();
	if (draw.isForCoin()) {
		// A free draw skips both checks. Otherwise the coins come first, so the daily limit is
		// only looked at, and its window only opened, when the price is covered.
		if (isFree || (Costs().coin(draw.price).cover() && isAllowed(draw))) {
			reqRecruit(draw);
		}
	} else if (!FunctionManager::getInstance().FunctionOpenTips(EMFunction::bar_eMRecruit3) &&
	           (isFree || Costs().money(std::ceil(draw.priceAt(discount))).cover())) {
		// The price after the discount may have a fraction and is rounded up for the check: 100.5
		// requires 101 gold.
		reqRecruit(draw);
	}
}

// From the reveal, where no draw is free.
void RecruitShopLayer::drawAgain(const Draw& draw)
{
	if (draw.isForCoin()) {
		if (isAllowed(draw) && Costs().coin(draw.price).cover()) {
			send(draw);
		}
	} else if (record().money >= draw.priceAt(discount)) {
		send(draw);
	} else {
		openWindow("RechargeLayer");
	}
}

bool RecruitShopLayer::isAllowed(const Draw& draw)
{
	// The whole draw must fit into what is left: with 7 left, a single draw is allowed but a draw
	// of ten isn't.
	if (getTodayLeftTimes() >= draw.count) {
		return true;
	}
	// The window gets a callback that continues the draw by itself. The caller must therefore stop
	// on false, or the draw could be sent twice.
	NewTipsWnd::show(EmVipRight::coin_recruit_num, whileHere([this, &draw] { reqRecruit(draw); }), draw.em_recruit);
	return false;
}

void RecruitShopLayer::reqRecruit(const Draw& draw)
{
	// The features are numbered from a common base, to which the kind of draw is added. A locked
	// one ends the draw silently.
	if (FunctionManager::getInstance().isFunctionOpened(EMFunction::bar + draw.em_recruit)) {
		send(draw);
	}
}

void RecruitShopLayer::send(const Draw& draw)
{
	// The owned heroes are copied before the request goes out. Taken later, the copy would already
	// hold the new ones and heroesSince() would find nothing.
	const auto show = [this, &draw,
	                   before = InteractUser::getInstance().getAllLevelHeroDMs().owned](const Event& reply) {
		std::vector<ItemVO> items = Rewards::decode(reply["rewards"]);
		if (items.empty()) {
			// The answer was lost. The player's record shows which heroes it has brought, but no items.
			items = heroesSince(before);
			showCommonTip("招募所得已放入背包");
		}
		placeHeroes(items);
		if (!items.empty()) {
			showRewards(draw, items);
		}
	};
	// Each draw changes one of these.
	const auto paid = [](const User& user) {
		// A free draw costs neither coins nor gold but moves its waiting time, so the times have
		// to be in the list as well.
		return engine::Value::list({user.coin, user.money, user.heroGet1Time, user.heroGet2Time});
	};
	ask(InteractHero::getInstance().recruit(draw.em_recruit),
	    {.onSuccess = show, .refusal = Refusal::Dialog, .changes = paid});
}

void RecruitShopLayer::showRewards(const Draw& draw, const std::vector<ItemVO>& items)
{
	const auto last = reveal.lock();
	// When drawing again, the old reveal is still open and is replaced by the new one. Whether
	// there was one is also passed on, so the new reveal can tell a first opening from a repeated
	// one.
	if (last) {
		last->removeFromParent();
	}
	const ShowRecruitLayer::Price price{ItemVO({.em_properties = draw.currency}).icon, priceText(draw)};
	const auto next = engine::make<ShowRecruitLayer>(
	    items, price, [this, &draw] { drawAgain(draw); }, !last);
	// Only a weak reference is kept. Once the reveal is removed and released, lock() gives null
	// and showPrices() leaves it alone.
	reveal = next;
	drawn = &draw;
	addChild(next);
}

void RecruitShopLayer::refreshBlessReward()
{
	constexpr const char* lights[] = {"", "ui_2_7", "ui_2_8", "ui_2_10"};
	const double total = record().recruitTotalMoney;
	control("Label_17_0").setText(Utils::textOf(total));
	control("T_ProgressBar").setPercent(getBlessPercent());
	const auto taken = InteractUser::getInstance().getBlessHeroRecords();
	int number = 0;
	for (const auto& row : PubModel::getInstance().getSlotsBless()) {
		const std::string place = std::to_string(++number);
		Widget* const panel = findControl("Panel_Hero_" + place);
		// The layout may have fewer panels than there are rows. The number has already gone up, so
		// later rows still match their own panels.
		if (!panel) {
			continue;
		}
		const int heroId = row->creature_id;
		const bool isTaken = taken.contains(heroId);
		ItemDrop& icon =
		    showItem(*panel, ItemVO({.em_properties = EMProperties::HERO, .id = heroId}), {.canclick = false});
		// The first row has no effect of its own, and heroes already taken don't glow.
		if (!isTaken && number > 1) {
			Utils::addEffect(icon, lights[number - 1], "animation", true);
		}
		control("T_Rewarded_" + place).setVisible(isTaken);
		control("T_Text_Need_" + place).setText(Utils::textOf(row->slots_money));
		Utils::setReddot(*panel, !isTaken && row->slots_money <= total);
		// The handler keeps its own copy of the row pointer, since the loop variable is gone by
		// the time of a tap.
		onRelease(*panel, [this, row] { takeBlessing(*row); });
	}
}

// Between two rows, the bar grows evenly, however far they are apart.
double RecruitShopLayer::getBlessPercent() const
{
	constexpr double share = 25;
	const double total = record().recruitTotalMoney;
	double percent = 0;
	double reached = 0;
	for (const auto& row : PubModel::getInstance().getSlotsBless()) {
		const double next = row->slots_money;
		if (total < next) {
			// With rows at 100 and 300 and a total of 200, the first row gives 25 and half of the
			// next stretch 12.5, together 37.5. The divisor can't be 0 here, as the total has
			// reached the last row but not this one. The cap matters if there are more than four
			// rows.
			return std::min(percent + (total - reached) / (next - reached) * share, 100.0);
		}
		percent += share;
		reached = next;
	}
	// Past the last row the bar is full, even with fewer than four rows. Without any rows it stays
	// empty.
	return percent > 0 ? 100 : 0;
}

void RecruitShopLayer::takeBlessing(const SlotsBlessDM& row)
{
	const int heroId = row.creature_id;
	if (record().recruitTotalMoney <= row.slots_money) {
		showItemTips(ItemVO({.em_properties = EMProperties::HERO, .id = heroId}), EMDropLocation::BAR);
	} else if (InteractUser::getInstance().getBlessHeroRecords().contains(heroId)) {
		showCommonTip(LocaleEMError::label(EMError::REWARD_ALREADY_ACCEPT));
	} else {
		// Built before the request and copied into the handler, which needs it when the answer
		// arrives. The record field named below is also followed by refreshBlessReward(), so the
		// row is marked as taken once it changes.
		const ItemVO hero({.em_properties = EMProperties::HERO, .id = heroId});
		ask(InteractHero::getInstance().drawHeroByBless(heroId),
		    {.onSuccess = [hero](const Event& reply) { floatRewards(reply["rewards"], {hero}); },
		     .refusal = Refusal::Dialog,
		     .changes = &User::drawBlessHeroRecord});
	}
}

const ScreenEntry<RecruitShopLayer> entry("RecruitShopLayer");

} // namespace
