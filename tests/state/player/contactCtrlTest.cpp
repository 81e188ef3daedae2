#include "state/player/contactCtrl.h"

#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/constants/contactDef.h"
#include "state/kingdom/lords.h"

TEST(Friends, AreAtMostFifty) {
    TestClient client;
    auto& contacts = VeskDGetCtrl<contactCtrl>();
    std::vector<Uid> others = lordsOf(Realm::running());
    std::erase_if(others, [&](Uid lord) { return lord == Realm::running().uid() || contacts.isFriend(lord); });
    size_t next = 0;
    while (contacts.getContactList().size() < CONTACT_FRIEND_MAX) {
        contacts.addFriendReq(others.at(next++));
        client.frames(2);
    }
    contacts.addFriendReq(others.at(next));
    client.frames(2);
    EXPECT_FALSE(contacts.isFriend(others[next]));
    EXPECT_EQ(client.text("commonPromptTip"), "Your friends list is full. Remove somebody first.");
}
