#pragma once
#include "screens/alliance/members/memberGroupList.h"
#include "ui/basePanel.h"

class memberSearchBar;

/// The members of any alliance by their ranks. Of the player's own it also shows who wants to join.
class allianceMemberList : public basePanel {
public:
    struct Param {
        std::optional<Tile> inviteMoveCityPos;  // where a member is invited to move to
    };
    using Folds = std::map<int, bool>;  // by rank: unfolded

    allianceMemberList();
    /// Without an alliance, the player's own.
    void initData(std::optional<int64_t> aid = {}, const Param& param = {});
    void open(const engine::Value& record) override;  // "aid"; "inviteMoveCityPos" with "x" and "y"
    static const Param& getParam();

    void onMessageListener() override;
    void onExitPanel() override;
    void onIntoPanel() override;

protected:
    void fitToScreen() override;

private:
    bool isOwnAid() const;
    void updateData(bool asksAgain = false);
    void initScroll();
    MemberLists matching() const;
    bool search();
    void showAllMember();
    void request(engine::Fn<> ask);

    int64_t aid_ = 0;
    MemberLists shown_;
    std::optional<Folds> foldsBeforeSearch_;
    bool hasAskedForApplicants_ = false;
    bool showsApplicants_ = false;  // this time their group is the open one, as the badge that leads here counts them

    engine::VirtualList& list_ = child<engine::VirtualList>("Top_Size_ScrollView_member");
    MemberGroupList groups_{list_};
    memberSearchBar& searchBar_ = widget<memberSearchBar>("Top_CCS_memberSearchBar_search");
    engine::Node& notice_ = child("Top_Node_notice");
    engine::Node& bottom_ = child("Bottom_Node");
};
