#pragma once
#include "engine/list/virtualList.h"
#include "engine/time/clock.h"
#include "ui/basePanel.h"

class commonGoldNormalBtn;

/// The leader chooses another flag for gold. Two flags come with titles, and count down with them.
class allianceChangeFlagView : public basePanel {
public:
    allianceChangeFlagView();
    void onCreate() override { initData(); }
    void onMessageListener() override;

protected:
    virtual void initData();
    virtual void updateView();  // the change was made
    virtual void updateFlag();
    virtual void btnFlagClickCallBack(int64_t flag);
    virtual void btnChangeClickCallBack();

    /// Shows `tableFlagList`, with `curFlag` in the middle.
    void showStrip();
    /// Makes it `curFlag`: large, and framed in the strip.
    void preview(int64_t flag);
    void centreChosen(float seconds);

    int64_t curFlag = 0;
    std::vector<int64_t> tableFlagList;
    engine::VirtualList& scrollFlag = child<engine::VirtualList>("ScrollView_flag");
    engine::Node& nodeFlag = child("Node_flag");
    commonGoldNormalBtn& btnChange = widget<commonGoldNormalBtn>("CCS_commonGoldNormalBtn_change");
    engine::Text& labelTime = child<engine::Text>("Text_time");

private:
    void fill(engine::Node& cell, int64_t flag);
    void dress(engine::Node& cell) const;
    void showPrice();
    void startCountdown();
    void openTimeUp(bool ofBestAlliance);

    std::optional<engine::TimerId> timer_;
    engine::Node& pattern_ = child("Node_cell");
};
