#include "state/wars/nebulaActivityCtrl.h"

#include "base/constants/mapDef.h"
#include "base/records/city.h"
#include "state/activities/activityAnswers.h"
#include "state/developer/cheats.h"
#include "state/kingdom/periods.h"

namespace {
constexpr int highestLevel = 10;

struct NebulaTower {
    static constexpr std::string_view name = "nebulaTower";
    int level = 1;
    KEPT(level)
};

void setLevel(Realm& realm, int level) {
    realm.kingdom<NebulaTower>().level = level;
    realm.post(MESSAGE_SERVER_UPDATE_BUILD_CAN_UPGRADE{});
}

const Turn towerRises(Period::Week, [](Realm& realm) {
    if (const int level = realm.read<NebulaTower>(Realm::wholeKingdom).level; level < highestLevel) setLevel(realm, level + 1);
});

const Cheat towerLevel("nebulaTower", "LEVEL", "sets the level of the kingdom's nebula tower, 0 to 10",
                       [](Realm& realm, int level) -> ErrCode {
                           if (level < 0 || level > highestLevel) return Cheat::misused;
                           setLevel(realm, level);
                           return Cheat::done;
                       });
}  // namespace

int nebulaTowerLevel(const Realm& realm) { return realm.read<NebulaTower>(Realm::wholeKingdom).level; }

int nebulaActivityCtrl::getTowerLv() const { return nebulaTowerLevel(realm()); }
bool nebulaActivityCtrl::isNebulaActivityOpen() const { return activityAnswers::holds("nebulaActivityCtrl.isNebulaActivityOpen"); }
int nebulaActivityCtrl::getKingdomRegionType() const { return int(activityAnswers::number("nebulaActivityCtrl.getKingdomRegionType")); }

int nebulaTowerLvDesRead::getMonsterMaxLv(int) { return gMaxNpcLevel; }
