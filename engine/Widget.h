#pragma once

#include "engine/Node.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {

class Caption;
class Picture;
struct TextStyle;

// The states for which a control can have pictures of their own. The sign takes the place of missing art.
enum class Look { Normal, Pressed, Disabled, Selected, Mark, MarkDisabled, Sign };

// What a picture shows, such as an item or a hero. While the file is missing, the control shows a sign for it, which
// depends on the name. If no sign fits, it shows the name itself on a field of this colour.
struct Subject {
	std::string_view name;
	Color color;
	std::string_view sign = {}; // from drawings/signs.json; by default, the name decides
};

// A control: what a layout file describes and a screen finds by its name.
//
// This class offers what most controls can hold, whatever their kind, so that screens don't depend on kinds and a
// layout may change them. A call that makes no sense for a kind, such as the text of a progress bar, is logged as a
// mistake.
class Widget : public Node {
public:
	Widget();
	~Widget() override;
	virtual std::string_view kind() const { return "control"; }

	// Three independent switches. A control that is not enabled looks disabled and takes no touches; one that is not
	// bright only looks disabled. If touches were never switched on or off, buttons, views and every control with a
	// handler take them.
	void setTouchEnabled(bool on) { touchable = on ? Switch::On : Switch::Off; }
	void setEnabled(bool on) { usable = on; }
	void setBright(bool on) { shining = on; }
	// Lets all taps of a quick series count, see TapGuard.
	void setTakesQuickTaps(bool on) { isQuick = on; }
	void setExit(bool on) { leadsOut = on; }
	// Lets the control take touches beside itself, too, such as on its name.
	void setReach(Margins margins) { reach = margins; }
	bool isTouchEnabled() const;
	bool isEnabled() const { return usable; }
	bool isBright() const { return shining; }

	// A new handler replaces the previous one. The click comes after the end of the touch.
	void onTouch(std::function<void(Widget&, TouchPhase)> handler) { touchHandler = std::move(handler); }
	void onClick(std::function<void()> handler) { clickHandler = std::move(handler); }

	virtual void setText(std::string_view text);
	virtual std::string text() const;
	// Shown until a text is set, or in place of missing art.
	virtual void setPlaceholder(std::string_view text);
	bool showsPlaceholder() const;
	void setTextColor(Color color);
	Color textColor() const;
	void setFontSize(double size);
	double fontSize() const;
	void setOutline(Color color = {0, 0, 0}, double width = 3);
	void setShadow(Color color = {0, 0, 0}, double blur = 10);

	// Pictures by the names of their files; "" removes one.
	void setPicture(std::string_view file, Look look = Look::Normal);
	void setPicture(std::string_view file, const Subject& subject);
	void setPictures(std::string_view normal, std::string_view pressed, std::string_view disabled = "");
	const std::string& picture(Look look = Look::Normal) const;

	// From 0 to 100, with fractions.
	virtual void setPercent(double percent);
	virtual double percent() const { return 0; }

	// Doesn't call the change handler.
	virtual void setSelected(bool selected);
	virtual bool isSelected() const { return false; }

	// An independent copy of what is shown, with all controls inside it but without handlers.
	std::shared_ptr<Widget> clone() const;

	bool takesTouches() const override { return usable && isTouchEnabled(); }
	bool reactsToTaps() const override { return isForTouches || touchHandler || clickHandler; }
	bool takesQuickTaps() const override { return isQuick; }
	bool isExit() const override { return leadsOut; }
	Rect touchArea() const override { return reach.around(Node::touchArea()); }
	void touch(TouchPhase phase, Point point) override;

protected:
	// Set in the constructors of the kinds that have them.
	std::unique_ptr<Caption> caption;
	bool hasPictures = false;
	bool isForTouches = false;
	// The colour of the field that is shown in place of missing art.
	std::optional<Color> fieldColor;

	// The text, its style or a picture has changed.
	virtual void contentChanged() {}
	// Called at the end of a tap, before the handlers.
	virtual void tapped() {}
	// A new control of this kind, with the state that only this kind has.
	virtual std::shared_ptr<Widget> another() const { return make<Widget>(); }

	// The first of these pictures whose file exists, or null.
	const Picture* art(std::initializer_list<Look> looks) const;
	bool isPressed() const;
	bool looksDisabled() const { return !usable || !shining; }
	void missing(std::string_view what) const;

private:
	enum class Switch : char { Unset, On, Off };

	void restyle(const std::function<void(TextStyle&)>& change);

	std::function<void(Widget&, TouchPhase)> touchHandler;
	std::function<void()> clickHandler;
	struct Shown {
		Look look;
		std::string name;
		std::shared_ptr<const Picture> art; // from the first drawing on
		bool isLookedUp = false;
	};
	mutable std::vector<Shown> pictures;
	Margins reach;
	Switch touchable = Switch::Unset;
	bool isQuick = false;
	bool leadsOut = false;
	bool usable = true;
	bool shining = true;
	bool fingerInside = false;
};

// Logs that a control is missing below the root, or is of another kind, and gives a hidden control in place of it.
Widget& standIn(Node& root, std::string_view name, bool (*fits)(Widget*), std::shared_ptr<Widget> (*create)());

// The control with this name, or null if the layout has none of this kind.
template <class T = Widget>
T* findControl(Node& root, std::string_view name)
{
	return dynamic_cast<T*>(root.find(name));
}

// The control with this name, which the layout must have. If it has none of this kind, that is logged as a mistake, and
// the caller gets a hidden stand-in of the right kind, so that the screen still opens.
template <class T = Widget>
T& control(Node& root, std::string_view name)
{
	if (T* const found = findControl<T>(root, name)) {
		return *found;
	}
	return dynamic_cast<T&>(standIn(
	    root, name, [](Widget* widget) { return dynamic_cast<T*>(widget) != nullptr; },
	    []() -> std::shared_ptr<Widget> { return make<T>(); }));
}

} // namespace engine
