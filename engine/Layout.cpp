#include "engine/Layout.h"

#include "engine/Director.h"
#include "engine/Events.h"
#include "engine/Files.h"
#include "engine/Json.h"
#include "engine/LayoutReader.h"
#include "engine/Lists.h"
#include "engine/Log.h"
#include "engine/Single.h"

#include <algorithm>

namespace engine {

namespace {

std::shared_ptr<Widget> build(const Blueprint& plan, LayoutCopy& copy)
{
	std::shared_ptr<Widget> widget = plan.create();
	widget->name = plan.name;
	if (widget->fontSize() > 0) {
		widget->setFontSize(widget->fontSize() * plan.scale);
	}
	widget->setContentSize(plan.extent);
	widget->setPosition(plan.position);
	if (plan.kind == Blueprint::Kind::Scroll) {
		static_cast<ScrollView&>(*widget).setInnerSize(plan.inside);
	}
	for (const Blueprint::Setting& setting : plan.settings) {
		setting.apply(*widget, setting.value);
	}
	copy.controls[plan.number] = widget;
	for (const Blueprint& child : plan.children) {
		std::shared_ptr<Widget> made = build(child, copy);
		const int z = made->z();
		widget->addChild(std::move(made), z);
	}
	return widget;
}

// Moves what still stands where the old places had it. What was taken out of its tree keeps its shape.
void follow(const Blueprint& before, const Blueprint& now, const LayoutCopy& copy, const Node* parent)
{
	const std::shared_ptr<Widget> widget = copy.controls[now.number].lock();
	if (!widget || (parent && widget->parent() != parent)) {
		return;
	}
	if (widget->position() == before.position) {
		widget->setPosition(now.position);
	}
	if (widget->contentSize() == before.extent) {
		widget->setContentSize(now.extent);
	}
	for (std::size_t i = 0; i < now.children.size(); ++i) {
		follow(before.children[i], now.children[i], copy, widget.get());
	}
}

template <class Test>
bool anyOf(const LayoutCopy& copy, Test test)
{
	return std::ranges::any_of(copy.controls, [&](const std::weak_ptr<Widget>& control) {
		const auto widget = control.lock();
		return widget && test(*widget);
	});
}

} // namespace

std::string_view layoutName(std::string_view file)
{
	file = file.substr(file.find_last_of('/') + 1);
	constexpr std::string_view ending = ".json";
	return file.ends_with(ending) ? file.substr(0, file.size() - ending.size()) : file;
}

bool LayoutCopy::isThere() const
{
	return anyOf(*this, [](const Widget& widget) { return !widget.isGone(); });
}

bool LayoutCopy::isRunning() const
{
	return anyOf(*this, [](const Widget& widget) { return widget.isRunning(); });
}

bool LayoutCopy::isLeaving() const
{
	return anyOf(*this, [](const Widget& widget) { return widget.isLeaving(); });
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
	events().listen(windowResized, [this](const Value&) { follow(); });
}

std::shared_ptr<Layout> Layouts::find(std::string_view file) const
{
	const auto known = kept.find(layoutName(file));
	return known == kept.end() ? nullptr : known->second;
}

std::shared_ptr<Layout> Layouts::read(std::string_view file)
{
	if (const auto known = find(file)) {
		return known;
	}
	std::string mistake;
	const std::string name(layoutName(file));
	std::optional<Value> description;
	if (const auto content = files().read("UIStudio/UI/" + name + ".json")) {
		description = readJson(*content, &mistake);
		if (!description) {
			log("broken layout \"" + name + "\": " + mistake);
		}
	}
	return add(name, description.value_or(Value::record({{"name", name}, {"kind", "panel"}})));
}

std::shared_ptr<Layout> Layouts::add(std::string_view name, const Value& description)
{
	auto layout = std::make_shared<Layout>();
	layout->root = readLayout(name, description);
	layout->timelines = description["timelines"];
	kept[std::string(layoutName(name))] = layout;
	return layout;
}

std::shared_ptr<Widget> Layouts::build(std::string_view name, const Value& description)
{
	const auto layout = add(name, description);
	return copyOf(*layout, layout->root);
}

std::shared_ptr<Widget> Layouts::load(std::string_view file)
{
	const auto layout = read(file);
	return copyOf(*layout, layout->root);
}

std::shared_ptr<Widget> Layouts::loadCell(std::string_view file, std::string_view name)
{
	const auto layout = read(file);
	const Blueprint* const plan = layout->root.find(name);
	if (!plan) {
		log("no \"" + std::string(name) + "\" in layout \"" + std::string(layoutName(file)) + "\"");
		return nullptr;
	}
	auto cell = copyOf(*layout, *plan);
	if (!plan->pos) {
		const Size size = cell->contentSize();
		cell->setPosition({cell->anchor().x * size.width, cell->anchor().y * size.height});
	}
	return cell;
}

std::shared_ptr<Widget> Layouts::copyOf(Layout& layout, const Blueprint& plan)
{
	const Size window = director().windowSize();
	if (layout.placedFor != window) {
		place(layout.root, window);
		layout.placedFor = window;
	}
	// Lists load hundreds of copies, so the old ones are looked through only now and then.
	if (layout.copies.size() >= layout.tidyAt) {
		std::erase_if(layout.copies, [](const auto& copy) { return !copy->isThere(); });
		layout.tidyAt = std::max<std::size_t>(16, layout.copies.size() * 2);
	}
	const auto& copy = layout.copies.emplace_back(std::make_shared<LayoutCopy>());
	copy->controls.resize(layout.root.count);
	return engine::build(plan, *copy);
}

void Layouts::follow()
{
	const Size window = director().windowSize();
	for (const auto& [name, layout] : kept) {
		const Blueprint before = layout->root;
		place(layout->root, window);
		layout->placedFor = window;
		for (const auto& copy : layout->copies) {
			engine::follow(before, layout->root, *copy, nullptr);
		}
	}
}

Layouts& layouts()
{
	return single<Layouts>();
}

} // namespace engine
