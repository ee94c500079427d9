#include "kq/component/hero/ShowPlayer.h"

#include "kq/component/frame/Windows.h"
#include "kq/interact/InteractRank.h"
#include "kq/layer/Layout.h"

namespace {

// Waits for the details as an invisible part of the screen, so that the request ends with it.
class PlayerRequest : public Layout {
public:
	void send(const engine::Value& user_id)
	{
		const bool isSent =
		    ask(InteractRank::getInstance().getUserDetailedMessage(user_id),
		        {.onSuccess = [](const Event& reply) { openWindow("RoleRankInfo", reply["rankUserVO"]); },
		         // In the next frame, because the details still have to open.
		         .onEnd = [this] { once(0, [this] { removeFromParent(); }); }});
		if (!isSent) {
			removeFromParent();
		}
	}
};

} // namespace

void showPlayer(engine::Node& screen, const engine::Value& user_id)
{
	const auto request = engine::make<PlayerRequest>();
	screen.addChild(request);
	request->send(user_id);
}
