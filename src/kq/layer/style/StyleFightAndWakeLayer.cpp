/*
 * Shows one hall of the temple: the boss the player faces there with his drops, and the list of
 * the hall's relations. The constructor binds the buttons and follows fields of the user's record,
 * and each half of the screen has its own painting method, showBoss() or showRelations(). The
 * buttons send requests through InteractHero and don't paint anything themselves, so what the
 * player sees comes from the record. A fight is the exception: its reply leads out of this screen
 * into the battle scene.
 */
#include "kq/component/dialog/TipCommon.h"
#include "kq/component/dialog/TipsWnd.h"
#include "kq/component/frame/CommonTitleLayer.h"
#include "kq/component/frame/Unit.h"
#include "kq/component/hero/HeroShowUnit.h"
#include "kq/component/item/Costs.h"
#include "kq/component/list/ScrollViewAsync.h"
#include "kq/dm/CopyDM.h"
#include "kq/dm/HeroDM.h"
#include "kq/dm/HeroInfoDM.h"
#include "kq/dm/LevelDM.h"
#include "kq/dm/PropertiesDM.h"
#include "kq/dm/StyleDM.h"
#include "kq/dm/StyleRelationDM.h"
#include "kq/interact/InteractHero.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/style/TempleIcon.h"
#include "kq/layer/style/TempleLayer.h"
#include "kq/model/PubModel.h"
#include "kq/model/reddots/Marks.h"
#include "kq/rules/Attempts.h"
#include "kq/scene/SceneManager.h"
#include "kq/util/Quality.h"
#include "kq/vo/ItemVO.h"
#include "kq/vo/zkLevelCreatureVO.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/packed/StyleLevel.h"
#include "vtk/pub/PubDesignGlobal.h"

#include "engine/Text.h"

#include <algorithm>

using engine::numberText;
using engine::Widget;

namespace {

// A hall of the hero temple. On the left waits a boss who drops the cards of heroes. On the right are the relations
// that the player awakens with these cards, each for a lasting bonus.
class StyleFightAndWakeLayer : public TempleLayer {
public:
	explicit StyleFightAndWakeLayer(Found<StyleDM> hall);

private:
	// Null if the record names no stage of this hall.
	Found<LevelDM> stage() const;
	int hallId() const { return hall->id; }
	// Never below zero. Both the label and the choice between a free and a paid change in
	// changeBoss() use this number.
	int freeChangesLeft() const;

	void showBoss();
	void changeBoss();
	void sendChange(bool isPaid);
	void fight();

	void showRelations();
	void fillRelation(Widget& cell, const StyleRelationDM& relation);

	// Must stay declared before the relations, because members are built in this order and the
	// relations are read from the hall. The constructor's own parameter has already been moved
	// from by then.
	const Found<StyleDM> hall;
	// They keep their places while the screen is open.
	const Rows<StyleRelationDM> relations;
	ScrollViewAsync list;
};

StyleFightAndWakeLayer::StyleFightAndWakeLayer(Found<StyleDM> given)
    : hall(std::move(given)), relations(InteractUser::getInstance().getSortedRelationDMs(hall->relations))
{
	// The layout comes first, since the controls named below are looked up by name in it.
	addLayout("LayoutUi_HeroChoose");
	CommonTitleLayer::addTo(*this, {.title = hall->name});
	onRelease("T_Btn_Refresh", [this] { changeBoss(); });
	onRelease("T_Btn_Fight", {ClickSound::Button, "LayoutUi_HeroChoose+T_Btn_Fight"}, [this] { fight(); });
	onRelease("T_Btn_General", [this] { addChild(createScreen("StyleHeroesList")); });
	onRelease("T_Btn_Exchange", [this] { addChild(createScreen("StyleShopLayer")); });
	// Places in the list count from 1, and these rows are indexed by the same number, so the place
	// is passed on as it is. A vector would need one less, as in StyleHeroesList.
	list.fill(control<engine::ScrollView>("T_Panel_gdrq"),
	          {relations.size(), "LayoutUi_HeroChooseUnit", "Panel_All",
	           [this](Widget& cell, int place) { fillRelation(cell, *relations[place]); }},
	          1, {.spaceY = 6});
	watchTickets();
	follow({&User::styleTicket},
	       [this] { Utils::setReddot(control("T_Btn_Fight"), InteractUser::getInstance().record().styleTicket > 0); });
	// This record holds both the number of the stage and the count of changes, so showBoss()
	// paints the two together.
	follow({&User::hero_styleLevel}, [this] { showBoss(); });
	// The first field decides which relations are awake and the second holds the cards. Either one
	// can alter the buttons in the list.
	follow({&User::hero_style, &User::hero_stylePackage}, [this] { showRelations(); });
}

// Works in two steps: the hall's level_id picks a list of stages, and the player's record for this
// hall picks one of them. The result is looked up anew at each call, so it follows a change of
// boss.
Found<LevelDM> StyleFightAndWakeLayer::stage() const
{
	const auto stages = PubModel::getInstance().getStyleLevelById(hall->level_id);
	return stages ? stages->levels[InteractUser::getInstance().getStyleLevelInfoById(hallId()).id] : nullptr;
}

// The record counts the changes already made, which can go past the free ones once the player
// pays. The lower bound then gives 0 instead of a negative number.
int StyleFightAndWakeLayer::freeChangesLeft() const
{
	return std::max(0, freeBossChangesLeft(InteractUser::getInstance().getStyleLevelInfoById(hallId()).changes));
}

// The count of free changes is painted before the early return, so it is right even when the hall
// has no boss to show.
void StyleFightAndWakeLayer::showBoss()
{
	control("T_RefreshNumber").setText(LocaleGlobal::free_times(freeChangesLeft()));
	const auto shown = stage();
	// Either lookup can fail: the record may name no stage, or the stage a hero who isn't found.
	// Both cases end as a null boss.
	const auto boss = shown ? PubModel::getInstance().getHero(shown->boss_id) : nullptr;
	control("Panel_Boss").setVisible(boss != nullptr);
	// fight() reads the stage without a check for null, so it relies on this button being disabled
	// when there is none.
	control("T_Btn_Fight").setEnabled(boss != nullptr);
	if (!boss) {
		return;
	}
	const int quality = boss->info->quality;
	Unit::showIn(control("T_Panel_Hero"), engine::make<HeroShowUnit>(quality, boss->skeleton));
	control("T_Text_HeroName").setText(boss->name);
	control("T_Text_HeroName").setTextColor(Utils::getColorByquality(quality));
	control("T_CountryIcon").setPicture("texture/HeroCommon/Country_" + numberText(boss->info->country) + ".png");
	std::vector<engine::NodePtr> icons;
	// The drops are stored in encoded form. Each decoded item becomes one icon, in the order of
	// the stage's data.
	for (const ItemVO& drop : Rewards::decode(shown->drops)) {
		icons.push_back(templeIcon(drop));
	}
	Unit::showAll(control("T_Panel_EquipIcon"), icons);
}

// Another boss drops other cards. The first changes of each day are free.
void StyleFightAndWakeLayer::changeBoss()
{
	// Free changes are used up before money comes into play. With one left, a tap sends the
	// request at once; with none left, the player is asked about the price first.
	if (freeChangesLeft() > 0) {
		return sendChange(false);
	}
	constexpr int price = PubDesignGlobal::HERO_STYLE_CHANGE_BOSS_MONEY;
	// No request goes out here. The paid change is sent from the dialog's OK, so a player who
	// closes the question pays nothing.
	if (Costs().money(price).cover()) {
		TipsLayer::show({.title = LocaleGlobal::tip_buy_times,
		                 .text = LocaleGlobal::tip_buy_style_refresh(price),
		                 .onOk = whileHere([this] { sendChange(true); })});
	}
}

void StyleFightAndWakeLayer::sendChange(bool isPaid)
{
	// The reply is tied to hero_styleLevel, the field that showBoss() follows. That is why there
	// is no painting here.
	ask(InteractHero::getInstance().changeStyleLevelBoss(hallId(), isPaid), {.changes = &User::hero_styleLevel});
}

void StyleFightAndWakeLayer::fight()
{
	// Taken before the request and kept by the reply's handler. The scene thus gets the same stage
	// whose id was sent, even if the record changes while the server answers.
	const auto fought = stage();
	// Without a ticket the player gets a tip and no request is sent.
	if (InteractUser::getInstance().record().styleTicket <= 0) {
		return showCommonTip(LocaleGlobal::NOSTYLETICKET);
	}
	// The rewards come with the reply to the start of the fight, so the scene receives them before
	// the battle is played.
	const auto enter = [this, fought](const Event& reply) {
		SceneManager::relpaceScene("SceneStyleFight", fought->stage_levels, reply["rewards"], fought->id, false,
		                           hallId());
	};
	ask(InteractHero::getInstance().startHeroStyleLevelFight(fought->id, false),
	    {.onSuccess = enter, .mustArrive = true});
}

void StyleFightAndWakeLayer::showRelations()
{
	const InteractUser& player = InteractUser::getInstance();
	// The bonuses of the awakened relations are gathered in an otherwise empty creature, whose
	// fight value is then the worth of these bonuses alone.
	zkLevelCreatureVO bonuses;
	bonuses.add(Utils::getRelationAddById(*hall, player.getHeroStyle()));
	control("T_CombatValue").setText(numberText(bonuses.getFightValue()));
	// Awakened relations out of those in the hall: with 3 of 12 awake, the text is "3/12".
	control("T_TextNumber")
	    .setText(std::to_string(player.getRelationAwakeById(*hall)) + "/" + std::to_string(relations.size()));
	// No new size is given, because the relations are fixed when the screen is built. The cells
	// are just filled again.
	list.updateUnits();
}

void StyleFightAndWakeLayer::fillRelation(Widget& cell, const StyleRelationDM& relation)
{
	const InteractUser& player = InteractUser::getInstance();
	std::vector<engine::NodePtr> icons;
	std::string names;
	for (const engine::Value& id : relation.creature_ids.items()) {
		icons.push_back(heroCard(id.toInt()));
		const auto hero = PubModel::getInstance().getHero(id);
		// The separator goes in front of a name once there is text before it, so three heroes give
		// "A、B、C" with none at the end.
		names += (names.empty() ? "" : "、") + (hero ? hero->name : "");
	}
	Unit::showAll(engine::control(cell, "T_Panel_HeroIcon"), icons);
	engine::control(cell, "T_Text_HeroName").setText(relation.name);
	engine::control(cell, "T_Text_HeroName_2").setText("(" + names + ")");
	// Just the first property is shown, and it is read without a check, so a relation needs at
	// least one.
	const PropertiesDM& bonus = *relation.properties.first();
	engine::control(cell, "T_AttackNumber")
	    .setText(LocaleGlobal::getPropertyName(bonus.em_propType) + "+" + numberText(bonus.value));

	// Three states follow from these two values. An awake relation shows the open mark and no
	// button. One that can be awakened shows an enabled button with a red dot, and one that can't
	// shows the button disabled.
	const bool isAwake = player.isRelationAwake(relation);
	const bool canAwake = player.checkCanAwake(relation);
	engine::control(cell, "T_Open").setVisible(isAwake);
	Widget& button = engine::control(cell, "T_Btn_Active");
	button.setVisible(!isAwake);
	button.setEnabled(canAwake);
	Utils::setReddot(button, canAwake);
	// The id is copied, because the tap comes long after this call and the reference may not be
	// held until then.
	onRelease(button,
	          [this, id = relation.id] { ask(InteractHero::getInstance().activeHeroStylePartner(id), Answer()); });
}

// StyleMainView passes the hall that was tapped. The function here yields hall 1.
const ScreenEntry<StyleFightAndWakeLayer, Found<StyleDM>> entry("StyleFightAndWakeLayer",
                                                                [] { return PubModel::getInstance().getStyle(1); });

} // namespace
