#include "screens/army/camp/warframeWearing.h"

#include "base/text/i18n.h"
#include "state/army/braveStatue/armorSystemCtrl.h"
#include "state/constantRead.h"
#include "state/descriptions/publicRead.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/features.h"
#include "ui/guide/mildGuideManager.h"
#include "ui/panels/dialogs.h"

std::array<warframeWearing::Need, 2> warframeWearing::needsOf(int64_t armorId, int64_t count) {
    const auto& armour = VeskDGetCtrl<armorSystemCtrl>();
    return {Need{armorId, count, armour.getArmorNumByID(armorId)},
            Need{armour.getArmyIdByArmorId(armorId), count, armour.getArmyNumByArmorId(armorId)}};
}

commonSlider::SliderData warframeWearing::rangeOf(int64_t armorId) {
    const auto [armour, soldiers] = needsOf(armorId, 0);
    const int64_t limit = constantRead::getConstValue("ARMOR_WEAR_LIMIT_NUM");
    return {.maxValue = double(std::min(limit, std::max(armour.curcount, soldiers.curcount))),
            .minValue = 1,
            .curValue = double(std::min(armour.curcount, soldiers.curcount))};
}

static void askToGet(std::string_view question, ItemId missing, const engine::Fn<>& way) {
    VeskDShowMsgBox(i18n(question, {{"name", publicRead::getName(missing)}}), i18n("common_text_204"), {},
                    [way](int answer, commonPromptBox&) {
                        if (answer == MSGBOX_CALLBACK_YES) way();
                    });
}

void warframeWearing::wear(int64_t armorId, int64_t count, const WaysOut& ways) {
    if (worldMapDefine::isInWarForbidSoldier()) return;
    const auto [armour, soldiers] = needsOf(armorId, count);
    if (soldiers.isShort()) askToGet("Soldiers_armor_text_35", soldiers.resid, ways.toTraining);
    else if (armour.isShort()) askToGet("Soldiers_armor_text_36", armour.resid, ways.toForge);
    else VeskDGetCtrl<armorSystemCtrl>().reqArmorSystemWearArmor({.num = count, .armorId = armorId});
}

void warframeWearing::leadToForge() { mildGuideManager::starToStatue(VeskDIsBrave8Level() ? "OpWarframeForg" : "OpProcessStudy"); }
