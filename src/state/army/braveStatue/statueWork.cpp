/*
 * Finds the running work of the statue by trying its three queue types in turn, and tells the city
 * when that work has changed. Without a statue there is no cell to show, so nothing is posted.
 */
#include "state/army/braveStatue/statueWork.h"

#include "base/constants/buildDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/records/city.h"
#include "state/city/city.h"
#include "state/queues/queues.h"

const Queue* statueWorkOf(const Realm& realm) {
    using namespace gQueueTypeDef;
    for (const int64_t type : {glorious_upgrade, craft_study, armor_forging})
        if (const Queue* running = realm.player<Queues>().find(type)) return running;
    return nullptr;
}

void tellStatueWork(Realm& realm) {
    if (const BuildCell* statue = realm.player<City>().highest(BUILDID::STAR_BRAVE_STATUE))
        realm.post(MESSAGE_CITY_CELL_CHANGED{statue->index});
}
