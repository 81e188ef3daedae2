#pragma once
#include "screens/league/earlier/seasonSignUp.h"

/// Signs the alliance up for one time of the regular season's round.
class pyramidBattleSignUp : public seasonSignUp {
public:
    pyramidBattleSignUp();
    void onMessageListener() override;
    /// Whether the player may do it now. If not, a tip says why, unless no sign-up runs.
    static bool checkRight();

private:
    void req4Info();
    void showCounts(const std::map<int, int>& counts);
    void checkInTime() override;
    void choose(PyramidBattleSignUpSingle& row) override;
    void signUp();

    int maxAlliance_ = 0;
    bool jointNumBack_ = false;
};
