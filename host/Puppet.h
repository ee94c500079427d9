#pragma once

#include "host/Outfit.h"
#include "host/Poses.h"

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {
class Canvas;
class Picture;
} // namespace engine

// A figure whose parts turn around their joints.
class Puppet {
public:
	explicit Puppet(Outfit worn) : outfit(std::move(worn)) {}

	// Draws it looking to the right, with its feet at the origin of the place.
	void draw(engine::Canvas& canvas, const engine::Transform& place, const Pose& pose, engine::Color tint) const;
	// Paints its parts in the background.
	void prepare() const;
	// The size without weapon and feathers.
	engine::Size size() const;
	// The movements with which it uses its weapon; at least one.
	const std::vector<std::string>& strikes() const { return outfit.strikes; }

	// Pictures of its head and of the whole figure.
	std::shared_ptr<const engine::Picture> icon() const;
	std::shared_ptr<const engine::Picture> portrait() const;

private:
	struct Part {
		std::shared_ptr<const engine::Picture> picture;
		engine::Rect area; // around its joint
	};
	using Show = std::function<void(const std::string& layer, const engine::Transform& place)>;

	bool rides() const { return outfit.layers.contains("steed"); }
	static Part partOf(const engine::Drawing& drawing);
	const Part& part(const std::string& layer) const;
	std::optional<engine::Rect> beingArea() const;
	// Calls the function for each layer from back to front.
	void arrange(const Pose& pose, const Show& show) const;

	Outfit outfit;
	// Measured when they are first needed, because that takes as long as painting them.
	mutable std::map<std::string, Part, std::less<>> parts;
};

// The puppet for the name of a skeleton.
const Puppet& puppet(std::string_view skeleton);
