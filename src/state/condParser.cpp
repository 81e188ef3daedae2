#include "state/condParser.h"

#include "base/constants/textParserDef.h"
#include "state/alliance/allianceDesRead.h"
#include "state/alliance/allianceMsg.h"
#include "state/alliance/permissionCtrl.h"
#include "state/chat/chatCtrl.h"

bool condParser::verify(int condtype, int64_t condvalue) {
    switch (condtype) {
        case gCondType::allianceRank:
            return allianceDesRead::checkRank(int(condvalue));
        case gCondType::alliancePermission:
            return VeskDGetCtrl<permissionCtrl>().hasPlayerPermission(int(condvalue));
        case gCondType::playerInShiled:
            return VeskDGetCtrl<chatCtrl>().isShielded(condvalue);
        case gCondType::playerInAllianceShiled:
            return VeskDGetCtrl<allianceMsg>().isLordInShieldList(condvalue);
        case gCondType::allianceInShield:
            return VeskDGetCtrl<allianceMsg>().isAllianceInShieldList(condvalue);
        default:
            return false;
    }
}
