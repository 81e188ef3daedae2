#pragma once
#include "state/ctrl.h"

/// Who rules a kingdom, by its id. The leader whose alliance took the throne stands in until he has named a king.
struct Throne {
    static constexpr std::string_view name = "throne";
    Uid king = 0, proxy = 0;
    KEPT(king, proxy)
};
bool isProxyKing(const Realm& realm, Uid lord);

/// The throne of the player's kingdom.
class KWKingdomCtrl : public Ctrl {
public:
    bool isProxyKing() const;
    /// One of his alliance, or he himself: MESSAGE_SERVER_KINGDOMWAR_KINGDOMUSR_CHANGED.
    void appiontKing(Uid uid);
};
