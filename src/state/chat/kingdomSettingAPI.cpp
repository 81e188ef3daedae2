#include "state/chat/kingdomSettingAPI.h"

#include "base/constants/chatTypeDef.h"
#include "state/chat/rules/chatGates.h"
#include "state/developer/cheats.h"
#include "state/kingdom/lords.h"

static kingdomSettingAPI::Gate gateAt(int level) {
    const Realm& realm = Realm::seen();
    return {castleLevelOf(realm, realm.uid()) >= level, level};
}
kingdomSettingAPI::Gate kingdomSettingAPI::canChatInWorld() { return gateAt(chatGates(Realm::seen()).world); }
kingdomSettingAPI::Gate kingdomSettingAPI::canChatInAlliance() { return gateAt(chatGates(Realm::seen()).alliance); }
kingdomSettingAPI::Gate kingdomSettingAPI::canLeaveMsgInAlliance() { return gateAt(chatGates(Realm::seen()).board); }
kingdomSettingAPI::Gate kingdomSettingAPI::canUseKingdomBugle() { return gateAt(chatGates(Realm::seen()).horn); }
kingdomSettingAPI::Gate kingdomSettingAPI::canSendChatMail() { return gateAt(chatGates(Realm::seen()).mail); }

int chatGateOf(const Realm& realm, int chatChannel) {
    using namespace gChatChannel;
    const ChatGates& gates = chatGates(realm);
    switch (chatChannel) {
        case KINGDOM:
            return gates.world;
        case ALLIANCE:
            return gates.alliance;
        case ALLIANCEMSG:
            return gates.board;
        case MAIL:
        case CHATROOM:
            return gates.mail;
        default:
            return 1;
    }
}

static const Cheat chatLevel("chatLevel", "LEVEL", "speaking anywhere needs a castle of that level; 0: the usual ones",
                             [](Realm& realm, int level) -> ErrCode {
                                 if (level < 0) return Cheat::misused;
                                 realm.kingdom<ChatGates>() = level ? ChatGates{level, level, level, level, level} : ChatGates{};
                                 return Cheat::done;
                             });
