#include "screens/army/camp/soldiersSkillInfoView.h"

#include "engine/object/value.h"
#include "screens/army/camp/soldierSkillSingle.h"
#include "state/descriptions/armyDesRead.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(soldiersSkillInfoView)

soldiersSkillInfoView::soldiersSkillInfoView() : touchBaseView("soldiersSkillInfoView") {}

void soldiersSkillInfoView::initData(int64_t skillId) {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(armyDesRead::getSkillName(skillId));
    widget<soldierSkillSingle>("CCS_soldierSkillSingle_skill").initData(skillId);
    widget<soldierSkillSingle>("CCS_soldierSkillSingle_skill").setTouchEnabled(false);
    child<engine::Text>("Text_des").setText(armyDesRead::getSkillDes(skillId));
}
void soldiersSkillInfoView::open(const engine::Value& record) { initData(record.value("skillId", int64_t{1803})); }
