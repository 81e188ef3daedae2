/*
 * Shows a solid eagle with a laser on its spine, which a sideways drag over a grey panel turns
 * about the upright axis. The constructor makes the node for the figure, testBone adds the panel
 * with its touch handler, and loadEagle puts in the model. The handler shares two things with
 * them: sprite_animal_, null until the model is loaded, and curYAngle_, the turn left by the last
 * drag. A separate panel test adds a laser without the figure.
 */
#include "screens/developer/testPanels/EffekseerTestView.h"

#include <fmt/format.h>

#include "engine/animation/solid.h"
#include "engine/dev/log.h"
#include "engine/input/touch.h"
#include "engine/particle/particles.h"
#include "engine/widget/widgets.h"
#include "screens/developer/testPanels/panelTest.h"
#include "state/descriptions/featureNames.h"
#include "ui/viewClass.h"

REGISTER_VIEW(EffekseerTestView)

static const PanelTest freeEffect("testParticle", &EffekseerTestView::testParticle);

/// It streams into the depth, so it is seen once it is turned to the side.
static engine::Ref<engine::Node> makeLaser() {
    const auto laser = engine::Particles::load("Laser01.efk");
    laser->setFollow(engine::Particles::Follow::Grouped);
    laser->setScale(14);
    return laser;
}

EffekseerTestView::EffekseerTestView(engine::Body body)
    : commonTestView(std::move(body)), node_pet_(top_.add(engine::create<engine::Node>(), 1)) {
    testBone();
}

// The panel is anchored at the middle of its lower edge and spans -578 to -178 in height, so the
// figure's node at -450 lies 128 above that edge.
void EffekseerTestView::testBone() {
    node_pet_.name = "node_pet";
    node_pet_.setPosition({320, -450});
    auto& panel_pet = top_.add(engine::create<engine::Panel>());
    panel_pet.name = "panel_pet";
    panel_pet.setSize({500, 400});
    panel_pet.setAnchor({0.5f, 0});
    panel_pet.setPosition({320, -578});
    panel_pet.setBackground({128, 128, 128}, 120);
    engine::onTouch(panel_pet, [this](engine::Touch& touch, engine::Phase phase) {
        onLayoutItem(touch, phase);
        return true;
    });
    loadEagle();
}

void EffekseerTestView::loadEagle() {
    constexpr std::string_view marker = "chat_icon_red_white_grid.png";
    const auto tell = [](const std::string& line) { engine::log(engine::LogLevel::Debug, "eagle", line); };
    // The settings are only logged. The model's path and the frames played below are fixed here,
    // so other settings don't change what is seen.
    const petDesRead::PetCfg cfg = petDesRead::getPetCfg(1253, 4);
    tell(fmt::format("{}, idle {} to {}", cfg.file, cfg.idle.startFrame, cfg.idle.endFrame));

    const auto eagle = engine::Solid::load("3d/pet/eagle/et_eagle04.c3b");
    // Without a model the markers and the laser are left out too, and sprite_animal_ stays null,
    // which onLayoutItem allows for.
    if (!eagle) return;
    sprite_animal_ = &node_pet_.add(eagle);
    eagle->setScale(4);

    // One beside the figure and one on the panel: they tell whether both are placed alike.
    node_pet_.add(engine::create<engine::Sprite>(marker), 1).setPosition({0, 60});
    // This one lies at the node's own position, the other 60 above it in the node's coordinates,
    // so that distance is what to expect on the screen.
    top_.add(engine::create<engine::Sprite>(marker), 2).setPosition(node_pet_.position());

    // A model without animation has no frames and simply stands still.
    if (eagle->frames() > 0) {
        eagle->play(0, 85, 0.8f);
        tell(fmt::format("idle {} to {} of {} frames", cfg.idle.startFrame, cfg.idle.endFrame, eagle->frames()));
    }
    // The laser becomes a child of the bone and moves with it; a model without that bone gets
    // none.
    if (engine::Node* spine = eagle->attachNode("Bip001 Spine", {0, 90, 0})) spine->add(makeLaser());
}

void EffekseerTestView::testParticle() {
    const auto laser = makeLaser();
    laser->setPosition({320, 300});
    // Added to the view's own node, not to the figure's, so it doesn't turn with a drag. Each call
    // adds one more.
    node().add(laser, 2);
}

/// Half the screen's width is three quarters of a turn.
void EffekseerTestView::onLayoutItem(const engine::Touch& touch, engine::Phase phase) {
    // The beginning of a touch needs no work: the touch keeps its start, and curYAngle_ still
    // holds the last turn.
    if (!sprite_animal_ || phase == engine::Phase::Began) return;
    if (phase != engine::Phase::Moved) {
        // Any other phase ends the drag, and the turn reached becomes the base for the next one.
        curYAngle_ = sprite_animal_->turn().y;
        return;
    }
    // Measured from the start of the touch, not from the last move: 160 to the right is 135
    // degrees, and with a base of 30 the figure stands at 165.
    const float angle = (touch.point.x - touch.start.x) / 320 * 270;
    // Sets base plus angle rather than adding to the present turn, or each move would count the
    // whole way again. Up to one degree is ignored, so a mere tap doesn't stir the figure.
    if (std::abs(angle) > 1) sprite_animal_->setTurn({0, curYAngle_ + angle, 0});
}
