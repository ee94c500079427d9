/*
 * Paints drawings from short shape texts and checks single pixels that the studio reads back. The
 * fixture starts an engine on a temporary folder and writes a palette there before a test makes
 * its first drawing. The later tests cover painters that fill in for missing picture files, and
 * signs that are picked by the name of a thing.
 */
#include "engine/Drawing.h"

#include "engine/Controls.h"
#include "engine/Director.h"
#include "engine/Engine.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Picture.h"
#include "engine/Single.h"
#include "engine/Sprite.h"
#include "engine/Window.h"
#include "tests/TemporaryFolder.h"

#include <gtest/gtest.h>

#include <filesystem>

using namespace engine;

namespace {

class Drawings : public testing::Test {
protected:
	Drawings()
	{
		std::filesystem::create_directories(folder / "drawings");
		files().write(folder / "drawings/colors.json", R"({"ink": "#000000", "red": "#ff0000", "blue": "#0000ff80"})");
		director().runScene(scene);
	}

	// The order of these members counts: the engine takes the folder's path when it starts, and it
	// ends before the folder does.
	const TemporaryFolder folder;
	Engine running{{.application = folder}};
	Studio studio;
	std::shared_ptr<Scene> scene = make<Scene>();

	// Shows a picture in the window's lower left corner.
	void show(const PicturePtr& picture, double scale = 1)
	{
		const auto sprite = make<Sprite>(picture);
		sprite->setAnchor({0, 0});
		sprite->setScale(scale);
		scene->removeAllChildren();
		scene->addChild(sprite);
		for (int i = 0; i < 10; ++i) {
			running.frame(0);
		}
	}

	// Empties the list while returning it, so the next check sees new mistakes only.
	std::vector<std::string> takeMistakes() { return std::exchange(single<Log>().mistakes, {}); }
};

constexpr Color red{255, 0, 0};
constexpr Color black{0, 0, 0};
constexpr Rect square{0, -40, 40, 40};

} // namespace

TEST_F(Drawings, ShapesHaveTheirPlacesAndColours)
{
	const engine::Drawing drawing(
	    Value::list({"red box 0 0 20 20", "flat blue box 20 0 20 20", "line 6 main- M0 30H40", "rod 2 red M30 22V40"}),
	    {{"main", "red"}});
	for (const double scale : {1.0, 5.0}) {
		show(drawing.picture(square), scale);
		// Shapes count y downwards from the top, the studio upwards from the bottom. At scale 5,
		// the shape point (10, 10) is read at (50, 150).
		const auto at = [&](double x, double y) { return studio.colorAt(Point{x, 40 - y} * scale); };
		EXPECT_EQ(at(10, 10), red);
		EXPECT_EQ(at(0.5, 10), black) << "ink";
		// The palette gives blue the opacity 0x80, which is 128 of 255, and it lies on black.
		EXPECT_NEAR(at(30, 10).blue, 128, 2);
		// The line is 6 wide around y = 30 and covers 27 to 33. With its minus sign, the main
		// colour falls from 255 to 191, about three quarters.
		EXPECT_EQ(at(10, 30), (Color{191, 0, 0}));
		EXPECT_EQ(at(30, 36), red);
		EXPECT_EQ(at(32, 36), black) << "ink";
	}
	EXPECT_EQ(drawing.bounds({-40, -80, 120, 120}).x, -4) << "the round end of the line";
}

TEST_F(Drawings, MistakesInShapesAreLogged)
{
	engine::Drawing(Value::list({"purple box 0 0 9 9"}));
	EXPECT_EQ(takeMistakes(), (std::vector<std::string>{"drawings have no colour \"purple\""}));
	engine::Drawing(Value::list({"red cirle 5 5 5"}));
	EXPECT_EQ(takeMistakes(), (std::vector<std::string>{"a drawing has an unknown shape: cirle"}));
}

TEST_F(Drawings, MissingPicturesArePaintedUntilThereIsAFile)
{
	const auto plain = [](const char* shape) {
		return [shape](std::string_view) { return engine::Drawing(Value::list({shape})).picture(square); };
	};
	pictures().paint("heads/", plain("flat red box 0 0 40 40"));
	// The longer beginning wins over "heads/", and the painter gets the name without folder and
	// extension. Its null is final: the painter for "heads/" isn't asked instead.
	pictures().paint("heads/kings/", [](std::string_view name) {
		EXPECT_EQ(name, "liubei");
		return nullptr;
	});
	// What is painted keeps its shape in a wider control.
	auto image = make<Image>("heads/guanyu.jpg", Size{200, 100});
	// The control covers x from 0 to 200. The square picture grows to 100 by 100 in its middle,
	// from 50 to 150, so 60 is red and 40 stays black.
	image->setPosition({100, 50});
	scene->addChild(image);
	EXPECT_EQ(studio.colorAt({60, 50}), red);
	EXPECT_EQ(studio.colorAt({40, 50}), black);
	EXPECT_FALSE(pictures().find("heads/kings/liubei.jpg"));
	EXPECT_EQ(single<Log>().lines.back(), "no such picture: heads/kings/liubei.jpg");

	std::filesystem::create_directories(folder / "heads");
	ASSERT_TRUE(studio.save(folder / "heads/guanyu.jpg"));
	// The painted picture must be out of use before freeUnused(), or find() would still return it
	// and not the new file, which is as large as the studio.
	image->removeFromParent();
	image.reset();
	running.frame(0);
	pictures().freeUnused();
	EXPECT_EQ(pictures().find("heads/guanyu.jpg")->size(), (Size{960, 640}));
}

TEST_F(Drawings, ThingsWithoutArtShowTheSignForTheirName)
{
	files().write(folder / "drawings/signs.json",
	              R"({"signs": {"sword": ["flat main box 0 0 64 64"], "coin": ["flat red box 0 0 64 64"]},
		"endings": {"刀": "sword", "刀币": "coin", "剑": "sword/red"},
		"beginnings": {"青": "#00ff00", "青铜": "#0000ff, coin/red"}})");
	const auto image = make<Image>("", Size{100, 100});
	image->setPosition({50, 50});
	scene->addChild(image);
	const auto shown = [&](const Subject& subject) {
		image->setPicture("texture/missing.png", subject);
		return studio.colorAt({50, 40});
	};
	constexpr Color green{48, 218, 0};
	const Color sword = shown({"偃月刀", green});
	EXPECT_GT(sword.green, sword.red + 40);
	EXPECT_EQ(shown({"青龙偃月刀", green}), (Color{0, 255, 0}));
	// Both beginnings fit this name. The longer one gives blue and also adds the coin in the
	// corner.
	EXPECT_EQ(shown({"青铜刀", green}), (Color{0, 0, 255})) << "the longest beginning";
	EXPECT_EQ(studio.colorAt({20, 80}), red) << "a small sign in the corner";
	// The colour in "sword/red" goes before the blue that the beginning would give.
	EXPECT_EQ(shown({"青铜剑", green}), red) << "a colour of its own";
	EXPECT_EQ(shown({"燕国刀币", green}), red);
	EXPECT_EQ(shown({"", green, "coin"}), red);
	EXPECT_NE(shown({"赤兔", green}), red) << "no sign fits a horse";
	image->setPicture("texture/other.png");
	EXPECT_NE(studio.colorAt({50, 40}), sword);
}
