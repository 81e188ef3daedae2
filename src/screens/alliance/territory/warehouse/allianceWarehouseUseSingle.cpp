/*
 * Shows one spending: the member, the building and a cost for each entry of alliancePrices. The
 * constructor names the cost cells Node_res0, Node_res1 and so on, and initData finds them again
 * by these names, so both loops must count alike. getSingleH depends on the date that initData was
 * given, hence initData goes first.
 */
#include "screens/alliance/territory/warehouse/allianceWarehouseUseSingle.h"

#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "screens/alliance/alliancePrices.h"
#include "state/alliance/allianceDesRead.h"
#include "ui/nodes/mirroring.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonHead.h"

REGISTER_VIEW(allianceWarehouseUseSingle)

allianceWarehouseUseSingle::allianceWarehouseUseSingle(engine::Body body)
    : baseView(furnished(std::move(body), "allianceWarehouseUseSingle")) {
    constexpr float apart = -90, size = 0.8f;
    engine::Node& pattern = child("Node_res");
    for (size_t i = 0; i < std::size(alliancePrices); ++i) {
        // The pattern becomes cell 0 and the others are its clones, at offsets of 0, -90, -180 and
        // on. What a clone takes over from cell 0 is overwritten below.
        engine::Node& cell = i ? costs_.add(pattern.clone()) : pattern;
        cell.name = "Node_res" + std::to_string(i);
        cell.setPosition({VeskDFPosX(apart * float(i), 0), 0});
        engine::part(cell, "icon_res").setScale(size * alliancePrices[i].scale);
        engine::part<engine::Image>(cell, "icon_res").setFrame(alliancePrices[i].icon);
    }
}

float allianceWarehouseUseSingle::getSingleH() const { return time_.visible() ? 150 : 110; }

void allianceWarehouseUseSingle::initData(const CostRecord& record, const std::string& date) {
    time_.setVisible(!date.empty());
    child<engine::Text>("Text_time").setText(date);
    auto& head = widget<commonHead>("CCS_commonHead_head");
    head.setPlayerID(record.uid);
    head.setHeadSprite(record.iconID, record.avatar);
    child<engine::Text>("Text_des")
        .setText(i18n("alliance_stronghold_text_005", {{"var1", record.nickName}, {"var2", allianceDesRead::getBuildName(record.bid)}}));
    // Keyed by item, so a price that the record lacks reads as 0, and of two costs with the same
    // id the later one counts.
    std::map<ItemId, int64_t> costs{{gIDDef::ALLIANCE_SCORE, record.costBonus}};
    for (const ItemStack& cost : record.costRes) costs[cost.id] = cost.count;
    for (size_t i = 0; i < std::size(alliancePrices); ++i)
        engine::part<engine::Text>(engine::part(costs_, "Node_res" + std::to_string(i)), "Text_res")
            .setText("-" + VeskDConvertNumberWithUnit(double(costs[alliancePrices[i].id])));
}
