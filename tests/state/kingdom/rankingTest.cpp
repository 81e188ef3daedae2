#include "state/kingdom/ranking.h"

#include <gtest/gtest.h>

#include <random>

#include "app/testClient.h"

namespace {
constexpr Ranking gifts{"testGifts"}, daily{"testDaily", Period::Day, 1};

std::vector<std::pair<Period, int64_t>> turns;
template <Period period>
const Turn noting(period, [](Realm& realm) { turns.emplace_back(period, realm.now()); });
const Turn* const noted[] = {&noting<Period::Day>, &noting<Period::Week>, &noting<Period::Month>};

struct Rankings : testing::Test {
    TestClient client;
    Realm& realm = Realm::running();

    void change(const std::function<void()>& work) {
        realm.perform("test", [&](Realm&) { return work(), ErrCode{0}; });
    }
    void pass(int64_t seconds) {
        realm.moveClock(seconds);
        client.frames(2);
    }
};
}  // namespace

TEST_F(Rankings, AgreeWithAPlainSortedListThroughManyChanges) {
    const Leaderboard board = gifts.running(realm);
    std::vector<Ranked> plain;
    std::mt19937 dice(1);
    change([&] {
        for (int i = 0; i < 4000; ++i) {
            const int64_t who = dice() % 600, points = 1 + dice() % 5;
            const auto old = std::ranges::find(plain, who, &Ranked::who);
            const int64_t score = points + (old == plain.end() ? 0 : old->score);
            if (old != plain.end()) plain.erase(old);
            if (i % 9 == 0) {
                board.remove(realm, who);
                continue;
            }
            board.add(realm, who, points);
            plain.insert(std::ranges::upper_bound(plain, score, std::greater{}, &Ranked::score), {0, who, score});
        }
    });
    for (int place = 0; Ranked & row : plain) row.place = ++place;
    EXPECT_EQ(board.size(realm), std::ssize(plain));
    EXPECT_EQ(board.page(realm, 1, 1000), plain);
    EXPECT_EQ(board.page(realm, 120, 100), std::vector(plain.begin() + 119, plain.begin() + 219));
    EXPECT_TRUE(board.page(realm, 1000, 20).empty());
    EXPECT_FALSE(board.at(realm, 0));
    EXPECT_EQ(board.find(realm, plain[333].who), plain[333]);
    EXPECT_EQ(board.search(realm, [&](int64_t who) { return who == plain[400].who; }), std::vector{plain[400]});
}

TEST_F(Rankings, BeginAnewEachPeriodInEachScopeAndKeepThePast) {
    for (const int64_t points : {10, 20, 30}) {
        pass(span::day);
        EXPECT_EQ(daily.running(realm, 7).size(realm), 0);
        change([&] { daily.running(realm, 7).add(realm, 1, points); });
    }
    EXPECT_EQ(daily.running(realm, 7).at(realm, 1)->score, 30);
    EXPECT_EQ(daily.past(realm, 7).at(realm, 1)->score, 20);
    EXPECT_EQ(daily.past(realm, 7, 2).size(realm), 0);
    EXPECT_EQ(daily.running(realm, 8).size(realm), 0);
}

TEST_F(Rankings, OnALadderPlacesAreSwapped) {
    const Leaderboard ladder = gifts.ofSeason(3);
    change([&] {
        std::vector<Leaderboard::Entry> robots;
        for (int64_t robot = 1; robot <= 200; ++robot) robots.push_back({robot});
        ladder.fill(realm, robots);
        ladder.join(realm, 999);
        ladder.swap(realm, 999, 5);
        ladder.join(realm, 999);
        ladder.swap(realm, 999, 12345);
    });
    EXPECT_EQ(ladder.find(realm, 999)->place, 5);
    EXPECT_EQ(ladder.find(realm, 5)->place, 201);
}

TEST_F(Rankings, EveryTurnOfAnAbsenceComesOnceAtItsMidnight) {
    turns.clear();
    pass(364 * span::day);
    pass(-30 * span::day);
    pass(30 * span::day);
    const auto count = [](Period period) { return std::ranges::count(turns, period, &std::pair<Period, int64_t>::first); };
    EXPECT_EQ(count(Period::Day), 364);
    EXPECT_EQ(count(Period::Week), 52);
    EXPECT_NEAR(double(count(Period::Month)), 12, 1);
    for (const auto& [period, time] : turns) EXPECT_EQ(time, beginningOf(period, numberOf(period, time)));
}

TEST(Periods, TurnAtMidnightOnMondayAndOnTheFirst) {
    constexpr int64_t thursday29February2024 = 1'709'164'800;
    EXPECT_EQ(nextTurn(Period::Month, thursday29February2024 + 5), thursday29February2024 + span::day);
    EXPECT_EQ(nextTurn(Period::Week, thursday29February2024), thursday29February2024 + 4 * span::day);

    Renewed<int, Period::Day> wishes;
    wishes.change(thursday29February2024) = 3;
    EXPECT_EQ(wishes.at(thursday29February2024 - span::week), 3) << "a clock that is set back renews nothing";
    EXPECT_EQ(wishes.at(thursday29February2024 + span::day), 0);
}
