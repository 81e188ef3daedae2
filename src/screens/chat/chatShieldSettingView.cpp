#include "screens/chat/chatShieldSettingView.h"

#include "base/constants/dressDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/records/chat.h"
#include "base/records/mainCity.h"
#include "base/settings.h"
#include "base/text/i18n.h"
#include "base/text/textRules.h"
#include "engine/action/action.h"
#include "engine/animation/animation.h"
#include "engine/input/touch.h"
#include "state/player/lordInfoCtrl.h"
#include "state/wardrobe/dressCtrl.h"
#include "ui/chat/chatFunctions.h"
#include "ui/chat/chatMgrs.h"
#include "ui/chat/chatThemeMgr.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/panels.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/viewClass.h"

REGISTER_VIEW(chatShieldSettingView)

static constexpr int64_t lowest = CASTLE_LV10_LIMITED, highest = CASTLE_LV30_LIMITED;

static chatThemeMgr& themes() { return gChatMgrs().getMgr<chatThemeMgr>(); }

chatShieldSettingView::chatShieldSettingView() : touchBaseView("chatShieldSettingView") {
    setLevel(std::max(lowest, chatFunctions::leastCastleHeard()));
    level_.setKind(engine::EditBox::Kind::Number);
    level_.onEvent([this](engine::EditBox::Event event) { OnInputLevel(event); });
    add_.onClick([this] { btnClickAdd(); });
    sub_.onClick([this] { btnClickSub(); });

    strangers_.setChecked(VeskDGetCtrl<lordInfoCtrl>().getShiledStranger());
    strangers_.onChange([](bool) { VeskDPlaySound(); });
    VeskDToCenter(child("Node_Shield"));

    for (const int theme : {gChatTheme::normal, gChatTheme::dark})
        for (engine::Node* part : choiceOf(theme)) engine::onTap(*part, [this, theme](engine::Touch&) { onClickImg(theme); });
    showTheme(themes().getCurChatTheme());
    child<engine::Button>("Button_Goto").onClick([this] { btnClickGo(); });
    initAnimation();
}

/// Its panel unfolds as a film, then the content appears on it.
void chatShieldSettingView::initAnimation() {
    constexpr float wait = 0.35f, fade = 0.5f;
    child("Node_Bg").setVisible(false);
    engine::Node& content = child("Center_Node");
    engine::Movie& film = child("Center_Node_Effect").add(engine::Movie::load("luomazhanhunzhi.usm", false));
    film.setPosition({0, 20});
    content.setOpacity(0);
    film.onReady([&film, &content] {
        film.play();
        content.run(engine::sequence({engine::delay(wait), engine::fadeTo(fade, 255)}));
    });
}

// --- Whose messages he sees

int64_t chatShieldSettingView::level() const { return wholeNumber(level_.text()).value_or(lowest); }

void chatShieldSettingView::setLevel(int64_t level) {
    level_.setText(std::to_string(level));
    updateBtnState();
}

void chatShieldSettingView::OnInputLevel(engine::EditBox::Event event) {
    if (event == engine::EditBox::Event::Changed) updateBtnState();
    if (event == engine::EditBox::Event::Ended || event == engine::EditBox::Event::Return)
        VeskDDelayCallOnce(id(), "level", [this, typed = level()] { setLevel(std::clamp(typed, lowest, highest)); });
}

void chatShieldSettingView::btnClickAdd() {
    VeskDPlaySound();
    setLevel(std::min(level() + 1, highest));
}
void chatShieldSettingView::btnClickSub() {
    VeskDPlaySound();
    setLevel(std::max(level() - 1, lowest));
}
void chatShieldSettingView::updateBtnState() {
    add_.setBright(level() != highest);
    sub_.setBright(level() != lowest);
}

// --- Day and night

/// Its picture, and the circle below that.
std::array<engine::Node*, 2> chatShieldSettingView::choiceOf(int theme) const {
    if (theme == gChatTheme::normal) return {&light_, &lightBox_};
    return {&night_, &nightBox_};
}

void chatShieldSettingView::showTheme(int theme) {
    const bool isDay = theme == gChatTheme::normal;
    lightBox_.setChecked(isDay);
    nightBox_.setChecked(!isDay);
    for (const int each : {gChatTheme::normal, gChatTheme::dark})
        for (engine::Node* part : choiceOf(each)) engine::setTouch(*part, each == theme ? engine::Touch::Off : engine::Touch::Swallow);
    selected_.setPosition({(isDay ? light_ : night_).position().x, selected_.position().y});
}

void chatShieldSettingView::onClickImg(int theme) {
    VeskDPlaySound();
    showTheme(theme);
    themes().changeToChatTheme(theme);
}

// --- The way out

void chatShieldSettingView::onExitPanel() {
    touchBaseView::onExitPanel();
    const int64_t chosen = std::clamp(level(), lowest, highest), wanted = chosen > lowest ? chosen : 0;  // at the least he hears everybody
    if (wanted != chatFunctions::leastCastleHeard()) {
        VeskDConfigSet(Config::chat_castleLv, wanted);
        VeskDShowMsgTip(i18n("common_text_4131"));
        VeskDSendMessage(MESSAGE_CHAT_SET_SHIELD_MESSAGE{});
    }
    auto& lord = VeskDGetCtrl<lordInfoCtrl>();
    if (strangers_.checked() != lord.getShiledStranger()) lord.shieldStranger(strangers_.checked());
}

void chatShieldSettingView::btnClickGo() {
    constexpr int64_t plainBubble = 9002410;
    VeskDPlaySound();
    const int64_t worn = VeskDGetCtrl<dressCtrl>().getCurDressID(gDressType::CHAT_TEXT_FRAME);
    VeskDRemoveAllPrePanelFromManager(this);
    VeskDOpenPanel("castleChangeView", {{"dressID", worn ? worn : plainBubble}, {"toShop", false}, {"backToChat", true}});
}
