#pragma once
#include "screens/league/earlier/seasonSignUp.h"

/// Names the three times at which the alliance can come to its next match of the playoffs.
class pyramidPlayoffsSignUp : public seasonSignUp {
public:
    pyramidPlayoffsSignUp();
    void onMessageListener() override;
    /// Whether the player may do it now. If not, a tip says why, unless no sign-up runs.
    static bool checkRight();
    /// His alliance has named no times yet, and he is one who may.
    static bool isAwaited();

private:
    void checkInTime() override;
    void choose(PyramidBattleSignUpSingle& row) override;
    void signUp();

    std::vector<PyramidBattleSignUpSingle*> selectSingle_;  // the newest first
};
