/*
 * Lays a few materials side by side as cells cloned from a model, in a box placed above the slot
 * they are meant for. Each call of showMaterials empties the row and builds it anew, with tile,
 * name, bonus and tap handler for every stack. A tap goes to one of two handlers, depending on
 * whether the stack had any left when it was shown.
 */
#include "screens/masteries/materialsListView.h"

#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "engine/object/value.h"
#include "engine/scene/part.h"
#include "state/descriptions/publicRead.h"
#include "state/masteries/drawingRead.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/mirroring.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonItems.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(materialsListView)

materialsListSingle::materialsListSingle(engine::Body body) : baseView(furnished(std::move(body), "materialsListSingle")) {}

void materialsListSingle::initMaterialSingle(const ItemStack& material) {
    auto& tile = engine::part(node(), "CCS_commonItems_item").attach<commonItems>();
    // A count below zero reads as 0 and is grey like an empty one.
    tile.initData({material.id, std::max<int64_t>(0, material.count)});
    tile.node().setGrey(material.count <= 0, true);
    node().tag = material.id;
}

void materialsListView::open(const engine::Value&) {
    setTitle(i18n("drawing_text_18"));
    showMaterials({{SPEED_ITEM_ID_LIST[0], 12}, {SPEED_ITEM_ID_LIST[1], 3}, {SPEED_ITEM_ID_LIST[2], 0}});
}

void materialsListView::initData(const std::vector<ItemStack>& materials, const engine::Node& slot) {
    constexpr float gap = 60, headroom = 40;
    showMaterials(materials);
    engine::Node& box = *layoutRoot();
    const float half = box.size().h / 2;
    // Adding half turns the wanted lower edge into the middle of the box. With a box 300 high on a
    // screen of 1136, a slot at 400 puts the middle at 610; a slot at 900 would need 1110 and is
    // held at 946.
    box.setPosition({box.position().x, std::min(slot.toWorld({0, 0}).y + gap + half, engine::screenSize().h - headroom - half)});
}

void materialsListView::setTitle(std::string_view title) { widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(title); }

void materialsListView::showMaterials(const std::vector<ItemStack>& materials) {
    engine::Node& row = child("Node_materials");
    const engine::Node& model = child("Node_copy");
    row.removeChildren();
    for (const ItemStack& material : materials) {
        engine::Node& cell = row.add(model.clone());
        cell.name = "Node_material";
        cell.setVisible(true);
        cell.setPosition({0, 0});
        engine::part(cell, "materialsListSingle").attach<materialsListSingle>().initMaterialSingle(material);
        engine::part<engine::Text>(cell, "Text_name").setText(publicRead::getName(material.id));
        engine::part<engine::Text>(cell, "Text_bonus")
            .setText("+" + std::to_string(drawingRead::getToolBonus({{material.id, 1}}) / 10) + "%");
        // The tap keeps its own copy of the stack, as the caller's list may be gone by then.
        engine::onTap(cell, [this, material](engine::Touch&) {
            VeskDPlaySound();
            if (material.count > 0) chosen_(material.id, *this);
            else lacking_(material.id);
        });
    }
    VeskDToCenter(row, 8, VeskDFIsRA(), true);
}
