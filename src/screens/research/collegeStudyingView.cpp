#include "screens/research/collegeStudyingView.h"

#include "engine/object/value.h"
#include "screens/research/researchParts.h"
#include "state/descriptions/collegeDesRead.h"
#include "state/research/technologyltCtrl.h"
#include "ui/panels/panelManager.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"

REGISTER_VIEW(collegeStudyingView)

collegeStudyingView::collegeStudyingView() : basePanel("collegeStudyingView") {
    isHideCurrentSceneView = true;
    child<engine::Button>("Button_close_right").onClick([] {
        VeskDPlaySound();
        VeskDRemoveAllPanelFromManager();
    });
}

void collegeStudyingView::fitToScreen() {
    const float height = engine::screenSize().h;
    child("Size_Image_shadow").setSize({640, height - 328});
    for (const char* side : {"Image_l", "Image_r"}) child(side).setSize({320, height - 400});
}

void collegeStudyingView::open(const engine::Value& record) {
    initData(record.value("attr", "military"));
    jumpToTechnologyByID(record.value("tid", int64_t{0}));
}

void collegeStudyingView::initData(std::string_view category) {
    const auto* tree = technologyltCtrl::tree(category);
    if (!tree || !tree->layout.starts_with("college")) return refuseRecord("no category " + std::string(category));
    child("Node_tree").add(tree_ = engine::create<collegeScrollView>(tree->layout));
    tree_->initData(category);
    const collegeDesRead::Title look = collegeDesRead::getTypeTitleIcon(category);
    widget<commonFramTitle>("CCS_commonFramTitle_studying").setTitle(look.title);
    child("Size_Image_shadow").setColour(look.color);
}

void collegeStudyingView::jumpToTechnologyByID(int64_t tid) {
    if (tree_) tree_->jumpToTechnologyByID(tid);
}

engine::Node* collegeStudyingView::gameGuide_getTarget(std::string_view itemName) {
    const auto tid = technologyOfTarget(itemName, "collegeScrollSingle");
    technologyNode* shown = tid && tree_ ? tree_->getCollegeSingleById(*tid) : nullptr;
    return shown ? &shown->btnBg : basePanel::gameGuide_getTarget(itemName);
}
