#pragma once

/// The castle levels from which on one may speak.
namespace kingdomSettingAPI {
struct Gate {
    bool isAllowed = true;
    int level = 1;  // that it needs
};
Gate canChatInWorld();
Gate canChatInAlliance();
Gate canLeaveMsgInAlliance();
Gate canUseKingdomBugle();
Gate canSendChatMail();
}  // namespace kingdomSettingAPI
