#pragma once
#include "base/records/queues.h"
#include "base/records/territory.h"
#include "engine/time/clock.h"
#include "screens/alliance/science/scienceStars.h"
#include "ui/baseView.h"

/// One science in the list: its level, the stars that donations fill, and then its research.
class allianceScienceSingle : public baseView {
public:
    static constexpr float height = 124;
    struct SingleData {
        Science data;
        bool isOpened = true;  // its group is
    };
    explicit allianceScienceSingle(engine::Body body = "allianceScienceSingle");
    void initData(const SingleData& singleData);
    void open(const engine::Value& record) override;
    void onMessageListener() override;
    void setScroll(engine::Node& scroll) { scroll_ = &scroll; }  // the list that waits for an answer

private:
    void updateData(int64_t changed);
    void updateView();
    void showProgress();
    void showStudyButton();
    void showQueue();
    void openTimeUp();
    void hiddleQueue();
    void stopTimer();
    void btnClickCallBack();
    void btnStudyingClickCallBack();
    bool isResearched() const { return queue_ && queue_->data.technologyID == singleData_.data.id; }

    SingleData singleData_;
    std::optional<Queue> queue_;  // the alliance's research
    std::optional<engine::TimerId> timer_;
    engine::WeakRef<engine::Node> scroll_;
    ScienceStars stars_{child<engine::Image>("Sprite_star"), 60};
    engine::Node& current_ = child("bg_science_icon_cur");
    engine::Node& next_ = child("bg_science_icon_next");
    engine::Text& name_ = child<engine::Text>("Text_name");
    engine::Text& notice_ = child<engine::Text>("Text_notice");
    engine::Node& recommended_ = child("Sprite_recommand");
    engine::Button& study_ = child<engine::Button>("Button_studying");
    engine::Text& studyCaption_ = child<engine::Text>("Text_study");
    engine::Text& studyTime_ = child<engine::Text>("Text_studyTime");
    engine::Text& newStudy_ = child<engine::Text>("Text_newStudy");
    engine::Node& newStudyMark_ = child("Sprite_newStudy");
    engine::Node& barPlate_ = child("Image_barBg");
    engine::ProgressBar& bar_ = child<engine::ProgressBar>("LoadingBar_progress");
    engine::Text& time_ = child<engine::Text>("Text_time");
};
