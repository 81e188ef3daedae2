#pragma once
#include <optional>
#include <string>
#include <vector>

#include "state/ctrl.h"

/// The art that the player's city is built in, and what a tap on its buildings offers.
class factionCtrl : public Ctrl {
public:
    int getFactionId() const;                              // FACTION_TYPE
    std::string getBuildImgWithNation(int64_t bid) const;  // frame; empty for what is no building

    /// Operations of a building as ids of ring buttons: when it is idle, at work, being built.
    struct Tips {
        std::string BuildingName;   // text key
        int CityBuildingState = 1;  // EnumCityBuildingStates
        std::vector<int64_t> NormalOperateList, TrainingOperateList, CoolingOperateList;
    };
    std::optional<Tips> getCityBuildTipsInfo(int64_t bid) const;

    struct Button {
        int64_t id = 0;
        std::string OpName, PicFile, Desc;  // BOP_NAME, frame, text key
        int OpSortIndex = 0;
    };
    const Button* getBuildTipButtonCfgById(int64_t btnId) const;  // null for none
    const Button* getButtonByOpName(std::string_view operation) const;
};
