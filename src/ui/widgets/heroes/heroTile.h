#pragma once
#include "base/records/troops.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// A hero, a lieutenant or an artifact on the tile of its quality; without one, a place for it.
class heroTile : public baseView {
public:
    explicit heroTile(engine::Body body = "heroTile");
    /// With his level, if it is known, and his lieutenant in the corner. Without an id he is anybody.
    void showHero(const TroopHero& hero);
    void showLieutenant(int64_t id);
    void showArtifact(int64_t id);
    void showEmpty();
    /// Whom it shows is grey while the wall misses him, or if he can't march. Words tell why, and of who can that he would leave the wall.
    bool tellWhere(int64_t id, int bannerStyle);  // true: he is grey
    /// Why he can't begin to serve in a fortress: a text key, empty for who can.
    static std::string_view stateText(int heroState);

private:
    void show(std::string_view tile, std::string_view picture);

    engine::Image& tile_ = child<engine::Image>("Image_tile");
    engine::Image& picture_ = child<engine::Image>("Image_picture");
    engine::Node& plus_ = child("Image_plus");
    engine::Text& level_ = child<engine::Text>("Text_level");
    engine::Node& corner_ = child("Image_corner");
    engine::Node& state_ = child("Image_state");
};
