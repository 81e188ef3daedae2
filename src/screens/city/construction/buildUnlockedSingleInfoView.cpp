#include "screens/city/construction/buildUnlockedSingleInfoView.h"

#include "base/constants/buildDef.h"
#include "engine/object/value.h"
#include "state/descriptions/armyDesRead.h"
#include "state/descriptions/buildDescribeRead.h"
#include "state/descriptions/collegeDesRead.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(buildUnlockedSingleInfoView)

namespace {
struct Unlocked {
    std::string name, text, icon;
    int warLevel = 0;
};

Unlocked read(int64_t bid, int64_t id) {
    using namespace BUILDID;
    if (bid == CASTLE) return {buildDescribeRead::getName(id), buildDescribeRead::getDes(id), buildDescribeRead::getIcon(id)};
    if (bid == COLLEGE) return {collegeDesRead::getName(id), collegeDesRead::getDes(id), collegeDesRead::getIcon(id)};
    if (!gTrainsTroops(bid)) return {};
    return {armyDesRead::getName(id), armyDesRead::getDes(id), armyDesRead::getIcon(id), armyDesRead::getWarLv(id)};
}
}  // namespace

buildUnlockedSingleInfoView::buildUnlockedSingleInfoView() : touchBaseView("buildUnlockedSingleInfoView") {}

std::string buildUnlockedSingleInfoView::iconOf(int64_t bid, int64_t id) { return read(bid, id).icon; }
std::string buildUnlockedSingleInfoView::nameOf(int64_t bid, int64_t id) { return read(bid, id).name; }

void buildUnlockedSingleInfoView::open(const engine::Value& record) {
    initData(record.value("bid", int64_t{BUILDID::CASTLE}), record.value("id", int64_t{BUILDID::MARKET}));
}

void buildUnlockedSingleInfoView::initData(int64_t bid, int64_t id) {
    const Unlocked unlocked = read(bid, id);
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(unlocked.name);
    text_.setText(unlocked.text);
    icon_.setFrame(unlocked.icon);
    badge_.setVisible(unlocked.warLevel > 0);
    level_.setVisible(badge_.visible());
    level_.setText(std::to_string(unlocked.warLevel));
}
