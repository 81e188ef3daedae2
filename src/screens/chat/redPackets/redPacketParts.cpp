#include "screens/chat/redPackets/redPacketParts.h"

#include "base/constants/wholeDefineItem.h"
#include "base/records/serverTime.h"
#include "base/text/i18n.h"
#include "base/text/textRules.h"
#include "engine/object/value.h"
#include "state/kingdom/lords.h"
#include "ui/widgets/commonHead.h"

using engine::Value;

static RedPacket::Claim claimIn(const Value& record) {
    return {.uid = record.value("uid", Uid{0}),
            .nickName = VeskCheckUtf8String(record.value("nickName", "")),
            .count = record.value("count", int64_t{0}),
            .time = record.value("time", int64_t{0})};
}

RedPacket packetIn(const Value& record) {
    if (record["RID"].isNothing())
        return {.redEnvelopesType = gRedEnvelopesType::GOLD_GIFT,
                .left = 2,
                .begintime = serverTime(),
                .item = 1001,
                .log = {{200001, "Samira", 120, serverTime() - 60}, {200004, "ليلى النجم", 45, serverTime() - 300}},
                .sender = {200002, "الأمير طارق", 500, serverTime()}};
    RedPacket packet{.RID = record.value("RID", int64_t{0}),
                     .redEnvelopesType = record.value("redEnvelopesType", 0),
                     .left = record.value("left", 0),
                     .begintime = record.value("begintime", int64_t{0}),
                     .isExpired = record.value("isExpired", false),
                     .item = record.value("item", ItemId{0}),
                     .sender = claimIn(record["sender"])};
    for (const Value& claim : record["log"].items()) packet.log.push_back(claimIn(claim));
    return packet;
}

bool isDropBox(const RedPacket& packet) { return packet.redEnvelopesType == gRedEnvelopesType::DROP_BOX_ACTIVITY; }

std::string senderLine(const RedPacket& packet) {
    return i18n(isDropBox(packet) ? "chat_packet_box" : "chat_packet_from", {{"name", packet.sender.nickName}});
}

void showLord(commonHead& head, Uid lord) {
    const PlayerCard card = cardOf(Realm::seen(), lord);
    head.setHeadSprite(card.iconID, card.avatar);
    head.setPlayerID(lord);
}
