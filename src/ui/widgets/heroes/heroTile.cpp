#include "ui/widgets/heroes/heroTile.h"

#include "base/constants/heroDef.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "state/descriptions/publicRead.h"
#include "state/heroes/heroCtrl.h"
#include "state/heroes/heroltCtrl.h"
#include "ui/viewClass.h"

REGISTER_VIEW(heroTile)

heroTile::heroTile(engine::Body body) : baseView(furnished(std::move(body), "heroTile")) { showEmpty(); }

void heroTile::show(std::string_view tile, std::string_view picture) {
    tile_.setFrame(tile);
    if (!picture.empty()) picture_.setFrame(picture);
    picture_.setVisible(!picture.empty());
    plus_.setVisible(picture.empty());
    level_.setVisible(false);
    corner_.setVisible(false);
    state_.setVisible(false);
}

void heroTile::showHero(const TroopHero& hero) {
    if (!hero.heroID) {
        show("tile_question", {});
        return plus_.setVisible(false);
    }
    show(heroltCtrl::getBg(hero.quality), heroltCtrl::getHeroIcon(hero.heroID));
    level_.setVisible(hero.level > 0);
    level_.setText(std::to_string(hero.level));
    corner_.setVisible(hero.lieutenantID != 0);
    if (hero.lieutenantID) engine::part<engine::Image>(corner_, "Image_lieutenant").setFrame(heroltCtrl::getHeroIcon(hero.lieutenantID));
}

void heroTile::showLieutenant(int64_t id) { show(heroltCtrl::getBg(gHeroQuality::GREEN), heroltCtrl::getHeroIcon(id)); }
void heroTile::showArtifact(int64_t id) { show(publicRead::getBg(id), publicRead::getIcon(id)); }
void heroTile::showEmpty() { show("panel_dark", {}); }

bool heroTile::tellWhere(int64_t id, int bannerStyle) {
    constexpr float usualScale = 0.8f;
    const auto& heroes = VeskDGetCtrl<heroCtrl>();
    const bool isForMarch = bannerStyle == gHeroSelectBannerStyle::dispatch;
    const bool isMissed = (isForMarch || bannerStyle == gHeroSelectBannerStyle::defend) && !heroes.isAtHome(id);
    const std::string_view text = isMissed || isForMarch ? stateText(heroes.getState(id)) : std::string_view();
    node().setGrey(isMissed, true);
    state_.setVisible(!text.empty());
    if (!text.empty()) engine::part<engine::Text>(state_, "Text_state").setText(i18n(text));
    state_.setScale(usualScale / node().scale().x);  // its letters are as large on a small tile
    return isMissed;
}

std::string_view heroTile::stateText(int heroState) {
    using namespace gHeroState;
    switch (heroState) {
        case HERO_STATE_DEAD:
            return "fortress_text_22";
        case HERO_STATE_CAPTURED:
        case HERO_STATE_ESCAPE:
            return "fortress_text_21";
        case HERO_STATE_BATTLE:
            return "fortress_text_20";
        case HERO_STATE_DEFEND:
            return "fortress_text_23";
        default:
            return {};
    }
}
