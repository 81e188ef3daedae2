#pragma once
#include "base/records/alliance.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// One thing that the player may do with a member, as a button of the member's dialog.
class allianceSettingIcon : public baseView {
public:
    explicit allianceSettingIcon(engine::Body body = "allianceSettingIcon");
    virtual void initData(int pID, const AllianceMember& member);  // a gAPermission

protected:
    virtual void btnClickCallBack();
    virtual bool looksForbidden() const;
    /// After two questions.
    void appointKing() const;
    void sendTroops() const;

    int pID_ = 0;
    AllianceMember member_;

private:
    bool passesGates() const;
    bool isOnSameMap() const;
    void handOver();
    void replaceLeader();
    void expel();
    void changeRank(int by);
    void inviteToMove();
    void sendResources();
    void reinforce() const;
    /// What follows a yes: `send`, unless the button has meanwhile become another.
    engine::Fn<> makeSure(engine::Fn<> send);
    void confirm(const std::string& question, engine::Fn<> send);

    engine::Button& button_ = child<engine::Button>("Button_icon");
    engine::Image& icon_ = child<engine::Image>("Sprite_icon");
    engine::Text& title_ = child<engine::Text>("Text_title");
};

/// The button that names the member king. No war and no league holds it back.
class allianceKingSettingIcon : public allianceSettingIcon {
public:
    explicit allianceKingSettingIcon(engine::Body body = "allianceSettingIcon") : allianceSettingIcon(std::move(body)) {}

private:
    void btnClickCallBack() override { appointKing(); }
    bool looksForbidden() const override { return false; }
};
