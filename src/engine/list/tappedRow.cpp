#include "engine/list/tappedRow.h"

#include <glm/geometric.hpp>

#include "engine/scene/node.h"
#include "engine/text/words.h"

namespace engine {
namespace {
constexpr float patience = 1;         // seconds, for an answer that changes the row; later ones are awaited behind an indicator
constexpr float deafSeconds = 0.48f;  // half a second, less the step in which it is noticed
constexpr float finger = 24;          // points within which two taps are meant for one place

std::string wordsAt(const Node& content, Vec2 point) {
    std::string words;
    for (const Ref<Node>& row : content.children())
        if (row->contains(point)) words += wordsIn(*row);
    return words;
}
}  // namespace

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
