#pragma once
#include <vector>

#include "base/records/league.h"
#include "ui/widgets/controls/commonTabBtn.h"

/// A tab for each of the four places; one without a legion is locked. `chosen` gets the place, at once that of `first`.
inline void showLegionTabs(commonTabBtn& bar, const std::vector<Legion>& legions, int first, engine::Fn<int> chosen) {
    commonTabBtn::Tabs tabs{.defaultClick = first};
    for (int place = 1; place <= 4; ++place) {
        commonTabBtn::Tab tab{.tag = place, .fontSize = 17, .locked = place > std::ssize(legions)};
        if (!tab.locked) {
            tab.title = legions[size_t(place) - 1].legionName;
            tab.handle = [chosen](int tag, const std::string&) { chosen(tag); };
        }
        tabs.tabsetArray.push_back(std::move(tab));
    }
    bar.initView(tabs);
}
