#include "app/common/htmlRichText.h"
#include "app/common/i18n.h"
#include "app/game/commonUIWidget/commonAutoScrollList.h"
#include "app/game/commonUIWidget/commonItems.h"
#include "app/game/commonView/galleryExhibits.h"

using engine::create, engine::Node, engine::Ref, engine::Size, engine::VirtualList;

namespace {
template <class Item>
std::vector<Item> manyOf(const std::vector<Item>& some, size_t count) {
    std::vector<Item> all;
    for (size_t i = 0; i < count; ++i) all.push_back(some[i % some.size()]);
    return all;
}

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
    words.name = "words";
    words.setFit(engine::Fit::Shrink, {size.w - 40, size.h - 10});
    words.setPosition({size.w / 2, size.h / 2});
    return row;
}
}  // namespace

exhibits::Exhibits exhibits::lists() {
    const auto rows = create<commonAutoScrollList>(*listPlace({264, 250}));
    rows->setSingleCreate([] { return textRow({264, 58}); });
    rows->openSlider();
    rows->updateScrollView({264, 58}, manyOf<std::string_view>({"gallery_items", "gallery_bars", "gallery_texts", "gallery_people"}, 40),
                           [](Node& row, std::string_view key) { row.find<engine::Text>("words")->setText(i18n(key) + " " + std::to_string(row.tag + 1)); }, {.actType = 1});
    const auto cells = create<commonAutoScrollList>(*listPlace({312, 250}));
    cells->updateScrollView<commonItems>({102, 110}, manyOf<commonItems::CellItem>({{300101, 5}, {300102, 70}, {300203, 900}, {500301, 2}, {500501, 31}}, 200), {.widthNum = 3});

    const auto rich = VeskDCreateHtmlRichText({.fontSize = 19}, i18n_html("gallery_rich", {{"place", "(320, 455)", {.colour = engine::Colour::hex(0xffd98a), .underline = true, .link = "posXY"}},
                                                                                            {"item", VeskDWrapReplaceTag({.images = {"icon_gem"}, .size = {26, 26}})}}));
    rich->setFit(engine::Fit::Wrap, {290, 0});
    const auto outlined = rich->clone();
    VeskDChangeTextToHtml(static_cast<engine::Text&>(*outlined)).setIsDebugEnable(true);
    return {{"commonAutoScrollList", &rows->node(), {264, 250}}, {"commonAutoScrollList", &cells->node(), {312, 250}}, {"HtmlRichText", rich, rich->size()}, {"setIsDebugEnable", outlined, outlined->size()}};
}
