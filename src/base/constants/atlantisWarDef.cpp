/*
 * Translates the buff effect a boss gives into the effect it switches on, one to one.
 */
#include "base/constants/atlantisWarDef.h"

#include "base/constants/buffDef.h"

std::optional<int> ATLANTIS_WAR_BOSS_ACTIVE_BUFF(int64_t buffEffect) {
    using namespace gBuffEffect;
    switch (buffEffect) {
        case APPOINT_DAMAGE_BOOST: return DAMAGE_BOOST;
        case APPOINT_CURE_SOLDIER_SPEED_BOOST: return CURE_SOLDIER_SPEED_BOOST;
        case RUINS_WAR_LOCK_PLAYER_SPEED_QUEUE: return RUINS_WAR_SPEED_QUEUE_LOCKED;
        case RUINS_WAR_LOCK_PLAYER_MOVE_CITY: return RUINS_WAR_MOVE_CITY_LOCKED;
        case ATLANTIS_WAR_JUDGE: return ATLANTIS_WAR_PALACE_TROOP_ATTACK_BOOST;
        // An empty optional keeps "no such buff" apart from every effect number.
        default: return {};
    }
}
