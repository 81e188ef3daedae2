#include "base/constants/cheatTypeDef.h"
#include "state/activities/timetable.h"
#include "state/alliance/mobilization/mobilizationltCtrl.h"
#include "state/alliance/mobilization/records.h"
#include "state/alliance/rules/allianceErrors.h"
#include "state/developer/cheats.h"

using namespace mobilization;
using namespace gMobilizationTaskStatus;

namespace {
const Cheat standingCheat("mobilization", "STANDING", "his standing in the mobilization, 1 to 6 (gMobilizationAliStatus); 0: the true one",
                          [](Realm& realm, int standing) -> ErrCode {
                              if (standing < 0 || standing > gMobilizationAliStatus::STATUS_NOT_JOIN_WHEN_START) return Cheat::misused;
                              changeRecord(realm, realm.uid()).standing = standing;
                              realm.post(MESSAGE_ALLIANCE_TASK_UPDATE_STATE{});
                              return Cheat::done;
                          });
const Cheat scoreCheat("mobilizationScore", "POINTS", "so many points are his alliance's in all",
                       [](Realm& realm, int64_t points) -> ErrCode {
                           const int64_t aid = allianceIdOf(realm, realm.uid());
                           if (!aid) return allianceErrors::notMember;
                           if (points < 0) return Cheat::misused;
                           changeBoard(realm, aid).score += points - mobilizationPointsOf(realm, aid);
                           realm.post(MESSAGE_ALLIANCE_TASK_UPDATE_SCORE{});
                           return Cheat::done;
                       });
const Cheat taskCheat("mobilizationTask", "TYPE [DONE]",
                      "that task stands first in his own list or on the board; one that he has is done so far",
                      [](Realm& realm, int64_t type, std::optional<int64_t> done) -> ErrCode {
                          const auto* task = mobilizationltCtrl::findTask(type);
                          if (!task || done.value_or(0) < 0 || done.value_or(0) > task->target) return Cheat::misused;
                          const int64_t aid = allianceIdOf(realm, realm.uid()), count = done.value_or(0);
                          if (!aid) return allianceErrors::notMember;
                          const HeldTask held{type, count, count == task->target ? TASK_STATUS_COMPLETE : TASK_STATUS_DOING};
                          Mobilized& record = changeRecord(realm, realm.uid());
                          if (!task->isShared()) {
                              std::erase_if(record.ownList, [=](const HeldTask& other) { return other.type == type; });
                              record.ownList.insert(record.ownList.begin(), held);
                          } else if (done && record.task.type == type) {
                              record.task = {type, count, held.status, record.task.ends};
                          } else {
                              changeBoard(realm, aid).places.front() = {type};
                          }
                          tellOwnList(realm, realm.uid());
                          realm.post(MESSAGE_ALLIANCE_TASK_UPDATE_EVENTS{});
                          return Cheat::done;
                      });
const Cheat logCheat("mobilizationLog", "COUNT", "adds so many lines to the log of his alliance's mobilization",
                     [](Realm& realm, int count) -> ErrCode {
                         constexpr int most = 10000;
                         const int64_t aid = allianceIdOf(realm, realm.uid());
                         if (!aid) return allianceErrors::notMember;
                         if (count < 1 || count > most) return Cheat::misused;
                         const auto members = membersOf(realm, aid);
                         const auto types = mobilizationltCtrl::taskTypes(true);
                         for (int i = 0; i < count; ++i)
                             writeLine(realm, aid, members[size_t(i) % members.size()], i % gMobilizationOperateType::OPERATE_BUYTIMES + 1,
                                       types[size_t(i) % types.size()]);
                         return Cheat::done;
                     });
const Cheat beginIt(gCheatTypeDef::CREATE_MOBILIZATION_ACTIVITY, "", "opens a mobilization", [](Realm& realm) -> ErrCode {
    timetable::bringTo(realm, activity, gActivityState::CLOSE);
    timetable::bringTo(realm, activity, gActivityState::OPEN);
    timetable::endPhase(realm, activity);  // the preparation
    return Cheat::done;
});
const Cheat nextPhase(gCheatTypeDef::CHANGE_MOBILIZATION_STATE, "", "ends the mobilization's phase", [](Realm& realm) -> ErrCode {
    timetable::endPhase(realm, activity);
    return Cheat::done;
});
const Cheat fewerMembers(gCheatTypeDef::CHANGE_MOBILIZATION_MEMBER, "MINMEMBER", "so many members are enough for the mobilization",
                         [](Realm& realm, int least) -> ErrCode {
                             if (least < MOBILIZATION_MIN_MEMBER) return Cheat::misused;
                             realm.kingdom<Season>().leastMembers = least;
                             realm.post(MESSAGE_ALLIANCE_TASK_UPDATE_STATE{});
                             return Cheat::done;
                         });
const Cheat soonerTasks(gCheatTypeDef::CHANGE_MOBILIZATION_REGENERATE, "TIME", "seconds until a deleted task of the board is replaced",
                        [](Realm& realm, int64_t seconds) -> ErrCode {
                            if (seconds < 1) return Cheat::misused;
                            realm.kingdom<Season>().newTaskAfter = seconds;
                            return Cheat::done;
                        });
}  // namespace
