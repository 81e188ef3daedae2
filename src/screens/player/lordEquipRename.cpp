#include "screens/player/lordEquipRename.h"

#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "state/player/combinationCtrl.h"
#include "ui/viewClass.h"

REGISTER_VIEW(lordEquipRename)

void lordEquipRename::open(const engine::Value& record) {
    initData(record.value("setID", int64_t{1}), record.value("renameType", int{Combination}));
}

void lordEquipRename::initData(int64_t setID, int renameType) {
    if (renameType != Combination && renameType != Gems) return closePanel();
    const int kind = renameType == Gems ? combinationCtrl::WAR_GEM : combinationCtrl::COMBINATION;
    const auto& combinations = VeskDGetCtrl<combinationCtrl>();
    commonInputBox::initData(
        {.title = i18n("screen_lordEquipRename"),
         .text = combinations.getSetName(kind, setID),
         .detail = i18n("combination_text_rename"),
         .maxLength = combinationCtrl::longestName,
         .handler = [=](const std::string& name) { VeskDGetCtrl<combinationCtrl>().reqSetRename(kind, setID, name); }});
}
