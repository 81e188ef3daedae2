#include "screens/chat/chatRoomInfoView.h"

#include "base/constants/chatConst.h"
#include "base/constants/chatroomDef.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "state/chat/chatroomCtrl.h"
#include "state/chat/rules/chatErrors.h"
#include "state/chat/rules/rooms.h"
#include "state/descriptions/msgNotice.h"
#include "ui/chat/chatFunctions.h"
#include "ui/nodes/copies.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/commonHead.h"

REGISTER_VIEW(chatRoomInfoView)

static chatroomCtrl& rooms() { return VeskDGetCtrl<chatroomCtrl>(); }

chatRoomInfoView::chatRoomInfoView() : basePanel("chatRoomInfoView") {
    widget<commonFramTitle>("Top_CCS_commonFramTitle_title").setTitle(i18n("screen_chatRoomInfoView"));
    row_.setVisible(false);
    list_.setSource({.count = [this] { return int(members_.size()); },
                     .id = [this](int index) { return uint64_t(members_[size_t(index)].uid); },
                     .measure = [this](int) { return row_.size(); },
                     .make = [this](int) { return shownCopy(row_); },
                     .fill = [this](engine::Node& row, int index) { fill(row, members_[size_t(index)]); }});
    onPress(child<engine::Button>("Button_rename"), [this] { rename(); });
    onPress(child<engine::Button>("Button_add"), [this] { add(); });
    onPress(child<engine::Button>("Button_leave"), [this] { leave(); });
}

void chatRoomInfoView::open(const engine::Value& record) {
    const std::vector<ChatRoomInfo> own = rooms().getChatRooms();
    crid_ = record.value("crid", own.empty() ? int64_t{0} : own.front().crid);
    const auto isMember = [crid = crid_] {
        const auto room = rooms().getChatRoom(crid);
        return room && room->state != gChatRoomState::KICKED;
    };
    if (crid_) onlyWhile(isMember, "common_text_2213");
    refresh();
}

/// Whatever happens to a room is said in it.
void chatRoomInfoView::onMessageListener() {
    basePanel::onMessageListener();
    VeskDAddMessage<MESSAGE_CHAT_SERVER_NEW_MESSAGE>(this, [this](auto& news) {
        if (news.chatChannel == gChatChannel::CHATROOM) refresh();
    });
}

void chatRoomInfoView::refresh() {
    const auto room = rooms().getChatRoom(crid_);
    if (!room) return;
    owner_ = room->owner;
    members_ = rooms().getMembers(crid_);
    name_.setText(room->crName);
    count_.setText(i18n("chat_room_members", {{"count", members_.size()}, {"most", ChatRoom::mostMembers}}));
    list_.refresh();
}

void chatRoomInfoView::fill(engine::Node& row, const PlayerCard& member) {
    const bool isSelf = chatFunctions::getIsPlayerSelf(member.uid), isOwner = member.uid == owner_;
    auto& head = engine::part(row, "CCS_commonHead_head").attach<commonHead>();
    head.setHeadSprite(member.iconID, member.avatar);
    head.setTouchEnabled(false);
    engine::part<engine::Image>(row, "Image_row").setFrame(isSelf ? "row_own" : "row");
    engine::part<engine::Text>(row, "Text_name").setText(formatPlayerName(member.allianceAbbr, member.nickName));
    engine::part<engine::Text>(row, "Text_power").setText(i18n("common_text_128", {{"power", member.totalFc}}));
    engine::part(row, "Node_owner").setVisible(isOwner);
    auto& button = engine::part<engine::Button>(row, "Button_remove");
    button.setVisible(!isOwner && chatFunctions::getIsPlayerSelf(owner_));
    onPress(button, [this, member] { remove(member); });
    onRowTap(row, [member] { VeskDSendMessage(MESSAGE_CHAT_REQUEST_LORD_INFO{member.uid, member.kid}); });
}

// --- What one may do about it

void chatRoomInfoView::rename() const {
    VeskDInputBox({.title = i18n("chat_room_rename"),
                   .text = i18n("chat_room_newName"),
                   .detail = i18n("chat_room_renameDetail"),
                   .maxLength = ChatRoom::longestName,
                   .handler = [crid = crid_](const std::string& name) { rooms().reqModifyName(crid, name); },
                   .noUseDefault = true});
}

void chatRoomInfoView::add() const {
    if (std::ssize(members_) >= ChatRoom::mostMembers) return VeskDShowMsgTip(i18n(msgNotice::getTipCode(chatErrors::roomFull)));
    std::vector<engine::Value> present;
    for (const PlayerCard& member : members_) present.emplace_back(member.uid);
    VeskDOpenPanel("chatRoomSelPlayers", {{"selPlayerOpType", chatConst::selPlayerOpType::selPlayerJoinChatRoom},
                                          {"members", engine::Value::list(present)},
                                          {"crid", crid_}});
}

static void askAboutRoom(const engine::Markup& question, std::string_view yes, engine::Fn<> agreed) {
    VeskDShowMsgBox(question, i18n(yes), i18n("common_text_185"), [agreed](int answer, commonPromptBox&) {
        if (answer == MSGBOX_CALLBACK_YES) agreed();
    });
}
void chatRoomInfoView::leave() const {
    askAboutRoom(i18n("chat_room_leaveAsk"), "chat_room_leave", [crid = crid_] { rooms().reqQuitChatRoom(crid); });
}
void chatRoomInfoView::remove(const PlayerCard& member) const {
    askAboutRoom(i18n("chat_room_removeAsk", {{"name", member.nickName}}), "chat_room_remove",
                 [crid = crid_, uid = member.uid] { rooms().reqDelMember(crid, uid); });
}
