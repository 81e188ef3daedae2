/*
 * Answers questions about the running MainScene and passes requests on to it as messages, so
 * callers need no scene pointer of their own.
 */
#include "app/common/scenes.h"

#include "app/common/panelManager.h"
#include "app/common/gameMessageManager.h"
#include "app/common/settings.h"
#include "app/game/baseView.h"
#include "app/game/mainScene.h"

baseView* VeskDCurrentSceneShowView(std::string_view targetName) {
    const MainScene* scene = MainScene::running();
    baseView* view = scene ? scene->currentSceneShowView() : nullptr;
    return view && (targetName.empty() || view->className() == targetName) ? view : nullptr;
}

std::optional<int> VeskDIsGameGuide() {
    const MainScene* scene = MainScene::running();
    return scene ? scene->getGameGuideStep() : std::nullopt;
}

void VeskDHideCurrentSceneViewAndMainUI(HideData hideData, engine::Node* owner) {
    VeskDSendMessage(MESSAGE_MAINSCEN_HIDE_SCENEVIEW_MAINUI{.hideData = hideData, .owner = owner});
}

void VeskDShowPopUpView() {
    // Without a running MainScene the guide test passes, but the missing city view still stops the
    // request.
    if (!VeskDIsGameGuide() && !VeskDCurrentTopPanelFromManager() && VeskDCurrentSceneShowView("mainCityView")) VeskDShowNoticeApplyView();
}

void VeskDShowNoticeApplyView() {
    // A missing time and a stored 0 both count as not yet asked.
    if (!VeskDConfigGet(Config::IOSNoticePush_saveTime).value_or(0)) VeskDSendMessage(MESSAGE_MAIN_AGREEMENT_BOX{.showPush = true});
}
