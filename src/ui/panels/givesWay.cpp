#include "ui/panels/givesWay.h"

#include "base/gameMessageManager.h"
#include "base/records/scenes.h"
#include "engine/action/action.h"
#include "engine/layout/elements.h"
#include "ui/basePanel.h"
#include "ui/panels/panelManager.h"

static const engine::GameAttribute saysGivesWay("givesWay", [](engine::Node& node, const engine::Attribute& value) {
    if (value.as<bool>()) node.attach<GivesWay>();
});

void GivesWay::onEnter() {
    if ((hasGivenWay_ = isCovered())) node().setOpacity(0);
    VeskDAddMessage<MESSAGE_PANELS_CHANGED>(this, [this](auto&) {
        constexpr float seconds = 0.15f, seen = 255;
        constexpr int fading = 7251;  // its action's tag
        if (std::exchange(hasGivenWay_, isCovered()) == hasGivenWay_) return;
        node().stop(fading);
        node().run(engine::fadeTo(seconds, hasGivenWay_ ? 0 : seen), fading);
    });
}

void GivesWay::onExit() { VeskDRemoveMessageByTarget(id()); }

bool GivesWay::isCovered() const {
    const basePanel* top = VeskDCurrentTopPanelFromManager();
    for (const engine::Node* each = &node(); top && each; each = each->parent())
        if (each == &top->node()) return false;
    return top && node().visibleInScene();  // a page that is hidden comes back as it was
}
