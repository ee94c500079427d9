/*
 * Turns a push from the game server into coloured pieces of text for the news and the chat. The
 * constructor looks up the kind of news in the table of wordings, and compose then cuts the
 * template at its placeholders and puts the result of one small function in place of each. These
 * functions read the fields of the push, whose meaning depends on the kind of news. A kind that is
 * known but not in the table shows its template unchanged.
 */
#include "kq/dm/LevelAlertDM.h"

#include "api/EventProtocol.h"
#include "kq/dm/AlertDM.h"
#include "kq/model/hub/Colors.h"
#include "kq/util/Quality.h"
#include "kq/vo/ItemVO.h"
#include "vtk/em/EMAlertType.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/pub/PubDesign.h"

#include "engine/Text.h"

#include <algorithm>
#include <array>
#include <iterator>

using Utils::ChatElement;

namespace {

int number(const Event& push, std::string_view field)
{
	return push[field].toInt();
}

ChatElement colored(std::string text, engine::Color color)
{
	return {std::move(text), color};
}

ChatElement highlighted(std::string text)
{
	return colored(std::move(text), Colors::ColorYellow);
}

// What the placeholders of the templates stand for.

ChatElement name(const Event& push)
{
	return highlighted(push["user_name"].text());
}

// A champion's guild and president arrive as one name, "guild,president".
template <std::size_t part>
ChatElement champion(const Event& push)
{
	// A name without a comma has no second part, so champion<1> then gives an empty text instead
	// of reading past the end.
	const auto names = engine::split(push["user_name"].text(), ',');
	return highlighted(part < names.size() ? names[part] : "");
}

ChatElement place(const Event& push)
{
	return highlighted(LocaleGlobal::tipDropLocation(push["em_dropLocation"]));
}

std::string itemName(const Event& push)
{
	return ItemVO({.em_properties = number(push, "item_em_properties"), .id = number(push, "item_id")}).name;
}

ChatElement item(const Event& push)
{
	// The colour follows the quality in the push, not one looked up for the item.
	return colored(itemName(push), Utils::getColorByquality(number(push, "item_quality")));
}

ChatElement gem(const Event& push)
{
	return colored(itemName(push), Colors::ColorPurple);
}

ChatElement quality(const Event& push)
{
	const int quality = number(push, "item_quality");
	return colored(LocaleGlobal::getQualityName(quality), Utils::getColorByquality(quality));
}

ChatElement amount(const Event& push)
{
	return highlighted(Utils::textOf(push["value"]));
}

ChatElement boost(const Event& push)
{
	return highlighted(engine::numberText(push["value"].number() * PubDesign::CHAOS_BUY_PRO_RATE));
}

ChatElement round(const Event& push)
{
	// For these kinds of news, item_id carries the number of the round, not an item.
	return highlighted(Utils::textOf(push["item_id"]));
}

ChatElement tour(const Event& push)
{
	// Here item_quality carries the tour, not a quality.
	return highlighted(Utils::textOf(push["item_quality"]));
}

ChatElement inviter(const Event& push)
{
	return colored("【" + push["user_name"].text() + "】", Colors::ColorGreen);
}

struct Wording {
	int em_alertType;
	// For $1 to $4; null for those that the template doesn't have.
	std::array<ChatElement (*)(const Event&), 4> placeholders;
	// Whether the text before the first and after the last placeholder is shown.
	bool hasStart = true;
	bool hasEnd = true;
	// This colours only the template's own text; the function of each placeholder chooses the
	// colour of what it inserts.
	engine::Color color = Colors::ColorWhite;
};

// The templates of all other kinds have no placeholders.
constexpr Wording wordings[] = {
    {EMAlertType::GET_RARE_HERO, {name, place, item}, false, false},
    {EMAlertType::COMPOSE_RARE_HERO, {name, nullptr, item}},
    {EMAlertType::COMPOSE_RARE_BEAUTY, {name, nullptr, item}},
    {EMAlertType::GET_GEM, {name, place, item}, true, false},
    {EMAlertType::COMPOSE_GEM, {name, nullptr, gem}, true, false},
    {EMAlertType::GET_EQUIP, {name, item, quality}},
    {EMAlertType::GET_RARE_CIMELIA, {name, place, item}, false, false},
    {EMAlertType::PVP_WIN_TOP10, {name, nullptr, nullptr, amount}, false, false},
    {EMAlertType::GCLD_ALL, {name}},
    {EMAlertType::GUILD_LEVEL_UP, {name}},
    {EMAlertType::MEET_BUSINESSMAN, {name}},
    {EMAlertType::GET_SHENJIANGLU_CARD, {name, nullptr, item}},
    // The whole notice is sent as a name.
    {EMAlertType::NOTICE, {name}, false, false},
    {EMAlertType::ACTIVITY_HERO, {nullptr, nullptr, item}},
    {EMAlertType::FIRST_DESTORY_CHANGAN_CITY_GUILD, {name}},
    {EMAlertType::SUCCESS_DESTORY_CHANGAN_CITY_GUILD, {name}},
    {EMAlertType::BUY_GUILD_PROMOTE, {name, boost}},
    {EMAlertType::STRIVE_BATTLE_START_SOON, {amount}},
    {EMAlertType::BUY_GUILD_FIGHT_FEE, {name, amount}},
    {EMAlertType::GUILD_FIGHT_BE_CHAMPION, {champion<0>, champion<1>}},
    {EMAlertType::GUILDFIGHT_HUANGCHENG_TURNX_START, {amount, round}},
    {EMAlertType::GUILDFIGHT_HUANGCHENG_TURNFINAL_START, {round}},
    {EMAlertType::GUILDFIGHT_HUANGCHENG_RESULT_TOP3, {name, amount}},
    {EMAlertType::GUILDFIGHT_HUANGCHENG_TURNX_WIN, {amount, name}},
    {EMAlertType::GUILDFIGHT_HUANGCHENG_TURNFINAL_WIN, {name}},
    {EMAlertType::GUILDFIGHT_HUANGCHENG_TURNX_FAIL, {amount, name}},
    {EMAlertType::GUILDFIGHT_HUANGCHENG_TURNFINAL_FAIL, {name}},
    {EMAlertType::FRIENDINVITATE_SEARCHTEAM, {tour, inviter}, true, true, Colors::ColorYellow},
};

// The placeholders of a template stand in their order.
std::vector<ChatElement> compose(std::string_view text, const Wording& wording, const Event& push)
{
	// For "A$1B$3C" with functions for $1 and $3, the pieces are A, the first value, B, the third
	// value and C. Without hasStart the A is left out, and without hasEnd the C.
	std::vector<ChatElement> elements;
	bool isShown = wording.hasStart;
	for (std::size_t i = 0; i < wording.placeholders.size(); ++i) {
		// A gap keeps the later functions at their numbers: in {name, nullptr, item}, the item
		// still belongs to $3.
		if (!wording.placeholders[i]) {
			continue;
		}
		const std::string placeholder = "$" + std::to_string(i + 1);
		// Only the text after the previous placeholder is searched, so a template whose $2 stood
		// before $1 would not have its $2 found.
		if (const auto at = text.find(placeholder); at != text.npos) {
			if (isShown) {
				elements.push_back(colored(std::string(text.substr(0, at)), wording.color));
			}
			// What remains starts right after the placeholder, so the next piece can't repeat text
			// that is already used or left out.
			text.remove_prefix(at + placeholder.size());
		}
		// The value is added even if the template lacks the placeholder. It then comes before the
		// text that is still left.
		elements.push_back(wording.placeholders[i](push));
		// hasStart concerns only the text before the first placeholder; text between placeholders
		// is shown in any case.
		isShown = true;
	}
	if (wording.hasEnd) {
		elements.push_back(colored(std::string(text), wording.color));
	}
	return elements;
}

} // namespace

LevelAlertDM::LevelAlertDM(const AlertDM& row, const Event& push)
    : em_alertType(row.em_alertType), is_important(number(push, "is_important")), value(number(push, "value"))
{
	const auto* const wording = std::ranges::find(wordings, em_alertType, &Wording::em_alertType);
	if (wording != std::end(wordings)) {
		text = compose(row.text, *wording, push);
	} else if (EMAlertType::constains(em_alertType)) {
		// A known kind without a wording shows its whole template as one yellow piece. For an
		// unknown kind the text stays empty.
		text = {highlighted(row.text)};
	}
}

int LevelAlertDM::chatButton() const
{
	// Congratulations come first, whatever the kind: an is_important of 1234 returns 1234, while 1
	// returns 0 for ordinary kinds. joinTour is 999, just below the first id for congratulations,
	// so the two can't be confused.
	return canCongratulate() ? is_important : em_alertType == EMAlertType::FRIENDINVITATE_SEARCHTEAM ? joinTour : 0;
}
