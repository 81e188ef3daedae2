#pragma once
#include "screens/developer/testPanels/developerPanel.h"

namespace engine {
class EditBox;
class Shapes;
}  // namespace engine

/// A straight line bent by noise, drawn in three ways between its samples.
class PerlinNoiseView : public developerPanel {
public:
    explicit PerlinNoiseView(engine::Body body = "PerlinNoiseView");
    std::string_view className() const override { return "perlinNoiseView"; }  // its module
    void btnApplyClick();
    void updateDrawNode();

private:
    struct Noise {
        double persistence = 0.25, octaves = 2;
        double step = 10;  // points between two samples
    };
    std::vector<engine::Vec2> samples() const;

    Noise noise_;
    engine::Shapes& drawNode_;
    engine::EditBox &persistence_ = child<engine::EditBox>("tf_persitence"), &octaves_ = child<engine::EditBox>("tf_octaves"),
                    &step_ = child<engine::EditBox>("tf_delta");
};
