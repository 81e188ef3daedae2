#include "app/game/mainScene.h"

#include "app/common/panelManager.h"
#include "app/game/basePanel.h"
#include "engine/phone/phone.h"

engine::Ref<MainScene> MainScene::enter() {
    auto scene = engine::create<MainScene>();
    engine::showScene(scene);
    engine::onBack([] { return running() && running()->goBack(); });
    return scene;
}

MainScene* MainScene::running() { return dynamic_cast<MainScene*>(&engine::scene()); }

engine::Node* MainScene::panelLayer() {
    MainScene* scene = running();
    return scene ? scene->panelView : nullptr;
}

MainScene::MainScene() : panelView(&add(engine::create<engine::Node>(), 1)) {
    name = "MainScene";
    panelView->name = "panelView";
    setSize(engine::screenSize());
    panelView->setSize(engine::screenSize());
}

std::optional<int> MainScene::getGameGuideStep() const {
    const auto step = engine::ask("guideCtrl", "getCurForceGuideStep");
    const auto number = step ? step->whole() : std::nullopt;
    return number ? std::optional(int(*number)) : std::nullopt;
}

bool MainScene::goBack() {
    const engine::Ref<basePanel> top = VeskDCurrentTopPanelFromManager();
    if (!top) return false;
    if (!top->isCantCloseByReturn) top->close(&top->node());
    return true;
}
