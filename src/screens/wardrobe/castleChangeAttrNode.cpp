/*
 * Draws one row of a list of attributes: a section title between two lines, a name with its value,
 * a description, or a note that there is nothing. addSection turns attributes into rows, and
 * listOn provides a list whose cells are copies of one layout. Height and text width come from the
 * same measuring functions for the list and for the drawing, so wrapped words fit the row they
 * were measured for.
 */
#include "screens/wardrobe/castleChangeAttrNode.h"

#include "base/text/colours.h"
#include "base/text/i18n.h"
#include "engine/layout/layout.h"
#include "state/descriptions/attrltCtrl.h"
#include "ui/nodes/mirroring.h"
#include "ui/viewClass.h"
#include "ui/widgets/lists/commonScrollView.h"

REGISTER_VIEW(castleChangeAttrNode)

using Row = castleChangeAttrNode::Row;
using Type = castleChangeAttrNode::NodeType;

namespace {
struct Measures {
    float width, nameWidth;
};
// The narrow style leaves more width to the name although the whole row is smaller.
Measures measuresOf(const Row& data) {
    return data.nodeStyle == castleChangeAttrNode::NodeStyle::narrow ? Measures{520, 300} : Measures{600, 280};
}
constexpr float leastHeight = 40, room = 10, side = 20, besideStripe = 10;
constexpr float titleFits = 100, lineWidth = 200, lineGap = 10;  // the lines get shorter for a longer title
constexpr engine::Colour nameColour = colours::quiet, inactiveColour{165, 170, 190};

// An attribute is named by its id and gets a colon; other rows bring their own name as it is.
std::string nameOf(const Row& data) { return data.nodeType == Type::attr ? attrltCtrl::getAttrDes(data.attrID) + ":" : data.attrName; }
/// What the name, or a description, takes.
engine::Size wordsOf(const Row& data) {
    const bool isDescription = data.nodeType == Type::describe;
    constexpr float describeWidth = 400;
    return engine::layoutText(isDescription ? data.describe : nameOf(data), {.size = 20, .align = VeskDFLabelR()},
                              {isDescription ? describeWidth : measuresOf(data).nameWidth, 0}, engine::Fit::Wrap)
        ->size();
}
// Titles and empty notes are not measured by their words and keep the least height.
bool hasWords(const Row& data) {
    return data.nodeType == Type::attr || data.nodeType == Type::attr_custom || data.nodeType == Type::describe;
}
}  // namespace

void castleChangeAttrNode::addSection(Rows& rows, std::string_view title, const Attributes& attributes, bool isActive, Stripes stripes,
                                      NodeStyle style) {
    rows.push_back({.title = i18n(title), .nodeStyle = style});
    // A section without attributes still gets a row that says so, under its title.
    if (attributes.empty()) rows.push_back({.nodeType = Type::none, .nodeStyle = style});
    bool isOdd = true;
    for (const auto& [id, value] : attributes) {
        rows.push_back({.nodeType = Type::attr,
                        .attrID = id,
                        .attrValue = value,
                        .isActive = isActive,
                        .isShowBg = isOdd == (stripes == Stripes::odd),
                        .nodeStyle = style});
        isOdd = !isOdd;
    }
}

commonScrollView& castleChangeAttrNode::listOn(engine::Node& place) {
    auto& list = place.attach<commonScrollView>();
    // The layout is loaded once and held by the handler, which copies it for each new cell.
    list.init({.createNodeHandler = [pattern = engine::loadLayout("castleChangeAttrNode")] { return pattern->clone(); }});
    return list;
}

castleChangeAttrNode::castleChangeAttrNode(engine::Body body) : baseView(std::move(body)) {}

engine::Size castleChangeAttrNode::measureSize(const Row& data) {
    // Words 24 high would need 34 with the room around them and get the least height of 40; a
    // wrapped text of 48 gets 58.
    return {measuresOf(data).width, hasWords(data) ? std::max(leastHeight, wordsOf(data).h + room) : leastHeight};
}

void castleChangeAttrNode::initData(const Row& data) {
    const engine::Size size = measureSize(data);
    node().setSize(size);
    const bool isTitle = data.nodeType == Type::title;
    heading_.setVisible(isTitle);
    attr_.setVisible(!isTitle);
    // Both halves are centred, as the size differs from row to row; their parts are then placed
    // from the middle.
    for (engine::Node* half : {&heading_, &attr_}) half->setPosition({size.w / 2, size.h / 2});
    ground_.setVisible(data.isShowBg);
    // The stripe stays 10 short of the row on either side.
    ground_.setSize({size.w - 2 * besideStripe, size.h});
    if (isTitle) showTitle(data);
    else showAttribute(data);
}

void castleChangeAttrNode::showTitle(const Row& data) {
    title_.setText(data.title);
    // Each line loses half of what the title has beyond 100, so the outer ends stay 260 from the
    // middle: a title of 160 leaves lines of 170 centred at 175. From a width of 500 on, the lines
    // have no length left.
    const float width = title_.drawnSize().w, line = std::max(0.f, lineWidth - (width - titleFits) / 2);
    for (engine::Image* each : {&lineAfter_, &lineBefore_}) each->setSize({line, each->size().h});
    lineAfter_.setPosition({width / 2 + lineGap + line / 2, 0});
    lineBefore_.setPosition({-width / 2 - lineGap - line / 2, 0});
}

void castleChangeAttrNode::showAttribute(const Row& data) {
    const bool isNone = data.nodeType == Type::none;
    name_.setVisible(!isNone);
    name_.setText(isNone ? "" : data.nodeType == Type::describe ? data.describe : nameOf(data));
    // The same measure as in measureSize, so the text wraps just as the row's height assumes.
    name_.setFit(engine::Fit::Wrap, wordsOf(data));
    name_.setPosition({VeskDFPosX(measuresOf(data).width / 2 - side, 0), 0});
    name_.setColour(data.isActive ? nameColour : inactiveColour);
    // The note for an empty section takes the place of the value; an attribute's number is
    // formatted by its id, and other rows show their own text.
    value_.setText(isNone                        ? i18n("skin_text_04")
                   : data.nodeType == Type::attr ? propParser::getFormatByAttrIDAndValue(data.attrID, data.attrValue)
                                                 : data.attrText);
    // The anchor lies on the outer side, so a longer value grows towards the name and not out of
    // the row. The note is centred instead.
    value_.setAnchor({isNone ? 0.5f : VeskDFIsRA() ? 0.f : 1.f, 0.5f});
    value_.setPosition({isNone ? 0 : VeskDFPosX(side - measuresOf(data).width / 2, 0), 0});
    // An empty note has the inactive colour even in an active section.
    value_.setColour(data.isActive && !isNone ? colours::good : inactiveColour);
}
