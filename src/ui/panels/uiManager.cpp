#include "ui/panels/uiManager.h"

#include <algorithm>

#include "ui/activities/activityScreens.h"
#include "ui/panels/panels.h"

std::string_view uiManager::ourNameOf(std::string_view name) {
    static constexpr std::pair<std::string_view, std::string_view> ours[] = {
        {"AllianceJoinView", "allianceJoinView"}, {"GetWayPopBox", "commonSourceGuideView"}, {"WarGemMain", "wargemView"},
        {"WarGemCompose", "wargemCompositeView"}, {"wiseTutorBuffPop", "offerBuffPop"},      {"ArisanHouseBuffPop", "offerBuffPop"},
        {"RadiantDecreeBuffPop", "offerBuffPop"}, {"AtlantisRecord", "atlantisRecordView"},
    };
    const auto* known = std::ranges::find(ours, name, [](const auto& each) { return each.first; });
    return known == std::end(ours) ? name : known->second;
}

void uiManager::show(std::string_view name, const engine::Value& record) {
    const int64_t activity = clientEventMgr::activityOfScreen(name);  // a screen that serves several is told which
    if (activity) clientEventMgr::openScreenOf(record.value("activityID", activity), ourNameOf(name), record);
    else VeskDOpenPanel(ourNameOf(name), record);
}

/// This client has no such screen, so it declines every list.
bool uiManager::offerQuickAdd(const std::vector<ItemStack>&) { return false; }
