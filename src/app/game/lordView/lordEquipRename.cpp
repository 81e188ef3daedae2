#include "app/game/lordView/lordEquipRename.h"

#include "app/common/text/i18n.h"
#include "app/game/viewClass.h"
#include "engine/object/value.h"
#include "state/player/combinationCtrl.h"

REGISTER_VIEW(lordEquipRename)

void lordEquipRename::open(const engine::Value& record) {
    initData(record.value("setID", int64_t{1}), record.value("renameType", int{Combination}));
}

void lordEquipRename::initData(int64_t setID, int renameType) {
    if (renameType != Combination) return closePanel();
    const auto& combinations = VeskDGetCtrl<combinationCtrl>();
    commonInputBox::initData(
        {.title = i18n("screen_lordEquipRename"),
         .text = combinations.getSetName(combinationCtrl::COMBINATION, setID),
         .detail = i18n("combination_text_rename"),
         .maxLength = combinationCtrl::longestName,
         .handler = [setID](const std::string& name) { VeskDGetCtrl<combinationCtrl>().reqCombinationRename(setID, name); }});
}
