#include "state/realm/passingNews.h"

#include <gmock/gmock.h>

#include "app/core/gameMessageManager.h"
#include "app/records/scenes.h"
#include "app/testClient.h"

TEST(PassingNews, WhatIsLostAtOnceStandsInOneLine) {
    TestClient client;
    ASSERT_TRUE(play::leadTo("fresh").ok);
    std::vector<std::string> lines;
    VeskDAddMessage<MESSAGE_MAINSCEN_MESSAGEINFO>(engine::ownerKey("test"), [&](auto& notice) { lines.push_back(notice.content); });
    Realm& realm = Realm::running();
    realm.perform("lose", [&](Realm&) {
        for (const char* name : {"Falcon's Nest", "Gate of Sands"})
            tellInPassing(realm, realm.uid(), "alliance_stronghold_text_lost", {{"names", name}});
        return 0;
    });
    VeskDRemoveMessageByTarget(engine::ownerKey("test"));
    ASSERT_EQ(lines.size(), 1u);
    EXPECT_THAT(lines.front(), testing::AllOf(testing::HasSubstr("Falcon's Nest"), testing::HasSubstr("Gate of Sands")));
}
