/*
 * Starts the client three times on one folder of saved settings and checks that what one account
 * switches off stays off for it after a restart, while another account is unaffected. Every run
 * lives in its own block, so its client is gone before the next begins and the folder carries the
 * choices over.
 */
#include "kq/model/DataManager.h"
#include "tests/Play.h"
#include "tests/TemporaryFolder.h"
#include "vtk/locale/LocaleGlobal.h"

#include "host/ZKGameDataCache.h"

#include "engine/Audio.h"

namespace {

// One run of the client on a device whose settings outlast it.
class Visit : public Play {
public:
	Visit(const std::filesystem::path& folder, const std::string& account) : Play(2, folder)
	{
		play(account);
		wait(1);
		tap("Btn_Role");
		wait(0.5);
	}
	void TestBody() override {}

	bool ticked(const char* box) { return control(box).isSelected(); }
	bool showsOthers() const { return ZKGameDataCache::getInstance().isOtherRoleVisible(); }
};

} // namespace

TEST(Settings, HoldForEachAccountAlsoAfterARestart)
{
	const TemporaryFolder folder;
	{
		Visit first(folder, "lv10-zhang");
		EXPECT_TRUE(first.showsOthers());
		EXPECT_EQ(engine::audio().music(), "zhucheng");
		for (const char* const box : {"Btn_CloseBGM", "Btn_CloseFightBGM", "Btn_HideOtherPlayer"}) {
			EXPECT_FALSE(first.ticked(box));
			first.tap(box);
		}
		EXPECT_FALSE(first.showsOthers());
		EXPECT_EQ(engine::audio().music(), "");
		// Btn_CloseFightBGM is still ticked here, so the tap that brings the music back must not
		// add an effect.
		const std::size_t effects = engine::audio().effects().size();
		first.tap("Btn_CloseBGM");
		EXPECT_EQ(engine::audio().music(), "zhucheng");
		EXPECT_EQ(engine::audio().effects().size(), effects) << "sound effects are off";
		BridgeTurnMusic("off");
		EXPECT_EQ(engine::audio().music(), "");
		BridgeTurnMusic("on");
		EXPECT_EQ(engine::audio().music(), "zhucheng");
	}
	{
		Visit other(folder, "lv10-wang");
		EXPECT_TRUE(other.showsOthers());
		EXPECT_FALSE(other.ticked("Btn_CloseFightBGM"));
		// The words beside a box belong to it.
		other.tap("Text_Music");
		EXPECT_TRUE(other.ticked("Btn_CloseBGM"));
		// Turning the music on this way may undo an earlier "off", but it must not overrule the
		// ticked box.
		BridgeTurnMusic("on");
		EXPECT_EQ(engine::audio().music(), "") << "this account has switched it off";
	}
	{
		Visit next(folder, "lv10-zhang");
		EXPECT_FALSE(next.showsOthers());
		EXPECT_TRUE(next.ticked("Btn_HideOtherPlayer"));
		// Btn_CloseBGM was tapped twice in the first run, so it was left unticked and the music
		// plays.
		EXPECT_EQ(engine::audio().music(), "zhucheng");
		next.tap("T_Btn_Re_Login");
		EXPECT_EQ(next.question(), LocaleGlobal::GAME_EXIT_COMFIRM);
	}
}
