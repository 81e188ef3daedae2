#pragma once
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

class heroTile;

/// A place for one hero, with a caption: tapped to choose somebody, and a cross to take him away.
class heroLockItem : public baseView {
public:
    explicit heroLockItem(engine::Body body = "heroLockItem");
    /// A gHeroItemLockStyle.
    void initData(int style, int64_t heroID = 0);
    void setAddClick(engine::Fn<> tapped) { tapped_ = std::move(tapped); }  // whether it is taken or free
    void setRemoveClick(engine::Fn<int64_t> removed) { removed_ = std::move(removed); }
    void addNameText(std::string_view text) { caption_.setText(text); }
    void setScale(float scale) { node().setScale({scale, scale}); }

private:
    int64_t heroID_ = 0;
    engine::Fn<> tapped_;
    engine::Fn<int64_t> removed_;
    heroTile& tile_ = widget<heroTile>("CCS_heroTile_tile");
    engine::Button& add_ = child<engine::Button>("Button_add");
    engine::Button& remove_ = child<engine::Button>("Button_remove");
    engine::Node& lock_ = child("Image_lock");
    engine::Text& caption_ = child<engine::Text>("Text_name");
};
