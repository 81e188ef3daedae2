#pragma once
#include "screens/alliance/members/memberGroupList.h"
#include "ui/basePanel.h"

class memberSearchBar;

/// The leader fills a vacant post: with one who applied for it, or with any other member.
class allianceOfficialAppointView : public basePanel {
public:
    allianceOfficialAppointView();
    void initOfficial(int official);
    void open(const engine::Value& record) override;  // "official"
    void onMessageListener() override;

private:
    void initData();
    bool search();
    void showAppointView(const PlayerCard& member) const;

    int curOfficial_ = 0;
    MemberGroupList groups_{child<engine::VirtualList>("Top_Size_ScrollView_member")};
    memberSearchBar& searchBar_ = widget<memberSearchBar>("Top_CCS_memberSearchBar_search");
};
