#pragma once
#include "engine/list/scrollView.h"
#include "state/city/buildMoreInfoRead.h"
#include "ui/touchBaseView.h"

class commonPopBox;
class commonTabBtnEX;

/// A building's values at every level, with the present one marked; where it has stars, those of every star on a second tab.
class buildMoreInfoPanel : public touchBaseView {
public:
    struct Building {
        int64_t bid = 0;
        int blv = 0, starLv = 0;
        bool isStar = false;
    };  // isStar: it has no levels but stars

    buildMoreInfoPanel();
    void open(const engine::Value& record) override;
    void initData(const Building& building);

private:
    using Rows = std::vector<buildMoreInfoRead::Row>;
    struct Section {
        std::string name, text;
        Rows rows;       // the first one is the heading
        int marked = 0;  // 0: none
    };
    std::vector<Section> levelSections() const;
    std::vector<Section> starSections() const;
    bool checkStarLampUnlock() const;
    void fitToScreen() override;
    void initOldInfo();
    void initNewInfo();
    void checkScrollNew();
    void addScrollView(engine::ScrollView& list, const std::vector<Section>& sections);

    float laidOutFor_ = 960;  // a screen of that height
    Building building_;
    commonPopBox& box_ = widget<commonPopBox>("CCS_commonPopBox_bg");
    commonTabBtnEX& tabs_ = widget<commonTabBtnEX>("CCS_commonTabBtnEX_tabs");
    engine::ScrollView& scrollInfo = child<engine::ScrollView>("ScrollView_info");
    engine::ScrollView& scrollNew = child<engine::ScrollView>("ScrollView_stars");  // filled when it is first shown
};
