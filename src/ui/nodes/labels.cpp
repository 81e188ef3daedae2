#include "ui/nodes/labels.h"

#include "base/constants/gameConstantVarDef.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "engine/action/action.h"
#include "engine/animation/animation.h"
#include "engine/phone/phone.h"
#include "engine/text/unicode.h"
#include "state/descriptions/vipLocalData.h"
#include "ui/nodes/mirroring.h"
#include "ui/nodes/refit.h"
#include "ui/panels/givesWay.h"
#include "ui/timers.h"

using engine::Node;
using engine::Vec2;

namespace {
float widthOf(std::string_view text, const engine::TextStyle& style) { return engine::layoutText(text, style)->size().w; }

/// A bar that moves.
struct BarMotion : engine::Behaviour {
    using Behaviour::Behaviour;
    engine::TimerId timer = 0;
};
}  // namespace

void showPayable(engine::Text& label, bool payable, engine::Colour usual) {
    engine::TextStyle style = label.style();
    style.colour = payable ? usual : colours::cardMissing;
    style.outlineColour = payable ? colours::ink : colours::cream;
    style.outline = payable ? 1.5f : 2.6f;
    style.lower.reset();
    label.setStyle(style);
}

engine::Ref<engine::Text> VeskDCreateLabel(const LabelOptions& options) {
    auto label = engine::create<engine::Text>();
    label->setStyle(options.style);
    if (options.dimensions.w > 0) label->setFit(engine::Fit::Wrap, options.dimensions);
    label->setText(options.text);
    if (options.position) label->setPosition(*options.position);
    return label;
}

engine::Text& VeskDChangeDanToText(engine::Sprite& picture) {
    constexpr float aboveOthers = 99;
    picture.setVisible(false);
    return picture.parent()->add(VeskDCreateLabel({.style = {.size = 24}, .position = picture.position()}), aboveOthers);
}

float VeskDGetTextLen(const engine::Text& label) { return widthOf(label.text(), label.style()); }

std::vector<std::string> VeskDConvertStringToArray(std::string_view text) {
    if (!engine::isUtf8(text)) return {std::string(text)};
    const std::u32string letters = engine::toUtf32(text);
    std::vector<std::string> characters;
    for (size_t from = 0; from < letters.size();) {
        const size_t end = engine::letterEnd(letters, from);
        characters.push_back(engine::toUtf8(letters.substr(from, end - from)));
        from = end;
    }
    return characters;
}

std::string VeskDConvertOmissionText(float width, std::string_view text, const engine::TextStyle& style) {
    constexpr std::string_view dots = "...";
    constexpr float tolerance = 10;
    if (text.empty() || width <= 0 || widthOf(text, style) <= width) return std::string(text);
    if (width <= widthOf(dots, style)) return std::string(dots);

    std::vector<std::string> beginnings{std::string(dots)};  // with ever more characters before the dots
    std::string kept;
    for (const std::string& character : VeskDConvertStringToArray(text)) beginnings.push_back((kept += character) + std::string(dots));
    const auto tooWide =
        std::ranges::partition_point(beginnings, [&](const std::string& each) { return widthOf(each, style) <= width + tolerance; });
    return tooWide == beginnings.begin() ? std::string(dots) : *std::prev(tooWide);
}

void VeskDTalkModelShowText(engine::Text& label, std::string_view text, int framesPerCharacter, engine::Fn<> done) {
    const engine::OwnerId owner = label.id();
    VeskDManagerRemoveTimerByTarget(owner);
    label.setText("");
    VeskdCreateTimer(
        owner,
        [&label, owner, done, framesPerCharacter, characters = VeskDConvertStringToArray(text), shown = size_t{0}, typed = std::string(),
         frames = 0](float) mutable {
            if (shown == characters.size()) {
                const engine::Fn<> finished = done;
                VeskDManagerRemoveTimerByTarget(owner);
                return finished();
            }
            if (++frames < framesPerCharacter) return;
            frames = 0;
            label.setText(typed += characters[shown++]);
        },
        true);
}

engine::Ref<engine::Text> VeskDCreateWaveLabel(std::string_view text, Node& parent, const WaveOptions& options) {
    auto label = VeskDCreateLabel(
        {.text = std::string(text), .style = {.size = options.fontSize, .colour = options.color}, .position = options.pos});
    parent.add(label, options.zOrder);
    label->run(engine::sequence({engine::moveBy(options.duration, {0, options.moveH}), engine::removeSelf()}));
    return label;
}

void VeskDLoadingBarAction(engine::ProgressBar& bar, std::optional<float> percent, engine::Fn<float> step, int frames) {
    const bool known = bar.attached<BarMotion>();
    BarMotion& motion = bar.attach<BarMotion>();
    const float from = bar.percent(), to = percent.value_or(from), change = (to - from) / float(frames);
    VeskDManagerRemoveTimer(bar.id(), std::exchange(motion.timer, 0));
    if (!known || std::abs(change) <= 0.01f) {
        bar.setPercent(to);
        return step(bar.percent());
    }
    motion.timer = VeskdCreateTimer(
        bar.id(),
        [&bar, &motion, to, change, step, left = frames](float) mutable {
            bar.setPercent(--left > 0 ? to - change * float(left) : to);
            if (left < 0) VeskDManagerRemoveTimer(bar.id(), std::exchange(motion.timer, 0));
            step(bar.percent());
        },
        true);
}

// --- Numbers that count

void commonScoreLabel::show(int64_t number) {
    if (handler_) handler_(number);
    else label_.setText(isFormat_ ? formatnumberthousands(number) : std::to_string(number));
}
void commonScoreLabel::runScoreAnimation(int64_t from, int64_t to, float seconds) {
    const engine::WeakRef<commonScoreLabel> self(this);
    label_.stopActions();
    show(from);
    label_.run(engine::tween(seconds, 0, 1, [self, from, to](float share) {
        if (auto* score = self.get()) score->show(share >= 1 ? to : from + int64_t(double(to - from) * share));
    }));
}
commonScoreLabel& VeskDCreateScoreLabel(engine::Text& label, bool isThousandFormat) {
    auto* score = label.attached<commonScoreLabel>();
    if (!score) score = engine::create<commonScoreLabel>(label).get();
    score->setIsFormatThousands(isThousandFormat);
    return *score;
}

void commonScoreBar::runScoreAnimation(float from, float to, float seconds) {
    bar_.stopActions();
    bar_.run(engine::tween(seconds, from, to, [&bar = bar_](float percent) { bar.setPercent(percent); }));
}
commonScoreBar& VeskDCreateScoreBar(engine::ProgressBar& bar) {
    auto* score = bar.attached<commonScoreBar>();
    return score ? *score : *engine::create<commonScoreBar>(bar);
}

engine::Ref<engine::Image> VeskDSetVipImage(int level, engine::Ref<engine::Image> badge) {
    constexpr const char* numberName = "fnt_vip_num_lv";
    constexpr float crown = 30, afterNumber = 8, leastWidth = 54;
    if (!badge) {
        badge = engine::create<engine::Image>();
        badge->setFrame("badge_vip.png");
        auto number = VeskDCreateLabel({.style = {.size = 17, .font = "title"}});
        number->name = numberName;
        badge->add(number);
    }
    if (auto* number = badge->find<engine::Text>(numberName)) {
        number->setText(vipLocalData::getVipNum(std::clamp(level, VIP_MIN_LV, VIP_MAX_LV)));
        const float width = std::max(leastWidth, crown + number->size().w + afterNumber);
        badge->setSize({width, badge->size().h});
        number->setPosition({(crown + width - afterNumber) / 2, badge->size().h / 2});
    }
    return badge;
}

engine::Ref<Node> VeskDCreateGuideNPC(const GuideOptions& options) {
    auto guide = engine::create<Node>();
    const engine::Size screen = engine::screenSize();
    guide->setPosition(options.pos.value_or(Vec2(screen.w / 2, screen.h / 2)));
    guide->setScale({options.isFlipX ? -options.scale : options.scale, options.scale});

    auto window = engine::create<engine::Panel>();
    window->setSize(options.contentSize);
    window->setAnchor({0.5f, 0});
    window->setClip(true);
    guide->add(window);

    auto figure = engine::Figure::load("madeling", options.scale);
    figure->setScale(std::min(1.f, (options.contentSize.h - options.npcPos.y) / figure->drawnSize().h));  // her head stays in the window
    figure->setPosition(options.npcPos);
    figure->name = "Figure_guide";
    figure->setCull(false);
    figure->play("gaoxing", true);
    window->add(figure);
    return guide;
}

void standAdviserBehind(Node& edge) {
    edge.add(VeskDCreateGuideNPC({.pos = Vec2(0), .isFlipX = VeskDFIsRA(), .contentSize = {400, 460}, .npcPos = {200, -25}}));
    edge.attach<GivesWay>();
}

engine::Ref<engine::Button> VeskDTestButton(Node& parent, engine::Fn<> fn, bool forceShow) {
    if (!forceShow && !(engine::platform() == engine::Platform::Desktop && engine::build() == engine::Build::Developer)) return {};
    auto button = engine::create<engine::Button>();
    button->setFrames("btn_green_small_01.png");
    button->setSize({75, 75});
    followScreen(*button, [place = button.get()] { place->setPosition({120, engine::screenSize().h - 40}); });
    button->setTitle("go");
    button->onClick(std::move(fn));
    parent.add(button, 99);
    return button;
}
