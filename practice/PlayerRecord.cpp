/*
 * Turns a player's record into three things: values for the storage, one value with the whole
 * record, and a list of pushes with what has changed. Visitors walk the members, so the
 * conversions are chosen by a member's type through overloads and not by its name. Storing and
 * pushing both compare the record with an earlier copy, which the caller has to keep until then.
 * Four members outside the field list are stored too, but the general walk for the client leaves
 * them out.
 */
#include "practice/PlayerRecord.h"

#include "practice/Snapshot.h"
#include "practice/Stored.h"
#include "vtk/packed/Beauty.h"
#include "vtk/packed/Chapter.h"
#include "vtk/packed/Charge.h"
#include "vtk/packed/Cimelia.h"
#include "vtk/packed/DailyMission.h"
#include "vtk/packed/EliteAttempts.h"
#include "vtk/packed/FundDay.h"
#include "vtk/packed/Gem.h"
#include "vtk/packed/Hero.h"
#include "vtk/packed/HeroId.h"
#include "vtk/packed/HeroStars.h"
#include "vtk/packed/Id.h"
#include "vtk/packed/LevelPack.h"
#include "vtk/packed/MysteryOffer.h"
#include "vtk/packed/Purchases.h"
#include "vtk/packed/Skill.h"
#include "vtk/packed/SlimRoom.h"
#include "vtk/packed/Slot.h"
#include "vtk/packed/Stage.h"
#include "vtk/packed/StarSpirit.h"
#include "vtk/packed/StyleHero.h"
#include "vtk/packed/StyleLevel.h"

#include <algorithm>
#include <concepts>

using engine::Value;

namespace practice {

namespace {

// What stands in the record and in the push for a member: most have a single value.
template <class Member>
std::vector<Value> valuesOf(const Member& member, std::int64_t)
{
	// Numbered collections and refills have overloads of their own. Whatever else can't become a
	// Value directly goes as packed bytes.
	if constexpr (std::convertible_to<Member, Value>) {
		return {member};
	} else {
		return {engine::Bytes{packed::write(member)}};
	}
}

template <class Record>
std::vector<Value> valuesOf(const Numbered<Record>& records, std::int64_t)
{
	return {pack(records)};
}

// The amount has to come first: toValue takes the front for the field and the back for its time.
// With next at 130 and now at 100, the second value is 30.
std::vector<Value> valuesOf(const Refill& refill, std::int64_t now)
{
	return {refill.amount, refill.secondsLeft(now)};
}

using Pushes = std::vector<PlayerRecord::Push>;

// Sends only the changed records of a collection. False if it must be sent whole.
template <class Record>
bool addRecords(Pushes& pushes, const PlayerField& field, const Numbered<Record>& is, const Numbered<Record>& was)
{
	// A push for one record can add or replace it but not remove it, so a collection that has
	// shrunk goes whole.
	if (field.recordPush.empty() || is.size() < was.size()) {
		return false;
	}
	for (int number = 1; number <= is.size(); ++number) {
		// If a collection grows from 3 to 5 records and its second one has changed, the numbers 2,
		// 4 and 5 are sent.
		if (!was[number] || *was[number] != *is[number]) {
			pushes.push_back({field.recordPush, {number, engine::Bytes{packed::write(*is[number])}}});
		}
	}
	return true;
}

bool addRecords(Pushes&, const PlayerField&, const auto&, const auto&)
{
	return false;
}

// The names are the storage keys for restore and store alike, so a renamed member no longer finds
// its earlier value.
void visitAll(auto&& function)
{
	PlayerData::visit([&](const PlayerField& field, auto member) { function(field.name, member); });
	function("mails", &PlayerRecord::mails);
	function("fight", &PlayerRecord::fight);
	function("membership", &PlayerRecord::membership);
	function("lastOnline", &PlayerRecord::lastOnline);
}

} // namespace

void PlayerRecord::restore(Storage::Values& values)
{
	visitAll([&](std::string_view name, auto member) {
		// Extracting takes the value out of the map, so the caller is left with those that no
		// member has claimed.
		if (const auto stored = values.extract(std::string(name))) {
			this->*member = fromStored(stored.mapped(), std::move(this->*member));
		}
	});
}

void PlayerRecord::store(Storage& storage, const PlayerRecord* before) const
{
	visitAll([&](std::string_view name, auto member) {
		if (!before || before->*member != this->*member) {
			storage.set({"player", id}, name, toStored(this->*member));
		}
	});
}

Value PlayerRecord::toValue(std::int64_t now) const
{
	Value record;
	visit([&](const PlayerField& field, auto member) {
		const std::vector<Value> values = valuesOf(this->*member, now);
		record.set(field.name, values.front());
		if (!field.time.empty()) {
			record.set(field.time, values.back());
		}
	});
	record.set("fightValue", fightValueOf(*this));
	return record;
}

Pushes PlayerRecord::changesSince(const PlayerRecord& before, std::int64_t now) const
{
	Pushes pushes;
	visit([&](const PlayerField& field, auto member) {
		const auto& is = this->*member;
		const auto& was = before.*member;
		// addRecords comes before the check for a push name, as it does the sending itself when it
		// succeeds. A refill differs only by its amount or next, so passing time alone sends
		// nothing.
		if (is != was && !addRecords(pushes, field, is, was) && !field.push.empty()) {
			pushes.push_back({field.push, valuesOf(is, now)});
		}
	});
	// These pushes don't bring the new value of a field.
	if (mails.size() != before.mails.size()) {
		pushes.push_back({"pushUpdateRewardCount", {mails.size()}});
	}
	// Whole records are compared, so a hero who is new here is announced as well as one whose
	// stars have changed.
	for (const packed::HeroStars& hero : heroStars) {
		if (std::ranges::find(before.heroStars, hero) == before.heroStars.end()) {
			pushes.push_back({"pushNoticeUserOneHeroStarChange", {hero.id, hero.stars}});
		}
	}
	return pushes;
}

} // namespace practice
