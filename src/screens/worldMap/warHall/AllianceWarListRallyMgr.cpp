#include "screens/worldMap/warHall/AllianceWarListRallyMgr.h"

#include "base/constants/allianceDef.h"
#include "base/text/i18n.h"
#include "screens/worldMap/warHall/rallyActions.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "state/worldMap/warHall/queueRoot.h"
#include "ui/chat/chatLinks.h"
#include "ui/panels/dialogs.h"

namespace {
const chatLinks::RallyFollower followRallies([](int64_t queueId) { getAllianceWarListRallyMgr(queueId)->onPlusClick(); });
}

engine::Ref<AllianceWarListRallyMgr> getAllianceWarListRallyMgr(int64_t queueId) {
    auto rally = engine::create<AllianceWarListRallyMgr>();
    rally->initData(queueId);
    return rally;
}

void AllianceWarListRallyMgr::initData(int64_t indexID, const std::vector<March>& warHallData) {
    indexID_ = indexID;
    queueRoot_ = &mapCtrl().getQueueRootByWar();
    const std::vector<March> marches = warHallData.empty() ? queueRoot_->getSortWarHallQueues(indexID) : warHallData;
    if (marches.empty()) return;
    tableMainData_ = marches.front();
    role_ = rallyRoleOf(*queueRoot_, tableMainData_);
}

void AllianceWarListRallyMgr::onPlusClick() {
    const auto refuse = [](const char* why) { VeskDShowMsgTip(i18n(why)); };
    if (!role_.isShowHeroPlus) return refuse("assembled_text_05");
    if (!role_.showPlus) return refuse("assembled_text_06");
    if (tableMainData_.status == gMapMoveLineStatusType::moveLineStatusTypeMoving) return refuse("assembled_text_03");
    if (role_.showClose) return refuse("assembled_text_04");
    if (role_.hasMyArmy) return refuse("common_text_652");
    const auto openDetail = [this] { rallyActions::openDetail(indexID_, tableMainData_, *queueRoot_); };
    if (role_.viewType == gAWarViewMemberType::NONE && rallyActions::mayFightAt(tableMainData_.from)) openDetail();
    if (role_.viewType == gAWarViewMemberType::ALLY && rallyActions::mayFightAt(tableMainData_.to))
        rallyActions::reinforce(role_.sides.target, openDetail);
}

void AllianceWarListRallyMgr::onAddArmy() {
    if (role_.hasMyArmy) return VeskDShowMsgTip(i18n("common_text_652"));
    rallyActions::join(*this, tableMainData_);
}
