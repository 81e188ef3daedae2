/*
 * Keeps the ids of the marches in the alliance's war list and sends the city a message when that
 * set turns from empty to filled or back. Registering starts from a clean state, copies the
 * current list and then follows the add and delete messages. All listeners share one owner key, so
 * they are removed together.
 */
#include "screens/city/buildings/cityBuildData.h"

#include "base/gameMessageManager.h"
#include "base/records/alliance.h"
#include "base/records/mainCity.h"
#include "base/records/worldmap.h"
#include "engine/time/clock.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "state/worldMap/warHall/queueRoot.h"

static const engine::OwnerId listener = engine::ownerKey("cityBuildData");

void CityBuildData::registerMessageListener() {
    // Drops earlier listeners and ids first, so registering twice doesn't handle a message twice.
    removeAll();
    initAllianceWarQueue();
    VeskDAddMessage<MESSAGE_ALLIACNE_WAR_MAIN_ADD_NEW>(listener, [this](auto& march) { sMsgWarMainAdd(march.queueID); });
    VeskDAddMessage<MESSAGE_ALLIACNE_WAR_MAIN_DELETE_NEW>(listener, [this](auto& march) { sMsgWarMainDelete(march.queueID); });
    VeskDAddMessage<MESSAGE_ALLIACNE_WAR_MAIN_REFRESH, MESSAGE_ALLIANCE_QUIT_SUCCESS>(listener, [this](auto&) { cleanFighting(); });
}
bool CityBuildData::isListening() const { return VesDHasMessageByTarget(listener); }
void CityBuildData::removeMessageListener() { VeskDRemoveMessageByTarget(listener); }
void CityBuildData::removeAll() {
    removeMessageListener();
    allianceWarQueue_.clear();
    // Empty differs from both true and false, so the next announce() sends in either case.
    isShowFighting_.reset();
}

void CityBuildData::initAllianceWarQueue() {
    for (const auto& [indexID, line] : mapCtrl().getQueueRootByWar().getAllWarHallQueue())
        for (const March& march : line.queues) allianceWarQueue_.insert(march.id);
}

void CityBuildData::sMsgWarMainAdd(int64_t queueID) {
    if (!queueID) return;
    allianceWarQueue_.insert(queueID);
    announce();
}
void CityBuildData::sMsgWarMainDelete(int64_t queueID) {
    if (!queueID) return;
    allianceWarQueue_.erase(queueID);
    announce();
}

void CityBuildData::announce() {
    // With two marches in the set, deleting one leaves the answer true and sends nothing; deleting
    // the second makes it false and sends.
    if (isShowFighting_ == getIsFighting()) return;
    isShowFighting_ = getIsFighting();
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_UPDATE_HALLOFWAR_VIEW{});
}

void CityBuildData::cleanFighting() {
    allianceWarQueue_.clear();
    // Recorded as said, so a late delete of a cleared march stays silent while a new march is
    // announced again.
    isShowFighting_ = false;
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_UPDATE_HALLOFWAR_VIEW{});
}
