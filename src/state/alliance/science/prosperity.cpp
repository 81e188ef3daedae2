#include "state/alliance/science/prosperity.h"

#include "base/constants/allianceMenuDef.h"
#include "base/constants/allianceTerritoryDef.h"
#include "base/lists.h"
#include "base/records/scenes.h"
#include "base/records/territory.h"
#include "state/alliance/allianceltCtrl.h"
#include "state/alliance/rules/allianceErrors.h"
#include "state/alliance/rules/founders.h"
#include "state/alliance/rules/standing.h"
#include "state/alliance/science/donors.h"
#include "state/alliance/science/sciences.h"
#include "state/constantRead.h"
#include "state/developer/cheats.h"
#include "state/items/possessions.h"
#include "state/kingdom/allianceEffects.h"
#include "state/kingdom/effects.h"
#include "state/kingdom/habits.h"
#include "state/kingdom/lords.h"
#include "state/realm/postOnce.h"

namespace {
int64_t gainOfAFullBar() { return constantRead::getConstValue("ADD_PROSPERITY_EVERY_TIME", 10); }

void tellProsperity(Realm& realm, int64_t aid) {
    postToAlliance(realm, aid, MESSAGE_ALLIANCE_PROSPERITY_CHANGE{});
    postToAlliance(realm, aid, MESSAGE_GREEN_POINT_UPDATE_BYTYPE{ALLIANCE_MAIN_MENU_TYPE::SCIENCE});
}

void addPopularity(Realm& realm, int64_t aid, int64_t popularity) {
    AllianceProsperity& alliance = realm.of<AllianceProsperity>(aid);
    alliance.popularity += popularity;
    const int64_t full = alliance.popularity / AllianceProsperity::fullBar;
    alliance.popularity %= AllianceProsperity::fullBar;
    alliance.prosperity += full * gainOfAFullBar();
    postToAlliance(realm, aid, MESSAGE_ALLIANCE_POPULARITY_CHANGE{});
    if (full) tellProsperity(realm, aid);
}

const AllianceEffectSource whatProsperityGives([](const Realm& realm, int64_t aid, EffectSum& sum) {
    if (!isProsperityOpen(realm, aid)) return;
    const int64_t prosperity = realm.read<AllianceProsperity>(aid).prosperity;
    for (const allianceltCtrl::ProsperityLevel& level : allianceltCtrl::prosperityLevels()) {
        if (level.from > prosperity) break;
        sum.add(gBuffSource::ALLIANCE_PROSPERITY, level.member);
        sum.add(gBuffSource::ALLIANCE_PROSPERITY, level.alliance);
    }
});

const Habit givingForProsperity("donateForPopularity", {.who = Circle::Allies, .every = 9min}, [](Realm& realm, Uid lord) {
    for (int tier = gAScienceDonateType::Senior; tier >= gAScienceDonateType::Junior; --tier)
        if (!donateForPopularity(realm, lord, tier)) return;
});

/// His donations of a day are counted anew, also on an open screen.
const Turn newDonations(Period::Day, [](Realm& realm) { postOnce<MESSAGE_ALLIANCE_PROSPERITY_REFRESH>(realm); });

/// Who joins shares in what comes from now on.
const MembershipListener countFromNow([](Realm& realm, const MembershipListener::Change& change) {
    if (change.joined && !isSimulated(change.lord))
        realm.of<Donor>(change.lord).rewardedUpTo = realm.read<AllianceProsperity>(change.aid).prosperity;
});

const Cheat setProsperity("prosperity", "PROSPERITY [POPULARITY]", "of his alliance; a full bar of popularity is 10000",
                          [](Realm& realm, int64_t prosperity, std::optional<int64_t> popularity) -> ErrCode {
                              const int64_t aid = allianceIdOf(realm, realm.uid());
                              if (!aid || prosperity < 0 || popularity.value_or(0) < 0) return Cheat::misused;
                              realm.of<AllianceProsperity>(aid) = {prosperity, popularity.value_or(0) % AllianceProsperity::fullBar};
                              addPopularity(realm, aid, 0);
                              tellProsperity(realm, aid);
                              return Cheat::done;
                          });
}  // namespace

void AllianceProsperity::found(const Realm& realm, int64_t aid) {
    if (!allianceAtFounding(realm, aid)) return;
    Dice dice(realm.seed(), "allianceProsperity", aid);
    prosperity = dice.roll(11, 24) * 10;
    popularity = dice.roll(20, 80) * 100;
}

bool isProsperityOpen(const Realm& realm, int64_t aid) {
    constexpr int64_t levels = 5;
    return aid && totalScienceLevelOf(realm, aid) >= levels;
}

std::vector<ProsperityBonus> prosperityBonusesOf(const Realm& realm, int64_t aid) {
    std::vector<ProsperityBonus> bonuses;
    if (!isProsperityOpen(realm, aid)) return bonuses;
    const auto add = [&](const auto& effects, bool isTheAlliances) {
        for (const auto& [effect, value] : effects) {
            auto* known = findIn(bonuses, effect, &ProsperityBonus::eid);
            if (!known) bonuses.push_back({effect, value, isTheAlliances});
            else known->value += value;
        }
    };
    for (const allianceltCtrl::ProsperityLevel& level : allianceltCtrl::prosperityLevels()) {
        if (level.from > realm.read<AllianceProsperity>(aid).prosperity) break;
        add(level.member, false), add(level.alliance, true);
    }
    return bonuses;
}

int64_t prosperityGiftsFor(const Realm& realm, Uid lord) {
    const int64_t aid = allianceIdOf(realm, lord), rewarded = realm.read<Donor>(lord).rewardedUpTo;
    return aid ? std::max<int64_t>(0, realm.read<AllianceProsperity>(aid).prosperity / prosperityOfAGift - rewarded / prosperityOfAGift)
               : 0;
}

int64_t popularityGiftsADay() { return constantRead::getConstValue("PROSPERITY_DONATE_MAX_NUM", 10); }
int64_t popularityGiftsLeft(const Realm& realm, Uid lord) {
    return std::max<int64_t>(0, popularityGiftsADay() - realm.read<Donor>(lord).popularityGifts.at(realm.now()));
}

ErrCode donateForPopularity(Realm& realm, Uid lord, int tier) {
    constexpr int64_t waitForEach = 30 * span::minute;
    const int64_t aid = allianceIdOf(realm, lord);
    if (!aid) return allianceErrors::notMember;
    if (!isProsperityOpen(realm, aid)) return allianceErrors::prosperityClosed;
    if (!popularityGiftsLeft(realm, lord)) return allianceErrors::donatedEnough;
    const auto resource = resourceAskedOf(realm, lord, 0, tier);
    if (!resource) return allianceErrors::notAsked;
    const allianceltCtrl::ProsperityDonation donation = allianceltCtrl::getProsperityDonateInfo(tier);
    const ItemStack price{*resource, allianceltCtrl::getProsperityDonateCost(donation.use, *resource)};
    if (const ErrCode err = checkGift(realm, lord, realm.read<Donor>(lord).popularity, price)) return err;

    Donor& donor = realm.of<Donor>(lord);
    donor.popularity.grow(realm.now(), waitForEach);
    ++donor.popularityGifts.change(realm.now());
    giveToAlliance(realm, lord, {price, donation.honor});
    addPopularity(realm, aid, donation.popularity);
    realm.postTo(lord, MESSAGE_ALLIANCE_PROSPERITY_REFRESH{});
    return gErrDef::Err_None;
}

ErrCode claimProsperityGifts(Realm& realm, Uid lord) {
    const int64_t gifts = prosperityGiftsFor(realm, lord);
    if (!gifts) return gErrDef::Err_ILLEGAL_PARAMS;
    const int64_t aid = allianceIdOf(realm, lord);
    realm.of<Donor>(lord).rewardedUpTo = realm.read<AllianceProsperity>(aid).prosperity;
    gainShown(realm, lord, {{prosperityGift, gifts}});
    if (lord == realm.uid()) tellProsperity(realm, aid);
    return gErrDef::Err_None;
}
