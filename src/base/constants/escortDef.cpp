/*
 * Settles the escort limits once, at the first call; a setting changed later has no effect.
 */
#include "base/constants/escortDef.h"

#include "base/constants/installation.h"
#include "engine/phone/phone.h"

const EscortLimits& gEscortLimits() {
    static const EscortLimits limits =
        escortLimits(engine::build() == engine::Build::Developer, !installationSetting("GAME_BACK_DOOR").empty());
    return limits;
}
