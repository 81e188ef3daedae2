#pragma once
#include "state/realm/realm.h"

/// The castle levels from which on one may speak.
struct ChatGates {
    static constexpr std::string_view name = "chatGates";
    int world = 1, alliance = 1, board = 1, horn = 3, mail = 1;
    KEPT(world, alliance, board, horn, mail)
};
inline const ChatGates& chatGates(const Realm& realm) { return realm.kingdom<ChatGates>(); }
int chatGateOf(const Realm& realm, int chatChannel);
