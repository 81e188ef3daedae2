/*
 * Keeps copies of the league's state next to references to the layout's widgets, so that drawing
 * and the timer work from the same picture. redraw() and showOpponent() renew the copies as a set,
 * and the other methods read them; a change in the controller shows here after one of those two
 * has run.
 */
#pragma once
#include "app/game/baseView.h"
#include "app/records/league.h"
#include "engine/widget/widgets.h"

class leagueCountdown;

/// What the regular season asks of the player's legion now: to be founded, to sign up, to wait or to fight. The league's hub holds it.
class allianceGroupMainNode : public baseView {
public:
    explicit allianceGroupMainNode(engine::Body body = "allianceGroupMainNode");
    void onMessageListener() override;

private:
    void redraw();
    void showCreate();
    void showWaiting();
    void showSignUp();
    void awaitOpponent();
    void showOpponent(const MESSAGE_SERVER_PYRAMIDBATTLE_OPPOINFOBACK& answer);
    void showMembers();
    void showRank(const LegionRanking& ranking);
    void raise();
    void startTimer();
    void tick();
    bool hasNoLegion() const;
    int64_t secondsLeftOf(int state) const;

    // legionState_ follows own_ and is NOT_APPLY while that is empty.
    int seasonState_ = 0, legionState_ = 0;
    std::vector<Legion> legions_;
    std::optional<Legion> own_;
    // Both go from false to true once and stay so for the life of the node, across redraws.
    bool isRaised_ = false, ticks_ = false;
    int asked_ = 0;  // for the opponent since the last change

    // These bind while the members are initialised, which works because C++ constructs the base
    // class, with the body, first.
    engine::Node &panel_ = child("Node_panel"), &create_ = child("Node_create"), &count_ = child("Node_countdown"),
                 &ground_ = child("Image_dark"), &rank_ = child("Node_rank"), &enter_ = child("Node_enter");
    leagueCountdown& clock_ = widget<leagueCountdown>("CCS_leagueCountdown_time");
    engine::Text &head_ = child<engine::Text>("Text_head"), &note_ = child<engine::Text>("Text_note"),
                 &season_ = child<engine::Text>("Text_season"), &choice_ = child<engine::Text>("Text_choice"),
                 &battle_ = child<engine::Text>("Text_battle"), &members_ = child<engine::Text>("Text_member"),
                 &empty_ = child<engine::Text>("Text_empty"), &pinnacle_ = child<engine::Text>("Text_pinnacle");
    engine::Button &found_ = child<engine::Button>("Button_create"), &apply_ = child<engine::Button>("Button_apply"),
                   &fight_ = child<engine::Button>("Button_enter");
};
