#include "screens/chat/input/chatBottomView.h"

#include "base/constants/chatConst.h"
#include "base/constants/SDKDef.h"
#include "base/records/platform.h"
#include "base/text/i18n.h"
#include "base/text/util_utf8.h"
#include "engine/input/keyboard.h"
#include "engine/widget/looks.h"
#include "screens/chat/input/chatAudioCapture.h"
#include "screens/chat/input/chatDelegate.h"
#include "screens/chat/input/chatGates.h"
#include "screens/chat/newConversations.h"
#include "state/chat/chatCtrl.h"
#include "state/chat/kingdomSettingAPI.h"
#include "state/chat/rules/speaking.h"
#include "state/descriptions/itemDesRead.h"
#include "state/items/backpackCtrl.h"
#include "ui/chat/chatMgrs.h"
#include "ui/chat/chatSendMgr.h"
#include "ui/chat/chatThemeMgr.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/press.h"
#include "ui/panels/secondTap.h"
#include "ui/phone/userSDKManager.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/viewClass.h"

REGISTER_VIEW(chatBottomView)

using namespace chatConst::ChatInputType;

namespace {
float fieldWidth(int type) {
    switch (type) {
        case Input_Text:
        case Input_Text_Audio:
            return 560;
        case Input_Text_Emo:
            return 504;
        case Input_Text_Emo_Audio:
            return 496;
        case Input_Text_Horn:
            return 490;
        default:
            return 424;
    }
}
/// Words and voice share a place: the voice button gives way while something is written.
bool sharesPlace(int type) { return type == Input_Text_Emo_Audio || type == Input_Text_Emo_Audio_Horn; }

}  // namespace

chatBottomView::chatBottomView(engine::Body body)
    : baseView(furnished(std::move(body), "chatBottomView")), capture_(node().attach<chatAudioCapture>()) {
    constexpr float betweenPolls = 0.05f;
    field_.setKind(engine::EditBox::Kind::Sentences);
    field_.onEvent([this](engine::EditBox::Event event) { onField(event); });
    field_.attach<engine::input::KeptOpenBy>().button = &send_;
    setMaxCharCount(gChatMaxLength::normalChatLength);
    send_.onClick([this] { onSend(); });
    emotion_.onClick([this] { onEmotion(); });
    keypad_.onClick([this] { onKeypad(); });
    horn_.onChange([this](bool isNotice) { onNoticeBox(isNotice); });
    quick_.onClick([this] {
        VeskDPlaySound();
        if (chatDelegate_) chatDelegate_->toogleSelectBottomUI();
        hideKeyPad();
    });
    theme_.onClick([] {
        auto& themes = gChatMgrs().getMgr<chatThemeMgr>();
        themes.changeToChatTheme(themes.getCurChatTheme() == gChatTheme::normal ? gChatTheme::dark : gChatTheme::normal);
    });
    child<engine::Button>("Button_Friend").onClick(openFriendsToChat);
    child<engine::Button>("Button_Group").onClick(chooseRoomMembers);
    personal_.setVisible(false);
    audio_.setVisible(false);
    theme_.setVisible(false);
    showTheme();
    VeskDCreateTimerEx(
        id(), [this](float) { pollText(); }, betweenPolls);
    pollText();
}

void chatBottomView::open(const engine::Value& record) { setChatInputType(record.value("chatInputType", Input_Text_Emo_Horn)); }

void chatBottomView::onMessageListener() {
    VeskDAddMessage<MESSAGE_CHAT_CLOSE_IME>(this, [this](auto& wish) {
        if (!wish.viewType.empty() && wish.viewType == viewType_) closeIME();
    });
    VeskDAddMessage<MESSAGE_CHAT_THEME_CHANGED>(this, [this](auto&) { showTheme(); });
}

void chatBottomView::onExitOther() {
    field_.close();
    keepBegunWords();
}

void chatBottomView::turnToConversation(const std::string& key) {
    if (key == conversation_) return;
    keepBegunWords();
    conversation_ = key;
    field_.setText(found_ = gChatMgrs().getMgr<chatSendMgr>().getBegunWords(key));
}
void chatBottomView::keepBegunWords() {
    const std::string words = field_.text() + beyondNotice_;
    if (!conversation_.empty() && words != found_) gChatMgrs().getMgr<chatSendMgr>().getBegunWords(conversation_) = words;
}

void chatBottomView::giveBack(std::string_view text) {
    if (field_.text().empty()) field_.setText(text);
}

void chatBottomView::setChatDelegate(chatDelegate& delegate) {
    chatDelegate_ = &delegate;
    capture_.setChatDelegate(delegate);
}

void chatBottomView::setViewType(std::string_view viewType, bool isPersonal) {
    viewType_ = viewType;
    isPersonal_ = isPersonal;
    showHint();
}

/// A mute may begin or end while he looks.
void chatBottomView::showHint() {
    const bool isMuted = viewType_ == "chatView" && !isPersonal_ && !VeskDGetCtrl<chatCtrl>().canChat();
    const std::string_view hint = isMuted ? "common_text_1039" : "common_text_072";
    if (std::exchange(hint_, hint) == hint) return;
    engine::TextStyle faint = field_.style();
    faint.colour = {115, 99, 68};
    field_.setPlaceholder(i18n(hint), faint);
}

void chatBottomView::setMaxCharCount(int characters) {
    field_.setMaxLength(characters);
    field_.attach<engine::EditBoxLimit>().reached = [this, characters] { tellFull(characters); };
}

void chatBottomView::tellFull(int most) const {
    VeskDShowMsgTip(i18n(isKNotice_ ? "chat_text_hornFull" : "chat_text_full", {{"count", most}}));
}

// --- What stands beside the field

std::vector<engine::Node*> chatBottomView::rowOf(int type) {
    switch (type) {
        case Input_Text:
            return {&send_, &textBg_};
        case Input_Text_Emo:
            return {&send_, &emotion_, &textBg_};
        case Input_Text_Emo_Horn:
            return {&send_, &emotion_, &textBg_, &horn_};
        case Input_Text_Emo_Audio:
            return {&audio_, &emotion_, &textBg_};
        case Input_Text_Audio:
            return {&audio_, &textBg_};
        case Input_Text_Horn:
            return {&send_, &textBg_, &horn_};
        case Input_Text_Emo_Quick:
            return {&send_, &emotion_, &textBg_, &quick_};
        default:
            return {};
    }
}

void chatBottomView::setChatInputType(int type) {
    constexpr float firstAt = 38, fieldMargin = 15;
    if (type == chatInputType_) return;
    chatInputType_ = type;
    textBg_.setSize({fieldWidth(type), textBg_.size().h});
    field_.setSize({fieldWidth(type) - 2 * fieldMargin, field_.size().h});
    keypad_.setVisible(false);
    quick_.setVisible(false);

    const std::vector<engine::Node*> row = rowOf(type);
    if (!row.empty()) {
        for (engine::Node* each : std::initializer_list<engine::Node*>{&send_, &audio_, &emotion_, &horn_, &quick_})
            each->setVisible(std::ranges::count(row, each) > 0);
        if (type == Input_Text_Emo_Audio || type == Input_Text_Audio || type == Input_Text_Emo_Quick) isKNotice_ = false;
        for (engine::Node* first : {static_cast<engine::Node*>(&send_), row.front()})
            first->setPosition({VeskDFPosX(firstAt), first->position().y});
        VeskDAlignNodeArray(row, !VeskDFIsRA(), emotion_.visible() ? Gaps{6, 4, 6} : Gaps{6, 6});
        keypad_.setPosition(emotion_.position());
    }
    isDirty_ = true;
    pollText();
    capture_.hideStrip();
}

void chatBottomView::switchBtn(bool isPickerOpen) {
    const bool hasEmoticons = std::ranges::count(rowOf(chatInputType_), &emotion_) > 0;  // not beside a horn
    keypad_.setVisible(hasEmoticons && isPickerOpen);
    emotion_.setVisible(hasEmoticons && !isPickerOpen);
}

// --- What is written. Code changes it too, without an event.

std::string chatBottomView::cleanedText() const { return RemoveStringSpecial(field_.text()); }

void chatBottomView::pollText() {
    showHint();
    const std::string text = cleanedText();
    if (!std::exchange(isDirty_, false) && text == lastText_) return;
    lastText_ = text;
    updateBtnSend(text);
}

void chatBottomView::updateBtnSend(const std::string& text) {
    if (sharesPlace(chatInputType_)) {
        send_.setVisible(!field_.text().empty());
        audio_.setVisible(field_.text().empty());
    }
    setUsable(send_, !withoutLeadingBlanks(text).empty());
}

// --- Sending

bool chatBottomView::checkForbidChat(int chatChannel) {
    if (!isMutedIn(chatChannel)) return false;
    VeskDShowMsgTip(i18n("commom_text_4306"));
    return true;
}
bool chatBottomView::checkTextSend(int chatChannel) {
    return gChatMgrs().getMgr<chatSendMgr>().checkIntervalTime(gChatChannel2MsgInterval(chatChannel));
}

void chatBottomView::onSend() {
    VeskDPlaySound();
    shieldFromSecondTap();  // the recorder comes in its place
    if (handleCMD(cleanedText())) return field_.setText("");
    const ChatChannelInfo where = currentConversation();
    if (checkForbidChat(where.chatChannel)) return;
    if (isKNotice_) return checkSendNotice();
    const std::string text = cleanedText();
    if (!text.empty()) {
        if (isKickedFrom(where)) return VeskDShowMsgTip(i18n("common_text_2213"));
        if (!checkTextSend(where.chatChannel) || !chatDelegate_ || !chatDelegate_->chatSendOneMessage({.text = text})) return;
    }
    field_.setText("");
}

/// A horn is blown with one from the bag, else for its price.
void chatBottomView::checkSendNotice() {
    if (const auto gate = kingdomSettingAPI::canUseKingdomBugle(); !gate.isAllowed)
        return VeskDShowMsgTip(i18n("common_text_3670", {{"lv", gate.level}}));
    const auto send = [bar = engine::WeakRef(this)](int answer, bool withItem) {
        if (bar.get() && answer == MSGBOX_CALLBACK_YES) bar.get()->sendNotice(withItem);
    };
    const std::string name = itemDesRead::getName(hornItem);
    if (VeskDGetCtrl<backpackCtrl>().getItemCount(hornItem) > 0) {
        VeskDShowMsgBox(i18n("common_text_505", {{"num", 1}, {"itemName", name}}), i18n("common_text_054"), i18n("common_text_185"),
                        [send](int answer, commonPromptBox&) { send(answer, true); });
    } else {
        VeskDShowBuyBox({.msg = i18n("common_text_506", {{"itemName", name}}), .gold = hornPrice(), .title = i18n("common_text_054")},
                        [send](int answer, bool) { send(answer, false); }, {.canBuy = true});
    }
}

void chatBottomView::sendNotice(bool withItem) {
    const std::string text = cleanedText();
    const std::string notice(SubStringUTF8(withoutLeadingBlanks(text), 1, gChatMaxLength::kongdomNoticeChatLength));
    if (notice.empty()) return;
    const auto send = [&, &chat = VeskDGetCtrl<chatCtrl>()] {
        withItem ? chat.sendServiceMessageByProp(notice) : chat.sendServiceMessageByGold(notice);
    };
    askOr(send, [this, notice] { giveBack(notice); });
    field_.setText("");
    beyondNotice_.clear();
}

/// What a notice has no room for comes back without the horn.
void chatBottomView::onNoticeBox(bool isNotice) {
    constexpr int most = gChatMaxLength::kongdomNoticeChatLength;
    VeskDPlaySound();
    isKNotice_ = isNotice;
    const std::string text = field_.text();
    if (isNotice) {
        field_.setText(SubStringUTF8(text, 1, most));
        beyondNotice_ = text.substr(field_.text().size());
        if (!beyondNotice_.empty()) tellFull(most);
    } else field_.setText(text + std::exchange(beyondNotice_, {}));
    setMaxCharCount(isNotice ? most : gChatMaxLength::normalChatLength);
    setChatInputType(isNotice ? Input_Text_Horn : Input_Text_Emo_Horn);
}

// --- Emoticons and the keyboard take turns

void chatBottomView::onEmotion() {
    VeskDPlaySound();
    if (checkForbidChat(currentConversation().chatChannel)) return;
    userSDKManager::logEvent(gSDKDef::TDonEvent::click_emoticon_btn);
    if (!chatDelegate_) return;
    hideKeyPad();
    chatDelegate_->openEmotionUI();
    switchBtn(true);
}

void chatBottomView::onKeypad() {
    constexpr float pickerGone = 0.3f;
    VeskDPlaySound();
    if (checkForbidChat(currentConversation().chatChannel)) return;
    if (chatDelegate_) {
        chatDelegate_->hideEmotionUI();
        VeskDCreateDelayTimer(
            id(),
            [this] {
                if (!keypad_.visible()) showKeyPad();  // he may have changed his mind
            },
            pickerGone);
    }
    switchBtn(false);
}

void chatBottomView::showKeyPad() {
    field_.open();
    if (chatDelegate_) chatDelegate_->showKeyboardMask();
}
void chatBottomView::hideKeyPad() {
    field_.close();
    if (chatDelegate_) chatDelegate_->hideKeyboardMask();
}

void chatBottomView::onField(engine::EditBox::Event event) {
    if (event != engine::EditBox::Event::Began) return;
    if (keypad_.visible()) switchBtn(false);
    VeskDSendMessage(MESSAGE_IME_EVENT{});
    if (chatDelegate_) chatDelegate_->showKeyboardMask();
}

void chatBottomView::showTheme() {
    const bool isDay = gChatMgrs().getMgr<chatThemeMgr>().getCurChatTheme() == gChatTheme::normal;
    theme_.setFrames(isDay ? "btn_yejianmoshiqihuan_01.png" : "btn_yejianmoshiqihuan_02.png");
}
