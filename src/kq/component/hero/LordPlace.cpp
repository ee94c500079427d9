/*
 * Turns a lord's data into a LordPlace, from a Record or from the player's own user data, and
 * writes it into the controls of a cell. showLord() looks its controls up by name and skips those
 * that the cell lacks, so different layouts can share it. The choice between medal and number is
 * left to showRank(), which relies on hasMedal().
 */
#include "kq/component/hero/LordPlace.h"

#include "kq/interact/InteractUser.h"
#include "kq/interact/PlayerFigure.h"
#include "kq/sdk/Editions.h"
#include "kq/util/Icons.h"

#include "host/ZKCreatureDisplayAPI.h"

#include "engine/Widget.h"

#include <algorithm>

using engine::findControl;
using engine::Widget;

LordPlace LordPlace::of(const Record& record, int rank)
{
	return {.rank = rank,
	        .name = record.field("user_name").text(),
	        .level = record.field("user_level").toInt(),
	        .vip = record.field("user_vip").toInt(),
	        .em_roleType = record.field("user_em_roleType").toInt(),
	        .fashion = record.field("usedheroFashion")};
}

LordPlace LordPlace::own(int rank)
{
	const User& user = InteractUser::getInstance().record();
	return {.rank = rank,
	        .name = user.name,
	        .level = user.level,
	        .vip = user.vip,
	        .em_roleType = user.em_roleType,
	        .fashion = user.usedheroFashion,
	        .alwaysShowsVip = true};
}

void showLord(engine::Node& cell, const LordPlace& lord, const std::string& ending)
{
	const auto show = [&](const char* name, const auto& fill) {
		if (Widget* const control = findControl(cell, name + ending)) {
			fill(*control);
		}
	};
	// The lookups are nested because showRank() sets both controls together; a cell with only one
	// of them gets neither filled.
	show("T_RankerIcon",
	     [&](Widget& medal) { show("T_Value_Ranking", [&](Widget& number) { showRank(medal, number, lord.rank); }); });
	show("T_Value_Name", [&](Widget& text) { text.setText(lord.name); });
	show("T_Value_Level", [&](Widget& text) { text.setText("Lv." + std::to_string(lord.level)); });

	const bool showsVip = (lord.vip > 0 || lord.alwaysShowsVip) && !isZh_TW();
	show("T_Value_VIP", [&](Widget& text) {
		text.setText(std::to_string(lord.vip));
		text.setVisible(showsVip);
	});
	if (Widget* const caption = findControl(cell, "Text_VIP")) {
		caption->setVisible(showsVip);
	}
	show("T_CompetitorIcon", [&](Widget& image) { image.setPicture(Utils::getPortrait(lord.em_roleType)); });
	show("Panel_CompetitorIcon", [&](Widget& place) {
		const auto figure =
		    ZKCreatureDisplayAPI::createWithName(Utils::getRoleSkeleton(lord.fashion, lord.em_roleType));
		constexpr engine::Size sizeOfFigure{115, 150};
		const engine::Size room = place.contentSize();
		// The smaller ratio makes the figure fit both ways: a panel of 230 x 150 gives 2 and 1, so
		// the scale is 1.
		figure->setScale(std::min(room.width / sizeOfFigure.width, room.height / sizeOfFigure.height));
		figure->setPosition({room.width / 2, 0});
		// If a cell is filled again, the new figure would otherwise be added to the old one.
		place.removeAllChildren();
		place.addChild(figure);
	});
}

bool hasMedal(int rank)
{
	return rank >= 1 && rank <= 3;
}

void showRank(Widget& medal, Widget& number, int rank)
{
	medal.setVisible(hasMedal(rank));
	if (hasMedal(rank)) {
		medal.setPicture("texture/HeroCommon/Ranker_" + std::to_string(rank) + ".png");
	}
	// Rank 2 shows its medal and hides the number, rank 4 shows "4", and rank 0 gets an empty text
	// and no medal.
	number.setVisible(!hasMedal(rank));
	number.setText(rank > 0 ? std::to_string(rank) : "");
}

engine::Color colorOfPlace(int place)
{
	constexpr engine::Color first[] = {{255, 210, 0}, {154, 216, 255}, {255, 176, 170}};
	// Place 1 reads index 0, and place 4 gets white. Places must start at 1.
	return place <= std::ssize(first) ? first[place - 1] : engine::Color{255, 255, 255};
}
