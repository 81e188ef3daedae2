#pragma once
#include "screens/alliance/territory/marchRow.h"
#include "state/alliance/territory/allianceBuild.h"

class worldDispatchArmyView;

/// A row of a resource building's screen: a march that builds or gathers there, or a place for one.
class allianceBuildInfoSingle : public marchRow {
public:
    explicit allianceBuildInfoSingle(engine::Body body = "allianceBuildInfoSingle");
    /// A gAWarRallyMemberType; a place has no march.
    void initData(const March* march, int type, const ResourceBuilding& building, bool isLaunched);
    static float getSingleH(const March* unfolded);
    void onMessageListener() override;

private:
    void showPlace();
    void showMember(const March& march);
    void updateOpenShow();
    void freeRoomChanged();
    void tapped();
    void join();
    bool isBeingBuilt() const;
    /// For soldiers; nothing: there is no limit.
    std::optional<int64_t> maxCount() const;

    ResourceBuilding building_;
    int64_t queueId_ = 0;
    int type_ = 0;
    engine::WeakRef<worldDispatchArmyView> dispatchPanel_;

    engine::Node& member_ = child("Node_memeber");
    engine::Sprite& portrait_ = child<engine::Sprite>("Image_head");
    engine::Sprite& mark_ = child<engine::Sprite>("Sprite_mark");
    engine::Text& notice_ = child<engine::Text>("Text_notice");
};
