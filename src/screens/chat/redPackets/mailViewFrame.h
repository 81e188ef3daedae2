#pragma once
#include "ui/baseView.h"

/// The sheet of parchment on which packets are written. It fills the screen below the title bar; a tall one has a picture at its foot.
class mailViewFrame : public baseView {
public:
    explicit mailViewFrame(engine::Body body = "mailViewFrame");
    /// What stands on the sheet ends above it; 0 on low screens.
    static float landscapeHeight();

protected:
    void fitToScreen() override;

private:
    engine::Node& sheet_ = child("Image_sheet");
    engine::Node& desert_ = child("Image_desert");
};
