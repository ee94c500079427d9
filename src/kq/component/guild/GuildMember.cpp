/*
 * Fills a member's row by field names, so that different kinds of records can share it, and turns
 * a post into a number for sorting.
 */
#include "kq/component/guild/GuildMember.h"

#include "kq/interact/InteractUser.h"
#include "kq/interact/player/RoleProp.h"
#include "kq/util/Quality.h"
#include "kq/util/Text.h"
#include "vtk/em/EMGuildMemberJob.h"
#include "vtk/locale/LocaleGlobal.h"

#include "engine/Text.h"
#include "engine/Widget.h"

#include <iterator>

using engine::control;
using engine::Value;

void showMember(engine::Node& row, const Record& member, const MemberLabels& labels)
{
	// The row is the player's own if its user id equals the id in his record; only then is the
	// fight value computed here instead of read from the member.
	const bool isPlayer = member.field("user_id") == InteractUser::getInstance().record().id;
	const double fightValue =
	    isPlayer ? RoleProp::getRoleProperties().fightValue : member.field("user_fightValue").number();
	const Value& post = member.field("guildJob");
	control(row, labels.level).setText(Utils::textOf(member.field("user_level")));
	control(row, labels.name).setText(member.field("user_name").text());
	control(row, labels.fightValue).setText(engine::numberText(fightValue));
	control(row, labels.post).setText(LocaleGlobal::GuildJobName(post));
	control(row, labels.post).setTextColor(Utils::getGulidMemberJobColor(post.toInt()));
}

int rankOfPost(const Value& em_guildMemberJob)
{
	// A member without a post gets the size of the table of posts. He sorts last as long as the
	// numbers of the posts stay below that size.
	const int none = static_cast<int>(std::size(EMGuildMemberJob::members));
	return em_guildMemberJob.integer() == EMGuildMemberJob::no_job ? none : em_guildMemberJob.toInt();
}
