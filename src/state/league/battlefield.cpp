#include "state/league/battlefield.h"

#include "app/constdef/mapDef.h"
#include "state/league/leagueErrors.h"
#include "state/worldmap/mapMode.h"

int64_t leagueMapOf(int64_t one, int64_t other) {
    const auto& maps = GAME_KINGDOM_ID_ASSIGN::PYRAMID;
    return maps.START + std::min(one, other) % 10000;
}
bool isInLeagueBattle(const Realm& realm, Uid lord) { return realm.read<MapMode>(lord).ground == gPlayerBattleGround::PYRAMID; }
double leagueJoinRate(const Realm&, Uid) { return 0; }
ErrCode enterLeagueBattle(Realm&, Uid) { return leagueErrors::noBattle; }
ErrCode leaveLeagueBattle(Realm&, Uid) { return leagueErrors::noBattle; }
void forgetLeagueResult(Realm&, Uid) {}
