#pragma once

#include "engine/Widget.h"

#include <functional>
#include <string>

namespace engine {

// A text field of one line. A tap gives it the focus.
class EditBox : public Widget {
public:
	explicit EditBox(Size size = {240, 44});
	std::string_view kind() const override { return "edit box"; }

	// Shows dots in place of the letters; text() still returns the password.
	void setPassword(bool on);
	// In characters; 0 means no limit. Limits what is typed, not what setText() sets.
	void setMaxLength(std::size_t characters) { longest = characters; }

	// The return key also takes the focus away, so that Ended follows.
	enum class Event { Began, Changed, Return, Ended };
	void onEdit(std::function<void(Event)> handler) { editHandler = std::move(handler); }

	// The next input replaces the whole text.
	void selectAll() { isSelected = !text().empty(); }
	// Gives the focus to the edit box that follows the focused one, or to the one before it. Covered ones are left out.
	static void focusNext(bool backwards = false);

	void draw(Canvas& canvas) const override;
	void touch(TouchPhase phase, Point point) override;
	void focusChanged(bool focused) override;
	void typed(std::string_view text) override;
	void erased() override;
	void composing(std::string_view text) override { unfinished = text; }

protected:
	std::shared_ptr<Widget> another() const override;

private:
	void tell(Event event);
	// The end of the text, as much of it as has room; dots for a password.
	std::string visibleText() const;

	std::string unfinished;
	std::size_t longest = 0;
	bool isPassword = false;
	bool isSelected = false;
	std::function<void(Event)> editHandler;
};

} // namespace engine
