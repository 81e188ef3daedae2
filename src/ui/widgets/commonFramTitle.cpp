/*
 * Runs the bar of a screen: it fits the title, passes taps on and adds the decoration of the
 * interface style. Changes of the title's text, font size, box or emblem end in fitTitle, which
 * works out scale and places anew from titleBox_ and emblem_. The constructor also has the nearest
 * panel above bind its close button.
 */
#include "ui/widgets/commonFramTitle.h"

#include "base/constants/gameDefines.h"
#include "base/constants/wholeDefineInterface.h"
#include "engine/animation/animation.h"
#include "engine/input/touch.h"
#include "engine/time/clock.h"
#include "ui/basePanel.h"
#include "ui/nodes/animations.h"
#include "ui/nodes/labels.h"
#include "ui/nodes/mirroring.h"
#include "ui/viewClass.h"

REGISTER_VIEW(commonFramTitle)

static void bindCloseButton(const engine::Node& bar) {
    // Starts at the bar's own node and stops at the first one that has a basePanel. Only ancestors
    // that exist while the constructor runs can be found; without a panel nothing is bound.
    for (const engine::Node* above = &bar; above; above = above->parent())
        if (auto* panel = above->attached<basePanel>()) return panel->bindBtnClose();
}

commonFramTitle::commonFramTitle(engine::Body body) : baseView(furnished(std::move(body), "commonFramTitle")) {
    bindCloseButton(node());
    title_.setVisible(false);
    help_.setVisible(false);
    lace_.setVisible(false);
    initStyle();
}

void commonFramTitle::setTitle(std::string_view text) {
    title_.setVisible(true);
    title_.setText(text);
    fitTitle();
}

void commonFramTitle::setTitleWidthHeight(engine::Size box) {
    titleBox_ = box;
    fitTitle();
}

void commonFramTitle::setFontSize(float size) {
    engine::TextStyle style = title_.style();
    style.size = size;
    title_.setStyle(style);
    fitTitle();
}

void commonFramTitle::fitTitle() {
    constexpr float widest = 460;
    title_.setFit(titleBox_.w > 0 ? engine::Fit::Shrink : engine::Fit::Natural, titleBox_);
    // With a box, Fit::Shrink does the work and the scale stays 1. Without one, a text 920 long
    // gets 0.5 and one of 300 keeps 1. The inner max keeps an empty title from dividing by zero.
    title_.setScale(titleBox_.w > 0 ? 1.f : std::min(1.f, widest / std::max(1.f, VeskDGetTextLen(title_))));
    if (!emblem_) return;
    constexpr float half = 36;  // of the emblem, with its gap
    // Title and emblem move to opposite sides, so that the pair stays centred. A title shown 200
    // wide moves by 36 and the emblem by 100, which leaves the emblem 72 up to the title's edge.
    // The scale must be set before this, as the shown width depends on it.
    const engine::Vec2 middle{node().size().w / 2, title_.position().y};
    title_.setPosition(middle - engine::Vec2(VeskDFSign(half), 0));
    emblem_->setPosition(middle + engine::Vec2(VeskDFSign(VeskDGetTextLen(title_) * title_.scale().x / 2), 0));
}

void commonFramTitle::setEmblem(std::string_view frame) {
    constexpr float side = 58;
    if (!emblem_) node().add(emblem_ = engine::create<engine::Image>());
    emblem_->setFrame(frame);
    // The longer side decides, so any frame fits into 58 by 58: one of 116 by 80 gets 0.5 and is
    // shown 58 by 40.
    emblem_->setScale(side / std::max(emblem_->size().w, emblem_->size().h));
    fitTitle();
}

static void answer(engine::Node& part, engine::Fn<> tapped) {
    if (tapped) engine::onTap(part, [tapped](engine::Touch&) { tapped(); });
}
void commonFramTitle::setTextClickCallBack(engine::Fn<> tapped) { answer(title_, std::move(tapped)); }
void commonFramTitle::setTitleBgClickCallBack(engine::Fn<> tapped) { answer(strip_, std::move(tapped)); }
void commonFramTitle::setBtnHelpClickCallBack(engine::Fn<> tapped) {
    // The constructor hides this button, and it appears only together with a handler.
    if (!tapped) return;
    help_.setVisible(true);
    help_.onClick(std::move(tapped));
}

/// They hang from the upper edge of the screen. The origin of this decoration lies above the bar, near its end.
static void hangLanterns(engine::Node& decoration) {
    constexpr std::pair<std::string_view, float> lanterns[] = {{"spine/dingkuang01", 480}, {"spine/dingkuang02", 400}};
    decoration.setPosition({-VeskDFSign(260.f), 109});
    for (const auto& [name, x] : lanterns) {
        const auto lantern = engine::Figure::load(name, 0.3f);
        lantern->play("animation", true);
        lantern->setPosition({VeskDFPosX(x, 0), -67});
        decoration.add(lantern, 2);
    }
}

void commonFramTitle::initStyle(std::optional<int> style) {
    static const std::map<int, std::string_view> decorations = {
        {gMainUIStype::EASTER, "Node_fram_style_easter"},
        {gMainUIStype::HALLOWEEN, "Node_fram_style_halloween"},
        {gMainUIStype::CHRITMAS, "Node_fram_style_chritmas"},
        {gMainUIStype::QUICKSAND, "Node_fram_style_ztsz"},
    };
    const auto found = decorations.find(style.value_or(GLOBAL_MAINUI_STYLE));
    // A style that is not in the map leaves the bar plain, and so does an animation that could not
    // be made.
    if (found == decorations.end()) return;
    const auto made = VeskDCreatAnimation(found->second, false);
    if (!made) return;
    if (found->first == gMainUIStype::EASTER) hangLanterns(*made);
    decoration_.add(made);
}
