/*
 * Shows a strip of buttons, one for each operation on a message, and passes on the one that is
 * chosen. init works in a fixed order: makeButtons creates the buttons, layOut sizes and dresses
 * them, place moves the strip to the given point, and refreshPaging sets the paging arrows. These
 * steps share buttons_, isArrowOn_ and the window's offset, and refreshPaging runs again whenever
 * the window has moved.
 */
#include "screens/chat/rows/chatMenu.h"

#include "base/constants/chatConst.h"
#include "base/lists.h"
#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "engine/object/bounded.h"
#include "engine/scene/part.h"
#include "state/chat/chatDesRead.h"
#include "ui/chat/chatMenuHandlerMgr.h"
#include "ui/chat/chatMgrs.h"
#include "ui/nodes/mirroring.h"
#include "ui/sound.h"
#include "ui/viewClass.h"

REGISTER_VIEW(chatMenu)

using engine::Button;

namespace {
constexpr float height = 40, paging = 30, longest = 400;
constexpr float fromEdge = 40, screenWidth = 640;

/// The round ends are drawn for the left; at the right they are mirrored, but not their words.
enum class Skin { LeftEnd, RightEnd, Middle, Alone };
void setSkin(Button& button, Skin skin) {
    if (skin == Skin::Middle) button.setFrames("frame_LT_kuozhangkuang2", "frame_LT_kuozhangkuang3");
    else if (skin == Skin::Alone) button.setFrames("frame_LT_kuozhangkuang6", "frame_LT_kuozhangkuang5");
    else button.setFrames("frame_LT_kuozhangkuang1", "frame_LT_kuozhangkuang4");
    const bool mirrored = skin == Skin::RightEnd;
    button.setFlip(mirrored, false);
    button.title().setFlip(mirrored, false);
    if (engine::Node* line = button.find("Image_line", true)) line->setPosition({mirrored ? 1 : button.size().w - 1, height / 2});
}
// Buttons are positioned by their middle, so an edge lies half a width away.
float leftOf(const Button& button) { return button.position().x - button.size().w / 2; }
float rightOf(const Button& button) { return button.position().x + button.size().w / 2; }
}  // namespace

chatMenu::chatMenu() : touchBaseView("chatMenu") {
    setBackGround(0);
    engine::setTouch(node(), engine::Touch::Pass);  // the touch that closes the strip is heard below it too
    engine::setTouch(strip_, engine::Touch::Swallow);
    window_.setBounce(false);
    window_.onMoved([this] { refreshPaging(); });
    left_.onClick([this] { page(false); });
    right_.onClick([this] { page(true); });
}

void chatMenu::onMessageListener() {
    touchBaseView::onMessageListener();
    VeskDAddMessage<MESSAGE_CHAT_CLOSE_MENU>(this, [this](auto& message) {
        // A strip without a record closes for any channel, one with a record only for its own.
        if (!data_.customData || data_.customData->chatChannel == message.chatChannel) closePanel();
    });
}

void chatMenu::open(const engine::Value& record) {
    using namespace chatConst::OpId;
    Data example{.worldPos = engine::Vec2{200, 500}};
    // An entry that isn't a whole number becomes OpCopy, and an empty list gets the six operations
    // below.
    for (const engine::Value& operation : record["menus"].items()) example.menus.push_back(int(operation.whole().value_or(OpCopy)));
    if (example.menus.empty()) example.menus = {OpCopy, OpTranslate, OpShield, OpReport, OpReportHeadImg, OpInvite};
    init(std::move(example));
}

void chatMenu::init(Data data) {
    data_ = std::move(data);
    makeButtons();
    layOut();
    if (data_.worldPos) place();
    refreshPaging();
}

void chatMenu::makeButtons() {
    // menu_ is the pattern for the clones and has to stay; only the clones are removed.
    for (const auto& made : buttons_)
        if (made.get() != &menu_) made->remove();
    buttons_.clear();
    for (const int operation : data_.menus) {
        const bool isFirst = buttons_.empty();
        // The first operation uses menu_ itself, the others a clone of it.
        const engine::Ref<Button> button = isFirst ? engine::Ref(&menu_) : engine::Ref(dynamic_cast<Button*>(menu_.clone().get()));
        if (!isFirst) window_.content().add(button);
        const std::string label = i18n(chatDesRead::getMenuName(operation));
        button->tag = operation;
        button->setTitle(label);
        button->setSize({engine::layoutText(label, button->title().style())->size().w + 30, height});
        // The handler is kept by the button, so it holds a plain pointer; with a Ref the button
        // would own itself.
        button->onClick([this, it = button.get()] { choose(*it); });
        buttons_.push_back(button);
    }
}

/// Side by side, in the order in which one reads.
void chatMenu::layOut() {
    if (buttons_.empty()) return;
    const bool isRA = data_.isRA.value_or(VeskDFIsRA());
    float total = 0;
    for (const auto& button : buttons_) total += button->size().w;
    // Widths of 100 and 60 get their middles at 50 and 130, or at 110 and 30 when isRA has them
    // start from the right.
    float at = isRA ? total : 0;
    for (const auto& button : buttons_) {
        const float width = button->size().w;
        button->setPosition({at + (isRA ? -width : width) / 2, height / 2});
        at += isRA ? -width : width;
        setSkin(*button, Skin::Middle);
        engine::part(*button, "Image_line").setVisible(true);
    }
    Button &leftmost = *(isRA ? buttons_.back() : buttons_.front()), &rightmost = *(isRA ? buttons_.front() : buttons_.back());
    engine::part(rightmost, "Image_line").setVisible(false);
    isArrowOn_ = total >= longest;
    // A single button is round at both ends only while no paging arrows can stand beside it.
    setSkin(leftmost, buttons_.size() == 1 && !isArrowOn_ ? Skin::Alone : Skin::LeftEnd);
    if (buttons_.size() > 1) setSkin(rightmost, Skin::RightEnd);
    setSkin(left_, Skin::LeftEnd), setSkin(right_, Skin::RightEnd);

    const float shown = std::min(total, longest);
    window_.setSize({shown, height});
    window_.setContentSize({total, height});
    window_.setPosition({paging, 0});
    // With isRA the reading starts at the right end: a total of 500 in a window of 400 begins at
    // offset -100.
    window_.setOffset({isRA ? shown - total : 0, 0});
    // Room for both arrows is kept even when they are hidden, so the widest strip is 400 + 60 =
    // 460.
    strip_.setSize({shown + 2 * paging, height});
    left_.setPosition({paging / 2, height / 2});
    right_.setPosition({paging + shown + paging / 2, height / 2});
    left_.setVisible(false), right_.setVisible(false);
}

void chatMenu::place() {
    const bool isAbove = data_.alignv == gMenuAlignVType::top;
    const engine::Vec2 at = strip_.parent()->toLocal(*data_.worldPos);
    arrow_.setFlip(false, isAbove);
    arrow_.setPosition({at.x, at.y + (isAbove ? 6 : -6)});
    const float half = strip_.size().w / 2 + fromEdge;
    // Keeps 40 free at either side of the screen. For a strip of 460, half is 270: a point at x
    // 100 puts the middle at 270, one at 600 puts it at 640 - 270 = 370.
    const float x = at.x - half < 0 ? half : std::min(at.x, screenWidth - half);
    // The strip is placed by its lower edge, so below the point its own height is taken off as
    // well; the gap is 11 either way.
    strip_.setPosition({x, at.y + (isAbove ? 11 : -11 - height)});
    keepArrowOffSeams();
}

/// The arrow points at a button, not between two.
void chatMenu::keepArrowOffSeams() {
    constexpr float near = 23, apart = 34.5f;
    const float arrow = arrow_.position().x;
    // Where the content's x of 0 lies in the coordinates that strip_ and arrow_ share.
    const float origin = strip_.position().x - strip_.size().w / 2 + paging + window_.offset().x;
    for (const auto& button : buttons_) {
        const float seam = origin + rightOf(*button);
        if (std::abs(seam - arrow) >= near) continue;
        // Moves the strip, not the arrow. With the arrow at 300, a seam at 290 goes to 265.5 and
        // one at 310 to 323. Only the first seam that is too near is dealt with.
        const float by = seam <= arrow ? arrow - apart - seam : arrow + near - seam;
        return strip_.setPosition(strip_.position() + engine::Vec2{by, 0});
    }
}

// --- Paging

/// A button that the window's edge cuts stands whole at the other edge then.
void chatMenu::page(bool toRight) {
    VeskDPlaySound();
    const float width = window_.size().w, from = -window_.offset().x, edge = toRight ? from + width : from;
    // A button that merely touches the edge isn't cut, as both comparisons are strict.
    const auto* cut = findIf(buttons_, [&](const auto& button) { return leftOf(*button) < edge && edge < rightOf(*button); });
    float to = toRight ? from + width : from - width;
    // In a window of 400 at 0, a button from 350 to 450 is cut at the right, so the next page
    // starts at 350 and not at 400.
    if (cut) to = toRight ? leftOf(**cut) : rightOf(**cut) - width;
    // Offsets are negative positions in the content. The bounds stop at its ends: from 350, a page
    // back would be -50 and becomes 0.
    window_.scrollToOffset({-engine::bounded(to, 0.f, window_.contentSize().w - width), 0}, 0.2f);
}

void chatMenu::refreshPaging() {
    constexpr float tolerance = 5;
    // When all buttons fit, the skins from layOut stand.
    if (!isArrowOn_) return;
    // What is hidden at the right: 900 of content in a window of 400, scrolled by 350, leaves 150.
    const float from = -window_.offset().x, rest = window_.contentSize().w - window_.size().w - from;
    const auto byPlace = [](const auto& a, const auto& b) { return a->position().x < b->position().x; };
    // Found by position, because buttons_ is in reading order and its front may be the rightmost.
    const auto [leftmost, rightmost] = std::ranges::minmax_element(buttons_, byPlace);
    left_.setVisible(from > tolerance);
    right_.setVisible(rest > tolerance);
    // The round end belongs to whatever stands outermost: the arrow while it is visible, otherwise
    // the button.
    setSkin(**leftmost, left_.visible() ? Skin::Middle : Skin::LeftEnd);
    // A single long button is both leftmost and rightmost and keeps the skin it just got.
    if (leftmost != rightmost) setSkin(**rightmost, right_.visible() ? Skin::Middle : Skin::RightEnd);
}

// --- The choice

void chatMenu::choose(Button& button) {
    // makeButtons stored the operation in the tag.
    const int operation = int(button.tag);
    VeskDPlaySound();
    // A handle given with the data replaces the common handler; with neither, the strip only
    // closes.
    if (data_.handle) data_.handle(operation);
    else if (data_.customData) gChatMgrs().getMgr<chatMenuHandlerMgr>().onMenuClick(operation, data_.customData);
    closePanel();
}
