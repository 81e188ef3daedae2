#include "state/seasonalBattle/battleScores.h"

#include <algorithm>

#include "base/lists.h"
#include "state/constantRead.h"
#include "state/kingdom/lords.h"
#include "state/realm/existing.h"
#include "state/realm/postOnce.h"
#include "state/seasonalBattle/battleMap.h"
#include "state/seasonalWar/season.h"
#include "state/seasonalWar/warTeam.h"

namespace {
constexpr int dragon = gBossType::atlantisWarWlyn, crab = gBossType::atlantisWarSd;

int64_t partOf(int64_t whole, int64_t second, int firstStage, int lastStage) {
    const int64_t begins = beginningOfStage(firstStage), ends = beginningOfStage(lastStage + 1);
    return whole * (std::clamp(second, begins, ends) - begins) / (ends - begins);
}

/// His part, until then, of what he earns in the whole battle.
BattleScore scoreUntil(const WarScore& whole, int64_t second) {
    using namespace gAtlantisWarStageType;
    BattleScore score;
    score.killPlayer = partOf(whole.killPlayer, second, wlynReady, warAreaIng);
    score.killDragon = partOf(whole.killBoss / 2, second, wlynIng, wlynIng);
    score.killCrab = partOf(whole.killBoss - whole.killBoss / 2, second, sdIng, sdIng);
    score.killBoss = score.killDragon + score.killCrab;
    score.occupy = partOf(whole.occupy, second, warAreaIng, warAreaIng);
    score.speedUps = partOf(whole.speedUps, second, wlynReady, warAreaIng);
    return score;
}

/// The whole battle of those whom the realm plays. It is always the same, and asked for all the time.
const SeasonalBattleResult& unseenFor(const Realm& realm, const SeasonalBattle& battle) {
    static std::tuple<uint64_t, int, int, std::array<int64_t, campCount>> known;
    static SeasonalBattleResult result;
    std::array<int64_t, campCount> kids;
    std::ranges::transform(battle.camps, kids.begin(), &SeasonalBattle::Camp::kid);
    if (const std::tuple wanted{realm.seed(), battle.season, battle.round, kids}; wanted != known) {
        known = wanted;
        result = {};
        if (battle.begins) result = unseenBattle(realm, battle.season, battle.round, {kids.begin(), kids.end()});
    }
    return result;
}

/// Until when he fights, of the seconds until that one. Who is held back from the beginning doesn't.
int64_t secondsFought(const SeasonalBattle& battle, Uid lord, int64_t second) {
    const auto out = battle.out.find(lord);
    return out == battle.out.end() ? second : std::min(second, out->second);
}

/// What the realm plays of him, until that second of the battle.
BattleScore unseenOf(const Realm& realm, Uid lord, int64_t second) {
    const SeasonalBattle& battle = seasonalBattle(realm);
    const auto& players = unseenFor(realm, battle).players;
    const auto whole = players.find(lord);
    return whole == players.end() ? BattleScore{} : scoreUntil(whole->second, secondsFought(battle, lord, second));
}

bool fightsFor(const Realm& realm, Uid lord, int camp) {
    return !camp || seasonalBattle(realm).campOfKingdom(kingdomOf(realm, lord)) == camp;
}

int64_t secondsNow(const Realm& realm) {
    const int64_t second = battleSeconds(seasonalBattle(realm), realm.now());
    return second - second % 60;  // all lists agree for a minute
}

void describe(PointRank& row, const Realm& realm, Uid lord) {
    const PlayerCard card = cardOf(realm, lord);
    row.kingdom = kingdomRecordOf(realm, kingdomOf(realm, lord));
    row.uid = lord, row.headid = card.iconID, row.avatar = card.avatar, row.abbr = card.allianceAbbr, row.nickName = card.nickName;
}

PointRank rowOf(const Realm& realm, Uid lord, int rank, int titleType) {
    const BattleScore score = battleScoreOf(realm, lord);
    PointRank row{.rank = rank};
    describe(row, realm, lord);
    row.killPlayerScore = score.killPlayer, row.killBossScore = score.killBoss, row.occupyScore = score.occupy;
    if (titleType) row.score = score.of(titleType);
    return row;
}

/// Whoever has points, the best first.
std::vector<Uid> rankedFighters(const Realm& realm, int titleType, int camp = 0) {
    std::vector<std::pair<int64_t, Uid>> scored;
    for (const Uid lord : fightersOf(realm, camp))
        if (const int64_t points = battleScoreOf(realm, lord).of(titleType)) scored.emplace_back(points, lord);
    std::ranges::stable_sort(scored, std::greater(), &std::pair<int64_t, Uid>::first);
    std::vector<Uid> ranked;
    for (const auto& [points, lord] : scored) ranked.push_back(lord);
    return ranked;
}

std::optional<PlayerCard> bestAgainst(const Realm& realm, int camp, int bossType) {
    const auto points = [&](Uid lord) {
        const BattleScore score = battleScoreOf(realm, lord);
        return bossType == dragon ? score.killDragon : score.killCrab;
    };
    const std::vector<Uid> fighters = fightersOf(realm, camp);
    if (fighters.empty()) return {};
    const Uid best = *std::ranges::max_element(fighters, {}, points);
    return points(best) ? std::optional(cardOf(realm, best)) : std::nullopt;
}
}  // namespace

BattleScore& BattleScore::operator+=(const BattleScore& more) {
    WarScore::operator+=(more);
    killDragon += more.killDragon, killCrab += more.killCrab;
    return *this;
}

const BattleDeeds& battleDeedsOf(const Realm& realm, Uid lord) {
    static const BattleDeeds none;
    const BattleDeeds& deeds = realm.read<BattleDeeds>(lord);
    return deeds.battle && deeds.battle == seasonalBattle(realm).begins ? deeds : none;
}
BattleDeeds& changeBattleDeeds(Realm& realm, Uid lord) {
    BattleDeeds& deeds = realm.of<BattleDeeds>(lord);
    if (deeds.battle != seasonalBattle(realm).begins) deeds = {.battle = seasonalBattle(realm).begins};
    if (realm.hasAccount(lord)) postOnce<MESSAGE_ATLANTISWAR_POINTS>(realm);  // he sees at once what it has brought
    return deeds;
}

int64_t pointsForSoldiers(int64_t fallen) {
    return fallen / std::max<int64_t>(1, constantRead::getConstValue("ATLANTISWAR_SCORE_KILL_ARMY", 1));
}

BattleScore battleScoreOf(const Realm& realm, Uid lord) {
    BattleScore score = unseenOf(realm, lord, secondsNow(realm));
    const BattleDeeds& deeds = battleDeedsOf(realm, lord);
    const auto pointsFor = [&](int boss) { return deeds.damage.contains(boss) ? deeds.damage.at(boss) / damageForPoint : 0; };
    BattleScore own;
    own.killPlayer = pointsForSoldiers(deeds.soldiers);
    own.killDragon = pointsFor(dragon), own.killCrab = pointsFor(crab);
    own.killBoss = own.killDragon + own.killCrab;
    own.occupy = deeds.places, own.speedUps = deeds.speedUps;
    return score += own;
}

std::vector<Uid> fightersOf(const Realm& realm, int camp) {
    const SeasonalBattle& battle = seasonalBattle(realm);
    std::vector<Uid> fighters;
    for (const Uid lord : realm.players())
        if (battleDeedsOf(realm, lord).battle && fightsFor(realm, lord, camp)) fighters.push_back(lord);
    for (const auto& [lord, score] : unseenFor(realm, battle).players)
        if (secondsFought(battle, lord, 1) > 0 && fightsFor(realm, lord, camp)) fighters.push_back(lord);
    std::ranges::sort(fighters);
    return fighters;
}

BattleScore campScoreOf(const Realm& realm, int camp) {
    BattleScore sum;
    for (const Uid lord : fightersOf(realm, camp)) sum += battleScoreOf(realm, lord);
    return sum;
}

BattleScore unseenScoreOf(const Realm& realm, int camp, int64_t second) {
    const SeasonalBattle& battle = seasonalBattle(realm);
    BattleScore sum;
    for (const auto& [lord, whole] : unseenFor(realm, battle).players)
        if (fightsFor(realm, lord, camp)) sum += scoreUntil(whole, secondsFought(battle, lord, second));
    return sum;
}

Uid someFighterOf(Realm& realm, int camp) {
    std::vector<Uid> fighters = fightersOf(realm, camp);
    std::erase_if(fighters, [&](Uid lord) { return !isSimulated(lord) || seasonalBattle(realm).out.contains(lord); });
    return fighters.empty() ? 0 : realm.dice().pick(fighters);
}

void noteScored(Realm& realm, int camp, WarSource source) {
    if (camp) existing(realm.kingdom<SeasonalBattle>().camps, camp - 1).scored[source] = realm.now();
}

std::vector<PointRank> kingdomPoints(const Realm& realm) {
    const SeasonalBattle& battle = seasonalBattle(realm);
    std::vector<PointRank> rows;
    for (int camp = 1; battle.begins && camp <= std::ssize(battle.camps); ++camp) {
        const BattleScore score = campScoreOf(realm, camp);
        rows.push_back({.kingdom = kingdomRecordOf(realm, battle.camps[size_t(camp - 1)].kid),
                        .peopleNum = int(fightersOf(realm, camp).size()),
                        .killPlayerScore = score.killPlayer,
                        .killBossScore = score.killBoss,
                        .occupyScore = score.occupy});
    }
    std::ranges::stable_sort(rows, std::greater(),
                             [](const PointRank& row) { return row.killPlayerScore + row.killBossScore + row.occupyScore; });
    for (size_t i = 0; i < rows.size(); ++i) rows[i].rank = int(i) + 1;
    return rows;
}

PointRanking playerPoints(const Realm& realm, Uid viewer, const PointRankQuery& query) {
    constexpr int64_t pageSize = 20;
    const int camp = query.kid.value_or(-1) > 0 ? seasonalBattle(realm).campOfKingdom(*query.kid) : 0;
    const std::vector<Uid> ranked = rankedFighters(realm, query.titleType, camp);
    PointRanking page;
    const int64_t first = std::max<int64_t>(1, query.index);
    for (int64_t place = first; place < first + pageSize && place <= std::ssize(ranked); ++place)
        page.rankList.push_back(rowOf(realm, ranked[size_t(place - 1)], int(place), query.titleType));
    const auto own = std::ranges::find(ranked, viewer);
    page.myInfo = rowOf(realm, viewer, own == ranked.end() ? 0 : int(own - ranked.begin()) + 1, query.titleType);
    return page;
}

BattleResult battleResultFor(const Realm& realm, Uid lord) {
    BattleResult result{.campRank = kingdomPoints(realm)};
    const std::vector<Uid> ranked = rankedFighters(realm, 0);
    if (!ranked.empty()) result.topScorePlayer = rowOf(realm, ranked.front(), 1, 0);
    for (const int title :
         {gAtlantisTitleType::killer, gAtlantisTitleType::warrior, gAtlantisTitleType::shadow, gAtlantisTitleType::judger})
        if (const std::vector<Uid> best = rankedFighters(realm, title); !best.empty())
            result.titles[title] = rowOf(realm, best.front(), 1, title);
    if (battleDeedsOf(realm, lord).battle) {
        const auto own = std::ranges::find(ranked, lord);
        result.personalData = rowOf(realm, lord, own == ranked.end() ? 0 : int(own - ranked.begin()) + 1, 0);
    }
    return result;
}

BossFightResult bossResultOf(const Realm& realm, int bossType) {
    const SeasonalBattle& battle = seasonalBattle(realm);
    BossFightResult result;
    for (const AtlantisBuild& build : atlantisMap::builds()) {
        if (build.mapType != gMapObjTypeDef::mapTypeAtlantisWarBoss || build.type != bossType) continue;
        std::map<int, BossCampResult>& fight = result[build.id];
        for (const int64_t camp : build.camp) {
            const SeasonalBattle::Camp& record = battle.camps[size_t(camp - 1)];
            const BattleScore score = campScoreOf(realm, int(camp));
            const int64_t points = bossType == dragon ? score.killDragon : score.killCrab;
            fight[int(camp)] = {.camp = int(camp),
                                .kingdom = kingdomRecordOf(realm, record.kid),
                                .killBossCount = valueIn(record.kills, bossType),
                                .killBossFc = points * damageForPoint,
                                .killBossFcTime = valueIn(record.scored, bossType == dragon ? WarSource::Dragon : WarSource::Crab),
                                .killBossScore = points};
        }
        const auto points = [](const auto& entry) { return entry.second.killBossScore; };
        if (auto best = std::ranges::max_element(fight, {}, points); best != fight.end() && points(*best)) {
            best->second.isWinCamp = true;
            best->second.topPlayer = bestAgainst(realm, best->first, bossType);
        }
    }
    return result;
}
