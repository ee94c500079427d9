// Pictures of what is drawn in place of art: the figures and their movements, their heads, and the signs of things.

#include "tour/Sheet.h"
#include "tour/Tour.h"

#include "host/Poses.h"
#include "host/ZKCreatureDisplayAPI.h"
#include "host/ZKUIDisplayAPI.h"

#include "engine/Controls.h"
#include "engine/Drawing.h"
#include "engine/Palette.h"

using namespace engine;

namespace {

constexpr Color earth{150, 132, 108};

// The image starts without a file and gets its picture afterwards, because setPicture also takes
// the subject.
std::shared_ptr<Image> icon(double side, const std::string& file, const Subject& subject = {})
{
	auto image = make<Image>("", Size{side, side});
	image->setPicture(file, subject);
	return image;
}

// The names are the keys of the people in the figure drawings, so a person added there appears
// among both the figures and the heads.
std::vector<std::string> persons()
{
	std::vector<std::string> names;
	for (const auto& [name, description] : drawings("figures")["people"].fields()) {
		names.push_back(name);
	}
	return names;
}

std::shared_ptr<Sheet> figures()
{
	const auto sheet = make<Sheet>(Size{80, 106}, earth);
	std::vector<std::string> names = persons();
	// These seven are added by hand after the persons, and so get no picture among the heads.
	names.insert(names.end(), {"gongbing", "dunbing", "huangjinbing", "shanzei", "qibing", "moushi", "nvjingling"});
	for (const std::string& name : names) {
		const auto figure = make<CreatureFigure>(name);
		// Brings the figures to a common width of 58 and keeps their proportions: a width of 116
		// gives a scale of 0.5. The width must not be zero.
		figure->setScale(58 / figure->contentSize().width);
		sheet->add(figure, name);
	}
	return sheet;
}

std::shared_ptr<Sheet> movements()
{
	const auto sheet = make<Sheet>(Size{160, 160}, earth);
	const char* const players[] = {"man", "guanyu", "zhaoyun", "zhugeliang", "huangzhong", "diaochan"};
	std::size_t player = 0;
	for (const std::string& movement : movementNames()) {
		// The six players take turns, so the seventh movement starts again with the first player,
		// as 6 % 6 is 0.
		const auto figure = make<CreatureFigure>(players[player++ % std::size(players)]);
		figure->play(movement);
		sheet->add(figure, movement);
	}
	return sheet;
}

std::shared_ptr<Sheet> heads()
{
	const auto sheet = make<Sheet>(Size{96, 106});
	for (const std::string& name : persons()) {
		// The path is built from the person's name, so the names must match those of the hero
		// icons.
		sheet->add(icon(84, "texture/icon/hero/" + name + ".jpg"), name);
	}
	return sheet;
}

// They fill several sheets.
template <int page>
std::shared_ptr<Sheet> signs()
{
	constexpr int places = 84;
	const auto sheet = make<Sheet>(Size{80, 90});
	int place = 0;
	for (const auto& [name, shapes] : drawings("signs")["signs"].fields()) {
		// The whole-number division gives places 0 to 83 to page 0, 84 to 167 to page 1 and 168 to
		// 251 to page 2. The place is counted for signs of other pages too, or the pages would all
		// start with the same signs.
		if (place++ / places == page) {
			sheet->add(icon(64, "signs/" + name + "/blue"), name);
		}
	}
	return sheet;
}

std::shared_ptr<Sheet> banners()
{
	const auto sheet = make<Sheet>(Size{240, 78});
	for (const auto& [page, sign] : drawings("banners")["signs"].fields()) {
		// The key of the sign completes the file name of the banner.
		sheet->add(make<Image>("texture/Activity/ActivityTitle_" + page + ".jpg", Size{230, 48}), page);
	}
	return sheet;
}

std::shared_ptr<Sheet> effects()
{
	const auto sheet = make<Sheet>(Size{96, 90});
	for (const auto& [name, description] : drawings("effects")["effects"].fields()) {
		// The key holds the effect's name and, after the first space, an optional second part: "a
		// b c" gives "a" and "b c". Without a space the whole key is the name and the second part
		// is empty.
		const auto space = name.find(' ');
		const auto effect =
		    make<UIEffect>(name.substr(0, space), space == name.npos ? "" : name.substr(space + 1), true, "");
		// Scales to a common width of 66, so a width of 132 gives 0.5.
		effect->setScale(66 / effect->contentSize().width);
		sheet->add(effect, name);
	}
	return sheet;
}

const TourStop stop([](Tour& tour) {
	tour.play();
	tour.wait(4);
	// The sheets are passed as the functions that build them. Another page of signs needs its own
	// entry here with the next number.
	showSheets(tour, {{"Figures", figures},
	                  {"Movements", movements},
	                  {"Icons of persons", heads},
	                  {"Signs 1", signs<0>},
	                  {"Signs 2", signs<1>},
	                  {"Signs 3", signs<2>},
	                  {"Banners", banners},
	                  {"Effects", effects}});
});

} // namespace
