#include <algorithm>
#include <charconv>

#include "base/constants/cheatTypeDef.h"
#include "state/activities/activityTimeRead.h"
#include "state/activities/timetable.h"
#include "state/developer/cheats.h"

namespace {
constexpr int64_t longest = 3650 * span::day;

bool isActivity(int64_t id) { return 8'000'000 <= id && id < 10'000'000; }
bool isLength(int64_t seconds) { return 0 < seconds && seconds <= longest; }
bool hasEnd(const Realm& realm, int64_t id) { return timetable::standingOf(realm, id).phase().ends != 0; }

std::optional<int> stateNamed(std::string_view word) {
    if (word == "close") return gActivityState::CLOSE;
    if (word == "prepare") return gActivityState::PREPARE;
    if (word == "open") return gActivityState::OPEN;
    if (word == "calculate") return gActivityState::CALCULATE;
    return {};
}

std::optional<int64_t> numberIn(std::string_view word) {
    int64_t number = 0;
    const auto [end, fault] = std::from_chars(word.data(), word.data() + word.size(), number);
    return fault == std::errc{} && end == word.data() + word.size() ? std::optional(number) : std::nullopt;
}

/// What may follow the state.
struct Wishes {
    std::optional<int64_t> seconds;
    std::vector<int64_t> stages;
    timetable::Parameters parameters;

    bool take(std::string_view word) {
        const size_t sign = word.find('=');
        const std::string name(sign == word.npos ? "" : word.substr(0, sign));
        const auto number = numberIn(sign == word.npos ? word : word.substr(sign + 1));
        const bool isTime = name.empty() || name == "stage";
        if (!number || (isTime && !isLength(*number))) return false;
        if (name.empty()) seconds = number;
        else if (name == "stage") stages.push_back(*number);
        else parameters[name] = *number;
        return true;
    }
};

/// With all that its card needs besides.
void grant(Realm& realm, int64_t id, int state, Wishes wishes) {
    const activityTimeRead::Row row = activityTimeRead::rowOf(id);
    const timetable::Standing before = timetable::standingOf(realm, id);
    if (row.curState && !before.parameter("curState")) wishes.parameters.emplace("curState", row.curState);
    if (row.phase && !before.parameter("phase")) wishes.parameters.emplace("phase", row.phase);
    for (const auto& [name, value] : wishes.parameters) timetable::setParameter(realm, id, name, value);
    timetable::bringTo(realm, id, state, wishes.seconds, wishes.stages);
    if (row.opensWith) grant(realm, row.opensWith, state, wishes);
}

const Cheat activity("activity", "ID open|prepare|calculate|close [SECONDS] [stage=SECONDS...] [PARAMETER=NUMBER...]",
                     "brings any activity into that state",
                     [](Realm& realm, int64_t id, std::string word, std::vector<std::string> more) -> ErrCode {
                         const auto state = stateNamed(word);
                         Wishes wishes;
                         const auto take = [&](const std::string& wish) { return wishes.take(wish); };
                         if (!isActivity(id) || !state || !std::ranges::all_of(more, take)) return Cheat::misused;
                         grant(realm, id, *state, wishes);
                         return Cheat::done;
                     });

const Cheat phase("phase", "ID [COUNT]", "ends a running activity's innermost phase, so many times",
                  [](Realm& realm, int64_t id, std::optional<int> count) -> ErrCode {
                      constexpr int most = 1000;
                      if (!hasEnd(realm, id) || count.value_or(1) < 1 || count > most) return Cheat::misused;
                      for (int i = 0; i < count.value_or(1); ++i) timetable::endPhase(realm, id);
                      return Cheat::done;
                  });

const Cheat strongestLord(gCheatTypeDef::CHANGE_LORD_ACTIVITY_STATE, "", "opens the strongest lord's contest, or ends its phase",
                          [](Realm& realm) {
                              constexpr int64_t id = gActivityCenterUIEnum::STRONGEST_LORD;
                              if (hasEnd(realm, id) && timetable::standingOf(realm, id).isOpen()) timetable::endPhase(realm, id);
                              else timetable::bringTo(realm, id, gActivityState::OPEN);
                              return Cheat::done;
                          });

const Cheat phaseLeft("phaseLeft", "ID SECONDS", "sets what is left of a running activity's innermost phase",
                      [](Realm& realm, int64_t id, int64_t seconds) -> ErrCode {
                          if (!hasEnd(realm, id) || !isLength(seconds)) return Cheat::misused;
                          timetable::setTimeLeft(realm, id, seconds);
                          return Cheat::done;
                      });
}  // namespace
