/*
 * Shows the level of the lord's star spirit and the bonuses of its levels, and celebrates a level
 * that the player hasn't seen yet. The bonus texts are written once, while everything that depends
 * on the level is redrawn whenever the followed starSpirits change. That callback stores the level
 * in curProtossLv, from which both the rows and the celebration work. The last seen level is kept
 * in the engine's store, so a rise is noticed on a later visit, too. ShowProtossLayer is the
 * celebration and removes itself on a tap.
 */
#include "kq/component/dialog/Entrance.h"
#include "kq/component/frame/CommonTitleLayer.h"
#include "kq/dm/LevelProtossDM.h"
#include "kq/dm/PropertiesDM.h"
#include "kq/dm/ProtossDM.h"
#include "kq/dm/ProtossInfoLvValuesDM.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/PlayerFigure.h"
#include "kq/interact/player/RoleProp.h"
#include "kq/layer/Layer.h"
#include "kq/layer/Screens.h"
#include "kq/model/PubModel.h"
#include "kq/model/SoundManager.h"
#include "kq/model/hub/Colors.h"
#include "kq/util/Effects.h"
#include "vtk/locale/LocaleGlobal.h"

#include "engine/Store.h"
#include "engine/Text.h"

#include <cmath>
#include <string>
#include <string_view>

using engine::Widget;

namespace {

constexpr int companion = LevelProtossDM::companion;
constexpr const char* figure = "nvjingling2";
constexpr std::string_view gap = "  ";
// The order at which the celebration is added, meant to lie over the title bar.
constexpr int aboveTitle = 100;

// A player without an entry for this spirit counts as level 0, which the screen shows as not
// activated.
int spiritLevel()
{
	const auto spirits = InteractUser::getInstance().getProtossInfo();
	const auto own = spirits.find(companion);
	return own == spirits.end() ? 0 : own->second.level;
}

// The bonuses of one level, the percentages first.
std::string bonusesOf(const ProtossInfoLvValuesDM& step)
{
	std::string shares;
	std::string amounts;
	for (const auto& bonus : step.properties) {
		// Values below 1 count as shares, others as amounts. Bonuses of 120, 0.05 and 30 give the
		// text of 0.05 first, then those of 120 and 30 in their own order.
		std::string& texts = bonus->value < 1 ? shares : amounts;
		texts.append(texts.empty() ? "" : gap).append(bonus->getPropertiesDiscString());
	}
	// The gap between the groups is added only if both have text, so a level with one kind of
	// bonus gets no stray spaces at either end.
	return shares + std::string(shares.empty() || amounts.empty() ? "" : gap) + amounts;
}

// Celebrates a new level of the star spirit, until the player taps.
class ShowProtossLayer : public Entrance {
public:
	explicit ShowProtossLayer(int level);

private:
	void ShowAnimation2() override;
};

ShowProtossLayer::ShowProtossLayer(int level)
{
	const auto spirit = PubModel::getInstance().getProtoss(companion);
	// A missing spirit or step leaves the layout's text as it is, and the celebration still runs.
	if (const auto step = spirit ? spirit->sub_protoss[level] : nullptr) {
		control("T_Text_Congratuation")
		    .setText(std::to_string(level) + LocaleGlobal::JIE + std::string(gap) + bonusesOf(*step));
	}
	control("T_Text_Congratuation").setTextColor(Colors::ColorYellow);
}

// The spirit appears with what it now gives the lord.
void ShowProtossLayer::ShowAnimation2()
{
	Widget& light = control("Panel_BG");
	Utils::addEffect(light, "ui_zhaodaowujiang", "animation2", true);
	Utils::addEffect(light, "ui_zhaodaowujiang3", "animation", true);
	Utils::addEffect(control("T_Panel_HeroProperty"), figure, "animation", true);
	control("T_Panel_HeroProperty").setVisible(true);
	control("T_Text_Congratuation").setVisible(true);
	SoundManager::getInstance().playEffect("tishi_chouquwujiang_02");
	// The tap is connected only at this stage, so this handler can't close the layer before the
	// spirit has appeared.
	onRelease("Panel_Shade", ClickSound::Close, [this] { removeFromParent(); });
}

// The star spirit that accompanies the lord: its ten levels, and what each of them adds to his strength. It has no
// buttons, because the spirit grows with the lord.
class starSpriteMainLayer : public Layer {
public:
	starSpriteMainLayer();

private:
	void initProtossInfo();
	void refreshLvInfo();
	void celebrate();
	// Rows are found by the step's own level and not by its position in the list: level 3 uses
	// Panel_Attribute_3.
	Widget& rowOf(const ProtossInfoLvValuesDM& step)
	{
		return control("Panel_Attribute_" + std::to_string(step.level));
	}

	int curProtossLv = 0;
};

starSpriteMainLayer::starSpriteMainLayer()
{
	addLayout("HeroesMainUI_Elves");
	CommonTitleLayer::addTo(*this, {.title = "星灵"});
	initProtossInfo();
	follow({&User::starSpirits}, [this] {
		// The level must be set first, because refreshLvInfo and celebrate read the field and not
		// the player's data.
		curProtossLv = spiritLevel();
		refreshLvInfo();
		celebrate();
	});
}

// The texts of all levels come from the design data and don't depend on the player, so they are
// written once. Only their colours change later, in refreshLvInfo.
void starSpriteMainLayer::initProtossInfo()
{
	Utils::addEffect(control("T_Panel_RoleMod"), figure, "animation", true);
	const auto spirit = PubModel::getInstance().getProtoss(companion);
	for (const auto& step : spirit->sub_protoss) {
		engine::control(rowOf(*step), "T_Label_Content").setText(bonusesOf(*step));
	}
}

void starSpriteMainLayer::refreshLvInfo()
{
	const bool isActive = curProtossLv > 0;
	control("T_textLevel").setText(std::to_string(curProtossLv) + LocaleGlobal::JIE);
	control("T_Text_Activation").setText(isActive ? LocaleGlobal::Activation : LocaleGlobal::NotActivation);
	control("T_Text_Activation").setTextColor(isActive ? Colors::ColorYellow : Colors::ColorRed);
	control("BitmapLabel_1").setVisible(!isActive);
	control("BitmapLabel_2").setVisible(isActive);
	control("T_Text_Textfight")
	    .setText(engine::numberText(std::floor(RoleProp::getRoleProperties().protossFightValue)));
	for (const auto& step : PubModel::getInstance().getProtoss(companion)->sub_protoss) {
		Widget& row = rowOf(*step);
		// At level 3, rows 1 to 3 show their star and yellow text, and the rows above stay white
		// without one. Both states are set each time, so a lower level is drawn correctly as well.
		const bool isReached = step->level <= curProtossLv;
		engine::control(row, "T_Image_Star_A").setVisible(isReached);
		engine::control(row, "T_Label_Content").setTextColor(isReached ? Colors::ColorYellow : Colors::ColorWhite);
	}
}

// The spirit usually grows while the lord fights, far from this screen. Therefore, the latest level that the player has
// seen is remembered. The first visit celebrates nothing.
void starSpriteMainLayer::celebrate()
{
	// The key contains the player's id, so that several players on one device don't share what
	// they have seen.
	const std::string seen = "StarSpiritLevel" + std::to_string(InteractUser::getInstance().record().id);
	// The text is checked because the number alone can't tell a missing entry from a stored 0. A
	// first visit at level 0 stores 0, and reaching level 1 is then celebrated.
	const bool isFirstVisit = engine::store().text(seen).empty();
	const bool isNew = curProtossLv > engine::store().integer(seen);
	// With 3 stored and level 5 reached, 5 is stored and celebrated once, without a separate show
	// for 4. An equal or lower level changes nothing after the first visit.
	if (isFirstVisit || isNew) {
		engine::store().set(seen, curProtossLv);
	}
	if (isNew && !isFirstVisit) {
		addChild(engine::make<ShowProtossLayer>(curProtossLv), aboveTitle);
	}
}

const ScreenEntry<starSpriteMainLayer> entry("starSpriteMainLayer");

} // namespace
