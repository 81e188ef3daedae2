#include "screens/league/legions/legionSides.h"

#include "base/constants/mapDef.h"
#include "base/constants/pyramidWarDef.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "engine/widget/widgets.h"
#include "screens/alliance/allianceFlag.h"
#include "screens/league/leagueEntry.h"

using engine::part, engine::Text;

void showLegionSide(engine::Node& side, const LegionShown& legion, bool isOwn) {
    constexpr engine::Colour own{255, 255, 255}, other{215, 195, 155};
    auto &name = part<Text>(side, "Text_name"), &members = part<Text>(side, "Text_member"), &score = part<Text>(side, "Text_score");
    name.setText(leagueEntry::nameOfLegion(legion.abbr, legion.name, legion.kid));
    members.setText(i18n("common_text_3408", {{"cur", legion.members}, {"max", ALLIANCE_GROUP_MEMBER_MAX}}));
    score.setVisible(legion.score.has_value());
    if (legion.score) score.setText(i18n("common_text_3347", {{"point", *legion.score}}));
    for (Text* line : {&name, &members, &score}) line->setColour(isOwn ? own : other);
    allianceDesRead::getFlagWithParticle(legion.flag, part(side, "Node_flag"));
    auto& camp = part<engine::Image>(side, "Image_camp");
    camp.setVisible(legion.camp != 0);
    camp.setFrame(legion.camp == gAllianceWarCampType::red ? "icon_battlefield_south.png" : "icon_battlefield_north.png");
}
