#include "screens/worldMap/watchTower/watchTowerDetailScience.h"

#include "base/constants/gameConstantVarDef.h"
#include "base/text/colours.h"
#include "base/text/i18n.h"
#include "screens/worldMap/watchTower/watchTowerProgressBar.h"
#include "state/descriptions/collegeDesRead.h"
#include "ui/nodes/mirroring.h"
#include "ui/nodes/nodeSets.h"
#include "ui/viewClass.h"

REGISTER_VIEW(watchTowerDetailScience)
REGISTER_VIEW(watchTowerDetailTalent)

using engine::Text;

watchTowerDetailScience::watchTowerDetailScience(engine::Body body)
    : watchTowerDetailScience(std::move(body), {collegeDesRead::getName, "common_text_1458", WATCH_TOWER_VIEW_SCIENCE}) {}
watchTowerDetailScience::watchTowerDetailScience(engine::Body body, const Words& words) : basePanel(std::move(body)), words_(words) {}

watchTowerDetailTalent::watchTowerDetailTalent(engine::Body body)
    : watchTowerDetailScience(std::move(body), {[](int64_t id) { return i18n("talent_name_" + std::to_string(id)); }, "common_text_1459",
                                                WATCH_TOWER_VIEW_TALENT}) {}

void watchTowerDetailScience::unlock() { showNotice(watchTowerHint(words_.level), 20, {305, 100}); }

void watchTowerDetailScience::showNotice(std::string_view text) { showNotice(text, 22, {box_.size().w / 2, box_.size().h / 2}); }

void watchTowerDetailScience::showNotice(std::string_view words, float size, engine::Vec2 at) {
    auto text = engine::create<Text>();
    text->setStyle({.size = size, .colour = colours::quiet, .align = engine::Align::Centre});
    text->setSize({580, 56});
    text->setText(words);
    text->setPosition(at);
    box_.add(text);
}

void watchTowerDetailScience::initData(const Skills& skills) {
    if (skills.empty()) return showNotice(i18n(words_.nothing));
    constexpr float line = 40, around = 20;
    box_.setSize({box_.size().w, float((skills.size() + 1) / 2) * line + around});
    for (size_t i = 0; i < skills.size(); ++i) addSkill(skills[i], i);
}

/// Every second line is striped, from the first on.
void watchTowerDetailScience::addSkill(const WatchView::Skill& skill, size_t place) {
    constexpr float width = 215, boxWidth = 610;
    const float y = box_.size().h - 30 - 40 * float(place / 2);
    if (place % 4 == 0) {
        auto stripe = engine::create<engine::Image>();
        stripe->setFrame("frame_sheer_white_01.png");
        stripe->setSize({570, 40});
        stripe->setPosition({305, y});
        stripe->setOpacity(25.5f);
        box_.add(stripe, -1);
    }
    const auto word = [](std::string text, engine::Colour colour, bool isName) {
        auto made = engine::create<Text>();
        made->setStyle({.size = 20, .colour = colour, .align = isName ? VeskDFLabelR() : VeskDFLabelL()});
        made->setText(text);
        made->setAnchor({isName ? 1.f : 0.f, 0.5f});
        made->setPosition({isName ? width : 0, 0});
        if (isName) VeskDSetTextWidthHeight(*made, {150, 25});
        return made;
    };
    auto entry = engine::create<engine::Node>();
    entry->setSize({width, 0});
    entry->setPosition({VeskDFIsRA() ? (place % 2 ? 50.f : 355.f) : boxWidth - width - (place % 2 ? 50.f : 355.f), y});
    for (const auto& text : {word(i18n("common_text_100", {{"lv", skill.level}}), colours::missing, false),
                             word(words_.nameOf(skill.id), {215, 195, 155}, true)}) {
        entry->add(text);
        VeskDFTarget(*text, width);
    }
    box_.add(entry);
}
