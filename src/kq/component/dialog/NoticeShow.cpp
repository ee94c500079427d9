#include "kq/component/dialog/CongratulatingLayer.h"
#include "kq/component/dialog/WaitingBar.h"
#include "kq/component/frame/RichLabel.h"
#include "kq/component/frame/Windows.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/NoticeLog.h"
#include "kq/layer/Layout.h"

#include "engine/Actions.h"
#include "engine/Director.h"
#include "engine/Input.h"

#include <algorithm>

namespace {

// A banner with news of the server. On some of them the player can congratulate the others.
class NoticeUnit : public Layout {
public:
	// Without a function there is nothing to congratulate on. It returns whether the congratulation has been sent.
	NoticeUnit(const LevelAlertDM& alert, std::function<bool()> congratulate);

private:
	void dtor() override {}
	void addPacket(engine::Point place, std::function<bool()> congratulate);
};

constexpr engine::Size packetSize{46, 46};

NoticeUnit::NoticeUnit(const LevelAlertDM& alert, std::function<bool()> congratulate)
{
	addLayout("MainScene_Notice");
	engine::Widget& panel = control("T_Panel_Text");
	const auto [width, height] = panel.contentSize();
	constexpr double sizeOfShortNews = 25;
	constexpr double sizeOfLongNews = 22;
	const auto label = RichLabel::create({.fontSize = sizeOfShortNews});
	label->name = "Text_Notice";
	label->setElements(alert.text);
	panel.addChild(label);
	if (label->textSize().width > width) {
		label->setFontSize(sizeOfLongNews);
	}
	label->setContentSize({width, 0});
	// Two lines fit. Longer texts become smaller.
	const engine::Size lines = label->textSize();
	const double scale = std::min(1.0, height / lines.height);
	const engine::Size text{scale * lines.width, scale * lines.height};
	label->setScale(scale);
	label->setPosition({(width - text.width) / 2, (height + text.height) / 2});

	double margin = 24;
	if (congratulate) {
		addPacket({(width + text.width + packetSize.width) / 2, height / 2}, std::move(congratulate));
		margin += packetSize.width;
	}
	const double boardHeight = std::max(text.height + 8, packetSize.height);
	control("Panel_Board").setContentSize({text.width + 2 * margin, boardHeight});
	// At the upper edge of the panel.
	setPosition({0, (height + 8 - boardHeight) / 2});
}

// A red packet, which disappears when the congratulation has been sent.
void NoticeUnit::addPacket(engine::Point place, std::function<bool()> congratulate)
{
	const auto packet = engine::make<engine::Image>("texture/icon/CommonItems/Icon_hongbao2.png", packetSize);
	packet->name = "Btn_Congratulate";
	packet->setPosition(place);
	onRelease(*packet, ClickSound::None, [packet = packet.get(), congratulate = std::move(congratulate)] {
		if (congratulate()) {
			packet->removeFromParent();
		}
	});
	control("T_Panel_Text").addChild(packet);
}

// Shows the server's news for all players as banners, one after another. While a window is open, they stand in its
// title bar, where they hide no question and no price.
class NoticeShow : public CongratulatingLayer {
public:
	// How far below the top of the window the scene itself has room for them.
	explicit NoticeShow(double top);

private:
	void findPlace();
	void showUnit();

	const double top;
	bool canShow = true;
};

NoticeShow::NoticeShow(double top) : top(top)
{
	setPosition({0, -top});
	listen(InteractUser::getInstance(), InteractUser::USER_PUSHALERTS, [this] { showUnit(); });
	every(0.1, [this] { findPlace(); });
	showUnit();
}

// Windows take the touches in the middle of the scene; toasts don't. The spinner, which comes and goes, moves nothing.
void NoticeShow::findPlace()
{
	if (children().empty() || WaitingBar::isUp()) {
		return;
	}
	const engine::Size window = engine::director().windowSize();
	const engine::Node* front = engine::input().nodeAt({window.width / 2, window.height / 2});
	while (front && front->parent() != parent()) {
		front = front->parent();
	}
	const bool isCovered = front && front->z() >= windows::Window;
	setPosition({0, isCovered ? 0 : -top});
}

void NoticeShow::showUnit()
{
	const auto alert = canShow ? NoticeLog::getInstance().next() : std::nullopt;
	if (!alert) {
		return;
	}
	canShow = false;
	std::function<bool()> congratulation;
	if (alert->canCongratulate()) {
		congratulation = [this, id = alert->is_important] { return congratulate(id); };
	}
	const auto unit = engine::make<NoticeUnit>(*alert, congratulation);
	const bool isImportant = alert->is_important != 0;
	const double readingTime = isImportant ? 8 : 3;
	const double timeToNext = isImportant ? 12 : 4;
	unit->run(engine::sequence(engine::wait(readingTime), engine::moveBy(0.3, {0, 30}), engine::removeSelf()));
	addChild(unit);
	findPlace();
	once(timeToNext, [this] {
		canShow = true;
		showUnit();
	});
}

} // namespace

static const ScreenEntry<NoticeShow, double> entry("NoticeShow", 200);
