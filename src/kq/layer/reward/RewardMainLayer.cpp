/*
 * Lists the player's reward mails and lets him accept one or all of them. load fetches the list
 * from the server into mails, and showMails redraws the rows from it. Before a request to accept,
 * the items are decoded and checked against the free places in the bags, and a lack of room ends
 * the attempt with a tip. Afterwards the list is brought up to date, either by removing the mail
 * or by loading again. The reward count in the user record is compared with the length of the list
 * to notice new mails.
 */
#include "kq/component/dialog/TipCommon.h"
#include "kq/component/item/ItemDrop.h"
#include "kq/component/item/ItemsFloat.h"
#include "kq/component/list/ScrollViewAsync.h"
#include "kq/interact/InteractInfo.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/PopUp.h"
#include "kq/layer/Screens.h"
#include "kq/util/Quality.h"
#include "kq/util/Time.h"
#include "vtk/em/EMError.h"
#include "vtk/em/EMReward.h"
#include "vtk/locale/LocaleEMError.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/pub/PubDesignGlobal.h"

#include "engine/Text.h"

#include <algorithm>
#include <set>

using engine::Value;
using engine::Widget;

namespace {

using Items = std::vector<ItemVO>;

// The mailbox for rewards of all kinds. The player takes them one by one or all together.
class RewardMainLayer : public PopUp {
public:
	RewardMainLayer();

private:
	void load();
	void loadNew();
	void showMails();
	void showMail(Widget& cell, const Value& mail);
	void accept(const Value& mail);
	void acceptAll();

	// The rows are drawn from this list. Row keys start at 1, so key 1 shows mails[0].
	std::vector<Value> mails;
	ListViewAsync rows;
};

std::string titleOf(const Value& mail)
{
	const std::string& description = mail["description"].text();
	// The kind is tested first because a blessing uses the description as part of its text.
	// Otherwise a description wins over the name of the kind, and a kind without a name falls back
	// to the default one.
	if (mail["em_reward"] == EMReward::BE_CONGRATULATE) {
		return LocaleGlobal::blessingRewardInfo(description);
	}
	if (!description.empty()) {
		return description;
	}
	const std::string kind = LocaleGlobal::getRewardName(mail["em_reward"]);
	return kind.empty() ? LocaleGlobal::getRewardName(EMReward::DEFAULT) : kind;
}

std::string contentOf(const Items& items)
{
	std::string content;
	for (const ItemVO& item : items) {
		// Costumes are listed without a number, while a count of 3 of something else adds "×3".
		const bool isCostume = item.em_properties == EMProperties::HERO_FASHION;
		content += item.fullName() + (isCostume ? "" : "×" + std::to_string(item.count)) + " ";
	}
	return content;
}

// An EMError if the player has no room for the items.
int checkRoom(const Items& items)
{
	const InteractUser& player = InteractUser::getInstance();
	const auto count = [&items](int em_properties) {
		return std::ranges::count(items, em_properties, &ItemVO::em_properties);
	};
	// Props that the player already has are added to their stacks, which need no further place.
	std::set<int> props;
	for (const ItemVO& item : items) {
		// A set is used because several stacks of the same new prop share one place: the same id
		// three times counts once.
		if (item.em_properties == EMProperties::PROP && player.getPropCount(item.id) == 0) {
			props.insert(item.id);
		}
	}
	const auto cimelias = count(EMProperties::CIMELIA);
	const auto wears = count(EMProperties::WEAR);
	// The test for more than 0 lets rewards without cimelias pass even if that bag is full. With
	// room for 50, 48 and 2 more fit, but 49 and 2 more are refused.
	if (cimelias > 0 && player.getCimeliasCount() + cimelias > player.record().cimeliaPackNum) {
		return EMError::CIMELIA_PACKAGE_FULL;
	}
	if (!props.empty() && player.getItemsCount() + std::ssize(props) > player.record().itemPackNum) {
		return EMError::ITEM_PACKAGE_FULL;
	}
	return wears > 0 && player.getWears().size() + wears > PubDesignGlobal::MAX_WEAR_PACKAGE_NUM ? EMError::PACK_FULL
	                                                                                             : EMError::SUCCESS;
}

bool hasRoom(const Items& items)
{
	const int refusal = checkRoom(items);
	// This relies on EMError::SUCCESS being 0.
	if (refusal) {
		showCommonTip(LocaleEMError::label(refusal));
	}
	return !refusal;
}

} // namespace

RewardMainLayer::RewardMainLayer() : PopUp("TipsUi_Reward", "Panel_RewardBox", "T_Btn_Close")
{
	rows.fill(
	    control<engine::ListView>("T_ItemList"),
	    {0, "TipsUiIRewardUnit", "Panel_Unit", [this](Widget& cell, int key) { showMail(cell, mails[key - 1]); }});
	onRelease("T_Btn_RewardAll", [this] { acceptAll(); });
	load();
	follow({&User::RewardCount}, [this] { loadNew(); });
}

void RewardMainLayer::load()
{
	const auto show = [this](const Event& reply) {
		const auto loaded = reply["rewards"].items();
		// The list must be filled before the count is set below. loadNew compares the two, and
		// with the old, shorter list it would ask the server again.
		mails.assign(loaded.begin(), loaded.end());
		// The server tells the number only when a mail has come.
		InteractUser::getInstance().pushUpdateRewardCount(mails.size());
		showMails();
	};
	ask(InteractInfo::getInstance().loadRewards(), {.onSuccess = show, .mustArrive = true});
}

// Mails also come while the mailbox is open.
void RewardMainLayer::loadNew()
{
	if (InteractUser::getInstance().record().RewardCount > std::ssize(mails)) {
		load();
	}
}

void RewardMainLayer::showMails()
{
	rows.updateUnits(static_cast<int>(mails.size()));
	control("Text_Nothing").setVisible(mails.empty());
	control("T_Btn_RewardAll").setEnabled(!mails.empty());
}

void RewardMainLayer::showMail(Widget& cell, const Value& mail)
{
	const Items items = Rewards::decode(mail["rewards"]);
	// For a mail without items this is the end iterator, so it may only be read inside the test
	// below. The icon shows the first item, but the title takes the colour of the best one.
	const auto best = std::ranges::max_element(items, {}, &ItemVO::quality);
	engine::control(cell, "Panel_IconItem").removeAllChildren();
	if (!items.empty()) {
		showItem(engine::control(cell, "Panel_IconItem"), items.front(), {.isShowNum = false, .canclick = false});
		engine::control(cell, "T_ItemTitle").setTextColor(Utils::getColorByquality(best->quality));
	}
	engine::control(cell, "T_ItemTitle").setText(contentOf(items));
	engine::control(cell, "T_ItemDescribe").setText(titleOf(mail));
	const std::int64_t left = Utils::getLeftTime(mail["time"].integer());
	engine::control(cell, "T_ItemTime").setText(left < 60 ? "剩余时间：不足1分" : Utils::formatLeftTime(left));
	// The mail is captured by value, since mails can be replaced or shortened while the row's
	// handler still exists.
	onRelease(engine::control(cell, "T_Btn_Reward"), [this, mail] { accept(mail); });
}

void RewardMainLayer::accept(const Value& mail)
{
	if (!hasRoom(Rewards::decode(mail["rewards"]))) {
		return;
	}
	const auto show = [this, mail](const Event&) {
		floatRewards(mail["rewards"]);
		// The mail is found by its value and not by its position, because the list may have been
		// loaded again before the reply came.
		std::erase(mails, mail);
		showMails();
		// If the record still counts 3 while 2 mails are left, this fetches the list again, which
		// also corrects the count.
		loadNew();
	};
	// A refusal suggests that the list no longer matches the server's, so it is fetched again.
	ask(InteractInfo::getInstance().acceptReward(mail["id"]),
	    {.onSuccess = show, .onRefusal = [this](const Event&) { load(); }, .mustArrive = true});
}

void RewardMainLayer::acceptAll()
{
	Items items;
	for (const Value& mail : mails) {
		// The room is checked for the sum of all mails, as two mails that fit singly may not fit
		// together.
		std::ranges::move(Rewards::decode(mail["rewards"]), std::back_inserter(items));
	}
	if (!hasRoom(items)) {
		return;
	}
	// A refusal may concern only some of the mails.
	const auto show = [this](const Event& reply) {
		floatRewards(reply["rewards"]);
		// Mails may be left over, so the list is fetched again instead of being emptied here.
		load();
	};
	ask(InteractInfo::getInstance().acceptRewardAll(), {.onSuccess = show, .onRefusal = show, .mustArrive = true});
}

static const ScreenEntry<RewardMainLayer> entry("RewardMainLayer");
