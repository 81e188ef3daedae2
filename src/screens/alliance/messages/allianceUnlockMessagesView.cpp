#include "screens/alliance/messages/allianceUnlockMessagesView.h"

#include "base/text/format.h"
#include "base/text/i18n.h"
#include "screens/alliance/allianceFlag.h"
#include "state/alliance/allianceMsg.h"
#include "ui/nodes/heads.h"
#include "ui/panels/loading.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/lists/listRows.h"

REGISTER_VIEW(allianceUnlockMessagesView)
REGISTER_VIEW(allianceUnlockMessagesSingle)

allianceUnlockMessagesView::allianceUnlockMessagesView() : basePanel("allianceUnlockMessagesView") {
    widget<commonFramTitle>("Top_CCS_commonFramTitle_title").setTitle(i18n("alliance_manage_name_10"));
    list_.setSource({.count = [this] { return int(entries_.size()); },
                     .id = [this](int index) { return uint64_t(entries_[size_t(index)].uid + entries_[size_t(index)].aid); },
                     .measure = [](int) { return allianceUnlockMessagesSingle::size; },
                     .make = makeCell<allianceUnlockMessagesSingle>,
                     .fill = [this](engine::Node& row,
                                    int index) { row.attach<allianceUnlockMessagesSingle>().initData(entries_[size_t(index)], isLord_); }});
    VeskDAskForPage(list_, [] { VeskDGetCtrl<allianceMsg>().reqAllianceMessageShieldList(); });
}

void allianceUnlockMessagesView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ALLIACNE_GET_SHIELD_LIST_SUCCESS, MESSAGE_ALLIACNE_UNLOCK_SHIELD_SUCCESS>(
        this, [this](auto&) { updateScrollWithData(); });
}

void allianceUnlockMessagesView::btnClickCallBack(bool isLord) {
    isLord_ = isLord;
    tabs_.choose(isLord ? 0 : 1);
    updateScrollWithData();
    list_.scrollTo(engine::ScrollView::Edge::Top);
}

/// The rows that are seen stay where they are.
void allianceUnlockMessagesView::updateScrollWithData() {
    const auto& board = VeskDGetCtrl<allianceMsg>();
    entries_ = isLord_ ? board.shieldlord() : board.shieldalliance();
    list_.refresh();
}

allianceUnlockMessagesSingle::allianceUnlockMessagesSingle(engine::Body body)
    : baseView(furnished(std::move(body), "allianceUnlockMessagesSingle")) {
    onPress(unlock_, [this] { btnClickCallBack(); });
}

void allianceUnlockMessagesSingle::initData(const BlockEntry& entry, bool isLord) {
    constexpr float headScale = 0.8f;
    target_ = isLord ? ShieldTarget{.uid = entry.uid} : ShieldTarget{.aid = entry.aid};
    headPlate_.setVisible(isLord);
    head_.setVisible(isLord);
    flag_.setVisible(!isLord);
    if (isLord) {
        VeskDGetHeadFromManager(head_, entry.iconID, entry.avatar);
        head_.setScale(headScale);
        name_.setText(formatPlayerName(entry.abbr, entry.nickName));
    } else {
        allianceDesRead::getFlagWithParticle(entry.flag, flag_);
        name_.setText(entry.aname);
    }
}

void allianceUnlockMessagesSingle::btnClickCallBack() const {
    VeskDGetCtrl<allianceMsg>().reqOperateShieldList(gAShieldListOperate::del, target_);
}
