#pragma once
#include <functional>
#include <optional>
#include <string_view>

#include "base/records/purchases.h"
#include "base/settings.h"
#include "engine/object/fn.h"
#include "engine/object/value.h"

namespace Config {
inline constexpr Setting<int64_t> IOSNoticePush_saveTime{"Game:IOSNoticePush:saveTime~integer"};
inline constexpr Setting<engine::Value> CastleLvUpView_castleLvList{"Game:CastleLvUpView:castleLvList~table", engine::Scope::Player};
inline constexpr Setting<engine::Value> newPlayerTask_chapterID{"Game:newPlayerTask:chapterID~table", engine::Scope::Player};
inline constexpr Setting<engine::Value> WallLvUpView_wallLvList{"Game:WallLvUpView:wallLvList~table", engine::Scope::Player};
}  // namespace Config

// Pop-ups that follow what happens in the game. They wait in the queue (gamePopupWindowManager.h) until the player is idle in the city.

/// Queues a screen under a key of uiDequeTypeTab, or behind all that have one; when it closes, or can't be shown, the next one may open.
/// `applies` is asked again when its turn comes, and `shown` hears that it is there.
void VeskDQueuePanel(std::optional<int> key, std::string_view screen, const engine::Value& record = {}, std::function<bool()> applies = {},
                     engine::Fn<> shown = {});

/// The opening of the player's chapter, once the castle is high enough. True while he has not seen it.
bool VeskDShowNewChapterTaskView();
/// The same with the guide's words before it, at once; from the login queued, and again until the player has seen it to its end.
bool VeskDNewChapterOpen(bool isFromLogin = false);

void VeskDShowLordUPView();  // the lord reached a new level
/// With a gift for the new level, if there is one.
void VeskDShowCastleUPView();
void VeskDShowWallUPView(int64_t rid);  // the same for the wall
/// Remembers it, and shows it when the player is idle.
void VeskDAnnounceLevelGift(const MESSAGE_SERVER_LEVEL_GIFT& gift);
/// What the castle's new level makes possible.
void VeskDShowCastleUnlockView();
void VeskDShowNewWeekcardView();  // if the card can still be bought then
void VeskDShowRateStarView();     // when the player may be asked for a rating
void VeskDShowRamadanCeremony();  // once for each level of its decoration
bool VeskDShowSinbadTreasure();   // false when it isn't due

/// When the player is idle in the city, asks for the consent to notices, once.
void VeskDShowPopUpView();
void VeskDShowNoticeApplyView();  // the same, whatever the player does
