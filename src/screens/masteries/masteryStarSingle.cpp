/*
 * Shows a level as a number in a star whose picture depends on that level, with extra glow parts
 * at level 20. initData takes level and scale independently, and a value left out keeps what is
 * already shown.
 */
#include "screens/masteries/masteryStarSingle.h"

#include "engine/object/value.h"
#include "state/masteries/specializationRead.h"
#include "ui/viewClass.h"

REGISTER_VIEW(masteryStarSingle)

static constexpr int highest = 20;
static constexpr std::string_view glowParts[] = {"Sprite_1", "dh_zhuanjingxxx_01_19", "Glow_090_csd_1", "Particle_4"};

// The glow stays hidden until initData brings a level that calls for it.
masteryStarSingle::masteryStarSingle(engine::Body body) : baseView(furnished(std::move(body), "masteryStarSingle")) { hideEffect(); }

void masteryStarSingle::open(const engine::Value& record) { initData({.lev = record.value("lev", highest)}); }

void masteryStarSingle::initData(const Shown& shown) {
    if (shown.lev) {
        lev = *shown.lev;
        level_.setText(std::to_string(lev));
        star_.setFrame(specializationRead::getStartIcon(lev));
        showEffect();
    }
    if (!shown.scale) return;
    star_.setScale(*shown.scale);
    for (const std::string_view part : {glowParts[0], glowParts[1]}) child(part).setScale(*shown.scale);
}

void masteryStarSingle::showEffect() {
    // Runs for lower levels too, so a star that showed level 20 before loses its glow.
    for (const std::string_view part : glowParts) child(part).setVisible(lev == highest);
}
void masteryStarSingle::hideEffect() {
    for (const std::string_view part : glowParts) child(part).setVisible(false);
}
