#pragma once
#include "state/ctrl.h"

struct MarchRecord;

/// Which marches the player wants to see last, in the war list and in the watch tower.
struct MarchFilters {
    static constexpr std::string_view name = "marchFilters";
    bool single = false, mass = false, level = false, power = false, moveline = false;
    int64_t levelNum = 0, powerNum = 0;  // a castle's level, and a lord's power, below which he is of no interest
    KEPT(single, mass, level, power, moveline, levelNum, powerNum)
    bool operator==(const MarchFilters&) const = default;
};
/// Its kind is ticked, and its sender below every ticked threshold. Never a march of his own.
bool isFilteredOut(const Realm& realm, const MarchRecord& march);

class allianceWarSettingCtrl : public Ctrl {
public:
    bool isFilerSingle() const { return player<MarchFilters>().single; }
    bool isFilerMass() const { return player<MarchFilters>().mass; }
    bool isFilerLevel() const { return player<MarchFilters>().level; }
    bool isFilerPower() const { return player<MarchFilters>().power; }
    bool isFilerMoveLine() const { return player<MarchFilters>().moveline; }  // the map doesn't draw them either
    int64_t getFilerLevel() const { return player<MarchFilters>().levelNum; }
    int64_t getFilerPower() const { return player<MarchFilters>().powerNum; }
    /// At once; MESSAGE_ALLIACNE_WAR_SETTING. False when it could not be saved.
    bool updateSetting(const MarchFilters& filters);
};
