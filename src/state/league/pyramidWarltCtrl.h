#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

struct Legion;

namespace allianceltCtrl {
/// Whether a legion's place (1 to 4) is open to the player's alliance, or else which science opens it.
struct LegionUnlock {
    bool isUnlocked = false;
    int64_t science = 0;
    int level = 0;
};
LegionUnlock getLegionUnlock(int place);
}  // namespace allianceltCtrl

/// The league's table of times, and how it words them. It keeps nothing.
namespace pyramidWarltCtrl {
/// A live tournament would forbid what goes on beside it. None is held.
inline bool checkPwXianXiaSai(bool = false) { return true; }

/// When the battles of a round can be.
struct MatchTime {
    struct Moment {
        int week = 0, hour = 0;  // by the player's clock; week: 0 is Sunday
        std::string min, sec;    // of two digits
    };
    int number = 0, type = 0;  // from 1; gPyramidWarMatchTimeType
    Moment starttime, endtime;
    int member = 0;  // for a screen's own count of those who signed up
};
/// By number; the record at place n has number n + 1.
std::vector<MatchTime> getMatchtimeList();

/// "Friday 18:00 – 19:00"; the separator stands between the day and the hours. Empty for number 0. Not `weekly`: with the date of this
/// round's battle in place of the day.
std::string getWeedTimeStr(int number, bool weekly = true, std::string_view separator = " ");
/// The time of the legion's next battle, or the one that runs, with its date. Empty while it has none.
std::string getWeedTimeStrByData(const Legion& legion, std::string_view separator = " ");
/// The name of a gPinnacleGroupDef; any other number gives the regular season's.
std::string getGroupName(int group);
}  // namespace pyramidWarltCtrl
