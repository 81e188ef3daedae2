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
    /// Writes across the picture where he is, if there is a word for it.
    void showState(int heroState);
    /// Why he can't serve now: a text key, empty for who can.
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
