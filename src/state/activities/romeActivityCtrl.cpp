#include "state/activities/romeActivityCtrl.h"

#include "base/constants/activityDef.h"
#include "state/activities/romanSouls.h"
#include "state/activities/timetable.h"
#include "state/kingdom/alliances.h"

static constexpr int64_t id = gActivityCenterUIEnum::ROME_ACTIVITY;

int romeActivityCtrl::getActivityState() const {
    return timetable::standingOf(realm(), id).isOpen() ? gRomeActivityState::OPEN : gRomeActivityState::CLOSE;
}

int romeActivityCtrl::getState() const {
    const bool isAttacked = areSoulsAttacking(realm()) && allianceIdOf(realm(), realm().uid());
    return isAttacked ? gAllianceRomeActivityState::RUNNING : gAllianceRomeActivityState::NOT_OPEN;
}

int romeActivityCtrl::getTimes() const { return timetable::standingOf(realm(), id).phase(1).round; }

std::optional<int64_t> romeActivityCtrl::queryQueue() const {
    const int64_t ends = timetable::standingOf(realm(), id).phase().ends;
    return ends ? std::optional(ends) : std::nullopt;
}

std::optional<int64_t> romeActivityCtrl::queryQueue(std::string_view key) const {
    const timetable::Running bout = timetable::standingOf(realm(), id).phase(1);
    const bool isLast = bout.round >= ROME_ACTIVITY_TOTAL_TIMES;
    return key == std::string_view(ROME_ACTIVITY_ATTACK_KEY) && bout.ends && !isLast ? std::optional(bout.ends) : std::nullopt;
}
