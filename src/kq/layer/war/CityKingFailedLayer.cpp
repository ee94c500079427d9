#include "kq/interact/InteractGuildBattle.h"
#include "kq/layer/Layer.h"
#include "kq/layer/Screens.h"
#include "kq/layer/fight/Curtain.h"
#include "kq/layer/war/GuildWar.h"
#include "kq/model/SoundManager.h"
#include "kq/scene/SceneManager.h"
#include "kq/util/Effects.h"
#include "vtk/em/EMError.h"

#include "engine/Input.h"

namespace {

// Covers a lost duel of the war for the city king. After ten seconds, or at a touch, the player returns to the square.
class CityKingFailedLayer : public Layer {
public:
	CityKingFailedLayer();

private:
	void tick();
	// Asks again as long as no answer comes, also after a lost connection.
	static void enterSquare();

	int secondsLeft = 10;
};

CityKingFailedLayer::CityKingFailedLayer()
{
	constexpr int aboveTheFight = -1;
	listen(InteractGuildBattle::getInstance(), cityKingWar.enter().reply, [](const Event& reply) {
		if (reply["error"] == EMError::SUCCESS) {
			SceneManager::relpaceScene(cityKingWar.square, reply[cityKingWar.record]);
		} else {
			SceneManager::relpaceScene("SceneMain");
		}
	});
	addCurtain(*this);
	addLayout("fightUI_ImmediatelyResurrection");
	control("T_Value_Countdown").setText(std::to_string(secondsLeft));
	Utils::addEffect(control("Panel_Lose"), "ui_zhanbai", "animation", false);
	every(1, [this] { tick(); });
	const auto touched = [](engine::Point) {
		enterSquare();
		return false;
	};
	// Who has been tapping all the time reads it, too.
	once(1,
	     [this, touched] { engine::input().listenTouch(aboveTheFight, {.began = touched, .swallows = true}, life()); });
}

void CityKingFailedLayer::tick()
{
	control("T_Value_Countdown").setText(std::to_string(secondsLeft));
	if (secondsLeft == 0) {
		return enterSquare();
	}
	--secondsLeft;
	SoundManager::getInstance().playEffect("ui_fight_count_down");
}

void CityKingFailedLayer::enterSquare()
{
	cityKingWar.enter().send();
}

} // namespace

static const ScreenEntry<CityKingFailedLayer> entry("CityKingFailedLayer");
