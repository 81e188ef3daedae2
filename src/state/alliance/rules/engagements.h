#pragma once
#include <string>
#include <string_view>

#include "base/records/ids.h"

class Realm;

/// Why a member may not do something now. Without a text of its own the error's speaks for it.
struct Refusal {
    ErrCode err = 0;
    std::string_view text = {}, activity = {};  // keys: what he reads, and the name that stands in it
    explicit operator bool() const { return err != 0; }
    std::string words() const;
};

/// What keeps a lord in his alliance and his place until it is over. `way` is the gAPermission by which he would quit, be expelled, dismiss
/// it, hand it over, take it over or move.
Refusal engagementOf(const Realm& realm, Uid lord, int way);
