#include "app/common/helpers/activities/atlantisWarUtil.h"

#include <algorithm>

#include "app/common/helpers/dialogs.h"
#include "app/common/nodes/effects.h"
#include "app/common/text/i18n.h"
#include "app/constdef/buffDef.h"
#include "app/constdef/errDef.h"
#include "app/constdef/mapDef.h"
#include "state/activities/activityAnswers.h"
#include "state/seasonalWar/atlantisActivityCtrl.h"
#include "state/worldmap/worldMapDefine.h"

namespace atlantisWarUtil {
ErrCode checkEnterBattleField() {
    const ErrCode err = VeskDGetCtrl<atlantisActivityCtrl>().checkEntry();
    if (err) VeskDShowMsgTip(i18n("err_text_" + std::to_string(err)));
    return err;
}

bool checkCanJoinMass(const MapEnd&, bool tells) {
    const bool may = activityAnswers::holds("atlantisWarUtil.checkCanJoinMass", true);
    if (!may && tells) worldMapDefine::showWarTips();
    return may;
}

bool checkCanNotifyFocusPos() { return worldMapDefine::isInAtlantis() && VeskDGetCtrl<atlantisActivityCtrl>().mayCommand(); }

int getTargetSubType(int64_t) { return 0; }
void jumpToBuild(int64_t) {}
void jumpToBoss(int) {}

std::vector<BossEffect> getBossEffectList(int bossType) {
    using namespace gBuffEffect;
    if (bossType == gBossType::atlantisWarWlyn)
        return {{TROOP_ATTACK_BOOST}, {MARCH_SPEED_BOOST}, {APPOINT_DAMAGE_BOOST}, {RUINS_WAR_LOCK_PLAYER_SPEED_QUEUE}};
    return {{TROOP_DEFENSE_BOOST}, {TROOP_HP_BOOST}, {APPOINT_CURE_SOLDIER_SPEED_BOOST}, {RUINS_WAR_LOCK_PLAYER_MOVE_CITY}};
}

namespace {
struct CampLook {
    std::string_view bar;
    engine::Colour text;
};
constexpr CampLook camps[] = {
    {"frame_shmc_barred.png", engine::Colour::hex(0xff8a78)},    {"frame_shmc_barblue.png", engine::Colour::hex(0x7cc4ff)},
    {"frame_shmc_bargreen.png", engine::Colour::hex(0x8fe07a)},  {"frame_shmc_baramber.png", engine::Colour::hex(0xffd36a)},
    {"frame_shmc_barpurple.png", engine::Colour::hex(0xd7a6ff)}, {"frame_shmc_barlose.png", engine::Colour::hex(0xd9d2c4)},
};
const CampLook& lookOf(int camp) { return camps[size_t(std::clamp<int>(camp, 1, int(std::size(camps))) - 1)]; }
}  // namespace
std::string getCampLoadingBarImage(int camp) { return std::string(lookOf(camp).bar); }
engine::Colour getCampTextColor(int camp) { return lookOf(camp).text; }

void playFireAnimation(engine::Node& node) {
    constexpr float margin = 40, rise = 1.5f;
    for (const bool isRight : {false, true}) {
        auto jet = VeskDGetCommonJetFireNode(isRight);
        jet->setPosition({isRight ? node.size().w - margin : margin, 0});
        node.add(jet);
        jet->fadeIn(rise);
    }
}
}  // namespace atlantisWarUtil
