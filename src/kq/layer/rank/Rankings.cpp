/*
 * Describes the rankings as data: the request to send, the columns with functions that turn a row
 * into text, and the names of the fields in the reply. The small functions at the top build such
 * columns, and ask turns a method of InteractRank into a plain function. The rankings with tabs
 * are built once and copied for each caller, while that of the guild's beast is made anew, because
 * its last column depends on the name of the guild.
 */
#include "kq/layer/rank/Rankings.h"

#include "kq/dm/BeautyDM.h"
#include "kq/dm/StyleDM.h"
#include "kq/interact/InteractRank.h"
#include "kq/model/PubModel.h"
#include "kq/util/Quality.h"
#include "kq/util/Text.h"
#include "kq/util/Titles.h"
#include "vtk/dp/BeautyRank.h"
#include "vtk/em/EMFunction.h"
#include "vtk/em/EMRankType.h"
#include "vtk/em/EMRowName.h"

using engine::Value;

namespace {

// Only the pointer to the name is captured, so it must outlive the column. The string literals
// used below do.
Column field(int em_rowName, const char* name)
{
	return {em_rowName, [name](const Value& row) { return Utils::textOf(row[name]); }};
}

Column level(const char* name)
{
	return {EMRowName::LV, [name](const Value& row) { return "Lv." + Utils::textOf(row[name]); }};
}

// Gives an empty text if the client has no beauty with this id. The quality is that of the
// player's own beauty, from the row, and beautyColor reads the same field, so name and colour
// agree.
std::string beautyName(const Value& row)
{
	const auto beauty = PubModel::getInstance().getBeauty(row["beautyId"]);
	return beauty ? Utils::getNameByquality(row["beautyQuality"].toInt(), beauty->name) : "";
}

engine::Color beautyColor(const Value& row)
{
	return Utils::getColorByquality(row["beautyQuality"].toInt());
}

// How many relations a player has awakened, of all that there are.
std::string relations(const Value& row)
{
	// The total comes from the client's own data, the awakened number from the row. With halls of
	// 12 and 8 relations and an activeNum of 5, the text is "5/20".
	int all = 0;
	for (const auto& hall : PubModel::getInstance().getAllStyles()) {
		all += hall->relations.size();
	}
	return Utils::textOf(row["activeNum"]) + "/" + std::to_string(all);
}

std::string halls(const Value& row)
{
	return Utils::textOf(row["godNum"]) + "/" + std::to_string(PubModel::getInstance().getAllStyles().size());
}

// The method is a template argument, not a captured value, so each instance is an ordinary
// function that fits the pointer Ranking::request. The instance of InteractRank is fetched when
// the request is made, not when the table is built.
template <Request (AbsInteractRank::*message)()>
Request ask()
{
	return (InteractRank::getInstance().*message)();
}

const std::vector<Ranking>& rankingsOfTheServer()
{
	using Rank = AbsInteractRank;
	const Column name = field(EMRowName::Role, "userName");
	// Built on the first call and kept from then on. The order is that of the tabs. An entry names
	// only what differs from the defaults of Ranking, and has three or four columns, since the
	// screen has layouts for no other width.
	static const std::vector<Ranking> all{
	    {.em_rankType = EMRankType::FightValueRank,
	     .request = ask<&Rank::findFightValueRank>,
	     .columns = {name, level("userLevel"), field(EMRowName::Fight, "userFightValue")},
	     .rows = "fightValueRankList"},
	    {.em_rankType = EMRankType::GuildRank,
	     .request = ask<&Rank::findGuildRank>,
	     .columns = {field(EMRowName::Guild, "guildName"), level("guildLevel"), field(EMRowName::GAct, "vitality"),
	                 field(EMRowName::CDR, "adminName")},
	     .rank = "myGuildRank",
	     .userId = "adminId"},
	    {.em_rankType = EMRankType::BeautyRank,
	     .request = ask<&Rank::findBeautyRank>,
	     .columns = {{EMRowName::Beauty, beautyName, beautyColor},
	                 {EMRowName::Linger, [](const Value& row) { return Utils::textOf(BeautyRank(row).lingerTimes); }},
	                 field(EMRowName::Host, "userName")},
	     .em_function = EMFunction::beauty,
	     .rows = "beautyRankList"},
	    {.em_rankType = EMRankType::GodRank,
	     .request = ask<&Rank::findGodRank>,
	     .columns = {name, {EMRowName::Invoke, relations}, {EMRowName::God, halls}},
	     .em_function = EMFunction::style},
	    {.em_rankType = EMRankType::EncroachingRank,
	     .request = ask<&Rank::findGCLDRank>,
	     .columns = {name,
	                 {EMRowName::Nobility, [](const Value& row) { return Utils::getSiegeName(row["cityNum"]); }},
	                 field(EMRowName::City, "cityNum")},
	     .em_function = EMFunction::seige},
	    {.em_rankType = EMRankType::LivenessRank,
	     .request = ask<&Rank::findDailyActiveRank>,
	     .columns = {name, level("level"), field(EMRowName::Active, "score")},
	     .em_function = EMFunction::dailytask},
	    {.em_rankType = EMRankType::MeleeRank,
	     .request = ask<&Rank::findMeleeKillRank>,
	     .columns = {name, level("level"), field(EMRowName::KillNum, "killNum")},
	     .rows = "meleeRankList",
	     .ownCaption = LocaleGlobal::my_killNum,
	     .ownValue = "myKillNum"},
	};
	return all;
}

} // namespace

// For any type but the guild's beast the whole list is returned; the caller finds the tab to begin
// with by comparing types. The name of the guild is then ignored.
std::vector<Ranking> rankingsFor(int em_rankType, const std::string& guildName)
{
	if (em_rankType != EMRankType::HurtPetRank) {
		return rankingsOfTheServer();
	}
	// The rows have no name of the guild, so the last column ignores its row and returns a copy of
	// the name held in the lambda, which outlives the argument.
	return {{.em_rankType = EMRankType::HurtPetRank,
	         .request = ask<&AbsInteractRank::findHurtPetRank>,
	         .columns = {field(EMRowName::Role, "userName"),
	                     field(EMRowName::Hurt, "hurt"),
	                     {EMRowName::Guild, [guildName](const Value&) { return guildName; }}}}};
}
