#pragma once
#include "base/constants/allianceDef.h"
#include "base/records/worldmap.h"
#include "engine/time/clock.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"
#include "ui/panels/asking.h"

class worldDispatchArmyView;

/// One row of a rally's detail: a march, which unfolds into its heroes, artifacts and troops, or a place for one.
class allianceWarRallyMember : public baseView {
public:
    struct Data {
        March queue;                                 // an empty place has the leader's
        int type = gAWarRallyMemberType::LOCK;       // gAWarRallyMemberType
        int teamStatus = gAWarViewMemberType::NONE;  // what the player is in all this
        bool isCaptain = false;                      // he leads the rally, or is attacked
        bool ownTeam = false;                        // one of the listed marches is his
        bool isSelfIn = false;
        bool isUnderWay = false;  // the rally, or the march against the goal
    };
    /// What a row shows below its head: as it was when it unfolded, or when its march arrived.
    struct Details {
        March queue;
        bool isSelfTeam = false;    // the player's own, in a rally of somebody else
        bool isShowDetail = false;  // it has a recall button
        static Details of(const Data& data);
        float height() const;
    };

    explicit allianceWarRallyMember(engine::Body body = "allianceWarRallyMember");
    void initData(const Data& data, const Details* details);
    /// The row wants to unfold or fold.
    void setClickCallBack(engine::Fn<> clicked) { clicked_ = std::move(clicked); }
    /// Its march arrives now, and the row shows it before the realm has told.
    void setArrivedCallBack(engine::Fn<> arrived) { arrived_ = std::move(arrived); }
    static float getSingleH(const Details* details);
    void onMessageListener() override;

private:
    void showPlace();
    void showMember();
    void showStatus();
    void showMarks();
    void showDetails(const Details* details);
    void countDown();
    void stopTimer();
    void tapped();
    void speedUp();
    void recall();
    void join();

    Data data_;
    Asking sendingHome_;
    engine::Fn<> clicked_, arrived_;
    engine::TimerId timer_ = 0;
    engine::WeakRef<worldDispatchArmyView> dispatchPanel_;
    engine::Ref<engine::Sprite> talent_, rank_;

    engine::Panel& head_ = child<engine::Panel>("Panel_touch");
    engine::Panel& details_ = child<engine::Panel>("Panel_member");
    engine::Image& background_ = child<engine::Image>("Image_bgD");
    engine::Image& frame_ = child<engine::Image>("Image_frame");
    engine::Sprite& icon_ = child<engine::Sprite>("Sprite_icon");
    engine::Text& notice_ = child<engine::Text>("Text_notice");
    engine::Node& member_ = child("Node_troops");
    engine::Node& march_ = child("Node_speedUp");
    engine::Text& state_ = child<engine::Text>("Text_state");
    engine::Button& speedUp_ = child<engine::Button>("Button_speedUp");
    engine::Button& recall_ = child<engine::Button>("Button_repatriate");
};
