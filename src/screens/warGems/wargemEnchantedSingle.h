/*
 * Declares the cell for one enchantment slot. Its owner hands in gem, slot and hole through
 * updateView, and info and state are derived from them at each refresh. When the arrow is tapped
 * the owner hears of it through the delegate, can read the new height and calls updateArrow to
 * redraw.
 */
#pragma once
#include "base/records/heroes.h"
#include "engine/widget/widgets.h"
#include "screens/warGems/gemParts.h"
#include "ui/baseView.h"

/// One of a hole's three enchantments. Opened, it shows what changing it costs.
class wargemEnchantedSingle : public baseView {
public:
    // Exactly one holds at a time; stateOf picks it, and the visible nodes follow from it.
    enum WARGEM_ENCHANTED_STATE {
        ENCHANT_EMPTY_LOCK = 1,  // would not work with this gem
        ENCHANT_EMPTY,
        ENCHANT_ACTIVE,
        ENCHANT_NOT_ACTIVE,  // the gem's level is too low
        ENCHANTED_NOT_OPEN,  // the Miracle has no star
        ENCHANT_COLOR_ERROR,
    };
    explicit wargemEnchantedSingle(engine::Body body = "wargemEnchantedSingle");
    void onMessageListener() override;
    void updateView(ItemId gem, int posIdx, const GemHoleRecord& hole);
    void updateArrow(bool isOpen);
    // Follows the flag at once, so a list must ask again after each tap on the arrow.
    float getCellHeight() const { return isDetailShow ? 180 : 70; }
    void setItemDelegate(engine::Fn<int> tapped) { funcCallBack = std::move(tapped); }

private:
    void refreashView();
    void refreashViewByMsg(const MESSAGE_UI_WARGEM_REFREASH_ENCHANTED& change);
    WARGEM_ENCHANTED_STATE stateOf() const;
    void updateAttr();
    void updateDetail();
    void showStoneCost(std::string_view row, std::string_view icon, std::string_view text);
    void showAni(Enchanting kind);
    bool hasStone() const;  // else he hears where to find one
    void btnEnchantedCallback();
    void btnForgetCallback();
    void btnUpgradeCallback();
    int64_t essence() const { return gemCtrl().getEssenceCount(); }

    ItemId gemItemID = 0;
    int storeIdx = 1;
    GemHoleRecord otherData;
    // Empty while the slot has no enchantment; read anew at each refresh.
    std::optional<warGemCtrl::Enchanted> info;
    WARGEM_ENCHANTED_STATE state = ENCHANTED_NOT_OPEN;
    bool isDetailShow = false;
    // Gets the slot's number; may be unset, which is checked before the call.
    engine::Fn<int> funcCallBack;
    engine::Node &detail_ = child("node_detail"), &arrow_ = child("node_arrow"), &arrowImage_ = child("detail_arrow");
    engine::Node &lock_ = child("node_lock"), &attr_ = child("node_enchanted_attr"), &empty_ = child("node_enchanted_empty");
    engine::Button &enchant_ = child<engine::Button>("btn_enchanted"), &forget_ = child<engine::Button>("btn_forget"),
                   &upgrade_ = child<engine::Button>("btn_upgrade");
};
