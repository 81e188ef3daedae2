#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/settings.h"

namespace Config {
inline constexpr Setting<bool> GameMessageView_Event{"System:GameMessageView:Event~bool"};
inline constexpr Setting<bool> GameMessageView_LevelTrain{"System:GameMessageView:LevelTrain~bool"};
inline constexpr Setting<bool> GameMessageView_NoDisturb{"System:GameMessageView:NoDisturb~bool"};
inline constexpr Setting<bool> GameMessageView_Price{"System:GameMessageView:Price~bool"};
inline constexpr Setting<bool> GameMessageView_Resource{"System:GameMessageView:Resource~bool"};
inline constexpr Setting<bool> heroJail_heroCanExecute{"Game:heroJail:heroCanExecute~bool"};
inline constexpr Setting<bool> heroTrain_heroTrainFinish{"Game:heroTrain:heroTrainFinish~bool"};
inline constexpr Setting<int64_t> GameMessageView_NoDisturbEnd{"System:GameMessageView:NoDisturbEnd~integer"};
inline constexpr Setting<int64_t> GameMessageView_NoDisturbStart{"System:GameMessageView:NoDisturbStart~integer"};
}  // namespace Config

/// The phone's own notices, by name.
namespace notificationManager {
std::optional<int> getNotificationByDefine(std::string_view name);
std::vector<int> getNotificationKeys();  // the ids of all
void registerNotification();
struct Notice {
    std::string key, message;
    int64_t seconds = 0;
    bool isCoverOld = false, isReaptUnitDay = false;
};
void addNotification(const Notice& notice);
void removeNotification(std::string_view key);
void removeAllNotification();
}  // namespace notificationManager

/// What the player is told while he is away.
namespace noticeModule {
void addNotice();
/// What is said when such a queue ends; nothing for one that ends in silence.
std::optional<std::string> getContent(int64_t qid);
/// `seconds` from now, or the end of the quiet hours into which that falls.
double checkTime(double seconds);
/// The same for quiet hours from one minute of the day to another.
double afterQuietHours(double now, double seconds, int begin, int end);
/// Seconds from now until that time of the day, so many days ahead.
int64_t reFutureDayTheTime(int days = 1, int hour = 0, int min = 0, int sec = 0);
}  // namespace noticeModule
