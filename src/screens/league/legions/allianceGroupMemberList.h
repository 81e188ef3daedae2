#pragma once
#include "base/records/alliance.h"
#include "base/records/league.h"
#include "engine/widget/widgets.h"
#include "ui/basePanel.h"
#include "ui/widgets/lists/FoldingList.h"

class commonTabBtn;

/// A legion and the alliance's members by their ranks, who are moved into it and out of it.
class allianceGroupMemberList : public basePanel {
public:
    allianceGroupMemberList();
    void initData(int legionIndex, bool showAll);
    void open(const engine::Value& record) override;  // {"legionIndex", "showAll"}
    void onMessageListener() override;

protected:
    void fitToScreen() override;

private:
    struct Section {
        int rank = 0;
        std::vector<AllianceMember> members;  // the strongest first
    };
    void showTabs();
    void showLegion();
    void showHeader();
    void showMembers();
    void layOut();
    void refreshMembers(bool asksAgain);

    int tab_ = 1;
    std::vector<Legion> legions_;
    Legion legion_;
    std::vector<Section> sections_;
    commonTabBtn& tabs_ = widget<commonTabBtn>("CCS_commonTabBtn_tab");
    engine::CheckBox& all_ = child<engine::CheckBox>("CheckBox_all");
    engine::VirtualList& list_ = child<engine::VirtualList>("Size_ScrollView_member");
    FoldingList folding_;
};
