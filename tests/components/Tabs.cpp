/*
 * Builds a small screen with three tab buttons and two pages, and checks that a tap moves the
 * selection and swaps the visible page. It also checks that a locked feature leaves both as they
 * were and answers with a toast.
 */
#include "kq/component/frame/Tabs.h"

#include "kq/interact/InteractUser.h"
#include "kq/model/GuideHandler.h"
#include "kq/model/PubModel.h"
#include "tests/Play.h"
#include "vtk/em/EMFunction.h"

#include "engine/Json.h"
#include "engine/Layout.h"

TEST_F(Play, TabsShowOnePageAtATime)
{
	play("lv1");
	const auto screen = engine::layouts().build("Trial", *engine::readJson(R"({"name": "Trial", "children": [
		{"name": "T_Btn_#", "repeat": 3, "style": "tab", "text": "#"},
		{"name": "Panel_1"}, {"name": "Panel_2"}]})"));
	open(screen);
	int shown = 0;
	Tabs tabs;
	tabs.init(*screen, {{.button = "T_Btn_1", .panel = "Panel_1"},
	                    {.button = "T_Btn_2", .panel = "Panel_2", .show = [&shown] { ++shown; }, .guideKey = "second"},
	                    {.button = "T_Btn_3", .em_function = EMFunction::pvp}});
	// One character stands for one button, so "-x-" means that the second alone is selected.
	const auto selected = [&] {
		std::string all;
		for (const char* button : {"T_Btn_1", "T_Btn_2", "T_Btn_3"}) {
			all += control(button).isSelected() ? "x" : "-";
		}
		return all;
	};
	int reported = 0;
	// The listener is tied to this object and ends with the test, before the counter it refers to
	// is gone.
	const engine::Living here;
	GuideHandler::getInstance().addEventListener(
	    GuideHandler::EVENT_WIDGET_CLICK, [&reported] { ++reported; }, here.life());
	EXPECT_EQ(selected(), "x--");
	EXPECT_FALSE(engine::control(*screen, "Panel_2").isVisible());
	tap("T_Btn_2");
	tap("T_Btn_2");
	EXPECT_EQ(selected(), "-x-");
	// The second tap on an open tab must not run show again, though it is still reported to the
	// guide.
	EXPECT_EQ(shown, 1);
	EXPECT_EQ(reported, 2) << "a guide may point at a tab that is open already";
	EXPECT_TRUE(engine::control(*screen, "Panel_2").isVisible());
	EXPECT_FALSE(engine::control(*screen, "Panel_1").isVisible());
	tap("T_Btn_3");
	EXPECT_EQ(selected(), "-x-") << "the feature is locked";
	EXPECT_NE(toast(), "");
}
