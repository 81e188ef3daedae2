/*
 * Puts samples of marked-up text on a panel where a tester can look at them, tap them and compare
 * their sizes. init lays out the first page; initTest and testVAlign each clear it through
 * turnPage and lay out another. The samples go through put, which sets the words, wraps and places
 * them and, if asked, records the text in arrTexts_. The two buttons work on that list alone: one
 * switches debug outlines, the other swaps left and right alignment. Taps arrive through hearTaps
 * at onTextEvent, which names the link or box that was hit.
 */
#include "screens/developer/testPanels/htmlRichTestView.h"

#include <fmt/format.h>

#include <glm/geometric.hpp>

#include "base/calendar.h"
#include "base/constants/gameDefines.h"
#include "base/text/i18n.h"
#include "engine/dev/log.h"
#include "engine/input/touch.h"
#include "engine/widget/widgets.h"
#include "screens/developer/testPanels/panelTest.h"
#include "screens/developer/testPanels/richSamples.h"
#include "ui/chat/parser/chatDataParser.h"
#include "ui/nodes/htmlRichText.h"
#include "ui/nodes/nodes.h"
#include "ui/panels/dialogs.h"
#include "ui/sound.h"
#include "ui/viewClass.h"

using engine::Align, engine::Colour, engine::Markup, engine::Size, engine::Text;
using namespace richSamples;

REGISTER_VIEW(htmlRichTestView)

static const PanelTest richTests[] = {{"initTest", &htmlRichTestView::initTest}, {"testVAlign", &htmlRichTestView::testVAlign}};

// Left edges of the samples. One that wraps at 300 in the left column ends at 350, short of the
// right column, whose samples wrap at 250 and end at 630.
static constexpr float leftColumn = 50, rightColumn = 380;

static Markup coloured(const Markup& words, uint32_t colour) { return VeskDWrapHtmlTagByStyle(words, {.colour = Colour::hex(colour)}); }
static Markup linked(const Markup& words, uint32_t colour, const char* name) {
    return VeskDWrapHtmlTagByStyle(words, {.colour = Colour::hex(colour), .underline = true, .link = name, .custom = "custom click2"});
}
static void tell(const std::string& line) { engine::log(engine::LogLevel::Debug, "richText", line); }

htmlRichTestView::htmlRichTestView(engine::Body body) : commonTestView(std::move(body)) {
    // Takes back the true that the developerPanel constructor has just set.
    isHideCurrentSceneView = false;
    top_.setZ(1);  // the two buttons stand on the title bar, between its ends
    init();
}

// Shrinks the content but never enlarges it: a panel 720 high gives a scale of 0.75, one of 960 or
// more gives 1.
void htmlRichTestView::fitToScreen() {
    constexpr float wholePage = 960;
    top_.setScale(std::min(1.f, node().size().h / wholePage));
}

void htmlRichTestView::init() {
    // Shortcut to put for texts that hear taps; they are outlined and listed unless the call says
    // otherwise.
    const auto rich = [this](const Markup& words, Place place, Outlines outlines = Outlines::On, Listed listed = Listed::Yes) {
        put(createHtmlRichText(), words, place, outlines, listed);
    };
    rich(vipDays(), {leftColumn, 200});
    rich(vipInChinese(), {leftColumn, 240});
    rich(Markup("Activates VIP status for ") + coloured("100", 0x00ff00) + " day。", {leftColumn, 280});
    // Left off the list, like the other Arabic sample at the end of init, so neither button
    // changes it.
    rich(Markup("سيتم تنشيط مزايا vip لمدة  ") + coloured("100", 0x00ff00) + " أيام.", {leftColumn, 320}, Outlines::On, Listed::No);
    rich(buildHere(), {leftColumn, 360});
    rich(buildHere(), {leftColumn, 400}, Outlines::Off);
    rich(stamina() + warBuilding +
             VeskDWrapReplaceTag({.images = {"#banyungong_es_07.png"}, .name = "图片2", .size = {26, 42}, .scale = 1, .offsetY = 20}) +
             "透明边宽的图片要设scale、offsetcx、offsetcy，否则会很小。",
         {leftColumn, 440, 300}, Outlines::Off);
    rich(picturesAndLinks(Colour::hex(0x00ee00)), {leftColumn, 600, 300});
    // The same pictures and links as in the sample above, but from createCppRichText, so the two
    // can be compared on one page.
    put(createCppRichText(), Markup("CPP version:") + picturesAndLinks(Colour::hex(0x00ee00)), {leftColumn, 720, 300});
    rich(film("用这种方法可以在文字里放更多内容，比如动画：", "(支持点击）赶紧试试吧!", Colour::hex(0x55ee00)), {leftColumn, 860, 500},
         Outlines::Off);

    const std::string plainStamina = i18n("item_des_300401", {{"num", 500}});
    rich(Markup("自由的测试:") + plainStamina +
             VeskDWrapReplaceTag({.images = {"#icon_main_powegem.png"}, .name = "图片2", .size = {20, 22}, .offsetY = 4}) +
             linked("x:50,y:20", 0x00ee00, "链接1") + linked(Markup(warBuilding) + ironMine, 0x0000ee, "连接2"),
         {rightColumn, 200, 250}, Outlines::Off);
    compareMeasures(createHtmlRichText(), Markup("字符串测量测试:") + stamina() + "x:50,y:20" + warBuilding + ironMine,
                    {rightColumn, 300, 250}, {rightColumn, 400, 250}, {"原版本正常测量大小", "新版纯测量大小"});
    compareMeasures(createNormalText(), Markup("非富文本测量中:") + plainStamina + " x:50,y:20" + warBuilding + ironMine,
                    {rightColumn, 600, 250}, {rightColumn, 680, 250}, {"非富文本正常测量大小", "非富文本纯测量大小"});
    createBtns();
    rich(Markup("طوال اليوم") + "abc" + "(لب)" + "لبطل", {250, 80, 350}, Outlines::On, Listed::No);
}

// --- Samples

static engine::Ref<Text> sampleText(float size) {
    auto text = engine::create<Text>();
    text->setStyle({.size = size, .align = Align::Left, .vertical = engine::VAlign::Top, .byPlayer = true});
    // Anchored at the upper left corner, so its position is where the text begins, and a longer
    // text grows down and to the right.
    text->setAnchor({0, 1});
    return text;
}

htmlRichTestView::TextRef htmlRichTestView::createHtmlRichText() {
    const TextRef text = sampleText(22);
    hearTaps(*text);
    return text;
}
/// Every text shows marks by itself; this one has no helper of the game's.
htmlRichTestView::TextRef htmlRichTestView::createCppRichText() {
    const TextRef text = sampleText(20);
    hearTaps(*text);
    return text;
}
// Has no hearTaps, so a touch on it never reaches onTextEvent.
htmlRichTestView::TextRef htmlRichTestView::createNormalText() { return sampleText(20); }

void htmlRichTestView::hearTaps(Text& text) {
    // The handler keeps a plain reference to the text and a pointer to this panel, so both must be
    // alive whenever it is called.
    engine::onTouch(text, [this, &text](engine::Touch& touch, engine::Phase phase) {
        onTextEvent(text, touch, phase);
        return true;
    });
    engine::setTouch(text, engine::Touch::Pass);
}

void htmlRichTestView::put(const TextRef& text, const Markup& words, Place place, Outlines outlines, Listed listed) {
    // The words come before the wrapping, since the height depends on them. A wrap of 0 skips that
    // step.
    text->setMarkup(words);
    if (place.wrap > 0) VeskDGetAutoHeightLabel(*text, place.wrap);
    // Places count downwards from the top while y grows upwards, so 200 below becomes a y of -200.
    text->setPosition({place.x, -place.below});
    VeskDChangeTextToHtml(*text).setIsDebugEnable(outlines == Outlines::On);
    top_.add(text);
    if (listed == Listed::Yes) arrTexts_.push_back(text);
}

/// Lays a text out as it is shown, then measures the same words without a node; `result` tells how large they are and what it took.
void htmlRichTestView::compareMeasures(const TextRef& text, const Markup& words, Place place, Place result, const MeasureNames& names) {
    const double begun = VeskDGetSocketTime();
    put(text, words, place, Outlines::Off);
    const Size shown = text->size();
    // Splits the two spans: the first covers all of put, adding to the panel included, the second
    // only the measuring. The caller has already created the text, so that isn't counted.
    const double laidOut = VeskDGetSocketTime();
    const engine::TextStyle style{.size = 20, .align = Align::Left, .vertical = engine::VAlign::Top, .byPlayer = true};
    const Size measured = engine::layoutText(words, style, {place.wrap, 0}, engine::Fit::Wrap)->size();
    const double ended = VeskDGetSocketTime();

    const auto line = [](const char* name, Size size, double seconds, uint32_t colour) {
        // Doubled braces print as single ones, and sizes are cut to whole numbers: 250 by 61.6
        // reads {w=250,h=61}. The time is rounded to millionths, so 0.00123456 becomes 0.001235.
        return Markup(fmt::format("{}{{w={},h={}}}, 消耗:", name, int(size.w), int(size.h))) +
               coloured(fmt::format("{}", std::round(seconds * 1e6) / 1e6), colour) + "\n";  // clocks tell no less
    };
    const Markup told = line(names.laidOut, shown, laidOut - begun, 0xee0000) + line(names.measured, measured, ended - laidOut, 0x00ee00);
    tell(fmt::format("{} {} {}: {}", begun, laidOut, ended, told.plain()));
    put(createHtmlRichText(), told, result, Outlines::Off);
}

// --- What a tester does with them

void htmlRichTestView::createBtns() {
    const auto create = [this](const char* title, float x, engine::Fn<> clicked) {
        engine::Button& button = top_.add(engine::create<engine::Button>(), 1);
        button.setFrames("btn_green_normal_01.png");
        button.setSize({216, 72});
        button.title().setStyle({.size = 24, .align = Align::Centre});
        button.setTitle(title);
        button.setAnchor({0.5f, 0.5f});
        // The buttons are centred on their x, so at 180 and 460 they span 72 to 288 and 352 to 568
        // and don't overlap.
        button.setPosition({x, -50});
        button.onClick(std::move(clicked));
    };
    create("切换调试", 180, [this] {
        isDebug_ = !isDebug_;
        // Sets every listed text to the same state, so samples that began with different outlines
        // agree after the first click.
        for (const TextRef& text : arrTexts_) VeskDChangeTextToHtml(*text).setIsDebugEnable(isDebug_);
    });
    create("切换左右对齐", 460, [this] {
        for (const TextRef& text : arrTexts_) {
            engine::TextStyle style = text->style();
            // The else keeps a text that has just been turned to the right from being turned back.
            // Any other alignment is left as it is.
            if (style.align == Align::Left) style.align = Align::Right;
            else if (style.align == Align::Right) style.align = Align::Left;
            text->setStyle(style);
        }
    });
}

void htmlRichTestView::onTextEvent(const Text& target, const engine::Touch& touch, engine::Phase phase) {
    // A touch that strays further than the tolerance counts as moved from then on, even if it
    // returns to where it began.
    if (phase == engine::Phase::Moved && glm::distance(touch.start, touch.point) > TOUCH_MOVED_ERROR_VALUE) singleIsMoved_ = true;
    if (phase == engine::Phase::Began || phase == engine::Phase::Moved) return;
    // Reads and clears the flag in one go, before the return below, so that a drag or a cancelled
    // touch can't swallow the next tap.
    const bool moved = std::exchange(singleIsMoved_, false);
    if (moved || phase == engine::Phase::Cancelled) return;
    const auto found = target.hit(touch.point);
    tell(found ? fmt::format("{} {} ({})", found->link ? "link" : "box", found->name, found->custom) : "nothing there");
    if (!found) return;
    VeskDPlaySound();
    VeskDShowMsgTip((found->link ? "点击了超链接---" : "点击了占位符----") + found->name);  // which link or box was touched
}

// --- Further pages

static Markup gathering() {
    return chatDataParser::wrapTexCoord(chatDataParser::wrapSystemRich_icon() + i18n("alliance_chat_notice_10", {{"x", 176}, {"y", 528}}));
}

// Emptying top_ takes the buttons away too, so they are created again. arrTexts_ holds references
// of its own; without the clear the buttons would go on changing texts of the old page. With
// isDebug_ false, the first click on the switch turns outlines on.
void htmlRichTestView::turnPage() {
    top_.removeChildren();
    arrTexts_.clear();
    isDebug_ = false;
    createBtns();
}

void htmlRichTestView::initTest() {
    turnPage();
    put(createHtmlRichText(), gathering(), {leftColumn, 600, 300});
}

/// One box, in which the same words stand at the top, in the middle and at the bottom.
void htmlRichTestView::testVAlign() {
    constexpr Size box{300, 500};
    constexpr engine::Vec2 middleOfLeftEdge{0, 0.5f};
    constexpr Colour grey{128, 128, 128};
    turnPage();
    engine::Panel& ground = top_.add(engine::create<engine::Panel>());
    ground.setSize(box);
    ground.setAnchor(middleOfLeftEdge);
    // Panel and texts share this point and the anchor at the middle of the left edge. A height of
    // 500 around 600 reaches from 350 to 850 below the top.
    ground.setPosition({leftColumn, -600});
    ground.setBackground(grey, 80);
    for (const auto vertical : {engine::VAlign::Centre, engine::VAlign::Top, engine::VAlign::Bottom}) {
        const TextRef text = createHtmlRichText();
        engine::TextStyle style = text->style();
        style.vertical = vertical;
        text->setStyle(style);
        // Replaces the upper left anchor that sampleText has set.
        text->setAnchor(middleOfLeftEdge);
        put(text, gathering(), {leftColumn, 600});
        // Gives the text the whole box instead of a height that follows its words; without that
        // spare room the three alignments would look alike.
        text->setFit(engine::Fit::Wrap, box);
    }
}
