/*
 * Shows the game servers by area and remembers the one that the player taps. The areas aren't
 * stored: they are computed from positions in the server list, so they follow its length. A tap on
 * an area sets areaIndex and fills the right side again. A tap on a server remembers it and closes
 * the screen, which calls back to the screen that opened it.
 */
#include "kq/component/frame/Unit.h"
#include "kq/component/list/ScrollViewAsync.h"
#include "kq/layer/Layer.h"
#include "kq/layer/Screens.h"
#include "kq/model/DataWarehouse.h"
#include "kq/model/GameServers.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/pub/PubDesignGlobal.h"

#include <algorithm>

using engine::Value;
using engine::Widget;

namespace {

constexpr int perArea = PubDesignGlobal::SEVSER_PER_AREA;

// Positions in the list count from 1.
const Value& servers()
{
	return DataWarehouse::getInstance().ServiceInfos;
}

int lastPosition()
{
	return static_cast<int>(servers().size());
}

int areaOf(int position)
{
	// Division rounded up, so that an area begins right after a full one. With ten servers to an
	// area, position 10 gives 19 / 10 = 1 and position 11 gives 20 / 10 = 2.
	return (position + perArea - 1) / perArea;
}

struct Area {
	int first;
	int last;
};

Area areaAt(int index)
{
	// The last area may be partly filled. With ten to an area and 23 servers, area 3 starts at 21
	// and ends at min(30, 23) = 23.
	return {perArea * (index - 1) + 1, std::min(perArea * index, lastPosition())};
}

std::string nameOf(const Area& area, const char* separator)
{
	const std::string unit = LocaleGlobal::SEVICEQU;
	return std::to_string(area.first) + unit + separator + std::to_string(area.last) + unit;
}

// The area of the remembered server, or else of the newest one.
int openingArea()
{
	const Value remembered = GameServers::remembered();
	// The last area stays the answer if the loop finds no match, for example when the remembered
	// server is no longer in the list.
	int area = areaOf(lastPosition());
	for (int position = 1; position <= lastPosition(); ++position) {
		const Value& server = servers()[position];
		if (remembered ? server == remembered : GameServers::isNewest(server)) {
			area = areaOf(position);
		}
	}
	return area;
}

// The list of game servers: areas of ten servers on the left, the servers of one area on the right.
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
	for (int index = areaOf(lastPosition()); index >= 1; --index) {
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
	int shown = areaOf(lastPosition());
	for (const engine::NodePtr& cell : control("T_ScrollView_LargeArea").children()) {
		// Relies on UpdateLeftView() having added the cells from the last area down to the first:
		// the counter starts at the last area and drops by one with each cell.
		engine::control(*cell, "Panel_Chosen").setVisible(shown-- == areaIndex);
	}
	const Area area = areaAt(areaIndex);
	control("T_CurrentLargeArea_name").setText(std::string(LocaleGlobal::SEVICE) + " " + nameOf(area, " — "));
	auto& details = control<engine::ScrollView>("T_ScrollView_ServerDetail");
	const auto update = [this, first = area.first](Widget& cell, int key) {
		// Keys count from 1 within the area. In one that starts at 21, key 3 is position 21 + 3 -
		// 1 = 23. The start is captured by value because the area is a local variable.
		updateUnit(cell, servers()[first + key - 1]);
	};
	scrollViewAsync.fill(details, {area.last - area.first + 1, "LoginUI_server_Unit", "Panel_Server", update});
}

void ServicesLayer::updateUnit(Widget& cell, const Value& server)
{
	engine::control(cell, "T_Server_name").setText(GameServers::nameOf(server, " "));
	engine::control(cell, "T_Image_New").setVisible(GameServers::isNewest(server));
	GameServers::conditionOf(server).showOn(engine::control(cell, "T_ServerCondition"));
	// Closed servers can be chosen, too. The start button tells why they can't be entered.
	onRelease(engine::control(cell, "Btn_server"), [this, server] {
		GameServers::remember(server);
		Close();
	});
}

void ServicesLayer::Close()
{
	// The callback goes first, while this layer, which owns it, is sure to exist. Removal may
	// destroy both.
	onClose();
	removeFromParent();
}

static const ScreenEntry<ServicesLayer, std::function<void()>> entry("ServicesLayer", [] {});
