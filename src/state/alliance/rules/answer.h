#pragma once
#include "state/alliance/rules/allianceErrors.h"
#include "state/kingdom/alliances.h"

/// The whole work of a request that only asks: a member hears that message, and reads the rest from his controller.
template <class Message>
ErrCode answerMember(Realm& realm) {
    if (!allianceIdOf(realm, realm.uid())) return allianceErrors::notMember;
    realm.post(Message{});
    return gErrDef::Err_None;
}
