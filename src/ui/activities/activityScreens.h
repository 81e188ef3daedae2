#pragma once
#include <string>
#include <string_view>

#include "engine/object/value.h"
#include "engine/store/columns.h"

namespace clientEventMgr {
/// Where a tap on an activity without a case of its own leads: res/tables/activityClicks.csv.
struct ClickRow {
    int64_t id = 0;
    std::string viewName;
    bool isFgui = false;        // it is opened through uiManager
    bool needFileName = false;  // it is made over the layout of its own name
    engine::Value param;        // for its open()
    bool checkIsOpen = false;
    int checkCastleLv = 0;
    std::string showTipIcon;  // of the tip about the castle
    bool checkHasJoinAlliance = false;
    std::string limit;  // told to the caller when a check refuses
    COLUMNS(id, viewName, checkIsOpen, checkCastleLv, checkHasJoinAlliance, limit, isFgui, needFileName, showTipIcon, param)
};
const std::vector<ClickRow>& getSingleClickEventConfig();
const ClickRow* getSingleClickEventConfig(int64_t eid);  // null: none
int castleNeededFor(int64_t eid);                        // its level; 0: any
bool isWithinReach(int64_t eid);                         // of his castle and alliance, whenever it is open

/// Opens that screen; while it isn't built, the activity's page under its name.
void openScreenOf(int64_t eid, std::string_view screen, const engine::Value& record = {}, bool needFileName = false);
/// The activity whose row opens that screen through uiManager; 0: none.
int64_t activityOfScreen(std::string_view screen);
}  // namespace clientEventMgr
