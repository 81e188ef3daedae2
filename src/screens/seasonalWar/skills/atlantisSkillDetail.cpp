#include "screens/seasonalWar/skills/atlantisSkillDetail.h"

#include "base/constants/atlantisWarDef.h"
#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "engine/text/text.h"
#include "screens/seasonalWar/skills/skillLooks.h"
#include "state/seasonalWar/warSkills.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(atlantisSkillDetail)

using engine::Text;

atlantisSkillDetail::atlantisSkillDetail() : touchBaseView("atlantisSkillDetail") {
    child<Text>("Text_nameLabel").setText(i18n("atlantiswar_skill_text_055"));
    child<Text>("Text_typeLabel").setText(i18n("atlantiswar_skill_text_027"));
    child<Text>("Text_qualityLabel").setText(i18n("atlantiswar_skill_text_054"));
}

void atlantisSkillDetail::open(const engine::Value& record) { initData(record.value("skillID", int64_t{108})); }

void atlantisSkillDetail::initData(int64_t skillID) {
    const AtlantisSkill* skill = findAtlantisSkill(skillID);
    if (!skill) return refuseRecord("there is no such skill");
    skillLooks::show(node(), skillLooks::faceOf(*skill));
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n(skill->name));
    child<Text>("Text_type").setText(skillLooks::typeOf(*skill));
    child<Text>("Text_quality").setText(i18n(gAtlantisQualityConfig(skill->quality).qName));
    child<Text>("Text_quality").setColour(skillLooks::colourOf(skill->quality));
    child<Text>("Text_describe").setText(i18n(skill->describe));
}
