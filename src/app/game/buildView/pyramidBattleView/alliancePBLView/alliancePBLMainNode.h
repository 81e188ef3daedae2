#pragma once
#include "app/game/baseView.h"
#include "app/records/league.h"
#include "engine/widget/widgets.h"

class leagueCountdown;

/// What the pinnacle season asks of the player's legion now: to be founded, to sign up, to draw, to wait or to fight. A legion that isn't
/// in it sees the regular season's steps here. The league's hub holds it.
class alliancePBLMainNode : public baseView {
public:
    explicit alliancePBLMainNode(engine::Body body = "alliancePBLMainNode");
    void onMessageListener() override;

    enum class PBLState { READ_APPLY = 1, START_APPLY, WAIT_APPLY_END, WAIT_MATCH, WAIT_DRAW, START_DRAW, EMPTY, PREPARE, ENTER };
    /// By the legion's state, the season's, and the kind of its matches. `isOut`: in group C, whose legions reach no finals.
    static PBLState change2state(int legion, int season, int match, bool isOut);

private:
    void initView();
    void hiddleAll();
    void initGroupCreate();
    void showSeason();
    void initRegularView();

    void showState(std::string_view head);
    void initWaitApply();
    void initStarApply();
    void initWaitMatch();
    void initStarDraw();
    void initInWar();
    void initOpponent(const MESSAGE_SERVER_PYRAMIDBATTLE_OPPOINFOBACK& answer);
    void showBattleTime();
    void showMembers();
    void updatePoint();
    void changeBg(bool isEnter);

    bool isLegionState(int pinnacle, int regular) const { return groupType_ == (isRegular_ ? regular : pinnacle); }
    bool isFighting() const;
    bool waitsForNextRound() const;
    std::optional<int64_t> legionSecondsLeft() const;
    void startTimer();
    void openTimeUp();
    void btnApplyClick();

    bool isRegular_ = false;               // the regular season's steps are shown
    int groupType_ = 0, seasonState_ = 0;  // the legion's state and the season's, of the season that is shown
    std::vector<Legion> legionList_;
    std::optional<Legion> ownlegion_;
    bool isRaised_ = false, ticks_ = false, countsForLegion_ = false;
    int asked_ = 0;  // for the opponent since the last change

    engine::Node &panel_ = child("Node_panel"), &create_ = child("Node_create"), &count_ = child("Node_countdown"),
                 &enter_ = child("Node_enter"), &points_ = child("Node_point");
    leagueCountdown& activity_time_;
    engine::Text &head_ = child<engine::Text>("Text_head"), &second_ = child<engine::Text>("Text_second"),
                 &third_ = child<engine::Text>("Text_third"), &battle_ = child<engine::Text>("Text_battle"),
                 &signUp_ = child<engine::Text>("Text_signUp"), &members_ = child<engine::Text>("Text_member"),
                 &empty_ = child<engine::Text>("Text_empty"), &pinnacle_ = child<engine::Text>("Text_pinnacle");
    engine::Button &found_ = child<engine::Button>("Button_create"), &apply_ = child<engine::Button>("Button_apply"),
                   &fight_ = child<engine::Button>("Button_enter"), &explain_ = child<engine::Button>("Button_point");
};
