#pragma once

#include "engine/Widget.h"

#include <functional>
#include <string>

namespace engine {

// One line that the player types into, once it was tapped.
class EditBox : public Widget {
public:
	explicit EditBox(Size size = {240, 44});
	std::string_view kind() const override { return "edit box"; }

	// Shows dots; the text itself stays readable for the screen.
	void setPassword(bool on);
	// In characters; 0 is no limit. It holds for what is typed, not for what the screen sets.
	void setMaxLength(std::size_t characters) { longest = characters; }

	// Return also ends the typing.
	enum class Event { Began, Changed, Return, Ended };
	void onEdit(std::function<void(Event)> handler) { editHandler = std::move(handler); }

	void draw(Canvas& canvas) const override;
	void focusChanged(bool focused) override;
	void typed(std::string_view text) override;
	void erased() override;
	void composing(std::string_view text) override { unfinished = text; }

protected:
	std::shared_ptr<Widget> another() const override;

private:
	void tell(Event event);
	// What is seen of the text: its end, masked where need be.
	std::string visibleText() const;

	std::string unfinished;
	std::size_t longest = 0;
	bool isPassword = false;
	std::function<void(Event)> editHandler;
};

} // namespace engine
