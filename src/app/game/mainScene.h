#pragma once
#include "engine/scene/node.h"

class baseView;

/// The one running scene of play: city or map, above it the main interface, panels and effects.
class MainScene : public engine::Node {
public:
    static engine::Ref<MainScene> enter();
    static MainScene* running();  // null in any other scene
    /// Where panels stand; null outside the main scene.
    static engine::Node* panelLayer();

    MainScene();
    engine::Node& getPanelView() { return *panelView; }
    engine::Node* panelView;

    baseView* currentSceneShowView() const { return shown_; }
    /// Of the tutorial, while a step of it runs.
    std::optional<int> getGameGuideStep() const;
    /// The back key: closes the panel on top.
    bool goBack();

private:
    baseView* shown_ = nullptr;
};
