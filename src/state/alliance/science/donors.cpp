#include "state/alliance/science/donors.h"

#include "base/calendar.h"
#include "base/constants/allianceTerritoryDef.h"
#include "base/constants/constValue.h"
#include "base/constants/gameIDDef.h"
#include "base/prices.h"
#include "base/records/allianceEvents.h"
#include "base/records/territory.h"
#include "state/alliance/rules/allianceErrors.h"
#include "state/alliance/rules/donations.h"
#include "state/alliance/rules/standing.h"
#include "state/descriptions/resDesRead.h"
#include "state/developer/cheats.h"
#include "state/items/possessions.h"
#include "state/items/stockFollower.h"
#include "state/kingdom/effects.h"
#include "state/kingdom/lords.h"
#include "state/realm/postOnce.h"

using namespace gConstValue;

namespace {
constexpr ItemId cityGoods[] = {gIDDef::FOOD, gIDDef::WOOD, gIDDef::IRON, gIDDef::MITHRIL};

ItemId cityGood(const Realm& realm, Uid lord, Dice& dice) {
    const int castle = castleLevelOf(realm, lord);
    std::vector<ItemId> known;
    for (const ItemId id : cityGoods)
        if (resDesRead::getUnLockLevel(id) <= castle) known.push_back(id);
    return known.empty() ? gIDDef::FOOD : dice.pick(known);
}

/// By how many times a gift is rewarded.
int64_t multiplierOf(Realm& realm) {
    constexpr std::pair<int64_t, int64_t> chances[] = {{5, 1}, {3, 4}, {2, 10}};  // per cent
    int64_t lot = realm.roll(1, 100);
    for (const auto& [times, chance] : chances)
        if ((lot -= chance) <= 0) return times;
    return 1;
}

/// Each week has a day for givers of honour, one for the alliance's points and one for its scholars.
const EffectSource bonusDays([](const Realm& realm, Uid lord, EffectSum& sum) {
    constexpr std::pair<int, int64_t> days[] = {{gWeekDay::TUESDA, gBuffEffect::AT_DONATE_HONOR_BOOST},
                                                {gWeekDay::THURSDAY, gBuffEffect::AT_DONATE_BONUS_BOOST},
                                                {gWeekDay::SATURDAY, gBuffEffect::AT_RESEARCH_SPEED_BOOST}};
    constexpr int64_t half = 500;
    const int today = weekdayOf(realm.now());
    for (const auto& [day, effect] : days)
        if (day == today && sum.wants(effect) && allianceIdOf(realm, lord)) sum.add(gBuffSource::ACTIVITY, effect, half);
});

/// Open screens tell the bonus that counts.
const Turn newBonus(Period::Day, [](Realm& realm) { postOnce<MESSAGE_ALLIANCE_SCIENCE_DATA_BACK>(realm); });

const StockFollower honourChanged(gIDType::ALLIANCE_HONOR, [](Realm& realm, Uid lord, ItemId, int64_t) {
    postOnceTo<MESSAGE_ALLIANCE_SCIENCE_POINT_UPDATE>(realm, lord);
});

const MemberDetail donorsDetail([](const Realm& realm, AllianceMember& member) {
    member.playerHonor = countOf(realm, member.card.uid, gIDDef::ALLIANCE_HONOR);
    member.donateLock = realm.read<Donor>(member.card.uid).science.blocks(realm.now());
});

const Cheat donor("donor", "SECONDS [1]",
                  "so long is his wait after donations, for science, prosperity and beast; 1 opens every size of a donation",
                  [](Realm& realm, int64_t seconds, std::optional<int> all) -> ErrCode {
                      if (seconds < 0) return Cheat::misused;
                      Donor& donor = realm.player<Donor>();
                      donor.science = donor.popularity = donor.beast = {};
                      for (DonationWait* wait : {&donor.science, &donor.popularity, &donor.beast}) wait->grow(realm.now(), seconds);
                      donor.isAskedForAll = all.value_or(0) != 0;
                      realm.post(MESSAGE_ALLIACNE_DONATE_CD_CLEAN_SUCCESS{});
                      realm.post(MESSAGE_ALLIANCE_PROSPERITY_CLEAN_CD{});
                      realm.post(MESSAGE_ALLIACNE_PET_UPDATE_INFO{.pointChange = true});
                      return Cheat::done;
                  });
}  // namespace

void DonationWait::grow(int64_t now, int64_t seconds) {
    if (left(now) == 0) *this = {.ends = now};
    ends += seconds;
    isLocked = left(now) >= ALLIANCE_DONATE_CD_TIME;
}

std::optional<ItemId> resourceAskedOf(const Realm& realm, Uid lord, int64_t science, int tier) {
    constexpr double open[] = {1, ALLIANCE_MIDDLE_DONATE_OPEN_RATE, ALLIANCE_SENIOR_DONATE_OPEN_RATE};
    if (tier < gAScienceDonateType::Junior || tier > gAScienceDonateType::Senior) return {};
    const Donor& donor = realm.read<Donor>(lord);
    Dice dice(realm.seed(), "askedOfDonor", lord, (donor.gifts * 100 + science) * 10 + tier);
    if (!dice.chance(open[tier - 1]) && !donor.isAskedForAll) return {};
    const bool isGold = tier == gAScienceDonateType::Senior || (tier == gAScienceDonateType::Middle && dice.chance(0.5));
    return isGold ? gIDDef::GOLD : cityGood(realm, lord, dice);
}

int64_t waitForFirstGift(const Realm& realm, Uid lord) {
    return std::max<int64_t>(0, membershipOf(realm, lord).joined + ALLIANCE_DONATE_NEE_JOIN_ALLIANCE_TIME - realm.now());
}

ErrCode checkGift(const Realm& realm, Uid lord, const DonationWait& wait, const ItemStack& price) {
    if (waitForFirstGift(realm, lord)) return allianceErrors::tooNewToDonate;
    if (wait.blocks(realm.now())) return allianceErrors::donatedEnough;
    if (countOf(realm, lord, price.id) >= price.count) return gErrDef::Err_None;
    return price.id == gIDDef::GOLD ? gErrDef::Err_GOLD_NOT_REACH : gErrDef::Err_RESOUCH_NOT_REACH;
}

void giveToAlliance(Realm& realm, Uid lord, const AllianceGift& gift) {
    const int64_t times = multiplierOf(realm);
    const auto rewarded = [&](double bonus) { return times * (gift.honor + std::llround(double(gift.honor) * bonus)); };
    const int64_t honor = rewarded(gift.honorBonus), score = rewarded(gift.scoreBonus);
    spend(realm, lord, {gift.price});
    gain(realm, lord, {{gIDDef::ALLIANCE_HONOR, honor}});
    addAlliancePoints(realm, allianceIdOf(realm, lord), score);
    creditDonation(realm, lord, {gift.points, honor});
    ++realm.of<Donor>(lord).gifts;
    if (times > 1) realm.postTo(lord, MESSAGE_ALLIANCE_CONTRIBUTE_DOUBLE{int(times)});
}

ErrCode payOffWait(Realm& realm, Uid lord, DonationWait Donor::*wait) {
    using serviceFunctions::GoldWork;
    const int64_t left = (realm.read<Donor>(lord).*wait).left(realm.now());
    const int64_t price = serviceFunctions::timeConvertToGold(double(left), GoldWork::AllianceTech);
    if (countOf(realm, lord, gIDDef::GOLD) < price) return gErrDef::Err_GOLD_NOT_REACH;
    if (price > 0) spend(realm, lord, {{gIDDef::GOLD, price}});
    realm.of<Donor>(lord).*wait = {};
    return gErrDef::Err_None;
}

double honorBonusOf(const Realm& realm, Uid lord) { return effectOf(realm, lord, gBuffEffect::AT_DONATE_HONOR_BOOST) / 1000.; }
double scoreBonusOf(const Realm& realm, Uid lord) { return effectOf(realm, lord, gBuffEffect::AT_DONATE_BONUS_BOOST) / 1000.; }
