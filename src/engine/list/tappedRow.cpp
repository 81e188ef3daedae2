#include "engine/list/tappedRow.h"

#include <algorithm>
#include <glm/geometric.hpp>

#include "engine/text/text.h"

namespace engine {
namespace {
constexpr float patience = 1;        // seconds, for an answer that changes the row; later ones are awaited behind an indicator
constexpr float deafSeconds = 0.2f;  // a lively thumb comes back later than that, for the next row
constexpr float finger = 24;         // points within which two taps are meant for one place

std::string wordsAt(const Node& content, Vec2 point) {
    std::string words;
    for (const Ref<Node>& row : content.children())
        if (row->contains(point)) words += wordsIn(*row);
    return words;
}
}  // namespace

std::string wordsIn(const Node& node) {
    std::string words;
    if (!node.visible()) return words;
    if (const auto* text = dynamic_cast<const Text*>(&node))
        std::ranges::copy_if(text->text(), std::back_inserter(words), [](char byte) { return byte < 0 || std::isalpha(byte); });
    for (const Ref<Node>& child : node.children()) words += wordsIn(*child);
    return words;
}

void TappedRow::press(const Node& content, Vec2 at) {
    if (!isDeafAt(at)) deaf_ = 0;
    at_ = at, words_ = wordsAt(content, at), left_ = patience;
}

bool TappedRow::watch(const Node& content, float dt) {
    if (left_ <= 0 && deaf_ <= 0) return false;
    left_ -= dt, deaf_ -= dt;
    if (std::string now = wordsAt(content, at_); now != words_) words_ = std::move(now), deaf_ = deafSeconds;
    return true;
}

bool TappedRow::isDeafAt(Vec2 point) const { return deaf_ > 0 && glm::distance(point, at_) < finger; }
}  // namespace engine
