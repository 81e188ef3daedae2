#include "state/warGems/wargemResRead.h"

#include "base/constants/warGemDef.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "state/descriptions/buffDesRead.h"
#include "state/descriptions/publicRead.h"

using namespace warGemltCtrl;

static std::string familyKey(const Family& family) { return "wargem_name_" + std::to_string(family.family); }

std::string wargemResRead::getName(ItemId id) {
    const Family* family = gemFamily(id);
    return family ? i18n(familyKey(*family)) : publicRead::getName(id);
}
std::string wargemResRead::getIcon(ItemId id) {
    const Family* family = gemFamily(id);
    return family ? "icon_wargem_" + std::to_string(family->family) : publicRead::getIcon(id);
}
std::string wargemResRead::getBg(ItemId id) {
    return gemFamily(id) ? publicRead::getBgByQuality(getGemQuality(id)) : publicRead::getBg(id);
}
std::string wargemResRead::getDes(ItemId id) { return gemFamily(id) ? getAttrByID(id) : publicRead::getDes(id); }
std::optional<int> wargemResRead::getLevel(ItemId id) { return gemFamily(id) ? std::optional(levelOf(id)) : std::nullopt; }
std::string wargemResRead::levelText(int level) { return i18n("wargem_text_level", {{"level", level}}); }

int wargemResRead::getGemType(ItemId id) {
    if (const Family* family = gemFamily(id)) return family->colour;
    for (int colour = gWarGemColor::WHITE; colour <= gWarGemColor::ORANGE; ++colour)
        if (stoneOf(colour) == id) return colour;
    return -1;
}

wargemResRead::Attribute wargemResRead::getAttrValueByID(ItemId gem) {
    const Family* family = gemFamily(gem);
    return family ? Attribute{family->effect, family->values[size_t(levelOf(gem) - 1)]} : Attribute{};
}
static std::string joined(const wargemResRead::Words& words) { return buffDesRead::checkColon(words.name) + " " + words.value; }
std::string wargemResRead::getAttrByID(ItemId gem) {
    const Attribute attribute = getAttrValueByID(gem);
    return attribute.type ? joined(getAttrName(attribute.type, attribute.value)) : "";
}
wargemResRead::Words wargemResRead::getAttrName(int64_t effect, int64_t total) {
    return {buffDesRead::getTitleBase(effect).value_or(""), buffDesRead::getTitleValueWithValue(effect, total)};
}

std::string wargemResRead::getColorBgRound(int colour) { return "wargem_hole_" + std::to_string(colour); }
std::string_view wargemResRead::getColorTitle(int colour) {
    static constexpr std::string_view titles[] = {"wargem_hole_white", "wargem_hole_red",    "wargem_hole_yellow", "wargem_hole_blue",
                                                  "wargem_hole_green", "wargem_hole_purple", "wargem_hole_orange"};
    return titles[std::clamp(colour, 0, int(std::size(titles)) - 1)];
}

std::string wargemResRead::enchantedAmount(int64_t value, int kind) {
    return kind == 1 ? "+" + numberText(double(value) / 10) + "%" : "+" + formatnumberthousands(value);
}
wargemResRead::Words wargemResRead::getEnchantmentAttrName(int64_t enchantmentID, int amount, int64_t value, int kind) {
    const int64_t effect = enchantedValue(enchantmentID, amount, 1).type;
    return {buffDesRead::getTitleBase(effect).value_or(""), enchantedAmount(value, kind)};
}
std::string wargemResRead::getEnchantmentAttr(int64_t enchantmentID, int amount, int level) {
    const EnchantedValue given = enchantedValue(enchantmentID, amount, level);
    return joined(getEnchantmentAttrName(enchantmentID, amount, given.value, given.kind));
}

std::vector<wargemResRead::Filter> wargemResRead::getGemBgFiler() {
    std::vector<Filter> filters;
    for (const Family& family : families()) filters.push_back({familyKey(family), family.family});
    filters.push_back({"wargem_text_stones"});
    return filters;
}
