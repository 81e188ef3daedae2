#include "state/kingdom/habits.h"

#include <gmock/gmock.h>

#include "app/testClient.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"

using namespace testing;

namespace {
struct Wave {
    Uid lord;
    int64_t time;
    bool operator==(const Wave&) const = default;
};
std::vector<Wave> waves;

const Habit waving("waveInTests", {.who = Circle::Allies, .every = 10min}, [](Realm& realm, Uid lord) {
    EXPECT_TRUE(isOnline(realm, lord) && areAllies(realm, lord, realm.uid()) && lord != realm.uid());
    waves.push_back({lord, realm.now()});
});

int nods = 0;
const Habit nodding("nodInTests", {.who = Circle::Kingdom, .every = 10s}, [](Realm&, Uid) { ++nods; });

std::vector<Wave> wavesIn(TestClient& client, int64_t seconds) {
    client.command("clock " + std::to_string(seconds));
    return std::exchange(waves, {});
}

TEST(Habits, RestUntilWokenAndActOnlyInThePlayersCircle) {
    TestClient client;
    client.command("cheat alliance OAS");
    EXPECT_THAT(wavesIn(client, span::hour), IsEmpty());
    client.command("habits waveInTests");
    EXPECT_THAT(wavesIn(client, 2 * span::hour), SizeIs(AllOf(Ge(9), Le(16))));
    client.command("cheat alliance none");
    EXPECT_THAT(wavesIn(client, span::hour), IsEmpty());
    client.command("cheat alliance LEO");
    EXPECT_THAT(wavesIn(client, span::hour), Not(IsEmpty()));
    client.command("habits none");
    EXPECT_THAT(wavesIn(client, span::hour), IsEmpty());
    EXPECT_THAT(play::command("habits nothingKnown").text, HasSubstr("waveInTests"));
}

TEST(Habits, HaveCirclesThatFollowTheKingdom) {
    TestClient client;
    Realm& realm = Realm::running();
    const std::vector<Uid> kingdom = Circle::Kingdom(realm), near = Circle::Neighbours(realm), unallied = Circle::Unallied(realm);
    EXPECT_THAT(kingdom, AllOf(SizeIs(1000), Not(Contains(realm.uid()))));
    EXPECT_THAT(unallied, AllOf(SizeIs(40), IsSubsetOf(kingdom)));
    EXPECT_THAT(near, AllOf(SizeIs(Ge(5)), IsSubsetOf(kingdom)));

    realm.perform("join", [&](Realm&) { return addMember(realm, allianceNamed(realm, "OAS")->aid, unallied.front()), ErrCode{0}; });
    EXPECT_THAT(Circle::Unallied(realm), Not(Contains(unallied.front())));
    client.command("cheat mapCity me 100 100");
    EXPECT_THAT(Circle::Neighbours(realm), Each(Not(AnyOfArray(near))));
}

std::vector<std::tuple<Uid, int64_t, bool>> comingsAndGoings;
const MembershipListener doorman([](Realm&, const MembershipListener::Change& change) {
    comingsAndGoings.emplace_back(change.lord, change.aid, change.joined);
});

TEST(MembershipListeners, HearOfLeavingBeforeJoining) {
    TestClient client;
    const Realm& realm = Realm::seen();
    client.command("cheat alliance OAS");
    comingsAndGoings.clear();
    client.command("cheat alliance LEO");
    client.command("cheat alliance LEO 3");
    EXPECT_THAT(comingsAndGoings, ElementsAre(FieldsAre(realm.uid(), allianceNamed(realm, "OAS")->aid, false),
                                              FieldsAre(realm.uid(), allianceNamed(realm, "LEO")->aid, true)));
}

TEST(Habits, PlayTheLastTwoHoursOfYears) {
    TestClient client;
    client.command("cheat alliance OAS");
    client.command("habits waveInTests");
    const auto played = wavesIn(client, 1000 * span::day);
    EXPECT_THAT(played, SizeIs(AllOf(Ge(9), Le(16))));
    EXPECT_THAT(played, Each(Field(&Wave::time, Ge(client.realm()->now() - 2 * span::hour))));
    EXPECT_THAT(wavesIn(client, -span::day), IsEmpty());
}

TEST(Habits, PlayOnlyTheLastSixtyTurnsWhenTheyAreQuick) {
    TestClient client;
    client.command("habits nodInTests");
    nods = 0;
    wavesIn(client, span::hour);
    EXPECT_THAT(nods, AllOf(Ge(50), Le(70)));
}

TEST(Habits, PlayTheSameWhateverElseIsAwake) {
    const auto playWith = [](const std::string& habits) {
        TestClient client;
        client.command("cheat alliance OAS");
        client.command("habits " + habits);
        return wavesIn(client, span::hour);
    };
    EXPECT_EQ(playWith("waveInTests"), playWith("talkToKingdom waveInTests"));
}
}  // namespace
