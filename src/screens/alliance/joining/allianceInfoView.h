#pragma once
#include "base/records/alliance.h"
#include "engine/list/scrollView.h"
#include "engine/time/clock.h"
#include "engine/widget/widgets.h"
#include "ui/basePanel.h"

/// The card of any alliance, with what the player may do about it: join or apply, list it, write to it, propose a relation.
class allianceInfoView : public basePanel {
public:
    allianceInfoView();
    /// `kid`: the kingdom in which it is looked at; by default its own.
    void initData(const Alliance& alliance, std::optional<int64_t> kid = {});
    void open(const engine::Value& record) override;  // {aid, kid}
    void onMessageListener() override;

private:
    void fitToScreen() override { updateBottomHeight(); }
    void initPublicView();
    void initApplyBtn();
    void updateApplyBtn();
    void updateBWBtn();
    void updateBottomHeight();
    void showJoinButton(std::string_view colour, std::string_view titleKey);
    void showLock();
    void tickLock();

    bool isInvited() const;
    bool wouldTakeHim() const;
    void join();
    void addToList(int listType, engine::Button& button);
    void leaderTapped();

    Alliance alliance_;
    int64_t kid_ = 0;
    int joinType_;  // gAJoinBtnType
    int64_t leftTime_ = 0;
    std::optional<engine::TimerId> leftTimer_;
    bool canApplyRelation_ = false;

    engine::ScrollView& noticeScroll_ = child<engine::ScrollView>("Top_ScrollView_notice");
    engine::Node& noticeCard_ = child("Top_Image_notice");
    engine::Text& notice_ = child<engine::Text>("Text_notice");
    engine::Button& members_ = child<engine::Button>("Button_member");
    engine::Button& leader_ = child<engine::Button>("Button_leader");
    engine::Button& message_ = child<engine::Button>("Button_message");
    engine::Node& bottom_ = child("Bottom_Node");
    engine::Button& join_ = child<engine::Button>("Button_join");
    engine::Node& sparkle_ = child("Node_effect");
    engine::Node& lock_ = child("Node_applyed");
    engine::Text& lockTime_ = child<engine::Text>("Text_leftTime");
    engine::Button& blackList_ = child<engine::Button>("Button_bList");
    engine::Button& whiteList_ = child<engine::Button>("Button_wList");
    engine::Image& listIcon_ = child<engine::Image>("Sprite_bwIcon");
};
