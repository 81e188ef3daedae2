#pragma once
#include <map>
#include <optional>

#include "app/records/city.h"
#include "state/realm/realm.h"

/// How far a player masters his buildings, and the drawings that he makes for it.
struct Masteries {
    static constexpr std::string_view name = "masteries";

    std::map<int64_t, Mastery> known;  // by mastery; a locked one is absent
    std::optional<DrawingRun> drawing;
    KEPT(known, drawing)
};

// The requests, on the realm's side.
ErrCode unlockMastery(Realm& realm, int64_t mid);
ErrCode raiseMastery(Realm& realm, int64_t mid, int mode);
ErrCode assignMasteryStar(Realm& realm, int64_t mid, int64_t buffId);
ErrCode resetMastery(Realm& realm, int64_t mid);
ErrCode startDrawing(Realm& realm, int64_t seconds, const std::map<ItemId, int64_t>& tools);
ErrCode receiveDrawings(Realm& realm);
