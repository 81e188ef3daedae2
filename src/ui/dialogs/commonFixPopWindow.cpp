/*
 * Shows paragraphs in a scrolling window with one button and, on request, arrows that point to
 * hidden text. initData() stores the options, writes the text and only then lets fitToScreen()
 * choose the height from it. checkToBottom() updates the arrows after that and on every scroll.
 */
#include "ui/dialogs/commonFixPopWindow.h"

#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "engine/widget/widgets.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(commonFixPopWindow)

commonFixPopWindow::commonFixPopWindow() {
    ok_.setVisible(true);
    ok_.onClick([this] {
        VeskDPlaySound();
        // The handler replaces the closing, so it must close the window itself if that is wanted.
        // It is looked up at the tap, so setBtnInfo() may come at any time before.
        if (handler_) handler_();
        else close(&ok_);
    });
    scroll_.onMoved([this] { checkToBottom(); });
}

void commonFixPopWindow::open(const engine::Value& record) {
    std::vector<engine::Markup> texts;
    for (const engine::Value& text : record["texts"].items()) texts.push_back(i18n(text.text() ? *text.text() : ""));
    if (texts.empty())
        for (const int id : {1001, 1002, 1003, 1004, 1005, 1006, 1001, 1002, 1003}) texts.push_back(i18n("res_des_" + std::to_string(id)));
    initData(i18n(record.value("title", "screen_gallery")), texts, {}, {.showArrow = true});
}

void commonFixPopWindow::initData(std::string_view title, const std::vector<engine::Markup>& listText, std::optional<engine::Colour> colour,
                                  const FixWindowOptions& other) {
    // The options are kept first, because fitToScreen() reads the height settings from them.
    options_ = other;
    if (!title.empty()) box_.setTitleName(title);
    ok_.setVisible(!other.hideBtn);
    std::vector<Paragraph> paragraphs;
    for (const engine::Markup& text : listText) paragraphs.push_back({text});
    write(paragraphs, {.colour = colour, .gap = other.noEmpty ? 0.f : 24.f});
    arrows_.setVisible(other.showArrow);
    // Arrows and points exclude each other as signs that there is more to see.
    scroll_.setPointsOn(!other.showArrow);
    fitToScreen();
}

void commonFixPopWindow::fitToScreen() {
    constexpr float usual = 300, line = 30, frame = 70;
    const bool nearlyFits = textHeight() > usual && textHeight() < usual + line;  // a single line isn't cut off
    const float whole = std::min(textHeight(), engine::screenSize().h - 360);
    // autoHeight comes first, then a given height less the frame, then 300. Without either option,
    // a text of 320 gets its full height, while one of 340 stays at 300 and scrolls. The full
    // height ends 360 short of the screen's.
    const float height = options_.autoHeight || (nearlyFits && !options_.height) ? whole
                         : options_.height                                       ? *options_.height - frame
                                                                                 : usual;
    fit(height, height);
    const engine::Vec2 middle = scroll_.position();
    up_.setPosition({middle.x, middle.y + scroll_.size().h / 2 + 10});
    down_.setPosition({middle.x, middle.y - scroll_.size().h / 2 - 10});
    // Nothing has been scrolled yet, so the arrows need this first check.
    checkToBottom();
}

void commonFixPopWindow::setBtnInfo(engine::Fn<> handler, std::string_view title) {
    // An empty handler brings back the plain closing, and an empty title keeps the present one.
    handler_ = std::move(handler);
    if (!title.empty()) ok_.setTitle(title);
}

void commonFixPopWindow::checkToBottom() {
    constexpr float near = 10;
    // The offset is negative while text remains below. With a content of 800, a view of 300 and an
    // offset of -500, 500 lie below and 0 above, so only the lower arrow shows. Remainders of up
    // to 10 are ignored.
    const float below = -scroll_.offset().y, above = scroll_.contentSize().h - scroll_.size().h - below;
    down_.setVisible(below > near);
    up_.setVisible(above > near);
}
