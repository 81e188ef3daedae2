#pragma once
#include "state/ctrl.h"

/// How often a lord has made an exchange this week, by its index.
int64_t exchangesMade(const Realm& realm, Uid lord, int64_t index);
void countExchanges(Realm& realm, Uid lord, int64_t index, int64_t count);

/// Counts what the feasts of new kingdoms offer only so often.
class newKingRisesCtrl : public Ctrl {
public:
    int64_t getExchangeNum(int64_t index) const { return exchangesMade(realm(), realm().uid(), index); }
};
