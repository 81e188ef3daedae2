#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/constants/armyDef.h"
#include "base/constants/buffDef.h"
#include "base/records/player.h"
#include "state/battle/fights.h"
#include "state/city/buffCtrl.h"
#include "state/items/possessions.h"
#include "state/worldMap/marches/limits.h"

namespace {
constexpr ItemId infantry = 401;

/// Those who survive an attack with a hundred infantry on as many.
int64_t survivorsOf(Realm& realm) {
    const Uid me = realm.uid();
    battle::Battle raid{.attackers = {musterForce(realm, me, {{infantry, 100}})}, .seed = 1};
    raid.defenders = {{.owner = 1, .troops = {{infantry, 100}}}};
    return battle::countOf(battle::decide(raid).attackers.front().survivors);
}
}  // namespace

TEST(VirtualBuff, CountsWhereverTheRulesKnowTheAttribute) {
    TestClient client;
    Realm& realm = Realm::running();
    const Uid me = realm.uid();
    std::map<std::string, double> told;
    VeskDAddMessage<MESSAGE_LORDINFO_VIRTUAL_BUFF>(engine::ownerKey("test"), [&](auto& answer) { told = answer.buff; });
    const auto use = [&](const std::map<std::string, double>& values) {
        VeskDGetCtrl<buffCtrl>().reqUseVirtualBuff(values);
        client.frames(2);
    };

    client.command("cheat technology 24016 10");  // which raises what the castle gives, not what is given beside that
    const int64_t usual = survivorsOf(realm), march = marchCapacityOf(realm, me, {}, {}), rally = rallyRoomOf(realm, me);
    for (const char* attribute : {"infantryAtk", "infantryDef", "infantryHp", "infantryDmp"}) {
        use({{attribute, 1000}});
        EXPECT_GT(survivorsOf(realm), usual) << attribute;
    }
    use({{"marchMaxCount", 500}, {"massMaxCount", 700}, {"dodgePlus", 12.5}});
    EXPECT_EQ(survivorsOf(realm), usual);
    EXPECT_EQ(marchCapacityOf(realm, me, {}, {}), march + 500);
    EXPECT_EQ(rallyRoomOf(realm, me), rally + 700);
    EXPECT_EQ(told["dodgePlus"], 12.5);

    use({{"infantryAtk", std::numeric_limits<double>::infinity()}});  // refused: the last ones stay
    EXPECT_EQ(marchCapacityOf(realm, me, {}, {}), march + 500);

    use({});
    EXPECT_EQ(told.size(), 27u);
    for (const auto& [attribute, value] : told) EXPECT_EQ(value, 0) << attribute;
    EXPECT_EQ(marchCapacityOf(realm, me, {}, {}), march);
    VeskDRemoveMessageByTarget(engine::ownerKey("test"));
}
