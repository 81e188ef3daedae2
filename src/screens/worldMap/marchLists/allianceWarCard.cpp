/*
 * Works out what a march means to the player's alliance and runs what the kinds of war row share:
 * the line shown, its countdown and its refills. initData copies the line's first march and starts
 * a timer; each tick of openTimeUp redraws the countdown from that copy and, when the throttle
 * says so, calls initData again. setScroll has to come first, because initData reads the war hall
 * through the pointer stored there.
 */
#include "screens/worldMap/marchLists/allianceWarCard.h"

#include "base/constants/allianceDef.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "state/worldMap/mapUtil.h"
#include "state/worldMap/warHall/queueRoot.h"
#include "ui/timers.h"

using namespace gAWarViewMemberType;

MarchSides sidesOf(const QueueRoot& root, const March& march) {
    MarchSides sides{.target = march.to};
    // Has to precede the alliance test below: with a working captain the march is judged by where
    // he comes from, no longer by its own goal.
    if (const auto captain = root.getWorkingCaptainQueue(march)) sides.target = captain->from, sides.hasCapture = true;
    const int64_t self = root.getOwnTeamID(), target = kingdomMapUtil::getTargetAid(sides.target, march.aid, self);
    const bool comesFromUs = march.aid == self || root.isOurs(march.from), leadsToUs = target == self || root.isOurs(sides.target);
    // A march of alliance 9 on a target of alliance 9 counts as help even if the player is in 7.
    // ATTACKER and DEFENDER can't both apply further down, since coming from us and leading to us
    // is already help.
    const bool helps = march.aid == target || (comesFromUs && leadsToUs);
    sides.relation = helps ? HELPER : comesFromUs ? ATTACKER : leadsToUs ? DEFENDER : NONE;
    return sides;
}

// NONE falls through to the defender's colour here, and likewise in the words and icons below.
engine::Colour colourOfRelation(int relation) {
    return relation == HELPER     ? engine::Colour{50, 180, 0}
           : relation == ATTACKER ? engine::Colour{216, 8, 8}
                                  : engine::Colour{55, 180, 190};
}
engine::Colour wordColourOfRelation(int relation) {
    return relation == HELPER ? colours::good : relation == ATTACKER ? colours::missing : colours::link;
}
std::string_view iconOfMember(int memberType) {
    return memberType == HELPER ? "icon_king_support" : memberType == ATTACKER ? "icon_alliancewar_attacker" : "icon_alliancewar_defender";
}

void allianceWarCard::setScroll(engine::ScrollView&, QueueRoot& queueRoot) { queueRoot_ = &queueRoot; }

void allianceWarCard::initData(int64_t indexID) {
    indexID_ = indexID;
    const WarHall* line = queueRoot_->getWarHallData(indexID);
    // front() below needs at least one march, so a line that is gone or empty ends here and the
    // row stops ticking.
    if (!line || line->queues.empty()) return stopTimer();
    isFilter_ = line->isFilter;
    // Set before showMarches, so that shownMarch() already gives the new march while the row is
    // drawn.
    march_ = line->queues.front();
    throttle_.refreshed();
    showMarches(line->queues);
    // timer_ is 0 while none runs; a row that is filled again keeps the timer it has.
    if (!timer_) timer_ = VeskdCreateTimer(id(), [this](float dt) { openTimeUp(dt); });
    openTimeUp(0);
}

void allianceWarCard::updateData(int64_t indexID) {
    if (needRefresh()) initData(indexID);
}

void allianceWarCard::resetData() {
    stopTimer();
    march_.reset();
}

// The id becomes 0 in the same step, which lets a later initData start a new timer.
void allianceWarCard::stopTimer() { VeskDManagerRemoveTimer(id(), std::exchange(timer_, 0)); }

void allianceWarCard::openTimeUp(float dt) {
    if (march_) {
        const int64_t left = queueTimeUtil::getRemainTime(*march_);
        state_.setText(left > 0 ? i18n(countdownKey(*march_), {{"time", VeskDConvertSecondToString(double(left))}})
                                : i18n("Battlefield_queue_text_006"));
    }
    // Comes last, because initData replaces march_ and calls openTimeUp(0) itself.
    if (throttle_.isDue(dt)) initData(indexID_);
}

void allianceWarCard::showBlackWarnning(bool shown) {
    if (!warning_ && !shown) return;
    if (!warning_) {
        constexpr float withinCorners = 14;  // which are round
        warning_ = engine::create<engine::Image>();
        warning_->setFrame("frame_sheer_red_01");
        warning_->setSize({card_.size().w - withinCorners, card_.size().h - withinCorners});
        warning_->setPosition(card_.position());
        touchLayer_.add(warning_, 1);
    }
    warning_->setVisible(shown);
    // Rows are used again: without this, showing the frame twice would run two endless tints on
    // it.
    warning_->stopActions();
    if (!shown) return;
    using namespace engine;
    warning_->run(forever(sequence({tintBy(1, {-1, -1, -1}), delay(1), delay(0.5f), tintBy(1, {1, 1, 1}), delay(1)})));
}
