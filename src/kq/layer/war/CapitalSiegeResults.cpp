#include "kq/layer/Layer.h"
#include "kq/layer/Screens.h"
#include "kq/layer/fight/Curtain.h"
#include "kq/model/hub/SharedValues.h"
#include "kq/util/Effects.h"

#include "engine/Text.h"

#include <utility>

namespace {

// How a fight for the capital has ended, and how much damage the player has done to the city.
class CapitalSiegeResult : public Layer {
protected:
	CapitalSiegeResult(const char* title, double damage)
	{
		addCurtain(*this);
		addLayout("fightUI_Results");
		Utils::addEffect(control("T_Panel_Lose"), "ui_bangzhanjiesuan", title, true);
		control("AtlasLabel_12").setText(engine::numberText(damage));
	}
};

// Covers the waiting square after a defeat.
class GuildFightFailedLayer : public CapitalSiegeResult {
public:
	GuildFightFailedLayer()
	    : CapitalSiegeResult("zhanbai", std::exchange(SharedValues::getInstance().guildFughtDamageValue, 0))
	{
		onRelease("T_Btn_SpecialResurrection", [this] { removeFromParent(); });
		onRelease("T_Panel_Shade", ClickSound::None, [this] { removeFromParent(); });
	}
};

// Covers the fight when the city has fallen or the time is over. The callback leads back to the square.
class GuildFightResultLayer : public CapitalSiegeResult {
public:
	GuildFightResultLayer(bool isSucc, double damage, const std::function<void()>& callback)
	    : CapitalSiegeResult(isSucc ? "chenggong" : "jieshu", damage)
	{
		onRelease("T_Btn_SpecialResurrection", [callback] {
			if (callback) {
				callback();
			}
		});
	}
};

} // namespace

static const ScreenEntry<GuildFightFailedLayer> failed("GuildFightFailedLayer");
static const ScreenEntry<GuildFightResultLayer, bool, double, std::function<void()>> result("GuildFightResultLayer",
                                                                                            true, 1234567);
