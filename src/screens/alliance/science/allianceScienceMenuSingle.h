#pragma once
#include "base/records/territory.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// Sciences that stand under one head.
struct ScienceCategory {
    enum class Kind { Recommend = 1, Open, Lock };
    Kind kind = Kind::Open;
    int index = 0;  // of its group; 0: the recommended ones
    std::vector<Science> data;
    int64_t needLv = 0;  // of a closed one: the total level that opens it
    bool isOpened() const { return kind != Kind::Lock; }
};

/// The head of such a category.
class allianceScienceMenuSingle : public baseView {
public:
    static constexpr float height = 78;
    explicit allianceScienceMenuSingle(engine::Body body = "allianceScienceMenuSingle");
    void initData(const ScienceCategory& category, bool isLaunched);
    void open(const engine::Value& record) override;
    void setClickCallBack(engine::Fn<> tapped);

private:
    void showPreview(const ScienceCategory& category);

    engine::Text& caption_ = child<engine::Text>("Text_des");
    engine::Text& number_ = child<engine::Text>("Text_lv");
    engine::Node& mark_ = child("img_upgrade");
    engine::Node& badge_ = child("Image_group");
    engine::Node& arrow_ = child("Sprite_arr");
    engine::Node& touch_ = child("Panel_touch");
};
