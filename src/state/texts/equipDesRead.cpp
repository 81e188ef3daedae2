#include "state/texts/equipDesRead.h"

#include "app/common/text/i18n.h"
#include "engine/store/table.h"

static const engine::Table<equipDesRead::Refinable> workshopMaterials("workshopMaterials");

void equipDesRead::Refinable::read(const engine::Cells& cells) {
    cells("mid", mid);
    cells("quality", quality);
    cells("time", time);
}

std::string equipDesRead::getQualityName(int quality) { return i18n("quality_name_" + std::to_string(quality)); }

std::vector<FactoryMaterial> equipDesRead::getFactoryList(int quality) {
    std::vector<FactoryMaterial> list;
    for (const Refinable& material : workshopMaterials.rows())
        if (material.quality == quality) list.push_back(material);
    return list;
}

const equipDesRead::Refinable* equipDesRead::getFactoryMaterial(ItemId mid) { return workshopMaterials.find(mid); }
