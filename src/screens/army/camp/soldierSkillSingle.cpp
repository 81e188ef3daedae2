/*
 * Shows a skill's icon and level and opens its description on a tap, using the id that initData
 * stored last.
 */
#include "screens/army/camp/soldierSkillSingle.h"

#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "screens/army/camp/soldiersSkillInfoView.h"
#include "state/descriptions/armyDesRead.h"
#include "ui/sound.h"
#include "ui/viewClass.h"

REGISTER_VIEW(soldierSkillSingle)

soldierSkillSingle::soldierSkillSingle(engine::Body body) : baseView(furnished(std::move(body), "soldierSkillSingle")) {
    button_.onClick([this] {
        // The button still receives the tap when telling is switched off, so the flag is checked
        // here.
        if (!isTold_) return;
        VeskDPlaySound();
        const auto view = engine::create<soldiersSkillInfoView>();
        view->initData(skill_);
        view->show();
    });
}

void soldierSkillSingle::initData(int64_t skillId) {
    skill_ = skillId;
    icon_.setFrame(armyDesRead::getSkillIcon(skillId));
    level_.setText(i18n("common_text_100", {{"lv", armyDesRead::getSkillLv(skillId)}}));
}

void soldierSkillSingle::setTouchEnabled(bool enable) {
    isTold_ = enable;
    // Set for both values of enable; the flag alone decides whether a tap opens anything.
    engine::setTouch(button_, engine::Touch::Pass);
}
