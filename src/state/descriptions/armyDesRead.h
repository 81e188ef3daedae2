#pragma once
#include <string>
#include <vector>

#include "base/records/ids.h"
#include "engine/object/types.h"

/// The picture with a troop's level; in Latin scripts a Roman number.
std::string VeskDGetLvImg(int level);

/// How soldiers and traps are called and look.
namespace armyDesRead {
std::string getName(ItemId id);
std::string getClassName(int type);  // of gSoldierType
std::string getDes(ItemId id);
std::string getIcon(ItemId id, bool hashForm = false);
std::string getPortrait(ItemId id);
std::string getLvImg(ItemId id);  // the badge with the level
std::string getTrapLvImg(ItemId id);
int getWarLv(ItemId id);                // 0 for none
int64_t getBuildID(ItemId id);          // the camp that trains it
int64_t getFreeWeightAndSp(ItemId id);  // load
std::string getTip(ItemId id);          // one line on what he is good for
int getStarchange(ItemId id);           // stars of his camp at which he shines, 0 for one who never does
/// He shines: he wears a warframe, or his camp has the stars.
bool hasStarArmyEffect(ItemId id);
/// How large his portrait stands in his camp, and how far from its usual place; the second of each for Byzantine players.
struct SuitConfig {
    float scale = 0.9f, scale_bzt = 0.9f;
    engine::Vec2 offset{0}, offset_bzt{0};
};
SuitConfig getArmySuitConfig(int64_t bid, int level);

// His skills, in the order in which they are shown
std::vector<int64_t> getSkill(ItemId id);
std::string getSkillName(int64_t skill);
std::string getSkillDes(int64_t skill);
std::string getSkillIcon(int64_t skill);
int getSkillLv(int64_t skill);
}  // namespace armyDesRead
