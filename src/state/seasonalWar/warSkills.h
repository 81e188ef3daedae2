#pragma once
#include <map>
#include <optional>
#include <vector>

#include "base/records/seasonalWar.h"
#include "engine/store/columns.h"
#include "state/realm/realm.h"

// Skills for the season's battles: drawn by chance into five slots, two of which come with the season's gift. They go with the season.

/// A row of atlantiswar_skill_display.csv: how it looks, and what using it does.
struct AtlantisSkill {
    int64_t skillID = 0;
    std::string name, describe, img;  // two keys and a frame
    int quality = 1, sort = 1;
    int type = 0;                 // ATLANTIS_WAR_SKILL_TYPE
    int64_t value = 0;            // per cent
    int64_t time = 0, count = 0;  // s that it works; times that it can be used
    COLUMNS(skillID, name, describe, img, quality, sort, type, value, time, count)
};
const std::vector<AtlantisSkill>& atlantisSkills();
const AtlantisSkill* findAtlantisSkill(int64_t skillId);  // null: there is none

struct UsedAtlantisSkill {
    int64_t skillId = 0, time = 0;  // when it was used last
    int64_t useCount = 0;
    KEPT(skillId, time, useCount)
};

struct WarSkills {
    static constexpr std::string_view name = "warSkills";
    int season = 0;
    std::map<int, SkillSlot> slots;  // 1 to 5; an empty one has no entry
    std::map<int, int64_t> candidates;
    int draws = 0;
    bool hasGift = false;  // all slots are open
    std::vector<UsedAtlantisSkill> used;
    KEPT(season, slots, candidates, draws, hasGift, used)
};
inline constexpr int skillSlots = 5, freeSkillSlots = 3;

/// His skills of the running season.
const WarSkills& warSkillsOf(const Realm& realm, Uid lord);
WarSkills& changeWarSkills(Realm& realm, Uid lord);
/// What still works of those that he used, by gBuffEffect, per mille.
std::map<int64_t, int64_t> workingSkills(const Realm& realm, Uid lord);
std::optional<int64_t> boostOfSkillType(int type);  // none: it acts at once
int skillTypeOfBoost(int64_t effect);               // 0: none

/// There are still fights this season in which they could be used.
bool areSkillsOfUse(const Realm& realm);
ErrCode drawSkill(Realm& realm, Uid lord, int slot);
ErrCode acceptSkill(Realm& realm, Uid lord, int slot);
ErrCode useWarSkill(Realm& realm, Uid lord, int slot);
void noteSkillUse(Realm& realm, Uid lord, int64_t skillId);  // MESSAGE_ATLANTISWAR_SKILL_NOTIFY
int64_t skillRecovery();                                     // s
