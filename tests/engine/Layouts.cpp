/*
 * Builds layouts from JSON and checks where their controls end up, what their keys set and which
 * mistakes are logged. Most tests write a layout as text, put it into the scene with build() and
 * then look controls up by name. Others load it again as a cell or change the frame size, which
 * moves and stretches what is already built. The last tests go through the shipped layouts and a
 * sample scene, so the working folder must contain "app".
 */
#include "tests/Screen.h"

#include "engine/Controls.h"
#include "engine/Director.h"
#include "engine/Files.h"
#include "engine/Json.h"
#include "engine/Layout.h"
#include "engine/Lists.h"
#include "engine/sample/SampleScene.h"

#include <filesystem>

using namespace engine;

using Lines = std::vector<std::string>;

namespace {

// A tablet, the design, and a long phone.
constexpr Size windows[] = {{1024, 768}, {960, 640}, {1422, 640}};

class LayoutFiles : public Screen {
protected:
	LayoutFiles() : Screen({.application = "app"}) { files().addSearchPath("res"); }

	// The layout stays known under its name, so load() and loadCell() can fetch it again later.
	// The text must be valid JSON, as the result is used at once.
	std::shared_ptr<Widget> build(const std::string& json, const std::string& name = "Trial")
	{
		const auto root = layouts().build(name, *readJson(json));
		scene->addChild(root);
		return root;
	}

	static void expectInside(const Node& control, const Rect& around, const std::string& path)
	{
		// Bounds in the world let a control be compared with any panel, however deep it lies. The
		// 0.01 allows for rounding.
		const Rect own = control.worldBounds();
		EXPECT_GE(own.x, around.x - 0.01) << path;
		EXPECT_GE(own.y, around.y - 0.01) << path;
		EXPECT_LE(own.x + own.width, around.x + around.width + 0.01) << path;
		EXPECT_LE(own.y + own.height, around.y + around.height + 0.01) << path;
	}

	// No two neighbours overlap, and everything lies within its panel.
	static void expectTidy(const Node& panel, const std::string& path)
	{
		// A panel that clips may hold more than it shows, so neither its children nor anything
		// below them is checked.
		if (panel.clipsChildren()) {
			return;
		}
		const Rect around = panel.worldBounds();
		for (const NodePtr& child : panel.children()) {
			const Rect own = child->worldBounds();
			const std::string name = path + "/" + child->name;
			expectInside(*child, around, name);
			for (const NodePtr& other : panel.children()) {
				const Rect its = other->worldBounds();
				// Two controls are apart if one ends before the other begins, across or upwards.
				// Touching is allowed: one from 0 to 100 and another from 100 on are apart.
				const bool apart = own.x + own.width <= its.x + 0.01 || its.x + its.width <= own.x + 0.01 ||
				                   own.y + own.height <= its.y + 0.01 || its.y + its.height <= own.y + 0.01;
				EXPECT_TRUE(other == child || apart) << name << " and " << other->name;
			}
			expectTidy(*child, name);
		}
	}
};

} // namespace

// These layouts give only names and kinds.
TEST_F(LayoutFiles, AutomaticLayoutsFitEveryWindowWithoutOverlaps)
{
	const char* const trials[] = {
	    R"({"name": "TipsUi", "kind": "panel", "children": [
		{"name": "Panel_TextBox", "kind": "panel", "children": [
			{"name": "T_Title", "kind": "text"},
			{"name": "T_Text", "kind": "text", "lines": 3},
			{"name": "T_Btn_Commit", "kind": "button"},
			{"name": "T_Btn_Cancel", "kind": "button"}]}]})",
	    R"({"name": "LoginUI_server_choose", "kind": "panel", "children": [
		{"name": "T_Btn_Back", "kind": "button"},
		{"name": "T_words_CurrentServerName", "kind": "text"},
		{"name": "words_CurrentServerCondition", "kind": "text"},
		{"name": "T_ScrollView_LargeArea", "kind": "list"},
		{"name": "T_CurrentLargeArea_name", "kind": "text"},
		{"name": "T_ScrollView_ServerDetail", "kind": "scroll"}]})",
	    R"({"name": "crowded", "kind": "panel", "children": [
		{"name": "one", "kind": "panel", "children": [{"name": "a", "kind": "image"}, {"name": "b", "kind": "image"},
			{"name": "c", "kind": "image"}, {"name": "d", "kind": "image"}, {"name": "e", "kind": "bar"}]},
		{"name": "two", "kind": "panel", "children": [{"name": "a", "kind": "check"}, {"name": "b", "kind": "check"},
			{"name": "c", "kind": "edit"}, {"name": "d", "kind": "rich"}, {"name": "e", "kind": "number"}]},
		{"name": "three", "kind": "panel", "children": [{"name": "btnDailyMission", "kind": "button"},
			{"name": "btnTerritories", "kind": "button"}, {"name": "btnTreasure", "kind": "button"},
			{"name": "btnSocial", "kind": "button"}, {"name": "btnDungeons", "kind": "button"}]},
		{"name": "four", "kind": "panel", "children": [{"name": "Title", "kind": "text"},
			{"name": "list", "kind": "list"}, {"name": "Btn_Close", "kind": "button"}]},
		{"name": "five", "kind": "panel", "children": [{"name": "a", "kind": "image"}, {"name": "b", "kind": "image"},
			{"name": "c", "kind": "image"}, {"name": "d", "kind": "image"}, {"name": "e", "kind": "image"}]}]})",
	};
	for (const Size pixels : windows) {
		// The size has to be set before building, so that each trial is laid out for this window
		// from the start.
		director().setFrameSize(pixels);
		for (const char* trial : trials) {
			const auto root = build(trial);
			// A root without a size of its own fills the window.
			EXPECT_EQ(root->contentSize(), director().windowSize());
			expectTidy(*root, root->name);
			root->removeFromParent();
		}
	}
	EXPECT_TRUE(logged().empty());
}

TEST_F(LayoutFiles, KeysOfTheFileAreApplied)
{
	build(R"({"name": "root", "kind": "panel", "children": [
		{"name": "box", "kind": "panel", "pos": [480, 320], "size": [400, 200], "anchor": [0.5, 0.5], "children": [
			{"name": "buy", "kind": "button", "text": "购买", "pictures": {"normal": "a.png", "disabled": "b.png"},
			 "enabled": false, "bright": false, "opacity": 100, "scale": [2, 1], "rotation": 90, "z": -1},
			{"name": "hero", "kind": "check", "selected": true, "touch": false, "visible": false},
			{"name": "exp", "kind": "bar", "percent": 12.5},
			{"name": "coin", "kind": "text", "text": "1000", "color": [255, 0, 0], "fontSize": 30}]}]})");
	const Widget& box = control("box");
	// The anchor puts the middle of the box at (480, 320), so its corner is at 480 - 200 = 280 and
	// 320 - 100 = 220.
	EXPECT_EQ(box.worldBounds(), (Rect{280, 220, 400, 200}));
	const Widget& buy = control("buy");
	EXPECT_EQ(buy.text(), "购买");
	EXPECT_EQ(buy.picture(), "a.png");
	EXPECT_EQ(buy.picture(Look::Disabled), "b.png");
	// Enabled and bright are separate states, and the file sets each of them.
	EXPECT_FALSE(buy.isEnabled());
	EXPECT_FALSE(buy.isBright());
	EXPECT_EQ(buy.opacity(), 100);
	EXPECT_EQ(buy.scaleX(), 2);
	EXPECT_EQ(buy.scaleY(), 1);
	EXPECT_EQ(buy.rotation(), 90);
	EXPECT_EQ(buy.z(), -1);
	EXPECT_TRUE(control("hero").isSelected());
	EXPECT_FALSE(control("hero").isTouchEnabled());
	EXPECT_FALSE(shown("hero"));
	EXPECT_EQ(control("exp").percent(), 12.5);
	EXPECT_EQ(control("coin").textColor(), (Color{255, 0, 0}));
	EXPECT_EQ(control("coin").fontSize(), 30);
	// An unknown key or an unusable value would have been logged here.
	EXPECT_TRUE(logged().empty());
}

TEST_F(LayoutFiles, GivenSizesDontShrinkOtherControls)
{
	build(R"({"name": "root", "kind": "panel", "children": [
		{"name": "toast", "kind": "panel", "size": [520, 60], "children": [
			{"name": "line", "kind": "text", "size": [500, 50]}]},
		{"name": "small", "kind": "panel", "size": [100, 60], "children": [
			{"name": "large", "kind": "image", "size": [300, 300]}, {"name": "word", "kind": "text"}]}]})");
	// The panel is 60 high and its text is given 50, yet the font keeps its size.
	EXPECT_EQ(control("line").fontSize(), 24);
	EXPECT_EQ(control("word").fontSize(), 24);
	// The image is larger than its panel of 100 by 60. It isn't cut down, and the word beside it
	// doesn't shrink to make room.
	EXPECT_EQ(control("large").contentSize(), (Size{300, 300}));
}

TEST_F(LayoutFiles, ControlsFollowTheWindow)
{
	const auto root = build(R"({"name": "root", "kind": "panel", "children": [
		{"name": "bar", "kind": "panel", "left": 0, "right": 0, "top": 0, "height": 40},
		{"name": "right", "kind": "button", "pos": [880, 50], "size": [100, 50]},
		{"name": "moved", "kind": "button", "pos": [100, 50]},
		{"name": "kept", "kind": "image", "pos": [100, 50]},
		{"name": "cell", "kind": "panel", "pos": [100, 300], "size": [100, 50]}]})");
	// Moved by code after building, so the control has to follow the window from its new place and
	// not from the one in the file.
	control("moved").setPosition({700, 50});
	keepAt(control("kept"), windowMiddle);
	const NodePtr cell = root->children().back();
	// Once out of the layout, the cell no longer follows the window and keeps its position below.
	cell->removeFromParent(false);
	// Screens often cut a panel out of a layout and drop the rest.
	const NodePtr cut = layouts().load("Trial")->children()[1];
	// The rest of the loaded layout is already gone here, because nothing held its root beyond the
	// line above.
	cut->removeFromParent(false);
	const auto picture = make<Node>();
	keepAt(*picture, windowMiddle);
	scene->addChild(picture);
	// These nodes come from code and have no keys. They follow the bar by where they stand in it
	// when it grows: 480 is the middle of 960, so it becomes 720.
	const auto inMiddle = make<Node>();
	inMiddle->setPosition({480, 20});
	control("bar").addChild(inMiddle);
	const auto atFoot = make<Node>();
	atFoot->setPosition({480, 0});
	control("bar").addChild(atFoot);
	// Exactly as large as the bar and centred in it, so it is stretched along with the bar.
	const auto filling = make<Panel>();
	filling->setContentSize({960, 40});
	filling->setAnchor({0.5, 0.5});
	filling->setPosition({480, 20});
	control("bar").addChild(filling);
	// The window grows from 960 to 1440, which moves its middle by 240.
	director().setFrameSize(Size{1440, 640});
	EXPECT_EQ(scene->contentSize().width, 1440);
	EXPECT_EQ(root->contentSize().width, 1440);
	EXPECT_EQ(control("bar").worldBounds(), (Rect{0, 600, 1440, 40}));
	// A control with a position keeps its distance from the middle: 880 + 240 = 1120. It doesn't
	// stick to the right edge.
	EXPECT_EQ(control("right").position(), (Point{1120, 50}));
	EXPECT_EQ(control("moved").position(), (Point{940, 50})) << "600 points beside its place";
	EXPECT_EQ(picture->position(), director().centre());
	EXPECT_EQ(control("kept").position(), director().centre());
	EXPECT_EQ(inMiddle->position(), (Point{720, 20}));
	EXPECT_EQ(atFoot->position(), (Point{720, 0}));
	EXPECT_EQ(filling->worldBounds(), control("bar").worldBounds());
	EXPECT_EQ(cell->position(), (Point{100, 300}));
	EXPECT_EQ(cut->position(), (Point{880, 50}));
	director().setFrameSize(std::nullopt);
	// Going back restores the old width, so following the window leaves no trace.
	EXPECT_EQ(control("bar").worldBounds(), (Rect{0, 600, 960, 40}));
}

TEST_F(LayoutFiles, ACellIsLoadedAloneIntoTheCorner)
{
	build(R"({"name": "Cells", "kind": "panel", "children": [
		{"name": "other", "kind": "panel", "children": [{"name": "a", "kind": "text"}]},
		{"name": "Panel_Server", "kind": "panel", "children": [{"name": "T_Server_name", "kind": "text"}]},
		{"name": "badge", "kind": "image", "pos": [70, 90]}]})");
	const auto cell = layouts().loadCell("Trial", "Panel_Server");
	// Without a position in the file, the cell goes to the corner, wherever the automatic layout
	// had put it.
	EXPECT_EQ(cell->position(), (Point{0, 0}));
	EXPECT_TRUE(cell->find("T_Server_name"));
	EXPECT_EQ(cell->parent(), nullptr);
	// A position given in the file is kept.
	EXPECT_EQ(layouts().loadCell("Trial", "badge")->position(), (Point{70, 90}));
	// A wrong name gives null and one logged mistake that names both control and layout, so
	// callers have to expect null.
	EXPECT_EQ(layouts().loadCell("Trial", "Panel_Sever"), nullptr);
	EXPECT_EQ(takeMistakes(), (Lines{"no control \"Panel_Sever\" in layout \"Trial\""}));
}

TEST_F(LayoutFiles, MistakesAreLoggedAndTheRestOfTheFileCounts)
{
	build(R"({"name": "root", "kind": "panel", "children": [
		{"name": "a", "kind": "buton"}, {"name": "b", "kind": "text", "txet": "x", "opacity": "all", "size": 3, "align": "midle"}]})");
	// The messages about "b" come in alphabetical order of the keys, not in the order of the file.
	// An unknown key such as "txet" is reported like a bad value.
	EXPECT_EQ(
	    takeMistakes(),
	    (Lines{"layout \"Trial\": can't use the kind of \"a\"", "layout \"Trial\": can't use the align of \"b\"",
	           "layout \"Trial\": can't use the opacity of \"b\"", "layout \"Trial\": can't use the size of \"b\"",
	           "layout \"Trial\": can't use the txet of \"b\""}));
	// A value that can't be used leaves the default.
	EXPECT_EQ(control("b").opacity(), 255);
	const auto missing = layouts().load("UIStudio/UI/Missing.json");
	// A missing file still gives a widget, so callers needn't expect null here.
	ASSERT_TRUE(missing);
	layouts().load("Missing");
	// The path and the bare name mean the same layout, and its absence is logged once for both
	// loads.
	EXPECT_EQ(takeMistakes(), (Lines{"UIStudio/UI/Missing.json: is missing"}));
	// The widget must not catch touches meant for what lies beneath it.
	EXPECT_FALSE(missing->isTouchEnabled());
	EXPECT_EQ(layouts().mistakeIn("Missing"), "UIStudio/UI/Missing.json: is missing");
	EXPECT_EQ(layouts().mistakeIn("UIStudio/UI/TipsUi.json"), "");
}

TEST_F(LayoutFiles, RepeatedControlsAreNumberedFromTheInside)
{
	build(R"({"name": "root", "children": [
		{"name": "Panel_Row_#", "repeat": 2, "children": [
			{"name": "T_Btn_#_#", "repeat": 3, "text": "第#章", "picture": "Skill_#_#.png"},
			{"name": "Label_#"}]}]})");
	// Three buttons and one label, which isn't repeated by itself.
	EXPECT_EQ(control("Panel_Row_2").children().size(), 4u);
	// The last "#" takes the number of the innermost repetition and the one before it that of the
	// row: row 2, button 3. A single "#", as in the text, takes the innermost number.
	EXPECT_EQ(control("T_Btn_2_3").text(), "第3章");
	EXPECT_EQ(control("T_Btn_2_3").picture(), "Skill_2_3.png");
	EXPECT_EQ(control("T_Btn_2_3").parent()->name, "Panel_Row_2");
	// The label has no repetition of its own, so its "#" takes the number of the row.
	EXPECT_TRUE(exists("Panel_Row_1/Label_1"));
	// The number is refused with one mistake; building that many controls would exhaust the
	// memory.
	build(R"({"name": "root", "children": [{"name": "a", "repeat": 1000000000}]})");
	EXPECT_EQ(takeMistakes(), (Lines{"layout \"Trial\" has too many controls"}));
}

TEST_F(LayoutFiles, EdgesTieStretchAndCentre)
{
	// The box reaches from 100 to 500 across and from 100 to 300 upwards. Top distances count down
	// from 300: the corner is at 300 - 20 - 30 = 250 and, from the right, at 500 - 10 - 50 = 440.
	build(R"({"name": "root", "children": [
		{"name": "box", "kind": "panel", "pos": [100, 100], "size": [400, 200], "children": [
			{"name": "corner", "kind": "image", "right": 10, "top": 20, "size": [50, 30]},
			{"name": "line", "kind": "bar", "left": 10, "right": 20, "height": 8, "bottom": 5},
			{"name": "inside", "kind": "panel", "inset": 10, "left": 30},
			{"name": "middle", "kind": "button", "bottom": 0, "size": [100, 40]},
			{"name": "word", "kind": "text", "left": 100, "top": 0, "fontSize": 20},
			{"name": "cell_#", "kind": "panel", "repeat": 6, "columns": 3, "gap": 10, "inset": 0}]}]})");
	// Two opposite edges stretch a control: the line is 400 - 10 - 20 = 370 wide. A single edge
	// goes before the inset, so "inside" starts at 130. With no edge across, "middle" is centred
	// at 100 + 150. The word reaches to the right edge of the box. Six cells in three columns make
	// two rows, each cell (400 - 20) / 3 wide and (200 - 10) / 2 = 95 high, the first one at the
	// top left.
	const std::pair<const char*, Rect> cases[] = {
	    {"corner", {440, 250, 50, 30}},
	    {"line", {110, 105, 370, 8}},
	    {"inside", {130, 110, 360, 180}},
	    {"middle", {250, 100, 100, 40}},
	    {"word", {200, 276, 300, 24}},
	    {"cell_1", {100, 205, 380.0 / 3, 95}},
	    {"cell_6", {100 + 2 * (380.0 / 3 + 10), 100, 380.0 / 3, 95}},
	};
	for (const auto& [name, expected] : cases) {
		const Rect own = control(name).worldBounds();
		EXPECT_NEAR(own.x, expected.x, 0.01) << name;
		EXPECT_NEAR(own.y, expected.y, 0.01) << name;
		EXPECT_NEAR(own.width, expected.width, 0.01) << name;
		EXPECT_NEAR(own.height, expected.height, 0.01) << name;
	}
}

TEST_F(LayoutFiles, StylesAddTheirKeysAndChildren)
{
	build(R"({"name": "root", "children": [
		{"name": "T_Btn_Close"},
		{"name": "Btn_Back", "text": "返回"},
		{"name": "T_Image_Lock_3", "size": [20, 20]},
		{"name": "words", "style": "note", "color": "gold"},
		{"name": "plain", "style": "Nothing"}]})");
	// The picture isn't in the layout above: it comes from a style that fits the control's name.
	EXPECT_EQ(control("T_Btn_Close").picture(), "texture/CommonFiles/Close.png");
	EXPECT_EQ(control("Btn_Back").picture(), "");
	EXPECT_EQ(control("T_Image_Lock_3").picture(), "texture/CommonFiles/Lock.png");
	// The control's own size stays beside the picture from the style.
	EXPECT_EQ(control("T_Image_Lock_3").contentSize(), (Size{20, 20}));
	// Size 18 comes from the style "note", while the colour is the control's own key, given by
	// name.
	EXPECT_EQ(control("words").fontSize(), 18);
	EXPECT_EQ(control("words").textColor(), (Color{236, 204, 130}));
	// The unknown style is logged, and the other controls are built as usual.
	EXPECT_EQ(takeMistakes(), (Lines{"layout \"Trial\" names the unknown style \"Nothing\""}));
}

TEST_F(LayoutFiles, ACellIsAsWideAsItsList)
{
	build(R"({"name": "root", "children": [
		{"name": "Panel_Unit", "flow": "cell", "children": [
			{"name": "icon", "kind": "image"}, {"name": "name", "kind": "text"}, {"name": "about", "kind": "text"},
			{"name": "take", "kind": "button"}]},
		{"name": "Panel_Fixed", "size": [200, 50]}]})",
	      "Cells");
	const auto list = make<ListView>();
	list->setContentSize({600, 400});
	scene->addChild(list);
	for (const char* name : {"Panel_Unit", "Panel_Fixed"}) {
		list->addChild(layouts().loadCell("Cells", name));
	}
	Node& cell = *list->children().front();
	// The cell has no size in its file, so it takes the width of the list it was added to. The one
	// with a size keeps it.
	EXPECT_EQ(cell.contentSize().width, 600);
	EXPECT_EQ(list->children().back()->contentSize(), (Size{200, 50}));
	expectTidy(cell, "cell");
	const Rect button = cell.find("take")->worldBounds();
	// The button stands at the right end, 14 short of the edge.
	EXPECT_NEAR(button.x + button.width, 600 - 14, 0.01);
	// The y axis points upwards, so the greater y means that the name is above the description.
	EXPECT_GT(cell.find("name")->worldBounds().y, cell.find("about")->worldBounds().y);
	// The width isn't fixed when the cell is added; it follows the list later on.
	list->setContentSize({500, 400});
	EXPECT_EQ(cell.contentSize().width, 500);
}

TEST_F(LayoutFiles, RowsAreAsWideAsTheirListInEveryWindow)
{
	// The row is a file of its own, which comes after that of the list.
	layouts().build("Row", *readJson(R"({"name": "Panel_Row", "flow": "cell", "children": [
		{"name": "name", "kind": "text"}, {"name": "take", "kind": "button"}]})"));
	build(R"({"name": "root", "kind": "panel", "children": [
		{"name": "rows", "kind": "list", "left": 0, "right": 0, "top": 0, "bottom": 0}]})",
	      "List");
	const auto row = layouts().loadCell("Row", "Panel_Row");
	control("rows").addChild(row);
	// The list is tied to both sides and changes with the window, and the row has to change with
	// it in the same step, without a frame in between.
	for (const Size window : windows) {
		director().setFrameSize(window);
		EXPECT_EQ(row->contentSize().width, control("rows").contentSize().width);
	}
	director().setFrameSize(std::nullopt);
}

// Fails for mistakes in new layout files, and for controls beyond the window's edge.
TEST_F(LayoutFiles, EveryShippedLayoutFitsTheWindow)
{
	for (const Size pixels : windows) {
		director().setFrameSize(pixels);
		const Size window = director().windowSize();
		for (const auto& file : std::filesystem::directory_iterator("app/res/UIStudio/UI")) {
			const std::string name = file.path().stem().string();
			// "Styles" lies in the same folder but isn't checked as a layout.
			if (file.path().extension() != ".json" || name == "Styles") {
				continue;
			}
			const auto root = layouts().load(name);
			scene->addChild(root);
			for (const NodePtr& child : root->children()) {
				// Just the direct children of the root are checked. Images as wide as the window
				// or wider are left out; a narrower image must fit like the other controls.
				const auto* image = dynamic_cast<const Image*>(child.get());
				// Background pictures may be larger than the window.
				if (!image || image->contentSize().width < window.width) {
					expectInside(*child, {0, 0, window.width, window.height}, name + "/" + child->name);
				}
			}
			// Takes the layout out again, so that the scene doesn't fill up over all files and
			// windows.
			root->removeFromParent();
		}
	}
}

TEST_F(LayoutFiles, TheSampleSceneWorks)
{
	director().replaceScene(sampleScene());
	wait(1);
	// The sample must fit the usual window of 960 by 640.
	for (const NodePtr& child : control("Sample").children()) {
		expectInside(*child, {0, 0, 960, 640}, child->name);
	}
	tap("Locked");
	EXPECT_TRUE(control("Locked").isSelected());
	type("Input", "刘备");
	EXPECT_EQ(text("Input"), "刘备");
}
