/*
 * Measures how two long lists scroll: the listings of the trade board and the friends in an
 * invitation view. The first is filled by commands before its panel opens, the second by a message
 * after it has opened.
 */
#include "base/gameMessageManager.h"
#include "base/records/platform.h"
#include "opening.h"

/// The lords of the kingdom bid meanwhile. At most 2 ms.
static void scrollListings(benchmark::State& state) {
    TestClient client;
    for (const char* line : {"cheat city 130", "cheat activity 9001760 close", "cheat activity 9001760 open", "cheat phase 9001760",
                             "cheat listings 2 488", "habits bidAtAuction", "open newTradeBoardView"})
        client.command(line);
    measureFling(state, client, "Top_Size_ScrollView_list");
    expectRows(state, "Top_Size_ScrollView_list", 500);
}
BENCHMARK(scrollListings)->Apply(firstMovement);

/// At most 2 ms.
static void scrollFriends(benchmark::State& state) {
    TestClient client;
    client.command("open faceTreasureInviteView");
    // The view runs for 30 frames first, because its friends come in a message and not from the
    // state it opens with.
    client.frames(30);
    SocialFriends friends{.flag = 1};
    for (int i = 0; i < 2000; ++i) friends.friendList.push_back({std::to_string(i), "أمير " + std::to_string(i)});
    VeskDSendMessage(MESSAGE_FACEBOOK_FLAGBACK_ALLFRIENDS{friends});
    measureFling(state, client, "Top_Size_ScrollView_friends");
    expectRows(state, "Top_Size_ScrollView_friends", 1000);
}
BENCHMARK(scrollFriends)->Apply(firstMovement);
