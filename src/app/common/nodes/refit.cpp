#include "app/common/nodes/refit.h"

#include "app/game/baseView.h"

using namespace engine;

namespace {
class ScreenFollower : public Behaviour {
public:
    ScreenFollower(Node& node, Fn<> fit) : Behaviour(node), fit_(std::move(fit)) {}
    void onEnter() override { refit(); }  // it may have missed a resize
    void refit() {
        if (std::exchange(fittedTo_, screenSize().h) != screenSize().h) fit_();
    }

private:
    Fn<> fit_;
    float fittedTo_ = 0;
};
}  // namespace

void followScreen(Node& node, Fn<> fit) { create<ScreenFollower>(node, std::move(fit))->refit(); }

void fillScreen(Node& node) {
    followScreen(node, [&node] {
        node.setSize(screenSize());
        node.setPosition(node.anchor() * Vec2(screenSize().w, screenSize().h));
    });
}

void refitToScreen(Node& root) {
    const std::vector<Behaviour*> behaviours = root.behaviours();
    for (Behaviour* behaviour : behaviours)
        if (auto* follower = dynamic_cast<ScreenFollower*>(behaviour)) follower->refit();
    for (Behaviour* behaviour : behaviours)  // a view measures what has followed already
        if (auto* view = dynamic_cast<baseView*>(behaviour)) view->refit();
    for (const Ref<Node>& child : std::vector(root.children())) refitToScreen(*child);
}
