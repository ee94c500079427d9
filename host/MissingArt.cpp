#include "host/MissingArt.h"

#include "host/EffectLook.h"
#include "host/Puppet.h"
#include "host/Scenery.h"

#include "engine/Drawing.h"
#include "engine/Picture.h"
#include "engine/Signs.h"
#include "engine/Value.h"

#include <string>

using namespace engine;

namespace {

// The top of a page about an activity: room for its name, and a sign at the right. drawings/banners.json tells which.
std::shared_ptr<const Picture> paintBanner(std::string_view page)
{
	constexpr Rect area{0, -150, 720, 150};
	const Value& banners = drawings("banners");
	const Value& sign = banners["signs"][page];
	Drawing banner(banners["backdrop"]);
	banner.add(drawSign(sign.text()), Transform::of({575, -21}, 0, 1.7, 1.7));
	return sign ? banner.picture(area) : nullptr;
}

} // namespace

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
	pictures().paint("effects/", paintEffectShape);
	paint("texture/city/", paintThing);
	paint("texture/stage/", paintPlace);
	paint("texture/map/", paintMap);
	paint("texture/Activity/ActivityTitle_", paintBanner);
	// The rooms of beauties have the same mark everywhere.
	paint("texture/Enchantress/Mark_", [](std::string_view room) {
		return pictures().find("texture/Enchantress/Tag_" + std::string(room) + ".png");
	});
	for (const auto& [prefix, sign] : drawings("pictures").fields()) {
		paint(prefix, [name = sign.text()](std::string_view) { return paintSign(name); });
	}
}
