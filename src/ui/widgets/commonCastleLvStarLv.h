#pragma once
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// A castle's level, or its war level, with the level of its star beside it.
class commonCastleLvStarLv : public baseView {
public:
    explicit commonCastleLvStarLv(engine::Body body = "commonCastleLvStarLv");
    void initData(int castleLv, std::optional<int> starLv = {});
    void setCastleLv(int level);
    void setBuildStarLv(std::optional<int> starLv);
    void setTextLvColor(engine::Colour colour);

private:
    engine::Image& icon_ = child<engine::Image>("Image_castle");
    engine::Text& level_ = child<engine::Text>("Text_lv");
    engine::Node& star_ = child("Node_starLv");
    engine::Sprite& starPicture_ = child<engine::Sprite>("Sprite_starLv");
    engine::Text& starLevel_ = child<engine::Text>("Text_starLv");
};
