#include "state/city/factionCtrl.h"

#include "base/constants/factionDef.h"
#include "engine/store/table.h"
#include "state/city/cityltCtrl.h"
#include "state/player/lord.h"

namespace {
struct ButtonRow : factionCtrl::Button {
    COLUMNS(id, OpName, PicFile, Desc, OpSortIndex)
};

struct TipsRow {
    std::vector<std::string> normal, training, cooling;  // operations by name
    COLUMNS(normal, training, cooling)
};
const engine::Table<ButtonRow> buttons("ringOperations");
const engine::Table<TipsRow> tips("ringButtons");
}  // namespace

int factionCtrl::getFactionId() const { return player<Lord>().faction; }

std::string factionCtrl::getBuildImgWithNation(int64_t bid) const {
    const auto* building = cityltCtrl::building(bid);
    if (!building) return "";
    return building->image + (getFactionId() == FACTION_TYPE::FACTION_BYZANTINE ? "_bzt.png" : ".png");
}

std::optional<factionCtrl::Tips> factionCtrl::getCityBuildTipsInfo(int64_t bid) const {
    const TipsRow* row = tips.find(bid);
    if (!row) return {};
    const auto ids = [this](const std::vector<std::string>& operations) {
        std::vector<int64_t> list;
        for (const std::string& operation : operations)
            if (const Button* button = getButtonByOpName(operation)) list.push_back(button->id);
        return list;
    };
    return Tips{"buildDes_name_" + std::to_string(bid), 1, ids(row->normal), ids(row->training), ids(row->cooling)};
}

const factionCtrl::Button* factionCtrl::getBuildTipButtonCfgById(int64_t btnId) const { return buttons.find(btnId); }

const factionCtrl::Button* factionCtrl::getButtonByOpName(std::string_view operation) const {
    for (const Button& button : buttons.rows())
        if (button.OpName == operation) return &button;
    return nullptr;
}
