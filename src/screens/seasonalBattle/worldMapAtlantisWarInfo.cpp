/*
 * Shows the state of the battle over the map: two countdowns, the current stage, a button to where
 * that stage is decided, and the camps' scores. refreshWarStage() reads times and stage from the
 * war controller, and the stage timer calls it again when it runs out. refreshCampMap() sums the
 * camps' points, but puts this off while the panel is folded. Folding by the player and making
 * room for a menu both end in refreshShowWarInfo(), which applies isShow to the layout.
 */
#include "screens/seasonalBattle/worldMapAtlantisWarInfo.h"

#include <algorithm>

#include "base/calendar.h"
#include "base/constants/atlantisWarDef.h"
#include "base/constants/mapDef.h"
#include "base/records/serverTime.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/input/touch.h"
#include "screens/seasonalBattle/warPlaces.h"
#include "state/constantRead.h"
#include "ui/activities/atlantisWarUtil.h"
#include "ui/nodes/labels.h"
#include "ui/nodes/mirroring.h"
#include "ui/nodes/nodeSets.h"
#include "ui/nodes/refit.h"
#include "ui/panels/panels.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/timerLabel.h"

REGISTER_VIEW(worldMapAtlantisWarInfo)

using engine::Text;

namespace {
// Outlives the panel, so the next one starts folded or open accordingly.
bool isExpanded = true;  // as the player left the last one

struct StageLook {
    std::string_view title, background;
    int boss = 0;  // where it leads; none: to the palace
};
// In the order of the stage numbers, beginning with stage 1: stages 1 and 2 lead to one boss, 3
// and 4 to the other, and 5 to 7 to the palace.
constexpr StageLook stages[] = {
    {"atlantiswar_text_0100", "frame_shmc_img_01.png", gBossType::atlantisWarWlyn},
    {"atlantiswar_text_0101", "frame_shmc_img_01.png", gBossType::atlantisWarWlyn},
    {"atlantiswar_text_0102", "frame_shmc_img_02.png", gBossType::atlantisWarSd},
    {"atlantiswar_text_0103", "frame_shmc_img_02.png", gBossType::atlantisWarSd},
    {"atlantiswar_text_0104", "frame_shmc_img_03.png"},
    {"atlantiswar_text_0105", "frame_shmc_img_03.png"},
    {"atlantiswar_text_0106", "frame_shmc_img_03.png"},
};
// Stage 1 is the first entry; 0 and 8 give null, which callers must expect.
const StageLook* lookOf(int stage) { return 1 <= stage && stage <= std::ssize(stages) ? &stages[stage - 1] : nullptr; }

}  // namespace

// stageEnd_ is made from stageTime_, which must therefore stay declared before it in the class.
worldMapAtlantisWarInfo::worldMapAtlantisWarInfo(engine::Body body)
    : basePanel(std::move(body)),
      isShow(isExpanded),
      battleEnd_(VeskDCreateTimerLabel(child<Text>("Text_battleTime"))),
      stageEnd_(VeskDCreateTimerLabel(stageTime_)) {
    engine::setTouch(node(), engine::Touch::Off);  // beside its parts the map is touched
    placeBattleEnd();
    // The panel reads the stage again before the handle is called.
    stageEnd_.setTimeEndListener([this] {
        refreshWarStage();
        stageChanged_();
    });
    child("Sprite_go")
        .run(engine::forever(engine::sequence({engine::scaleTo(0.5f, 0.8f), engine::scaleTo(1, 1.2f), engine::scaleTo(0.5f, 1)})));
    scores_.setScoreMax(constantRead::getConstValue("ATLANTISWAR_SCORE_BAR_UP"));
    engine::onTap(touchArea_, [](engine::Touch&) {
        VeskDPlaySound();
        VeskDOpenPanel("atlantisBattlePointRank");
    });
    go_.onClick([this] { btnGoClick(); });
    fold_.onClick([this] { btnArrowClick(); });
    refreshShowWarInfo();
}

/// The words, an hourglass and the time follow each other.
void worldMapAtlantisWarInfo::placeBattleEnd() {
    constexpr engine::Size widest{230, 30};
    constexpr float toIcon = 16, toTime = 20;
    auto& label = child<Text>("Text_battleEnd");
    engine::Node &icon = child("Sprite_hourglass"), &time = child("Text_battleTime");
    label.setText(i18n("atlantiswar_text_0099"));
    // Words 150 wide put the icon 166 from the label. Wider than 230 they are fitted into that
    // box, and the icon stands at 246.
    const float width = std::min(VeskDGetTextLen(label), widest.w);
    if (VeskDGetTextLen(label) > widest.w) VeskDSetTextWidthHeight(label, widest);
    icon.setPosition({label.position().x - VeskDFSign(width + toIcon), icon.position().y});
    // Reckoned from the icon, which must have its place by now.
    time.setPosition({icon.position().x - VeskDFSign(toTime), time.position().y});
}

/// Between the events and the marches, which stand at the sides, and above what the map shows in its middle.
void worldMapAtlantisWarInfo::fitToScreen() {
    constexpr float middle = 294, underTheBars = 124;
    const float scale = scaleForHeight(0.88f);
    scaleToScreen(node(), scale);
    // Half the height is scaled as well: a node 200 high at 0.88 is placed 124 + 88 = 212 under
    // the top of the screen.
    node().setPosition({VeskDFPosX(middle), engine::screenSize().h - underTheBars - node().size().h / 2 * scale});
}

void worldMapAtlantisWarInfo::initData() {
    refreshWarStage();
    refreshCampMap();
}

void worldMapAtlantisWarInfo::refreshWarStage() {
    const auto data = seasonalWar().getWarData();
    // Without data nothing is left, which hides the clock before the return below.
    const int64_t left = data ? data->warEndTime - serverTime() : 0;
    child("Node_clock").setVisible(left > 0);
    if (!data) return;
    if (left > 0) battleEnd_.beginTime(double(left));
    const auto [stage, remain] = seasonalWar().getWarStage();
    const StageLook* look = lookOf(stage);
    child<Text>("Text_stage").setText(look ? i18n(look->title) : "");
    // An unknown stage gets no title and the last stage's background.
    child<engine::Image>("Image_stage").setFrame(look ? look->background : stages[std::size(stages) - 1].background);
    const bool isOver = stage == gAtlantisWarStageType::battleEnd;
    // Title and background are already set here, while the timer, its text and the button stay as
    // they were.
    if (!isOver && remain <= 0) return;  // the next stage is still to be told
    stageTime_.setVisible(!isOver);
    go_.setVisible(!isOver);
    if (isOver) stageEnd_.removeTime();
    else stageEnd_.beginTime(double(remain));
}

// While folded it only marks the points as due; refreshShowWarInfo() catches up on unfolding.
void worldMapAtlantisWarInfo::refreshCampMap() {
    if (!isShow) {
        isDirty = true;
        return;
    }
    std::vector<atlantisKingdomScroe::Score> scores;
    // A camp's score is the sum of its four kinds of points, so 10, 20, 5 and 15 give 50, and its
    // time is the latest of the four.
    for (const WarCamp& camp : seasonalWar().getCampMap())
        scores.push_back({camp.camp, camp.kid, camp.killBossWlynScore + camp.killBossSdScore + camp.killPlayerScore + camp.occupyScore,
                          std::max({camp.killBossWlynFcTime, camp.killBossSdFcTime, camp.killPlayerScoreTime, camp.occupyScoreTime})});
    scores_.initData(std::move(scores));
}

void worldMapAtlantisWarInfo::refreshShowWarInfo() {
    constexpr float head = 40;
    // Measured from the top: in a layout 300 high with a background of 200, the fold button is at
    // 60 when open and at 260 when folded.
    const float top = layoutRoot()->size().h, height = head + (isShow ? background_.size().h : 0);
    content_.setVisible(isShow);
    fold_.setPosition({fold_.position().x, top - height});
    arrow_.setFlip(false, isShow);
    touchArea_.setSize({touchArea_.size().w, height});
    touchArea_.setPosition({touchArea_.position().x, top - height});
    // The mark is cleared only when the panel is open, so points that came meanwhile are not lost.
    if (isShow && std::exchange(isDirty, false)) refreshCampMap();
}

// isExpanded is left alone, so closing the menu restores what the player chose.
void worldMapAtlantisWarInfo::makeRoom(bool forMenu) {
    isShow = isExpanded && !forMenu;
    fold_.setVisible(!forMenu);
    refreshShowWarInfo();
}

void worldMapAtlantisWarInfo::btnArrowClick() {
    VeskDPlaySound();
    // Both are set, as this is the player's own choice and must last.
    isShow = isExpanded = !isShow;
    refreshShowWarInfo();
}

void worldMapAtlantisWarInfo::btnGoClick() {
    VeskDPlaySound();
    const int stage = seasonalWar().getWarStage().stage;
    const StageLook* look = lookOf(stage);
    // The stage is read anew at each tap, and an unknown or finished one leads nowhere.
    if (!look || stage == gAtlantisWarStageType::battleEnd) return;
    if (look->boss) atlantisWarUtil::jumpToBoss(look->boss);
    else atlantisWarUtil::jumpToBuild(atlantisMap::palace);
}
