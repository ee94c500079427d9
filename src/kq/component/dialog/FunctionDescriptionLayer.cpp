#include "kq/dm/FunctionDescDM.h"
#include "kq/layer/Layer.h"
#include "kq/layer/Screens.h"
#include "kq/model/PubModel.h"
#include "vtk/em/EMFunction.h"

#include "engine/Controls.h"
#include "engine/Lists.h"

namespace {

// The rules of a feature (EMFunction), in a text that scrolls if it is long.
class FunctionDescriptionLayer : public Layer {
public:
	explicit FunctionDescriptionLayer(int em_function);
};

} // namespace

FunctionDescriptionLayer::FunctionDescriptionLayer(int em_function)
{
	addLayout("DailyMission_ActiviteRuler");
	auto& area = control<engine::ScrollView>("T_ActivitiveRulerContaine");
	const auto text = engine::make<engine::Text>("", 20);
	text->setContentSize({area.contentSize().width, 0});
	if (const auto rules = PubModel::getInstance().getFunctionDesc(em_function)) {
		text->setText(rules->desc);
	}
	area.setInnerSize(text->contentSize());
	text->setAnchor({0, 1});
	text->setPosition({0, area.innerSize().height});
	area.addChild(text);
	onRelease("T_BtnKnow", ClickSound::Close, [this] { removeFromParent(); });
}

static const ScreenEntry<FunctionDescriptionLayer, int> entry("FunctionDescriptionLayer", EMFunction::style);
