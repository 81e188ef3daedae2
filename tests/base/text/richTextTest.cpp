#include <gmock/gmock.h>

#include "base/text/i18n.h"
#include "base/text/richText.h"
#include "engine/dev/stage.h"
#include "ui/nodes/htmlRichText.h"

using engine::Colour;
using engine::Markup;

TEST(RichText, OursStandsBetweenItsTagsAndTheirsStaysText) {
    EXPECT_EQ(VeskDFormatHtml("go", "<u>", "</u>").pieces().at(0).style.underline, true);
    EXPECT_EQ(VeskDFormatHtml("go", "<u>", "").plain() + VeskDFormatHtml("", "<u>", "</u>").plain(), "");
    EXPECT_EQ(VeskDCheckHtmlUtf8Str("<b>Sami").plain(), "<b>Sami");
    EXPECT_EQ(VeskDCheckHtmlUtf8Str("\xed\xa0\x80").plain(), "???");
}

TEST(RichText, StylesEachValueAndTheWhole) {
    engine::Stage stage(960, "en");
    const Colour green{0, 255, 0};
    const Markup text = i18n_html("no key: {name} has {count}{missing}",
                                  {{"name", "<b>Zed</b>", {.bold = true}}, {"count", 5, {.colour = green}}}, {.size = 24});
    EXPECT_EQ(text.plain(), "no key: <b>Zed</b> has 5{missing}");  // a player's name is text, whatever it holds
    for (const auto& piece : text.pieces()) {
        EXPECT_EQ(piece.style.size, 24);
        EXPECT_EQ(piece.style.bold, piece.text == "<b>Zed</b>");
        EXPECT_EQ(piece.style.colour == green, piece.text == "5");
    }
}

TEST(RichText, ARecordKeepsHowItsTextIsLaidOut) {
    engine::Stage stage(960, "en");
    auto& row = stage.root().add(
        VeskDCreateHtmlRichText({}, i18n_html("Meet at {place}", {{"place", "(3,4)", {.link = "posXY", .custom = "3,4"}}})));
    HtmlRichText& rich = VeskDChangeTextToHtml(row);
    const auto kept = rich.getVirtualRendererMetaInfos();
    row.setText("Another row's text");
    rich.setMetaInfos(kept);
    EXPECT_EQ(&row.layout(), kept.get());
    const engine::Rect place = row.marks().at(0).rect;
    const auto hit = rich.getTouchMetaInfo(row.toWorld({place.x + 2, place.y + 2}));
    ASSERT_TRUE(hit);
    EXPECT_EQ(hit->custom, "3,4");
    EXPECT_FALSE(rich.getTouchMetaInfo({-50, -50}));
}

TEST(RichText, ARecycledRowUsesItsPicturesAgain) {
    engine::Stage stage(960, "en");
    const Markup gem = VeskDWrapReplaceTag({.images = {"icon_gem"}, .name = "gem", .size = {20, 20}});
    for (const bool cached : {false, true}) {
        auto& row = stage.root().add(VeskDCreateHtmlRichText({}, gem + " first"));
        VeskDChangeTextToHtml(row).enableCache(cached);
        const engine::Ref<engine::Node> picture = row.find("gem");
        row.setText("No picture");
        EXPECT_FALSE(picture->visibleInScene());
        row.setMarkup("Again: " + gem);
        EXPECT_EQ(row.find("gem") == picture.get(), cached);
        EXPECT_TRUE(row.find("gem")->visibleInScene());
        EXPECT_EQ(row.marks().at(0).custom, "icon_gem");
    }
}

TEST(RichText, ColoursAsTexts) {
    EXPECT_EQ(VeskDRGB2HtmlColor({255, 200, 100}), "#ffc864");
    EXPECT_EQ(VeskDgetHexColorStrFromInt(0xff00ee00), "#00ee00");
    const struct {
        const char* text;
        Colour colour;
    } cases[] = {{"#FFC864", {255, 200, 100}}, {"ffc864", {255, 200, 100}}, {"", {}}, {"#12", {}}, {"#12345g", {}}};
    for (const auto& [text, colour] : cases) EXPECT_EQ(VeskDHtmlColor2RGB(text), colour) << text;
}

TEST(RichText, TheFirstCharacterStaysWhole) {
    const auto pieces = VeskDExStrFirstCharToColorStr("漢字", {1, 2, 3}, {}).pieces();
    ASSERT_EQ(pieces.size(), 2);
    EXPECT_EQ(pieces[0].text, "漢");
}
