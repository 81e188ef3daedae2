#pragma once
#include "app/constdef/errDef.h"
#include "state/ctrl.h"
#include "state/items/possessions.h"

/// Fragments of treasure maps, for which players ask each other in the chat.
class collectSalaryCtrl : public Ctrl {
public:
    /// Whether the player can give that fragment to who asked for it; `indexID`: the wish's number.
    void reqGetSendCheckData(Uid recUid, ItemId fragmentID, int64_t indexID) {
        request("reqGetSendCheckData", {recUid, fragmentID, indexID}, [fragmentID](Realm& realm) {
            const bool hasIt = countOf(realm, realm.uid(), fragmentID) > 0;
            return hasIt ? gErrDef::ERR_MODULE_SWITCH_CLOSE : gErrDef::Err_ITEM_IS_NOT_ENOUGH;  // there is nobody yet who takes it
        });
    }
};
