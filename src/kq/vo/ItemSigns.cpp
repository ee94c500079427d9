/*
 * Gives the picture store a function for the icon folders of five kinds, which builds the item
 * from the file's name and draws its name in the colour of its quality.
 */
#include "kq/vo/ItemSigns.h"

#include "kq/util/Quality.h"
#include "kq/vo/ItemKind.h"
#include "kq/vo/ItemVO.h"
#include "vtk/em/EMProperties.h"

#include "engine/Picture.h"
#include "engine/Signs.h"

#include <cstdlib>

void paintItemSigns()
{
	using Kind = EMProperties;
	for (const int kind : {Kind::EQUIP, Kind::PROP, Kind::CIMELIA, Kind::WEAR, Kind::TREASURE_BOX}) {
		const std::string_view icon = ItemKind::of(kind).icon;
		const std::string folder = "texture/icon/" + std::string(icon.substr(0, icon.find('*')));
		const auto paint = [kind](std::string_view file) {
			// atoi stops at the first character that isn't a digit: "12_equip.png" gives 12.
			const ItemVO item({.em_properties = kind, .id = std::atoi(std::string(file).c_str())});
			return engine::pictures().find(engine::signPicture("", item.name, Utils::getColorByquality(item.quality)));
		};
		engine::pictures().paint(folder, paint);
		engine::pictures().paint("res/" + folder, paint);
	}
}
