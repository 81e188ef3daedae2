#include "screens/chat/redPackets/redPacketDetail.h"

#include "base/lists.h"
#include "base/records/serverTime.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "screens/chat/redPackets/redPacketParts.h"
#include "state/descriptions/publicRead.h"
#include "ui/chat/chatFunctions.h"
#include "ui/nodes/copies.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonHead.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(redPacketDetail)

using engine::Value;

redPacketDetail::redPacketDetail() : touchBaseView("redPacketDetail") {
    row_.setVisible(false);
    list_.setSource({.count = [this] { return int(packet_.log.size()); },
                     .measure = [this](int) { return row_.size(); },
                     .make = [this](int) { return shownCopy(row_); },
                     .fill = [this](engine::Node& row, int index) { fill(row, packet_.log[size_t(index)]); }});
}

void redPacketDetail::open(const Value& record) { init(packetIn(record)); }

void redPacketDetail::init(RedPacket packet) {
    packet_ = std::move(packet);
    std::ranges::stable_sort(packet_.log, std::greater{}, &RedPacket::Claim::time);
    const bool isBox = isDropBox(packet_);
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n(isBox ? "chat_packet_boxTitle" : "chat_packet_title"));
    showLord(widget<commonHead>("CCS_commonHead_sender"), packet_.sender.uid);
    sender_.setText(senderLine(packet_));
    showState(isBox);
    constexpr float margins = 16;
    fitList(list_, packet_.log.empty() ? 0 : row_.size().h * float(packet_.log.size()) + margins);
    list_.refresh(engine::ScrollView::Hold::Start);
}

/// What the player got counts most; then whether there is still something.
void redPacketDetail::showState(bool isBox) {
    const auto* own = findIf(packet_.log, [](const auto& claim) { return chatFunctions::getIsPlayerSelf(claim.uid); });
    const int taken = int(packet_.log.size());
    const bool isOver = packet_.left > 0 && chatFunctions::getIsRPExpired(packet_);
    std::string state = isOver ? i18n(isBox ? "chat_packet_expiredBox" : "chat_packet_expired")
                               : i18n("chat_packet_state", {{"taken", taken}, {"all", taken + packet_.left}});
    if (own) state = i18n("chat_packet_own", {{"item", publicRead::getName(packet_.item)}, {"count", own->count}}) + "\n" + state;
    state_.setText(state);
}

void redPacketDetail::fill(engine::Node& row, const RedPacket::Claim& claim) {
    engine::part<engine::Image>(row, "Image_row").setFrame(chatFunctions::getIsPlayerSelf(claim.uid) ? "row_own" : "row");
    showLord(engine::part(row, "CCS_commonHead_head").attach<commonHead>(), claim.uid);
    engine::part<engine::Text>(row, "Text_name").setText(claim.nickName);
    const int64_t then = std::min(claim.time, serverTime() - 1);  // nothing was 0 seconds ago
    engine::part<engine::Text>(row, "Text_time").setText(VeskDConvertTimeToDate(then, {.appendPostfix = true}));
    engine::part<engine::Image>(row, "Image_item").setFrame(publicRead::getIcon(packet_.item));
    engine::part<engine::Text>(row, "Text_count").setText(formatnumberthousands(claim.count));
}
