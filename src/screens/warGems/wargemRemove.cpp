/*
 * Shows one hole with its gem, the price of removal, the buttons that apply and the list of
 * enchantments. initData stores the hole; updateView then looks up the gem, on which the remaining
 * steps depend, and updateScroll fills the list. Messages refresh just the part they concern, or
 * the whole when gem data arrives. The list changes its height as details open and close, and the
 * frame and the gem's card move along with it.
 */
#include "screens/warGems/wargemRemove.h"

#include "base/constants/buildDef.h"
#include "base/constants/gameIDDef.h"
#include "base/records/city.h"
#include "base/records/heroes.h"
#include "base/records/items.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "screens/warGems/wargemCompositeView.h"
#include "screens/warGems/wargemInfo.h"
#include "screens/warGems/wargemItemSelect.h"
#include "state/city/buildLogic.h"
#include "state/commonCheck.h"
#include "state/constantRead.h"
#include "state/descriptions/buildDescribeRead.h"
#include "ui/costs.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/labels.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/press.h"
#include "ui/panels/uiManager.h"
#include "ui/playerFacts.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(wargemRemove)

static bool enchants() { return commonCheck::isOn("WAR_ENCHANTED"); }

// Without enchantments the space of the list is cut out once, here; updateScroll later hides the
// list itself.
wargemRemove::wargemRemove() : touchBaseView("wargemRemove"), box_(widget<commonPopBox>("CCS_commonPopBox_bg")) {
    nameColourButton();
    inlay_.setTitle(i18n("common_text_3879"));
    child<engine::Text>("Text_remove").setText(i18n("common_text_1371"));
    child<engine::Text>("enchanted_title").setText(i18n("gemEnchant_text_16"));
    onPress(merge_, [this] { merge(); });
    onPress(remove_, [this] {
        const auto info = engine::create<wargemInfo>();
        info->initData(itemID, otherData);
        info->show();
        closePanel();
    });
    inlay_.onClick([this] {
        VeskDPlaySound("warGem", 1);
        const auto choice = engine::create<wargemItemSelect>();
        choice->initData(gemCtrl().getGemHoleColor(otherData.lv, otherData.idx), otherData);
        choice->show();
        closePanel();
    });
    onPress(colour_, [this] { changeColour(); });
    if (enchants()) return;
    // The frame shrinks at the upper edge of the list, and the card comes down by the same amount:
    // a list 240 high gives a spare of 300.
    const float spare = scroll_.size().h + 60;  // no room for what doesn't exist
    stretchAt(scroll_.box().y + scroll_.size().h, -spare);
    raiseGem({0, -spare});
}

/// Its card has no height by which it would follow the frame.
void wargemRemove::raiseGem(engine::Vec2 more) { child("Panel_cut").setPosition(child("Panel_cut").position() + more); }

/// The button grows with its words.
void wargemRemove::nameColourButton() {
    constexpr float iconAndMargins = 58;
    auto& words = child<engine::Text>("Text_change");
    words.setText(i18n("gemEnchant_text_54"));
    // Words 150 wide need 208 with icon and margins; a button of 180 grows by 28 and the words
    // move by half of that, 14, to stay centred. A button that is wide enough keeps its size.
    const float more = words.size().w + iconAndMargins - colour_.size().w;
    if (more <= 0) return;
    colour_.setSize({colour_.size().w + more, colour_.size().h});
    words.setPosition(words.position() + engine::Vec2(more / 2, 0));
    // In right-to-left reading the icon moves by the whole growth, not by half like the words.
    if (VeskDFIsRA()) child("icon_share").setPosition(child("icon_share").position() + engine::Vec2(more, 0));
}

void wargemRemove::open(const engine::Value& record) { initData(gemParts::holeIn(record)); }

// Each message redraws as little as it can: a change in the bag touches the line about stones, and
// a change in resources touches the colour of the price. A changed hole colour closes the panel.
void wargemRemove::onMessageListener() {
    VeskDAddMessage<MESSAGE_UI_WARGEM_REFREASH_ENCHANTED>(this, [this](auto&) { updateEnchanted(); });
    VeskDAddMessage<MESSAGE_UI_WARGEM_DATA_INLAY>(this, [this](auto&) { initData(otherData); });  // a late answer
    VeskDAddMessage<MESSAGE_UI_WARGEM_CHANGE_COLOR>(this, [this](auto&) { closePanel(); });
    VeskDAddMessage<MESSAGE_ITEM_COUNT_CHANGE_BAG_BACK>(this, [this](auto&) { updateLabelIns(); });
    VeskDAddMessage<MESSAGE_RESOURCE_UPDATE>(this, [this](auto&) { colourPrice(); });
}

void wargemRemove::initData(const GemHoleRecord& hole) {
    otherData = hole;
    // This comes first because it sets itemID, which the cells of the list are given.
    updateView();
    updateScroll();
}

void wargemRemove::updateView() {
    // The gem is read anew from panel, level and index, so calling initData with the same hole
    // picks up a gem that has come or gone meanwhile. 0 means an empty hole, and the methods below
    // choose their look by it.
    itemID = gemCtrl().getGemID(otherData.curIndex, otherData.lv, otherData.idx);
    setUsable(merge_, otherData.isActive);
    updateViewGem();
    child<engine::Text>("Text_remove_mithril").setText(formatnumberthousands(gemParts::removalPrice(otherData, itemID)));
    VeskDToCenter(child("Node_remove_price"), 6, VeskDFIsRA());
    colourPrice();
    updateBtnStatus();
    updateEnchanted();
}

// Separate from updateView because the player's mithril can change while the panel is open; the
// price stays and just its colour has to follow.
void wargemRemove::colourPrice() {
    const int64_t price = gemParts::removalPrice(otherData, itemID);
    showPayable(child<engine::Text>("Text_remove_mithril"), VeskDEnoughRes(gIDDef::MITHRIL, price).enough, COLOR3::WHITE);
}

void wargemRemove::updateViewGem() {
    const int colour = gemCtrl().getGemHoleColor(otherData.lv, otherData.idx);
    box_.setTitleName(i18n(wargemResRead::getColorTitle(colour)));
    emptyNode_.setVisible(!itemID);
    icon_.setVisible(itemID != 0);
    // A gem brings its own picture; an empty hole shows the round ground in its colour instead.
    if (itemID) icon_.setFrame(wargemResRead::getIcon(itemID));
    else child<engine::Image>("iconColor").setFrame(wargemResRead::getColorBgRound(colour));
    child<engine::Text>("Text_lv").setText(itemID ? wargemResRead::levelText(warGemltCtrl::levelOf(itemID)) : "");
    child<engine::Text>("Text_name").setText(itemID ? wargemResRead::getName(itemID) : "");
    child<engine::Text>("Text_des").setText(itemID ? wargemResRead::getAttrByID(itemID) : i18n("gemEnchant_text_12"));
    // The button appears where getGemHoleChange has something to offer for this hole.
    colour_.setVisible(!warGemltCtrl::getGemHoleChange(otherData.lv, otherData.idx).empty());
}

// An empty hole offers inlaying, a filled one merging and removal, so inlaying never stands beside
// the other two.
void wargemRemove::updateBtnStatus() {
    inlay_.setVisible(!itemID);
    merge_.setVisible(itemID != 0);
    remove_.setVisible(itemID != 0);
    const bool canGrow = warGemltCtrl::getGemMaterialIDAfterMerge(itemID) != 0;
    child<engine::Text>("Text_composive_title").setText(i18n(canGrow ? "common_text_1352" : "common_text_283"));
    // A gem with nothing to merge into gets another title and a dim button; merge() answers a tap
    // on it with a tip.
    merge_.setBright(otherData.isActive && canGrow);
}

void wargemRemove::updateLabelIns() {
    // Three conditions must hold together: enchantments are on, the Miracle has at least one star,
    // and the client is the one IsArClient names. The text is set even while hidden.
    stones_.setVisible(enchants() && gemParts::miracleStars() >= 1 && IsArClient());
    const ItemId stone = gemCtrl().getEnchantedItemID(otherData.idx, otherData.lv);
    stones_.setText(
        i18n("friend_return_text_12", {{"name", wargemResRead::getName(stone)}, {"num", gemCtrl().getEnchantedItemInBag(stone)}}));
}

void wargemRemove::updateEnchanted() {
    updateLabelIns();
    heading_.setVisible(enchants());
    marks_.setVisible(enchants() && itemID);
    // The marks are filled just when they show, so showEnchantments is not called for an empty
    // hole.
    if (marks_.visible()) gemParts::showEnchantments(marks_, otherData.lv, otherData.idx, itemID);
}

// --- Enchantments: one at most shows its details

void wargemRemove::updateScroll() {
    scroll_.setVisible(enchants());
    if (!scroll_.visible()) return;
    for (int slot = 1; slot <= warGemltCtrl::enchantedSlots; ++slot) {
        auto& single = slots_[size_t(slot - 1)];
        // Cells are made on the first pass and kept; later passes only give them new data. Slots
        // count from 1 and the array from 0, so slot 1 lies in slots_[0].
        if (!single) {
            single = engine::create<wargemEnchantedSingle>();
            single->node().name = "single_" + std::to_string(slot);
            single->setItemDelegate([this](int tapped) { singleItemClick(tapped); });
            scroll_.content().add(single);
        }
        single->updateView(itemID, slot, otherData);
    }
    refreshScroll();
}

// Needs all cells to exist, which updateScroll sees to. It runs after the cells were filled and
// after each tap, as both can change their heights.
void wargemRemove::refreshScroll() {
    float height = 0;
    for (int slot = 1; slot <= warGemltCtrl::enchantedSlots; ++slot) {
        // Each cell learns whether it is open before its height is read, so the sum fits the new
        // state.
        slots_[size_t(slot - 1)]->updateArrow(slot == selectPosIdx);
        height += slots_[size_t(slot - 1)]->getCellHeight();
    }
    const float before = scroll_.size().h;
    fitPart(scroll_, height);
    // The real change of the list's height is measured, not the wished one, because the two can
    // differ. If the list grows by 80, the card rises by 80 and the whole layout sinks by 40.
    const engine::Vec2 more(0, scroll_.size().h - before);
    raiseGem(more);
    if (node().inScene()) layoutRoot()->setPosition(layoutRoot()->position() - more / 2.f);  // what he has tapped stays
    scroll_.setContentSize({scroll_.size().w, std::max(scroll_.size().h, height)}, engine::ScrollView::Hold::Top);
    // Cells are stacked from the top down: in a content 300 high, cells of 140, 80 and 80 stand at
    // 300, 160 and 80.
    float top = scroll_.contentSize().h;
    for (const auto& single : slots_) {
        single->node().setPosition({0, top});
        top -= single->getCellHeight();
    }
}

void wargemRemove::singleItemClick(int slot) {
    // A tap on the open slot closes it, and a tap on another moves the opening there: with 2 open,
    // 2 gives 0 and 3 gives 3.
    selectPosIdx = selectPosIdx == slot ? 0 : slot;
    refreshScroll();
    updateLabelIns();
}

// --- Buttons

void wargemRemove::merge() {
    if (!warGemltCtrl::getGemMaterialIDAfterMerge(itemID)) return VeskDShowMsgTip(i18n("common_text_3900"));
    const auto merging = engine::create<wargemCompositeView>();
    merging->initData(itemID, true, otherData);
    merging->show();
    closePanel();
}

void wargemRemove::changeColour() {
    // The level is compared in the building's own count but told to the player in the converted
    // one.
    const auto needed = int(constantRead::getConstValue("WAR_STONE_CHANGE_LEVLE"));
    if (VeskDGetBuildLv(BUILDID::MIRACLE) < needed)
        return VeskDShowMsgTip(i18n("Glory_text_16", {{"build", buildDescribeRead::getName(BUILDID::MIRACLE)},
                                                      {"lv", buildLogic::transformBuildLvToWarLv(needed)}}));
    // This panel stays open beneath; the message about the changed colour closes it.
    uiManager::show("WarGemHoleColor", {{"lv", otherData.lv}, {"idx", otherData.idx}});
}

engine::Node* wargemRemove::gameGuide_getTarget(std::string_view itemName) {
    // The guide points at the inlay button, which updateBtnStatus shows for an empty hole.
    return itemName == "gemSingle" ? &inlay_ : touchBaseView::gameGuide_getTarget(itemName);
}
