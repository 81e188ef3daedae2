#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/phone/phone.h"
#include "engine/scene/part.h"
#include "screens/chat/chatContentView.h"
#include "screens/chat/chatPersonalList.h"
#include "screens/chat/chatView.h"
#include "screens/chat/commonChatBg.h"
#include "screens/chat/input/chatBottomView.h"
#include "screens/chat/input/chatEmotionPageView.h"
#include "screens/chat/input/chatGates.h"
#include "screens/chat/input/chatSelectBottomView.h"
#include "screens/chat/liveRoom/djBottomView.h"
#include "screens/chat/liveRoom/djContentView.h"
#include "state/activities/ancientTreasureCtrl.h"
#include "state/alliance/allianceMgr.h"
#include "state/chat/djCtrl.h"
#include "ui/activities/clientEventMgr.h"
#include "ui/chat/chatDataMgr.h"
#include "ui/chat/chatFunctions.h"
#include "ui/chat/chatMgrs.h"
#include "ui/chat/chatSendMgr.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panels.h"
#include "ui/phone/chat/voiceRoom.h"
#include "ui/sound.h"
#include "ui/timers.h"

// What opens over the chat window's pages.

using namespace gChatChannel;

static constexpr float overlaySeconds = 0.25f, aboveInput = 90;

static void slide(engine::Node& node, engine::Vec2 to) { node.run(engine::moveTo(overlaySeconds, to)); }
static void put(engine::Node& node, engine::Vec2 to) {
    node.stopActions();
    node.setPosition(to);
}

// --- The list of conversations. The last page makes room for it.

void chatView::showPersonalList(bool noAction) {
    const engine::Vec2 aside{VeskDFSign(furthest() - pageWidth), 0}, outside{VeskDFPosX(-pageWidth, 0), 0};
    engine::Node& list = personalList_.node();
    if (isRaised()) OnMaskArea();
    cover_ = Cover::List;
    mask_.stopActions();
    list.stopActions();
    personalList_.appear();
    if (noAction) {
        list.setPosition({0, 0});
        put(container_, aside);
        mask_.setVisible(false);
        put(mask_, outside + engine::Vec2(0, aboveInput));
        put(touchArea_, touchHome_ + outside);
        pageNode(MAIL).setVisible(false);
    } else {
        slide(container_, aside);
        list.setPosition({VeskDFPosX(pageWidth, 0), 0});
        slide(list, {0, 0});
        mask_.setVisible(true);
        engine::setTouch(mask_, engine::Touch::Swallow);
        slide(mask_, outside + engine::Vec2(0, aboveInput));
        slide(touchArea_, touchHome_ + outside);
    }
    VeskDDelayCallOnce(  // in place of what a list that was still sliding out had in mind
        id(), "slid",
        [this] {
            if (isShowList()) pageNode(MAIL).setVisible(false);
        },
        overlaySeconds);
}

void chatView::hidePersonalList(bool noAction) {
    const engine::Vec2 lastPage{VeskDFSign(furthest()), 0}, overInput{0, aboveInput};
    const auto end = [this] {
        personalList_.node().setVisible(false);
        if (isShowList()) cover_ = Cover::None;
    };
    pageNode(MAIL).setVisible(true);
    mask_.stopActions();
    mask_.setVisible(false);
    if (noAction) {
        put(container_, lastPage);
        put(mask_, overInput);
        put(touchArea_, touchHome_);
        return end();
    }
    container_.stopActions();
    slide(container_, lastPage);
    slide(mask_, overInput);
    slide(touchArea_, touchHome_);
    VeskDDelayCallOnce(id(), "slid", end, overlaySeconds);
}

// --- Emoticons, gifts and the keyboard push the page up

void chatView::contentViewOffset(float offsetY) {
    if (chatContentView* content = contentOf(curChannel_)) content->onOffsetUI(overlaySeconds, offsetY);
    if (curChannel_ == DJ) liveRoom().onOffsetUI(overlaySeconds, offsetY);
    quickMessages_.onOffsetUI(overlaySeconds, offsetY);
}

void chatView::raise(float height) {
    contentViewOffset(height);
    mask_.stopActions();
    mask_.setVisible(true);
    engine::setTouch(mask_, engine::Touch::Swallow);
    slide(mask_, {0, height + aboveInput});
    slide(touchArea_, touchHome_ + engine::Vec2(0, height));
    slide(background_.node(), {0, height});
}
/// The mask goes with whoever closed it.
void chatView::lower() {
    contentViewOffset(0);
    slide(mask_, {0, aboveInput});
    slide(touchArea_, touchHome_);
    slide(background_.node(), {0, 0});
    if (chatContentView* content = contentOf(curChannel_)) content->bottomViewNode.switchBtn(false);
    if (curChannel_ == DJ) liveRoom().bottomViewNode.switchBtn(false);
}

void chatView::openEmotionUI() {
    cover_ = Cover::Emoticons;
    if (!std::exchange(hasEmoticons_, true)) emoticons_.init(*this);
    raise(std::abs(emoticonsHome_.y));
    engine::Node& picker = emoticons_.node();
    picker.stopActions();
    picker.setVisible(true);
    slide(picker, {0, 0});
    toogleSelectBottomUI(false);
}
void chatView::hideEmotionUI() {
    cover_ = Cover::None;
    engine::Node& picker = emoticons_.node();
    picker.run(engine::sequence({engine::moveTo(overlaySeconds, emoticonsHome_), engine::call([&picker] { picker.setVisible(false); })}));
    lower();
}

static constexpr float prizeHeight = 365;
void chatView::openPrizeUI() {
    cover_ = Cover::Gifts;
    raise(prizeHeight);
}
void chatView::hidePrizeUI() {
    cover_ = Cover::None;
    lower();
    mask_.setVisible(false);
}

void chatView::showKeyboardMask() {
    isOpenKeyBoard_ = true;
    const bool movesRows = isRaised() || engine::platform() != engine::Platform::Desktop;  // under the finger
    engine::setTouch(mask_, movesRows ? engine::Touch::Swallow : engine::Touch::Pass);
    mask_.setVisible(true);
    toogleSelectBottomUI(false);
}
void chatView::hideKeyboardMask() {
    mask_.setVisible(false);
    isOpenKeyBoard_ = false;
}

void chatView::OnMaskArea() {
    if (isShowList()) hidePersonalList();
    if (cover_ == Cover::Emoticons) hideEmotionUI(), mask_.setVisible(false);
    if (cover_ == Cover::Gifts) hidePrizeUI();
    if (std::exchange(isOpenKeyBoard_, false)) {
        mask_.setVisible(false);
        VeskDSendMessage(MESSAGE_CHAT_CLOSE_IME{"chatView"});
    }
}

/// From a conversation one goes back to all of them.
bool chatView::leadsToTalks() const { return (curChannel_ == MAIL || curChannel_ == CHATROOM) && !isShowList() && !isVisit_; }

void chatView::close(engine::Node* sender, engine::Phase phase) {
    if (!sender || sender != closeButton || !leadsToTalks()) return basePanel::close(sender, phase);
    showPersonalList();
}

/// What opened last closes first.
bool chatView::takesBack() {
    chatContentView* page = contentOf(curChannel_);
    if (quickMessages_.node().visible()) toogleSelectBottomUI(false);
    else if (isRaised()) OnMaskArea();
    else if (leadsToTalks()) showPersonalList();
    else return page && page->closeNotices();
    return true;
}

void chatView::toogleSelectBottomUI(std::optional<bool> show) {
    const bool shows = show.value_or(!quickMessages_.node().visible());
    if (shows) quickMessages_.initData();
    quickMessages_.node().setVisible(shows);
}

// --- Conversations

void chatView::resetPersonalChat(const std::string& key) {
    if (!curChatInfo_ || curChatInfo_->key != key || (curChannel_ != MAIL && curChannel_ != CHATROOM)) return;
    curChatInfo_ = ChatChannelInfo{{curChannel_}};
    curChatInfo_->tab = curChannel_;  // as the tab bar has it
    gChatMgrs().getMgr<chatDataMgr>().setChatChannelInfo(curChatInfo_);
    contentOf(curChannel_)->init(curChannel_, *this);
    VeskDSendMessage(MESSAGE_CHAT_UPDATE_CHAT_BOX{{{curChannel_}}});
}

void chatView::openPersonalChatView(const ChatPartner& partner) {
    resetContentInit(MAIL);
    ChatChannelInfo info{{MAIL, gChatSet::TOTAL, chatFunctions::getChatMailKey(partner.playerId, MAIL)}};
    info.target = partner.playerId;
    info.titleName = formatPlayerName(partner.abbr, partner.nickName);
    info.tab = MAIL;
    init(info);
    gChatMgrs().getMgr<chatSendMgr>().requestHistory({info});
}

// --- The ancient treasure

void chatView::removeAncientTreasure() {
    if (treasure_) std::exchange(treasure_, nullptr)->remove();
}

/// While he can have one of its chests, a sign leads there.
void chatView::updateAncientTreasure() {
    constexpr float aboveAll = 99;
    const auto& hunt = VeskDGetCtrl<ancientTreasureCtrl>();
    const bool isOpen = clientEventMgr::judgeIsOpen(gActivityTimeActivityID::ANCIENT_TREASURE_ACTIVITY) && hunt.isTreasureStageOpen() &&
                        !hunt.hasExplored();
    if (!isOpen) return removeAncientTreasure();
    if (treasure_) return;
    treasure_ = engine::loadLayout("chatTreasure");
    engine::part<engine::Button>(*treasure_, "Button_treasure").onClick([] {
        VeskDPlaySound();
        clientEventMgr::singleClickEvent(gActivityTimeActivityID::ANCIENT_TREASURE_ACTIVITY, clientEventMgr::Entrance::chat);
    });
    node().add(treasure_, aboveAll);
    fitToScreen();
}
void chatView::fitToScreen() {
    constexpr float below = 280, fromStart = 570;
    if (treasure_) treasure_->setPosition({VeskDFPosX(fromStart), engine::screenSize().h - below});
}

// --- Buttons

void chatView::onVoiceRoom() {
    VeskDPlaySound();
    if (VoiceChatSDKManager::getInstance().isListenToDJ() || VeskDGetCtrl<djCtrl>().isListen())
        return VeskDShowMsgTip(i18n("Anchor_text_58"));
    VoiceChatSDKManager::getInstance().openView();
    toogleSelectBottomUI(false);
}

void chatView::onSetting() {
    VeskDPlaySound();
    if (curChannel_ != CHATROOM || !curChatInfo_->target) return (void)VeskDOpenPanel("chatShieldSettingView");
    if (isKickedFrom(*curChatInfo_)) return VeskDShowMsgTip(i18n("common_text_2213"));
    VeskDOpenPanel("chatRoomInfoView", {{"crid", curChatInfo_->target}});
}
