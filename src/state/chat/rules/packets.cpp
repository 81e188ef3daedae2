#include "state/chat/rules/packets.h"

#include <numeric>

#include "base/constants/chatClientDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/wholeDefineItem.h"
#include "state/activities/timetable.h"
#include "state/alliance/rules/allianceErrors.h"
#include "state/chat/rules/chatErrors.h"
#include "state/chat/rules/happenings.h"
#include "state/chat/rules/posting.h"
#include "state/constantRead.h"
#include "state/descriptions/itemDesRead.h"
#include "state/items/possessions.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/deeds.h"
#include "state/kingdom/lords.h"
#include "state/realm/passingNews.h"

using engine::Value;

namespace {
struct DropBoxes {
    static constexpr std::string_view name = "dropBoxes";
    Renewed<int, Period::Day> opened;
    KEPT(opened)
};

/// Nobody goes away empty-handed, and they add up to the sum.
std::vector<int64_t> split(Realm& realm, int64_t sum, int portions) {
    std::vector<int64_t> cuts{0, sum - portions};
    for (int i = 1; i < portions; ++i) cuts.push_back(realm.roll(0, sum - portions));
    std::ranges::sort(cuts);
    std::vector<int64_t> all;
    for (size_t i = 1; i < cuts.size(); ++i) all.push_back(cuts[i] - cuts[i - 1] + 1);
    return all;
}

int64_t restOf(const ChatPacket& packet) { return std::accumulate(packet.portions.begin(), packet.portions.end(), int64_t{0}); }

int getStatusOf(const Realm& realm, const ChatPacket& packet) {
    using namespace gUserRedEnvelopesStatus;
    if (packet.has(realm.uid())) return ALREADY_GET;
    return packet.isExpired || packet.portions.empty() ? CANNOT_GET : NOT_GET;
}

constexpr int lowestForBoxes = CASTLE_LV6_LIMITED;

bool isFor(const Realm& realm, Uid lord, const ChatPacket& packet) {
    return packet.chatChannel != gChatChannel::ALLIANCE || allianceIdOf(realm, lord) == packet.group;
}

/// Whether he may take a portion. From a red packet its sender takes none; a drop box is for all, but only during its event.
ErrCode checkClaim(const Realm& realm, Uid lord, const ChatPacket& packet) {
    const bool isBox = packet.redEnvelopesType == gRedEnvelopesType::DROP_BOX_ACTIVITY;
    if (!isFor(realm, lord, packet) || (!isBox && packet.sender == lord)) return chatErrors::noPacket;
    if (packet.has(lord)) return chatErrors::alreadyClaimed;
    if (packet.portions.empty()) return chatErrors::packetEmpty;
    if (packet.isExpired) return chatErrors::packetOver;
    if (const ErrCode err = checkAtHome(realm, lord)) return err;
    return isBox ? whyNotOpenBoxes(realm, lord) : gErrDef::Err_None;
}

void giveBack(Realm& realm, Uid sender, ItemStack rest) {
    gain(realm, sender, {rest});
    tellInPassing(realm, sender, "chat_packet_returned", {{"names", keptText(itemDesRead::getName, rest.id)}}, rest.count);
}
/// Where it still says that it can be opened.
void tellOver(Realm& realm, int64_t rid) {
    if (isFor(realm, realm.uid(), realm.read<ChatPacket>(rid))) realm.post(MESSAGE_CHAT_SERVER_RED_PACKET_OVER{describePacket(realm, rid)});
}
const Event packetEnds("chatPacketEnds", [](Realm& realm, int64_t rid) {
    ChatPacket& packet = realm.of<ChatPacket>(rid);
    packet.isExpired = true;
    if (const int64_t rest = restOf(packet); rest && packet.sender) giveBack(realm, packet.sender, {packet.item, rest});
    tellOver(realm, rid);
    if (!realm.has<ChatLine>(packet.line)) realm.drop<ChatPacket>(rid);
});

/// Those that are left when it ends can't be opened any more.
void endBoxes(Realm& realm, const timetable::Standing& event) {
    if (event.isOpen()) return;
    for (const int64_t rid : realm.owners<ChatPacket>()) {
        const ChatPacket& packet = realm.read<ChatPacket>(rid);
        if (packet.redEnvelopesType == gRedEnvelopesType::DROP_BOX_ACTIVITY && !packet.isExpired) packetEnds.at(realm, realm.now(), rid);
    }
}
const timetable::Schedule dropBoxDays({.id = gActivityTimeActivityID::DROP_BOX_ACTIVITY,
                                       .every = span::fortnight,
                                       .first = 5 * span::day,
                                       .fromFounding = true,
                                       .phases = {{.kind = gActivityState::OPEN, .lasts = 3 * span::day}},
                                       .changed = endBoxes});
}  // namespace

ErrCode sendPacket(Realm& realm, Uid lord, const PacketGift& gift, int64_t* rid) {
    constexpr int largeGift = 1000;
    const bool isToAlliance = gift.chatChannel == gChatChannel::ALLIANCE;
    const ItemId item = gift.item ? gift.item : gIDDef::GOLD;
    if (isToAlliance && !allianceIdOf(realm, lord)) return allianceErrors::notMember;
    if (lord && countOf(realm, lord, item) < gift.sum)
        return item == gIDDef::GOLD ? gErrDef::Err_GOLD_NOT_REACH : gErrDef::Err_ITEM_IS_NOT_ENOUGH;
    if (lord) gain(realm, lord, {{item, gift.sum}}, -1);  // not spent: some of it may come back

    const int64_t id = realm.newId("chatPackets");
    ChatPacket& packet = realm.of<ChatPacket>(id);
    packet = {.sender = lord,
              .group = isToAlliance ? allianceIdOf(realm, lord) : 0,
              .chatChannel = gift.chatChannel,
              .redEnvelopesType = gift.redEnvelopesType,
              .item = item,
              .portions = split(realm, gift.sum, gift.portions),
              .begun = realm.now()};
    packetEnds.at(realm, realm.now() + gChatExpired::redPacket, id);
    const bool isBox = gift.redEnvelopesType == gRedEnvelopesType::DROP_BOX_ACTIVITY;
    const int64_t line = postToChat(realm, {.chatChannel = gift.chatChannel,
                                            .group = packet.group,
                                            .from = lord,
                                            .contentType = gChatTypeDef::chat_content_red_packet,
                                            .content = {{"textType", isBox ? gChatTextType::text_custom : gChatTextType::text_plain},
                                                        {"text", isBox && gift.words.empty() ? "treasureChest_text_01" : gift.words},
                                                        {"redPacketInfo", Value{{"RID", id}, {"redEnvelopesType", gift.redEnvelopesType}}}},
                                            .forCastle = isBox ? lowestForBoxes : 0});
    realm.of<ChatPacket>(id).line = line;
    const bool isPaid = gift.redEnvelopesType == gRedEnvelopesType::RECHARGE_GOLD_GIFT;
    const bool isLarge = !isBox && item == gIDDef::GOLD && gift.sum >= largeGift;
    if (lord && (isPaid || isLarge)) tellOfLargeGift(realm, lord, gift.chatChannel, isPaid);
    if (rid) *rid = id;
    return gErrDef::Err_None;
}

ErrCode claimPacket(Realm& realm, Uid lord, int64_t rid) {
    const ChatPacket* found = realm.find<ChatPacket>(rid);
    if (!found) return chatErrors::noPacket;
    if (const ErrCode err = checkClaim(realm, lord, *found)) return err;
    ChatPacket& packet = realm.of<ChatPacket>(rid);
    const int64_t portion = packet.portions.back();
    packet.portions.pop_back();
    packet.claims.push_back({lord, portion, realm.now()});
    if (packet.redEnvelopesType == gRedEnvelopesType::DROP_BOX_ACTIVITY) ++realm.of<DropBoxes>(lord).opened.change(realm.now());
    gain(realm, lord, {{packet.item, portion}});
    if (packet.sender) countDeed(realm, packet.sender, gDeed::SPEND, packet.item, portion);
    if (packet.portions.empty()) tellOver(realm, rid);
    return gErrDef::Err_None;
}

RedPacket describePacket(const Realm& realm, int64_t rid) {
    const ChatPacket& packet = realm.read<ChatPacket>(rid);
    RedPacket info{.RID = rid,
                   .type = gChatChannel2RPChatType(packet.chatChannel),
                   .getStatus = getStatusOf(realm, packet),
                   .redEnvelopesType = packet.redEnvelopesType,
                   .left = int(packet.portions.size()),
                   .begintime = packet.begun,
                   .isExpired = packet.isExpired};
    const auto claimOf = [&](const ChatPacket::Claim& claim) {
        return RedPacket::Claim{claim.uid, cardOf(realm, claim.uid).nickName, claim.count, claim.time};
    };
    for (const auto& claim : packet.claims) info.log.push_back(claimOf(claim));
    info.item = packet.item;
    info.sender = claimOf({packet.sender, restOf(packet), packet.begun});
    for (const auto& claim : packet.claims) info.sender.count += claim.count;
    return info;
}

void forgetPacket(Realm& realm, int64_t rid) {
    if (realm.read<ChatPacket>(rid).isExpired) realm.drop<ChatPacket>(rid);
}

int64_t packetIn(const ChatLine& line) { return line.content["redPacketInfo"].value("RID", int64_t{0}); }

Value withPacket(const Realm& realm, Value content, int64_t rid) {
    const ChatPacket& packet = realm.read<ChatPacket>(rid);
    content.set("redPacketInfo", {{"RID", rid},
                                  {"type", gChatChannel2RPChatType(packet.chatChannel)},
                                  {"redEnvelopesType", packet.redEnvelopesType},
                                  {"getStatus", getStatusOf(realm, packet)},
                                  {"left", int(packet.portions.size())},
                                  {"begintime", packet.begun},
                                  {"isExpired", packet.isExpired},
                                  {"sender", packet.sender}});
    return content;
}

bool isOpenToPlayer(const Realm& realm, int64_t rid) {
    return checkClaim(realm, realm.uid(), realm.read<ChatPacket>(rid)) == gErrDef::Err_None;
}

ErrCode whyNotOpenBoxes(const Realm& realm, Uid lord) {
    if (!timetable::isOpen(realm, gActivityTimeActivityID::DROP_BOX_ACTIVITY, lord)) return chatErrors::boxesOver;
    if (castleLevelOf(realm, lord) < lowestForBoxes) return chatErrors::tooSmallForBoxes;
    const bool mayOpenMore =
        realm.read<DropBoxes>(lord).opened.at(realm.now()) < constantRead::getConstValue("TREASURECHEAT_DAILY_USE_MAX");
    return mayOpenMore ? gErrDef::Err_None : chatErrors::enoughBoxesToday;
}
