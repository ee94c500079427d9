#include "host/MissingArt.h"

#include "host/Puppet.h"
#include "host/Scenery.h"

#include "engine/Picture.h"
#include "engine/Signs.h"
#include "engine/Value.h"

#include <string>

using namespace engine;

void paintMissingArt()
{
	const auto icon = [](std::string_view name) { return puppet(name).icon(); };
	const auto paint = [](const std::string& prefix, const Pictures::Painter& painter) {
		pictures().paint(prefix, painter);
		pictures().paint("res/" + prefix, painter);
	};
	paint("texture/icon/hero/", icon);
	paint("texture/icon/HeroIconZhan/", icon);
	paint("texture/heropic/", [](std::string_view name) { return puppet(name).portrait(); });
	// Persons in the city and the two lords. A suffix such as "_L" marks another look of the same person.
	paint("texture/icon/", [icon](std::string_view name) {
		return name.find('/') == name.npos ? icon(name.substr(0, name.find('_'))) : nullptr;
	});
	paint("texture/city/", paintThing);
	paint("texture/stage/", paintPlace);
	paint("texture/map/", paintMap);
	for (const auto& [prefix, sign] : drawings("pictures").fields()) {
		paint(prefix, [name = sign.text()](std::string_view) { return paintSign(name); });
	}
}
