/*
 * Makes separate check boxes exclude each other by clearing the others after each tap.
 */
#include "kq/component/frame/TickBoxes.h"

#include "kq/layer/ScreenBase.h"

#include <algorithm>

using engine::Widget;

void TickBoxes::init(std::vector<Widget*> all)
{
	boxes = std::move(all);
	for (Widget* const tapped : boxes) {
		ScreenBase::onRelease(*tapped, [this, tapped] {
			for (Widget* const box : boxes) {
				// The tapped box keeps the state its tap gave it, so a second tap leaves none
				// ticked.
				box->setSelected(box == tapped && box->isSelected());
			}
		});
	}
}

int TickBoxes::ticked() const
{
	const auto box = std::ranges::find_if(boxes, &Widget::isSelected);
	return box == boxes.end() ? 0 : static_cast<int>(box - boxes.begin()) + 1;
}
