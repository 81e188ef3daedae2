#pragma once
#include "engine/widget/widgets.h"
#include "screens/warGems/gemParts.h"
#include "ui/baseView.h"

/// A hole in the tree of gems: shut, empty in its colour, or with its gem. A tap tells all about it.
class wargemInlaySingle : public baseView {
public:
    explicit wargemInlaySingle(engine::Body body = "wargemInlaySingle");
    void initData(const GemHoleRecord& hole);
    void updateView();
    void updateEnchanted();
    void onMessageListener() override;
    bool hasGem() const { return normal_.visibleInScene(); }

    engine::Button& btnBg = child<engine::Button>("Button_bg");

private:
    void showGem();
    void tapped();

    GemHoleRecord singleData;
    engine::Node &lock_ = child("Node_lock"), &open_ = child("node_up");
    engine::Node &empty_ = child("node_empty"), &tips_ = child("node_tips");
    engine::Node &normal_ = child("Node_normal"), &change_ = child("Node_change");
    engine::Node &enchanted_ = child("node_enchanted"), &upgrade_ = child("Node_upgrade"), &colourChange_ = child("Image_colorChange");
};
