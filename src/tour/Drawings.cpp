// Pictures of what is drawn in place of art: the figures and their movements, and the icons of persons and things.

#include "kq/dm/CimeliaDM.h"
#include "kq/dm/EquipDM.h"
#include "kq/dm/PropDM.h"
#include "kq/dm/WearDM.h"
#include "kq/model/PubModel.h"
#include "kq/util/Quality.h"
#include "tour/Tour.h"

#include "host/Poses.h"
#include "host/ZKCreatureDisplayAPI.h"

#include "engine/Controls.h"
#include "engine/Director.h"
#include "engine/Drawing.h"
#include "engine/Palette.h"

using namespace engine;

namespace {

constexpr Color earth{150, 132, 108};

// Shows nodes with their names side by side, row by row.
class Sheet : public Scene {
public:
	explicit Sheet(Size cell, Color background = palette::board) : cell(cell)
	{
		addChild(make<ColorLayer>(background, 255));
	}

	void add(const NodePtr& node, std::string_view name)
	{
		const int columns = static_cast<int>(contentSize().width / cell.width);
		const Point foot{(count % columns + 0.5) * cell.width,
		                 contentSize().height - (1 + count / columns) * cell.height};
		++count;
		node->setAnchor({0.5, 0});
		node->setPosition(foot + Point{0, 18});
		addChild(node);
		const auto label = make<Text>(name, 12, palette::paper);
		label->setContentSize({cell.width, 16});
		label->setAlign(TextStyle::Align::Centre);
		label->setPosition(foot + Point{0, 8});
		addChild(label);
	}

private:
	Size cell;
	int count = 0;
};

std::shared_ptr<Image> icon(double side, const std::string& file, const Subject& subject = {})
{
	auto image = make<Image>("", Size{side, side});
	image->setPicture(file, subject);
	return image;
}

// An item with the frame of its quality.
std::shared_ptr<Image> item(std::string_view name, int quality)
{
	constexpr double side = 72;
	const auto image = icon(side, "texture/icon/prop/none.png", {name, Utils::getColorByquality(quality)});
	const auto frame = make<Image>(Utils::getQualityFrameName(quality), Size{side, side});
	frame->setPosition({side / 2, side / 2});
	image->addChild(frame);
	return image;
}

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
	names.insert(names.end(), {"gongbing", "dunbing", "huangjinbing", "shanzei", "qibing", "moushi", "nvjingling"});
	for (const std::string& name : names) {
		const auto figure = make<CreatureFigure>(name);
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
		sheet->add(icon(84, "texture/icon/hero/" + name + ".jpg"), name);
	}
	return sheet;
}

// Some items of each kind, with the names that their icons show.
std::shared_ptr<Sheet> items()
{
	const auto sheet = make<Sheet>(Size{80, 92});
	const auto addEach = [&sheet](const auto& rows, int step) {
		for (auto row = rows.begin(); row < rows.end(); row += std::min<std::ptrdiff_t>(step, rows.end() - row)) {
			sheet->add(item((*row)->name.text(), static_cast<int>((*row)->quality.integer())), "");
		}
	};
	const PubModel& data = PubModel::getInstance();
	addEach(data.Props, 2);
	addEach(data.Equips, 6);
	addEach(data.wears, 4);
	addEach(data.cimelias, 1);
	return sheet;
}

std::shared_ptr<Sheet> signs()
{
	const auto sheet = make<Sheet>(Size{80, 90});
	for (const auto& [name, shapes] : drawings("signs")["signs"].fields()) {
		sheet->add(icon(64, "signs/" + name + "/blue"), name);
	}
	return sheet;
}

const TourStop stop([](Tour& tour) {
	tour.play();
	tour.wait(4);
	const std::pair<const char*, std::shared_ptr<Sheet> (*)()> sheets[] = {{"Figures", figures},
	                                                                       {"Movements", movements},
	                                                                       {"Icons of persons", heads},
	                                                                       {"Icons of items", items},
	                                                                       {"Signs", signs}};
	for (const auto& [name, sheet] : sheets) {
		director().replaceScene(sheet());
		tour.wait(0.25);
		tour.picture(name);
	}
});

} // namespace
