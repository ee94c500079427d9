/*
 * Lets the player mark treasures from the bag and sends them to listeners as one event. The
 * constructor shows the whole bag, and setHeros() reads it anew, without the main treasure and
 * with an earlier selection marked. Sorting changes just the local list, and send() takes the
 * marked ones from `choice`.
 */
#include "kq/layer/cimelia/CimeliaSelectLayer.h"

#include "kq/component/frame/CommonTitleLayer.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/Screens.h"
#include "vtk/em/EMFunction.h"
#include "vtk/locale/LocaleGlobal.h"

#include <algorithm>
#include <utility>

CimeliaSelectLayer::CimeliaSelectLayer(int maxSelectAble)
{
	addLayout("SellHeroes");
	CommonTitleLayer::addTo(*this, {.title = LocaleGlobal::getFunctionName(EMFunction::cimelia),
	                                .emTopBarInfo = EMTopBarInfo::FRAGMENT,
	                                .onBack = [this] { removeFromParent(); }});
	choice.init(control<engine::ScrollView>("T_HeroContainer"), maxSelectAble);
	onRelease("T_BtnArange", {}, [this] { arrange(); });
	onRelease("T_BtnSell", ClickSound::None, [this] { send(); });
	setHeros(nullptr);
}

void CimeliaSelectLayer::setHeros(const CimeliaPtr& mainItem, std::vector<CimeliaPtr> selected)
{
	cimelias = InteractUser::getInstance().getCimelias();
	// The treasure is recognised by its place in the bag, not by its pointer. Without a main
	// treasure nothing is left out.
	std::erase_if(cimelias, [&](const CimeliaPtr& each) { return mainItem && each->index == mainItem->index; });
	choice.show(cimelias);
	choice.choose(std::move(selected));
}

// Each tap sorts in the other way: by level, or first by quality.
void CimeliaSelectLayer::arrange()
{
	sortsByLevel = !sortsByLevel;
	// The first tap sorts by quality, as the flag starts as true. Take level 5 with quality 2, and
	// level 3 with quality 4: the first tap puts level 5 in front, the second level 3. Equal ones
	// keep their order.
	std::ranges::stable_sort(cimelias, {}, [this](const CimeliaPtr& cimelia) {
		const int level = cimelia->getLevel();
		return sortsByLevel ? std::pair(level, cimelia->quality) : std::pair(cimelia->quality, level);
	});
	choice.show(cimelias);
}

void CimeliaSelectLayer::send()
{
	const auto& chosen = choice.chosen();
	dispatchEvent({CIMELIA_SELECTED,
	               {{"heroes", engine::Value::list(std::vector<engine::Value>(chosen.begin(), chosen.end()))}}});
	// Leaving comes last, because the event is still sent from this object. An empty choice is
	// sent as well.
	removeFromParent();
}

static const ScreenEntry<CimeliaSelectLayer, int> entry("CimeliaSelectLayer", 3);
