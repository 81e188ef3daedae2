#include "state/chat/liveRoom/contributions.h"

#include "state/chat/liveRoom/anchors.h"
#include "state/kingdom/lords.h"

using namespace gChatAnchorRankType;

static constexpr Ranking byWeek{"liveWeek", Period::Week}, byMonth{"liveMonth", Period::Month}, inAll{"liveTotal"};

static bool isOfOneKingdom(int type) { return type <= ONE_KINGDOM_TOTAL; }
static const Ranking& rankingOf(int type) {
    if (type == ONE_KINGDOM_WEEK || type == ALL_KINGDOM_WEEK) return byWeek;
    return type == ONE_KINGDOM_MONTH || type == ALL_KINGDOM_MONTH ? byMonth : inAll;
}

Leaderboard contributionsTo(const Realm& realm, Uid anchor, int type, int64_t kid) {
    constexpr int64_t kingdoms = 1000;  // 0 stands for all of them
    return rankingOf(type).running(realm, anchor * kingdoms + (isOfOneKingdom(type) ? kid : 0));
}

/// What he gave in that time, the same whoever asks: few give much, many a little, and a young week has seen less than an old one.
static int64_t givenBefore(const Realm& realm, Uid lord, Uid anchor, const Ranking& ranking) {
    constexpr double most = 60'000, monthsShare = 0.12, weeksShare = 0.04;
    Dice dice(realm.seed(), "liveSupporter", lord, anchor);
    const double total = 40 + most * std::pow(dice.fraction(), 9);
    if (ranking.period == Period::Ever) return int64_t(total);
    const int64_t now = realm.now(), begun = beginningOf(ranking.period, numberOf(ranking.period, now));
    const double passed = 0.2 + 0.8 * double(now - begun) / double(nextTurn(ranking.period, now) - begun);
    return int64_t(total * passed * (ranking.period == Period::Week ? weeksShare : monthsShare));
}

void knowSupporters(Realm& realm, Uid anchor, int type, int64_t kid) {
    constexpr size_t inOneKingdom = 130;
    const Leaderboard list = contributionsTo(realm, anchor, type, kid);
    if (!realm.read<Anchor>(anchor).row || list.size(realm)) return;
    std::vector<Leaderboard::Entry> entries;
    for (const int64_t kingdom : isOfOneKingdom(type) ? std::vector{kid} : kingdomsOf(realm, anchor)) {
        size_t count = 0;
        for (const Uid lord : lordsOf(realm, kingdom)) {
            if (!isSimulated(lord) || lord == anchor || count++ >= inOneKingdom) continue;
            if (const int64_t score = givenBefore(realm, lord, anchor, rankingOf(type))) entries.push_back({lord, score});
        }
    }
    list.fill(realm, std::move(entries));
}

void countContribution(Realm& realm, Uid lord, Uid anchor, int64_t points) {
    const int64_t kid = kingdomOf(realm, lord);
    realm.of<Anchor>(anchor).points += points;
    for (int type = ONE_KINGDOM_WEEK; type <= ALL_KINGDOM_TOTAL; ++type) {
        knowSupporters(realm, anchor, type, kid);
        contributionsTo(realm, anchor, type, kid).add(realm, lord, points);
    }
}

int64_t contributionOf(const Realm& realm, Uid lord, Uid anchor) {
    return contributionsTo(realm, anchor, ALL_KINGDOM_TOTAL, 0).find(realm, lord).value_or(Ranked{}).score;
}
