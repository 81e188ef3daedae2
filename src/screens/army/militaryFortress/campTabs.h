#pragma once
#include "base/constants/wholeDefine.h"
#include "base/text/i18n.h"
#include "state/army/militaryFortressRead.h"
#include "ui/widgets/controls/commonTabBtn.h"

/// A tab for each gMilitaryCampType, as the camps stand in the fortress; the first is chosen, and reported before this returns.
inline void initCampTabs(commonTabBtnEX& bar, engine::Size size, engine::Fn<int> chosen) {
    commonTabBtn::Tabs tabs;
    for (const int campType : {gMilitaryCampType::ORDER_CAMP, gMilitaryCampType::CHARGE_CAMP})
        tabs.tabsetArray.push_back({.title = i18n(militaryFortressRead::getCampTitle(campType)),
                                    .tag = campType,
                                    .handle = [chosen](int tag, const std::string&) { chosen(tag); },
                                    .fontSize = 22});
    bar.setContentSize(size);
    bar.setNewStyle();
    bar.initView(tabs);
}
