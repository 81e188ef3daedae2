#pragma once
#include <vector>

#include "engine/render/render.h"
#include "ui/baseView.h"

/// The line from a prerequisite to the technology that needs it, in any tree: grey, and gold once the prerequisite is known. It draws
/// into the two layers that all lines of its tree share; its own node only holds the strokes of the lighting.
class warTechnologyScrollLine : public baseView {
public:
    struct Data {
        int64_t toid = 0;  // the prerequisite
        engine::Vec2 dependent{0}, prerequisite{0};
    };
    warTechnologyScrollLine();
    void initData(const Data& data, engine::Shapes& greyLayer, engine::Shapes& litLayer, bool isStraight);
    void updateLine();
    bool isLit() const { return isLit_; }
    void onMessageListener() override;

private:
    bool isPrerequisiteKnown() const;
    void draw(engine::Shapes& layer, engine::Colour colour, float seconds) const;
    void lightUp();

    struct Segment {
        engine::Vec2 from, to;
        float seconds;  // that it takes to light up
    };
    std::vector<Segment> path_;
    int64_t toid_ = 0;
    bool isLit_ = false;
    engine::Ref<engine::Shapes> litLayer_;
};
