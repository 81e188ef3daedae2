#include "app/game/cityBuild/cityBuildBlackSmith.h"

#include "app/common/helpers/panels.h"
#include "app/common/helpers/scenes.h"
#include "app/common/nodes/animations.h"
#include "app/constdef/buildDef.h"
#include "app/constdef/cityBuildConstDef.h"
#include "app/game/cityBuild/cityBuildCreator.h"
#include "app/records/city.h"
#include "app/records/heroes.h"
#include "app/records/items.h"
#include "app/records/mainCity.h"
#include "app/records/research.h"
#include "state/heroes/godArmsCtrl.h"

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
