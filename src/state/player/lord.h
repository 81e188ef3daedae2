#pragma once
#include <string>

#include "base/records/player.h"
#include "state/kingdom/lords.h"

/// Who the player is. His gold, stamina, experience and VIP points are among his holdings.
struct Lord {
    static constexpr std::string_view name = "lord";

    std::string nickName, avatar;
    int64_t imageId = 1;
    int faction = 1;       // FACTION_TYPE
    int64_t vipUntil = 0;  // it is active
    int64_t created = 0;
    int64_t highestPower = 0, highestArmyPower = 0;
    int shownLevel = 1;  // whose rise the player has been told of
    bool strangersShielded = false, warLevelHidden = false, agreed = true;
    bool accountRewarded = false, phoneRewarded = false;
    KEPT(nickName, avatar, imageId, faction, vipUntil, created, highestPower, highestArmyPower, shownLevel, strangersShielded,
         warLevelHidden, agreed, accountRewarded, phoneRewarded)
};

struct LordLevel {
    int level = 1;
    double fraction = 0;  // of the way to the next
};
LordLevel lordLevelFor(int64_t exp);
int64_t expOfLordLevel(int level);  // in all, where it begins
int64_t mostStamina(int lordLevel);
/// When so much has come back, if he spends none meanwhile.
int64_t staminaBackAt(const Realm& realm, Uid lord, int64_t amount);

/// Lords whom a player has chosen, for a part of his own: struct Friends : LordList { name }.
struct LordList {
    bool has(Uid uid) const { return std::ranges::count(uids, uid) > 0; }
    ErrCode add(Realm& realm, Uid uid);  // refuses himself, and whom nobody knows
    std::vector<Uid> uids;
    KEPT(uids)
};

/// What the levels after the one bring, up to the other.
std::vector<ItemStack> giftsOfLordLevels(int after, int upTo);
/// Experience for work done; a new level brings gifts.
void gainExperience(Realm& realm, Uid lord, int64_t exp);

/// powerOf() of a lord who has a city of his own.
int64_t powerOfAccount(const Realm& realm, Uid lord);
/// Compares the player's power with what it was before the work: MESSAGE_MAINSCEN_POWER_UPDATE rolls the change.
class PowerChange {
public:
    explicit PowerChange(Realm& realm) : realm_(realm), before_(powerOf(realm, realm.uid())) {}
    ~PowerChange();
    PowerChange(const PowerChange&) = delete;

private:
    Realm& realm_;
    int64_t before_;
};
