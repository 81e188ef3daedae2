#pragma once
#include "base/records/queues.h"
#include "base/records/territory.h"
#include "engine/time/clock.h"
#include "screens/alliance/science/scienceStars.h"
#include "ui/touchBaseView.h"

class allianceScienceBtn;
class commonPopBox;
class commonProgressBar;

/// What a science gives, and the donations that fill its stars. Officers also recommend it here.
class allianceScienceInfoView : public touchBaseView {
public:
    allianceScienceInfoView();
    void initData(const Science& scienceData);
    void open(const engine::Value& record) override;
    void onMessageListener() override;

private:
    void updateData();
    void updateView();
    void showPublic();
    bool showFull();
    void fitBox(bool isFull, bool canRecommend);
    bool updateRecommend(bool isAtTop);
    void showDonate();
    void updateQueue();
    void openTimeUp();
    void donateBtnCallBack(int64_t science, int type);
    void recommend(bool isRecommended);

    Science science_;
    bool isLock_ = false;
    std::optional<Queue> queue_;  // the player's wait
    std::optional<engine::TimerId> timer_;
    std::vector<allianceScienceBtn*> buttons_;
    ScienceStars stars_{child<engine::Image>("Sprite_star"), 65};
    commonPopBox& box_;
    commonProgressBar& progress_;
    engine::Node& donations_ = child("Node_btn");
    engine::Node& bar_ = child("Node_bar");
    engine::Node& recommendation_ = child("Node_recommend");
    engine::Button& recommend_ = child<engine::Button>("Button_recommend");
    engine::Button& withdraw_ = child<engine::Button>("Button_cancelRecommend");
    engine::Node& arrow_ = child("Image_arr");
    engine::Text& notice_ = child<engine::Text>("Text_notice");
    engine::Text& nextCaption_ = child<engine::Text>("Text_next");
    engine::Text& nextValue_ = child<engine::Text>("Text_nextValue");
    engine::Text& time_ = child<engine::Text>("Text_time");
    engine::Node& timePlate_ = child("Panel_timeBg");
};
