#include "screens/army/camp/soldiersInfoTipView.h"

#include "base/constants/armyDef.h"
#include "base/records/worldmap.h"
#include "base/text/colours.h"
#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "screens/army/camp/soldierAttributes.h"
#include "screens/army/camp/soldierSkillSingle.h"
#include "state/army/armyLogic.h"
#include "state/army/armyltCtrl.h"
#include "state/descriptions/armyDesRead.h"
#include "ui/nodes/mirroring.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(soldiersInfoTipView)

soldiersInfoTipView::soldiersInfoTipView() : touchBaseView("soldiersInfoTipView") {}

void soldiersInfoTipView::open(const engine::Value& record) { initData(record.value("armyId", ItemId{410})); }

void soldiersInfoTipView::onMessageListener() {
    VeskDAddMessage<MESSAGE_WORLD_MAP_ARMY_INFO_CLOSE>(this, [this](auto&) { close(); });
}

void soldiersInfoTipView::initData(ItemId armyId) {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(armyDesRead::getName(armyId));

    constexpr size_t slots = 4;
    constexpr float room = 640, widest = 175;
    const auto skills = armyDesRead::getSkill(armyId);
    const float count = float(std::max<size_t>(1, skills.size())), width = std::min(widest, room / count);
    for (size_t i = 0; i < slots; ++i) {
        engine::Node& slot = child("Node_skill_" + std::to_string(i + 1));
        slot.setVisible(i < skills.size());
        if (i >= skills.size()) continue;
        slot.setPosition({VeskDFPosX(width * (float(i) - (count - 1) / 2), 0), slot.position().y});
        widget<soldierSkillSingle>("CCS_soldierSkillSingle_" + std::to_string(i + 1)).initData(skills[i]);
        child<engine::Text>("Text_skill_" + std::to_string(i + 1)).setText(armyDesRead::getSkillName(skills[i]));
    }

    struct Row {
        std::string_view column;
        const char* title;
    };
    static constexpr Row rows[] = {{ARMY_ATTR::ATTACK, "common_text_319"},   {ARMY_ATTR::DEFENSE, "common_text_320"},
                                   {ARMY_ATTR::LIFE, "common_text_321"},     {ARMY_ATTR::ATK_DISTANCE, "common_text_322"},
                                   {ARMY_ATTR::SPEED, "common_text_323"},    {ARMY_ATTR::FREE_WEIGHT, "common_text_324"},
                                   {ARMY_ATTR::COSTFOOD, "common_text_325"}, {ARMY_ATTR::POWER, "common_text_097"}};
    const auto raised = armyltCtrl::getSpecialityAddition(armyId);
    int number = 0;
    for (const auto& [column, title] : rows) {
        const std::string place = std::to_string(++number);
        child<engine::Text>("Text_title_" + place).setText(i18n(title));
        auto& value = child<engine::Text>("Text_value_" + place);
        value.setText(amountText(armyLogic::getArmyAttrAndSp(armyId, column)));
        value.setColour(raised.contains(column) ? colours::good : colours::cream);
    }
}
