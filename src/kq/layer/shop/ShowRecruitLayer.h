#pragma once

#include "kq/layer/Layer.h"
#include "kq/vo/ItemVO.h"

#include <functional>
#include <string>
#include <vector>

// Celebrates what a draw in the tavern has brought: the cards fly out one by one, and then the player closes the screen
// or draws again.
class ShowRecruitLayer : public Layer {
public:
	// What drawing again costs, as the board of the tavern shows it.
	struct Price {
		std::string icon;
		std::string text;
	};
	// The first of several reveals in a row begins with an effect.
	ShowRecruitLayer(std::vector<ItemVO> heroVos, const Price& price, std::function<void()> drawAgain, bool isFirst);

	void showPrice(const std::string& text) { control("T_RMB_Cost").setText(text); }

private:
	void ShowAnimation1();
	void ShowAnimation2();
	void ShowAnimation3();
	void showLight(const std::string& action, bool loops, std::function<void()> whenOver = nullptr);
	engine::Point getContenXY(int number);

	const std::vector<ItemVO> heroVos;
};
