#pragma once
#include <vector>

#include "base/records/itemStack.h"
#include "engine/widget/widgets.h"

/// Three cards, face down, of which the player turns one: it always shows the first award, the others those that he didn't win.
class ArenaCards {
public:
    /// The layout's "Node_card1" to "Node_card3".
    explicit ArenaCards(engine::Node& screen);
    void setAwards(std::vector<ItemStack> awards) { awards_ = std::move(awards); }
    const std::vector<ItemStack>& awards() const { return awards_; }
    void setEnabled(bool enabled);
    bool isOver() const { return isOver_; }  // all are turned

private:
    struct Card {
        engine::Node &face, &effect;
        engine::Image& back;
        engine::Sprite& flip;
        engine::Button& choose;
    };
    void pick(size_t picked);
    void fill(const Card& card, size_t award) const;
    void openOthers(size_t picked);

    engine::Node& screen_;
    std::vector<Card> cards_;
    std::vector<ItemStack> awards_;
    bool isPicked_ = false, isOver_ = false;
};
