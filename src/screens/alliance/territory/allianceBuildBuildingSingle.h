#pragma once
#include "base/records/marches.h"
#include "screens/alliance/territory/marchRow.h"

class commonHead;

/// A row of the crew that builds: a march, or the place from where one more can join.
class allianceBuildBuildingSingle : public marchRow {
public:
    struct Place {
        bool isSelfIn = false, isFull = false;
        DispatchOrder dispatchData;  // of one who joins
    };
    explicit allianceBuildBuildingSingle(engine::Body body = "allianceBuildBuildingSingle");
    void initData(const March& march, bool isFold);
    void initData(const Place& place, int64_t classID);
    /// The player has recalled his march.
    void setRecallCallBack(engine::Fn<> recalled) { recalled_ = std::move(recalled); }
    static float getSingleHeight(const March* unfolded);

private:
    static Look lookOf(const March* march);
    void showPlace(bool isPlace);
    void tapped();

    int64_t queueId_ = 0;
    std::optional<Place> place_;
    engine::Fn<> recalled_;
    commonHead& portrait_ = widget<commonHead>("CCS_commonHead_head");
    engine::Node& info_ = child("Node_info");
    engine::Node& plus_ = child("frame_add");
    engine::Text& notice_ = child<engine::Text>("Text_notice");
};
