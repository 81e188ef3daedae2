#include "screens/research/collegeWaitSingle.h"

#include "engine/scene/part.h"
#include "screens/research/collegeScrollSingle.h"
#include "screens/research/researchParts.h"
#include "state/descriptions/collegeDesRead.h"
#include "state/research/technologyCtrl.h"
#include "ui/panels/panels.h"
#include "ui/sound.h"

collegeWaitSingle::collegeWaitSingle()
    : baseView("collegeWaitSingle"), badge_(widget<collegeScrollSingle>("CCS_collegeScrollSingle_wait")) {
    badge_.hideName();
    badge_.setEffectAllowed(false);
    child<engine::Button>("Button_sub").onClick([this] {
        VeskDPlaySound();
        VeskDOpenPanel("collegeWaitCancelView", {{"tid", tid_}});
    });
    setStateFree();
}

void collegeWaitSingle::initData(int64_t technologyID) {
    const auto record = VeskDGetCtrl<technologyCtrl>().getTechnoDataByID(technologyID);
    if (!record) return setStateFree();
    tid_ = technologyID;
    free_.setVisible(false);
    waiting_.setVisible(true);
    badge_.initData(tid_);
    engine::part<engine::Text>(waiting_, "Text_name").setText(collegeDesRead::getName(tid_));
    engine::part<engine::Text>(waiting_, "Text_power").setText(researchPowerLine(tid_, record->currentLevel));
}

void collegeWaitSingle::setStateFree() {
    free_.setVisible(true);
    waiting_.setVisible(false);
}
