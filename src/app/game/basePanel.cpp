#include "app/game/basePanel.h"

#include "app/common/panelManager.h"
#include "app/game/mainScene.h"
#include "engine/action/action.h"
#include "engine/widget/widgets.h"

using engine::Node;

basePanel::basePanel(engine::Body body) : ccsView(std::move(body)) { deviceFitOffset(); }

/// Layouts are authored for screens 960 or 1136 high. Names say what moves with the screen: "Top_...", "Center_...", "..._Size_...".
void basePanel::deviceFitOffset() {
    Node* root = node().find("ccsView", true);
    const float authored = node().size().h, usable = getPanelOffsetHeight();
    if (!root || (authored != 960 && authored != 1136)) return;
    root->setSize(engine::screenSize());
    node().setSize(engine::screenSize());
    for (const engine::Ref<Node>& each : root->children()) {
        engine::Size size = each->size();
        const std::string_view name = each->name;
        const std::string_view anchoring = name.substr(0, name.find('_'));
        for (size_t from = 0; from != std::string_view::npos && from <= name.size();) {
            const size_t to = std::min(name.find('_', from), name.size());
            const std::string_view part = name.substr(from, to - from);
            if (part == "Size") size.h += usable - authored;
            if (part == "ySize") size.w += usable - authored;
            if (part == "Tile")
                if (auto* image = dynamic_cast<engine::Image*>(each.get())) image->setTiled(true);
            from = to + 1;
        }
        if (name == "Image_bg") size = engine::screenSize();
        if (size != each->size()) each->setSize(size);
        const engine::Vec2 at = each->position();
        if (anchoring == "Top") each->setPosition({at.x, usable - (authored - at.y)});
        if (anchoring == "Center") each->setPosition({at.x, at.y * usable / authored});
    }
}

bool basePanel::judgeShowPanelPower() const {
    const basePanel* top = VeskDCurrentTopPanelFromManager();
    const int power = top ? top->showPanelPowerValue : 1;
    if (power < showPanelPowerValue) VeskDRemoveAllPanelFromManager();
    return power <= showPanelPowerValue;
}

basePanel* basePanel::show(Node* parent, float zOrder) {
    if (!parent) parent = MainScene::panelLayer();
    if (!judgeShowPanelPower()) return nullptr;
    const engine::Ref<basePanel> self = this;
    if (parent) {
        parent->add(self, zOrder);
        VeskDAddPanelToManager(this);
    }
    if (fadeInDelay) panelFadeIn();
    endShow();
    return this;
}

void basePanel::close(Node*, engine::Phase phase) {
    if (phase == engine::Phase::Ended) closePanel();
}

void basePanel::closePanel() { node().remove(); }

void basePanel::bindBtnClose() {
    if (auto* button = node().find<engine::Button>("Button_close")) button->onClick([this, button] { close(button); });
}

void basePanel::panelFadeIn() {
    if (Node* root = node().find("ccsView", true)) {
        root->setOpacity(0);
        root->run(engine::fadeTo(*fadeInDelay, 255));
    }
}

void basePanel::panelScaleAct() {
    if (!scaleActTarget) return;
    scaleActTarget->setScale(0);
    scaleActTarget->run(engine::scaleTo(0.3f, 1).ease(engine::Ease::BackOut));
}

void basePanel::panelScaleActBack() {
    if (!scaleActTarget) return;
    scaleActTarget->run(engine::sequence({engine::scaleTo(0.3f, 0).ease(engine::Ease::BackIn), engine::call([this] { node().remove(); })}));
}

void basePanel::onEnterOther() { onEnterPanel(); }

void basePanel::onExitOther() {
    onExitPanel();
    VeskDRemovePanelFromManager(this);
}
