#include "kq/component/hero/PlayerCard.h"
#include "kq/layer/PopUp.h"
#include "kq/layer/Screens.h"

using engine::Value;

namespace {

// What one can do with a player who has written in the chat: see who he is, or write to him alone.
class ChatInfoSelectLayer : public PopUp {
public:
	ChatInfoSelectLayer(const Value& userId, const Value& name, const std::function<void()>& talk);
};

ChatInfoSelectLayer::ChatInfoSelectLayer(const Value& userId, const Value& name, const std::function<void()>& talk)
    : PopUp("MainScene_Private", "Panel_MainScene_Private", "T_Btn_Cancel")
{
	control("T_Text_Name").setText(name.text());
	onRelease("Btn_View", ClickSound::Close, [this, userId] { showPlayerCard(*this, userId); });
	onRelease("Btn_private", ClickSound::Close, [this, talk] { Close(talk); });
}

} // namespace

static const ScreenEntry<ChatInfoSelectLayer, Value, Value, std::function<void()>> entry("ChatInfoSelectLayer", 10001,
                                                                                         "赵子龙", [] {});
