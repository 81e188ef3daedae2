#include "screens/alliance/embassy/embassyView.h"

#include "base/text/i18n.h"
#include "engine/layout/styles.h"
#include "engine/list/virtualList.h"
#include "screens/alliance/embassy/embassyViewSingle.h"
#include "state/alliance/allianceHelp.h"
#include "state/alliance/allianceMgr.h"
#include "state/player/gametop.h"
#include "ui/follow.h"
#include "ui/panels/loading.h"
#include "ui/panels/press.h"
#include "ui/panels/uiManager.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/lists/listRows.h"

REGISTER_VIEW(embassyView)

/// Who asks for what, and how often he was helped.
static std::vector<std::array<int64_t, 3>> othersCalls() {
    std::vector<std::array<int64_t, 3>> calls;
    for (const HelpRequest& request : VeskDGetCtrl<allianceHelp>().getHelpList())
        calls.push_back({request.uid, request.queueTp, request.curHp});
    return calls;
}

/// While he only looks no row moves under his thumb: who asks next comes last, and work that others have finished keeps its place.
static std::vector<HelpRequest> inPlaceOf(std::vector<HelpRequest> shown, std::vector<HelpRequest> now) {
    for (HelpRequest& each : shown) {
        const auto same = std::ranges::find(now, std::pair(each.uid, each.queueTp),
                                            [](const HelpRequest& other) { return std::pair(other.uid, other.queueTp); });
        if (same == now.end()) each.curHp = each.totalHp;
        else each = std::move(*same), now.erase(same);
    }
    std::ranges::move(now, std::back_inserter(shown));
    return shown;
}

embassyView::embassyView() : basePanel("embassyView"), list_(child<engine::VirtualList>("Top_Size_ScrollView_embassy")) {
    isHideCurrentSceneView = true;
    widget<commonFramTitle>("Top_CCS_commonFramTitle_embassy").setTitle(i18n("common_text_193"));
    helpAll_.setTitle(i18n("common_text_579"));
    helpAll_.onClick([this] {
        VeskDPlaySound();
        VeskDGetCtrl<allianceHelp>().reqHelpAll();
        waitFor();
    });
    join_.setTitle(i18n("common_text_167"));
    join_.onClick([] {
        VeskDPlaySound();
        uiManager::show("AllianceJoinView");
    });
    list_.setSource({.count = [this] { return int(requests_.size()); },
                     .measure = [](int) { return embassyViewSingle::size; },
                     .make = makeCell<embassyViewSingle>,
                     .fill =
                         [this](engine::Node& row, int index) {
                             auto& single = row.attach<embassyViewSingle>();
                             single.setHelpHandl([this](Uid uid, int64_t queue) {
                                 VeskDGetCtrl<allianceHelp>().reqHelpOne(uid, queue);
                                 waitFor();
                             });
                             single.initData(requests_[size_t(index)], requests_[size_t(index)].uid == gametop::getPlayerID());
                         }});
    showMembership();
}

void embassyView::showMembership() {
    isMember_ = VeskDGetCtrl<allianceMgr>().hasJoinAlliance();
    join_.setVisible(!isMember_);
    child("Bottom_Node").setVisible(isMember_);
    engine::setEmptyNotice(list_, isMember_ ? "" : i18n("common_text_583"));
    if (isMember_) {
        VeskDAskForPage(list_, [] { VeskDGetCtrl<allianceHelp>().reqAllianceHelpData(); });
        setUsable(helpAll_, false);
    } else {
        requests_.clear();
        list_.refresh();
    }
}

void embassyView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ALLIACNE_GET_ALLIANCE_HELP_LIST_SUCCESS>(this, [this](auto&) {
        if (VeskDGetLoading(&node())) requests_.clear();  // he has helped
        VeskDCloseLoading(&node());
        updateView();
    });
    VeskDFollow(id(), othersCalls, [this] {
        if (isMember_ && !VeskDIsUnknown(list_)) updateView();
    });
    // He may join on the screen to which the button leads, and come back to this one.
    VeskDAddMessage<MESSAGE_ALLIACNE_MEMBER_UPDATE>(this, [this](auto&) {
        if (isMember_ != VeskDGetCtrl<allianceMgr>().hasJoinAlliance()) showMembership();
    });
}

void embassyView::waitFor() { VeskDShowLoading(&node()); }

void embassyView::updateView() {
    requests_ = inPlaceOf(std::move(requests_), VeskDGetCtrl<allianceHelp>().getHelpList());
    engine::setEmptyNotice(list_, i18n("common_text_578"));
    const auto waits = [own = gametop::getPlayerID()](const HelpRequest& request) { return request.uid != own && !request.isDone(); };
    setUsable(helpAll_, std::ranges::any_of(requests_, waits));
    list_.refresh();
}
