#pragma once
#include <string>

namespace play {
/// What the player has: how much of each good, and the text of each other part.
struct Belongings {
    std::map<int64_t, int64_t> goods;
    std::map<std::string, std::string, std::less<>> parts;
    size_t others = 0;  // what belongs to them, such as a line that he has written

    bool areSameAs(const Belongings& other) const { return goods == other.goods && parts == other.parts; }
    bool hasLostTo(const Belongings& after) const {
        return parts == after.parts && others == after.others && hasMoreThan(after) && !after.hasMoreThan(*this);
    }
    int64_t amount(int64_t id) const { return goods.contains(id) ? goods.at(id) : 0; }
    bool hasMoreThan(const Belongings& other) const;
};

Belongings belongings();
}  // namespace play
