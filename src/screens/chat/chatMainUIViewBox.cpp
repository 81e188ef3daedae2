/*
 * Shows one chat record as a line made of VIP mark, speaker, words and, for some kinds, a picture
 * or an item's name. Records come from the store in initWithData, or by message through
 * showNewest, which lets just the last of a burst through; both end in updateData. That measures
 * the mark and the name first, gives the words what is left of 480, then sets the visible parts
 * side by side. curData_ is the record in view, and null means the default tip.
 */
#include "screens/chat/chatMainUIViewBox.h"

#include "base/constants/chatLineDef.h"
#include "base/constants/wholeDefineItem.h"
#include "base/lists.h"
#include "base/text/colours.h"
#include "base/text/i18n.h"
#include "base/text/legible.h"
#include "engine/texture/texture.h"
#include "screens/chat/chatLine.h"
#include "state/descriptions/equipDesRead.h"
#include "state/descriptions/publicRead.h"
#include "state/descriptions/vipLocalData.h"
#include "ui/chat/chatDataMgr.h"
#include "ui/chat/chatFunctions.h"
#include "ui/chat/chatMgrs.h"
#include "ui/nodes/labels.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/openers.h"
#include "ui/timers.h"
#include "ui/viewClass.h"

REGISTER_VIEW(chatMainUIViewBox)

static constexpr float limitWidth = 480, gapAfterName = 10, gapAfterVip = 5;

static float drawnWidth(const engine::Node& part) { return part.size().w * part.scale().x; }

static const char* packetPicture(const ChatRecord& record) {
    switch (record.redPacketInfo ? record.redPacketInfo->redEnvelopesType : 0) {
        case gRedEnvelopesType::RECHARGE_GOLD_GIFT:
            return "icon_recharge_wallet_02.png";
        case gRedEnvelopesType::ICE_CRAZY_ACTIVITY:
            return "8355.png";
        case gRedEnvelopesType::DROP_BOX_ACTIVITY:
            return "icon_tjbx_bx06.png";
        default:
            return "icon_redpacket_bag_02.png";
    }
}

chatMainUIViewBox::chatMainUIViewBox(engine::Body body) : baseView(furnished(std::move(body), "chatMainUIViewBox")) { showDefaultTip(); }

void chatMainUIViewBox::onMessageListener() {
    VeskDAddMessage<MESSAGE_CHAT_UPDATE_CHAT_BOX>(this, [this](auto& news) {
        if (news.chatSet == gChatSet::TOTAL && isOurs(news.chatChannel)) showNewest(news.content);
    });
    VeskDAddMessage<MESSAGE_CHAT_TRANSLATION_CHANGED>(this, [this](auto& change) { translated(change); });
    VeskDAddMessage<MESSAGE_CHAT_UI_DELETE_PERSONAL>(this, [this](auto& gone) {
        if (curData_ && curData_->key == gone.key) showDefaultTip();
    });
    // The box for private talk follows the conversation that is opened, be it mail or a chatroom;
    // the other boxes keep their channel.
    VeskDAddMessage<MESSAGE_CHAT_CHANGE_CHAT_CHANEL>(this, [this](auto& change) {
        if (chatChannel_ == gChatChannel::MAIL || chatChannel_ == gChatChannel::CHATROOM) initWithData(change.chatChannel);
    });
}

bool chatMainUIViewBox::isOurs(int chatChannel) const {
    return chatChannel == chatChannel_ || (chatChannel_ == gChatChannel::ALLIANCE && chatChannel == gChatChannel::TEAM);
}

void chatMainUIViewBox::initWithData(int chatChannel) {
    chatChannel_ = chatChannel;
    // Otherwise a record still waiting from before would take the place of what is loaded here.
    newest_.reset();
    chatDataMgr& store = gChatMgrs().getMgr<chatDataMgr>();
    ChatPlace place{.chatChannel = chatChannel};
    if (chatChannel == gChatChannel::MAIL || chatChannel == gChatChannel::CHATROOM) {
        const auto& current = store.getChatChannelInfo();
        // With no conversation chosen there is no key to look up.
        if (!current || current->key.empty()) return showDefaultTip();
        place.key = current->key;
    }
    const chatDataMgr::List& rows = store.getData(place);
    const auto* newest = findIf(
        rows, [](const ChatRecordRef& record) { return !gFakeDataTypeMap(record->dataType) && chatFunctions::hearsCastleOf(*record); });
    if (newest) updateData(*newest);
    else if (rows.empty()) showDefaultTip();
}

/// Older conversations are read again, too.
bool chatMainUIViewBox::isOvertaken(const ChatRecord& record) const {
    // The waiting record goes before the one in view, as it is about to replace it. A record from
    // the same conversation never counts as overtaken, nor does one of the same date.
    const ChatRecordRef& shown = newest_ ? *newest_ : curData_;
    return shown && shown->key != record.key && record.date < shown->date;
}

/// An absence brings hundreds at once, of which only the last will be read.
void chatMainUIViewBox::showNewest(const ChatRecordRef& record) {
    // A null record passes: it leads updateData to the default tip.
    if (record && (!chatFunctions::hearsCastleOf(*record) || isOvertaken(*record))) return;
    newest_ = record;
    VeskDDelayCallOnce(id(), "newest", [this] {
        // The optional tells "nothing waiting", as after initWithData, from a waiting null, which
        // still has to bring up the tip.
        if (const auto record = std::exchange(newest_, {})) updateData(*record);
    });
}

void chatMainUIViewBox::updateData(const ChatRecordRef& record) {
    if (!record) return showDefaultTip();
    if (!chatFunctions::hearsCastleOf(*record)) return;
    // Set first, since updateContent takes its words from curData_ and not from the record it is
    // given.
    curData_ = record;
    updateContent(*record, limitWidth - updateContent_VipAndName(*record));
    reArrangeNodes();
}

void chatMainUIViewBox::showDefaultTip() {
    curData_ = nullptr;
    for (engine::Node* part : std::initializer_list<engine::Node*>{&vip_, &vipBadge_, &vipNumber_, &name_, &image_, &equip_})
        part->setVisible(false);
    content_.setText(i18n("common_text_543"));
    reArrangeNodes();
}

/// How much of the line they take.
float chatMainUIViewBox::updateContent_VipAndName(const ChatRecord& record) {
    // Either the badge with its number or the letters, never both.
    const bool hasBadge = vipLocalizedOn && VeskDFIsRA();
    vip_.setVisible(record.isVip && !hasBadge);
    vipBadge_.setVisible(record.isVip && hasBadge);
    vipNumber_.setVisible(record.isVip && hasBadge);
    vip_.setText(vipLocalData::getVipSmallFntChar(record.vipLv));
    vipBadge_.setFrame(vipLocalData::getVipImg(record.vipLv));
    vipNumber_.setText(vipLocalData::getVipNum(record.vipLv));
    name_.setVisible(!record.nickName.empty());  // what happened to a room nobody says
    if (!name_.visible()) return 0;
    // Outside the kingdom's channel 0 is passed, which keeps the kingdom out of the name.
    name_.setText(chatLine::speaker(record.name, chatChannel_ == gChatChannel::KINGDOM ? record.kid : 0, limitWidth, name_.style()));
    const float vip = hasBadge ? drawnWidth(vipBadge_) + drawnWidth(vipNumber_) : drawnWidth(vip_);
    // A name 120 wide with a VIP mark of 40 takes 120 + 10 + 40 + 5 = 175, which leaves 305 for
    // the words.
    return name_.size().w + gapAfterName + (record.isVip ? vip + gapAfterVip : 0);
}

void chatMainUIViewBox::updateContent(const ChatRecord& record, float room) {
    using namespace gChatDataType;
    constexpr float imageHeight = 40, leastRoomForImage = 40, leastRoomForName = 20;
    const bool isPacket = record.dataType == dataType_red_packet || record.dataType == dataType_drop_box;
    const bool isEquipment = record.dataType == dataType_equip_create || record.dataType == dataType_equip_share;
    const bool isBox = record.redPacketInfo && record.redPacketInfo->redEnvelopesType == gRedEnvelopesType::DROP_BOX_ACTIVITY;
    const std::string packetWords = isBox ? "treasureChest_text_28" : "common_text_1788";
    const std::string words = isPacket ? chatLine::inOneLine(i18n(packetWords, {{"name", ""}})) : chatLine::words(curData_);
    // Comes before the cut, which measures with this style.
    chatLine::turnAsWritten(content_, record);
    const std::string shown = VeskDConvertOmissionText(room, words, content_.style());
    content_.setText(shown);
    const float left = room - content_.size().w;
    // Words 300 wide in a room of 350 leave 50, enough for the picture; at 320 it is left out.
    image_.setVisible(isPacket && left >= leastRoomForImage);
    if (image_.visible()) {
        const engine::Size natural = engine::frameSize(packetPicture(record));
        image_.setFrame(packetPicture(record));
        // Scaled to a height of 40 with its shape kept: 80 by 100 becomes 32 by 40.
        image_.setSize({natural.w * imageHeight / natural.h, imageHeight});
    }
    // The item's name follows only words that were not cut, and is itself cut to the rest.
    equip_.setVisible(isEquipment && shown == words && left >= leastRoomForName);
    if (equip_.visible()) {
        const std::string name = publicRead::getName(record.customData.value("eid", int64_t{0}));
        equip_.setColour(legible(equipDesRead::getAttrColor(record.customData.value("qly", 0)), colours::cream));
        equip_.setText(VeskDConvertOmissionText(left, name, equip_.style()));
    }
}

void chatMainUIViewBox::reArrangeNodes() {
    constexpr float gap = 2;
    float way = 0;
    const auto gapAfter = [this](const engine::Node* part) {
        // The badge gets just the 2, since its number comes next; the wider gap stands after the
        // number.
        return gap + (part == &name_ ? gapAfterName : part == &vip_ || part == &vipNumber_ ? gapAfterVip : 0);
    };
    // In reading order, counted from the right edge before the mirroring: with a name 120 wide at
    // the edge, the words start 132 further in. Hidden parts take no room.
    for (engine::Node* part : std::initializer_list<engine::Node*>{&vip_, &vipBadge_, &vipNumber_, &name_, &content_, &image_, &equip_}) {
        if (!part->visible()) continue;
        part->setAnchor(VeskDFAP({1, 0.5f}));
        part->setPosition(VeskDFPoint({area_.size().w - way, area_.size().h / 2}, area_.size().w));
        way += drawnWidth(*part) + gapAfter(part);
    }
}

void chatMainUIViewBox::translated(const MESSAGE_CHAT_TRANSLATION_CHANGED& change) {
    if (!curData_ || change.place() != curData_->place()) return;
    // The new words may differ in width, so the whole line is measured and set again.
    if (std::ranges::count(change.translationList, curData_->chatId, &ChatTranslation::chatId)) updateData(curData_);
}
