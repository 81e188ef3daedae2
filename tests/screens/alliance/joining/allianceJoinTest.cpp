#include <gtest/gtest.h>

#include "app/testClient.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/names.h"
#include "state/realm/realm.h"

TEST(AllianceJoin, PointsANewcomerToHisLanguageAlsoWhereHeSeesOnlyTheName) {
    TestClient client("en", 853);
    client.command("cheat tutorials");
    for (const auto& [abbr, language] : {std::pair("PLM", "ar"), {"NUR", "en"}}) {
        AllianceRecord& alliance = changeAlliance(Realm::running(), allianceNamed(Realm::running(), abbr)->aid);
        alliance.language = languageOfCode(language), alliance.isPrivate = false, alliance.joinLevel = 1, alliance.joinPower = 0;
    }
    client.tap("Button_alliance");
    client.tap("allianceFirstJoinView/Button_join");
    client.wait(2);
    EXPECT_TRUE(client.sees("text:[NUR]/hand"));
}
