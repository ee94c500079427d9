/*
 * Draws a cell for each advance of the lord's skills and opens the detail dialog from it. The
 * whole grid is redrawn on each RECORD_CHANGED, so no cell keeps a state of its own. Learning and
 * raising a level take the same path: a tap opens SkillDetialLayer, which gets upgrade as a
 * callback and decides when to call it.
 */
#include "kq/component/frame/CommonTitleLayer.h"
#include "kq/component/frame/Windows.h"
#include "kq/dm/LevelSkillDM.h"
#include "kq/dm/SkillDM.h"
#include "kq/dm/SkillLevelDM.h"
#include "kq/interact/InteractInfo.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/Layer.h"
#include "kq/model/SoundManager.h"
#include "kq/model/reddots/Dots.h"
#include "kq/util/Icons.h"
#include "vtk/em/EMFunction.h"
#include "vtk/locale/LocaleGlobal.h"

using engine::Widget;

namespace {

// The four skills of the lord. The player learns the advances of each one after the other and raises their levels.
class RoleSkillLayer : public Layer {
public:
	RoleSkillLayer();

private:
	void initAllSkill();
	void updateSkill(const LevelSkillDM& skill);
	void upgrade(int em_skill, int advLevel);
};

// The highest level is tested first, so a skill at 10 of 10 reads "Lv.Max" and not "Lv.10". A
// level of 0 or below gives an empty text.
std::string levelOf(const LevelSkillDM& skill)
{
	const bool isHighest = skill.level >= skill.skillDM->maxLevel;
	return isHighest ? "Lv.Max" : skill.level > 0 ? "Lv." + std::to_string(skill.level) : "";
}

RoleSkillLayer::RoleSkillLayer()
{
	addLayout("RoleSkills");
	CommonTitleLayer::addTo(
	    *this, {.title = LocaleGlobal::getFunctionName(EMFunction::skill), .guideKey = "RoleSkills+T_Btn_Back"});
	listen(InteractUser::getInstance(), InteractUser::RECORD_CHANGED, [this] { initAllSkill(); });
	initAllSkill();
}

void RoleSkillLayer::initAllSkill()
{
	for (const LevelSkillDM& skill : InteractUser::getInstance().getLevelSkillDMs()) {
		// The first test leaves out advances beyond LevelSkillDM::advances. The second is a
		// precondition of updateSkill, which reads the required level from levels[0].
		if (skill.skillDM->advLevel < LevelSkillDM::advances && skill.skillDM->levels[0]) {
			updateSkill(skill);
		}
	}
}

void RoleSkillLayer::updateSkill(const LevelSkillDM& skill)
{
	const int em_skill = skill.skillDM->emSkill;
	const int advLevel = skill.skillDM->advLevel;
	// Controls count advances from 1 and the data from 0: skill 2 with advLevel 0 has the cell
	// "2_1" and the button T_Btn_Skill_2_1.
	const std::string cell = std::to_string(em_skill) + "_" + std::to_string(advLevel + 1);
	const auto part = [this, &cell](const std::string& name) -> Widget& { return control(name + "_" + cell); };
	const auto levelRequired = skill.skillDM->levels[0]->level_required;
	const bool isLearned = skill.level != LevelSkillDM::notLearned;
	// Only an unlearned skill can be locked. If level 20 is required, a lord at 19 sees the unlock
	// text and a disabled button, and one at 20 doesn't.
	const bool isLocked = !isLearned && InteractUser::getInstance().record().level < levelRequired;
	const bool canLearn = dots::canLearn(skill);

	const std::string icon = Utils::getSkillIconName(em_skill, advLevel);
	Widget& button = part("T_Btn_Skill");
	button.setPictures(icon + ".png", icon + ".png", icon + "_F.png");
	button.setEnabled(!isLocked);
	part("Icon_SignSkill").setVisible(canLearn);
	part("Text_Name").setText(skill.skillDM->name);
	part("T_Text_Lv").setText(levelOf(skill));
	part("T_Unlock_Lv").setText(isLocked ? LocaleGlobal::levelUnlock(levelRequired) : "");
	part("T_Panel_Study").setVisible(!isLocked && skill.level < skill.skillDM->maxLevel);
	part("T_Text_Study").setText(isLearned ? LocaleGlobal::tip_level_up : LocaleGlobal::tip_study);
	part("T_Btn_Study").setVisible(canLearn);

	// Skill and advance are captured by value, since the handlers run long after this method and
	// its `skill` reference.
	const auto showDetail = [=, this] {
		openWindow("SkillDetialLayer", em_skill, advLevel, whileHere([=, this] { upgrade(em_skill, advLevel); }));
	};
	onRelease(button, {ClickSound::Button, "RoleSkills+T_Btn_Skill_" + cell}, showDetail);
	onRelease(part("T_Btn_Study"), showDetail);
}

// Success only plays a sound. The cells follow when RECORD_CHANGED runs initAllSkill.
void RoleSkillLayer::upgrade(int em_skill, int advLevel)
{
	ask(InteractInfo::getInstance().upgradeSkill(em_skill, advLevel),
	    {.onSuccess = [](const Event&) { SoundManager::getInstance().playEffect("ui_equip_levelup"); },
	     .showsSpinner = false});
}

const ScreenEntry<RoleSkillLayer> entry("RoleSkillLayer");

} // namespace
