/*
 * Shows what the next quality brings a beauty and what it costs, and sends the request that raises
 * her. refresh chooses between the view for the highest quality and the one for the next step;
 * both it and breakThrough take the costs from step, the row for her present quality. After a
 * success the panel first calls grown, then looks the beauty up again and passes her to celebrate.
 */
#include "kq/component/dialog/Breakthrough.h"
#include "kq/component/item/Costs.h"
#include "kq/dm/BeautyDM.h"
#include "kq/dm/BeautyQualityDM.h"
#include "kq/interact/InteractBeauty.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/beauty/BeautyPanel.h"
#include "kq/model/reddots/Dots.h"
#include "kq/model/reddots/Marks.h"
#include "kq/rules/Quality.h"
#include "kq/util/Quality.h"
#include "vtk/em/EMRowName.h"
#include "vtk/locale/LocaleGlobal.h"

namespace {

class BeautyBreakthrough : public BeautyPanel {
public:
	explicit BeautyBreakthrough(std::function<void()> grown);

private:
	void refresh() override;
	// Nothing for a quality from which she can't rise.
	Found<BeautyQualityDM> step() const { return beauty->beautyDM->qualities[beauty->emQuality]; }
	void breakThrough();

	const std::function<void()> grown;
};

void celebrate(const LevelBeautyDM& raised)
{
	const BeautyDM& row = *raised.beautyDM;
	// She already has the new quality here, so the old one is found by stepping down. Without a
	// lower quality her present one is used.
	const int before = Utils::getHeroQualityPre(raised.emQuality).value_or(raised.emQuality);
	showBreakthrough({.quality = raised.emQuality,
	                  .name = row.name,
	                  .skeleton = row.skeleton,
	                  .country = row.country,
	                  .changes = {{.name = LocaleGlobal::getRowName(EMRowName::Linger),
	                               .before = static_cast<double>(raised.getMaxLingerTimesByEMQuality(before)),
	                               .after = static_cast<double>(raised.getAllLingerTimes())}}});
}

BeautyBreakthrough::BeautyBreakthrough(std::function<void()> grown)
    : BeautyPanel("Panel_Breakthrough"), grown(std::move(grown))
{
	control("T_Label_Highest").setText(LocaleGlobal::Meiren);
	onRelease("T_Btn_Breakthrough", [this] { breakThrough(); });
}

void BeautyBreakthrough::refresh()
{
	const int quality = beauty->emQuality;
	const int next = Utils::getHeroQualityNext(quality).value_or(quality);
	// Either a missing next quality or a missing row counts as the end, so step() is sure to have
	// a row where the costs are read below.
	const bool isHighest = next == quality || !step();
	control("Panel_HighestBreakthrough").setVisible(isHighest);
	control("Panel_NextQuality").setVisible(!isHighest);
	if (!isHighest) {
		control("T_Value_Name").setText(Utils::getNameByquality(next, beauty->beautyDM->name));
		control("T_Value_Name").setTextColor(Utils::getColorByquality(next));
		// Only the gain is shown: if she may linger 20 times now and 35 at the next quality, the
		// label reads +15.
		const int more = beauty->getMaxLingerTimesByEMQuality(next) - beauty->getAllLingerTimes();
		control("T_Value_More").setText("+" + std::to_string(more));
		Costs(step()->costs).showOn(control("T_Panel_Costs"));
	}
	Utils::setReddot(control("T_Btn_Breakthrough"), dots::canQualityUp(*beauty));
}

void BeautyBreakthrough::breakThrough()
{
	// The index is copied at the tap, so the request and the celebration concern the same beauty
	// even if the panel has been given another one since.
	Costs(step()->costs).cover(whileHere([this, index = beauty->beautyIndex] {
		ask(InteractBeauty::getInstance().qualityBeauty(index),
		    {.onSuccess =
		         [this, index](const Event&) {
			         grown();
			         if (const auto raised = InteractUser::getInstance().getLevelBeautyDM(index)) {
				         celebrate(*raised);
			         }
		         },
		     .changes = &User::beauty});
	}));
}

} // namespace

std::shared_ptr<BeautyPanel> beautyBreakthrough(std::function<void()> grown)
{
	return engine::make<BeautyBreakthrough>(std::move(grown));
}
