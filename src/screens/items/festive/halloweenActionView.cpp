#include "screens/items/festive/halloweenActionView.h"

#include "base/chance.h"
#include "base/text/colours.h"
#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "engine/object/value.h"
#include "engine/widget/widgets.h"
#include "ui/nodes/effects.h"
#include "ui/nodes/labels.h"
#include "ui/nodes/mirroring.h"
#include "ui/nodes/refit.h"
#include "ui/sound.h"
#include "ui/viewClass.h"

REGISTER_VIEW(halloweenActionView)

namespace {
constexpr std::string_view nameLine = "name", awayLine = "afk";
const engine::TextStyle& lineStyle() {
    static const engine::TextStyle style{.size = 24, .colour = {45, 150, 65}, .bold = true, .outline = 2, .outlineColour = colours::cream};
    return style;
}

/// On a strip of parchment it can be read over pumpkins and butterflies.
engine::Ref<engine::Node> makeLine(std::string_view name, const std::string& words, float height) {
    constexpr float room = 36;
    const auto strip = engine::create<engine::Image>();
    strip->name = name;
    strip->setFrame("row_light");
    engine::Text& text = strip->add(VeskDCreateLabel({.text = words, .style = lineStyle()}));
    strip->setSize({text.drawnSize().w + room, height});
    text.setPosition({strip->size().w / 2, height / 2});
    return strip;
}

/// The more names there are, the faster they rise. None reaches up into the one before.
struct NameFlow {
    float step, rise, below, height;
};
NameFlow flowOf(size_t names) {
    if (names < 10) return {0.4f, 2, 100, 30};
    return names < 50 ? NameFlow{0.2f, 1, 100, 30} : NameFlow{0.05f, 0.7f, 300, 25};
}

/// All butterflies beat their wings alike.
const engine::Action& flapping() {
    static const engine::Action flapping = engine::forever(engine::animate("et_bffly_%02d.png", 1, 2, 0.1f));
    return flapping;
}
}  // namespace

halloweenActionView::halloweenActionView() : basePanel("halloweenActionView") {
    isHidePrePanel = false;
    engine::onTouch(node(), [this](engine::Touch&, engine::Phase phase) {
        if (phase == engine::Phase::Ended) btnClickCallBack();
        return true;
    });
    engine::setTouch(node(), engine::Touch::Pass);
}

void halloweenActionView::open(const engine::Value& record) {
    Prank prank{.isAFK = record.value("isAFK", false),
                .noShowName = record.value("noShowName", false),
                .isShowWarning = record.value("isShowWarning", false)};
    for (const engine::Value& name : record["fromData"].items())
        if (name.text()) prank.fromData.push_back(*name.text());
    if (record["fromData"].isNothing()) prank.fromData = {"Samira", "الأمير طارق", "ليلى النجم"};
    initData(record.value("tip", false), prank);
}

void halloweenActionView::initData(bool tip, const Prank& prank) {
    if (tip) return play(passingButterflies());
    if (prank.isAFK) {
        using enum PrankEffect;
        tableRand_ = {Spiders, PumpkinRain, ButterflySwarm};
        baseCount_ = 2;
    }
    for (const std::string& name : prank.fromData) {
        fromData_.push_back(name);
        playEffect();
    }
    if (!prank.noShowName) {
        showName();
        if (prank.isAFK) showAway();
    }
    if (prank.isShowWarning) showWarning();
}

void halloweenActionView::onExitPanel() {
    if (const auto warning = std::exchange(warning_, nullptr)) warning->remove();
}

// --- What it shows

/// One that wasn't seen yet.
void halloweenActionView::playEffect() {
    if (tableRand_.empty()) return;
    const auto drawn = tableRand_.begin() + VeskDGetRandNum(1, 0, std::ssize(tableRand_) - 1).front();
    const PrankEffect effect = *drawn;
    tableRand_.erase(drawn);
    play(spritesOf(effect, baseCount_));
}

void halloweenActionView::play(std::vector<PrankSprite> sprites) {
    closeCount_ += int(sprites.size());
    for (const PrankSprite& sprite : sprites) {
        sprite.node->setOpacity(0);
        stage_.add(sprite.node);
        std::vector<engine::Action> steps{engine::delay(sprite.delay), engine::fadeTo(sprite.fadeIn, 255), sprite.motion};
        if (sprite.fadesOut) steps.push_back(engine::fadeTo(0.2f, 0));
        steps.push_back(engine::call([this, node = sprite.node.get()] {
            node->remove();
            updateClose(1);
        }));
        if (sprite.flaps) sprite.node->run(engine::sequence({engine::delay(sprite.delay), flapping()}));
        sprite.node->run(engine::sequence(std::move(steps)));
    }
}

void halloweenActionView::showName() {
    const std::vector<std::string> names = std::exchange(fromData_, {});
    const NameFlow flow = flowOf(names.size());
    const float middle = engine::screenSize().h / 2, fade = 0.3f;
    closeCount_ += int(names.size());
    for (size_t i = 0; i < names.size(); ++i) {
        engine::Node& line = stage_.add(makeLine(nameLine, i18n("common_text_2238", {{"name", names[i]}}), flow.height), 2);
        line.setAnchor({0.5f, 0.5f});
        line.setPosition({320, middle - flow.below});
        line.setOpacity(0);
        line.run(engine::sequence({engine::delay(flow.step * float(i + 1)), engine::fadeTo(0.1f, 255),
                                   engine::together({engine::moveTo(flow.rise, {320, middle + 50}),
                                                     engine::sequence({engine::delay(flow.rise - fade), engine::fadeTo(fade, 0)})}),
                                   engine::call([this, &line] {
                                       line.remove();
                                       updateClose(1);
                                   })}));
    }
}

void halloweenActionView::showAway() {
    if (stage_.find(awayLine)) return;
    engine::Node& line = stage_.add(makeLine(awayLine, i18n("common_text_2237"), 34), 3);
    line.setAnchor(VeskDFAP({1, 0.5f}));
    line.setPosition(VeskDFPoint({600, engine::screenSize().h / 2 + 110}));
}

void halloweenActionView::showWarning() {
    if (warning_) return;
    const auto border = engine::create<engine::Image>();
    border->setFrame("frame_sheer_red_01.png");
    fillScreen(engine::scene().add(border, 7));
    VeskDFadeINOUT(*border, {.delay = 0.8f});
    warning_ = border;
}

// --- Its end

/// Names that rise still do so.
void halloweenActionView::btnClickCallBack() {
    VeskDPlaySound();
    int removed = 0;
    for (const engine::Ref<engine::Node>& child : std::vector(stage_.children())) {
        if (child->name == nameLine || child->name == awayLine) continue;
        child->remove();
        ++removed;
    }
    updateClose(removed);
}

void halloweenActionView::updateClose(int ended) {
    closeCount_ -= ended;
    if (closeCount_ <= 0) closePanel();
}
