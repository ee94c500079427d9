/*
 * Lets leaders set what applicants must have reached. The two fields start with the values given
 * to the constructor; `commit` reads them back as numbers and sends them only if both can be read.
 */
#include "kq/component/dialog/TipCommon.h"
#include "kq/component/frame/TextForm.h"
#include "kq/interact/InteractGuild.h"
#include "kq/layer/PopUp.h"
#include "kq/layer/Screens.h"
#include "vtk/locale/LocaleGlobal.h"

#include "engine/Text.h"

#include <charconv>
#include <cmath>
#include <optional>

namespace {

// The leaders of a guild choose which level and fight value its applicants need.
class GuildSetConditionLayer : public PopUp {
public:
	GuildSetConditionLayer(double level, double fightValue);

private:
	engine::EditBox& addField(std::string_view container, double value);
	void commit();

	engine::EditBox& level;
	engine::EditBox& fightValue;
};

// The whole text must be a number. "12a" is refused because reading stops before its end, and an
// empty text because nothing can be read. "inf" and "nan" can be read, so they need the check for
// finite numbers.
std::optional<double> numberIn(const std::string& text)
{
	double number = 0;
	const char* const last = text.data() + text.size();
	const auto [end, failure] = std::from_chars(text.data(), last, number);
	return failure == std::errc() && end == last && std::isfinite(number) ? std::optional(number) : std::nullopt;
}

// The parameters have other names than the fields, so that `level` and `fightValue` in the body
// mean the edit boxes.
GuildSetConditionLayer::GuildSetConditionLayer(double leastLevel, double leastFightValue)
    : PopUp("GuildUI_SetUp", "Panel_SetUp", "T_Btn_Cancel"), level(addField("Panel_Container_1", leastLevel)),
      fightValue(addField("Panel_Container_2", leastFightValue))
{
	onRelease("T_Btn_Commit", [this] { commit(); });
	TextForm::focusNextOnReturn(level);
	// Return leads from the level to the fight value, and from there it acts like a tap on the
	// button.
	TextForm::tapOnReturn(fightValue, control("T_Btn_Commit"));
}

engine::EditBox& GuildSetConditionLayer::addField(std::string_view container, double value)
{
	constexpr std::size_t longest = 10;
	engine::EditBox& field = TextForm::addEditBox(control(container));
	field.setMaxLength(longest);
	field.setText(engine::numberText(value));
	return field;
}

void GuildSetConditionLayer::commit()
{
	const auto leastLevel = numberIn(level.text());
	const auto leastFightValue = numberIn(fightValue.text());
	if (!leastLevel || !leastFightValue) {
		// If both are wrong, the level is reported first.
		return showCommonTip(leastLevel ? LocaleGlobal::inputFValError : LocaleGlobal::inputLvError);
	}
	ask(InteractGuild::getInstance().updateGuildApplyConditon(*leastLevel, *leastFightValue),
	    {.onSuccess = [](const Event&) { showCommonTip(LocaleGlobal::resetConditionSucc); },
	     .onRefusal = [](const Event&) { showCommonTip(LocaleGlobal::resetConditionFail); },
	     .refusal = Refusal::Silence});
}

const ScreenEntry<GuildSetConditionLayer, double, double> entry("GuildSetConditionLayer", 1, 1);

} // namespace
