#include "screens/chat/chatRoomSelPlayers.h"

#include "base/constants/chatConst.h"
#include "base/constants/chatroomDef.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "state/alliance/memberMgr.h"
#include "state/chat/chatroomCtrl.h"
#include "state/chat/rules/chatErrors.h"
#include "state/chat/rules/rooms.h"
#include "state/descriptions/msgNotice.h"
#include "ui/chat/chatFunctions.h"
#include "ui/nodes/copies.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/openers.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/commonHead.h"

REGISTER_VIEW(chatRoomSelPlayers)

using namespace chatConst::selPlayerOpType;

chatRoomSelPlayers::chatRoomSelPlayers() : basePanel("chatRoomSelPlayers") {
    title_.setTitle(i18n("chat_room_title"));
    row_.setVisible(false);
    list_.setSource({.count = [this] { return int(allies_.size()); },
                     .measure =
                         [](int) {
                             return engine::Size{640, 104};
                         },
                     .make = [this](int) { return shownCopy(row_); },
                     .fill = [this](engine::Node& row, int index) { fill(row, allies_[size_t(index)]); }});
    ok_.onClick([this] { confirm(); });
}

void chatRoomSelPlayers::open(const engine::Value& record) {
    purpose_ = record.value("selPlayerOpType", selPlayerCreateChatRoom);
    crid_ = record.value("crid", int64_t{0});
    std::set<Uid> absent{chatFunctions::getSelfId()};
    for (const engine::Value& member : record["members"].items()) absent.insert(member.whole().value_or(0));
    places_ = ChatRoom::mostMembers - int(absent.size());
    if (purpose_ == selPlayerJoinChatRoom) title_.setTitle(i18n("chat_room_add"));
    allies_.clear();
    for (const AllianceMember& member : VeskDGetCtrl<memberMgr>().getMemberList())
        if (!absent.contains(member.card.uid)) allies_.push_back(member.card);
    std::ranges::stable_sort(allies_, std::greater{}, &PlayerCard::totalFc);
    list_.refresh(engine::ScrollView::Hold::Start);
    showChosen();
}

/// The room that he opened is there: its first line tells who is in it.
void chatRoomSelPlayers::onMessageListener() {
    basePanel::onMessageListener();
    VeskDAddMessage<MESSAGE_CHAT_SERVER_NEW_MESSAGE>(this, [this](auto& news) {
        if (news.chatChannel != gChatChannel::CHATROOM || news.data.empty()) return;
        const engine::Value &line = news.data.back(), &event = line["data"], &room = line["chatroom"];
        if (event.value("systemType", 0) != gChatRoomSystemType::CREATE ||
            !chatFunctions::getIsPlayerSelf(event["opPlayer"].value("uid", Uid{0})))
            return;
        close();  // so that the chat below it shows the room
        VeskDCreateChatRoom(room.value("crid", int64_t{0}), room.value("crName", ""));
    });
}

void chatRoomSelPlayers::fill(engine::Node& row, const PlayerCard& ally) {
    auto& head = engine::part(row, "CCS_commonHead_head").attach<commonHead>();
    head.setHeadSprite(ally.iconID, ally.avatar);
    head.setTouchEnabled(false);
    const bool isChosen = chosen_.contains(ally.uid);
    engine::part<engine::Text>(row, "Text_name").setText(ally.nickName);
    engine::part<engine::Text>(row, "Text_power").setText(i18n("common_text_128", {{"power", ally.totalFc}}));
    engine::part(row, "Image_on").setVisible(isChosen);
    engine::part<engine::Image>(row, "Image_row").setFrame(isChosen ? "row_own" : "row");
    engine::onTap(row, [this, uid = ally.uid](engine::Touch&) { toggle(uid); });
}

void chatRoomSelPlayers::toggle(Uid ally) {
    VeskDPlaySound();
    if (!chosen_.erase(ally)) {
        if (std::ssize(chosen_) >= places_) return VeskDShowMsgTip(i18n(msgNotice::getTipCode(chatErrors::roomFull)));
        chosen_.insert(ally);
    }
    list_.refresh();
    showChosen();
}

void chatRoomSelPlayers::showChosen() {
    const bool opensRoom = purpose_ == selPlayerCreateChatRoom && chosen_.size() > 1;
    const bool talks = purpose_ == selPlayerCreateChatRoom && !opensRoom;
    count_.setText(chosen_.empty() && talks ? i18n("chat_room_hint") : i18n("chat_room_count", {{"count", chosen_.size()}}));
    const bool joins = purpose_ == selPlayerJoinChatRoom;
    ok_.setTitle(i18n(opensRoom ? "chat_room_open" : talks ? "chat_room_talk" : joins ? "chat_room_join" : "chat_room_choose"));
    setUsable(ok_, !chosen_.empty());
}

void chatRoomSelPlayers::confirm() {
    VeskDPlaySound();
    auto& rooms = VeskDGetCtrl<chatroomCtrl>();
    if (purpose_ == selPlayerCreateChatRoom && chosen_.size() > 1) {
        VeskDShowLoading(&node());
        return rooms.reqCreateChatRoom(chosen_);
    }
    if (purpose_ == selPlayerJoinChatRoom) {
        rooms.reqAddMembers(crid_, chosen_);
        return close();
    }
    MESSAGE_CHAT_ROOM_SEL_PLAYERS_CONFIRM picked;
    for (const PlayerCard& ally : allies_)
        if (chosen_.contains(ally.uid)) picked.selItems.push_back({ally.uid, ally.allianceAbbr, ally.nickName});
    close();
    VeskDSendMessage(picked);
}
