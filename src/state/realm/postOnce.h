#pragma once
#include <optional>
#include <type_traits>

#include "state/realm/realm.h"

/// Posts a message that only says "look again" once for all that changes together: an absence may hold hundreds of hunts.
template <class M>
requires std::is_empty_v<M>
void postOnce(Realm& realm) {
    static std::optional<uint64_t> waiting;  // since which generation
    if (waiting == realm.generation()) return;
    waiting = realm.generation();
    realm.afterSaving([] {
        waiting.reset();
        VeskDSendMessage(M{});
    });
}

/// The same, if that lord is the one who is logged in.
template <class M>
void postOnceTo(Realm& realm, Uid lord) {
    if (lord == realm.uid()) postOnce<M>(realm);
}
