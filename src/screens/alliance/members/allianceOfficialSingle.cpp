#include "screens/alliance/members/allianceOfficialSingle.h"

#include "ui/viewClass.h"

REGISTER_VIEW(allianceOfficialSingle)

allianceOfficialSingle::allianceOfficialSingle(engine::Body body) : baseView(furnished(std::move(body), "allianceOfficialSingle")) {
    initData();
}

void allianceOfficialSingle::initData() {
    have_.setVisible(false);
    none_.setVisible(false);
}
