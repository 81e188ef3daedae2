#pragma once
#include "engine/widget/widgets.h"
#include "state/masteries/specializationRead.h"
#include "ui/baseView.h"

class commonProgressBar;
class masteryStarSingle;
class timerLabel;

/// One mastery in the list: its building in a niche, in the look of its state.
class masteryViewSingleItem : public baseView {
public:
    struct Shown {
        int index = 1;  // in the grid, from 1
        MASTERY_STATE state = MASTERY_STATE::lock;
        int64_t bid = 0, mid = 0;  // 0: the cell is empty
    };
    explicit masteryViewSingleItem(engine::Body cell);
    void initData(const Shown& shown);
    void setClickBuildHandler(engine::Fn<int> handler) { clicked_ = std::move(handler); }

private:
    void showState();
    void showNote(const std::string& text, engine::Colour colour);
    void showAnimation(engine::Ref<engine::Node>& made, const char* layout, const char* place, bool shown);
    bool showLevelUp();
    void tapped();

    Shown shown_;
    engine::Fn<int> clicked_;
    engine::Ref<engine::Node> lock_, glow_;  // made when first needed
    engine::Node& building_ = child("Node_build");
    engine::Image& picture_ = child<engine::Image>("Image_build");
    engine::Text& name_ = child<engine::Text>("Text_3");
    engine::Text& note_ = child<engine::Text>("Text_1");
    engine::Node& plus_ = child("Node_icon_1");
    engine::Node& starPlace_ = child("Node_icon_2");
    engine::Node& lamp_ = child("Image_4");
    masteryStarSingle& star_;
    commonProgressBar& bar_ = widget<commonProgressBar>("CCS_commonProgressBar_time");
    timerLabel& countdown_;
};

/// Sends the unlock; false, and told, while the building is being demolished.
bool tryMasteryUnlock(int64_t bid, int64_t mid);
