#include "state/queues/queueCtrl.h"

#include "app/constdef/constValue.h"
#include "app/constdef/errDef.h"
#include "app/constdef/gameIDDef.h"
#include "app/constdef/queueTypeDef.h"
#include "app/constdef/wholeDefine.h"
#include "state/city/buildLogic.h"
#include "state/city/city.h"
#include "state/city/goldPrices.h"
#include "state/items/backpackCtrl.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/possessions.h"
#include "state/queues/queues.h"

std::optional<Queue> queueCtrl::queryQueue(int64_t type) const {
    if (const Queue* queue = player<Queues>().find(type)) return *queue;
    if (const int64_t until = player<City>().builderUntil; type == gQueueTypeDef::charge_build_queue && until > serverTime())
        return Queue{.qtype = type, .totaltime = gConstValue::OPEN_BUILD_CHARGE_QUEUE_TIME, .endTime = until};
    return {};
}

bool queueCtrl::isNeedReqHelp(int64_t) const { return false; }

bool queueCtrl::isHospitalQueue(int64_t type) const {
    using namespace gQueueTypeDef;
    return type == hostpital_queue || type == radiance_war_hostpital_queue || type == atlantis_war_hostpital_queue || type == nebula_war_hostpital_queue;
}

static ErrCode useTools(Realm& realm, Queue& queue, const std::vector<ItemStack>& items) {
    const auto usable = VeskDGetCtrl<backpackCtrl>().getSpeedUpItemList(queue.qtype);
    int64_t saved = 0;
    for (const ItemStack& item : items) {
        const auto owned = std::ranges::find(usable, item.id, &ItemStack::id);
        if (owned == usable.end()) return gErrDef::Err_SPEED_ITEM_TYPE_ERROR;
        if (item.count < 1 || item.count > owned->count) return gErrDef::Err_ITEM_IS_NOT_ENOUGH;
        saved += backpackltCtrl::getSpeedUpSeconds(item.id) * item.count;
    }
    if (saved <= 0) return gErrDef::Err_SPEED_ITEM_TYPE_ERROR;
    spend(realm, items);
    queue.endTime -= saved;
    return gErrDef::Err_None;
}

void queueCtrl::speedUpQueueReq(int64_t type, int kind, std::vector<ItemStack> items) {
    request("speedUpQueueReq", {type, kind}, [=](Realm& realm) -> ErrCode {
        Queue* queue = realm.player<Queues>().find(type);
        if (!queue) return gErrDef::Err_QUEUE_NOT_FOUND;
        if (kind == SPEEDUP_TYPE::FREE) {
            if (queue->remaining() > buildLogic::getFreeSpeedUpTime()) return gErrDef::Err_QUEUE_FREE_TIME_NOT_REACH;
        } else if (kind == SPEEDUP_TYPE::GOLD) {
            const int64_t price = goldForTime(queue->remaining());
            if (countOf(realm, gIDDef::GOLD) < price) return gErrDef::Err_GOLD_NOT_REACH;
            spend(realm, {{gIDDef::GOLD, price}});
        } else {
            if (const ErrCode refused = useTools(realm, *queue, items)) return refused;
            realm.post(MESSAGE_ITEM_SPEED_UP_BACK{type});
            if (queue->remaining() > 0) return gErrDef::Err_None;
        }
        finishQueue(realm, type);
        return gErrDef::Err_None;
    });
}

void queueCtrl::cancelQueueReq(int64_t type) {
    request("cancelQueueReq", {type}, [=](Realm& realm) -> ErrCode {
        if (!realm.player<Queues>().find(type)) return gErrDef::Err_QUEUE_NOT_FOUND;
        return cancelQueue(realm, type) ? gErrDef::Err_None : gErrDef::Err_QUEUE_CANNOT_CANCEL;
    });
}
