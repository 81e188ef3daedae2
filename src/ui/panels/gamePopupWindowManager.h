#pragma once
#include <optional>

#include "engine/object/fn.h"

// Pop-ups that open by themselves (level-ups, gifts, offers) wait here: one at a time, the lowest key first, and only while the player
// is there, and idle in the city. Who opens one with isAddToPopManager has nothing more to do; everybody else ends the entry.

/// A key divided by 100 is its type. Of each type but the first the login queues one at most.
namespace uiDequeType {
inline constexpr int POP_0 = 0, POP_1 = 1, POP_2 = 2, POP_3 = 3, POP_4 = 4, POP_5 = 5;
}
namespace uiDequeTypeTab {
inline constexpr int AGREEMENT = 1, NEWSTART_ASKREWARD = 2, WIBKOCHOICE = 3, YUL_MIGRATE = 4, PAYBACKPOP = 5, NEWSERVERRETURN = 101,
                     OPENCHAPTER = 102, NEWWEEKCARD = 103, LORDLVUP = 104, CASTLELVUP = 105, GIFTCASTLE = 106, WALLLVUP = 107,
                     GIFTWALL = 108, BUILDUNLOCK = 109, RAMADANLETTER = 110, KINGSORDER = 201, RECHARGEMONTHLY = 202, HEROTRIAL = 203,
                     DAILYAWARD = 204, TOVRELSWELBACK = 205, CRAZYTRIO = 206, HONORBACKGIFT = 207, BUBBLEACTIVITY = 208, GROWUPFUND = 209,
                     RATESTAR = 210, KINGRISE = 211, CELEBRATE = 212, HEROGIFT = 213, DAILYGOOD = 214, RECHARGE27 = 215,
                     RAMADANCEREMONY = 216, SINBADTREASURE = 217, RECHARGE = 218, RAMADANCALENDAR = 219, ACTIVITYPOP = 301,
                     RECHARGEPOP = 401, PRINCEGIFT = 501, HERO = 502, PET = 503;
}

/// Gets the type of its key. One that shows nothing ends its entry with VeskDDeleteTopWindow().
using PopupOpener = engine::Fn<int>;

/// Without a key it comes after all that have one. A key that waits already is not queued again.
void VeskDAddPopupWindow(PopupOpener opener, std::optional<int> key = {});
/// Usually the next one comes within a second; now it comes at once, if it may, so that the city doesn't flash up before it.
void VeskDOpenNextPopupWindow();
/// Whether the login may queue one more of that type.
bool VeskDCheckIsCanAdd(int key);
/// Its place in the order of queuing, from 1.
std::optional<int> VeskDCheckOwnTypeWindow(int key);
bool VeskDCheckPopupWindow(int key);  // whether it waits, or is open
bool VeskDCheckTypeWindow(int type);  // whether one of that type does
bool VeskDCheckIsWindowOpen();        // whether one of them is open now
/// The one opened last, also when it has closed.
std::optional<int> VeskDGetCurOpenBoxKey();
/// Ends an entry: the next one may open, whichever it was.
void VeskDDeletePopupWindow(int key);
void VeskDDeleteTopWindow();          // ends the entry of the one opened last
void VeskDLeaveTopWindow();           // the same for its panel: one that the player opened himself ends nothing that has come since
void VeskDCleanPopupWindowManager();  // forgets all that wait
/// The city says when the player is in the middle of something there: nothing opens by itself meanwhile.
void VeskDHoldPopupWindowsWhile(std::function<bool()> atWork);
