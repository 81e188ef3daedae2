#include "state/player/lordInfoCtrl.h"

#include "base/constants/buildDef.h"
#include "base/constants/errDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/lordDef.h"
#include "base/constants/mapDef.h"
#include "base/constants/wholeDefineItem.h"
#include "base/records/worldmap.h"
#include "base/text/i18n.h"
#include "state/army/army.h"
#include "state/chat/rules/rooms.h"
#include "state/city/city.h"
#include "state/guide/newPlayerTaskRead.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/possessions.h"
#include "state/kingdom/alliances.h"
#include "state/latestOnly.h"
#include "state/player/lord.h"
#include "state/player/titles.h"
#include "state/player/vip.h"
#include "state/realm/lasting.h"
#include "state/remains/watchedBattle.h"
#include "state/wars/betrayers.h"
#include "state/worldMap/mapMode.h"

namespace {
constexpr int64_t pageLength = 20;
constexpr int64_t newFor = 7 * 86400;
int lordSearches = 0;  // asked for

ErrCode postPage(Realm& realm, const std::vector<Uid>& found, int64_t index) {
    if (index < 1 || index > std::ssize(found) / pageLength + 1) return gErrDef::Err_ILLEGAL_PARAMS;
    PlayerPage page;
    const int64_t last = std::min(index * pageLength, std::ssize(found));
    for (int64_t i = (index - 1) * pageLength; i < last; ++i) page.uinfolist.push_back(cardOf(realm, found[size_t(i)]));
    if (last < std::ssize(found)) page.nextindex = index + 1;
    realm.post(MESSAGE_ITEM_LORD_SEARCH_BACK{std::move(page)});
    return gErrDef::Err_None;
}

void strongestFirst(const Realm& realm, std::vector<Uid>& lords) {
    std::vector<std::pair<int64_t, Uid>> byPower;
    for (const Uid lord : lords) byPower.emplace_back(-powerOf(realm, lord), lord);
    std::ranges::sort(byPower);
    std::ranges::transform(byPower, lords.begin(), [](const auto& entry) { return entry.second; });
}

ErrCode takeBindingReward(Realm& realm, bool Lord::*taken) {
    if (std::exchange(realm.player<Lord>().*taken, true)) return gErrDef::ERR_AWARD_HAVE_GET;
    gainShown(realm, realm.uid(), lordInfoCtrl::getBindAward(taken == &Lord::phoneRewarded));
    realm.post(MESSAGE_LORDINFO_BIND_AWARD{});
    return gErrDef::Err_None;
}

/// Its first level has no privileges yet.
ErrCode whyVipIsVain(const Realm& realm, Uid lord, ItemId id) {
    const bool isVain = backpackltCtrl::getResultType(id) == gItemEffectDef::ACTIVATE_VIP && vipOf(realm, lord).level == 0;
    return isVain ? itemErrors::vipBeginsLater : gErrDef::Err_None;
}
const UselessRule vipBeginsLater(whyVipIsVain);
const IdleRule vipDoesNothingYet(whyVipIsVain);

const ItemUseRule activateVip(gItemEffectDef::ACTIVATE_VIP, [](Realm& realm, ItemId id, int64_t count) -> ErrCode {
    Lord& lord = realm.player<Lord>();
    lord.vipUntil = std::max(lord.vipUntil, realm.now()) + backpackltCtrl::getResult(id).at(0).count * count;
    realm.post(MESSAGE_LORDVALUE_VIP{});
    return gErrDef::Err_None;
});
std::string nameOfVip(int64_t) { return i18n("common_text_416"); }
const Lasting vipEnds(
    "vipEnds",
    +[](const Lord& lord) {
        return std::vector<Temporary>(lord.vipUntil != 0, {nameOfVip, 0, lord.vipUntil});
    },
    [](Realm& realm, Uid lord) {
        realm.of<Lord>(lord).vipUntil = 0;
        realm.postTo(lord, MESSAGE_LORDVALUE_VIP{});
        return std::vector<Temporary>{{nameOfVip}};
    });
}  // namespace

OwnLord lordInfoCtrl::getLordInfo() const {
    const Lord& lord = player<Lord>();
    const Holdings& holdings = player<Holdings>();
    const AllianceRecord* alliance = findAlliance(realm(), allianceIdOf(realm(), realm().uid()));
    return {.uid = Realm::running().uid(),
            .nickName = lord.nickName,
            .avatar = lord.avatar,
            .imageId = lord.imageId,
            .level = lordLevelFor(holdings.count(gIDDef::EXP)).level,
            .gold = holdings.count(gIDDef::GOLD),
            .physical = holdings.count(gIDDef::STAMINA),
            .partition = homeKingdom,
            .totalFc = powerOf(realm(), realm().uid()),
            .abbr = alliance ? alliance->abbr : "",
            .official = isKing(realm(), realm().uid()) ? gKingOfficialType::king : 0,
            .isSrcKingWarEnabled = true,
            .hasBindAccountReward = lord.accountRewarded,
            .receiveBindPhone = lord.phoneRewarded};
}

Vip lordInfoCtrl::getVip() const { return vipOf(realm(), realm().uid()); }
std::string lordInfoCtrl::getAvatar() const { return player<Lord>().avatar; }
int lordInfoCtrl::getAnchorStatus() const { return player<Spectator>().isOne; }
int lordInfoCtrl::getPlayerBattleGround() const { return player<MapMode>().ground; }
int64_t lordInfoCtrl::getSourceKid() const { return 0; }
int64_t lordInfoCtrl::getMapSourceKid() const { return homeKingdom; }
bool lordInfoCtrl::isNewAccount() const { return serverTime() - player<Lord>().created < newFor; }
bool lordInfoCtrl::getShiledStranger() const { return player<Lord>().strangersShielded; }
bool lordInfoCtrl::isHideWarLvEffect() const { return player<Lord>().warLevelHidden; }
bool lordInfoCtrl::getUserAgreementPop() const { return !player<Lord>().agreed; }
bool lordInfoCtrl::getLordUpgradePopStatus() const { return getLordInfo().level > player<Lord>().shownLevel; }
std::vector<ItemStack> lordInfoCtrl::getLordUpgradeGifts() const {
    return giftsOfLordLevels(player<Lord>().shownLevel, getLordInfo().level);
}

lordInfoCtrl::Reached lordInfoCtrl::calcExpShow(int64_t added) const {
    const auto [level, fraction] = lordLevelFor(player<Holdings>().count(gIDDef::EXP) + added);
    return {level, fraction};
}

lordInfoCtrl::Reached lordInfoCtrl::calcNewVipLev(int64_t, int64_t points) const {
    const auto [level, fraction] = vipProgress(player<Holdings>().count(gIDDef::VIP_POINT) + points);
    return {level, fraction};
}

// Kept when his power changes, so a new lord has none yet.
int64_t lordInfoCtrl::getHistMaxFc() const { return std::max(player<Lord>().highestPower, powerOf(realm(), realm().uid())); }
int64_t lordInfoCtrl::getHistMaxArmyFc() const { return std::max(player<Lord>().highestArmyPower, armyPower(realm(), realm().uid())); }

void lordInfoCtrl::getLordInfoByUid(Uid uid, std::optional<int64_t>, const ClientData& clientData) {
    request("getLordInfoByUid", {uid}, [=](Realm& realm) -> ErrCode {
        const bool known = isLord(realm, uid);
        realm.post(MESSAGE_LORDINFO_BY_UID{known ? std::optional(cardOf(realm, uid)) : std::nullopt,
                                           known ? gErrDef::Err_None : gErrDef::Err_UID_NOT_LEGAL, clientData});
        return gErrDef::Err_None;
    });
}

void lordInfoCtrl::searchLordInKingdomReq(const std::string& key, int64_t index, int searchType) {
    request("searchLordInKingdomReq", {index, searchType}, latestOnly(lordSearches, [=](Realm& realm) {
                std::vector<Uid> found = searchLords(realm, key);
                if (searchType == lordSearchType::ALLIANCE)
                    std::erase_if(found, [&](Uid lord) { return !areAllies(realm, realm.uid(), lord); });
                strongestFirst(realm, found);
                return postPage(realm, found, index);
            }));
}

void lordInfoCtrl::searchLordInThisKingdomsReq(const std::string& name, int64_t kid, std::optional<Uid> uid, int searchType,
                                               int64_t index) {
    request("searchLordInThisKingdomsReq", {kid, uid.value_or(0), searchType}, latestOnly(lordSearches, [=](Realm& realm) {
                const int64_t kingdom = kid ? kid : homeKingdom;
                if (!uid) return postPage(realm, searchLords(realm, name, kingdom), index);
                return postPage(realm, isLord(realm, *uid) && kingdomOf(realm, *uid) == kingdom ? std::vector{*uid} : std::vector<Uid>(),
                                index);
            }));
}

bool lordInfoCtrl::getIsTraitor() const { return kingdom<Betrayers>().has(realm().uid()); }

void lordInfoCtrl::checkBetrayByUidReq(Uid uid) {
    request("checkBetrayByUidReq", {uid}, [uid](Realm& realm) -> ErrCode {
        realm.post(MESSAGE_LORDINFO_ISBETRAYBYUID{realm.read<Betrayers>(Realm::wholeKingdom).has(uid)});
        return gErrDef::Err_None;
    });
}

std::vector<ItemStack> lordInfoCtrl::getBindAward(bool isPhone) {
    constexpr ItemId speedUp = 510103, food = 300103, builder = 500501;
    if (isPhone) return {{gIDDef::GOLD, 100}, {speedUp, 5}, {food, 2}};
    return {{gIDDef::GOLD, 200}, {builder, 1}, {speedUp, 3}};
}

void lordInfoCtrl::sendGetBindAccountReward() {
    request("sendGetBindAccountReward", {}, [](Realm& realm) { return takeBindingReward(realm, &Lord::accountRewarded); });
}

void lordInfoCtrl::sendGetBindPhoneAccountReward() {
    request("sendGetBindPhoneAccountReward", {}, [](Realm& realm) { return takeBindingReward(realm, &Lord::phoneRewarded); });
}

/// Whoever accepts the terms is welcomed with as much as his first chapter brings.
void lordInfoCtrl::sendCheckUserAgreement() {
    request("sendCheckUserAgreement", {}, [](Realm& realm) {
        if (!std::exchange(realm.player<Lord>().agreed, true)) gainShown(realm, realm.uid(), newPlayerTaskRead::chapters().front().reward);
        return gErrDef::Err_None;
    });
}

void lordInfoCtrl::shieldStranger(bool shielded) {
    request("shieldStranger", {shielded}, [=](Realm& realm) {
        realm.player<Lord>().strangersShielded = shielded;
        shielded ? putStrangersAway(realm) : realm.post(MESSAGE_CHAT_HEARS_MORE{.isPrivateOnly = true});
        return gErrDef::Err_None;
    });
}

void lordInfoCtrl::setIsHideWarLvEffect(bool hidden) {
    request("setIsHideWarLvEffect", {hidden}, [=](Realm& realm) {
        realm.player<Lord>().warLevelHidden = hidden;
        realm.post(MESSAGE_WORLD_MAP_CASTLE_WAR_LV_EFFECT{});
        return gErrDef::Err_None;
    });
}

void lordInfoCtrl::lordUpgradeShown() {
    Realm::running().perform("lordUpgradeShown", [](Realm& realm) {
        realm.player<Lord>().shownLevel = lordLevelFor(countOf(realm, realm.uid(), gIDDef::EXP)).level;
        return gErrDef::Err_None;
    });
}
