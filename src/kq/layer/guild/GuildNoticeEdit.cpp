/*
 * Lets a leader edit the notice, starting from the present one, with a preview that follows each
 * edit event. Both the button and the Return key lead to `commit`, which checks the length, sends
 * the text and closes the window once the server has accepted it.
 */
#include "kq/component/frame/TextForm.h"
#include "kq/interact/InteractGuild.h"
#include "kq/layer/PopUp.h"
#include "kq/layer/Screens.h"
#include "vtk/dp/Guild.h"
#include "vtk/pub/PubDesign.h"

namespace {

// A leader writes the notice of the guild. Above the text field, it is shown as the members will see it.
class GuildNoticeEdit : public PopUp {
public:
	GuildNoticeEdit();

private:
	void commit();

	// Lies in a container of the layout, so it can be bound only after the base class has loaded
	// that layout.
	engine::EditBox& field;
};

GuildNoticeEdit::GuildNoticeEdit()
    : PopUp("GuildUI_NoticeEdit", "Panel_NoticeEdit", "T_Btn_Cancel"),
      field(TextForm::addEditBox(control("Panel_EditContainer")))
{
	const auto& guild = InteractGuild::getInstance().guild;
	field.setText(guild ? guild->notice.text() : "");
	const auto show = [this] { control("T_Text_Notice").setText(field.text()); };
	field.onEdit([this, show](engine::EditBox::Event event) {
		show();
		if (event == engine::EditBox::Event::Return) {
			commit();
		}
	});
	show();
	onRelease("T_Btn_Commit", [this] { commit(); });
}

void GuildNoticeEdit::commit()
{
	const std::string notice = field.text();
	if (TextForm::isTooLong(notice, PubDesign::GUILD_MESSAGEMAXLEN)) {
		return;
	}
	InteractGuild& guild = InteractGuild::getInstance();
	// Closing waits for success, so after a failure the text is still there to be sent again.
	const auto finish = [this, &guild](const Event&) {
		guild.loadMyGuild().send();
		Close();
	};
	ask(guild.setNotice(notice), {.onSuccess = finish, .showsSpinner = false});
}

const ScreenEntry<GuildNoticeEdit> entry("GuildNoticeEdit");

} // namespace
