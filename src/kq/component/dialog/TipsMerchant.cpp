#include "kq/component/dialog/TipsMerchant.h"

#include "kq/component/frame/Windows.h"
#include "kq/layer/Layer.h"
#include "kq/model/hub/SharedValues.h"
#include "vtk/em/EMActivityViewType.h"

#include "engine/Timeline.h"

namespace {

constexpr const char* layout = "TipsMerchant";

// A merchant with rare goods has appeared after a fight. The player can go to his shop at once.
class TipsMerchant : public Layer {
public:
	TipsMerchant()
	{
		addLayout(layout);
		// He can be tapped when he has arrived.
		engine::timelines().play(layout, "Animation", whileHere([this] { connect(); }));
	}

private:
	void dtor() override { engine::timelines().release(layout); }

	void connect()
	{
		onRelease("T_Btn_Close", ClickSound::None, [this] { removeFromParent(); });
		onRelease("T_Btn_Go", ClickSound::None, [this] {
			removeFromParent();
			openWindow("FuliMainLayer", EMActivityViewType::SUPER_MYSTERY_SHOP);
		});
	}
};

const ScreenEntry<TipsMerchant> entry("TipsMerchant");

} // namespace

void noteMerchant(const Event& reply)
{
	SharedValues::getInstance().is_hit_superMysteryShop |= reply["is_hit_superMysteryShop"].flag();
}

void showMerchant()
{
	if (std::exchange(SharedValues::getInstance().is_hit_superMysteryShop, false)) {
		openWindow("TipsMerchant");
	}
}
