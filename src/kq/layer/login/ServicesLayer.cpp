#include "kq/component/ScrollViewAsync.h"
#include "kq/component/Unit.h"
#include "kq/layer/Layer.h"
#include "kq/model/DataWarehouse.h"
#include "kq/model/GameServers.h"
#include "kq/util/Screens.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/pub/PubDesignGlobal.h"

#include <algorithm>

using engine::Value;
using engine::Widget;

namespace {

constexpr int perArea = PubDesignGlobal::SEVSER_PER_AREA;

// By their places in the list, from 1.
const Value& servers()
{
	return DataWarehouse::getInstance().ServiceInfos;
}

int lastPlace()
{
	return static_cast<int>(servers().size());
}

int areaOf(int place)
{
	return (place + perArea - 1) / perArea;
}

struct Area {
	int first;
	int last;
};

Area areaAt(int index)
{
	return {perArea * (index - 1) + 1, std::min(perArea * index, lastPlace())};
}

std::string nameOf(const Area& area, const char* separator)
{
	const std::string unit = LocaleGlobal::SEVICEQU;
	return std::to_string(area.first) + unit + separator + std::to_string(area.last) + unit;
}

// Where the player was last, else where the newest server is.
int openingArea()
{
	const Value remembered = GameServers::remembered();
	int area = areaOf(lastPlace());
	for (int place = 1; place <= lastPlace(); ++place) {
		const Value& server = servers()[place];
		if (remembered ? server == remembered : GameServers::isNewest(server)) {
			area = areaOf(place);
		}
	}
	return area;
}

// The game servers, ten to an area: areas on the left, the servers of one area on the right. The one that the player
// chooses is remembered.
class ServicesLayer : public Layer {
public:
	explicit ServicesLayer(std::function<void()> onClose);

private:
	void UpdateLeftView();
	void UpdateRightView();
	void updateUnit(engine::Widget& cell, const engine::Value& server);
	void Close();

	const std::function<void()> onClose;
	int areaIndex;
	ScrollViewAsync scrollViewAsync;
};

} // namespace

ServicesLayer::ServicesLayer(std::function<void()> onClose) : onClose(std::move(onClose)), areaIndex(openingArea())
{
	addLayout("LoginUI_server_choose");
	onRelease("T_Btn_Back", ClickSound::Close, [this] { Close(); });
	const Value current = GameServers::remembered();
	control("T_words_CurrentServerName").setText(current ? GameServers::nameOf(current, " ") : LocaleGlobal::none);
	const auto condition = current ? GameServers::conditionOf(current, false) : GameServers::Condition();
	condition.showOn(control("words_CurrentServerCondition"));
	UpdateLeftView();
	UpdateRightView();
}

// The newest area first.
void ServicesLayer::UpdateLeftView()
{
	Widget& areas = control("T_ScrollView_LargeArea");
	for (int index = areaOf(lastPlace()); index >= 1; --index) {
		const auto cell = Unit::create("LoginUI_server_Unit", "Panel_UnitLargeArea");
		engine::control(*cell, "T_LargerArea_name").setText(nameOf(areaAt(index), "——"));
		onRelease(engine::control(*cell, "Btn_server"), [this, index] {
			areaIndex = index;
			UpdateRightView();
		});
		areas.addChild(cell);
	}
}

void ServicesLayer::UpdateRightView()
{
	const Area area = areaAt(areaIndex);
	control("T_CurrentLargeArea_name").setText(std::string(LocaleGlobal::SEVICE) + " " + nameOf(area, " — "));
	auto& details = control<engine::ScrollView>("T_ScrollView_ServerDetail");
	details.removeAllChildren();
	const auto update = [this, first = area.first](Widget& cell, int key) {
		updateUnit(cell, servers()[first + key - 1]);
	};
	scrollViewAsync.fill(details, {area.last - area.first + 1, "LoginUI_server_Unit", "Panel_Server", update});
}

void ServicesLayer::updateUnit(Widget& cell, const Value& server)
{
	engine::control(cell, "T_Server_name").setText(GameServers::nameOf(server, " "));
	engine::control(cell, "T_Image_New").setVisible(GameServers::isNewest(server));
	GameServers::conditionOf(server).showOn(engine::control(cell, "T_ServerCondition"));
	// Any may be chosen; whether it lets the player in shows at the start button.
	onRelease(engine::control(cell, "Btn_server"), [this, server] {
		GameServers::remember(server);
		Close();
	});
}

void ServicesLayer::Close()
{
	onClose();
	removeFromParent();
}

static const ScreenEntry<ServicesLayer, std::function<void()>> entry("ServicesLayer");
