/*
 * Tests enchantments from three sides: the page with its prices, locks and choice between two
 * pairs, the server's draws and refusals, and the strength that the lord gains. The first pair of
 * a slot is worn at once, while a later draw waits in newEnchantments until it is saved. Pairs
 * belong to the slot and not to the piece in it, so they outlast a change of equipment. Tests of
 * the page call visit first, since it finds the player whom supply and the other helpers use. A
 * PlainClient replaces the page where hundreds of draws are needed.
 */
#include "kq/dm/EquipDM.h"
#include "kq/dm/LevelEquipDM.h"
#include "kq/interact/InteractEquip.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/player/RoleProp.h"
#include "kq/rules/Lords.h"
#include "practice/SamplePlayer.h"
#include "practice/Snapshot.h"
#include "tests/PlainClient.h"
#include "tests/Play.h"
#include "tests/TemporaryFolder.h"
#include "vtk/dp/PVPRank.h"
#include "vtk/em/EMEquip.h"
#include "vtk/em/EMError.h"
#include "vtk/em/EMProp.h"
#include "vtk/em/EMPropType.h"
#include "vtk/em/EMProperties.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/locale/Refusal.h"
#include "vtk/packed/Enchantments.h"
#include "vtk/packed/Slot.h"

#include <map>
#include <set>

namespace {

constexpr int weapon = EMEquip::WU_QI_ADD_ATTACK_PHYSICS;
constexpr int stone = EMProp::ADD_ATTACK_PHYSICS_FUMO_STONE;

// A lord of level 30 in the smithy, with enough of everything for a hundred enchantments.
class Enchanting : public Play {
public:
	// A second object with the same folder goes on with what the first one has saved, which is how
	// a restart is played.
	explicit Enchanting(const std::filesystem::path& folder = {}) : Play(2, folder) {}
	// gtest leaves this function abstract. Defining it lets a plain TEST create the fixture as an
	// ordinary object, even twice.
	void TestBody() override {}

	void visit()
	{
		play("lv30");
		player = &server.player("lv30");
	}

	void openPage()
	{
		open("EquipsLayer", 2, weapon);
		moment();
	}

	void supply()
	{
		player->coin = 1000000;
		player->money = 10000;
		// The first list is what the player gives, so the stones cost nothing. At 2 stones and
		// 4000 coins each, a hundred enchantments take all 200 stones and 400000 coins.
		player->trade({}, {{.em_properties = EMProperties::PROP, .id = stone, .count = 200}});
		moment();
	}

	void moment() { wait(0.4); }
	void press(const char* button)
	{
		tap(button);
		moment();
	}

	// Refers to the server's record, which changes with each save. A test that wants to compare
	// has to copy the pair first.
	packed::Enchantments& worn() { return *player->equipEnchantments[weapon]; }
	// Counts on the client's side, unlike coin and money, which the tests read from the server's
	// player. A price check therefore also shows that the client has learned of the loss.
	int stones() { return InteractUser::getInstance().getPropCount(stone); }

	// What the page shows of the worn pair.
	std::string shownPair()
	{
		return text("T_Text_Property_1") + text("T_Value_Property_Add_1") + " " + text("T_Text_Property_2") +
		       text("T_Value_Property_Add_2");
	}
	// What it should show.
	static std::string described(const packed::Enchantments& pair)
	{
		std::string all;
		for (const auto& [em_propType, level] : pair.properties) {
			// Relies on the order of the constants: kinds from ATTACK_MAGIC_PERCENT on are
			// percentages. HIT 1 with HP_PERCENT 2 becomes 命中+1 生命+2%, in the form of shownPair.
			const bool isPercent = em_propType >= EMPropType::ATTACK_MAGIC_PERCENT;
			all += (all.empty() ? "" : " ") + LocaleGlobal::getPropertyName(em_propType) + "+" + std::to_string(level) +
			       (isPercent ? "%" : "");
		}
		return all;
	}

	practice::Player* player = nullptr;
};

class EnchantingPage : public Enchanting {};

} // namespace

TEST(Enchantments, StayWithTheSlotAlsoAfterARestart)
{
	// Has to outlive both runs, as the second one finds the player's record here.
	const TemporaryFolder folder;
	packed::Enchantments kept;
	std::string seen;
	double fightValue = 0;
	CreatureSheet sheet;
	{
		// The block ends the first run before the second one opens the folder. What is compared
		// later is copied to the variables outside.
		Enchanting first(folder);
		first.visit();
		*first.player->usedEquips[weapon] = {practice::newEquip(22, first.server.design())};
		*first.player->items[1] = {practice::newEquip(27, first.server.design())};
		first.supply();
		first.openPage();
		EXPECT_TRUE(first.shown("T_Panel_EnchantProperty_None"));
		EXPECT_FALSE(first.shown("T_Btn_Lock_Property_1"));
		first.press("EquipUI_Enchant/T_Btn_Enchant");
		EXPECT_EQ(first.toast(), "装备附魔成功");
		EXPECT_FALSE(first.shown("Panel_ResetInfo")) << "there is nothing to choose yet";
		EXPECT_EQ(first.shownPair(), Enchanting::described(first.worn()));

		const packed::Enchantments old = first.worn();
		first.press("EquipUI_Enchant/T_Btn_Enchant");
		EXPECT_TRUE(first.shown("Panel_ResetInfo"));
		first.press("EquipUI_Enchant/T_Btn_Cancel");
		EXPECT_FALSE(first.shown("Panel_ResetInfo"));
		EXPECT_EQ(first.worn(), old);

		first.press("T_Btn_Lock_Property_2");
		// A draw may happen to repeat the old pair, all the more with one property locked. Without
		// the loop, the comparison after saving would sometimes fail by chance.
		do {
			first.press("EquipUI_Enchant/T_Btn_Enchant");
		} while (first.player->newEnchantments.pair == old);
		first.press("T_Btn_Save");
		kept = first.worn();
		EXPECT_NE(kept, old);
		EXPECT_EQ(kept.properties[1], old.properties[1]) << "it was locked";

		// Puts on the piece from place 1 of the pack, which was set to 27 above.
		InteractEquip::getInstance().changeEquip(1).send();
		first.moment();
		EXPECT_EQ(first.player->usedEquips[weapon]->id, 27);
		seen = first.shownPair();
		EXPECT_EQ(seen, Enchanting::described(kept));
		// Read after the change of weapon, because the second run starts with the new piece.
		fightValue = RoleProp::getRoleProperties().fightValue;
		sheet = RoleProp::getRoleProperties().levelCreature;
		first.expectSameRecords();
	}
	Enchanting next(folder);
	next.visit();
	next.openPage();
	EXPECT_EQ(next.worn(), kept);
	EXPECT_EQ(next.shownPair(), seen);
	EXPECT_EQ(RoleProp::getRoleProperties().fightValue, fightValue);
	const CreatureSheet& lord = RoleProp::getRoleProperties().levelCreature;
	for (const auto& [em_propType, level] : kept.properties) {
		// propertyMember turns the kind into a pointer to a member of the sheet, so just the two
		// enchanted properties are compared. They must also exceed 0, or two sheets without any
		// enchantment would pass.
		EXPECT_EQ(lord.*propertyMember(em_propType), sheet.*propertyMember(em_propType));
		EXPECT_GT(lord.*propertyMember(em_propType), 0);
	}
}

TEST_F(EnchantingPage, ShowsAndTakesItsPrice)
{
	visit();
	supply();
	// The second of the five slots is the weapon's.
	player->equipEnchantments = {{}, {{{{EMPropType::HIT, 1}, {EMPropType::HP_PERCENT, 2}}}}, {}, {}, {}};
	openPage();
	EXPECT_EQ(shownPair(), "命中+1 生命+2%");
	EXPECT_EQ(text("T_Text_PropertyLimit_2"), "最大:3%");
	// Presses a button and returns what that cost as coins, stones and yuanbao. A loss is a
	// positive number.
	const auto pay = [this](const char* button) {
		const auto before = std::tuple(player->coin, stones(), player->money);
		press(button);
		return std::tuple(std::get<0>(before) - player->coin, std::get<1>(before) - stones(),
		                  std::get<2>(before) - player->money);
	};
	// A draw costs 4000 coins and 2 stones, or 70 yuanbao instead of them. One lock adds 70
	// yuanbao to either way, so the second one rises to 140.
	EXPECT_EQ(text("T_LockRMBCost_1") + " " + text("T_RMBCost"), "0 70");
	EXPECT_EQ(pay("EquipUI_Enchant/T_Btn_Enchant"), std::tuple(4000, 2, 0));
	EXPECT_EQ(pay("T_Btn_Enchant_RMB"), std::tuple(0, 0, 70));
	press("T_Btn_Lock_Property_1");
	EXPECT_EQ(text("T_LockRMBCost_1") + " " + text("T_RMBCost"), "70 140");
	EXPECT_EQ(pay("EquipUI_Enchant/T_Btn_Enchant"), std::tuple(4000, 2, 70));
	EXPECT_EQ(pay("T_Btn_Enchant_RMB"), std::tuple(0, 0, 140));

	press("T_Btn_Lock_Property_2");
	const int asked = server.asked("enchantEquip");
	// Two locks have a price of 280, yet nobody can pay it: nothing is left to draw, so neither
	// button sends a request.
	EXPECT_EQ(text("T_LockRMBCost_1"), "280");
	press("EquipUI_Enchant/T_Btn_Enchant");
	EXPECT_EQ(toast(), LocaleGlobal::ENCHANTALLLOCKED);
	press("T_Btn_Enchant_RMB");
	EXPECT_EQ(server.asked("enchantEquip"), asked);

	press("T_Btn_Lock_Property_2");
	// One less than a draw for yuanbao costs with the lock that is left, 70 + 70.
	player->money = 139;
	moment();
	press("T_Btn_Enchant_RMB");
	EXPECT_EQ(question(), LocaleGlobal::tip_goto_recharge) << "the lock costs 70, too";
	press("T_Btn_Cancel");
	press("T_Btn_EquipBox_1");
	EXPECT_FALSE(control("T_Btn_Lock_Property_1").isSelected()) << "another piece has no locks yet";
	EXPECT_EQ(server.asked("enchantEquip"), asked);
}

TEST_F(EnchantingPage, LosesNothingWithTheConnection)
{
	visit();
	supply();
	player->equipEnchantments = {{}, {{{{EMPropType::HIT, 1}, {EMPropType::HP_PERCENT, 2}}}}, {}, {}, {}};
	openPage();
	const int before = stones();
	// Drops the answer, so the server has done the work and the client doesn't know it. The second
	// tap comes before the connection returns and must not repeat the request. After goOn the page
	// has to show the result from the server's record.
	const auto cutAfter = [this](const char* button, const char* request) {
		loseAnswerTo(request);
		tap(button);
		tapAtOnce(button);
		wait(0.5);
		goOn("lv30");
		wait(1);
	};
	cutAfter("EquipUI_Enchant/T_Btn_Enchant", "enchantEquip");
	EXPECT_EQ(stones(), before - 2);
	EXPECT_EQ(server.asked("enchantEquip"), 1);
	// A copy, because saving empties newEnchantments.
	const packed::Enchantments drawn = player->newEnchantments.pair;
	EXPECT_TRUE(shown("Panel_ResetInfo")) << "the new pair still waits";
	press("T_Btn_EquipBox_1");
	EXPECT_FALSE(shown("Panel_ResetInfo")) << "it belongs to the weapon";
	press("T_Btn_EquipBox_2");
	cutAfter("T_Btn_Save", "isSaveEnchant");
	EXPECT_EQ(worn(), drawn);
	EXPECT_EQ(player->newEnchantments, packed::NewEnchantments());
	EXPECT_FALSE(shown("Panel_ResetInfo"));
}

// Some servers don't know the request.
TEST_F(EnchantingPage, TellsThatTheServerHasNoEnchanting)
{
	visit();
	supply();
	openPage();
	// FAILED is taken to mean that the server has no enchanting, while PARAM_ERROR below keeps its
	// own text.
	server.refuse("enchantEquip", EMError::FAILED);
	press("EquipUI_Enchant/T_Btn_Enchant");
	EXPECT_EQ(toast(), LocaleGlobal::FUNNOTOPEN);
	EXPECT_TRUE(shown("T_Panel_EnchantProperty_None"));
	server.refuse("enchantEquip", EMError::PARAM_ERROR);
	press("EquipUI_Enchant/T_Btn_Enchant");
	EXPECT_EQ(toast(), refusalText(EMError::PARAM_ERROR));
}

TEST_F(EnchantingPage, DrawsTwoKindsAndSeldomTheBestLevel)
{
	PlainClient client(server);
	client.signIn("lv30");
	player = &server.player("lv30");
	// The draws are paid in yuanbao: 300 of them at 70 take 21000.
	player->money = 1000000;
	std::set<int> kinds;
	std::map<int, int> levels;
	for (int time = 0; time < 300; ++time) {
		client.ask("enchantEquip", {true, weapon, false, false, true});
		// Nothing is worn at first, so the first draw goes straight into the slot. The later ones
		// go to the waiting pair, which is never saved here.
		const auto& [first, second] = (time == 0 ? worn() : player->newEnchantments.pair).properties;
		EXPECT_NE(first.em_propType, second.em_propType);
		kinds.insert({first.em_propType, second.em_propType});
		++levels[first.level];
		++levels[second.level];
	}
	EXPECT_EQ(kinds, (std::set<int>{EMPropType::HIT, EMPropType::DODGE, EMPropType::ATTACK_MAGIC_PERCENT,
	                                EMPropType::ATTACK_PHYSICS_PERCENT, EMPropType::DEFENCE_MAGIC_PERCENT,
	                                EMPropType::DEFENCE_PHYSICS_PERCENT, EMPropType::HP_PERCENT}));
	// Has to come before the lookups below, as operator[] would add a missing level to the map.
	// The 300 draws give 600 levels, enough to show that higher ones are rarer.
	EXPECT_EQ(levels.size(), 3);
	EXPECT_GT(levels[1], levels[2]);
	EXPECT_GT(levels[2], levels[3]);
	// The server refuses these itself, whatever a page allows: two locks leave nothing to draw,
	// and 6 lies beyond the five pieces.
	EXPECT_EQ(client.ask("enchantEquip", {true, weapon, true, true, true})["em_error"], EMError::PARAM_ERROR);
	EXPECT_EQ(client.ask("enchantEquip", {true, 6, false, false, true})["em_error"], EMError::PARAM_ERROR);
}

// Others meet the lord with his enchantments in rankings and duels. What a piece can't hold rests.
TEST_F(EnchantingPage, CountForTheLordUpToTheLevelOfThePiece)
{
	visit();
	const double plain = practice::fightValueOf(*player);
	// Replaces the weapon's pair and returns the fighting value on the server. DODGE 3 stays
	// beside the tested kind, so two results differ by that kind alone.
	const auto with = [this](int em_propType, int level) {
		player->equipEnchantments = {{}, {{{{em_propType, level}, {EMPropType::DODGE, 3}}}}, {}, {}, {}};
		return practice::fightValueOf(*player);
	};
	const double best = with(EMPropType::ATTACK_PHYSICS_PERCENT, 3);
	EXPECT_GT(best, plain);
	// The piece holds level 3 at most, so 8 counts as 3.
	EXPECT_EQ(with(EMPropType::ATTACK_PHYSICS_PERCENT, 8), best);
	// Neither hit nor dodge enters the fighting value, so the constant DODGE 3 doesn't disturb the
	// comparisons above.
	EXPECT_EQ(with(EMPropType::HIT, 3), plain);
	// Goes the way by which others see the lord: the record becomes a snapshot, which is decoded
	// again. The last call of with has left HIT 3 in the slot, so the hit compared below includes
	// an enchantment.
	const RolePropertiesVO other(lords::decodeRole(PVPRank(practice::snapshotOf(*player))));
	// The lord's own client must learn of the new pair before both sides are compared.
	moment();
	EXPECT_EQ(other.levelCreature.hit, RoleProp::getRoleProperties().levelCreature.hit);
	EXPECT_EQ(other.fightValue, RoleProp::getRoleProperties().fightValue);
}

// Worth two months of work, but no more than that.
TEST_F(EnchantingPage, AddsAboutATenthWhenAllPiecesAreAtTheirBest)
{
	const practice::PlayerRecord plain = practice::samplePlayer(60, server.design());
	practice::PlayerRecord enchanted = plain;
	enchanted.equipEnchantments.resize(
	    5, {{{{EMPropType::ATTACK_MAGIC_PERCENT, 6}, {EMPropType::ATTACK_PHYSICS_PERCENT, 6}}}});
	// The factor 1.0 makes the quotient a floating-point number. A ratio of 1.1, for example, is a
	// gain of 0.1 and lies between the bounds.
	const double gain = 1.0 * practice::fightValueOf(enchanted) / practice::fightValueOf(plain) - 1;
	EXPECT_GT(gain, 0.05);
	EXPECT_LT(gain, 0.15);
}
