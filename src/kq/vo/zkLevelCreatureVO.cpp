/*
 * Adds up bonuses by their kind and turns the sums into fight values. propertyMember() links a
 * kind to its field, and the adding, reading and converting methods all go through it. A sheet is
 * filled first, then level2Rate() is called once, and only then are the fight values meaningful.
 * Both fight values use the same design formula, but differ in the values to which the percentages
 * apply.
 */
#include "kq/vo/zkLevelCreatureVO.h"

#include "kq/dm/PropertiesDM.h"
#include "vtk/em/EMPropGroup.h"
#include "vtk/em/EMPropType.h"
#include "vtk/pub/PubDesignGlobal.h"
#include "vtk/pub/PubPropType.h"

#include <cmath>

namespace {

// The kinds that level2Rate() converts. It doesn't check for null, so each needs a case in
// propertyMember().
constexpr int specials[] = {EMPropType::LUCKY, EMPropType::ZHUOYUE, EMPropType::WUSHI, EMPropType::SHUANGBEI};

// Rounds down the increase, not the result: 105 raised by 0.15 gains 15 of 15.75 and gives 120.
double raised(double value, double percent)
{
	return value + std::floor(value * percent);
}

} // namespace

// A kind that is added here works at once in setEmPropAdd() and getEmProp(). Fight values name
// their fields directly, so there it has to be added separately.
double CreatureSheet::*propertyMember(int em_propType)
{
	using Sheet = CreatureSheet;
	switch (em_propType) {
	case EMPropType::ATTACK_MAGIC: return &Sheet::attack_magic;
	case EMPropType::ATTACK_PHYSICS: return &Sheet::attack_physics;
	case EMPropType::DEFENCE_MAGIC: return &Sheet::defence_magic;
	case EMPropType::DEFENCE_PHYSICS: return &Sheet::defence_physics;
	case EMPropType::HP: return &Sheet::hp;
	case EMPropType::HIT: return &Sheet::hit;
	case EMPropType::DODGE: return &Sheet::dodge;
	case EMPropType::ATTACK_MAGIC_PERCENT: return &Sheet::attack_magic_percent;
	case EMPropType::ATTACK_PHYSICS_PERCENT: return &Sheet::attack_physics_percent;
	case EMPropType::DEFENCE_MAGIC_PERCENT: return &Sheet::defence_magic_percent;
	case EMPropType::DEFENCE_PHYSICS_PERCENT: return &Sheet::defence_physics_percent;
	case EMPropType::HP_PERCENT: return &Sheet::hp_percent;
	case EMPropType::LUCKY: return &Sheet::lucky;
	case EMPropType::ZHUOYUE: return &Sheet::zhuoyue;
	case EMPropType::WUSHI: return &Sheet::wushi;
	case EMPropType::SHUANGBEI: return &Sheet::shuangbei;
	case EMPropType::DIZZINESS: return &Sheet::dizziness;
	case EMPropType::UNDIZZINESS: return &Sheet::undizziness;
	case EMPropType::HURT_RATE: return &Sheet::hurtRate;
	case EMPropType::ATTACK_MAGIC_BUFF: return &Sheet::attack_magic_buff;
	case EMPropType::ATTACK_PHYSICS_BUFF: return &Sheet::attack_physics_buff;
	case EMPropType::DEFENCE_MAGIC_BUFF: return &Sheet::defence_magic_buff;
	case EMPropType::DEFENCE_PHYSICS_BUFF: return &Sheet::defence_physics_buff;
	case EMPropType::HP_BUFF: return &Sheet::hp_buff;
	case EMPropType::LUCKY_PERCENT: return &Sheet::lucky_percent;
	case EMPropType::ZHUOYUE_PERCENT: return &Sheet::zhuoyue_percent;
	case EMPropType::WUSHI_PERCENT: return &Sheet::wushi_percent;
	case EMPropType::SHUANGBEI_PERCENT: return &Sheet::shuangbei_percent;
	default: return nullptr;
	}
}

// Adds to the present value and doesn't replace it, so several sources can be summed in one sheet,
// in several calls.
void zkLevelCreatureVO::setEmPropAdd(int em_propType, double value)
{
	if (const auto member = propertyMember(em_propType)) {
		this->*member += value;
	}
}

void zkLevelCreatureVO::add(const Rows<PropertiesDM>& bonuses)
{
	for (const auto& bonus : bonuses) {
		setEmPropAdd(bonus->em_propType, bonus->value);
	}
}

// Bonuses of other groups are skipped without a trace in the sum.
void zkLevelCreatureVO::addBasic(const Rows<PropertiesDM>& bonuses)
{
	for (const auto& bonus : bonuses) {
		if (bonus->em_propGroup == EMPropGroup::BASIC) {
			setEmPropAdd(bonus->em_propType, bonus->value);
		}
	}
}

void zkLevelCreatureVO::add(const std::map<int, double>& bonuses)
{
	for (const auto& [em_propType, value] : bonuses) {
		setEmPropAdd(em_propType, value);
	}
}

double zkLevelCreatureVO::getEmProp(int em_propType) const
{
	const auto member = propertyMember(em_propType);
	// An unknown kind reads as 0, the same as a kind to which nothing was added.
	return member ? this->*member : 0;
}

// Overwrites the levels. A second call would treat chances as levels, and levels added afterwards
// would mix with chances, so it belongs after the last bonus.
void zkLevelCreatureVO::level2Rate()
{
	for (const int special : specials) {
		double& value = this->*propertyMember(special);
		value = PubPropType::level2rate(special, value);
	}
}

double zkLevelCreatureVO::getFightValue() const
{
	const double magic = raised(attack_magic, attack_magic_percent);
	const double physics = raised(attack_physics, attack_physics_percent);
	// Percentages raise the special properties without rounding, unlike hp, attack and defence.
	// `hit` and `dodge` don't count.
	const double weighted = PubDesignGlobal::user_total_fightValue({
	    .hp = raised(hp, hp_percent),
	    .attack_magic = magic,
	    .attack_physics = physics,
	    .defence_magic = raised(defence_magic, defence_magic_percent),
	    .defence_physics = raised(defence_physics, defence_physics_percent),
	    .wushi = wushi * (1 + wushi_percent),
	    .shuangbei = shuangbei * (1 + shuangbei_percent),
	    .zhuoyue = zhuoyue * (1 + zhuoyue_percent),
	    .lucky = lucky * (1 + lucky_percent),
	    .dizziness = dizziness,
	    .undizziness = undizziness,
	});
	// With a hurtRate of 0.1, physics of 1000 and magic of 500, the second part is 0.1 * 1500 * 5
	// = 750. It uses the raised attacks, and the sum is rounded once.
	return std::floor(weighted + hurtRate * (physics + magic) * 5);
}

double zkLevelCreatureVO::getProtossFightValue(const zkLevelCreatureVO& bonus) const
{
	// The spirit's percentages apply to the lord's values, its fixed bonuses count as they are: a
	// lord with 10000 hp and a spirit with 300 hp and 0.05 give 300 + 500 = 800. The lord's own
	// percentages aren't used. The special properties of `bonus` must already be chances.
	const double weighted = PubDesignGlobal::user_total_fightValue({
	    .hp = bonus.hp + std::floor(hp * bonus.hp_percent),
	    .attack_magic = bonus.attack_magic + std::floor(attack_magic * bonus.attack_magic_percent),
	    .attack_physics = bonus.attack_physics + std::floor(attack_physics * bonus.attack_physics_percent),
	    .defence_magic = bonus.defence_magic + std::floor(defence_magic * bonus.defence_magic_percent),
	    .defence_physics = bonus.defence_physics + std::floor(defence_physics * bonus.defence_physics_percent),
	    .wushi = bonus.wushi,
	    .shuangbei = bonus.shuangbei,
	    .zhuoyue = bonus.zhuoyue,
	    .lucky = bonus.lucky,
	    .dizziness = bonus.dizziness,
	    .undizziness = bonus.undizziness,
	});
	// Takes the lord's attacks without any percentage, unlike getFightValue().
	return std::floor(weighted + bonus.hurtRate * (attack_physics + attack_magic) * 5);
}
