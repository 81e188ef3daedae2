#include "state/alliance/hunt/hunts.h"

#include <algorithm>

#include "base/constants/gameDefines.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/heroDef.h"
#include "base/constants/wholeDefineHunt.h"
#include "base/lists.h"
#include "base/records/allianceEvents.h"
#include "base/records/scenes.h"
#include "state/alliance/hunt/allianceHuntDesRead.h"
#include "state/alliance/rules/allianceErrors.h"
#include "state/developer/cheats.h"
#include "state/heroes/heroes.h"
#include "state/items/backpackCtrl.h"
#include "state/items/possessions.h"
#include "state/items/prizesCtrl.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/deeds.h"
#include "state/kingdom/lords.h"
#include "state/realm/lots.h"
#include "state/realm/postOnce.h"

namespace gDeed {
constexpr Deed ALLIANCE_HUNT{"allianceHunt"};  // about 0: challenges
}

namespace {
constexpr int64_t rankedDays = 7;               // so long a battle keeps its hunter his place
constexpr int64_t patience = 3 * span::minute;  // with a battle beyond its round, which the player may hold up
constexpr int fewestRanked = 10;

int64_t dayOf(int64_t time) { return numberOf(Period::Day, time); }

void tellChallenges(Realm& realm, Uid lord) { realm.postTo(lord, MESSAGE_GREEN_POINT_UPDATE{.type = GREEN_POINT_NOTICE_TYPE::HUNT}); }

// --- Who hunts how well

/// A simulated lord hunts on most days, some hour of it, as well as he can.
int64_t bestOfSimulated(const Realm& realm, Uid lord, int64_t time) {
    const double talent = Dice(realm.seed(), "huntSkill", lord).fraction();
    const int64_t skill = 300 + int64_t(2300 * talent * talent);
    int64_t best = 0;
    for (int64_t day = dayOf(time) - rankedDays + 1; day <= dayOf(time); ++day) {
        Dice dice(realm.seed(), "hunt", lord, day);
        const bool hunts = dice.chance(0.7) && beginningOf(Period::Day, day) + dice.roll(0, span::day - 1) <= time;
        if (hunts) best = std::max(best, skill * dice.roll(60, 125) / 100);
    }
    return best;
}
int64_t bestHuntOf(const Realm& realm, Uid lord, int64_t time) {
    if (isSimulated(lord)) return bestOfSimulated(realm, lord, time);
    int64_t best = 0;
    for (const auto& [day, score] : realm.read<Hunter>(lord).best)
        if (day > dayOf(time) - rankedDays) best = std::max(best, score);
    return best;
}

HuntRanking rankingAt(const Realm& realm, Uid lord, int64_t time) {
    HuntRanking ranking;
    std::vector<HuntRival>& rivals = ranking.rankInfo;
    for (const Uid member : membersOf(realm, allianceIdOf(realm, lord)))
        if (const int64_t score = bestHuntOf(realm, member, time))
            rivals.push_back({.uid = member, .score = score, .uinfo = cardOf(realm, member)});
    while (std::ssize(rivals) < fewestRanked) rivals.push_back({.score = allianceHuntDesRead::robotConfig[0].score});
    std::ranges::stable_sort(rivals, std::greater(), &HuntRival::score);
    for (size_t i = 0; i < rivals.size(); ++i) {
        rivals[i].rank = int(i) + 1;
        if (rivals[i].uid == lord) ranking.myRank = rivals[i].rank;
    }
    return ranking;
}

// --- A battle

constexpr int hundredths = 100;

/// Enough for a whole round, with the double speed of strafe modes.
std::vector<HuntSpawn> dealPrey(Dice& dice) {
    constexpr int lastOne = (HUNTING_ROUND_TIME + 5 * HUNTING_STRAFE_MODE_TIME) * hundredths;
    const auto& kinds = allianceHuntDesRead::prey();
    std::vector<HuntSpawn> dealt;
    for (int time = 0; time < lastOne; time += int(dice.roll(60, 170))) {
        const auto& kind = drawLot(dice, kinds, &allianceHuntDesRead::PreyCfg::weight);
        dealt.push_back({time, int(dice.pick(kind.roads)), int(dealt.size()) + 1, {kind.preyID, kind.hp, kind.killPoint, kind.arrowNum}});
    }
    return dealt;
}

/// What a cheat wants to come in his next battle. By his uid.
struct HuntHerd {
    static constexpr std::string_view name = "huntHerd";
    int64_t preyID = 0;
    int road = 1, apart = 0;
    KEPT(preyID, road, apart)
};
std::vector<HuntSpawn> preyFor(Realm& realm, Uid lord) {
    std::vector<HuntSpawn> dealt = dealPrey(realm.dice());
    if (!realm.has<HuntHerd>(lord)) return dealt;
    const HuntHerd herd = realm.read<HuntHerd>(lord);
    const auto& kind = allianceHuntDesRead::getPreyCfg(herd.preyID);
    for (HuntSpawn& prey : dealt)
        prey = {
            herd.apart * (prey.generateIndex - 1), herd.road, prey.generateIndex, {kind.preyID, kind.hp, kind.killPoint, kind.arrowNum}};
    realm.drop<HuntHerd>(lord);
    return dealt;
}

bool mayLeadHunt(const Realm& realm, Uid lord, int64_t hero) {
    using namespace gHeroState;
    const auto known = heroOf(realm, lord, hero);
    if (!known || known->state == HERO_STATE_DEAD || known->state == HERO_STATE_CAPTURED) return false;
    return !std::ranges::count(realm.read<Hunter>(lord).today.at(realm.now()).guides, hero);
}

/// Ends the hunt of a player who has left it, or holds it up for too long.
const LordEvent roundIsOver("huntIsOver", [](Realm& realm, Uid lord, int64_t) { endHunt(realm, lord); });

HuntResult countHunt(Realm& realm, Uid lord) {
    const HuntBattle battle = realm.read<HuntBattle>(lord);
    const HuntResult result{battle.score(), battle.times};
    const int64_t points = result.baseScore * result.multipleTimes;
    gain(realm, lord, {{gIDDef::ALLIANCE_HUNTING_POINT, points}});
    Hunter& hunter = realm.of<Hunter>(lord);
    hunter.today.change(realm.now()).points += points;
    std::erase_if(hunter.best, [&](const auto& day) { return day.first <= dayOf(realm.now()) - rankedDays; });
    int64_t& best = hunter.best[dayOf(realm.now())];
    best = std::max(best, result.baseScore);
    realm.drop<HuntBattle>(lord);
    roundIsOver.cancel(realm, lord);
    realm.postTo(lord, MESSAGE_ALLIANCE_HUNT_UPDATE_EXCHANGE_POINT{});
    return result;
}

/// Each midnight the places bring their points, as they stood in the day's last second.
const Turn payHunters(Period::Day, [](Realm& realm) {
    const int64_t lastSecond = realm.now() - 1;
    for (const Uid lord : realm.players()) {
        if (!bestHuntOf(realm, lord, lastSecond)) continue;
        const int rank = rankingAt(realm, lord, lastSecond).myRank;
        const int64_t points = rank ? allianceHuntDesRead::getChanllengePointByRank(rank) : 0;
        if (points) awardPrizes(realm, lord, "alliance_hunt_text_prize", {{gIDDef::ALLIANCE_HUNTING_POINT, points}}, PrizeKind::Regular);
    }
    postOnce<MESSAGE_ALLIANCE_HUNT_DAILY_REFRESH>(realm);
    tellChallenges(realm, realm.uid());
});

const Cheat spentChallenges("huntsLeft", "COUNT", "so many of today's hunts are left", [](Realm& realm, int left) -> ErrCode {
    if (left < 0 || left > HUNTING_MAX_TIMES) return Cheat::misused;
    realm.player<Hunter>().today.change(realm.now()).challenges = HUNTING_MAX_TIMES - left;
    realm.post(MESSAGE_ALLIANCE_HUNT_DAILY_REFRESH{});
    tellChallenges(realm, realm.uid());
    return Cheat::done;
});
const Cheat bestBattle("huntScore", "SCORE", "his best battle of today, which ranks him", [](Realm& realm, int64_t score) -> ErrCode {
    if (score < 0 || score > 2 * HUNTING_MAX_KILL_POINT) return Cheat::misused;
    realm.player<Hunter>().best[dayOf(realm.now())] = score;
    return Cheat::done;
});
const Cheat herd("huntHerd", "PREY [ROAD [APART]]", "in his next battle only that kind comes, so many hundredths of a second apart",
                 [](Realm& realm, int64_t preyID, std::optional<int> road, std::optional<int> apart) -> ErrCode {
                     const bool isPrey = std::ranges::count(allianceHuntDesRead::prey(), preyID, &allianceHuntDesRead::PreyCfg::preyID) > 0;
                     if (!isPrey || road.value_or(1) < 1 || road.value_or(1) > 4) return Cheat::misused;
                     realm.player<HuntHerd>() = {preyID, road.value_or(1), std::max(1, apart.value_or(20))};
                     return Cheat::done;
                 });
}  // namespace

int64_t HuntBattle::score() const {
    const int64_t points = kills * rate / 1000, most = (HUNTING_MAX_KILL_POINT * rate) / 1000 + award;
    return std::min(most, kills * rate > target * 1000 ? points + award : points);
}

HuntRanking huntRankingFor(const Realm& realm, Uid lord) { return rankingAt(realm, lord, realm.now()); }

int huntsLeft(const Realm& realm, Uid lord) { return HUNTING_MAX_TIMES - realm.read<Hunter>(lord).today.at(realm.now()).challenges; }

ErrCode beginHunt(Realm& realm, Uid lord, Uid rival, int64_t hero, int times) {
    if (!allianceIdOf(realm, lord)) return allianceErrors::notMember;
    if (castleLevelOf(realm, lord) < HUNTING_MIN_CASTLE) return allianceErrors::tooSmallToHunt;
    if (times < 1) return gErrDef::Err_ILLEGAL_PARAMS;
    if (times > huntsLeft(realm, lord)) return allianceErrors::noHuntLeft;
    if (hero && !mayLeadHunt(realm, lord, hero)) return allianceErrors::heroCantHunt;
    const auto ranking = huntRankingFor(realm, lord).rankInfo;
    const auto* target = findIn(ranking, rival, &HuntRival::uid);
    if (rival == lord || !target) return allianceErrors::rivalIsGone;

    if (realm.has<HuntBattle>(lord)) countHunt(realm, lord);
    Hunter::Today& today = realm.of<Hunter>(lord).today.change(realm.now());
    today.challenges += times;
    if (hero) today.guides.push_back(hero);
    realm.of<HuntBattle>(lord) = {.began = realm.now(),
                                  .times = times,
                                  .rate = hero ? huntingRateOf(realm, lord, hero) : 1000,
                                  .target = target->score,
                                  .award = rival ? allianceHuntDesRead::getChanllengePointByRank(target->rank) : 0,
                                  .arrows = HUNTING_MAX_ARROW,
                                  .prey = preyFor(realm, lord)};
    roundIsOver.at(realm, realm.now() + HUNTING_ROUND_TIME + patience, lord);
    countDeed(realm, lord, gDeed::ALLIANCE_HUNT, 0, times);
    tellChallenges(realm, lord);
    return gErrDef::Err_None;
}

ErrCode hitPrey(Realm& realm, Uid lord, const std::vector<HuntHit>& hits) {
    constexpr int boltsOfRapidFire = 14;  // one takes at least 0.47 seconds
    const HuntBattle* running = realm.find<HuntBattle>(lord);
    const bool isFree = running && !hits.empty() && hits.front().strafeStatus && running->freeBolts > 0;
    if (!running || hits.empty() || (!isFree && running->arrows <= 0)) return gErrDef::Err_None;  // it landed too late
    HuntBattle& battle = realm.of<HuntBattle>(lord);
    --(isFree ? battle.freeBolts : battle.arrows);
    const int64_t fastest = 2 * (realm.now() - battle.began + 1) * hundredths;  // strafe modes double the speed at which prey come
    for (const HuntHit& hit : hits) {
        auto* prey = findIn(battle.prey, hit.index, &HuntSpawn::generateIndex);
        if (!prey || prey->preyInfo.hp <= 0 || prey->beginTime > fastest) continue;
        const bool isHead = hit.hitType == HUNTING_HIT_TYPE::SUPER_ATTACK;
        prey->preyInfo.hp = isHead ? 0 : prey->preyInfo.hp - 1;
        if (isHead && !isFree) ++battle.headshots;
        if (prey->preyInfo.hp) continue;
        battle.kills += prey->preyInfo.killPoint;
        if (prey->preyInfo.killPoint) battle.arrows += prey->preyInfo.arrowNum;
    }
    if (battle.headshots >= HUNTING_MAX_ENERGY) battle.headshots = 0, battle.freeBolts = boltsOfRapidFire;
    return gErrDef::Err_None;
}

ErrCode endHunt(Realm& realm, Uid lord) {
    if (!realm.has<HuntBattle>(lord)) return allianceErrors::noHunt;
    realm.postTo(lord, MESSAGE_ALLIANCE_HUNT_BATTLE_END{countHunt(realm, lord)});
    return gErrDef::Err_None;
}

// --- The shop

static const allianceHuntDesRead::Exchange* findHuntGood(int shopIndex) {
    const auto& goods = allianceHuntDesRead::getExchangeList();
    return findIn(goods, shopIndex, &allianceHuntDesRead::Exchange::shopIndex);
}

int64_t huntPurchasesLeft(const Realm& realm, Uid lord, int shopIndex) {
    const auto* good = findHuntGood(shopIndex);
    const auto& bought = realm.read<Hunter>(lord).bought.at(realm.now());
    return good ? std::max<int64_t>(0, good->limitNum - (bought.contains(shopIndex) ? bought.at(shopIndex) : 0)) : 0;
}

bool mayBuyWithHuntPoints(const Realm& realm, Uid lord) {
    const int64_t points = countOf(realm, lord, gIDDef::ALLIANCE_HUNTING_POINT);
    return std::ranges::any_of(allianceHuntDesRead::getExchangeList(), [&](const auto& good) {
        return good.changeID.count <= points && huntPurchasesLeft(realm, lord, good.shopIndex) > 0 &&
               !whyUseless(realm, lord, {good.itemID});
    });
}

ErrCode buyWithHuntPoints(Realm& realm, Uid lord, int shopIndex, int64_t count) {
    const auto* good = findHuntGood(shopIndex);
    if (!good || count < 1) return gErrDef::Err_ILLEGAL_PARAMS;
    if (count > huntPurchasesLeft(realm, lord, shopIndex)) return allianceErrors::huntGoodSoldOut;
    if (countOf(realm, lord, good->changeID.id) < count * good->changeID.count) return allianceErrors::tooFewHuntPoints;
    if (!isSimulated(lord) && isBagFull(realm, lord)) return gErrDef::Err_BACKPACK_IS_FULL;
    if (const ErrCode err = whyUseless(realm, lord, {good->itemID}, count)) return err;
    spend(realm, lord, {good->changeID}, count);
    gainShown(realm, lord, {good->itemID}, count);
    realm.of<Hunter>(lord).bought.change(realm.now())[shopIndex] += count;
    return gErrDef::Err_None;
}
