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

bool heroSelectBanner::isForMarch() const {
    return mode_ == gHeroSelectBannerStyle::dispatch || mode_ == gHeroSelectBannerStyle::epicDispatch;
}
/// Other line-ups are for later, wherever their heroes are now.
bool heroSelectBanner::tellsStates() const { return isForMarch() || mode_ == gHeroSelectBannerStyle::defend; }
bool heroSelectBanner::canGo(int64_t id) const { return !isForMarch() || ownHeroes().isAtHome(id); }
bool heroSelectBanner::leavesWall(int64_t id) const { return isForMarch() && ownHeroes().getState(id) == gHeroState::HERO_STATE_DEFEND; }

void heroSelectBanner::initHeros(const Ids& heroes, ArmsInfo arms, const Ids& lieutenants) {
    heroes_.clear();
    for (size_t i = 0; i < heroes.size() && heroes_.size() < slots_.size(); ++i)
        if (const auto hero = ownHeroes().getHeroInfoByID(heroes[i]))
            heroes_.push_back({hero->id, i < lieutenants.size() ? lieutenants[i] : 0, hero->level, hero->quality});
    arms_ = std::move(arms);
    redraw();
}

void heroSelectBanner::filterHerosByMode(const Ids& heroes, ArmsInfo arms, const Ids& lieutenants) {
    std::erase_if(arms, [this](int64_t id) { return !canGo(id); });
    initHeros(heroes, std::move(arms), lieutenants);
    std::erase_if(heroes_, [this](const TroopHero& hero) { return !canGo(hero.heroID); });
    for (TroopHero& hero : heroes_)
        if (!canGo(hero.lieutenantID)) hero.lieutenantID = 0;
    redraw();
    selected_();
}

/// A march leaves the wall its heroes if others are nearly as strong, and its lieutenants and artifact if there are others.
void heroSelectBanner::autoFillHeros() {
    constexpr double nearly = 0.8;
    std::vector<Hero> strongest = ownHeroes().getHeroList();
    std::ranges::stable_sort(strongest, std::greater{},
                             [this](const Hero& hero) { return double(hero.power) * (leavesWall(hero.id) ? nearly : 1); });
    Ids heroes, lieutenants = ownHeroes().getLieutenants(), artifacts = ownHeroes().getArtifacts();
    for (const Hero& hero : strongest) heroes.push_back(hero.id);
    for (Ids* ids : {&heroes, &lieutenants, &artifacts}) std::erase_if(*ids, [this](int64_t id) { return !canGo(id); });
    std::ranges::stable_partition(lieutenants, [this](int64_t id) { return !leavesWall(id); });
    std::ranges::stable_partition(artifacts, [this](int64_t id) { return leavesWall(id); });  // the last is the best
    filterHerosByMode(heroes, artifacts.empty() ? ArmsInfo() : ArmsInfo{artifacts.back()}, lieutenants);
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
        showState(part(*slots_[slot], "Button_hero"), Kind::Heroes, slot);
        lieutenant.setVisible(isTaken && hasLieutenants);
        if (!lieutenant.visible()) continue;
        if (const int64_t id = idIn(Kind::Lieutenants, slot)) tileOn(lieutenant).showLieutenant(id);
        else tileOn(lieutenant).showEmpty();
        showState(lieutenant, Kind::Lieutenants, slot);
    }
    heroTile& artifact = tileOn(part(node(), "Button_artifact"));
    if (arms_.empty()) artifact.showEmpty();
    else artifact.showArtifact(arms_.front());
    showState(part(node(), "Button_artifact"), Kind::Artifacts, 0);
}

/// Who is missing on the wall is grey there, and who would leave it for a march is marked. A lieutenant's tile has no room for words.
void heroSelectBanner::showState(engine::Node& button, Kind kind, size_t slot) {
    const int64_t id = idIn(kind, slot);
    const bool isMissing = tellsStates() && !ownHeroes().isAtHome(id);
    button.setGrey(isMissing, true);
    if (kind != Kind::Lieutenants && (isMissing || leavesWall(id))) tileOn(button).showState(ownHeroes().getState(id));
}

int64_t heroSelectBanner::idIn(Kind kind, size_t slot) const {
    if (kind == Kind::Artifacts) return arms_.empty() ? 0 : arms_.front();
    return slot >= heroes_.size() ? 0 : kind == Kind::Heroes ? heroes_[slot].heroID : heroes_[slot].lieutenantID;
}

void heroSelectBanner::choose(Kind kind, size_t slot) {
    VeskDPlaySound();
    Ids busy = kind == Kind::Artifacts ? ownHeroes().getArtifacts() : ownHeroes().getLieutenants();
    for (const Hero& hero : ownHeroes().getHeroList()) busy.push_back(hero.id);
    std::erase_if(busy, [this](int64_t id) { return canGo(id); });
    Ids placed;
    for (size_t other = 0; other < heroes_.size() && kind != Kind::Artifacts; ++other)
        if (other != slot) placed.push_back(idIn(kind, other));

    const auto list = engine::create<heroSelectOneView>();
    const int64_t present = idIn(kind, slot);
    list->setKind(kind, present ? std::optional(present) : std::nullopt);
    if (kind != Kind::Heroes) list->setBannerTitle(i18n(kind == Kind::Artifacts ? "dispatch_text_artifact" : "dispatch_text_lieutenant"));
    const bool stay = mode_ == gHeroSelectBannerStyle::defend;
    list->setBottomTip(i18n(present ? "dispatch_text_untick" : stay ? "dispatch_text_tickDefender" : "dispatch_text_tick"));
    if (tellsStates()) list->tellStates();
    list->setPlaced(std::move(placed));
    list->initData(
        [self = engine::WeakRef<heroSelectBanner>(this), list = engine::WeakRef<heroSelectOneView>(list), kind, slot](
            std::optional<int64_t> id, std::optional<int>) {
            if (heroSelectBanner* banner = self.get()) banner->put(kind, slot, id.value_or(0));
            list.get()->closePanel();
        },
        busy);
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
