#include "tests/Screen.h"

#include "engine/Controls.h"
#include "engine/Director.h"
#include "engine/Json.h"
#include "engine/Layout.h"
#include "engine/Lists.h"
#include "engine/sample/SampleScene.h"

using namespace engine;

namespace {

class LayoutFiles : public Screen {
protected:
	std::shared_ptr<Widget> build(const std::string& json, const std::string& name = "Trial")
	{
		const auto root = layouts().build(name, *readJson(json));
		scene->addChild(root);
		return root;
	}

	static Rect area(const Node& node)
	{
		return node.toWorld().bounds({0, 0, node.contentSize().width, node.contentSize().height});
	}

	// No two neighbours overlap, and everything lies within its panel.
	static void expectTidy(const Node& panel, const std::string& path)
	{
		if (panel.clipsChildren()) {
			return;
		}
		const Rect around = area(panel);
		for (const NodePtr& child : panel.children()) {
			const Rect own = area(*child);
			const std::string name = path + "/" + child->name;
			EXPECT_GE(own.x, around.x - 0.01) << name;
			EXPECT_GE(own.y, around.y - 0.01) << name;
			EXPECT_LE(own.x + own.width, around.x + around.width + 0.01) << name;
			EXPECT_LE(own.y + own.height, around.y + around.height + 0.01) << name;
			for (const NodePtr& other : panel.children()) {
				const Rect its = area(*other);
				const bool apart = own.x + own.width <= its.x + 0.01 || its.x + its.width <= own.x + 0.01 ||
				                   own.y + own.height <= its.y + 0.01 || its.y + its.height <= own.y + 0.01;
				EXPECT_TRUE(other == child || apart) << name << " and " << other->name;
			}
			expectTidy(*child, name);
		}
	}
};

} // namespace

// Names and kinds alone.
TEST_F(LayoutFiles, NothingOverlapsAndEverythingIsInsideOnEveryWindow)
{
	const char* const trials[] = {
	    R"({"name": "TipsUi", "kind": "panel", "children": [
		{"name": "Panel_TextBox", "kind": "panel", "children": [
			{"name": "T_Title", "kind": "text"},
			{"name": "T_Text", "kind": "text", "wrap": true},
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
	for (const double width : {960.0, 1386.0, 853.0}) {
		director().setFrameSize(Size{width, 640});
		for (const char* trial : trials) {
			const auto root = build(trial);
			EXPECT_EQ(root->contentSize(), (Size{width, 640}));
			expectTidy(*root, root->name);
			root->removeFromParent();
		}
	}
	EXPECT_TRUE(logged().empty());
}

TEST_F(LayoutFiles, WhatTheFileGivesHolds)
{
	build(R"({"name": "root", "kind": "panel", "children": [
		{"name": "box", "kind": "panel", "pos": [480, 320], "size": [400, 200], "anchor": [0.5, 0.5], "children": [
			{"name": "buy", "kind": "button", "text": "购买", "pictures": {"normal": "a.png", "disabled": "b.png"},
			 "enabled": false, "bright": false, "opacity": 100, "scale": [2, 1], "rotation": 90, "z": -1},
			{"name": "hero", "kind": "check", "selected": true, "touch": false, "visible": false},
			{"name": "exp", "kind": "bar", "percent": 12.5},
			{"name": "coin", "kind": "text", "text": "1000", "color": [255, 0, 0], "fontSize": 30}]}]})");
	const Widget& box = control("box");
	EXPECT_EQ(area(box), (Rect{280, 220, 400, 200}));
	const Widget& buy = control("buy");
	EXPECT_EQ(buy.text(), "购买");
	EXPECT_EQ(buy.picture(), "a.png");
	EXPECT_EQ(buy.picture(Look::Disabled), "b.png");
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
	EXPECT_TRUE(logged().empty());
}

TEST_F(LayoutFiles, WhatHasASizeMakesNothingElseSmaller)
{
	build(R"({"name": "root", "kind": "panel", "children": [
		{"name": "toast", "kind": "panel", "size": [520, 60], "children": [
			{"name": "line", "kind": "text", "size": [500, 50]}]},
		{"name": "small", "kind": "panel", "size": [100, 60], "children": [
			{"name": "large", "kind": "image", "size": [300, 300]}, {"name": "word", "kind": "text"}]}]})");
	EXPECT_EQ(control("line").fontSize(), 24);
	EXPECT_EQ(control("word").fontSize(), 24);
	EXPECT_EQ(control("large").contentSize(), (Size{300, 300}));
}

TEST_F(LayoutFiles, AWiderWindowMovesWhatStillStandsInItsPlace)
{
	const auto root = build(R"({"name": "root", "kind": "panel", "children": [
		{"name": "bar", "kind": "panel", "pos": [0, 600], "size": [960, 40]},
		{"name": "right", "kind": "button", "pos": [880, 50], "size": [100, 50]},
		{"name": "moved", "kind": "button", "pos": [100, 50]},
		{"name": "cell", "kind": "panel", "pos": [100, 300], "size": [100, 50]}]})");
	control("moved").setPosition({700, 50});
	const NodePtr cell = root->children().back();
	cell->removeFromParent(false);
	// The usual way of lists: the cell stays, the rest of its tree goes.
	const NodePtr cut = layouts().load("Trial")->children()[1];
	cut->removeFromParent(false);
	const auto picture = make<Node>();
	picture->setPosition(director().centre());
	scene->addChild(picture);
	director().setFrameSize(Size{1440, 640});
	EXPECT_EQ(scene->contentSize().width, 1440);
	EXPECT_EQ(root->contentSize().width, 1440);
	EXPECT_EQ(area(control("bar")), (Rect{0, 600, 1440, 40}));
	EXPECT_EQ(control("right").position(), (Point{1320, 50}));
	EXPECT_EQ(control("moved").position(), (Point{700, 50}));
	EXPECT_EQ(picture->position(), director().centre());
	EXPECT_EQ(cell->position(), (Point{100, 300}));
	EXPECT_EQ(cut->position(), (Point{880, 50}));
	director().setFrameSize(std::nullopt);
	EXPECT_EQ(area(control("bar")), (Rect{0, 600, 960, 40}));
}

TEST_F(LayoutFiles, ACellComesAloneAndFitsTheCornerOfItsParent)
{
	build(R"({"name": "Cells", "kind": "panel", "children": [
		{"name": "other", "kind": "panel", "children": [{"name": "a", "kind": "text"}]},
		{"name": "Panel_Server", "kind": "panel", "children": [{"name": "T_Server_name", "kind": "text"}]},
		{"name": "badge", "kind": "image", "pos": [70, 90]}]})");
	const auto cell = layouts().loadCell("Trial", "Panel_Server");
	EXPECT_EQ(cell->position(), (Point{0, 0}));
	EXPECT_TRUE(cell->find("T_Server_name"));
	EXPECT_EQ(cell->parent(), nullptr);
	EXPECT_EQ(layouts().loadCell("Trial", "badge")->position(), (Point{70, 90}));
	EXPECT_EQ(layouts().loadCell("Trial", "Panel_Sever"), nullptr);
	EXPECT_EQ(logged(), (std::vector<std::string>{"no \"Panel_Sever\" in layout \"Trial\""}));
}

TEST_F(LayoutFiles, MistakesCostOneLineEach)
{
	build(R"({"name": "root", "kind": "panel", "children": [
		{"name": "a", "kind": "buton"}, {"name": "b", "kind": "text", "txet": "x", "opacity": "all"}]})");
	EXPECT_EQ(logged(), (std::vector<std::string>{"layout \"Trial\": the kind of \"a\" can't be used",
	                                              "layout \"Trial\": the opacity of \"b\" can't be used",
	                                              "layout \"Trial\": the txet of \"b\" can't be used"}));
	EXPECT_EQ(control("b").opacity(), 255);
	const auto missing = layouts().load("UIStudio/UI/Missing.json");
	ASSERT_TRUE(missing);
	layouts().load("Missing");
	EXPECT_EQ(logged(), (std::vector<std::string>{"missing file: UIStudio/UI/Missing.json"}));
	EXPECT_FALSE(missing->isTouchEnabled());
}

TEST_F(LayoutFiles, TheSampleHasEveryKindInItsPlace)
{
	director().replaceScene(sampleScene());
	wait(1);
	expectTidy(control("Sample"), "Sample");
	tap("Locked");
	EXPECT_TRUE(control("Locked").isSelected());
	type("Input", "刘备");
	EXPECT_EQ(text("Input"), "刘备");
}
