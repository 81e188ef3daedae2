#pragma once
#include "engine/widget/widgets.h"
#include "state/league/pyramidWarltCtrl.h"
#include "ui/basePanel.h"

namespace engine {
class ScrollView;
}
class timerLabel;

/// One of the times at which an alliance can fight.
class PyramidBattleSignUpSingle : public baseView {
public:
    explicit PyramidBattleSignUpSingle(engine::Body body) : baseView(std::move(body)) {}
    void initData(const pyramidWarltCtrl::MatchTime& time);
    void setCallBack(engine::Fn<PyramidBattleSignUpSingle&> tapped);
    void setAllianceCount(int count, int most);
    void hideAllianceCount() { count_.setVisible(false); }
    int getAllianceCount() const { return joinLord_; }
    int returnIndexNum() const { return number_; }
    void setValue(bool isChosen);
    bool returnSelect() const { return isMeSelect_; }

private:
    int number_ = 0, joinLord_ = 0;
    bool isMeSelect_ = false;
    engine::Text& count_ = child<engine::Text>("Text_allianceCount");
};

/// What both seasons' sign-ups share: the times to choose from, the time that is left, and the question before it counts.
class seasonSignUp : public basePanel {
public:
    /// Only now it can close itself, when signing up is over or done.
    void endShow() override;

protected:
    explicit seasonSignUp(const char* layout);
    void fitToScreen() override;
    virtual void checkInTime() = 0;
    virtual void choose(PyramidBattleSignUpSingle& row) = 0;
    /// At the deadline it closes, and says why.
    void signsUpWhile(std::function<bool()> takesTimes);
    /// Counts down, or closes the screen.
    void showTimeLeft(bool canSignUp, std::optional<int64_t> seconds);
    /// `agreed` comes only while the screen stands.
    void confirm(engine::Fn<> agreed);
    void succeed();

    std::vector<engine::Ref<PyramidBattleSignUpSingle>> rows_;
    engine::Button& signUp_ = child<engine::Button>("Button_signUp");

private:
    engine::ScrollView& list_;
    timerLabel& time_;
};

/// Who may sign his alliance up in either season. The first reason against it is told, with the season's own word for a low rank.
bool maySignUpForSeason(std::string_view rankTip, bool isSigningUp, bool hasSignedUp);
