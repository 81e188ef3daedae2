#include "screens/city/buildings/kinds/cityBuildBlackSmith.h"

#include "base/constants/buildDef.h"
#include "base/constants/cityBuildConstDef.h"
#include "base/records/city.h"
#include "base/records/heroes.h"
#include "base/records/items.h"
#include "base/records/mainCity.h"
#include "screens/city/buildings/cityBuildCreator.h"
#include "state/heroes/godArmsCtrl.h"
#include "ui/nodes/animations.h"
#include "ui/panels/panels.h"
#include "ui/scenes.h"

using namespace cityBuildConstDef::topType;

REGISTER_BUILD(cityBuildBlackSmith)

void cityBuildBlackSmith::finishCreation() {
    cityBuildBaseEntity::finishCreation();
    const auto fire = VeskDCreatAnimation("animationBlackSmith");
    if (!fire) return;
    fire->setPosition({25, -10});
    node().add(fire, 2);
}

void cityBuildBlackSmith::loadView() {
    loadBaseView();
    showNamePlate("buildDes_name_115");
}

void cityBuildBlackSmith::onMessageListener() {
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_UPDATE_BLACKSMITH_VIEW, MESSAGE_SERVER_GODEQUIP_UNLOCK, MESSAGE_SERVER_GODEQUIP_REFINE_BACK,
                    MESSAGE_SERVER_GODEQUIP_AWAKE_BACK, MESSAGE_SERVER_MAINCITYVIEW_BUILDINFO_QUEUE_END,
                    MESSAGE_ITEM_COUNT_CHANGE_BAG_BACK>(this, [this](auto&) {
        if (getBuildState() != BUILD_STATE::BUILDING) updateView();
    });
    listenToUpgradeMark();
}

void cityBuildBlackSmith::updateView() {
    checkBlackSmithAuction();
    updateIsLock();
}

/// The artifact that can be unlocked, else refined, for nothing.
static std::optional<int64_t> freeArtifact() {
    const auto& artifacts = VeskDGetCtrl<godArmsCtrl>();
    return artifacts.isCanUnlock() ? artifacts.isCanUnlock() : artifacts.isCanFreeRefine();
}

bool cityBuildBlackSmith::checkBlackSmithAuction() {
    if (VeskDIsGameGuide()) return false;
    const bool due = freeArtifact().has_value();
    if (due) showBubble(TOP_TYPE_GOD_UNLOCK);
    else hideBubble(TOP_TYPE_GOD_UNLOCK);
    return due;
}
void cityBuildBlackSmith::jumpToArtifact() { VeskDOpenPanel("artifactInfoView", {{"index", freeArtifact().value_or(1)}}); }

void cityBuildBlackSmith::showTopTipEffect() { showBubble(TOP_TYPE_TRAIN_EQUIP); }
