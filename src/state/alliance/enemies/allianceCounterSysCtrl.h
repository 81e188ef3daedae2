#pragma once
#include "base/records/allianceEvents.h"
#include "state/ctrl.h"

/// The enemies of the player's alliance (list 1) and his own (list 2). Changes of the first are told by MESSAGE_GREEN_POINT_UPDATE of
/// type COUNTER_SYS, those of the second by MESSAGE_ALLIANCE_COUNTER_OWN_REFRESH.
class allianceCounterSysCtrl : public Ctrl {
public:
    void getUpdateList();
    std::vector<CounterEnemy> getAllianceList() const;
    std::optional<CounterEnemy> getAllianceEnemyInfo(Uid uid) const;
    /// None until it has come. `isFirst`: the caller holds none yet, so it is asked for.
    std::optional<std::vector<CounterEnemy>> getOwnList(bool isFirst);

    int64_t getAllianceEnemyCount() const;
    int64_t getNewPoint() const;  // entries of the alliance's list that he hasn't seen
    bool checkNewPoint(Uid uid) const;
    void readPointByUid(Uid uid);
    void readNewPoint();

    /// Where the enemy has moved since the list noted it.
    std::optional<Tile> checkCanUpdate(Uid uid, int dataType) const;
    void updateEnemyPos(Uid uid, int dataType, Tile curPos);
    void delPersonalEnemy(Uid uid);
    void topPersonalEnemy(Uid uid);  // or not any more

    void getAllianceEnemyInfoReq(Uid uid);  // MESSAGE_ALLIANCE_COUNTER_ENEMY_INFO
    void getCounterRecord(Uid uid);         // MESSAGE_ALLIANCE_COUNTER_RECORD_INFO
    void getEnemyPos(Uid uid);              // MESSAGE_ALLIANCE_COUNTER_ENEMY_POS
    void getSendAllianceHelp(Uid uid);      // MESSAGE_ALLIANCE_COUNTER_HELP_SENT

private:
    bool isOwnLoaded_ = false;
};
