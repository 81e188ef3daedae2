#pragma once
#include "engine/widget/widgets.h"
#include "ui/basePanel.h"

class timerLabel;

/// One kind of warframes in the forge: how many there are, whether it is being forged, and whether anybody could put it on.
class warframeSingle : public baseView {
public:
    enum itemStatus { normal = 1, forging, canUp };
    explicit warframeSingle(engine::Body body = "warframeSingle");
    void initData(int64_t kind);
    void updateStatus();
    void onMessageListener() override;

private:
    void showEffects();
    void showDetail() const;

    int64_t armorId = 0;
    itemStatus status = normal;
    bool isUnlock = false;
    timerLabel& time_;
    engine::Node& lock_ = child("lock_Node");
    engine::Node& forgingEffect_ = child("Node_Effect_Forging");
};

/// The forge: all kinds of warframes.
class warframeForgView : public basePanel {
public:
    warframeForgView();
    void onMessageListener() override;
    void onEnterPanel() override;
    void updateData();
    void updateWearButtonVisible();

protected:
    void fitToScreen() override;

private:
    void wearAll();
    std::map<int64_t, engine::Ref<warframeSingle>> nodeSpace;  // by kind
    engine::Node& centre_ = child("Center_Node");
    engine::Button& wear_ = child<engine::Button>("Button_Wear");
};
