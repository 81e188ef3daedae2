#include "screens/remains/anchorTopView.h"

#include "base/constants/remainsWarDef.h"
#include "engine/input/touch.h"
#include "engine/widget/widgets.h"
#include "screens/remains/anchorSearchBase.h"
#include "state/remains/remainsWarCtrl.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"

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
