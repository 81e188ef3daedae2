#pragma once
#include "base/records/seasonalWar.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// The players of one class in the kingdom's war team.
struct CampGroup {
    std::string title;
    std::vector<CampPlayer> playerList;
    bool isOpen = false;
};

/// The head of such a group. A tap unfolds it, or folds it again.
class atlantisMemberGroupSingle : public baseView {
public:
    static constexpr float height = 76;
    explicit atlantisMemberGroupSingle(engine::Body body = "atlantisMemberGroupSingle");
    void initData(const CampGroup& group);
    void setClickCallBack(engine::Fn<> tapped);

private:
    engine::Text& title_ = child<engine::Text>("Text_title");
    engine::Node &arrow_ = child("Sprite_arr"), &touch_ = child("Panel_touch");
};
