/*
 * Builds the warriors of a fight from two sources: opponents and skills from a JSON file, lord and
 * heroes from the client's records. The file is reached through fightData(), and its values
 * override the defaults of Warrior and FightSkill where they are present. planOf() joins several
 * levels into one plan, while troopOf() makes the player's side. Both get their skills from
 * skillOf(), so a skill has the same basic values whoever uses it.
 */
#include "host/FightSetup.h"

#include "engine/Files.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/Single.h"

#include <algorithm>
#include <set>

using engine::Value;
using Rank = Warrior::Rank;

namespace {

struct FightData {
	Value root;

	FightData()
	{
		// Stands for a file that can't be read; readJson() gets the address to report its own
		// mistakes.
		std::string mistake = "is missing";
		const auto text = engine::files().read("res/fights.json");
		if (const auto content = text ? engine::readJson(*text, &mistake) : std::nullopt) {
			root = *content;
		} else {
			engine::logMistake("res/fights.json: " + mistake);
		}
	}
};

const Value& fightData()
{
	return engine::single<FightData>().root;
}

FightSkill::Area areaOf(const std::string& name)
{
	using Area = FightSkill::Area;
	// A missing or unknown name means ahead.
	return name == "self"     ? Area::Self
	       : name == "around" ? Area::Around
	       : name == "target" ? Area::Target
	                          : Area::Ahead;
}

// Unknown skills are strong strikes.
FightSkill skillOf(const std::string& name)
{
	const Value& row = fightData()["skills"][name];
	FightSkill skill;
	// A skill without a name in the file shows its key.
	skill.name = row["name"] ? row["name"].text() : name;
	skill.look = row["look"] ? row["look"].text() : skill.look;
	skill.area = areaOf(row["area"].text());
	// The present values serve as fallbacks, so a row needs to contain only what differs from the
	// defaults.
	skill.range = row["range"].number(skill.range);
	skill.power = row["power"].number(skill.power);
	skill.cooling = row["cooling"].number(skill.cooling);
	skill.stuns = row["stuns"].flag();
	skill.pushesBack = row["pushes"].flag();
	return skill;
}

Rank rankOf(const std::string& name)
{
	return name == "boss" ? Rank::Boss : name == "building" ? Rank::Building : Rank::Soldier;
}

Warrior opponent(const Value& row)
{
	Warrior warrior;
	warrior.rank = rankOf(row["rank"].text());
	warrior.sheet.name = row["name"].text();
	warrior.sheet.skeleton = row["skeleton"].text();
	warrior.sheet.hp = row["hp"].number();
	(row["magic"] ? warrior.sheet.attack_magic : warrior.sheet.attack_physics) = row["attack"].number();
	warrior.sheet.defence_magic = warrior.sheet.defence_physics = row["defence"].number();
	warrior.reach = row["reach"].number(warrior.reach);
	warrior.size = row["size"].number(warrior.size);
	warrior.endures = row["endures"].flag();
	warrior.storms = row["storms"].flag();
	if (row["skill"]) {
		warrior.skills = {skillOf(row["skill"].text())};
	}
	return warrior;
}

Troop troop(const Value& groups)
{
	Troop all;
	for (const Value& group : groups.items()) {
		// A group without a count is a single warrior. All in a group are equal copies.
		all.insert(all.end(), group["count"].integer(1), opponent(group));
	}
	return all;
}

// The learned skills are those whose states aren't disabled. Several states can belong to one skill.
std::vector<FightSkill> skillsOf(const RoleRecord& lord)
{
	// The set drops duplicates and sorts by name. This order decides the index of each skill, and
	// so which button it gets.
	std::set<std::string> animations;
	for (const auto& [state, animation] : lord.stateAnimations) {
		if (std::ranges::count(lord.disableStates, state) == 0) {
			animations.insert(animation);
		}
	}
	std::vector<FightSkill> skills;
	for (const std::string& animation : animations) {
		FightSkill skill = skillOf(animation);
		// The row of a skill names the training that strengthens it. Without such a training, the
		// skill keeps its default bonuses.
		const auto training = lord.attacks.find(fightData()["skills"][animation]["training"].text());
		if (training != lord.attacks.end()) {
			skill.attack_magic = training->second.attack_magic;
			skill.attack_physics = training->second.attack_physics;
			// Skills have one defence only, which comes from the physical one.
			skill.defence = training->second.defence_physics;
		}
		skills.push_back(std::move(skill));
	}
	return skills;
}

// Heroes strengthen their lord only while he fights: their bonuses aren't part of his other properties or his fight
// value.
Warrior lordOf(const RoleRecord& record)
{
	constexpr double recoveryTime = 10;
	// The sheet is a copy, so the bonuses added below don't get into the client's record.
	Warrior lord{.rank = Rank::Lord, .sheet = record.levelCreature, .reach = 95, .speed = 150};
	CreatureSheet& sheet = lord.sheet;
	sheet.attack_magic += sheet.attack_magic_buff;
	sheet.attack_physics += sheet.attack_physics_buff;
	sheet.defence_magic += sheet.defence_magic_buff;
	sheet.defence_physics += sheet.defence_physics_buff;
	// This bonus doesn't raise the hit points but is spread over time: 200 gives a recovery of 20.
	lord.recovery = sheet.hp_buff / recoveryTime;
	lord.skills = skillsOf(record);
	return lord;
}

// The properties of heroes don't tell how strong they are: most have only an attack, and their helpers count as well.
// So they fight like a lord with their part of the fight value.
Warrior heroOf(const FighterRecord& record)
{
	// A fight value of 1500 gives 100 hit points, an attack of 60 and a defence of 20.
	const double hp = record.fightValue / 15;
	const double attack = record.fightValue / 25;
	const double defence = record.fightValue / 75;
	Warrior hero{.rank = Rank::Hero, .sheet = record.levelCreature, .speed = 150};
	// Must be read before the attacks are replaced below. Equal attacks count as physical.
	const bool isMage = hero.sheet.attack_magic > hero.sheet.attack_physics;
	hero.sheet.hp = hp;
	hero.sheet.attack_magic = isMage ? attack : 0;
	hero.sheet.attack_physics = isMage ? 0 : attack;
	hero.sheet.defence_magic = hero.sheet.defence_physics = defence;
	// The reach belongs to the skill's row, though it applies to the warrior as a whole.
	hero.reach = fightData()["skills"][record.skillName]["reach"].number(hero.reach);
	hero.skills = {skillOf(record.skillName)};
	return hero;
}

} // namespace

FightPlan planOf(const std::vector<std::string>& levels)
{
	FightPlan plan;
	for (const std::string& name : levels) {
		const Value& level = fightData()["levels"][name];
		// Only logged: the lookups below go on with the empty level, and the other levels still
		// count.
		if (!level) {
			engine::log("There is no level " + name + ".");
		}
		const Troop own = troop(level["own"]);
		// Helpers from all levels join the player's side. The lord isn't among them; he comes from
		// troopOf().
		plan.own.insert(plan.own.end(), own.begin(), own.end());
		for (const Value& wave : level["waves"].items()) {
			plan.waves.push_back(troop(wave));
		}
		// Growth and time add up, so two levels of 60 seconds give 120, while a single race makes
		// the whole fight one.
		plan.growth += level["growth"].number();
		plan.timeLimit += level["time"].number();
		plan.isRace |= level["race"].flag();
	}
	return plan;
}

std::vector<FightScript> scriptsOf(const std::vector<std::string>& levels)
{
	std::vector<FightScript> scripts;
	for (const std::string& level : levels) {
		// Levels without a script are left out, so the result can be shorter than the list of
		// levels and its indices don't match.
		if (const Value& data = fightData()["levels"][level]; data["script"]) {
			scripts.push_back({data["script"].toInt(), data["words"].text()});
		}
	}
	return scripts;
}

std::string placeOf(const std::string& level)
{
	const Value& place = fightData()["levels"][level]["place"];
	return place ? place.text() : "land";
}

Troop troopOf(const RoleRecord& lord, const std::vector<FighterRecord>& heroes)
{
	// The lord has to be first. The heroes follow in the order of their records.
	Troop troop{lordOf(lord)};
	std::ranges::transform(heroes, std::back_inserter(troop), heroOf);
	return troop;
}

RoleRecord untrainedLord(std::string name, std::string skeleton)
{
	RoleRecord lord;
	lord.levelCreature.name = std::move(name);
	lord.levelCreature.skeleton = std::move(skeleton);
	// lordOf() reads only the sheet, but the record has hit points of its own, which are kept
	// equal.
	lord.levelCreature.hp = lord.hp = 240;
	lord.levelCreature.attack_magic = lord.levelCreature.attack_physics = 70;
	lord.levelCreature.defence_magic = lord.levelCreature.defence_physics = 50;
	// Each state has its own animation, so skillsOf() makes a separate skill of each one that
	// isn't disabled, with skill_1_1 first.
	lord.stateAnimations = {{32, "skill_1_1"}, {33, "skill_2_1"}, {34, "skill_3_1"}, {35, "skill_4_1"}};
	return lord;
}
