/*
 * Lists the guild's skills, shows the selected one in detail and lets the player learn its next
 * level. Cells, details and requests all go by the same number of a skill, and the rules about
 * level, temple and cost stand in `Skill`. `refresh` draws everything again after a selection or a
 * changed record. Learning spends contribution, so the guild is loaded again when the request
 * ends.
 */
#include "kq/component/dialog/TipCommon.h"
#include "kq/component/frame/Unit.h"
#include "kq/component/list/ScrollViewEx.h"
#include "kq/dm/GuildSkillDM.h"
#include "kq/interact/InteractGuild.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/Layer.h"
#include "kq/layer/Screens.h"
#include "kq/layer/guild/GuildBuilding.h"
#include "kq/model/PubModel.h"
#include "kq/model/SoundManager.h"
#include "kq/model/hub/Colors.h"
#include "vtk/dp/Guild.h"
#include "vtk/dp/UserGuild.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/pub/PubDesignGlobal.h"
#include "vtk/pub/PubPropType.h"

#include "engine/Text.h"

using Design = PubDesignGlobal;
using engine::Widget;

namespace {

// The skills that members learn in the guild's temple. Each strengthens a property of the lord.
class GuildSkillLayer : public Layer {
public:
	GuildSkillLayer();

private:
	void refresh();
	void showCell(Widget& cell, int number);
	void showSelected();
	void select(int number);
	void learn();

	ScrollViewEx cells;
	// Counted from 1, like the cells. The same number goes to the server in `learn`.
	int selected = 1;
};

// The counterpart of this page for the shared GuildBuilding, which reads the temple's level and
// upgrades it through these members.
const GuildBuilding::Kind temple{.name = "武学殿",
                                 .level = &Guild::templateLevel,
                                 .cost = Design::guild_upgrade_temple_wealth_cost,
                                 .upgrade = &AbsInteractGuild::upgradeTemple,
                                 .upgraded = LocaleGlobal::SKILLTEMPLEUP};

// A skill as the player knows it. Skills are numbered by their places in the design data, from 1.
struct Skill {
	// The number is used unshifted for both the design row and the packed level, so the two must
	// stay in the same order.
	explicit Skill(int number)
	    : row(*PubModel::getInstance().getAllGuildSkills()[number]),
	      level(unpackAt<packed::GuildSkill>(InteractGuild::getInstance().guildSkills(), number).level)
	{
	}

	const GuildSkillDM& row;
	// Read once when the Skill is made. A Skill is therefore made anew for each use and not kept,
	// as it wouldn't notice a new level.
	const int level;

	bool isHighest() const { return level >= row.max_level; }
	bool isOpen() const
	{
		// Needs a guild; `refresh` returns before it gets here without one.
		return InteractGuild::getInstance().guild->templateLevel.number() >= row.guild_level_required;
	}
	// The price goes by the level already reached, so it is that of the next step.
	double cost() const { return Design::guild_upgrade_temple_skill_contribution_cost(level); }
	bool isAffordable() const { return InteractGuild::getInstance().userGuild->contribution.number() >= cost(); }
	// For example "物攻+90".
	std::string gainAt(int level) const
	{
		// The parameter hides the field of the same name. This lets `showSelected` ask for the
		// level after the present one too.
		const double gain = PubPropType::guild_skill_propValue(row.em_propType, level);
		return LocaleGlobal::getPropertyName(row.em_propType) + "+" + engine::numberText(gain);
	}
	std::string icon() const { return "texture/icon/guildSkillIcon/" + engine::numberText(row.em_propType) + ".png"; }
};

GuildSkillLayer::GuildSkillLayer()
{
	addLayout("GuildUI_GuildSkill");
	Unit::showIn(control("Panel_Building"), engine::make<GuildBuilding>(temple));
	onRepeat("T_Btn_SkillStudy", [this] { learn(); });
	cells.fill(
	    control<engine::ScrollView>("GuildSkillContainer"),
	    {0, "GuildUI_GuildSkillUnit", "Panel_SkillUnit", [this](Widget& cell, int number) { showCell(cell, number); }},
	    2, {.spaceX = 8, .spaceY = 8});
	listen(InteractUser::getInstance(), InteractUser::RECORD_CHANGED, [this] { refresh(); });
	refresh();
}

void GuildSkillLayer::refresh()
{
	const InteractGuild& guild = InteractGuild::getInstance();
	control("Panel_Skills").setVisible(guild.guild != nullptr);
	if (!guild.guild) {
		return;
	}
	// The button has two captions: the president sees one, everyone else the other.
	control("T_Text_Upgrade").setVisible(guild.isPresident());
	control("T_Text_Study").setVisible(!guild.isPresident());
	showSelected();
	cells.updateUnits(PubModel::getInstance().getAllGuildSkills().size());
}

void GuildSkillLayer::showCell(Widget& cell, int number)
{
	const Skill skill(number);
	engine::control(cell, "Image_GuildSkillIcon").setPicture(skill.icon());
	engine::control(cell, "T_SkillName").setText(skill.row.name + " Lv." + std::to_string(skill.level));
	engine::control(cell, "T_SkillLevel").setText(skill.gainAt(skill.level));
	Widget& button = engine::control(cell, "T_Btn_GuildSkillIcon_Main");
	// Depends on `selected`, which is why `select` has all cells drawn again: the old one has to
	// lose its mark.
	button.setSelected(number == selected);
	onRelease(button, [this, number] { select(number); });
}

void GuildSkillLayer::select(int number)
{
	selected = number;
	refresh();
}

void GuildSkillLayer::showSelected()
{
	const Skill skill(selected);
	control("Panel_Skil/T_SkillIcon").setPicture(skill.icon());
	control("Panel_Skil/T_SkillName").setText(skill.row.name);
	control("Panel_Skil/T_Value_Level")
	    .setText(std::to_string(skill.level) + "/" + engine::numberText(skill.row.max_level));
	control("T_Value_Skill").setText(skill.gainAt(skill.level));
	control("T_Value_Next").setText(skill.gainAt(skill.level + 1));
	control("T_Text_Required").setText(LocaleGlobal::NEEDSKILLTEMPLELEVEL(skill.row.guild_level_required));
	control("T_Text_Required").setTextColor(skill.isOpen() ? Colors::ColorGreen : Colors::ColorRed);
	control("T_Value_ContributeCost").setText(engine::numberText(skill.cost()));
	control("T_Value_ContributeCost").setTextColor(skill.isAffordable() ? Colors::ColorWhite : Colors::ColorRed);
	// At the highest level there is no next gain, so the panel for it goes, although the texts
	// have been set.
	control("Panel_Next").setVisible(!skill.isHighest());
	// These are the same conditions that `learn` checks. Quick taps are taken only while another
	// level can really be learned.
	control("T_Btn_SkillStudy").setTakesQuickTaps(skill.isOpen() && !skill.isHighest() && skill.isAffordable());
}

// The order of the checks decides which reason the player reads. If the temple is too low and the
// contribution too small, only the temple is named.
void GuildSkillLayer::learn()
{
	const Skill skill(selected);
	if (!skill.isOpen()) {
		return showCommonTip(LocaleGlobal::NOTENOUGHSKILL);
	}
	if (skill.isHighest()) {
		return showCommonTip(LocaleGlobal::MAXSKILLLEVEL);
	}
	if (!skill.isAffordable()) {
		return showCommonTip(LocaleGlobal::NOTENOUGHCONTRIBUTION);
	}
	InteractGuild& guild = InteractGuild::getInstance();
	// `guild` is captured by reference, which holds because it is the one shared instance.
	// `changes` names the contribution, which pays for the skill.
	ask(guild.learnGuildSkill(selected),
	    {.onSuccess = [](const Event&) { SoundManager::getInstance().playEffect("ui_equip_levelup"); },
	     .onEnd = [&guild] { guild.loadMyGuild().send(); },
	     .changes = [&guild](const User&) { return guild.userGuild->contribution; }});
}

const ScreenEntry<GuildSkillLayer> entry("GuildSkillLayer");

} // namespace
