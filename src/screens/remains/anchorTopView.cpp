#include "app/game/seasonalWar/spectator/anchorTopView.h"

#include "app/common/helpers/panels.h"
#include "app/common/helpers/press.h"
#include "app/constdef/remainsWarDef.h"
#include "app/game/seasonalWar/spectator/anchorSearchBase.h"
#include "app/game/viewClass.h"
#include "engine/input/touch.h"
#include "engine/widget/widgets.h"
#include "state/remains/remainsWarCtrl.h"

REGISTER_VIEW(anchorTopView)

using engine::Button;

static void openTeam(int camp) {
    const auto camps = VeskDGetCtrl<remainsWarCtrl>().getRemainsWarCampData();
    const auto side = camps.find(camp);
    if (side != camps.end() && side->second.teamId > 0) VeskDOpenPanel("teamDetailsView", {{"teamId", side->second.teamId}});
}

anchorTopView::anchorTopView(engine::Body body) : basePanel(std::move(body)) {
    engine::setTouch(node(), engine::Touch::Off);  // beside its parts the map is touched
    score_.initInfoData(false);
    onPress(child<Button>("Button_south"), [] { openTeam(RW_CAMP::SOUTH); });
    onPress(child<Button>("Button_north"), [] { openTeam(RW_CAMP::NORTH); });
}
