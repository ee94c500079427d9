#pragma once

class CopyDM;
class LevelBeautyDM;
class LevelEquipDM;
class LevelHeroDM;
struct LevelSkillDM;

// The rule of a red dot: whether something waits for the player behind a button or tab.
using Dot = bool (*)();

// All rules, and the questions about single heroes, pieces of equipment and so on that screens mark, too.
//
// Each group begins with the feature's button in the city. The others belong to the tabs of its screen.
namespace dots {

bool heroes();
bool heroGrowth();
bool formation();
bool canUpgrade(const LevelHeroDM& hero);
bool canBreakthrough(const LevelHeroDM& hero);
// Whether the hero can gain a star.
bool isEvolution(const LevelHeroDM& hero);

bool equipment();
bool equipUpgrade();
bool equipInlay();
bool equipCompose();
bool canUpgrade(const LevelEquipDM& equip);
bool canInlay(const LevelEquipDM& equip);
bool composeBooks();
bool composeGems();
// Whether the player can pay for composing this skill book or gem.
bool canCompose(int em_properties, int id);

bool wears();
bool skills();
// Whether the player can learn the skill or raise its level.
bool canLearn(const LevelSkillDM& skill);

bool cimelias();
bool cimeliaMelting();
bool cimeliaPlaces();

bool beauties();
bool beautyGrowth();
bool beautyRooms();
bool canCalled(const LevelBeautyDM& beauty);
bool canQualityUp(const LevelBeautyDM& beauty);
bool canLinger(const LevelBeautyDM& beauty);

// The activity hub, which has two buttons in the city.
bool activityHub();
bool firstCharge();
bool moneyFund();
bool monthCard();
bool sevenDaysFund();

bool welfareHub();
bool meal();
bool onlinePack();
bool levelPack();
bool sevenDaysPack();

bool campaign();
bool eliteStages();
// Whether the player can fight the elite stage of a chapter.
bool canfight(const CopyDM& chapter);

bool trials();
bool castleAttack();
bool castleDefence();
bool heroBoss();
bool endless();

bool guild();
bool guildApplications();
bool guildTraining();

bool arena();
bool dailyTasks();
bool recruiting();
bool rewardBox();
bool siege();
bool styles();

} // namespace dots
