#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "base/settings.h"
#include "engine/object/value.h"

namespace Config {
inline constexpr Setting<int64_t> MainCityView_saveTime{"Game:MainCityView:saveTime~integer", engine::Scope::Player};
inline constexpr Setting<engine::Value> MainCityView_popData{"Game:MainCityView:popData~table", engine::Scope::Player};
}  // namespace Config

/// Notices, gifts, offers and invitations that wait for a player who comes into his city.
namespace cityBuildFunction {
/// Queues what there is to show now. What is shown daily waits for the next day once it was seen.
void checkPopUpWindow(bool isLogin = true);  // else a day begins while he plays

/// Queues the screen of an activity that runs, from a level of the castle on; false when it isn't due.
struct ActivityOffer {
    int64_t activityID = 0;
    std::string logName;  // the screen
    engine::Value args;   // for it
    int pType = 0;        // uiDequeTypeTab
    int checkCastleLv = 0;
};
bool checkRechargeActivity(const ActivityOffer& offer);

/// What might follow a login: the event centre's greeting, or a row of screens. Asking changes nothing.
struct AfterLogin {
    bool bShow = false;
    std::string popName;
    std::vector<std::string> eventTab;
    bool isNoGift = false;  // only events run
};
AfterLogin checkActivityAndRecharge();
}  // namespace cityBuildFunction
