#pragma once
#include "engine/list/scrollView.h"
#include "screens/city/workshop/materialFactoryMainSingle.h"
#include "screens/city/workshop/materialFactoryScrollSingle.h"
#include "ui/basePanel.h"
#include "ui/panels/asking.h"

class commonItemTips;

/// The workshop, seen through a wheel of materials. He drags one onto the building or into the strip of slots to have it refined.
class materialFactoryView : public basePanel {
public:
    materialFactoryView();
    void onMessageListener() override;
    void onEnterPanel() override;
    void onExitPanel() override;
    engine::Node* gameGuide_getTarget(std::string_view itemName) override;  // also "drag:wheel"

private:
    void fitToScreen() override;
    void bindButtons();

    // The wheel
    void updateQuality(std::optional<int> setQuality, bool isQuiet);
    void showQuality(int quality);
    void beginDrag(const MESSAGE_UI_MATERIAL_FACTORY_PRESS& press);
    void followDrag(engine::Vec2 point, bool hasEnded);
    bool isInDropZone(engine::Vec2 point) const;
    void drop(ItemId mid);
    void showGuideDrag();

    // The strip
    void updateView(const MESSAGE_SERVER_MATERIAL_FACTORY_UPDATE& update);
    void singleUnLockCallBack();

    std::vector<WorkshopSlot> singleData_;
    int64_t speedCount_ = 0;
    std::optional<int> emptyPos_;
    std::optional<ItemId> touchMid_;
    Asking adding_;              // a material: the next one follows when its slot shows this one
    bool isCollecting_ = false;  // asked, and not yet told that nothing waits
    int quality_ = 0;
    std::vector<engine::Ref<materialFactoryMainSingle>> wheel_;
    std::vector<engine::Ref<materialFactoryScrollSingle>> slots_;

    engine::Node& centre_ = child("Node_main");
    engine::ScrollView& strip_ = child<engine::ScrollView>("ScrollView_main");
    engine::Image& dragged_ = child<engine::Image>("Sprite_drag");
    engine::Button& speedUp_ = child<engine::Button>("Button_speed");
    commonItemTips& tip_;
};
