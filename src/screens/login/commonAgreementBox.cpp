#include "screens/login/commonAgreementBox.h"

#include "base/constants/SDKDef.h"
#include "base/constants/wholeDefineInterface.h"
#include "base/settings.h"
#include "base/text/colours.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/animation/animation.h"
#include "engine/loop/loop.h"
#include "engine/render/fading.h"
#include "state/guide/newPlayerTaskCtrl.h"
#include "state/guide/newPlayerTaskRead.h"
#include "state/player/lordInfoCtrl.h"
#include "ui/mainScene.h"
#include "ui/nodes/linkedWords.h"
#include "ui/panels/autoPopups.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/gamePopupWindowManager.h"
#include "ui/panels/loading.h"
#include "ui/panels/panelManager.h"
#include "ui/phone/links.h"
#include "ui/phone/userSDKManager.h"
#include "ui/playerFacts.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/controls/commonBtnInstance.h"
#include "ui/widgets/lists/rewardTiles.h"

REGISTER_VIEW(commonAgreementBox)

namespace events = gSDKDef::TDonEvent;

using newPlayerTaskRead::firstChapter, newPlayerTaskRead::secondChapter;
using userSDKManager::logEvent;
static void logGuide(int step) { userSDKManager::onGuideEvent(step); }
static int64_t currentChapter() { return VeskDGetCtrl<newPlayerTaskCtrl>().getCurChapterID(); }

commonAgreementBox::commonAgreementBox() : basePanel("commonAgreementBox"), title_(i18n("common_text_3422")) {
    constexpr float day = 204, dark = 127.5f;
    isAddToPopManager = true;
    isHidePrePanel = false;
    isCantCloseByReturn = true;
    setBackGround(VeskDGetDayPeriod() == gDay::DAY_TIME ? day : dark, colours::ink);
    VeskDPlaySound("normalcontrol", 3);

    child<engine::Text>("Text_notice").setText(i18n("common_text_3678"));
    child<engine::Text>("Text_des").setText(i18n("common_text_3679"));
    link_.setText(i18n("common_text_3424", {{"rule", title_}}));
    tip_.setText(i18n("common_text_3426", {{"rule", title_}}));
    ok_.setTitle(i18n("common_text_1146"));
    closeBox_.setVisible(false);
    makeLink(link_, [this] { showTerms(); });
    select_.onClick([this] {
        VeskDPlaySound();
        logEvent(events::click_check_box);
        confirmQuit();
    });
    ok_.onClick([this] { goOn(); });
    closeBox_.onClick([this] {
        VeskDPlaySound();
        logEvent(events::click_close_btn);
        confirmQuit();
    });
    showPrizes();
    for (const int step : {2038, 2801}) logGuide(step);
    playOpening();
}

void commonAgreementBox::open(const engine::Value&) {}

void commonAgreementBox::show(engine::Node* parent) {
    constexpr float abovePanels = 201;
    if (!parent) parent = MainScene::panelLayer();
    if (!parent) return;
    VeskDAddPanelToManager(this);
    parent->add(engine::Ref<commonAgreementBox>(this), abovePanels);
    engine::fadeOver(node());  // while it is still empty
}
void VeskDAgreementBox() { engine::create<commonAgreementBox>()->show(); }

void commonAgreementBox::showPrizes() {
    const std::vector<ItemStack> prizes = newPlayerTaskRead::getRewardByChapterID(firstChapter);
    showRewardTiles(prizes_, prizes, {.pitch = {104, 104}, .scale = 0.9f});
    child("Node_prizes").setVisible(!prizes.empty());
}

void commonAgreementBox::showTerms() {
    userSDKManager::openSDKLink(termsPage());
    logEvent(events::click_read_agreement);
}

void commonAgreementBox::confirmQuit() {
    VeskDShowMsgBox(i18n("common_text_3427", {{"rule", title_}}), i18n("common_text_185"), i18n("common_text_204"),
                    [](int answer, commonPromptBox&) {
                        logEvent(answer == MSGBOX_CALLBACK_NO ? events::click_ok : events::click_cancel);
                        if (answer == MSGBOX_CALLBACK_NO) engine::quit();
                    },
                    {.zOrder = 202});
}

/// His welcome gift comes with the answer: until then he can ask again.
void commonAgreementBox::goOn() {
    VeskDPlaySound();
    if (!ticked_) return VeskDShowMsgTip(i18n("common_text_3449", {{"rule", title_}}));
    VeskDShowLoading(&node());
    consent_.ask([] { VeskDGetCtrl<lordInfoCtrl>().sendCheckUserAgreement(); },
                 [this](bool accepted) {
                     VeskDCloseLoading(&node());
                     if (accepted) beginGame();
                 });
}

void commonAgreementBox::beginGame() {
    VeskDConfigSet(Config::GetCrashlytics_track, engine::Value{{"isAgree", true}});
    logEvent(events::click_continue_game);
    if (currentChapter() == secondChapter) logGuide(2039);
    closePanel();
    if (!VeskDNewChapterOpen()) VeskDOpenNextPopupWindow();  // the login has queued it
}

/// What asks for an answer comes after the picture.
void commonAgreementBox::playOpening() {
    const bool isSecond = currentChapter() == secondChapter;
    const float wait = (isSecond ? 70 : 10) / 60.f;
    for (const float side : {-1.f, 1.f}) {
        const auto lantern = engine::Figure::load("spine/dakai", 0.7f);
        lantern->play(isSecond ? "animation01" : "animation02", false);
        lantern->setPosition({side * 206, 0});
        const auto swingTo = [side](float degrees) { return engine::rotateTo(1.6f, side * degrees).ease(engine::Ease::SineInOut); };
        lantern->run(engine::sequence({engine::delay(wait + 1.25f), engine::forever(engine::sequence({swingTo(3), swingTo(-3)}))}));
        child("Node_effect").add(lantern, 1);
    }
    for (engine::Node* part : std::initializer_list<engine::Node*>{&link_, &ok_, &tip_, &select_, &tick_, &prizes_}) {
        part->setOpacity(0);
        part->run(engine::sequence({engine::delay(wait), engine::fadeTo(1 / 6.f, 255)}));
    }
    for (const engine::Ref<engine::Node>& prize : prizes_.children()) {
        const engine::Vec2 scale = prize->scale();
        prize->setScale(scale * 0.4f);
        prize->run(engine::sequence({engine::delay(wait), engine::scaleTo(1 / 6.f, scale * 1.1f), engine::scaleTo(0.25f, scale)}));
    }
}
