/*
 * Switches between the holes and the bag of loose gems and shows guide steps about newly unlocked
 * enchantments. The view of the holes is made at once, the bag when its tab is first chosen; after
 * that both are kept and just shown or hidden. Guide messages repeat the check for a guide step,
 * since an earlier one may have been held back by a running guide.
 */
#include "screens/warGems/wargemView.h"

#include "base/constants/guideDef.h"
#include "base/records/guide.h"
#include "base/settings.h"
#include "base/text/i18n.h"
#include "screens/guide/gameGuideView.h"
#include "screens/warGems/wargemItem.h"
#include "state/commonCheck.h"
#include "state/guide/guideCtrl.h"
#include "ui/nodes/nodeSets.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"

REGISTER_VIEW(wargemView)

static guideCtrl& guide() { return VeskDGetCtrl<guideCtrl>(); }

wargemView::wargemView() : basePanel("wargemView") {
    isHideCurrentSceneView = true;
    widget<commonFramTitle>("Top_CCS_commonFramTitle_bag").setTitle(i18n("common_text_3878"));
    auto& shop = child<engine::Button>("Button_gem_help");
    shop.setTitle(i18n("common_text_3882"));
    shop.setPressZoom(false);
    VeskDAutoSizeButtonText(shop, engine::Size{140, 55});
    onPress(shop, [] { gemParts::openGemShop(); });
    constexpr float behind = -1;
    inlay_ = engine::create<wargemInlayView>();
    top_.add(inlay_, behind).node().setPosition({0, 780});
    // Needs inlay_, whose visibility it sets, so it comes after that was made and added.
    initShowBtn(false);
    showWarStarGemGuide();
}

void wargemView::onMessageListener() {
    // The end of a guide can clear the way for a step that was held back, so the check runs again.
    const auto check = [this](auto&) { showWarStarGemGuide(); };
    VeskDAddMessage<MESSAGE_SERVER_CLOSE_GUIDE, MESSAGE_SERVER_GUIDE_STEP_END, MESSAGE_SERVER_GUIDE_STEP_ON, MESSAGE_SERVER_GUIDE_END>(
        this, check);
}

void wargemView::onEnterPanel() { guide().updateGuideModule(gGuideModule::WAR_GEM); }
// Marks of new gems last until the panel is left, not just until the bag is opened.
void wargemView::onExitPanel() { gemCtrl().resetGemNewInfo(); }

void wargemView::initShowBtn(bool showBag) {
    // The bag is made once, on demand; coming back to its tab finds it as it was left.
    if (showBag && !bag_) {
        bag_ = engine::create<wargemItem>();
        top_.add(bag_).node().setPosition({0, 800});
        bag_->initData();
    }
    if (bag_) bag_->node().setVisible(showBag);
    inlay_->node().setVisible(!showBag);
    // The bool serves as the tab's number: false is 0, the holes, and true is 1, the bag.
    tabs_.choose(showBag);
}

void wargemView::showWarStarGemGuide() {
    constexpr int thresholds[] = {1, 15, 35, 55, 70}, step = 65001;
    // These returns come before the star count is saved, so a step that can't be shown now is
    // still due at the next check.
    if (guide().getCurForceGuideStep() || guide().updateGuideModule(gGuideModule::WAR_GEM)) return;
    if (!commonCheck::isOn("WAR_ENCHANTED")) return;
    const int64_t shownAt = VeskDConfigGet(Config::warGemView_starLv).value_or(0);
    const int stars = gemParts::miracleStars();
    int unlocked = 0;
    // The last threshold passed since the saved count wins. With 0 saved and 20 stars, both 1 and
    // 15 qualify and the step tells of 15; 20 is then saved, and the next step waits for 35.
    for (const int threshold : thresholds)
        if (shownAt < threshold && threshold <= stars) unlocked = warGemltCtrl::unlockedEnchantment(threshold);
    if (!unlocked) return;
    showGuideStep(step, {{"lv", unlocked}});
    VeskDConfigSet(Config::warGemView_starLv, int64_t(stars));
}

engine::Node* wargemView::gameGuide_getTarget(std::string_view itemName) {
    if (itemName != "gemSingle") return basePanel::gameGuide_getTarget(itemName);
    // The guide wants an empty hole to tap. If the hole found already has a gem, there is nothing
    // to point at, and the guide is ended instead.
    const engine::Node* hole = inlay_->gameGuide_getTarget(itemName);
    auto* single = hole ? hole->attached<wargemInlaySingle>() : nullptr;
    if (!single) return nullptr;
    if (!single->hasGem()) return &single->btnBg;
    gemParts::endGuide();
    return nullptr;
}
