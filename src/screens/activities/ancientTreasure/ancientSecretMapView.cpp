#include "screens/activities/ancientTreasure/ancientSecretMapView.h"

#include "base/text/coordinates.h"
#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "engine/object/value.h"
#include "engine/scene/part.h"
#include "engine/widget/widgets.h"
#include "screens/activities/ancientTreasure/eventAncientSecretAwardView.h"
#include "state/activities/ancientTreasureCtrl.h"
#include "ui/navigation.h"
#include "ui/nodes/animations.h"
#include "ui/nodes/effects.h"
#include "ui/nodes/linkedWords.h"
#include "ui/nodes/nodeSets.h"
#include "ui/nodes/refit.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/press.h"
#include "ui/timers.h"
#include "ui/viewClass.h"

REGISTER_VIEW(ancientSecretMapView)

using engine::part;

ancientSecretMapView::ancientSecretMapView() : touchBaseView("ancientSecretMapView"), shield_(engine::create<engine::Node>()) {
    child("frame_title").setZ(1);
    auto& go = child<engine::Button>("Button_explore");
    VeskDAutoSizeButtonText(go, engine::Size{160, 60});
    onPress(go, [this] { explore(); });
    for (int box = 1; box <= ancientTreasureRead::getBoxCount(); ++box) {
        auto& button = part<engine::Button>(child("Node_box_" + std::to_string(box)), "Button_box");
        button.tag = box;
        part<engine::Sprite>(button, "Sprite_Box").setFrame(ancientTreasureRead::getBoxInfoByIndex(box).box);
        onPress(button, [box] {
            const auto prizes = engine::create<eventAncientSecretAwardView>();
            prizes->initData(box);
            prizes->show();
        });
    }
    reveal();
}

void ancientSecretMapView::open(const engine::Value& record) {
    const auto place = VeskDGetCtrl<ancientTreasureCtrl>().getPlace().value_or(Tile{});
    initData(Tile{record.value("buildX", place.x), record.value("buildY", place.y)});
}

void ancientSecretMapView::initData(std::optional<Tile> data) {
    position_ = data.value_or(Tile{0, 0});
    auto& text = child<engine::Text>("Text_pos");
    text.setText(coordinatesText(position_));
    VeskDDrawTextUnderLine(text);
}

void ancientSecretMapView::onExitPanel() { VeskDGetCtrl<ancientTreasureCtrl>().sendReqInitDataMsg(); }

/// The scroll unrolls; then the map appears on it, and a little later it can be touched.
void ancientSecretMapView::reveal() {
    constexpr float unrolls = 1.4f, settles = 2;
    fillScreen(*shield_);
    engine::setTouch(*shield_, engine::Touch::Swallow);
    node().add(shield_, -1);
    VeskDCreatAnimationEx("ancientSecretMapView", node(), {.loop = false});
    content_.setVisible(false);
    VeskDMixtureGLONEByParent(node());

    opening_ = VeskDCreatAnimationEx("sgjzopen", {.loop = false});
    if (opening_) {
        VeskDMixtureGLONEByParent(*opening_);
        effects_.add(opening_).setPosition({0, -30});
    }
    VeskDCreateDelayTimer(
        id(), [this] { showMap(); }, unrolls);
    VeskDCreateDelayTimer(
        id(), [this] { shield_->remove(); }, unrolls + settles);
}

void ancientSecretMapView::showMap() {
    if (opening_) VeskDCreatAnimationEx("sgjzopen", *opening_, {.loop = true, .startIndex = 85, .endIndex = 186});
    content_.setVisible(true);
    VeskDCreatAnimationEx("ancientSecretMapView", node(), {.loop = false, .startIndex = 54, .endIndex = 84});
    if (const auto gate = VeskDCreatAnimation("sgjzcsm")) effects_.add(gate, -1);
}

void ancientSecretMapView::explore() {
    if (VeskDGotoPlaceAtHome(position_)) VeskDRemoveAllPanelFromManager();
}
