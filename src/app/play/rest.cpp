#include "app/play/rest.h"

#include "engine/list/scrollView.h"
#include "engine/loop/loop.h"
#include "screens/city/mainCityView.h"
#include "ui/basePanel.h"
#include "ui/mainScene.h"
#include "ui/panels/panelManager.h"

using engine::Node;

namespace play {
std::vector<Node*> judgedParts() {
    if (basePanel* top = VeskDCurrentTopPanelFromManager()) return {&top->node()};
    const MainScene* scene = MainScene::running();
    baseView* world = scene ? scene->currentSceneShowView() : nullptr;
    std::vector<Node*> parts;
    for (const engine::Ref<Node>& part : engine::scene().children())
        if (!world || part.get() != &world->node()) parts.push_back(part.get());
    if (!world) return parts;
    for (const engine::Ref<Node>& part : world->node().children())
        if (!dynamic_cast<engine::ScrollView*>(part.get())) parts.push_back(part.get());
    const auto* city = dynamic_cast<mainCityView*>(world);
    if (Node* ring = city ? city->getBufferNodeByName("buildTipPanel") : nullptr) parts.push_back(ring);
    return parts;
}

static void collectSeen(Node& node, bool (*isWanted)(const Node&), float opacity, std::vector<Node*>& seen) {
    constexpr float unseen = 0.1f;
    opacity *= node.opacity() / 255;
    if (!node.visible() || opacity < unseen || node.scale().x == 0 || node.scale().y == 0) return;
    if (isWanted(node)) seen.push_back(&node);
    for (const engine::Ref<Node>& child : node.children()) collectSeen(*child, isWanted, opacity, seen);
}

std::vector<Node*> seenIn(const std::vector<Node*>& parts, bool (*isWanted)(const Node&)) {
    std::vector<Node*> seen;
    for (Node* part : parts) collectSeen(*part, isWanted, 1, seen);
    return seen;
}

engine::Vec4 stanceOf(const Node& node) { return {node.toWorld({0, 0}), node.toWorld({1, 1})}; }

static bool isTextOrButton(const Node& node) {
    const auto* text = dynamic_cast<const engine::Text*>(&node);
    return text ? !text->text().empty() : dynamic_cast<const engine::Button*>(&node) != nullptr;
}

bool RestWatch::hasComeToRest() {
    constexpr int enoughStillSteps = 8, mostSteps = 60;
    std::vector<std::pair<const Node*, engine::Vec4>> now;
    for (const Node* node : seenIn(judgedParts(), isTextOrButton)) now.emplace_back(node, stanceOf(*node));
    float opacities = 0;
    for (const auto& [node, place] : now)
        for (const Node* each = node; each; each = each->parent()) opacities += each->opacity();
    stillSteps_ = now == stance_ && opacities == opacities_ && !now.empty() ? stillSteps_ + 1 : 0;
    stance_ = std::move(now), opacities_ = opacities;
    return stillSteps_ >= enoughStillSteps || ++steps_ >= mostSteps;
}
}  // namespace play
