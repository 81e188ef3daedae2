#include <fmt/format.h>

#include "base/constants/wholeDefineItem.h"
#include "base/constants/worldMapDef.h"
#include "base/text/format.h"
#include "base/text/richText.h"
#include "base/text/util_utf8.h"
#include "engine/text/language.h"
#include "state/chat/chatSkinRead.h"
#include "state/city/buildFacts.h"
#include "state/descriptions/featureNames.h"
#include "state/descriptions/itemDesRead.h"
#include "state/heroes/heroltCtrl.h"
#include "state/player/gametop.h"
#include "state/worldMap/mapUtil.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/chat/chatFunctions.h"
#include "ui/chat/parser/chatDataParser.h"
#include "ui/chat/parser/serverWords.h"

using engine::Markup;
using engine::Value;

// --- Places on the map

namespace {
/// Letters `begin` to `end` of a text, with their marks.
Markup cut(const Markup& text, size_t begin, size_t end) {
    Markup part;
    size_t at = 0;
    for (const Markup::Piece& piece : text.pieces()) {
        const size_t from = std::max(begin, at), to = std::min(end, at + piece.text.size());
        if (piece.box && begin <= at && at < end) part += Markup::box(*piece.box);
        else if (from < to) part += Markup::span(piece.text.substr(from - at, to - from), piece.style);
        at += piece.text.size();
    }
    return part;
}
}  // namespace

Markup chatDataParser::wrapTexCoord(const Markup& text) {
    const std::string plain = text.plain();
    const auto found = findCoordinateInChat(plain, gMapMaxCoordinate);
    if (!found) return text;
    const auto& [k, x, y] = found->place;
    engine::SpanStyle link{.colour = engine::Colour::hex(0x00ee00), .underline = true, .link = std::string(gChatLinkName::coordinate)};
    link.custom = (k ? fmt::format("k:{},", *k) : std::string()) + fmt::format("x:{},y:{}", x, y);
    return cut(text, 0, found->begin) + Markup::span(cut(text, found->begin, found->end), link) + cut(text, found->end, plain.size() + 1);
}

std::optional<TextCoordinate> chatDataParser::parseCoordinate(std::string_view link) {
    const auto places = VeskDGetCoordinateFromText(link);
    return places.empty() ? std::nullopt : std::optional(places.front());
}

// --- What a system message begins and ends with

Markup chatDataParser::wrapSystemRich_icon(std::string_view icon, std::string_view name, engine::Size size, float offsetY) {
    return VeskDWrapReplaceTag({.images = {std::string(icon)}, .name = std::string(name), .size = size, .scale = 1, .offsetY = offsetY});
}

namespace {
using chatDataParser::wrapSystemRich_icon;

struct Link {
    std::optional<engine::Colour> colour;  // else the bubble's
    bool underline = false;
};
/// Opens what the message shares.
Markup wrapSystemRich_text(const ChatRecord& record, const std::string& text, Link look = {}) {
    if (text.empty()) return {};
    const auto* bubble = chatSkinRead::getBubbleCfg(record.bubbleId);
    const std::string kind = std::to_string(record.dataType);
    engine::SpanStyle style{.underline = look.underline, .link = kind, .custom = kind};
    if (look.colour) style.colour = look.colour;
    else if (bubble) style.colour = bubble->linkcolor;
    return Markup::span(text, style);
}
Markup elementOf(const ChatRecord& record, const ChatRichElement& element, bool underline = false) {
    if (element.richType == gChatRichType::text) return wrapSystemRich_text(record, i18n(element.des), {.underline = underline});
    if (element.richType != gChatRichType::icon) return {};
    return wrapSystemRich_icon(element.icon, element.name, {float(element.width), float(element.height)}, float(element.offsety));
}

/// The values of a share, wherever its channel delivers them.
const Value& valuesOf(const ChatRecord& record) {
    const Value &values = record.customData["values"], &inRoom = record.customData["data"]["content"];
    return !values.isNothing() ? values : !inRoom["values"].isNothing() ? inRoom["values"] : inRoom;
}

Markup placeTail(const ChatRecord& record) {
    const Value& place = valuesOf(record);
    const auto number = [&](const char* field) { return numberIn(place, field); };
    const int64_t mark = number("markType"), map = number("mapId") ? number("mapId") : gametop::getMapID();  // else it leads there
    const std::string kingdom =
        worldMapDefine::isWarKingdomID(map) ? worldMapWarDef::getKingdomNameByKid(map).value_or("") : "K:" + std::to_string(map);
    const std::string where = " (" + kingdom + " " + coordinatesText({int(number("x")), int(number("y"))}) + ")";
    const std::string icon = featureName("mapMark", mark).empty() ? "icon_zbfx_dw" : "icon_mapMark_" + std::to_string(mark);
    return wrapSystemRich_text(record, where, {.colour = engine::Colour{0, 190, 30}}) + wrapSystemRich_icon(icon, "iconSharePos", {51, 59});
}

/// What a share is about, by name.
Markup customTail(const ChatRecord& record) {
    const Value &shared = record.customData, &values = valuesOf(record);
    const auto id = [&](const char* field) { return numberIn(values, field); };
    switch (record.dataType) {
        case gChatDataType::dataType_pos_share:
            return placeTail(record);
        case gChatDataType::dataType_pet:
            return wrapSystemRich_text(record, petDesRead::getName(id("petid")));
        case gChatDataType::dataType_arms_share:
            return id("armsID") ? wrapSystemRich_text(record, publicRead::getName(id("armsID")), {.colour = engine::Colour{255, 0, 255}})
                                : Markup();
        case gChatDataType::dataType_equip_create: {
            const int quality = int(numberIn(shared, "qly"));
            return wrapSystemRich_text(record, publicRead::getName(numberIn(shared, "eid")),
                                       {.colour = equipDesRead::getAttrColor(quality)}) +
                   " " + wrapSystemRich_icon("icon_chat_equip", "iconEquip", {34, 34}, 6);
        }
    }
    if (gChatDataType::dataType_hero_share != record.dataType && record.dataType != gChatDataType::dataType_hero_prison_share)
        return elementOf(record, gChatTailTypeCfg(gChatTailType::default_));
    if (!id("heroID")) return {};
    const auto* hero = heroltCtrl::getHeroInfo(id("heroID"));
    return wrapSystemRich_text(record, hero ? i18n(hero->herName) : "???");
}

bool isTorchRequest(const ChatRecord& record) { return record.dataType == gChatDataType::dataType_collect_torch_require; }

bool needWrapSystem(const ChatRecord& record) {
    const int packet = record.customData["redPacketInfo"].value("redEnvelopesType", 0);
    return (record.isSysMsg && !isTorchRequest(record)) || packet == gRedEnvelopesType::GIFT_PACKAGE_ACTIVIT ||
           record.dataType == gChatDataType::dataType_pos_share;
}

Markup wrapSystem(const ChatRecord& record, Markup text) {
    const ChatDataTypeCfg* kind = gChatDataTypeCfg(record.dataType);
    const bool isPlace = record.dataType == gChatDataType::dataType_pos_share;
    const bool hasHead = !record.customData.isNothing() && !isPlace && record.customData["chatroom"].isNothing();
    const Markup head = hasHead ? elementOf(record, gChatHeadTypeCfg(kind ? kind->headType : gChatHeadType::system)) : Markup();
    if (!head.pieces().empty()) text = head + " " + text;
    if (!kind || kind->tailType == gChatTailType::none || chatFunctions::isBareReport(record)) return text;
    ChatRichElement element = gChatTailTypeCfg(kind->tailType);
    if (!kind->tailDes.empty()) element.des = kind->tailDes;
    const Markup tail = kind->tailType == gChatTailType::custom ? customTail(record) : elementOf(record, element, kind->underline);
    return tail.pieces().empty() ? text : text + " " + tail;
}

// --- The live room

/// His castle's level, with a sign for a war level.
Markup wrapDJChatIcon(const ChatRecord& record) {
    const ShownLevel level = VeskDGetBuildWarLv(record.castlelv);
    Markup badge = VeskDWrapReplaceTag({.kind = engine::BoxSpec::Labelled,
                                        .images = {"frame_zblt_djk"},
                                        .name = "iconDJLv",
                                        .text = i18n("common_text_100", {{"lv", level.textLv}}),
                                        .colour = {245, 230, 165},
                                        .size = {80, 32},
                                        .scale = 1});
    if (level.isShowWarLv) badge += VeskDWrapReplaceTag({.images = {"301101"}, .name = "iconDJWarLv", .size = {32, 32}});
    return badge + " ";
}

Markup wrapDJChat(const ChatRecord& record, const Markup& text) {
    static constexpr const char *arabic = "\u061c", *latin = "\u200e";  // marks that keep badge and name where reading begins
    const std::string from = (engine::readsRightToLeft() ? "#" : std::string(latin) + "#") + std::to_string(record.kid);
    const std::string name = record.kid ? record.name + from + ":  " : record.name;
    const Markup sender = Markup::span(name, {.bold = true});  // in the text's colour, which reads by day and by night
    const Markup words = "\u2068" + text + "\u2069";           // which keep their own direction
    if (!engine::readsRightToLeft()) return wrapDJChatIcon(record) + latin + sender + latin + words;
    return Markup(arabic) + wrapDJChatIcon(record) + latin + sender + arabic + words;
}

/// "@Yasser 2700 gold": a name in other letters takes no number to its other side.
std::string withNamesApart(std::string text) {
    for (size_t at = text.find('@'); at != text.npos; at = text.find('@', at + 1)) {
        const size_t name = at + 1, end = std::min(text.find_first_of(" \n", name), text.size());
        const bool isAddress = at > 0 && std::isalnum(static_cast<unsigned char>(text[at - 1]));  // of an e-mail
        if (name < end && !isAddress) text.replace(name, end - name, isolated(text.substr(name, end - name)));
    }
    return text;
}

/// Its items stand out.
Markup torchRequest(const ChatRecord& record) {
    const auto named = [&](const char* field) -> std::pair<std::string, engine::Colour> {
        const ItemId item = numberOf(record.customData["values"][field]).value_or(0);
        return {itemDesRead::getName(item), itemDesRead::getColor(item)};
    };
    const auto [map, mapColour] = named("mapID");
    const auto [fragment, fragmentColour] = named("fragmentID");
    return i18n_html("treasuremap_text_01", {{"name1", map, {.colour = mapColour}}, {"name2", fragment, {.colour = fragmentColour}}});
}
}  // namespace

Markup chatDataParser::wrapHtmlRichText(const ChatRecord& record, Markup text) {
    if (!record.isSysMsg) text = withNamesApart(RemoveStringSpecial(text.plain()));
    else if (isTorchRequest(record)) text = torchRequest(record);
    text = wrapTexCoord(text);
    if (needWrapSystem(record)) return wrapSystem(record, std::move(text));
    return record.dataType == gChatDataType::dataType_dj ? wrapDJChat(record, text) : text;
}
