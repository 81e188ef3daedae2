// Pyramid and pavilion have no screens here: cheats bring about what the leisure centre shows of them.
#include "base/records/mainCity.h"
#include "state/city/exoticPavilionCtrl.h"
#include "state/city/pyramidCtrl.h"
#include "state/developer/cheats.h"

namespace {
ErrCode openPyramid(Realm& realm, int64_t free, std::optional<int64_t> copper) {
    if (free < 0 || copper.value_or(0) < 0) return Cheat::misused;
    realm.player<PyramidVisits>() = {.free = free, .copper = copper.value_or(0)};
    realm.post(MESSAGE_MAINCITYVIEW_UPDATE_LeisureCenter_VIEW{});
    realm.post(MESSAGE_MAINCITYVIEW_UPDATE_PYRAMID_ACTIVITY{});
    return Cheat::done;
}

ErrCode visitPavilion(Realm& realm, int rewardWaits, std::optional<int> stage, std::optional<int> step) {
    if (rewardWaits != 0 && rewardWaits != 1) return Cheat::misused;
    realm.player<PavilionVisit>() = {.rewardWaits = rewardWaits == 1, .stage = stage.value_or(1), .step = step.value_or(1)};
    realm.post(MESSAGE_SERVER_PAVILION_UPDATE_TIP{});
    return Cheat::done;
}

const Cheat pyramidCheat("pyramidVisits", "FREE [COPPER]", "opens the pyramid's doors, with so many free entries and coins", openPyramid);
const Cheat pavilionCheat("pavilion", "0|1 [STAGE STEP]", "a daily reward waits in the exotic pavilion (1) or is taken (0)", visitPavilion);
}  // namespace
