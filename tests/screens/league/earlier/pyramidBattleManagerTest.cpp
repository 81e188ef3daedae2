#include <gtest/gtest.h>

#include "app/play/sight.h"
#include "app/testClient.h"
#include "base/constants/pyramidWarDef.h"
#include "base/records/league.h"
#include "engine/input/touch.h"
#include "state/kingdom/lords.h"
#include "state/league/earlier.h"

TEST(LeagueFighters, AHeldMemberSaysThatHeWasChosen) {
    for (const char* language : {"en", "ar"}) {
        TestClient client(language);
        client.command("cheat alliance SUN 5");
        client.command("cheat legionSignUp 1");
        client.open("pyramidBattleManager");
        client.wait(1);
        const Realm& realm = Realm::running();
        const auto members = appointmentsOf(realm, allianceIdOf(realm, realm.uid()));
        const auto chosen = std::ranges::find(members, gMemberState::APPOINT_ED, &Appointment::state);
        ASSERT_NE(chosen, members.end());
        const engine::Vec2 onHisRow(320, play::middleOf(*play::find("text:" + chosen->nickName)).y);
        const std::string hint = "key:common_text_4257";
        EXPECT_FALSE(client.sees(hint));
        engine::input::press(onHisRow);
        client.wait(0.5f);
        EXPECT_TRUE(client.sees(hint)) << language;
        // Called back meanwhile, he is let go all the same.
        VeskDSendMessage(MESSAGE_SERVER_PYRAMIDBATTLE_MANAGERCALLBACK{chosen->uid, gMemberState::NO_APPOINT});
        engine::input::lift(onHisRow);
        client.frames(2);
        EXPECT_FALSE(client.sees(hint)) << language;
    }
}
