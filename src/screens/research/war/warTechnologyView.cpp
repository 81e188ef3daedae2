#include "app/game/buildView/warTechnologyView/warTechnologyView.h"

#include "app/constdef/guideDef.h"
#include "app/constdef/technologyDef.h"
#include "app/game/buildView/collegeView/researchParts.h"
#include "app/game/buildView/warTechnologyView/warResearchBlock.h"
#include "app/game/commonUIWidget/commonFramTitle.h"
#include "app/game/viewClass.h"
#include "app/text/i18n.h"
#include "engine/object/value.h"
#include "state/player/guideCtrl.h"
#include "state/research/technologyltCtrl.h"

REGISTER_VIEW(warTechnologyView)

warTechnologyView::warTechnologyView() : basePanel("warTechnologyView") { isHideCurrentSceneView = true; }

void warTechnologyView::open(const engine::Value& record) { initData(record.value("type", "wartechnology")); }

void warTechnologyView::initData(std::string_view type) {
    const auto* tree = technologyltCtrl::tree(type);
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
    technologyNode* shown = tid && tree_ ? tree_->getCollegeSingleById(*tid) : nullptr;
    return shown ? &shown->btnBg : basePanel::gameGuide_getTarget(itemName);
}
