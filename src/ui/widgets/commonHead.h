#pragma once
#include "base/records/ids.h"
#include "engine/input/touch.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// A player's picture. A tap opens his profile.
class commonHead : public baseView {
public:
    explicit commonHead(engine::Body body = "commonHead");
    void setHeadSprite();  // the own one
    /// A built-in head, until the player's own picture has come; without an `avatar` he has none.
    void setHeadSprite(int64_t imageId, std::string_view avatar = {});
    void setHeadSprite(std::string_view frame) { picture_.setFrame(frame); }

    void setPlayerID(Uid id) { player_ = id; }
    void setPlayerID();  // the own one
    std::optional<Uid> getPlayerID() const { return player_; }
    void setKid(int64_t kid) { kid_ = kid; }
    std::optional<int64_t> getKid() const { return kid_; }
    void setHandle(engine::Fn<> tapped) { tapped_ = std::move(tapped); }  // instead of the profile

    void setBgLightVisible(bool visible) { light_.setVisible(visible); }
    void setTouchEnabled(bool enabled) { engine::setTouch(touchArea_, enabled ? engine::Touch::Pass : engine::Touch::Off); }
    void setSwallowTouches(bool swallow) { engine::setTouch(touchArea_, swallow ? engine::Touch::Swallow : engine::Touch::Pass); }
    /// Scales its parts, not the node that it stands on.
    void setScale(float scale);
    void setGray(bool gray);

private:
    void tapped();

    std::optional<Uid> player_;
    std::optional<int64_t> kid_;
    engine::Fn<> tapped_;
    engine::Image& light_ = child<engine::Image>("Image_light");
    engine::Image& background_ = child<engine::Image>("Image_headBg");
    engine::Sprite& picture_ = child<engine::Sprite>("Sprite_head");
    engine::Image& frame_ = child<engine::Image>("Image_frame");
    engine::Node& touchArea_ = child("Button_touch");
};
