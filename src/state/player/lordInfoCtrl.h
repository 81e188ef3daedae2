#pragma once
#include "base/records/player.h"
#include "base/settings.h"
#include "state/ctrl.h"

namespace Config {
inline constexpr Setting<bool> YULMigrate_PopSuccess{"Game:YULMigrate:PopSuccess~bool", engine::Scope::Player};
}  // namespace Config

/// The player himself, and what the realm tells of others.
class lordInfoCtrl : public Ctrl {
public:
    OwnLord getLordInfo() const;
    OwnLord getBaseInfo() const { return getLordInfo(); }
    Vip getVip() const;
    Vip getVipDetails() const { return getVip(); }
    std::string getAvatar() const;
    int64_t getSourceKid() const;       // of origin, 0 at home
    int64_t getMapSourceKid() const;    // where he comes from, at home too
    int getPlayerBattleGround() const;  // gPlayerBattleGround
    int getAnchorStatus() const;        // 1: he may watch the remains war
    bool getIsTraitor() const;          // he bears the betrayer's mark
    /// For binding the account, or the phone.
    static std::vector<ItemStack> getBindAward(bool isPhone = false);
    bool isNewAccount() const;  // of the last seven days
    bool getShiledStranger() const;
    bool isHideWarLvEffect() const;
    bool getUserAgreementPop() const;
    bool getLordUpgradePopStatus() const;
    std::vector<ItemStack> getLordUpgradeGifts() const;  // of all levels that he wasn't told of yet
    /// The level that more experience or VIP points would reach, and how much of its bar.
    struct Reached {
        int level = 0;
        double fraction = 0;
    };
    Reached calcExpShow(int64_t added) const;
    Reached calcNewVipLev(int64_t itemType, int64_t points) const;
    int64_t getHistMaxFc() const;
    int64_t getHistMaxArmyFc() const;

    /// MESSAGE_LORDINFO_BY_UID, with the asker's tag.
    void getLordInfoByUid(Uid uid, std::optional<int64_t> kid, const ClientData& clientData);
    /// MESSAGE_ITEM_LORD_SEARCH_BACK, twenty at a time. `index`: the page, from 1; each answer names the next one.
    void searchLordInKingdomReq(const std::string& key, int64_t index, int searchType);
    /// By a name, or by an id in place of it.
    void searchLordInThisKingdomsReq(const std::string& name, int64_t kid, std::optional<Uid> uid, int searchType, int64_t index = 1);
    /// MESSAGE_LORDINFO_ISBETRAYBYUID.
    void checkBetrayByUidReq(Uid uid);
    /// MESSAGE_LORDINFO_UPDATE_BASE.
    void sendGetBindAccountReward();
    void sendGetBindPhoneAccountReward();
    void sendCheckUserAgreement();
    void getWIBKOChoiceState() {}
    void shieldStranger(bool shielded);
    /// MESSAGE_WORLD_MAP_CASTLE_WAR_LV_EFFECT.
    void setIsHideWarLvEffect(bool hidden);
    void lordUpgradeShown();  // getLordUpgradePopStatus() is false until the next level
};
