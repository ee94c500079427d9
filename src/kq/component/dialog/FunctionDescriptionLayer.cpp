/*
 * Shows the description of a feature as a list with one text for each paragraph, and enters the
 * layer among the screens by name.
 */
#include "kq/dm/FunctionDescDM.h"
#include "kq/layer/Layer.h"
#include "kq/layer/Screens.h"
#include "kq/model/PubModel.h"
#include "vtk/em/EMFunction.h"

#include "engine/Controls.h"
#include "engine/Lists.h"
#include "engine/Text.h"

namespace {

// The rules of a feature (EMFunction), paragraph by paragraph.
class FunctionDescriptionLayer : public Layer {
public:
	explicit FunctionDescriptionLayer(int em_function);
};

} // namespace

FunctionDescriptionLayer::FunctionDescriptionLayer(int em_function)
{
	addLayout("DailyMission_ActiviteRuler");
	auto& list = control<engine::ListView>("T_ActivitiveRulerContaine");
	const auto rules = PubModel::getInstance().getFunctionDesc(em_function);
	// Without a description the list stays empty. "a\n\nb" splits into "a", "" and "b", and the
	// empty piece is skipped, so two texts are added.
	for (const std::string& paragraph : engine::split(rules ? rules->desc : "", '\n')) {
		if (!paragraph.empty()) {
			const auto text = engine::make<engine::Text>(paragraph, 20);
			text->setContentSize({list.contentSize().width, 0});
			list.addChild(text);
		}
	}
	onRelease("T_BtnKnow", ClickSound::Close, [this] { removeFromParent(); });
}

// Static, so the entry is made at program start without a call from elsewhere.
static const ScreenEntry<FunctionDescriptionLayer, int> entry("FunctionDescriptionLayer", EMFunction::style);
