#include "base/constants/mapDef.h"
#include "state/remains/anchorCtrl.h"
#include "state/remains/remainsRooms.h"
#include "state/ruleBook.h"

TEST_F(RuleBook, OfWatchingTheRemains) {
    const auto isFought = [](const RemainsRoom& room) { return room.status == gKingdomWarStatusType::inWar; };
    const auto rooms = remainsRooms(Realm::running());
    const int64_t fought = std::ranges::find_if(rooms, isFought)->mapId, other = std::ranges::find_if_not(rooms, isFought)->mapId;
    const auto watch = [](int64_t mapId) { return [=] { VeskDGetCtrl<anchorCtrl>().reqWatch(mapId); }; };
    const auto list = [](int count) { return [=] { VeskDGetCtrl<anchorCtrl>().reqAnchorRooms({.idx = 1, .count = count}); }; };
    prepare("spectator 1");
    check({
        {"watching a battle",
         "",
         watch(fought),
         {"free", "spectator 0: Only spectators may do that.", "mapMode conquest: You are in a battle yourself and can't watch."},
         "spectator 0; mapMode conquest"},
        {"watching where nobody fights", "", watch(other), {"There is no battle here now."}},
        {"a list of fifty battles", "", list(50), {"free", "spectator 0: Only spectators may do that."}, "spectator 0"},
        {"a list of more", "", list(51), {"That can't be done now."}},
    });
}
