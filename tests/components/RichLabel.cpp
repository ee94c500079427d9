/*
 * Checks the markup parser and the label that draws its result. Markup is split into runs of text
 * with attributes, and the label measures, shows and fades in these runs. Only setLabelString and
 * the text option read markup; setText and setElements take their text literally, which matters
 * for names that players choose.
 */
#include "tests/Screen.h"

#include "kq/component/frame/RichLabel.h"
#include "kq/util/Markup.h"

using engine::Color;
using engine::Size;

namespace {

class RichLabels : public Screen {
public:
	std::shared_ptr<RichLabel> add(const RichLabel::Options& options)
	{
		const auto label = RichLabel::create(options);
		scene->addChild(label);
		return label;
	}
};

} // namespace

TEST_F(RichLabels, ReadMarkup)
{
	// The expected strings list each run as its attributes, a space after each, then its text and
	// "|". Brackets that don't form a complete tag with an attribute stay part of the text.
	const std::pair<const char*, const char*> cases[] = {
	    {"", ""},
	    {"plain [3] text", "plain [3] text|"},
	    {"[fontColor=ffe92a fontSize=25]Gold[/fontColor][fontColor=ffffff] found[/fontColor]",
	     "fontColor=ffe92a fontSize=25 Gold|fontColor=ffffff  found|"},
	    {"a [x]b[size=2]c]d[/size]e", "a [x]b|size=2 c]d|e|"},
	    {"[image=coin.png scale=0.5][/image]", "image=coin.png scale=0.5 |"},
	    {"[fontColor=ff0000]unclosed", "fontColor=ff0000 unclosed|"},
	    {"[[a=1]b[/a]", "[|a=1 b|"},
	    {"[fontColor=", "[fontColor=|"},
	};
	for (const auto& [markup, expected] : cases) {
		std::string read;
		for (const Utils::MarkupRun& run : Utils::parseMarkup(markup)) {
			for (const auto& [name, value] : run.attributes) {
				read += name + "=" + value + " ";
			}
			read += run.text + "|";
		}
		EXPECT_EQ(read, expected) << markup;
	}
}

TEST_F(RichLabels, TellTheirSize)
{
	const auto label = add({.text = "十个字的标签会换行吗", .fontSize = 20, .dimensions = {90, 0}});
	// Four characters of 20 fit into a width of 90, so ten characters need three lines of 24: 80
	// by 72.
	EXPECT_EQ(label->textSize(), (Size{80, 72}));
	label->setContentSize({});
	// Without a width nothing is wrapped: 10 * 20 = 200.
	EXPECT_EQ(label->textSize(), (Size{200, 24}));
	label->setLabelString("[fontSize=10]ab[/fontSize]三国");
	// Two Latin letters of size 10 take 5 each and two Chinese ones 20 each, together 50. The
	// larger font decides the height.
	EXPECT_EQ(label->textSize(), (Size{50, 24}));
	EXPECT_EQ(add({})->textSize(), Size());
}

TEST_F(RichLabels, ShowTextsOfPlayersAsTheyAre)
{
	const std::string name = "[fontColor=000000]曹操[/fontColor]";
	const auto label = add({.text = "welcome"});
	label->setText(name);
	EXPECT_EQ(label->text(), name);
	label->setElements({{name, Color{255, 0, 0}}, {" won"}});
	EXPECT_EQ(label->text(), name + " won");
	label->setLabelString("welcome");
	EXPECT_EQ(label->text(), "welcome");
	label->setText(name);
	label->setLabelString("");
	EXPECT_EQ(label->text(), "");
}

TEST_F(RichLabels, AppearLetterByLetter)
{
	const std::string markup = "[fontColor=ffe92a]" + std::string(30, 'x') + "[/fontColor]";
	const auto label = add({.text = markup});
	label->playFadeInAnim();
	wait(1.9);
	label->setLabelString(markup);
	// Thirty letters take about two seconds. Setting the same markup again neither restarts nor
	// ends the animation, whereas a different text ends it at once.
	EXPECT_TRUE(label->isRunningAmim());
	wait(0.2);
	EXPECT_FALSE(label->isRunningAmim());
	label->playFadeInAnim(1);
	frames(1);
	EXPECT_TRUE(label->isRunningAmim());
	label->setLabelString("new");
	EXPECT_FALSE(label->isRunningAmim());
}
