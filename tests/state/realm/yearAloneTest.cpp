#include <gmock/gmock.h>

#include <filesystem>

#include "app/play.h"
#include "savedRealm.h"
#include "state/alliance/store/allianceStore.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/league/pinnacle.h"
#include "state/seasonalWar/season.h"
#include "state/trade/auctions.h"

using namespace testing;

namespace {
class YearAlone : public SavedRealm {
protected:
    YearAlone() {
        play::leadTo("veteran");
        play::command("habits all");
    }
    void passAYear() {
        realm.moveClock(365 * span::day);
        realm.step();
    }
    std::map<int64_t, size_t> sizesOfAlliances() const {
        std::map<int64_t, size_t> sizes;
        for (const int64_t aid : alliancesOf(realm, homeKingdom)) sizes[aid] = membersOf(realm, aid).size();
        return sizes;
    }
    uintmax_t sizeOfSave() {
        reopen();  // what was written lies in one file then
        return std::filesystem::file_size(folder + "/realm/kingdom.db");
    }
};

TEST_F(YearAlone, LeavesTheKingdomAsLivelyAsBefore) {
    const auto before = sizesOfAlliances();
    const int season = seasonStanding(realm).season, pinnacle = pinnacleSeasonNo(realm);
    passAYear();

    const auto after = sizesOfAlliances();
    for (const auto& [aid, size] : before) {
        ASSERT_TRUE(after.contains(aid)) << aid;
        EXPECT_GE(after.at(aid), size * 9 / 10) << aid;
        EXPECT_TRUE(std::ranges::count(membersOf(realm, aid), findAlliance(realm, aid)->leader())) << aid;
    }
    EXPECT_GE(seasonStanding(realm).season, season + 12);
    EXPECT_GT(pinnacleSeasonNo(realm), pinnacle);
    EXPECT_THAT(VeskDGetCtrl<allianceStore>().getItemList(), SizeIs(Ge(5)));
    realm.moveClock(nextTurn(Period::Day, realm.now()) + span::day / 2 - realm.now());  // at noon every auction takes bids
    realm.step();
    EXPECT_THAT(auctions::listingsOf(realm, auctions::newer), SizeIs(Ge(5)));
}

/// Only what tells of past seasons may go on growing.
TEST_F(YearAlone, LeavesNothingThatGrowsWithoutEnd) {
    passAYear();
    const uintmax_t afterOne = sizeOfSave();
    passAYear();
    EXPECT_LE(sizeOfSave(), afterOne * 5 / 4);
}
}  // namespace
