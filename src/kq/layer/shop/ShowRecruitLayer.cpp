/*
 * Plays the reveal after a draw as a chain of stages, each started by the callback of the one
 * before it. The optional opening light leads to the cards, and the last card leads to the buttons
 * and the closing light. The light stages share one panel through showLight, which clears it
 * before it adds the next effect. The cards ask getContenXY for their places, and the end of the
 * closing light is reported to the guide.
 */
#include "kq/layer/shop/ShowRecruitLayer.h"

#include "kq/component/item/FlyingCards.h"
#include "kq/model/GuideHandler.h"
#include "kq/model/SoundManager.h"
#include "kq/util/Effects.h"

#include "engine/Actions.h"
#include "engine/Input.h"

#include <memory>
#include <utility>

ShowRecruitLayer::ShowRecruitLayer(std::vector<ItemVO> items, const Price& price, std::function<void()> drawAgain,
                                   bool isFirst)
    : heroVos(std::move(items))
{
	addLayout("TipsRecruit_Pre");
	control("T_RMB_Cost").setPicture(price.icon);
	showPrice(price.text);
	onRelease("T_Btn_Cancel", {ClickSound::Close, "TipsRecruit_Pre+T_Btn_Cancel"}, [this] { removeFromParent(); });
	onRelease("T_Btn_RecruitContinue", ClickSound::None, std::move(drawAgain));
	isFirst ? ShowAnimation1() : ShowAnimation2();
}

void ShowRecruitLayer::ShowAnimation1()
{
	SoundManager::getInstance().playEffect("tishi_recruit_1");
	showLight("zhao1", false, [this] { ShowAnimation2(); });
}

void ShowRecruitLayer::ShowAnimation2()
{
	showLight("zhao2", true);
	control("T_Text_Attention").setVisible(true);
	showCards(
	    control("Panel_Cards"), heroVos, [this](int number) { return getContenXY(number); },
	    [this] { ShowAnimation3(); });
}

void ShowRecruitLayer::ShowAnimation3()
{
	control("Panel_Btn_Container").setVisible(true);
	engine::Widget& again = control("T_Btn_RecruitContinue");
	engine::input().showLate(again);
	again.setOpacity(0);
	again.run(engine::fadeIn(0.7));
	showLight("zhao3", true, [] {
		GuideHandler::getInstance().dispatchEvent(
		    {GuideHandler::EVENT_ANIMATION_OVER, {{"animation", "TipsRecruit+AnimationEnd"}}});
	});
}

// The function is called after the first round of the effect.
void ShowRecruitLayer::showLight(const std::string& action, bool loops, std::function<void()> whenOver)
{
	// The event name joins the effect's name and the action, so zhao1 reports as
	// zk_ui_zhaojiang1_zhao1. Without a callback it stays empty and nothing listens.
	const std::string over = whenOver ? "zk_ui_zhaojiang1_" + action : "";
	engine::Widget& panel = control("Panel_Light");
	panel.removeAllChildren();
	Utils::addEffect(panel, "ui_zhaojiang1", action, loops, true, over);
	if (whenOver) {
		// A looping effect can report its end again, so the flag lets whenOver run once. It sits
		// behind a shared_ptr because the lambda isn't mutable and copies of it must share one
		// flag.
		listen(over, [whenOver = std::move(whenOver), isOver = std::make_shared<bool>(false)] {
			if (!std::exchange(*isOver, true)) {
				whenOver();
			}
		});
	}
}

// Five cards stand in a row; a single one stands in the middle.
engine::Point ShowRecruitLayer::getContenXY(int number)
{
	// Numbers count from 1. Number 1 gets row 0 and column 0, two steps left of the middle in the
	// upper row; number 8 gets row 1 and column 2, in the middle of the lower row.
	constexpr int columns = 5;
	const engine::Size window = control("Panel_Cards").contentSize();
	if (heroVos.size() == 1) {
		return {window.width / 2, window.height / 2};
	}
	const engine::Size card = control("Panel").contentSize();
	const int row = (number - 1) / columns;
	const int column = (number - 1) % columns;
	return {window.width / 2 + (column - columns / 2) * (card.width + window.width / 16),
	        window.height / 2 + (0.5 - row) * (card.height + window.height / 10) * 0.8};
}
