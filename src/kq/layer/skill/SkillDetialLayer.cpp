#include "kq/component/item/Costs.h"
#include "kq/dm/LevelSkillDM.h"
#include "kq/dm/SkillDM.h"
#include "kq/dm/SkillLevelDM.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/PopUp.h"
#include "kq/layer/Screens.h"
#include "kq/model/GuideHandler.h"
#include "kq/util/Icons.h"
#include "vtk/em/EMSkill.h"
#include "vtk/locale/LocaleGlobal.h"

namespace {

// What a skill of the lord does at its current level, and what the next level costs.
class SkillDetialLayer : public PopUp {
public:
	// `upgrade` learns the skill or raises its level. It may be called after this dialog has closed.
	SkillDetialLayer(int em_skill, int advLevel, std::function<void()> upgrade);

private:
	void refresh();
	void study();

	const int em_skill;
	const int advLevel;
	const std::function<void()> upgrade;
	Costs costs;
	int levelRequired = 0;
};

SkillDetialLayer::SkillDetialLayer(int em_skill, int advLevel, std::function<void()> upgrade)
    : PopUp("RoleSkii_Tips", "Panel_ItemDetail", "T_Btn_Cancel", {ClickSound::Close, "RoleSkii_Tips+T_Btn_Cancel"}),
      em_skill(em_skill), advLevel(advLevel), upgrade(std::move(upgrade))
{
	onRepeat("T_BtnStudy", {ClickSound::Button, "RoleSkii_Tips+T_BtnStudy"}, [this] { study(); });
	listen(InteractUser::getInstance(), InteractUser::RECORD_CHANGED, [this] { refresh(); });
	refresh();
}

void SkillDetialLayer::refresh()
{
	const auto skill = InteractUser::getInstance().getLevelSkillDM(em_skill, advLevel);
	if (!skill) {
		return;
	}
	const SkillDM& row = *skill->skillDM;
	const bool isLearned = skill->level != LevelSkillDM::notLearned;
	const int level = isLearned ? skill->level : 0;
	const auto next = skill->level < row.maxLevel ? row.levels[skill->level + 1] : nullptr;
	control("T_Icon_Skill").setPicture(Utils::getSkillIconName(em_skill, advLevel) + ".png");
	control("T_Skill_Name").setText(row.name);
	control("T_ValueSkillLV").setText(next ? std::to_string(level) : "Max");
	if (const auto current = row.levels[level]) {
		control("T_TextItemDescription").setText(current->description);
	}

	control("T_SkillMax").setVisible(!next);
	control("T_Panel_Study").setVisible(next != nullptr);
	control("T_BtnStudy").setVisible(next != nullptr);
	control("T_BtnStudy").setText(isLearned ? LocaleGlobal::tip_level_up : LocaleGlobal::tip_study);
	if (next) {
		costs = Costs(next->required);
		levelRequired = next->level_required;
		const Costs all = Costs(costs).lordLevel(levelRequired);
		all.showOn(control("T_Panel_Study"));
		// A double click that learns the skill doesn't raise it, too.
		control("T_BtnStudy").setTakesQuickTaps(isLearned && all.isCovered());
	}
}

void SkillDetialLayer::study()
{
	// The guide goes on with the screen below.
	if (GuideHandler::getInstance().isInGuide()) {
		Close();
	}
	// The server refuses lords below the required level. They shouldn't be sold the missing books before that.
	if (InteractUser::getInstance().record().level < levelRequired) {
		upgrade();
	} else {
		costs.cover(upgrade);
	}
}

const ScreenEntry<SkillDetialLayer, int, int, std::function<void()>> entry("SkillDetialLayer", EMSkill::SKILL1, 0);

} // namespace
