#pragma once
#include "engine/widget/widgets.h"
#include "ui/basePanel.h"
#include "ui/nodes/closers.h"

class commonAutoScrollList;

/// The lobby of the alliance's hunt: today's challenges, how many of them the next battle takes, and the ways to rivals, ranks and shop.
class allianceHuntView : public basePanel {
public:
    allianceHuntView();
    void onMessageListener() override;

protected:
    void fitToScreen() override;

private:
    int challengesLeft() const;
    void refresh();
    void refreshRedPoint();
    void enter();
    void openExchange();
    void refreshRows();
    void setListOpen(bool open);

    int selectIndex_ = 1;
    bool switch_ = false, isNeedShowRedPoint_ = false;
    engine::Button& enter_ = child<engine::Button>("Button_enter");
    engine::Node& redPoint_ = child("img_day_number1");
    engine::Node& dropBox_ = child("node_dropBox");
    engine::Node& border_ = child("Image_border");
    engine::Node& closer_ = addCloser(border_, [this] { setListOpen(false); });
    engine::Node& list_ = child("ScrollView_list");
    engine::Node& template_ = child("Node_single");
};
