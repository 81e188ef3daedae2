#include "app/game/mainScene.h"

engine::Ref<MainScene> MainScene::enter() {
    auto scene = engine::create<MainScene>();
    engine::showScene(scene);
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
