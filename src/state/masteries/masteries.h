#pragma once
#include <map>
#include <optional>

#include "base/records/city.h"
#include "state/realm/realm.h"

/// How far a player masters his buildings, and the drawings that he makes for it.
struct Masteries {
    static constexpr std::string_view name = "masteries";

    std::map<int64_t, Mastery> known;  // by mastery; a locked one is absent
    std::optional<DrawingRun> drawing;
    bool hasDrawn = false;  // the first run is the tutorial's, and is over in a moment
    KEPT(known, drawing, hasDrawn)
};

/// False while its building is below the level that a mastery of that level needs: it then gives nothing.
bool isMasteryInForce(const Realm& realm, Uid lord, int64_t mid, int level);
int64_t masteryPower(const Realm& realm, Uid lord);
/// The gBuffEffect of more drawings. In the edition that has no number for it, it is one of our own.
int64_t drawingOutputEffect();

// The requests, on the realm's side.
ErrCode unlockMastery(Realm& realm, int64_t mid);
ErrCode raiseMastery(Realm& realm, int64_t mid, int mode);
ErrCode assignMasteryStar(Realm& realm, int64_t mid, int64_t buffId);
ErrCode resetMastery(Realm& realm, int64_t mid);
ErrCode startDrawing(Realm& realm, int64_t seconds, const std::map<ItemId, int64_t>& tools);
ErrCode receiveDrawings(Realm& realm);
