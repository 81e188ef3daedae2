/*
 * Keeps the scores of each season and turns them into rankings, champions and records of the past.
 * A battle's result enters through settleSeasonalBattle, which adds it once per round and pays for
 * it. When a round is over, the listener settles the kingdoms that still have no result, with a
 * battle rolled from the realm's seed; at the end of the season it also fixes the champions and
 * pays the season. Seasons from before the realm began are filled in the same way by
 * SeasonScores::found. The rankings are computed from the stored scores at each request.
 */
#include "state/seasonalWar/standings.h"

#include <algorithm>
#include <ranges>

#include "base/lists.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/kingdom/population.h"
#include "state/seasonalWar/warRewards.h"

namespace {
constexpr int pageSize = 20, firstSeason = 3;  // of a new realm, whose first round is over

// Whoever has no points isn't ranked at all. The sort is stable, so equal scores keep the order in
// which they were handed in.
std::vector<int64_t> bestFirst(std::vector<std::pair<int64_t, int64_t>> scored) {
    std::erase_if(scored, [](const auto& entry) { return entry.second <= 0; });
    std::ranges::stable_sort(scored, std::greater(), &std::pair<int64_t, int64_t>::second);
    std::vector<int64_t> ranked;
    for (const auto& [who, score] : scored) ranked.push_back(who);
    return ranked;
}

void add(SeasonScores& scores, const SeasonalBattleResult& result, int round) {
    for (const auto& [kid, score] : result.kingdoms) scores.kingdoms[kid] += score, scores.settled[kid] = round;
    for (const auto& [lord, score] : result.players) scores.players[lord] += score;
    // Honour falls by one with each place: in a battle of six the winner gets 6 and the last one
    // 1.
    int honour = campCount;
    for (const int64_t kid : kingdomsByPlace(result)) scores.honours[kid] += honour--;
}

/// Adds the rounds that were fought before the realm began.
void addEarlierRounds(const Realm& realm, SeasonScores& scores, int season, int rounds) {
    std::vector<int64_t> kids;
    for (int64_t kid = 1; kid <= kingdomCount; ++kid) kids.push_back(kid);
    for (int round = 1; round <= rounds; ++round) {
        // The list isn't reset between rounds, so each shuffle starts from the one before. To get
        // the pairs of round 3 again, rounds 1 and 2 must be run through first. Season 2, round 3
        // uses the number 23.
        Dice(realm.seed(), "seasonalWarPairs", season * 10 + round).shuffle(kids);
        add(scores, unseenBattle(realm, season, round, {kids.begin(), kids.begin() + campCount}), round);
        add(scores, unseenBattle(realm, season, round, {kids.begin() + campCount, kids.end()}), round);
    }
}

SeasonRank rankOf(const Realm& realm, Uid lord, int place, int64_t score) {
    const PlayerCard card = cardOf(realm, lord);
    return {.rank = place,
            .score = score,
            .kingdom = kingdomRecordOf(realm, kingdomOf(realm, lord)),
            .uid = lord,
            .headid = card.iconID,
            .avatar = card.avatar,
            .nickName = card.nickName,
            .allianceAbbr = card.allianceAbbr};
}

// Used both for trimming an old season and for showing it. A greater number wouldn't bring back
// lords who were already dropped from earlier seasons.
constexpr size_t bestInRecords = 3;  // kingdoms, and lords of each

/// Only its record is still read of the season before.
void keepOnlyRecord(Realm& realm, int season) {
    if (!realm.has<SeasonScores>(season)) return;
    SeasonScores& scores = realm.of<SeasonScores>(season);
    // The ranking reads scores.players, so the survivors are gathered in a map of their own and
    // swapped in at the end. At most 3 * 3 = 9 lords remain, while the kingdoms keep their scores.
    std::map<Uid, WarScore> best;
    for (const int64_t kid : rankedKingdoms(scores) | std::views::take(bestInRecords))
        for (const Uid lord : rankedPlayers(realm, scores, 0, kid) | std::views::take(bestInRecords)) best[lord] = scores.players[lord];
    scores.players = std::move(best);
}

/// The other six have fought too; who comes to the end of the day without a result is settled unseen.
const SeasonListener settling(SeasonListener::Turn::Season, [](Realm& realm, const SeasonStanding& now) {
    const bool isNewSeason = now.state == ATLANTIS_WAR_STATE::PREPARE && now.round == 1;
    if (isNewSeason) {
        realm.of<SeasonScores>(now.season).begins = now.stateBegins;
        keepOnlyRecord(realm, now.season - 1);
    }
    // A round is over when the next one begins to prepare, or when the season finishes. PREPARE of
    // round 2 thus settles round 1, and FINISH settles round 3.
    const bool hasFought = now.state == ATLANTIS_WAR_STATE::FINISH || (now.state == ATLANTIS_WAR_STATE::PREPARE && now.round > 1);
    if (!hasFought) return;
    const int round = now.state == ATLANTIS_WAR_STATE::FINISH ? seasonRounds : now.round - 1;
    // Settling one kingdom marks its whole battle, so the others of that battle are passed over
    // when their turn comes. Listeners with the turn Battle have run before this, so a result they
    // settled stands and isn't rolled again.
    for (int64_t kid = 1; kid <= kingdomCount; ++kid)
        if (realm.of<SeasonScores>(now.season).settled[kid] < round)
            settleSeasonalBattle(realm, unseenBattle(realm, now.season, round, kingdomsOfRound(realm, kid)));
    if (now.state != ATLANTIS_WAR_STATE::FINISH) return;
    SeasonScores& scores = realm.of<SeasonScores>(now.season);
    scores.ends = now.stateBegins;
    // Stores the alliance's name as it is now. Later calls of championOf prefer the stored name,
    // so the record doesn't change when the lord moves to another alliance.
    scores.champions = championOf(realm, scores).alliance;
    paySeason(realm, scores);
});
}  // namespace

// A type that isn't one of the four titles gives the sum; the callers here pass 0 for that.
int64_t WarScore::of(int titleType) const {
    switch (titleType) {
        case gAtlantisTitleType::killer:
            return killPlayer;
        case gAtlantisTitleType::warrior:
            return killBoss;
        case gAtlantisTitleType::shadow:
            return occupy;
        case gAtlantisTitleType::judger:
            return speedUps;
        default:
            return total();
    }
}

WarScore& WarScore::operator+=(const WarScore& more) {
    killPlayer += more.killPlayer, killBoss += more.killBoss, occupy += more.occupy, speedUps += more.speedUps;
    return *this;
}

// Fills the seasons that a new realm has behind it. Season 3 began a week before the founding and
// has one round fought; it gets no end, as it is still running. Season 2 began 1 + 4 = 5 weeks
// before and ended three weeks later, season 1 another four weeks earlier. Other seasons start
// empty.
void SeasonScores::found(const Realm& realm, int64_t season) {
    if (season < 1 || season > firstSeason) return;
    begins = realm.founded() - span::week - (firstSeason - season) * 4 * span::week;
    if (season < firstSeason) ends = begins + seasonRounds * span::week;
    addEarlierRounds(realm, *this, int(season), season < firstSeason ? seasonRounds : 1);
}

std::vector<int64_t> kingdomsByPlace(const SeasonalBattleResult& result) {
    // Starts from the kingdoms that took part and not from those with points, so one without a
    // score still gets a place.
    std::vector<int64_t> kids = result.kids;
    std::ranges::stable_sort(kids, std::greater(), [&](int64_t kid) { return valueIn(result.kingdoms, kid).total(); });
    return kids;
}

void settleSeasonalBattle(Realm& realm, const SeasonalBattleResult& result) {
    const SeasonStanding now = seasonStanding(realm);
    const bool isBattle = now.state == ATLANTIS_WAR_STATE::BATTLE, isSeasonOver = now.state == ATLANTIS_WAR_STATE::FINISH;
    // Once the next round prepares, now.round has moved on, but the result belongs to the round
    // before: in PREPARE of round 2 it counts for round 1.
    const int round = isBattle || isSeasonOver ? now.round : now.round - 1;
    SeasonScores& scores = realm.of<SeasonScores>(now.season);
    // The first kingdom stands for its whole battle. A second result for the same round is dropped
    // here, before anything is added or paid, so calling twice does no harm.
    if (result.kids.empty() || scores.settled[result.kids.front()] >= round) return;
    add(scores, result, round);
    // add marks just the kingdoms that have an entry in the result; this marks the others too, or
    // their battle could be settled once more.
    for (const int64_t kid : result.kids) scores.settled[kid] = round;
    payBattle(realm, result);
}

/// By the castles and armies that they had when the realm began, so that it stays the same whenever it is asked.
SeasonalBattleResult unseenBattle(const Realm& realm, int season, int round, const std::vector<int64_t>& kids) {
    SeasonalBattleResult result{.kids = kids};
    // Each battle has its own dice: season 3, round 2 with kingdom 7 in front gives (30 + 2) * 100
    // + 7 = 3207. The order of kids therefore matters, and another kingdom in front gives another
    // battle.
    Dice dice(realm.seed(), "seasonalWar", (season * 10 + round) * 100 + (kids.empty() ? 0 : kids.front()));
    for (const int64_t kid : kids) {
        const int64_t spirit = dice.roll(70, 130);
        WarScore& camp = result.kingdoms[kid];
        int fighters = 0;
        for (const SeededLord& lord : populationOf(realm).lordsOf(kid)) {
            // The order of these conditions is part of the result. Low castles don't count as
            // fighters, the absent ones do, and the dice are rolled just for lords within the
            // limit. Moving a condition shifts the rolls that follow and so changes past battles.
            if (lord.firstCastle < ATLANTIS_WAR_CASTLE_LEVEL || ++fighters > mostFighters || dice.chance(0.15)) continue;
            // Castle 70 with an armyPerMille of 500 and a spirit of 110: 10 * 500 / 100 = 50, then
            // 50 * 110 / 100 = 55.
            const int64_t strength = (lord.firstCastle - 60) * lord.armyPerMille / 100 * spirit / 100;
            // Braced values are evaluated from left to right, so the rolls come in a fixed order.
            // A lord who fails the chance for occupy skips that roll.
            const WarScore score{.killPlayer = strength * dice.roll(5, 40),
                                 .killBoss = strength * dice.roll(4, 20),
                                 .occupy = dice.chance(0.6) ? strength * dice.roll(2, 25) : 0,
                                 .speedUps = dice.roll(0, 30)};
            result.players[lord.uid] = score;
            camp += score;
        }
    }
    return result;
}

std::vector<int64_t> rankedKingdoms(const SeasonScores& scores) {
    std::vector<std::pair<int64_t, int64_t>> scored;
    for (const auto& [kid, score] : scores.kingdoms) scored.emplace_back(kid, score.total());
    return bestFirst(std::move(scored));
}

std::vector<Uid> rankedPlayers(const Realm& realm, const SeasonScores& scores, int titleType, int64_t ofKingdom) {
    std::vector<std::pair<int64_t, int64_t>> scored;
    // With ofKingdom 0 all lords are ranked. Otherwise the kingdom that the lord belongs to at the
    // time of asking decides.
    for (const auto& [lord, score] : scores.players)
        if (!ofKingdom || kingdomOf(realm, lord) == ofKingdom) scored.emplace_back(lord, score.of(titleType));
    return bestFirst(std::move(scored));
}

int placeIn(const std::vector<int64_t>& ranked, int64_t who) {
    const auto found = std::ranges::find(ranked, who);
    // Places count from 1, and 0 means not ranked.
    return found == ranked.end() ? 0 : int(found - ranked.begin()) + 1;
}

SeasonRanking seasonRankingOf(const Realm& realm, Uid viewer, const SeasonRankQuery& query) {
    constexpr int ofOwnKingdom = 2;
    const SeasonScores& scores = realm.read<SeasonScores>(seasonStanding(realm).season);
    const int64_t home = kingdomOf(realm, viewer);
    const bool ofKingdoms = query.list == SeasonRankQuery::List::Kingdoms;
    const std::vector<int64_t> ranked =
        ofKingdoms ? rankedKingdoms(scores) : rankedPlayers(realm, scores, query.titleType, query.rankType == ofOwnKingdom ? home : 0);
    const auto rowOf = [&](int64_t who, int place) {
        if (!ofKingdoms) return rankOf(realm, who, place, valueIn(scores.players, who).of(query.titleType));
        return SeasonRank{.rank = place, .score = valueIn(scores.kingdoms, who).total(), .kingdom = kingdomRecordOf(realm, who)};
    };
    SeasonRanking page{.nTotal = int(ranked.size())};
    // A first place beyond the end is pulled back to one past the last, which makes an empty page.
    // With 45 ranked, index 41 gives places 41 to 45, and index 100 gives first 46, idx 45 and no
    // rows.
    const int64_t first = std::clamp<int64_t>(query.index, 1, std::ssize(ranked) + 1);
    page.idx = int(std::min<int64_t>(first + pageSize - 1, std::ssize(ranked)));
    for (int64_t place = first; place <= page.idx; ++place) page.rankingList.push_back(rowOf(ranked[size_t(place - 1)], int(place)));
    // The viewer's own row is sent whatever page he asks for, with rank 0 if he isn't in the list.
    const int64_t self = ofKingdoms ? home : viewer;
    (ofKingdoms ? page.selfKingdomInfo : page.selfInfo) = rowOf(self, placeIn(ranked, self));
    return page;
}

/// The latest of which anything can be known.
static int lastSeason(const Realm& realm) {
    const std::vector<int64_t> fought = realm.owners<SeasonScores>();
    // Seasons up to the third count even if no record of them is stored yet, but none beyond the
    // running season.
    return int(std::min<int64_t>(seasonStanding(realm).season, std::max<int64_t>(firstSeason, fought.empty() ? 0 : fought.back())));
}

const SeasonScores& lastSettledSeason(const Realm& realm) {
    // Goes back past seasons without an end, such as the running one. If none has ended it stops
    // at 0, a season that found leaves empty.
    int season = lastSeason(realm);
    while (season > 0 && !realm.read<SeasonScores>(season).ends) --season;
    return realm.read<SeasonScores>(season);
}

SeasonChampion championOf(const Realm& realm, const SeasonScores& scores) {
    const auto kingdoms = rankedKingdoms(scores);
    // Without a kingdom that has points there is no champion, and the answer stays empty.
    if (kingdoms.empty()) return {};
    const auto lords = rankedPlayers(realm, scores, 0, kingdoms.front());
    const Uid best = lords.empty() ? 0 : lords.front();
    const AllianceRecord* alliance = findAlliance(realm, allianceIdOf(realm, best));
    return {kingdoms.front(), best, scores.champions.value_or(alliance ? alliance->fullName : "")};
}

std::vector<WarSeason> pastSeasons(const Realm& realm) {
    std::vector<WarSeason> past;
    // The newest season comes first, and those that haven't ended are left out.
    for (int season = lastSeason(realm); season > 0; --season) {
        const SeasonScores& scores = realm.read<SeasonScores>(season);
        if (!scores.ends) continue;
        const int64_t home = kingdomOf(realm, realm.uid());
        WarSeason record{.season = season, .kid = home, .activeTime = scores.begins, .finishTime = scores.ends};
        for (const int64_t kid : rankedKingdoms(scores) | std::views::take(bestInRecords)) {
            // The rank is read from the size of the list before this place is added, so the first
            // gets 0 + 1 = 1.
            WarSeason::Place place{.rank = int(record.rankData.size()) + 1, .kingdom = kingdomRecordOf(realm, kid)};
            for (const Uid lord : rankedPlayers(realm, scores, 0, kid) | std::views::take(bestInRecords))
                place.top3UserInfo.push_back(
                    rankOf(realm, lord, int(place.top3UserInfo.size()) + 1, valueIn(scores.players, lord).total()));
            record.rankData.push_back(std::move(place));
        }
        past.push_back(std::move(record));
    }
    return past;
}
