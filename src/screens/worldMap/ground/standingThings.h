#pragma once
#include "engine/scene/node.h"

/// The layer of all that stands on the map. Its models are painted on other threads while they are still outside the screen.
class StandingThings : public engine::Node {
public:
    /// Others have come; they are looked over when the map is drawn next.
    void changed() { isPrepared_ = false; }

protected:
    void draw(engine::Canvas& canvas) override;

private:
    bool isPrepared_ = false;
};
