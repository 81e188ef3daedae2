/*
 * Declares the panel for a single hole. The hole's record is the source: the gem, the texts and
 * the cells are derived from it through initData, and must be refreshed when it changes.
 */
#pragma once
#include "engine/list/scrollView.h"
#include "screens/warGems/wargemEnchantedSingle.h"
#include "ui/touchBaseView.h"

class commonPopBox;

/// One open hole: its gem, what can be done with that, its colour, and its three enchantments.
class wargemRemove : public touchBaseView {
public:
    wargemRemove();
    void open(const engine::Value& record) override;
    void onMessageListener() override;
    void initData(const GemHoleRecord& hole);
    engine::Node* gameGuide_getTarget(std::string_view itemName) override;

private:
    void nameColourButton();
    void raiseGem(engine::Vec2 more);
    void updateView();
    void colourPrice();
    void updateViewGem();
    void updateBtnStatus();
    void updateEnchanted();
    void updateLabelIns();
    void updateScroll();
    void refreshScroll();
    void singleItemClick(int slot);
    void merge();
    void changeColour();

    // Its panel, level and index lead to the gem; isActive decides whether merging is enabled.
    GemHoleRecord otherData;
    // Derived from otherData by updateView; 0 while the hole is empty.
    ItemId itemID = 0;
    int selectPosIdx = 0;  // the enchantment whose details are open; 0: none
    // Empty until updateScroll first runs with enchantments on. Slot n lies at n - 1.
    std::array<engine::Ref<wargemEnchantedSingle>, warGemltCtrl::enchantedSlots> slots_;
    commonPopBox& box_;
    engine::ScrollView& scroll_ = child<engine::ScrollView>("ScrollView_enchanted");
    engine::Image& icon_ = child<engine::Image>("Sprite_Icon");
    engine::Node &emptyNode_ = child("node_empty"), &marks_ = child("node_enchanted"), &heading_ = child("enchanted_title");
    // Tells how many stones for this hole are in the bag.
    engine::Text& stones_ = child<engine::Text>("text_warning");
    engine::Button &inlay_ = child<engine::Button>("btn_gemIn"), &merge_ = child<engine::Button>("btn_composive"),
                   &remove_ = child<engine::Button>("btn_remove"), &colour_ = child<engine::Button>("btn_changeColor");
};
