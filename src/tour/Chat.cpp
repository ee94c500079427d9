/*
 * Fills the chat with messages and alerts pushed into InteractUser, then opens it, picks a partner
 * and sends a reply. The news has to be pushed before the layer is opened for the first picture.
 */
#include "kq/interact/InteractUser.h"
#include "tour/Tour.h"
#include "vtk/em/EMAlertType.h"
#include "vtk/em/EMChatType.h"
#include "vtk/em/EMDropLocation.h"
#include "vtk/em/EMProperties.h"

using engine::Value;

namespace {

// Builds the record of a chat message and hands it to InteractUser as a push. The sender's id is
// 10001 whatever the name, so senders differ here only by name, vip level and channel.
void hear(int em_chatType, const char* sender, int vip, const char* text)
{
	InteractUser::getInstance().pushChatMessage(Value::record({{"send_user_id", 10001},
	                                                           {"send_user_name", sender},
	                                                           {"em_chatType", em_chatType},
	                                                           {"vip", vip},
	                                                           {"msg", text}}));
}

const TourStop chat([](Tour& tour) {
	tour.play("lv40-busy");
	InteractUser& player = InteractUser::getInstance();
	hear(EMChatType::WORLD, "诸葛月英", 12,
	     "昨夜观天象，东南风将起。攻城略地的诸位，今晚八点在虎牢关下集合，先取洛阳，再下长安，缺一位七十级以上的主公压"
	     "阵，"
	     "有意者私聊，来晚了可就没有位置了！");
	player.pushAlerts(EMAlertType::GET_RARE_HERO, "黄汉升", EMDropLocation::BAR, EMProperties::HERO, 101, 4, 3, 1000);
	hear(EMChatType::USER, "赵子龙", 3, "主公，可愿同往？");
	hear(EMChatType::GUILD, "马孟起", 6, "今天的贡献还差一点，拜托大家了");
	player.pushAlerts(EMAlertType::FRIENDINVITATE_SEARCHTEAM, "马孟起", 0, 0, 0, 1, 10001, 0);
	// Sends the same text four times with vip levels 1 to 4, so the levels can be compared.
	for (int i = 1; i <= 4; ++i) {
		hear(EMChatType::WORLD, "夏侯元让", i, "虎牢关前，谁来一战？");
	}
	// The two emoji take four bytes each in UTF-8, where the Chinese characters take three.
	hear(EMChatType::WORLD, "赵子龙", 3, "新人报到，请各位主公多多关照！😀👍");
	tour.wait(18); // until the banners have passed
	tour.open("ChatLayer");
	tour.wait(1);
	tour.picture("ChatLayer with news");
	tour.tap("T_Btn_ChannelFrivend");
	tour.wait(0.5);
	tour.picture("ChatLayer without a partner");
	// Taps a message in the friends' list, then the private button, which leads to the partner of
	// the last picture.
	tour.tap("T_ChatListContainer_Friend/Panel_Message");
	tour.wait(0.5);
	tour.tap("Btn_private");
	tour.wait(0.5);
	tour.type("T_ChatEditContainer", "随时奉陪！");
	tour.tap("Btn_Send");
	tour.wait(0.5);
	tour.picture("ChatLayer with a partner");
});

} // namespace
