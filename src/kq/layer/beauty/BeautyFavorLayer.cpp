/*
 * Lists beauties with a word, a number and a bar for their favour. The constructor turns the
 * passed values into beautysFavorInfo and gives the list a callback that reads them row by row, so
 * the vector must be complete before fill and keep its entries afterwards. showRow joins a value
 * with the beauty from the player's record and takes name, colour and upper bound from relationAt.
 */
#include "kq/component/hero/LevelHeroDMUnit.h"
#include "kq/component/list/ScrollViewAsync.h"
#include "kq/dm/LevelBeautyDM.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/Layer.h"
#include "kq/layer/Screens.h"
#include "kq/util/Quality.h"
#include "vtk/em/EMQuality.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/vo/BeautyFriendlyVO.h"

#include "engine/Lists.h"

#include <algorithm>
#include <iterator>
#include <vector>

using engine::Widget;

namespace {

// How fond each beauty is of the player. The server's values come from the opener.
class BeautyFavorLayer : public Layer {
public:
	explicit BeautyFavorLayer(const engine::Value& beautys);

private:
	void showRow(Widget& row, const BeautyFriendlyVO& favour);

	std::vector<BeautyFriendlyVO> beautysFavorInfo;
	ListViewAsync list;
};

// How close a beauty and the lord are.
struct Relation {
	int highest; // the favour up to which it stays like this
	std::string_view name;
	int em_quality; // whose colour the name has
};
// The rows must rise by highest, since relationAt stops at the first bound that isn't exceeded.
const Relation relations[] = {{1000, LocaleGlobal::Ralation_Cold, EMQuality::WHITE},
                              {3000, LocaleGlobal::Ralation_Common, EMQuality::GREEN},
                              {6000, LocaleGlobal::Ralation_Well, EMQuality::BLUE},
                              {12000, LocaleGlobal::Ralation_Friendly, EMQuality::PURPLE},
                              {21000, LocaleGlobal::Ralation_Love, EMQuality::ORANGE}};

const Relation& relationAt(double favour)
{
	// Bounds are inclusive: 1000 still belongs to the first row, 1001 to the second. A favour
	// above 21000 matches none, and then the last row applies.
	const auto level = std::ranges::find_if(relations, [=](const Relation& each) { return favour <= each.highest; });
	return level == std::end(relations) ? *std::prev(level) : *level;
}

BeautyFavorLayer::BeautyFavorLayer(const engine::Value& beautys)
{
	for (const engine::Value& beauty : beautys.items()) {
		beautysFavorInfo.emplace_back(beauty);
	}
	addLayout("EnchantressUI_Liking");
	// Keys count from 1, the vector from 0.
	list.fill(control<engine::ListView>("ScrollView_Liking"),
	          {static_cast<int>(beautysFavorInfo.size()), "EnchantressUI_Entry", "Panel_List",
	           [this](Widget& row, int key) { showRow(row, beautysFavorInfo[key - 1]); }});
	onRelease("T_Btn_Cancel", ClickSound::Close, [this] { removeFromParent(); });
}

void BeautyFavorLayer::showRow(Widget& row, const BeautyFriendlyVO& favour)
{
	const auto part = [&row](std::string_view name) -> Widget& { return engine::control(row, name); };
	const int id = favour.beautyId.toInt();
	if (const BeautyPtr beauty = InteractUser::getInstance().getLevelBeautyDMById(id)) {
		const double value = favour.favorValue.number();
		const Relation& relation = relationAt(value);
		fillBeautyCell(part("Panel_Icon"), *beauty);
		showBeautyName(part("T_Text_Name"), *beauty);
		part("T_Text_Liking").setText(relation.name);
		part("T_Text_Liking").setTextColor(Utils::getColorByquality(relation.em_quality));
		part("T_Text_Number")
		    .setText(std::to_string(favour.favorValue.integer()) + "/" + std::to_string(relation.highest));
		// The bar runs from zero, not from the previous bound: 2000 falls under 3000 and fills two
		// thirds. value is a double, so the division keeps its fraction.
		part("ProgressBar_Liking").setPercent(100 * value / relation.highest);
	}
}

const ScreenEntry<BeautyFavorLayer, engine::Value> entry("BeautyFavorLayer", [] {
	engine::Value favours = engine::Value::list();
	// The values rise by 2200 from 500, so the first four beauties, at 500, 2700, 4900 and 7100,
	// fall into four different relations.
	for (int favour = 500; const BeautyPtr& beauty : InteractUser::getInstance().getAllLevelBeautyDMs()) {
		favours.append(engine::Value::record({{"beautyId", beauty->id}, {"favorValue", favour}}));
		favour += 2200;
	}
	return favours;
});

} // namespace
