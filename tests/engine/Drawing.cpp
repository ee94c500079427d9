/*
 * Draws small scenes without a screen and checks single pixels, to see that order, turning,
 * clipping, text, pictures and particles come out right. Scenes are run by the director, and a
 * Studio or Canvas shows the colour at a point, with y growing upwards and black where nothing is
 * drawn. Tests about caching or repainting also run frames of the engine, since work is put off
 * until then or results are dropped. Pictures and property lists are written into a temporary
 * folder that serves as the application's.
 */
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "engine/Director.h"
#include "engine/EditBox.h"
#include "engine/Engine.h"
#include "engine/Files.h"
#include "engine/Fonts.h"
#include "engine/Input.h"
#include "engine/Log.h"
#include "engine/Particles.h"
#include "engine/PropertyList.h"
#include "engine/Random.h"
#include "engine/Recent.h"
#include "engine/RichText.h"
#include "engine/Single.h"
#include "engine/Sprite.h"
#include "engine/Window.h"
#include "host/Stub.h"
#include "tests/TemporaryFolder.h"

#include <gtest/gtest.h>

#include <SDL_image.h>

using namespace engine;

namespace {

class Drawing : public testing::Test {
protected:
	const TemporaryFolder folder;
	Engine running{{.application = folder}};

	// Writes a picture whose left half is red and whose right half is blue.
	void paint(const char* name)
	{
		SDL_Surface* const image = SDL_CreateRGBSurfaceWithFormat(0, 20, 10, 32, SDL_PIXELFORMAT_ARGB8888);
		const SDL_Rect left{0, 0, 10, 10};
		const SDL_Rect right{10, 0, 10, 10};
		// Colours are given as alpha, red, green and blue, in the order of the surface's format.
		SDL_FillRect(image, &left, 0xFFFF0000);
		SDL_FillRect(image, &right, 0xFF0000FF);
		IMG_SavePNG(image, (folder / name).c_str());
		SDL_FreeSurface(image);
	}

	void frames(int count)
	{
		while (count-- > 0) {
			running.frame(1.0 / 60);
		}
	}
};

constexpr Color red{255, 0, 0};
constexpr Color blue{0, 0, 255};
constexpr Color black{0, 0, 0};

} // namespace

TEST_F(Drawing, PositionRotationAndOrderFollowTheTree)
{
	paint("flag.png");
	Studio studio;
	const auto scene = make<Scene>();
	director().runScene(scene);
	const auto flag = spriteFrom("flag.png");
	ASSERT_TRUE(flag);
	flag->setPosition({100, 100});
	// The flag now measures 80 by 40 around (100, 100), so it ends at y = 120 and the point at 130
	// stays black.
	flag->setScale(4);
	scene->addChild(flag);
	EXPECT_EQ(studio.colorAt({80, 100}), red);
	EXPECT_EQ(studio.colorAt({120, 100}), blue);
	EXPECT_EQ(studio.colorAt({100, 130}), black);
	// Turning is clockwise: the left, red half goes up. The flag is now 40 wide, so x = 130 lies
	// outside.
	flag->setRotation(90);
	EXPECT_EQ(studio.colorAt({100, 120}), red);
	EXPECT_EQ(studio.colorAt({100, 80}), blue);
	EXPECT_EQ(studio.colorAt({130, 100}), black);

	const auto cover = make<ColorLayer>(blue, 255);
	scene->addChild(cover);
	EXPECT_EQ(studio.colorAt({100, 120}), blue);
	// The global order beats the order in the tree, where the cover comes later.
	flag->setGlobalZ(200);
	EXPECT_EQ(studio.colorAt({100, 120}), red);
	scene->addChild(make<Line>(Point{200, 200}, Point{300, 300}, red, 4));
	EXPECT_EQ(studio.colorAt({250, 250}), red);
	// This point is about 7 away from the line, which reaches only 2 to each side.
	EXPECT_EQ(studio.colorAt({250, 260}), blue);
	scene->setVisible(false);
	// Hiding the scene hides the flag as well, in spite of its own global order.
	EXPECT_EQ(studio.colorAt({100, 120}), black);
}

TEST_F(Drawing, GreyedControlsWithoutArtBecomeDarker)
{
	Studio studio;
	const auto scene = make<Scene>();
	director().runScene(scene);
	const auto button = make<Button>("", Size{100, 40});
	// There is no such file, so what gets greyed is what the image shows in its place.
	const auto image = make<Image>("hero.png");
	image->setPosition({300, 300});
	button->setPosition({100, 100});
	scene->addChild(button);
	scene->addChild(image);
	const auto panel = make<Panel>();
	panel->setContentSize({100, 100});
	panel->setPosition({500, 100});
	panel->setBackground({40, 40, 40});
	scene->addChild(panel);
	// One point each in the button, the image and the panel. The panel's position is its lower
	// left corner, so (550, 150) is its middle.
	const Point points[] = {{100, 100}, {265, 335}, {550, 150}};
	std::vector<Color> before;
	for (const Point point : points) {
		before.push_back(studio.colorAt(point));
	}
	Stub::grayNode(*scene);
	for (std::size_t place = 0; place < before.size(); ++place) {
		EXPECT_LT(studio.colorAt(points[place]).red, before[place].red / 2);
	}
	// Ungreying has to bring back exactly the colours from before.
	Stub::ungrayNode(*scene);
	for (std::size_t place = 0; place < before.size(); ++place) {
		EXPECT_EQ(studio.colorAt(points[place]), before[place]);
	}
}

TEST_F(Drawing, ACutoutNeitherDrawsNorTakesTouchesInItsHole)
{
	Studio studio;
	const auto scene = make<Scene>();
	director().runScene(scene);
	// The hole spans x from 200 to 300 and y from 200 to 250. The points outside lie 10 beyond
	// each side.
	const auto cutout = make<Cutout>(Rect{200, 200, 100, 50});
	cutout->addChild(make<ColorLayer>(red, 255));
	scene->addChild(cutout);
	EXPECT_EQ(studio.colorAt({250, 225}), black);
	for (const Point outside : {Point{190, 225}, Point{310, 225}, Point{250, 190}, Point{250, 260}}) {
		EXPECT_EQ(studio.colorAt(outside), red);
	}
	// A touch in the hole finds no node, though the child covers the whole window.
	EXPECT_FALSE(input().nodeAt({250, 225}));
	EXPECT_TRUE(input().nodeAt({190, 225}));

	const auto file = folder / "shown.png";
	EXPECT_TRUE(studio.save(file));
	SDL_Surface* const saved = IMG_Load(file.c_str());
	ASSERT_TRUE(saved);
	EXPECT_EQ(saved->w, 960);
	EXPECT_EQ(saved->h, 640);
	SDL_FreeSurface(saved);
	EXPECT_FALSE(studio.save(folder / "no such folder" / "shown.png"));
}

TEST_F(Drawing, OnlyChangedFramesArePainted)
{
	Canvas canvas({960, 640});
	director().setCanvas(&canvas);
	int painted = 0;
	canvas.onChange([&painted] { ++painted; });
	const auto scene = make<Scene>();
	director().runScene(scene);
	const auto board = [&scene](Color color, Point position) {
		const auto panel = make<Panel>();
		panel->setBackground(color);
		panel->setPosition(position);
		panel->setContentSize({100, 100});
		scene->addChild(panel);
		return panel;
	};
	board(red, {100, 100});
	const auto above = board(blue, {150, 150});
	running.frame(0);
	running.frame(0);
	// The second frame changes nothing and must not count.
	EXPECT_EQ(painted, 1);
	above->setPosition({190, 150});
	running.frame(0);
	EXPECT_EQ(painted, 2);
	// The blue panel covered this point before it moved, so the red one below has to be painted
	// again.
	EXPECT_EQ(canvas.colorAt({170, 170}), red);
	EXPECT_EQ(canvas.colorAt({210, 170}), blue);
	above->removeFromParent();
	running.frame(0);
	EXPECT_EQ(canvas.colorAt({195, 170}), red);
	EXPECT_EQ(canvas.colorAt({210, 170}), black);
	// A new size needs a full repaint although nothing in the scene has changed.
	canvas.resize({320, 200});
	running.frame(0);
	EXPECT_EQ(canvas.colorAt({150, 150}), red);
	// The canvas is local and ends before the engine does, so the director must let go of it.
	director().setCanvas(nullptr);
}

// Frames are painted with parts of earlier ones. Each must look like the same frame on a new canvas.
TEST_F(Drawing, WhatMovesLeavesNoTraces)
{
	constexpr Size window{600, 400};
	const auto scene = make<Scene>();
	const auto anywhere = [&] { return Point{dice().real() * window.width, dice().real() * window.height}; };
	for (int i = 0; i < 40; ++i) {
		// Every third board is opaque and the others let lower ones through, so painting a
		// translucent one twice would change its colour.
		const auto board = make<ColorLayer>(Color{i * 6, 255 - i * 6, 100}, i % 3 == 0 ? 255 : 120);
		board->setContentSize({100.0 + i, 80});
		board->setPosition(anywhere());
		scene->addChild(board);
	}
	const auto cover = make<ColorLayer>(blue, 255);
	scene->addChild(cover, 1);
	const auto veil = make<ColorLayer>(red, 50);
	scene->addChild(veil, 2);
	// Paints without the director, so that both canvases get the same scene in the same state.
	const auto paint = [&](Canvas& canvas) {
		canvas.begin(window);
		canvas.draw(*scene);
		canvas.end();
	};
	Canvas canvas(window);
	for (int frame = 0; frame < 200; ++frame) {
		// Only the upper boards move at first, then lower ones, too. Meanwhile a full screen opens and closes,
		// and so does a veil in front of everything.
		const int lowest = frame < 60 ? 30 : frame < 90 ? 5 : 35;
		// The highest index is 35 + 4 = 39, the last board, so the cover and the veil after it are
		// not moved.
		scene->children()[lowest + frame % 5]->setPosition(anywhere());
		scene->children()[lowest]->setVisible(frame % 50 < 40);
		// The cover is shown in frames 51 to 69, 121 to 139 and from 191 on. Boards keep moving
		// behind it and must be right once it is gone.
		cover->setVisible(frame % 70 > 50);
		veil->setVisible(frame % 6 > 2);
		paint(canvas);
		Canvas fresh(window);
		paint(fresh);
		// Looking at every ninth pixel in both directions gives about 3000 points per frame,
		// enough to meet leftover edges at a bearable cost.
		for (double y = 2; y < window.height; y += 9) {
			for (double x = 2; x < window.width; x += 9) {
				ASSERT_EQ(canvas.colorAt({x, y}), fresh.colorAt({x, y}))
				    << "frame " << frame << " at " << x << ", " << y;
			}
		}
	}
}

TEST_F(Drawing, PicturesLookTheSameAtAnySizeAndAngle)
{
	paint("flag.png");
	Studio studio;
	const auto scene = make<Scene>();
	director().runScene(scene);
	const auto flag = spriteFrom("flag.png");
	scene->addChild(flag);
	for (const double scale : {1.0, 3.7, 30.0, 200.0}) {
		for (int angle = 0; angle < 360; angle += 15) {
			const Point centre{480, 320};
			const double radians = angle * std::numbers::pi / 180;
			// Points from the centre into the blue half. The half is 10 * scale wide, and 3 *
			// scale stays clear of both its edges. The sine is negative because turning is
			// clockwise.
			const Point right = Point{std::cos(radians), -std::sin(radians)} * (5 * scale * 0.6);
			flag->setPosition(centre);
			flag->setScale(scale);
			flag->setRotation(angle);
			// The copy in the size on the screen is made after some frames.
			for (int i = 0; i < 10; ++i) {
				// Colours are checked after every single frame, so the switch to the copy must not
				// show either.
				running.frame(0);
				ASSERT_EQ(studio.colorAt(centre + right), blue) << scale << ", " << angle;
				ASSERT_EQ(studio.colorAt(centre - right), red) << scale << ", " << angle;
			}
			// Partly outside of the window
			flag->setPosition({1, 639});
			// No colour is checked here. The frame just has to be painted with most of the picture
			// cut off.
			running.frame(0);
		}
	}
	flag->setPosition({480, 320});
	flag->setScale(20);
	for (const double angle : {0.0, 30.0}) {
		flag->setRotation(angle);
		flag->setOpacity(127.5);
		// Half opacity on black gives about 127. If parts of the picture overlapped, a pixel
		// painted twice would show as about 191, so each pixel along the row is tested.
		for (int distance = 20; distance < 90; ++distance) {
			EXPECT_NEAR(studio.colorAt({480.0 - distance, 320}).red, 127, 2) << distance << ", " << angle;
			EXPECT_NEAR(studio.colorAt({480.0 + distance, 320}).blue, 127, 2) << distance << ", " << angle;
		}
		flag->setOpacity(255);
	}
}

TEST_F(Drawing, LongTextsShowWhatHasRoom)
{
	const std::string letters(1000000, 'w');
	Studio studio;
	const auto scene = make<Scene>();
	director().runScene(scene);
	const auto place = [&scene](const std::shared_ptr<Widget>& widget, double y) {
		widget->setAnchor({0, 0});
		widget->setPosition({100, y});
		scene->addChild(widget);
	};
	// Takes the colours of 240 pixels in a row, at their centres, to compare what is shown without
	// knowing the letters' shapes.
	const auto row = [&studio](double y) {
		std::vector<Color> colors;
		for (double x = 100.5; x < 340; ++x) {
			colors.push_back(studio.colorAt({x, y}));
		}
		return colors;
	};
	const auto box = make<EditBox>();
	const auto shortBox = make<EditBox>();
	place(box, 100);
	place(shortBox, 200);
	box->setText(letters + "三国");
	shortBox->setText(letters.substr(0, 100) + "三国");
	// Both texts are wider than their boxes and end alike, so they must look alike. Each row lies
	// 22 above its box's position.
	EXPECT_EQ(row(122), row(222));
	box->typed("a");
	box->erased();
	box->erased();
	// The first erasing takes the a, the second one the whole last character, which has three
	// bytes. Three bytes of the other one remain.
	EXPECT_EQ(box->text().size(), letters.size() + 3);

	place(make<Text>(letters), 300);
	const auto rich = make<RichText>();
	rich->setContentSize({240, 100});
	for (int i = 0; i < 100; ++i) {
		rich->append({.text = letters.substr(0, 10000)});
	}
	// The million letters fit 20 to a line, which makes 50000 lines of 28.8 each.
	EXPECT_NEAR(rich->textSize().height, 50000 * 28.8, 1);
	place(rich, 400);
	frames(3);
	// Row 350 is empty, so a difference shows that letters are drawn at all.
	EXPECT_NE(row(312), row(350));
	EXPECT_NE(row(485), row(350));
}

TEST_F(Drawing, RichTextsHaveFadingLettersAndPictures)
{
	paint("flag.png");
	Studio studio;
	const auto scene = make<Scene>();
	director().runScene(scene);
	const auto rich = make<RichText>();
	rich->setAnchor({0, 1});
	rich->setPosition({0, 640});
	// An empty size sets no width to break lines at, so the letter and the pictures stay side by
	// side.
	rich->setContentSize({});
	rich->append({.text = "■", .color = red, .fontSize = 100});
	rich->append({.picture = "flag.png", .pictureScale = 10});
	rich->append({.picture = "texture/missing_flag.png"});
	scene->addChild(rich);
	// A picture that is not found is replaced by its file name without folder and ending, with
	// spaces for underscores. The one that is found adds no text.
	EXPECT_EQ(rich->text(), "■missing flag");
	const Point letter{50, 580};
	const Point picture{250, 580};
	EXPECT_EQ(studio.colorAt(letter), red);
	EXPECT_EQ(studio.colorAt(picture), blue);
	// The first letter is halfway through fading in, 255 / 2. The picture counts as a letter of
	// its own and has not been reached.
	rich->showLetters(1, 2);
	EXPECT_NEAR(studio.colorAt(letter).red, 128, 3);
	EXPECT_EQ(studio.colorAt(picture), black);
	rich->showLetters();
	EXPECT_EQ(studio.colorAt(picture), blue);
}

TEST_F(Drawing, EmojiAreNotReplacedByTheSameBox)
{
	// Two missing characters would share one box and therefore one width.
	EXPECT_NE(widthOf(fonts().line("😀", 100)), widthOf(fonts().line("👍", 100)));
}

TEST_F(Drawing, TheCacheDropsWhatTheLastFrameDidNotUse)
{
	Recent<int, int> cache(2);
	int made = 0;
	const auto use = [&](int key) { return cache.get(key, [&] { return ++made; }); };
	use(1);
	use(2);
	frames(2);
	use(2);
	// The cache has room for two. After the frames neither 1 nor 2 counts as in use, but 2 has
	// just been asked for again, so 3 takes the place of 1. That is why 2 is still found below and
	// 1 is made anew.
	use(3);
	EXPECT_EQ(made, 3);
	use(2);
	EXPECT_EQ(made, 3);
	use(1);
	EXPECT_EQ(made, 4);

	// A steady key gets a value only after it has been asked for in several frames. Key 10 comes
	// back each frame and is kept from frame 6 on. The keys from 100 up appear once each, are
	// never kept and must not push it out.
	const auto isKept = [&](int key) { return cache.getSteady(key, [] { return 0; }) != nullptr; };
	for (int frame = 0; frame < 20; ++frame) {
		EXPECT_FALSE(isKept(100 + frame));
		EXPECT_EQ(isKept(10), frame >= 6) << frame;
		frames(1);
	}
}

TEST_F(Drawing, TextStaysWithinItsMeasuredSize)
{
	const auto scene = make<Scene>();
	director().runScene(scene);
	for (const auto& [words, window] : {std::pair("WWWWMMMM", Size{960, 640}), std::pair("三国演义", Size{960, 640}),
	                                    std::pair("三国演义", Size{1200, 700}),
	                                    std::pair("Lv.100 满级", Size{960, 640}), std::pair("@@@@@", Size{960, 640})}) {
		// The window's size decides how letters are scaled, so each one needs its own Studio.
		Studio studio(window);
		const auto text = make<Text>(words, 30);
		text->setPosition({300, 300});
		scene->addChild(text);
		const Rect box = text->boundingBox();
		int lit = 0;
		for (double x = box.x - 20.5; x < box.x + box.width + 20; ++x) {
			for (double y = box.y - 10.5; y < box.y + box.height + 10; ++y) {
				if (studio.colorAt({x, y}) != black) {
					++lit;
					EXPECT_TRUE(box.contains({x, y})) << words << " at " << x << ", " << y;
				}
			}
		}
		// Without letters nothing could lie outside the box, and the check above would pass for an
		// empty picture.
		EXPECT_GT(lit, 200) << words;
		text->removeFromParent();
	}
}

TEST_F(Drawing, ATextIsAlignedTogetherWithItsLabelAndPicture)
{
	paint("coin.png");
	Studio studio;
	const auto scene = make<Scene>();
	director().runScene(scene);
	const auto price = make<Text>("", 30);
	price->setContentSize({400, 40});
	price->setPosition({300, 300});
	price->setPicture("coin.png");
	scene->addChild(price);
	// Collects the columns in which anything is lit, so the first and last show how far label,
	// picture and number reach together. The text's box spans x from 100 to 500, and the search
	// goes 10 beyond on both sides.
	const auto lit = [&] {
		std::vector<double> columns;
		for (double x = 90.5; x < 510; ++x) {
			for (double y = 280.5; y < 320; y += 2) {
				if (studio.colorAt({x, y}) != black) {
					columns.push_back(x);
					break;
				}
			}
		}
		return columns;
	};
	// Letters have some empty space beside them, so the lit columns may end a little before the
	// box does.
	constexpr double besideLetters = 4;
	for (const char* const number : {"8", "800800"}) {
		for (const char* const label : {"", "价格"}) {
			price->setText(number);
			price->setLabel(label);
			price->setAlign(TextStyle::Align::Centre);
			const auto middle = lit();
			EXPECT_NEAR((middle.front() + middle.back()) / 2, 300, besideLetters) << label << number;
			price->setAlign(TextStyle::Align::Right);
			const auto right = lit();
			EXPECT_NEAR(right.back(), 500, besideLetters) << label << number;
			// Alignment may move the group but not stretch it.
			EXPECT_NEAR(right.back() - right.front(), middle.back() - middle.front(), 2) << label << number;
		}
	}
}

TEST_F(Drawing, PicturesComeFromSheetsAndFiles)
{
	paint("sheet.png");
	// The sheet is 20 by 10. The frame of outside.png would end at x = 25 and is therefore left
	// out, while the others are usable. For a turned frame the size is that of the upright
	// picture, so 10 by 20 takes up the whole sheet.
	files().write(folder / "sheet.plist", R"(<?xml version="1.0"?><plist><dict><key>frames</key><dict>
		<key>right.png</key><dict><key>frame</key><string>{{10,0},{10,10}}</string></dict>
		<key>turned.png</key><dict><key>frame</key><string>{{0,0},{10,20}}</string><key>rotated</key><true/>
			<key>offset</key><string>{5,0}</string><key>sourceSize</key><string>{30,20}</string></dict>
		<key>outside.png</key><dict><key>frame</key><string>{{15,0},{10,10}}</string></dict></dict>
		<key>metadata</key><dict><key>textureFileName</key><string>sheet.png</string></dict></dict></plist>)");
	pictures().addFrames("sheet.plist");
	ASSERT_TRUE(pictures().find("right.png"));
	EXPECT_EQ(pictures().find("right.png")->size(), (Size{10, 10}));
	EXPECT_FALSE(pictures().find("outside.png"));

	// It is stored turned by 90 degrees and without its transparent margins.
	const auto turned = spriteFrom("turned.png");
	ASSERT_TRUE(turned);
	EXPECT_EQ(turned->contentSize(), (Size{30, 20}));
	turned->setAnchor({0, 0});
	const auto scene = make<Scene>();
	director().runScene(scene);
	scene->addChild(turned);
	Studio studio;
	// Of the 30 points of width, the picture has 10. Its middle is 5 to the right of the centre,
	// so it spans x from 15 to 25. Its top was stored on the right and is blue.
	EXPECT_EQ(studio.colorAt({20, 15}), blue);
	EXPECT_EQ(studio.colorAt({20, 5}), red);
	EXPECT_EQ(studio.colorAt({10, 10}), black);

	files().write(folder / "broken.png", "no picture");
	EXPECT_FALSE(spriteFrom("broken.png"));
	EXPECT_FALSE(spriteFrom("missing.png"));
	EXPECT_FALSE(spriteFrom("missing.png"));
	// The picture was asked for twice but is reported once.
	EXPECT_EQ(std::ranges::count(single<Log>().lines, "no such picture: missing.png"), 1);

	// The sprite keeps the picture in use, so freeing the unused ones must leave it.
	const auto shown = spriteFrom("sheet.png");
	pictures().freeUnused();
	EXPECT_EQ(pictures().find("sheet.png")->size(), (Size{20, 10}));
	int loaded = 0;
	pictures().load("missing.png", [&] { ++loaded; });
	// The callback waits for the next frame, and it comes even if there is no such file.
	EXPECT_EQ(loaded, 0);
	running.frame(0.1);
	EXPECT_EQ(loaded, 1);
}

TEST_F(Drawing, ParticlesMoveAndEnd)
{
	files().write(folder / "fire.plist", R"(<plist><dict>
		<key>maxParticles</key><integer>20</integer><key>duration</key><real>1</real>
		<key>particleLifespan</key><real>0.5</real><key>angle</key><real>90</real><key>speed</key><real>100</real>
		<key>startParticleSize</key><real>20</real><key>finishParticleSize</key><real>20</real>
		<key>startColorRed</key><real>1</real><key>startColorAlpha</key><real>1</real>
		<key>finishColorRed</key><real>1</real><key>finishColorAlpha</key><real>1</real></dict></plist>)");
	Studio studio;
	const auto scene = make<Scene>();
	director().runScene(scene);
	const auto fire = make<Particles>("fire.plist");
	fire->setPosition({300, 300});
	scene->addChild(fire);
	// A missing file is only logged and must not disturb the other particles.
	scene->addChild(make<Particles>("missing.plist"));
	EXPECT_EQ(single<Log>().lines.back(), "missing file: missing.plist");
	for (int i = 0; i < 60; ++i) {
		running.frame(1.0 / 60);
	}
	EXPECT_NEAR(static_cast<double>(fire->count()), 20, 1);
	EXPECT_EQ(studio.colorAt({300, 325}), red);
	// Particles rise at 100 per second for half a second, so they get 50 high, plus half their
	// size of 20. Nothing can reach 70.
	EXPECT_EQ(studio.colorAt({300, 370}), black);
	// The source has run for its one second, and these frames last longer than a particle's half
	// second.
	running.frame(0.6);
	running.frame(0.6);
	EXPECT_EQ(fire->count(), 0u);
	EXPECT_EQ(studio.colorAt({300, 325}), black);
}

TEST(PropertyList, ReadsValidListsAndSurvivesBrokenOnes)
{
	const Value list = readPropertyList("<plist><dict><key>a&amp;b</key><array><integer>3</integer><real>0.5</real>"
	                                    "<true/><string/></array></dict></plist>");
	const Value& items = list["a&b"];
	EXPECT_EQ(items[1], 3);
	EXPECT_EQ(items[2], 0.5);
	EXPECT_EQ(items[3], true);
	// The results do not matter. Reading must come to an end for lists cut off at various places.
	for (const char* broken : {"", "<", "<dict>", "<dict><key>", "<dict><key>a</key>", "<array><dict><string>"}) {
		readPropertyList(broken);
	}
	// Nesting this deep must not use up the stack.
	std::string deep;
	for (int i = 0; i < 100000; ++i) {
		deep += "<array>";
	}
	readPropertyList(deep);
}
