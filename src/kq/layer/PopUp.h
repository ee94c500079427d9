#pragma once

#include "kq/layer/Layer.h"

// The base of dialogs: a board that grows when it opens and shrinks away when it closes.
class PopUp : public Layer {
protected:
	// The layout with the board's name in it, and the name of the button that closes it, if there is one.
	PopUp(std::string_view layout, std::string_view board, std::string_view closeButton = "",
	      const Tap& closing = ClickSound::Close);

	// Shrinks the board away, removes the dialog and then calls the function. Further calls do nothing.
	void Close(std::function<void()> then = nullptr);

private:
	engine::Widget& board;
	bool isClosing = false;
};
