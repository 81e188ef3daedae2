/*
 * Answers for the war's screens whether the player may act, leads him to places on its map, and
 * picks colours, bars and flames. The entry check explains a refusal with a tip of its own, so a
 * caller needs to add none. The jumps turn an id or a boss type into a build record of atlantisMap
 * and do nothing when there is none. No state is kept here between calls; controllers and map are
 * asked afresh.
 */
#include "ui/activities/atlantisWarUtil.h"

#include <algorithm>

#include "base/constants/atlantisWarDef.h"
#include "base/constants/buildDef.h"
#include "base/constants/mapDef.h"
#include "base/text/i18n.h"
#include "state/descriptions/buildDescribeRead.h"
#include "state/seasonalBattle/atlantisWarCtrl.h"
#include "state/seasonalBattle/battleMap.h"
#include "state/seasonalWar/atlantisActivityCtrl.h"
#include "state/seasonalWar/seasonalErrors.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/navigation.h"
#include "ui/nodes/effects.h"
#include "ui/panels/dialogs.h"

namespace atlantisWarUtil {
std::string neededCastle() { return buildDescribeRead::getNameAndLevel(BUILDID::CASTLE, ATLANTIS_WAR_CASTLE_LEVEL); }
void tellNeededCastle() { VeskDShowMsgTip(i18n("remains_text_20", {{"castle", neededCastle()}})); }

ErrCode checkEnterBattleField() {
    const ErrCode err = VeskDGetCtrl<atlantisActivityCtrl>().checkEntry();
    // A castle too low gets a tip with the castle and level needed. Other errors find their text
    // by number, so 12 shows err_text_12, and a new error code needs a text under its key.
    if (err == seasonalErrors::castleTooLow) tellNeededCastle();
    else if (err) VeskDShowMsgTip(i18n("err_text_" + std::to_string(err)));
    return err;
}

bool checkCanJoinMass(const MapEnd& place, bool tells) {
    const auto& war = VeskDGetCtrl<atlantisWarCtrl>();
    // Closed takes all three: a building of this war, war data at hand, and a building not in war
    // status. Other kinds of place, and any place while there is no war data, pass here.
    const bool isClosed =
        place.objType == gMapObjTypeDef::mapTypeAtlantisWarBuilding && war.getWarData() && !war.checkInWarStatus(place.objId);
    if (isClosed && tells) worldMapDefine::showWarTips();
    return !isClosed;
}

bool checkCanNotifyFocusPos() { return worldMapDefine::isInAtlantis() && VeskDGetCtrl<atlantisActivityCtrl>().mayCommand(); }

int getTargetSubType(int64_t siteClassID) {
    // An unknown id gives 0, just as a build of another map type does.
    const AtlantisBuild* build = atlantisMap::findBuild(siteClassID);
    return build && build->mapType == gMapObjTypeDef::mapTypeAtlantisWarBuilding ? build->type : 0;
}
void jumpToBuild(int64_t buildId) {
    if (const AtlantisBuild* build = atlantisMap::findBuild(buildId)) VeskDGotoWorldMapPoint({.tilePoint = atlantisMap::tileOf(*build)});
}
/// Leads to a boss that his camp fights.
void jumpToBoss(int bossType) {
    // While his camp is not known, camp 1 stands in for it.
    const AtlantisBuild* boss = atlantisMap::bossOf(VeskDGetCtrl<atlantisWarCtrl>().getSelfCamp().value_or(1), bossType);
    if (boss) jumpToBuild(boss->id);
}

std::vector<BossEffect> getBossEffectList(int bossType) {
    std::vector<BossEffect> effects;
    for (const int64_t effect : atlantisMap::effectsOf(bossType)) effects.push_back({effect});
    return effects;
}

namespace {
struct CampLook {
    std::string_view bar;
    engine::Colour text;
};
// The place in this table is the camp number less one, so the order must not change.
constexpr CampLook camps[] = {
    {"frame_shmc_barred.png", engine::Colour::hex(0xff8a78)},    {"frame_shmc_barblue.png", engine::Colour::hex(0x7cc4ff)},
    {"frame_shmc_bargreen.png", engine::Colour::hex(0x8fe07a)},  {"frame_shmc_baramber.png", engine::Colour::hex(0xffd36a)},
    {"frame_shmc_barpurple.png", engine::Colour::hex(0xd7a6ff)}, {"frame_shmc_barlose.png", engine::Colour::hex(0xd9d2c4)},
};
// A number outside the table goes to its nearest end: 0 gives index 0, 3 gives index 2, 9 gives
// index 5.
const CampLook& lookOf(int camp) { return camps[size_t(std::clamp<int>(camp, 1, int(std::size(camps))) - 1)]; }
}  // namespace
std::string getCampLoadingBarImage(int camp) { return std::string(lookOf(camp).bar); }
engine::Colour getCampTextColor(int camp) { return lookOf(camp).text; }

void playFireAnimation(engine::Node& node) {
    constexpr float margin = 40, bowl = 64, rise = 1.5f;
    for (const bool isRight : {false, true}) {
        auto jet = VeskDGetCommonJetFireNode(isRight);
        // On a node 600 wide the jets stand at x 40 and 560, both 64 up. The width is read once,
        // so the node needs its size before the call.
        jet->setPosition({isRight ? node.size().w - margin : margin, bowl});
        node.add(jet);
        jet->fadeIn(rise);
    }
}
}  // namespace atlantisWarUtil
