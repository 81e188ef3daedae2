#pragma once
#include "state/kingdom/periods.h"

// Who lacks a fragment of a treasure map asks for it in the chat; somebody who has one may give it. Player and simulated lords call the
// same functions.

struct FragmentWish {
    static constexpr std::string_view name = "fragmentWish";  // owner: its number
    Uid asker = 0;
    ItemId fragment = 0;
    int64_t aid = 0;  // the alliance that hears it; 0: his whole kingdom
    int64_t time = 0;
    Uid giver = 0;  // it was granted by him
    KEPT(asker, fragment, aid, time, giver)
};

/// What a lord asked for.
struct FragmentAsking {
    static constexpr std::string_view name = "fragmentAsking";
    static constexpr int mostPerDay = 10;
    static constexpr int64_t pause = 60;  // s before he asks for the same again
    Renewed<int, Period::Day> wishes;
    std::map<ItemId, int64_t> lastTimes;
    KEPT(wishes, lastTimes)
};

ErrCode askForFragment(Realm& realm, Uid lord, ItemId fragment);
/// Nobody has granted it, and it isn't forgotten.
bool isOpenWish(const Realm& realm, int64_t wish);
/// Whether he hears that wish, and may still grant it; he may lack the fragment.
ErrCode checkWish(const Realm& realm, Uid lord, int64_t wish);
ErrCode grantWish(Realm& realm, Uid giver, int64_t wish);

namespace treasureErrors {
inline constexpr ErrCode wishGranted = 92301, wishesUsedUp = 92302, isSought = 92303;
}
