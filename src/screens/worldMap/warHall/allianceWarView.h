#pragma once
#include "screens/worldMap/marchLists/marchListWindow.h"
#include "screens/worldMap/warHall/allianceWarBase.h"
#include "ui/basePanel.h"
#include "ui/widgets/controls/layoutTabs.h"

class commonFramTitle;
class commonTabBtn;

/// The war list: all marches that concern the player's alliance, in tabs. In the radiance war it has a switch for the warning instead of
/// the record.
class allianceWarView : public basePanel, private allianceWarBase {
public:
    explicit allianceWarView(bool isWar = false);

    // --- Before it is shown
    /// Shows the lines of a gAllianceQueueClassType.
    void tabChange(int classType, bool force = false);
    /// Also scrolls to a line of the war hall.
    void jumpToWarSingle(int64_t eventID, std::optional<int> classType = {});
    /// For another screen to set in: without title and settings.
    void initAtlantisWarView();

    /// {"classType": 2, "eventID": 17}
    void open(const engine::Value& record) override;
    void onEnterOther() override;

protected:
    void fitToScreen() override;

private:
    void initData();
    void setCurClassType(int classType);
    void setListShortened(bool shortened);
    void showRows(int classType);
    std::array<int, 3> tabCounts() const;  // of marches, by tab
    int classOfTab(int tab) const;
    void updateGreen();
    void updateViewBySetting(const QueueRoot* root);
    void shareRowOfTabs();

    void refreshByData(int classType, const Row* row, bool isDelete) override;
    void refreshSinggleByData(int classType, const Row& row) override;

    void recordClicked();
    void switchWarning(bool on);
    void showWarning();

    engine::ScrollView& scroll_ = child<engine::ScrollView>("Top_Size_ScrollView_war");
    engine::Button& record_ = child<engine::Button>("Bottom_Button_record");
    engine::Text& notice_ = child<engine::Text>("Text_notice");
    engine::Node& header_ = child("Node_filer");
    commonTabBtn& subTabs_ = widget<commonTabBtn>("CCS_commonTabBtn_btns");
    LayoutTabs tabs_;
    MarchListWindow window_;
    int classType_ = 0;  // 0: none was chosen yet
    bool isShortened_ = false, ignoresSubTab_ = false;
    std::optional<int64_t> jumpTarget_;
};
