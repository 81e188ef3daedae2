#include "screens/chat/liveRoom/djBottomView.h"

#include "base/constants/chatConst.h"
#include "base/records/items.h"
#include "base/records/player.h"
#include "base/records/scenes.h"
#include "base/text/i18n.h"
#include "base/text/util_utf8.h"
#include "engine/action/action.h"
#include "engine/input/keyboard.h"
#include "engine/scene/part.h"
#include "engine/widget/looks.h"
#include "screens/chat/input/chatGates.h"
#include "screens/chat/liveRoom/djDelegate.h"
#include "screens/chat/liveRoom/liveRoom.h"
#include "ui/chat/chatMgrs.h"
#include "ui/chat/chatSendMgr.h"
#include "ui/chat/chatThemeMgr.h"
#include "ui/dialogs/commonRewardPopView.h"
#include "ui/nodes/animations.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/viewClass.h"

REGISTER_VIEW(djBottomView)

using namespace gChatDJShowType;

static std::string& begunWords() { return gChatMgrs().getMgr<chatSendMgr>().getBegunWords("liveRoom"); }
static chatThemeMgr& themes() { return gChatMgrs().getMgr<chatThemeMgr>(); }

djBottomView::djBottomView(engine::Body body) : baseView(furnished(std::move(body), "djBottomView")), showType_(CHAT_VIEW) {
    field_.setKind(engine::EditBox::Kind::Sentences);
    field_.setMaxLength(gChatMaxLength::normalChatLength);
    field_.attach<engine::EditBoxLimit>().reached = [] {
        VeskDShowMsgTip(i18n("chat_text_full", {{"count", gChatMaxLength::normalChatLength}}));
    };
    field_.attach<engine::input::KeptOpenBy>().button = &send_;
    field_.setText(begunWords());
    field_.onEvent([this](engine::EditBox::Event event) {
        if (event == engine::EditBox::Event::Began && chatDelegate_) chatDelegate_->showKeyboardMask();
    });
    send_.onClick([this] { onSend(); });
    prize_.onClick([this] { onPrize(); });
    receive_.onClick([this] { onReceive(); });
    child<engine::Button>("Button_giving").onClick([this] { onGiving(); });
    child<engine::Button>("Button_giving").setTitle(i18n("common_text_3644"));
    for (engine::Node* row : {&listenerRow_, &anchorRow_})
        engine::part<engine::Button>(*row, "Button_theme").onClick([] {
            themes().changeToChatTheme(themes().getCurChatTheme() == gChatTheme::normal ? gChatTheme::dark : gChatTheme::normal);
        });
    bindAnchorButtons();
    pattern_.setVisible(false);
    receive_.setVisible(false);
    topicLine_.setVisible(false);
    anchorRow_.setVisible(false);
    setChatInputType(chatConst::ChatInputType::Input_Text);
    VeskDCreatAnimation("djBottomView", node());
}

void djBottomView::onMessageListener() {
    VeskDAddMessage<MESSAGE_CHAT_DJ_INFO_UPDATE>(this, [this](auto&) { updateView(); });
    VeskDAddMessage<MESSAGE_MAINSCEN_NEWDAY>(this, [this](auto&) { updateView(); });  // with a free gift
    VeskDAddMessage<MESSAGE_CHAT_DJ_WORDS_RETURN>(this, [this](auto& words) {
        if (field_.text().empty()) field_.setText(words.text);  // else he has written on
    });
    VeskDAddMessage<MESSAGE_CHAT_DJ_SHOW_EFFECT>(this, [this](auto&) { showDebut(); });
    VeskDAddMessage<MESSAGE_CHAT_CLOSE_IME>(this, [this](auto& wish) {
        if (!wish.viewType.empty() && wish.viewType == viewType_) closeIME();
    });
    VeskDAddMessage<MESSAGE_CHAT_THEME_CHANGED>(this, [this](auto&) { showTheme(); });
    VeskDAddMessage<MESSAGE_LORDINFO_UPDATE_BASE>(this, [this](auto&) { showGold(); });
    VeskDAddMessage<MESSAGE_ITEM_COUNT_CHANGE_BAG_BACK>(this, [this](auto&) { showCosts(); });
}

void djBottomView::onExitOther() {
    timer_.reset();
    field_.close();
    begunWords() = field_.text();
}

void djBottomView::initData(int showType) {
    showType_ = showType;
    updateView();
}

void djBottomView::updateView() {
    anchorRow_.setVisible(showType_ == DJ_VIEW);
    listenerRow_.setVisible(showType_ != DJ_VIEW);
    if (showType_ == DJ_VIEW) updateDJ();
    else showListener();
    showTheme();
    const auto topic = liveRoom().topic();
    topicLine_.setVisible(topic.has_value());
    topic_.setText(topic.value_or(""));
}

// --- Listeners write

void djBottomView::showHint() {
    const std::string_view hint = !liveRoom().isBroadcast()     ? "Anchor_text_24"
                                  : isMutedIn(gChatChannel::DJ) ? "common_text_1039"
                                                                : "common_text_072";
    if (std::exchange(hint_, hint) == hint) return;
    engine::TextStyle faint = field_.style();
    faint.colour = {115, 99, 68};
    field_.setPlaceholder(i18n(hint), faint);
}

void djBottomView::showListener() {
    constexpr float betweenPolls = 0.05f, betweenButtons = 10;
    const bool isOnAir = liveRoom().isBroadcast();
    if (!isOnAir && std::exchange(isPrizeShow_, false)) chatDelegate_->hidePrizeUI();
    if (!timer_)
        timer_ = VeskDCreateTimerEx(
            id(), [this](float) { pollText(); }, betweenPolls);
    pollText();
    engine::setTouch(field_, isOnAir ? engine::Touch::Swallow : engine::Touch::Off);
    prize_.setVisible(isOnAir);
    receive_.setVisible(liveRoom().checkReceiveFreeProp());
    std::vector<engine::Node*> row{&engine::part(listenerRow_, "Button_theme"), &prize_, &receive_};
    std::erase_if(row, [](const engine::Node* button) { return !button->visible(); });
    VeskDAlignNodeArray(row, !VeskDFIsRA(), Gaps(betweenButtons));
}

/// It knows only the chat's bar for plain words.
void djBottomView::setChatInputType(int type) {
    constexpr float firstAt = 38, margin = 15, width = 560;
    if (type == chatInputType_) return;
    chatInputType_ = type;
    isChangeDirty_ = true;
    if (type != chatConst::ChatInputType::Input_Text) return;
    textBg_.setSize({width, textBg_.size().h});
    field_.setSize({width - 2 * margin, field_.size().h});
    send_.setPosition({VeskDFPosX(firstAt), send_.position().y});
    VeskDAlignNodeArray(std::vector<engine::Node*>{&send_, &textBg_}, !VeskDFIsRA(), Gaps{6});
}

std::string djBottomView::cleanedText() const { return RemoveStringSpecial(field_.text()); }

/// Code changes the text too, without an event.
void djBottomView::pollText() {
    showHint();  // a mute or the broadcast may begin or end while he looks
    const std::string text = cleanedText();
    if (!std::exchange(isChangeDirty_, false) && text == oldStr_) return;
    oldStr_ = text;
    setUsable(send_, !withoutLeadingBlanks(text).empty());
}

void djBottomView::onSend() {
    VeskDPlaySound();
    const std::string text = cleanedText();
    if (handleCMD(text)) return field_.setText("");
    if (isMutedIn(gChatChannel::DJ)) return VeskDShowMsgTip(i18n("commom_text_4306"));
    if (!text.empty()) {
        if (!liveRoom().isBroadcast()) return VeskDShowMsgTip(i18n("Anchor_text_26"));  // he began to write before it ended
        if (!gChatMgrs().getMgr<chatSendMgr>().checkIntervalTime(gChatChannel2MsgInterval(gChatChannel::DJ))) return;
        if (!chatDelegate_ || !chatDelegate_->chatSendOneMessage({.kind = gChatTypeDef::chat_content_dj_text, .text = text})) return;
    }
    field_.setText("");
}

void djBottomView::showKeyPad() {
    field_.open();
    if (chatDelegate_) chatDelegate_->showKeyboardMask();
}
void djBottomView::hideKeyPad() {
    field_.close();
    if (chatDelegate_) chatDelegate_->hideKeyboardMask();
}

void djBottomView::showTheme() {
    engine::Node& row = showType_ == DJ_VIEW ? anchorRow_ : listenerRow_;
    const bool isDay = themes().getCurChatTheme() == gChatTheme::normal;
    engine::part<engine::Button>(row, "Button_theme").setFrames(isDay ? "btn_yejianmoshiqihuan_01.png" : "btn_yejianmoshiqihuan_02.png");
}

// --- What the room gives them

void djBottomView::onReceive() {
    VeskDPlaySound();
    const auto popup = engine::create<commonRewardPopView>();
    popup->initData({.rewards = liveRoom().getReceiveFreeProp(),
                     .description = i18n("privilege_text_118"),
                     .title = i18n("privilege_text_117"),
                     .buttonText = i18n("common_text_1146"),
                     .handle = [] { liveRoom().sendReceiveFreeProp(); }});
    popup->show();
}

/// Behind the bar. A second one may begin while the first fades.
void djBottomView::showDebut() {
    constexpr float seconds = 3, above = 300, behind = -1;
    if (debutEffect_) return;
    debutEffect_ = VeskDCreatAnimation("Node_Effect_ltjm101", false);
    if (!debutEffect_) return;
    node().add(debutEffect_, behind);
    debutEffect_->setPosition({0, above});
    debutEffect_->run(engine::sequence({engine::delay(2 * seconds), engine::removeSelf()}));
    VeskDCreateDelayTimer(
        id(), [this] { debutEffect_ = nullptr; }, seconds);
}
