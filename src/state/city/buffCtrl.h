#pragma once
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "base/records/city.h"
#include "state/ctrl.h"

/// What helps or hinders the city for a while.
class buffCtrl : public Ctrl {
public:
    /// In per mille: everything that has the effect, or what one gBuffSource gives. None without any.
    std::optional<double> getBuffEffect(int64_t effect, std::optional<int> source = {}) const;
    std::optional<Buff> queryCityBuff(int64_t effect) const;
    std::optional<Buff> queryNewPlayerBuff(int64_t effect) const;
    std::optional<Buff> queryHalloweenBuff(int64_t effect) const;
    std::optional<Buff> getResourceBoostBuff(int64_t effect, int64_t bid, int64_t iid) const;
    std::optional<int64_t> getRemainTimeByBuffID(int64_t buffId) const;  // s
    std::vector<ItemId> getBuffItemArray(int64_t effect) const;          // that give it
    bool isNewPlayerBuffOpen() const;

    /// MESSAGE_MAINCITYVIEW_CITYBUFF_DISAPPEAR.
    void closeAntiScoutBuff();
    /// Test values of developers, by attribute; without any they are cleared. MESSAGE_LORDINFO_VIRTUAL_BUFF.
    void reqLastVirtualBuff();
    void reqUseVirtualBuff(std::map<std::string, double> values = {});
};

/// What an event leaves behind: each gives a boost of its own.
inline constexpr ItemId eventBuffItems[] = {302204, 302205, 302206, 302301, 302401, 302501};
/// Weakens the monsters that one attacks.
inline constexpr ItemId attackMonsterItem = 820203;

/// The table of buffs.
namespace buffltCtrl {
std::optional<int64_t> getResult(ItemId itemId);  // the buff that the item gives
int64_t getEffectOfItem(ItemId itemId);           // gBuffEffect; 0: it gives none
int64_t getEffect(int64_t buffId);                // per mille
int64_t getEffectType(int64_t buffId);            // gBuffEffect
int64_t getTime(int64_t buffId);                  // s
}  // namespace buffltCtrl
