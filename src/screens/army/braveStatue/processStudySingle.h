#pragma once
#include "engine/list/scrollView.h"
#include "state/army/braveStatue/technologyLocalData.h"
#include "ui/baseView.h"

class processSingle;

/// The crafts of one quality of the statue, side by side. The first time that the player may see them the cover goes.
class processStudySingle : public baseView {
public:
    static constexpr engine::Size size{640, 337};
    explicit processStudySingle(engine::Body body = "processStudySingle");
    /// `opened` plays the whole screen's part of the opening.
    void initData(const technologyLocalData::Quality& quality, engine::Fn<> opened);

private:
    int starsToOpen() const;
    void showTitle();
    void play();
    void uncover();
    void fill();
    void placeRow(int jump, size_t count);
    void scrollBy(float way);
    void showArrows();
    void fadeBeyondEdge();
    float range() const { return row_.contentSize().w - row_.size().w; }

    technologyLocalData::Quality entry_;
    engine::Fn<> opened_;
    bool isOpen_ = false, isUnlock_ = false, isRunningAction_ = false;
    float cellWidth_ = 0;
    std::vector<engine::Ref<processSingle>> cells_;
    engine::Ref<engine::Node> pattern_;
    engine::ScrollView& row_ = child<engine::ScrollView>("ScrollView_Process");
    engine::Node& cover_ = child("Node_Hide");
    engine::Button& closed_ = child<engine::Button>("Button_closed");
    engine::Button& left_ = child<engine::Button>("Button_Left");
    engine::Button& right_ = child<engine::Button>("Button_Right");
};
