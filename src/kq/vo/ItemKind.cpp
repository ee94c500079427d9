/*
 * Holds the table that gives each kind of item its picture, description, count and cells. An
 * ItemVO finds its row with ItemKind::of and passes itself to describe. For most kinds with design
 * data that leads to thing, which looks up the design row and lets the matching overload of
 * complete fill in the item; currencies are looked up by their kind instead. The owned functions
 * read the player's current data at each call, so no count is stored here.
 */
#include "kq/vo/ItemKind.h"

#include "kq/dm/BeautyDM.h"
#include "kq/dm/CimeliaDM.h"
#include "kq/dm/CurrencyDM.h"
#include "kq/dm/EquipDM.h"
#include "kq/dm/EquipStonesDM.h"
#include "kq/dm/HeroDM.h"
#include "kq/dm/HeroFashionDM.h"
#include "kq/dm/HeroInfoDM.h"
#include "kq/dm/LevelCimeliaDM.h"
#include "kq/dm/LevelEquipDM.h"
#include "kq/dm/LevelHeroDM.h"
#include "kq/dm/PropDM.h"
#include "kq/dm/PropFromDM.h"
#include "kq/dm/PropertiesDM.h"
#include "kq/dm/TreasureBoxDM.h"
#include "kq/dm/WearDM.h"
#include "kq/interact/InteractGuild.h"
#include "kq/interact/InteractUser.h"
#include "kq/model/PubModel.h"
#include "kq/rules/Levels.h"
#include "kq/rules/Quality.h"
#include "kq/util/Icons.h"
#include "kq/util/Quality.h"
#include "kq/vo/ItemVO.h"
#include "vtk/dp/UserGuild.h"
#include "vtk/em/EMQuality.h"
#include "vtk/em/EMWear.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/packed/Beauty.h"
#include "vtk/packed/Gem.h"
#include "vtk/packed/Hero.h"
#include "vtk/packed/StyleHero.h"
#include "vtk/pub/PubDesignGlobal.h"

#include "engine/Log.h"

#include <algorithm>
#include <iterator>

using Kind = EMProperties;

namespace {

const PubModel& design()
{
	return PubModel::getInstance();
}

std::string firstBonus(const Rows<PropertiesDM>& properties)
{
	const auto first = properties.first();
	return first ? first->getPropertiesDiscString() : "";
}

// What the rows of the design data say about an item, besides its name.

void complete(ItemVO& item, const HeroDM& row)
{
	const int quality = row.info->quality;
	// The item keeps its own quality only if compHeroQuality puts it above that of the design row;
	// a quality of its own that ranks lower is replaced.
	item.quality = Utils::compHeroQuality(item.quality, quality) > 0 ? item.quality : quality;
	item.icon = Utils::getHeroIconName(row.skeleton);
	item.description = row.info->desc;
}

void complete(ItemVO& item, const BeautyDM& row)
{
	item.quality = row.quality;
	item.icon = Utils::getHeroIconName(row.skeleton);
	item.description = row.desc;
}

void complete(ItemVO& item, const HeroFashionDM& row)
{
	item.quality = row.quality;
	item.icon = Utils::getHeroIconName(row.skeleton);
	// The description below contains the bonus, so the bonus has to be set before it.
	item.bonus = firstBonus(row.properties);
	item.description = LocaleGlobal::getPropertiesName(item.em_properties) + " - " + item.name + "(" + item.bonus + ")";
}

void complete(ItemVO& item, const EquipDM& row)
{
	item.quality = row.quality;
	item.requiredLevel = row.required_level;
	// Replaces the key that ItemVO made from the id: the source of equipment depends on em_equip.
	item.source = PropFromDM::keyOf(item.em_properties, row.em_equip);
}

void complete(ItemVO& item, const PropDM& row)
{
	item.quality = row.quality;
	item.description = row.getDescription();
}

void complete(ItemVO& item, const CimeliaDM& row)
{
	item.quality = row.quality;
	item.level = Utils::getCimeliaLevelByExp(item.exp);
	item.bonus = firstBonus(LevelCimeliaDM(design().getCimelia(item.id), 0, item.exp).getProperties());
}

void complete(ItemVO& item, const EquipStonesDM& row)
{
	item.quality = row.quality;
	item.level = row.level;
	item.icon = Utils::getGemIconName(row.em_equip, item.level);
	item.description = row.getDescription();
	item.bonus = firstBonus(row.properties);
}

void complete(ItemVO& item, const WearDM& row)
{
	// Indexed by em_wear - EMWear::FAZAN, so the order has to follow EMWear: FAZAN itself gives
	// "fazan", the next value "erhuan". Values that fail the check get no animation.
	constexpr std::string_view animations[] = {"fazan", "erhuan", "xianglian", "jiezhi", "yupei"};
	item.quality = row.quality;
	item.animation = EMWear::constains(row.em_wear) ? animations[row.em_wear - EMWear::FAZAN] : "";
	item.requiredLevel = row.requireLevel;
	item.source = PropFromDM::keyOf(item.em_properties, row.em_wear);
	item.description = row.getDescription();
	item.bonus = firstBonus(row.main_properties);
}

void complete(ItemVO& item, const TreasureBoxDM& row)
{
	item.quality = row.quality;
	item.description = row.description;
}

// Describes an item that has a row in the design data.
template <auto lookUp>
void thing(ItemVO& item)
{
	// lookUp is a member function of PubModel fixed at compile time, and its row type selects the
	// overload of complete. The name is set first because complete may use it. Without a row the
	// item keeps its earlier values, and source identifies it in the log.
	if (const auto row = (design().*lookUp)(item.id)) {
		item.name = row->name;
		complete(item, *row);
	} else {
		engine::log("[ERROR]ItemVO:未知的物品:" + item.source);
	}
}

void hero(ItemVO& item)
{
	thing<&PubModel::getHero>(item);
	// Whole heroes and fragments both come here. The flag tells them apart and goes into the
	// packed hero below, so it has to be set first.
	item.owned = item.em_properties == Kind::HERO;
	if (const auto row = design().getHero(item.id)) {
		// thing has already settled the quality, so the levelled hero is built with the final one.
		item.levelHero = std::make_shared<LevelHeroDM>(
		    row, 0, packed::Hero{item.id, item.exp, item.fragments, item.quality, item.owned});
		item.level = item.levelHero->level;
	}
}

void equip(ItemVO& item)
{
	thing<&PubModel::getEquip>(item);
	if (const auto row = design().getEquip(item.id)) {
		// The bonus is worked out from this item's own state, not read from the row: the
		// property's name, "+" and the current value.
		const LevelEquipDM model(row, 0, item);
		item.bonus = model.GetPropertiesName() + "+" + PropertiesDM::valueText(model.GetValueNow());
	}
}

// The ring that turns the lord into a hero.
void ring(ItemVO& item)
{
	thing<&PubModel::getHero>(item);
	// thing has set the hero's name. The ring replaces it with the name of its kind but keeps the
	// hero's picture, quality and description.
	item.name = LocaleGlobal::getPropertiesName(item.em_properties);
}

template <int usualQuality = EMQuality::PURPLE>
void currency(ItemVO& item)
{
	const auto row = design().getCurrency(item.em_properties);
	item.name = LocaleGlobal::getPropertiesName(item.em_properties);
	// usualQuality applies if the kind has no row or its row has no quality above 0.
	item.quality = row && row->quality > 0 ? row->quality : usualQuality;
	item.description = row && !row->description.empty() ? row->description : LocaleGlobal::NODESCRIPTION;
}

void coins(ItemVO& item)
{
	using Design = PubDesignGlobal;
	currency<EMQuality::GREEN>(item);
	item.animation = "jinbi";
	// The amount decides the quality. The purple limit has to be tested before the blue one, or a
	// purple amount would stop at blue. Without a count the quality from currency stays.
	if (item.count > 0) {
		item.quality = item.count >= Design::COIN_QUALITY_PURPLE_COUNT ? EMQuality::PURPLE
		               : item.count >= Design::COIN_QUALITY_BLUE_COUNT ? EMQuality::BLUE
		                                                               : EMQuality::GREEN;
	}
}

void unknown(ItemVO& item)
{
	engine::log("[ERROR]ItemVO:未知的物品类型:" + std::to_string(item.em_properties));
}

// How many of an item the player has.

template <int User::*field>
int amount(int)
{
	// The id is unused but keeps the signature that ItemKind::owned expects; the table chooses the
	// field at compile time.
	return InteractUser::getInstance().record().*field;
}

int contribution(int)
{
	const auto& membership = InteractGuild::getInstance().GetUserGuild();
	return membership ? membership->contribution.toInt() : 0;
}

template <class Record, auto collection, auto count>
int pieces(int id)
{
	int sum = 0;
	// Adds up all records with the id: two records with 3 and 2 pieces give 5. An id that isn't in
	// the collection gives 0.
	for (const auto& record : unpack<Record>(InteractUser::getInstance().record().*collection)) {
		sum += record.id == id ? record.*count : 0;
	}
	return sum;
}

int props(int id)
{
	return InteractUser::getInstance().getPropCount(id);
}

// The player's record doesn't contain boxes.
int none(int)
{
	return 0;
}

// Marks kinds that aren't counted: ItemVO then sets their count to 1 and reports 0 owned.
constexpr auto single = nullptr;

constexpr ItemCell tool{"ItemUnitUI_Tool", "Panel_ItemMain", "T_IconItem", Utils::getQualityFrameName};
constexpr ItemCell head{"ItemUnitUI_Hero", "Panel_Item", "T_Hero_Icon", Utils::getQualityItemFrameLVBG};
constexpr ItemCell soul{"ItemUnitUI_HeroSoul", "Panel_Item", "T_HeroSoul", Utils::getQualityItemFrameSoul};
constexpr ItemCell levelled{"ItemUnitUI_Equip", "Panel_Item", "T_IconItem", Utils::getQualityItemFrameLVBG};
constexpr ItemCell ringed{"ItemUnitUI_Ring", "Panel_ItemMain", "T_IconItem", Utils::getQualityFrameName};
constexpr ItemCell costume{"ItemUnitUI_Ring", "Panel_Fashion", "T_IconItem", Utils::getQualityFrameName};
constexpr ItemCell gem{"ItemUnitUI_Gem", "Panel_ItemMain", "T_IconItem", Utils::getQualityFrameName};
constexpr ItemCell accessory{"ItemUnitUI_Accessory", "Panel_ItemMain", "T_IconItem", Utils::getQualityFrameName};
constexpr ItemCell temple{"PackageUI_HeroTemple", "Panel_All", "T_HeroSoul", Utils::getQualityStyleFrame};

// The entries follow the order of the fields in ItemKind. Rows without a second cell show the same
// one on screens with levels; only EQUIP and CIMELIA name another. The row with kind 0 has to stay
// last, because of() returns the last row when its search fails.
constexpr ItemKind kinds[] = {
    {Kind::COIN, "CommonItems/1_CommonItem.png", coins, amount<&User::coin>, tool},
    {Kind::MONEY, "CommonItems/2_CommonItem.png", currency<>, amount<&User::money>, tool},
    {Kind::LIFE, "CommonItems/21_ActionPoints.png", currency<>, amount<&User::life>, tool},
    {Kind::ENERGY, "CommonItems/21_ActionPoints.png", currency<>, amount<&User::energy>, tool},
    {Kind::EXP, "CommonItems/22_EXP.png", currency<>, amount<&User::exp>, tool},
    {Kind::SOUL_F, "CommonItems/11_CommonItem.png", currency<>, amount<&User::soulF>, tool},
    {Kind::GUILD_CONTRIBUTION, "CommonItems/23_Contribute.png", currency<>, contribution, tool},
    {Kind::HERO_SOUL, "CommonItems/19_CommonItem.png", currency<>, amount<&User::heroSoul>, tool},
    {Kind::CIMELIA_FRAGMENT, "CommonItems/20_CommonItem.png", currency<EMQuality::GREEN>,
     amount<&User::cimeliaFragment>, tool},
    {Kind::PVP_POINT, "CommonItems/25_Honor.png", currency<>, amount<&User::pvpPoint>, tool},
    {Kind::STYLE_SOUL, "CommonItems/24_HeroSoul.png", currency<>, amount<&User::styleSoul>, tool},

    {Kind::HERO, "", hero, single, head},
    {Kind::HERO_FRAGMENT, "", hero, pieces<packed::Hero, &User::heroes, &packed::Hero::fragments>, soul},
    {Kind::HERO_RING, "", ring, single, ringed},
    {Kind::HERO_FASHION, "", thing<&PubModel::getHeroFashionById>, single, costume},
    {Kind::STYLE_HERO, "", thing<&PubModel::getHero>,
     pieces<packed::StyleHero, &User::hero_stylePackage, &packed::StyleHero::count>, temple},
    {Kind::BEAUTY, "", thing<&PubModel::getBeauty>, single, tool},
    {Kind::BEAUTY_FRAGMENT, "", thing<&PubModel::getBeauty>,
     pieces<packed::Beauty, &User::beauty, &packed::Beauty::fragments>, soul},

    {Kind::EQUIP, "equip/*_equip.png", equip, single, tool, levelled},
    {Kind::PROP, "prop/*_prop.png", thing<&PubModel::getProp>, props, tool},
    {Kind::CIMELIA, "cimelia/*_cimelia.png", thing<&PubModel::getCimelia>, single, tool, levelled},
    {Kind::EQUIP_GEM, "", thing<&PubModel::getequipStone>, pieces<packed::Gem, &User::gems, &packed::Gem::count>, gem},
    {Kind::WEAR, "wear/*_wear.png", thing<&PubModel::getWear>, single, accessory},
    {Kind::TREASURE_BOX, "treasurebox/*_box.png", thing<&PubModel::getTreasureBox>, none, tool},

    {0, "", unknown, none, tool},
};

} // namespace

const ItemKind& ItemKind::of(int em_properties)
{
	// A failed search ends one past the table, so prev gives the last row. The reference is thus
	// valid for any number, and callers can test its kind for 0.
	const auto* const known = std::ranges::find(kinds, em_properties, &ItemKind::em_properties);
	return known == std::end(kinds) ? *std::prev(known) : *known;
}
