/*
 * Shows the beasts the alliance can call as cards in two columns, closed by one card for a beast
 * not known yet, with a countdown while calling has to wait. The constructor lists the pet types
 * and starts a timer that makes the cards one by one from that list, so the timer has to end
 * before the list changes or the panel is left. A tap on a known beast opens
 * alliancePetSelectPopView with its call state. Once a beast has been called, here or by someone
 * else, the messages swap this screen for alliancePetMainView.
 */
#include "screens/alliance/beast/alliancePetSelectView.h"

#include "base/constants/allianceTerritoryDef.h"
#include "base/constants/SDKDef.h"
#include "base/records/allianceEvents.h"
#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "engine/list/scrollView.h"
#include "engine/scene/part.h"
#include "screens/alliance/beast/alliancePetSelectPopView.h"
#include "screens/alliance/beast/beastWords.h"
#include "state/alliance/beast/alliancePetCtrl.h"
#include "state/alliance/beast/alliancePetRead.h"
#include "ui/nodes/nodeSets.h"
#include "ui/panels/loading.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/phone/userSDKManager.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/timerLabel.h"

REGISTER_VIEW(alliancePetSelectView)

using namespace gAlliancePetCallState;

namespace {
// Stands in petTypes_ for the unknown beast, so no real pet type may have this value: callStateOf
// answers UNKNOW for it without looking anything up.
constexpr int64_t notKnownYet = 9999;
constexpr int columns = 2;
constexpr engine::Size cardSize{299, 275};

int callStateOf(int64_t petType) {
    if (petType == notKnownYet) return UNKNOW;
    return VeskDGetCtrl<alliancePetCtrl>().checkScienceTotalLv(alliancePetRead::getCallFreeCond(petType)) ? UNLOCKED : LOCKED;
}

// Derives the whole look of a card from its call state. It sets up a card that was just made and
// does not undo an earlier look.
void dressCard(engine::Node& card, int64_t petType) {
    constexpr engine::Colour inShade{105, 105, 105};
    const int state = callStateOf(petType);
    const auto part = [&](const char* name) -> engine::Node& { return engine::part(card, name); };
    auto& button = engine::part<engine::Button>(card, "Button_1");
    engine::part<engine::Text>(card, "Text_wait").setText(i18n("common_text_1036"));
    part("Text_wait").setVisible(state == UNKNOW);
    button.setVisible(state != UNKNOW);
    button.setFrames(state == UNLOCKED ? "btn_green" : "btn_amber");
    button.setTitle(i18n(state == UNLOCKED ? "alliance_beast_btn_01" : "alliance_beast_btn_02"));
    VeskDAutoSizeButtonText(button, engine::Size{90, 30});
    for (const char* lit : {"frame_lmss1_left", "frame_lmss1_right"}) part(lit).setVisible(state == UNLOCKED);
    // Grey for an unknown beast as well as for a locked one.
    for (const char* plain : {"frame_lmss2_left", "frame_lmss2_right"}) VeskDSetNodeGray(part(plain), state != UNLOCKED);
    auto& picture = engine::part<engine::Sprite>(card, "Sprite_petShowSingle");
    picture.setVisible(state != UNKNOW);
    // The unknown type has no picture, so it must not reach getPicture.
    if (state == UNKNOW) return;
    picture.setFrame(alliancePetRead::getPicture(petType));
    // Only this state tints the picture and nothing sets the colour back, so a card that was
    // locked can't simply be dressed again as unlocked.
    if (state == LOCKED) picture.setColour(inShade);
}
}  // namespace

alliancePetSelectView::alliancePetSelectView()
    : basePanel("alliancePetSelectView"),
      time_(VeskDCreateTimerLabel(child<engine::Text>("Text_time"))),
      grid_(child<engine::ScrollView>("Top_Size_ScrollView_pet")) {
    isHideCurrentSceneView = true;
    widget<commonFramTitle>("CCS_commonFramTitle_pet").setTitle(i18n("alliance_beast_text_31"));
    auto& help = child<engine::Button>("Button_help");
    help.setVisible(IsArClient());
    onPress(help, [] { userSDKManager::showSingleFAQ(gSDKDef::FAQSingleType::ALLIANCE_ALTAR_PET); });

    // A wait of zero or less means there is nothing to count down: the label is hidden and never
    // started. Otherwise it hides itself when the time is over.
    const int64_t wait = VeskDGetCtrl<alliancePetCtrl>().getAlliancePetCallTimeCD();
    time_.node().setVisible(wait > 0);
    time_.setTimeLast([](const std::string& time, double) { return i18n("alliance_beast_text_02", {{"time", time}}); });
    time_.setTimeEndListener([this] { time_.node().setVisible(false); });
    if (wait > 0) time_.beginTime(double(wait));
    fillGrid();
}

void alliancePetSelectView::onMessageListener() {
    const auto goToBeast = [this] {
        VeskDCloseLoading();
        // This panel goes together with those above it, so the step that follows uses none of its
        // members.
        VeskDRemoveAllAfterPanelFromManager(this);
        VeskDOpenPanel("alliancePetMainView");
    };
    // The lambda is captured by value because goToBeast is a local that is gone when this method
    // returns, long before a message comes.
    VeskDAddMessage<MESSAGE_ALLIACNE_PET_CALLBACK>(this, [=](auto&) { goToBeast(); });
    VeskDAddMessage<MESSAGE_ALLIACNE_PET_UPDATE_INFO>(this, [=](auto& change) {  // another officer has summoned one
        // Updates that leave the status alone, or leave it at CALL, keep this screen open.
        if (change.statusChange && VeskDGetCtrl<alliancePetCtrl>().getAlliancePetState() != gAlliancePetState::CALL) goToBeast();
    });
    closeWithoutAltar(*this);
}

void alliancePetSelectView::onExitPanel() { stopMaking(); }

void alliancePetSelectView::stopMaking() {
    // making_ is emptied while its id is handed over, so a second call, as on leaving after the
    // last card, does nothing.
    if (making_) VeskDManagerRemoveTimer(id(), *std::exchange(making_, {}));
}

/// One card in each frame.
void alliancePetSelectView::fillGrid() {
    // Comes first because a timer still running would go on with its own index into the list that
    // is cleared below.
    stopMaking();
    grid_.content().removeChildren();
    petTypes_.clear();
    for (const auto& [type] : alliancePetRead::getPetInfoList()) petTypes_.push_back(type);
    petTypes_.push_back(notKnownYet);
    // Rounded up so that an odd last card gets its own row: 6 known types and the unknown one give
    // (7 + 2 - 1) / 2 = 4 rows, 1100 high.
    const auto rows = (petTypes_.size() + columns - 1) / columns;
    grid_.setContentSize({grid_.size().w, float(rows) * cardSize.h}, engine::ScrollView::Hold::Start);
    making_ = VeskdCreateTimer(
        id(),
        [this, index = size_t{0}](float) mutable {
            // The index lives in the timer's lambda. The list holds at least the unknown type, so
            // the first call has a card to add, and the call that adds the last one stops the
            // timer.
            addCard(index++);
            if (index == petTypes_.size()) stopMaking();
        },
        true);
}

void alliancePetSelectView::addCard(size_t index) {
    constexpr float slop = 10;
    const int64_t type = petTypes_[index];
    const engine::Ref<basePanel> card = VeskDCreateBasePanel("alliancePetSelectSingle");
    card->node().setAnchor({0.5f, 0.5f});
    // Places are counted from the top left of the content. Card 3 is in column 1 of row 1: x is
    // 170 + 299 = 469, and y is 150 + 275 = 425 below the top. The content size must be set before
    // this.
    card->node().setPosition(
        {170 + float(index % columns) * cardSize.w, grid_.contentSize().h - 150 - float(index / columns) * cardSize.h});
    grid_.content().add(card);
    for (const auto& [frame, x] : {std::pair("frame_lmss1_left", 30.f), std::pair("frame_lmss1_right", 55.f)})
        addJetFire(engine::part(card->node(), frame), {x, 180});
    dressCard(card->node(), type);
    engine::part<engine::Button>(card->node(), "Button_1").onClick([this, type] { openPop(type); });
    engine::Node& field = engine::part(card->node(), "Panel_click");
    engine::onTap(field,
                  [this, type](engine::Touch&) {
                      // The unknown card needs this test here, while its button is simply hidden
                      // by dressCard.
                      if (type != notKnownYet) openPop(type);
                  },
                  {.slop = slop});
    engine::setTouch(field, engine::Touch::Pass);
}

// The state is worked out anew at the tap, so the pop view may know of science progress that the
// card, dressed earlier, does not show yet.
void alliancePetSelectView::openPop(int64_t petType) {
    const auto pop = engine::create<alliancePetSelectPopView>();
    pop->setPetInfo({callStateOf(petType), petType});
    pop->show();
}
