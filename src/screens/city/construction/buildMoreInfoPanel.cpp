/*
 * Shows the tables of what a building gives at each level and at each star. The initData() method
 * sets the title, decides whether stars get a tab of their own, and passes sections of rows to
 * addScrollView(), which lays them out below one another. The lists must have their final size
 * before that, as widths, content height and the first scroll position are measured from them. The
 * level table is filled at once, the one on the star tab only when it is chosen.
 */
#include "screens/city/construction/buildMoreInfoPanel.h"

#include "base/constants/buildDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/text/colours.h"
#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "engine/object/value.h"
#include "engine/scene/part.h"
#include "state/city/buildLogic.h"
#include "state/city/cityCtrl.h"
#include "state/commonCheck.h"
#include "state/descriptions/buildDescribeRead.h"
#include "ui/features.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/itemTips.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonItemTips.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/controls/commonTabBtn.h"

REGISTER_VIEW(buildMoreInfoPanel)

using buildMoreInfoRead::Cell;
using engine::Text;

// Both stay hidden unless initNewInfo() sets up the tabs, so a building without a star tab shows
// just scrollInfo.
buildMoreInfoPanel::buildMoreInfoPanel() : touchBaseView("buildMoreInfoPanel") {
    tabs_.node().setVisible(false);
    scrollNew.setVisible(false);
}

/// It is as high as the screen allows.
void buildMoreInfoPanel::fitToScreen() {
    // Only the difference to the last layout is added. If that was made for 960 and the screen is
    // now 1100, box and lists grow by 140, and a second call adds 0.
    const float more = engine::screenSize().h - std::exchange(laidOutFor_, engine::screenSize().h);
    box_.setSize({box_.getSize().w, box_.getSize().h + more});
    layoutRoot()->setSize(box_.getSize());
    for (engine::ScrollView* list : {&scrollInfo, &scrollNew}) list->setSize({list->size().w, list->size().h + more});
    // What sits at the upper edge has to move up along with it.
    for (engine::Node* upper : {&tabs_.node(), &engine::part(*layoutRoot(), "Button_close")})
        upper->setPosition(upper->position() + engine::Vec2(0, more));
}

void buildMoreInfoPanel::open(const engine::Value& record) {
    const int64_t bid = record.value("bid", int64_t{BUILDID::FARM});
    // Level and stars missing from the record are taken from the building that getBuildMaxLv()
    // gives, or are 1 and 0 if it has no cell.
    const auto cell = VeskDGetCtrl<cityCtrl>().getBuildCell(bid, VeskDGetCtrl<cityCtrl>().getBuildMaxLv(bid).iid);
    initData({bid, record.value("blv", cell ? cell->lv : 1), record.value("starLv", cell ? cell->starLv : 0),
              bid == BUILDID::STAR_BRAVE_STATUE});
}

void buildMoreInfoPanel::initData(const Building& building) {
    building_ = building;
    initOldInfo();
    // This comes after initOldInfo(), whose title it replaces, and before addScrollView(), because
    // it shortens the lists that are measured there.
    if (checkStarLampUnlock()) initNewInfo();
    addScrollView(scrollInfo, building.isStar ? starSections() : levelSections());
}

bool buildMoreInfoPanel::checkStarLampUnlock() const {
    return !building_.isStar && VeskDCheckIsOpenBuildStar() && building_.blv >= CASTLE_LV90_LIMITED;
}

void buildMoreInfoPanel::initOldInfo() {
    // These titles carry no level.
    const bool bare = building_.bid == BUILDID::MIRACLE || building_.isStar;
    box_.setTitleName(bare ? buildDescribeRead::getName(building_.bid) : buildDescribeRead::getNameAndLevel(building_.bid, building_.blv));
}

/// Levels and stars on a tab each.
void buildMoreInfoPanel::initNewInfo() {
    // Tabs 44 high take 50 from both lists, so that the lists are equally high whichever is shown.
    const float room = tabs_.node().size().h + 6;
    for (engine::ScrollView* list : {&scrollInfo, &scrollNew}) list->setSize({list->size().w, list->size().h - room});
    tabs_.node().setVisible(true);
    box_.setTitleName(buildDescribeRead::getName(building_.bid));
    const auto choose = [this](int tag, const std::string&) {
        // The star table is filled before it becomes visible. Tag 1 stands for the levels, tag 2
        // for the stars.
        if (tag == 2) checkScrollNew();
        scrollInfo.setVisible(tag == 1);
        scrollNew.setVisible(tag == 2);
    };
    tabs_.initView({.tabsetArray = {
                        {.title = i18n("common_text_1948", {{"lv", buildLogic::transformBuildLvToWarLv(building_.blv)}}), .handle = choose},
                        {.title = i18n("Glory_text_26", {{"lv", building_.starLv}}), .handle = choose}}});
}

void buildMoreInfoPanel::checkScrollNew() {
    // Children in the content mean that the table was built by an earlier choice.
    if (scrollNew.content().children().empty()) addScrollView(scrollNew, starSections());
}

std::vector<buildMoreInfoPanel::Section> buildMoreInfoPanel::levelSections() const {
    const auto [bid, level, star, isStar] = building_;
    const std::string name = buildDescribeRead::getName(bid);
    const int war = buildLogic::transformBuildLvToWarLv(level);
    Rows rows = buildMoreInfoRead::getMoreInfoData(bid);
    if (bid == BUILDID::WATCH_TOWER && !commonCheck::isOn("ARTIFACT"))
        for (const size_t about : {17, 21})  // levels that tell of artifacts
            if (about < rows.size() && rows[about].size() > 1) rows[about][1].text.clear();
    // The first CASTLE_MINLV_WAR rows form the ordinary table and the rest the war table. The
    // miracle has no ordinary part, so all its rows go to the second.
    const size_t plain = bid == BUILDID::MIRACLE ? 0 : std::min(rows.size(), size_t{CASTLE_MINLV_WAR});
    std::vector<Section> sections;
    // The last field is the index of the row to mark. At a war level it is 0 here, which marks
    // none, because the mark then belongs to the war table.
    if (plain)
        sections.push_back({i18n("common_text_377", {{"name", name}}),
                            buildDescribeRead::getDes(bid),
                            {rows.begin(), rows.begin() + plain},
                            war > 0 ? 0 : std::min(level, CASTLE_MAXLV_NOWAR)});
    // The war table is shown from the last ordinary level on, or if there is no other. Its marked
    // index is the war level, counted from its own first row, so war level 3 marks the fourth row.
    if ((level >= CASTLE_MAXLV_NOWAR || !plain) && rows.size() > plain)
        sections.push_back(
            {i18n("common_text_1958", {{"build", name}}), buildDescribeRead::getWarDes(bid), {rows.begin() + plain, rows.end()}, war});
    return sections;
}

std::vector<buildMoreInfoPanel::Section> buildMoreInfoPanel::starSections() const {
    const std::string name = buildDescribeRead::getName(building_.bid);
    return {{building_.isStar ? i18n("common_text_377", {{"name", name}}) : i18n("Glory_text_28", {{"build", name}}),
             buildDescribeRead::getStarDes(building_.bid), buildMoreInfoRead::getStarMoreInfoData(building_.bid), building_.starLv}};
}

// --- The tables

namespace {
constexpr float margin = 10;
constexpr engine::Colour heading = colours::value, value = colours::quiet;

float widthOf(const Cell& cell) { return cell.kind == "image" ? 0 : engine::layoutText(cell.text, {.size = 18, .bold = true})->size().w; }

/// The outer columns are as wide as they need, the others share the rest.
std::vector<float> columnWidths(const std::vector<buildMoreInfoRead::Row>& rows, float width) {
    // The first row sets the number of columns, so `rows` must not be empty. addScrollView() skips
    // sections without rows.
    const size_t count = rows.front().size();
    std::vector<float> widths(count);
    for (const size_t outer : {size_t{0}, count - 1})
        for (const auto& row : rows)
            if (outer < row.size() && row[outer].kind.empty()) widths[outer] = std::max(widths[outer], widthOf(row[outer]) + 3 * margin);
    // The first heading may widen its column, but to 120 at most: a heading of 80 asks for 100,
    // one of 150 gets 120 and wraps.
    widths.front() = std::max(widths.front(), std::min(120.f, widthOf(rows.front().front()) + 2 * margin));
    if (count < 3) return count == 2 ? std::vector{widths[0], width - widths[0]} : std::vector{width};
    widths.back() = std::max(widths.back(), 92.f);
    // With a width of 500, five columns and outer ones of 120 and 92, each of the three inner
    // columns gets (500 - 212) / 3 = 96.
    std::fill(widths.begin() + 1, widths.end() - 1, (width - widths.front() - widths.back()) / float(count - 2));
    return widths;
}

engine::Ref<engine::Node> nodeFor(const Cell& cell, float width, bool marked) {
    if (cell.kind == "image") {
        auto icon = engine::create<engine::Button>();
        icon->setFrames(cell.text);
        // The frame's name is kept on the node, because the tip looks up its title and text by it.
        icon->name = cell.text;
        icon->setSize({50, 50});
        constexpr float untilTip = 0.2f;
        engine::onHold(
            *icon, untilTip,
            [&icon = *icon](engine::Touch&) {
                const auto [title, text] = buildMoreInfoRead::getInfoByIconName(icon.name);
                VeskDShowCommonTips(
                    icon, 0, {.initFunc = [=](commonItemTips& tips, ItemId) { return tips.customData(i18n(title), i18n(text)), true; }});
            },
            [] { VeskDPlaySound(), VeskDCloseCommonTips(); });
        return icon;
    }
    auto text = engine::create<Text>();
    text->setStyle({.size = 18,
                    .colour = marked                  ? engine::Colour{}
                              : cell.kind == "string" ? heading
                                                      : value,
                    .align = engine::Align::Centre,
                    .bold = true});
    text->setAnchor({0.5f, 0.5f});
    text->setText(cell.text);
    // Wrapping must be set before the caller asks for drawnSize(), or the row would be measured as
    // a single line.
    text->setFit(engine::Fit::Wrap, {width - margin, 0});
    return text;
}
}  // namespace

/// One section's rows below `y`, and where they end and the marked one does.
static float createLabel(engine::Node& table, const std::vector<buildMoreInfoRead::Row>& rows, int marked, float width, float y,
                         float& markedEnd) {
    // The widths are worked out once for the section, so that its rows line up. Going down makes
    // `y` smaller, and the return value is the lower edge of the last row.
    const auto widths = columnWidths(rows, width);
    for (size_t i = 0; i < rows.size(); ++i) {
        // Index 0 is the heading, so a mark of 0 means none.
        const bool isMarked = marked > 0 && int(i) == marked;
        std::vector<engine::Ref<engine::Node>> cells;
        float height = 0;
        for (size_t column = 0; column < std::min(widths.size(), rows[i].size()); ++column) {
            cells.push_back(nodeFor(rows[i][column], widths[column], isMarked));
            // The tallest cell sets the height of the row. The cells are therefore made first and
            // placed only when the height is known.
            height = std::max(height, cells.back()->drawnSize().h + margin);
        }
        // The band is added before its cells so that they are drawn over it.
        auto& band = table.add(engine::create<engine::Image>());
        band.setFrame(isMarked ? "table_row_marked" : i % 2 ? "table_row" : "table_row_light");
        band.setAnchor({0, 1});
        band.setSize({width, height});
        band.setPosition({0, y});
        float x = 0;  // from where reading starts
        // Each cell is placed by its centre. VeskDFPosX() gets the distance from the end of the
        // row, so that the columns can follow the reading direction.
        for (size_t column = 0; column < cells.size(); x += widths[column++])
            table.add(cells[column]).setPosition({VeskDFPosX(width - x - widths[column] / 2, width), y - height / 2});
        y -= height;
        if (isMarked) markedEnd = y;
    }
    return y;
}

// The table is built downwards from 0, so `y` ends up negative and -y is the height used. Sections
// without rows get no heading either.
void buildMoreInfoPanel::addScrollView(engine::ScrollView& list, const std::vector<Section>& sections) {
    const float width = list.size().w;
    auto table = engine::create<engine::Node>();
    float y = 0, markedEnd = 0;
    const auto write = [&](const std::string& words, const engine::TextStyle& style) {
        auto text = engine::create<Text>();
        text->setStyle(style);
        text->setAnchor({0.5f, 1});
        text->setText(words);
        text->setFit(engine::Fit::Wrap, {width - 40, 0});
        table->add(text).setPosition({width / 2, y - margin});
        y -= text->drawnSize().h + margin;
    };
    for (const Section& section : sections) {
        if (section.rows.empty()) continue;
        write(section.name,
              {.size = 22, .colour = heading, .align = engine::Align::Centre, .font = "heading", .bold = true, .outline = 1.4f});
        write(section.text, {.size = 18, .align = engine::Align::Centre});
        y = createLabel(*table, section.rows, section.marked, width, y - margin, markedEnd) - 2 * margin;
    }
    list.content().removeChildren();
    // If y ends at -900 in a list 600 high, the content is 900 and the table hangs from there down
    // to 0. A table of 300 still gets a content of 600, which keeps it at the top.
    list.setContentSize({width, std::max(-y, list.size().h)}, engine::ScrollView::Hold::Start);
    list.content().add(table).setPosition({0, list.contentSize().h});
    // Scrolls only if the marked row ends below the visible part. With a content of 900, a list of
    // 600 and markedEnd at -700, it looks at height 200. Without a mark, markedEnd is 0 and the
    // list stays at its start.
    if (-markedEnd > list.size().h) list.lookAt({width / 2, list.contentSize().h + markedEnd});
}
