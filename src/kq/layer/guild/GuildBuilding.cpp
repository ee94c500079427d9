/*
 * Shows one building of the guild and raises its level, with everything that differs between
 * buildings taken from Kind through member pointers. refresh and upgrade both derive the next step
 * from upgradeOf, so the coloured condition and the check on a tap follow the same rule. onEnter
 * requests the guild's record, and refresh redraws whenever the user record reports a change.
 */
#include "kq/layer/guild/GuildBuilding.h"

#include "kq/component/dialog/TipCommon.h"
#include "kq/interact/InteractGuild.h"
#include "kq/interact/InteractUser.h"
#include "kq/model/hub/Colors.h"
#include "kq/rules/Levels.h"
#include "vtk/dp/Guild.h"
#include "vtk/locale/LocaleGlobal.h"

#include "engine/NearestInt.h"
#include "engine/Text.h"

namespace {

// What the next level of a building needs.
struct Upgrade {
	double cost;
	int guildLevel;
	bool isPossible;

	std::string text() const { return LocaleGlobal::NOTENOUGHGUILDMONEY(cost, guildLevel); }
};

// A building may not rise above the guild's own level, and the fund must cover the cost. At
// building level 3 the text names guild level 4: with the guild at 3 the test 3 < 3 fails, with
// the guild at 4 it passes if the wealth is at least the cost.
Upgrade upgradeOf(const GuildBuilding::Kind& kind, const Guild& guild)
{
	const int level = (guild.*kind.level).toInt();
	const double cost = kind.cost(level);
	// The sum is formed in 64 bits, so adding one can't overflow an int.
	const int next = engine::nearestInt(std::int64_t{level} + 1);
	return {cost, next, guild.wealth.number() >= cost && level < Utils::getGuildLevel(guild.exp.number()).level};
}

} // namespace

GuildBuilding::GuildBuilding(const Kind& kind) : UnitLayout("GuildUI_Building", "Panel_Building"), kind(kind)
{
	control("Text_Name").setText(kind.name);
	onRelease("T_Btn_GuildSkillLVUP", [this] { upgrade(); });
	listen(InteractUser::getInstance(), InteractUser::RECORD_CHANGED, [this] { refresh(); });
	refresh();
}

void GuildBuilding::onEnter()
{
	ask(InteractGuild::getInstance().loadMyGuild(), {.refusal = Refusal::Silence, .mustArrive = true});
}

void GuildBuilding::refresh()
{
	const InteractGuild& interact = InteractGuild::getInstance();
	const auto& guild = interact.guild;
	// Without a guild record there is nothing to read, so the whole unit is hidden until a later
	// refresh finds one.
	setVisible(guild != nullptr);
	if (!guild) {
		return;
	}
	control("T_Value_Level").setText(engine::numberText((*guild.*kind.level).number()));
	control("T_Value_Fund").setText(engine::numberText(guild->wealth.number()));
	control("T_Panel_Chairman").setVisible(interact.isPresident());
	const Upgrade next = upgradeOf(kind, *guild);
	control("T_Text_Condition").setText(next.text());
	control("T_Text_Condition").setTextColor(next.isPossible ? Colors::ColorGreen : Colors::ColorRed);
}

void GuildBuilding::upgrade()
{
	InteractGuild& interact = InteractGuild::getInstance();
	// Worked out afresh at the tap, since the level or the fund may have changed since the last
	// refresh.
	const Upgrade next = upgradeOf(kind, *interact.guild);
	if (!next.isPossible) {
		return showCommonTip(next.text());
	}
	const auto onSuccess = [this](const Event&) { showCommonTip(kind.upgraded); };
	ask((interact.*kind.upgrade)(), {.onSuccess = onSuccess, .onEnd = [&interact] { interact.loadMyGuild().send(); }});
}
