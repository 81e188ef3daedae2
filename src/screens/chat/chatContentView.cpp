#include "screens/chat/chatContentView.h"

#include "base/constants/chatClientDef.h"
#include "base/constants/wholeDefineItem.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/input/touch.h"
#include "engine/text/language.h"
#include "screens/chat/chatScrollView.h"
#include "screens/chat/chatSysContentView.h"
#include "screens/chat/chatView.h"
#include "screens/chat/input/chatBottomView.h"
#include "state/alliance/allianceMgr.h"
#include "state/chat/chatroomCtrl.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/activities/clientEventMgr.h"
#include "ui/chat/chatCoverMgr.h"
#include "ui/chat/chatDataMgr.h"
#include "ui/chat/chatMgrs.h"
#include "ui/chat/chatUnReadMgr.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/panels.h"
#include "ui/sound.h"
#include "ui/viewClass.h"

REGISTER_VIEW(chatContentView)

using namespace gChatChannel;

static chatDataMgr& store() { return gChatMgrs().getMgr<chatDataMgr>(); }
static chatUnReadMgr& unreadMgr() { return gChatMgrs().getMgr<chatUnReadMgr>(); }

chatContentView::chatContentView(engine::Body body)
    : baseView(furnished(std::move(body), "chatContentView")),
      bottomViewNode(widget<chatBottomView>("CCS_chatBottomView_node")),
      unread_{child("Top_chat_tip_node_text"), child("chat_tip_bg"), child<engine::Text>("chat_tip_text"),
              child<engine::Image>("chat_tip_icon")},
      redPacket_{child("Top_chat_tip_node_rp"), child("chat_tip_bg_rp"), child<engine::Text>("chat_tip_text_rp"),
                 child<engine::Image>("chat_tip_icon_rp")} {
    bottomViewNode.setMaxCharCount(gChatMaxLength::normalChatLength);
    bottomViewNode.setViewType("chatView");
    header_.setVisible(false);
    updatePersonalRedIcon();
    for (Tip* tip : {&unread_, &redPacket_}) tip->node.setVisible(false);
    engine::onTap(unread_.plate, [this](engine::Touch&) { onBtnChatTip(); });
    engine::onTap(redPacket_.plate, [this](engine::Touch&) { onBtnChatTipRP(); });
    child<engine::Button>("btn_top_info").onClick([this] { onBtnTop(); });
    engine::observeTouch(child("Button_OpenList"), [this](engine::Touch&, engine::Phase phase) {
        if (phase == engine::Phase::Began) btnClickOpenList();
    });
    child<engine::Text>("Text_Tips").setText(i18n("chat_text_71"));
    child("Center_PersonalTip").setVisible(false);
    list_.onScrollUpdateFirst([this] {
        if (!isUnReadTipInitFirst_) updateUnReadTip();
    });
}

void chatContentView::onMessageListener() {
    VeskDAddMessage<MESSAGE_CHAT_UPDATE_TIP>(this, [this](auto& news) {
        if (news.chatChannel == chatChannel_) unreadCame();
    });
    VeskDAddMessage<MESSAGE_UPDATE_UNREAD_WHEN_SCROLL>(this, [this](auto& news) {
        if (news.chatChannel != chatChannel_ || !unread_.node.visible() || needShowUnReadNum()) return;
        unread_.node.setVisible(false);
        whatCame_ = {};
    });
    VeskDAddMessage<MESSAGE_CHAT_ROOM_SERVER_MODIFY_NAME_SUCCESS, MESSAGE_CHAT_SERVER_NEW_MESSAGE>(this, [this](auto&) { showRoom(); });
}

void chatContentView::fitToScreen() {
    constexpr float listBottom = 84, listTop = 188, barAt = 161, unreadAt = 216, redPacketAt = 141, noticeHeight = 60;
    const float height = engine::screenSize().h;
    const bool hasNotice = engine::language() == "ko";
    const float top = height - (hasNotice ? noticeHeight : 0);
    const auto hang = [](engine::Node& node, float y) { node.setPosition({node.position().x, y}); };
    node().setSize({node().size().w, height});
    engine::Node& notice = child("Top_channel_korea");
    notice.setVisible(hasNotice);
    hang(notice, height - barAt);
    hang(topBar_, top - barAt), hang(header_, top - barAt);
    hang(unread_.node, top - unreadAt), hang(redPacket_.node, top - redPacketAt);
    child("Panel_messages").setSize({node().size().w, top - listTop});
    list_.resizeContentSize({node().size().w, top - listTop - listBottom});
}

// --- Filling

void chatContentView::initInputView(int chatInputType) { bottomViewNode.setChatInputType(chatInputType); }

bool chatContentView::isPersonal() const { return chatChannel_ == MAIL || chatChannel_ == CHATROOM; }

/// Without one the bar only says that it leads to notices.
void chatContentView::showTitle(const std::string& title) {
    topText_.setText(title);
    topText_.setVisible(!title.empty());
    topIcon_.setVisible(!title.empty());
}

void chatContentView::initTop(int chatChannel) {
    const auto alliance = VeskDGetCtrl<allianceMgr>().getAlliance();
    if (chatChannel == KINGDOM) showTitle(worldMapDefine::getKingdomName(true));
    if (chatChannel == ALLIANCE && alliance) showTitle(formatPlayerName(alliance->abbr, alliance->name));
}

void chatContentView::init(int chatChannel, chatView& window) {
    chatChannel_ = chatChannel;
    window_ = &window;
    topBar_.setVisible(!isPersonal());
    header_.setVisible(isPersonal());
    if (sysContentView_) std::exchange(sysContentView_, nullptr)->node().remove();  // with what his last alliance was told
    if (isPersonal()) {
        openConversation(window);
    } else {
        const auto alliance = VeskDGetCtrl<allianceMgr>().getAlliance();
        const bool namesAlliance = chatChannel == ALLIANCE && alliance && !worldMapDefine::isInTeamStatus();
        showTitle(chatChannel == KINGDOM ? worldMapDefine::getKingdomName(true) : namesAlliance ? alliance->name : std::string());
        list_.initWithChatChannel({{chatChannel}});
        if (chatChannel != ALLIANCE || alliance) list_.requestFirst();
        // What he has begun to write to his allies isn't for those of his next alliance.
        const int64_t listeners = chatChannel == ALLIANCE && alliance ? alliance->aid : 0;
        bottomViewNode.turnToConversation("channel" + std::to_string(chatChannel) + "@" + std::to_string(listeners));
    }
    bottomViewNode.setChatDelegate(window);
    isUnReadTipBack_ = false;
    unreadMgr().reqUnReadInfo(chatChannel);
    isInit_ = true;
}

/// One that nobody has named is called after who is in it.
void chatContentView::showRoom() {
    if (const auto room = VeskDGetCtrl<chatroomCtrl>().getChatRoom(room_)) name_.setText(room->crName);
}

/// The one that the window shows, or the list of all.
void chatContentView::openConversation(chatView& window) {
    const ChatChannelInfo info = store().getChatChannelInfo().value_or(ChatChannelInfo{});
    room_ = chatChannel_ == CHATROOM ? info.target : 0;
    name_.setText(info.titleName);
    showRoom();  // it may have got another name since he was there
    bottomViewNode.setViewType("chatView", true);
    bottomViewNode.turnToConversation(info.key);
    list_.node().setVisible(!info.key.empty());
    if (info.key.empty()) return window.showPersonalList(true);
    child("Center_PersonalTip").setVisible(false);
    bottomViewNode.checkNonePersonlHide(false);
    ChatChannelInfo conversation = info;
    conversation.chatChannel = chatChannel_;
    conversation.chatSet = gChatSet::TOTAL;
    list_.initWithChatChannel(conversation);
    list_.scrollView.scrollTo(engine::ScrollView::Edge::Bottom);
    window.hidePersonalList(true);
}

void chatContentView::onOffsetUI(float duration, float offsetY) {
    constexpr float barSeconds = 0.25f;
    engine::Node& bar = bottomViewNode.node();
    bar.stopActions();
    bar.run(engine::moveTo(barSeconds, {bar.position().x, offsetY}));
    list_.raise(offsetY, duration);
}

void chatContentView::updatePersonalRedIcon() { redPoint_.setVisible(gChatMgrs().getMgr<chatCoverMgr>().getTotalNewNum() > 0); }

// --- What is unread

void chatContentView::unreadCame() {
    if (!std::exchange(isUnReadTipBack_, true)) whatCame_ = *unreadMgr().getUnReadInfo(chatChannel_);
    updateUnReadTip();
    updateRedPacketTip();
    if (!isPersonal()) unreadMgr().reqReadChatMsg({chatChannel_});
}

void chatContentView::updateUnReadTip() {
    if (!isUnReadTipBack_ || !list_.isScrollUpdatedFirst()) return;
    isUnReadTipInitFirst_ = true;
    const bool isNeeded = needShowUnReadNum();
    if (!isNeeded) return unread_.node.setVisible(false);
    if (isChatTipClick_) return;
    unread_.text.setText(std::to_string(whatCame_.num));
    layOutTip(unread_, {.begin = 24, .iconFromEnd = 20, .aroundText = 24 + 34});
    unread_.node.setVisible(true);

    const engine::Vec2 rest = unread_.icon.position();
    std::vector<engine::Action> bounces{engine::delay(1)};
    for (int i = 0; i < 3; ++i) {
        bounces.push_back(engine::moveTo(0.4f, rest + engine::Vec2(0, 4)));
        bounces.push_back(engine::moveTo(0.2f, rest - engine::Vec2(0, 2)));
    }
    bounces.push_back(engine::moveTo(0.1f, rest));
    unread_.icon.stopActions();
    unread_.icon.run(engine::forever(engine::sequence(std::move(bounces))));
}

/// The first unread message lies above what is seen, or isn't even loaded.
bool chatContentView::needShowUnReadNum() const {
    if (!whatCame_.chatId || whatCame_.num <= 0 || !list_.hasMore()) return false;
    if (!store().getExistDataByChatId({chatChannel_}, whatCame_.chatId)) return true;
    const ChatRecord* first = list_.firstShownFrom(whatCame_.chatId);
    return first && list_.isDataOutSideVisible(*first);
}

void chatContentView::updateRedPacketTip() {
    const auto* info = unreadMgr().getUnReadInfo(chatChannel_);
    if (isPersonal()) return;
    if (!info || !info->redPacket) return showRedPacketTip(false);
    const bool isBox = info->redEnvelopesType == gRedEnvelopesType::DROP_BOX_ACTIVITY;
    const bool areBoxesHere =
        chatChannel_ != ALLIANCE && chatChannel_ != TEAM && clientEventMgr::judgeIsOpen(gActivityTimeActivityID::DROP_BOX_ACTIVITY);
    redPacket_.text.setText(i18n(isBox ? "treasureChest_text_14" : "common_text_1794"));
    redPacket_.icon.setFrame(isBox ? "icon_tjbx_bx06.png" : "icon_redpacket_bag_02.png");
    layOutTip(redPacket_, {.begin = 18, .iconFromEnd = 30, .aroundText = 18 + 41 * 0.5f + 30});
    showRedPacketTip(!isBox || areBoxesHere);
}

/// In the bar above the messages, where it hides none of them: the title makes room, and the word for the notices gives way.
void chatContentView::showRedPacketTip(bool shown) {
    constexpr float begin = 60, widest = 440, gap = 12;
    redPacket_.node.setVisible(shown);
    child("text_top_notices").setVisible(!shown);
    topText_.setSize({shown ? std::min(widest, node().size().w - begin - gap - redPacket_.node.size().w) : widest, topText_.size().h});
}

/// As wide as its text.
void chatContentView::layOutTip(Tip& tip, const TipLook& look) {
    constexpr float height = 40;
    const engine::Size size{tip.text.drawnSize().w + look.aroundText, height};
    tip.node.setSize(size);
    tip.plate.setSize(size);
    tip.plate.setPosition({size.w / 2, 0});
    tip.text.setPosition({VeskDFPosX(look.begin, size.w), height / 2});
    tip.icon.stopActions();
    tip.icon.setPosition({VeskDFPosX(size.w - look.iconFromEnd, size.w), height / 2});
}

// --- Touches

void chatContentView::onBtnChatTip() {
    unread_.node.setVisible(false);
    isChatTipClick_ = true;
    const ChatRecord* first = list_.firstShownFrom(whatCame_.chatId);
    if (!store().getExistDataByChatId({chatChannel_}, whatCame_.chatId)) unreadMgr().requestAllHistoryData({chatChannel_}, whatCame_);
    else if (first) list_.navigateToChatId(first->chatId);
}

void chatContentView::onBtnChatTipRP() { VeskDOpenPanel("chatRedPacketView", {{"chatChannel", chatChannel_}}); }

void chatContentView::onBtnTop() {
    constexpr float aboveMessages = 2;
    if (!isInit_) return;
    if (!sysContentView_) {
        sysContentView_ = engine::create<chatSysContentView>();
        node().add(engine::Ref<engine::Node>(&sysContentView_->node()), aboveMessages);
        sysContentView_->init(chatChannel_);
    }
    bottomViewNode.closeIME();
    sysContentView_->onShow();
}

bool chatContentView::closeNotices() {
    if (!sysContentView_ || !sysContentView_->isShown()) return false;
    sysContentView_->onHide();
    return true;
}

void chatContentView::btnClickOpenList() {
    VeskDPlaySound();
    if (!window_) return;
    if (window_->isShowList()) window_->hidePersonalList();
    else window_->showPersonalList();
}
