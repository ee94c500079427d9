#include "kq/component/frame/CommonTitleLayer.h"
#include "kq/component/frame/Tabs.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/Layer.h"
#include "kq/layer/Screens.h"
#include "kq/model/SoundManager.h"
#include "vtk/em/EMFunction.h"
#include "vtk/locale/LocaleGlobal.h"

#include "engine/Timeline.h"

#include <iterator>

namespace {

// The player's guild: its members, its beast, the skills that it teaches, and its shop. It closes when the player no
// longer belongs to the guild.
class GuildMainLayer : public Layer {
public:
	explicit GuildMainLayer(int tab);

private:
	struct Page;
	void show(const Page& page);
	void dtor() override;

	static const Page pages[];
	const Page* shown = nullptr;
	Tabs tabs;
};

constexpr const char* layout = "GuildUI_Main";

struct GuildMainLayer::Page {
	const char* button;
	// The class of the page. It takes no arguments and follows InteractGuild.
	const char* screen;
	// The timelines of the layout with these names and the endings "_Appear" and "_Disappear".
	const char* animation;
	Dot dot = nullptr;
};

const GuildMainLayer::Page GuildMainLayer::pages[] = {
    {"T_Btn_GuildList", "GuildMessageLayer", "Animation_GuildList", dots::guildApplications},
    {"T_Btn_Monster", "GuildMonsterLayer", "Animation_Monster", dots::guildTraining},
    {"T_Btn_GuildSkill", "GuildSkillLayer", "Animation_GuildSkill"},
    {"T_Btn_Store", "GuildShopLayer", "Animation_Store"},
};

GuildMainLayer::GuildMainLayer(int tab)
{
	addLayout(layout);
	CommonTitleLayer::addTo(*this, {.title = LocaleGlobal::getFunctionName(EMFunction::guild),
	                                .guideKey = "GuildUI_Main+T_Btn_Back",
	                                .emTopBarInfo = EMTopBarInfo::GUILD_POINT,
	                                .onBack = [this] { removeFromParent(); }});
	std::vector<Tab> all;
	for (const Page& page : pages) {
		all.push_back({.button = std::string("Panel_Tabs/") + page.button,
		               .show = [this, &page] { show(page); },
		               .dot = page.dot});
	}
	tabs.init(*this, std::move(all), tab >= 1 && tab <= std::ssize(pages) ? tab : 1);
	SoundManager::getInstance().play(ClickSound::Tab);
	follow({&User::guild_id}, [this] {
		if (InteractUser::getInstance().record().guild_id <= 0) {
			SoundManager::getInstance().playBtnCloseClick();
			removeFromParent();
		}
	});
}

void GuildMainLayer::show(const Page& page)
{
	const auto play = [](const Page& each, const char* ending) {
		engine::timelines().play(layout, each.animation + std::string(ending));
	};
	if (const Page* const last = std::exchange(shown, &page)) {
		play(*last, "_Disappear");
	}
	engine::Widget& panel = control("Panel_Page");
	panel.removeAllChildren();
	panel.addChild(createScreen(page.screen));
	play(page, "_Appear");
}

void GuildMainLayer::dtor()
{
	engine::timelines().release(layout);
}

const ScreenEntry<GuildMainLayer, int> entry("GuildMainLayer", 1);

} // namespace
