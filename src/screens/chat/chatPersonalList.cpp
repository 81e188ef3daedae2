#include "screens/chat/chatPersonalList.h"

#include "base/text/i18n.h"
#include "screens/chat/commonChatBg.h"
#include "screens/chat/newConversations.h"
#include "ui/chat/chatCoverMgr.h"
#include "ui/chat/chatMgrs.h"
#include "ui/viewClass.h"
#include "ui/widgets/lists/commonAutoScrollList.h"

REGISTER_VIEW(chatPersonalList)

namespace {
constexpr engine::Size cell{640, 123};
constexpr float aboveRows = 8, belowRows = 35;
constexpr int pageSize = 20;
chatCoverMgr& coverMgr() { return gChatMgrs().getMgr<chatCoverMgr>(); }
}  // namespace

chatPersonalList::chatPersonalList(engine::Body body)
    : baseView(furnished(std::move(body), "chatPersonalList")),
      template_(child("Node_Single").detach()),
      list_(child("Size_ScrollView").attach<commonAutoScrollList>()),
      pages_(
          list_.list(), notice_, [this] { load(curIndex_ + 1); }, PageNotice::Pull::UntilLetGo) {
    template_->setVisible(true);
    tips_.setText(i18n("chat_text_72"));
    list_.setSingleCreate([this] { return template_->clone(); });
    child<engine::Button>("Button_Friend").onClick(openFriendsToChat);
    child<engine::Button>("Button_Group").onClick(chooseRoomMembers);
}

void chatPersonalList::onMessageListener() {
    readOnChatBg(*this, {&notice_, &tips_});
    VeskDAddMessage<MESSAGE_MAIL_UI_GET_COVER_BACK>(this, [this](auto&) {
        hasCovers_ = true;
        if (node().visible()) fill(wanted_);
    });
    VeskDAddMessage<MESSAGE_CHAT_UI_REFRESH_COVER>(this, [this](auto&) {
        if (node().visible()) showCovers(curIndex_);
    });
}

void chatPersonalList::onEnterOther() { load(1); }

void chatPersonalList::fitToScreen() {
    constexpr float otherHeight = 232, footer = 90;  // what stands above and below the list, and of that below
    const float height = engine::screenSize().h - otherHeight;
    child("Size_ScrollView").setSize({cell.w, height});
    list_.list().setSize(child("Size_ScrollView").size());
    noTalks_.setPosition({cell.w / 2, footer + height / 2});
}

// --- The rows

void chatPersonalList::appear() {
    node().setVisible(true);
    if (hasCovers_) fill(std::max(curIndex_, 1 + pageSize));
}

void chatPersonalList::fill(int count) {
    showCovers(count);
    noTalks_.setVisible(list_.list().count() == 0);
    pages_.answered(coverMgr().getTotalNum() > curIndex_);
}

void chatPersonalList::showCovers(int count) {
    std::vector<ChatRecordRef> shown = coverMgr().getChatCoverList(1, count);
    curIndex_ = std::max(1, int(shown.size()));
    const float height = float(shown.size()) * cell.h + aboveRows + belowRows;
    list_.updateScrollView(cell, std::move(shown),
                           [this](engine::Node& row, const ChatRecordRef& cover) { row.attach<chatPersonalItem>().initData(cover, rows_); },
                           {.customHeight = height, .offSetY = -aboveRows});
    notice_.setVisible(list_.list().count() > 0);
}

void chatPersonalList::load(int index) {
    wanted_ = index + pageSize;
    coverMgr().reqChatCoverList(index, pageSize);
}
