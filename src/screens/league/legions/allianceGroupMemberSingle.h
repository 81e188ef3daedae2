#pragma once
#include "base/records/alliance.h"
#include "base/records/league.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// The head of a rank's members: how many of them belong to the legion. A tap folds them.
class allianceGroupMemberListSingle : public baseView {
public:
    static constexpr float height = 76;
    explicit allianceGroupMemberListSingle(engine::Body body = "allianceGroupMemberListSingle");
    void initData(int rank, size_t members, size_t total, bool isOpen);
    void setClickCallBack(engine::Fn<> tapped);
};

/// A member, and what the player may do with him.
class allianceGroupMemberSingle : public baseView {
public:
    static constexpr float height = 120;
    explicit allianceGroupMemberSingle(engine::Body body = "allianceGroupMemberSingle");
    /// `legions`: all of the alliance, the shown one at place `legionIndex`, from 1.
    void initData(const AllianceMember& member, const std::vector<Legion>& legions, int legionIndex);

private:
    void showStanding(const Legion* standsIn, bool isShown, bool mayMove);
    void move();
    void openMenu();

    PlayerCard player_;
    int64_t legionId_ = 0;
    bool belongs_ = false;
    Uid captain_ = 0;
    engine::Button& move_ = child<engine::Button>("Button_move");
    engine::Text& state_ = child<engine::Text>("Text_state");
    engine::Node& touch_ = child("Panel_touch");
};
