#include "screens/worldMap/watchTower/watchTowerDetailRes.h"

#include "base/constants/gameIDDef.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "state/trade/resourceAid.h"
#include "ui/nodes/mirroring.h"
#include "ui/viewClass.h"

REGISTER_VIEW(watchTowerDetailRes)

static constexpr std::pair<ItemId, const char*> amountLabels[] = {{gIDDef::FOOD, "Text_food"},
                                                                  {gIDDef::WOOD, "Text_wood"},
                                                                  {gIDDef::IRON, "Text_iron"},
                                                                  {gIDDef::MITHRIL, "Text_sliver"},
                                                                  {gIDDef::CRYSTAL, "Text_crystal"}};

watchTowerDetailRes::watchTowerDetailRes(engine::Body body) : basePanel(std::move(body)) {
    for (const auto& [id, label] : amountLabels) child<engine::Text>(label).setText("0");
}

void watchTowerDetailRes::initData(const std::vector<ItemStack>& resourceList, int taxRate) {
    if (resourceList.empty()) return;
    constexpr int64_t hidden = -1;
    std::map<ItemId, int64_t> net;
    std::vector<ItemId> order;
    for (const auto& [id, count] : resourceList) {
        if (!net.contains(id)) order.push_back(id);
        net[id] = count == hidden ? hidden : afterTax(count, taxRate);
    }
    for (const auto& [id, label] : amountLabels) {
        auto& text = child<engine::Text>(label);
        const auto place = std::ranges::find(order, id) - order.begin();
        const int64_t amount = net.contains(id) ? net[id] : 0;
        text.parent()->setVisible(amount != 0);
        text.setText(amount == hidden ? i18n("common_text_601") : formatnumberthousands(amount));
        text.parent()->setPosition({VeskDFPosX(place % 2 ? -160.f : 100.f, 0), -40 - 60 * float(place / 2)});
    }
    const size_t kinds = order.size();
    box_.setSize({619, kinds > 4 ? 200.f : kinds > 2 ? 140.f : 80.f});
}
