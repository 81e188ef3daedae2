/*
 * Supplies the gallery's lists, carousels, rankings and choice controls, filled with repeated
 * sample data. Most list widgets are created on a bare VirtualList of fixed size from listPlace(),
 * get their settings, and are then given data together with callbacks that make or fill a cell.
 * textRow() and itemCell() make the cells that several of them share. Smaller widgets go through
 * widget(), which runs its fill callback at once, so those callbacks may capture local variables
 * by reference.
 */
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "screens/developer/gallery/galleryExhibits.h"
#include "ui/nodes/htmlRichText.h"
#include "ui/nodes/scrollers.h"
#include "ui/widgets/ActionLayer.h"
#include "ui/widgets/commonEllipseBar.h"
#include "ui/widgets/commonItems.h"
#include "ui/widgets/controls/commonDoubleArrSlider.h"
#include "ui/widgets/controls/commonDropBox.h"
#include "ui/widgets/controls/commonDropDownBox.h"
#include "ui/widgets/controls/commonIconSliderView.h"
#include "ui/widgets/lists/commonAutoScrollList.h"
#include "ui/widgets/lists/commonIndexNumber.h"
#include "ui/widgets/lists/commonRankingSingle.h"
#include "ui/widgets/lists/commonRewardRow.h"
#include "ui/widgets/lists/commonScrollIndicatorNumber.h"
#include "ui/widgets/lists/commonScrollView.h"
#include "ui/widgets/lists/ctGridScroll.h"
#include "ui/widgets/lists/GridScrollView.h"
#include "ui/widgets/lists/GridView.h"

using engine::create, engine::Node, engine::Ref, engine::Size, engine::VirtualList;

namespace {
// Repeats a short sample until there are count entries, so that a list is long enough to scroll.
// Three samples and a count of 7 give the order 0, 1, 2, 0, 1, 2, 0. The sample must not be empty,
// as its size is the divisor.
template <class Item>
std::vector<Item> manyOf(const std::vector<Item>& some, size_t count) {
    std::vector<Item> all;
    for (size_t i = 0; i < count; ++i) all.push_back(some[i % some.size()]);
    return all;
}

// The size is set here because the list widgets are created on this node and are not told the size
// of their view separately.
Ref<Node> listPlace(Size size) {
    auto place = create<VirtualList>();
    place->setSize(size);
    return place;
}

Ref<Node> textRow(Size size) {
    auto row = create<Node>();
    row->setSize(size);
    auto& plate = row->add(create<engine::Image>());
    plate.setFrame("row");
    plate.setSize({size.w - 8, size.h - 6});
    plate.setPosition({size.w / 2, size.h / 2});
    auto& words = row->add(create<engine::Text>());
    // The callbacks that fill a row find the text by this name, so a change here must be made in
    // lists() too.
    words.name = "words";
    // Long translations shrink instead of leaving the plate: a row of 264 by 58 has a plate of 256
    // by 52 and leaves 224 by 48 for the words.
    words.setFit(engine::Fit::Shrink, {size.w - 40, size.h - 10});
    words.setPosition({size.w / 2, size.h / 2});
    return row;
}
}  // namespace

exhibits::Exhibits exhibits::lists() {
    const auto rows = create<commonAutoScrollList>(*listPlace({264, 250}));
    // The way to make a row is set before updateScrollView brings the data. The row is made
    // without words, and the callback given with the data writes them, adding 1 to the tag for the
    // number shown.
    rows->setSingleCreate([] { return textRow({264, 58}); });
    rows->openSlider();
    rows->updateScrollView({264, 58}, manyOf<std::string_view>({"gallery_items", "gallery_bars", "gallery_texts", "gallery_people"}, 40),
                           [](Node& row, std::string_view key) {
                               engine::part<engine::Text>(row, "words").setText(i18n(key) + " " + std::to_string(row.tag + 1));
                           },
                           {.actType = 1});
    const auto cells = create<commonAutoScrollList>(*listPlace({312, 250}));
    // Three cells of 102 take 306 of the 312 available, so widthNum and the width of the place
    // belong together.
    cells->updateScrollView<commonItems>(
        {102, 110}, manyOf<commonItems::CellItem>({{300101, 5}, {300102, 70}, {300203, 900}, {500301, 2}, {500501, 31}}, 200),
        {.widthNum = 3});

    const auto own = create<ctGridScroll>(*listPlace({264, 190}));
    // Here one callback both makes and fills the row for its number, unlike the list above, where
    // the two steps are apart. Numbers 3 and 6 get the darker colour.
    own->init<int>({1, 2, 3, 4, 5, 6, 7, 8},
                   [](const int& number) {
                       const auto row = textRow({264, 58});
                       auto& words = engine::part<engine::Text>(*row, "words");
                       words.setText(i18n("gallery_lists") + " " + std::to_string(number));
                       words.setColour(engine::Colour::hex(number % 3 == 0 ? 0xffd98a : 0xfff3d6));
                       return row;
                   },
                   {264, 58});
    const auto grid = create<GridScrollView>(*listPlace({312, 190}));
    // Making and filling are apart: the first callback returns a cell without an item, the second
    // gives it one by index. Index 0 shows item 510101 once, and index 7 shows the same item with
    // a count of 8.
    grid->init(
        {.col = 3, .top = 4, .w = 102, .h = 110}, 60, [] { return Ref<Node>(&create<commonItems>()->node()); },
        [](Node& cell, int index) {
            cell.attach<commonItems>().initData({ItemId(510101 + index % 7), index + 1});
        });

    // The translated text keeps its place and item markers, which are replaced here by an
    // underlined link and by an inline picture of 26 by 26.
    const auto rich = VeskDCreateHtmlRichText(
        {.fontSize = 19},
        i18n_html("gallery_rich", {{"place", "(320, 455)", {.colour = engine::Colour::hex(0xffd98a), .underline = true, .link = "posXY"}},
                                   {"item", VeskDWrapReplaceTag({.images = {"icon_gem"}, .size = {26, 26}})}}));
    rich->setFit(engine::Fit::Wrap, {290, 0});
    // Copied after the wrap is set, so that both texts break at the same width. The debug switch
    // is turned on for the copy alone, and the first text stays as it is for comparison.
    const auto outlined = rich->clone();
    VeskDChangeTextToHtml(static_cast<engine::Text&>(*outlined)).setIsDebugEnable(true);
    // Lists report the fixed size of their place, while the two rich texts report their own size,
    // whose height depends on how the translation wraps.
    return {{"commonAutoScrollList", &rows->node(), {264, 250}},
            {"commonAutoScrollList", &cells->node(), {312, 250}},
            {"ctGridScroll", &own->node(), {264, 190}},
            {"GridScrollView", &grid->node(), {312, 190}},
            {"HtmlRichText", rich, rich->size()},
            {"setIsDebugEnable", outlined, outlined->size()}};
}

static Ref<Node> itemCell(int index) {
    const auto cell = create<commonItems>();
    // Seven items take turns, from 510101 to 510107, and the count is index + 1, which still tells
    // cells with the same item apart.
    cell->initData({ItemId(510101 + index % 7), index + 1});
    return &cell->node();
}

exhibits::Exhibits exhibits::carousels() {
    Exhibits all;
    using Style = ActionLayer::Style;
    static constexpr std::pair<const char*, Style> styles[] = {{"cardMove", Style::cardMove},
                                                               {"moveScale", Style::moveScale},
                                                               {"rotate3DMove", Style::rotate3DMove},
                                                               {"ellipseMove", Style::ellipseMove}};
    for (const auto& [name, style] : styles) {
        // The height depends on the style: 300 for cardMove, 280 for ellipseMove and 220 for the
        // other two. The same size goes to the node before init and to the exhibit, so the room
        // kept matches the carousel.
        const Size size{592, style == Style::cardMove ? 300.f : style == Style::ellipseMove ? 280.f : 220.f};
        const auto carousel = create<ActionLayer>();
        carousel->node().setSize(size);
        carousel->setDataRound(true);
        carousel->setCellBounceRatio(1);
        carousel->setCellBounceThreshold(0.3f);
        carousel->init(
            style, 7, 12,
            [style] {
                // The item given here is a placeholder, since the next callback sets the real one
                // from the data. Scaling belongs here because it depends on the style and not on
                // the data.
                auto cell = itemCell(0);
                if (style == Style::ellipseMove) cell->setScale(0.6f);
                return cell;
            },
            [](Node& cell, int data) {
                cell.attach<commonItems>().initData({ItemId(510101 + data % 7), data});
            });
        all.push_back({name, &carousel->node(), size});
    }
    const auto wheel = create<commonScrollView>(*listPlace({592, 130}));
    // The handler shrinks a cell by its distance from the resting point: 0 gives a zoom of 1, 140
    // gives 0.8, and from 280 on it stays at 0.6.
    wheel->init({.nodeDirection = gScrollViewNodeDirection::left,
                 .scrollViewType = gScrollViewType::wheel,
                 .nodeSize = {112, 120},
                 .handler = [](Node& cell, float past) { cell.setZoom(1 - std::min(0.4f, std::abs(past) / 700)); }});
    wheel->refreshList<commonItems>(
        manyOf<commonItems::CellItem>({{300101, 5}, {300102, 70}, {300203, 900}, {500301, 2}, {500501, 31}}, 30));
    // Must follow refreshList, as there is no cell to scroll to before the data is in.
    wheel->scrollToWheelIndex(4);
    all.push_back({"commonScrollView", &wheel->node(), {592, 130}});
    Items cells;
    for (int i = 0; i < 12; ++i) cells.push_back(itemCell(i));
    const GridOptions options{
        .view = {592, 130}, .cellSize = {130, 120}, .locateMode = LOCATE_MODE_CENTER, .minScrollOpacity = 90, .minScrollScale = 0.5f};
    all.push_back({"UIScrollGrid", VeskDCreateHorizontalScrollGrid(options, cells), options.view});
    Items turning, passing;
    // Each of the two lists below gets cells of its own, because a node cannot stand under two
    // parents at once.
    for (int i = 0; i < 9; ++i) turning.push_back(itemCell(i)), passing.push_back(itemCell(i));
    all.push_back({"wheelScrollView", VeskDCreateWheelScrollView(turning, {290, 300}, 110, {.circleR = 220}), {290, 300}});
    all.push_back({"transverseScrollView", VeskDCreateTransverseScrollView(passing, {290, 130}, 110), {290, 130}});
    // The height is asked for as 0 and only the width is limited. Five cells of 118 take 590 of
    // the 592, so eight cells need more than one row.
    const auto grid = create<GridView>(GridView::Params{
        .size = {592, 0}, .cellSize = {118, 112}, .sizeMode = GridView::SIZE_MODE_WIDTH_LIMIT, .onCreateItemCell = [](int index, bool) {
            return itemCell(index);
        }});
    grid->setItems(8);
    // The size is read after setItems, so that it reflects the eight cells.
    all.push_back({"GridView", grid, grid->size()});
    return all;
}

static RankingRow ranked(int rank, const std::string& name, RankingRow::Model model = RankingRow::Player) {
    // Everything derives from the rank, so that rows differ visibly. The score is a whole-number
    // division: rank 1 gives 9876543, rank 4 gives 2469135 and rank 12 gives 823045. Rank 0 is not
    // allowed, as it is the divisor. selfRank stays 4, so the row of rank 4 is the one where both
    // agree.
    return {.rank = rank,
            .player = {.iconID = rank + 1},
            .model = model,
            .flag = rank + 2,
            .lineOneName = name,
            .score = formatnumberthousands(9876543 / rank),
            .selfRank = 4};
}

exhibits::Exhibits exhibits::rankings() {
    // Mixes Arabic and Latin names, with and without a prefix, to show both writing directions
    // side by side. The first entry is used again below as a single row.
    const std::vector<RankingRow> best = {ranked(1, formatPlayerName("ABC", "سالم")), ranked(2, "Lina"),
                                          ranked(3, formatPlayerName("الواحة", "نور"))};
    return {
        widget<commonTopThreeRankNode>([&](commonTopThreeRankNode& steps) { steps.initData(best), steps.setScoreTitle("gallery_lists"); }),
        widget<commonRankingSingle>([&](commonRankingSingle& row) { row.initData(best[0]); }),
        widget<commonRankingSingle>([](commonRankingSingle& row) { row.initData(ranked(4, formatPlayerName("ABC", "Lord100001"))); }),
        widget<commonRankingSingle>([](commonRankingSingle& row) { row.initData(ranked(12, "الواحة #12", RankingRow::Kingdom)); }),
        widget<commonRewardRow>([](commonRewardRow& row) {
            row.initData({{300103, 2}, {510105, 5}, {710101, 1}});
        }),
    };
}

exhibits::Exhibits exhibits::choices() {
    // The second value is the tag by which an entry is chosen: setChooseTag(7) below picks the
    // second entry.
    const std::vector<commonDropDownBox::Entry> entries = {
        {i18n("gallery_items"), 3}, {i18n("gallery_bars"), 7, 150}, {i18n("gallery_texts"), 9}, {i18n("gallery_people"), 11}};
    std::vector<commonDropBox::Entry> plain;
    // commonDropBox has an entry type of its own, so only the titles are carried over.
    for (const auto& entry : entries) plain.push_back({entry.title});
    return {
        {"", create<Node>(), {592, 150}},  // room for the list that opens upwards
        widget<commonDropDownBox>([&](commonDropDownBox& box) {
            // The direction, arrow, select target and chosen tag are set before initData brings
            // the entries, and openBox comes last because it shows what has been set up. The next
            // box gets the same entries with none of these settings.
            box.setDir(0), box.setFlipArrow(true), box.setSelectSingleTarget("Image_select"), box.setChooseTag(7),
                box.initData({.maxHeight = 240, .childData = entries}), box.openBox();
        }),
        widget<commonDropDownBox>([&](commonDropDownBox& box) { box.initData({.childData = entries}); }),
        widget<commonDropBox>([&](commonDropBox& box) {
            box.initConfig({.width = 240, .singleWidth = 190, .sliderHeight = 100, .showPanelHeight = 200}), box.initData(plain),
                box.initView();
        }),
        widget<commonDoubleArrSlider>([](commonDoubleArrSlider& slider) { slider.init(248, 1, 5), slider.setValueQuarter(2, 4); },
                                      {300, 90}),
        widget<commonDoubleArrSlider>([](commonDoubleArrSlider& slider) { slider.init(220, 1, 10, {}, 7); }, {270, 90}),
        widget<commonIconSliderView>([](commonIconSliderView&) {}),
        widget<commonIndexNumber>([](commonIndexNumber& dots) { dots.initData({.count = 20, .begin = 15}); }, {300, 30}),
        widget<commonScrollIndicatorNumber>(
            [](commonScrollIndicatorNumber& dots) {
                dots.initData({5, 10, 2});
            },
            {200, 30}),
        widget<commonEllipseBar>([](commonEllipseBar& ring) { ring.setPercent(40); }, {592, 320}),
    };
}
