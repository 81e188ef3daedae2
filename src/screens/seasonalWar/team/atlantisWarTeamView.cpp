#include "screens/seasonalWar/team/atlantisWarTeamView.h"

#include "base/constants/gameDefines.h"
#include "base/records/scenes.h"
#include "base/text/i18n.h"
#include "screens/seasonalWar/team/atlantisTeamView.h"
#include "screens/worldMap/mapOverlay.h"
#include "screens/worldMap/warHall/allianceWarSettingView.h"
#include "screens/worldMap/warHall/allianceWarView.h"
#include "state/seasonalWar/atlantisActivityCtrl.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/controls/commonTabBtn.h"

REGISTER_VIEW(atlantisWarTeamView)

namespace {
const MapSideButton wayToTeam{[] { return worldMapDefine::isInAtlantis(); },
                              {"Button_warTeam", "map_op_warTeam", "atlantiswar_text_0139"},
                              [] { VeskDOpenPanel("atlantisWarTeamView"); }};
}  // namespace

atlantisWarTeamView::atlantisWarTeamView() : basePanel("atlantisWarTeamView") {
    isHideCurrentSceneView = true;
    widget<commonFramTitle>("Top_CCS_commonFramTitle_title").setTitle(i18n("atlantiswar_text_0139"));
    onPress(settings_, [this] { openSettings(); });
    const auto chosen = [this](int page, const std::string&) { choose(page); };
    tabs_.initView({.defaultClick = Marches,
                    .tabsetArray = {{i18n("atlantiswar_text_0139"), Team, chosen}, {i18n("free_team_text_47"), Marches, chosen}}});
    showMarchCount();
    onlyDuring([] { return VeskDGetCtrl<atlantisActivityCtrl>().isTeamTime(); });
}

void atlantisWarTeamView::onMessageListener() {
    VeskDAddMessage<MESSAGE_GREEN_POINT_UPDATE>(this, [this](auto& news) {
        if (news.type == GREEN_POINT_NOTICE_TYPE::ALLIANCE_WAR) showMarchCount();
    });
    VeskDAddMessage<MESSAGE_MAINSCEN_GOTO_FOREG_BACK_GROUD>(this, [this](auto&) { closePanel(); });
    VeskDAddMessage<MESSAGE_ATLANTISWAR_MEMBERCLASS>(this, [this](auto&) { settings_.setVisible(page_ == Marches || maySetTeam()); });
}

void atlantisWarTeamView::fitToScreen() {
    for (const auto& [page, view] : shown_) view->node().setPosition({engine::screenSize().w / 2, engine::screenSize().h / 2});
}

template <class View>
engine::Ref<basePanel> atlantisWarTeamView::make() {
    const auto view = engine::create<View>();
    view->initAtlantisWarView();
    pages_.add(view);
    return view;
}

void atlantisWarTeamView::choose(int page) {
    page_ = page;
    if (!shown_.contains(page)) {
        shown_[page] = page == Team ? make<atlantisTeamView>() : make<allianceWarView>();
        fitToScreen();
    }
    for (const auto& [each, view] : shown_) view->node().setVisible(each == page);
    settings_.setVisible(page == Marches || maySetTeam());
}

void atlantisWarTeamView::showMarchCount() { tabs_.setBigRedPointCount(Marches, mapCtrl().getHallWarCount()); }

void atlantisWarTeamView::openSettings() const {
    if (page_ == Team) {
        VeskDOpenPanel("atlantisSettingPopView");
        return;
    }
    const auto filter = engine::create<allianceWarSettingView>();
    filter->setViewType(allianceWarSettingView::WarList);
    filter->show();
}
