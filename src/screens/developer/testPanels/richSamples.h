#pragma once
#include <vector>

#include "engine/text/text.h"

/// Marked lines that the panels for rich texts and for chats show alike.
namespace richSamples {
inline constexpr const char *warBuilding = "مبنى الحرب", *ironMine = "منجم الحديد";

engine::Markup vipDays();  // a text with a coloured number
engine::Markup vipInChinese();
engine::Markup buildHere();  // a text with a link
engine::Markup stamina();    // a text whose number keeps a colour of its own
/// That text, a picture and two links among words of both directions; `first`: the first link's colour.
engine::Markup picturesAndLinks(engine::Colour first);
/// Words with somebody at work among them.
engine::Markup film(std::string_view before, std::string_view after, engine::Colour colour);

/// What the rows of the chat's panel say, by their places: short and long, in three scripts, plain and marked.
const std::vector<engine::Markup>& chatTexts();
}  // namespace richSamples
