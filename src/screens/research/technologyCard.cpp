#include "screens/research/technologyCard.h"

#include "base/text/i18n.h"
#include "screens/research/collegeScrollSingle.h"
#include "screens/research/researchParts.h"
#include "state/descriptions/collegeDesRead.h"
#include "ui/viewClass.h"

REGISTER_VIEW(technologyCard)

technologyCard::technologyCard(engine::Body body)
    : baseView(furnished(std::move(body), "technologyCard")), badge_(widget<collegeScrollSingle>("CCS_collegeScrollSingle_tech")) {
    badge_.hideName();
    badge_.setTimeVisble(false);
    badge_.btnBg.setVisible(false);  // it would open what is open
}

void technologyCard::show(const Technology& record, const TechnologyDetails& details) {
    const int64_t tid = record.technologyID;
    badge_.initData(tid);
    badge_.setIconStateGrey(record.isOpened);
    description_.setText(collegeDesRead::getDes(tid));
    power_.setText(researchPowerLine(tid, record.currentLevel));
    current_.setText(currentEffectLine(details.currentLevelEffect));
    next_.setText(nextEffectLine(details.nextLevelEffect));
    next_.setVisible(record.currentLevel < record.maxLevel);
}

void technologyCard::showSpecialEffects(const Technology& record) {
    const auto keys = collegeDesRead::getSpecialDes(record.technologyID, std::min(record.currentLevel + 1, record.maxLevel));
    current_.setText(currentEffectLine(i18n(record.currentLevel < record.maxLevel ? keys.current : keys.next)));
    next_.setText(nextEffectLine(i18n(keys.next)));
}
