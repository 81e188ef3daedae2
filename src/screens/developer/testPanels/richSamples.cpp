/*
 * Builds sample texts out of translated lines, literal words and tags for colours, links, pictures
 * and animations. The functions keep no state and return a new Markup for each call;
 * picturesAndLinks() begins with the result of stamina(). chatTexts() calls them all once and
 * keeps the results among plain lines in one shared list.
 */
#include "screens/developer/testPanels/richSamples.h"

#include "base/text/richText.h"

using engine::Colour, engine::Markup;

static constexpr Colour white = Colour::hex(0xffffff);

Markup richSamples::vipDays() {
    // The options beside 2 style that number alone, while the last argument gives the colour of
    // the whole line.
    return i18n_html("item_des_600103", {{"num", 2, {.colour = Colour::hex(0xff0000), .underline = true, .italic = true}}},
                     {.colour = white});
}

Markup richSamples::vipInChinese() {
    // Joined by hand without a translation key, so these words are the same in every language; the
    // tag colours just the 100.
    return Markup("激活VIP特权") + VeskDWrapHtmlTagByStyle("100", {.colour = Colour::hex(0x00ff00)}) + "天。";
}

Markup richSamples::buildHere() {
    // The words shown are "x:50 y:20", while the link carries two other strings, its name and its
    // custom text.
    return i18n_html(
        "common_text_2138",
        {{"build", "x:50 y:20", {.colour = Colour::hex(0x00ee00), .underline = true, .link = "建造1", .custom = "建造坐标1"}}});
}

Markup richSamples::stamina() {
    return i18n_html("item_des_300401", {{"num", 500, {.colour = Colour::hex(0xffeebb), .underline = true, .italic = true}}},
                     {.colour = white});
}

Markup richSamples::picturesAndLinks(Colour first) {
    // Takes Markup and not a plain string, so that several joined pieces can lie under one link,
    // as the digits and the Arabic words of the second link do.
    const auto link = [](const Markup& words, Colour colour, const char* name, const char* custom) {
        return VeskDWrapHtmlTagByStyle(words, {.colour = colour, .underline = true, .link = name, .custom = custom});
    };
    return stamina() + warBuilding +
           VeskDWrapReplaceTag({.images = {"#emoj_seal_1.png"}, .name = "图片2", .size = {26, 42}, .offsetY = 20}) + "abcdefg" +
           link(warBuilding, first, "坐标1", "custom click2") +
           link(Markup("1234567890") + ironMine, Colour::hex(0x00eeee), "坐标2", "custom click3");
}

Markup richSamples::film(std::string_view before, std::string_view after, Colour colour) {
    // The file name is a pattern for the frame's number: with first 1 and last 8 it runs from
    // nongmin_01.png to nongmin_08.png. The given colour applies to the words after the animation,
    // not to those before it.
    return Markup(before) +
           VeskDWrapReplaceTag({.kind = engine::BoxSpec::Animation,
                                .images = {"nongmin_%02d.png"},
                                .name = "动画",
                                .first = 1,
                                .last = 8,
                                .size = {42, 40},
                                .scale = 1,
                                .offsetY = 20,
                                .centreOffset = {0, 15}}) +
           VeskDWrapHtmlTagByStyle(after, {.colour = colour});
}

const std::vector<Markup>& richSamples::chatTexts() {
    // Built at the first call and never again, so the translated entries keep the words they got
    // then. Rows go by place: a line inserted in the middle shifts all behind it, such as
    // vipDays(), which stands at index 13.
    static const std::vector<Markup> all = {
        "March at dawn, my good lord 🐎",
        "城堡是您领地的心脏，升级它可以解锁许多新的建筑，容纳更多士兵，让盟友为您的荣耀而战。",
        "攻城车",
        "The castle is the heart of your realm. Raise it to unlock new buildings, to house more troops and to let more allies march beside "
        "you in one rally.",
        "Farms feed your armies. Build many, keep their fields free, and no soldier goes hungry.",
        "Castle",
        "Farm",
        "Watch Tower",
        "القلعة قلب مملكتك، وترقيتها تفتح مباني أخرى لك.",
        "تطعم المزارع جميع جنودك في المعارك.",
        "يحرس البرج أسوارك ليلًا ونهارًا.",
        "يعالج المستشفى كل جنودك الجرحى، وكلما ارتفع مستواه اتسع لعدد أكبر منهم.",
        "تنتج المناجم الحديد اللازم لكل سلاح.",
        vipDays(),
        vipInChinese(),
        buildHere(),
        stamina(),
        picturesAndLinks(Colour::hex(0x80ee80)),
        film("文字中间也可以播放动画：", "农夫正在田里干活。", Colour::hex(0x858e52)),
        "今晚八点集合攻城",
    };
    return all;
}
