/*
 * Runs the panel that takes a gem out of its hole or swaps it for one from the bag. initData
 * builds a list whose place 0 is the hole's own gem, and a tap sets index and selectID together.
 * Place 0 means taking out, any other place means replacing, and replace sends the matching
 * request after a confirmation. The panel then waits under a loading sign until answered closes it
 * or tells the error.
 */
#include "screens/warGems/wargemInfo.h"

#include "base/constants/gameIDDef.h"
#include "base/records/city.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "engine/scene/part.h"
#include "ui/costs.h"
#include "ui/nodes/animations.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/labels.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(wargemInfo)

static constexpr int perRow = 5;
static constexpr engine::Size gemSize{105, 110};

wargemInfo::wargemInfo() : touchBaseView("wargemInfo"), box_(widget<commonPopBox>("CCS_commonPopBox_bg")) {
    onPress(child<engine::Button>("btn_replace"), [this] { replace(); });
    if (const auto arrow = VeskDCreatAnimation("aniArrowUp")) {
        arrow->setRotation(VeskDFSign(-90.f));  // from the hole's gem to the chosen one
        child("Node_arrow").add(arrow);
    }
    // The template stays hidden, so each clone has to be made visible.
    template_.setVisible(false);
    list_.setInertia(0.8f);
    list_.setColumns(perRow);
    list_.setSource({
        .count = [this] { return int(gemListData.size()); },
        .measure = [](int) { return gemSize; },
        .make =
            [this](int) {
                const auto cell = template_.clone();
                cell->setVisible(true);
                // The place is read from the cell's tag at the tap, not captured when the cell is
                // made, since fill can give the same cell another place later.
                onPress(engine::part<engine::Button>(*cell, "Panel_item"),
                        [this, shown = cell.get()] { itemClickCallBack(int(shown->tag)); });
                return cell;
            },
        .fill = [this](engine::Node& cell, int place) { fill(cell, place); },
    });
}

void wargemInfo::open(const engine::Value& record) {
    const GemHoleRecord hole = gemParts::holeIn(record);
    // A record without a gem falls back to a fixed gem ID.
    initData(hole.tid ? hole.tid : 12000101, hole);
}

void wargemInfo::onMessageListener() {
    VeskDAddMessage<MESSAGE_UI_WARGEM_DISMOUNT_RSP>(this, [this](auto& answer) { answered(answer, "common_text_3891"); });
    VeskDAddMessage<MESSAGE_UI_WARGEM_REPLACE_RSP>(this, [this](auto& answer) { answered(answer, "common_text_3885"); });
    VeskDAddMessage<MESSAGE_RESOURCE_UPDATE>(this, [this](auto&) { colourCost(); });
}

template <class Answer>
void wargemInfo::answered(const Answer& answer, std::string_view done) {
    // After a success the hole must hold something other than itemID; if it does not, the answer
    // is not the awaited one and the loading sign stays. This relies on replace refusing a gem
    // equal to the present one. Errors are not filtered this way.
    if (!answer.err && gemCtrl().getGemID(otherData.curIndex, otherData.lv, otherData.idx) == itemID) return;  // late, about another hole
    VeskDCloseLoading(&node());
    if (answer.err) return gemParts::tellError(answer.err, answer.errCode);
    VeskDShowMsgTip(i18n(done));
    closePanel();
}

void wargemInfo::initData(ItemId gem, const GemHoleRecord& hole) {
    itemID = gem;
    otherData = hole;
    dismountCost = gemParts::removalPrice(hole, gem);
    cost_.setText(formatnumberthousands(dismountCost));
    VeskDToCenter(child("Node_replace_price"), 6, VeskDFIsRA());

    const int colour = gemCtrl().getGemHoleColor(hole.lv, hole.idx);
    gemListData = gemCtrl().getGemBagList(hole.curIndex);
    std::erase_if(gemListData, [=](const ItemStack& pile) { return !fitsGemHole(colour, pile.id); });
    // Sorted downwards by the pair of same kind and ID: with 10 and 20 of the same kind and 30 of
    // another, the order is 20, 10, 30.
    std::ranges::sort(gemListData, std::greater(), [=](const ItemStack& pile) {  // those of its own kind first
        return std::pair(wargemResRead::getGemID(pile.id) == wargemResRead::getGemID(gem), pile.id);
    });
    // Inserted after filtering and sorting, so that place 0 is the hole's own gem whatever its
    // colour or ID. Its count of 0 is not displayed.
    gemListData.insert(gemListData.begin(), {gem, 0});
    // Rounded up: 11 entries give (11 + 4) / 5 = 3 rows, a height of 330. The hole's own gem makes
    // it at least one row.
    const auto rows = (gemListData.size() + perRow - 1) / perRow;
    fitList(list_, gemSize.h * float(rows));
    list_.refresh();
    itemClickCallBack(0);
}

void wargemInfo::fill(engine::Node& cell, int place) {
    const ItemStack& pile = gemListData[size_t(place)];
    const bool isOwn = place == 0;
    engine::part<engine::Image>(cell, "Image_item").setFrame(wargemResRead::getIcon(pile.id));
    engine::part<engine::Image>(cell, "Image_bg").setFrame(wargemResRead::getBg(pile.id));
    engine::part(cell, "Image_light").setVisible(place == index);
    engine::part<engine::Text>(cell, "Text_inlay").setText(isOwn ? i18n("common_text_4092") : "");
    engine::part<engine::Text>(cell, "Text_lv").setText(isOwn ? "" : wargemResRead::levelText(warGemltCtrl::levelOf(pile.id)));
    engine::part<engine::Text>(cell, "Text_num").setText(isOwn ? "" : std::to_string(pile.count));
}

void wargemInfo::itemClickCallBack(int chosen) {
    // index changes before both cells are reported, because fill compares against it to move the
    // light from the old cell to the new one.
    const int before = std::exchange(index, chosen);
    list_.changed(before);
    list_.changed(chosen);
    selectID = gemListData[size_t(chosen)].id;
    const bool removes = chosen == 0;
    showGem(child("node_gem"), itemID);
    // For a removal the target box is shown empty, as the hole will be.
    showGem(child("node_select_gem"), removes ? 0 : selectID);
    child<engine::Text>("Text_replace").setText(i18n(removes ? "common_text_1329" : "common_text_1371"));
    box_.setTitleName(wargemResRead::getName(selectID));
    colourCost();
}

// A gem of 0 empties the box; its icon, attributes and level are then not looked up.
void wargemInfo::showGem(engine::Node& box, ItemId gem) const {
    auto& icon = engine::part<engine::Image>(box, "Sprite_Icon");
    icon.setVisible(gem != 0);
    engine::part(box, "node_empty").setVisible(!gem);
    if (gem) icon.setFrame(wargemResRead::getIcon(gem));
    engine::part<engine::Text>(box, "txt_attr").setText(gem ? wargemResRead::getAttrByID(gem) : "");
    engine::part<engine::Text>(box, "txt_lv").setText(gem ? wargemResRead::levelText(warGemltCtrl::levelOf(gem)) : "");
}

// The price stays as initData set it; its colour follows the mithril held, so it is renewed with
// each resource update.
void wargemInfo::colourCost() { showPayable(cost_, VeskDEnoughRes(gIDDef::MITHRIL, dismountCost).enough, COLOR3::WHITE); }

void wargemInfo::replace() {
    if (!gemCtrl().checkVip(otherData.curIndex, true)) return;
    const bool removes = index == 0;
    // The bag may hold a pile of the very gem that sits in the hole, listed at a place other than
    // 0.
    if (!removes && selectID == itemID) return VeskDShowMsgTip(i18n("wargem_text_same"));  // it would only cost
    // Taking out and replacing cost the same, so one check covers both.
    if (!VeskDEnoughRes(gIDDef::MITHRIL, dismountCost).enough) return gemParts::openMithrilShop(dismountCost);
    VeskDShowMsgBox(
        i18n(removes ? "common_text_3890" : "common_text_3899"), i18n("common_text_204"), {},
        [self = engine::WeakRef(this), removes](int answer, commonPromptBox&) {
            // The panel may be gone before the answer comes. removes is kept from the moment of
            // asking, so the request matches the question shown.
            auto* view = self.get();
            if (answer != MSGBOX_CALLBACK_YES || !view) return;
            const GemHoleRecord& hole = view->otherData;
            if (removes) {
                VeskDPlaySound("warGem", 4);
                gemCtrl().reqDismountFromPanel(hole.curIndex, hole.lv, hole.idx);
            } else {
                gemCtrl().ReqReplaceToPanel(hole.curIndex, hole.lv, hole.idx, view->selectID);
            }
            // Taken down again in answered.
            VeskDShowLoading(&view->node());
        },
        {}, removes);
}
