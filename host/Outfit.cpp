/*
 * Builds the look of a figure from its skeleton's name. The name leads to a description, a list of
 * parts separated by commas, with colours before their names; the parts are then drawn in that
 * order into the layers of the outfit. For the same drawings, a name gives the same outfit each
 * time.
 */
#include "host/Outfit.h"

#include "engine/Log.h"
#include "engine/Text.h"
#include "engine/Value.h"

#include <algorithm>
#include <cstdint>

using namespace engine;

namespace {

// A part in a description, with the colours before its name.
struct Item {
	std::string name;
	std::vector<std::string> colors;
};

// Names of parts may have several words; the longest one counts.
Item itemOf(std::string_view text)
{
	Item item;
	std::string_view name = text;
	// Tries the whole text first, then takes words off the front as colours until the rest is a
	// known part. If there is a part "long coat", "red long coat" gives that part in red.
	while (!drawings("figures")["parts"][name]) {
		const auto space = name.find(' ');
		if (space == name.npos) {
			logMistake("figures have no part \"" + std::string(text) + "\"");
			return {};
		}
		item.colors.emplace_back(name.substr(0, space));
		name.remove_prefix(space + 1);
	}
	item.name = name;
	return item;
}

std::vector<Item> itemsOf(std::string_view description)
{
	std::vector<Item> items;
	for (std::string_view text : split(description, ',')) {
		// A text of spaces only has no such position; the minimum then removes all of it, and it
		// is skipped.
		text.remove_prefix(std::min(text.find_first_not_of(' '), text.size()));
		if (!text.empty()) {
			items.push_back(itemOf(text));
		}
	}
	return items;
}

// Picks one alternative in each place of a description such as "calm/stern, spear/axe/bow".
std::string choose(std::string_view description, std::string_view name)
{
	// The dice start from a hash of the name instead of chance, so a person looks the same in
	// every run.
	std::uint64_t dice = 14695981039346656037u;
	for (const char letter : name) {
		dice = (dice ^ static_cast<unsigned char>(letter)) * 1099511628211u;
	}
	std::string chosen;
	for (const std::string& place : split(description, ',')) {
		const std::vector<std::string> alternatives = split(place, '/');
		chosen += alternatives[(dice >> 32) % alternatives.size()] + ",";
		// Throws anew for each place, so that the choices don't all follow from one number.
		dice = dice * 6364136223846793005u + 1442695040888963407u;
	}
	return chosen;
}

std::string descriptionOf(std::string_view skeleton)
{
	const Value& figures = drawings("figures");
	if (const Value& being = figures["beings"][skeleton]) {
		return being.text();
	}
	if (const Value& person = figures["people"][skeleton]) {
		return "human," + person.text();
	}
	// The first kind with a word that occurs anywhere in the name wins, so the order of the kinds
	// matters.
	for (const Value& kind : figures["others"].items()) {
		const std::vector<std::string> words = split(kind["named"].text(), ' ');
		if (std::ranges::any_of(words, [&](const std::string& word) { return skeleton.find(word) != skeleton.npos; })) {
			return "human," + choose(kind["like"].text(), skeleton);
		}
	}
	return "";
}

} // namespace

Outfit outfitOf(std::string_view skeleton)
{
	const std::vector<Item> items = itemsOf(descriptionOf(skeleton));
	Drawing::Colors colors;
	// Collected before anything is drawn, so that a part can also use the colour of one that comes
	// later.
	for (const Item& item : items) {
		if (!item.colors.empty()) {
			colors[item.name] = item.colors.front();
		}
	}
	Outfit outfit;
	for (const auto& [name, own] : items) {
		const Value& part = drawings("figures")["parts"][name];
		std::vector<std::string> both = split(part["colors"].text(), ' ');
		both.resize(2);
		// Colours from the description replace the part's own from the front: "red" over "blue
		// gold" gives red and gold. The resize before makes sure that there are two, empty if
		// unknown.
		std::copy_n(own.begin(), std::min(own.size(), both.size()), both.begin());
		colors["main"] = both[0];
		colors["trim"] = both[1];
		for (const auto& [layer, shapes] : part.fields()) {
			if (shapes.size() > 0) {
				outfit.layers[layer].add(Drawing(shapes, colors));
			}
		}
		// Parts are handled in order, so the last body with a colour decides the cloth, just as
		// the last weapon decides the strikes.
		if (part["body"] && !both[0].empty()) {
			outfit.cloth = both[0];
		}
		if (part["strikes"]) {
			outfit.strikes = split(part["strikes"].text(), ' ');
			outfit.weaponAngle = part["carried"].number();
		}
		outfit.size = part["size"].number(outfit.size);
	}
	return outfit;
}
