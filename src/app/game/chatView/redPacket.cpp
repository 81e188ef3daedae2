/*
 * Runs the two screens of a red packet or drop box: one to open it, one to list who got what.
 * redPacket reads its packet from a record; its button sends the claim, and the answer comes back
 * as a message to claimed, which hands the packet to a new list and closes the screen. A packet
 * that is expired, empty or already claimed leads to a check request instead. redPacketDetail
 * keeps its packet in packet_, which init replaces and sorts and from which the list's callbacks
 * draw each row.
 */
#include "app/game/chatView/redPacket.h"

#include "app/common/helpers/dialogs.h"
#include "app/common/helpers/loading.h"
#include "app/common/helpers/sound.h"
#include "app/common/nodes/copies.h"
#include "app/common/text/format.h"
#include "app/common/text/i18n.h"
#include "app/common/text/textRules.h"
#include "app/constdef/wholeDefineItem.h"
#include "app/game/chatView/chatMgr/chatFunctions.h"
#include "app/game/commonUIWidget/commonHead.h"
#include "app/game/commonUIWidget/commonPopBox.h"
#include "app/game/viewClass.h"
#include "app/records/scenes.h"
#include "app/records/serverTime.h"
#include "engine/scene/part.h"
#include "state/chat/redenvelopesCtrl.h"
#include "state/chat/rules/chatErrors.h"
#include "state/kingdom/lords.h"
#include "state/texts/publicRead.h"

REGISTER_VIEW(redPacket)
REGISTER_VIEW(redPacketDetail)
REGISTER_VIEW(dropBoxGetRewardView)
REGISTER_VIEW(dropBoxClaimDetailView)

using engine::Value;

namespace {
RedPacket::Claim claimIn(const Value& record) {
    // Missing fields become 0 or empty, and the nickname passes through VeskCheckUtf8String before
    // a text shows it.
    return {.uid = record.value("uid", Uid{0}),
            .nickName = VeskCheckUtf8String(record.value("nickName", "")),
            .count = record.value("count", int64_t{0}),
            .time = record.value("time", int64_t{0})};
}
RedPacket packetIn(const Value& record) {
    // A record without an RID is read no further: the result has left at 2 and claims dated 60 and
    // 300 seconds before now.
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
    // Claims keep the order in which they came; redPacketDetail::init sorts them.
    for (const Value& claim : record["log"].items()) packet.log.push_back(claimIn(claim));
    return packet;
}

bool isDropBox(const RedPacket& packet) { return packet.redEnvelopesType == gRedEnvelopesType::DROP_BOX_ACTIVITY; }
std::string senderLine(const RedPacket& packet) {
    return i18n(isDropBox(packet) ? "chat_packet_box" : "chat_packet_from", {{"name", packet.sender.nickName}});
}
void showHead(commonHead& head, Uid lord) {
    const PlayerCard card = cardOf(Realm::seen(), lord);
    head.setHeadSprite(card.iconID, card.avatar);
    head.setPlayerID(lord);
}
}  // namespace

// --- To open

redPacket::redPacket() : touchBaseView("redPacket") {
    open_.setTitle(i18n("chat_packet_open"));
    open_.onClick([this] { claim(); });
}

void redPacket::open(const Value& record) {
    packet_ = packetIn(record);
    // Anything that is neither a drop box nor a recharge gift gets the red envelope.
    envelope_.setFrame(isDropBox(packet_)                                                  ? "packet_box"
                       : packet_.redEnvelopesType == gRedEnvelopesType::RECHARGE_GOLD_GIFT ? "packet_gold"
                                                                                           : "packet_red");
    showHead(widget<commonHead>("CCS_commonHead_head"), packet_.sender.uid);
    sender_.setText(senderLine(packet_));
    const std::string words = record.value("words", "");
    words_.setText(words.empty() ? i18n("chat_packet_words") : words);
    left_.setText(i18n("chat_packet_left", {{"left", packet_.left}}));
}

void redPacket::onMessageListener() {
    touchBaseView::onMessageListener();
    VeskDAddMessage<MESSAGE_CHAT_SERVER_CLAIM_RED_PACKET>(this, [this](auto& answer) { claimed(answer.redPacketInfo); });
    VeskDAddMessage<MESSAGE_CHAT_SERVER_CLAIM_DROP_BOX>(this, [this](auto& answer) { claimed(answer.redPacketInfo); });
    // Others were quicker, or he was slower than the day.
    VeskDAddMessage<MESSAGE_REQUEST_REFUSED>(this, [this](auto& refusal) {
        // Just these three refusals of a claim lead to the list; others leave the screen open.
        constexpr ErrCode late[] = {chatErrors::packetEmpty, chatErrors::packetOver, chatErrors::alreadyClaimed};
        if (refusal.request == "sendClaim" && std::ranges::count(late, refusal.err)) showShares();
    });
}

/// There is nothing to open any more: the list of who got what takes the place of this screen.
void redPacket::showShares() {
    // The list isn't built here, because packet_ dates from when the screen opened; the check asks
    // the server for the present state.
    VeskDGetCtrl<redenvelopesCtrl>().sendCheck(chatFunctions::getSelfId(), packet_.RID);
    closePanel();
}

void redPacket::claim() {
    VeskDPlaySound();
    // Checked before the loading sign goes up, as this way sends no claim whose answer would take
    // it down.
    if (chatFunctions::getIsRPExpired(packet_)) return showShares();
    VeskDShowLoading(&node());
    VeskDGetCtrl<redenvelopesCtrl>().sendClaim(packet_.RID);
}

void redPacket::claimed(const std::optional<RedPacket>& packet) {
    // The message reaches this screen whatever packet it is about, so the RID must match before
    // anything closes.
    if (!packet || packet->RID != packet_.RID) return;
    VeskDCloseLoading(&node());
    const engine::Ref<redPacketDetail> list =
        isDropBox(*packet) ? engine::create<dropBoxClaimDetailView>() : engine::create<redPacketDetail>();
    // Filled from the answer, not from packet_, and before it is shown.
    list->init(*packet);
    list->show();
    closePanel();
}

// --- Who got what

redPacketDetail::redPacketDetail() : touchBaseView("redPacketDetail") {
    // The layout's row is the pattern for the copies made below and isn't shown itself.
    row_.setVisible(false);
    // The callbacks read packet_ when they are called, so a new packet needs just a refresh of the
    // list.
    list_.setSource({.count = [this] { return int(packet_.log.size()); },
                     .measure =
                         [](int) {
                             return engine::Size{524, 84};
                         },
                     .make = [this](int) { return shownCopy(row_); },
                     .fill = [this](engine::Node& row, int index) { fill(row, packet_.log[size_t(index)]); }});
}

void redPacketDetail::open(const Value& record) { init(packetIn(record)); }

void redPacketDetail::init(RedPacket packet) {
    packet_ = std::move(packet);
    // Newest first; claims with equal times keep the order they came in.
    std::ranges::stable_sort(packet_.log, std::greater{}, &RedPacket::Claim::time);
    const bool isBox = isDropBox(packet_);
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n(isBox ? "chat_packet_boxTitle" : "chat_packet_title"));
    showHead(widget<commonHead>("CCS_commonHead_sender"), packet_.sender.uid);
    sender_.setText(senderLine(packet_));
    showState(isBox);
    // Comes after the sort, since rows are filled by index into the log.
    list_.refresh(engine::ScrollView::Hold::Start);
}

/// What the player got counts most; then whether there is still something.
void redPacketDetail::showState(bool isBox) {
    const auto own = std::ranges::find_if(packet_.log, [](const auto& claim) { return chatFunctions::getIsPlayerSelf(claim.uid); });
    const int taken = int(packet_.log.size());
    // An emptied packet isn't called expired: with left at 0 the taken count is shown, however old
    // it is.
    const bool isOver = packet_.left > 0 && chatFunctions::getIsRPExpired(packet_);
    // There is no stored total, so it is added up: with 3 claims and 2 left, taken is 3 and all is
    // 5.
    std::string state = isOver ? i18n(isBox ? "chat_packet_expiredBox" : "chat_packet_expired")
                               : i18n("chat_packet_state", {{"taken", taken}, {"all", taken + packet_.left}});
    // The player's own share goes on a line above the state, and is missing when he has no claim.
    if (own != packet_.log.end())
        state = i18n("chat_packet_own", {{"item", publicRead::getName(packet_.item)}, {"count", own->count}}) + "\n" + state;
    state_.setText(state);
}

void redPacketDetail::fill(engine::Node& row, const RedPacket::Claim& claim) {
    engine::part<engine::Image>(row, "Image_row").setFrame(chatFunctions::getIsPlayerSelf(claim.uid) ? "row_own" : "row");
    showHead(engine::part(row, "CCS_commonHead_head").attach<commonHead>(), claim.uid);
    engine::part<engine::Text>(row, "Text_name").setText(claim.nickName);
    // A claim made at 1000 and seen at 1000 is shown as from 999; times ahead of serverTime() are
    // capped the same way.
    const int64_t then = std::min(claim.time, serverTime() - 1);  // nothing was 0 seconds ago
    engine::part<engine::Text>(row, "Text_time").setText(VeskDConvertTimeToDate(then, {.appendPostfix = true}));
    engine::part<engine::Image>(row, "Image_item").setFrame(publicRead::getIcon(packet_.item));
    engine::part<engine::Text>(row, "Text_count").setText(formatnumberthousands(claim.count));
}
