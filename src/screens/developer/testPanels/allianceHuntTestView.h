#pragma once
#include "screens/developer/testPanels/commonTestView.h"

class allianceHuntPrey;
namespace engine {
class Panel;
}

/// Prey of the hunt that stands still: a press tells in the log what of it would be hit.
class allianceHuntTestView : public commonTestView {
public:
    explicit allianceHuntTestView(engine::Body body = "commonTestView");
    void open(const engine::Value&) override {}
    void hitTest(engine::Vec2 point);

protected:
    void fitToScreen() override;

private:
    void init();
    void testBox();

    engine::Panel* touchArea_ = nullptr;
    std::vector<allianceHuntPrey*> preyAnimals_;
};
