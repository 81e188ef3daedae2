#pragma once
#include <map>
#include <optional>
#include <vector>

#include "base/records/worldmap.h"
#include "state/worldMap/warHall/warFilters.h"

struct MarchRecord;

/// The war hall of the map on which the player is: the marches of the player's alliance and those against it, as the lines of its war list.
/// Each rally is a line under its leader's march; all single marches of one side to one goal are another. It follows the marches by itself
/// and posts the messages of the war list.
class QueueRoot {
public:
    using Lines = std::map<int64_t, WarHall>;  // by indexID

    /// The radiance war has one of its own.
    static QueueRoot& at(bool isWar);
    QueueRoot(const QueueRoot&) = delete;
    bool isWarQueueRoot() const { return isWar_; }

    const Lines& getAllWarHallQueue() const;
    const WarHall* getWarHallData(int64_t indexID) const;  // null: it has gone
    /// The leader first; single marches in the order in which they arrive.
    std::vector<March> getSortWarHallQueues(int64_t indexID) const;
    bool isHasWarHallQueues(int64_t indexID) const { return getWarHallData(indexID) != nullptr; }

    int getWarHallAttackCount() const;
    int getWarHallDefendCount() const;
    int getWarHallActivityCount() const;
    int getWarHallCountByClassType(int classType) const;  // gAllianceQueueClassType

    /// Who fights on each side of a rally: its leader or the goal's lord first. A goal without a lord has only its guards.
    std::vector<PlayerCard> getMassQueuesAttacker(const March& rally) const;
    std::vector<PlayerCard> getMassQueuesDefender(const March& rally) const;
    /// Their marches. The first on the defence is the goal's own entry, which has no troops.
    std::vector<March> getMassQueuesAttackQueues(const March& rally) const;
    std::vector<March> getMassQueuesDefendQueues(const March& rally) const;
    /// Who holds the goal, if it was captured.
    std::optional<March> getWorkingCaptainQueue(const March& march) const;

    int64_t getOwnTeamID() const;
    /// Of his alliance, or on a battlefield of those who fight beside it.
    bool isOurs(const MapEnd& end) const;
    /// The other side is on the alliance's black list.
    bool isBlock(const March& march) const;

    /// These marches changed, or are home: their goals, by their ids.
    void follow(const std::map<int64_t, int64_t>& changed);
    /// His alliance is another, or has other members.
    void refresh();
    /// That alliance may have another tag.
    void rename(int64_t aid);

private:
    struct Viewer {
        uint64_t generation = 0;
        Uid uid = 0;
        int64_t aid = 0, mapId = 0;
        MarchFilters filters;
        bool operator==(const Viewer&) const = default;
    };
    explicit QueueRoot(bool isWar) : isWar_(isWar) {}
    Lines& lines() const;
    void put(const MarchRecord& march) const;
    std::pair<int64_t, int64_t> follow(int64_t marchId);
    void drop(int64_t indexID, int64_t marchId);
    void refile(int64_t indexID);
    void refreshGoal(int64_t goalId, int64_t exceptLine);
    void renew(const std::vector<int64_t>& changed);
    bool lists(const MarchRecord& march) const;

    bool isWar_;
    mutable std::optional<Viewer> viewer_;  // for whom the lines were made
    mutable Lines lines_;
    mutable std::map<int64_t, int64_t> lineOfMarch_;
    std::map<int64_t, int64_t> told_;  // the same as far as anybody has heard of it
};
