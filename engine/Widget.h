#pragma once

#include "engine/Node.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {

class Caption;
class Picture;
struct TextStyle;

// When a control shows which of its pictures.
enum class Look { Normal, Pressed, Disabled, Selected, Mark, MarkDisabled };

// A control: what a layout file describes and a screen finds by its name.
//
// What most controls can hold is asked of this class, whatever the kind: a screen needs no kinds, and a layout may
// change them. A kind that has no such thing does nothing and says so in the log.
class Widget : public Node {
public:
	Widget();
	~Widget() override;
	virtual std::string_view kind() const { return "control"; }

	// Three switches that know nothing of each other. A control that is not enabled looks it and takes no touches;
	// one that is not bright only looks so. Until somebody switches them, touches are taken by the kinds made for
	// them and by every control with a handler.
	void setTouchEnabled(bool on) { touchable = on ? Switch::On : Switch::Off; }
	void setEnabled(bool on) { usable = on; }
	void setBright(bool on) { shining = on; }
	bool isTouchEnabled() const;
	bool isEnabled() const { return usable; }
	bool isBright() const { return shining; }

	// Each new handler takes the place of the one before. A click comes after the end of the touch.
	void onTouch(std::function<void(Widget&, TouchPhase)> handler) { touchHandler = std::move(handler); }
	void onClick(std::function<void()> handler) { clickHandler = std::move(handler); }

	void setText(std::string_view text);
	virtual std::string text() const;
	// Seen as long as nothing has set a text, or in place of art that is missing.
	virtual void setPlaceholder(std::string_view text);
	void setTextColor(Color color);
	Color textColor() const;
	void setFontSize(double size);
	double fontSize() const;
	void setOutline(Color color = {0, 0, 0}, double width = 3);
	void setShadow(Color color = {0, 0, 0}, double blur = 10);

	// By the name that the picture's file has; "" is none.
	void setPicture(std::string_view name, Look look = Look::Normal);
	void setPictures(std::string_view normal, std::string_view pressed, std::string_view disabled = "");
	const std::string& picture(Look look = Look::Normal) const;

	// From 0 to 100, with fractions.
	virtual void setPercent(double percent);
	virtual double percent() const { return 0; }

	// Tells no handler.
	virtual void setSelected(bool selected);
	virtual bool isSelected() const { return false; }

	// An independent copy of what is shown, with all controls below it and without handlers.
	std::shared_ptr<Widget> clone() const;

	bool takesTouches() const override { return usable && isTouchEnabled(); }
	void touch(TouchPhase phase, Point point) override;

protected:
	// What the kind has, decided in its constructor.
	std::unique_ptr<Caption> caption;
	bool hasPictures = false;
	bool isForTouches = false;

	// The text, its style or a picture is another one now.
	virtual void contentChanged() {}
	// A finger went down and up again on the control; its handlers hear of it next.
	virtual void tapped() {}
	// A new one of this kind, with what only this kind has.
	virtual std::shared_ptr<Widget> another() const { return make<Widget>(); }

	// The first of these looks that there is art for; none without any.
	const Picture* art(std::initializer_list<Look> looks) const;
	// A finger is on it.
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
	Switch touchable = Switch::Unset;
	bool usable = true;
	bool shining = true;
	bool fingerInside = false;
};

// What answers for the controls that are missing below a node: hidden, and found by nobody else.
class StandIns : public Node {
public:
	static StandIns& of(Node& root);
	void add(std::string_view name, std::shared_ptr<Widget> widget, const Node* found);
	template <class T>
	T* get(std::string_view name) const
	{
		for (const auto& [standsFor, widget] : all) {
			if (T* fitting = standsFor == name ? dynamic_cast<T*>(widget.get()) : nullptr) {
				return fitting;
			}
		}
		return nullptr;
	}

private:
	std::vector<std::pair<std::string, std::shared_ptr<Widget>>> all;
};

// The control with this name, or null where the layout has none of this kind.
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
	Node* const found = root.find(name);
	if (T* fitting = dynamic_cast<T*>(found)) {
		return *fitting;
	}
	StandIns& standIns = StandIns::of(root);
	if (T* known = standIns.get<T>(name)) {
		return *known;
	}
	const auto made = make<T>();
	standIns.add(name, made, found);
	return *made;
}

} // namespace engine
