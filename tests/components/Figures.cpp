/*
 * Draws figures, icons, signs and pavement with the engine and judges them by the colours of
 * pixels, so no stored pictures are needed for comparison. Each test gets an engine on app/res,
 * the painted art and an empty scene. What add() puts there is moved on by pass() and sampled by
 * look(). The sampled areas depend on the place that add() gives a figure, so they must change
 * together.
 */
#include "host/MissingArt.h"
#include "host/Outfit.h"
#include "host/Street.h"
#include "host/ZKCreatureDisplayAPI.h"

#include "engine/Director.h"
#include "engine/Drawing.h"
#include "engine/Engine.h"
#include "engine/Files.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/Picture.h"
#include "engine/Signs.h"
#include "engine/Single.h"
#include "engine/Sprite.h"
#include "engine/Value.h"
#include "engine/Window.h"

#include <gtest/gtest.h>

#include <map>

using namespace engine;

namespace {

class Figures : public testing::Test {
protected:
	Figures()
	{
		paintMissingArt();
		director().runScene(scene);
	}

	// Members are built in this order and destroyed in reverse: the engine comes first and goes
	// last. The constructor's body runs after all of them.
	Engine running{{.application = "app/res"}};
	Studio studio;
	std::shared_ptr<Scene> scene = make<Scene>();

	void pass(double seconds)
	{
		// The small limit keeps rounding errors from adding a frame: 0.25 seconds are 15 frames.
		for (; seconds > 0.001; seconds -= 1.0 / 60) {
			running.frame(1.0 / 60);
		}
	}

	// The colours of some points of an area.
	using Look = std::vector<std::tuple<int, int, int>>;
	// Takes every fourth pixel in both directions, beginning at 1: an area of 88 by 130 gives 22
	// by 33 points. Looks can be compared only if their areas have the same size.
	Look look(Rect area)
	{
		Look colors;
		for (double x = 1; x < area.width; x += 4) {
			for (double y = 1; y < area.height; y += 4) {
				const Color color = studio.colorAt({area.x + x, area.y + y});
				colors.emplace_back(color.red, color.green, color.blue);
			}
		}
		return colors;
	}

	std::shared_ptr<CreatureFigure> add(std::string_view skeleton)
	{
		const auto figure = ZKCreatureDisplayAPI::createWithName(skeleton);
		figure->setPosition({300, 100});
		scene->addChild(figure);
		return figure;
	}
};

} // namespace

TEST_F(Figures, EveryDrawingIsValid)
{
	const Value& figures = drawings("figures");
	std::vector<std::string> names;
	for (const char* table : {"people", "beings"}) {
		for (const auto& [name, description] : figures[table].fields()) {
			names.push_back(name);
		}
	}
	// Enough names to meet all alternatives.
	for (const Value& kind : figures["others"].items()) {
		const std::string& words = kind["named"].text();
		for (int i = 0; i < 100; ++i) {
			// The first word gets the numbers from 0 to 99. Without a space, find() returns npos
			// and the whole text is used.
			names.push_back(words.substr(0, words.find(' ')) + std::to_string(i));
		}
	}
	for (const std::string& name : names) {
		EXPECT_FALSE(outfitOf(name).layers.empty()) << name;
	}
	const Value& signs = drawings("signs");
	for (const auto& [name, shapes] : signs["signs"].fields()) {
		EXPECT_TRUE(pictures().find("signs/" + name + "/red")) << name;
	}
	for (const auto& [ending, sign] : signs["endings"].fields()) {
		EXPECT_TRUE(pictures().find(signPicture("", ending, {}))) << ending;
	}
	for (const auto& [beginning, look] : signs["beginnings"].fields()) {
		EXPECT_TRUE(pictures().find("signs/coin/" + look.text())) << beginning;
	}
	for (const auto& [prefix, sign] : drawings("pictures").fields()) {
		EXPECT_TRUE(pictures().find(prefix + ".png")) << prefix;
	}
	for (const auto& [page, sign] : drawings("banners")["signs"].fields()) {
		EXPECT_TRUE(pictures().find("signs/" + sign.text())) << page;
		EXPECT_TRUE(pictures().find("texture/Activity/ActivityTitle_" + page + ".jpg")) << page;
	}
	// Mistakes in drawings go to the log instead of stopping the test, so this check has to follow
	// all the lookups above.
	EXPECT_EQ(single<Log>().mistakes, std::vector<std::string>());
}

TEST_F(Figures, PersonsAreToldApartByTheirIcons)
{
	std::map<Look, std::string> known;
	for (const auto& [table, rows] :
	     {std::pair("creature", "creatures"), std::pair("beauty", "beauties"), std::pair("npc", "npcs")}) {
		const Value data = *readJson(*files().read("datas/" + std::string(table) + ".json"));
		for (const Value& row : data[rows].items()) {
			const std::string& name = row["skeleton"].text();
			const auto icon = spriteFrom("texture/icon/hero/" + name + ".jpg");
			ASSERT_TRUE(icon) << name;
			icon->setAnchor({0, 0});
			scene->addChild(icon);
			// emplace() keeps the first name with a look and returns it, so the message can tell
			// which two are alike.
			const auto [other, isNew] = known.emplace(look(icon->boundingBox()), name);
			// Two names of the same lady.
			EXPECT_TRUE(isNew || (other->second == "zhenluo" && name == "zhenji")) << name << " and " << other->second;
			// Each icon leaves before the next one comes, so that a look is taken from one icon
			// alone.
			icon->removeFromParent();
		}
	}
	EXPECT_GT(known.size(), 40u);
}

TEST_F(Figures, ThingsAreToldApartByTheirSigns)
{
	std::map<std::string, std::string> known;
	for (const auto& [table, rows] : {std::pair("prop", "props"), std::pair("cimelia", "cimelias")}) {
		const Value data = *readJson(*files().read("datas/" + std::string(table) + ".json"));
		for (const Value& row : data[rows].items()) {
			const std::string& name = row["name"].text();
			const std::string sign = signPicture("", name, {});
			EXPECT_NE(sign, "") << name << " needs an ending in drawings/signs.json";
			// The signs are the keys, so a second thing with a sign already taken is refused, and
			// the earlier one is returned for the message.
			const auto [other, isNew] = known.emplace(sign, name);
			EXPECT_TRUE(isNew) << name << " looks like " << other->second;
		}
	}
}

TEST_F(Figures, ThePavementHasNoSeams)
{
	const auto street = make<Street>("city");
	// Pure blue lies behind the street, so a gap shows up as a point with at least as much blue as
	// red.
	scene->addChild(make<ColorLayer>(Color{0, 0, 255}, 255), -1);
	scene->addChild(street);
	// Where the pictures of the pavement don't fill whole pixels, as while somebody is approached.
	for (const double scale : {1.0, 1.0373, 1.2131}) {
		street->setScale(scale);
		street->setPosition({-100.37, 0});
		for (int x = 0; x < 960; ++x) {
			// Half a pixel is added to sample the centre of each of the 960 columns.
			const Color stone = studio.colorAt({x + 0.5, 20});
			ASSERT_LT(stone.blue, stone.red) << scale << " " << x;
		}
	}
}

TEST_F(Figures, MovementsEndAsTheyShould)
{
	const auto figure = add("zhaoyun");
	int ended = 0;
	const auto count = [&ended] { ++ended; };
	const Rect around{200, 90, 220, 180};
	const auto standing = look(around);
	figure->play("attack1", count);
	pass(0.25);
	EXPECT_NE(look(around), standing);
	EXPECT_EQ(ended, 0);
	// With the 0.25 seconds before, the attack has had 1.25 seconds and must have reported its end
	// exactly once.
	pass(1);
	EXPECT_EQ(ended, 1);

	figure->play("walk", count);
	pass(5);
	EXPECT_EQ(ended, 1) << "walking goes on";
	// The interrupted walk must not report an end: the count goes from 1 to 2 by the fall alone.
	// The figure then keeps its last pose, which the comparison after five more seconds shows.
	figure->play("fall", count);
	pass(1);
	EXPECT_EQ(ended, 2);
	const auto lying = look(around);
	pass(5);
	EXPECT_EQ(look(around), lying);

	// Unknown movements stand; a callback may remove the figure.
	figure->play("dance");
	EXPECT_EQ(look(around), standing);
	// The local pointer keeps the figure alive after it has left the scene, so its parent can
	// still be asked for.
	figure->play("skill_2_5", [&] { figure->removeFromParent(); });
	pass(1);
	EXPECT_FALSE(figure->parent());
}

TEST_F(Figures, TintsFlashesAndSides)
{
	const auto figure = add("guanyu");
	// The two areas mirror each other around the figure's x of 300, from 210 to 298 and from 302
	// to 390. Their sampled points do not quite: 303 would need 297, but 295 is taken. The counts
	// below may therefore differ a little.
	const Rect left{210, 100, 88, 130};
	const Rect right{302, 100, 88, 130};
	const auto darkOf = [this](Rect area) { return std::ranges::count(look(area), std::tuple(0, 0, 0)); };
	// Black before a white layer, the figure becomes a silhouette, and the number of black points
	// measures how much of it is on each side.
	figure->color = {0, 0, 0};
	const auto behind = make<ColorLayer>(Color{255, 255, 255}, 255);
	scene->addChild(behind, -1);
	const auto dark = std::pair(darkOf(left), darkOf(right));
	EXPECT_GT(dark.first, 100);
	// The glaive is on the side to which he looks.
	figure->lookLeft(true);
	EXPECT_NEAR(static_cast<double>(darkOf(right)), static_cast<double>(dark.first), 12);
	EXPECT_NEAR(static_cast<double>(darkOf(left)), static_cast<double>(dark.second), 12);
	// If both sides were equal, the comparisons after the turn would prove nothing.
	EXPECT_NE(dark.first, dark.second);

	figure->color = {};
	const Point chest{300, 140};
	// Red ends at 255, so the chest must usually be below 175 for the flash to pass the check.
	const int usual = studio.colorAt(chest).red;
	figure->play("hit");
	// The flash must show before another frame has run, and have faded below the same limit 0.2
	// seconds later.
	EXPECT_GT(studio.colorAt(chest).red, usual + 80);
	pass(0.2);
	EXPECT_LT(studio.colorAt(chest).red, usual + 80);
}
