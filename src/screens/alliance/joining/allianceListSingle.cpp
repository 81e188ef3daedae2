#include "screens/alliance/joining/allianceListSingle.h"

#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "screens/alliance/allianceFlag.h"
#include "screens/alliance/joining/allianceInfoView.h"
#include "state/alliance/allianceBWList.h"
#include "state/alliance/allianceDesRead.h"
#include "state/alliance/allianceMgr.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"

REGISTER_VIEW(allianceListSingle)

void showAllianceSummary(engine::Node& holder, const Alliance& alliance) {
    const auto show = [&](std::string_view name, const std::string& text) { engine::part<engine::Text>(holder, name).setText(text); };
    show("Text_name", formatPlayerName(alliance.abbr, alliance.name));
    show("Text_leader", i18n("common_text_170", {{"name", alliance.leaderName}}));
    show("Text_power", formatnumberthousands(alliance.totalBattle));
    show("Text_member", std::to_string(alliance.getMemberCount()) + "/" + std::to_string(alliance.limitCount));
    show("Text_language", allianceDesRead::getLanguageName(alliance.language));
    allianceDesRead::getFlagWithParticle(alliance.flag, engine::part(holder, "Node_flag"));
}

std::string_view listIconOf(int listType) {
    return listType == gAllianceBWListType::BLACK ? "icon_alliance_blacklist" : "icon_alliance_whitelist";
}

allianceListSingle::allianceListSingle(engine::Body body) : baseView(std::move(body)) {
    onRowTap(child("Panel_touch"), [this] {
        const auto card = engine::create<allianceInfoView>();
        card->initData(VeskDGetCtrl<allianceMgr>().getAlliance(alliance_.aid).value_or(alliance_), kid_);
        card->show();
    });
}

void allianceListSingle::onMessageListener() {
    const auto refresh = [this](auto&) {
        if (!kid_) initData(alliance_);
    };
    VeskDAddMessage<MESSAGE_ALLIACNE_APPLY_JOIN, MESSAGE_ALLIACNE_CANCEL_APPLY_JOIN, MESSAGE_ALLIANCE_APPLY_REJECT,
                    MESSAGE_ALLIACNE_MEMBER_UPDATE, MESSAGE_ALLIACNE_ADD_BWLIST_SUCCESS>(this, refresh);
}

/// As it is now: the list may have come before he joined it.
void allianceListSingle::initData(const Alliance& alliance) {
    alliance_ = VeskDGetCtrl<allianceMgr>().getAlliance(alliance.aid).value_or(alliance);
    kid_.reset();
    showAllianceSummary(node(), alliance_);
    updateApplyLabel();
    updateBWList();
}

void allianceListSingle::initSearchData(int64_t kid, const Alliance& alliance) {
    initData(alliance);
    kid_ = kid;
    applied_.setText(i18n("common_text_342", {{"kid", std::to_string(kid)}}));
    applied_.setVisible(true);
    hiddleBWIcon(true);
}

void allianceListSingle::updateApplyLabel() {
    applied_.setText(i18n("common_text_1051"));
    applied_.setVisible(VeskDGetCtrl<allianceMgr>().getAppliedAid() == alliance_.aid);
}

void allianceListSingle::updateBWList() {
    const std::optional<int> list = VeskDGetCtrl<allianceBWList>().isInBWList(alliance_.aid);
    hiddleBWIcon(!list);
    if (list) listIcon_.setFrame(listIconOf(*list));
}
