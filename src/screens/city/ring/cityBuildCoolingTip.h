#pragma once
#include "base/records/queues.h"
#include "engine/time/clock.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

class cityBuildBaseEntity;

/// The countdown over a building while something timed goes on in it. It offers the building's free ending and the alliance's help when
/// their time has come; its owner ends it.
class cityBuildCoolingTip : public baseView {
public:
    explicit cityBuildCoolingTip(engine::Body body = "cityCoolingTip");
    struct Data {
        std::optional<int64_t> index;
        cityBuildBaseEntity* buildEntity = nullptr;
        int coolingType = 0;  // BUILD_COOLING_TYPE; 0: what the index says
        ItemId armyid = 0;    // of a promotion
        int64_t armycount = 0;
        int64_t bid = 0;  // of a mastery
        int lev = 0;
        std::string icon = "icon_main_build_09.png", tip;  // what is shown when no kind says better
    };
    void initData(const Data& data);
    void resetData();
    void setBuildIndex(int64_t index) { buildIndex = index; }
    void setBuildEntity(cityBuildBaseEntity* building) { buildEntity = building; }
    void beginCooling();
    void updateTime();
    bool checkAllianceHelp();  // whether it changed what the building offers
    std::optional<Queue> getQueue() const;
    void endCooling();  // hides it and moves the building on

    int64_t buildIndex = 0;
    cityBuildBaseEntity* buildEntity = nullptr;
    int coolingType;

private:
    struct Shown {
        std::string icon, caption;
    };
    Shown ofBuilding(Shown given);
    Shown ofWorkInside(Shown given) const;
    struct Offer {
        int64_t threshold;
        bool* shown;
        void (cityBuildBaseEntity::*tell)(bool);
    };
    std::optional<Offer> offerOf(const Queue& queue);
    void addBubble();

    bool checks_ = true;  // for free endings and help
    bool isFree_ = false, isStarFree_ = false, isResearchFree_ = false, isNeedReqHelp_ = false;
    engine::TimerId timer_ = 0;
    engine::Text& time_ = child<engine::Text>("textTime");
    engine::Text& caption_ = child<engine::Text>("textTip");
    engine::Sprite& icon_ = child<engine::Sprite>("iconImg");
    engine::ProgressBar& bar_ = child<engine::ProgressBar>("LoadingBar_bar");
};
