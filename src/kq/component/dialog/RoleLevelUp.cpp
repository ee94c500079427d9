#include "kq/interact/InteractUser.h"
#include "kq/layer/Layer.h"
#include "kq/layer/Screens.h"
#include "kq/model/AnimationManager.h"
#include "kq/model/BattleChange.h"
#include "vtk/locale/LocaleGlobal.h"

#include "host/ZKUIDisplayAPI.h"

#include "engine/Controls.h"
#include "engine/Director.h"
#include "engine/Palette.h"
#include "engine/Text.h"

namespace {

// Celebrates a new level of the lord for a moment. Then the rise of the fight value is shown.
class RoleLevelUp : public Layer {
public:
	RoleLevelUp()
	{
		constexpr double seconds = 2;
		const auto effect = ZKUIDisplayAPI::createWithName("ui_dengjitisheng", "animation", false);
		engine::keepAt(*effect, engine::windowMiddle);
		addChild(effect);
		const int level = InteractUser::getInstance().record().level;
		const auto text = engine::make<engine::Text>(
		    std::string(LocaleGlobal::tip_level_up) + " Lv." + engine::numberText(level), 44, engine::palette::gold);
		constexpr engine::Point aboveEffect{0, 110};
		engine::keepAt(*text, engine::windowMiddle, aboveEffect);
		text->setOutline();
		addChild(text);
		AnimationManager::bigBack(*text);
		once(seconds, [this] { removeFromParent(); });
	}

private:
	void dtor() override
	{
		InteractUser::getInstance().isRoleLevelUp = false;
		// In the next frame, because the scene may be leaving now.
		engine::scheduler().once(0, [] { BattleChange::getInstance().DoRunAction(); });
	}
};

const ScreenEntry<RoleLevelUp> entry("RoleLevelUp");

} // namespace
