/*
 * Keeps the lobby in step with the hunt's controller: the counters and the enter button, the
 * drop-down for the size of the next battle, and the shop's red point. The constructor fills them
 * once, and later the messages rerun just the refreshes they concern. The chosen size lives in
 * selectIndex_, which colours the rows, labels the closed box and goes to the rivals' panel in
 * enter(). Only closing the list writes that label, so a change of selectIndex_ has to be followed
 * by refreshRows() and setListOpen(false).
 */
#include "screens/alliance/hunt/allianceHuntView.h"

#include "base/calendar.h"
#include "base/constants/allianceMenuDef.h"
#include "base/constants/wholeDefineHunt.h"
#include "base/records/allianceEvents.h"
#include "base/settings.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "base/text/richText.h"
#include "engine/action/action.h"
#include "engine/input/touch.h"
#include "engine/scene/part.h"
#include "screens/alliance/hunt/allianceHuntChallenge.h"
#include "screens/alliance/menuFeature.h"
#include "state/alliance/hunt/allianceHuntCtrl.h"
#include "ui/nodes/copies.h"
#include "ui/nodes/mirroring.h"
#include "ui/nodes/nodeSets.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/lists/commonAutoScrollList.h"

REGISTER_VIEW(allianceHuntView)

using engine::Text;

// When he last opened the shop while its red point was lit. Only the calendar day of it counts.
static constexpr Setting<int64_t> allianceHuntView_saveTime{"Game:allianceHuntView:saveTime~integer", engine::Scope::Player};

namespace {
constexpr engine::Colour someLeft = colours::value, noneLeft = colours::missing;
constexpr engine::Colour chosenCount{255, 255, 255}, otherCount = colours::quiet, tooMany{120, 120, 120};
constexpr float highScreen = 1160, authoredHeight = 960;

allianceHuntCtrl& hunt() { return VeskDGetCtrl<allianceHuntCtrl>(); }
const AllianceMenuFeature huntEntry(ALLIANCE_MAIN_MENU_TYPE::HUNT, {.count = [] { return hunt().getCheckChanllengeTimes(); }});

// The number goes in under both names, so the text may use either placeholder.
std::string countText(int count) { return i18n("alliance_text_38", {{"count", count}, {"num", count}}); }
}  // namespace

allianceHuntView::allianceHuntView() : basePanel("allianceHuntView") {
    isHideCurrentSceneView = true;
    border_.setVisible(false);
    widget<commonFramTitle>("Top_CCS_commonFramTitle_node").setTitle(i18n("alliance_hunt_btn_02"));
    child<Text>("Text_Op_Rank").setText(i18n("common_text_851"));
    child<Text>("Text_Op_Exchange").setText(i18n("alliance_hunt_btn_01"));
    enter_.setTitle(i18n("common_text_4413"));
    onPress(enter_, [this] { enter(); });
    onPress(child<engine::Button>("Button_info"), [] { VeskDShowHelpMsgTip(i18n("alliance_hunt_text_03")); });
    onPress(child<engine::Button>("btn_rank"), [] { VeskDOpenPanel("allianceHuntRank"); });
    onPress(child<engine::Button>("btn_exchange"), [this] { openExchange(); });
    onPress(child<engine::Button>("Button_choose"), [this] { setListOpen(!switch_); });
    // The row from the layout is only the pattern that refreshRows() copies.
    template_.setVisible(false);
    refresh();
    refreshRows();
    setListOpen(false);
    child("Panel_Shadow").run(engine::fadeTo(0.6f, 0));
    VeskDPlaySound("huntSound", "hunt_into");
}

/// High screens keep the controls near the picture.
void allianceHuntView::fitToScreen() {
    const float height = engine::screenSize().h;
    engine::Node &controls = child("bottom_info"), &shadow = child("Panel_Shadow");
    // Up to a height of 1160 the controls lie at 0; a screen of 1300 lifts them by 140.
    controls.setPosition({controls.position().x, std::max(0.f, height - highScreen)});
    shadow.setSize({shadow.size().w, std::max(height, authoredHeight)});
}

void allianceHuntView::onMessageListener() {
    // The challenge counts from its acceptance on, which may come when he has left the battle again.
    VeskDAddMessage<MESSAGE_ALLIANCE_HUNT_CHALLENGE_SUCCESS, MESSAGE_ALLIANCE_HUNT_BATTLE_END>(this, [this](auto&) {
        refresh();
        // Back to one, because the old choice may exceed what is left: with 4 left and 3 taken,
        // only 1 remains.
        selectIndex_ = 1;
        refreshRows();
        setListOpen(false);
    });
    // The choice and the open or closed state of the list are left alone; only the numbers and the
    // allowed rows can have changed.
    VeskDAddMessage<MESSAGE_ALLIANCE_HUNT_DAILY_REFRESH>(this, [this](auto&) {
        refresh();
        refreshRows();
    });
    VeskDAddMessage<MESSAGE_ALLIANCE_HUNT_BUY_SUCCESS>(this, [this](auto&) { refresh(); });
    VeskDAddMessage<MESSAGE_ALLIANCE_HUNT_UPDATE_EXCHANGE_POINT>(this, [this](auto&) { refreshRedPoint(); });
}

// The controller counts the challenges used, so the rest is worked out on each call and can't go
// stale here.
int allianceHuntView::challengesLeft() const { return HUNTING_MAX_TIMES - hunt().getHuntData().challengeTimes; }

void allianceHuntView::refresh() {
    const int left = challengesLeft();
    // Only the number left is coloured. The slash and the maximum are added behind the tag and
    // keep the line's own colour.
    const engine::Markup number = VeskDWrapHtmlTagByStyle(std::to_string(left), {.colour = left > 0 ? someLeft : noneLeft});
    child<Text>("text_remain_num")
        .setMarkup(i18n_html("arena_columntext_03", {{"num", number + ("/" + std::to_string(HUNTING_MAX_TIMES))}}));
    child<Text>("text_cur_score").setText(i18n("alliance_hunt_text_04", {{"num", hunt().getHuntingPoint()}}));
    child<Text>("text_my_score").setText(i18n("alliance_hunt_text_05", {{"num", hunt().getHuntData().todayHuntingPoint}}));
    // This changes only the look: a press still reaches enter(), which tells him why he can't go
    // on.
    enter_.setBright(left != 0);
    refreshRedPoint();
}

// --- The shop's red point: once a day, while there is something to buy

void allianceHuntView::refreshRedPoint() {
    // Compares calendar days, not a span of 24 hours: a visit at 23:59 no longer counts two
    // minutes later.
    const auto dayOf = [](int64_t time) {
        const LocalDate date = VeskDTimeToDate(time);
        return std::tuple(date.year, date.month, date.day);
    };
    // Without a saved time the 0 falls on a day long past, so the point can show at once.
    const int64_t seen = VeskDConfigGet(allianceHuntView_saveTime).value_or(0);
    isNeedShowRedPoint_ = hunt().hasAnyExchange() && dayOf(seen) != dayOf(serviceFunctions::systemTime());
    redPoint_.setVisible(isNeedShowRedPoint_);
}

void allianceHuntView::openExchange() {
    VeskDOpenPanel("allianceHuntExchangeView");
    // A visit without the red point isn't saved. If something becomes available later the same
    // day, the point can still appear.
    if (!isNeedShowRedPoint_) return;
    VeskDConfigSet(allianceHuntView_saveTime, serviceFunctions::systemTime());
    // Both times now fall on the same day, so this puts the point out.
    refreshRedPoint();
}

void allianceHuntView::enter() {
    if (challengesLeft() <= 0) return VeskDShowMsgTip(i18n("alliance_hunt_text_02"));
    const auto rivals = engine::create<allianceHuntChallenge>();
    // Handed over before show(), so that the panel has the number when it appears.
    rivals->initChallengeTimes(selectIndex_);
    rivals->show();
}

// --- How many challenges the next battle takes

void allianceHuntView::refreshRows() {
    std::vector<int> counts;
    // Every size gets a row, even those he can no longer afford; the row callback greys them out.
    for (int count = 1; count <= HUNTING_MAX_TIMES; ++count) counts.push_back(count);
    auto& rows = list_.attach<commonAutoScrollList>();
    rows.setSingleCreate([this] { return shownCopy(template_); });
    rows.updateScrollView({274, 35}, counts, [this](engine::Node& row, int count) {
        auto& button = engine::part<engine::Button>(row, "Button_select");
        // With 2 challenges left, rows 1 and 2 can be pressed and those from 3 on can't.
        const bool isAllowed = count <= challengesLeft();
        button.setTitle(countText(count));
        VeskDAutoSizeButtonText(button);
        button.setEnabled(isAllowed);
        // Being too many outranks being chosen, so a selected size that is no longer allowed still
        // looks grey.
        button.title().setColour(!isAllowed ? tooMany : count == selectIndex_ ? chosenCount : otherCount);
        button.tag = count;
        engine::part(row, "Image_select").setVisible(count == selectIndex_);
        // The count is captured by value, as the handler outlives this call. The rows are
        // refreshed to move the mark, then closing the list updates the label.
        button.onClick([this, count] {
            VeskDPlaySound();
            selectIndex_ = count;
            refreshRows();
            setListOpen(false);
        });
        engine::setTouch(button, isAllowed ? engine::Touch::Pass : engine::Touch::Off);
    });
}

void allianceHuntView::setListOpen(bool open) {
    switch_ = open;
    border_.setVisible(open);
    closer_.setVisible(open);
    list_.setVisible(open);
    // The arrow lies at 0 when open and is turned a quarter when closed, to the other side where
    // VeskDFIsRA() holds.
    engine::part(dropBox_, "frame_arrow").setRotation(open ? 0 : VeskDFIsRA() ? 90 : -90);
    if (!open) engine::part<Text>(dropBox_, "Text_choose").setText(countText(selectIndex_));
}
