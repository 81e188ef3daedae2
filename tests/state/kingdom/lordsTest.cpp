/*
 * Tests the lords who people the kingdoms, and the alliances they form, once on a freshly founded
 * population and otherwise on a running realm. Writes go through change, which makes them one
 * realm operation, and reads ask the realm directly. Time moves by the clock command behind pass,
 * and a lord's growth, recovery and shield are read after it. Several tests take the same steps
 * with samira and with the player, because both must follow the same rules although the realm may
 * keep them differently.
 */
#include "state/kingdom/lords.h"

#include <gmock/gmock.h>

#include "app/testClient.h"
#include "base/constants/buildDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/mapDef.h"
#include "state/battle/battle.h"
#include "state/items/possessions.h"
#include "state/kingdom/allianceEffects.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/periods.h"
#include "state/kingdom/population.h"
#include "state/worldMap/terrain.h"
#include "state/worldMap/tileArea.h"

using namespace testing;

namespace {
class Lords : public Test {
protected:
    // Everything in work happens within a single operation, which must return 0. A failed
    // ASSERT_EQ leaves only change, and the test goes on after it.
    void change(const std::function<void()>& work) {
        ASSERT_EQ(realm.perform("test", [&](Realm&) { return work(), ErrCode{0}; }), 0);
    }
    void pass(int64_t seconds) { client.command("clock " + std::to_string(seconds)); }

    static constexpr Uid samira = 200001;
    TestClient client;
    Realm& realm = Realm::running();
};

TEST(Population, HasItsNumbersWhateverTheSeed) {
    // Several seeds show that the counts are kept by rule and don't come from one lucky draw. The
    // founding time is fixed, so each run sees the same populations.
    for (const uint64_t seed : {1, 2, 77}) {
        const Population population = foundPopulation(seed, 1750000000);
        // Lives outside the loop over kingdoms, so a name may occur only once in the whole
        // population. The covered tiles below begin anew for each kingdom.
        std::set<std::string> names;
        for (int64_t kid = 1; kid <= kingdomCount; ++kid) {
            SCOPED_TRACE(testing::Message() << "seed " << seed << ", kingdom " << kid);
            const bool atHome = kid == homeKingdom;
            const auto lords = population.lordsOf(kid);
            EXPECT_EQ(lords.size(), atHome ? 1000 : 200);
            EXPECT_EQ(std::ranges::count_if(lords, [](auto& lord) { return lord.firstCastle >= 110; }), atHome ? 45 : 25);
            EXPECT_EQ(std::ranges::count(lords, 0, &SeededLord::aid), atHome ? 40 : 10);
            EXPECT_EQ(std::ranges::count(population.alliances, kid, &AllianceRecord::kid), atHome ? 30 : 8);
            // A sourceKid other than 0 marks a lord who came from elsewhere. Every kingdom has
            // some, and the check below makes sure that none names the kingdom he now lives in.
            EXPECT_TRUE(std::ranges::any_of(lords, &SeededLord::sourceKid));

            const MapTerrain terrain(kid);
            std::set<std::pair<int, int>> covered;
            for (const SeededLord& lord : lords) {
                EXPECT_TRUE(names.insert(lord.name).second) << lord.name;
                EXPECT_NE(lord.sourceKid, kid);
                EXPECT_TRUE(terrain.isOpen(lord.tile, gCitySize)) << lord.uid;
                // Walks the square of the city by a single number: with a side of 3, i = 5 is the
                // offset (2, 1). emplace reports false for a tile already taken, which would mean
                // that two cities overlap.
                for (int i = 0; i < gCitySize * gCitySize; ++i)
                    EXPECT_TRUE(covered.emplace(lord.tile.x + i % gCitySize, lord.tile.y + i / gCitySize).second) << lord.uid;
            }
        }
    }
}

TEST_F(Lords, AreFoundByNameAndByPlace) {
    // Capitals here and small letters below: the case of a name mustn't matter to either lookup.
    // searchLords is also content with part of a name.
    EXPECT_EQ(lordNamed(realm, "SAMIRA"), samira);
    const Uid foreigner = lordsOf(realm, 7).back();
    EXPECT_EQ(lordNamed(realm, cardOf(realm, foreigner).nickName), foreigner);
    EXPECT_EQ(cardOf(realm, foreigner).kid, 7);
    EXPECT_THAT(searchLords(realm, "samir"), Contains(samira));
    EXPECT_THAT(searchLords(realm, "samira", 7), IsEmpty());
    for (const Uid lord : lordsOfSize(realm, 16, 10)) EXPECT_EQ(castleLevelOf(realm, lord), 16);

    for (const Uid lord : {samira, realm.uid()}) {
        const TileArea city = TileArea::square(tileOf(realm, lord), gCitySize);
        // Grown by one, the area has a ring of tiles around the city. Inside, lordAt must name
        // this lord, and on the ring it mustn't, which catches a border that is off by one.
        city.grown(1).forEach(
            [&](Tile tile) { EXPECT_EQ(lordAt(realm, homeKingdom, tile) == lord, city.contains(tile)) << tile.x << "," << tile.y; });
    }
    const Tile own = tileOf(realm, realm.uid());
    const auto away = [&](Uid lord) { return distanceBetween(own, tileOf(realm, lord)); };
    // Works the neighbours out the slow way to compare with lordsNear: everybody but the player
    // himself, up to 20 away, nearest first. The stable sort leaves lords at equal distance in the
    // order of lordsOf, and lordsNear must keep to that too.
    std::vector<Uid> near = lordsOf(realm);
    EXPECT_THAT(near, Contains(realm.uid()));
    std::erase_if(near, [&](Uid lord) { return lord == realm.uid() || away(lord) > 20; });
    std::ranges::stable_sort(near, {}, away);
    // Guards the comparison below, which would prove little with two nearly empty lists.
    EXPECT_GE(near.size(), 25);
    EXPECT_EQ(lordsNear(realm, realm.uid(), 20), near);

    // Zero, a negative number and two unused ones. Reading about them must give zeros and not
    // fail.
    for (const Uid nobody : {Uid{0}, Uid{-3}, Uid{100002}, Uid{999999}}) {
        EXPECT_FALSE(isLord(realm, nobody));
        EXPECT_EQ(cardOf(realm, nobody).uid + powerOf(realm, nobody) + castleLevelOf(realm, nobody), 0);
    }
}

TEST_F(Lords, KeepTheirTileAtHomeWhileTheyAreAtWar) {
    constexpr int64_t warMap = 50001;
    for (const Uid lord : {samira, realm.uid()}) {
        // The row is made from the uid so that the two lords get different tiles: 200001 gives 1 +
        // 200 = 201.
        const Tile first = tileOf(realm, lord), second{100, int(lord % 1000) + int(lord / 1000)};
        // He moves at home first and then leaves for the war, so the place to return to is the
        // second tile and not the one he started from.
        change([&] { moveCity(realm, lord, {homeKingdom, second}), moveCity(realm, lord, {warMap, {9, 9}}); });
        EXPECT_EQ(lordAt(realm, homeKingdom, first), std::nullopt);
        EXPECT_EQ(lordAt(realm, warMap, {9, 9}), lord);
        // Being on the war's map doesn't change the kingdom he belongs to.
        EXPECT_EQ(cardOf(realm, lord).kid, homeKingdom);
        change([&] { returnCity(realm, lord); });
        EXPECT_EQ(lordAt(realm, homeKingdom, second), lord);
        EXPECT_EQ(lordAt(realm, warMap, {9, 9}), std::nullopt);
    }
}

TEST_F(Lords, PayFromTheirOwnPurseAndRecoverOvernight) {
    const int64_t gold = countOf(realm, samira, gIDDef::GOLD), playersGold = ownCount(gIDDef::GOLD), power = powerOf(realm, samira);
    const TroopCounts troops = troopsOf(realm, samira);
    const auto [kind, count] = *troops.begin();
    change([&] {
        spend(realm, samira, {{gIDDef::GOLD, 50}});
        // Takes twice as many as he has. The loss must stop at zero, and so his power falls by the
        // worth of count and not of twice that; the tolerance of 1 allows for rounding.
        changeTroops(realm, samira, {{kind, -2 * count}});
    });
    EXPECT_EQ(countOf(realm, samira, gIDDef::GOLD), gold - 50);
    EXPECT_EQ(ownCount(gIDDef::GOLD), playersGold);
    EXPECT_FALSE(troopsOf(realm, samira).contains(kind));
    EXPECT_NEAR(power - powerOf(realm, samira), battle::powerOf({{kind, count}}), 1);

    // If the surplus of the loss had been kept as a debt, these seven would vanish in it.
    change([&] { changeTroops(realm, samira, {{kind, 7}}); });
    EXPECT_EQ(troopsOf(realm, samira)[kind], 7) << "he can't lose more than he had";
    // After a day his gold and troops are back at their first values. The hundred who return after
    // that mustn't raise him above them.
    pass(span::day);
    EXPECT_EQ(countOf(realm, samira, gIDDef::GOLD), gold);
    change([&] { changeTroops(realm, samira, {{kind, 100}}); });
    EXPECT_EQ(troopsOf(realm, samira), troops) << "a march that comes home after midnight doubles nobody";

    change([&] {
        // Five come and five go. The kind must then be gone from the player's troops, not stay
        // there with a count of 0.
        for (const int64_t comeAndGo : {5, -5}) changeTroops(realm, realm.uid(), {{kind, comeAndGo}});
    });
    EXPECT_FALSE(troopsOf(realm, realm.uid()).contains(kind));
}

TEST_F(Lords, AreAsStrongAsAPlayerOfTheirSize) {
    for (const int castle : {5, 16, 30, 125}) {
        // The second number is 0 up to castle 90 and twice the levels above it after that: for 125
        // it is 70.
        client.command("cheat city " + std::to_string(castle) + " " + std::to_string(std::max(0, castle - 90) * 2));
        client.command("cheat college");
        client.command("cheat army");
        const double ratio = double(powerOf(realm, lordsOfSize(realm, castle, 1)[0])) / double(powerOf(realm, realm.uid()));
        // The bounds are the same factor both ways, since 1 / 2.5 is 0.4.
        EXPECT_THAT(ratio, AllOf(Gt(0.4), Lt(2.5))) << castle;
    }
}

TEST_F(Lords, GrowAndComeAndGo) {
    // Adds up a function of realm and lord over the home kingdom. A bool counts as 0 or 1, so the
    // same helper counts the lords who are online or small.
    const auto sum = [&](auto of) {
        int64_t sum = 0;
        for (const Uid lord : lordsOf(realm)) sum += of(realm, lord);
        return sum;
    };
    const int64_t levels = sum(castleLevelOf);
    // Eight samples, three hours apart, cover a whole day, so the number online must stay within
    // bounds at night as well.
    for (int hour = 0; hour < 24; hour += 3, pass(3 * span::hour)) EXPECT_THAT(sum(isOnline), AllOf(Gt(200), Lt(400)));
    pass(30 * span::day);
    EXPECT_THAT(sum(castleLevelOf) - levels, AllOf(Gt(2000), Lt(5000)));
    // Ten years on, growth must have stopped at 130, and there must still be lords of 10 or less.
    pass(3650 * span::day);
    for (const Uid lord : lordsOf(realm)) ASSERT_LE(castleLevelOf(realm, lord), 130);
    EXPECT_GT(sum([](auto& realm, Uid lord) { return castleLevelOf(realm, lord) <= 10; }), 20) << "small lords remain";
}

TEST_F(Lords, RaiseAndLoseShields) {
    for (const Uid lord : {samira, realm.uid()}) {
        change([&] { setShield(realm, lord, 3 * span::day); });
        pass(2 * span::day);
        // Three days of shield less the two that passed leave one, give or take a second.
        EXPECT_NEAR(shieldEndOf(realm, lord), realm.now() + span::day, 1);
        change([&] { setShield(realm, lord, 0); });
        EXPECT_FALSE(isShielded(realm, lord));
    }
    // The player's own shield was taken down above, so these are lords who raised theirs by
    // themselves.
    EXPECT_TRUE(std::ranges::any_of(lordsNear(realm, realm.uid(), 30), [&](Uid lord) { return isShielded(realm, lord); }));
}

// --- Alliances

using namespace gAllianceRank;
using Alliances = Lords;

TEST_F(Alliances, BeginWithEveryRankRelationAndKind) {
    int large = 0, full = 0, closed = 0, young = 0;
    for (const int64_t aid : alliancesOf(realm, homeKingdom)) {
        const AllianceRecord& alliance = *findAlliance(realm, aid);
        SCOPED_TRACE(alliance.abbr);
        std::set<int> ranks, relations;
        for (const auto& [uid, member] : alliance.members) {
            ranks.insert(member.rank);
            EXPECT_EQ(cardOf(realm, uid).allianceAbbr, alliance.abbr);
            EXPECT_THAT(member.joined, AllOf(Ge(alliance.founded), Le(realm.now())));
        }
        for (const auto& [other, relation] : alliance.relations) {
            relations.insert(relation);
            // enemies() must name an alliance exactly once if the relation is enmity and otherwise
            // not at all: the comparison sets a count against a bool.
            EXPECT_EQ(std::ranges::count(alliance.enemies(), other), relation == gAllianceRelationType::ENEMY);
        }
        // The set is sorted, so this also fixes the order of the ranks as numbers, with OFFICIAL
        // above R5. The choice of a new leader further down relies on that order.
        EXPECT_THAT(ranks, ElementsAre(R1, R2, R3, R4, R5, OFFICIAL));
        EXPECT_THAT(relations, SizeIs(3));
        EXPECT_LE(alliance.members.size(), alliance.memberLimit);
        large += alliance.members.size() >= 25;
        full += isFull(realm, aid);
        closed += alliance.isPrivate;
        young += realm.now() - alliance.founded < 14 * span::day;
    }
    EXPECT_THAT((std::array{large, full, closed, young}), ElementsAre(15, Gt(0), Gt(0), Le(2)));
    EXPECT_THAT(allianceNamed(realm, "leo")->members, SizeIs(60));
    EXPECT_GE(awayFor(realm, allianceNamed(realm, "WFA")->leader()), 8 * span::day);
}

TEST_F(Alliances, AlwaysHaveOneLeaderAndOneHolderOfAPost) {
    const int64_t aid = allianceIdOf(realm, samira);
    const Uid player = realm.uid(), first = findAlliance(realm, aid)->leader();
    const auto leaders = [&] {
        return std::ranges::count(membersOf(realm, aid), R5, [&](Uid lord) { return membershipOf(realm, lord).rank; });
    };
    // Making the player R5 must move the old leader down to R4 in the same step, or there would be
    // two.
    change([&] { addMember(realm, aid, player), setRank(realm, player, R5); });
    EXPECT_EQ(allianceCardOf(realm, aid)->leader, player);
    EXPECT_EQ(membershipOf(realm, first).rank, R4);

    // The second call takes the post from its first holder. It also gives the player, who was
    // leader, the rank OFFICIAL, so the leadership has to pass to somebody else.
    change([&] { setPost(realm, first, gAllianceOfficial::PLANNERS), setPost(realm, player, gAllianceOfficial::PLANNERS); });
    EXPECT_EQ(findAlliance(realm, aid)->holderOf(gAllianceOfficial::PLANNERS), player);
    EXPECT_EQ(membershipOf(realm, player).rank, OFFICIAL);
    EXPECT_EQ(leaders(), 1);
    change([&] { removeMember(realm, findAlliance(realm, aid)->leader()); });
    EXPECT_EQ(leaders(), 1);

    // The next is the highest in rank, and of those the one who came first.
    std::map<std::pair<int, int64_t>, Uid> claims;
    // The map sorts by rank and then by the negated time of joining, so its last entry is the
    // heir. Of two with equal rank who joined at 100 and 200, -100 is the greater and the earlier
    // one wins.
    for (const auto& [uid, member] : findAlliance(realm, aid)->members)
        if (member.rank != R5) claims[{member.rank, -member.joined}] = uid;
    change([&] { removeMember(realm, findAlliance(realm, aid)->leader()); });
    EXPECT_EQ(findAlliance(realm, aid)->leader(), claims.rbegin()->second);
}

TEST_F(Alliances, AreFoundedAndDismissedForGood) {
    // Both are read beforehand, because samira leaves the old alliance and its relations end with
    // it.
    const int64_t old = allianceIdOf(realm, samira), enemy = findAlliance(realm, old)->enemies().at(0);
    int64_t founded = 0;
    change([&] {
        founded = foundAlliance(realm, samira, "ABC", "First Light");
        dismissAlliance(realm, old);
    });
    // Stepping down to R4 must hand the lead to the only other member. When he is removed, it has
    // to come back to her.
    change([&] { addMember(realm, founded, 200009), setRank(realm, samira, R4); });
    EXPECT_EQ(findAlliance(realm, founded)->leader(), 200009);
    change([&] { removeMember(realm, 200009); });
    // Starts the realm again, so that the checks below show what outlasts a restart and not only
    // what was in memory.
    realm.start({.clockByHand = true});
    EXPECT_EQ(cardOf(realm, samira).allianceAbbr, "ABC");
    EXPECT_EQ(findAlliance(realm, founded)->leader(), samira);
    EXPECT_THAT(alliancesOf(realm, homeKingdom), AllOf(Contains(founded), Not(Contains(old))));
    EXPECT_EQ(allianceIdOf(realm, 200009), 0);
    // The dismissed alliance must be gone from the other side's relations as well.
    EXPECT_THAT(findAlliance(realm, enemy)->enemies(), Not(Contains(old)));
}
}  // namespace
