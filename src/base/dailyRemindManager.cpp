#include "base/dailyRemindManager.h"

#include "base/calendar.h"
#include "base/records/serverTime.h"
#include "base/settings.h"

using engine::Value;

static constexpr Setting<engine::Value> dailyRemindManager_saveTime{"Game:dailyRemindManager:saveTime~table", engine::Scope::Player};

static Value stamps() { return VeskDConfigGet(dailyRemindManager_saveTime).value_or(Value{}); }

void dailyRemindManager::addRemindToManager(int kind, std::optional<int64_t> value) {
    Value all = stamps();
    all.set(std::to_string(kind), value.value_or(serverTime()));
    VeskDConfigSet(dailyRemindManager_saveTime, all);
}
int64_t dailyRemindManager::getRemindTime(int kind) { return stamps().value(std::to_string(kind), int64_t{0}); }
bool dailyRemindManager::checkNeedRemind(int kind) { return !serviceFunctions::isSameDay(getRemindTime(kind)); }
bool dailyRemindManager::checkNeedRemindOnce(int kind, int openCount) { return !getRemindTime(kind) || getRemindTime(kind) != openCount; }
