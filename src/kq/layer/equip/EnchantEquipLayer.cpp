/*
 * Shows the two enchantments of a piece, the new pair that may be waiting for it, and the prices
 * of another draw. UpdateDetail sets the piece and redraws all of this; the smithy calls it for
 * another piece and after each change of the player's record. enchant and choose merely send
 * requests, and a new or settled pair is read from that record on the next UpdateDetail. The locks
 * have no field of their own: their state is that of the two buttons.
 */
#include "kq/component/dialog/TipCommon.h"
#include "kq/component/item/Costs.h"
#include "kq/dm/PropertiesDM.h"
#include "kq/interact/InteractEquip.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/equip/EquipPage.h"
#include "kq/model/SoundManager.h"
#include "kq/rules/Enchanting.h"
#include "vtk/em/EMError.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/locale/Refusal.h"
#include "vtk/packed/NewEnchantments.h"

#include "engine/Text.h"
#include "engine/Timeline.h"

#include <utility>

namespace {

constexpr const char* layout = "EquipUI_Enchant";

// The beginnings of the names of the texts that show a pair of properties.
struct PairTexts {
	// showPair appends the place, counted from 1, so the second value of the worn pair goes to
	// "T_Value_Property_Add_2".
	const char* kind;
	const char* value;
	const char* limit;
};
constexpr PairTexts wornPair{"T_Text_Property_", "T_Value_Property_Add_", "T_Text_PropertyLimit_"};
constexpr PairTexts newPair{"T_Text_Property_Reset_", "T_Value_Property_Reset_", "T_Text_PropertyLimit_Reset_"};

// Gives a piece of equipment two random properties. They are drawn anew each time, except for the one that the player
// locks, and he chooses between the old pair and the new one.
class EnchantEquipLayer : public EquipPage {
public:
	EnchantEquipLayer();
	void UpdateDetail(const EquipPtr& piece) override;

private:
	void dtor() override;

	void showPair(const packed::Enchantments& pair, const PairTexts& texts);
	void showNewPair();
	// A slot above 0 means that the pair belongs to the piece on show, since showNewPair stores an
	// empty offer for any other piece.
	bool hasNewPair() const { return offered.slot > 0; }
	void showPrices();
	bool isLocked(int number) { return control("T_Btn_Lock_Property_" + std::to_string(number)).isSelected(); }
	// Adds two truth values, so the result is 0, 1 or 2.
	int locks() { return isLocked(1) + isLocked(2); }
	Costs price(bool isMoney);

	void enchant(bool isMoney);
	void choose(bool takesNew);

	// Null until the first UpdateDetail. Prices, pairs and requests read it, so none of them may
	// be used earlier.
	EquipPtr equip;
	// The new pair that waits for this piece.
	packed::NewEnchantments offered;
};

EnchantEquipLayer::EnchantEquipLayer()
{
	setContentSize(addLayout(layout).contentSize());
	for (const int number : {1, 2}) {
		onRelease("T_Btn_Lock_Property_" + std::to_string(number), ClickSound::None, [this, number] {
			// The sound depends on the new state of the lock, which is why the button is
			// registered without one. The prices follow because they depend on the number of
			// locks.
			SoundManager::getInstance().play(isLocked(number) ? ClickSound::Button : ClickSound::Close);
			showPrices();
		});
	}
	onRelease("T_Btn_Enchant", {ClickSound::Button, "EquipUI_Enchant+T_Btn_Enchant"}, [this] { enchant(false); });
	onRelease("T_Btn_Enchant_RMB", [this] { enchant(true); });
	onRelease("T_Btn_Cancel", ClickSound::Close, [this] { choose(false); });
	onRelease("T_Btn_Save", [this] { choose(true); });
}

void EnchantEquipLayer::dtor()
{
	engine::timelines().release(layout);
}

void EnchantEquipLayer::UpdateDetail(const EquipPtr& piece)
{
	// The locks are kept when the record changes or a piece of the same kind follows, so the
	// player can draw again and again with the same lock. Another kind of equipment clears them.
	if (!equip || equip->em_equip != piece->em_equip) {
		control("T_Btn_Lock_Property_1").setSelected(false);
		control("T_Btn_Lock_Property_2").setSelected(false);
	}
	// Has to come before the calls below, which all read the member.
	equip = piece;
	control("T_Panel_EnchantProperty").setVisible(equip->isEnchanted());
	control("T_Panel_EnchantProperty_None").setVisible(!equip->isEnchanted());
	showPair(equip->enchantments, wornPair);
	showNewPair();
	showPrices();
}

void EnchantEquipLayer::showPair(const packed::Enchantments& pair, const PairTexts& texts)
{
	int place = 0;
	for (const packed::Enchantment& enchantment : pair.properties) {
		const std::string number = std::to_string(++place);
		control(texts.kind + number).setText(LocaleGlobal::getPropertyName(enchantment.em_propType));
		control(texts.value + number).setText("+" + PropertiesDM::valueText(equip->GetEnchantTypeValue(enchantment)));
		control(texts.limit + number)
		    .setText(LocaleGlobal::EQUIPENCHANTPROPTERTY +
		             PropertiesDM::valueText(equip->GetEnchantTypeMaxValue(enchantment.em_propType)));
	}
}

// The new pair waits until the player has chosen, also while he looks at other pieces or doesn't play.
void EnchantEquipLayer::showNewPair()
{
	const auto waiting =
	    packed::read<packed::NewEnchantments>(InteractUser::getInstance().record().newEnchantments.text());
	// The record holds one waiting pair, and its slot names the piece it was drawn for. For any
	// other piece it counts as no offer.
	const auto now = waiting.slot == equip->packIndex ? waiting : packed::NewEnchantments();
	// Stores the new offer and compares it with the one before. UpdateDetail runs after every
	// change of the record, and without this test each of them would start the animation again.
	const bool hasChanged = std::exchange(offered, now) != now;
	control("T_Text_Choice").setVisible(!hasNewPair());
	if (hasNewPair()) {
		showPair(offered.pair, newPair);
	}
	if (hasChanged) {
		// Shown before either animation, so that a vanishing pair can be seen to leave. The
		// callback asks hasNewPair again at the end, because the offer may have changed while the
		// animation ran.
		control("Panel_ResetInfo").setVisible(true);
		engine::timelines().play(layout,
		                         hasNewPair() ? "AnimationPropertyResetAppear" : "AnimationPropertyResetDisappear",
		                         whileHere([this] { control("Panel_ResetInfo").setVisible(hasNewPair()); }));
	}
}

void EnchantEquipLayer::showPrices()
{
	control("T_LockRMBCost_1").setText(std::to_string(lockPrice(locks())));
	// Takes the first entry as the price in money, so enchantingPrice has to return at least one
	// item for that way of paying.
	control("T_RMBCost").setText(std::to_string(enchantingPrice(*equip, locks(), true).front().count));
	price(false).showOn(control("T_Panel_Costs"));
}

Costs EnchantEquipLayer::price(bool isMoney)
{
	Costs costs;
	for (const packed::Item& item : enchantingPrice(*equip, locks(), isMoney)) {
		costs.add(item);
	}
	return costs;
}

void EnchantEquipLayer::enchant(bool isMoney)
{
	// With both properties locked nothing would be drawn anew, so this is refused before any price
	// is checked.
	if (isLocked(1) && isLocked(2)) {
		return showCommonTip(LocaleGlobal::ENCHANTALLLOCKED);
	}
	if (!price(isMoney).cover()) {
		return;
	}
	// The request silences the usual message on refusal, so this is the one that the player sees.
	// FAILED has a text of its own; other codes get the common one.
	const auto tellWhy = [](const Event& reply) {
		const int code = resultCode(reply.values());
		showCommonTip(code == EMError::FAILED ? LocaleGlobal::FUNNOTOPEN : refusalText(code));
	};
	ask(InteractEquip::getInstance().enchantEquip(true, equip->packIndex, isLocked(1), isLocked(2), isMoney),
	    {.onSuccess = [](const Event&) { showCommonTip(LocaleGlobal::EQUIPENCHANTUP); },
	     .onRefusal = tellWhy,
	     .refusal = Refusal::Silence,
	     .changes = isMoney ? &User::money : &User::coin});
}

void EnchantEquipLayer::choose(bool takesNew)
{
	// Without a pair on offer for this piece, both buttons do nothing.
	if (hasNewPair()) {
		ask(InteractEquip::getInstance().isSaveEnchant(takesNew), {.changes = &User::newEnchantments});
	}
}

} // namespace

std::shared_ptr<EquipPage> EquipPage::enchant()
{
	return engine::make<EnchantEquipLayer>();
}
