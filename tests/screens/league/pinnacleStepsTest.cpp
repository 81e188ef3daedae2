#include <gtest/gtest.h>

#include "base/constants/pyramidWarDef.h"
#include "screens/league/pinnacle/alliancePBLMainNode.h"

TEST(PinnacleHub, ShowsTheStepOfLegionAndSeason) {
    using namespace gPinnacleSeasonState;
    using namespace gPinnacleMatchType;
    using Step = alliancePBLMainNode::PBLState;
    namespace own = gPinnacleSeasonAllianceState;
    struct Case {
        int legion, season, match;
        bool isOut;
        Step step;
    };
    const Case cases[] = {
        {own::NOT_APPLY, APPLY_ING_A, GROUP_MATCH, false, Step::START_APPLY},
        {own::NOT_APPLY, GROUP_LIST_WAITING, GROUP_MATCH, false, Step::WAIT_APPLY_END},
        {own::PINNACLE_SIGN_UP, WAIT_APPLY_NEXT, GROUP_MATCH, false, Step::WAIT_APPLY_END},
        {own::PINNACLE_WAIT_GROUP_AREA, WAIT_AREA_SELECT, GROUP_MATCH, false, Step::START_DRAW},
        {own::PINNACLE_GROUP_AREA_OK, WAIT_AREA_SELECT, GROUP_MATCH, false, Step::START_DRAW},
        {own::PINNACLE_GROUP_AREA_OK, WAIT_APPLY_NEXT, GROUP_MATCH, false, Step::WAIT_MATCH},
        {own::APPLY_ED, WAIT_MATCH_A, GROUP_MATCH, false, Step::WAIT_MATCH},
        {own::NOT_MATCH, WAIT_MATCH_A, GROUP_MATCH, false, Step::EMPTY},
        {own::PREPARE, WAIT_MATCH_A, GROUP_MATCH, false, Step::PREPARE},
        {own::RUNNING, WAIT_MATCH_B, BREAKOUT_MATCH, true, Step::ENTER},
        {own::FINISH, WAIT_LOT, BREAKOUT_MATCH, false, Step::WAIT_DRAW},
        {own::FINISH, WAIT_LOT, BREAKOUT_MATCH, true, Step::WAIT_MATCH},
        {own::FINISH, WAIT_LOT, GROUP_MATCH, true, Step::WAIT_DRAW},
        {own::FINISH, WAIT_MATCH_A, GROUP_MATCH, false, Step::WAIT_MATCH},
        {own::WAIT_COMPETITION_LOT, CHAMPION_LOT, CHAMPION_MATCH, false, Step::START_DRAW},
        {own::COMPETITION_LOTED, CHAMPION_LOT, CHAMPION_MATCH, false, Step::WAIT_MATCH},
        {own::NOT_APPLY, WAIT_OPEN, NONE, false, Step::READ_APPLY},
    };
    for (const Case& each : cases)
        EXPECT_EQ(alliancePBLMainNode::change2state(each.legion, each.season, each.match, each.isOut), each.step)
            << "legion " << each.legion << ", season " << each.season;
}
