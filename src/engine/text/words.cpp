/*
 * Collects the letters of a node and its children, depth first, without ASCII digits, spaces or
 * punctuation; a hidden node hides its whole subtree.
 */
#include "engine/text/words.h"

#include <algorithm>

#include "engine/text/text.h"

namespace engine {
std::string wordsIn(const Node& node) {
    std::string words;
    if (!node.visible()) return words;
    if (const auto* text = dynamic_cast<const Text*>(&node))
        std::ranges::copy_if(text->text(), std::back_inserter(words), [](char byte) { return byte < 0 || std::isalpha(byte); });
    for (const Ref<Node>& child : node.children()) words += wordsIn(*child);
    return words;
}
}  // namespace engine
