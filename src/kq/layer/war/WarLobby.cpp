/*
 * Puts together the part of a waiting square that guild wars share, and leaves the record of the
 * war to the derived class through update. The constructor loads the layout first, because the
 * calls after it look controls up by name. From then on events drive the screen: changes of the
 * player's record refill the bar, chat pushes feed the ticker, and a push that the war's activity
 * has ended starts the countdown back to the city.
 */
#include "kq/layer/war/WarLobby.h"

#include "kq/component/frame/TopInfoBar.h"
#include "kq/component/frame/Windows.h"
#include "kq/interact/InteractActivity.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/TimedBattles.h"
#include "kq/layer/city/ChatTicker.h"
#include "kq/layer/city/PlayerBar.h"
#include "kq/scene/SceneManager.h"
#include "vtk/em/EMChatType.h"
#include "vtk/vo/ChatVO.h"

#include "host/ZKGameDataCache.h"

#include "engine/Text.h"

#include <algorithm>
#include <utility>

WarLobby::WarLobby(const GuildWar& war, std::string_view layout, ClickSound sound) : war(war)
{
	addLayout(layout);
	InteractUser& player = InteractUser::getInstance();
	listen(player, InteractUser::RECORD_CHANGED, [this] { showPlayerBar(); });
	showPlayerBar();
	// The bar only informs here, so its role button doesn't react to touches.
	control("Btn_Role").setTouchEnabled(false);
	onRelease("T_Panel_VIP", sound, [] { openWindow("RechargeLayer", "EM_VIEW_VIP"); });
	control("T_Panel_TopbarInfo").addChild(engine::make<TopInfoBar>(TopInfoBar::onlyMoney));

	engine::Widget& chat = control("panelChat");
	listen(player, InteractUser::USER_PUSHCHATMESSAGE,
	       [&chat](const Event& event) { chatTicker::show(chat, ChatVO(event["chatVO"])); });
	listen(player, InteractUser::CHAT_READ, [&chat] { chatTicker::hide(chat); });
	// The ticker stays hidden until the first chat message is pushed.
	chatTicker::hide(chat);
	onRelease("btnChat", [] { openWindow("ChatLayer", EMChatType::GUILD); });

	// This way out tells the server that the player leaves before it changes the scene. The way
	// through returnToCity changes the scene without such a request.
	onRelease("return", sound, [&war] {
		war.leave().send();
		SceneManager::relpaceScene("SceneMain");
	});
	onRelease("hidden", sound, [this] { switchOthers(false); });
	onRelease("According", sound, [this] { switchOthers(true); });
	onRelease("introduce", [&war] { openWindow("FunctionDescriptionLayer", war.em_function); });
	// Brings the host's flag and the two button panels into agreement from the start, whatever the
	// flag was before.
	switchOthers(true);

	listen(InteractActivity::getInstance(), InteractActivity::ACTIVITY_PUSHSYNACTIVITYSTATUS,
	       [this](const Event& push) {
		       // Pushes come for other activities too, so the type has to match as well. The
		       // member is written as this->war because the plain name would mean the
		       // constructor's parameter, which this lambda doesn't capture.
		       const bool isOver = !isBattleOn(push["activityStatus"].integer());
		       if (push["activityType"] == this->war.em_activity && isOver) {
			       returnToCity();
		       }
	       });
}

void WarLobby::showPlayerBar()
{
	fillPlayerBar(control("panelUserInfo"));
}

void WarLobby::switchOthers(bool areVisible)
{
	// The flag in the host's cache decides whether others are visible. The two panels swap with
	// it, so that exactly one of them is shown.
	ZKGameDataCache::getInstance().setOtherRoleVisible(areVisible);
	control("Panel_Botton_6").setVisible(areVisible);
	control("Panel_Botton_2").setVisible(!areVisible);
}

void WarLobby::showAttendance(const engine::Value& present, const engine::Value& members)
{
	// The count of those present is capped by the count of members: 31 present of 30 members gives
	// "(30/30)".
	const std::string inSquare = engine::numberText(std::min(present.number(), members.number()));
	control("T_Panel_attend/T_Text_Number").setText("(" + inSquare + "/" + engine::numberText(members.number()) + ")");
}

void WarLobby::countDown(std::function<std::string(int seconds)> text, std::function<void()> act)
{
	constexpr int seconds = 10;
	// The lambda is mutable because it counts in its own copy of the seconds. The text gets the
	// value before the decrement: 10 at the first call, 9 at the second and 1 at the tenth.
	const auto show = [this, text = std::move(text), left = seconds]() mutable {
		control("T_Text_Prompt").setText(text(left--));
		control("Panel_Prompt").setVisible(true);
		return false;
	};
	poll(1, seconds + 1, show, [this, act = std::move(act)] {
		// The prompt goes first, since the action may replace the whole scene, as it does in
		// returnToCity.
		control("Panel_Prompt").setVisible(false);
		act();
	});
}

void WarLobby::returnToCity()
{
	// The exchange sets the flag and yields its old value, so only the first call finds false and
	// starts a countdown. The flag isn't reset, as the scene is about to go.
	if (!std::exchange(isReturning, true)) {
		countDown(war.farewell, [] { SceneManager::relpaceScene("SceneMain"); });
	}
}
