#pragma once
#include <map>

#include "base/records/army.h"
#include "state/ctrl.h"

/// The player's soldiers, traps and wounded, and his line-ups.
class armyCtrl : public Ctrl {
public:
    using Counts = std::map<ItemId, int64_t>;
    int64_t getArmyCount(ItemId id, int which) const;  // ARMY_OPTYPE
    int64_t getArmyCountByLv(int type, int lv) const;
    std::vector<ItemId> getArmyIDList() const;
    Counts getArmyList() const;
    Counts getTrapList() const;
    int64_t getTotalArmyCount() const;  // soldiers, wherever they are
    int64_t getInnerCityNormalArmy() const;
    int64_t getTrapTotalCount() const;
    int64_t getTotalWoundedArmyCount() const;
    double getTotalArmyCostFood() const;  // an hour
    Counts getWoundedArmy(std::optional<int> warType = {}) const;
    int64_t getComingWoundedCount(std::optional<int> warType = {}) const;  // with his marches; they have beds in that hospital
    std::string whyNoneToHeal(std::optional<int> warType = {}) const;      // in his words
    std::optional<int64_t> getCuringArmyCount(int64_t queueType) const;
    int64_t getHostpitalPyramidWarCDQueueTime() const;          // s
    std::optional<TroopCount> getTrainArmy(int64_t bid) const;  // finished, waiting in the building
    bool isCanPromote(ItemId id) const;
    bool isCanWearWarframe(ItemId id) const;  // such a soldier can; whether there are any warframes is another question
    struct Kind {
        int lv = 0;
        ItemId armyid = 0;
    };
    std::map<int, Kind> getTrainMaxLvByBid(int64_t bid) const;  // the highest that it trains, by gArmyType
    std::map<int, Kind> getWarframeInfo(int64_t bid) const;     // what its best soldiers become in a warframe, by the gArmyType of those
    struct Boost {
        int64_t itemCount = 0, addCount = 0;
    };
    std::optional<Boost> getSingleAddInfo() const;  // boosted trainings left, and how many soldiers each adds
    int getArmyCompileCount() const;                // presets that may be kept
    bool hasArmyCompile(int index) const;           // with soldiers
    std::optional<std::string> getArmyCompileName(int index) const;
    int getActiveDefCompile() const;
    DefencePreset getDefCompile(int slot) const;

    /// A queue; at once: MESSAGE_ARMY_TRAIN_IMM_BACK and MESSAGE_MAINCITYVIEW_TRAIN_ARMY_IMMDIATELY_BACK.
    /// Refused: MESSAGE_MAINCITYVIEW_BUILD_TRAIN_FAILED too.
    void trainArmyReq(int64_t bid, ItemId id, int64_t count, int mode);
    void getTrainArmyReq(int64_t bid);
    void promoteArmyReq(ItemId id, int64_t count, int mode);
    void fireArmyReq(ItemId id, int64_t count, int which);
    void cureWoundedArmyReq(const Counts& troops, int mode, std::optional<int> warType = {});
    /// MESSAGE_ARMY_TEAMORGANIZE_BACKDATA.
    void getArmyCompile(int index);
    void setArmyCompile(const Counts& troops, int index, const HeroList& heroes, const ArmsInfo& arms);
    void setArmyCompileName(int index, const std::string& name);
    void setDefendCompileInfo(int slot, const ArmsInfo& arms, const HeroList& heroes);
    void activeDefendCompile(int slot);
};
