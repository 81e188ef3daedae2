#include "state/kingdom/deeds.h"

#include <gtest/gtest.h>

#include "app/testClient.h"

TEST(Deeds, AreCountedByWhatTheyAreAboutAndAllTogether) {
    TestClient client;
    constexpr Deed hunt{"hunt"}, gather{"gather"};
    const Uid me = client.realm()->uid(), other = me + 1;
    client.realm()->perform("test", [&](Realm& realm) {
        for (const auto& [about, count] : {std::pair{1, 2}, {2, 3}, {1, 4}}) countDeed(realm, me, hunt, about, count);
        return countDeed(realm, me, gather, 1, 100), 0;
    });
    const std::tuple<Uid, Deed, std::optional<int64_t>, int64_t> cases[] = {{me, hunt, 1, 6},  {me, hunt, 2, 3},      {me, hunt, 3, 0},
                                                                            {me, hunt, {}, 9}, {me, gather, {}, 100}, {other, hunt, {}, 0}};
    for (const auto& [lord, deed, about, count] : cases)
        EXPECT_EQ(deedCount(Realm::seen(), lord, deed, about), count) << deed.name << " " << about.value_or(0);
}
