#include "app/common/helpers/uiManager.h"

#include <algorithm>

#include "app/common/helpers/panels.h"

void uiManager::show(std::string_view name, const engine::Value& record) {
    static constexpr std::pair<std::string_view, std::string_view> ours[] = {
        {"AllianceJoinView", "allianceJoinView"}, {"GetWayPopBox", "commonSourceGuideView"}, {"WarGemMain", "wargemView"},
        {"WarGemCompose", "wargemCompositeView"}, {"wiseTutorBuffPop", "offerBuffPop"},      {"ArisanHouseBuffPop", "offerBuffPop"},
        {"RadiantDecreeBuffPop", "offerBuffPop"},
    };
    const auto* known = std::ranges::find(ours, name, [](const auto& each) { return each.first; });
    VeskDOpenPanel(known == std::end(ours) ? name : known->second, record);
}
