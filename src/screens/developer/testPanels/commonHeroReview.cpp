/*
 * Shows one look at a time and moves through the list as a ring. Both arrows lead to step, which
 * shifts the index and calls initView; that empties the holder before it adds the film or figure
 * of the new look, so looks don't pile up.
 */
#include "screens/developer/testPanels/commonHeroReview.h"

#include "base/text/i18n.h"
#include "engine/animation/animation.h"
#include "engine/widget/widgets.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"

REGISTER_VIEW(commonHeroReview)

commonHeroReview::commonHeroReview(engine::Body body) : developerPanel(std::move(body)) {
    widget<commonFramTitle>("Top_CCS_commonFramTitle_node").setTitle("英雄预览");
    child<engine::Button>("Button_lArrow").onClick([this] { btnLHeroClick(); });
    child<engine::Button>("Button_rArrow").onClick([this] { btnRHeroClick(); });
    initView();
}

void commonHeroReview::step(int by) {
    VeskDPlaySound();
    if (looks_.empty()) return;
    // The size is added first so that a step back from 0 stays in range: with 5 looks, 0 + 5 - 1
    // gives 4, the last one.
    index_ = (index_ + looks_.size() + size_t(by)) % looks_.size();
    initView();
}

void commonHeroReview::initView() {
    hero_.removeChildren();
    if (looks_.empty()) return;
    const auto [hero, dress] = looks_[index_];
    showLook(dress);
    id_.setText("英雄ID:" + std::to_string(hero));
    name_.setText("英雄名字:" + i18n(heroltCtrl::getHeroName(hero)));
}

/// It stands on the holder's origin; a hero without a look leaves it empty.
void commonHeroReview::showLook(int64_t dressID) {
    const auto look = heroltCtrl::getHeroSpineCfg(dressID);
    if (!look) return;
    if (look->isUsm) {
        auto& film = hero_.add(engine::Movie::load(look->path, true));
        film.setAnchor({0.5f, 0});
        film.setBlend(engine::Blend::Straight);
        film.play();
    } else {
        hero_.add(engine::Figure::load(look->path)).play("animation", true);
    }
}
