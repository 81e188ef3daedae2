#pragma once
#include "ui/basePanel.h"

class anchorSearchBase;

/// Over a watched battle: its score, and the way to both teams.
class anchorTopView : public basePanel {
public:
    explicit anchorTopView(engine::Body body = "anchorTopView");

private:
    anchorSearchBase& score_ = widget<anchorSearchBase>("CCS_anchorSearchBase_title");
};
