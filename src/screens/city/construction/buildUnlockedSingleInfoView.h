#pragma once
#include "engine/text/text.h"
#include "engine/widget/widgets.h"
#include "ui/touchBaseView.h"

/// Tells of one thing that a building unlocks: a building, a technology, a troop.
class buildUnlockedSingleInfoView : public touchBaseView {
public:
    buildUnlockedSingleInfoView();
    void open(const engine::Value& record) override;
    void initData(int64_t bid, int64_t id);
    /// Its picture; empty where the building unlocks nothing that has one.
    static std::string iconOf(int64_t bid, int64_t id);
    static std::string nameOf(int64_t bid, int64_t id);

private:
    engine::Text& text_ = child<engine::Text>("Text_des");
    engine::Image& icon_ = child<engine::Image>("Sprite_icon");
    engine::Node& badge_ = child("Sprite_warLv");
    engine::Text& level_ = child<engine::Text>("Text_warLv");
};
