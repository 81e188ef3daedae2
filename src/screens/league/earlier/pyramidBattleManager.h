#pragma once
#include "base/records/league.h"
#include "engine/widget/widgets.h"
#include "ui/basePanel.h"

class commonItemTips;
class ctGridScroll;
class pyramidBattleManager;

/// A member of the alliance, who can be sent into the battle or called back.
class PyramidBattleManagerSingle : public baseView {
public:
    using PressHandler = engine::Fn<engine::Touch&, engine::Phase>;
    explicit PyramidBattleManagerSingle(engine::Body body);
    void setIsMe(bool isMe) { isMe_ = isMe; }
    void setPPanel(pyramidBattleManager& screen) { screen_ = &screen; }
    /// Hears of a finger on someone who has been chosen.
    void setCallBack(PressHandler pressed) { pressed_ = std::move(pressed); }
    void initData(const Appointment& member);

private:
    void showState();
    bool mayAct() const;
    void appoint();
    void revoke();
    void askForProfile();

    Appointment member_;
    bool isMe_ = false;
    pyramidBattleManager* screen_ = nullptr;  // it holds the row
    PressHandler pressed_;
    engine::Button &revoke_ = child<engine::Button>("Button_itemClose"), &appoint_ = child<engine::Button>("Button_itemOpen");
    engine::Text& state_ = child<engine::Text>("Text_itemState");
    engine::Image& ground_ = child<engine::Image>("Image_itemBg");
};

/// Who of the alliance goes into the battle.
class pyramidBattleManager : public basePanel {
public:
    pyramidBattleManager();
    void onMessageListener() override;
    int getInWarPeople() const;

private:
    void showMembers();
    void fillRow(engine::Node& row, const Appointment& member);
    void showHint(engine::Touch& touch, engine::Phase phase);

    std::vector<Appointment> members_;
    bool isListBuilt_ = false;
    engine::Ref<commonItemTips> hint_;
    engine::Node& model_ = child("Panel_item");
    ctGridScroll& list_;
};
