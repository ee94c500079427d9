/*
 * Turns packed items and drops into full item values and answers questions about them through the
 * item's row in ItemKind. The constructor fills in general values first and lets the kind's
 * describe refine them; a drop is converted to a packed item and takes the same path. Rewards
 * decodes whole lists with these constructors.
 */
#include "kq/vo/ItemVO.h"

#include "kq/dm/DropDM.h"
#include "kq/dm/DropItem.h"
#include "kq/dm/PropFromDM.h"
#include "kq/dm/Rows.h"
#include "kq/vo/ItemKind.h"
#include "vtk/em/EMProperties.h"
#include "vtk/em/EMQuality.h"
#include "vtk/locale/LocaleGlobal.h"

#include "engine/Log.h"

namespace {

std::string iconOf(const ItemKind& kind, int id)
{
	if (kind.icon.empty()) {
		return "";
	}
	std::string path = "texture/icon/" + std::string(kind.icon);
	if (const auto place = path.find('*'); place != path.npos) {
		path.replace(place, 1, std::to_string(id));
	}
	return path;
}

} // namespace

ItemVO::ItemVO(const packed::Item& item) : packed::Item(item)
{
	const ItemKind& kind = ItemKind::of(em_properties);
	icon = iconOf(kind, id);
	source = PropFromDM::keyOf(em_properties, id);
	if (!isCounted()) {
		count = 1;
	}
	// Has to come after icon and source, which it may replace, and after count, which coins read
	// for their quality.
	kind.describe(*this);
	// 0 means that neither the item nor its kind gave a quality.
	if (quality == 0) {
		quality = EMQuality::PURPLE;
	}
}

ItemVO::ItemVO(const DropDM& drop) : ItemVO(itemOf(drop))
{
	is_effect = drop.is_effect == 1;
}

std::string ItemVO::fullName() const
{
	switch (em_properties) {
	case EMProperties::HERO_FRAGMENT: return name + " " + LocaleGlobal::getPropertiesName(em_properties);
	case EMProperties::BEAUTY_FRAGMENT: return name + " 碎片";
	default: return name;
	}
}

const ItemCell& ItemVO::getCell(bool showsLevel) const
{
	const ItemKind& kind = ItemKind::of(em_properties);
	return showsLevel ? kind.levelCell : kind.cell;
}

std::string ItemVO::getIconFrameUrl(bool showsLevel) const
{
	return getCell(showsLevel).frame(quality);
}

bool ItemVO::isCounted() const
{
	return ItemKind::of(em_properties).owned != nullptr;
}

int ItemVO::getOwnedCount() const
{
	return isCounted() ? ItemKind::of(em_properties).owned(id) : 0;
}

std::vector<ItemVO> Rewards::decode(const engine::Value& items)
{
	const auto records = unpack<packed::Item>(items);
	return decode(std::vector<packed::Item>(records.begin(), records.end()));
}

std::vector<ItemVO> Rewards::decode(std::span<const packed::Item> items)
{
	std::vector<ItemVO> decoded;
	for (const packed::Item& item : items) {
		// Entries of kind 0 are left out silently and other unknown kinds are logged, so the
		// result may be shorter than the input.
		if (ItemKind::of(item.em_properties).em_properties != 0) {
			decoded.emplace_back(item);
		} else if (item.em_properties != 0) {
			engine::log("[ERROR]Rewards:未知的物品类型:" + std::to_string(item.em_properties));
		}
	}
	return decoded;
}

std::vector<ItemVO> Rewards::decode(const Rows<DropDM>& drops)
{
	std::vector<ItemVO> decoded;
	for (const auto& drop : drops) {
		decoded.emplace_back(*drop);
	}
	return decoded;
}
