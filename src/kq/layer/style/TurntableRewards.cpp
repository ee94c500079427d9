/*
 * Puts a layer over the screen in which the won prizes fly to their places, and removes it on a
 * tap.
 */
#include "kq/layer/style/TurntableRewards.h"

#include "kq/component/item/FlyingCards.h"
#include "kq/layer/Layer.h"

#include <string>

namespace {

class ShowTurntableRewardLayer : public Layer {
public:
	explicit ShowTurntableRewardLayer(const std::vector<ItemVO>& rewards);

private:
	engine::Point getContenXY(int number, bool isOnly);
};

ShowTurntableRewardLayer::ShowTurntableRewardLayer(const std::vector<ItemVO>& rewards)
{
	engine::Widget& stage = addLayout("LayoutUi_GettingThings");
	onRelease("T_Panel_HeroHead", ClickSound::Close, [this] { removeFromParent(); });
	const bool isOnly = rewards.size() == 1;
	// The panel that takes the closing tap is made visible only in the last callback, when the
	// cards have landed.
	showCards(
	    stage, rewards, [this, isOnly](int number) { return getContenXY(number, isOnly); },
	    whileHere([this] { control("T_Panel_HeroHead").setVisible(true); }));
}

// A single prize has a place of its own in the middle.
engine::Point ShowTurntableRewardLayer::getContenXY(int number, bool isOnly)
{
	// The third of several prizes goes to "T_Panel_Animation_1/Panel_3". The layout must have a
	// panel for each number that showCards() asks for.
	const std::string place =
	    isOnly ? "T_Panel_Animation_2/Panel_1" : "T_Panel_Animation_1/Panel_" + std::to_string(number);
	return control(place).worldBounds().centre();
}

} // namespace

void showTurntableRewards(engine::Node& screen, const std::vector<ItemVO>& rewards)
{
	// The depth at which the layer is added, so that it lies above the screen's title bar.
	constexpr int aboveTitle = 100;
	screen.addChild(engine::make<ShowTurntableRewardLayer>(rewards), aboveTitle);
}
