#pragma once
#include "base/records/ids.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// What an item or resource is: its name, how many the player has, and a description. Its upper corner, where reading starts, is its place.
class commonItemTips : public baseView {
public:
    explicit commonItemTips(engine::Body body = "commonItemTips");
    /// False when nothing is known of it: there is nothing to show.
    bool initData(ItemId id, std::optional<int64_t> count = {});
    void customName(std::string_view name);
    void customDes(std::string_view text);
    void customData(std::string_view title, std::string_view text);
    void setNoTitleStyle() { customName(""); }
    void setBgHeight(float height);  // no less than that
    void setDesAlign(engine::Align align);
    engine::Size getBgSize() const { return plate_.size(); }
    /// In the space of its parent: beside a finger, and wholly on the screen.
    engine::Vec2 getRootShowPos(engine::Vec2 touch, engine::Vec2 offset = {0, 0}) const;

private:
    void arrange();

    float least_ = 0;
    engine::Image& plate_ = child<engine::Image>("Image_bg");
    engine::Text& name_ = child<engine::Text>("Text_name");
    engine::Text& count_ = child<engine::Text>("Text_num");
    engine::Text& text_ = child<engine::Text>("Text_des");
};
