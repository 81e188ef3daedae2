/*
 * Turns an entry of the log into a worded line: the operation picks text, colour and frame from a
 * fixed table, and the entry fills in the name, the task and its points. An operation that the
 * table lacks gives no line, so callers must be ready for an empty result.
 */
#include "screens/alliance/mobilization/tasks/taskLogLine.h"

#include <algorithm>

#include "base/calendar.h"
#include "base/lists.h"
#include "base/text/colours.h"
#include "base/text/i18n.h"
#include "state/alliance/mobilization/mobilizationltCtrl.h"

using namespace gMobilizationOperateType;

namespace {
struct LogStyle {
    int operation;
    const char* key;
    engine::Colour colour;
    std::string_view frame;
};
constexpr LogStyle styles[] = {{OPERATE_ACCEPT, "common_text_3622", colours::link, "frame_square_25_blue.png"},
                               {OPERATE_ABORT, "common_text_3624", colours::missing, "frame_square_25_red.png"},
                               {OPERATE_COMMIT, "common_text_3623", colours::good, "frame_square_25_green.png"},
                               {OPERATE_DELETE, "common_text_3637", colours::value, "frame_square_25_red.png"},
                               {OPERATE_BUYTIMES, "common_text_3674", colours::link, "frame_square_25_blue.png"}};
}  // namespace

std::optional<TaskLogLine> taskLogLine(const MobilizationLogEntry& entry) {
    const auto* style = findIn(styles, entry.operateType, &LogStyle::operation);
    if (!style) return {};
    // The task starts out empty, so the wording has a value for it even when the entry names none.
    std::vector<TextParameter> words{{"name", entry.name}, {"time", 1}, {"task", ""}};
    if (entry.operateType != OPERATE_BUYTIMES && entry.tasktypeid) {
        const std::string name = mobilizationltCtrl::getTaskName(entry.tasktypeid);
        // This replaces the last parameter, so it must come before the score is appended.
        words.back() = {"task", name.empty() ? name : i18n(name)};
        words.emplace_back("score", mobilizationltCtrl::getTaskInfo(entry.tasktypeid).point);
    }
    return TaskLogLine{i18n(style->key, words), style->colour, style->frame, dateText("%m-%d %H:%M", entry.time)};
}
