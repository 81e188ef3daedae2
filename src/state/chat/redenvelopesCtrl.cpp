#include "state/chat/redenvelopesCtrl.h"

#include "base/constants/wholeDefineItem.h"
#include "state/chat/rules/chatErrors.h"
#include "state/chat/rules/packets.h"

void redenvelopesCtrl::sendCheck(Uid, int64_t rid) {
    request("sendCheck", {rid}, [=](Realm& realm) -> ErrCode {
        if (!realm.has<ChatPacket>(rid)) return chatErrors::noPacket;
        const RedPacket packet = describePacket(realm, rid);
        if (packet.redEnvelopesType == gRedEnvelopesType::DROP_BOX_ACTIVITY) realm.post(MESSAGE_CHAT_SERVER_GET_DROP_BOX{packet});
        else realm.post(MESSAGE_CHAT_SERVER_GET_RED_PACKET{packet});
        return gErrDef::Err_None;
    });
}
void redenvelopesCtrl::sendClaim(int64_t rid) {
    request("sendClaim", {rid}, [=](Realm& realm) -> ErrCode {
        if (const ErrCode err = claimPacket(realm, realm.uid(), rid)) return err;
        const RedPacket packet = describePacket(realm, rid);
        if (packet.redEnvelopesType == gRedEnvelopesType::DROP_BOX_ACTIVITY) realm.post(MESSAGE_CHAT_SERVER_CLAIM_DROP_BOX{packet});
        else realm.post(MESSAGE_CHAT_SERVER_CLAIM_RED_PACKET{packet});
        return gErrDef::Err_None;
    });
}
