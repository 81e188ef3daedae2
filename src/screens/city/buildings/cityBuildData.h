#pragma once
#include <cstdint>
#include <optional>
#include <set>

/// Follows the rallies and marches of the alliance's war list, and tells the city when the first begins or the last has ended.
class CityBuildData {
public:
    void registerMessageListener();
    bool isListening() const;  // until the player logs out
    void removeMessageListener();
    void removeAll();
    bool getIsFighting() const { return !allianceWarQueue_.empty(); }
    /// The player has seen the list.
    void cleanFighting();

private:
    void initAllianceWarQueue();
    void sMsgWarMainAdd(int64_t queueID);
    void sMsgWarMainDelete(int64_t queueID);
    void announce();
    std::set<int64_t> allianceWarQueue_;
    std::optional<bool> isShowFighting_;  // what was said last
};
inline CityBuildData cityBuildData;
