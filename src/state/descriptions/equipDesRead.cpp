#include "state/descriptions/equipDesRead.h"

#include "base/text/i18n.h"
#include "engine/store/table.h"

static const engine::Table<equipDesRead::Refinable> workshopMaterials("workshopMaterials");

std::string equipDesRead::getQualityName(int quality) { return i18n("quality_name_" + std::to_string(quality)); }

engine::Colour equipDesRead::getAttrColor(int quality) {
    static constexpr uint32_t tones[] = {0x7c89ad, 0x3aa760, 0x3b86ea, 0x9a52e6, 0xf0902a, 0xe23f4c};
    return engine::Colour::hex(tones[std::clamp<size_t>(std::max(quality, 0), 0, std::size(tones) - 1)]);
}

engine::Colour equipDesRead::getCardColor(int quality) {
    static constexpr uint32_t tones[] = {0x39436b, 0x135246, 0x1a3a8f, 0x47209a, 0x8f3f12, 0x7d1238};
    return engine::Colour::hex(tones[std::clamp<size_t>(std::max(quality, 0), 0, std::size(tones) - 1)]);
}

std::vector<FactoryMaterial> equipDesRead::getFactoryList(int quality) {
    std::vector<FactoryMaterial> list;
    for (const Refinable& material : workshopMaterials.rows())
        if (material.quality == quality) list.push_back(material);
    return list;
}

const equipDesRead::Refinable* equipDesRead::getFactoryMaterial(ItemId mid) { return workshopMaterials.find(mid); }
