/*
 * Decides whether an activity's opening is still new to the player by comparing its open count
 * with the one stored at the last tap. Clearing stores the present count in a change to the realm
 * and then posts the refreshes.
 */
#include "state/activities/activityCenterUICtrl.h"

#include "base/records/activities.h"
#include "state/activities/timetable.h"
#include "state/numberMap.h"

namespace {
struct SeenOpenings {
    static constexpr std::string_view name = "seenOpenings";
    NumberMap openCounts;  // by activity
    KEPT(openCounts)
};

/// The hegemon's card is no activity of its own.
int64_t bearerOfMark(int64_t id) { return id == gActivityCenterUIEnum::LEGEND_HEGEMON ? gActivityTimeActivityID::LEGEND_HEGEMON_6 : id; }
}  // namespace

bool activityCenterUICtrl::isHaveNewFlag(int64_t id) const {
    const timetable::Standing now = timetable::standingOf(realm(), bearerOfMark(id), realm().uid());
    const NumberMap& seen = player<SeenOpenings>().openCounts;
    // With 2 stored, the third opening brings the mark back. An activity without an entry counts
    // as new.
    return now.isOpen() && (!seen.contains(now.id) || seen.at(now.id) != now.openCount);
}

void activityCenterUICtrl::sendClearNewList2Msg(std::vector<int64_t> ids) {
    // Without this, ids that carry no mark would cause a needless change and refresh.
    std::erase_if(ids, [this](int64_t id) { return !isHaveNewFlag(id); });
    if (ids.empty()) return;
    Realm::running().perform("sendClearNewMsg", [ids](Realm& realm) -> ErrCode {
        for (const int64_t id : ids) {
            realm.player<SeenOpenings>().openCounts[bearerOfMark(id)] = timetable::standingOf(realm, bearerOfMark(id)).openCount;
            // Names the card's own id, not the bearer's under which the count is stored.
            realm.post(MESSAGE_SERVER_EVENT_COMMON_RED_POINT_REFRESH{id});
        }
        if (std::ranges::find_first_of(ids, harvestSeasonActivities) != ids.end()) realm.post(MESSAGE_HARVEST_SEASON_REDPOINT{});
        return 0;
    });
}
