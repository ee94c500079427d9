#include "kq/component/dialog/TipCommon.h"
#include "kq/component/frame/TextForm.h"
#include "kq/component/frame/Windows.h"
#include "kq/component/item/Costs.h"
#include "kq/interact/InteractGuild.h"
#include "kq/layer/PopUp.h"
#include "vtk/dp/User.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/pub/PubDesign.h"

namespace {

// The player founds a guild. The server first checks the name.
class GuildCreatLayer : public PopUp {
public:
	GuildCreatLayer();

private:
	void commit();
	void check(const std::string& name);
	void found(const std::string& name);
	void setBusy(bool isBusy) { control("T_Btn_Commit").setEnabled(!isBusy); }
	void setFounding(bool isFounding);
	// Shows one of the marks beside the name, or none of them.
	void mark(std::string_view shown);

	engine::EditBox& field;
	bool isCancelled = false;
};

constexpr int price = PubDesign::COIN_NEED_CREATE_GUILD;

GuildCreatLayer::GuildCreatLayer()
    : PopUp("GuildUI_CreatGuild", "Panel_CreatGuild"), field(TextForm::addEditBox(control("GuildNameContainer")))
{
	control("Text_Cost").setText(std::to_string(price));
	mark("");
	onRelease("T_Btn_Commit", [this] { commit(); });
	TextForm::tapOnReturn(field, control("T_Btn_Commit"));
	// If the name is still being checked, no guild must be founded.
	onRelease("T_Btn_Cancel", [this] {
		isCancelled = true;
		Close();
	});
	// While he is still looking for a name, another guild may accept him.
	listen(InteractGuild::getInstance(), InteractGuild::GUILD_PUSHUPDATENEWMEMBERAPPLYAGREE, [this] { Close(); });
}

void GuildCreatLayer::mark(std::string_view shown)
{
	for (const std::string_view name : {"T_Text_Error", "T_Correct_Prompt"}) {
		control(name).setVisible(name == shown);
	}
}

void GuildCreatLayer::commit()
{
	const std::string name = field.text();
	if (name.empty()) {
		return showCommonTip(LocaleGlobal::NOGUILDNAME);
	}
	if (Costs().coin(price).cover() && !TextForm::isTooLong(name, PubDesign::GUILD_NAMEMAXLEN)) {
		check(name);
	}
}

void GuildCreatLayer::check(const std::string& name)
{
	mark("");
	const bool isSent = ask(InteractGuild::getInstance().checkGuildName(name),
	                        {.onSuccess =
	                             [this, name](const Event&) {
		                             mark("T_Correct_Prompt");
		                             if (!isCancelled) {
			                             found(name);
		                             }
	                             },
	                         .onRefusal = [this](const Event&) { mark("T_Text_Error"); },
	                         .onEnd = [this] { setBusy(false); },
	                         .showsSpinner = false});
	setBusy(isSent);
}

void GuildCreatLayer::found(const std::string& name)
{
	const auto enter = [this](const Event&) {
		showCommonTip(LocaleGlobal::CREATEGUILDSUC);
		openWindow("GuildLayer");
		Close();
	};
	const bool isSent = ask(InteractGuild::getInstance().createGuild(name), {.onSuccess = enter,
	                                                                         .onEnd = [this] { setFounding(false); },
	                                                                         .changes = &User::guild_id,
	                                                                         .showsSpinner = false});
	setFounding(isSent);
}

// Until the server has answered, the player can't leave, because he may already have paid.
void GuildCreatLayer::setFounding(bool isFounding)
{
	setBusy(isFounding);
	control("T_Btn_Cancel").setEnabled(!isFounding);
}

const ScreenEntry<GuildCreatLayer> entry("GuildCreatLayer");

} // namespace
