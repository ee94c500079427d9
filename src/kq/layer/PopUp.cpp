/*
 * Grows a dialog's board on opening, and on Close shrinks it before the dialog is removed and the
 * caller's function runs.
 */
#include "kq/layer/PopUp.h"

#include "kq/model/AnimationManager.h"

#include "engine/Input.h"

#include <utility>

PopUp::PopUp(std::string_view layout, std::string_view boardName, std::string_view closeButton, const Tap& closing)
    : board(engine::control(addLayout(layout), boardName))
{
	if (!closeButton.empty()) {
		onRelease(closeButton, closing, [this] { Close(); });
	}
	AnimationManager::bigBack(board);
}

void PopUp::Close(std::function<void()> then)
{
	// The first call sets the flag, so a second tap during the animation can't start another one.
	if (std::exchange(isClosing, true)) {
		return;
	}
	engine::input().screenChanges(*this);
	AnimationManager::smallOut(board, [this, then = std::move(then)] {
		removeFromParent();
		if (then) {
			then();
		}
	});
}
