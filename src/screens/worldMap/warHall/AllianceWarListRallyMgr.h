#pragma once
#include "engine/object/object.h"
#include "screens/worldMap/marchLists/rallyRole.h"

/// One rally and what the player is in it, for a link in a chat.
class AllianceWarListRallyMgr : public engine::Object {
public:
    /// Without marches it reads them from the war hall. A rally that has gone changes nothing.
    void initData(int64_t indexID, const std::vector<March>& warHallData = {});
    /// He wants to take part: leads him to the rally's detail or to the reinforcements, or tells why he can't.
    void onPlusClick();
    /// Joins at once.
    void onAddArmy();
    const RallyRole& role() const { return role_; }

private:
    int64_t indexID_ = 0;
    QueueRoot* queueRoot_ = nullptr;
    March tableMainData_;
    RallyRole role_;
};
engine::Ref<AllianceWarListRallyMgr> getAllianceWarListRallyMgr(int64_t queueId);
