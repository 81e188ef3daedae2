#include "ui/widgets/heroes/heroSelectOneView.h"

#include "base/constants/buffDef.h"
#include "base/constants/heroDef.h"
#include "base/text/i18n.h"
#include "engine/layout/layout.h"
#include "engine/list/virtualList.h"
#include "engine/scene/part.h"
#include "state/descriptions/buffDesRead.h"
#include "state/descriptions/publicRead.h"
#include "state/heroes/heroCtrl.h"
#include "state/heroes/heroltCtrl.h"
#include "ui/nodes/mirroring.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/heroes/heroHuntingItem.h"
#include "ui/widgets/heroes/heroTile.h"

REGISTER_VIEW(heroSelectOneView)

static constexpr engine::Size rowSize{520, 104};

heroSelectOneView::heroSelectOneView() : touchBaseView("heroSelectOneView"), list_(child<engine::VirtualList>("List_heroes")) {
    setBannerTitle(i18n("hero_title_07"));
    list_.setSource({.count = [this] { return int(listed_.size()); },
                     .measure = [](int) { return rowSize; },
                     .make = [](int) { return engine::loadLayout("heroSelectOneSingle"); },
                     .fill = [this](engine::Node& row, int index) { fill(row, listed_[size_t(index)]); }});
    child<engine::Button>("Button_ok").onClick([this] {
        VeskDPlaySound();
        chosen_(ticked_, std::nullopt);
    });
}

void heroSelectOneView::open(const engine::Value&) {
    initData([this](std::optional<int64_t>, std::optional<int>) { closePanel(); });
}
void heroSelectOneView::setBannerTitle(std::string_view text) { widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(text); }
void heroSelectOneView::setBottomTip(std::string_view text) { child<engine::Text>("Text_tip").setText(text); }

void heroSelectOneView::initData(Chosen chosen, Ids filterList, std::optional<int>) {
    const auto& heroes = VeskDGetCtrl<heroCtrl>();
    chosen_ = std::move(chosen);
    filtered_ = std::move(filterList);
    listed_ = kind_ == Kind::Lieutenants ? heroes.getLieutenants() : kind_ == Kind::Artifacts ? heroes.getArtifacts() : Ids();
    if (kind_ == Kind::Heroes)
        for (const Hero& hero : heroes.getHeroList()) listed_.push_back(hero.id);
    if (style_ == gHeroSelectBannerStyle::defend) std::ranges::stable_partition(listed_, [&](int64_t id) { return heroes.isAtHome(id); });
    std::ranges::stable_partition(listed_, [this](int64_t id) { return mayChoose(id); });
    std::ranges::stable_partition(listed_, [this](int64_t id) { return id == ticked_; });
    child("Text_tip").setVisible(!listed_.empty());
    fitList(list_, rowSize.h * float(listed_.size()));
    list_.refresh(engine::ScrollView::Hold::Start);
}

bool heroSelectOneView::mayChoose(int64_t id) const {
    if (std::ranges::count(filtered_, id) || !canJoin(id, style_)) return false;
    const auto known = states_.find(VeskDGetCtrl<heroCtrl>().getState(id));
    return known == states_.end() || known->second;
}

bool heroSelectOneView::canJoin(int64_t id, int bannerStyle) {
    return bannerStyle != gHeroSelectBannerStyle::dispatch || VeskDGetCtrl<heroCtrl>().isAtHome(id);
}

heroSelectOneView::Ids heroSelectOneView::getCanReallySelectHeros() const {
    Ids ids = listed_;
    std::erase_if(ids, [this](int64_t id) { return !mayChoose(id); });
    return ids;
}

/// "Archer Attack +2.5%, March Size +2,750".
static std::string giftsText(const HeroList& heroes, const ArmsInfo& artifacts) {
    Effects gifts = heroltCtrl::skillsOf(heroes, artifacts);
    gifts[gBuffEffect::MARCH_VALUE_LIMIT_BOOST] = heroltCtrl::capacityOf(heroes, artifacts);
    std::string text;
    for (const auto& [effect, value] : gifts) {
        const auto name = buffDesRead::getTitleBase(effect);
        if (!name || !value) continue;
        const std::string gift = *name + " " + directionMarks::around(buffDesRead::getTitleValueWithValue(effect, value));
        text = text.empty() ? gift : i18n("march_text_and", {{"first", text}, {"next", gift}});
    }
    return text;
}

std::string heroSelectOneView::noteOf(int64_t id) const {
    if (std::ranges::count(filtered_, id)) return whyLeftOut_;
    if (!mayChoose(id)) return i18n(heroTile::stateText(VeskDGetCtrl<heroCtrl>().getState(id)));
    if (!style_) return heroHuntingItem::rateText(id);
    if (const auto hero = VeskDGetCtrl<heroCtrl>().getHeroInfoByID(id))
        return giftsText({{.heroID = id, .level = hero->level, .quality = hero->quality}}, {});
    return kind_ == Kind::Artifacts ? giftsText({}, {id}) : giftsText({{.lieutenantID = id}}, {});
}

void heroSelectOneView::fill(engine::Node& row, int64_t id) {
    constexpr float nameAboveNote = 80;
    auto& tile = engine::part(row, "CCS_heroTile_tile").attach<heroTile>();
    const auto hero = VeskDGetCtrl<heroCtrl>().getHeroInfoByID(id);
    if (hero) tile.showHero({.heroID = id, .level = hero->level, .quality = hero->quality});
    else if (kind_ == Kind::Artifacts) tile.showArtifact(id);
    else tile.showLieutenant(id);
    tile.tellWhere(id, style_);

    const std::string note = noteOf(id);
    auto& name = engine::part<engine::Text>(row, "Text_name");
    name.setText(kind_ == Kind::Artifacts ? publicRead::getName(id) : i18n(heroltCtrl::getHeroName(id)));
    name.setPosition({name.position().x, note.empty() ? tile.node().position().y : nameAboveNote});
    engine::part<engine::Text>(row, "Text_note").setText(note);
    engine::part<engine::Image>(row, "Image_tick").setFrame(id == ticked_ ? "check_on" : "check_off");
    auto& button = engine::part<engine::Button>(row, "Button_hero");
    button.setEnabled(mayChoose(id));
    button.setGrey(!mayChoose(id), true);
    button.onClick([this, id] { tick(id); });
}

void heroSelectOneView::tick(int64_t id) {
    VeskDPlaySound();
    ticked_ = id == ticked_ ? std::nullopt : std::optional(id);
    list_.refresh();
}
