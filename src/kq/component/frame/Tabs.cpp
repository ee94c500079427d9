/*
 * Keeps one tab of a screen selected and shows its page. init() connects the buttons and selects
 * the first tab; later taps pass through tap(), which deals with sounds and locked features,
 * before select() changes buttons and panels. Calling select() directly skips both.
 */
#include "kq/component/frame/Tabs.h"

#include "kq/layer/ScreenBase.h"
#include "kq/model/FunctionManager.h"
#include "kq/model/SoundManager.h"
#include "kq/model/reddots/RedDots.h"

using engine::control;

void Tabs::init(engine::Node& root, std::vector<Tab> all, int first)
{
	screen = &root;
	tabs = std::move(all);
	for (std::size_t i = 0; i < tabs.size(); ++i) {
		engine::Widget& button = buttonOf(tabs[i]);
		const int number = static_cast<int>(i + 1);
		ScreenBase::onRelease(button, {ClickSound::None, tabs[i].guideKey}, [this, number] { tap(number); });
		if (tabs[i].dot) {
			RedDots::mark(button, tabs[i].dot);
		}
	}
	select(first);
}

engine::Widget& Tabs::buttonOf(const Tab& tab) const
{
	return tab.widget ? *tab.widget : control(*screen, tab.button);
}

// The selected tab can be tapped, too, because a guide may point at it. It only stays selected.
void Tabs::tap(int number)
{
	if (number == current) {
		return buttonOf(tabs[number - 1]).setSelected(true);
	}
	SoundManager::getInstance().play(tabs[number - 1].sound);
	const bool isLocked = FunctionManager::getInstance().FunctionOpenTips(tabs[number - 1].em_function);
	// The tap may have changed the check box by itself. For a locked tab, selecting the current
	// one again restores all buttons without calling its function.
	select(isLocked ? current : number);
}

void Tabs::select(int number)
{
	for (std::size_t i = 0; i < tabs.size(); ++i) {
		const bool isSelected = i + 1 == static_cast<std::size_t>(number);
		engine::Widget& button = buttonOf(tabs[i]);
		button.setSelected(isSelected);
		if (!tabs[i].panel.empty()) {
			control(*screen, tabs[i].panel).setVisible(isSelected);
		}
	}
	// The new number is stored before the function runs, so selected() is already right inside it.
	// As current starts at 0, the first selection calls its function, too.
	if (std::exchange(current, number) != number && tabs[number - 1].show) {
		tabs[number - 1].show();
	}
}
