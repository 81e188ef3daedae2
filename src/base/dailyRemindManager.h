#pragma once
#include <cstdint>
#include <optional>

// clang-format off
/// Questions that are asked once a day. The numbers are kept with the player's settings.
namespace REMIND_TYPE {
inline constexpr int
    resourceBuyView = 1,            petTrainView = 2,             soldiersCampView_soldier = 3,   soldiersCampView_trap = 4,
    troopFlagView = 5,              heroTrialMapView = 6,         worldMapEmojiSeal = 7,          treasureHuntView_ten = 8,
    treasureHuntView_gold = 9,      treasureHuntView_tenGold = 10, ramadanPartyView_Gift = 11,    gemGoodsView_buy = 12,
    eidTycoonDonatePopView = 13,    eidTycoonView_task = 14,      eidTycoonView_rank = 15,        togetherTeam_completeGrid = 16,
    togetherTeam_openCount = 17,    warframeForgDetail = 18,      coffeeCraftsmanDel = 19,        coffeeCraftsmanBake = 20,
    coffeeCraftsmanBakeTen = 21,    coffeeCraftsmanPoolGuide = 22, wargemEnchantChange = 23,      romanSoulChallengeEnter = 24,
    wastelandRank = 25,             armyTransferCon = 26,         desertTreasureEnterAni = 27,    snowmanDonateOrBuyPrompt = 28,
    snowmanMaxBoxContinue = 29,     homePopupPanel = 30,          inheritGiftBuy = 31,            ramandanMarketSaleItemBuy = 32,
    allianceEscortRecord = 33,      storageBoxView = 34,          towerdefendGuide = 35,          outapppurchase = 36,
    starryNightJounry = 37,         nebulaTreasure = 38,          nebulaWarEnterAction = 39,      nebulaWonderlandEnter = 40,
    meteoriteActive = 41;
// clang-format on
}  // namespace REMIND_TYPE

namespace dailyRemindManager {
/// The player agreed: not again today.
void addRemindToManager(int kind, std::optional<int64_t> value = {});
bool checkNeedRemind(int kind);
/// Once in each opening of an activity, whose open count is the stamp.
bool checkNeedRemindOnce(int kind, int openCount);
int64_t getRemindTime(int kind);  // 0 when he was never asked
}  // namespace dailyRemindManager
