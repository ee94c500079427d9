/*
 * Shows one VIP level at a time, with the rights it grants and the gift that goes with it. The
 * level on show is the state that the rest reads: the arrows move it through turn, and
 * updateMainUI then redraws the arrows, the page number, the rights and the gift. A change of the
 * user record runs the same redraw, so a purchase shows up without further calls. Whether gifts
 * are on offer is fixed at construction, and also decides if red dots can appear.
 */
#include "kq/component/dialog/TipCommon.h"
#include "kq/component/item/ItemDrop.h"
#include "kq/component/item/ItemsFloat.h"
#include "kq/dm/VipDM.h"
#include "kq/dm/VipGiftDM.h"
#include "kq/dm/VipRightDescDM.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/InteractVIP.h"
#include "kq/interact/Rights.h"
#include "kq/layer/recharge/RechargePages.h"
#include "kq/model/PubModel.h"
#include "kq/model/hub/Colors.h"
#include "kq/model/reddots/Marks.h"
#include "kq/util/Effects.h"
#include "vtk/locale/LocaleGlobal.h"

#include "engine/Log.h"
#include "engine/Text.h"

#include <algorithm>

namespace {

// The number of texts at the top of a level's page that are worth a second look.
int highlightsOf(int vip)
{
	// The index is the VIP level, so level 3 gives 2 and the first two lines turn yellow. A level
	// beyond the table gets no highlight.
	constexpr int counts[] = {0, 1, 1, 2, 2, 2, 2, 2, 1, 2, 1, 2, 1};
	return vip >= 0 && vip < std::ssize(counts) ? counts[vip] : 0;
}

// A page for each VIP level with what it allows, and its gift.
class VipLayer : public Layout {
public:
	VipLayer(int vip, bool sellsGifts);

private:
	void turn(int step);
	void updateMainUI();
	void showRights(const VipDM& row);
	void showArrow(std::string_view name, std::optional<engine::Point> dot, int first, int last);
	void updateVipGift();
	void reqBuyVipGift();

	Found<VipDM> row() const { return PubModel::getInstance().getVip(vip); }

	// The level on show, which need not be the player's own. It starts within 0 and the last
	// level, and turn moves it only to levels that have a row.
	int vip;
	const bool sellsGifts;
};

VipLayer::VipLayer(int vip, bool sellsGifts)
    : vip(std::clamp(vip, 0, PubModel::getInstance().getAllVips().lastNumber())), sellsGifts(sellsGifts)
{
	addLayout("MainScene_Privilege");
	onRepeat("Btn_On", [this] { turn(-1); });
	onRepeat("Btn_Under", [this] { turn(1); });
	onRelease("Btn_Buy", [this] { reqBuyVipGift(); });
	control("Panel_Gift").setVisible(sellsGifts);
	control("Role").setVisible(!sellsGifts);
	// The layout and its controls must be in place before this, since the redraw looks them up by
	// name.
	listen(InteractUser::getInstance(), InteractUser::RECORD_CHANGED, [this] { updateMainUI(); });
	updateMainUI();
}

void VipLayer::turn(int step)
{
	// A step past either end finds no row and leaves the page as it is.
	if (PubModel::getInstance().getVip(vip + step)) {
		vip += step;
		updateMainUI();
	}
}

void VipLayer::updateMainUI()
{
	const int highest = PubModel::getInstance().getAllVips().lastNumber();
	// The first arrow is turned around.
	showArrow("Btn_On", engine::Point{-0.1, 0.1}, 0, vip - 1);
	// At the last level the range is empty, for example 13 to 12, and showArrow hides the arrow.
	// At level 0 the range 0 to -1 does the same for the other one.
	showArrow("Btn_Under", {}, vip + 1, highest);
	// Levels count from 0 but pages from 1: level 3 of a highest 12 reads "4/13".
	control("T_Text_Page").setText(std::to_string(vip + 1) + "/" + std::to_string(highest + 1));
	if (const auto level = row()) {
		showRights(*level);
		updateVipGift();
	} else {
		engine::log("[ERROR]<VipLayer>vipDM == nil");
	}
}

// An arrow towards other levels has a red dot while one of them has a gift for the player.
void VipLayer::showArrow(std::string_view name, std::optional<engine::Point> dot, int first, int last)
{
	engine::Widget& arrow = control(name);
	arrow.setVisible(first <= last);
	Utils::setReddot(arrow, sellsGifts && Utils::judgeVipBuyRange(first, last), dot);
}

void VipLayer::showRights(const VipDM& level)
{
	control("T_Text_PrivilegeIntroduce").setText(LocaleGlobal::VipTeQuanJieShao(vip));
	constexpr int lines = 11;
	for (int line = 1; line <= lines; ++line) {
		engine::Widget& text = control("T_Text_Entry_" + std::to_string(line));
		const auto right = level.vip_rights_desc[line];
		text.setVisible(right != nullptr);
		// Lines without a right are emptied as well as hidden, because the same eleven texts serve
		// all levels.
		text.setText(right ? right->description : "");
		text.setTextColor(line <= highlightsOf(vip) ? Colors::ColorYellow : Colors::ColorWhite);
	}
}

void VipLayer::updateVipGift()
{
	// The row is used without a test, so call this only once the level is known to have one, as
	// updateMainUI does.
	const VipGiftDM& gift = *row()->gift;
	const bool isBought = InteractUser::getInstance().getVipGiftBoughts()[vip];
	control("T_Text_GiftBag").setText(LocaleGlobal::VipLiBaoMiaoShu(vip, gift.costMoney, gift.realValue));
	control("T_Text_Price").setText(engine::numberText(gift.costMoney));
	for (const char* const part : {"Btn_Buy", "T_Text_Price"}) {
		control(part).setVisible(!isBought);
	}
	control("Image_Buy").setVisible(isBought);
	Utils::setReddot(control("Btn_Buy"), sellsGifts && Utils::judgeVipBuyRange(vip, vip));
	const auto items = Rewards::decode(gift.rewards);
	constexpr int places = 6;
	for (int place = 1; place <= places; ++place) {
		engine::Widget& panel = control("Panel_Icon_" + std::to_string(place));
		// Places beyond the last item are cleared too, or icons of the level shown before would
		// stay.
		panel.removeAllChildren();
		if (place <= std::ssize(items)) {
			Utils::setDimmed(showItem(panel, items[place - 1]), isBought);
		}
	}
}

void VipLayer::reqBuyVipGift()
{
	// The gift is captured when the request goes out, so the rewards shown belong to the level
	// bought even if the player turns the page before the reply.
	ask(InteractVIP::getInstance().buyVIPGift(vip), {.onSuccess =
	                                                     [gift = row()->gift](const Event&) {
		                                                     showCommonTip(LocaleGlobal::BUYSUCCESS);
		                                                     floatRewards(Rewards::decode(gift->rewards));
	                                                     },
	                                                 .changes = &User::money});
}

} // namespace

std::shared_ptr<Layout> makePrivilegePage(int vip, bool sellsGifts)
{
	return engine::make<VipLayer>(vip, sellsGifts);
}
