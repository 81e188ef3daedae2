#pragma once
#include <map>
#include <memory>

#include "screens/worldMap/marchLists/allianceWarData.h"
#include "ui/baseView.h"

class QueueRoot;

/// What a screen with the war list stands on: the rows of each class, filled from the war hall and kept up to date by its messages.
class allianceWarBase {
public:
    virtual ~allianceWarBase() = default;

protected:
    using Row = allianceWarData::Row;
    /// The rows' hooks. `isDelete`: the cell of that row is no longer right.
    virtual void refreshByData(int /*classType*/, const Row* /*row*/, bool /*isDelete*/) {}
    virtual void refreshSinggleByData(int /*classType*/, const Row& /*row*/) {}

    /// First of all, in the screen's constructor.
    void initQueue(float scrollH, bool isWar = false);
    void updateQueueScrollH(float scrollH);
    void initQueueData();  // calls no hook
    allianceWarData* getQueue(int classType) const;
    /// Once the list is ready. The subscriptions end with the view.
    void addWarBaseMsg(const baseView& target);
    bool isOfOwnRoot(const QueueRoot* root) const { return !root || root == queueRoot_; }

    QueueRoot* queueRoot_ = nullptr;

private:
    void dataLinkUpdate(int64_t indexID, const WarHall& entry);
    std::map<int, std::unique_ptr<allianceWarData>> queueDatas_;  // by gAllianceQueueClassType
};
