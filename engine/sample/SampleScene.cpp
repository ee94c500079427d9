#include "engine/sample/SampleScene.h"

#include "engine/Actions.h"
#include "engine/Controls.h"
#include "engine/Director.h"
#include "engine/EditBox.h"
#include "engine/Json.h"
#include "engine/Layout.h"
#include "engine/Lists.h"
#include "engine/Palette.h"
#include "engine/Particles.h"
#include "engine/RichText.h"
#include "engine/Timeline.h"

#include <string>

namespace engine {

namespace {

// Some controls appear in two states for comparison: one check box is selected and the other not,
// one button is enabled and the other not. In the timeline, the two panels start 400 to opposite
// sides and reach [0, 0] after 0.3.
constexpr const char* layout = R"({"name": "Sample", "children": [
	{"name": "Title", "text": "桃园结义"},
	{"name": "Btn_Back"},
	{"name": "Panel_Hero", "children": [
		{"flow": "cell", "children": [
			{"name": "Panel_Icon", "size": [96, 96], "children": [
				{"name": "Icon", "inset": 0},
				{"name": "Icon_Frame", "inset": 0, "picture": "texture/HeroCommon/ItemFrame_5.png"},
				{"name": "Icon_Sign", "right": -6, "top": -6}]},
			{"name": "Text_Name", "text": "关羽"},
			{"name": "Level", "kind": "text", "label": "等级", "text": "42", "fontSize": 20},
			{"name": "Exp", "kind": "bar", "percent": 62}]},
		{"name": "Formation", "kind": "check", "text": "上阵", "selected": true},
		{"name": "Locked", "kind": "check", "text": "锁定"},
		{"name": "Btn_Train", "text": "培养"},
		{"name": "Btn_Awake", "text": "觉醒", "enabled": false}]},
	{"name": "Bag", "kind": "list"},
	{"name": "Panel_Words", "flow": "column", "children": [
		{"name": "Input"},
		{"name": "Story", "kind": "rich", "size": [300, 90]},
		{"name": "Pages", "kind": "page", "size": [300, 80]},
		{"name": "Map", "kind": "scroll", "size": [300, 90], "direction": "horizontal"}]}],
	"timelines": {"Appear": {"tracks": [
		{"control": "Panel_Hero", "property": "move", "keys": [[0, [-400, 0]], [0.3, [0, 0]]]},
		{"control": "Panel_Words", "property": "move", "keys": [[0, [400, 0]], [0.3, [0, 0]]]}]}}})";

// The pattern for the cells of the bag. The names inside repeat in each cell, so fillBag()
// searches from the cell and not from the root.
constexpr const char* cells = R"({"name": "SampleCells", "children": [
	{"name": "Panel_Item", "flow": "cell", "background": "inlay", "children": [
		{"name": "Icon", "size": [56, 56]},
		{"name": "Text_Name"},
		{"name": "Text_Count", "label": "数量", "fontSize": 18},
		{"name": "Icon_Lock"}]}]})";

void fillBag(ListView& bag)
{
	// Makes the layout known under this name; loadCell() below depends on it.
	layouts().build("SampleCells", *readJson(cells));
	int count = 1;
	for (const char* item : {"青龙偃月刀", "丈八蛇矛", "双股剑", "方天画戟", "的卢", "赤兔", "孙子兵法", "玉玺"}) {
		const auto cell = layouts().loadCell("SampleCells", "Panel_Item");
		// The number picks the file, from 1.png to 8.png. If there is no such file, the item's
		// name decides on the sign, or is shown itself on jade.
		control(*cell, "Icon").setPicture("texture/item/" + std::to_string(count) + ".png", {item, palette::jade});
		control(*cell, "Text_Name").setText(item);
		control(*cell, "Text_Count").setText(std::to_string(count));
		// Shows the lock on the third and the sixth of the eight cells.
		control(*cell, "Icon_Lock").setVisible(count % 3 == 0);
		bag.addChild(cell);
		++count;
	}
}

void fillPages(PageView& pages)
{
	for (const char* chapter : {"第一章  黄巾之乱", "第二章  董卓入京", "第三章  虎牢关"}) {
		pages.addChild(make<Text>(chapter, 28));
	}
}

void fillMap(ScrollView& map)
{
	constexpr int cities = 8;
	constexpr double distance = 90;
	// 8 * 90 makes the inside 720 wide, more than the 300 of the view, so there is something to
	// scroll. The height stays that of the view.
	map.setInnerSize({cities * distance, map.contentSize().height});
	for (int i = 0; i < cities; ++i) {
		const auto city = make<Image>("texture/city/" + std::to_string(i + 1) + ".png", Size{70, 70});
		// The half puts each city in the middle of its strip: the first at 45, the last at 675.
		// Pictures 70 wide leave gaps of 20.
		city->setPosition({(i + 0.5) * distance, map.contentSize().height / 2});
		map.addChild(city);
	}
}

void tell(RichText& story)
{
	// Fields that a part doesn't name keep their defaults, so the three parts differ only in
	// colour and size.
	story.append({.text = "滚滚长江东逝水，"});
	story.append({.text = "浪花淘尽英雄。", .color = palette::gold});
	story.append({.text = "是非成败转头空。", .fontSize = 20});
}

// Adds particles on both sides of the title.
void lightFires(Node& title)
{
	for (const double side : {-1, 1}) {
		const auto fire = make<Particles>("res/editor/particle/stage/honghuo.plist");
		// The fires are children of the title and move with it. For a title 200 wide, they are at
		// x -30 and 230, just outside the text.
		fire->setPosition({title.contentSize().width / 2 + side * 130, 10});
		title.addChild(fire);
	}
}

} // namespace

std::shared_ptr<Scene> sampleScene()
{
	auto scene = make<Scene>();
	// Added before the layout, so that it lies behind the controls.
	scene->addChild(make<ColorLayer>(Color{52, 62, 60}, 255));
	const auto root = layouts().build("Sample", *readJson(layout));
	scene->addChild(root);
	fillBag(control<ListView>(*root, "Bag"));
	fillPages(control<PageView>(*root, "Pages"));
	fillMap(control<ScrollView>(*root, "Map"));
	tell(control<RichText>(*root, "Story"));
	control(*root, "Input").setPlaceholder("请输入名字");
	lightFires(control(*root, "Title"));
	control(*root, "Icon").setPicture("texture/icon/hero/guanyu.jpg", {"关羽", {255, 139, 14}});
	// Grows for 0.6 seconds and shrinks for as long. The round ends at scale 1, where the next one
	// begins, so the pulse doesn't jump.
	control(*root, "Icon").run(forever(sequence(scaleTo(0.6, 1.05), scaleTo(0.6, 1))));
	// Both names come from the JSON above: that of the layout and that of its timeline. It starts
	// last, when the controls that it moves exist.
	timelines().play("Sample", "Appear");
	return scene;
}

} // namespace engine
