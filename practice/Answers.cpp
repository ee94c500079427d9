/*
 * Collects what the features register and calls it later. The constructor runs each feature's
 * function once, which fills the map of answers by request id and the lists of hooks. After that,
 * requests are looked up, and the hooks run in the order of their registration.
 */
#include "practice/Answers.h"

#include "practice/Messages.h"

#include <algorithm>
#include <stdexcept>

namespace practice {

namespace {

bool hasLongText(const engine::Value& value)
{
	return value.text().size() > Answers::longestText || std::ranges::any_of(value.items(), hasLongText) ||
	       std::ranges::any_of(value.fields(), [](const auto& field) { return hasLongText(field.second); });
}

} // namespace

Answers::Answers()
{
	for (const Feature::Adds adds : Feature::all()) {
		adds(*this);
	}
}

const Answers::Answer* Answers::to(const Message& request) const
{
	const auto found = answers.find(request.id);
	return found == answers.end() ? nullptr : &found->second;
}

void Answers::passSecond(World& world) const
{
	call(seconds, world);
	for (Player* player : world.players()) {
		if (player->online()) {
			call(playerSeconds, *player);
		}
	}
}

void Answers::endDay(World& world) const
{
	std::ranges::for_each(world.players(), &Player::touch);
	call(days, world);
	for (Player* player : world.players()) {
		call(playerDays, *player);
	}
}

void Answers::add(std::string_view name, std::size_t arguments, Answer answer)
{
	const Message& request = messageNamed(name);
	// The check wraps every answer and searches nested lists and records too, so the features
	// needn't test lengths themselves.
	const auto checked = [answer = std::move(answer)](Session& session, const engine::Value& given) {
		return hasLongText(given) ? EMError::STRING_ILLEGAL : answer(session, given);
	};
	if (arguments > request.arguments.size() || !answers.emplace(request.id, checked).second) {
		throw std::invalid_argument(std::string(name) + " has fewer arguments or is answered already");
	}
}

int Answers::argument(const engine::Value& value, int)
{
	return value.toInt();
}

std::vector<Feature::Adds>& Feature::all()
{
	// Created at first use, since features in other files register during static initialisation,
	// in no fixed order between files.
	static std::vector<Adds> all;
	return all;
}

} // namespace practice
