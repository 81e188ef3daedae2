/*
 * Shows how many fallen soldiers can still be revived and sends the requests to revive them. One
 * class serves both the tree and the springs: roll_ is a pointer to the member of Fallen that it
 * reads, and the same pointer picks the message that answers. Counts come from the roll at the
 * time of the call, so nothing here needs refreshing.
 */
#include "state/army/resurrectionCtrl.h"

#include "base/constants/activityDef.h"
#include "base/lists.h"
#include "base/records/city.h"

int revivalCtrl::getResurrectionState() const {
    return roll().isOpen() ? gResurrectionActivityState::OPEN : gResurrectionActivityState::CLOSE;
}

int64_t revivalCtrl::getNextResurrectionArmyCount() const {
    const Revival next = singleRevivalOf(roll());
    return next.count - next.base;
}

revivalCtrl::Quick revivalCtrl::getQuickResurrectionInfo() const {
    const Revival quick = quickRevivalOf(roll());
    return {quick.count, quick.base, quick.rate, quick.items};
}

// Zero once it has closed, not a negative time.
int64_t revivalCtrl::getOpenLefttime() const { return std::max<int64_t>(0, roll().closes - serverTime()); }

std::vector<revivalCtrl::History> revivalCtrl::getResurrectionHistory() const {
    std::vector<History> history;
    for (const auto& [id, lost] : roll().lost) {
        // Pairs the fallen of a troop with those of them who still wait; the difference has been
        // revived.
        history.push_back({id, lost, valueIn(roll().waiting, id)});
    }
    return history;
}

void revivalCtrl::revive(std::string_view name, bool isQuick) {
    request(name, {}, [roll = roll_, isQuick](Realm& realm) {
        // Returns a copy, so the counts taken before the revival don't change with it.
        const auto waiting = [&] { return (realm.read<Fallen>(realm.uid()).*roll).waiting; };
        const Army::Counts before = waiting();
        const ErrCode err = reviveFallen(realm, realm.uid(), roll, isQuick);
        std::vector<TroopCount> revived;
        // What has gone from the waiting was revived: 30 before and 10 after make 20. A troop
        // missing afterwards counts as 0 and so as wholly revived.
        for (Army::Counts after = waiting(); const auto& [id, count] : before)
            if (count > after[id]) revived.push_back({id, count - after[id]});
        if (roll == &Fallen::tree) realm.post(MESSAGE_RESURGENCE_ARMY{err, std::move(revived)});
        else realm.post(MESSAGE_SPRINGS_RESURGENCE_ARMY{err, std::move(revived)});
        return err;
    });
}
