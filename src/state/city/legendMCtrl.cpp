#include "state/city/legendMCtrl.h"

#include "base/constants/buffDef.h"
#include "state/city/buffCtrl.h"
#include "state/city/buffs.h"
#include "state/developer/cheats.h"

std::vector<legendMCtrl::Achievement> legendMCtrl::isHaveKingdomAchieveData() const {
    std::vector<Achievement> achievements;
    for (const Buffs::Running& buff : player<Buffs>().running)
        if (buff.source == gBuffSource::KINGDOM_CHRONICLES)
            achievements.push_back({buff.buffid, buff.endTime, buff.time, buff.remaining() <= 0});
    return achievements;
}

static const Cheat achieve("achievement", "BUFF", "the kingdom has achieved something: 5070 and 5071 are such boosts",
                           [](Realm& realm, int64_t buff) -> ErrCode {
                               if (buff != 5070 && buff != 5071) return Cheat::misused;
                               startBuff(realm, buffFrom(buff, gBuffSource::KINGDOM_CHRONICLES));
                               return Cheat::done;
                           });
