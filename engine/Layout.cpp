/*
 * Builds widget trees from layout descriptions and keeps them in place when the window changes.
 * Layouts keeps one Layout per name; a Layout computes the places of its blueprint, caches them
 * and makes a LayoutCopy for each tree to build. The copy creates the widgets and remembers them
 * weakly, by number, together with the places it used. After a resize the cached places are
 * dropped, and copies placed in the window move by the difference between old and new places, so
 * that shifts made by code are kept.
 */
#include "engine/Layout.h"

#include "engine/Controls.h"
#include "engine/Director.h"
#include "engine/Events.h"
#include "engine/Files.h"
#include "engine/Json.h"
#include "engine/LayoutReader.h"
#include "engine/Lists.h"
#include "engine/Log.h"
#include "engine/Single.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace engine {

namespace {

constexpr double rounding = 0.001;

template <class Test>
bool anyOf(const std::vector<std::weak_ptr<Widget>>& controls, Test test)
{
	return std::ranges::any_of(controls, [&](const std::weak_ptr<Widget>& control) {
		const auto widget = control.lock();
		return widget && test(*widget);
	});
}

std::string pathOf(std::string_view name)
{
	return "UIStudio/UI/" + std::string(name) + ".json";
}

// Sets the mistake and returns none if the file is missing or broken.
std::optional<Value> readLayoutFile(std::string_view name, std::string& mistake)
{
	const auto content = files().exists(pathOf(name)) ? files().read(pathOf(name)) : std::nullopt;
	const auto description = content ? readJson(*content, &mistake) : std::nullopt;
	if (!description) {
		mistake = pathOf(name) + ": " + (content ? mistake : "is missing");
	}
	return description;
}

// The middle in the parent's coordinates, whatever the anchor: at x 10 with anchor 0, width 100
// and scale 1 it is 10 + 0.5 * 100 = 60.
Point middleOf(const Node& node)
{
	const Size size = node.contentSize();
	const Point fromAnchor = Point{0.5, 0.5} - node.anchor();
	return node.position() +
	       Point{fromAnchor.x * size.width * node.scaleX(), fromAnchor.y * size.height * node.scaleY()};
}

} // namespace

std::string_view layoutName(std::string_view file)
{
	// Without a slash the search gives npos, and npos + 1 is 0, so the whole name stays.
	file = file.substr(file.find_last_of('/') + 1);
	constexpr std::string_view ending = ".json";
	return file.ends_with(ending) ? file.substr(0, file.size() - ending.size()) : file;
}

LayoutCopy::LayoutCopy(const Blueprint& plan, std::shared_ptr<const Places> places)
    : plan(plan), controls(plan.count), places(std::move(places))
{
}

std::shared_ptr<Widget> LayoutCopy::build(const Blueprint& described)
{
	const Place& place = (*places)[described];
	std::shared_ptr<Widget> widget = described.create();
	widget->name = described.name;
	widget->setExit(described.role == Blueprint::Role::Exit);
	widget->setContentSize(place.size());
	if (described.kind == Blueprint::Kind::Scroll) {
		static_cast<ScrollView&>(*widget).setInnerSize(place.inside);
	}
	for (const Blueprint::Setting& setting : described.settings) {
		setting.apply(*widget, setting.value);
	}
	// Comes after the settings, because they may change the anchor and the font size that are read
	// here.
	widget->setPosition(place.position(widget->anchor()));
	if (place.scale != 1 && widget->fontSize() > 0) {
		widget->setFontSize(widget->fontSize() * place.scale);
	}
	// Numbers count on from that of the plan: in a plan with number 7, control 9 gets slot 2.
	controls[described.number - plan.number] = widget;
	for (const Blueprint& child : described.children) {
		std::shared_ptr<Widget> made = build(child);
		// Read before the call, because its arguments may be evaluated in any order and `made`
		// could be empty by then.
		const int z = made->z();
		widget->addChild(std::move(made), z);
	}
	return widget;
}

std::shared_ptr<Widget> LayoutCopy::control(const Blueprint& described) const
{
	const std::size_t number = described.number - plan.number;
	// A control numbered before the plan gives a negative difference, which wraps to a huge number
	// and so leads to null.
	return number < controls.size() ? controls[number].lock() : nullptr;
}

void LayoutCopy::moveTo(std::shared_ptr<const Places> next)
{
	if (next != places) {
		move(plan, *next, nullptr);
		// Replaced last, because move() still compares with the old places.
		places = std::move(next);
	}
}

// Controls that were taken out of their panel keep their size.
void LayoutCopy::move(const Blueprint& described, const Places& next, const Node* parent) const
{
	const std::shared_ptr<Widget> widget = control(described);
	if (!widget || (parent && widget->parent() != parent)) {
		return;
	}
	const Place& before = (*places)[described];
	const Place& now = next[described];
	// How far code has moved the control: planned at 100, found at 130 and next planned at 200, it
	// goes to 230.
	const Point moved = widget->position() - before.position(widget->anchor());
	widget->setPosition(now.position(widget->anchor()) + moved);
	// A size that code has changed is left alone.
	if (widget->contentSize() == before.size()) {
		resize(*widget, described, now.size());
	}
	for (const Blueprint& child : described.children) {
		move(child, next, widget.get());
	}
}

// What code has added to a panel goes on filling it, or stays in the middle of its width or height. Lists place their
// content themselves.
void LayoutCopy::resize(Widget& panel, const Blueprint& described, Size next) const
{
	const Size before = panel.contentSize();
	const Point growth{next.width - before.width, next.height - before.height};
	panel.setContentSize(next);
	if (dynamic_cast<const ScrollView*>(&panel)) {
		return;
	}
	for (const NodePtr& child : panel.children()) {
		if (std::ranges::any_of(described.children, [&](const Blueprint& each) { return control(each) == child; })) {
			continue;
		}
		const Point away = middleOf(*child) - Point{before.width / 2, before.height / 2};
		// A centred child moves by half the growth: when the width goes from 200 to 300, its
		// middle goes from 100 to 150.
		Point share{std::abs(away.x) < rounding ? 0.5 : 0, std::abs(away.y) < rounding ? 0.5 : 0};
		if (child->contentSize() == before) {
			child->setContentSize(next);
			// The anchor's share keeps the edges aligned: with anchor 0 the child stays where it
			// is, with anchor 1 it moves by the whole growth.
			share = child->anchor();
		}
		child->setPosition(child->position() + Point{growth.x * share.x, growth.y * share.y});
	}
}

// One control is enough, so a copy still counts when its outermost widget is gone but another one
// is in use.
bool LayoutCopy::isThere() const
{
	return anyOf(controls, [](const Widget& widget) { return !widget.isGone(); });
}

bool LayoutCopy::isRunning() const
{
	return anyOf(controls, [](const Widget& widget) { return widget.isRunning(); });
}

bool LayoutCopy::isLeaving() const
{
	return anyOf(controls, [](const Widget& widget) { return widget.isLeaving(); });
}

std::shared_ptr<const Places> Layout::placesInWindow()
{
	if (!inWindow) {
		const Size window = director().windowSize();
		const bool fillsWindow = !root.width && !root.height;
		Size size = fillsWindow ? window : naturalSize(root, window.width);
		// Stretches between both edges: in a window 720 high, top 20 and bottom 30 leave a height
		// of 670.
		if (root.top && root.bottom) {
			size.height = window.height - *root.top - *root.bottom;
		}
		const Size design = director().designSize();
		// Where the centred design area begins: at 160 if the window is 1600 wide and the design
		// 1280. Negative in a smaller window.
		const Point origin{(window.width - design.width) / 2, (window.height - design.height) / 2};
		inWindow = std::make_shared<Places>(place(root, size, fillsWindow ? origin : Point()));
	}
	return inWindow;
}

std::shared_ptr<const Places> Layout::placesOfCell(const Blueprint& cell, double width)
{
	auto& places = cells[{cell.number, width}];
	if (!places) {
		// The changed copy only serves to measure. The places are computed for the plan itself, by
		// which LayoutCopy looks them up.
		Blueprint sized = cell;
		if (width > 0) {
			sized.width = width;
		}
		places = std::make_shared<Places>(place(cell, naturalSize(sized, director().windowSize().width)));
	}
	return places;
}

std::shared_ptr<Widget> Layout::build()
{
	return newCopy(root, placesInWindow())->build();
}

// build() has to follow at once: until then the copy counts as no longer there, and the next
// clean-up would remove it from the list.
std::shared_ptr<LayoutCopy> Layout::newCopy(const Blueprint& plan, std::shared_ptr<const Places> places)
{
	// Lists create hundreds of copies, so those that no longer exist are removed only now and then.
	if (copies.size() >= tidyAt) {
		std::erase_if(copies, [](const auto& copy) { return !copy->isThere(); });
		// With 40 copies left the next clean-up comes at 80, with 3 left at 16.
		tidyAt = std::max<std::size_t>(16, copies.size() * 2);
	}
	return copies.emplace_back(std::make_shared<LayoutCopy>(plan, std::move(places)));
}

std::shared_ptr<LayoutCopy> Layout::newestCopy() const
{
	const auto newest = std::find_if(copies.rbegin(), copies.rend(), [](const auto& copy) { return copy->isThere(); });
	return newest == copies.rend() ? nullptr : *newest;
}

std::shared_ptr<LayoutCopy> Layout::leavingOrNewestCopy() const
{
	const auto leaving = std::ranges::find_if(copies, [](const auto& copy) { return copy->isLeaving(); });
	return leaving == copies.end() ? newestCopy() : *leaving;
}

Layouts::Layouts()
{
	// First, because code may keep a control at a place of its own.
	constexpr int priority = -1;
	events().listen(
	    windowResized, [this](const Value&) { followWindow(); }, priority);
}

std::shared_ptr<Layout> Layouts::find(std::string_view file) const
{
	const auto known = kept.find(layoutName(file));
	return known == kept.end() ? nullptr : known->second;
}

// Reads the file again even if its layout is kept, and returns "" if it is well-formed JSON.
std::string Layouts::mistakeIn(std::string_view file) const
{
	std::string mistake;
	readLayoutFile(layoutName(file), mistake);
	return mistake;
}

const Value& Layouts::styles()
{
	if (!sharedStyles) {
		std::string mistake;
		// A missing or malformed file gives none as the styles, and that is kept too, so the file
		// isn't tried again.
		sharedStyles = readLayoutFile("Styles", mistake).value_or(Value());
	}
	return *sharedStyles;
}

std::shared_ptr<Layout> Layouts::read(std::string_view file)
{
	if (const auto known = find(file)) {
		return known;
	}
	const std::string name(layoutName(file));
	std::string mistake;
	const std::optional<Value> description = readLayoutFile(name, mistake);
	if (!description) {
		logMistake(mistake);
	}
	// An empty panel takes the place of a broken layout. It is kept, so later calls find it and
	// don't log the mistake again.
	return add(name, description.value_or(Value::record({{"name", name}, {"kind", "panel"}})));
}

std::shared_ptr<Layout> Layouts::add(std::string_view name, const Value& description)
{
	auto layout = std::make_shared<Layout>();
	layout->root = readLayout(name, description, styles());
	layout->timelines = description["timelines"];
	kept[std::string(layoutName(name))] = layout;
	return layout;
}

std::shared_ptr<Widget> Layouts::build(std::string_view name, const Value& description)
{
	return add(name, description)->build();
}

std::shared_ptr<Widget> Layouts::load(std::string_view file)
{
	return read(file)->build();
}

std::shared_ptr<Widget> Layouts::loadCell(std::string_view file, std::string_view name)
{
	const auto layout = read(file);
	const Blueprint* const plan = layout->root.find(name);
	if (!plan) {
		logMistake("no control \"" + std::string(name) + "\" in layout \"" + std::string(layoutName(file)) + "\"");
		return nullptr;
	}
	const auto copy = layout->newCopy(*plan, plan->isPlaced() ? layout->placesInWindow() : layout->placesOfCell(*plan));
	const auto cell = copy->build();
	if (auto* panel = dynamic_cast<Panel*>(cell.get()); panel && !plan->isPlaced() && !plan->width) {
		// The panel keeps the layout and the copy alive through this function. The copy holds its
		// widgets weakly, so this makes no cycle.
		panel->fitWidth = [layout, copy](double width) { copy->moveTo(layout->placesOfCell(copy->plan, width)); };
	}
	return cell;
}

void Layouts::followWindow()
{
	for (const auto& [name, layout] : kept) {
		// The copies still hold the old places, which move() needs for its comparison.
		const auto before = std::exchange(layout->inWindow, nullptr);
		// Cells were measured with the old window width.
		layout->cells.clear();
		for (const auto& copy : layout->copies) {
			// Lists fit their cells themselves.
			if (copy->isAt(before)) {
				copy->moveTo(layout->placesInWindow());
			}
		}
	}
}

Layouts& layouts()
{
	return single<Layouts>();
}

} // namespace engine
