#pragma once
#include "app/game/baseView.h"
#include "app/game/cityBuild/cityBuildBaseEntity.h"
#include "engine/widget/widgets.h"

/// The countdown over a building at work. It tells the building when its work may be finished free or needs the alliance's help.
class cityBuildCoolingTip : public baseView {
public:
    struct Cooling {
        std::optional<int64_t> index;                    // of the site
        cityBuildBaseEntity* buildEntity = nullptr;
        std::optional<int> coolingType;                  // BUILD_COOLING_TYPE; else as the site says
        int64_t armyid = 0, armycount = 0;               // of a promotion
        int64_t bid = 0;                                 // of a mastery
        int lev = 0;
    };
    explicit cityBuildCoolingTip(engine::Body body = "cityCoolingTip");
    void open(const engine::Value& record) override;
    void initData(const Cooling& record);
    void beginCooling();
    /// The work is over or was cancelled: the building goes on to its next state.
    void endCooling();
    std::optional<Queue> getQueue() const;
    int64_t getBuildIndex() const { return buildIndex; }

private:
    struct Look { std::string icon, caption; bool checks = true; };
    Look lookOf(const Cooling& record) const;
    Look lookOfWork() const;
    void updateTime();
    void checkFree(int64_t remaining);
    bool checkAllianceHelp();
    void tell(bool add);

    int64_t buildIndex = 0;
    cityBuildBaseEntity* buildEntity = nullptr;
    int coolingType = 1;
    bool isBuildCooling = true;                          // may be finished free, or helped
    bool isFree = false, isNeedReqHelp = false;          // what the building has been told
    uint64_t timeHandler = 0;
    engine::Text& time_ = child<engine::Text>("textTime");
    engine::Text& caption_ = child<engine::Text>("textTip");
    engine::Image& icon_ = child<engine::Image>("iconImg");
    engine::ProgressBar& bar_ = child<engine::ProgressBar>("LoadingBar_bar");
};
