#pragma once
#include "base/constants/queueTypeDef.h"
#include "base/records/research.h"
#include "state/ctrl.h"
#include "state/research/technologyltCtrl.h"

/// The player's research.
class technologyCtrl : public Ctrl {
public:
    std::optional<Technology> getTechnoDataByID(int64_t tid) const;
    TechnologyDetails getTechnologyDetails(int64_t tid, int level) const;  // of the level after that one
    const technologyltCtrl::Level* getTechnologyDetailById(int64_t tid, int level) const { return technologyltCtrl::level(tid, level); }
    struct Studying {
        int64_t technologyID = 0;
        std::string category;
    };
    std::optional<Studying> studyingTechnology(int64_t queueType = gQueueTypeDef::technology_upgrade_queue) const;
    struct Recommended {
        int64_t technologyID = 0;
        int currentLevel = 0;
    };
    std::vector<Recommended> getRecommendTech() const;  // a step towards the next march, and the shortest
    bool isCollegeDone() const;                         // nothing is left for the college to research
    bool isCollegeTooLow() const;                       // some research waits for a higher one
    int64_t getResearchTime(int64_t seconds, int64_t queueType = gQueueTypeDef::technology_upgrade_queue) const;
    int64_t getFreeSpeedUpTime(int64_t queueType = gQueueTypeDef::technology_upgrade_queue) const;
    std::optional<double> getTechnologyPower(int kind) const;  // share, by gTechnologyType
    bool isActiveTech(int64_t tid) const;
    bool isProcessTech(int64_t tid) const;  // a craft of the brave statue

    /// `condition` is an UPGRADE_CONDITION: with RESOURCES_NOT_ENOUGH gold stands in for what is missing. MESSAGE_UPDATE_TECHNOLOGY.
    void research(int64_t tid, int condition);
    void instantResearch(int64_t tid);
    void cancleTechnology(int64_t queueType);
    /// With the privilege one research waits behind the college's; it is paid at once. MESSAGE_TECHNOLOGY_WAITQUEUE.
    void addWaitQueue(int64_t tid, int condition);
    void delWaitQueue(int64_t queueType);
};

/// What waits behind a running research.
class waitQueueCtrl : public Ctrl {
public:
    struct Waiting {
        int64_t technologyId = 0;
    };
    std::optional<Waiting> getWaitQueueData(int64_t queueType) const;
    bool checkIsWaiting(int64_t queueType, int64_t tid) const;
    bool checkWaitQueueFree(int64_t queueType) const { return !getWaitQueueData(queueType); }
};
