#pragma once
#include "base/records/league.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

class leagueCountdown;

/// What the player's legion does next: it is to be founded, signs up, waits or fights. The league's hub holds one such panel for each
/// season; the regular season's steps stand here, since the pinnacle season's panel shows them to legions outside it.
class leagueHubPanel : public baseView {
public:
    void onMessageListener() override;

protected:
    /// How much more than other steps the battle needs: above them, and in all; before one may enter it.
    struct BattleRoom {
        float above, all, beforeEntry;
    };
    leagueHubPanel(engine::Body body, const BattleRoom& room);

    /// Shows the step that comes now. Who derives from this calls it at the end of its constructor.
    virtual void redraw() = 0;
    /// Once a second, and after each change.
    virtual void tick();

    void hideSteps();
    /// The player's legions, and where they and the season stand: the regular one or the pinnacle season.
    void readState(bool isRegular);
    bool isLegionState(int pinnacle, int regular) const { return legionState_ == (isRegular_ ? regular : pinnacle); }
    bool waitsForNextRound() const;

    virtual bool lacksLegion() const;
    virtual void showCreate();
    void showRegularStep();
    /// Under that heading the time that is left counts down.
    virtual void showStep(std::string_view head);
    virtual void showWaiting();
    void showOver();
    void showSignUp();
    void showBattleTime();
    void awaitOpponent();
    void showBattle();
    void showOpponent(const MESSAGE_SERVER_PYRAMIDBATTLE_OPPOINFOBACK& answer);
    /// Makes room for the opponent, or takes it back.
    virtual void changeBg(bool isEnter);

    bool isRegular_ = true;
    bool tellsOfSignUp_ = false;
    int seasonState_ = 0, legionState_ = 0;
    std::vector<Legion> legionList_;
    std::optional<Legion> ownlegion_;

    engine::Node& dark_ = child("Image_dark");
    const float darkHeight_ = dark_.size().h;
    engine::Node &panel_ = child("Node_panel"), &count_ = child("Node_countdown");
    leagueCountdown& activity_time_;
    engine::Text &head_ = child<engine::Text>("Text_head"), &second_ = child<engine::Text>("Text_second"),
                 &third_ = child<engine::Text>("Text_third"), &empty_ = child<engine::Text>("Text_empty"),
                 &pinnacle_ = child<engine::Text>("Text_pinnacle");
    engine::Button& apply_ = child<engine::Button>("Button_apply");

private:
    const BattleRoom room_;
    bool isFighting() const;
    std::optional<int64_t> legionSecondsLeft() const;
    std::string signUpText() const;
    void startTimer();
    void warnOfWounded();

    bool isRaised_ = false, ticks_ = false;
    int asked_ = 0;  // for the opponent since the last change
    engine::Node &create_ = child("Node_create"), &enter_ = child("Node_enter");
    engine::Text &ownMembers_ = child<engine::Text>("Text_ownMember"), &signUp_ = child<engine::Text>("Text_signUp"),
                 &battle_ = child<engine::Text>("Text_battle"), &members_ = child<engine::Text>("Text_member");
    engine::Button &found_ = child<engine::Button>("Button_create"), &fight_ = child<engine::Button>("Button_enter");
};
