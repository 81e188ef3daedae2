#include "screens/alliance/settings/changeAllianceLanguageSingle.h"

#include "engine/input/touch.h"
#include "state/alliance/allianceDesRead.h"
#include "state/alliance/permissionCtrl.h"
#include "ui/nodes/mirroring.h"
#include "ui/sound.h"
#include "ui/viewClass.h"

REGISTER_VIEW(changeAllianceLanguageSingle)

changeAllianceLanguageSingle::changeAllianceLanguageSingle(engine::Body body) : baseView(std::move(body)) {
    btnCheck_.onChange([this](bool ticked) {
        setCheck(ticked);
        if (ticked) VeskDPlaySound();
        handle_(*this, languageID_, ticked);
    });
    setCheck(false);
}

void changeAllianceLanguageSingle::initData(int lid) {
    languageID_ = lid;
    name_.setText(allianceDesRead::getLanguageName(lid));
}

void changeAllianceLanguageSingle::setCheck(bool isCheck) {
    btnCheck_.setChecked(isCheck);
    engine::setTouch(btnCheck_, isCheck ? engine::Touch::Off : engine::Touch::Pass);
}

void changeAllianceLanguageSingle::allowUntick() { engine::setTouch(btnCheck_, engine::Touch::Pass); }

int changeAllianceLanguageSingle::rowsOfGrid() { return int(VeskDGetCtrl<permissionCtrl>().getLanguageMenu().size() + 1) / 2; }

std::vector<changeAllianceLanguageSingle*> changeAllianceLanguageSingle::addGrid(engine::Node& holder, const Grid& grid,
                                                                                 const Handler& handle) {
    std::vector<changeAllianceLanguageSingle*> rows;
    for (const int language : VeskDGetCtrl<permissionCtrl>().getLanguageMenu()) {
        auto& row = holder.add(engine::create<changeAllianceLanguageSingle>(), 10);
        row.initData(language);
        row.setHandle(handle);
        const engine::Vec2 fromFirst(float(rows.size() % 2) * columnsApart, float(rows.size() / 2) * grid.rowsApart);
        row.node().setPosition(VeskDFPoint(grid.first - fromFirst, grid.width));
        rows.push_back(&row);
    }
    return rows;
}
