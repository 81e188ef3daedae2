#include "state/items/exchangeDataModuleAPI.h"

#include "base/constants/activityDef.h"
#include "base/constants/errDef.h"
#include "base/records/items.h"
#include "engine/store/table.h"
#include "state/activities/newKingRisesCtrl.h"
#include "state/activities/timetable.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/possessions.h"
#include "state/worldMap/marches/errand.h"

namespace {
const engine::Table<Exchange> exchanges("exchanges");

ErrCode makeExchange(Realm& realm, Uid lord, const Exchange* wanted, int64_t count) {
    if (!wanted || count < 1) return gErrDef::Err_ILLEGAL_PARAMS;
    if (wanted->limit && exchangesMade(realm, lord, wanted->index) + count > *wanted->limit) return gErrDef::Err_ITEM_USE_COUNT_IS_LIMIT;
    for (const ItemStack& cost : wanted->useItem)
        if (countOf(realm, lord, cost.id) / cost.count < count) return gErrDef::Err_ITEM_IS_NOT_ENOUGH;
    if (const ErrCode err = whyUseless(realm, lord, wanted->result, count)) return err;
    spend(realm, lord, wanted->useItem, count);
    gainShown(realm, lord, wanted->result, count);
    countExchanges(realm, lord, wanted->index, count);
    return gErrDef::Err_None;
}

/// While the lords collect maps, monsters carry tokens too.
const DeedListener monstersCarryTokens(gDeed::HUNT, [](Realm& realm, const DoneDeed& done) {
    constexpr ItemId token = 828001;
    if (done.lord != realm.uid() || !timetable::isOpen(realm, gActivityTimeActivityID::COLLECT_SALARY_ACTIVITY, done.lord)) return;
    if (const int64_t found = realm.roll(0, 2)) gainShown(realm, done.lord, {{token, found}});
});
}  // namespace

void Exchange::read(const engine::Cells& cells) {
    int64_t most = 0;
    cells(NAMED(exchangeID, index, useItem, result)), cells("limit", most);
    if (most) limit = most;
}

std::vector<Exchange> exchangeDataModuleAPI::getExchangeList(ItemId token) const {
    std::vector<Exchange> list;
    for (const Exchange& each : exchanges.rows())
        if (!each.useItem.empty() && each.useItem.front().id == token) list.push_back(each);
    return list;
}

void exchangeDataModuleAPI::exchange(int64_t exchangeID, int64_t count) {
    request("exchange", {exchangeID, count}, [=](Realm& realm) {
        const Exchange* wanted = exchanges.find(exchangeID);
        const ErrCode err = makeExchange(realm, realm.uid(), wanted, count);
        MESSAGE_ITEM_EXCHANGE_REFRESH answer{.err = err};
        if (!err && !wanted->result.empty()) answer.result = {wanted->result.front().id, wanted->result.front().count * count};
        realm.post(answer);
        return err;
    });
}
