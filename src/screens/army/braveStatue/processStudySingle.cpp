/*
 * Lays out one page of crafts and decides how much of it the player may see. initData sets the
 * page up anew for a quality, then leaves it closed, uncovers it at once or plays the opening.
 * Uncovering leads to fill, which sorts and places the cells, and to placeRow, which scrolls to a
 * craft worth seeing. Cells are cloned from a pattern, kept in cells_ and used again for the next
 * quality.
 */
#include "screens/army/braveStatue/processStudySingle.h"

#include "base/settings.h"
#include "base/text/colours.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/layout/layout.h"
#include "engine/scene/part.h"
#include "screens/army/braveStatue/processSingle.h"
#include "state/city/cityltCtrl.h"
#include "state/descriptions/buildDescribeRead.h"
#include "ui/nodes/effects.h"
#include "ui/nodes/mirroring.h"
#include "ui/playerFacts.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/viewClass.h"

REGISTER_VIEW(processStudySingle)

using engine::ScrollView;
using technologyLocalData::Process;

processStudySingle::processStudySingle(engine::Body body) : baseView(std::move(body)) {
    constexpr float sway = 10;
    VeskDMixtureGLONEByParent(cover_);
    row_.setAxis(ScrollView::Axis::Horizontal);
    row_.onMoved([this] { showArrows(); });
    for (engine::Button* button : {&left_, &right_}) {
        const float outward = button == &right_ ? 1 : -1;
        engine::part(*button, "btn_jiantou")
            .run(engine::forever(engine::sequence({engine::moveBy(1, {sway * outward, 0}), engine::moveBy(1, {-sway * outward, 0})})));
        button->onClick([this, outward] {
            VeskDPlaySound();
            scrollBy(cellWidth_ * outward);
        });
    }
    closed_.onClick([this] {
        VeskDPlaySound();
        leadToStatue(starsToOpen());
    });
    pattern_ = child("Node_SingleProcess").detach();
    pattern_->setAnchor({0, 0});  // mirrored it stands on its other corner
}

/// The quality before has it opened.
int processStudySingle::starsToOpen() const { return technologyLocalData::processData()[size_t(entry_.quality) - 2].lvLimit.second; }

/// A page is open from the quality before its own on, and its crafts can be studied once the statue has it.
void processStudySingle::initData(const technologyLocalData::Quality& quality, engine::Fn<> opened) {
    const int reached = VeskDGetBuildQuality().quality;
    entry_ = quality;
    opened_ = std::move(opened);
    // With a reached quality of 3, page 4 is open but its crafts cannot be studied yet, and page 5
    // is closed.
    isOpen_ = reached >= quality.quality - 1;
    isUnlock_ = reached >= quality.quality;
    isRunningAction_ = false;
    // Calls that play left waiting for the former quality would otherwise act on the new one.
    VeskDManagerRemoveTimerByTarget(id());
    showTitle();
    if (auto* opening = node().timeline()) opening->holdAt(0);
    const bool wasSeen = VeskDConfigGet(Config::processStudyView_OpenLv, quality.quality).value_or(false);
    cover_.setVisible(!isOpen_ || !wasSeen);
    closed_.setVisible(!isOpen_);
    child<engine::Text>("Text_closed").setText(isOpen_ ? "" : buildDescribeRead::getStatueNeed(starsToOpen()));
    row_.setScrollable(false);
    for (const auto& cell : cells_) cell->node().setVisible(false);
    for (engine::Button* arrow : {&left_, &right_}) arrow->setVisible(false);
    if (isOpen_) wasSeen ? uncover() : play();
}

void processStudySingle::showTitle() {
    const int quality = entry_.quality;
    const std::string name = "Soldiers_armor_qualityName_" + std::string(quality < 10 ? "0" : "") + std::to_string(quality);
    auto& title = engine::part<engine::Text>(node(), "Text_Title");
    title.setText(quality == 1 ? i18n("Soldiers_armor_text_11")
                  : isOpen_    ? i18n(name)
                               : i18n("Soldiers_armor_text_18", {{"var", quality}}));
    title.setColour(quality > 1 && isOpen_ && !isUnlock_ ? colours::missing : COLOR3::WHITE);
}

// --- The opening, once for each player

void processStudySingle::play() {
    constexpr float before = 0.5f, seconds = 190.f / 60;
    isRunningAction_ = true;
    VeskDDelayCallOnce(
        id(), "open",
        [this] {
            // Saved as the opening starts, so a player who leaves in the middle does not get it
            // again.
            VeskDConfigSet(Config::processStudyView_OpenLv, entry_.quality, true);
            if (auto* opening = node().timeline()) opening->play();
            opened_();
            uncover();
            for (const auto& cell : cells_) cell->btnDetail.setEnabled(false);
            // The cells cannot be tapped for 190 / 60, about 3.2 seconds, until the opening is
            // over and their locks may burst.
            VeskDDelayCallOnce(
                id(), "opened",
                [this] {
                    for (const auto& cell : cells_) {
                        cell->btnDetail.setEnabled(true);
                        cell->runUnlockAction();
                    }
                },
                seconds);
        },
        before);
}

void processStudySingle::uncover() {
    row_.setScrollable(true);
    fill();
}

// --- The crafts, those for the fewest stars first

void processStudySingle::fill() {
    constexpr float usual = 198, ofThree = 207;
    std::vector<Process> crafts;
    for (const int64_t id : entry_.technologyID) crafts.push_back(technologyLocalData::processOf(id));
    std::ranges::stable_sort(crafts, {}, &Process::lv);
    cellWidth_ = crafts.size() == 3 ? ofThree : usual;
    const float width = std::max(row_.size().w, cellWidth_ * float(crafts.size()));
    row_.setContentSize({width, row_.size().h});

    int jump = 0;  // to the newest craft, else to the one that is studied; counted from 1
    for (size_t i = 0; i < crafts.size(); ++i) {
        const Process& craft = crafts[i];
        // cells_ only grows: a cell is cloned when a quality has more crafts than this page has
        // held so far, and those to spare stay hidden by initData.
        if (i == cells_.size()) cells_.push_back(engine::create<processSingle>(pattern_->clone())), row_.content().add(cells_.back());
        processSingle& cell = *cells_[i];
        const size_t fromLeft = VeskDFIsRA() ? crafts.size() - 1 - i : i;
        cell.node().setVisible(true);
        // Measured from the right end, so space left over lies on the left. In a row 640 wide
        // three crafts take 621 and stand at 19, 226 and 433.
        cell.node().setPosition({width - cellWidth_ * float(crafts.size() - fromLeft), 0});
        // A newly opened craft takes the jump in any case, so the last of them wins; a studied one
        // takes it only while none is set.
        if (craft.isUnlock && !VeskDConfigGet(Config::processStudyView_unlock, craft.technologyID).value_or(false)) jump = int(i) + 1;
        else if (craft.isStudying && !jump) jump = int(i) + 1;
        cell.initData(craft.technologyID, processSingle::Page{entry_.quality, craft.lv, isRunningAction_});
        cell.btnDetail.setEnabled(!isRunningAction_);
    }
    placeRow(jump, crafts.size());
}

void processStudySingle::placeRow(int jump, size_t count) {
    constexpr float leastRange = 10, seconds = 0.05f;
    if (jump && range() > leastRange) {
        const float fromLeft = VeskDFPosX(float(int(count) + 1 - jump), float(count + 1));
        // The first cell gives 0 percent. With cells of 198 and a range of 350, fromLeft 2 gives
        // about 57 percent, and fromLeft 3 is cut from 113 to 100.
        row_.scrollToPercent(std::min(100.f, cellWidth_ * (fromLeft - 1) / range() * 100), seconds);
    } else {
        row_.scrollTo(VeskDFIsRA() ? ScrollView::Edge::Right : ScrollView::Edge::Left);
    }
    showArrows();
}

void processStudySingle::scrollBy(float way) {
    constexpr float seconds = 0.05f;
    if (range() <= 0) return;
    // offset().x falls below 0 as the row scrolls. At -100, with cells of 198 and a range of 350,
    // the right arrow leads to 298 / 350, about 85 percent, and the left one to -98, which is held
    // at 0.
    row_.scrollToPercent(std::clamp((way - row_.offset().x) / range() * 100, 0.f, 100.f), seconds);
}

void processStudySingle::showArrows() {
    constexpr float near = 8;
    left_.setVisible(-row_.offset().x > near);
    right_.setVisible(-row_.offset().x < range() - near);
    fadeBeyondEdge();
}

/// A craft that is half out of the page fades, rather than having its name cut.
void processStudySingle::fadeBeyondEdge() {
    constexpr float most = 255, gone = 0.5f;  // of its width
    for (const auto& cell : cells_) {
        const float left = cell->node().position().x + row_.offset().x;
        // This is negative for a cell wholly outside, and the clamp makes it 0. Three quarters
        // inside gives (0.75 - 0.5) / 0.5 = 0.5, so half of the full opacity; half inside or less
        // leaves nothing to see.
        const float inside = std::min(left + cellWidth_, row_.size().w) - std::max(left, 0.f);
        cell->node().setOpacity(std::clamp((inside / cellWidth_ - gone) / (1 - gone), 0.f, 1.f) * most);
    }
}
