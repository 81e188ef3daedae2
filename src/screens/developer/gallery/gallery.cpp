/*
 * Shows the game's widgets, pictures and text styles on one long scrolling sheet, for looking them
 * over side by side. Each section is a function that returns its exhibits: a node, a name and the
 * room it needs. The constructor calls these functions in the order of its table, lets hang lay
 * each section out below the last, and notes where every section begins. open then scrolls to one
 * of those places. Distances are counted downwards from the sheet's top and negated when a node is
 * placed, as the sheet's origin ends up at the upper edge of the content.
 */
#include "screens/developer/gallery/gallery.h"

#include "base/constants/wholeDefineInterface.h"
#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "screens/developer/gallery/galleryExhibits.h"
#include "ui/nodes/mirroring.h"
#include "ui/nodes/ornaments.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonArmySingle.h"
#include "ui/widgets/commonCastleLvStarLv.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/commonGoldTop.h"
#include "ui/widgets/commonHead.h"
#include "ui/widgets/commonIcon.h"
#include "ui/widgets/commonItemAward.h"
#include "ui/widgets/commonItems.h"
#include "ui/widgets/commonItemUse.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/commonProgressBar.h"
#include "ui/widgets/commonRedPoint.h"
#include "ui/widgets/commonResourcesMenu.h"
#include "ui/widgets/commonSpeedUpItemSingle.h"
#include "ui/widgets/commonTip.h"
#include "ui/widgets/controls/commonCustomSlider.h"
#include "ui/widgets/controls/commonGameOptionBox.h"
#include "ui/widgets/controls/commonGoldNormalBtn.h"
#include "ui/widgets/controls/commonGoldSmallBtn.h"
#include "ui/widgets/controls/commonSlider.h"
#include "ui/widgets/controls/commonTabBtn.h"
#include "ui/widgets/controls/gameSettingCommonSwitch.h"
#include "ui/widgets/controls/OAPButton.h"
#include "ui/widgets/resourcePackSingle.h"

REGISTER_VIEW(gallery)

using engine::create, engine::Node, engine::Ref, engine::Size;
using namespace exhibits;

// Wrapping is set before the size is read, so the room is that of the wrapped text; a width of 0
// leaves it unwrapped. The empty name tells hang to put no label below.
exhibits::Exhibit exhibits::text(std::string_view words, engine::TextStyle style, float width) {
    auto made = create<engine::Text>();
    made->setStyle(style);
    made->setText(words);
    if (width > 0) made->setFit(engine::Fit::Wrap, {width, 0});
    return {"", made, made->size()};
}

namespace {
// --- How exhibits are made

Exhibit picture(std::string_view frame, Size size) {
    auto image = create<engine::Image>();
    image->setFrame(frame);
    image->setSize(size);
    return {std::string(frame), image, size};
}
Exhibits pictures(std::initializer_list<std::string_view> frames, Size size) {
    Exhibits all;
    for (const std::string_view frame : frames) all.push_back(picture(frame, size));
    // Each group of pictures starts on a row of its own. The list must not be empty, as front()
    // needs a first element.
    all.front().newRow = true;
    return all;
}

// An empty title leaves the button without words. One that isn't bright is named "off" instead of
// by its frame, so that its label tells it from the others.
Exhibit button(std::string_view frame, Size size, std::string_view title = "common_text_314", bool on = true) {
    auto made = create<engine::Button>();
    made->setFrames(frame);
    made->setSize(size);
    if (!title.empty()) made->setTitle(i18n(title));
    made->setBright(on);
    return {on ? std::string(frame) : "off", made, size};
}

// --- What is on show

Exhibits buttons() {
    Exhibits all;
    // Three buttons a colour fill one row: they begin at 24, 236 and 448 and end at 588, so the
    // next one, 200 wide, no longer fits and the next colour starts a new row.
    for (const std::string_view colour : {"btn_green", "btn_amber", "btn_blue", "btn_red"}) {
        all.push_back(button(colour, {200, 72}));
        all.push_back(button(std::string(colour) + "_pressed", {200, 72}));
        // Shorter than the frame's name, which button() has put there, for example
        // "btn_green_pressed".
        all.back().name = "pressed";
        all.push_back(button(colour, {140, 52}, "common_text_185"));
    }
    all.push_back(button("btn_green", {200, 72}, "common_text_314", false));
    all.back().newRow = true;
    for (const std::string_view round : {"btn_close", "btn_back", "btn_help", "btn_plus", "btn_minus", "btn_add"}) {
        all.push_back(button(round, {44, 44}, ""));
        // Cuts off the four characters of "btn_", so "btn_close" is labelled "close". These have
        // an empty title, as the picture says enough.
        all.back().name = round.substr(4);
    }
    return all;
}

Exhibits prices() {
    using Button = commonGoldNormalBtn;
    using Small = commonGoldSmallBtn;
    return {
        widget<Button>([](Button& b) { b.initData({.gold = 1250}); }),
        widget<Button>([](Button& b) {
            // The price is given twice, once to be shown and once to be checked against the
            // player's gold.
            b.initData({.title = i18n("common_text_843"), .gold = 9999999}), b.setColor(gBtnColorDef::YELLOW), b.checkEnoughGold(9999999);
        }),
        widget<Button>([](Button& b) {
            b.initData({.gold = 3, .id = 500501, .have = true, .checkColor = true}, Button::item), b.setColor(gBtnColorDef::BLUE);
        }),
        widget<Button>([](Button& b) { b.initData({.gold = 50000, .icon = "icon_food"}, Button::resource), b.setRedPoint(true); }),
        widget<Small>([](Small& b) { b.initData({.gold = 20, .icon = "icon_small_gold.png"}); }),
        widget<Small>([](Small& b) { b.initData({.time = 5025}, Small::time), b.setColor(gBtnColorDef::YELLOW); }),
        widget<Small>([](Small& b) { b.initData({.text = i18n("common_text_477")}, Small::normal), b.setColor(gBtnColorDef::BLUE); }),
        widget<OAPButton>([](OAPButton& b) { b.initData({.nowPrice = "US $4.99", .oriPrice = "US $9.99"}); }),
        widget<commonItemUse>([](commonItemUse& b) { b.initData(500501, 250); }),
    };
}

Exhibits items() {
    Exhibits all;
    // The count comes from the id's last two digits, to give the cells differing numbers: 300102
    // gives 2 * 37 = 74, and 300203 gives 3 * 37 = 111.
    for (const ItemId id : {300101, 300102, 300103, 300203, 500301, 500501})
        all.push_back(widget<commonItems>([&](commonItems& cell) { cell.initData({id, id % 100 * 37}); }));
    all.push_back(widget<commonIcon>([](commonIcon& icon) { icon.initData(300103, 12345); }));
    all.push_back(widget<commonTip>([](commonTip& tip) { tip.initData(500501); }));
    for (const ItemId id : {510103, 510602})
        all.push_back(widget<commonItemAward>([&](commonItemAward& award) { award.initData(id, 5), award.setCoolSquare(); }));
    // A count below 0, then one, two and three digits, to see how the badge copes with each width.
    // The room is fixed, so the badges stand evenly whatever they show.
    for (const int64_t count : {-1, 3, 28, 120})
        all.push_back(widget<commonRedPoint>([&](commonRedPoint& badge) { badge.updateRedPoint(count); }, {60, 30}));
    // This one comes from a plain function and not from a widget class, so its name and room are
    // written out here.
    all.push_back({"drawRedPoint", drawRedPoint(9), {60, 30}});
    return all;
}

Exhibits people() {
    return {
        widget<commonHead>([](commonHead& head) { head.setHeadSprite(2), head.setBgLightVisible(true); }, {124, 124}),
        widget<commonHead>([](commonHead& head) { head.setHeadSprite(4), head.setScale(0.7f); }),
        widget<commonHead>([](commonHead& head) { head.setHeadSprite(3), head.setGray(true); }),
        widget<commonArmySingle>([](commonArmySingle& row) {
            row.initData({401, 12500});
        }),
        widget<commonArmySingle>([](commonArmySingle& row) {
            row.initData({503, 800, 0}), row.setStarVisible(true);
        }),
        widget<commonCastleLvStarLv>([](commonCastleLvStarLv& badge) { badge.initData(18, 3); }),
        widget<commonCastleLvStarLv>([](commonCastleLvStarLv& badge) { badge.initData(45); }),
    };
}

// Used with 3200, 0 and 5000 against the fixed 5000: a bar at 64 per cent, an empty one and a full
// one.
Exhibit progress(double value) {
    return widget<commonProgressBar>([value](commonProgressBar& bar) { bar.setProgressDate({5000, value}); });
}

Exhibits bars() {
    static constexpr const char* titles[] = {"gallery_items", "gallery_bars", "gallery_texts", "gallery_people"};
    // Three rows of tabs are filled from this one list through a reference, so it has to be
    // complete, with its last tab locked, before the exhibits are made.
    commonTabBtn::Tabs tabs;
    for (const char* title : titles) tabs.tabsetArray.push_back({.title = i18n(title)});
    tabs.tabsetArray.back().locked = true;
    // Beside the ordinary cases stand the extremes: a slider whose maximum is 0 has no range to
    // move in, and the progress bars include both ends.
    return {
        widget<commonTabBtn>([&](commonTabBtn& row) { row.initView(tabs), row.setBigRedPointCount(2, 5); }),
        widget<commonResourcesMenu>([](commonResourcesMenu&) {}, {592, 40}),
        widget<commonGoldTop>([](commonGoldTop&) {}),
        widget<commonTabBtnEX>([&](commonTabBtnEX& row) { row.initView(tabs), row.setRedPointState(1, true); }),
        widget<commonTabBtnEX>([&](commonTabBtnEX& row) { row.setNewStyle(), row.initView(tabs); }),
        progress(3200),
        progress(0),
        progress(5000),
        widget<commonSlider>([](commonSlider& slider) { slider.initData({.maxValue = 24, .curValue = 12, .openEditBox = true}); }),
        widget<commonSlider>([](commonSlider& slider) { slider.initData({.maxValue = 0, .curValue = 0}); }),
        widget<gameSettingCommonSwitch>([](gameSettingCommonSwitch& box) { box.setVal(true); }, {84, 42}),
        widget<commonCustomSlider>(
            [](commonCustomSlider& slider) { slider.setShowType(commonCustomSlider::topBoxWithMax), slider.initData(0, 2000, 620); },
            {360, 110}),
    };
}

/// It hangs from its upper edge.
Exhibit optionBox() {
    constexpr Size room{592, 110};
    const auto box = create<commonGameOptionBox>();
    box->CustomSize(room.h, i18n("gallery_bars"));
    // A holder with the size of the room stands in for the box, so hang can centre it like any
    // other exhibit without knowing about the upper edge.
    auto place = create<Node>();
    place->setSize(room);
    // The middle of the holder's upper edge, (296, 110); the box reaches down from there and fills
    // the holder.
    box->node().setPosition({room.w / 2, room.h});
    place->add(box);
    return {"commonGameOptionBox", place, room};
}

Exhibits rows() {
    return {
        widget<resourcePackSingle>([](resourcePackSingle& row) {
            row.initOwned({300103, 12}, 250000);
        }),
        widget<resourcePackSingle>(
            [](resourcePackSingle& row) { row.initSold({.shopItemID = 1013, .id = 300103, .itemId = 300103, .price = 345}); }),
        widget<commonSpeedUpItemSingle>([](commonSpeedUpItemSingle& row) {
            row.initData({510103, 8});
        }),
        widget<commonFramTitle>([](commonFramTitle& bar) { bar.setTitle(i18n("screen_gallery")), bar.setStyle(gMainUIStype::EASTER); },
                                {592, 84}),
        optionBox(),
        widget<commonPopBox>(
            [](commonPopBox& box) {
                // The box is 560 by 180 but is given a room of 592 by 250, so that parts reaching
                // past its edge stay clear of the neighbours.
                box.setSize({560, 180}), box.setTitleName(i18n("common_text_speedUp"));
            },
            {592, 250}),
    };
}

Exhibits frames() {
    Exhibits all = pictures({"panel_blue", "panel_dark", "card"}, {190, 130});
    // One call for each size, and so at least one new row for each. Tiles 102 wide take 114 with
    // the gap, so five fit in a row and the eight of them need two.
    for (const auto& more :
         {pictures({"title_plate", "title_bar"}, {290, 52}), pictures({"row", "row_light"}, {290, 70}),
          pictures({"ribbon_red", "ribbon_blue"}, {240, 40}), pictures({"tip_plate", "speech_own", "speech_other", "inset"}, {140, 60}),
          pictures({"input", "input_light", "amount", "plate", "plate_name"}, {110, 32}),
          pictures({"tile_grey", "tile_green", "tile_blue", "tile_purple", "tile_orange", "tile_gold", "tile_red", "tile_chosen"},
                   {102, 102}),
          pictures({"check_off", "check_on", "radio_off", "radio_on", "star_on", "star_off", "icon_yes", "icon_no"}, {36, 36}),
          pictures({"bar_green", "bar_amber", "bar_blue", "bar_red", "bar_purple"}, {110, 16}),
          pictures({"divider", "divider_light"}, {290, 3}),
          pictures({"arrow_left", "arrow_right", "arrow_up", "arrow_down", "arrow_gain", "arrow_loss"}, {36, 36})})
        all.insert(all.end(), more.begin(), more.end());
    return all;
}

Exhibits texts() {
    // The same sentence in both directions, each ending in a number, shows where digits and
    // punctuation land. The third mixes scripts, an emoji and brackets in one line.
    static constexpr std::string_view arabic = "تسريع البناء 8 ساعات: 12,500", latin = "Build faster by 8 hours: 12,500",
                                      mixed = "أحمد: Hello 你好 🔥 نلتقي عند البوابة (320, 455)!";
    Exhibits all;
    // Eight sizes, each in both scripts. Sizes above 20 get an outline: 20 has none, 22 has 1.5.
    for (const float size : {13.f, 16.f, 17.f, 19.f, 20.f, 22.f, 24.f, 27.f})
        for (const std::string_view words : {arabic, latin}) all.push_back(text(words, {.size = size, .outline = size > 20 ? 1.5f : 0.f}));
    const engine::TextStyle heading{.size = 27, .font = "heading", .bold = true, .outline = 1.6f, .lower = engine::Colour::hex(0xffd98a)};
    for (const std::string_view words : {arabic, latin}) all.push_back(text(words, heading, 600));
    all.push_back(text(mixed, {.size = 19, .colour = engine::Colour::hex(0xb9c6ff), .byPlayer = true}, 600));
    return all;
}

/// Exhibits in reading order, each over its name. Returns how high they stand.
float hang(Node& sheet, float top, const Exhibits& exhibits) {
    constexpr float margin = 24, gap = 12, label = 20, width = 640;
    // x and y are the left and upper edge of the next exhibit as if rows ran from the left; row is
    // the height of the tallest one in the present row, its label included.
    float x = margin, y = top, row = 0;
    for (const Exhibit& exhibit : exhibits) {
        // The label is made before the place is chosen, because a name wider than its exhibit
        // decides how much room the pair takes.
        const auto name = text(exhibit.name, {.size = 13, .colour = engine::Colour::hex(0x8a97d8)}).node;
        const float room = std::max(exhibit.room.w, name->size().w);
        // At the start of a row nothing is broken off, so an exhibit wider than the sheet, or one
        // marked newRow, leaves no empty row behind. The 1 is slack for rounding: two pictures of
        // 290 end at 24 + 290 + 12 + 290 = 616, which just fits.
        if (x > margin && (exhibit.newRow || x + room > width - margin + 1)) y += row + gap, x = margin, row = 0;
        // The place across is counted from the right edge: the first exhibit, 200 wide, passes 640
        // - 24 - 100 = 516 to VeskDFPosX.
        const engine::Vec2 middle{VeskDFPosX(width - x - room / 2), -y - exhibit.room.h / 2}, anchor = exhibit.node->anchor();
        const Size size = exhibit.node->size();
        // Moves the node so that its middle, not its anchor, stands in the middle of the room.
        // With the anchor at (0, 0) and a size of 200 by 72 that is (-100, -36). A node without a
        // width is placed by its anchor.
        const engine::Vec2 corner = size.w > 0 ? engine::Vec2{(anchor.x - 0.5f) * size.w, (anchor.y - 0.5f) * size.h} : engine::Vec2{0, 0};
        exhibit.node->setPosition(middle + corner);
        sheet.add(exhibit.node);
        if (!exhibit.name.empty()) {
            sheet.add(create<Node>()).add(name);  // no caption: a button of the game answers there too
            // The label's middle is 12 below the exhibit: half its height of 20, and 2 to spare.
            name->setPosition({middle.x, -y - exhibit.room.h - label / 2 - 2});
        }
        x += room + gap;
        row = std::max(row, exhibit.room.h + (exhibit.name.empty() ? 0 : label));
    }
    // The last row counts, but no gap after it; with no exhibits this is 0.
    return y + row - top;
}
}  // namespace

gallery::gallery() : basePanel("gallery") {
    widget<commonFramTitle>("Top_CCS_commonFramTitle_title").setTitle(i18n("screen_gallery"));
    // The order is also the numbering that open() takes, so a section put in between shifts the
    // numbers of those after it. Some of these functions come from galleryExhibits.h.
    static constexpr std::pair<std::string_view, Exhibits (*)()> sections[] = {
        {"gallery_buttons", buttons}, {"gallery_prices", prices},     {"gallery_items", items},     {"gallery_people", people},
        {"gallery_bars", bars},       {"gallery_moments", moments},   {"gallery_touches", touches}, {"gallery_rows", rows},
        {"gallery_lists", lists},     {"gallery_rankings", rankings}, {"gallery_choices", choices}, {"gallery_carousels", carousels},
        {"gallery_dialogs", dialogs}, {"gallery_frames", frames},     {"gallery_texts", texts},     {"gallery_chats", chats},
    };
    Node& sheet = sheet_.content().add(create<Node>());
    float top = 20;
    for (const auto& [title, exhibits] : sections) {
        // Noted before the heading is added, so that scrolling here shows the heading too.
        sections_.push_back(top);
        Node& heading = sheet.add(
            text(i18n(title), {.size = 24, .font = "heading", .bold = true, .outline = 1.5f, .lower = engine::Colour::hex(0xffd98a)}).node);
        heading.setPosition({320, -top - 16});
        top += 48;
        // A section 300 high takes 48 + 300 + 32 = 380 in all: if the first begins at 20, the
        // second begins at 400.
        top += hang(sheet, top, exhibits()) + 32;
    }
    sheet_.setContentSize({640, top});
    // Everything hangs below the sheet's origin, so the origin goes to the content's upper edge.
    // That height is known once all sections are hung.
    sheet.setPosition({0, sheet_.contentSize().h});
}

void gallery::open(const engine::Value& record) {
    // A record without a section opens the first; -3 gives 0 and 99 gives 15, the last of sixteen.
    // The clamping is done on signed numbers, since a negative one cast to size_t first would
    // become huge.
    const size_t section = size_t(std::clamp<int64_t>(record.value("section", int64_t{0}), 0, int64_t(sections_.size()) - 1));
    // The view's height less the content's is the offset that shows the top. Adding the section's
    // place moves the sheet up, less 20 for a margin above the heading: with a view of 1000, a
    // content of 5000 and a section at 400 this is -3620. The first section, at 20, gives the very
    // top.
    sheet_.setOffset({0, sheet_.size().h - sheet_.contentSize().h + sections_[section] - 20});
}
