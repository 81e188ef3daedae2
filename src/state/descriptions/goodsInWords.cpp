#include "state/descriptions/goodsInWords.h"

#include <algorithm>
#include <ranges>

#include "base/constants/gameIDDef.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "state/descriptions/itemDesRead.h"
#include "state/descriptions/publicRead.h"

std::string goodInWords(const ItemStack& good) {
    const std::string name = publicRead::getName(good.id);
    return gIDDef::contains(good.id) ? i18n("march_text_good", {{"name", name}, {"count", good.count}})
                                     : name + " " + timesText(good.count);
}

std::string goodsInWords(std::vector<ItemStack> goods) {
    constexpr size_t mostNamed = 4;  // a raid takes of each resource
    std::ranges::stable_sort(goods, std::greater(), [](const ItemStack& each) {
        return std::pair(itemDesRead::getQuality(each.id), gIDDef::contains(each.id) ? each.count : 0);
    });
    // Of many, he finds the items in his bag.
    if (goods.size() > mostNamed) std::ranges::stable_partition(goods, gIDDef::contains, &ItemStack::id);
    std::string text;
    for (const ItemStack& good : goods | std::views::take(mostNamed)) text = joinedInWords(text, goodInWords(good));
    return goods.size() <= mostNamed ? text : text + " " + i18n("realm_text_more", {{"count", goods.size() - mostNamed}});
}

std::string joinedInWords(const std::string& list, const std::string& next) {
    return list.empty() ? next : i18n("march_text_and", {{"first", list}, {"next", next}});
}
