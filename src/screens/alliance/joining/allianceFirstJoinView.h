#pragma once
#include "ui/basePanel.h"

namespace engine {
class Movie;
}

/// Tells a lord who never had an alliance why he wants one. It lies over the list of alliances, as its child.
class allianceFirstJoinView : public basePanel {
public:
    allianceFirstJoinView();

private:
    void onEnterOther() override;
    void fitToScreen() override;
    void reveal(bool shown);

    engine::Node& bottom_ = child("Bottom_Node");
    engine::Node& way_ = child("Text_way");
    engine::Button& join_;
    engine::Movie& background_;
};
