#include "screens/worldMap/warHall/allianceWarBase.h"

#include "base/lists.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "state/worldMap/warHall/queueRoot.h"

void allianceWarBase::initQueue(float scrollH, bool isWar) {
    using namespace gAllianceQueueClassType;
    queueRoot_ = &mapCtrl().getQueueRootByWar(isWar);
    for (const int classType : {pvp, pve, pvp_def, pve_moving}) {
        auto& rows = queueDatas_[classType] = std::make_unique<allianceWarData>(classType, scrollH);
        rows->listen({[=, this](const Row* row, bool isDelete) { refreshByData(classType, row, isDelete); },
                      [=, this](const Row& row) { refreshSinggleByData(classType, row); }});
    }
}

void allianceWarBase::updateQueueScrollH(float scrollH) {
    for (const auto& [classType, rows] : queueDatas_) rows->updateQueueScrollH(scrollH);
}

/// What happens first stands first.
void allianceWarBase::initQueueData() {
    std::multimap<int64_t, int64_t> byTime;
    const auto& lines = queueRoot_->getAllWarHallQueue();
    for (const auto& [indexID, entry] : lines) byTime.emplace(entry.queues.empty() ? 0 : entry.queues.front().statusEndTime, indexID);
    for (const auto& [time, indexID] : byTime)
        if (const WarHall& entry = lines.at(indexID); allianceWarData* rows = getQueue(entry.newClassType))
            rows->dataLinkAdd(indexID, entry, true);
}

allianceWarData* allianceWarBase::getQueue(int classType) const { return valueIn(queueDatas_, classType).get(); }

/// To all classes: the one that it leaves forgets it, the new one takes it.
void allianceWarBase::dataLinkUpdate(int64_t indexID, const WarHall& entry) {
    for (const auto& [classType, rows] : queueDatas_) rows->dataLinkUpdate(indexID, entry);
}

void allianceWarBase::addWarBaseMsg(const baseView& target) {
    VeskDAddMessage<MESSAGE_ALLIACNE_WAR_MAIN_ADD_NEW>(&target, [this](auto& added) {
        allianceWarData* rows = getQueue(added.data.newClassType);
        if (rows && isOfOwnRoot(added.queueRoot)) rows->dataLinkAdd(added.indexID, added.data);
    });
    VeskDAddMessage<MESSAGE_ALLIACNE_WAR_MAIN_DELETE_NEW>(&target, [this](auto& removed) {
        allianceWarData* rows = getQueue(removed.data ? removed.data->newClassType : removed.newClassType);
        if (!rows || !isOfOwnRoot(removed.queueRoot)) return;
        if (removed.data) rows->dataLinkUpdate(removed.indexID, *removed.data);
        else rows->dataLinkDelete(removed.indexID);
    });
    VeskDAddMessage<MESSAGE_ALLIACNE_WAR_UPDATE_STATUS_NEW>(&target, [this](auto& changed) {
        if (isOfOwnRoot(changed.queueRoot)) dataLinkUpdate(changed.indexID, changed.data);
    });
    VeskDAddMessage<MESSAGE_ALLIACNE_WAR_MAIN_FILER_STATUS>(&target, [this](auto& filtered) {
        if (isOfOwnRoot(filtered.queueRoot)) dataLinkUpdate(filtered.indexID, filtered.data);
    });
}
