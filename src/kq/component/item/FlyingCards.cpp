#include "kq/component/item/FlyingCards.h"

#include "kq/component/dialog/ShowNewHeroLayer.h"
#include "kq/component/frame/Unit.h"
#include "kq/component/item/ItemDrop.h"
#include "kq/model/SoundManager.h"
#include "kq/util/Effects.h"
#include "kq/util/Quality.h"
#include "vtk/locale/LocaleGlobal.h"

#include "engine/Actions.h"
#include "engine/Scheduler.h"
#include "host/ZKUIDisplayAPI.h"

#include <optional>
#include <utility>

namespace {

// The time between the starts of two cards, and the time that each of them flies.
constexpr double delay = 0.3;

// The cards of one reveal. Their places count from the middle of the screen, where this node stays when the window
// changes.
class FlyingCards : public engine::Node {
public:
	void add(ItemVO item, int number, engine::Point start, engine::Point place, std::function<void()> landed);

private:
	void celebrate(const NewHero& hero);
};

// Whether the hero is new can't be told from the player's record, which already contains him.
std::optional<NewHero> heroOf(const ItemVO& item)
{
	std::optional<NewHero> hero = newHeroIn(item);
	if (hero && item.em_properties == EMProperties::HERO) {
		hero->text = LocaleGlobal::NEWHEROCOMEING;
	}
	return hero;
}

} // namespace

void FlyingCards::add(ItemVO item, int number, engine::Point start, engine::Point place, std::function<void()> landed)
{
	const std::optional<NewHero> hero = heroOf(item);
	// The props into which he was turned tell how good he was.
	if (hero && item.hero > 0) {
		item.quality = hero->quality;
	}
	const auto card = Unit::create("Tips_HeroUnit", "Tips_HeroUnit");
	showItem(engine::control(*card, "T_Panel_Icon"), item);
	engine::Widget& title = engine::control(*card, "T_Hero_Name");
	title.setText(item.fullName());
	title.setTextColor(Utils::getColorByquality(item.quality));
	title.setVisible(false);
	card->setAnchor({0.5, 0.5});
	card->setPosition(start);
	card->setVisible(false);
	addChild(card);

	// The actions end with the card, so they may refer to it.
	const auto appear = [this, hero, &shown = *card] {
		SoundManager::getInstance().playEffect("tishi_recruit_2");
		shown.setVisible(true);
		if (hero) {
			celebrate(*hero);
		}
	};
	const auto land = [&shown = *card, &title, isHero = item.em_properties == EMProperties::HERO,
	                   landed = std::move(landed)] {
		title.setVisible(true);
		if (isHero) {
			// His light shines behind the names of the other cards.
			shown.setZ(-1);
			constexpr double lightSize = 0.55;
			Utils::addEffect(engine::control(shown, "T_Panel_Light"), "ui_guangmang", "animation", true)
			    .setScale(lightSize);
		}
		if (landed) {
			landed();
		}
	};
	card->run(engine::sequence(engine::wait(number * delay), engine::call(appear),
	                           engine::together(engine::rotateBy(delay, 720), engine::moveTo(delay, place)),
	                           engine::call(land)));
}

// The whole screen stands still until the hero has been seen. His entrance would be slower if its lights turned, too.
// He comes with the next frame, in which only he is new and has to be painted.
void FlyingCards::celebrate(const NewHero& hero)
{
	engine::Node* screen = this;
	while (screen->parent()->parent()) {
		screen = screen->parent();
	}
	screen->pause();
	const auto show = [hero, screen] {
		showNewHero(hero, engine::whileAlive(screen->life(), [screen] { screen->resume(); }));
	};
	engine::scheduler().once(0, show, screen->life());
}

void showCards(engine::Node& screen, const std::vector<ItemVO>& items,
               const std::function<engine::Point(int number)>& placeOf, std::function<void()> whenDone)
{
	const auto cards = engine::make<FlyingCards>();
	screen.addChild(cards);
	if (items.empty()) {
		return cards->run(engine::call(std::move(whenDone)));
	}
	const engine::Size size = screen.contentSize();
	const engine::Point middle{size.width / 2, size.height / 2};
	cards->setPosition(middle);
	const int count = static_cast<int>(items.size());
	for (int number = 1; number <= count; ++number) {
		cards->add(items[number - 1], number, {0, size.height * 3 / 10}, placeOf(number) - middle,
		           number == count ? whenDone : nullptr);
	}
}
