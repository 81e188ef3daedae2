#include "state/wars/conquestWarCtrl.h"

#include "base/constants/buffDef.h"
#include "base/constants/conquestWarDef.h"
#include "base/records/city.h"
#include "state/descriptions/cityEffectInfoRead.h"
#include "state/developer/cheats.h"
#include "state/kingdom/effects.h"

namespace {
struct ConquestVictory {
    static constexpr std::string_view name = "conquestVictory";
    int64_t ends = 0;
    KEPT(ends)
};

const LordEvent boostsEnd("conquestBoostsEnd",
                          [](Realm& realm, Uid lord, int64_t) { realm.postTo(lord, MESSAGE_MAINCITYVIEW_CITYBUFF_DISAPPEAR{}); });

const EffectSource victorsBoosts([](const Realm& realm, Uid lord, EffectSum& sum) {
    if (realm.read<ConquestVictory>(lord).ends <= realm.now()) return;
    for (const auto& boost : cityEffectInfoRead::getKingBattleInfoInfo()) sum.add(gBuffSource::CONQUESTWAR, boost.effect, boost.value);
});

const Cheat winConquest("conquestWon", "[SECONDS]", "his kingdom has won the conquest war: its boosts run for two days, or so long",
                        [](Realm& realm, std::optional<int64_t> seconds) -> ErrCode {
                            const int64_t ends = realm.now() + seconds.value_or(CONQUESTWAR_WIN_BUFF_LASTTIME);
                            realm.player<ConquestVictory>().ends = ends;
                            boostsEnd.at(realm, ends, realm.uid());
                            realm.post(MESSAGE_MAINCITYVIEW_CITYBUFF_ADD{});
                            return Cheat::done;
                        });
}  // namespace

int64_t conquestWarCtrl::getConquestWarWinBuffLefttime() const {
    return std::max<int64_t>(0, player<ConquestVictory>().ends - realm().now());
}
