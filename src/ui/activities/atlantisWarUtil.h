#pragma once
#include <string>
#include <vector>

#include "base/records/worldmap.h"
#include "engine/object/types.h"

namespace engine {
class Node;
}

/// What the screens of the seasonal war share: checks that tell the player why not, ways to places of its battlefield, looks of its camps.
namespace atlantisWarUtil {
std::string neededCastle();  // "Castle, ..." with the level from which on one takes part
void tellNeededCastle();
/// Err_None when the player may enter the battlefield; otherwise he has heard why not.
ErrCode checkEnterBattleField();
/// He may send troops to that city or building of his side. `tells`: and hears why not.
bool checkCanJoinMass(const MapEnd& place, bool tells);
bool checkCanNotifyFocusPos();  // he may call the team to a point

int getTargetSubType(int64_t siteClassID);  // the boss (gBossType) that a battery fires at; 0: it is none
void jumpToBuild(int64_t buildId);
void jumpToBoss(int bossType);  // of those that his camp fights

struct BossEffect {
    int64_t effect = 0;  // gBuffEffect
};
/// Won by a kill: two boosts of the camp, then two skills.
std::vector<BossEffect> getBossEffectList(int bossType);

std::string getCampLoadingBarImage(int camp);
engine::Colour getCampTextColor(int camp);
/// Two jets of flame at the lower corners of a screen or a card.
void playFireAnimation(engine::Node& node);
}  // namespace atlantisWarUtil
