/*
 * Presents a newly met elf with an entrance animation and two ways out. Retreating only closes the
 * screen; surrendering hands the elf to the shared challenge function and then closes it. The
 * constructor does all the work: it decodes the record once, fills the texts from it, and gives
 * the button handler its own copy of the elf.
 */
#include "kq/component/frame/Unit.h"
#include "kq/dm/ElfCopyDM.h"
#include "kq/dm/HeroDM.h"
#include "kq/layer/Layer.h"
#include "kq/layer/Screens.h"
#include "kq/layer/elves/Elves.h"
#include "kq/model/GuideHandler.h"
#include "kq/vo/ElfInfoVO.h"
#include "vtk/pub/PubDesignGlobal.h"

#include "host/ZKCreatureDisplayAPI.h"

#include "engine/Text.h"
#include "engine/Timeline.h"

using engine::Value;

namespace {

// An elf whom the lord has just met. He can be challenged at once or later.
class ElfAppearLayer : public Layer {
public:
	explicit ElfAppearLayer(const Value& record);

private:
	void dtor() override { engine::timelines().release(layout); }

	static constexpr const char* layout = "ExploreAnimationEnchantressAppear";
};

ElfAppearLayer::ElfAppearLayer(const Value& record)
{
	constexpr const char* entrance = "AnimationEnchantressAppear_2";
	const ElfInfoVO elf(record);
	addLayout(layout);
	// Without a hero in the design data, the figure, the name and the advice stay as the layout
	// has them; the level and both buttons don't depend on him.
	if (const auto hero = heroOf(elf)) {
		Unit::showIn(control("Panel_Role"), ZKCreatureDisplayAPI::createWithName(hero->skeleton));
		control("T_Hero_Name").setText(hero->name);
		const double advice = PubDesignGlobal::elf_level_advice_ability(hero->id, elf.level.number());
		control("T_Value_RecommendCombat").setText(engine::numberText(advice));
	}
	control("T_HeroLv").setText("Lv." + engine::numberText(elf.level.number()));
	engine::timelines().play(
	    layout, entrance, whileHere([] {
		    GuideHandler::getInstance().dispatchEvent(
		        {GuideHandler::EVENT_ANIMATION_OVER, {{"animation", std::string(layout) + "+" + entrance}}});
	    }));
	onRelease("T_Btn_Retreat", ClickSound::Close, [this] { removeFromParent(); });
	onRelease("T_Btn_Surrender", {ClickSound::Button, "ExploreUIMain+T_Btn_Surrender"}, [this, elf] {
		// The challenge gets the parent because this layer is removed in the next statement,
		// before the server can answer. The order matters: parent() has to be read while this
		// layer still has one.
		challenge(*parent(), elf);
		removeFromParent();
	});
}

const ScreenEntry<ElfAppearLayer, Value> entry("ElfAppearLayer", exampleElf);

} // namespace
