#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/store/kept.h"
#include "state/ctrl.h"

namespace engine {
class Cells;
}

// What helps a lord in the Atlantis war, as far as the city's boosts tell of it: skills that he used, boosts of the map, and those that
// places and bosses gave him or his team. Cheats grant them until the war is fought.

/// A line of the skills' table: how it looks, and what using it does.
struct AtlantisSkill {
    int64_t skillID = 0;
    std::string name, describe, img;  // two keys and a frame
    int quality = 1, sort = 1;
    int type = 0;                 // ATLANTIS_WAR_SKILL_TYPE
    int64_t value = 0;            // per cent
    int64_t time = 0, count = 0;  // s that it works; times that it can be used
    void read(const engine::Cells& cells);
};

struct UsedAtlantisSkill {
    int64_t skillId = 0, time = 0;  // when it was used last
    int64_t useCount = 0;
    KEPT(skillId, time, useCount)
};

/// On the battlefield.
struct AtlantisBoost {
    int64_t effect = 0, value = 0;  // gBuffEffect, per mille
    int64_t beginTime = 0, endTime = 0;
    std::optional<int> addCount;  // it has been won so many times
    int src = 0;                  // who gave it
    KEPT(effect, value, beginTime, endTime, addCount, src)
};

class atlantisActivityCtrl : public Ctrl {
public:
    const std::vector<UsedAtlantisSkill>& getUsedSkills() const;
    static const AtlantisSkill* getSkillConfig(int64_t skillId);
    static std::optional<int64_t> skillTypeToAttr(int type);  // the boost of the map that does the same
    static int attrToSkillType(int64_t attribute);
    static int getMapBufValueType(int64_t attribute);  // 1: its value is per mille
    static int64_t getSkillIdByTypeAndValue(int type, int64_t value);
    static std::string getMapBuffDescribe(int64_t attribute, int64_t plus);
    struct BuffConfig {
        std::string icon, name, describe, describe2;  // a frame and three keys
        int itemquality = 1;
    };
    static BuffConfig getBuffConfig(int64_t effect, int src);
};

class mapBuffCtrl : public Ctrl {
public:
    struct MaxBuff {
        int64_t plus = 0;
    };
    std::vector<int64_t> getMapBuff(int64_t mapId) const;
    std::optional<MaxBuff> getMaxBuff(int64_t mapId, int64_t buffId) const;  // the strongest of his team
};

class atlantisWarCtrl : public Ctrl {
public:
    const std::vector<AtlantisBoost>& getPlayerBuffList() const;
    const std::vector<AtlantisBoost>& getAtlentisWarData() const;  // of his team
    /// Lowest level of troops that may hold a place; 0: any.
    int getOccupyQueueArmyMinLv() const;
};
