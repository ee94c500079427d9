#pragma once

#include "engine/Caption.h"
#include "engine/Widget.h"

#include <functional>
#include <memory>
#include <optional>
#include <string_view>

namespace engine {

// Holds other controls, and can be tapped like a button. Its anchor is the lower left corner.
class Panel : public Widget {
public:
	Panel();
	std::string_view kind() const override { return "panel"; }

	// Fills the panel behind its content, with an opacity from 0 to 255.
	void setBackground(Color background, double strength = 255);
	// Draws the panel with rounded corners and a rim.
	void setRim(std::optional<Color> color) { rim = color; }

	// Arranges the panel for another width. Layouts set it for panels without a width of their own, and lists call it
	// for their cells.
	std::function<void(double width)> fitWidth;

	void draw(Canvas& canvas) const override;

protected:
	std::shared_ptr<Widget> another() const override;

private:
	double filled = 0;
	std::optional<Color> rim;
};

class Button : public Widget {
public:
	explicit Button(std::string_view text = "", Size size = {140, 48});
	std::string_view kind() const override { return "button"; }
	void draw(Canvas& canvas) const override;

protected:
	// Draws the picture, or a raised shape in these colours if there is none, and the text on it.
	void drawFace(Canvas& canvas, const Picture* shown, Color base, Color rim) const;
	void contentChanged() override;
	std::shared_ptr<Widget> another() const override { return make<Button>(); }
};

class Image : public Widget {
public:
	explicit Image(std::string_view picture = "", Size size = {80, 80});
	std::string_view kind() const override { return "image"; }
	void setPlaceholder(std::string_view text) override { label.setText(text); }
	void draw(Canvas& canvas) const override;

protected:
	void contentChanged() override;
	std::shared_ptr<Widget> another() const override;

private:
	// Draws what the picture would show, in place of missing art.
	void drawSubject(Canvas& canvas, Rect area) const;

	Caption label; // the name of the subject
};

// Is as large as its text. Once it has been given a size, the text is fitted into it. A picture, such as the coin of a
// price, stands in front of the text and is aligned together with it.
class Text : public Widget {
public:
	explicit Text(std::string_view text = "", double fontSize = 24, Color color = {});
	std::string_view kind() const override { return "text"; }

	// With a height of 0, the text is wrapped at the width and takes the height that it needs.
	void setContentSize(Size size) override;
	void setAlign(TextStyle::Align align);
	// A short text in front of everything else, such as "Level": in grey, or on a button like the button's own text.
	void setLabel(std::string_view text);

	void draw(Canvas& canvas) const override;

protected:
	void contentChanged() override;
	std::shared_ptr<Widget> another() const override;

private:
	// The room that the label and the picture take, each with a gap behind it.
	double labelWidth() const;
	double pictureWidth() const;
	// Draws them and returns the area that is left for the text itself.
	Rect drawStart(Canvas& canvas, Rect area) const;

	std::string label;
	Size box;
	Size needed; // by the text alone
};

// A button that is on or off. A tap first switches it, then calls the change handler, then the touch handlers. Each of
// them may set it back.
class CheckBox : public Button {
public:
	CheckBox();
	std::string_view kind() const override { return "check box"; }

	void setSelected(bool on) override { selected = on; }
	bool isSelected() const override { return selected; }
	void onChange(std::function<void(bool selected)> handler) { changeHandler = std::move(handler); }

	void draw(Canvas& canvas) const override;

protected:
	void tapped() override;
	std::shared_ptr<Widget> another() const override;

private:
	bool selected = false;
	std::function<void(bool)> changeHandler;
};

class ProgressBar : public Widget {
public:
	ProgressBar();
	std::string_view kind() const override { return "progress bar"; }

	void setPercent(double percent) override;
	double percent() const override { return filled; }
	void setFillsUpwards(bool on) { upwards = on; }

	void draw(Canvas& canvas) const override;

protected:
	std::shared_ptr<Widget> another() const override;

private:
	double filled = 0;
	bool upwards = false;
};

} // namespace engine
