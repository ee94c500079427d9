#include "kq/layer/login/ServicesLayer.h"

#include "kq/component/Unit.h"
#include "kq/layer/login/GameServers.h"
#include "kq/layer/login/LoginLayer.h"
#include "kq/model/DataWarehouse.h"
#include "kq/util/Screens.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/pub/PubDesignGlobal.h"

#include <algorithm>

using engine::Value;
using engine::Widget;

namespace {

constexpr int perArea = PubDesignGlobal::SEVSER_PER_AREA;

std::span<const Value> servers()
{
	return DataWarehouse::getInstance().ServiceInfos.items();
}

int lastArea()
{
	return (static_cast<int>(servers().size()) + perArea - 1) / perArea;
}

struct Area {
	int first;
	int last;
};

// By the places of its servers in the list.
Area areaAt(int index)
{
	return {perArea * (index - 1) + 1, std::min(perArea * index, static_cast<int>(servers().size()))};
}

// Where the player was last, else where the newest server is.
int openingArea()
{
	const Value remembered = GameServers::remembered();
	int area = lastArea();
	for (int place = 1; place <= std::ssize(servers()); ++place) {
		const Value& server = servers()[static_cast<std::size_t>(place - 1)];
		if (remembered ? server == remembered : GameServers::isNewest(server)) {
			area = (place + perArea - 1) / perArea;
		}
	}
	return area;
}

void show(const GameServers::Condition& condition, Widget& text)
{
	text.setText(condition.text);
	text.setTextColor(condition.color);
}

} // namespace

ServicesLayer::ServicesLayer() : areaIndex(openingArea())
{
	addLayout("LoginUI_server_choose");
	onRelease(
	    "T_Btn_Back", [this] { Close(); }, ClickSound::Close);
	const Value current = GameServers::remembered();
	control("T_words_CurrentServerName").setText(current ? GameServers::nameOf(current, " ") : LocaleGlobal::none);
	show(current ? GameServers::conditionOf(current, false) : GameServers::Condition{},
	     control("words_CurrentServerCondition"));
	UpdateLeftView();
	UpdateRightView();
}

void ServicesLayer::UpdateLeftView()
{
	Widget& areas = control<engine::ListView>("T_ScrollView_LargeArea");
	for (int index = lastArea(); index >= 1; --index) {
		const auto cell = Unit::create("LoginUI_server_Unit", "Panel_UnitLargeArea");
		const auto [first, last] = areaAt(index);
		engine::control(*cell, "T_LargerArea_name")
		    .setText(std::to_string(first) + LocaleGlobal::SEVICEQU + "——" + std::to_string(last) +
		             LocaleGlobal::SEVICEQU);
		onRelease(engine::control(*cell, "Btn_server"), [this, index] {
			areaIndex = index;
			UpdateRightView();
		});
		areas.addChild(cell);
	}
}

void ServicesLayer::UpdateRightView()
{
	const auto [first, last] = areaAt(areaIndex);
	if (last < first) {
		return;
	}
	control("T_CurrentLargeArea_name")
	    .setText(std::string(LocaleGlobal::SEVICE) + " " + std::to_string(first) + LocaleGlobal::SEVICEQU + " — " +
	             std::to_string(last) + LocaleGlobal::SEVICEQU);
	auto& details = control<engine::ScrollView>("T_ScrollView_ServerDetail");
	details.removeAllChildren();
	const auto create = [] { return Unit::create("LoginUI_server_Unit", "Panel_Server"); };
	const auto update = [this, before = first - 1](Widget& cell, int key) {
		updateUnit(cell, servers()[static_cast<std::size_t>(before + key - 1)]);
	};
	scrollViewAsync = std::make_unique<ScrollViewAsync>(details, ListCells(last - first + 1, create, update));
}

void ServicesLayer::updateUnit(Widget& cell, const Value& server)
{
	engine::control(cell, "T_Server_name").setText(GameServers::nameOf(server, " "));
	engine::control(cell, "T_Image_New").setVisible(GameServers::isNewest(server));
	show(GameServers::conditionOf(server), engine::control(cell, "T_ServerCondition"));
	onRelease(engine::control(cell, "Btn_server"), [this, server] { choose(server); });
}

// Any server may be chosen; whether it lets the player in shows at the start button.
void ServicesLayer::choose(const Value& server)
{
	GameServers::remember(server);
	if (auto* screen = dynamic_cast<LoginLayer*>(parent())) {
		screen->UpdateLoginSerVice();
	}
	Close();
}

void ServicesLayer::Close()
{
	if (auto* screen = dynamic_cast<LoginLayer*>(parent())) {
		screen->setLayerVisible(true);
	}
	removeFromParent();
}

static const ScreenEntry<ServicesLayer> entry("ServicesLayer");
