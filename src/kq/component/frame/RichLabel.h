#pragma once

#include "kq/util/Text.h"

#include "engine/RichText.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

// A text with coloured parts and pictures, for example an announcement. It hangs from its position by its upper left
// corner, and it can appear letter by letter.
class RichLabel : public engine::RichText {
public:
	struct Options {
		std::string text; // in markup
		double fontSize = 30;
		engine::Color fontColor;
		engine::Size dimensions; // The text is wrapped at the width unless that is 0.
	};
	static std::shared_ptr<RichLabel> create(const Options& options);

	// Shows a text in markup, see kq/util/Markup.h. Texts that contain names or messages of players must be set with
	// setText or setElements, which show brackets as they are.
	void setLabelString(std::string_view markup);
	void setElements(const std::vector<Utils::ChatElement>& elements);
	void setText(std::string_view text) override;

	// Shows the letters one after another, so many in a second.
	void playFadeInAnim(double speed = 15);
	// True until the last letter begins to appear.
	bool isRunningAmim() const { return isPlaying; }
	// Shows all letters at once.
	void playEnded();

private:
	std::string shownMarkup;
	bool isPlaying = false;
};
