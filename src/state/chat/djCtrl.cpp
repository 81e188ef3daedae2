#include "state/chat/djCtrl.h"

#include "state/chat/liveRoom/anchors.h"
#include "state/chat/liveRoom/contributions.h"
#include "state/chat/liveRoom/liveRoom.h"
#include "state/chat/rules/chatErrors.h"
#include "state/items/possessions.h"
#include "state/items/shopltCtrl.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/lords.h"
#include "state/worldMap/worldMapDefine.h"

static const LiveRoom& room() { return Realm::seen().kingdom<LiveRoom>(); }

// --- The room

bool djCtrl::isChatDJChannelOpen() const { return realm().uid() && !worldMapDefine::isInTeamChannel(); }
bool djCtrl::isDJ() const { return isAnchor(realm(), realm().uid()); }
bool djCtrl::isBroadcast() const { return room().onAir != 0; }
bool djCtrl::isBroadcastDJ() const { return isBroadcast() && room().onAir == realm().uid(); }
bool djCtrl::isListen() const { return room().listeners.contains(realm().uid()); }
ErrCode djCtrl::whyNoTopic() const { return ::whyNoTopic(realm(), realm().uid()); }
std::optional<std::string> djCtrl::topic() const { return room().topic.empty() ? std::nullopt : std::optional(room().topic); }
int64_t djCtrl::uniqueChannel() const { return isBroadcast() ? room().broadcast : 0; }
bool djCtrl::checkIsDjChannel(const std::string& channel) const { return uniqueChannel() && std::to_string(uniqueChannel()) == channel; }
int64_t djCtrl::getCurDJLiveBeginTime() const { return isBroadcast() ? realm().now() - room().began : 0; }

// --- Anchors

DJInfo djCtrl::getCurDJInfo() const { return getDJInfo(room().onAir); }

std::string djCtrl::getDJName() const {
    const Uid host = isBroadcast() ? room().onAir : room().lastOnAir;
    return host ? cardOf(realm(), host).nickName : "";
}

DJInfo djCtrl::getDJInfo(Uid uid) const {
    if (!uid || !isAnchor(realm(), uid)) return {};
    const Anchor& anchor = read<Anchor>(uid);
    const PlayerCard card = cardOf(realm(), uid);
    const bool isLiving = room().onAir == uid;
    return {.uid = uid,
            .nick_name = card.nickName,
            .anchor_sign = sloganOf(realm(), uid),
            .iconID = card.iconID,
            .avatar = card.avatar,
            .liveBTime = anchor.begins,
            .liveETime = anchor.ends,
            .anchorLiving = isLiving,
            .attentionNum = anchor.followers,
            .contributeCount = anchor.points,
            .listenNum = isLiving ? int64_t(room().listeners.size()) : 0,
            .uniqueChannel = isLiving ? room().broadcast : 0};
}

std::vector<DJInfo> djCtrl::getDJTimeList() const {
    std::vector<DJInfo> list;
    for (const Uid uid : anchorsOf(realm())) list.push_back(getDJInfo(uid));
    return list;
}

bool djCtrl::isAttentionDJ(Uid uid) const { return player<LiveGuest>().follows.contains(uid); }

std::string djCtrl::getKidListStr(Uid uid) const {
    std::string names;
    for (const int64_t kid : kingdomsOf(realm(), uid)) names += (names.empty() ? "" : "\n") + worldMapDefine::getMapName(kid);
    return names;
}

void djCtrl::follow(Uid uid, bool follows) {
    request(follows ? "sendDJAttention" : "sendDJAttentionCancel", {uid},
            [=](Realm& realm) { return followAnchor(realm, realm.uid(), uid, follows); });
}

// --- Gifts

std::vector<DJPrize> djCtrl::getPrizeList() const {
    std::vector<DJPrize> prizes;
    for (const LiveGift& gift : liveGifts())
        prizes.push_back({gift.itemId, gift.shopItemID, gift.shopItemID ? getGiftPrize(gift.shopItemID) : 0, gift.point});
    return prizes;
}

int64_t djCtrl::getGiftPrize(int64_t shopItemID) const { return shopltCtrl::getPrice(shopItemID); }

std::vector<ItemStack> djCtrl::getReceiveFreeProp() const { return {{liveGifts().front().itemId, 99}}; }
bool djCtrl::checkReceiveFreeProp() const { return realm().uid() && !player<LiveGuest>().hasFreeGift.at(realm().now()); }

void djCtrl::sendReceiveFreeProp() {
    request("sendReceiveFreeProp", {}, [gift = getReceiveFreeProp()](Realm& realm) -> ErrCode {
        if (std::as_const(realm).player<LiveGuest>().hasFreeGift.at(realm.now())) return gErrDef::ERR_AWARD_HAVE_GET;
        realm.player<LiveGuest>().hasFreeGift.change(realm.now()) = true;
        gainShown(realm, realm.uid(), gift);
        realm.post(MESSAGE_CHAT_DJ_INFO_UPDATE{});
        return gErrDef::Err_None;
    });
}

// --- Rankings

static DJRank rankOf(const Realm& realm, const Ranked& ranked) {
    const PlayerCard card = cardOf(realm, ranked.who);
    const AllianceRecord* alliance = findAlliance(realm, card.aid.value_or(0));
    return {.uid = ranked.who,
            .kid = kingdomOf(realm, ranked.who),
            .rank = ranked.place,
            .nickName = card.nickName,
            .allianceName = alliance ? alliance->fullName : "",
            .score = ranked.score,
            .iconID = card.iconID,
            .avatar = card.avatar};
}

std::optional<std::vector<DJRank>> djCtrl::getChatDJRank(Uid uid, int rankType) const {
    constexpr int most = 100;
    if (!loaded_.contains({uid, rankType})) return {};
    std::vector<DJRank> rows;
    for (const Ranked& each : contributionsTo(realm(), uid, rankType, kingdomOf(realm(), realm().uid())).page(realm(), 1, most))
        rows.push_back(rankOf(realm(), each));
    return rows;
}

DJRank djCtrl::getChatDJRankSelfInfo(Uid uid, int rankType) const {
    const Uid self = realm().uid();
    return rankOf(realm(),
                  contributionsTo(realm(), uid, rankType, kingdomOf(realm(), self)).find(realm(), self).value_or(Ranked{.who = self}));
}

bool djCtrl::initChatDJRank(Uid uid, int rankType) {
    request("initChatDJRank", {uid, rankType}, [=](Realm& realm) -> ErrCode {
        const bool isKnown = gChatAnchorRankType::ONE_KINGDOM_WEEK <= rankType && rankType <= gChatAnchorRankType::ALL_KINGDOM_TOTAL;
        if (!isAnchor(realm, uid)) return chatErrors::noAnchor;
        if (!isKnown) return gErrDef::Err_ILLEGAL_PARAMS;
        knowSupporters(realm, uid, rankType, kingdomOf(realm, realm.uid()));
        realm.afterSaving([=] { VeskDGetCtrl<djCtrl>().rankCame(uid, rankType); });
        return gErrDef::Err_None;
    });
    return !loaded_.contains({uid, rankType});
}
void djCtrl::rankCame(Uid uid, int rankType) {
    loaded_.emplace(uid, rankType);
    VeskDSendMessage(MESSAGE_CHAT_DJ_RANK_UPDATE{});
}

// --- What the player does

void djCtrl::sendMessage(const ChatWords& words) {
    request("sendMessage", {words.chatIndex}, [=](Realm& realm) {
        return (words.kind == gChatTypeDef::chat_content_dj_gift ? giveInLiveRoom : sayInLiveRoom)(realm, realm.uid(), words);
    });
}

void djCtrl::sendDJListen() {
    request("sendDJListen", {}, [](Realm& realm) {
        return listenIn(realm, realm.uid(), !std::as_const(realm).kingdom<LiveRoom>().listeners.contains(realm.uid()));
    });
}

void djCtrl::checkAndSendPrivilegeDebut() {
    request("checkAndSendPrivilegeDebut", {}, [](Realm& realm) -> ErrCode {
        enterLiveRoom(realm);
        const LiveRoom& room = std::as_const(realm).kingdom<LiveRoom>();
        if (!room.onAir || !vipOf(realm, realm.uid()).isActivated) return gErrDef::Err_None;
        if (std::exchange(realm.player<LiveGuest>().greeted, room.broadcast) != room.broadcast) realm.post(MESSAGE_CHAT_DJ_SHOW_EFFECT{});
        return gErrDef::Err_None;
    });
}

// --- What he does as an anchor

void djCtrl::sendDJOpen() {
    request("sendDJOpen", {}, [](Realm& realm) {
        const bool isOnAir = std::as_const(realm).kingdom<LiveRoom>().onAir == realm.uid();
        return (isOnAir ? goOffAir : goOnAir)(realm, realm.uid());
    });
}

void djCtrl::sendChatDJOpenTopic(const std::string& text) {
    request("sendChatDJOpenTopic", {}, [=](Realm& realm) { return chooseTopic(realm, realm.uid(), text); });
}
void djCtrl::sendChatDJCloseTopic() {
    request("sendChatDJCloseTopic", {}, [](Realm& realm) { return chooseTopic(realm, realm.uid(), {}); });
}

int64_t djCtrl::getScreenPoint() const { return player<Anchor>().leastPoints; }
bool djCtrl::setScreenPoint(int64_t points) {
    return !Realm::running().perform("setScreenPoint", [=](Realm& realm) { return withholdBelow(realm, realm.uid(), points); });
}
