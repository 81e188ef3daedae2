#pragma once
#include "base/records/territory.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

class timerLabel;

/// A main building of the alliance, or a flag that is being built: its state, the way to it, and what can be done with it.
class allianceBuildMainSingle : public baseView {
public:
    static constexpr engine::Size size{320, 350};
    static constexpr engine::Colour atWorkShade{160, 160, 160};  // over the picture of one that is being built
    /// There the alliance's flag hides the plain one on its tower. Pictures aren't mirrored, so this isn't either.
    static constexpr engine::Vec2 besideMast{26, 0};
    /// A building's picture, as large as there is room for it.
    static void showPicture(engine::Image& picture, int64_t bid, engine::Size room = {250, 150});
    explicit allianceBuildMainSingle(engine::Body body = "allianceBuildMainSingle");
    void initData(const AllianceBuilding& record);
    void open(const engine::Value& record) override;

private:
    void showConstruction(const AllianceBuilding::Work& work);
    void showPlace();
    void showDurability();
    void showBuildButton(std::string_view title);
    void watch();
    void openTimeUp();
    void build();

    AllianceBuilding record_;
    uint64_t timer_ = 0;
    engine::Image& picture_ = child<engine::Image>("Sprite_build");
    engine::Node& flag_ = child("Node_flag");
    engine::Text& blood_ = child<engine::Text>("Text_blood");
    engine::Node& working_ = child("Node_ing");
    engine::Text& workWord_ = child<engine::Text>("Text_ing");
    engine::Text& workTime_ = child<engine::Text>("Text_bTime");
    timerLabel& countdown_;
    engine::Button& build_ = child<engine::Button>("Button_build");
    engine::Button& jump_ = child<engine::Button>("Button_jump");
    engine::Button& cold_ = child<engine::Button>("Button_cold");
};
