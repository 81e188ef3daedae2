#pragma once
#include "base/records/ids.h"
#include "ui/baseView.h"

namespace engine {
class Text;
}

/// What the player has of the city's resources. A tap offers more of one.
class commonResourcesMenu : public baseView {
public:
    explicit commonResourcesMenu(engine::Body body = "commonResourcesMenu");
    void setNeedScale(bool on);  // as wide as its place
    void runAnimation();         // the numbers roll in
    /// Where flying goods of that kind end, on the screen.
    std::optional<engine::Vec2> getResWorldPos(int64_t resid) const;
    void onMessageListener() override;

private:
    struct Plate {
        ItemId id;
        engine::Node* node;
        engine::Text* count;
        std::optional<int64_t> shown = {};  // last
    };
    void refresh();
    void roll(const Plate& plate, int64_t from, int64_t to);
    std::vector<Plate> plates_;
};
