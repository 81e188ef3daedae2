/*
 * Shows the tree of one war technology type. open takes the type from the record, and initData
 * looks up its tree entry, which gives the layout and title, then builds the tree and points the
 * research block at the same type. The guide can reach a single technology's button through the
 * tree.
 */
#include "screens/research/war/warTechnologyView.h"

#include "base/constants/guideDef.h"
#include "base/constants/technologyDef.h"
#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "screens/research/researchParts.h"
#include "screens/research/war/warResearchBlock.h"
#include "state/guide/guideCtrl.h"
#include "state/research/technologyltCtrl.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"

REGISTER_VIEW(warTechnologyView)

warTechnologyView::warTechnologyView() : basePanel("warTechnologyView") { isHideCurrentSceneView = true; }

// A record without a type opens "wartechnology".
void warTechnologyView::open(const engine::Value& record) { initData(record.value("type", "wartechnology")); }

void warTechnologyView::initData(std::string_view type) {
    const auto* tree = technologyltCtrl::tree(type);
    // Refused before anything is added: an unknown type, or a tree whose layout name doesn't begin
    // with "war". tree_ then stays empty.
    if (!tree || !tree->layout.starts_with("war")) return refuseRecord("no type " + std::string(type));
    child("Node_tree").add(tree_ = engine::create<warTechnologyScrollView>(tree->layout));
    tree_->initData(type);
    widget<commonFramTitle>("CCS_commonFramTitle_war").setTitle(i18n(tree->title));
    widget<warResearchBlock>("Bottom_Node_studying").follow(std::string(type));
}

void warTechnologyView::onEnterPanel() {
    if (edition() == Edition::Wib) VeskDGetCtrl<guideCtrl>().updateGuideModule(gGuideModule::WAR_TECH);
}

engine::Node* warTechnologyView::gameGuide_getTarget(std::string_view itemName) {
    const auto tid = technologyOfTarget(itemName, "warSingle");
    // tree_ is tested because it is empty until initData has succeeded. A name without an id, or
    // an id with no node in the tree, falls through to the base.
    technologyNode* shown = tid && tree_ ? tree_->getCollegeSingleById(*tid) : nullptr;
    return shown ? &shown->btnBg : basePanel::gameGuide_getTarget(itemName);
}
