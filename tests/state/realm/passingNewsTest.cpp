#include "state/realm/passingNews.h"

#include <gtest/gtest.h>

#include "app/play.h"
#include "app/testClient.h"
#include "base/text/format.h"
#include "engine/text/language.h"
#include "engine/text/text.h"
#include "engine/text/unicode.h"
#include "state/alliance/strongholds/strongholds.h"
#include "state/descriptions/itemDesRead.h"
#include "state/kingdom/lords.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/marches/marches.h"
#include "state/worldMap/marches/marchReports.h"
#include "ui/panels/dialogs.h"

static bool isTold(TestClient& client, std::string_view news) {
    const auto isThere = [&] { return client.sees("commonPromptTip") && client.text("commonPromptTip") == news; };
    for (int tries = 0; tries < 150 && !isThere(); ++tries) client.wait(0.1f);
    return isThere();
}

TEST(PassingNews, WaitsUntilHeIsThereAndTellsWhatIsAlikeInOneLine) {
    TestClient client;
    VeskDSwitchMsgTipOff();  // he doesn't look
    Realm::running().perform("treaties", [](Realm& realm) {
        const auto accept = [&](const char* officer, const char* ally) {
            tellInPassing(realm, realm.uid(), "alliance_society_allied", {{"names", ally}, {"name", officer}});
        };
        accept("Layla", "Falcons");
        accept("Omar", "Lions");
        accept("Layla", "Hawks");
        tellInPassing(realm, realm.uid(), "pyramid_text_chooseTimes", {{"time", "now"}}, 1, realm.now() + 1);  // he comes too late for it
        reportMarch(realm, realm.uid(), {.ending = MarchEnding::Held, .losses = {.wounded = 7}});
        return 0;
    });
    client.wait(1);
    client.command("logout");
    VeskDSwitchMsgTipOn();
    for (const char* news : {"Your troops beat off an attack! Your losses: 7\u00a0wounded",
                             "Your alliance is now allied with \u2066Falcons\u2069, \u2066Hawks\u2069. Accepted by Layla.",
                             "Your alliance is now allied with \u2066Lions\u2069. Accepted by Omar."})
        EXPECT_TRUE(isTold(client, news)) << news;
}

TEST(PassingNews, ListsAlliancesWithTheirTagsInFront) {
    TestClient client("ar");
    const std::string names = listOfNames({{formatPlayerName("NKH", "ظلال النخيل"), 1}});
    const std::u32string letters = engine::toUtf32(names);
    const auto endOf = [&](char32_t letter) { return engine::caretPlaces(names, {})[letters.find(letter) + 1].x; };
    EXPECT_GT(endOf(U']'), endOf(U'ظ')) << "from right to left";
}

TEST(PassingNews, IsTakenBackUntilHeHasReadIt) {
    TestClient client;
    Realm::running().perform("strongholds", [](Realm& realm) {
        for (const char* name : {"Tower of Dawn", "Gate of Sands"})
            tellInPassing(realm, realm.uid(), "alliance_stronghold_text_won", {{"names", name}});
        EXPECT_TRUE(takeBackNews(realm, realm.uid(), "alliance_stronghold_text_won", "Tower of Dawn"));
        EXPECT_FALSE(takeBackNews(realm, realm.uid(), "alliance_stronghold_text_won", "Tower of Dawn"));
        tellInPassing(realm, realm.uid(), "alliance_stronghold_text_won", {{"names", strongholdName(1)}});  // as earlier releases did
        EXPECT_TRUE(takeBackNews(realm, realm.uid(), "alliance_stronghold_text_won", keptText(strongholdName, 1)));
        return 0;
    });
    client.wait(2);
    EXPECT_EQ(client.text("commonPromptTip"), "Won by your alliance, with all bonuses: \u2066Gate of Sands\u2069");
    client.wait(5);
    EXPECT_FALSE(client.sees("commonPromptTip"));
}

TEST(PassingNews, AreInTheLanguageThatHeReadsByThen) {
    TestClient client;
    VeskDSwitchMsgTipOff();  // he doesn't look
    constexpr std::string_view won = "alliance_stronghold_text_won";
    const auto stronghold = [](int64_t id) { return keptText(strongholdName, id) + " X:1 Y:2"; };
    Realm::running().perform("test", [&](Realm& realm) {
        constexpr ItemId looksForADay = 771101;
        for (const int64_t id : {1, 2}) tellInPassing(realm, realm.uid(), won, {{"names", stronghold(id)}});
        tellInPassing(realm, realm.uid(), "auction_text_won", {{"names", keptText(itemDesRead::getName, looksForADay)}}, 2);
        return 0;
    });
    client.wait(1);
    engine::setLanguage("ar");
    Realm::running().perform("test", [&](Realm& realm) {
        EXPECT_TRUE(takeBackNews(realm, realm.uid(), won, stronghold(2)));
        return 0;
    });
    client.command("logout");
    VeskDSwitchMsgTipOn();
    for (const char* news :
         {"انتزع تحالفك، مع كل المزايا: \u2067عش الصقر X:1 Y:2\u2069", "ربحت المزاد: \u2067قصر المرجان (يوم واحد)\u2069 ×2"})
        EXPECT_TRUE(isTold(client, news)) << news;
}

TEST(PassingNews, NobodyReadsOfAnAllyWhoHasLeftAgain) {
    TestClient client;
    ASSERT_TRUE(play::leadTo("member").ok);
    VeskDSwitchMsgTipOff();  // he doesn't look
    client.command("cheat marchTo ally reinforce city");
    client.command("cheat finishMarches others");
    Realm& realm = Realm::running();
    const int64_t city = cityObjectOf(realm, realm.uid()).id;
    const auto guests = marchesAt(realm, city);
    ASSERT_EQ(guests.size(), 1);
    const std::string name = cardOf(realm, guests.front()->lord).nickName;
    realm.perform("test", [&](Realm& realm) {
        const auto takeBack = [&] { return takeBackNews(realm, realm.uid(), "march_text_reinforced", name); };
        EXPECT_TRUE(takeBack()) << "of one who stays he would read";
        tellInPassing(realm, realm.uid(), "march_text_reinforced", {{"names", name}});
        sendHomeFrom(realm, city);
        EXPECT_FALSE(takeBack());
        return 0;
    });
}
