#include "state/activities/ancientTreasureCtrl.h"

#include "app/records/activities.h"
#include "state/kingdom/cheats.h"

struct AncientTreasure {
    static constexpr std::string_view name = "ancientTreasure";
    bool areChestsOpen = false;
    KEPT(areChestsOpen)
};

bool ancientTreasureCtrl::isTreasureStageOpen() const { return player<AncientTreasure>().areChestsOpen; }

static const Cheat treasureStage("treasureStage", "open|close",
                                 "begins or ends the stage of the ancient treasure in which its chests can be had",
                                 [](Realm& realm, std::string word) -> ErrCode {
                                     if (word != "open" && word != "close") return Cheat::misused;
                                     realm.player<AncientTreasure>().areChestsOpen = word == "open";
                                     realm.post(MESSAGE_SERVER_ANCIENT_TREASURE_UPDATE{});
                                     return Cheat::done;
                                 });
