#include "ui/widgets/heroes/heroSelectBanner.h"

#include "base/constants/heroDef.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "state/heroes/heroCtrl.h"
#include "state/worldMap/marches/marchRecord.h"
#include "ui/nodes/mirroring.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/heroes/heroTile.h"

REGISTER_VIEW(heroSelectBanner)

using engine::Button;
using engine::part;

namespace {
constexpr float slotPitch = 98;

const heroCtrl& ownHeroes() { return VeskDGetCtrl<heroCtrl>(); }
heroTile& tileOn(engine::Node& button) { return part(button, "CCS_heroTile_tile").attach<heroTile>(); }
}  // namespace

heroSelectBanner::heroSelectBanner(engine::Body body) : baseView(furnished(std::move(body), "heroSelectBanner")) {
    engine::Node& pattern = child("Node_slot");
    for (size_t slot = 0; slot < size_t(ownHeroes().getSlotCount()); ++slot) {
        engine::Node& copy = node().add(pattern.clone());
        copy.setPosition(pattern.position() - engine::Vec2(VeskDFSign(slotPitch * float(slot)), 0));
        part<Button>(copy, "Button_hero").onClick([this, slot] { choose(Kind::Heroes, slot); });
        part<Button>(copy, "Button_lieutenant").onClick([this, slot] { choose(Kind::Lieutenants, slot); });
        slots_.push_back(&copy);
    }
    pattern.remove();
    child<Button>("Button_artifact").onClick([this] { choose(Kind::Artifacts, 0); });
    child("Text_none").setVisible(ownHeroes().getHeroList().empty());
    child("Node_artifact").setVisible(!ownHeroes().getArtifacts().empty());
    redraw();
}

void heroSelectBanner::setMode(int style) {
    mode_ = style;
    redraw();
}

void heroSelectBanner::onMessageListener() {
    VeskDAddMessage<MESSAGE_SERVER_HERO_NOTICEDEFEND>(this, [this](auto&) { redraw(); });
}

void heroSelectBanner::initHeros(const Ids& heroes, ArmsInfo arms, const Ids& lieutenants) {
    heroes_.clear();
    for (size_t i = 0; i < heroes.size() && heroes_.size() < slots_.size(); ++i)
        if (const auto hero = ownHeroes().getHeroInfoByID(heroes[i]))
            heroes_.push_back({hero->id, i < lieutenants.size() ? lieutenants[i] : 0, hero->level, hero->quality});
    arms_ = std::move(arms);
    redraw();
}

void heroSelectBanner::filterHerosByMode(const Ids& heroes, ArmsInfo arms, const Ids& lieutenants) {
    const auto isMissing = [this](int64_t id) { return !heroSelectOneView::canJoin(id, mode_); };
    std::erase_if(arms, isMissing);
    initHeros(heroes, std::move(arms), lieutenants);
    std::erase_if(heroes_, [&](const TroopHero& hero) { return isMissing(hero.heroID); });
    for (TroopHero& hero : heroes_)
        if (isMissing(hero.lieutenantID)) hero.lieutenantID = 0;
    redraw();
    selected_();
}

void heroSelectBanner::autoFillHeros() {
    const bool forMarch = mode_ == gHeroSelectBannerStyle::dispatch;
    const auto [heroes, lieutenants] = ownHeroes().getHeroAndLieutenant(ownHeroes().getBestHeroes(forMarch));
    filterHerosByMode(heroes, ownHeroes().getBestArms(forMarch), lieutenants);
}

void heroSelectBanner::clearHeros() { initHeros({}, arms_); }
void heroSelectBanner::clearHerosAndArms() { initHeros({}); }
heroSelectBanner::Ids heroSelectBanner::exportHeros() const { return ownHeroes().getHeroAndLieutenant(heroes_).heroes; }
heroSelectBanner::Ids heroSelectBanner::exportLieutenant() const { return ownHeroes().getHeroAndLieutenant(heroes_).lieutenants; }

kingdomMapCtrl::MarchFigures heroSelectBanner::exportFigures(const std::map<ItemId, int64_t>& troops) const {
    return mapCtrl().getMarchFigures({.troops = troops, .heroes = heroes_, .arms = arms_}, mapCtrl().getOwnCity());
}

void heroSelectBanner::redraw() {
    const bool hasLieutenants = !ownHeroes().getLieutenants().empty();
    for (size_t slot = 0; slot < slots_.size(); ++slot) {
        heroTile& hero = tileOn(part(*slots_[slot], "Button_hero"));
        engine::Node& lieutenant = part(*slots_[slot], "Button_lieutenant");
        const bool isTaken = slot < heroes_.size();
        if (isTaken) hero.showHero({.heroID = heroes_[slot].heroID, .level = heroes_[slot].level, .quality = heroes_[slot].quality});
        else hero.showEmpty();
        const bool isMissed = hero.tellWhere(idIn(Kind::Heroes, slot), mode_);
        lieutenant.setVisible(isTaken && hasLieutenants);
        if (!lieutenant.visible()) continue;
        const int64_t id = idIn(Kind::Lieutenants, slot);
        if (id) tileOn(lieutenant).showLieutenant(id);
        else tileOn(lieutenant).showEmpty();
        tileOn(lieutenant).tellWhere(id, mode_);
        if (isMissed) tileOn(lieutenant).node().setGrey(true, true);  // alone he doesn't defend
    }
    heroTile& artifact = tileOn(part(node(), "Button_artifact"));
    if (arms_.empty()) artifact.showEmpty();
    else artifact.showArtifact(arms_.front());
    artifact.tellWhere(idIn(Kind::Artifacts, 0), mode_);
}

int64_t heroSelectBanner::idIn(Kind kind, size_t slot) const {
    if (kind == Kind::Artifacts) return arms_.empty() ? 0 : arms_.front();
    return slot >= heroes_.size() ? 0 : kind == Kind::Heroes ? heroes_[slot].heroID : heroes_[slot].lieutenantID;
}

void heroSelectBanner::choose(Kind kind, size_t slot) {
    VeskDPlaySound();
    Ids placed;
    for (size_t other = 0; other < heroes_.size() && kind != Kind::Artifacts; ++other)
        if (other != slot) placed.push_back(idIn(kind, other));

    const auto list = engine::create<heroSelectOneView>();
    const int64_t present = idIn(kind, slot);
    list->setPlace(mode_, kind, present ? std::optional(present) : std::nullopt);
    if (kind != Kind::Heroes) list->setBannerTitle(i18n(kind == Kind::Artifacts ? "dispatch_text_artifact" : "dispatch_text_lieutenant"));
    const bool stay = mode_ == gHeroSelectBannerStyle::defend;
    list->setBottomTip(i18n(present ? "dispatch_text_untick" : stay ? "dispatch_text_tickDefender" : "dispatch_text_tick"));
    list->setWhyLeftOut(i18n("dispatch_text_placed"));
    list->initData(
        [self = engine::WeakRef<heroSelectBanner>(this), list = engine::WeakRef<heroSelectOneView>(list), kind, slot](
            std::optional<int64_t> id, std::optional<int>) {
            if (heroSelectBanner* banner = self.get()) banner->put(kind, slot, id.value_or(0));
            list.get()->closePanel();
        },
        placed);
    list->show();
}

void heroSelectBanner::put(Kind kind, size_t slot, int64_t id) {
    if (id == idIn(kind, slot)) return;
    auto [heroes, lieutenants] = ownHeroes().getHeroAndLieutenant(heroes_);
    heroes.resize(slots_.size()), lieutenants.resize(slots_.size());
    if (kind == Kind::Artifacts) arms_ = id ? ArmsInfo{id} : ArmsInfo();
    else (kind == Kind::Heroes ? heroes : lieutenants)[slot] = id;
    initHeros(heroes, arms_, lieutenants);
    (kind == Kind::Artifacts ? armsChanged_ : id ? selected_ : removed_)();
}
