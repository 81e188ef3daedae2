// Gold that a player shares out in a chat: his own, with an item that is used, or what he has paid for with money.
#include <map>

#include "base/constants/chatClientDef.h"
#include "base/constants/errDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/rechargeDef.h"
#include "base/constants/wholeDefineItem.h"
#include "base/lists.h"
#include "base/records/purchases.h"
#include "base/text/i18n.h"
#include "base/text/util_utf8.h"
#include "engine/store/table.h"
#include "state/activities/timetable.h"
#include "state/alliance/rules/allianceErrors.h"
#include "state/chat/rules/chatReading.h"
#include "state/chat/rules/packets.h"
#include "state/descriptions/shieldedWordsltCtrl.h"
#include "state/items/festive/propCtrl.h"
#include "state/items/possessions.h"
#include "state/kingdom/alliances.h"
#include "state/purchases/orders.h"
#include "state/realm/existing.h"

namespace {
bool isTooLong(const std::string& text) { return SubStringGetTotalIndex(text) > size_t(gChatMaxLength::redPacketContent); }

/// His words, but for the shielded ones. Who is muted, or says nothing, gets the usual ones.
std::string wordsOf(const Realm& realm, Uid lord, const std::string& text) {
    const bool isMuted = realm.read<ChatReading>(lord).mutedUntil > realm.now();
    return isMuted || text.empty() ? i18n("common_text_1832") : shieldedWordsltCtrl::replaceShieldedWords(text);
}

bool isChannel(int type) { return type == gChatTypeDef::chat_alliance_type || type == gChatTypeDef::chat_kingDom_type; }
bool isWithin(int64_t number, int64_t least, int64_t most) { return least <= number && number <= most; }

// --- His own gold

const ItemUseRule sendGold(gItemEffectDef::GOLD_GIFT, [](Realm& realm, ItemId id, int64_t count, const ItemUse& extra) -> ErrCode {
    constexpr ItemId icePacket = 835501;
    if (!extra.packet || count != 1) return gErrDef::Err_ILLEGAL_PARAMS;
    const PacketOrder& order = *extra.packet;
    if (!isWithin(order.gold, REDBAG_GOLD_MIN, REDBAG_GOLD_MAX) || !isWithin(order.num, REDBAG_GOLD_SEND_MIN, REDBAG_GOLD_SEND_MAX) ||
        !isChannel(order.type) || isTooLong(order.text))
        return gErrDef::Err_ILLEGAL_PARAMS;
    const PacketGift gift{.chatChannel = gRPChatType2ChatChannel(order.type),
                          .redEnvelopesType = id == icePacket ? gRedEnvelopesType::ICE_CRAZY_ACTIVITY : gRedEnvelopesType::GOLD_GIFT,
                          .sum = order.gold,
                          .portions = int(order.num),
                          .words = wordsOf(realm, realm.uid(), order.text)};
    if (const ErrCode err = sendPacket(realm, realm.uid(), gift)) return err;
    spendCopy(realm, realm.uid(), id, count, extra.time);
    realm.post(MESSAGE_ITEM_USE_SUCCESS_RED_PACKET{true});
    return gErrDef::Err_None;
});

// --- Paid with money

const engine::Table<PacketProduct> products("packetProducts");
const PacketProduct* productOf(int64_t rid) { return findIn(products.rows(), rid, &PacketProduct::rid); }

/// What players wished for the packets that they began to buy, by offer.
struct PaidPackets {
    static constexpr std::string_view name = "paidPackets";
    struct Wish {
        int type = gChatTypeDef::chat_kingDom_type;
        int64_t num = propCtrl::leastShares;
        std::string text;
        KEPT(type, num, text)
    };
    std::map<int64_t, Wish> wishes;
    KEPT(wishes)
};

ErrCode checkWish(const Realm& realm, Uid lord, const PaidPackets::Wish& wish, int64_t rid) {
    if (!productOf(rid) || !isWithin(wish.num, propCtrl::leastShares, propCtrl::mostShares) || !isChannel(wish.type) ||
        isTooLong(wish.text))
        return gErrDef::Err_ILLEGAL_PARAMS;
    if (!timetable::isOpen(realm, gActivityTimeActivityID::RED_PACKAGE_ACTIVITY, lord)) return gErrDef::ERR_MODULE_SWITCH_CLOSE;
    const bool lacksAlliance = wish.type == gChatTypeDef::chat_alliance_type && !allianceIdOf(realm, lord);
    return lacksAlliance ? allianceErrors::notMember : gErrDef::Err_None;
}

/// Who has left his alliance meanwhile gives to the kingdom.
void postPaidPacket(Realm& realm, int64_t rid) {
    const auto& wishes = realm.player<PaidPackets>().wishes;
    const PaidPackets::Wish wish = wishes.contains(rid) ? wishes.at(rid) : PaidPackets::Wish{};
    const ItemStack gold = existing(productOf(rid)).result.front();
    const bool isToAlliance = wish.type == gChatTypeDef::chat_alliance_type && allianceIdOf(realm, realm.uid());
    gain(realm, realm.uid(), {gold});
    sendPacket(realm, realm.uid(),
               {.chatChannel = isToAlliance ? gChatChannel::ALLIANCE : gChatChannel::KINGDOM,
                .redEnvelopesType = gRedEnvelopesType::RECHARGE_GOLD_GIFT,
                .item = gold.id,
                .sum = gold.count,
                .portions = int(wish.num),
                .words = wordsOf(realm, realm.uid(), wish.text)});
    std::vector<ItemStack> goods;
    for (const ItemId id : propCtrl::getPacketGoods()) goods.push_back({id, 1});
    gain(realm, realm.uid(), goods);
    realm.post(MESSAGE_SERVER_RECHARGECENTER_REDPACKETNEXTSUCCESS{});
    realm.post(MESSAGE_SERVER_RECHARGECENTER_REDPACKETSUCCESS{});
}
ErrCode wishFor(Realm& realm, int64_t rid, const PaidPackets::Wish& wish) {
    if (const ErrCode err = checkWish(realm, realm.uid(), wish, rid)) return err;
    realm.player<PaidPackets>().wishes[rid] = wish;
    return gErrDef::Err_None;
}
const OfferGoods paidPackets(gBuyType::RED_ENVELOPES, postPaidPacket, [](Realm& realm, int64_t rid, const engine::Value& wish) {
    return wishFor(realm, rid, {wish.value("chatChannel", 0), wish.value("giftCount", int64_t{0}), wish.value("message", "")});
});

const timetable::Schedule weekends({.id = gActivityTimeActivityID::RED_PACKAGE_ACTIVITY,
                                    .every = span::week,
                                    .first = 5 * span::day,
                                    .phases = {{.kind = gActivityState::OPEN, .lasts = 2 * span::day}}});
}  // namespace

std::vector<PacketProduct> propCtrl::getRechargeRedEnvelopesList() const { return products.rows(); }

const std::vector<ItemId>& propCtrl::getPacketGoods() {
    static const std::vector<ItemId> goods{100306, 100206, 100506, 100606, 500603, 500602, 500902, 600204, 502703, 300302};
    return goods;
}

void propCtrl::checkRechargeGoldGift(int type, int64_t num, const std::string& text, int64_t rid) {
    request("checkRechargeGoldGift", {rid, type, num}, [=](Realm& realm) -> ErrCode {
        const ErrCode err = wishFor(realm, rid, {type, num, text});
        if (err) realm.post(MESSAGE_SERVER_RECHARGECENTER_REDPACKETNEXTCEHCKFAIL{});
        return err ? err : placeOrder(realm, rid);
    });
}
