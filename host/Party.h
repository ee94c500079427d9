#pragma once

#include "host/Walker.h"

#include <array>
#include <memory>
#include <string>
#include <string_view>

class Street;

// Somebody on a street: a player or a person with missions.
struct Citizen {
	int id;
	std::string name;
	std::string skeleton;
};

// A player on a street with those who follow him.
class Party {
public:
	enum Follower { Beauty, Spirit };

	Party(Street& street, const Citizen& player, const Walker::Pace& pace, engine::Color titleColor,
	      engine::Point place);

	const int id;

	Walker& lord() const { return *leader; }
	// An empty skeleton removes the follower.
	void setFollower(Follower kind, std::string_view skeleton);
	void setOpacity(double opacity) const;
	// Takes everybody off the street.
	void leave() const;
	void advance(double elapsed);

private:
	engine::Point placeOf(Follower kind) const;

	Street& street;
	const std::shared_ptr<Walker> leader;
	std::array<std::shared_ptr<Walker>, 2> followers;
};
