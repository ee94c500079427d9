/*
 * Draws heroes and beauties into the same kind of cell. The overloads for a hero or a beauty only
 * translate their data into a HeroFace, and a single overload writes it into the controls.
 * Whatever is 0 or empty there hides its control, so a cell can be filled again for somebody else
 * without keeping parts of the former one. The name, the kind and the guide key are separate
 * helpers for use beside such cells.
 */
#include "kq/component/hero/LevelHeroDMUnit.h"

#include "kq/component/frame/Unit.h"
#include "kq/dm/BeautyDM.h"
#include "kq/dm/HeroDM.h"
#include "kq/dm/LevelBeautyDM.h"
#include "kq/dm/LevelHeroDM.h"
#include "kq/interact/InteractUser.h"
#include "kq/rules/Quality.h"
#include "kq/util/Effects.h"
#include "kq/util/Icons.h"
#include "kq/util/Quality.h"
#include "vtk/pub/PubDesignGlobal.h"

using engine::control;
using engine::Widget;

namespace {

void showText(Widget& cell, const char* name, int number)
{
	Widget& text = control(cell, name);
	text.setVisible(number > 0);
	text.setText(std::to_string(number));
}

void showPicture(Widget& cell, const char* name, const std::string& picture)
{
	Widget& image = control(cell, name);
	image.setVisible(!picture.empty());
	image.setPicture(picture);
}

std::string numbered(const char* picture, int number)
{
	// The empty name for 0 makes showPicture hide the image. Country 2 gives
	// "texture/HeroCommon/Country_2.png", country 0 gives no picture.
	return number > 0 ? picture + std::to_string(number) + ".png" : "";
}

// The arguments select the overload of fillHeroCell, so each kind of person that has one can get a
// cell of its own.
template <class... Person>
std::shared_ptr<Widget> createCell(const Person&... person)
{
	const auto cell = Unit::create("ItemUnitUI_Hero", "Panel_Item");
	fillHeroCell(*cell, person...);
	return cell;
}

} // namespace

void fillHeroCell(Widget& cell, const HeroFace& face)
{
	// Only a quality that differs from its main quality is a step in between, and only such a step
	// gets the additional frame.
	const bool hasStep = Utils::getMainQuality(face.quality) != face.quality;
	// The level has a dark corner in its own frame.
	const auto frame = face.level > 0 ? Utils::getQualityItemFrameLVBG : Utils::getQualityFrameName;
	showPicture(cell, "T_Hero_Icon", face.icon);
	showPicture(cell, "T_IconFrame", frame(face.quality));
	showPicture(cell, "T_Icon_ItemFrame", numbered("texture/HeroCommon/ItemFrameLVBG_", hasStep ? face.quality : 0));
	showPicture(cell, "T_Image_Country", numbered("texture/HeroCommon/Country_", face.country));
	showPicture(cell, "T_Icon_Special", face.badge);
	showText(cell, "T_strengthen", face.level);
	showText(cell, "T_Text_Nuber", face.stars);
	control(cell, "Image_Star").setVisible(face.stars > 0);
}

void fillHeroCell(Widget& cell, const LevelHeroDM& hero)
{
	const auto stars = InteractUser::getInstance().getHeroStarsInfo();
	// A hero who isn't in the player's star list counts as having 0 stars, which hides the star.
	const auto own = stars.find(hero.id);
	fillHeroCell(cell, hero, own == stars.end() ? 0 : own->second);
}

void fillHeroCell(Widget& cell, const LevelHeroDM& hero, int stars)
{
	// An incomplete hero is passed on with level 0. That hides the number and also selects the
	// frame without the dark corner.
	fillHeroCell(cell, {.icon = Utils::getHeroIconName(hero.skeleton()),
	                    .quality = hero.qualityLevel,
	                    .level = hero.isComplete ? hero.level : 0,
	                    .stars = stars,
	                    .country = hero.country(),
	                    .badge = Utils::getBuffIcon(hero.getHeroBuff().em_propType, "s")});
}

void fillBeautyCell(Widget& cell, const LevelBeautyDM& beauty)
{
	const int room = InteractUser::getInstance().getBeautyRoomId(beauty.beautyIndex);
	// Level and stars keep their default of 0, so neither appears. Room 0 means no room and gives
	// no tag.
	fillHeroCell(cell, {.icon = Utils::getHeroIconName(beauty.beautyDM->skeleton),
	                    .quality = beauty.emQuality,
	                    .country = beauty.beautyDM->country,
	                    .badge = numbered("texture/Enchantress/Tag_", room)});
}

void fillHeroCell(Widget& cell, const LevelBeautyDM& beauty)
{
	const bool isIdle = InteractUser::getInstance().getBeautyRoomId(beauty.beautyIndex) == 0;
	fillBeautyCell(cell, beauty);
	// Both states are set in either case, so a cell that showed a beauty in a room becomes usable
	// again when it gets an idle one.
	cell.setEnabled(isIdle);
	Utils::setDimmed(cell, !isIdle);
}

void showHeroName(Widget& text, const LevelHeroDM& hero)
{
	// Text and colour are derived from the same quality and have to be set together.
	text.setText(Utils::getNameByquality(hero.qualityLevel, hero.name()));
	text.setTextColor(Utils::getColorByquality(hero.qualityLevel));
}

void showBeautyName(Widget& text, const LevelBeautyDM& beauty)
{
	text.setText(Utils::getNameByquality(beauty.emQuality, beauty.beautyDM->name));
	text.setTextColor(Utils::getColorByquality(beauty.emQuality));
}

void showHeroKind(Widget& panel, const LevelHeroDM& hero)
{
	// Magic, physical; close, middle, long range.
	const auto kind = hero.heroDM->em_creaturetype;
	const int attack = kind % 2 == 0 ? 1 : 2;
	// Kinds go in pairs, one pair for each range: 1 and 2 give picture 3, 3 and 4 give 4, 5 and 6
	// give 5. Within a pair, the odd kind has attack picture 2 and the even one 1, so kind 4 shows
	// pictures 1 and 4.
	const int range = 3 + static_cast<int>(kind - 1) / 2;
	showPicture(panel, "T_Property1", numbered("texture/icon/AdvanceSkill/property", attack));
	showPicture(panel, "T_Property2", numbered("texture/icon/AdvanceSkill/property", range));
}

std::string heroGuideKey(const std::string& beginning, const LevelHeroDM& hero)
{
	// The key has the constant's name and not the id, so it stays the same if the id of the first
	// hero changes.
	switch (hero.id) {
	case PubDesignGlobal::FIRST_COIN_RECRUIT_HERO_ID: return beginning + "+FIRST_COIN_RECRUIT_HERO_ID";
	case PubDesignGlobal::FIRST_MONEY_RECRUIT_HERO_ID: return beginning + "+FIRST_MONEY_RECRUIT_HERO_ID";
	default: return "";
	}
}

std::shared_ptr<Widget> LevelHeroDMUnit::create(const LevelHeroDM& hero)
{
	return createCell(hero);
}

std::shared_ptr<Widget> LevelHeroDMUnit::create(const LevelHeroDM& hero, int stars)
{
	// Takes the stars from the caller and doesn't look them up among the player's own.
	return createCell(hero, stars);
}

std::shared_ptr<Widget> LevelBeautyDMUnit::create(const LevelBeautyDM& beauty)
{
	return createCell(beauty);
}
