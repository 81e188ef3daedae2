/*
 * Lets the leader of an alliance preview flags in a sideways strip and change to one for gold.
 * curFlag is the flag being previewed, not the one owned: tapping a cell changes it, and the large
 * drawing, the price, the frames and the button follow. Only the request sends it on, and the
 * success message then reloads everything from the alliance's record. A timer writes the time left
 * of a title into labelTime, from which the cells copy it.
 */
#include "screens/alliance/management/allianceChangeFlagView.h"

#include "base/calendar.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "screens/alliance/allianceFlag.h"
#include "screens/alliance/allianceManners.h"
#include "state/alliance/allianceDesRead.h"
#include "state/alliance/allianceMgr.h"
#include "state/alliance/allianceSetting.h"
#include "ui/costs.h"
#include "ui/panels/loading.h"
#include "ui/panels/press.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/controls/commonGoldNormalBtn.h"

REGISTER_VIEW(allianceChangeFlagView)

namespace {
// Without an alliance the panel works with an otherwise default record that has flag 1.
Alliance flagOwner() { return VeskDGetCtrl<allianceMgr>().getAlliance().value_or(Alliance{.flag = 1}); }
}  // namespace

allianceChangeFlagView::allianceChangeFlagView() : basePanel("allianceChangeFlagView") {
    isHidePrePanel = false;
    setBackGround(204, colours::ink);
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("manage_text_flag"));
    closeButton = &child<engine::Button>("Button_cancel");
    onPress(*closeButton, [this] { close(); });
    btnChange.initData({.title = i18n("common_text_243")});
    onPress(btnChange.getBtnInstance(), [this] { btnChangeClickCallBack(); });

    // Half of the width left over goes on each side, so that the first and the last flag can reach
    // the middle too. A strip 500 wide with cells of 100 gets 200 on either side.
    const float toMiddle = (scrollFlag.size().w - pattern_.size().w) / 2;
    scrollFlag.setFlow(engine::VirtualList::Flow::Along);
    scrollFlag.setPadding(toMiddle, toMiddle);
    scrollFlag.setSource({.count = [this] { return int(tableFlagList.size()); },
                          .measure = [this](int) { return pattern_.size(); },
                          .make = [this](int) { return pattern_.clone(); },
                          .fill = [this](engine::Node& cell, int index) { fill(cell, tableFlagList[size_t(index)]); }});
}

void allianceChangeFlagView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ALLIACNE_CHANGE_FLAG_SUCCESS>(this, [this](auto&) { updateView(); });
}

void allianceChangeFlagView::initData() {
    // Comes before showStrip(), which centres on the curFlag set here.
    updateFlag();
    tableFlagList = allianceDesRead::getFlagList();
    // The flag shown now is the one already owned, so there is nothing to change until another is
    // tapped.
    setUsable(btnChange.getBtnInstance(), false);
    showStrip();
}

void allianceChangeFlagView::updateView() {
    initData();
    VeskDCloseLoading(&node());
}

void allianceChangeFlagView::updateFlag() {
    preview(flagOwner().flag);
    showPrice();
    labelTime.setVisible(curFlag == allianceDesRead::bestAllianceFlag || curFlag == allianceDesRead::mobiBestAllianceFlag);
    startCountdown();
}

void allianceChangeFlagView::btnFlagClickCallBack(int64_t flag) {
    preview(flag);
    showPrice();
    labelTime.setVisible(flag == allianceDesRead::bestAllianceFlag);
    setUsable(btnChange.getBtnInstance(), flag != flagOwner().flag);
    centreChosen(0.5f);
}

void allianceChangeFlagView::btnChangeClickCallBack() {
    // Rank first, then gold: if either check fails, nothing is sent and no loading sign appears.
    if (!allianceDesRead::checkRank(gAllianceRank::R5)) return allianceManners::refuse(i18n("common_text_674"));
    if (!VeskDEnoughGold(allianceDesRead::getAllianceFlagPrice(curFlag))) return;
    VeskDShowLoading(&node());
    VeskDGetCtrl<allianceSetting>().reqModifyFlag(curFlag);
}

void allianceChangeFlagView::showStrip() {
    scrollFlag.refresh(engine::ScrollView::Hold::Start);
    centreChosen(0);
}

void allianceChangeFlagView::preview(int64_t flag) {
    curFlag = flag;
    allianceDesRead::getFlagWithParticle(flag, nodeFlag);
    // The frame belongs to curFlag, so the cells in the strip have to be dressed again, both the
    // one that loses it and the one that gains it.
    for (engine::Node* cell : scrollFlag.cells()) dress(*cell);
}

void allianceChangeFlagView::fill(engine::Node& cell, int64_t flag) {
    auto& button = engine::part<engine::Button>(cell, "Button_flag");
    // dress() gets only the cell, and reads from this tag which flag it holds.
    button.tag = flag;
    onPress(button, [this, flag] { btnFlagClickCallBack(flag); });
    allianceDesRead::getFlagWithParticle(flag, engine::part(cell, "Node_flag_single"));
    dress(cell);
}

/// With what changes while it stands in the strip: the frame and the countdown.
void allianceChangeFlagView::dress(engine::Node& cell) const {
    const int64_t flag = engine::part(cell, "Button_flag").tag;
    engine::part(cell, "Image_frame").setVisible(flag == curFlag);
    auto& time = engine::part<engine::Text>(cell, "Text_flagTime");
    time.setVisible(flag == allianceDesRead::bestAllianceFlag);
    // Copies the text of labelTime, so openTimeUp() has to write that label before it dresses the
    // cells.
    if (time.visible()) time.setText(labelTime.text());
    constexpr float middle = 32, aboveTime = 48;
    engine::Node& drawing = engine::part(cell, "Node_flag_single");
    // With a countdown below it the drawing moves up by 16, from 32 to 48. Both values are set
    // each time, since a cell may be filled with another flag later.
    drawing.setPosition({drawing.position().x, time.visible() ? aboveTime : middle});
}

void allianceChangeFlagView::showPrice() { btnChange.showPrice(allianceDesRead::getAllianceFlagPrice(curFlag)); }

void allianceChangeFlagView::centreChosen(float seconds) {
    const auto chosen = std::ranges::find(tableFlagList, curFlag);
    // A flag that isn't in the list leaves the strip where it is.
    if (chosen != tableFlagList.end()) scrollFlag.showItem(int(chosen - tableFlagList.begin()), 0.5f, seconds);
}

void allianceChangeFlagView::startCountdown() {
    const Alliance own = flagOwner();
    const bool isBest = own.isInBestAllianceTime();
    // At most one timer runs, and none without a title. If both titles hold, the best alliance's
    // is counted, and the timer keeps to that choice until it ends.
    if (timer_ || (!isBest && !own.isMobiBestAlliance())) return;
    timer_ = VeskdCreateTimer(id(), [this, isBest](float) { openTimeUp(isBest); });
    // Called once directly, so that the text is there before the timer first fires.
    openTimeUp(isBest);
}

void allianceChangeFlagView::openTimeUp(bool ofBestAlliance) {
    const Alliance own = flagOwner();
    const auto title = ofBestAlliance ? own.bestAlliance : own.mobiBestAlliance;
    const int64_t left = title ? title->endTime - serviceFunctions::systemTime() : 0;
    labelTime.setText(title ? i18n("common_text_766", {{"time", VeskDConvertSecondToString(double(left))}}) : "");
    for (engine::Node* cell : scrollFlag.cells()) dress(*cell);
    // Once the title is gone the timer is removed and timer_ emptied in the same step, so that
    // startCountdown() can begin anew for a later title.
    if (!title && timer_) VeskDManagerRemoveTimer(id(), *std::exchange(timer_, {}));
}
