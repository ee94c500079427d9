#include "tests/Play.h"
#include "tests/Targets.h"

#include "kq/layer/Screens.h"

#include "engine/Controls.h"
#include "engine/Director.h"
#include "engine/Input.h"
#include "engine/Picture.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <map>
#include <optional>
#include <set>
#include <string_view>

using engine::Node;
using engine::Point;
using engine::Rect;
using engine::Size;

namespace {

// A player in the city, in a window of one shape.
class Windows : public Play, public testing::WithParamInterface<Size> {
public:
	Windows()
	{
		engine::director().setFrameSize(GetParam());
		play("lv60-busy");
	}

	// Taps what a finger can reach on the screen until the screen has closed. What looks like an exit comes first.
	bool leave(const Node& screen);
};

bool looksLikeExit(const Target& target)
{
	const auto isNamed = [&target](const char* word) { return target.name.find(word) != std::string::npos; };
	return isNamed("Btn_Back") || isNamed("Close") || isNamed("Cancel");
}

bool Windows::leave(const Node& screen)
{
	std::vector<Target> targets = targetsOn(screen);
	std::ranges::stable_partition(targets, looksLikeExit);
	for (const Target& target : targets) {
		tapAt(target.middle);
		pass(1);
		if (!screen.parent()) {
			return true;
		}
	}
	return false;
}

bool belongsTo(const Node& screen, const Node* node)
{
	while (node && node != &screen) {
		node = node->parent();
	}
	return node != nullptr;
}

// The share of the window in which taps go to the screen and not to what lies below it.
double covered(const Node& screen)
{
	constexpr int columns = 12;
	constexpr int rows = 8;
	const Size window = engine::director().windowSize();
	int count = 0;
	for (int i = 0; i < columns * rows; ++i) {
		const Point place{(i % columns + 0.5) * window.width / columns, (i / columns + 0.5) * window.height / rows};
		count += belongsTo(screen, engine::input().nodeAt(place));
	}
	return 1.0 * count / (columns * rows);
}

// Texts and what can be tapped lie inside the window. Lists may hold more than they show.
void expectInside(const Node& node, const Size& window, const std::string& path)
{
	if (!node.isVisible() || node.opacity() == 0) {
		return;
	}
	const auto* const widget = dynamic_cast<const engine::Widget*>(&node);
	if (widget && (!widget->text().empty() || widget->takesTouches())) {
		constexpr double rounding = 0.01;
		const Rect area = node.worldBounds();
		EXPECT_TRUE(area.x >= -rounding && area.x + area.width <= window.width + rounding && area.y >= -rounding &&
		            area.y + area.height <= window.height + rounding)
		    << path << " is cut";
	}
	if (!node.clipsChildren()) {
		for (const engine::NodePtr& child : node.children()) {
			expectInside(*child, window, path + "/" + child->name);
		}
	}
}

// Where a picture is neither a file nor drawn, the control shows the words of its name.
void expectPictures(const Node& node, const std::string& path)
{
	if (!node.isVisible()) {
		return;
	}
	if (const auto* const widget = dynamic_cast<const engine::Widget*>(&node)) {
		const auto exists = [widget](engine::Look look) {
			return engine::pictures().find(widget->picture(look)) != nullptr;
		};
		const std::string& picture = widget->picture();
		EXPECT_TRUE(picture.empty() || exists(engine::Look::Normal) || exists(engine::Look::Sign))
		    << path << " lacks the picture " << picture;
	}
	for (const engine::NodePtr& child : node.children()) {
		expectPictures(*child, path + "/" + child->name);
	}
}

// Texts that the client has not written yet would show the names of their controls.
void expectWritten(const Node& node, const std::string& path)
{
	if (!node.isVisible() || node.opacity() == 0) {
		return;
	}
	if (const auto* const text = dynamic_cast<const engine::Text*>(&node)) {
		EXPECT_FALSE(text->showsPlaceholder()) << path;
	}
	for (const engine::NodePtr& child : node.children()) {
		expectWritten(*child, path + "/" + child->name);
	}
}

using Places = std::map<std::string, Point>;

// The places of all texts and of what can be tapped. Lists reuse their cells in any order, so their content is left
// out.
void findPlaces(const Node& node, const std::string& path, Places& places)
{
	if (!node.isVisible()) {
		return;
	}
	const auto* const widget = dynamic_cast<const engine::Widget*>(&node);
	if (widget && (!widget->text().empty() || widget->takesTouches())) {
		places[path] = node.worldBounds().centre();
	}
	if (!node.clipsChildren()) {
		for (int number = 0; const engine::NodePtr& child : node.children()) {
			findPlaces(*child, path + "/" + child->name + " " + std::to_string(++number), places);
		}
	}
}

Places placesOn(const Node& screen)
{
	Places places;
	findPlaces(screen, "", places);
	return places;
}

// Opens each registered screen, also new ones, with the example arguments of its entry.
void openEach(const std::function<void(const std::string& name, Node& screen)>& check)
{
	const Node& city = *engine::director().runningScene();
	for (const screens::Registered& screen : screens::all()) {
		if (screen.name.starts_with("Scene") || screen.name == "MainUILayer") {
			continue;
		}
		SCOPED_TRACE(screen.name);
		const std::vector<engine::NodePtr> before = city.children();
		const engine::NodePtr opened = screen.make(screen.example());
		GameVisitor::open(opened);
		check(std::string(screen.name), *opened);
		for (const engine::NodePtr& node : std::vector(city.children())) {
			if (std::ranges::find(before, node) == before.end()) {
				node->removeFromParent();
			}
		}
	}
}

} // namespace

TEST_F(Play, ScreensHideWhatTheServerHasNotToldYet)
{
	play("lv60-busy");
	server.setSilent(true);
	openEach([this](const std::string& name, Node& screen) {
		frames();
		expectWritten(screen, name);
	});
}

TEST_P(Windows, ShowEveryScreenWhollyAndWithAWayOut)
{
	// The player chooses a name, or a card, before these let him go on. The last one leads to another scene.
	const std::set<std::string_view> questions{"RoleName", "MissionChooseCardLayer", "GuildFightResultLayer"};
	openEach([&](const std::string& name, Node& screen) {
		pass(1);
		expectInside(screen, engine::director().windowSize(), name);
		expectPictures(screen, name);
		const bool coversAll = covered(screen) == 1;
		EXPECT_TRUE(coversAll || !screen.find("TitleUI")) << "taps reach what lies below this full screen";
		EXPECT_TRUE(!coversAll || questions.contains(name) || leave(screen)) << "there is no way out";
	});
}

TEST_P(Windows, ArrangeOpenScreensAnewWhenTheyChange)
{
	std::map<std::string, Places> expected;
	openEach([&](const std::string& name, Node& screen) {
		pass(1);
		expected[name] = placesOn(screen);
	});
	engine::director().setFrameSize(std::nullopt);
	openEach([&](const std::string& name, Node& screen) {
		pass(1);
		engine::director().setFrameSize(GetParam());
		frames();
		for (const auto& [path, place] : placesOn(screen)) {
			const auto same = expected[name].find(path);
			const Point away = same == expected[name].end() ? Point() : place - same->second;
			EXPECT_LT(std::hypot(away.x, away.y), 1) << path << " is at " << place.x << ", " << place.y;
		}
		engine::director().setFrameSize(std::nullopt);
	});
}

INSTANTIATE_TEST_SUITE_P(Tablet, Windows, testing::Values(Size{853, 640}));
INSTANTIATE_TEST_SUITE_P(LongPhone, Windows, testing::Values(Size{1422, 640}));
