#include "ui/nodes/refit.h"

#include "engine/text/text.h"
#include "ui/baseView.h"

namespace {
class ScreenFollower : public engine::Behaviour {
public:
    ScreenFollower(engine::Node& node, engine::Fn<> fit) : engine::Behaviour(node), fit_(std::move(fit)) {}
    void onEnter() override { refit(); }  // it may have missed a resize
    void refit() {
        if (std::exchange(fittedTo_, engine::screenSize().h) != engine::screenSize().h) fit_();
    }

private:
    engine::Fn<> fit_;
    float fittedTo_ = 0;
};
}  // namespace

void followScreen(engine::Node& node, engine::Fn<> fit) { engine::create<ScreenFollower>(node, std::move(fit))->refit(); }

void fillScreen(engine::Node& node) {
    followScreen(node, [&node] {
        node.setSize(engine::screenSize());
        node.setPosition(node.anchor() * engine::Vec2(engine::screenSize().w, engine::screenSize().h));
    });
}

static void keepLegible(engine::Node& node, float least) {
    if (auto* text = dynamic_cast<engine::Text*>(&node)) {
        engine::TextStyle style = text->style();
        style.least = least;
        text->setStyle(style);
    }
    for (const engine::Ref<engine::Node>& child : node.children()) keepLegible(*child, least);
}

void scaleToScreen(engine::Node& part, float scale) {
    part.setScale(scale);
    keepLegible(part, engine::TextStyle().least / std::min(1.f, scale));
}

void refitToScreen(engine::Node& root) {
    const std::vector<engine::Behaviour*> behaviours = root.behaviours();
    for (engine::Behaviour* behaviour : behaviours)
        if (auto* follower = dynamic_cast<ScreenFollower*>(behaviour)) follower->refit();
    for (engine::Behaviour* behaviour : behaviours)  // a view measures what has followed already
        if (auto* view = dynamic_cast<baseView*>(behaviour)) view->refit();
    for (const engine::Ref<engine::Node>& child : std::vector(root.children())) refitToScreen(*child);
}
