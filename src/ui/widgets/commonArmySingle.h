#pragma once
#include "base/records/ids.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// One kind of troops: name, picture, level and how many. A screen's own layout may leave parts out.
class commonArmySingle : public baseView {
public:
    struct Troop {
        ItemId id = 0;
        int64_t num = 0;
        std::optional<int64_t> snum;  // so many of them are left
    };
    explicit commonArmySingle(engine::Body body = "commonArmySingle");
    void initData(const Troop& troop);
    void setStarVisible(bool visible);
    void setNameColor(engine::Colour colour);
    void setNumColor(engine::Colour colour);
    void setArmyNum(std::string_view text);
    void hideLine();

private:
    void showLeft(int64_t left);
    void showWhole();

    /// How the count stands by itself, while it stands beside what is left.
    struct Alone {
        engine::Vec2 position;
        engine::Colour colour;
    };
    std::optional<Alone> alone_;

    engine::Ref<engine::Text> name_ = node().find<engine::Text>("Text_armyName"), count_ = node().find<engine::Text>("Text_armyCount"),
                              left_ = node().find<engine::Text>("Text_armyCurCount"), warText_ = node().find<engine::Text>("Text_warLv");
    engine::Ref<engine::Sprite> level_ = node().find<engine::Sprite>("Sprite_armyLevel"),
                                picture_ = node().find<engine::Sprite>("Sprite_armyHead"),
                                warMark_ = node().find<engine::Sprite>("Sprite_warLv");
    engine::Ref<engine::Node> line_ = node().find("Image_line"), star_ = node().find("Image_up");
};
